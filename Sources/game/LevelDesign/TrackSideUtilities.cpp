/*
 * Holds small, mostly independent components that act when enabled, when called from outside or
 * from an update layer. Attachable and StickableInGround join a layer, do their work in
 * UpdateObject and leave the layer when it is over. The colour pickers share one set of used
 * indices, and the texture randomizer writes to a shared material, so both undo their mark when
 * disabled. The traffic light animator finds its lights in the scene and only switches them on.
 */
#include "Sources/game/LevelDesign/TrackSideUtilities.h"

#include "Sources/game/Values/Constants.h"
#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(Attachable) {
  BASE(Component);
  FIELD(m_MinSnowballSizeRequired);
  FIELD(useTaptickOnAttach);
  FIELD(tapticImpactFeedback);
}
REFLECT(StickableInGround) {
  BASE(Component);
  FIELD(stickInPointYOffset);
  FIELD(clampYPosition);
  FIELD(objectRigidbody);
  FIELD(colliderToToggle);
}
REFLECT(AutoDestroyer) {
  BASE(Component);
  FIELD(Timer);
  METHOD(Delete);
}
REFLECT(ApplyForceAtPointToRigidbodyOnActivation) {
  BASE(Component);
  FIELD(forceAmount);
  FIELD(forceMode);
  FIELD(waitBeforeDisableTime);
  FIELD(forcePoint);
  FIELD(rigidBody);
  FIELD(objectsToDisable);
  FIELD(needRandomizeForceDirection);
  FIELD(randomForceVectorOffset);
}
REFLECT(ApplyForceToRigidbodyOnActivation) {
  BASE(Component);
  FIELD(forceDirection);
  FIELD(force);
  FIELD(forceMode);
  FIELD(applyInLocalSpace);
  FIELD(rigidBody);
}
REFLECT(RandomColorPicker) {
  BASE(Component);
  FIELD(meshRenderer);
  FIELD(colorChangeMethodType);
  FIELD(colorPropertyName);
  FIELD(materialIndex);
  FIELD(colors);
}
REFLECT(MaterialTextureRandomizer) {
  BASE(Component);
  FIELD(mat);
  FIELD(textures);
  METHOD(Randomize);
  METHOD(Revert);
}
REFLECT(StartTrafficLightObjectReferences) {
  BASE(Component);
  FIELD(RedLight1);
  FIELD(RedLight2);
  FIELD(Orange);
  FIELD(Green);
}
REFLECT(StartTrafficLightAnimator) {
  BASE(Component);
  METHOD(Red1);
  METHOD(Red2);
  METHOD(Orange);
  METHOD(Green);
}
REFLECT(SkydomeActiveState) {
  BASE(Component);
  METHOD(Enable);
  METHOD(Disable);
}
REFLECT(TapticPlayer) {
  BASE(Component);
  FIELD(haptic);
  METHOD(Play);
}
REFLECT(PlayStopParticle) {
  BASE(Component);
  FIELD(particle);
  METHOD(Play);
  METHOD(Stop);
}
REFLECT(PlayStopDoTweenAnimation) {
  BASE(Component);
  FIELD(tweenAnimation);
  METHOD(Play);
  METHOD(Stop);
}

// ---- Where things stay ----

void Attachable::OnBecomeAttached(Ref<Transform> carrier) {
  attachedTo = std::move(carrier);
  attachedPosition = attachedTo->PointToLocal(transform().Position());
  // The turn relative to the carrier; UpdateObject multiplies the carrier's current rotation back
  // in front of it.
  defaultRotation = glm::inverse(attachedTo->Rotation()) * transform().Rotation();
  targetScaleWhenObjectBecomesAttached = attachedTo->LocalScale();
  if (auto collider = Get<Collider>()) collider->SetEnabled(false);
  JoinLayer(EUpdateLayer::LateUpdate);
  if (useTaptickOnAttach) sdk::Haptics::Current().Play(tapticImpactFeedback);
}

