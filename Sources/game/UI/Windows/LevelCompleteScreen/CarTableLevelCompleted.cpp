/*
 * Fills the table of finishers, with one row for the player and one for each bot that has a place
 * in the race. UpdateList sorts the bots by place, numbers them around the player and has each row
 * show its place, name and reward. Rows for bots are copied from entityPrefab when first needed,
 * kept in list and reused by later calls, so a call starts by hiding them all.
 */
#include "Sources/game/UI/Windows/LevelCompleteScreen/CarTableLevelCompleted.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Data/Nicknames/NicknamesBank.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Level/BotCarsLoader.h"
#include "Sources/game/Level/RaceModeLevel.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Utils/PaintedCarPicture.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarTableLevelCompletedEntry) {
  BASE(Component);
  FIELD(backSprite);
  FIELD(carImage);
  FIELD(carPlace);
  FIELD(carName);
  FIELD(currencyReward);
  FIELD(colorPatterns);
}
REFLECT(CarTableLevelCompleted) {
  BASE(Component);
  FIELD(tableRoot);
  FIELD(entityPrefab);
  FIELD(playerEntity);
}

void CarTableLevelCompletedEntry::Show(int place, const std::string& name, int reward) {
  carPlace->SetValue(std::to_string(place));
  carName->SetValue(name);
  currencyReward->SetValue(std::to_string(reward));
  // The place itself is taken modulo the number of colours: with two colours place 1 gets the
  // second, place 2 the first and place 3 the second again.
  if (!colorPatterns.empty()) backSprite->color = colorPatterns[size_t(place) % colorPatterns.size()];
  sceneObject().SetActive(true);
}

// The list grows by one row at most in a call, so indices must be asked for in order from 0; one
// beyond list.size() would read past the end.
Ref<CarTableLevelCompletedEntry> CarTableLevelCompleted::BotEntry(size_t index) {
  if (index == list.size()) {
    list.push_back(Instantiate(entityPrefab, &*tableRoot));
    // The size already counts the new row, so the first one is entity_1.
    list.back()->sceneObject().SetName(Format("entity_{0}", list.size()));
  }
  return list[index];
}

/// What a bot calls himself; nobody else in this table does.
static std::string NicknameOfBot(NicknamesBank::Reserved& taken) {
  const NicknamesBank& bank = *The::NicknamesBank();
  const float chance = The::LeaderboardsParameters()->data.LevelCompleteUniqueNameChance;
  std::string nickname;
  if (Random::Rules().Chance(chance)) {
    nickname = bank.GetRandomUniqueNickname("", taken);
    if (nickname.empty()) LogError("Failed to get unique nickname, falling back to random nickname");
  }
  if (nickname.empty()) nickname = bank.GenerateNickname(NicknameGender::Any, taken);
  if (nickname.empty()) {
    LogError("Failed to generate nickname, falling back to guest nickname");
    nickname = Format("Guest{0}", Random::Rules().Range(1000, 9999));
  }
  taken.insert(nickname);
  return nickname;
}

void CarTableLevelCompleted::UpdateList(int playerPlace) {
  entityPrefab->sceneObject().SetActive(false);
  for (const auto& entry : list) entry->sceneObject().SetActive(false);

  std::vector<std::pair<int, Ref<CarActor>>> bots;  // by their places in the race
  const Map<int, int>& places = Level::Current()->CarIDToCarPlaceInRaceMap();
  for (const Ref<CarActor>& bot : BotCarsLoader::Instance()->BotCarsInUse()) {
    // A bot without a place gets no row and doesn't count in the player's range below.
    if (auto place = places.find(bot->InstanceID()); place != places.end())
      bots.emplace_back(place->second, bot);
  }
  std::ranges::sort(bots, {}, &decltype(bots)::value_type::first);

  // With three bots the player can stand from 1 to 4: a place of 0 becomes 1, and 9 becomes 4.
  const int ownPlace = std::clamp(playerPlace, 1, int(bots.size()) + 1);
  NicknamesBank::Reserved taken;
  for (size_t index = 0; index < bots.size(); ++index) {
    // Leaves a gap for the player: with three bots and ownPlace 2, the indices 0, 1 and 2 get the
    // places 1, 3 and 4.
    const int place = int(index) + (int(index) + 1 < ownPlace ? 1 : 2);
    auto looks = bots[index].second->Get<CarVisualConfigurator>();
    Ref<Entry> entry = BotEntry(index);
    entry->Show(place, NicknameOfBot(taken), RaceModeLevel::GetCurrencyRewardAmountInCommonRace(place));
    entry->carImage->Show(looks->CurrentCarTier(), looks->CurrentCarSkin());
  }
  playerEntity->Show(ownPlace, Localization::Localizer::Localize("you_label", "You"),
                     RaceModeLevel::GetCurrencyRewardAmountInCommonRace(ownPlace));
  playerEntity->carImage->ShowPlayerCar();
  // The template stays the first.
  playerEntity->transform().SetSiblingIndex(ownPlace);
}

}  // namespace Ortavia::Velodash
