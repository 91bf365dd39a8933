/*
 * Turns game events about daily quests, the season pass and cars into analytics. Each service
 * subscribes its handlers in its constructor, so the event hubs must exist before a service is
 * built. From then on the game drives everything: a handler updates the shared
 * AnalyticPlayerProfile, sends an event through EventService, or does both. The pass service
 * copies its state anew from the game's own data instead of adding up changes, while the car
 * handlers look up the car first and stay silent when the bank has none.
 */
#include "Sources/Analytics/Services/ProgressServices.h"

#include "Sources/Analytics/AnalyticNameExtension.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "engine/host/Time.h"

using namespace Ortavia::Velodash;
using engine::NameOf;
using engine::Ref;

namespace Ortavia::Analytics::Velodash {

// ---- Daily quests ----

AnalyticDailyQuestService::AnalyticDailyQuestService(Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = AnalyticDailyQuestService;
  // The hub is dereferenced without a check, so it has to be there before this service is
  // constructed.
  DailyEvents& daily = *The::DailyEvents();
  listens_.To<&Self::HandleDailyQuestCompleted>(daily.DailyQuestCompleted, this);
  listens_.To<&Self::HandleDailyQuestsChestRewardReceived>(daily.DailyQuestsChestRewardReceived, this);
}

// Changes the profile alone and sends no event. The time is UTC converted to the player's local
// time before it is packed, so whoever compares it must use local time too.
void AnalyticDailyQuestService::HandleDailyQuestCompleted(const ActiveQuestData&) {
  Profile().lastDailyQuestCompletedTime = engine::Time::UtcNow().ToLocal().Packed();
  ++Profile().completedQuestCount;
}
// Sends the event and leaves the profile alone; the completed quests were already counted one by
// one in HandleDailyQuestCompleted.
void AnalyticDailyQuestService::HandleDailyQuestsChestRewardReceived(const RewardItem& rewardItem) {
  Send(EventsIds::DailyChestReward,
       {{"quests_number", 3}, {"reward", AnalyticNameExtension::ToAnalyticName(rewardItem)}});
}

// ---- The season pass ----

AnalyticBattlePassService::AnalyticBattlePassService(Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = AnalyticBattlePassService;
  BattlePassEvents& pass = *The::BattlePassEvents();
  listens_.To<&Self::HandleBattlePassExperienceAmountChanged>(pass.BattlePassExperienceAmountChanged, this);
  // The start and the end of a season share one handler, because UpdateData reads whatever season
  // is current and copes with there being none.
  listens_.To<&Self::UpdateData>(pass.BattlePassSeasonHasStarted, this);
  listens_.To<&Self::UpdateData>(pass.BattlePassSeasonHasEnded, this);
  listens_.To<&Self::HandleBattlePassStageCompleted>(pass.BattlePassStageCompleted, this);
  listens_.To<&Self::HandleBattlePassPremiumPurchased>(pass.BattlePassPremiumPurchased, this);
  listens_.To<&Self::HandleBattlePassRewardCollected>(pass.BattlePassRewardCollected, this);
}

// Overwrites the pass fields of the profile with the game's present state. Nothing is accumulated,
// so it may run after any pass event and as often as needed. The player profile must exist, as it
// is read without a check.
void AnalyticBattlePassService::UpdateData() {
  AnalyticPlayerProfile& profile = Profile();
  const BattlePassGameData& pass = The::PlayerProfile()->BattlePassData();
  profile.currentBattlePassEventId = pass.currentSeason;
  profile.currentBattlePassScore = pass.currentExperience;
  // Before there is a manager the season is simply null, and the two fields below then take their
  // values for "no season".
  const Ref<BattlePassSeason> season =
      The::BattlePassManager() ? The::BattlePassManager()->CurrentBattlePassSeason() : nullptr;
  // Stages are indexed from 0 but reported from 1: index 0 becomes level 1, index 4 becomes level
  // 5. Without a season the level is -1, which sets it apart from the first stage.
  profile.currentBattlePassLevelIdx = season ? season->Stages().CurrentStageIndex() + 1 : -1;
  // The null test comes first and protects the call; without a season the pass counts as not
  // activated.
  profile.isBattlePassActivated = season && season->HasPremium();
}

// Maps the source of the experience to the text sent as "reason". A source that has no case here
// is reported as "unknown", so a new enum value needs its own case to be told apart.
static const char* ReasonOf(EBattlePassExpIncomeSource source) {
  switch (source) {
    case EBattlePassExpIncomeSource::LevelComplete:
      return "exp";
    case EBattlePassExpIncomeSource::PassStagePurchase:
      return "money";
    case EBattlePassExpIncomeSource::DebugMenu:
      return "debug";
    default:
      return "unknown";
  }
}
// Reports how much play time the step took, then moves the mark for the next step. Stage number
// and premium flag are ignored, since UpdateData reads the current ones itself.
void AnalyticBattlePassService::HandleBattlePassStageCompleted(int, bool,
                                                               EBattlePassExpIncomeSource incomeSource) {
  AnalyticPlayerProfile& profile = Profile();
  // Must be sent before the mark below is moved. With totalPlayTime 500 and the last completion at
  // 380 the step took 120; in the other order it would always be 0.
  Send(EventsIds::BattlePassStepCompleted,
       {{"reason", ReasonOf(incomeSource)},
        {"step_time", float(profile.totalPlayTime - profile.lastBattlePassCompletedTime)}});
  profile.lastBattlePassCompletedTime = float(profile.totalPlayTime);
  UpdateData();
}
// Only the prize matters here: its analytic name is sent, while the stage and the premium flag are
// dropped.
void AnalyticBattlePassService::HandleBattlePassRewardCollected(int, bool,
                                                                const BattlePassPrizeSettings& prize) {
  Send(EventsIds::BattlePassReward, {{"reward", AnalyticNameExtension::ToAnalyticName(prize)}});
}

// ---- Cars ----

AnalyticCarService::AnalyticCarService(Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = AnalyticCarService;
  listens_.To<&Self::HandleCarTierLevelUpgraded>(The::ItemEvents()->CarTierLevelUpgraded, this);
  listens_.To<&Self::HandleCarSpecUpgraded>(The::ItemEvents()->CarSpecUpgraded, this);
}

// Asked anew for each event by car id, so the type follows what the unlock helper says at that
// moment.
static const char* TypeOf(int carId) {
  return UnlockCommonHelper::IsPremium(EUnlockableItemType::Car, carId) ? "premium" : "regular";
}
// The tier comes with the event and is sent one higher, so tier 0 is reported as 1.
void AnalyticCarService::HandleCarTierLevelUpgraded(int carId, int carTier) {
  const Ref<Car> car = The::CarBank()->GetItemT(carId);
  // An id the bank does not know gives no event at all, rather than one without a name.
  if (!car) return;
  Send(EventsIds::CarLevelUp,
       {{"car_name", car->data.carName}, {"car_tier_up", carTier + 1}, {"car_type", TypeOf(carId)}});
}
// Spec and level come with the event, but the tier and the sum of all spec levels are read from
// the helper while it is handled. They therefore show the car's state at the time the event is
// raised.
void AnalyticCarService::HandleCarSpecUpgraded(int carId, ESpec spec, int level) {
  const Ref<Car> car = The::CarBank()->GetItemT(carId);
  if (!car) return;
  Send(EventsIds::CarUpgrade, {{"car_name", car->data.carName},
                               {"car_tier", UpgradeCarHelper::GetCarTierLevelCurrent(carId) + 1},
                               {"car_upgrade_level", level},
                               {"car_upgrades_count", UpgradeCarHelper::GetAllSpecLevelSumCurrent(carId)},
                               {"car_upgrade_type", NameOf(spec)},
                               {"car_type", TypeOf(carId)}});
}

}  // namespace Ortavia::Analytics::Velodash
