// Which missions are offered, and what their chests give.
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SpecialLevelsPlayerData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/SpecialLevels/GameModeParameters.h"
#include "Sources/game/SpecialLevels/SpecialLevelRewards.h"
#include "Sources/game/SpecialLevels/SpecialLevelUnlockConditions.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/SpecialLevels/SpecialLevelsRewardsConfig.h"
#include "tests/Sources/game/ProfileTest.h"

namespace {

class MissionOfferTest : public ProfileTest {
 protected:
  // A reference to the shared config, so what a test changes here is what the game's own code
  // reads.
  static SpecialLevelsConfig& Config() { return *The::SpecialLevelsConfig(); }
  static SpecialLevelsPlayerData& Progress() { return profile().SpecialLevelsPlayerData(); }
  static Ref<SpecialLevelConfig> Town() { return Config().GetByID(1); }

  // Borrows the level of the first mission, so that a made-up mission still points to one that
  // exists.
  static Ref<SpecialLevelConfig> Level(int id, bool isEnabled = true) {
    auto level = New<SpecialLevelConfig>();
    level->m_ID = id;
    level->isEnabled = isEnabled;
    level->levelConfig = Town()->levelConfig;
    return level;
  }
  static std::vector<int> Offered(const SpecialLevelsAvailabilityController& offer) {
    std::vector<int> ids;
    for (const auto& level : offer.AvailableSpecialLevelsCache()) ids.push_back(level->ID());
    return ids;
  }
  static RewardItem Prize() { return Town()->specialLevelRewardInfo.SpecialLevelRewardToDisplayStartScreen; }
  /// A chest that costs an ad.
  static std::optional<RewardItem> OpenForAd(SpecialLevelChestRewardResolver& chests) {
    // The ad has to be counted before the chest is opened, because the count decides whether the
    // main prize may drop; the other way round the chest would see one ad too few.
    SpecialLevelsRewardsHelper::OnRewardedAdWasWatchedToGetChestReward(EGameModeType::Zombies);
    return chests.TryGiveCurrentChestReward();
  }
};
using Ids = std::vector<int>;

}  // namespace

// ---- Offers ----

TEST_F(MissionOfferTest, TheFirstThreeAreOfferedIfTheyAreOn) {
  Config().data.timeBeforeAvailableLevelsWillBeReset = 100;
  // Only the first three are looked at, and the one that is off leaves a gap: 4 doesn't move up,
  // so 2 and 3 are offered.
  Config().specialLevelConfigs = {Level(1, false), Level(2), Level(3), Level(4)};
  auto offer = The::SpecialLevelsAvailabilityController();
  // After these two calls the offer stands with its full 100 left. The two at the end of the test
  // use up one whole period, with a check in between that one isn't enough.
  offer->ReduceTimer();
  offer->ReduceTimer();
  EXPECT_TRUE(offer->IsAnyDownloadedNotCompletedAndUnlockedLevel());
  EXPECT_EQ(Offered(*offer), (Ids{2, 3}));
  EXPECT_EQ(offer->TimeLeftToAvailableLevelsReset(), 100);

  // Making a mission available doesn't count as knowing missions; finishing one does.
  offer->SetSpecialLevelAsAvailable(2);
  EXPECT_FALSE(Progress().announceWasPresented);
  offer->OnSpecialLevelIsFinished(2);
  EXPECT_TRUE(Progress().announceWasPresented) << "he knows missions";
  offer->OnSpecialLevelIsFinished(3);
  // Finishing 2 doesn't take back that it was made available, and finishing 3 doesn't make it
  // available.
  EXPECT_TRUE(offer->IsLevelAvailable(2));
  EXPECT_FALSE(offer->IsLevelAvailable(3));
  // Both missions of the offer are finished, so nothing is left to play.
  EXPECT_FALSE(offer->IsAnyDownloadedNotCompletedAndUnlockedLevel());
  // 4 isn't part of the offer: the answer is a plain no, and the log tells which number was asked
  // for.
  EXPECT_FALSE(offer->IsLevelFinished(4));
  EXPECT_NE(TakeLog().find("level ID: 4"), std::string::npos);

  // Another offer clears all marks, and nothing is in it twice.
  offer->ReduceTimer();
  EXPECT_FALSE(offer->IsAnyDownloadedNotCompletedAndUnlockedLevel()) << "half of the time is left";
  offer->ReduceTimer();
  EXPECT_TRUE(offer->IsAnyDownloadedNotCompletedAndUnlockedLevel());
  EXPECT_EQ(Offered(*offer), (Ids{2, 3}));
  EXPECT_FALSE(offer->IsLevelAvailable(2));
}

