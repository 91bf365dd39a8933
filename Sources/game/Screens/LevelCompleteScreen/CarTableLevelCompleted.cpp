/*
 * Adds race scores, the winner's cup and, on an open ladder, names and faces to the rows of the
 * common table. UpdateList first has FillRows settle the order and whose row is whose, then goes
 * through them by place. SetStars runs for each row, DisplayAvatar only while the ladder is open,
 * and IsPlayer decides whether a face comes from the account or from chance.
 */
#include "Sources/game/Screens/LevelCompleteScreen/CarTableLevelCompleted.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/Screens/LevelCompleteScreen/RaceScoreDataProvider.h"
#include "Sources/game/UI/Utils/PaintedCarPicture.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarTableLevelCompletedEntry) {
  BASE(CarTableEntry);
  FIELD(starsRoot);
  FIELD(offlineIndicator);
  FIELD(starCount);
  FIELD(starLockedText);
  FIELD(avatar);
  FIELD(placeOppasity);
}
REFLECT(CarTableLevelCompleted) {
  BASE(CarTable);
  FIELD(battlePassColumnHeader);
}

using Entry = CarTableLevelCompletedEntry;

void Entry::SetStars(int place, bool areActive) {
  const bool isOffline = RaceScoreDataProvider::IsTemporaryUnavailable();
  starsRoot->SetActive(areActive);
  // The count and the offline sign exclude each other; without active stars neither is seen.
  starCount->sceneObject().SetActive(areActive && !isOffline);
  starCount->SetValue(std::to_string(RaceScoreDataProvider::GetScoreForRacePlace(place)));
  offlineIndicator->SetActive(areActive && isOffline);

  if (starLockedText) {
    const LeaderboardsParameters& ladders = *The::LeaderboardsParameters();
    // Seen only when there are no stars to show and the ladder is switched on in the parameters
    // but not yet open to the player.
    starLockedText->sceneObject().SetActive(!areActive && ILeaderboardsService::Current() &&
                                            ladders.data.FeatureEnabled && !ladders.IsFeatureEnabled());
    starLockedText->SetValue(
        Format("{0} {1}", Localization::Localizer::Localize("lvl", "LVL"), ladders.data.MinLevelToEnable));
  }

  if (placeOppasity.empty()) return;
  // Places past the end take the last value: with three entries, place 5 reads index 2. Places
  // must start at 1, or the index would fall below zero.
  const float alpha = placeOppasity[size_t(std::min(place, int(placeOppasity.size())) - 1)];
  for (const auto& text : {carName, carPlace, starCount}) text->color.a = alpha;
}

void Entry::DisplayAvatar(bool isOffline) {
  // The player's face is seen even offline, while the others fall back to their cars. Face and car
  // picture are never seen together.
  const bool isSeen = IsPlayer() || !isOffline;
  avatar->sceneObject().SetActive(isSeen);
  carImage->sceneObject().SetActive(!isSeen);
  if (!isSeen) return;
  const PlayerAccountBank& bank = *The::PlayerAccountBank();
  const PlayerAccount& account = The::PlayerProfile()->PlayerAccount();
  // The player's row takes the ids saved in the account. A bot's are picked at random on each
  // call, so they may change when the list is updated.
  auto choose = [this](const auto& items, int ownId) {
    return IsPlayer() ? ownId : Random::Rules().Pick(items.ItemsT())->ID();
  };
  const int face = choose(*bank.avatars, account.avatarId.Value());
  avatar->Show(face, choose(*bank.frames, account.avatarFrameId.Value()));
}

void CarTableLevelCompleted::UpdateList(int placeInRace, bool isDailyChalengeActive) {
  FillRows(placeInRace);
  if (battlePassColumnHeader) battlePassColumnHeader->SetActive(RaceScoreDataProvider::IsUnlocked());
  const bool areStarsActive = isDailyChalengeActive || RaceScoreDataProvider::IsLeaderboardActive();
  const auto ladder = ILeaderboardsService::Current();
  const bool isLadderOpen = ladder && The::LeaderboardsParameters()->IsFeatureEnabled();
  // Being offline matters only on an open ladder. The order of the test also keeps a missing
  // service from being asked.
  const bool isOffline = isLadderOpen && !ladder->Online();
  for (int place = 1; place <= std::ssize(list); ++place) {
    // Place n stands at index n - 1. Both the row prefab and the player's row must be of the
    // derived entry type for this cast.
    auto entry = As<Entry>(list[size_t(place - 1)]);
    entry->SetStars(place, areStarsActive);
    entry->bossCup->SetActive(place == 1);
    // Without an open ladder the row keeps its name from FillRows, and avatar and car picture are
    // left as they were.
    if (!isLadderOpen) continue;
    const std::string& own = The::PlayerProfile()->PlayerAccount().nickname.Value();
    // An account without a nickname keeps the localized "You".
    if (entry->IsPlayer() && !own.empty()) entry->carName->SetValue(own);
    entry->DisplayAvatar(isOffline);
  }
}

}  // namespace Ortavia::Velodash
