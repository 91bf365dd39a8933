// Race after race, played by somebody who reads nothing and presses what stands out.
#include <gtest/gtest.h>

#include <random>
#include <regex>

#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Parameters/AdsParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/NoAdsFlowPlayerData.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/sdk/StandIns.h"
#include "tests/Sources/game/Race/Ladder.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Plays race after race and compares the windows and the money with what the rules demand. Drive
// ends a race with a drawn place, WhatFollows predicts the windows, PressOnUntil presses its way
// to the next race, and Play compares. The listeners collect what happens meanwhile, so the three
// must run in this order.
class ManyRaces : public testing::Test {
 protected:
  ManyRaces() {
    // All that may come between two races comes.
    The::SetLeaderboardsServiceProvider(New<Ladder>());
    The::AdsParameters()->data.InterstitialAfterRaceResultsEnabled = true;
    Profile().NoAdsFlowPlayerData().currentStep = NoAdsFlowStep::Step2;
    // Whether an explanation is due is asked at the first window after a race, because showing it
    // may change the answer. The list is emptied at the end of each race.
    The::WindowEvents()->UIWindowShowing += {listener, [this](const Ref<UIWindowBase>& window) {
                                               if (seen.empty())
                                                 isExplanationDue =
                                                     The::ViewTriggerService()->IsExplanationDue();
                                               seen += std::string(TypeOf(*window).name) + " ";
                                             }};
    // A window is checked when it begins to hide, since by then its counter has finished counting.
    The::WindowEvents()->UIWindowHiding +=
        {listener, [this](const Ref<UIWindowBase>& window) { CheckCounter(*window); }};
    The::AdEvents()->AdStarted += {listener, [this](auto&&...) { isAdRunning = true; }};
    The::AdEvents()->AdClosed += {listener, [this](auto&&...) { isAdRunning = false; }};
    The::LevelEvents()->LevelCompletedBonusMeterClicked +=
        {listener, [this](float multiplier) { underArrow = multiplier; }};
    The::AdEvents()->RewardedAdOfferWatched += {listener, [this](EAdPlacementType ad) { MultiplyFor(ad); }};
    // A ticket stands for an ad that needn't be watched. Its source is converted by number, so the
    // two enums must agree on the places where prizes are multiplied.
    The::CurrencyEvents()->PlayerAdsSkipTicketOutcoming +=
        {listener, [this](int, int, EAdsSkipTicketOutcomeSource ad) { MultiplyFor(EAdPlacementType(ad)); }};
    The::RaceEvents()->CurrencyCollected += {listener, [this](double amount) { collected += amount; }};
    The::RaceEvents()->SecretBoxCollected += {listener, [this] { ++boxes; }};
    // Money for the race and money from boxes are kept apart, as they are compared with different
    // things. Other income isn't counted.
    The::CurrencyEvents()->PlayerCurrencyIncoming +=
        {listener, [this](int, int amount, ECurrencyIncomeSource source, int) {
           earned += source == ECurrencyIncomeSource::LevelCompletion ? amount : 0;
           fromBoxes += source == ECurrencyIncomeSource::LiveOpsTreasureMondayChest ? amount : 0;
         }};
  }

  static RewardsAndProgressionData& Rules() {
    return ParametersOf<RewardsAndProgressionGameParameters>()->data;
  }
  static PlayerProfile& Profile() { return *The::PlayerProfile(); }
  static bool IsRacing() { return Level::Current() && !Level::Current()->IsCompleted(); }
  // An empty list counts as complete, so rules without rewards lead to no window for them.
  static bool HasAll(const auto& rewards) {
    return std::ranges::all_of(rewards, [](const auto& reward) {
      return UnlockCommonHelper::IsReceived(reward.ItemType, reward.ItemID);
    });
  }

