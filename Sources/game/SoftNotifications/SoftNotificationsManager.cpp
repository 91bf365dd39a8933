/*
 * Decides when the player sees the game's own question about notifications, and passes a yes on to
 * the system. Initialize sets up triggers only while permission is missing and shows are left. The
 * first question opens directly; later ones wait in an executor, which a trigger registers and the
 * view service runs. Both ways raise showCount in the profile and end in SetShownTimer, which
 * needs the trigger handler. Permission or the last allowed show shuts the handler down.
 */
#include "Sources/game/SoftNotifications/SoftNotificationsManager.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Notifications/NotificationsManager.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SoftNotificationsData.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/NotificationEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SoftNotifications/SoftNotificationsConfig.h"
#include "Sources/game/SoftNotifications/Triggers.h"
#include "Sources/game/SoftNotifications/UI/SoftNotificationRequestPopupUI.h"
#include "Sources/game/UI/Windows/Base/StandaloneUIController.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"
#include "packages/notifications/Runtime/NotificationService.h"

using namespace engine;
using RiruzuraVozav::Base::Log;

namespace Ortavia::Velodash {

using Prompt = SoftNotificationRequestPopupUIBase;

namespace {

// Holds at most one waiting question, whichever trigger came first.
class SoftNotificationsRequestViewExecutor final : public Object, public ITriggerableViewExecutor {
 public:
  explicit SoftNotificationsRequestViewExecutor(SoftNotificationsManager& manager) : manager_(&manager) {}
  bool IsRegistered() const override { return isRegistered_; }
  const TypeInfo& GetViewType() const override { return TypeOf<SoftNotificationRequestStartScreenPopupUI>(); }

  void RegisterView(SoftNotificationTriggerType triggerType) override {
    // While a question waits, later triggers are dropped and the first one's type stays, so
    // reports name what really caused it.
    if (std::exchange(isRegistered_, true)) return;
    triggerType_ = triggerType;
    The::ViewTriggerService()->RegisterView(GetViewType(), Ref<IViewExecutor>(this));
  }
  void UnregisterView() override {
    if (std::exchange(isRegistered_, false)) The::ViewTriggerService()->UnregisterView(GetViewType());
  }
  Task<bool> ExecuteView() override {
    // Held weakly, so the executor doesn't keep the manager alive. A manager that is gone counts
    // as no need, and the view is unregistered.
    const auto manager = manager_.Lock();
    // He may have agreed in the settings since that moment.
    const bool isNeeded = manager && !manager->IsNotificationsPermissionGranted();
    // The && keeps the popup from opening when there is no need for it.
    const bool wasShown = isNeeded && co_await manager->ShowAdditionalNotificationRequestUI(triggerType_);
    if (wasShown || !isNeeded) UnregisterView();  // else it comes the next time
    co_return wasShown;
  }

