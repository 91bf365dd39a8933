// A new player's way through the real game: what comes when, and what his money is good for.
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedScreenBase.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/SpecialLevels/SpecialLevelRewards.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "engine/core/Format.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/RunFrames.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;
using Kind = EUnlockableItemType;

namespace {

/// The player of docs/economy.md: the next car as soon as it can be had; until then a third of all money for
/// the cars that there are, and a tenth for paints. At first he never leaves without anything.
class Shopper {
 public:
  std::string Buy(bool atLeastSomething) {
    earned_ += Money() - left_;
    std::string bought;
    for (int id : ForSale()) {
      if (Costs(Kind::Car, id) > Money()) break;
      if (UnlockCommonHelper::TryPurchaseItem(Kind::Car, id)) bought += "car ";
    }
    while (UpgradeCheapest(earned_ / 3 + 60 - upgrades_)) bought += "upgrade ";
    for (Kind kind : {Kind::Skin, Kind::Tire, Kind::Neon}) {
      for (const auto& item : UnlockItemTypeExtensions::GetDataBank(kind)->Items()) {
        const int id = item->ID(), price = Costs(kind, id);
        if (UnlockItemTypeExtensions::GetUnlockSource(kind, id) != EUnlockSource::Shop ||
            price > Money() / 4 || paints_ + price > earned_ / 10)
          continue;
        if (!UnlockCommonHelper::TryPurchaseItem(kind, id)) continue;
        paints_ += price;
        bought += "paint ";
      }
    }
    if (bought.empty() && atLeastSomething && UpgradeCheapest(Money())) bought += "upgrade ";
    left_ = Money();
    return bought;
  }

  static int Money() { return The::PlayerProfile()->CurrencyAmount(); }
  /// What he still lacks for the next thing that makes a car better, or for the next car.
  static int MissingForNextGoal() {
    int least = std::numeric_limits<int>::max();
    for (int id : ForSale()) least = std::min(least, Costs(Kind::Car, id));
    if (const auto car = UpgradeCarHelper::SelectCarForSpecUpgrade())
      least = std::min(least, UpgradeCarHelper::GetSpecUpgradeCost(*car, Cheapest(*car)));
    return least - Money();
  }

 private:
  static int Costs(Kind kind, int id) { return UnlockItemTypeExtensions::GetItemCost(kind, id).Value; }
  /// Cars for money alone, the cheapest first.
  static std::vector<int> ForSale() {
    std::vector<int> ids;
    for (const auto& car : The::CarBank()->ItemsT()) {
      if (car->data.unlockSource == EUnlockSource::Shop && car->data.costPremium == 0 &&
          !UnlockCommonHelper::IsReceived(Kind::Car, car->ID()))
        ids.push_back(car->ID());
    }
    std::ranges::sort(ids, {}, [](int id) { return Costs(Kind::Car, id); });
    return ids;
  }
  static ESpec Cheapest(int car) {
    UpgradeCarHelper::TryUpgradeTier(car);  // as whoever opens the pit stop: a full tier has no prices
    return std::ranges::min(UpgradeCarHelper::allSpecs, {},
                            [car](ESpec spec) { return UpgradeCarHelper::GetSpecUpgradeCost(car, spec); });
  }
  bool UpgradeCheapest(int budget) {
    const int car = The::PlayerProfile()->SelectedCarID();
    const ESpec cheapest = Cheapest(car);
    const int price = UpgradeCarHelper::GetSpecUpgradeCost(car, cheapest);
    if (price > budget || !UpgradeCarHelper::TryUpgradeSpec(car, cheapest)) return false;
    upgrades_ += price;
    return true;
  }

  int earned_ = 0, left_ = 0, upgrades_ = 0, paints_ = 0;
};

/// Starts each race by the start plate, goes on by what stands out, and looks into the garage in between.
class EconomyTest : public testing::Test {
 protected:
  EconomyTest() {
    EXPECT_TRUE(RunFramesUntil([] {
      UnixTimeProvider::Instance()->GetUnixTimeFromServer({});
      return UnixTimeProvider::Instance()->IsTimeReceived();
    }));
    The::WindowEvents()->UIWindowShowing +=
        {listener_, [this](const Ref<UIWindowBase>& window) { Note(*window); }};
    The::WindowEvents()->UIWindowShowingCustom +=
        {listener_, [this](const std::string& name) { cameByItself_ += name + " "; }};
    The::RaceEvents()->RaceStarted += {listener_, [this] { isBetweenRaces_ = false; }};
    The::LevelEvents()->LevelCompleted += {listener_, [this](bool) { isBetweenRaces_ = true; }};
    The::RaceEvents()->PlayerFinished +=
        {listener_, [this] {
           // As an average driver does it, half of them are won.
           constexpr int places[]{1, 3, 1, 2, 1, 4, 1, 3};
           Level::Current()->SetPlayerCarPlaceInRace(places[size_t(races_++) % 8]);
         }};
  }

