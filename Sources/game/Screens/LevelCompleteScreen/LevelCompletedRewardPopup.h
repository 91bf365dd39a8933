// Flies what a race earned for features to their places on the start screen, and goes.
#pragma once

#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace engine {
class Text;
}
namespace Ortavia::UI {
class CurrencyAnimatorBase;
}

namespace Ortavia::Velodash {

class LevelCompletedRewardPopup : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    int battlePassExperience = 0, raceScore = 0;
  };

  engine::Ref<engine::SceneObject> BattlePassExpObject, RaceScoreObject;  // its rows
  engine::Ref<engine::Text> battlePassExpText, raceScoreText;
  bool showBattlePassExpAnimation = true;
  engine::Ref<UI::CurrencyAnimatorBase> battlePassExpAnimator, raceScoreAnimator, leaderboardsScoreAnimator;
  Sound::SoundItemID currencyAnimationSound;

  /// Who is in a hurry starts the next race below it.
  bool DisableBackgroundInputWhenShown() const override { return false; }

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;

 private:
  /// False when the start screen has no such place: what was earned then stays in its row.
  bool Fly(UI::CurrencyAnimatorBase& icons, int count, std::string_view widget);
  void Finish();
  engine::Task<> CloseSoon();
  bool isFinished = false;
  REFLECTED(LevelCompletedRewardPopup);
};

}  // namespace Ortavia::Velodash
