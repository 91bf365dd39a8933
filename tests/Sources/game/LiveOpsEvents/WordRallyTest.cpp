// Words whose letters lie on the road.
#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventConfigWordRally.h"
#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventWordRally.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "engine/storage/Preferences.h"
#include "tests/Sources/game/LiveOpsEvents/LiveEventsTest.h"

namespace {

// Fixture in which the event already runs: the constructor moves the clock to a Saturday, and
// tests move it on with GoTo. Rally() looks the event up at each call, so what is asked after
// StartAgain comes from the new start.
class WordRallyTest : public LiveEventsTest {
 protected:
  WordRallyTest() {
    Play(16);
    GoTo("2026-03-07 12:00:00");  // a Saturday
  }
  static Ref<LiveOpsEventWordRally> Rally() { return As<LiveOpsEventWordRally>(EventOf("word_rally")); }
  static std::string Words() {
    std::string words;
    for (const auto& step : Rally()->Steps()) words += step->word + " ";
    return words;
  }
  // Tries every step, finished or not. Unfinished ones must pay nothing, or the sums of money
  // below wouldn't come out.
  static void CollectAll() {
    for (const auto& step : Rally()->Steps()) Rally()->TryCollectRewards(step);
  }
};

}  // namespace

TEST_F(WordRallyTest, AWordPaysOnceHoweverItIsCollected) {
  ASSERT_TRUE(Runs("word_rally"));
  const std::string words = Words();
  StartAgain();
  // Words are drawn by probability, so an equal list after a restart shows that it was stored and
  // not drawn again.
  EXPECT_EQ(Words(), words);
  const int before = Money();
  Rally()->CompleteCurrentStep();
  EXPECT_EQ(Rally()->GetReadyToCollectStepsCount(), 1);
  StartAgain();
  EXPECT_EQ(Rally()->GetReadyToCollectStepsCount(), 1);
  // The second word begins as soon as the first is complete, even though the first still waits to
  // be collected.
  EXPECT_EQ(Rally()->CurrentStep(), Rally()->Steps()[1]);

  GoTo("2026-03-08 23:59:00");
  EXPECT_FALSE(Runs("word_rally"));
  // The event has ended, so the finished word belongs to the stash by now. Collecting its step
  // must not pay it a second time.
  CollectAll();
  EXPECT_EQ(Money(), before) << "it is in the stash";
  StartAgain();
  EXPECT_EQ(Rally()->StashedRewards().size(), 1u);
  GoTo("2026-03-14 12:00:00");
  EXPECT_EQ(Rally()->StashedRewards().size(), 1u) << "new words don't stash it again";
  Rally()->GiveStashedRewards();
  EXPECT_EQ(Money(), before + 100);
  GoTo("2026-03-16 12:00:00");
  StartAgain();
  EXPECT_TRUE(Rally()->StashedRewards().empty());
  EXPECT_EQ(Money(), before + 100);
}

TEST_F(WordRallyTest, WhoHasAllWordsIsDoneUntilNextWeek) {
  Rally()->CompleteAllSteps();
  EXPECT_FALSE(Rally()->CurrentStep());
  EXPECT_TRUE(Runs("word_rally")) << "prizes wait";
  int finals = 0;
  The::LiveEvents()->LiveOpsEventFinalRewardClaimed += {Rally(), [&] { ++finals; }};
  CollectAll();
  // Five steps were collected one after another, but the final reward is announced once for the
  // whole set.
  EXPECT_EQ(finals, 1);
  // One second later and one day later, each before and after a restart: being done has to be part
  // of the saved state.
  for (const char* time : {"2026-03-07 12:00:01", "2026-03-08 12:00:00"}) {
    GoTo(time);
    EXPECT_FALSE(Runs("word_rally")) << time;
    StartAgain();
    EXPECT_FALSE(Runs("word_rally")) << time;
  }
  GoTo("2026-03-14 12:00:00");
  EXPECT_TRUE(Runs("word_rally"));
  EXPECT_EQ(Rally()->CurrentStep(), Rally()->Steps()[0]);
}