  void Play(int races) {
    game_.Press("BoosterScreenUI/Gift/Take");
    game_.WaitForScreen<StartScreenUI>();
    LookAround();
    for (int race = 1; race <= races && !HasFailure(); ++race) {
      SCOPED_TRACE("race " + std::to_string(race));
      Race();
      NoteNews(race - 1, "before");
      cameByItself_.clear();
      EXPECT_LE(Shopper::MissingForNextGoal(), 3 * moneyOfARace) << "nothing to want";
      game_.GoOn("Chests/Left");
      game_.WaitForLevel();
      game_.WaitUntil(
          [this] {
            const auto refuse = Scene::FindObject("BoosterScreenUI/Refuse");
            if (game_.Obstacle(refuse).empty()) game_.Press(refuse);
            return The::UIController()->IsOnScreen<StartScreenUI>();
          },
          "the start screen");
      if (race % racesOfADay == 5) PlayMission();
      const int money = Shopper::Money();
      const std::string bought = shopper_.Buy(race <= 10);
      if (race <= 10) EXPECT_NE(bought, "");
      if (bought.find("car") != std::string::npos) carsAfter_.push_back(race);
      for (const char* thing : {"upgrade", "paint"}) {
        for (size_t at = 0; (at = bought.find(thing, at)) != std::string::npos; ++at) ++bought_[thing];
      }
      LookAround();
      const std::string news = NoteNews(race, "after");
      if (std::getenv("JOURNAL"))
        std::printf("%2d: %4d money, buys: %-24s sees: %s%s\n", race, money, bought.c_str(),
                    cameByItself_.c_str(), news.c_str());
    }
  }

  /// What was seen for the first time, and when; at most one thing at a time.
  std::vector<std::string> news_;
  std::vector<int> carsAfter_;
  std::map<std::string, int> bought_;

 private:
  static constexpr int moneyOfARace = 250, racesOfADay = 14;  // who plays 20 minutes a day

  void Note(const UIWindowBase& window) {
    static const std::map<std::string_view, const char*> features{
        {"UpgradeScreenUI", "garage"},
        {"UnlockChestScreenUI", "chests"},
        {"UnlockProgressScreenUI", "bar"},
        {"BossUnlockScreenUI", "rivals"},
        {"StoreScreenUI", "store"},
        {"SpecialLevelsAnnouncePopupUI", "missions"},
        {"DailyQuestsAnnouncePopupUI", "quests"}};
    const std::string_view name = TypeOf(window).name;
    if (const auto found = features.find(name); found != features.end()) seen_.insert(found->second);
    const auto results = As<LevelCompletedScreenBase::Parameters>(window.WindowParameters());
    if (results && results->bossActive) seen_.insert("rivals");
    const bool isInTheWay = window.DisableBackgroundInputWhenShown();  // points only fly by
    static const std::set<std::string_view> screens{"BoosterScreenUI", "UnlockChestScreenUI",
                                                    "SecretBoxScreenUI", "UILiveOpsScreenThursdayJackpot"};
    if (isBetweenRaces_ && isInTheWay &&
        (window.UIWindowType() == EUIWindowType::Popup || screens.contains(name))) {
      cameByItself_ += std::string(name) + " ";
      EXPECT_FALSE(BossFightHelper::IsBossLevel()) << name << " between a rival's challenge and his race";
    }
  }

