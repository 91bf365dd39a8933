#include "Sources/game/UI/Windows/LevelCompleteScreen/CarTableLevelCompleted.h"

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Level/BotCarsLoader.h"
#include "Sources/game/Level/RaceModeLevel.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/Services/The.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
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

void CarTableLevelCompletedEntry::Show(int place, const std::string& name, const Ref<CarTier>& carTier,
                                       int reward) {
  carPlace->SetValue(std::to_string(place));
  carName->SetValue(name);
  currencyReward->SetValue(std::to_string(reward));
  carImage->sprite = carTier ? Assets::Get<Sprite>(carTier->icon.Address()) : nullptr;
  carImage->SetEnabled(bool(carImage->sprite));
  if (!colorPatterns.empty()) backSprite->color = colorPatterns[size_t(place) % colorPatterns.size()];
  sceneObject().SetActive(true);
}

Ref<CarTableLevelCompletedEntry> CarTableLevelCompleted::BotEntry(size_t index) {
  if (index == list.size()) {
    list.push_back(Instantiate(entityPrefab, &*tableRoot));
    list.back()->sceneObject().SetName(Format("entity_{0}", list.size()));
  }
  return list[index];
}

/// The car that the catalogue has with this tier; unset when there is none.
static Ref<Car> CarOf(const Ref<CarTier>& tier) {
  for (const Ref<Car>& car : BankOf<CarBank>()->ItemsT())
    if (std::ranges::find(car->tiers, tier) != car->tiers.end()) return car;
  return nullptr;
}

void CarTableLevelCompleted::UpdateList(int playerPlace) {
  entityPrefab->sceneObject().SetActive(false);
  for (const auto& entry : list) entry->sceneObject().SetActive(false);

  std::vector<std::pair<int, Ref<CarActor>>> bots;  // by their places in the race
  const Map<int, int>& places = Level::Current()->CarIDToCarPlaceInRaceMap();
  for (const Ref<CarActor>& bot : BotCarsLoader::Instance()->BotCarsInUse()) {
    if (auto place = places.find(bot->InstanceID()); place != places.end())
      bots.emplace_back(place->second, bot);
  }
  std::ranges::sort(bots, {}, &decltype(bots)::value_type::first);

  const int ownPlace = std::clamp(playerPlace, 1, int(bots.size()) + 1);
  for (size_t index = 0; index < bots.size(); ++index) {
    const int place = int(index) + (int(index) + 1 < ownPlace ? 1 : 2);
    Ref<CarTier> tier = bots[index].second->Get<CarVisualConfigurator>()->CurrentCarTier();
    Ref<Car> car = CarOf(tier);
    BotEntry(index)->Show(place, car ? car->LocalizedName().GetLocalizedText() : "", tier,
                          RaceModeLevel::GetCurrencyRewardAmountInCommonRace(place));
  }
  const int carId = The::PlayerProfile()->SelectedCarID();
  Ref<Car> car = BankOf<CarBank>()->GetItemT(carId);
  playerEntity->Show(ownPlace, car->LocalizedName(),
                     car->GetTier(UpgradeCarHelper::GetCarTierLevelCurrent(carId)),
                     RaceModeLevel::GetCurrencyRewardAmountInCommonRace(ownPlace));
  // The template stays the first.
  playerEntity->transform().SetSiblingIndex(ownPlace);
}

}  // namespace Ortavia::Velodash
