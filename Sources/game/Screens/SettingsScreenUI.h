// What the player sets on this device, and the ways to help and to his rights.
#pragma once

#include "Sources/game/UI/Utils/SelectableButton.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "Sources/game/UI/Utils/ToggleAnimated.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Subscriptions.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

class PlayerAccountBasicInfoUI;

class SettingsScreenUI : public UIScreen {
 public:
  engine::Ref<engine::Text> versionTxt, abTestTxt, cspidText, attributionIdText, adidText;
  engine::Ref<engine::SceneObject> abTestGroup, cspidTextObject, adidTextObject;
  engine::Ref<UI::AnimatedButton> gdprBtn, supportBtn, privacyPolicyBtn, socialNetworksBtn,
      allowNotificationsButton, copySystemInfoButton;
  engine::Ref<engine::SceneObject> notificationsRow;  // the button with its words
  engine::Ref<UI::ToggleAnimated> tapticToggle, SFXMuteToggle, musicMuteToggle;
  engine::Ref<UI::SwitchButtonsGroup> graphicsTierSwitch;  // by EGraphicsTierType
  engine::Ref<UI::ShortTimeNotificationUI> toast;
  engine::Ref<PlayerAccountBasicInfoUI> playerAccountInfo;  // once the player is on a ladder

  void Show(const engine::Ref<UIWindowParameters>& parameters) override;

 protected:
  void InitInternal() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void ShowVersion();
  engine::Task<> ShowAttributionId();
  engine::Task<> ShowAdvertisingId();
  void RefreshNotificationsButton();

  void OnVibrationClicked();
  void OnSoundClicked();
  void OnMusicClicked();
  void OnGraphicsTierSelected(int index);
  void OnConsentClicked();
  void OnPrivacyClicked();
  void OnSupportClicked();
  engine::Task<> OpenSupport();
  void OnSocialNetworksClicked();
  void OnNotificationsClicked();
  void CopySystemInfo();

  bool _isSupportShowing = false;
  engine::Subscriptions listens_;  // while it is there
  REFLECTED(SettingsScreenUI);
};

}  // namespace Ortavia::Velodash
