#pragma once

#include "Sources/game/Startup/IInitializationProcess.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace engine::audio {
class SoundBank;
}

namespace Ortavia::Velodash::Startup {

/// Loads the sound bank of the scene. Done also when that fails: then the game starts without sound.
class WwiseInitializer final : public engine::Object, public IInitializationProcess {
 public:
  WwiseInitializer();
  bool HasInited() const override { return _hasInited; }

 private:
  engine::Task<> Load(engine::Ref<engine::audio::SoundBank> bank);
  bool _hasInited = false;
};

}  // namespace Ortavia::Velodash::Startup
