// Letters in a race, and the list of their words.
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventConfigWordRally.h"
#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventWordRally.h"
#include "Sources/game/LiveOpsEvents/WordRally/UI/WordRallyMainWindow.h"
#include "Sources/game/LiveOpsEvents/WordRally/UI/WordRallyPopups.h"
#include "Sources/game/LiveOpsEvents/WordRally/WordRallyCollectable.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "engine/core/Format.h"
#include "tests/Sources/game/LiveOpsEvents/EventGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using namespace Ortavia::Velodash::LiveOpsEvents;

namespace {

class WordRallyWindowsTest : public testing::Test {
 protected:
  WordRallyWindowsTest() {
    const char* words[] = {"APEX", "TURBO", "ENGINE", "CIRCUIT", "HEADWIND"};
    for (size_t i = 0; i < 5; ++i) Rally()->Steps()[i]->word = words[i];
  }

  static Ref<LiveOpsEventWordRally> Rally() {
    return As<LiveOpsEventWordRally>(
        The::LiveOpsEventsService()->GetEventById(LiveOpsEventConfigWordRally::ID));
  }
  static void OpenToday() {
    const auto config = ParametersOf<LiveOpsEventConfigWordRally>();
    config->data.activationDay = DayOfWeek(Time::UtcNow().DayOfWeek());
    config->data.requiredLevel = 1;
    config->ImportFromJson(config->ExportToJson(false, {}, EJsonType::General), {}, EJsonType::General);
  }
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
  /// Puts one of them where the car is.
  void Meet(const CarActor& car) {
    Letters()[0]->transform().SetPosition(car.transform().Position());
    game.Seconds(0.2);
  }
  static Ref<UIPopupWindowBase> Popup() { return The::UIController()->Popups().ActivePopup(); }

  EventGame game{LiveOpsEventConfigWordRally::ID, &OpenToday};
};

}  // namespace

TEST_F(WordRallyWindowsTest, LettersShowWhatTheWordNeeds) {
  game.StartRace();
  game.Seconds(0.5);
  EXPECT_EQ(Shown(), "AAA");
  Meet(*Scene::FindFirst<AICarActor>());
  EXPECT_EQ(Shown(), "AAA") << "bots drive through";
  Meet(game.Car());
  EXPECT_EQ(Shown(), "PP");
  game.WaitUntil([] { return Popup() && Popup()->IsShown(); }, "the word");
  EXPECT_EQ(game.Words("UILiveOpsPopupWordRallyOnProgress/Word"), "A P E X");
  game.Picture("LetterFound");
  const float way = game.Car().DistanceFromStart();
  game.Seconds(3.5);
  EXPECT_FALSE(Popup());
  EXPECT_GT(game.Car().DistanceFromStart(), way + 50) << "the player drives on";

  Rally()->CurrentStep()->unlockedLetters = "APE";
  Letters()[0]->SetLetter("X");
  Meet(game.Car());
  EXPECT_EQ(Shown(), "") << "the word is complete";
  game.WaitUntil([] { return Popup() && Popup()->IsShown(); }, "the word");
  EXPECT_EQ(game.Words("UILiveOpsPopupWordRallyOnProgress"), "A P E X Word complete!");
  game.Picture("WordFound");
}

TEST_F(WordRallyWindowsTest, PrizesAreCollectedInTheListOfWords) {
  game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
  const auto steps = Rally()->Steps();
  steps[0]->unlockedLetters = "APE";
  game.Press("WordRallyWidget");
  game.Press("UILiveOpsPopupWordRallyMainWindow/AddLetter", 20);
  game.WaitUntil([&] { return steps[0]->state == WordRallyStepState::ReadyToCollect; }, "the ad", 20);
  EXPECT_FALSE(Scene::FindObject("UILiveOpsPopupWordRallyMainWindow/AddLetter")) << "once between two races";
  steps[1]->unlockedLetters = "TUR";
  Rally()->OnStateChanged();
  game.Seconds(1);
  game.Picture("Words");
  const int before = The::PlayerProfile()->CurrencyAmount();
  game.Press("Ready/Claim");
  game.Frames(2);
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), before + 100);
  game.Seconds(0.6);
  game.Picture("WordsPaid");
  EXPECT_FALSE(Scene::FindObject("Ready/Claim"));

  game.Press("UILiveOpsPopupWordRallyMainWindow/Info");
  game.Press("UILiveOpsPopupWordRallyTutorial/Go");
  game.WaitUntil([] { return bool(As<UILiveOpsPopupWordRallyMainWindow>(Popup())); }, "the words again");
  game.Press("UILiveOpsPopupWordRallyMainWindow/Close");
  game.WaitUntil([] { return !Popup(); }, "it closes");
  game.Seconds(1);
  game.Picture("StartScreen");
}
