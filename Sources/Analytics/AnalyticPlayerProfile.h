// What analytics remember of a player. It travels with his progress.
#pragma once

#include "Sources/Analytics/Data/AnalyticDataBoosters.h"
#include "engine/core/Static.h"
#include "engine/reflection/Type.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Analytics::Velodash {

struct SpecialMissionData {
  int levelID = 0;
  float startTime = 0;  // in play time, as the player took it
  REFLECTED(SpecialMissionData);
};
struct LevelAttemptData {
  std::string levelName;
  int attempt = 0;
  REFLECTED(LevelAttemptData);
};
struct SpecialOfferData {
  int id = 0;
  int showCount = 0;
  REFLECTED(SpecialOfferData);
};

/// Times are seconds. Counts of what the player has only mirror his profile.
class AnalyticPlayerProfile final : public engine::Object {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;
  static constexpr int CurrentVersion = 369;
  static constexpr const char* PrefsKey = "AnalyticPlayerProfile";

  static const engine::Ref<AnalyticPlayerProfile>& Current();
  /// The current one, which is the stored one at first.
  static const engine::Ref<AnalyticPlayerProfile>& Load(const engine::Ref<ILogger>& logger);
  /// Takes the place of the current one, and is stored.
  static void Set(const engine::Ref<ILogger>& logger, engine::Ref<AnalyticPlayerProfile> profile);
  /// The current one.
  static void Save();
  void Dispose();

  int64_t appVersionInstall = -1;  // the first one, without its dots
  int sessionId = 0;
  double totalPlayTime = 0, totalRaceTime = 0, totalMetaTime = 0;  // a float would stand still after days
  float totalAdRewardTime = 0, totalAdInterstitialTime = 0;
  std::string currentLevelName, currentLevelType, previousRegularLevelName;
  int playerSkillCoefficient = 0;
  int currentRegularLevel = 1;
  int completedQuestCount = 0, completedBossCount = 0, completedMissionCount = 0,
      completedRegularLevelCount = 0;
  int currencyAmount = 0, shieldAmount = 0, nitroAmount = 0, carsAmount = 0;
  int currentBattlePassEventId = 0, currentBattlePassLevelIdx = 0, currentBattlePassScore = 0;
  bool isBattlePassActivated = false;
  int purchaseCounter = 0;
  float totalLevelsDownloadTime = 0;
  int64_t lastDailyQuestCompletedTime = 0;  // a packed local time
  float lastBattlePassCompletedTime = 0;    // in play time
  int totalAdRewardPaid = 0, totalAdInterstitialPaid = 0;
  int rewardedAdLoadingCount = 0, interstitialAdLoadingCount = 0;
  float funnelEventSendTime = -1;  // in play time; -1 before the first
  std::string funnelReports;       // which steps of which funnels were told, as JSON
  int gameStartCount = 0;
  int crashCount = 0;  // of the player's car in this level
  int dailyChallengeStarAmount = 0, dailyChallengeCoinsAmount = 0;
  std::vector<LevelAttemptData> levelAttemptCount;
  std::vector<SpecialMissionData> specialMissionDatas;
  std::vector<SpecialOfferData> specialOfferDatas;

  // Not stored.
  engine::Ref<AnalyticDataBoosters> Boosters = engine::New<AnalyticDataBoosters>();
  std::string SessionTrigger = "launch";  // why it is told that a session begins or ends
  float SessionTime = 0;
  int EventID = 0;  // how many events this session has had

 private:
  void EnsureAllDataInitialized(const engine::Ref<ILogger>& logger);
  engine::Task<> MirrorThePlayer();

  int savedDataVersion = CurrentVersion;
  engine::CancelSource life_;
  inline static engine::Static<engine::Ref<AnalyticPlayerProfile>> current_;
  REFLECTED(AnalyticPlayerProfile);
};

}  // namespace Ortavia::Analytics::Velodash
