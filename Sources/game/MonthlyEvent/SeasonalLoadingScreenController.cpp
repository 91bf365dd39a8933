/*
 * Replaces the default loading picture when an address is saved under PrefsKey. OnCreate hides the
 * default and starts the load; WaitForScreen keeps the result or brings the default back.
 */
#include "Sources/game/MonthlyEvent/SeasonalLoadingScreenController.h"

#include "engine/assets/Assets.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Wait.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(SeasonalLoadingScreenController) {
  BASE(Component);
  FIELD(_defaultRandomizer);
  FIELD(_seasonalContainer);
}

void SeasonalLoadingScreenController::OnCreate() {
  const std::string address = engine::Preferences::Text(PrefsKey);
  if (address.empty()) return;
  _defaultRandomizer->SetActive(false);
  _instance = engine::Assets::Instantiate(address, &*_seasonalContainer);
  WaitForScreen().Forget();
}

engine::Task<> SeasonalLoadingScreenController::WaitForScreen() {
  co_await engine::WhenAny(
      {_instance.Ended(), engine::Delay(LoadTimeout, engine::TimeFlow::Unscaled, Life())});
  // A component destroyed during the wait stops here, before its objects are touched.
  Life().ThrowIfCancelled();
  // Both a failed load and one unfinished after LoadTimeout go past this line.
  if (_instance.Status() == engine::LoadStatus::Succeeded) co_return;
  _instance.Release();
  _defaultRandomizer->SetActive(true);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
