// Seasons of the battle pass, over months and restarts.
#include "Sources/game/BattlePass/UI/BattlePassPrizeContentUI.h"
#include "Sources/game/Parameters/BattlePassParameters.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/PlayerProfile/Records/StoreProductsPlayerData.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "tests/Sources/game/GameContent.h"
#include "tests/Sources/game/ProfileTest.h"
#include "tests/Sources/game/ServerTime.h"

using Source = EBattlePassExpIncomeSource;
using Ortavia::UnixTimeProvider;

namespace {

// Thirty days, 30 * 24 * 3600. ShortContent sets no duration, so this has to equal the default of
// SeasonDurationInSeconds, which the last test reads back.
constexpr int64_t lengthOfSeason = 2592000;

// Runs a manager and a profile on a clock that the tests move by hand. A start screen lets a
// season begin, Give() adds points, claims empty the stages, and a later start screen moves on to
// the next season. Season(), Stages() and Progress() look their objects up at each call, because
// StartAgainAfter() puts a new manager in place and a reference kept over a restart would belong
// to the old one.
class BattlePassTest : public ProfileTest {
 protected:
  explicit BattlePassTest(std::string contentFolder = {}) : ProfileTest(std::move(contentFolder)) { Begin(); }
  ~BattlePassTest() override {
    The::BattlePassManager()->Dispose();
    TakeLog();
  }

  // Runs again after each restart, and learns the server time before the manager is made.
  void Begin() {
    LearnServerTime();
    The::SetBattlePassManager(New<BattlePassManager>(UnixTimeProvider::Instance()));
  }
  // The game is closed for the given time. The old manager is disposed before the clock moves, so
  // it doesn't see the time pass. Zero restarts at the same moment, and a negative number sets the
  // clock back.
  void StartAgainAfter(int64_t seconds) {
    FrameEnds();  // the profile is saved
    The::BattlePassManager()->Dispose();
    clock.Advance(double(seconds));
    Restart();
    Begin();
  }
  // Time passes with the game open: the same manager lives on, and the frames let it notice the
  // new time.
  void Wait(int64_t seconds) {
    clock.Advance(double(seconds));
    Frames(2);
  }
  static void ShowStartScreen() { The::ApplicationEvents()->StartScreenShowing.Invoke(); }
  /// As after the races and the tutorial that come before any points.
  static void StartFirstSeason() {
    // The count is set to the threshold itself before the start screen shows, as that is the
    // moment when a season begins. Points are still refused until the tutorial is marked as
    // presented.
    profile().SetCompletedLevelsCount(
        ParametersOf<BattlePassParameters>()->data.NumberOfCompleteLevelsRequiredToUnlockBattlePass);
    ShowStartScreen();
    Progress().SetTutorialWasPresented();
  }
  static BattlePassGameData& Progress() { return profile().BattlePassData(); }
  // Dereferences without a check, so a season must have begun before this or Stages() is called.
  static BattlePassSeason& Season() { return *The::BattlePassManager()->CurrentBattlePassSeason(); }
  static const BattlePassSeasonStages& Stages() { return Season().Stages(); }
  // False means that the points were refused: before the first season or the tutorial, for zero
  // points, after the season's end, or when the last stage is full.
  static bool Give(int points) { return Progress().AddBattlePassExperience(points, Source::LevelComplete); }
  // Writes the product straight into the profile, with no store in between. Ownership goes by the
  // product name, so it covers each season sold under that name.
  static void BuyPremium() {
    profile().StoreProductsPlayerData().AddPurchasedNonConsumableProduct(Season().CurrentStoreProductName());
  }
};

/// Two seasons of four stages, with gems for each.
struct ShortContent {
  static std::string Config() {
    std::string stages;
    // Each number is the length of its own stage and not a total: the stages begin at 0, 100, 300
    // and 600 points. The first costs nothing, so its prize can be claimed at once.
    for (int exp : {0, 100, 200, 300}) {
      // Doubled braces stand for single ones in the format. A free prize is 1 gem and a premium
      // one 10, so a sum of gems tells which were paid. The premium prefab can't be loaded, which
      // the test of the pictures needs.
      stages += Format(R"({0}{{"Exp": {1}, "UnlockCost": 50,
          "FreePrizeSettings": {{"BattlePassPrizeType": "PremiumCurrency", "Amount": 1,
            "PrizeContentPrefabAssetReference": "UI/Rewards/Pass/Gems"}},
          "PremiumPrizeSettings": {{"BattlePassPrizeType": "PremiumCurrency", "Amount": 10,
            "PrizeContentPrefabAssetReference": "UI/Rewards/Pass/Missing"}}}})",
                       stages.empty() ? "" : ", ", exp);
    }
    const std::string season = R"({"ProductStoreName": "BattlePass", "stages": [)" + stages + "]}";
    return R"({"BattlePassParameters": {"data": {"BattlePassSeasons": [)" + season + ", " + season + "]}}}";
  }
  // Must stay above path, whose initializer uses it: members are made in the order of their
  // declaration.
  TemporaryFolder folder;
  std::string path = GameContentWith(folder.path, {{"Parameters/BattlePassParameters.json", Config()}});
};
// ShortContent has to be the first base. Its files are then written before the constructor of
// BattlePassTest is given their path, and it is destroyed after the fixture.
struct ShortSeasonTest : private ShortContent, BattlePassTest {
  ShortSeasonTest() : BattlePassTest(path) {}
  static int Gems() { return profile().PremiumCurrencyAmount(); }
};

}  // namespace

