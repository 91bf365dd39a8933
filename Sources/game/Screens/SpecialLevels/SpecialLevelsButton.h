// The way from the start screen to the missions.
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

/// It says why it leads nowhere: there are no missions yet, the player has to race more, or the server hasn't
/// told the time.
class SpecialLevelsButton : public Localization::TextComponentLocalizerBase {
 public:
  engine::Ref<engine::Sprite> activeButtonIcon, inactiveButtonIcon;
  engine::Ref<engine::Image> buttonImageComponent;
  engine::Ref<UI::AnimatedButton> openSpecialLevelsScreenButton;
  Localization::LocalizedText unlockTipTextFieldFormat;  // {0}: how many races it takes
  engine::Ref<engine::Text> unlockTipTextField;
  std::vector<engine::Ref<UI::ShortTimeNotificationUI>> unlockTipTweenAnimations,
      comingSoonTipTweenAnimations;
  engine::Ref<engine::SceneObject> nowViewedLevelAlertMarker;
  bool isComingSoonMode = true;
  engine::Ref<engine::SceneObject> noInternetConnectionIcon;
  engine::Ref<UI::ShortTimeNotificationUI> noInternetConnectionHintAnimation;

  std::string LocalizationKey() const override { return unlockTipTextFieldFormat.localizationKey; }
  std::string DefaultText() const override { return unlockTipTextFieldFormat.defaultText; }
  void RefreshTextComponentText() override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void UpdateState();
  void OnSpecialLevelsLockedStateIsChanged(bool isUnlocked);
  void RefreshAlertMarkerState();
  void OnClicked();
  bool isSpecialLevelsUnlocked = false;
  engine::Subscriptions listens_;
  REFLECTED(SpecialLevelsButton);
};

}  // namespace Ortavia::Velodash