void Attachable::UpdateObject(float) {
  // When the carrier is gone, the object stays at its last pose and is no longer updated.
  if (!attachedTo) return LeaveLayer();
  // A carrier that grows swallows it.
  const Vec3 scaled = attachedPosition * targetScaleWhenObjectBecomesAttached;
  // Uses the carrier's scale from the moment of attaching, not its present one: a local offset of
  // 2 at a scale of 2 stays 4 away, even after the carrier has grown to 3.
  transform().SetPose(attachedTo->Position() + attachedTo->Rotation() * scaled,
                      attachedTo->Rotation() * defaultRotation);
}

void StickableInGround::OnEnable() {
  constexpr float farthest = 100;
  // The ground is measured once, straight below the sticking point, and isn't measured again while
  // the object falls. If the ray finds no road within 100 m, the object never joins the layer and
  // its collider is left as it was.
  const RayHit ground = Physics::Raycast(transform().Position() + up * stickInPointYOffset, -up, farthest,
                                         RaycastMasksAndLayers::RoadLayerMask());
  if (!ground) return LogError("Can't find ground under StickableInGround!");
  groundHeight = ground.point.y;
  if (colliderToToggle) colliderToToggle->SetEnabled(false);
  JoinLayer(EUpdateLayer::Physics);
}

void StickableInGround::UpdateObject(float) {
  Vec3 place = transform().Position();
  // With an offset of -0.5 and ground at 2, an origin at 2.6 is still falling (2.1), while 2.4 has
  // arrived (1.9), and clamping lifts it to 2.5.
  if (groundHeight < place.y + stickInPointYOffset) return;
  // Leaving here makes the landing happen once per enabling.
  LeaveLayer();
  if (clampYPosition) {
    place.y = groundHeight - stickInPointYOffset;
    transform().SetPosition(place);
  }
  if (objectRigidbody) objectRigidbody->SetKinematic(true);
  if (colliderToToggle) colliderToToggle->SetEnabled(true);
}

// The countdown starts at creation, whether or not the component is ever enabled.
void AutoDestroyer::OnCreate() { Destroy(Ref<SceneObject>(&sceneObject()), Timer); }
void AutoDestroyer::Delete() { Destroy(Ref<SceneObject>(&sceneObject())); }

// ---- Pushes ----

void ApplyForceAtPointToRigidbodyOnActivation::OnEnable() {
  const Vec3 aside = needRandomizeForceDirection ? randomForceVectorOffset.Random() : Vec3(0);
  // The random part is added before normalizing, so it turns the push without changing its
  // strength: forward (0, 0, 1) with (1, 0, 0) aside pushes at 45 degrees, still with forceAmount.
  rigidBody->AddForceAtPosition(Normalize(aside + forcePoint->Forward()) * forceAmount,
                                forcePoint->Position(), forceMode);
  // Enabling again starts the wait anew; otherwise the earlier countdown would switch the objects
  // off too soon.
  if (disabling_.Running()) disabling_.Stop();
  disabling_ = DisableLater();
}
Routine ApplyForceAtPointToRigidbodyOnActivation::DisableLater() {
  co_await Delay(waitBeforeDisableTime);
  // Goes over a copy, since deactivating an object can run other code that changes the list.
  // Objects destroyed during the wait are skipped.
  for (const Ref<SceneObject>& object : std::vector(objectsToDisable)) {
    if (object) object->SetActive(false);
  }
}

void ApplyForceToRigidbodyOnActivation::OnEnable() {
  // The direction isn't normalized, so its length counts too: a length of 2 with a force of 5
  // pushes with 10.
  const Vec3 push = forceDirection * force;
  rigidBody->AddForce(applyInLocalSpace ? rigidBody->Rotation() * push : push, forceMode);
}

// ---- Variety ----

const char* RandomColorPicker::Fault() const {
  if (colors.empty()) return "[RandomColorPicker] colors array is empty";
  if (!meshRenderer) return "[RandomColorPicker] meshRenderer is not assigned";
  // The index matters only when a material is replaced; the property block way never reads it.
  if (colorChangeMethodType == ColorPropertyChangeMethodType::CreateMaterialInstance &&
      (materialIndex < 0 || materialIndex >= int(meshRenderer->Materials().size()))) {
    return "[RandomColorPicker] materialIndex is not correct";
  }
  return nullptr;
}

