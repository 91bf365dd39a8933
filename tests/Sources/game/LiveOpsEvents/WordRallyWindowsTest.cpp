// Letters in a race, and the list of their words.
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventWordRally.h"
#include "Sources/game/LiveOpsEvents/WordRally/UI/WordRallyMainWindow.h"
#include "Sources/game/LiveOpsEvents/WordRally/UI/WordRallyPopups.h"
#include "Sources/game/LiveOpsEvents/WordRally/WordRallyCollectable.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "tests/Sources/game/LiveOpsEvents/LiveGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using namespace Ortavia::Velodash::LiveOpsEvents;

namespace {

class WordRallyWindowsTest : public testing::Test {
 protected:
  // The members are initialised before this body runs, so the game is already up. The event's own
  // popup is closed first because it would lie over everything else, and the drawn words are
  // replaced by fixed ones so that the tests know which letters to expect.
  WordRallyWindowsTest() {
    EXPECT_EQ(game.ClosePopups(), "UILiveOpsPopupWordRally ");
    const char* words[] = {"APEX", "TURBO", "ENGINE", "CIRCUIT", "HEADWIND"};
    for (size_t i = 0; i < 5; ++i) Rally()->Steps()[i]->word = words[i];
  }

  static Ref<LiveOpsEventWordRally> Rally() {
    return As<LiveOpsEventWordRally>(The::LiveOpsEventsService()->GetEventById("word_rally"));
  }
  // Collected letters can still be found in the scene, so they are filtered out here. Hidden ones
  // stay in the list; Shown() leaves those out itself.
  static std::vector<Ref<WordRallyCollectable>> Letters() {
    std::vector<Ref<WordRallyCollectable>> letters = Scene::FindAll<WordRallyCollectable>();
    std::erase_if(letters, [](const auto& letter) { return letter->WasCollected(); });
    return letters;
  }
  static std::string Shown() {
    std::string shown;
    for (const auto& letter : Letters()) {
      if (letter->sceneObject().ActiveSelf()) shown += letter->Letter();
    }
    return shown;
  }
  static Ref<WordRallyCollectable> AnyLetter() {
    const auto letters = Letters();
    // Throwing ends the test with a clear message, where letters[0] of an empty vector would be
    // undefined behaviour.
    return letters.empty() ? throw KeyError("there is no letter on this track") : letters[0];
  }
  /// Puts one of them where the car is.
  void Meet(const CarActor& car) {
    AnyLetter()->transform().SetPosition(car.transform().Position());
    game.Seconds(0.2);
  }

  LiveGame game{7, "WordRally"};
};

}  // namespace

TEST_F(WordRallyWindowsTest, LettersShowWhatTheWordNeeds) {
  game.StartRace();
  game.Seconds(0.5);
  EXPECT_EQ(Shown(), "AAA");
  Meet(*Scene::FindFirst<AICarActor>());
  EXPECT_EQ(Shown(), "AAA") << "bots drive through";
  Meet(game.Car());
  // Three letters lay on the track and one is taken. The two that are left change from A to P, the
  // next letter of APEX.
  EXPECT_EQ(Shown(), "PP");
  game.WaitForPopup("UILiveOpsPopupWordRallyOnProgress");
  EXPECT_EQ(game.Words("UILiveOpsPopupWordRallyOnProgress/Word"), "A P E X");
  game.Look("LetterFound");
  // Remembered while the popup is up, to show that the race isn't paused: 3.5 seconds later the
  // popup is gone and the car is more than 50 further on.
  const float way = game.Car().DistanceFromStart();
  game.Seconds(3.5);
  EXPECT_FALSE(game.Popup());
  EXPECT_GT(game.Car().DistanceFromStart(), way + 50) << "the player drives on";

  // Jumps to the last letter by writing the field directly. The letter on the track is then set to
  // X by hand, so that collecting it completes the word.
  Rally()->CurrentStep()->unlockedLetters = "APE";
  AnyLetter()->SetLetter("X");
  AnyLetter()->OnCollected(&game.Car().sceneObject());
  EXPECT_EQ(Shown(), "") << "the word is complete";
  game.WaitForPopup("UILiveOpsPopupWordRallyOnProgress");
  EXPECT_EQ(game.Words("UILiveOpsPopupWordRallyOnProgress"), "A P E X Word complete!");
  game.Look("WordFound");

  game.Seconds(3.5);
  const Ref<Object> reader = New<Object>();
  // Fails the test if a log entry says that an owner is gone while the race finishes. The
  // subscription has to be kept in a variable, since it ends with its lifetime; being declared
  // after the reader, it is destroyed before it.
  const Subscription log =
      LogListeners().Subscribe({reader, [](const LogEntry& entry) {
                                  EXPECT_EQ(entry.text.find("owner is gone"), std::string::npos);
                                }});
  The::RaceEvents()->PlayerFinished();
  game.Frames(2);
}

