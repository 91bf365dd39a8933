/*
 * Builds the rows of a race's result, one for each bot in use that has a place, with the player's
 * own among them. FillRows gathers the bots, makes rows where there are too few, and leaves them
 * in `list` in the order they are seen, for derived tables to add their columns. SetCar gives a
 * row its number, colour and picture and remembers the bot; a row without one is the player's.
 */
#include "Sources/game/Screens/LevelCompleteScreen/CarTable.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Nicknames/NicknamesBank.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Level/BotCarsLoader.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/RenderScene/CarLook.h"
#include "Sources/game/UI/Utils/PaintedCarPicture.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarTableEntry) {
  BASE(Component);
  FIELD(backSprite);
  FIELD(carImage);
  FIELD(carPlace);
  FIELD(carName);
  FIELD(bossCup);
  FIELD(colorPatterns);
}
REFLECT(CarTable) {
  BASE(Component);
  FIELD(tableRoot);
  FIELD(entityPrefab);
  FIELD(playerEntity);
}

Ref<RectTransform> CarTableEntry::CupPosition() const {
  return static_cast<RectTransform*>(&bossCup->transform());
}

// Tries a unique nickname with the configured chance, then a generated one, and at last a guest
// number, so the result is never empty. Each name goes into `taken`, which is handed to the bank
// for the bots that follow.
static std::string NicknameOfBot(NicknamesBank::Reserved& taken) {
  const NicknamesBank& bank = *The::NicknamesBank();
  std::string nickname;
  if (Random::Rules().Chance(The::LeaderboardsParameters()->data.LevelCompleteUniqueNameChance)) {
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

void CarTableEntry::SetCar(const Ref<CarActor>& bot, int place) {
  bot_ = bot;
  carPlace->SetValue(std::to_string(place));
  // The colours repeat by place: with two of them, place 1 takes the second, place 2 the first and
  // place 3 the second again.
  if (!colorPatterns.empty()) backSprite->color = colorPatterns[size_t(place) % colorPatterns.size()];
  CarLook look;
  if (bot) {
    auto looks = bot->Get<CarVisualConfigurator>();
    look.tier = looks->CurrentCarTier();
    look.skin = looks->CurrentCarSkin();
  } else {
    look = CarLook::OfPlayer();
  }
  carImage->Show(look.tier, look.skin);
  sceneObject().SetActive(true);
}

void CarTable::FillRows(int placeInRace) {
  entityPrefab->sceneObject().SetActive(false);
  // Rows of an earlier call are hidden too; SetCar shows again those that are needed now.
  for (const auto& entry : ofBots_) entry->sceneObject().SetActive(false);

  std::vector<std::pair<int, Ref<CarActor>>> bots;  // by their places in the race
  const Map<int, int>& places = Level::Current()->CarIDToCarPlaceInRaceMap();
  for (const Ref<CarActor>& bot : BotCarsLoader::Instance()->BotCarsInUse()) {
    // A bot without a recorded place gets no row.
    if (auto place = places.find(bot->InstanceID()); place != places.end())
      bots.emplace_back(place->second, bot);
  }
  std::ranges::sort(bots, {}, &decltype(bots)::value_type::first);
  // Rows are kept from call to call and only added to, so a smager field later leaves the surplus
  // ones hidden.
  while (ofBots_.size() < bots.size()) {
    ofBots_.push_back(Instantiate(entityPrefab, &*tableRoot));
    ofBots_.back()->sceneObject().SetName(Format("entity_{0}", ofBots_.size()));
  }

  list.assign(ofBots_.begin(), ofBots_.begin() + std::ssize(bots));
  // Brought into the range from 1 to one past the bots: with three bots, a place of 6 becomes 4
  // and the player comes last.
  const int ownPlace = std::clamp(placeInRace, 1, int(bots.size()) + 1);
  list.insert(list.begin() + (ownPlace - 1), playerEntity);
  // Kept in step with `list`, so that one index means the same row in both. The null bot marks the
  // player's.
  bots.insert(bots.begin() + (ownPlace - 1), {ownPlace, nullptr});
  NicknamesBank::Reserved taken;
  for (size_t i = 0; i < list.size(); ++i) {
    const Ref<CarActor>& bot = bots[i].second;
    // Numbered by position and not by the bots' own places, so there are no gaps: with the player
    // first, bots at 2 and 4 show 2 and 3.
    list[i]->SetCar(bot, int(i) + 1);
    list[i]->carName->SetValue(bot ? NicknameOfBot(taken)
                                   : Localization::Localizer::Localize("you_label", "You"));
  }
  // The template stays the first.
  playerEntity->transform().SetSiblingIndex(ownPlace);
}

}  // namespace Ortavia::Velodash