  void Play(int races) {
    PressOnUntil(&IsRacing);
    // Stops after the first race that fails, because all later predictions build on the state it
    // left.
    for (int race = 1; race <= races && !HasFailure(); ++race) {
      SCOPED_TRACE("race " + std::to_string(race));
      // Drawn anew for each race and before its end, so that the results come in all three looks.
      Rules().LevelCompletedUI = ELevelCompletedUI(dice() % 3);
      Drive();
      // Must be asked before any window is left: the predictions depend on the progress, cups and
      // rewards from before they are handed out.
      const auto [first, canWait, last] = WhatFollows();
      PressOnUntil(&IsRacing);
      // An explanation takes the place of whatever can wait. Without one, a race may demand
      // "^LevelCompletedUI UnlockChestScreenUI .*StartScreenUI ", each name with its space.
      const std::string follows = "^" + first + (isExplanationDue ? "" : canWait) + last + "StartScreenUI ";
      // Goes by what was really seen, since a chest that had to wait remains due.
      if (seen.find("UnlockChestScreenUI") != std::string::npos) racesSinceChest = 0;
      EXPECT_TRUE(std::regex_search(seen, std::regex(follows)))
          << "there came " << seen << "instead of " << follows;
      // Places count from 1 and the list from 0. A boss pays no prize for the place.
      const int prize = wasBoss ? 0 : Rules().CurrencyRewardByPlayerPlace[size_t(place - 1)];
      // The factor of the meter is taken only now, when the click has surely been told, and it
      // replaces a doubling.
      if (isMeterPaid) times = underArrow;
      // Only the prize is multiplied: with a prize of 100, a factor of 2 and 7 collected on the
      // road, 207 must have come in.
      EXPECT_EQ(earned, RoundToInt(times * float(prize)) + int(collected));
    }
  }

  /// An ad that was watched, or for which he had a ticket.
  void MultiplyFor(EAdPlacementType ad) {
    if (ad == EAdPlacementType::LevelCompleteDoubleReward) times = 2;
    isMeterPaid |=
        ad == EAdPlacementType::RewardedRaceResultsBonusMeter;  // a ticket, before the click is told
  }

  /// To the line, and in at any place.
  void Drive() {
    game.Seconds(1);
    // During a race only its screen may be open, and perhaps the tutorial. Anything else is left
    // over from before the start.
    std::string windows;
    for (const Ref<UIWindowBase>& window : Scene::FindAll<UIWindowBase>()) {
      if (!window->IsHidingOrHidden()) windows += std::string(TypeOf(*window).name) + " ";
    }
    EXPECT_TRUE(std::regex_match(windows, std::regex("RaceModeScreenUI\\w* (TutorialWindowBase )?")))
        << windows;
    collected = 0;
    // Has to be reset before the boxes are handed out, as the listener counts them.
    boxes = earned = fromBoxes = 0;
    times = 1;
    isMeterPaid = false;
    // Begins at a number from 0 to 3 and counts up to 2, so 0 gives two boxes, 1 gives one, and 2
    // and 3 give none.
    for (unsigned box = dice() % 4; box < 2; ++box) The::RaceEvents()->SecretBoxCollected();
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    game.WaitUntil([] { return !IsRacing(); }, "the end of the race", 150);
    Input::Release();
    // Half of the time the place stays as driven, otherwise one from 1 to 8 is drawn, so that cups
    // and all prizes come up often enough.
    place = dice() % 2 ? Level::Current()->PlayerCarPlaceInRace() : int(dice() % 8) + 1;
    Level::Current()->SetPlayerCarPlaceInRace(place);
    // Forgets the windows of the race itself, so the list starts with the results.
    seen.clear();
  }

