/*
 * Finds the pool for an effect's name, loading the template at the first request, then takes an
 * effect from it, places it and plays it. Loads still running are kept by name, so that requests
 * made meanwhile wait for the same one. The caller gets the effect back as something that can be
 * stopped.
 */
#include "Sources/Common/VFX/VFXManager.h"

#include "engine/assets/Assets.h"

using namespace engine;

namespace Ortavia::VFX {

VFXManager::VFXManager() {
  Ref<SceneObject> parent = SceneObject::Make("<<--VFX-->>");
  parent->KeepThroughLoads();
  _effectsParent = &parent->transform();
}

// The name is taken by value, since a reference could outlive its string while the coroutine
// waits.
Task<Ref<VFXManager::Pool>> VFXManager::PoolOf(std::string effectName) {
  if (!_effectsPool.contains(effectName)) {
    if (!loading_.contains(effectName))
      loading_.emplace(effectName, Assets::Load<SceneObject>("VFX/" + effectName));
    // An own handle, because the entry in the map is erased before the result is taken.
    Handle<SceneObject> load = loading_.at(effectName);
    // Waits for the end alone; the result is taken after the erase. A failed load leaves the
    // function at that second await, and its entry would otherwise remain.
    co_await load.Ended();
    loading_.erase(effectName);  // a failure is tried again by the next one
    Ref<SceneObject> effect = co_await load;
    // Several requests may have waited for one load. The first to go on makes the pool, and the
    // others must find that one.
    if (!_effectsPool.contains(effectName)) {
      _effectsPool.emplace(effectName, New<Pool>(effect, &*_effectsParent, 1));
    }
  }
  co_return _effectsPool.at(effectName);
}

Task<> VFXManager::Prepare(std::string effectName, int copies) {
  Ref<Pool> pool = co_await PoolOf(std::move(effectName));
  co_await pool->PreheatPoolDelayed(copies, 1, 0);
}

Task<Ref<IVFXStopHandler>> VFXManager::PlayEffect(std::string effectName, Vec3 position, Quat rotation,
                                                  Ref<VFXParameters> parameters) {
  Ref<BaseVFX> effect = (co_await PoolOf(std::move(effectName)))->GetObjectFromPool();
  effect->transform().SetPose(position, rotation);
  effect->Play(parameters);
  co_return effect;
}

Task<Ref<IVFXStopHandler>> VFXManager::PlayEffect(std::string effectName, Vec3 position, Quat rotation,
                                                  Vec3 scale, Ref<VFXParameters> parameters) {
  Ref<BaseVFX> effect = (co_await PoolOf(std::move(effectName)))->GetObjectFromPool();
  effect->transform().SetPose(position, rotation);
  effect->transform().SetLocalScale(scale);
  effect->Play(parameters);
  co_return effect;
}

Task<Ref<IVFXStopHandler>> VFXManager::PlayEffectAttached(std::string effectName, Ref<Transform> transform,
                                                          Vec3 position, Quat rotation) {
  // The offset is worked out at the call, not after the load, so the effect keeps its place even
  // if the object moves meanwhile. With an unturned, unscaled object at x 10 and a position at x
  // 12 it is 2; once the object is at 20, the effect goes to 22.
  return PlayEffect(effectName, position, rotation,
                    New<FollowTransformParameters>(transform, transform->PointToLocal(position)));
}

}  // namespace Ortavia::VFX