TEST_F(WordRallyTest, AdsFindALetterBetweenRaces) {
  Rally()->UnlockForRewarded();
  EXPECT_FALSE(Rally()->CanUnlockForRewarded());
  // A second call before the next race has to leave the word alone, hence one letter and not two.
  // LevelCompleted opens the way again, even when raised with false.
  Rally()->UnlockForRewarded();
  EXPECT_EQ(Rally()->CurrentStep()->unlockedLetters.size(), 1u);
  The::LevelEvents()->LevelCompleted.Invoke(false);
  EXPECT_TRUE(Rally()->CanUnlockForRewarded());
}

TEST_F(WordRallyTest, ALevelBelowAllOthersKeepsNobodyOut) {
  // INT_MIN is the edge case: subtracting even 1 from it would overflow an int.
  EXPECT_FALSE(WeeklyEventData{.requiredLevel = INT_MIN}.IsBlockedByRequiredLevel());
}

TEST_F(WordRallyTest, ARecordThatIsMissingOrCantBeReadBringsNewWords) {
  for (const char* record : {"", R"({"stepsData": [)"}) {
    // Moves on to the second word first, so a surviving old state would show: CurrentStep would
    // then be Steps()[1] and not Steps()[0].
    Rally()->CompleteCurrentStep();
    Preferences::SetText(LiveOpsEventWordRally::StateSaveKey, record);
    StartAgain();
    EXPECT_TRUE(Runs("word_rally"));
    EXPECT_EQ(Rally()->Steps().size(), 5u);
    EXPECT_EQ(Rally()->CurrentStep(), Rally()->Steps()[0]);
  }
  EXPECT_NE(TakeLog().find("WordRallyEventState"), std::string::npos);
}

TEST(WordRallyStepTest, OnlyTheNextLetterCounts) {
  auto step = New<WordRallyStep>();
  step->word = "Apex";
  EXPECT_FALSE(step->TryUnlockLetter("A")) << "it hasn't begun";
  step->state = WordRallyStepState::InProgress;
  EXPECT_FALSE(step->TryUnlockLetter("x"));
  // Case doesn't matter for the match, but the word's own spelling is kept: "a" unlocks "A" and
  // leaves "pex".
  EXPECT_TRUE(step->TryUnlockLetter("a"));
  EXPECT_EQ(step->unlockedLetters + "|" + step->LockedLetters(), "A|pex");
  for (const char* letter : {"p", "e", "x"}) EXPECT_TRUE(step->TryUnlockLetter(letter));
  EXPECT_EQ(step->state, WordRallyStepState::ReadyToCollect);
  EXPECT_FALSE(step->TryUnlockLetter("x"));
}

TEST(WordRallyConfigTest, AWordComesAsOftenAsItShould) {
  WordRallyStepsConfig::Step step{{{"FIRST", 0}, {"SECOND", 100}}};
  for (int i = 0; i < 20; ++i) EXPECT_EQ(step.GetWordByProbability(), "SECOND");
  // The probabilities have to add up to 100. Here 0 + 99 = 99, which throws instead of sometimes
  // finding no word; an empty list throws as well.
  step.words[1].probability = 99;
  EXPECT_THROW(step.GetWordByProbability(), StateError);
  step.words.clear();
  EXPECT_THROW(step.GetWordByProbability(), StateError);
}

TEST(WordRallyConfigTest, AConfigThatCanNeverOpenIsRefused) {
  auto config = New<LiveOpsEventConfigWordRally>();
  // A value to recognise: a refused import must leave it untouched. The refused durations are the
  // two ends, no time at all and 168 hours, which is 7 * 24, the whole week.
  config->data.duration = "47:59";
  for (const char* text : {"null", R"({"duration": "0:00"})", R"({"duration": "168:00"})"}) {
    EXPECT_THROW(config->ImportFromJson(text, {}, EJsonType::General), Error) << text;
    EXPECT_EQ(config->data.duration, "47:59");
  }
}
