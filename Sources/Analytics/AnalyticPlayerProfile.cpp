/*
 * Keeps one current analytics profile for the process, stored as JSON in the preferences. Load
 * reads it once and Set replaces it, and both then fill in the install version and start a task
 * that copies amounts from the game's own profile. That task waits for the game to be ready, so
 * the copied fields hold stored or default values for a while. Dispose ends the wait and the
 * booster counting.
 */
#include "Sources/Analytics/AnalyticPlayerProfile.h"

#include <algorithm>

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "engine/core/Format.h"
#include "engine/core/Strings.h"
#include "engine/host/Device.h"
#include "engine/json/FieldByField.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace The = Ortavia::Velodash::The;
using engine::Ref;
using Ortavia::Velodash::EBoosterType;

namespace Ortavia::Analytics::Velodash {

REFLECT(SpecialMissionData) {
  FIELD(levelID);
  FIELD(startTime);
}
REFLECT(LevelAttemptData) {
  FIELD(levelName);
  FIELD(attempt);
}
REFLECT(SpecialOfferData) {
  FIELD(id);
  FIELD(showCount);
}
// The fields named here are the ones written and read back. A new member that must outlast the
// session needs a line here; Boosters, SessionTrigger, SessionTime and EventID are left out on
// purpose and start afresh.
REFLECT(AnalyticPlayerProfile) {
  FIELD(appVersionInstall);
  FIELD(sessionId);
  FIELD(totalPlayTime);
  FIELD(totalRaceTime);
  FIELD(totalMetaTime);
  FIELD(totalAdRewardTime);
  FIELD(totalAdInterstitialTime);
  FIELD(currentLevelName);
  FIELD(currentLevelType);
  FIELD(previousRegularLevelName);
  FIELD(playerSkillCoefficient);
  FIELD(currentRegularLevel);
  FIELD(completedQuestCount);
  FIELD(completedBossCount);
  FIELD(completedMissionCount);
  FIELD(completedRegularLevelCount);
  FIELD(currencyAmount);
  FIELD(shieldAmount);
  FIELD(nitroAmount);
  FIELD(carsAmount);
  FIELD(currentBattlePassEventId);
  FIELD(currentBattlePassLevelIdx);
  FIELD(currentBattlePassScore);
  FIELD(isBattlePassActivated);
  FIELD(purchaseCounter);
  FIELD(totalLevelsDownloadTime);
  FIELD(lastDailyQuestCompletedTime);
  FIELD(lastBattlePassCompletedTime);
  FIELD(totalAdRewardPaid);
  FIELD(totalAdInterstitialPaid);
  FIELD(rewardedAdLoadingCount);
  FIELD(interstitialAdLoadingCount);
  FIELD(funnelEventSendTime);
  FIELD(funnelReports);
  FIELD(gameStartCount);
  FIELD(crashCount);
  FIELD(dailyChallengeStarAmount);
  FIELD(dailyChallengeCoinsAmount);
  FIELD(levelAttemptCount);
  FIELD(specialMissionDatas);
  FIELD(specialOfferDatas);
  FIELD(savedDataVersion);
}

const Ref<AnalyticPlayerProfile>& AnalyticPlayerProfile::Current() {
  // Load has to come before the first call of this. A blank profile made here counts as the
  // current one, and Load would return it without looking at what is stored.
  if (!*current_) *current_ = engine::New<AnalyticPlayerProfile>();
  return *current_;
}

const Ref<AnalyticPlayerProfile>& AnalyticPlayerProfile::Load(const Ref<ILogger>& logger) {
  if (*current_) return *current_;
  const std::string stored = engine::Preferences::Text(PrefsKey);
  Ref<AnalyticPlayerProfile> profile = engine::New<AnalyticPlayerProfile>();
  try {
    if (!stored.empty()) engine::json::ReadFieldsInto(*profile, stored);
  } catch (const engine::json::Error&) {
    logger->Exception(std::current_exception(), "AnalyticPlayerProfile.Load");
    // A failed read may already have filled some fields, so the half-read profile is dropped for a
    // blank one. It needs Dispose because its Boosters subscribed to game events when it was
    // constructed.
    profile->Dispose();
    profile = engine::New<AnalyticPlayerProfile>();
  }
  *current_ = profile;
  profile->EnsureAllDataInitialized(logger);
  return *current_;
}

void AnalyticPlayerProfile::Set(const Ref<ILogger>& logger, Ref<AnalyticPlayerProfile> profile) {
  // The old profile is let go first, so its task and booster counting don't run on beside the new
  // one. The new profile must be a different object and not null.
  if (*current_) (*current_)->Dispose();
  *current_ = std::move(profile);
  (*current_)->EnsureAllDataInitialized(logger);
  Save();
}

void AnalyticPlayerProfile::Save() {
  // With no current profile, Current() makes one, and its defaults are what gets stored.
  engine::Preferences::SetText(PrefsKey, engine::json::WriteFields(*Current()));
  engine::Preferences::Save();
}

void AnalyticPlayerProfile::Dispose() {
  life_.Cancel();
  Boosters->Dispose();
}

void AnalyticPlayerProfile::EnsureAllDataInitialized(const Ref<ILogger>& logger) {
  if (savedDataVersion == CurrentVersion) {
    logger->Print(
        engine::Format("Save Data Version v.{0} is actual. Patching is not required", CurrentVersion));
  }
  // Only a profile that has no install version yet takes one, so later updates of the game don't
  // overwrite it. The digits are run together: 1.2.10 becomes 1210. Text that doesn't parse leaves
  // -1, and the next initialization tries again.
  if (appVersionInstall < 0) {
    std::string digits = engine::Device::Profile().version;
    std::erase_if(digits, [](char sign) { return sign < '0' || sign > '9'; });
    appVersionInstall = engine::TryParse<int64_t>(digits).value_or(-1);
  }
  // Nobody awaits this, so Load and Set return before the player's amounts are copied.
  MirrorThePlayer().Forget();
}

engine::Task<> AnalyticPlayerProfile::MirrorThePlayer() {
  using Ortavia::Velodash::PlayerProfile;
  co_await engine::Until([] { return PlayerProfile::IsLoaded(); }, life_.Token());
  PlayerProfile& player = *The::PlayerProfile();
  currencyAmount = player.CurrencyAmount();
  dailyChallengeStarAmount = player.DailyChallengeStarAmount();
  dailyChallengeCoinsAmount = player.DailyChallengeCoinsAmount();
  shieldAmount = player.BoostersChargesData().GetBoosterChargesAmount(EBoosterType::Shield);
  nitroAmount = player.BoostersChargesData().GetBoosterChargesAmount(EBoosterType::Nitro);
  carsAmount = player.CarDatas().ReceivedCount();
  playerSkillCoefficient = player.PlayerSkillCoefficient();
  currentBattlePassEventId = player.BattlePassData().currentSeason;
  currentBattlePassScore = player.BattlePassData().currentExperience;

  // A second wait, since the battle pass manager may appear later than the profile. The amounts
  // above are already in place by then and don't depend on it.
  co_await engine::Until([] { return bool(The::BattlePassManager()); }, life_.Token());
  const Ref<Ortavia::Velodash::BattlePassSeason>& season =
      The::BattlePassManager()->CurrentBattlePassSeason();
  // Stages are counted from one here: stage index 0 is kept as 1, and -1 means that no season is
  // running.
  currentBattlePassLevelIdx = season ? season->Stages().CurrentStageIndex() + 1 : -1;
  isBattlePassActivated = season && season->HasPremium();
}

}  // namespace Ortavia::Analytics::Velodash
