// The way from the start screen to the daily quests.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class Image;
class Sprite;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
class ShortTimeNotificationUI;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

/// It says why it leads nowhere: the player has to race more, or the server hasn't told the time.
class DailyQuestsBottomButton : public Localization::TextComponentLocalizerBase {
 public:
  engine::Ref<engine::Sprite> activeButtonIcon, inactiveButtonIcon;
  engine::Ref<engine::Image> buttonImageComponent;
  engine::Ref<UI::AnimatedButton> openDailyQuestsButton;
  Localization::LocalizedText unlockTipTextFieldFormat;  // {0}: the level at which they open
  std::vector<engine::Ref<UI::ShortTimeNotificationUI>> unlockTipTweenAnimations;
  engine::Ref<engine::Text> unlockTipTextField;
  engine::Ref<engine::SceneObject> alertMarker, noInternetConnectionIcon;
  engine::Ref<UI::ShortTimeNotificationUI> noInternetConnectionHintAnimation;

  std::string LocalizationKey() const override { return unlockTipTextFieldFormat.localizationKey; }
  std::string DefaultText() const override { return unlockTipTextFieldFormat.defaultText; }
  void RefreshTextComponentText() override;
  void UpdateState();

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnClicked();
  engine::Subscriptions listens_;
  REFLECTED(DailyQuestsBottomButton);
};

}  // namespace Ortavia::Velodash
