#include "Sources/game/Screens/LevelCompleteScreen/CarTableLevelCompleted.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/Screens/LevelCompleteScreen/RaceScoreDataProvider.h"
#include "Sources/game/UI/Utils/PaintedCarPicture.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarTableLevelCompletedEntry) {
  BASE(CarTableEntry);
  FIELD(starsRoot);
  FIELD(offlineIndicator);
  FIELD(starCount);
  FIELD(starLockedText);
  FIELD(avatarRoot);
  FIELD(avatarImage);
  FIELD(avatarFrameBackgroundImage);
  FIELD(avatarFrameForegroundImage);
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
  starCount->sceneObject().SetActive(areActive && !isOffline);
  starCount->SetValue(std::to_string(RaceScoreDataProvider::GetScoreForRacePlace(place)));
  offlineIndicator->SetActive(areActive && isOffline);

  if (starLockedText) {
    const LeaderboardsParameters& ladders = *The::LeaderboardsParameters();
    starLockedText->sceneObject().SetActive(!areActive && ILeaderboardsService::Current() &&
                                            ladders.data.FeatureEnabled && !ladders.IsFeatureEnabled());
    starLockedText->SetValue(
        Format("{0} {1}", ladders.data.MinLevelToEnable, Localization::Localizer::Localize("lvl", "lvl")));
  }

  if (placeOppasity.empty()) return;
  const float alpha = placeOppasity[size_t(std::min(place, int(placeOppasity.size())) - 1)];
  for (const auto& text : {carName, carPlace, starCount}) text->color.a = alpha;
}

void Entry::DisplayAvatar(bool isOffline) {
  avatarRoot->SetActive(false);
  carImage->sceneObject().SetActive(true);
  if (!IsPlayer() && isOffline) return;
  const PlayerAccountBank& bank = *The::PlayerAccountBank();
  const PlayerAccount& account = The::PlayerProfile()->PlayerAccount();
  auto choose = [this](const auto& items, int ownId) {
    return IsPlayer() ? items.GetItemT(ownId) : Random::Rules().Pick(items.ItemsT());
  };
  const auto avatar = choose(*bank.avatars, account.avatarId.Value());
  const auto frame = choose(*bank.frames, account.avatarFrameId.Value());
  if (!avatar || !frame) return;  // which was logged
  avatarImage->sprite = Assets::Get<Sprite>(avatar->sprite.Address());
  avatarFrameBackgroundImage->sprite = Assets::Get<Sprite>(frame->background.Address());
  avatarFrameForegroundImage->sprite = Assets::Get<Sprite>(frame->foreground.Address());
  avatarFrameForegroundImage->SetEnabled(bool(avatarFrameForegroundImage->sprite));
  avatarRoot->SetActive(true);
  carImage->sceneObject().SetActive(false);
}

void CarTableLevelCompleted::UpdateList(int placeInRace, bool isDailyChalengeActive) {
  FillRows(placeInRace);
  if (battlePassColumnHeader) battlePassColumnHeader->SetActive(RaceScoreDataProvider::IsUnlocked());
  const bool areStarsActive = isDailyChalengeActive || RaceScoreDataProvider::IsLeaderboardActive();
  const auto ladder = ILeaderboardsService::Current();
  const bool isLadderOpen = ladder && The::LeaderboardsParameters()->IsFeatureEnabled();
  const bool isOffline = isLadderOpen && !ladder->Online();
  for (int place = 1; place <= std::ssize(list); ++place) {
    auto entry = As<Entry>(list[size_t(place - 1)]);
    entry->SetStars(place, areStarsActive);
    entry->bossCup->SetActive(place == 1);
    if (!isLadderOpen) continue;
    const std::string& own = The::PlayerProfile()->PlayerAccount().nickname.Value();
    if (entry->IsPlayer() && !own.empty()) entry->carName->SetValue(own);
    entry->DisplayAvatar(isOffline);
  }
}

}  // namespace Ortavia::Velodash