 private:
  const Weak<SoftNotificationsManager> manager_;
  SoftNotificationTriggerType triggerType_{};
  bool isRegistered_ = false;
};

// A reference into the profile: changes count at once but are written only by Save().
SoftNotificationsData& Data() { return The::PlayerProfile()->SoftNotificationsData(); }

}  // namespace

SoftNotificationsManager::SoftNotificationsManager()
    : _config(ParametersOf<SoftNotificationsConfig>()), _timeProvider(UnixTimeProvider::Instance()) {}

Task<> SoftNotificationsManager::Initialize() {
  const bool asksByItself = _config->data.notificationsEnabled;
  auto notifications = New<Services::Notifications::NotificationsManager>();
  // Set before the wait below, so that IsNotificationsPermissionGranted can already ask the
  // service meanwhile.
  _service = notifications->Service();
  co_await notifications->Initialize(!asksByItself);
  if (IsNotificationsPermissionGranted()) {
    Log::Print("[SoftNotif] SoftNotificationsManager: notifications permission already granted.");
    co_return;
  }
  // From here on, leaving early means no _triggerHandler; the button in the settings still works
  // without it.
  if (!asksByItself) co_return;
  // With maxActiveShows at 0, its default, this holds from the start and nothing is asked.
  if (Data().showCount >= _config->data.maxActiveShows) {
    Log::Print("[SoftNotif] Max active shows reached. Do not init triggers");
    co_return;
  }
  // Subscribed only on the path that makes the handler, because both callbacks use _triggerHandler
  // unchecked.
  The::AppLifecycleProvider()->OnAppPause().Subscribe<&SoftNotificationsManager::OnAppPause>(this);
  The::ApplicationEvents()->StartScreenShowing.Subscribe<&SoftNotificationsManager::OnStartScreenShowing>(
      this);
  // Hours to seconds, widened before the multiplication so that a large setting can't overflow
  // int: 24 gives 86400.
  _triggerHandler = New<TriggerHandler>(New<SoftNotificationsRequestViewExecutor>(*this), _timeProvider,
                                        int64_t(_config->data.showsIntervalHours) * 3600);
  if (_config->data.popupNotificationsEnabled) AddTriggers();
  // Last, since SetShownTimer needs the handler, and may shut it down again at once when
  // maxActiveShows is 1. It doesn't depend on popupNotificationsEnabled.
  if (!Data().isFirstRequestWasShown && _config->data.firstLaunch) ShowFirstNotificationRequestUI();
}

void SoftNotificationsManager::AddTriggers() {
  const SoftNotificationsConfigSerializableData& config = _config->data;
  if (config.specialMissionCooldown) _triggerHandler->AddTrigger(New<SpecialMissionCompleteTrigger>());
  if (config.dailyTasksCooldown) _triggerHandler->AddTrigger(New<DailyQuestTrigger>());
  if (config.afterAnyPurchase) _triggerHandler->AddTrigger(New<AfterAnyPurchaseTrigger>());
  if (config.liveOpsFinalReward) _triggerHandler->AddTrigger(New<LiveopsFinalRewardTrigger>());
  if (!config.levelProgress) return;
  // Kept in a member as well, for the test method below; unset when this moment is off.
  _levelProgressTrigger = New<LevelProgressTrigger>(config.levelProgressInterval);
  _triggerHandler->AddTrigger(_levelProgressTrigger);
}
void SoftNotificationsManager::TestReduceLevelProgressTriggerLevelsCount() {
  if (_levelProgressTrigger) _levelProgressTrigger->SetNumberOfLevels(1);
}

void SoftNotificationsManager::ShowFirstNotificationRequestUI() {
  constexpr auto first = SoftNotificationTriggerType::first_launch;
  auto parameters = New<Prompt::Parameters>();
  parameters->AllowAction = Bind<&SoftNotificationsManager::OnAllowRequestActionFromFirstLaunch>(this);
  parameters->SkipAction = Bind<&SoftNotificationsManager::OnSkipRequestActionFirstLaunch>(this);
  parameters->OpenType = OpenType::Auto;
  parameters->TriggerName = NameOf(first);
  // The game's own UI may not be up this early. The prefab is expected to bring the controller, so
  // Current() is asked again afterwards.
  if (!StandaloneUIController::Current())
    Instantiate(Assets::Get<SceneObject>("UI/Prefabs/PopupsBeforeTheGame"));
  StandaloneUIController::Current()->ShowPopup<SoftNotificationsRequestPopupUI>(EPopupShowingContexts::All,
                                                                                parameters);
  // Counted as soon as it is requested, unlike the later questions, which count in OnPresented.
  Data().isFirstRequestWasShown = true;
  ++Data().showCount;
  if (_timeProvider->IsTimeReceived()) {
    SetShownTimer();
  } else {
    // Without a received time the stamp would be wrong, so it waits, along with the save, for the
    // start screen.
    _needUpdateLastShownTime = true;
  }
  The::NotificationEvents()->SoftNotificationRequestShown.Invoke(first, Data().showCount);
}

Task<bool> SoftNotificationsManager::ShowAdditionalNotificationRequestUI(
    SoftNotificationTriggerType triggerType) {
  auto parameters = New<Prompt::Parameters>();
  parameters->AllowAction = Bind<&SoftNotificationsManager::OnAllowRequestActionFromPopup>(this);
  parameters->SkipAction = Bind<&SoftNotificationsManager::OnSkipRequestActionFromPopup>(this);
  parameters->OpenType = OpenType::Auto;
  parameters->TriggerName = NameOf(triggerType);
  // Not before: it doesn't come to who starts a race.
  parameters->OnPresented = {this, [this, triggerType] {
                               // Raised before SetShownTimer, which saves the count and compares
                               // it with the limit. A popup that is dropped unseen uses up no
                               // show.
                               ++Data().showCount;
                               SetShownTimer();
                               The::NotificationEvents()->SoftNotificationRequestShown.Invoke(
                                   triggerType, Data().showCount);
                             }};
  The::UIController()->ShowPopup<SoftNotificationRequestStartScreenPopupUI>(
      EPopupShowingContexts::StartScreen, parameters, EPopupEnqueueBehaviourType::RemoveLastAndEnqueueNew);
  // ExecuteView takes this result as whether the question was shown, and keeps the view registered
  // on false.
  return parameters->Gone;
}

void SoftNotificationsManager::SetShownTimer() {
  // Uses the handler's clock, the same object that was given the interval between shows.
  const DateTime now = _triggerHandler->GetTime();
  Data().lastShownTime = now.Ticks();
  The::PlayerProfile()->Save();
  // With a limit of 3, the third show makes the count 3 and ends the triggers for good, as
  // Initialize then stops early too.
  if (Data().showCount >= _config->data.maxActiveShows) {
    Log::Print("[SoftNotif] Max active shows reached. Deinitialize triggers");
    _triggerHandler->Deinitialize();
  }
  Log::Print(Format("[SoftNotif] set lastShownDate={0}", now));
}
void SoftNotificationsManager::OnStartScreenShowing() {
  // The exchange clears the flag, so later visits to the start screen don't move the stamp.
  if (std::exchange(_needUpdateLastShownTime, false)) SetShownTimer();
}

void SoftNotificationsManager::OnAppPause(bool isPaused) {
  // On return to the game, the player may have allowed notifications in the system's settings,
  // which no callback here reports.
  if (!isPaused && IsNotificationsPermissionGranted()) _triggerHandler->Deinitialize();
}

void SoftNotificationsManager::Answer(bool isAllowed, SoftNotificationRequestSource source) {
  The::NotificationEvents()->SoftNotificationPopupAction.Invoke(isAllowed, source);
  // Not awaited: the popup's action returns at once while the system's prompt is open.
  if (isAllowed) RequestAuthorization(source).Forget();
}

bool SoftNotificationsManager::IsNotificationsPermissionGranted() const {
  // False until Initialize has set the service.
  return _service && _service->IsPermisionGranted();
}
bool SoftNotificationsManager::ShowButtonInSettings() const {
  return _config->data.settingsScreenNotificationsSectionEnabled;
}
void SoftNotificationsManager::RequestFromSettings() {
  RequestAuthorization(SoftNotificationRequestSource::settings).Forget();
  The::NotificationEvents()->SettingsNotificationsToggled.Invoke(true);
}

Task<> SoftNotificationsManager::RequestAuthorization(SoftNotificationRequestSource source) {
  // When the system no longer lets the game ask, its settings page is the only way. No prompt is
  // reported then, and OnAppPause notices a yes on return.
  if (!_service->IsAllowedAuthorizationRequest()) {
    _service->RedirectToApplicationSettings();
    co_return;
  }
  The::NotificationEvents()->NotificationSystemPromtShow.Invoke(source);
  const bool isGranted = (co_await _service->RequestAuthorizationWithResult()).IsGranted;
  The::NotificationEvents()->NotificationSystemPromptResult.Invoke(isGranted, source);
  // The handler is unset when Initialize left early, yet a request from the settings can still
  // come here.
  if (isGranted && _triggerHandler) _triggerHandler->Deinitialize();
}

}  // namespace Ortavia::Velodash