void RandomColorPicker::OnEnable() {
  if (const char* fault = Fault()) return LogError(fault);
  std::set<int>& used = *usedColorIndices;
  // Once as many indices are taken as there are colours, all are released and colours may repeat.
  // Below that number at least one index is free, so the pick never gets an empty list.
  if (used.size() >= colors.size()) used.clear();
  std::vector<int> free;
  for (int i = 0; i < int(colors.size()); ++i) {
    // With three colours and 0 and 2 taken, only 1 can be picked. Indices are compared, not
    // colours, so pickers with different lists still hold numbers back from each other.
    if (!used.contains(i)) free.push_back(i);
  }
  selectedColorIndex = Random::Effects().Pick(free);
  used.insert(selectedColorIndex);
  const Color color = colors[size_t(selectedColorIndex)];
  if (colorChangeMethodType == ColorPropertyChangeMethodType::UseMaterialPropertyBlock) {
    return meshRenderer->Overrides().SetColor(colorPropertyName, color);
  }
  // The copy goes to this renderer alone, so others using the same material keep their colour.
  auto own = New<Material>(*meshRenderer->GetMaterial(materialIndex));
  own->Values().SetColor(colorPropertyName, color);
  meshRenderer->SetMaterial(own, materialIndex);
}
// Gives the index back for the next picker. If none was ever chosen it is -1, which is not in the
// set, and nothing happens.
void RandomColorPicker::OnDisable() { usedColorIndices->erase(selectedColorIndex); }

static PropertyId MainTexture() { return "_MainTex"; }
// Must be read before the first Randomize, or Revert would bring back a random texture.
void MaterialTextureRandomizer::OnCreate() { defaultTexture = mat->Values().GetTexture(MainTexture()); }
void MaterialTextureRandomizer::Randomize() {
  if (!textures.empty()) mat->Values().SetTexture(MainTexture(), Random::Effects().Pick(textures));
}
void MaterialTextureRandomizer::Revert() {
  if (defaultTexture) {
    mat->Values().SetTexture(MainTexture(), defaultTexture);
  } else {
    // Without a texture at the start, the entry is taken out again instead of being set to null.
    mat->Values().Remove(MainTexture());
  }
}

// ---- The lights at the start ----

void StartTrafficLightAnimator::OnEnable() {
  // Looked up at each enabling; when the scene has no lights, Show does nothing.
  startTrafficLightObjectReferences = Scene::FindFirst<StartTrafficLightObjectReferences>();
}
// The member pointer names which light is meant, so the checks for missing lights stand in one
// place.
static void Show(const Ref<StartTrafficLightObjectReferences>& lights,
                 Ref<SceneObject> StartTrafficLightObjectReferences::* light) {
  if (lights && (*lights).*light) ((*lights).*light)->SetActive(true);
}
using Lights = StartTrafficLightObjectReferences;
void StartTrafficLightAnimator::Red1() { Show(startTrafficLightObjectReferences, &Lights::RedLight1); }
void StartTrafficLightAnimator::Red2() { Show(startTrafficLightObjectReferences, &Lights::RedLight2); }
void StartTrafficLightAnimator::Orange() { Show(startTrafficLightObjectReferences, &Lights::Orange); }
void StartTrafficLightAnimator::Green() { Show(startTrafficLightObjectReferences, &Lights::Green); }

// ---- For calls of content ----

void SkydomeActiveState::Enable() { sceneObject().SetActive(true); }
void SkydomeActiveState::Disable() { sceneObject().SetActive(false); }

void TapticPlayer::Play() { sdk::Haptics::Current().Play(haptic); }

void PlayStopParticle::Play() {
  // Clears what is left of the last run, so that playing starts empty.
  Stop();
  particle->Play();
}
void PlayStopParticle::Stop() { particle->Stop(true, true); }

void PlayStopDoTweenAnimation::Play() {
  // Who is switched on begins at the beginning.
  tweenAnimation->SetEnabled(false);
  tweenAnimation->SetEnabled(true);
}
void PlayStopDoTweenAnimation::Stop() { tweenAnimation->SetEnabled(false); }

}  // namespace Ortavia::Velodash