TEST_F(ShortSeasonTest, PointsMoneyAndTimeTakeThePlayerThroughASeason) {
  EXPECT_FALSE(Give(100)) << "nothing begins before the start screen";
  ShowStartScreen();
  EXPECT_EQ(Progress().currentSeason, 0);
  EXPECT_FALSE(Give(100)) << "the tutorial comes first";
  Progress().SetTutorialWasPresented();
  EXPECT_FALSE(Give(0));
  ASSERT_TRUE(Give(120));
  EXPECT_EQ(Stages().CurrentStageIndex(), 1);
  // Stage 1 runs from 100 to 300 points, so 120 points are 20 of 200.
  EXPECT_NEAR(Season().CurrentNormalizedProgress(), 0.1, 1e-6);

  GiveMoney(50);
  StartAgainAfter(3600);
  EXPECT_FALSE(The::BattlePassManager()->IsBattlePassUIAvailable()) << "the time isn't known yet";
  EXPECT_FALSE(Stages().TryUnlockNextStage());
  EXPECT_EQ(Money(), 50) << "nothing is paid for nothing";
  ShowStartScreen();
  // Buying lifts the points to the start of the next stage, here from 120 to 300, and doesn't add
  // the stage's full 200.
  EXPECT_TRUE(Stages().TryUnlockNextStage());
  EXPECT_EQ(Progress().currentExperience, 300);
  EXPECT_EQ(Money(), 0);
  EXPECT_FALSE(Stages().TryUnlockNextStage());
  EXPECT_EQ(Progress().currentExperience, 300);

  // The second claim of the same stage must pay nothing, so the sum stays at one gem.
  for (int i = 0; i < 2; ++i) Season().Claim().ClaimFreeAtStage(1);
  EXPECT_EQ(Gems(), 1);
  int ended = 0;
  Season().Time().SeasonTimeEnded += {logger(), [&] { ++ended; }};
  // The restart above already used 3600 seconds, so this stops two seconds before the end, and the
  // wait of three passes it by one.
  Wait(lengthOfSeason - 3600 - 2);
  EXPECT_EQ(ended, 0);
  EXPECT_TRUE(Give(1));
  Wait(3);
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(Give(100)) << "the season is over";

  // Time alone doesn't bring the next season. With 301 points stages 0 to 2 were reached, and only
  // stage 1 was claimed. Premium was not bought, so its prizes hold nothing up.
  StartAgainAfter(lengthOfSeason);
  ShowStartScreen();
  EXPECT_EQ(Season().SeasonIndex(), 0) << "there are prizes to claim";
  EXPECT_EQ(Season().Claim().MinNotClaimedFreeStage(), 0);
  for (int stage : {2, 0}) Season().Claim().ClaimFreeAtStage(stage);
  EXPECT_EQ(Gems(), 3);
  EXPECT_FALSE(The::BattlePassManager()->IsBattlePassInProgressNoSync());
  // The new season counts its full length from its own beginning, however long ago the last one
  // ended.
  StartAgainAfter(0);
  ShowStartScreen();
  EXPECT_EQ(Season().SeasonIndex(), 1);
  EXPECT_EQ(Season().Time().LeftSeasonTime(), lengthOfSeason);
  EXPECT_EQ(Stages().CurrentStageIndex(), 0);
  EXPECT_TRUE(Season().Claim().IsAnyNotClaimedFreeRewardAvailable());
  EXPECT_TRUE(Give(1)) << "the tutorial comes once";
}

