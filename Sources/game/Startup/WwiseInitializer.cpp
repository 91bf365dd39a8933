/*
 * Starts loading the first scene's sound bank when constructed and raises a flag once the load has
 * ended, which the start-up polls.
 */
#include "Sources/game/Startup/WwiseInitializer.h"

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "engine/audio/SoundBank.h"
#include "engine/scene/Scene.h"

using RiruzuraVozav::PerformanceLogging::PerformanceLogger;
using Keys = RiruzuraVozav::PerformanceLogging::PerformanceLoggerKeys;

namespace Ortavia::Velodash::Startup {

WwiseInitializer::WwiseInitializer() {
  auto bank = engine::Scene::FindFirst<engine::audio::SoundBank>();
  if (!bank) throw engine::StateError("the first scene has no sound bank");
  Load(bank).Forget();
}

engine::Task<> WwiseInitializer::Load(engine::Ref<engine::audio::SoundBank> bank) {
  auto scope = PerformanceLogger::Begin(Keys::WwiseInitialization, Keys::WaitForLoad);
  try {
    co_await bank->Load();
  } catch (...) {
    engine::LogException(std::current_exception(), "The sound bank");
  }
  // Reached after a failed load too: the exception is logged above, and PlayerSaveValidationState,
  // which has no time limit, isn't held up.
  _hasInited = true;
}

}  // namespace Ortavia::Velodash::Startup
