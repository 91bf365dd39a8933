// Asks the player to update the game.
#pragma once

#include "engine/core/Callback.h"
#include "engine/core/DateTime.h"
#include "engine/core/NotBuilt.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

class StoreLinkService;

/// A soft one may be put off.
enum class EHardSoftUpdateType : int { SoftUpdate = 1, HardUpdate = 2 };

/// The latest request as reports tell of it.
class IAnalyticsUpdateRequestData {
 public:
  virtual EHardSoftUpdateType UpdateType() const = 0;
  virtual const std::string& ExpiredVersion() const = 0;
  virtual engine::DateTime NotificationDate() const = 0;  // UTC, as the other one
  virtual const std::string& UpdateCompletedVersion() const = 0;
  virtual engine::DateTime UpdateCompletedDate() const = 0;
  virtual engine::TimeSpan UpdateDelay() const = 0;
  /// The first start in a newer version, until it is registered.
  virtual bool IsApplicationJustUpdated(const std::string& currentVersion) const = 0;
  virtual void RegisterApplicationJustUpdated(const std::string& currentVersion) = 0;

 protected:
  ~IAnalyticsUpdateRequestData() = default;
};

class HardSoftUpdateService : public engine::Object {
 public:
  engine::Event<EHardSoftUpdateType> OnShownUpdatePopup;
  engine::Event<EHardSoftUpdateType, bool> OnClosedUpdatePopup;  // whether the player updates

  HardSoftUpdateService(const engine::Ref<RiruzuraVozav::Base::ILogger>&,
                        const engine::Ref<StoreLinkService>&, const std::string& /*applicationVersion*/,
                        bool /*isSystemPopup*/) {
    NOT_BUILT;
  }
  /// Asks again what was asked before the game ended, once the server had its chance to answer.
  engine::Task<> InitializeAsync() { co_return; }

  /// Ends when the player has answered.
  engine::Task<> RequestUpdateAsync(EHardSoftUpdateType) { co_return; }
  void ServerHasNoUpdateRequest() {}
  bool IsShowingPopup() const { return false; }

  /// Unset when there was none.
  engine::Ref<IAnalyticsUpdateRequestData> AnalyticsUpdateRequestData() const { return {}; }
  /// Keeps what was changed in it.
  void AnalyticsModifiedUpdateRequest() {}
};

}  // namespace Ortavia::Velodash
