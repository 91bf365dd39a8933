// The season: its stages with their prizes.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class BattlePassPrizeList;
namespace Sound {
class SoundEventInstance;
struct SoundChoice;
}  // namespace Sound

class BattlePassScreenUI final : public UIScreen {
 public:
  /// For whoever wants something else than the way back to follow.
  struct Parameters : UIWindowParameters {
    Parameters(ETypeOfActionOnBackButton onBackButton, ETypeOfActionOnWindowHidden onHidden)
        : TypeOfActionOnBackButton(onBackButton), TypeOfActionOnWindowHidden(onHidden) {}
    const ETypeOfActionOnBackButton TypeOfActionOnBackButton;
    const ETypeOfActionOnWindowHidden TypeOfActionOnWindowHidden;
    bool CanShowWindow() const override;
  };

  engine::Ref<BattlePassPrizeList> list;
  Sound::SoundItemID showHideSound;

  bool IsBackButtonEnabled = true;  // the key, too

  bool UnloadWindowWhenHidden() const override;
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override;
  ETypeOfActionOnWindowHidden TypeOfActionOnWindowHidden() const override;
  void Show(const engine::Ref<UIWindowParameters>& parameters) override;
  void Hide() override;
  /// From there the way leads to the start screen: not between the results and what follows them.
  bool HasWayToGarage() const { return !screenParameters; }
  /// Where the player looks at what he has won.
  void OpenGarageScreenAfterCustomizationPrize();

 protected:
  void InitInternal() override;
  void OnDestroy() override;

 private:
  void OnSeasonTimeEnded();
  void PlaySound(const Sound::SoundChoice& comingOrGoing);

  engine::Ref<Parameters> screenParameters;  // of this showing
  engine::Ref<Sound::SoundEventInstance> showHideSoundInstance;
  engine::Subscriptions listens_;
  REFLECTED(BattlePassScreenUI);
};

}  // namespace Ortavia::Velodash
