// Everything that others may know of a player.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Leaderboards/DisplayablePlayerInfo.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/ui/Text.h"

namespace Ortavia::UI {
class CarView;
class ProgressStickBar;
class ShortTimeNotificationUI;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class CarSpecValuePanel;
class PlayerAccountBasicInfoUI;

/// Something that is counted, and says what it is when it is touched.
class UIPlayerAccountItem : public engine::Component {
 public:
  Localization::LocalizedText title;
  engine::Ref<UI::ShortTimeNotificationUI> tooltip;
  void ShowTooltip();
  REFLECTED(UIPlayerAccountItem);
};

/// How often he ended a season in one league.
class UIPlayerAccountAchievementItem : public UIPlayerAccountItem {
 public:
  engine::Ref<engine::SceneObject> activeContainer, inactiveContainer;  // one of both is seen
  engine::Ref<engine::Text> amountText;
  std::string amountFormat = "{0}x";
  void SetAmount(uint32_t amount);
  REFLECTED(UIPlayerAccountAchievementItem);
};

/// How much he has of one kind of item.
class UIPlayerAccountCollectionItem : public UIPlayerAccountItem {
 public:
  engine::Ref<engine::Text> amountText;
  std::string amountFormat = "{0}/{1}";
  void SetAmount(int amount, int total);
  REFLECTED(UIPlayerAccountCollectionItem);
};

/// A screen, or a window over the ladder.
class UIPlayerAccountScreen : public UIScreen {
 public:
  struct Parameters : UIWindowParameters {
    engine::Ref<IDisplayablePlayerAccountInfo> PlayerAccount;
  };

  engine::Ref<PlayerAccountBasicInfoUI> playerAccountBasicInfoUI;
  engine::Ref<UI::CarView> carPreview;
  engine::Ref<CarSpecValuePanel> carSpecValuePanel;
  engine::Ref<UI::ProgressStickBar> TierBar;
  engine::Ref<engine::Text> carNameText;
  engine::Ref<UIPlayerAccountAchievementItem> achievementFirstPlace, achievementSecondPlace,
      achievementThirdPlace, achievementMaster, achievementJunior;
  engine::Ref<UIPlayerAccountCollectionItem> carsProgression, tiresProgression, skinsProgression,
      neonProgression;

  /// With the player's own account.
  static void OpenOwn();

  const engine::Ref<IDisplayablePlayerAccountInfo>& PlayerAccount() const { return player_; }
  std::string GetScreenName() const override { return "Profile"; }
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override;
  void OpenLeaderboardsScreen();
  void OpenGarageScreen();
  void OpenTutorial();

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  bool IsOverTheLadder() const;
  void UpdateUI();
  void ShowCar(const CarInfo& info);
  void OnEditProfileClick();

  engine::Ref<IDisplayablePlayerAccountInfo> player_;
  REFLECTED(UIPlayerAccountScreen);
};

}  // namespace Ortavia::Velodash
