/*
 * Shows the league and the place that a season brought, and records whether the player takes the
 * prizes. ApplyWindowParameters fills the view and keeps the parameters object; TakeRewards marks
 * it before closing, CloseWithoutRewards leaves it unmarked, and whoever passed it in can read the
 * answer there.
 */
#include "Sources/game/Leaderboards/UI/UILeaderboardResultsPopup.h"

#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace Ortavia::Velodash {

REFLECT(UILeaderboardResultsPopup::Medal) {
  FIELD(league);
  FIELD(color);
  FIELD(letterColor);
  FIELD(letter);
}
REFLECT(UILeaderboardResultsPopup) {
  BASE(UIPopupWindowBase);
  FIELD(medals);
  FIELD(placeIconImage);
  FIELD(placeIconText);
  FIELD(championLeagueCase);
  FIELD(defaultCase);
  FIELD(leagueText);
  FIELD(positionNumberText);
  FIELD(positionNumberFormat);
  FIELD(positionNumberLocalization);
  METHOD(TakeRewards);
  METHOD(CloseWithoutRewards);
}

void UILeaderboardResultsPopup::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  // The popup has to be opened with its own Parameters type, as the fields are read right after
  // this cast.
  parameters_ = engine::As<Parameters>(parameters);
  const ELeaderboardLeague league = parameters_->League;
  const auto known = std::ranges::find(medals, league, &Medal::league);
  // The list needs at least one medal, since a league that is not in it takes the first.
  const Medal& medal = known == medals.end() ? medals.front() : *known;
  placeIconImage->color = medal.color;
  placeIconText->SetValue(medal.letter);
  placeIconText->color = medal.letterColor;
  // Relies on FirstPlace to ThirdPlace standing next to each other in the enum.
  const bool isChampion =
      league >= ELeaderboardLeague::FirstPlace && league <= ELeaderboardLeague::ThirdPlace;
  championLeagueCase->SetActive(isChampion);
  defaultCase->SetActive(!isChampion);
  if (const LeagueParameters* rules = The::LeaderboardsParameters()->TryGetLeagueParameters(league)) {
    leagueText->SetValue(rules->Name);
  }
  // With the default format, place 3 and the word "place" become "3 place".
  positionNumberText->SetValue(engine::Format(positionNumberFormat, parameters_->Place,
                                              positionNumberLocalization.GetLocalizedText()));
}

void UILeaderboardResultsPopup::TakeRewards() {
  // Set before closing, so the answer is there by the time the popup is gone.
  parameters_->isTaken = true;
  Close();
}

}  // namespace Ortavia::Velodash
