/*
 * Binds a car's body to its actor and passes per-frame values to its control parts and materials.
 * Control parts are gathered once and then ticked with the car's state. The reflection and shadow
 * components each pick the renderers whose shaders read their properties, join the late update and
 * write per-renderer overrides from the car's distance and road slice. The shadow component needs
 * both a car and a level, which may arrive in either order. The obstacle bounds use the same
 * distance to find the road slice beneath them.
 */
#include "Sources/game/Actors/Car/CarBody.h"

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/CarBodyControlBehaviours.h"
#include "Sources/game/Actors/Car/CarTrigger.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/core/Format.h"
#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Shader.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(WheelVisualParameters) {
  FIELD(positionOffset);
  FIELD(scaleFactor);
}
REFLECT(NeonVisualParameters) {
  FIELD(positionOffset);
  FIELD(scale);
}
REFLECT(CarBody) {
  BASE(Component);
  FIELD(CenterOfMass);
  FIELD(CarBodyLODs);
  FIELD(additionalSkinnedRenderers);
  FIELD(Trigger);
  FIELD(CarObstacleBounds);
  FIELD(CarShadowMapCoordinatesCalculator);
  FIELD(collidersToDisableInObstacleIgnoreMode);
  FIELD(particlesWhenSpeedIsLow);
  FIELD(frontWheelsVisualParameters);
  FIELD(rearWheelsVisualParameters);
  FIELD(neonVisualParameters);
  FIELD(tireSlots);
}
REFLECT(CarObstacleBounds) { BASE(ObstacleBounds); }
REFLECT(CarReflectionMatrixRotator) { BASE(Component); }
REFLECT(CarShadowMapCoordinatesCalculator) { BASE(Component); }
REFLECT(RenderSceneCarDistanceFromStartProvider) { BASE(Component); }

void CarBody::InitControlBehaviours(const Ref<CarActor>& actor) {
  // The list is taken here once, so a part attached later gets no Tick until this runs again.
  controlBehaviours = sceneObject().GetAllInChildren<CarBodyControlBehaviour>(true);
  for (const auto& behaviour : controlBehaviours) behaviour->Bind(actor);
}

void CarBody::TickControls(const CarControlState& state, float deltaTime) {
  for (const auto& behaviour : controlBehaviours) {
    if (behaviour && behaviour->IsActiveAndEnabled()) behaviour->Tick(state, deltaTime);
  }
}

bool CarObstacleBounds::UsesSimpleSidePoints() const {
  // The global parameter can switch the simple side points on but not off: when it is false, the
  // base class decides.
  return GlobalGameParameters::Instance()->AIAirbornBehaviourFix || ObstacleBounds::UsesSimpleSidePoints();
}

void CarObstacleBounds::RefreshRoadSliceAtObstaclePositionData() {
  if (!carActor) return;
  const Bounds& bounds = m_KeepBoundsRotationInRoadSpace ? CurrentBoundsLocal() : BoundsLocal();
  // The slice is taken at the middle of the bounds, not at the car's origin. With the car at 120
  // and a centre 0.5 ahead, the road is evaluated at 120.5.
  SetRoadSlice(LevelPrefabConfig::Current()->RoadSlicesMap()->EvaluateByDistance(
      carActor->DistanceFromStart() + bounds.center.z));
}

static const PropertyId reflectionRows[] = {"_ReflectionRotationMatrixRow1", "_ReflectionRotationMatrixRow2",
                                            "_ReflectionRotationMatrixRow3", "_ReflectionRotationMatrixRow4"};

/// Whether what it is drawn with reads this value: nobody else has to be told of it in each frame.
static bool Reads(const Renderer& renderer, const PropertyId& value) {
  Ref<Material> material = renderer.GetMaterial();
  return material && material->GetShader() && material->GetShader()->Find(value);
}