  /// Waits for what comes, closes it, and comes back from the garage a while later.
  void LookAround() {
    game_.Seconds(2);
    if (std::getenv("PICTURES")) game_.Picture(Format("AfterRace{0}", races_));
    if (Scene::FindObject("Season/TutorialArrow")) TakeFirstPrizeOfSeason();
    ClosePopups();
    for (const auto& [path, feature] : {std::pair("Row/Garage", "garage"),
                                        {"Row/Store", "store"},
                                        {"StartScreenUI/Row/Missions", "missions"},
                                        {"StartScreenUI/Right/Discounts", "discounts"},
                                        {"StartScreenUI/Right/Ladder", "ladder"}}) {
      if (Scene::FindObject(path)) seen_.insert(feature);
    }
    for (const char* place : {"LeftOffers", "RightOffers"}) {
      const auto offers = Scene::FindObject(place);
      if (offers && !offers->transform().Children().empty()) seen_.insert("offers");
    }
    if (!Scene::FindObject("Row/Garage")) return;
    game_.Press("Row/Garage");
    game_.Seconds(16, 0.1);
    game_.Press("Back");
    game_.WaitForScreen<StartScreenUI>();
    game_.Seconds(2);
    ClosePopups();
  }
  void TakeFirstPrizeOfSeason() {
    seen_.insert("season");
    game_.Press("StartScreenUI/Right/Season");
    game_.Press("WayRow/Free");
    game_.Press("BattlePassGetPrizePopup/Ok");
    game_.Press("BattlePassScreenUI/Back");
    game_.WaitForScreen<StartScreenUI>();
  }
  void ClosePopups() {
    // Some lead to a screen, and some don't answer to the way back.
    while (The::UIController()->Popups().ActivePopup() || !The::UIController()->IsOnScreen<StartScreenUI>()) {
      const auto popup = The::UIController()->Popups().ActivePopup();
      popup ? popup->Close() : game_.PressBack();
      game_.Seconds(1);
    }
  }

  void Race() {
    game_.WaitUntil(
        [this] {
          for (const char* way :
               {"BoosterScreenUI/Gift/Take", "BoosterScreenUI/Refuse", "StartScreenUI/Start"}) {
            const auto plate = Scene::FindObject(way);
            if (!game_.Obstacle(plate).empty()) continue;
            game_.Press(plate);
            game_.Seconds(0.2);
          }
          return Level::Current() && Level::Current()->IsStarted();
        },
        "the race", 30);
    if (Scene::FindObject("Nitro") &&
        The::PlayerProfile()->BoostersChargesData().GetBoosterChargesAmount(EBoosterType::Nitro) > 0)
      seen_.insert("nitro");
    Input::Release();
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    game_.WaitUntil([] { return Level::Current()->IsCompleted(); }, "the end of the race", 170);
  }
  /// The chest that costs nothing.
  static void PlayMission() {
    SpecialLevelChestRewardResolver chests;
    chests.Init(The::SpecialLevelsConfig()->LevelConfigs().front());
    chests.TryGiveCurrentChestReward();
  }

  std::string NoteNews(int race, const char* when) {
    std::string news;
    for (const std::string& feature : seen_) {
      if (known_.insert(feature).second) news += (news.empty() ? "" : " and ") + feature;
    }
    if (!news.empty()) news_.push_back(std::to_string(race) + " " + news);
    EXPECT_EQ(news.find(" and "), std::string::npos) << news << " at once";
    EXPECT_LE(std::ranges::count(cameByItself_, ' '), 1) << when << ": " << cameByItself_;
    return news;
  }

  RaceGame game_{{.bosses = true,
                  .offers = true,
                  .picture = std::getenv("PICTURES") != nullptr,
                  .beforeTheFirstFrame = &OwnBackend::Start}};
  Ref<Object> listener_ = New<Object>();
  Shopper shopper_;
  std::set<std::string> seen_, known_;
  std::string cameByItself_;  // since the last race
  bool isBetweenRaces_ = true;
  int races_ = 0;
};

}  // namespace

TEST_F(EconomyTest, FeaturesComeOneAtATimeAndSoonACar) {
  Play(16);
  // The sixth race is lost to the rival, and counts for nothing.
  EXPECT_EQ(news_, (std::vector<std::string>{"0 nitro", "1 garage", "2 chests", "3 rivals", "4 missions",
                                             "7 quests", "8 bar", "11 season", "12 discounts", "13 store",
                                             "15 ladder", "16 offers"}));
}

/// As the model of the economy has it for who passes quests, seasons and events by: his second car comes
/// after 13 to 20 races, the third after 34 to 42, and he has 36 to 40 upgrades and 5 or 6 paints after
/// sixty.
TEST_F(EconomyTest, LongSixtyRacesBringWhatTheModelSays) {
  Play(60);
  ASSERT_EQ(carsAfter_.size(), 2u);
  EXPECT_NEAR(carsAfter_[0], 14, 4);
  EXPECT_NEAR(carsAfter_[1], 37, 7);
  EXPECT_NEAR(bought_["upgrade"], 38, 8);
  EXPECT_NEAR(bought_["paint"], 5, 2);
}