TEST_F(ShortSeasonTest, WhoHasAllPrizesNeedNotWait) {
  StartFirstSeason();
  BuyPremium();
  std::vector<std::pair<int, bool>> reached;
  // The event comes once for each Give() that reaches a new stage and names the last one reached:
  // 80 points tell nothing, 140 tell stage 1, and the million tells stage 3 without a word of
  // stage 2.
  The::BattlePassEvents()->BattlePassStageCompleted +=
      {logger(), [&](int stage, bool hasPremium, Source) { reached.emplace_back(stage, hasPremium); }};
  EXPECT_TRUE(Give(80));
  EXPECT_TRUE(Give(60));
  EXPECT_TRUE(Season().IsStageJustUnlocked());
  EXPECT_TRUE(Give(1'000'000)) << "over two stages at once";
  EXPECT_FALSE(Season().IsStageJustUnlocked()) << "the last one is full";
  EXPECT_EQ(reached, (std::vector<std::pair<int, bool>>{{1, true}, {3, true}}));
  // Points stop at the start of the last stage: 100 + 200 + 300.
  EXPECT_EQ(Progress().currentExperience, 600);
  EXPECT_FALSE(Give(1));
  // The start screen is shown before each pair of claims, to see that a single stage left over is
  // enough to keep the season.
  for (int stage = 0; stage < 4; ++stage) {
    ShowStartScreen();
    EXPECT_EQ(Season().SeasonIndex(), 0);
    Season().Claim().ClaimFreeAtStage(stage);
    Season().Claim().ClaimPremiumAtStage(stage);
  }
  // Four free prizes of 1 and four premium ones of 10.
  EXPECT_EQ(Gems(), 44);
  ShowStartScreen();
  EXPECT_EQ(Season().SeasonIndex(), 1);
  EXPECT_TRUE(Season().HasPremium()) << "seasons with the same product share it";

  for (int stage = 0; stage < 4; ++stage) {
    // Two calls fill the season, to 300 and then to 600. The other two are refused, so the result
    // isn't checked.
    Give(300);
    Season().Claim().ClaimFreeAtStage(stage);
    Season().Claim().ClaimPremiumAtStage(stage);
  }
  ShowStartScreen();
  EXPECT_FALSE(The::BattlePassManager()->IsCurrentSeasonAvailable()) << "that was the last one";
  EXPECT_EQ(The::BattlePassManager()->CurrentSeasonIndex(), 1);
  EXPECT_FALSE(Give(1));
}

TEST_F(ShortSeasonTest, APrizeWaitsThoughLaterStagesAreOutOfReachAgain) {
  StartFirstSeason();
  Give(300);
  for (int stage : {1, 2}) Season().Claim().ClaimFreeAtStage(stage);
  // Stages 0 and 1 are now reached while 1 and 2 are claimed, two against two. Comparing the
  // counts would find nothing left and lose the prize of stage 0.
  Progress().currentExperience = 150;  // as after an update that makes the stages longer
  EXPECT_EQ(Stages().CurrentStageIndex(), 1);
  Wait(lengthOfSeason);
  ShowStartScreen();
  EXPECT_EQ(Season().SeasonIndex(), 0);
  Season().Claim().ClaimFreeAtStage(0);
  ShowStartScreen();
  EXPECT_EQ(Season().SeasonIndex(), 1);
}

