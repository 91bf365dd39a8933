/*
 * Tests the daily event in which stars and coins from races reach prizes. The fixture plays past
 * the required level and goes to the noon of a day; Earn adds stars and coins to the profile and
 * then raises the level event that follows them in a race. Reached prizes wait until RewardCollect
 * takes them by their place in the list, and restarts in between show what is saved. The ladder's
 * progress is tested by numbers alone.
 */
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/LiveOpsEventRecordOfTheDay.h"

#include "Sources/game/LiveOpsEvents/RecordOfTheDay/RecordOfTheDayLadder.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "tests/Sources/game/LiveOpsEvents/LiveEventsTest.h"

namespace {

constexpr ECurrencyType stars = ECurrencyType::DailyChallengeStars;

class RecordOfTheDayTest : public LiveEventsTest {
 protected:
  RecordOfTheDayTest() {
    Play(20);
    GoTo("2026-03-09 12:00:00");
  }
  static LiveOpsEventRecordOfTheDay& Record() {
    return *As<LiveOpsEventRecordOfTheDay>(EventOf("record_of_the_day"));
  }
  static void Earn(int moreStars, int moreCoins) {
    profile().AddDailyChallengeStars(moreStars, ECurrencyIncomeSource::LevelCompletion, -1);
    profile().AddDailyChallengeCoins(moreCoins, ECurrencyIncomeSource::LevelCompletion, -1);
    The::LevelEvents()->LevelCompleteRewardCalculated.Invoke();
  }
  static int Nitro() { return profile().BoostersChargesData().GetBoosterChargesAmount(EBoosterType::Nitro); }
};

}  // namespace

TEST(RecordOfTheDayLadderTest, ShowsALittleLessThanWhatIsReachedBetweenTwoPrizes) {
  const std::vector<RecordOfTheDayChest> prizes{{50}, {100}, {200}};
  struct Case {
    int amount;
    float value, shown;
  };
  // Each of the three prizes takes a third of the bar. 120 is 20 of the 100 between the second and
  // the third: 2/3 + 0.2/3 = 0.7333. What is shown takes 92 percent of that unfinished part,
  // 0.184/3, which gives 0.728. At a prize both are equal, and past the last they stay at 1.
  for (const Case& c : {Case{0, 0, 0},
                        {25, 0.1667f, 0.1533f},
                        {100, 0.6667f, 0.6667f},
                        {120, 0.7333f, 0.728f},
                        {200, 1, 1},
                        {900, 1, 1}}) {
    const auto progress = RecordOfTheDayLadder::GetProgress(prizes, c.amount);
    EXPECT_NEAR(progress.value, c.value, 1e-4) << c.amount;
    EXPECT_NEAR(progress.shown, c.shown, 1e-4) << c.amount;
  }
  EXPECT_EQ(RecordOfTheDayLadder::GetProgress({}, 5).value, 0) << "no prizes";
}

TEST_F(RecordOfTheDayTest, AReachedPrizeIsGivenOnce) {
  Earn(120, 399);  // 50 stars win a nitro, 120 win 60 coins; 400 coins would win the first chest
  EXPECT_EQ(Record().GetUnclaimedRewards(stars), (std::vector{0, 1}));
  EXPECT_EQ(Record().GetAvailableRewardsCount(), 2);
  const int money = Money(), nitro = Nitro();
  // Place 1 with a factor of 2 pays 2 times 60 coins; the second call finds it claimed and pays
  // nothing.
  Record().RewardCollect(stars, 1, 2);
  Record().RewardCollect(stars, 1, 2);
  EXPECT_EQ(Money(), money + 120);
  Record().RewardCollect(stars, 3, 1);
  EXPECT_EQ(Money(), money + 120) << "450 stars are far";
  StartAgain();
  EXPECT_EQ(Record().GetUnclaimedRewards(stars), std::vector{0});
  Record().RewardCollect(stars, 0, 1);
  EXPECT_EQ(Nitro(), nitro + 1);
  EXPECT_THROW(Record().GetUnclaimedRewards(ECurrencyType::Money), RangeError);
}

TEST_F(RecordOfTheDayTest, TheNextDayBeginsWhenNothingIsLeftBehind) {
  Earn(60, 0);
  GoTo("2026-03-09 23:59:00");
  EXPECT_FALSE(Runs("record_of_the_day"));
  EXPECT_TRUE(Record().WasActive());
  GoTo("2026-03-10 08:00:00");
  EXPECT_FALSE(Runs("record_of_the_day")) << "a nitro waits";
  StartAgain();
  EXPECT_TRUE(Record().WasActive()) << "and is not forgotten";
  Record().RewardCollect(stars, 0, 1);
  StartAgain();  // before the window with the rewards was gone
  EXPECT_TRUE(Runs("record_of_the_day"));
  // Stars return to zero with the new day, so the next 60 reach the first prize afresh.
  EXPECT_EQ(profile().DailyChallengeStarAmount(), 0);
  Earn(60, 0);
  EXPECT_EQ(Record().GetAvailableRewardsCount(), 1) << "of the new day";
  GoTo("2026-03-10 23:59:00");
  // The whole of the 11th passes, and the unclaimed reward of the 10th is still there.
  GoTo("2026-03-11 23:59:00");
  EXPECT_EQ(Record().GetAvailableRewardsCount(), 1);
}

TEST_F(RecordOfTheDayTest, StartsWithoutWhatItCannotRead) {
  Preferences::SetText("LiveOpsEventConfigRecordOfTheDay.LocalData", "{]");
  StartAgain();
  EXPECT_NE(TakeLog().find("PlayerPrefsStorage.Load"), std::string::npos);
  EXPECT_TRUE(Runs("record_of_the_day"));
  Earn(60, 0);
  // This claim has to survive the next start, so saving must work again after the unreadable text.
  Record().RewardCollect(stars, 0, 1);
  StartAgain();
  EXPECT_EQ(Record().GetAvailableRewardsCount(), 0);
}

TEST_F(RecordOfTheDayTest, AConfigWithoutDataChangesNothing) {
  const auto config = As<IJsonExportable>(Record().Config());
  const std::string before = config->ExportToJson(false, {}, config->JsonType());
  EXPECT_TRUE(before.starts_with(R"({"data":{"enabled":true,"requiredLevel":11,)")) << before;
  for (const char* text : {"null", "{}", R"({"data": null})"})
    EXPECT_ANY_THROW(config->ImportFromJson(text, {}, config->JsonType())) << text;
  config->ImportFromJson(before, {}, config->JsonType());
  EXPECT_EQ(config->ExportToJson(false, {}, config->JsonType()), before);
}

TEST_F(RecordOfTheDayTest, EachStepIsReportedWithTheRaceThatReachesIt) {
  std::string reports;
  const Ref<Object> owner = New<Object>();
  The::LiveEvents()->LiveOpsEventRecordOfTheDayUnlockStep +=
      {owner, [&](const std::string& funnel, int count, float) {
         // Drops the first 23 characters, so the name must be at least that long, and leaves star
         // or coin.
         reports += funnel.substr(23) + std::to_string(count) + " ";
       }};
  // 251 stars pass three steps at once and are reported once, as 3. One more star reaches nothing,
  // and 400 coins on top of 20 pass the first chest at 400.
  Earn(251, 10);
  Earn(1, 10);
  Earn(0, 400);
  EXPECT_EQ(reports, "star3 coin1 ");
}
