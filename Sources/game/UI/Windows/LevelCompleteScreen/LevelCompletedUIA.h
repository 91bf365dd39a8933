// How a race ended, with everybody's place.
#pragma once

#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/RewardBlockLevelCompleted.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
class CurrencyAnimatorBase;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class CarTableLevelCompleted;
class CurrencyItemIndicatorBase;
class PaintedCarPicture;

class LevelCompletedUIA : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    RewardBlockLevelCompleted::Parameters rewardBlockData;
    int placeInRace = 1;
    bool bossActive = false, wonBossCup = false;
    int bossCupCount = 0;  // with the one that was won
    bool isCarBonusActive = false, isDailyChalengeActive = false;
    int carBonusCurrencyMultiplier = 1, carBonusScoreMultiplier = 1;
    engine::Action<> onFinish, onRetry;  // the player goes on, or runs this race again
  };

  engine::Ref<CarTableLevelCompleted> carTable;
  engine::Ref<engine::Text> placeText, placeNumber, currencyRewardText;
  engine::Ref<engine::Image> placeMedal;
  engine::Ref<PaintedCarPicture> carImage;
  std::vector<engine::Color> medalColors;  // of the first places; the last one is that of all others
  engine::Ref<CurrencyItemIndicatorBase> currencyIndicator;
  engine::Ref<UI::CurrencyAnimatorBase> currencyAnimator;
  engine::Ref<UI::AnimatedButton> skipButton;
  Sound::SoundItemID currencyAnimationSound;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  void OnSkipButtonClicked();
  engine::Task<> CountUp(engine::Ref<Parameters> parameters);
  bool blockInput = false;
  REFLECTED(LevelCompletedUIA);
};

}  // namespace Ortavia::Velodash
