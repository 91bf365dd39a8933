/*
 * Draws the player's daily quests, has trackers count them, and gives what they earn. BeginPeriod
 * makes a new list and ResumePeriod takes up the saved one; both start a tracker for each quest
 * not yet completed. Claimed quests add points towards a deck of cards, and a chest is given
 * besides. The state lives in the player's profile, and a change is saved before the event that
 * reports it is raised. Rewards the player already owns are left out of each draw, and swapped in
 * waiting quests when an item comes in.
 */
#include "Sources/game/DailyQuests/DailyQuestsManager.h"

#include "Sources/Common/HelpersAndExtensions/Extensions.h"
#include "Sources/game/DailyQuests/DailyQuestsParameters.h"
#include "Sources/game/DailyQuests/QuestTrackers.h"
#include "Sources/game/DailyQuests/UI/DailyQuestsAnnouncePopupUI.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Services/Events/DailyEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Random.h"

using namespace engine;

namespace Ortavia::Velodash {

static DailyQuestsPlayerData& Progress() { return The::PlayerProfile()->DailyQuestsPlayerData(); }
static const DailyQuestsParameters::Data& Rules() { return The::DailyQuestsParameters()->data; }

DailyQuestsManager::DailyQuestsManager(Ref<UnixTimeProvider> unixTimeProvider)
    : PeriodicFeature(std::move(unixTimeProvider)) {
  if (The::ViewTriggerService())
    The::ViewTriggerService()->RegisterView(GetViewType(), Ref<IViewExecutor>(this));
  // An item from any source may be the very one that a quest still promises, so none of the
  // event's arguments matter.
  listens_.To(The::ItemEvents()->ItemReceived,
              {this, [this](int, EUnlockableItemType, EUnlockSource, EItemUnlockCurrencySource) {
                 ReplaceOwnedRewards();
               }});
}
// Undoes the constructor and stops the trackers before the base class is disposed of. The view
// service is tested again, as it may be absent by now.
void DailyQuestsManager::Dispose() {
  listens_.Clear();
  StopTracking();
  if (The::ViewTriggerService()) The::ViewTriggerService()->UnregisterView(GetViewType());
  PeriodicFeature::Dispose();
}

bool DailyQuestsManager::IsDailyQuestsEnabled() { return Rules().isDailyQuestsEnabled; }
bool DailyQuestsManager::IsDailyQuestsAvailable() {
  return IsDailyQuestsEnabled() && The::PlayerProfile()->CompletedRegularAndBossLevelsCount() >=
                                       Rules().numberOfCompletedLevelsRequiredToUnlockDailyQuests;
}

int64_t DailyQuestsManager::PeriodLength() const { return Rules().timeBeforeCurrentQuestsWillBeReset; }
int64_t DailyQuestsManager::TimeLeftToCurrentQuestsReset() const {
  // With a reset at 1000, a period of 86400 and the time at 50000, 37400 is left. The result turns
  // negative once the reset is overdue.
  return Progress().timeOfLastAvailableQuestsWasReset + PeriodLength() - CurrentTime();
}

// ---- What is given ----

/// It would give nothing.
static bool IsOwned(const RewardItem& reward) {
  // Only unlockable items can be owned for good; other rewards can be given again and again.
  return reward.RewardItemType == ERewardItemType::UnlockableItem &&
         UnlockCommonHelper::IsReceived(reward.ItemType, reward.ItemID);
}
template <class Reward>
static std::vector<Reward> NotOwned(std::vector<Reward> rewards) {
  std::erase_if(rewards, &IsOwned);
  return rewards;
}

/// None when the player has everything.
static std::optional<RewardItem> Draw(const std::vector<RewardItem>& pool) {
  // Filtered before the pick and not after, so a draw fails only if nothing in the pool is left to
  // give.
  const std::vector<RewardItem> rewards = NotOwned(pool);
  if (rewards.empty()) return {};
  RewardItem reward = Random::Rules().Pick(rewards);
  // A random car part is settled now, so that the reward shown to the player is the one he gets.
  RewardItem::ConvertRandomCarDetailRewardToCarDetailReward(reward);
  return reward;
}
static std::optional<RewardItem> DrawQuestReward(EDailyQuestRarity rarity) {
  const std::vector<DailyQuestRewardList>& pools = Rules().dailyQuestRewards;
  // A rarity without a pool yields no reward, and DrawQuest then drops the quest.
  auto pool = std::ranges::find(pools, rarity, &DailyQuestRewardList::rarity);
  return pool == pools.end() ? std::nullopt : Draw(pool->RewardList);
}

static void Give(const RewardItem& reward) {
  RewardItemExtensions::TryGiveReward(reward, ERewardItemSource::DailyQuest, 1);
}

// ---- The quests ----

const DailyQuestsManager::Quests& DailyQuestsManager::CurrentQuests() const {
  return Progress().activeQuestsData;
}

static EDailyQuestRarity DrawRarity(const DailyQuestParametersBase& parameters) {
  if (parameters.completionRequirements.size() == 1) return EDailyQuestRarity::Epic;
  // The epic chance applies only to what rare has left over. With 0.3 for rare and 0.2 for epic,
  // the shares are 30% rare, 14% epic and 56% normal.
  if (Random::Rules().Chance(Rules().rareQuestProbability)) return EDailyQuestRarity::Rare;
  return Random::Rules().Chance(Rules().epicQuestProbability) ? EDailyQuestRarity::Epic
                                                              : EDailyQuestRarity::Normal;
}

/// Unset for one that would ask for nothing, or give nothing.
static Ref<ActiveQuestData> DrawQuest(const DailyQuestConfig& config) {
  const EDailyQuestRarity rarity = DrawRarity(*config.questParameters);
  const auto* requirement = config.questParameters->GetCompletionRequirementsByRarity(rarity);
  const std::optional<RewardItem> reward = DrawQuestReward(rarity);
  // The rarity isn't drawn again: BeginPeriod simply moves on to the next candidate.
  if (!requirement || !reward) return nullptr;
  auto quest = New<ActiveQuestData>();
  quest->questID = config.ID();
  quest->questRarity = rarity;
  quest->reward = *reward;
  quest->targetProgress = requirement->Target;
  return quest;
}

void DailyQuestsManager::BeginPeriod(int64_t currentTime) {
  // Comes first, because the running trackers belong to the quests that the next line drops.
  StopTracking();
  Progress().ResetActiveQuests(currentTime);
  // A copy, so that filtering and shuffling leave the list in the parameters as it is.
  std::vector<Ref<DailyQuestConfig>> candidates = The::DailyQuestsParameters()->dailyQuestConfigs;
  std::erase_if(candidates, [](const Ref<DailyQuestConfig>& quest) {
    return !quest->isEnabled || !quest->questParameters->IsAvailable();
  });
  Random::Rules().Shuffle(candidates);
  for (const Ref<DailyQuestConfig>& config : candidates) {
    // Counts the quests actually added, so a candidate that failed to draw takes no place. The
    // list stays shorter if the candidates run out.
    if (Progress().activeQuestsData.size() == MaxAvailableQuests) break;
    if (const Ref<ActiveQuestData> quest = DrawQuest(*config)) {
      Progress().activeQuestsData.push_back(quest);
      StartTracking(quest, *config);
    }
  }
  Progress().isDailyChestCollected = false;
  Progress().isAnyNotViewedQuest = true;
  The::PlayerProfile()->Save();
  The::DailyEvents()->DailyQuestsWereReset.Invoke();
}

/// Null when the config no longer has the quest, or not with this rarity.
static const DailyQuestCompletionRequirement* RequirementOf(const ActiveQuestData& quest) {
  const Ref<DailyQuestConfig> config = The::DailyQuestsParameters()->GetQuestByID(quest.questID);
  return config ? config->questParameters->GetCompletionRequirementsByRarity(quest.questRarity) : nullptr;
}

void DailyQuestsManager::ResumePeriod() {
  Quests& quests = Progress().activeQuestsData;
  // Has to come before the loop below, which uses the requirement and the config of each remaining
  // quest without testing them.
  std::erase_if(quests, [](const Ref<ActiveQuestData>& quest) { return !RequirementOf(*quest); });
  // If the config has lost them all, the player gets a new list now and doesn't wait for the
  // period to end.
  if (quests.empty() && IsDailyQuestsAvailable()) return BeginPeriod(CurrentTime());
  for (const Ref<ActiveQuestData>& quest : quests) {
    // Taken from the config again, so a changed target reaches quests already under way. It is set
    // before StartTracking, which asks whether the quest is completed.
    quest->targetProgress = RequirementOf(*quest)->Target;
    StartTracking(quest, *The::DailyQuestsParameters()->GetQuestByID(quest->questID));
  }
  // Covers items that were received while nobody was listening.
  ReplaceOwnedRewards();
}

/// At once, and not when he claims it: he gets what he saw.
void DailyQuestsManager::ReplaceOwnedRewards() {
  bool isAnyReplaced = false;
  for (const Ref<ActiveQuestData>& quest : CurrentQuests()) {
    // A collected quest keeps its reward as a record of what was given.
    if (quest->isCollected || !IsOwned(quest->reward)) continue;
    const std::optional<RewardItem> reward = DrawQuestReward(quest->questRarity);
    // With nothing unowned left for this rarity, the old reward stays.
    if (!reward) continue;
    quest->reward = *reward;
    isAnyReplaced = true;
  }
  // This runs for each item received, so it saves and notifies only after a real change.
  if (!isAnyReplaced) return;
  The::PlayerProfile()->Save();
  RewardsWereReplaced();
}

void DailyQuestsManager::StartTracking(const Ref<ActiveQuestData>& quest, const DailyQuestConfig& config) {
  // A completed quest has nothing left to count and gets no tracker.
  if (quest->IsCompleted()) return;
  questTrackers.push_back(config.questParameters->CreateTracker(quest));
  questTrackers.back()->Start();
}
void DailyQuestsManager::StopTracking() {
  // Empties the member before stopping anything, so the list isn't changed under the loop, and a
  // second call finds nothing to stop.
  for (const Ref<QuestTrackerBase>& tracker : std::exchange(questTrackers, {})) tracker->Stop();
}

bool DailyQuestsManager::IsAnyNotViewedQuest() const { return Progress().isAnyNotViewedQuest; }
void DailyQuestsManager::SetQuestsViewed() {
  Progress().isAnyNotViewedQuest = false;
  The::PlayerProfile()->Save();
}
bool DailyQuestsManager::IsAnyQuestAvailableToCollectReward() const {
  return std::ranges::any_of(CurrentQuests(), &ActiveQuestData::IsReadyToCollect);
}

void DailyQuestsManager::ClaimCompletedQuestReward(int questID) {
  const Ref<ActiveQuestData> quest = Progress().GetActiveQuestData(questID);
  // Turns away a second claim, and one for a quest that a new list has replaced.
  if (!quest || !quest->IsReadyToCollect()) return;
  // Set before giving: the gift may raise ItemReceived, and ReplaceOwnedRewards would otherwise
  // find this reward owned and swap it before the event below reports it.
  quest->isCollected = true;
  Give(quest->reward);
  // Points stop at the number needed: 8 of 10 plus 3 makes 10, and the surplus is lost.
  // IsDailyDeckReadyToCollect relies on this when it tests for equality. The inner max keeps the
  // upper bound from falling below 0, which clamp doesn't allow.
  if (const auto* requirement = RequirementOf(*quest))
    Progress().questPoints = std::clamp(Progress().questPoints + requirement->QuestPoints, 0,
                                        std::max(Rules().questPointsToGetMainPrize, 0));
  The::PlayerProfile()->Save();
  The::DailyEvents()->DailyQuestRewardClaimed.Invoke(questID, quest->reward);
}

// ---- A new list for an ad ----

bool DailyQuestsManager::IsResetQuestsListAvailable() const {
  // With a reset at 1000 and a minimum of 300, 1300 is still too early and 1301 will do. The
  // absolute value lets a clock that now stands well before the last reset pass too.
  return IsTimeReceived() && std::abs(CurrentTime() - Progress().timeOfLastQuestsListReset) >
                                 Rules().minTimeBetweenQuestsListResets;
}
void DailyQuestsManager::ReduceTimer() {
  // Moves the last reset back by a whole period, so no time is left however much there was: 37400
  // becomes -49000. The new list itself isn't drawn here.
  Progress().timeOfLastAvailableQuestsWasReset -= Rules().timeBeforeCurrentQuestsWillBeReset;
  Progress().timeOfLastQuestsListReset = CurrentTime();
  The::PlayerProfile()->Save();
}

// ---- The chest and the main prize ----

std::optional<RewardItem> DailyQuestsManager::OpenDailyChest() {
  // May come back empty if the player owns all of it; the chest is then still dealt with and
  // saved, but no event is raised.
  const std::optional<RewardItem> reward = Draw(Rules().dailyQuestChests);
  if (reward) Give(*reward);
  // A new list may have come while the player stood before the chest: that one has its own.
  Progress().isDailyChestCollected = Progress().AreAllQuestsCollected();
  The::PlayerProfile()->Save();
  if (reward) The::DailyEvents()->DailyQuestsChestRewardReceived.Invoke(*reward);
  return reward;
}

bool DailyQuestsManager::IsDailyDeckReadyToCollect() const {
  return Progress().questPoints == Rules().questPointsToGetMainPrize;
}
DailyQuestsManager::DailyDeck DailyQuestsManager::OpenDailyDeck() {
  DailyDeck deck;
  if (Rules().mainPrizeDecks.empty()) return deck;
  auto rewards = NotOwned(Random::Rules().Pick(Rules().mainPrizeDecks).RewardList);
  // Shuffled before the cut, so that the cards kept are a random choice and not the first ones in
  // the config.
  Random::Rules().Shuffle(rewards);
  if (rewards.size() > NumberOfCardsInDeck) rewards.resize(NumberOfCardsInDeck);
  std::vector<float> weights;
  for (RewardItemWithProbability& reward : rewards) {
    RewardItem::ConvertRandomCarDetailRewardToCarDetailReward(reward);
    deck.cards.push_back(reward);
    weights.push_back(reward.Probability);
  }
  // Nothing in the chosen deck was new to the player: he gets no card and keeps his points.
  if (deck.cards.empty()) return deck;
  // If no card has a positive weight, all get the same chance: 0, 0, 0 becomes 1, 1, 1.
  if (std::ranges::max(weights) <= 0) std::ranges::fill(weights, 1.f);
  deck.selectedReward = RandomUtils::SelectRandom(deck.cards, weights);
  Give(*deck.selectedReward);
  // Spent only after a card has been given, so the collecting starts anew from 0.
  Progress().questPoints = 0;
  The::PlayerProfile()->Save();
  The::DailyEvents()->DailyQuestsDeckRewardReceived.Invoke(*deck.selectedReward);
  return deck;
}

// ---- The announcement ----

const TypeInfo& DailyQuestsManager::GetViewType() const { return TypeOf<DailyQuestsAnnouncePopupUI>(); }

bool DailyQuestsManager::HasToExplain() const {
  return !Progress().announceWasPresented && IsDailyQuestsAvailable() && IsDailyQuestsTimeInSync();
}
Task<bool> DailyQuestsManager::ExecuteView() {
  // Asked again at the moment of showing; false reports that no popup was opened.
  if (!HasToExplain()) co_return false;
  auto parameters = New<DailyQuestsAnnouncePopupUI::Parameters>();
  // The mark is set when the popup reports that it was presented and not when it is requested, so
  // an announcement that never got that far can come again.
  parameters->OnPresented = {this, [] {
                               Progress().announceWasPresented = true;
                               The::PlayerProfile()->Save();
                             }};
  The::UIController()->ShowPopup<DailyQuestsAnnouncePopupUI>(EPopupShowingContexts::All, parameters);
  co_return co_await parameters->Gone;
}

}  // namespace Ortavia::Velodash
