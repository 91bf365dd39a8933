// The way from the start screen to a feature that opens later and needs the server's time.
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
class FeatureButton : public Localization::TextComponentLocalizerBase {
 public:
  engine::Ref<engine::Sprite> activeButtonIcon, inactiveButtonIcon;
  engine::Ref<engine::Image> buttonImageComponent;
  Localization::LocalizedText unlockTipTextFieldFormat;  // {0}: the level at which it opens
  engine::Ref<engine::Text> unlockTipTextField;
  std::vector<engine::Ref<UI::ShortTimeNotificationUI>> unlockTipTweenAnimations;
  engine::Ref<engine::SceneObject> noInternetConnectionIcon;
  engine::Ref<UI::ShortTimeNotificationUI> noInternetConnectionHintAnimation;

  std::string LocalizationKey() const override { return unlockTipTextFieldFormat.localizationKey; }
  std::string DefaultText() const override { return unlockTipTextFieldFormat.defaultText; }
  void RefreshTextComponentText() override;

 protected:
  virtual int CompletedLevelsToUnlock() const = 0;
  virtual bool IsUnlocked() const = 0;
  virtual bool IsTimeInSync() const = 0;
  virtual void Open() = 0;

  bool IsOpen() const { return IsUnlocked() && IsTimeInSync(); }
  void ShowWhetherOpen();
  void OpenOrExplain();
  REFLECTED(FeatureButton);
};

}  // namespace Ortavia::Velodash
