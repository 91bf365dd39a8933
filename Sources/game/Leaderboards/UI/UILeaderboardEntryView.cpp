/*
 * Fills one row of the ladder and passes clicks on it to the handler that came with the entry.
 * SetEntry switches the optional parts both on and off, so a row can be used again for another
 * place, and it keeps the player for HandleClick.
 */
#include "Sources/game/Leaderboards/UI/UILeaderboardEntryView.h"

#include "Sources/Common/Localization/Localizer.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(UILeaderboardEntryView) {
  BASE(Component);
  FIELD(avatarRoot);
  FIELD(face);
  FIELD(placeLabel);
  FIELD(nameLabel);
  FIELD(scoreLabel);
  FIELD(medal);
  FIELD(medalLabel);
  FIELD(medalColors);
  FIELD(playerHighlight);
  FIELD(playerScoreColor);
  FIELD(normalScoreColor);
  METHOD(HandleClick);
}

void UILeaderboardEntryView::SetEntry(const EntryData& entry, const Clicked& onClicked) {
  shown_ = entry.DisplayInfo;
  onClicked_ = onClicked;
  avatarRoot->SetActive(bool(shown_));
  playerHighlight->SetActive(entry.IsPlayer);
  const size_t place = size_t(entry.Place);
  // With three medalColors the places 1 to 3 get a medal and place 4 a plain number. Place 0,
  // which means no place, gets neither.
  const bool hasMedal = place >= 1 && place <= medalColors.size();
  medal->sceneObject().SetActive(hasMedal);
  if (hasMedal) {
    medal->color = medalColors[place - 1];
    medalLabel->SetValue(std::to_string(place));
  }
  placeLabel->SetValue(hasMedal || place < 1 ? "" : std::to_string(place));
  scoreLabel->color = entry.IsPlayer ? playerScoreColor : normalScoreColor;
  // Nobody has this place, so the row ends here, before shown_ is used; the face is already hidden
  // with avatarRoot.
  if (!shown_) {
    nameLabel->SetValue("-");
    scoreLabel->SetValue("-");
    return;
  }
  std::string name = shown_->Nickname().empty() ? "-" : shown_->Nickname();
  if (entry.IsPlayer) name += " (" + Localization::Localizer::Localize("you_label", "You") + ")";
  nameLabel->SetValue(name);
  scoreLabel->SetValue(entry.NotInList ? "-" : std::to_string(shown_->Score()));
  face->Show(shown_->AvatarId(), shown_->ProfileFrameId());
}

void UILeaderboardEntryView::HandleClick() {
  // A row without a player ignores clicks, so the handler can count on getting one.
  if (shown_) onClicked_(shown_, *this);
}

}  // namespace Ortavia::Velodash
