/*
 * Pays out the prizes of two ladders, one climbed with stars and one with coins, and gives each
 * prize once. The amounts come from the wallet and the prizes from the config. Only claims and
 * report marks are stored here, and what is unclaimed is worked out anew from all of these on each
 * call. During the day RewardCollect pays prizes as they are claimed; after it ShowFinishRewards
 * offers what is left, and CleanupEventData then resets everything together. While a reached prize
 * is unclaimed CanTriggerEvent is false, so the counters it depends on stay.
 */
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/LiveOpsEventRecordOfTheDay.h"

#include <algorithm>

#include "Sources/Analytics/AnalyticsManager.h"
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/UI/UILiveOpsPopupRecordOfTheDay.h"
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/UI/UILiveOpsPopupRecordOfTheDayRewards.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/Values/Saturating.h"
#include "engine/storage/Preferences.h"

using engine::Preferences;
using engine::Ref;
using engine::Task;

namespace Ortavia::Velodash::LiveOpsEvents {

using Event = LiveOpsEventRecordOfTheDay;
static constexpr ECurrencyType stars = ECurrencyType::DailyChallengeStars,
                               coins = ECurrencyType::DailyChallengeCoins;
static constexpr std::string_view tutorialPassedKey = "LiveOpsEventRecordOfTheDay.Passed";

REFLECT(LiveOpsEventRecordOfTheDayLocalData::Claim) {
  FIELD(Index);
  FIELD(IsClaimed);
}
REFLECT(LiveOpsEventRecordOfTheDayLocalData) {
  FIELD(LastStepsUnlockedIndex);
  FIELD(LastChestsUnlockedIndex);
  FIELD(LastStepsUnlockedTime);
  FIELD(LastChestsUnlockedTime);
  FIELD(StepsData);
  FIELD(ChestsData);
}

namespace {
/// The popup with what was left behind.
class FinishRewardsView final : public engine::Object, public IViewExecutor {
 public:
  explicit FinishRewardsView(Ref<Event> event) : event_(std::move(event)) {}
  const engine::TypeInfo& GetViewType() const override {
    return engine::TypeOf<UILiveOpsPopupRecordOfTheDayFinishRewards>();
  }
  Task<bool> ExecuteView() override {
    // The view stays registered from InnerInitialize to DeInitialize, so it can be asked while a
    // day still runs or when nothing is left; both end here with false.
    if (!event_->IsReady() || !event_->WasActive()) co_return false;
    co_return co_await event_->ShowFinishRewards();
  }

