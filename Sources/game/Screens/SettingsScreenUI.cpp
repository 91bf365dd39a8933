/*
 * Fills the settings screen and passes what the player changes on to the services. InitInternal
 * hooks up the buttons once for the screen, OnEnable reads the saved settings and starts
 * listening, and Show brings in the account and the ids. Those ids come from tasks that nobody
 * waits for, so they may end after the screen is gone. A click on a toggle turns the toggle first
 * and then saves what it shows. Listening to outside events is held in listens_ and ends in
 * OnDisable.
 */
#include "Sources/game/Screens/SettingsScreenUI.h"

#include "Sources/Analytics/AnalyticsManager.h"
#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/Common/Values/PropertyHandles.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Leaderboards/UI/PlayerAccountBasicInfoUI.h"
#include "Sources/game/Leaderboards/UI/UIPlayerAccountScreen.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerSettings.h"
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"
#include "Sources/game/Server/Login/UserLoginService.h"
#include "Sources/game/Services/Events/NotificationEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SoftNotifications/SoftNotificationsManager.h"
#include "Sources/game/Support/GDPRService.h"
#include "Sources/game/Support/RateAppService.h"
#include "Sources/game/Support/SupportManager.h"
#include "Sources/game/UI/Utils/StoreReturnScreen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/host/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"

using engine::Format;