TEST_F(MissionOfferTest, AnOfferOutlivesTheGame) {
  // The border lies between 3 and 4 completed levels.
  profile().SetCompletedLevelsCount(3);
  EXPECT_FALSE(SpecialLevelsAvailabilityController::IsSpecialLevelsUnlocked());
  profile().SetCompletedLevelsCount(4);
  EXPECT_TRUE(SpecialLevelsAvailabilityController::IsSpecialLevelsUnlocked());
  EXPECT_FALSE(SpecialLevelsAvailabilityController::IsSpecialLevelsTimeInSync());
  auto offer = The::SpecialLevelsAvailabilityController();
  offer->ReduceTimer();
  offer->ReduceTimer();
  offer->ReduceTimer();
  EXPECT_TRUE(offer->IsAnyDownloadedNotCompletedAndUnlockedLevel());
  offer->SetSpecialLevelAsAvailable(1);
  // A number without a config, as if a mission had been removed since the game was saved. After
  // the restart it is reported and left out, and the real ones stay.
  Progress().RegisterNewLevel(77);
  profile().Save();
  FrameEnds();
  // Let go before the restart, so the test doesn't carry the controller of the old game into the
  // new one and has to ask for it again.
  offer = nullptr;
  Restart();
  offer = The::SpecialLevelsAvailabilityController();
  EXPECT_EQ(Offered(*offer), (Ids{1, 2}));
  EXPECT_TRUE(offer->IsLevelAvailable(1));
  EXPECT_NE(TakeLog().find("Can't find SpecialLevelConfig with ID: 77"), std::string::npos);
}

// ---- Configs as texts ----

TEST_F(MissionOfferTest, ATextChangesMissionsByTheirIds) {
  auto condition = New<SpecialLevelUnlockByCompletedLevelsCountCondition>();
  condition->needCompletedLevelsCount = 9;
  Config().GetByID(2)->unlockCondition = condition;  // the first has none
  // Taken before anything is changed, so importing it later has to bring back each value altered
  // below.
  const std::string text = Config().ExportToJson(false, {}, EJsonType::General);
  const auto zombies = [] { return Town()->ModeParameters<ZombieGameModeParameters>(); };
  const int goal = zombies()->NumberOfZombiesToKill();

  // One change for each kind of value in the text: the parameters of the mode, the condition, the
  // mission itself and the general data.
  zombies()->data.numberOfZombiesToKill = 1;
  condition->needCompletedLevelsCount = 1;
  Town()->carMaxSpeedOverride = 0;
  Config().data = {};
  const std::string changed = Config().ExportToJson(false, {}, EJsonType::General);
  Config().ImportFromJson(text, {}, EJsonType::General);
  EXPECT_EQ(zombies()->NumberOfZombiesToKill(), goal);
  // Read through the test's own reference: the import writes into the condition that is there and
  // doesn't put another in its place.
  EXPECT_EQ(condition->NeedCompletedLevelsCount(), 9);
  EXPECT_GT(Town()->carMaxSpeedOverride, 0);
  EXPECT_EQ(Config().NeedCompletedLevelsCountToUnlockSpecialLevels(), 4);
  EXPECT_FALSE(Config().GetByID(2)->IsUnlocked());

  // An unknown one costs the others nothing; a broken one leaves all as they are.
  auto edit = json::Parse(changed);
  json::Value& entries = *edit.Find("specialLevelConfigDataJsonWrappers");
  // The first entry is the one for the town. Under number 77 it finds no mission, so the goal
  // stays, while the second entry still brings its condition down from 9 to 1.
  entries[0].Set("specialLevelID", 77);
  Config().ImportFromJson(edit.ToText(), {}, EJsonType::General);
  EXPECT_NE(TakeLog().find("with ID: 77"), std::string::npos);
  EXPECT_EQ(zombies()->NumberOfZombiesToKill(), goal);
  EXPECT_EQ(condition->NeedCompletedLevelsCount(), 1);
  // The first entry is whole again and comes before the broken one, yet the goal must not become
  // 1. So every entry has to be read before the first is applied.
  entries[0].Set("specialLevelID", 1);
  entries[1].Set("specialLevelDataJson", "{");
  EXPECT_THROW(Config().ImportFromJson(edit.ToText(), {}, EJsonType::General), json::Error);
  EXPECT_EQ(zombies()->NumberOfZombiesToKill(), goal);
}

