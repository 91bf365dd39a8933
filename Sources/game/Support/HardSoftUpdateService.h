// Asks the player to update the game.
#pragma once

#include "Sources/game/Services/Service.h"
#include "Sources/game/Support/UpdateRequestData.h"
#include "engine/core/Callback.h"
#include "engine/tasks/Task.h"
#include "packages/base/Runtime/Serialization/PlayerPrefsStorage.h"

namespace Ortavia::Velodash {

class StoreLinkService;

/// A soft request can be put off. A hard one comes back until the game is a newer one, or the server takes it
/// back. What was asked last is kept for a start without a server.
class HardSoftUpdateService final : public engine::Object {
 public:
  engine::Event<EHardSoftUpdateType> OnShownUpdatePopup;
  engine::Event<EHardSoftUpdateType, bool> OnClosedUpdatePopup;  // whether the player updates

  /// `isSystemPopup`: by the system's own dialog, else by the game's popup.
  HardSoftUpdateService(engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                        engine::Ref<StoreLinkService> storeLinkService, std::string applicationVersion,
                        bool isSystemPopup);
  /// Asks again what was asked before the game ended, once the server had its chance to answer.
  engine::Task<> InitializeAsync();

  /// Ends when the player has answered.
  engine::Task<> RequestUpdateAsync(EHardSoftUpdateType type);
  void ServerHasNoUpdateRequest();
  bool IsShowingPopup() const { return _showingPopupType.has_value(); }

  /// Unset when there was none.
  engine::Ref<IAnalyticsUpdateRequestData> AnalyticsUpdateRequestData() { return storage_.Get(); }
  /// Keeps what was changed in it.
  void AnalyticsModifiedUpdateRequest();

 private:
  engine::Task<> WaitSubSystemsReadyAsync(bool checkContext);
  engine::Task<> CheckSavedUpdateRequestOnInitialize();
  engine::Task<> ShowSystemPopupAsync(EHardSoftUpdateType type);
  engine::Task<> ShowCustomPopupAsync(EHardSoftUpdateType type);
  /// Ends with whether the player updates; none when the dialog couldn't be shown.
  engine::Task<std::optional<bool>> ShowDialog(EHardSoftUpdateType type);
  void HandleOnClickedUpdate(EHardSoftUpdateType type);

  const engine::Ref<StoreLinkService> _storeLinkService;
  const std::string _applicationVersion;
  const bool _isSystemPopup;
  RiruzuraVozav::Base::ClassPlayerPrefsStorage<UpdateRequestData> storage_;
  std::optional<EHardSoftUpdateType> _showingPopupType;
  int _updateRequestCount = 0;  // in this run
};

SERVICE(HardSoftUpdateService, HardSoftUpdateService);

}  // namespace Ortavia::Velodash
