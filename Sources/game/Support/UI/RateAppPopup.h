// How many stars does the game get?
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/ProgressStickItem.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class RateAppPopup final : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    explicit Parameters(engine::Action<int> finish) : finish(std::move(finish)) {}
    engine::Action<int> finish;  // the stars; 0: the player doesn't say
  };
  struct StarButtonPair {
    engine::Ref<UI::ProgressStickItem> Star;
    engine::Ref<engine::Button> Button;
    REFLECTED(StarButtonPair);
  };
  engine::Ref<UI::AnimatedButton> notNowButton;
  engine::Ref<UI::AnimatedButton> submitButton;  // comes with the first star
  std::vector<StarButtonPair> starButtons;

 protected:
  void InitInternal() override;
  void OnWindowHidden() override;

 private:
  void OnNotNowClicked();
  void Close() { Hide(); }
  void Choose(int count);
  int stars = 0;
  REFLECTED(RateAppPopup);
};

}  // namespace Ortavia::Velodash
