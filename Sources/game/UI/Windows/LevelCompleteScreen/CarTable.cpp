/*
 * Fills a results table with the bots in order of place and the player among them. FillRows
 * collects and sorts the bots, reuses or adds rows, then inserts the player at the same index in
 * both lists, so that each row gets its own car. SetCar turns a car and a place into picture, name
 * and background.
 */
#include "Sources/game/UI/Windows/LevelCompleteScreen/CarTable.h"

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Level/BotCarsLoader.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/RenderScene/CarLook.h"
#include "Sources/game/UI/Utils/PaintedCarPicture.h"
#include "engine/core/Format.h"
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

void CarTableEntry::SetCar(const Ref<CarActor>& bot, int place) {
  bot_ = bot;
  carPlace->SetValue(std::to_string(place));
  // With three patterns, place 3 takes the first and place 4 the second.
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
  // A tier without a car leaves the old name standing.
  if (const auto car = The::CarBank()->GetCarWithTier(look.tier)) carName->SetValue(car->LocalizedName());
  sceneObject().SetActive(true);
}

void CarTable::FillRows(int placeInRace) {
  entityPrefab->sceneObject().SetActive(false);
  // Rows left over from a longer table stay hidden; SetCar shows those in use.
  for (const auto& entry : ofBots_) entry->sceneObject().SetActive(false);

  std::vector<std::pair<int, Ref<CarActor>>> bots;  // by their places in the race
  const Map<int, int>& places = Level::Current()->CarIDToCarPlaceInRaceMap();
  for (const Ref<CarActor>& bot : BotCarsLoader::Instance()->BotCarsInUse()) {
    if (auto place = places.find(bot->InstanceID()); place != places.end())
      bots.emplace_back(place->second, bot);
  }
  std::ranges::sort(bots, {}, &decltype(bots)::value_type::first);
  while (ofBots_.size() < bots.size()) {
    ofBots_.push_back(Instantiate(entityPrefab, &*tableRoot));
    ofBots_.back()->sceneObject().SetName(Format("entity_{0}", ofBots_.size()));
  }

  list.assign(ofBots_.begin(), ofBots_.begin() + std::ssize(bots));
  // With four bots, place 9 becomes 5 and place 0 becomes 1, so the inserts below stay in range.
  const int ownPlace = std::clamp(placeInRace, 1, int(bots.size()) + 1);
  list.insert(list.begin() + ownPlace - 1, playerEntity);
  bots.insert(bots.begin() + ownPlace - 1, {ownPlace, nullptr});
  // Numbers come from the row, not the map: bots at 1 and 4 around a player at 2 show as 1, 2, 3.
  for (size_t i = 0; i < list.size(); ++i) list[i]->SetCar(bots[i].second, int(i) + 1);
  // The template stays the first.
  playerEntity->transform().SetSiblingIndex(ownPlace);
}

}  // namespace Ortavia::Velodash