  /// Between this race and the next start.
  struct Windows {
    std::string first, canWait /* for what explains a feature */, last;
  };
  Windows WhatFollows() {
    const RewardsAndProgressionData& rules = Rules();
    // The profile doesn't contain the race just driven yet, so it is added here.
    const int levels = Profile().CompletedRegularAndBossLevelsCount() + 1;
    std::string windows, canWait;
    wasBoss = BossFightHelper::IsBossLevel();
    const bool getsCup =
        !wasBoss && levels > rules.LevelsToActivateBossMechanic && place <= rules.MaxPlayerPlaceToGetBossCup;
    // True if the cup of this race is the one still lacking: with 2 of 3 cups, getting one makes
    // the boss due.
    const bool isBossNext = getsCup && BossFightHelper::CurrentCupsCount() + 1 ==
                                           BossFightHelper::NumberOfCupsRequiredToUnlockNextBoss();
    if (wasBoss) {
      windows = place == 1 ? "BossLevelCompletedUI BossMapScreenUI " : "BossLevelFailedUI ";
    } else {
      constexpr const char* looks[] = {"LevelCompletedUI ", "LevelCompletedUIA ",
                                       "LevelCompletedBonusMeterUI "};
      // The names stand in the order of the enum, whose value is the index.
      windows = looks[int(rules.LevelCompletedUI)];
      const bool hasBar = levels >= rules.LevelsToShowProgress && !HasAll(rules.ProgressRewards);
      // The bar is full if this race's step takes it to 1, as 0.75 and 0.25 would. Its window then
      // offers a reward and can wait; otherwise it belongs to the results.
      const bool isBarFull =
          hasBar && Profile().UnlockProgress().CurrentProgress() + rules.DefaultProgressUnlockStep >= 1;
      (isBarFull ? canWait : windows) += hasBar ? "UnlockProgressScreenUI " : "";
      ++racesSinceChest;
      const bool isTime =
          levels == rules.LevelsToShowFirstChest ||
          (levels > rules.LevelsToShowFirstChest && racesSinceChest >= rules.ChestOpenLevelCount);
      // Set to the limit so that a chest that isn't shown this time is due again after the next
      // race.
      if (isTime) racesSinceChest = rules.ChestOpenLevelCount;  // until it comes
      // A chest gives way to a full bar, to boxes and to a coming boss, and it never comes once
      // all its rewards are owned.
      if (isTime && !isBarFull && boxes == 0 && !isBossNext && !HasAll(rules.ChestRewards)) {
        canWait = "UnlockChestScreenUI ";
      }
    }
    std::string last;
    for (int box = 0; box < boxes; ++box) last += "SecretBoxScreenUI ";
    // In the pit stop he may look at other windows, too, and a car that can't get better leads to new ones.
    last += UpgradeCarHelper::SelectCarForSpecUpgrade() ? "UpgradeScreenUI .*" : ".*";
    if (isBossNext) last += "BossUnlockScreenUI ";
    return {windows, canWait, last};
  }

  /// What the results have counted is what the player has, but for his boxes, which open later.
  void CheckCounter(UIWindowBase& window) {
    // Only windows of results with a visible counter are compared.
    if (!TypeOf(window).name.starts_with("LevelCompleted") || !Scene::FindObject("Coins")) return;
    if (TypeOf(window).name == "LevelCompletedRewardPopup") return;
    // Boxes have already paid into the profile, though the player hasn't seen them opened, so
    // their money is taken off.
    EXPECT_EQ(game.Words("Coins"), std::to_string(Profile().CurrencyAmount() - fromBoxes))
        << TypeOf(window).name;
  }

  // Looks about every 0.3 s for something to press until the condition holds. After 400 s without
  // success it fails and names the windows seen, which show where the way ended.
  void PressOnUntil(const std::function<bool()>& condition) {
    int presses = 0;
    for (const double end = Time::Real() + 400; !condition(); game.Seconds(0.3)) {
      ASSERT_LT(Time::Real(), end) << "no way on after " << seen;
      // While an ad runs, the windows beneath it are left alone.
      if (isAdRunning) continue;
      const Ref<SceneObject> control = WhatStandsOut();
      if (!control) continue;
      game.Press(control);
      if (++presses % 20 == 0) game.PressBack();  // from wherever curiosity has led him
    }
  }