namespace Ortavia::Velodash {

REFLECT(SettingsScreenUI) {
  BASE(UIScreen);
  FIELD(versionTxt);
  FIELD(abTestTxt);
  FIELD(cspidText);
  FIELD(attributionIdText);
  FIELD(adidText);
  FIELD(abTestGroup);
  FIELD(cspidTextObject);
  FIELD(adidTextObject);
  FIELD(gdprBtn);
  FIELD(supportBtn);
  FIELD(privacyPolicyBtn);
  FIELD(socialNetworksBtn);
  FIELD(allowNotificationsButton);
  FIELD(copySystemInfoButton);
  FIELD(notificationsRow);
  FIELD(tapticToggle);
  FIELD(SFXMuteToggle);
  FIELD(musicMuteToggle);
  FIELD(graphicsTierSwitch);
  FIELD(toast);
  FIELD(playerAccountInfo);
}

// ---- What it shows ----

void SettingsScreenUI::InitInternal() {
  using Screen = SettingsScreenUI;
  UIScreen::InitInternal();
  ShowVersion();
  // Stays hidden where the consent rules don't apply to this player.
  gdprBtn->sceneObject().SetActive(The::GDPRService()->IsGDPRApplicable());
  tapticToggle->clickBtn->sceneObject().SetActive(!engine::Window::IsShown());  // a desktop doesn't shake
  supportBtn->sceneObject().SetActive(Services::Support::SupportManager::HasHelpDesk());
  // The saved tier is selected before the subscription below, so that setting it up can't reach
  // OnGraphicsTierSelected and be saved as a choice of the player.
  graphicsTierSwitch->SetSelectionForced(int(The::PlayerSettings()->SelectedGraphicsTierType()));
  graphicsTierSwitch->SelectionChange.Subscribe<&Screen::OnGraphicsTierSelected>(this);

  // None of these goes through listens_, so OnDisable leaves them in place and OnEnable mustn't
  // add them again.
  tapticToggle->OnClick.Subscribe<&Screen::OnVibrationClicked>(this);
  SFXMuteToggle->OnClick.Subscribe<&Screen::OnSoundClicked>(this);
  musicMuteToggle->OnClick.Subscribe<&Screen::OnMusicClicked>(this);
  gdprBtn->Clicked.Subscribe<&Screen::OnConsentClicked>(this);
  privacyPolicyBtn->Clicked.Subscribe<&Screen::OnPrivacyClicked>(this);
  supportBtn->Clicked.Subscribe<&Screen::OnSupportClicked>(this);
  socialNetworksBtn->Clicked.Subscribe<&Screen::OnSocialNetworksClicked>(this);
  allowNotificationsButton->Clicked.Subscribe<&Screen::OnNotificationsClicked>(this);
  copySystemInfoButton->Clicked.Subscribe<&Screen::CopySystemInfo>(this);
  playerAccountInfo->OnClick += engine::Bind<&UIPlayerAccountScreen::OpenOwn>();
}

void SettingsScreenUI::ShowVersion() {
  // Version 1.4.0 with bundle code 87 reads "1.4.0 (87)".
  versionTxt->SetValue(Format("{0} ({1})", engine::Device::Profile().version,
                              Tools::BundleVersionCodeRuntimeAccessProvider::BundleVersionCode()));
  const std::optional<AbTestInfo> test = The::ProjectConfigsService()->CurrentTestInfo();
  // An empty test counts as no test. The left side also guards the optional, which is read below
  // only when isInTest holds.
  const bool isInTest = test && !test->IsEmpty();
  abTestGroup->SetActive(isInTest);
  if (isInTest) abTestTxt->SetValue(test->ApplicationVersion + "  " + test->AbTest);
}

// Settings are read again each time the screen is enabled, so a change made elsewhere in the
// meantime shows up here.
void SettingsScreenUI::OnEnable() {
  UIScreen::OnEnable();
  const PlayerSettings& settings = *The::PlayerSettings();
  tapticToggle->SetToggle(settings.IsVibrationEnabled());
  SFXMuteToggle->SetToggle(settings.IsSoundEnabled());
  musicMuteToggle->SetToggle(settings.IsMusicEnabled());
  const bool isOnALadder = The::LeaderboardsParameters()->IsFeatureEnabled();
  playerAccountInfo->sceneObject().SetActive(isOnALadder);
  // The player's info is built only when the feature is on; otherwise the hidden panel keeps what
  // it had.
  if (isOnALadder) playerAccountInfo->SetPlayerInfo(*engine::New<OwnPlayerInfo>());
  const SocialNetworksData& networks =
      ParametersOf<RewardsAndProgressionGameParameters>()->data.SocialNetworks;
  socialNetworksBtn->sceneObject().SetActive(networks.IsFeatureEnabled());
  // The answer itself is ignored: RefreshNotificationsButton asks the manager for the current
  // state.
  listens_.To(The::NotificationEvents()->NotificationSystemPromptResult,
              {this, [this](bool, SoftNotificationRequestSource) { RefreshNotificationsButton(); }});
  // The player can change the permission in the system settings while the game is in the
  // background, so it is checked again on either edge of a pause.
  listens_.To(The::AppLifecycleProvider()->OnAppPause(),
              {this, [this](bool) { RefreshNotificationsButton(); }});
}
void SettingsScreenUI::OnDisable() {
  listens_.Clear();
  UIScreen::OnDisable();
}

void SettingsScreenUI::Show(const engine::Ref<UIWindowParameters>& parameters) {
  UIScreen::Show(parameters);
  const std::string account = The::UserLoginService()->AccountId();
  // Without an account id the whole row goes, but the text is still set to empty, which
  // CopySystemInfo relies on.
  cspidTextObject->SetActive(!account.empty());
  cspidText->SetValue(account);
  // Show doesn't wait for the ids. Each text is filled when its answer arrives.
  ShowAttributionId().Forget();
  ShowAdvertisingId().Forget();
  RefreshNotificationsButton();
}
engine::Task<> SettingsScreenUI::ShowAttributionId() {
  const std::string id = co_await The::AnalyticsManager()->GetAdjustIdAsync();
  // The screen may have been destroyed during the wait, and its text must not be touched then.
  if (!Destroyed()) attributionIdText->SetValue(id);
}
engine::Task<> SettingsScreenUI::ShowAdvertisingId() {
  // Hidden until the new id is here, so that one from an earlier Show isn't seen. If the request
  // throws, the row stays hidden.
  adidTextObject->SetActive(false);
  const std::string id = co_await The::AnalyticsManager()->GetStoreIdAsync();
  if (Destroyed()) co_return;
  adidText->SetValue(id);
  adidTextObject->SetActive(true);
}

void SettingsScreenUI::RefreshNotificationsButton() {
  // The events can arrive while the screen isn't active; the row then keeps its state.
  if (!IsActive()) return;
  const SoftNotificationsManager& notifications = *The::SoftNotificationsManager();
  // Once the permission is granted the row is hidden, whatever the second condition says.
  notificationsRow->SetActive(!notifications.IsNotificationsPermissionGranted() &&
                              notifications.ShowButtonInSettings());
}

// ---- What the player changes ----

void SettingsScreenUI::OnVibrationClicked() {
  // The toggle is turned and then read back, so the saved value is the one on display: from on, it
  // turns off and false is saved. Sound and music below work the same way.
  tapticToggle->SetToggle(!tapticToggle->IsOn());
  The::PlayerSettings()->SetIsVibrationEnabled(tapticToggle->IsOn());
}
void SettingsScreenUI::OnSoundClicked() {
  SFXMuteToggle->SetToggle(!SFXMuteToggle->IsOn());
  The::PlayerSettings()->SetIsSoundEnabled(SFXMuteToggle->IsOn());
}
void SettingsScreenUI::OnMusicClicked() {
  musicMuteToggle->SetToggle(!musicMuteToggle->IsOn());
  The::PlayerSettings()->SetIsMusicEnabled(musicMuteToggle->IsOn());
}
void SettingsScreenUI::OnGraphicsTierSelected(int index) {
  // The index is cast straight to the enum, so the buttons in the group must stand in the order of
  // its values.
  The::PlayerSettings()->SetSelectGraphicsTier(EGraphicsTierType(index), true, false);
}

// ---- Where it leads ----

void SettingsScreenUI::OnConsentClicked() { The::GDPRService()->RevokeGDPRConsent({}); }
void SettingsScreenUI::OnNotificationsClicked() { The::SoftNotificationsManager()->RequestFromSettings(); }

void SettingsScreenUI::OnPrivacyClicked() {
  if (The::GDPRService()->OpenPrivacyPolicy()) return;
  // Reached only when the page couldn't be opened. The link is read after the attempt, and the
  // toast tells the player where it went.
  engine::Device::SetClipboard(engine::Device::OpenedLink());
  toast->TriggerShow(Localization::LocalizedText("link_copied", "No browser here. Link copied."));
}

void SettingsScreenUI::OnSupportClicked() {
  // The exchange sets the flag and returns its old value, so a second click during the first finds
  // true and starts nothing.
  if (!std::exchange(_isSupportShowing, true)) OpenSupport().Forget();
}
engine::Task<> SettingsScreenUI::OpenSupport() {
  // Must be paired with the removal at the end, or the input stays disabled.
  AddShownWindowDisableInputOverride();
  try {
    engine::Completion<> clicked;  // its motion is seen first
    // The handler keeps its own copy of the completion, and the subscription is held by name so
    // that it lasts through the wait.
    engine::Subscription ends =
        supportBtn->ClickAnimationCompleted.Subscribe({this, [clicked] { clicked.Set(); }});
    // Tied to the life of the screen: if that ends before the animation does, the wait is
    // cancelled instead of hanging.
    co_await engine::Cancellable(clicked, Life());
    co_await The::RateAppService()->OpenSupportPage();
  } catch (const engine::Cancelled&) {
    // Nothing of the screen is touched after a cancelled wait.
    co_return;
  } catch (const std::exception&) {
    engine::LogException(std::current_exception(), "Support");
  }
  // A logged failure comes through here as well as a success, so the input returns and the button
  // works again.
  RemoveShownWindowDisableInputOverride();
  _isSupportShowing = false;
}

void SettingsScreenUI::OnSocialNetworksClicked() {
  The::WindowEvents()->ButtonPressed.Invoke("SettingsSocial");
  The::UIController()->ChangeScreenUIToStore(StoreScreenTab::Regular,
                                             StorePanelScrollPosition::SocialNetworks);
}

void SettingsScreenUI::CopySystemInfo() {
  std::string text;
  // Read from the texts on screen, so an id that hasn't arrived is copied as it stands there. Only
  // the CSPID line is left out when empty.
  if (!cspidText->Value().empty()) text += "CSPID: " + cspidText->Value() + "\n";
  text += "Attribution ID: " + attributionIdText->Value() + "\n";
  text += "ADID: " + adidText->Value() + "\n";
  text += "Version: " + versionTxt->Value() + "\n";
  engine::Device::SetClipboard(text);
  toast->TriggerShow(Localization::LocalizedText("copied", "Copied"));
}

}  // namespace Ortavia::Velodash