TEST_F(WordRallyWindowsTest, PrizesAreCollectedInTheListOfWords) {
  // The button for another letter needs an ad, so the test waits for one before it opens the
  // window.
  game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
  const auto steps = Rally()->Steps();
  // With APE unlocked only X is missing, so a single ad completes the word and makes its prize
  // ready.
  steps[0]->unlockedLetters = "APE";
  game.Press("WordRallyWidget");
  game.Press("UILiveOpsPopupWordRallyMainWindow/AddLetter", 20);
  game.WaitUntil([&] { return steps[0]->state == WordRallyStepState::ReadyToCollect; }, "the ad", 20);
  EXPECT_FALSE(Scene::FindObject("UILiveOpsPopupWordRallyMainWindow/AddLetter")) << "once between two races";
  steps[1]->unlockedLetters = "TUR";
  // Writing unlockedLetters tells nobody. This call makes the open list show TUR for the second
  // word.
  Rally()->OnStateChanged();
  game.Seconds(1);
  game.Look("Words");
  const int before = The::PlayerProfile()->CurrencyAmount();
  game.Press("Ready/Claim");
  game.Frames(2);
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), before + 100);
  game.Seconds(0.6);
  game.Look("WordsPaid");
  EXPECT_FALSE(Scene::FindObject("Ready/Claim"));

  game.Press("UILiveOpsPopupWordRallyMainWindow/Info");
  game.Press("UILiveOpsPopupWordRallyTutorial/Go");
  game.WaitForPopup("UILiveOpsPopupWordRallyMainWindow");
  game.Press("UILiveOpsPopupWordRallyMainWindow/Close");
  game.WaitUntil([&] { return !game.Popup(); }, "it closes");
  Rally()->OnStateChanged();  // which the list no longer hears
  game.Seconds(1);
  game.Look("StartScreen");
}

TEST_F(WordRallyWindowsTest, WhatWasntCollectedComesAfterTheEvent) {
  Rally()->CurrentStep()->unlockedLetters = "APE";
  // Completes the word without collecting it, which leaves a prize for the stash once the event is
  // over.
  Rally()->UnlockForRewarded();
  // It comes before the day's prizes, which would still be there at the next start.
  The::PlayerProfile()->AddDailyChallengeStars(60, ECurrencyIncomeSource::LevelCompletion, -1);
  game.clock.Advance(48 * 3600);
  game.Seconds(2);
  game.Restart(9);  // nothing came before that
  game.WaitForPopup("UILiveOpsPopupWordRallyReward");
  game.Look("WordPrizes");
  const int before = The::PlayerProfile()->CurrencyAmount();
  EXPECT_EQ(game.Words("UILiveOpsPopupWordRallyReward/Claim"), "CLAIM");
  // Claim is there but isn't pressed: leaving by the back button has to pay the same 100.
  game.PressBack();
  game.Frames(2);
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), before + 100) << "who leaves has them, too";
  EXPECT_EQ(game.ClosePopups(), "");
}

TEST_F(WordRallyWindowsTest, ALetterAtTheFinishDoesntCoverTheResults) {
  game.StartRace();
  game.Seconds(0.5);
  // Two letters in a row, with the finish right behind them, so their progress popup is still to
  // come when the results are due. The second call gets another letter, because AnyLetter() skips
  // collected ones.
  for (int i = 0; i < 2; ++i) AnyLetter()->OnCollected(&game.Car().sceneObject());
  Input::Release();
  The::RaceEvents()->PlayerFinished();
  game.WaitUntil(
      [&] {
        // Checked at every poll and not just at the end, since a popup that came and went would
        // otherwise be missed.
        EXPECT_FALSE(game.Popup() && game.Popup()->IsShown());
        // A failure ends the wait too, or a popup would be reported again and again until the time
        // is up.
        return bool(Scene::FindObject("LevelCompletedUIA/Continue")) || HasFailure();
      },
      "the results", 30);
  game.Frames(50);
  EXPECT_FALSE(game.Popup());
}

TEST_F(WordRallyWindowsTest, AfterTheEventItsExplanationLeadsNowhere) {
  Rally()->CurrentStep()->unlockedLetters = "APE";
  Rally()->UnlockForRewarded();
  game.Press("WordRallyWidget");
  game.Press("UILiveOpsPopupWordRallyMainWindow/Info");
  game.WaitForPopup("UILiveOpsPopupWordRallyTutorial");
  // The event ends while its explanation is open. During the event, Go leads to the list of words;
  // now it must close the popup and open nothing in its place.
  game.clock.Advance(48 * 3600);
  game.Seconds(2);
  game.Press("UILiveOpsPopupWordRallyTutorial/Go");
  game.Seconds(2);
  EXPECT_FALSE(game.Popup()) << "the prize is in the stash";
}