 private:
  const Ref<Event> event_;
};
}  // namespace

Event::LiveOpsEventRecordOfTheDay()
    : storage_(The::MiscLogger(), "LiveOpsEventConfigRecordOfTheDay.LocalData",
               {.indented = true, .enumeratorNames = true}) {}

void Event::InnerInitialize() {
  // With nothing stored, as after CleanupEventData, the day starts with no claims and both report
  // marks at -1.
  _localData = storage_.Get().value_or(LocalData());
  listens_.To<&Event::HandleLevelCompleteRewardCalculated>(The::LevelEvents()->LevelCompleteRewardCalculated,
                                                           this);
  const auto view = engine::New<FinishRewardsView>(this);
  The::ViewTriggerService()->RegisterView(view->GetViewType(), view);
}

void Event::DeInitialize() {
  listens_.Clear();
  The::ViewTriggerService()->UnregisterView(engine::TypeOf<UILiveOpsPopupRecordOfTheDayFinishRewards>());
  LiveOpsEventWithPopup::DeInitialize();
}

// ---- The prizes ----

static int ByType(ECurrencyType type) {
  if (type != stars && type != coins) throw engine::RangeError("currencyType");
  // Callers take this as a yes or no: coins go with ChestsData and chestRewards, stars with
  // StepsData and steps.
  return type == coins;
}

const std::vector<RecordOfTheDayChest>& Event::GetLadder(ECurrencyType currencyType) const {
  // The cast isn't checked, so this event must only be given its own kind of config. The returned
  // reference points into that config and must not outlive its data.
  const RecordOfTheDayData& data = static_cast<const LiveOpsEventConfigRecordOfTheDay&>(*Config()).data;
  return ByType(currencyType) ? data.chestRewards.data : data.steps.data;
}

int Event::GetAmount(ECurrencyType currencyType) {
  return ByType(currencyType) ? The::Wallet()->DailyChallengeCoinsAmount()
                              : The::Wallet()->DailyChallengeStarAmount();
}

// A prize without an entry counts as unclaimed. Claims are kept by place, so the prizes of a
// ladder must not change places while claims are stored.
bool Event::IsRewardClaimed(ECurrencyType currencyType, int index) const {
  const auto& claims = ByType(currencyType) ? _localData.ChestsData : _localData.StepsData;
  const auto found = std::ranges::find(claims, index, &LocalData::Claim::Index);
  return found != claims.end() && found->IsClaimed;
}

std::vector<int> Event::GetUnclaimedRewards(ECurrencyType currencyType) const {
  const std::vector<RecordOfTheDayChest>& ladder = GetLadder(currencyType);
  std::vector<int> unclaimed;
  for (int i = 0; i < std::ssize(ladder); ++i) {
    // Reaching the exact amount is enough. With prizes at 10, 20 and 30, an amount of 20 and place
    // 0 claimed, the result is {1}.
    if (ladder[size_t(i)].CheckAmount <= GetAmount(currencyType) && !IsRewardClaimed(currencyType, i))
      unclaimed.push_back(i);
  }
  return unclaimed;
}

int Event::GetAvailableRewardsCount() const {
  return int(GetUnclaimedRewards(stars).size() + GetUnclaimedRewards(coins).size());
}

void Event::RewardCollect(ECurrencyType currencyType, int index, int multiplicator) {
  // An index that is unreached, claimed already or off the ladder isn't in the list, so a second
  // call pays nothing and at() below can't throw.
  if (!std::ranges::count(GetUnclaimedRewards(currencyType), index)) return;
  for (RewardItem item : GetLadder(currencyType).at(size_t(index)).RewardItems()) {
    // The loop works on copies, so the config keeps its own amounts. The factor is applied after
    // widening to 64 bits: 50 with a multiplicator of 2 gives 100.
    item.Amount = SaturatingSum(int64_t(item.Amount) * multiplicator, 0);
    RewardItemExtensions::TryGiveReward(item, ERewardItemSource::RecordOfTheDay, 1);
  }
  (ByType(currencyType) ? _localData.ChestsData : _localData.StepsData).push_back({index, true});
  // Stored with each claim, so that after a restart IsRewardClaimed still says true for this
  // prize.
  storage_.Set(_localData, true);
  // Goes by the place alone: on a ladder of five it is raised for index 4, even if lower prizes
  // are still unclaimed. Each of the two ladders can raise it.
  if (index + 1 == int(GetLadder(currencyType).size()))
    The::LiveEvents()->LiveOpsEventFinalRewardClaimed.Invoke();
}

// ---- The day ----

void Event::InnerTrigger() {
  // A game that was killed while it ended a day has left its claims.
  if (!IsEventTriggered() && (!_localData.StepsData.empty() || !_localData.ChestsData.empty()))
    CleanupEventData();
}

void Event::CompleteEvent() {
  LiveOpsEventWithPopup::CompleteEvent();
  // With prizes left the counters have to stay, because GetUnclaimedRewards compares against them.
  // ShowFinishRewards does the cleanup then.
  if (GetAvailableRewardsCount() == 0) CleanupEventData();
}

// Counters and claims must go together. If the claims went and the counters stayed, every reached
// prize would count as unclaimed again.
void Event::CleanupEventData() {
  The::Wallet()->ResetDailyChallengeStars(ECurrencyIncomeSource::DailyChallenge);
  The::Wallet()->ResetDailyChallengeCoins(ECurrencyIncomeSource::DailyChallenge);
  for (const ECurrencyType type : {stars, coins})
    Preferences::SetReal(RecordOfTheDayLadder::ShownKey(type), 0);
  // This also puts the report marks back to -1, so the first prize of the next day is reported
  // again.
  _localData = {};
  storage_.Set(std::nullopt, true);
}

Task<bool> Event::ShowFinishRewards() {
  const Ref<UIWindowParameters> before = finishRewards_.Lock();
  // Both the view trigger and a press on the widget lead here. The pointer is weak, so it is empty
  // once the parameters are freed, and Gone covers the time in which someone still holds them.
  if (before && !before->Gone.Done()) co_return false;
  auto parameters = engine::New<RecordOfTheDayRewardPopup::Parameters>(this);
  // Kept before the wait below, so that a second call finds the open window and doesn't offer the
  // same prizes twice.
  finishRewards_ = Ref<UIWindowParameters>(parameters);
  for (const ECurrencyType type : {stars, coins}) {
    for (const int index : GetUnclaimedRewards(type)) parameters->Add(type, index);
  }
  The::UIController()->ShowPopup<UILiveOpsPopupRecordOfTheDayFinishRewards>(EPopupShowingContexts::All,
                                                                            parameters);
  const bool isShown = co_await parameters->Gone;
  // Asked again after the wait: once the prizes are claimed a new day may begin, and its counters
  // and claims must not be wiped.
  if (isShown && !IsEventTriggered()) {
    CleanupEventData();
    if (!IsEventActive()) The::EventManager()->RebuildEvents().Invoke();  // no next day keeps its widget
  }
  co_return isShown;
}

/// The explanation comes first, and alone.
const engine::TypeInfo& Event::GetViewType() const { return engine::TypeOf<UILiveOpsPopupRecordOfTheDay>(); }

bool Event::HasToExplain() const { return IsEventActive() && Preferences::Whole(tutorialPassedKey) <= 0; }
Task<bool> Event::ExecuteView() {
  // The tutorial takes the place of the usual popup for this one turn. Its key isn't among those
  // that CleanupEventData resets, so a new day doesn't bring it back.
  if (Preferences::Whole(tutorialPassedKey) > 0) co_return co_await LiveOpsEventWithPopup::ExecuteView();
  auto parameters = engine::New<LiveOpsEventPopupParameters>(this);
  The::UIController()->ShowPopup<UILiveOpsPopupRecordOfTheDayTutorial>(EPopupShowingContexts::All,
                                                                       parameters);
  const bool isShown = co_await parameters->Gone;
  // Set only after the wait gives true; otherwise the tutorial comes again next time.
  if (isShown) Preferences::SetWhole(tutorialPassedKey, 1);
  co_return isShown;
}

// ---- Reports ----

void Event::HandleLevelCompleteRewardCalculated() {
  ReportUnlocked(stars, "liveops_dailychallenge_star", _localData.LastStepsUnlockedIndex,
                 _localData.LastStepsUnlockedTime);
  ReportUnlocked(coins, "liveops_dailychallenge_coin", _localData.LastChestsUnlockedIndex,
                 _localData.LastChestsUnlockedTime);
}

// Reports a ladder only when more of it is reached than at the last report. From a mark of -1 with
// two prizes reached, it sends one report with count 2 and moves the mark to 1; the next call with
// the same count returns early. The references write straight into _localData.
void Event::ReportUnlocked(ECurrencyType currencyType, const char* funnelId, int& lastIndex,
                           float& lastTime) {
  const int count = int(std::ranges::count_if(GetLadder(currencyType), [&](const RecordOfTheDayChest& chest) {
    return chest.CheckAmount <= GetAmount(currencyType);
  }));
  if (lastIndex >= count - 1) return;
  const float playTime = The::AnalyticsManager() ? The::AnalyticsManager()->TotalPlayTime() : 0;
  The::LiveEvents()->LiveOpsEventRecordOfTheDayUnlockStep.Invoke(funnelId, count, playTime - lastTime);
  lastIndex = count - 1;
  lastTime = playTime;
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
