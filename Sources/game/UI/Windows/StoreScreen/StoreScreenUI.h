// The store. Open it by UIController::ChangeScreenUIToStore.
#pragma once

#include "Sources/game/Sound/SoundItem.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/StoreReturnScreen.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class SelectableButton;
class StorePanelBase;

// All three members are value-initialised, so a caller that leaves one out passes the zero value
// of its type and not an undefined one.
struct StoreScreenBaseParameters : UIWindowParameters {
  StorePanelScrollPosition scrollToOffer{};
  StoreReturnScreen returnScreen{};
  StoreOpenType storeOpenType{};
};

// What both store screens share: the panels, the back button and the sounds of coming and going.
// ScrollTo does nothing here, as reaching a position is left to the derived screens.
class StoreScreenUIBase : public UIScreen {
 public:
  engine::Ref<UI::AnimatedButton> backButton;
  Sound::SoundItemID showHideSound, CurrencyAnimationSound;

  void Show(const engine::Ref<UIWindowParameters>& parameters = nullptr) override;
  void Hide() override;
  virtual void ScrollTo(StorePanelScrollPosition) {}

 protected:
  void InitInternal() override;
  void OnWindowHidden() override;
  // Derived screens may call the panels but can't add or remove one. The reference is to the
  // member itself, so it must not outlive the screen.
  const std::vector<engine::Ref<StorePanelBase>>& Panels() const { return _panels; }

 private:
  void PlaySound(const Sound::SoundChoice& comingOrGoing);

  std::vector<engine::Ref<StorePanelBase>> _panels;
  engine::Ref<Sound::SoundEventInstance> _showHideSoundInstance;
  REFLECTED(StoreScreenUIBase);
};

class StoreScreenUI final : public StoreScreenUIBase {
 public:
  void ScrollTo(StorePanelScrollPosition position) override;
  REFLECTED(StoreScreenUI);
};

/// The store while a season runs, with a tab for its offers.
class StoreScreenWithOffersUI final : public StoreScreenUIBase {
 public:
  struct Parameters : StoreScreenBaseParameters {
    std::optional<StoreScreenTab> ScreenTab;  // follows the player
    // Unset differs from (0, 0), which is a real position.
    std::optional<engine::Vec2> ScrollPosition;
  };

  std::string GetScreenName() const override { return "Supply"; }
  std::string GetSelectedTabName() const override;
  void Show(const engine::Ref<UIWindowParameters>& parameters = nullptr) override;
  void ScrollTo(StorePanelScrollPosition position) override;
  void OpenTab(StoreScreenTab tab);

 private:
  // Held by reference, so a tab written here is seen by whoever else holds the same parameters.
  engine::Ref<Parameters> _parameters;
  REFLECTED(StoreScreenWithOffersUI);
};

}  // namespace Ortavia::Velodash
