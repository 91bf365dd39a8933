// Makes the bots of a level: how many, how they drive, and what their cars look like.
#pragma once

#include <vector>

#include "Sources/Common/Singleton/Singleton.h"
#include "Sources/game/Parameters/AICarProfile.h"
#include "Sources/game/Parameters/AIParameters.h"
#include "engine/assets/Handle.h"
#include "engine/core/Callback.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

class AICarActor;
class CarActor;
class LevelConfig;
struct BossParameters;

struct BotsNumberOnLevelCalculationUtility {
  static int GetBotsNumberOnLevel(const LevelConfig& levelConfig);
  // For developers; kept on the device.
  static bool IsBotsDisabled();
  static void SetIsBotsDisabled(bool disabled);
};

/// Cars are used again from level to level.
class BotCarsLoader final : public Singleton<BotCarsLoader> {
 public:
  /// Ends when every bot has its looks.
  engine::Task<> PrepareBotCars(int numberOfBots);
  /// In place of all others. Ends when he is ready for the start.
  engine::Task<> PrepareBossCar(BossParameters boss);
  void DeleteBossCar();
  const engine::Ref<AICarActor>& CurrentBossCar() const { return currentBossCar_; }
  /// With the boss, as the last.
  std::vector<engine::Ref<CarActor>> BotCarsInUse() const;

  /// Each kind as often as it may come, in any order.
  static std::vector<engine::Ref<AICarProfile>> GenerateAIProfiles(
      const std::vector<AICarProfileUsageDefinition>& definitions, int number);
  /// 0 to the highest tier, by how hard the bot is.
  static int GetCarTierByDifficulty(EAIDifficultyLevel difficulty, int maxTier);

 private:
  engine::Ref<CarActor> GetFreeBotCar();

  engine::Ref<engine::SceneObject> botCarTemplatePrefab;
  std::vector<engine::Ref<CarActor>> loadedBotCars, botCarsInUse;
  engine::Ref<AICarActor> currentBossCar_;
  engine::Handle<engine::SceneObject> bossCarHandle_;
};

}  // namespace Ortavia::Velodash
