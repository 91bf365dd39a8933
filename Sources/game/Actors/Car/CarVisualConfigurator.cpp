/*
 * Swaps the body, paint, tires and neon of a car while it stands in the scene. SetCar loads a body
 * asynchronously, gives it the old one's pose and then either strips it for display or connects it
 * to the actor beside this component. Skins, tires and neon come after it, since they read the
 * body's parameters and the paint also needs the current tier. New tires and neon take over the
 * places of the objects they replace, so those objects have to exist already. In display mode the
 * update derives a speed from the body's movement to drive its controls.
 */
#include "Sources/game/Actors/Car/CarVisualConfigurator.h"

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/CarBodyControlBehaviours.h"
#include "Sources/game/Actors/Car/CarSpeedEffects.h"
#include "Sources/game/Actors/Car/CarTrigger.h"
#include "Sources/game/Actors/Car/WheelVisualSync.h"
#include "Sources/game/Data/Car/Car.h"
#include "engine/assets/Assets.h"
#include "engine/host/Time.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Trail.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarVisualConfigurator) {
  BASE(Component);
  FIELD(visualOnly);
  FIELD(trailHandler);
  FIELD(particlesHandler);
  FIELD(carNeonHandler);
  FIELD(carBodyObject);
  FIELD(tireForwardLeft);
  FIELD(tireForwardRight);
  FIELD(tireBackLeft);
  FIELD(tireBackRight);
  FIELD(currentNeon);
}

namespace {

/// Takes the old object's place, with its local pose as far as that is kept.
Ref<SceneObject> SpawnObjectInstead(const Ref<SceneObject>& old, const Ref<SceneObject>& prefab,
                                    bool keepPosition, bool keepScale) {
  // The pose and parent are read before DestroyNow, because place refers into the object that is
  // destroyed there.
  Transform& place = old->transform();
  Vec3 position = place.LocalPosition(), scale = place.LocalScale();
  Quat rotation = place.LocalRotation();
  Transform* parent = place.Parent();
  DestroyNow(old);
  Ref<SceneObject> made = Instantiate(prefab, parent);
  if (keepPosition) made->transform().SetLocalPosition(position);
  made->transform().SetLocalRotation(rotation);
  if (keepScale) made->transform().SetLocalScale(scale);
  return made;
}

}  // namespace

Ref<CarBody> CarVisualConfigurator::Body() const {
  return carBodyObject ? carBodyObject->Get<CarBody>() : nullptr;
}

Task<> CarVisualConfigurator::SetCar(Ref<CarTier> carTier, bool) {
  isCarSetupProcessRunning_ = true;
  carComponentsSetupIsDone = carSetupProcessHasBeenInterrupted = false;
  // Each call takes a number, and only the latest one counts. If a second call begins while the
  // first still loads, setups_ is 2 and the first, holding 1, drops its body. The interruption
  // flag couldn't tell them apart, since the second call has just cleared it.
  const int setup = ++setups_;
  auto isWanted = [&] { return setup == setups_ && !carSetupProcessHasBeenInterrupted; };
  // Runs at every way out of the coroutine. Only the latest call clears the running flag; one that
  // was overtaken leaves it set for its successor.
  struct Ended {
    CarVisualConfigurator& self;
    const int setup;
    ~Ended() { self.isCarSetupProcessRunning_ &= setup != self.setups_; }
  } ended{*this, setup};
  if (!carBodyObject) {
    LogWarning("[CarVisualConfigurator] carBodyObject is null before SetCar spawn. Aborting.");
    co_return;
  }
  // The old body is seen until the new one is there.
  Handle<SceneObject> handle =
      Assets::Instantiate(carTier->carAssetReference, carBodyObject->transform().Parent());
  // Waits for the end of loading without taking the result, so that a body nobody wants any more
  // can be released before it is used.
  co_await handle.Ended();
  if (!isWanted() || !Ref<CarVisualConfigurator>(this)) {
    if (!handle.Error()) handle.Release();  // else there was no place for it any more
    co_return;
  }
  Ref<SceneObject> body = co_await handle;
  // Nothing has been changed so far, so after a failed load the old body and tier stay in place.
  if (!body) {
    LogWarning("[CarVisualConfigurator] SpawnObjectInstead returned null. Aborting.");
    co_return;
  }
  currentCarTier = carTier;
  // The pose has to be copied before ReleaseAssetRef, which lets go of the old body and empties
  // carBodyObject.
  const Transform& old = carBodyObject->transform();
  body->transform().SetLocalPosition(old.LocalPosition());
  body->transform().SetLocalRotation(old.LocalRotation());
  body->transform().SetLocalScale(old.LocalScale());
  // bodyHandle_ still belongs to the old body here. Were the new handle stored first, this call
  // would release the new body instead.
  ReleaseAssetRef();
  carBodyObject = body;
  bodyHandle_ = handle;
  if (visualOnly) {
    StripToLooks();
    // The next update then starts from a speed of 0 and doesn't take the change of body for
    // movement.
    lastVisualBodyPosition.reset();
    co_return;
  }
  if (auto actor = Get<CarActor>()) {
    // Set so that a later EnsureCarComponentsSetupIsDone doesn't connect the same body twice.
    carComponentsSetupIsDone = true;
    SetupCarComponents(actor);
    co_await EndOfFrame();
    // Another SetCar or an interruption may have come during the wait, so the check is repeated
    // before the actor hears of the body.
    if (!isWanted() || !actor) co_return;
    auto carBody = Body();
    actor->OnCarBodyChanged(carBody ? carBody->CenterOfMass : nullptr, carBody);
  }
}

