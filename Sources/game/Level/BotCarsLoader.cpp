/*
 * Fills a level with opponents: it settles their number, draws driver profiles, and gives each
 * driver a car, tires, skin and neon that suit his difficulty and the player's level. Regular cars
 * stay loaded and are dressed anew for the next level; a boss car is instantiated for its race and
 * released afterwards. PrepareBossCar() first runs PrepareBotCars(0), so the two kinds are not in
 * use together. Both hand the finished list to GameUtils as their last step.
 */
#include "Sources/game/Level/BotCarsLoader.h"

#include <algorithm>

#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Actors/Car/CarOutfit.h"
#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Collectables/Core/BotTriggerForCollectables.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Level/BossBank.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Parameters/AICarsCustomizationParameters.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/Race/GameUtils.h"
#include "engine/assets/Assets.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr const char* botsDisabledKey = "BotsNumberOnLevelCalculationUtility.IsBotsDisabled";

bool BotsNumberOnLevelCalculationUtility::IsBotsDisabled() {
  return Preferences::Whole(botsDisabledKey) == 1;
}
void BotsNumberOnLevelCalculationUtility::SetIsBotsDisabled(bool disabled) {
  Preferences::SetWhole(botsDisabledKey, disabled);
}

int BotsNumberOnLevelCalculationUtility::GetBotsNumberOnLevel(const LevelConfig& level) {
  if (IsBotsDisabled()) return 0;
  const GlobalGameParameters& parameters = *GlobalGameParameters::Instance();
  int number = level.botsNumberOverride.Or(parameters.OpponentCarsNumber());
  // The additional bots join only where there is at least one already: 5 with 2 additional makes
  // 7, but 0 stays 0. A negative number passes through and yields no bots later.
  return number < 1 ? number : number + parameters.NumberOfAdditionalBots;
}

namespace {

/// Things that bots may have, the least used first.
class ItemPool {
 public:
  // Takes in what the level has reached, except the one id to leave out. The bank is kept by
  // reference and must outlive the pool.
  ItemPool(const IDataBank& bank, const std::vector<AICarCustomizationProgress>& progress, int level,
           int withoutId = -1)
      : bank_(bank) {
    for (const AICarCustomizationProgress& item : progress) {
      if (item.Level <= level && item.ItemID != withoutId)
        items_.push_back({item.ItemID, item.Difficulty, 0});
    }
  }
  int Take(EAIDifficultyLevel difficulty) {
    std::vector<Item*> candidates;
    for (Item& item : items_) {
      // The item must have each bit that the wanted difficulty has. Wanted 2 fits an item with 6,
      // since 2 & ~6 is 0, but not one with 4, since 2 & ~4 is 2.
      if ((int(difficulty) & ~int(item.difficulty)) == 0) candidates.push_back(&item);
    }
    if (candidates.empty()) {  // another's is better than no race
      for (Item& item : items_) candidates.push_back(&item);
    }
    // With an empty pool the bank's first item is given, so the bank must hold at least one. This
    // use isn't counted.
    if (candidates.empty()) return bank_.Items().front()->ID();
    // min_element returns the first of equals, so without the shuffle ties would go to the
    // earliest item in the list. With uses of 1, 0 and 0, either of the last two may come.
    Random::Rules().Shuffle(candidates);
    Item* chosen = *std::min_element(candidates.begin(), candidates.end(),
                                     [](const Item* a, const Item* b) { return a->uses < b->uses; });
    // The pointer leads into items_ itself, so the count is still there at the next Take().
    ++chosen->uses;
    return chosen->id;
  }
  template <class Condition>
  void Remove(Condition condition) {
    // What is removed here can't come back through the fallback in Take() either, which looks
    // through the same list.
    std::erase_if(items_, [&](const Item& item) { return condition(item.id); });
  }

 private:
  struct Item {
    int id;
    EAIDifficultyLevel difficulty;
    int uses;
  };
  const IDataBank& bank_;
  std::vector<Item> items_;
};

// The arguments are taken by value because the coroutine goes on after the caller's temporaries
// are gone. The car is awaited first, and the tire, skin and neon are applied after it.
Task<> ConfigureCarVisual(Ref<CarVisualConfigurator> configurator, Ref<CarTier> tier, int tire, int skin,
                          int neon) {
  co_await configurator->SetCar(tier, false);
  configurator->ApplyTire(The::CarTiresBank()->GetItemT(tire));
  configurator->ApplySkin(The::CarSkinsBank()->GetItemT(skin));
  configurator->ApplyNeon(The::CarNeonsBank()->GetItemT(neon));
}

}  // namespace

std::vector<Ref<AICarProfile>> BotCarsLoader::GenerateAIProfiles(
    const std::vector<AICarProfileUsageDefinition>& definitions, int number) {
  std::vector<Ref<AICarProfile>> profiles;
  for (const AICarProfileUsageDefinition& definition : definitions) {
    // Definitions are served in order, so when the number is small the later ones may get no
    // place. If all of them together give too few, random picks fill the rest, even beyond a
    // definition's maximum.
    int count = Random::Rules().Range(definition.minNumber, definition.maxNumber + 1);
    for (int i = 0; i < count && int(profiles.size()) < number; ++i)
      profiles.push_back(definition.aiCarProfile);
  }
  while (int(profiles.size()) < number) profiles.push_back(Random::Rules().Pick(definitions).aiCarProfile);
  // Mixes the drivers, who until now stand grouped by definition.
  Random::Rules().Shuffle(profiles);
  return profiles;
}