  /// The larger and the more colourful, the likelier. Between races only the way on counts.
  Ref<SceneObject> WhatStandsOut() {
    const Ref<UIWindowBase> screen = The::UIController()->CurrentActiveScreenUI();
    const Ref<UIPopupWindowBase> popup = The::UIController()->Popups().ActivePopup();
    // On the start screen the start button wins whenever nothing covers it. If it is covered
    // without a popup, something is still moving, and nothing is pressed until the next look.
    if (As<StartScreenUI>(screen)) {
      const auto start = Scene::FindObject("StartScreenUI/Start");
      if (game.Obstacle(start).empty()) return start;
      if (!popup) return nullptr;
    }
    std::vector<Ref<SceneObject>> controls;
    std::vector<double> weights;
    for (const Ref<IPointerClick>& click : Scene::FindAll<IPointerClick>()) {
      auto control = As<Component>(click);
      auto look = control->Get<Graphic>();
      // A control without a graphic can't be seen, and one that is covered can't be pressed.
      if (!look || !game.Obstacle(&control->sceneObject()).empty()) continue;
      // The distance between the strongest and the weakest colour tells how colourful it is. Grey
      // has 0 and keeps a weight of 0.1, pure red has 1 and gets 1.1, so at equal size red is
      // eleven times as likely.
      const auto [least, most] = std::minmax({look->color.r, look->color.g, look->color.b});
      const Rect size = look->rect().Rect();
      controls.push_back(&control->sceneObject());
      weights.push_back(size.width * size.height * (0.1 + most - least));
    }
    // Without any weights there is nothing to draw from.
    if (controls.empty()) return nullptr;
    return controls[size_t(std::discrete_distribution(weights.begin(), weights.end())(dice))];
  }

  // Both kinds of ads must be on offer before the first frame, so that the game finds them when it
  // starts.
  RaceGame game{{.bosses = true, .offers = true, .beforeTheFirstFrame = [] {
                   sdk::StandIns::Ads().offers = { sdk::AdFormat::Rewarded, sdk::AdFormat::Interstitial };
                 }}};
  Ref<Object> listener = New<Object>();
  // The fixed seed repeats the same draws, so a failure can be met again.
  std::mt19937 dice{1};
  int place = 1, boxes = 0, earned = 0, fromBoxes = 0, racesSinceChest = 0;
  double collected = 0;
  float times = 1, underArrow = 1;  // the prize, for an ad
  bool isMeterPaid = false;
  bool wasBoss = false, isAdRunning = false, isExplanationDue = false;
  std::string seen;  // the windows since the last race
};

}  // namespace

/// Also with a cup on its way, but without a chest, a box, a boss or an offer.
TEST(AfterTheLine, NineSecondsToTheNextStartInEachLookOfTheResults) {
  RaceGame game{{.bosses = true}};
  The::SetLeaderboardsServiceProvider(New<Ladder>());
  RewardsAndProgressionData& rules = ParametersOf<RewardsAndProgressionGameParameters>()->data;
  // With 0, already the first race can bring a cup.
  rules.LevelsToActivateBossMechanic = 0;
  // Three races come nowhere near 100, so neither a chest nor a boss can lengthen the way.
  rules.LevelsToShowFirstChest = rules.Bosses[0].CupCount = 100;
  for (const auto look :
       {ELevelCompletedUI::Base, ELevelCompletedUI::New, ELevelCompletedUI::WithBonusMeter}) {
    rules.LevelCompletedUI = look;
    game.StartRace();
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    game.WaitUntil([] { return Level::Current()->IsCompleted(); }, "the line", 110);
    const double line = Time::Real();
    Input::Release();
    game.GoOn();
    // The start counts as reached when nothing covers its button any more, not when its screen
    // appears.
    game.WaitUntil([&] { return game.Obstacle(Scene::FindObject("StartScreenUI/Start")).empty(); },
                   "the start");
    EXPECT_LE(Time::Real() - line, 9) << NameOf(look);
    std::printf("%s: %.1f s\n", std::string(NameOf(look)).c_str(), Time::Real() - line);
  }
}

TEST_F(ManyRaces, EachLeadsToTheNext) { Play(12); }
TEST_F(ManyRaces, LongHundredLeadToEachOther) { Play(100); }
