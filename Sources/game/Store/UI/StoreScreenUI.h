// The store. Open it by UIController::ChangeScreenUIToStore.
#pragma once

#include "Sources/game/Sound/SoundItem.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/UI/Utils/StoreReturnScreen.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class StorePanelBase;

// The screen's Show reads scrollToOffer alone. Parameters of another type skip the scrolling, but
// the panels are still set up.
struct StoreScreenBaseParameters : UIWindowParameters {
  StorePanelScrollPosition scrollToOffer{};
  StoreReturnScreen returnScreen{};
  StoreOpenType storeOpenType{};
};

class StoreScreenUIBase : public UIScreen {
 public:
  Sound::SoundItemID showHideSound, CurrencyAnimationSound;

  void Show(const engine::Ref<UIWindowParameters>& parameters = nullptr) override;
  void Hide() override;
  // Does nothing here, as Show calls it for whichever store screen is opened; one that can scroll
  // overrides it.
  virtual void ScrollTo(StorePanelScrollPosition) {}

 protected:
  void InitInternal() override;
  void OnWindowHidden() override;
  const std::vector<engine::Ref<StorePanelBase>>& Panels() const { return _panels; }

 private:
  void PlaySound(const Sound::SoundChoice& comingOrGoing);

  std::vector<engine::Ref<StorePanelBase>> _panels;
  // One instance serves both sounds: PlaySound switches its channel before playing. While it is
  // unset the screen stays silent.
  engine::Ref<Sound::SoundEventInstance> _showHideSoundInstance;
  REFLECTED(StoreScreenUIBase);
};

class StoreScreenUI final : public StoreScreenUIBase {
 public:
  // Moves the first panel and leaves the others; without panels nothing happens.
  void ScrollTo(StorePanelScrollPosition position) override;
  REFLECTED(StoreScreenUI);
};

}  // namespace Ortavia::Velodash
