// Asks whether the tokens that a step still misses shall be paid with money.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash::MonthlyEvent {

class MonthlyEventUnlockNextStepPopup final : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    engine::Action<> UnlockNextStageButtonClicked;  // once the popup has begun to go
    bool ShowInfinity = false;                      // for a step that comes again and again
    int CurrentStepIndex = 0, NextStepIndex = 0, UnlockNextStepCost = 0;
  };
  engine::Ref<engine::Text> currentStageLevelTextField, nextStageLevelTextField, unlockCostTextField;
  engine::Ref<engine::SceneObject> infinitySign;
  Sound::SoundItemID unlockSound;
  float unlockDelay = 0.5f;  // seconds

  void OnUnlockNextStepClicked();
  std::string GetScreenName() const override { return "mth_firehorse_stagepass"; }  // as reports know it

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  static engine::Task<> UnlockLater(engine::Ref<Parameters> parameters, float delay);
  REFLECTED(MonthlyEventUnlockNextStepPopup);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