// ---- Chests ----

TEST_F(MissionOfferTest, AChestTakesItsListsInTurns) {
  // With three lists the turn goes 0, 1, 2 and back to 0. The game restarts after each step, so
  // the position has to come from the saved profile.
  for (int list : {0, 1, 2, 0}) {
    EXPECT_EQ(Progress().GetNextRewardIndex(EGameModeType::Zombies, 2, 3), list);
    // Another mode has its own turn: with a single list it is always 0, and asking for it doesn't
    // move the other one on.
    EXPECT_EQ(Progress().GetNextRewardIndex(EGameModeType::MilitaryBase, 0, 1), 0);
    FrameEnds();
    Restart();
  }
}

TEST_F(MissionOfferTest, ThePromisedPrizeDropsAfterItsAdsAndOnlyOnce) {
  SpecialLevelRewardInfo& info = Town()->specialLevelRewardInfo;
  // The main prize needs two ads. So the first chest, opened without one, and the second, after
  // one, must give something else, and the third gives it.
  info.NeedRewardedToDropMainPrize = 2;
  info.NeedRewardedToDropCustomization = 1;
  SpecialLevelChestRewardResolver chests;
  chests.Init(Town());
  EXPECT_EQ(chests.MainPrize(), Prize());
  EXPECT_NE(chests.TryGiveCurrentChestReward(), Prize());
  EXPECT_TRUE(chests.TrySelectNextChestIndex());
  EXPECT_NE(OpenForAd(chests), Prize());
  EXPECT_TRUE(chests.TrySelectNextChestIndex());
  EXPECT_EQ(OpenForAd(chests), Prize());
  EXPECT_TRUE(UnlockCommonHelper::IsReceived(Prize().ItemType, Prize().ItemID));
  // That was the third and last chest.
  EXPECT_FALSE(chests.TrySelectNextChestIndex());

  // Then come others, which the player doesn't have, and which the start screen and the chests agree on.
  chests.Init(Town());
  const std::optional<RewardItem> next = chests.MainPrize();
  ASSERT_TRUE(next);
  // The start screen asks the helper and the chests ask their resolver; both must name the same
  // prize, or the player would win something other than what was shown.
  EXPECT_EQ(SpecialLevelsRewardsHelper::GetMainPrize(*Town()), next);
  EXPECT_EQ(OpenForAd(chests), next);
  EXPECT_TRUE(UnlockCommonHelper::IsReceived(next->ItemType, next->ItemID));
  EXPECT_NE(chests.MainPrize(), next) << "the next chest would give it again";
  TakeLog();
}

TEST_F(MissionOfferTest, WhoHasEverythingWinsFromTheReserve) {
  // With the progress rewards gone, only currency in the ordinary chests and the town's prize
  // already received, no item is left to promise, and the reserve has to step in.
  RewardsAndProgressionData& rules = ParametersOf<RewardsAndProgressionGameParameters>()->data;
  rules.ProgressRewards.clear();
  rules.ChestRewards = {{.Type = EChestRewardType::Currency}};
  UnlockCommonHelper::ReceiveItem(Prize().ItemType, Prize().ItemID, {}, {});
  auto& reserve = The::SpecialLevelsRewardsConfig()->data.reserveMainRewards;
  // A single entry, so the draw can have only one outcome.
  reserve = {{{.RewardItemType = ERewardItemType::PremiumCurrency, .Amount = 10}, 1}};
  const std::optional<RewardItem> prize = SpecialLevelsRewardsHelper::GetMainPrize(*Town());
  ASSERT_TRUE(prize);
  EXPECT_EQ(prize->RewardItemType, ERewardItemType::PremiumCurrency);
  EXPECT_EQ(prize->Amount, 10);
  // Forgets the prize that was just chosen. It is kept in the profile, and while it is there the
  // emptied reserve wouldn't be asked.
  Progress().SetMainRewardData(EGameModeType::Zombies, nullptr);
  reserve.clear();
  // Nothing at all to win is an empty result, not an error.
  EXPECT_FALSE(SpecialLevelsRewardsHelper::GetMainPrize(*Town()));
  TakeLog();
}