void CarVisualConfigurator::StripToLooks() {
  auto body = Body();
  std::vector<Ref<Component>> all = carBodyObject->GetAllInChildren<Component>();
  for (const Ref<Component>& component : all) {
    std::string_view space = TypeOf(*component).fullName;
    // Components from outside the game's namespace, such as the engine's renderers, stay. Of the
    // game's own, only the body and the kinds that move its visible parts are kept.
    bool isOfTheGame = space.starts_with("Ortavia::");
    if (isOfTheGame && !As<CarBody>(component) && !As<CarReflectionMatrixRotator>(component) &&
        !As<WheelVisualSync>(component) && !As<CarBodyControlBehaviour>(component)) {
      DestroyNow(component);
    }
  }
  if (body) body->InitControlBehaviours(nullptr);
}

void CarVisualConfigurator::EnsureCarComponentsSetupIsDone(const Ref<CarActor>& carActor) {
  // SetCar clears this flag when it begins and connects the new body without asking it. A call
  // during loading therefore connects the old body, and the new one still gets its turn.
  if (!std::exchange(carComponentsSetupIsDone, true)) SetupCarComponents(carActor);
}

void CarVisualConfigurator::SetupCarComponents(const Ref<CarActor>& actor) {
  auto body = Body();
  if (!body) return;
  if (body->Trigger) body->Trigger->SetCarActor(actor);
  if (body->CarObstacleBounds) body->CarObstacleBounds->SetCarActor(actor);
  if (body->CarShadowMapCoordinatesCalculator) body->CarShadowMapCoordinatesCalculator->SetCarActor(actor);
  // The car may still be off: it is dressed before it comes on the track.
  if (trailHandler) trailHandler->SetTrails(carBodyObject->GetAllInChildren<Trail>(true));
  if (particlesHandler) {
    // Particles for low speed would be wrong on a handler that plays above its threshold. It gets
    // an empty list and switches itself off at its next late update.
    particlesHandler->SetParticles(particlesHandler->PlayWhenSpeedIsAbove()
                                       ? std::vector<Ref<ParticleSystem>>()
                                       : body->particlesWhenSpeedIsLow);
  }
}

void CarVisualConfigurator::ReleaseAssetRef() {
  // A body that came through a handle goes back through it; the template's first body has no
  // handle and is destroyed directly.
  if (bodyHandle_.IsValid()) {
    bodyHandle_.Release();
  } else if (carBodyObject) {
    Destroy(carBodyObject);
  }
  if (carBodyObject) carBodyObject->SetActive(false);
  carBodyObject = nullptr;
}

// Needs a current tier, whose indices say which material slots are paintwork. Indices outside the
// renderer's list are skipped: with three materials, 0 and 5 repaint slot 0 alone. The list is
// edited as a copy and takes effect when it is handed back.
void CarVisualConfigurator::Paint(Renderer& renderer, const Ref<Material>& material) const {
  std::vector<Ref<Material>> materials = renderer.Materials();
  for (int index : currentCarTier->data.baseMaterialIndices) {
    if (index >= 0 && index < int(materials.size())) materials[size_t(index)] = material;
  }
  renderer.SetMaterials(std::move(materials));
}

void CarVisualConfigurator::ApplySkin(const Ref<CarSkin>& skin) {
  auto body = Body();
  auto material = Assets::Get<Material>(skin->bodyMaterial.Address());
  if (body && body->CarBodyLODs) {
    // Each level of detail has its own renderer, so all of them are painted; otherwise the colour
    // would change with distance.
    for (const Ref<SceneObject>& level : body->CarBodyLODs->transform().Children()) {
      if (auto renderer = level->Get<Renderer>()) Paint(*renderer, material);
    }
  }
  if (body) {
    for (const auto& renderer : body->additionalSkinnedRenderers) Paint(*renderer, material);
  }
  currentCarSkin = skin;
}

