/*
 * Decides whether a risen number calls for a forced refresh of the content catalogues, and runs
 * such a refresh within a time budget. The number last seen is kept in the preferences beside the
 * game version it belongs to. The two halves meet only in the caller, who passes the forced flag
 * on; the refresh reports its outcome through the log alone.
 */
#include "Sources/game/Bundles/CatalogUpdateTriggerService.h"

#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"
#include "packages/bundles/Runtime/IBundlesService.h"

using namespace engine;

namespace Ortavia::Velodash {

constexpr const char* AppVersionKey = "CatalogTrigger_AppVersion";
constexpr const char* ClearAllKey = "CatalogTrigger_ClearAllValue";
constexpr double pauseAfterFailure = 1;  // seconds

CatalogUpdateTriggerService::CatalogUpdateTriggerService(Ref<RiruzuraVozav::Base::ILogger> logger)
    : _logger(std::move(logger)) {}

void CatalogUpdateTriggerService::Print(const std::string& text) {
  if (_logger) _logger->Print("[CatalogTrigger] " + text);
}
void CatalogUpdateTriggerService::Warn(const std::string& text) {
  if (_logger) _logger->Warning("[CatalogTrigger] " + text);
}

void CatalogUpdateTriggerService::SaveBaseline(const std::string& version, int clearAll) {
  Preferences::SetText(AppVersionKey, version);
  Preferences::SetWhole(ClearAllKey, clearAll);
  Preferences::Save();
}

bool CatalogUpdateTriggerService::CheckShouldForceCatalogUpdate(int clearAll) {
  try {
    const std::string version = Device::Profile().version, known = Preferences::Text(AppVersionKey);
    const int64_t baseline = Preferences::Whole(ClearAllKey);
    if (known != version) {  // it came with the catalogues of today
      Print(Format("App version changed ({0} -> {1}), resetting clearAll baseline to {2}", known, version,
                   clearAll));
      SaveBaseline(version, clearAll);
      return false;
    }
    // With a baseline of 3 and a value of 5 this answers true and stores 5, so the next call with
    // 5 answers false. A lower value, say 4, is not stored: the baseline stays 5.
    if (baseline < clearAll) {
      Print(Format("clearAll increased ({0} -> {1}), forcing catalog update", baseline, clearAll));
      SaveBaseline(version, clearAll);
      return true;
    }
    Print(Format("No change (clearAll={0}), skipping forced update", clearAll));
  } catch (const std::exception& error) {
    if (_logger)
      _logger->Error(std::string("[CatalogTrigger] Failed to check clearAll trigger: ") + error.what());
  }
  // A failure to read or save the preferences ends here as well and counts as no reason to force.
  return false;
}

Task<> CatalogUpdateTriggerService::TryUpdateCatalogsAsync(
    Ref<RiruzuraVozav::Bundles::IBundlesService> bundles, bool forced, float totalTimeout,
    float attemptTimeout, int retries, CancelToken token) {
  // Tokens are chained: the caller's cancels the budget, and the budget's cancels each attempt.
  // With a budget of 10 s and 5 s an attempt, the first may run from 0 to 5, and the second, begun
  // at 6, is cut off at 10.
  CancelSource budget({token});
  budget.CancelAfter(totalTimeout);
  auto giveUp = [&] {
    if (!token.IsCancelled())
      Warn(Format("Catalog update gave up after {0}s budget, continuing on cached catalog", totalTimeout));
  };
  for (int attempt = 1; attempt <= retries + 1; ++attempt) {
    try {
      CancelSource timeout({budget.Token()});
      timeout.CancelAfter(attemptTimeout);
      const int updated = co_await bundles->UpdateCatalogsAsync(forced, timeout.Token());
      Print(Format("Catalog update done (attempt {0}, {1} updated)", attempt, updated));
      co_return;
    } catch (const std::exception& error) {
      const bool isCancelled = dynamic_cast<const Cancelled*>(&error) != nullptr;
      // Cancelled while the budget still stands means that this attempt alone ran out of time, so
      // it is retried like any other failure. With the budget gone, another attempt would be
      // cancelled at once.
      if (isCancelled && budget.IsCancelled()) co_return giveUp();
      Warn(Format("Catalog update attempt {0} failed: {1}", attempt, error.what()));
    }
    try {
      co_await Delay(pauseAfterFailure, budget.Token());
    } catch (const Cancelled&) {
      co_return giveUp();
    }
  }
  Warn(Format("Catalog update exhausted {0} attempts, continuing on cached catalog", retries + 1));
}

}  // namespace Ortavia::Velodash