TEST_F(MissionOfferTest, TheFirstPartsFitTheFirstCar) {
  // The car that a new profile starts with; parts for another type would be of no use to it.
  const int car = profile().CarDatas().ReceivedIDs().front();
  const ECarType type = The::CarBank()->GetItemT(car)->data.carType;
  for (const RewardItemWithProbability& reward :
       The::SpecialLevelsRewardsConfig()->data.specialLevelRewardChests[0].Rewards[0].RewardList) {
    // Stops the test for any other kind of reward, since the number is looked up among the car
    // details in the next line.
    ASSERT_EQ(reward.RewardItemType, ERewardItemType::CarDetail);
    EXPECT_EQ(The::CarDetailsBank()->GetItemT(reward.ItemID)->data.carType, type);
  }
}

TEST_F(MissionOfferTest, AnEmptyChestGivesNothing) {
  // Once with a single list that has no rewards, once with no list at all. Neither may give
  // anything, and the log names the chest counting from 1, though its index is 0.
  for (bool hasList : {true, false}) {
    auto& lists = The::SpecialLevelsRewardsConfig()->data.specialLevelRewardChests[0].Rewards;
    lists.clear();
    if (hasList) lists.emplace_back();
    SpecialLevelChestRewardResolver chests;
    chests.Init(Town());
    EXPECT_FALSE(chests.TryGiveCurrentChestReward());
  }
  EXPECT_NE(TakeLog().find("chest 1"), std::string::npos);
}

TEST_F(MissionOfferTest, AMainPrizeIsSavedAndAnUnknownOneCostsNothingElse) {
  const auto currency = [](int amount, bool isPremium) {
    auto data = New<CurrencyRewardData>();
    data->amount = amount;
    data->isPremium = isPremium;
    return data;
  };
  const auto item = New<UnlockableItemRewardData>();
  item->itemType = EUnlockableItemType::Neon;
  item->itemID = 4;
  const auto booster = New<BoosterRewardData>();
  booster->boosterType = EBoosterType::Nitro;
  booster->amount = 3;
  const auto detail = New<CarDetailRewardData>();
  detail->detailID = 5;
  detail->amount = 2;
  const auto tickets = New<AdsSkipTicketRewardData>();
  tickets->amount = 6;
  std::string saved;
  // One prize of each kind, plus both currencies, is written to the profile's text and read back.
  // What comes back is another object, so the two are compared by the reward they stand for.
  for (const Ref<RewardDataBase>& prize : std::vector<Ref<RewardDataBase>>{
           currency(50, false), currency(5, true), item, booster, detail, tickets}) {
    Progress().SetMainRewardData(EGameModeType::Zombies, prize);
    saved = profile().ToJson();
    const auto read =
        PlayerProfile::FromJson(saved)->SpecialLevelsPlayerData().MainRewardData(EGameModeType::Zombies);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->ToRewardItem(), prize->ToRewardItem());
  }
  // Sits in the same record as the prize, to show that the rest of the record survives when the
  // prize can't be read.
  Progress().IncreaseWatchedRewarded(EGameModeType::Zombies);
  saved = profile().ToJson();
  const std::string type = "\"mainRewardType\":";
  // Puts a 9 in place of the single character after the colon, which makes the type one that isn't
  // known.
  saved.replace(saved.find(type) + type.size(), 1, "9");
  const Ref<PlayerProfile> read = PlayerProfile::FromJson(saved);
  ASSERT_TRUE(read);
  // Only the prize is lost: the profile is still read, the count of ads is still 1, and the log
  // mentions the prize.
  EXPECT_FALSE(read->SpecialLevelsPlayerData().MainRewardData(EGameModeType::Zombies));
  EXPECT_EQ(read->SpecialLevelsPlayerData().levelRewardByGameModeData[0].watchedRewardedAdCount, 1);
  EXPECT_NE(TakeLog().find("main prize"), std::string::npos);
}