TEST_F(ShortSeasonTest, ASeasonOfAClockThatWasAheadLastsNoLongerThanOthers) {
  constexpr int64_t year = 365 * 24 * 3600;
  StartAgainAfter(year);
  StartFirstSeason();
  // The season began a year ahead, so by the corrected clock its end is 395 days off. The time
  // left has to be cut to the length of one season.
  StartAgainAfter(-year);
  ShowStartScreen();
  EXPECT_EQ(Season().SeasonIndex(), 0);
  EXPECT_EQ(Season().Time().LeftSeasonTime(), lengthOfSeason);
}

TEST_F(ShortSeasonTest, AShortageIsTold) {
  StartFirstSeason();
  std::vector<int> refused;
  The::CurrencyEvents()->PurchaseFailed +=
      {logger(), [&](ECurrencyOutcomeSource, ECurrencyType, int cost) { refused.push_back(cost); }};
  GiveMoney(49);
  EXPECT_FALSE(Stages().TryUnlockNextStage());
  // The event carries the whole price, not the one coin that is missing.
  EXPECT_EQ(refused, std::vector{50});
  EXPECT_EQ(Money(), 49);
}

TEST_F(ShortSeasonTest, APrizeWithoutAPictureHoldsUpNoOther) {
  StartFirstSeason();
  const auto pictures = BattlePassPreloadedPrizeContentUI::EnsureInstanceCreated();
  const Task<> loading = pictures->TryPreloadPrizeContentUIs(Season());
  // The task has to finish although the premium prefab fails. The failure is logged, and only the
  // lookup of that prize comes back with nothing.
  WaitUntil([&] { return loading.Done(); }, "the pictures");
  EXPECT_NE(TakeLog().find("UI/Rewards/Pass/Missing"), std::string::npos);
  const BattlePassStageSettings& stage =
      Stages().GetBattlePassSeasonStageByStageIndex(0).BattlePassStageSettings;
  EXPECT_TRUE(pictures->GetBattlePassPrizeContentUI(stage.FreePrizeSettings));
  EXPECT_FALSE(pictures->GetBattlePassPrizeContentUI(stage.PremiumPrizeSettings));
}

/// With the game's own seasons, by somebody who races ten times a day and a rival.
TEST_F(BattlePassTest, AMonthBringsEveryPrizeOnce) {
  constexpr int aurora = 30, ironwood = 31;
  const BattlePassData rules = ParametersOf<BattlePassParameters>()->data;  // it outlives the restarts
  StartFirstSeason();
  BuyPremium();
  EXPECT_FALSE(The::BattlePassManager()->IsBattlePassCarNoLongerAvailable(aurora));
  EXPECT_TRUE(profile().CarDatas().IsNew(aurora));
  // The order matters, as the expected amounts are added up by the same indices.
  const auto owned = [] {
    const BoostersChargesGameData& charges = profile().BoostersChargesData();
    return std::vector{Money(), profile().PremiumCurrencyAmount(), profile().AdsSkipTicketAmount(),
                       charges.GetBoosterChargesAmount(EBoosterType::Nitro),
                       charges.GetBoosterChargesAmount(EBoosterType::Shield)};
  };
  std::vector<int> expected = owned();
  // Counts each prize once, free and premium. Cars, skins and tires are not in this list and are
  // checked by themselves after the month.
  for (const BattlePassStageSettings& stage : rules.BattlePassSeasons[0].stages) {
    for (const auto* prize : {&stage.FreePrizeSettings, &stage.PremiumPrizeSettings}) {
      using enum EBattlePassPrizeType;
      if (prize->BattlePassPrizeType == Currency) expected[0] += prize->Amount;
      if (prize->BattlePassPrizeType == PremiumCurrency) expected[1] += prize->Amount;
      if (prize->BattlePassPrizeType == AdsSkipTicket) expected[2] += prize->Amount;
      if (prize->BattlePassPrizeType == Booster)
        expected[prize->BoosterType == EBoosterType::Nitro ? 3 : 4] += prize->Amount;
    }
  }
  for (int day = 0; day < 30; ++day) {
    ShowStartScreen();
    ASSERT_EQ(Season().SeasonIndex(), 0) << "day " << day;
    // Places count from 1 and the list of rewards from 0.
    for (size_t place : {1, 3, 1, 2, 1, 4, 1, 3, 1, 2}) Give(rules.PassXpRewardsLevelFinish[place - 1]);
    Give(rules.PassXpRewardBossLevelFinish);
    const bool isLastDay = day == 29;
    // The last prize waits until then.
    for (int stage = 0; stage <= Stages().CurrentStageIndex() - (isLastDay ? 0 : 1); ++stage) {
      // Stages of earlier days are claimed again too, after restarts. A repeated claim that paid
      // would push the amounts above the expected ones.
      for (int press = 0; press < 2; ++press) {
        Season().Claim().ClaimFreeAtStage(stage);
        Season().Claim().ClaimPremiumAtStage(stage);
      }
    }
    // There are 29 restarts of a day each, so the last day still lies within the season's thirty.
    if (!isLastDay) StartAgainAfter(24 * 3600);
  }
  EXPECT_EQ(owned(), expected);
  EXPECT_EQ(profile().SelectedCarID(), aurora);
  for (const auto& [kind, id] : {std::pair(Kind::Skin, 10), {Kind::Tire, 10}})
    EXPECT_TRUE(UnlockCommonHelper::IsReceived(kind, id));
  // Bound only after the last restart, since each one replaces the manager.
  const BattlePassManager& manager = *The::BattlePassManager();
  EXPECT_TRUE(manager.IsBattlePassCarNoLongerAvailable(aurora)) << "nothing is left to win";
  EXPECT_FALSE(manager.IsBattlePassCarNoLongerAvailable(ironwood));
  ShowStartScreen();
  EXPECT_EQ(Season().SeasonIndex(), 1);
  EXPECT_FALSE(manager.IsBattlePassCarNoLongerAvailable(ironwood));
}

