// A row of the ladder.
#pragma once

#include "Sources/game/Leaderboards/DisplayablePlayerInfo.h"
#include "Sources/game/Leaderboards/UI/PlayerFace.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

class UILeaderboardEntryView : public engine::Component {
 public:
  struct EntryData {
    int Place = 0;
    bool IsPlayer = false;
    engine::Ref<IDisplayablePlayerAccountInfo> DisplayInfo;  // unset: nobody has this place
    bool NotInList = false;                                  // he has no points that count
  };
  using Clicked = engine::Action<const engine::Ref<IDisplayablePlayerAccountInfo>&, UILeaderboardEntryView&>;

  engine::Ref<engine::SceneObject> avatarRoot;
  engine::Ref<PlayerFace> face;
  engine::Ref<engine::Text> placeLabel, nameLabel, scoreLabel;
  engine::Ref<engine::Image> medal;        // of the first three
  engine::Ref<engine::Text> medalLabel;    // their place
  std::vector<engine::Color> medalColors;  // of each
  engine::Ref<engine::SceneObject> playerHighlight;
  engine::Color playerScoreColor, normalScoreColor;

  /// Whoever hears of clicks gets the player and this row.
  void SetEntry(const EntryData& entry, const Clicked& onClicked);
  void HandleClick();

 private:
  engine::Ref<IDisplayablePlayerAccountInfo> shown_;
  Clicked onClicked_;
  REFLECTED(UILeaderboardEntryView);
};

}  // namespace Ortavia::Velodash