void CarVisualConfigurator::ApplyTire(const Ref<CarTire>& tire) {
  ApplyingTire();
  auto body = Body();
  auto prefab = Assets::Get<SceneObject>(tire->tirePrefab.Address());
  // Without a body all four wheels are fitted, with default parameters.
  WheelSlotMask slots = body ? body->tireSlots : WheelSlotMask::All;
  const WheelVisualParameters plain;
  const WheelVisualParameters &front = body ? body->frontWheelsVisualParameters : plain,
                              &rear = body ? body->rearWheelsVisualParameters : plain;
  // The object is taken by reference because ConfigureWheel replaces it, and the member has to
  // point to the new wheel. A slot that this body lacks is only hidden, so its object still marks
  // the place for a later body.
  auto fit = [&](WheelSlotMask slot, const WheelVisualParameters& parameters, Ref<SceneObject>& object) {
    if (!object) return;
    bool isThere = int(slots) & int(slot);
    object->SetActive(isThere);
    if (isThere) ConfigureWheel(prefab, parameters, object);
  };
  fit(WheelSlotMask::FrontLeft, front, tireForwardLeft);
  fit(WheelSlotMask::FrontRight, front, tireForwardRight);
  fit(WheelSlotMask::RearLeft, rear, tireBackLeft);
  fit(WheelSlotMask::RearRight, rear, tireBackRight);
  currentCarTire = tire;
  if (auto actor = Get<CarActor>()) actor->OnTireApplied();
}

void CarVisualConfigurator::ConfigureWheel(const Ref<SceneObject>& prefab,
                                           const WheelVisualParameters& parameters, Ref<SceneObject>& tire) {
  // Neither position nor scale is kept, or the adjustments below would pile up with each change of
  // tires. With a prefab scale of 1 and a factor of 1.2 the wheel is always 1.2, not 1.44 the
  // second time.
  tire = SpawnObjectInstead(tire, prefab, false, false);
  Transform &place = tire->transform(), &holder = *place.Parent();
  place.SetLocalScale(prefab->transform().LocalScale() * parameters.scaleFactor);
  Vec3 offset = parameters.positionOffset;
  // One offset serves both sides of the car: an x of 0.05 becomes -0.05 under a holder at x -0.7.
  if (holder.LocalPosition().x < 0) offset.x = -offset.x;
  // Where the holder has a sync component, it gets the offset and the new model; otherwise the
  // offset is added to the prefab's own position.
  if (auto sync = holder.Get<WheelVisualSync>()) {
    sync->SetWheelVisualPositionOffset(offset);
    sync->SetWheelModel(tire);
  } else {
    place.SetLocalPosition(place.LocalPosition() + offset);
  }
}

void CarVisualConfigurator::ApplyNeon(const Ref<CarNeon>& neon) {
  auto prefab = Assets::Get<SceneObject>(neon->neonPrefab.Address());
  // The old neon supplies the parent and pose for the new one, so without it there is nowhere to
  // put the prefab.
  if (!currentNeon || !prefab) return;
  currentNeon = SpawnObjectInstead(currentNeon, prefab, true, true);
  // The body's parameters override the position and scale just taken over, which therefore last
  // only when there is no body.
  if (auto body = Body()) ApplyNeonVisualParameters(body->neonVisualParameters);
  if (visualOnly) return;
  if (carNeonHandler) carNeonHandler->NeonObject = currentNeon;
  currentCarNeon = neon;
  if (auto actor = Get<CarActor>()) actor->OnNeonApplied();
}

void CarVisualConfigurator::ApplyNeonVisualParameters(const NeonVisualParameters& parameters) {
  if (!currentNeon) return;
  currentNeon->transform().SetLocalPosition(parameters.positionOffset);
  currentNeon->transform().SetLocalScale(parameters.scale);
}

void CarVisualConfigurator::OnUpdate() {
  float step = Time::Step();
  // A step of 0 would divide by zero below.
  if (!visualOnly || step <= 0) return;
  auto body = Body();
  if (!body) return;
  Vec3 position = carBodyObject->transform().Position();
  // Metres per second times 3.6 gives km/h: 0.5 m in a step of 0.02 s is 25 m/s, or 90 km/h.
  // Without an earlier position the speed is 0.
  float speed = lastVisualBodyPosition ? glm::distance(position, *lastVisualBodyPosition) / step * 3.6f : 0;
  lastVisualBodyPosition = position;
  body->TickControls({.SpeedKmPerHour = speed}, step);
}

}  // namespace Ortavia::Velodash
