/*
 * Shows update requests from the server, or one saved by an earlier run, and opens the store's
 * page when the player accepts. RequestUpdateAsync is the common way in: it keeps the request in
 * storage, notes its type in _showingPopupType and waits for either the system dialog or the
 * game's popup. The stored request does double duty, for it survives a restart and also keeps a
 * hard system dialog coming back. ServerHasNoUpdateRequest can empty the storage and so end that
 * loop.
 */
#include "Sources/game/Support/HardSoftUpdateService.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/Services/StoreLinkService.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Support/UI/BlockerPopupUI.h"
#include "Sources/game/Support/UI/HardSoftUpdatePopupUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/host/Device.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"
#include "packages/base/Runtime/NativeDialogs/NativeAlertDialog.h"

using namespace engine;
using RiruzuraVozav::Base::ApplicationHelper;
using RiruzuraVozav::Base::EJsonType;

namespace Ortavia::Velodash {

static constexpr auto ShowContext = EPopupShowingContexts::StartScreen | EPopupShowingContexts::Garage;

HardSoftUpdateService::HardSoftUpdateService(Ref<RiruzuraVozav::Base::ILogger> logger,
                                             Ref<StoreLinkService> storeLinkService,
                                             std::string applicationVersion, bool isSystemPopup)
    : _storeLinkService(std::move(storeLinkService)),
      _applicationVersion(std::move(applicationVersion)),
      _isSystemPopup(isSystemPopup),
      storage_(std::move(logger), "UpdateRequestDataStorage_v1", {}, EJsonType::FieldByField) {}

Task<> HardSoftUpdateService::InitializeAsync() {
  co_await WaitSubSystemsReadyAsync(false);
  // Not awaited, so initialization ends without waiting for the server.
  CheckSavedUpdateRequestOnInitialize().Forget();
}

Task<> HardSoftUpdateService::WaitSubSystemsReadyAsync(bool checkContext) {
  co_await Until([] { return The::HasUIController() && Localization::Localizer::IsReadyToLocalize(); });
  if (!checkContext) co_return;
  co_await Until(
      [] { return The::HasUIController() && The::UIController()->IsInPopupShowingContext(ShowContext); });
}

Task<> HardSoftUpdateService::CheckSavedUpdateRequestOnInitialize() {
  co_await Until([] {
    // Compares with the whole mask: if ReadyServer consists of several bits, a part of them isn't
    // enough.
    return (The::InitializeState() & EAppInitializeState::ReadyServer) == EAppInitializeState::ReadyServer;
  });
  Ref<UpdateRequestData> saved = storage_.Get();
  // A count above zero means that a request has already come in during this run; it takes the
  // place of the saved one.
  if (saved && saved->IsUpdateRequired(_applicationVersion) && _updateRequestCount == 0)
    RequestUpdateAsync(saved->UpdateType()).Forget();
}

Task<> HardSoftUpdateService::RequestUpdateAsync(EHardSoftUpdateType type) {
  ++_updateRequestCount;
  // A hard request lets the soft popup finish first, so the two are not on screen together.
  if (type == EHardSoftUpdateType::HardUpdate)
    co_await Until([this] { return _showingPopupType != EHardSoftUpdateType::SoftUpdate; });
  // An unset optional is less than a set one, so with nothing showing the request goes on. A
  // second one of the same type ends here, as does the later of two hard ones that waited for the
  // same soft popup. How a soft one fares beside a hard one rests on the order of the enum's
  // values.
  if (_showingPopupType >= type) co_return;
  // Stored before the popup appears, so a game closed without an answer can ask again at its next
  // start.
  storage_.Set(New<UpdateRequestData>(type, _applicationVersion), true);
  // Set before the waits inside the popup methods, so IsShowingPopup can be true while nothing is
  // visible yet.
  _showingPopupType = type;
  if (_isSystemPopup) {
    co_await ShowSystemPopupAsync(type);
  } else {
    co_await ShowCustomPopupAsync(type);
  }
  _showingPopupType.reset();
}

void HardSoftUpdateService::ServerHasNoUpdateRequest() {
  Ref<UpdateRequestData> saved = storage_.Get();
  // A request for which IsExpiredVersion is false stays stored, even though the server no longer
  // asks.
  if (saved && saved->IsExpiredVersion(_applicationVersion)) storage_.Set(nullptr, true);
}

void HardSoftUpdateService::AnalyticsModifiedUpdateRequest() {
  // Analytics changes the stored object in place, so setting it again would look like no change.
  // This reference keeps it alive while the slot is empty.
  Ref<UpdateRequestData> saved = storage_.Get();
  storage_.Set(nullptr, false);  // the slot writes only what it takes for new
  storage_.Set(saved, false);
}

Task<> HardSoftUpdateService::ShowSystemPopupAsync(EHardSoftUpdateType type) {
  constexpr double RetrySeconds = 1;
  const bool isHard = type == EHardSoftUpdateType::HardUpdate;
  co_await WaitSubSystemsReadyAsync(false);
  auto blocker = New<BlockerPopupUI::Parameters>();
  blocker->Insists = true;
  The::UIController()->ShowPopup<BlockerPopupUI>(EPopupShowingContexts::All, blocker);
  // A game that begins anew drops the blocker, but not the request.
  co_await Until(
      [blocker] { return blocker->Gone.Done() || (blocker->Popup && !blocker->Popup->IsShowing()); });
  // A soft request passes through once, whatever the answer. A hard one returns even after a tap
  // on the update button, until the storage is empty; in the editor it too runs once. Both events
  // below go out in each round.
  do {
    OnShownUpdatePopup(type);
    The::WindowEvents()->UIWindowShowingCustom.Invoke(isHard ? "HardUpdatePopup" : "SoftUpdatePopup");
    const std::optional<bool> updates = co_await ShowDialog(type);
    if (updates == true) {
      HandleOnClickedUpdate(type);
    } else {
      OnClosedUpdatePopup(type, false);
    }
    // With no dialog to wait for, a hard request would otherwise spin through the loop; the pause
    // spaces out the attempts.
    if (!updates && isHard) co_await Delay(RetrySeconds, TimeFlow::Unscaled);
  } while (isHard && storage_.Get() && !ApplicationHelper::IsEditor());
  if (blocker->Popup) blocker->Popup->Close();
}

Task<std::optional<bool>> HardSoftUpdateService::ShowDialog(EHardSoftUpdateType type) {
  using namespace RiruzuraVozav::Base::NativeDialog;
  const std::string title = Localization::Localizer::Localize("update_popup_title", "Update is available!");
  const std::string message = Localization::Localizer::Localize(
      "update_popup_message", "Good news! A new version of the game is available.");
  const std::string update = Localization::Localizer::Localize("update_button", "Update");
  const std::string later = Localization::Localizer::Localize("later_button", "Later");
  const bool isHard = type == EHardSoftUpdateType::HardUpdate;
  // Buttons count from 1. The hard dialog has just the update button, so 1 means yes; the soft one
  // has "later" as 1 and "update" as 2. A negative result means that no answer was given, which
  // the caller must tell apart from a no.
  const int updateButton = isHard ? 1 : 2;
  const int pressed = co_await New<NativeAlertDialog>()->ShowAsync(
      isHard ? NativeDialogParams(title, message, Eandroid_IconStatus::Alert, {}, update)
             : NativeDialogParams(title, message, Eandroid_IconStatus::Info, {}, later, {}, update));
  if (pressed < 0) co_return std::nullopt;
  co_return pressed == updateButton;
}

Task<> HardSoftUpdateService::ShowCustomPopupAsync(EHardSoftUpdateType type) {
  // Unlike the system dialog, the game's own popup waits for the start screen or the garage, so it
  // doesn't cut into other screens.
  co_await WaitSubSystemsReadyAsync(true);
  OnShownUpdatePopup(type);
  auto parameters = New<HardSoftUpdatePopupUI::Parameters>(
      Action<>(this, [this, type] { HandleOnClickedUpdate(type); }),
      Action<>(this, [this, type] { OnClosedUpdatePopup(type, false); }), type);
  parameters->Insists = true;
  The::UIController()->ShowPopup<HardSoftUpdatePopupUI>(EPopupShowingContexts::All, parameters);
  // Popup may still be unset right after the call, hence the test for it before its state is
  // asked.
  co_await Until([parameters] { return parameters->Popup && parameters->Popup->IsHidingOrHidden(); });
}

void HardSoftUpdateService::HandleOnClickedUpdate(EHardSoftUpdateType type) {
  // Reported before the link is opened, as that leads the player out of the game.
  OnClosedUpdatePopup(type, true);
  Device::OpenLink(_storeLinkService->GetStoreLink());
}

}  // namespace Ortavia::Velodash