int BotCarsLoader::GetCarTierByDifficulty(EAIDifficultyLevel difficulty, int maxTier) {
  float position = difficulty == EAIDifficultyLevel::Normal ? 1
                   : difficulty == EAIDifficultyLevel::High ? 2
                   : difficulty == EAIDifficultyLevel::All  ? 3
                                                            : 0;
  // Cut down to a whole tier. With a highest tier of 5, Normal gives 1.67 and so 1, High gives
  // 3.33 and so 3, All gives 5, and the rest 0. The float keeps 1 / 3 from becoming 0.
  return int(position / 3 * float(maxTier));
}

Ref<CarActor> BotCarsLoader::GetFreeBotCar() {
  for (const auto& car : loadedBotCars) {
    // A car counts as free until it is in botCarsInUse, so the caller must add it there before
    // asking again, or he gets the same one twice.
    if (car && std::find(botCarsInUse.begin(), botCarsInUse.end(), car) == botCarsInUse.end()) return car;
  }
  // Reached when no loaded car is free; the template must have been loaded by then.
  Ref<SceneObject> object = Instantiate(botCarTemplatePrefab);
  object->Add<BotTriggerForCollectables>();
  object->SetActive(false);
  auto car = object->Get<CarActor>();
  loadedBotCars.push_back(car);
  return car;
}

Task<> BotCarsLoader::PrepareBotCars(int numberOfBots) {
  DeleteBossCar();
  for (const auto& car : botCarsInUse) {
    // Switched off while the list still tells which cars were in use. Clearing it then makes them
    // free for GetFreeBotCar().
    if (car) car->sceneObject().SetActive(false);
  }
  botCarsInUse.clear();
  std::erase_if(loadedBotCars, [](const auto& car) { return !car; });
  // Loaded when bots are first needed, and kept for later levels.
  if (numberOfBots > 0 && !botCarTemplatePrefab)
    botCarTemplatePrefab = co_await Assets::Load<SceneObject>("AICarTemplate");

  PlayerProfile& profile = *The::PlayerProfile();
  int level = profile.CurrentLevel();
  const AICarsCustomizationData& looks = The::AICarsCustomizationParameters();
  // The pools live for one call, so uses are counted afresh for each level. The player's selected
  // skin is left out of the skins to draw from.
  ItemPool cars(*The::CarBank(), looks.CarsProgress, level),
      tires(*The::CarTiresBank(), looks.TiresProgress, level),
      skins(*The::CarSkinsBank(), looks.SkinsProgress, level, profile.CarSkinDatas().SelectedId()),
      neons(*The::CarNeonsBank(), looks.NeonsProgress, level);
  int premiumCars = 0;
  std::vector<Task<>> configured;
  for (const auto& driver : GenerateAIProfiles(The::AIParameters()->AICarProfiles, numberOfBots)) {
    Ref<CarActor> actor = GetFreeBotCar();
    botCarsInUse.push_back(actor);
    actor->Get<AICarBehaviour>()->SetAIProfile(driver);
    int carId = cars.Take(driver->difficulty);
    // Counts premium cars as they are drawn. With a maximum of 2, the second one takes the
    // remaining premium cars out of the pool for the drivers that follow.
    if (The::CarBank()->GetItemT(carId)->data.isPremium &&
        ++premiumCars == looks.MaxNumberOfPremiumCarsUses) {
      cars.Remove([](int id) { return The::CarBank()->GetItemT(id)->data.isPremium; });
    }
    int tier = GetCarTierByDifficulty(driver->difficulty, UpgradeCarHelper::GetCarTierLevelMax(carId));
    configured.push_back(ConfigureCarVisual(
        actor->Get<CarVisualConfigurator>(), The::CarBank()->GetCarTier(carId, tier),
        tires.Take(driver->difficulty), skins.Take(driver->difficulty), neons.Take(driver->difficulty)));
  }
  // The looks are waited for together, and GameUtils gets the cars only when the last is done.
  co_await WhenAll(Tasks(configured));
  GameUtils::SetBotCars(BotCarsInUse());
}

// ---- Bosses ----

Task<> BotCarsLoader::PrepareBossCar(BossParameters boss) {
  // Also releases an earlier boss car, before its handle is overwritten below.
  co_await PrepareBotCars(0);
  bossCarHandle_ = Assets::Instantiate(boss.CarPrefabAssetReference);
  Ref<SceneObject> object = co_await bossCarHandle_;
  auto car = object->Get<AICarActor>();
  car->Get<AICarBehaviour>()->SetAIProfile(boss.AIProfile);
  auto looks = car->Get<CarVisualConfigurator>();
  // A prefab without an outfit keeps the looks it came with.
  if (auto outfit = car->Get<CarOutfit>()) {
    co_await ConfigureCarVisual(looks, The::CarBank()->GetCarTier(outfit->carId, outfit->tier),
                                outfit->tireId, outfit->skinId, outfit->neonId);
  }
  looks->EnsureCarComponentsSetupIsDone(car);
  object->SetActive(false);
  // Set this late, so CurrentBossCar() stays null while he is being made. It has to come before
  // BotCarsInUse(), which adds him from this field.
  currentBossCar_ = car;
  GameUtils::SetBotCars(BotCarsInUse());
}

void BotCarsLoader::DeleteBossCar() {
  // The reference goes before the object behind it is released.
  currentBossCar_ = nullptr;
  if (bossCarHandle_.IsValid()) bossCarHandle_.Release();
}

std::vector<Ref<CarActor>> BotCarsLoader::BotCarsInUse() const {
  // A copy, so that the boss doesn't get into the list of reusable cars.
  std::vector<Ref<CarActor>> cars = botCarsInUse;
  if (currentBossCar_) cars.push_back(currentBossCar_);
  return cars;
}

}  // namespace Ortavia::Velodash