void CarReflectionMatrixRotator::OnEnable() {
  if (!distanceFromStartProvider) distanceFromStartProvider = GetInParents<IDistanceFromStartProvider>();
  if (!distanceFromStartProvider) {
    LogError(Format("[{0}] Can't find 'IDistanceFromStartProvider' in parent", Name()));
    // Leaves before JoinLayer, so UpdateObject can use the provider without a check.
    return;
  }
  if (renderers.empty()) {
    renderers = sceneObject().GetAllInChildren<Renderer>(true);
    // The first row stands for all four, so a shader that declares only the others is left out.
    // Renderers given through SetRenderers do not pass this filter.
    std::erase_if(renderers, [](const auto& renderer) { return !Reads(*renderer, reflectionRows[0]); });
  }
  // An empty value equals no distance, so the first update after enabling writes the rows even if
  // the car has not moved.
  shownDistance_.reset();
  JoinLayer(EUpdateLayer::LateUpdate);
}

void CarReflectionMatrixRotator::UpdateObject(float) {
  const float distance = distanceFromStartProvider->DistanceFromStart();
  if (shownDistance_ == distance) return;  // as in a window
  shownDistance_ = distance;
  // glm indexes a matrix by column, so the transpose makes turned[i] the i-th row that the shader
  // expects. At distance 100 the turn is 50 degrees about x and 150 about z.
  Mat4 turned = glm::transpose(Placed(Vec3(0), Euler(0.5f * distance, 0, 1.5f * distance)));
  for (const auto& renderer : renderers) {
    if (!renderer) continue;
    for (int i = 0; i < 4; ++i) renderer->Overrides().SetVector(reflectionRows[i], turned[i]);
  }
}

void CarShadowMapCoordinatesCalculator::SetCarActor(Ref<CarActor> actor) {
  carActor = std::move(actor);
  // A car that is set while the component is enabled starts it here. If it is set earlier,
  // OnEnable does so, and without a level the event does.
  if (IsActiveAndEnabled() && LevelPrefabConfig::Current()) Activate();
}

void CarShadowMapCoordinatesCalculator::OnEnable() {
  if (LevelPrefabConfig::Current()) {
    Activate();
  } else {
    The::LevelEvents()->LevelTransitionCompleted.Subscribe<&CarShadowMapCoordinatesCalculator::Activate>(
        this);
  }
}

void CarShadowMapCoordinatesCalculator::OnDisable() {
  The::LevelEvents()->LevelTransitionCompleted.Unsubscribe<&CarShadowMapCoordinatesCalculator::Activate>(
      this);
  LayerComponent::OnDisable();
}

static const PropertyId distanceOnShadowMap = "_RaceTrackShadowMapU", worldToRoad = "_WorldToRoadSpaceMatrix";

void CarShadowMapCoordinatesCalculator::Activate() {
  // Makes the event a one-time trigger, so a later level transition does not run this again
  // through the same subscription.
  The::LevelEvents()->LevelTransitionCompleted.Unsubscribe<&CarShadowMapCoordinatesCalculator::Activate>(
      this);
  if (!carActor) return;
  // Activation can happen repeatedly, with a new car or on enabling, and without clearing each
  // renderer would be listed twice.
  shadowed_.clear();
  inRoadSpace_.clear();
  for (const auto& renderer : sceneObject().GetAllInChildren<Renderer>(true)) {
    if (Reads(*renderer, distanceOnShadowMap)) shadowed_.push_back(renderer);
    if (Reads(*renderer, worldToRoad)) inRoadSpace_.push_back(renderer);
  }
  JoinLayer(EUpdateLayer::LateUpdate);
}

void CarShadowMapCoordinatesCalculator::UpdateObject(float) {
  for (const auto& renderer : shadowed_) {
    if (renderer) renderer->Overrides().SetFloat(distanceOnShadowMap, carActor->DistanceFromStart());
  }
  // Spares the matrix inversion when no material asks for it.
  if (inRoadSpace_.empty()) return;
  const RoadSliceNative& road = carActor->RoadSliceAtPosition();
  // Placed leads from the slice to the world, so its inverse leads from the world to the slice:
  // the slice's centre point becomes the origin.
  const Mat4 toRoad = glm::inverse(Placed(road.CenterPointPosition(), road.Rotation()));
  for (const auto& renderer : inRoadSpace_) {
    if (renderer) renderer->Overrides().SetMatrix(worldToRoad, toRoad);
  }
}

}  // namespace Ortavia::Velodash