TEST_F(BattlePassTest, TheCarOfAPastSeasonIsHadElsewhere) {
  using enum EUnlockSource;
  StartFirstSeason();
  // One round for each of the first three seasons. A car belongs to the pass until its own season
  // is over: car 30 leaves it in the second round and car 31 in the third.
  for (const auto& [aurora, ironwood] :
       {std::pair(BattlePass, BattlePass), {SpecialOffer, BattlePass}, {SpecialOffer, Shop}}) {
    EXPECT_EQ(UnlockItemTypeExtensions::GetUnlockSource(Kind::Car, 30), aurora) << Season().SeasonIndex();
    EXPECT_EQ(UnlockItemTypeExtensions::GetUnlockSource(Kind::Car, 31), ironwood) << Season().SeasonIndex();
    Season().Claim().ClaimFreeAtStage(0);  // or it would wait
    StartAgainAfter(lengthOfSeason);
    ShowStartScreen();
  }
}

TEST_F(BattlePassTest, AConfigWithoutDataLeavesTheSeasons) {
  const auto parameters = ParametersOf<BattlePassParameters>();
  const std::string before = parameters->ExportToJson(false, {}, base::EJsonType::General);
  // A null must be refused before anything is changed, while the empty object below is accepted
  // and puts the defaults in place.
  EXPECT_THROW(parameters->ImportFromJson("null", {}, base::EJsonType::General), Error);
  EXPECT_EQ(parameters->data.BattlePassSeasons.size(), 24u);
  parameters->ImportFromJson("{}", {}, base::EJsonType::General);
  EXPECT_EQ(parameters->data.SeasonDurationInSeconds, lengthOfSeason);
  EXPECT_TRUE(parameters->data.BattlePassSeasons.empty());
  // Brings the seasons back for the loop below, which would otherwise pass over an empty list and
  // prove nothing.
  parameters->ImportFromJson(before, {}, base::EJsonType::General);
  EXPECT_EQ(parameters->ExportToJson(false, {}, base::EJsonType::General), before);
  for (const BattlePassSeasonSettings& season : parameters->data.BattlePassSeasons) {
    EXPECT_LE(std::ranges::count_if(season.stages,
                                    [](const auto& stage) { return stage.StageInPopup.ShowStageInPopup; }),
              3);
  }
}
