// The place that a season brought.
#pragma once

#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class UILeaderboardResultsPopup : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    ELeaderboardLeague League{};
    int Place = 0;
    bool isTaken = false;  // the player wants his prizes
  };
  /// How a league looks.
  struct Medal {
    ELeaderboardLeague league{};
    engine::Color color, letterColor;
    std::string letter;
    REFLECTED(Medal);
  };

  std::vector<Medal> medals;  // another league looks like the first
  engine::Ref<engine::Image> placeIconImage;
  engine::Ref<engine::Text> placeIconText;
  engine::Ref<engine::SceneObject> championLeagueCase, defaultCase;  // one of both is seen
  engine::Ref<engine::Text> leagueText, positionNumberText;
  std::string positionNumberFormat = "{0} {1}";  // the place, and the word for it
  Localization::LocalizedText positionNumberLocalization;

  void TakeRewards();
  void CloseWithoutRewards() { Close(); }

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  engine::Ref<Parameters> parameters_;
  REFLECTED(UILeaderboardResultsPopup);
};

}  // namespace Ortavia::Velodash
