// Short effects by their names: sparks, smoke, flying pieces.
#pragma once

#include <string>

#include "Sources/Common/Pools/ObjectPool.h"
#include "Sources/Common/VFX/BaseVFX.h"
#include "engine/assets/Handle.h"

namespace Ortavia::VFX {

/// The templates lie at "VFX/" and the name. An effect that has ended is used again.
class VFXManager final : public engine::Object {
 public:
  VFXManager();

  /// Makes so many before they are needed. More at a time are made then.
  engine::Task<> Prepare(std::string effectName, int copies);

  /// The task fails when there is no such effect.
  engine::Task<engine::Ref<IVFXStopHandler>> PlayEffect(std::string effectName, engine::Vec3 position,
                                                        engine::Quat rotation,
                                                        engine::Ref<VFXParameters> parameters = nullptr);
  engine::Task<engine::Ref<IVFXStopHandler>> PlayEffect(std::string effectName, engine::Vec3 position,
                                                        engine::Quat rotation, engine::Vec3 scale,
                                                        engine::Ref<VFXParameters> parameters = nullptr);
  /// Stays at its place on an object that moves.
  engine::Task<engine::Ref<IVFXStopHandler>> PlayEffectAttached(std::string effectName,
                                                                engine::Ref<engine::Transform> transform,
                                                                engine::Vec3 position, engine::Quat rotation);

 private:
  using Pool = ObjectPoolMono<BaseVFX>;
  engine::Task<engine::Ref<Pool>> PoolOf(std::string effectName);

  engine::Ref<engine::Transform> _effectsParent;
  engine::Map<std::string, engine::Ref<Pool>> _effectsPool;
  engine::Map<std::string, engine::Handle<engine::SceneObject>> loading_;  // for all who ask meanwhile
};

}  // namespace Ortavia::VFX
