// The player changes how others see him.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Leaderboards/UI/EditPlayerAccountTabPage.h"
#include "Sources/game/UI/Utils/SelectableButton.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class PlayerAccountBasicInfoUI;

/// Nothing changes before he saves it.
class UIEditPlayerAccountScreen : public UIScreen {
 public:
  engine::Ref<PlayerAccountBasicInfoUI> playerAccountBasicInfoUI;
  engine::Ref<UI::ShortTimeNotificationUI> savedNotificationUI;
  engine::Ref<UI::SwitchButtonsGroup> tabs;                       // avatars, frames
  // Needs two entries in the order of the tabs, as UpdateNewItemsIndicators reaches them by the
  // indices 0 and 1.
  std::vector<engine::Ref<engine::Text>> newItemsIndicatorTexts;  // of each tab
  engine::Ref<EditPlayerAccountTabPage> avatarTabPage, frameTabPage;
  engine::Ref<UI::AnimatedButton> saveButton;  // seen when there is something to save
  Localization::LocalizedText openGarageButtonText, openLeaderboardsButtonText;

  // Leaving has to pass through OnCloseRequested, which asks about unsaved choices; a standard
  // back action would go round that question.
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }
  void Show(const engine::Ref<UIWindowParameters>& parameters) override;
  // Returns the result of the last UpdateHaveChanges. Code that alters a selection or the pending
  // nickname has to call that method, or this answer and the save button are out of date.
  bool HaveChanges() const { return haveChanges_; }
  void SaveChanges();
  // Goes back to the saved ids and forgets the pending nickname, but does not leave the screen.
  void ResetUnsavedChanges();
  void OpenEditNicknameDialog();
  void OnCloseRequested();

 protected:
  void InitInternal() override;

 private:
  void ShowAccount();
  void UpdateNewItemsIndicators();
  void OnItemSelected(int id);
  void UpdateHaveChanges();
  engine::Task<> AskAndClose();
  void ExplainAvatar(int id);
  void ExplainFrame(int id);
  // An argument that is not set leaves the garage's own car or page untouched.
  void OpenGarage(std::optional<int> car, std::optional<EUnlockableItemType> page);

  std::string _pendingNickname;  // empty: none
  bool haveChanges_ = false;
  engine::Subscriptions listens_;
  REFLECTED(UIEditPlayerAccountScreen);
};

}  // namespace Ortavia::Velodash
