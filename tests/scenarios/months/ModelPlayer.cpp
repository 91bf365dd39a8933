/*
 * Plays months of the game in little time and keeps account of what they bring. A day opens the
 * game, races until its minutes are over, closes it and moves the clock on to the next day. Races
 * are not driven: their outcome is drawn from the driver's odds and told to the game, while
 * windows are passed by presses on their buttons. The handlers must be set anew after each start,
 * since they gather income, the time owed for ads and the windows that came. What he has at
 * closing is kept and compared at the next opening.
 */
#include "tests/scenarios/months/ModelPlayer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <thread>

#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/DailyQuests/DailyQuestsManager.h"
#include "Sources/game/DailyQuests/DailyQuestsParameters.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventThursdayJackpot.h"
#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventWordRally.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/PlayerProfile/Records/DailyDiscountsPlayerData.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Server/Login/UserLoginService.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/SpecialLevels/SpecialLevelRewards.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/host/Application.h"
#include "engine/sdk/StandIns.h"
#include "engine/ui/Control.h"

using namespace engine;

namespace Ortavia::Velodash {

// First a row of weights for each difficulty, then the chance of a race without a crash, then the
// chances against six rivals. Weights need not add up to 100: the first row of the clumsy driver
// has 108 in all, so he wins 73 of 108 such races, about 68 %.
const DriverOfModel clumsyDriver{{{73, 4, 22, 6, 2, 1},
                                  {57, 10, 31, 9, 1},
                                  {50, 4, 35, 15, 1, 2, 0, 1},
                                  {35, 13, 35, 17, 4, 3, 1},
                                  {34, 8, 34, 23, 6, 3}},
                                 0.32,
                                 {0.94, 0.76, 0.56, 0.52, 0.76, 0.32}},
    averageDriver{{{82, 8, 17, 1}, {85, 6, 16, 1}, {54, 8, 35, 10, 1}, {55, 11, 34, 8}, {42, 8, 46, 8, 2, 2}},
                  0.57,
                  {1, 0.86, 0.81, 0.55, 0.48, 0.36}},
    goodDriver{{{99, 3, 5, 1}, {93, 2, 12, 1}, {77, 9, 20, 2}, {60, 10, 28, 10}, {69, 13, 22, 4}},
               0.84,
               {1, 1, 0.84, 0.78, 0.46, 0.28}};

namespace {

// A race fills 83 seconds of the player's time, however few the test spends on it; ads and
// missions come on top. Race makes up the difference at its end.
constexpr double raceSeconds = 61, betweenRaces = 22, adSeconds = 30;
constexpr double frame = 0.1;
constexpr float metresOfARace = 3380;

/// What leads on in a window. Whoever is asked for something says no, and takes what is given.
constexpr std::string_view waysOn[] = {"Take", "Ok",     "Spin",  "Open",  "Left",      "Card1",  "Continue",
                                       "Race", "Drive",  "Retry", "Later", "Refuse",    "NotNow", "GotIt",
                                       "Yes",  "Submit", "Agree", "Leave", "CloseInfo", "Save",   "Close",
                                       "Back", "Go",     "Skip",  "Claim"};

/// What explains itself or asks something, and how often in a life.
const std::map<std::string_view, int> questions{{"SpecialLevelsAnnouncePopupUI", 1},
                                                {"DailyQuestsAnnouncePopupUI", 1},
                                                {"UILiveOpsPopupRecordOfTheDayTutorial", 1},
                                                {"UILeaderboardsTutorialPopup", 1},
                                                {"RateAppPopup", 1},
                                                {"SoftNotificationRequestStartScreenPopupUI", 3}};

/// Where an ad or a ticket is worth it: each gives about as much as a race.
constexpr std::string_view worthAnAd[] = {"LevelCompletedUIA",
                                          "BossLevelCompletedUI",
                                          "UnlockProgressScreenUI",
                                          "UnlockChestScreenUI",
                                          "DailyDiscountsScreenUI",
                                          "MonthlyEventPopupDoubleTokens",
                                          "UILiveOpsScreenThursdayJackpot"};

/// On what can be taken in a room.
constexpr std::string_view takes[] = {"Claim", "Ready", "OpenChest", "OpenPrize"};
/// On what is new in these, and no longer is once he has touched it.
constexpr std::string_view newThings[] = {"News", "New", "Sticker"},
                           roomsWithNewThings[] = {"GarageScreenUI_BV", "UIPlayerAccountScreen",
                                                   "UIEditPlayerAccountScreen"};
/// On an entry of the start screen where something is new or waits.
constexpr std::string_view marks[] = {"Sticker", "News", "Owes"};

// Gives count for a name that is not in the list, so callers compare with the size. Otherwise it
// is the place in the list, which GoOn uses as an order of preference.
template <size_t count>
int RankIn(const std::string_view (&names)[count], const std::string& name) {
  return int(std::ranges::find(names, name) - names);
}

// Any value of the variable will do, even an empty one.
void Tell(const std::string& step) {
  if (std::getenv("JOURNAL")) std::printf("%s\n", step.c_str());
}

// A popup goes before the screen that it covers. The result may be null, when there is neither.
Ref<UIWindowBase> WindowOnTop() {
  if (const auto popup = The::UIController()->Popups().ActivePopup()) return popup;
  return The::UIController()->CurrentActiveScreenUI();
}

/// Those below it that are seen, by one of the names.
template <size_t count>
std::vector<Ref<SceneObject>> SeenBelow(const SceneObject& object, const std::string_view (&names)[count]) {
  std::vector<Ref<SceneObject>> found;
  for (const Ref<SceneObject>& child : object.transform().Children()) {
    // What is switched off hides all below it, so the search doesn't go down there.
    if (!child->ActiveSelf()) continue;
    if (RankIn(names, child->Name()) < int(count)) found.push_back(child);
    // The search goes on below a match, too. Parents come before their children, and the object
    // itself is not among the results.
    const auto below = SeenBelow(*child, names);
    found.insert(found.end(), below.begin(), below.end());
  }
  return found;
}

/// Nobody presses in the moment in which a popup goes: the game takes that for a slip.
bool HasToReactFirst() { return Scene::FindObject("HastyTouches") != nullptr; }

// The controller is asked for before it is used, since this is also polled while there may be
// none. A popup that is still loading counts as well, or he would press Start just before it
// opens.
bool IsAtStart() {
  return !HasToReactFirst() && The::HasUIController() && The::UIController()->IsOnScreen<StartScreenUI>() &&
         The::UIController()->CurrentActiveScreenUI()->IsShown() &&
         !The::UIController()->Popups().IsAnyPopupShownOrBeingLoaded();
}

}  // namespace

// The length of the name seeds the dice, so a kind of player draws the same numbers in each run.
ModelPlayer::ModelPlayer(const KindOfPlayer& kind, DateTime firstDay)
    : kind_(kind),
      dice_(unsigned(kind.name.size())),
      game_({.bosses = true, .offers = true, .beforeTheFirstFrame = [this, firstDay] {
               // The clock is put to the first day before the first frame, so that no frame of the
               // game sees another date.
               game_.clock.Advance((firstDay - Time::UtcNow()).TotalSeconds());
               OwnBackend::Start();
             }}) {
  Listen();
}

// The handlers capture this and are bound to the listener, so it is let go before the members that
// they use.
ModelPlayer::~ModelPlayer() { listener_ = nullptr; }

// The failure doesn't stop the race under way; PlayDay sees it before it begins the next one. Days
// are counted from 0 inside and from 1 in messages.
void ModelPlayer::Complain(const std::string& what) {
  ADD_FAILURE() << kind_.name << ", day " << day_ + 1 << ", after " << races_ << " races: " << what;
}

// ---- A day ----

void ModelPlayer::Open() {
  game_.Start();
  Assets::UseSourcesOfBundles();
  OwnBackend::Start();
  Listen();
  game_.WaitForLevel();
  // Whatever was not saved, or was given or taken while the game was closed, shows up here as a
  // difference.
  const std::string difference = Difference(closedWith_, WhatThePlayerHas());
  if (!difference.empty()) Complain("over night changed " + difference);
}

void ModelPlayer::Close() {
  // The day ends on the start screen, with nothing half seen.
  GoOnUntil([] { return IsAtStart() || BossFightHelper::IsBossLevel(); }, "the start screen");
  books_.Check();
  // This and the belongings below are read from the running game, so both must come before its
  // end.
  owned_ = Count();
  Tell(Format("day {0}, {1} races: {2} cars, {3} stages, {4} money, {5} gems, {6} stages of seasons: {7}",
              day_ + 1, races_, owned_.cars, owned_.stages, owned_.money, owned_.gems, owned_.seasonStages,
              Income()));
  CheckMarks();
  closedWith_ = WhatThePlayerHas();
  cameByItself_.clear();
  // Handlers are let go before the game is paused and ended, so that nothing of its end is meant
  // for the accounts of the day.
  listener_ = nullptr;
  Application::SetPaused(true);
  game_.End();
  // Read after the end, so that errors logged while the game closes are found, too.
  const std::string log = game_.TakeLog();
  if (!log.empty()) Complain("the log says " + log);
}

// Belongs after each start of the game. Marks and windows met are forgotten here, while income,
// gems and the count of questions go on through all days.
void ModelPlayer::Listen() {
  Random::Rules().Seed(dice_());  // else each day would draw the same
  Random::Effects().Seed(dice_());
  // The ad itself is over at once; the 30 seconds of a real one are noted in owedTime_ by the
  // handler below, and Race lets them pass.
  sdk::StandIns::Ads().showSeconds = 0.2;
  stillMarked_.clear();
  met_.clear();
  listener_ = New<Object>();
  books_.Open(listener_);
  The::WindowEvents()->UIWindowShowing +=
      {listener_, [this](const Ref<UIWindowBase>& window) { Note(*window); }};
  The::AdEvents()->RewardedAdOfferWatched += {listener_, [this](auto) { owedTime_ += adSeconds; }};
  The::CurrencyEvents()->PlayerCurrencyIncoming +=
      {listener_, [this](int, int amount, ECurrencyIncomeSource source, int) {
         shopper_.earned += amount;
         income_[NameOf(source)] += amount;
       }};
  // The prefix keeps gems apart from money where both have a source of the same name.
  The::CurrencyEvents()->PremiumCurrencyIncoming +=
      {listener_, [this](int, int amount, EPremiumCurrencyIncomeSource source) {
         gems_ += amount;
         income_["gems: " + NameOf(source)] += amount;
       }};
}

void ModelPlayer::PlayDay() {
  // Holds for 0 and 6, which are Sunday and Saturday in a week counted from Sunday.
  const bool isWeekend = Time::UtcNow().DayOfWeek() % 6 == 0;
  const double minutes = isWeekend ? kind_.minutesAtWeekends : kind_.minutes;
  const DateTime begin = Time::UtcNow();
  if (minutes > 0) {
    if (!Application::IsRunning()) Open();
    // The time is looked at between races, so the last one may run over. As a race takes 83
    // seconds or more, 10 minutes give eight races at most.
    for (const double end = Time::Real() + minutes * 60; Time::Real() < end && !testing::Test::HasFailure();)
      Race();
    Close();
  }
  ++day_;
  // Goes on to the same time of the next day: after 600 seconds of play the clock advances by
  // 85,800. On a day without play it advances by the whole 86,400.
  game_.clock.Advance(86'400 - (Time::UtcNow() - begin).TotalSeconds());
}

// ---- Windows ----

void ModelPlayer::Note(const UIWindowBase& window) {
  const std::string name(TypeOf(window).name);
  Tell("  " + name);
  met_.insert(name);
  // With a new window each ad button may be pressed once again.
  watched_.clear();
  // From here on count popups that block what is behind them and that he didn't call up himself by
  // visiting an entry.
  if (window.UIWindowType() != EUIWindowType::Popup || !window.DisableBackgroundInputWhenShown() ||
      isVisiting_)
    return;
  // The space after each name is what Race counts to learn how many came.
  cameByItself_ += name + " ";
  const auto question = questions.find(name);
  // The count goes up for listed names only. One that may ask three times is complained of at the
  // fourth.
  if (question != questions.end() && ++asked_[name] > question->second) Complain(name + " asks again");
}

// Half a second, in five frames, passes after each press, so that the window can answer before
// anyone looks at it again.
void ModelPlayer::Press(const Ref<SceneObject>& object) {
  Tell("    presses " + object->Path());
  game_.Press(object);
  game_.Seconds(0.5, frame);
}

// Makes one press at most and tells whether it did. The order matters: GoOn may leave the window,
// so ads, prizes and the deal are tried before it. On the start screen it does nothing, as
// LookAround and Race choose there.
bool ModelPlayer::PressWayOn() {
  const Ref<UIWindowBase> window = WindowOnTop();
  if (!window || !window->IsShown() || HasToReactFirst() || IsAtStart()) return false;
  return WatchAd(*window) || TakeThing(*window) || TakeDeal() || GoOn(*window);
}

bool ModelPlayer::WatchAd(const UIWindowBase& window) {
  const std::string name(TypeOf(window).name);
  if (RankIn(worthAnAd, name) == std::ssize(worthAnAd)) return false;
  // races_ goes up only after this window, so he takes the ad after the first race, the third and
  // so on.
  if (name == "LevelCompletedUIA" && races_ % 2) return false;
  for (const auto& button : window.sceneObject().GetAllInChildren<RewardedButton>()) {
    const Ref<SceneObject> object = &button->sceneObject();
    if (!button->IsActiveAndEnabled() || !button->Place || !game_.Obstacle(object).empty()) continue;
    const bool hasTickets = The::PlayerProfile()->AdsSkipTicketAmount() >= button->TicketsToSpend();
    // Tickets let even those press who watch no ads. The button is noted last, when he can really
    // pay for it, so one that he passed over for want of tickets stays open to him.
    if ((!kind_.watchesAds && !hasTickets) || !watched_.insert(&*object).second) continue;
    Press(object);
    return true;
  }
  return false;
}

bool ModelPlayer::TakeThing(const UIWindowBase& window) {
  const Belongings has = WhatThePlayerHas();
  // When his belongings have changed since the last look, everything may be tried again, for a
  // button that gave one prize may have another. Without a change, one that gave nothing is left
  // alone, or he would press it forever.
  if (std::exchange(hadThen_, has) != has) triedInVain_.clear();
  std::vector<Ref<SceneObject>> things = SeenBelow(window.sceneObject(), takes);
  if (RankIn(roomsWithNewThings, std::string(TypeOf(window).name)) < std::ssize(roomsWithNewThings)) {
    const auto news = SeenBelow(window.sceneObject(), newThings);
    things.insert(things.end(), news.begin(), news.end());
  }
  for (const Ref<SceneObject>& thing : things) {
    // A mark is often just a picture, so the press goes to the nearest object around it that takes
    // clicks.
    const auto button = As<Component>(thing->GetInParents<IPointerClick>());
    if (!button || !triedInVain_.insert(&*thing).second) continue;
    const Ref<SceneObject> object = &button->sceneObject();
    // Things further down a list are first rolled into view. If something still covers them, the
    // next one gets its turn.
    if (!game_.Obstacle(object).empty()) game_.ScrollTo(object);
    if (!game_.Obstacle(object).empty()) continue;
    Press(object);
    return true;
  }
  return false;
}

bool ModelPlayer::GoOn(const UIWindowBase& window) {
  std::vector<Ref<SceneObject>> ways = SeenBelow(window.sceneObject(), waysOn);
  // In a window with both "Yes" and "Later" he presses "Later", which stands further ahead in
  // waysOn. Equal names keep their order in the scene.
  std::ranges::stable_sort(ways, {}, [](const auto& way) { return RankIn(waysOn, way->Name()); });
  for (const Ref<SceneObject>& way : ways) {
    // Buttons that cost an ad or tickets are left to WatchAd, even when they bear one of these
    // names.
    if (!game_.Obstacle(way).empty() || way->Get<RewardedButton>()) continue;
    Press(way);
    return true;
  }
  return false;
}

/// The first one of a day brings the day's prize of the calendar, too.
bool ModelPlayer::TakeDeal() {
  const Ref<SceneObject> deal = Scene::FindObject("Offer2/Buy/Price");
  const int price =
      The::StoreProductManager()->GetProduct(EProductName::DailyDiscountsOffer_2)->PriceAmountInSoft();
  // He buys once a day at most, and also when the price takes all the money that he has.
  if (The::PlayerProfile()->DailyDiscountsPlayerData().isOfferWasPurchasedToday ||
      !game_.Obstacle(deal).empty() || The::PlayerProfile()->CurrencyAmount() < price)
    return false;
  Press(deal);
  return true;
}

// Presses or waits until the condition holds, and does nothing if it holds already. After 60
// seconds of the game's time it throws instead of complaining, because a player who is stuck
// cannot finish his day.
void ModelPlayer::GoOnUntil(const std::function<bool()>& condition, const char* what) {
  for (const double end = Time::Real() + 60; !condition();) {
    // Without anything to press a frame has to pass, or the window would never finish opening and
    // the clock would stand still.
    if (!PressWayOn()) game_.Frames(1, frame);
    if (Time::Real() < end) continue;
    const auto window = WindowOnTop();
    throw Error(Format("{0}, day {1}, race {2}: no way to {3} from {4}", kind_.name, day_ + 1, races_, what,
                       window ? TypeOf(*window).name : "nowhere"));
  }
}

void ModelPlayer::LookAround() {
  // Windows that open by themselves get time to come, before he takes the start screen for free.
  game_.Seconds(1.5, frame);
  GoOnUntil(&IsAtStart, "the start screen");
  if (!takesPrizes) return;
  // Tells Note that the popups from now on are his own doing and don't count as having come at
  // once.
  isVisiting_ = true;
  // The loop ends, because an entry stays in stillMarked_ unless the visit changed what he has,
  // and those in it are not chosen again.
  while (const Ref<SceneObject> entry = NextMarkedEntry()) {
    const std::string path = entry->Path();
    const Belongings before = WhatThePlayerHas();
    Press(entry);
    game_.Seconds(2, frame);  // lists roll to what is there
    GoOnUntil(&IsAtStart, "the start screen");
    // A prize may have led him away from the next one, and a season waits for its last.
    if (WhatThePlayerHas() != before) stillMarked_.erase(path);
  }
  isVisiting_ = false;
}

void ModelPlayer::CheckMarks() {
  constexpr int longest = 5;  // days
  // An entry that has lost its mark begins again at its first day.
  std::erase_if(daysNew_, [this](const auto& entry) { return !stillMarked_.contains(entry.first); });
  for (const std::string& entry : stillMarked_) {
    Tell("still marked: " + entry);
    const bool isToDo = entry.ends_with("Missions");              // he plays one of three
    const bool isOffer = entry.ends_with("/DoubleTokensButton");  // its "×2" stays until an ad is watched
    const bool isLeft = entry.ends_with("/record_of_the_day");    // "Later", he says, and has it next day
    // The complaint comes at the sixth closing in a row with the mark still there. Days on which
    // he doesn't play are not counted.
    if (++daysNew_[entry] > longest && !isToDo && !isOffer && !isLeft)
      Complain(entry + " has been new for days, though he was there");
  }
}

Ref<SceneObject> ModelPlayer::NextMarkedEntry() {
  // While his tokens fly he races on. A tutorial mutes popups, too, but wants to be followed.
  if (The::UIController()->Popups().ArePopupsMuted() && !Scene::FindObject("TutorialBackground")) {
    stillMarked_.clear();
    return nullptr;
  }
  // Gathers all entries that bear a mark and can be pressed, and picks the first that he hasn't
  // visited in vain. Several marks on one entry count once.
  std::set<std::string> marked;
  Ref<SceneObject> next;
  for (const Ref<SceneObject>& mark : SeenBelow(game_.Find("StartScreenUI"), marks)) {
    const auto button = As<Component>(mark->GetInParents<IPointerClick>());
    if (!button || !game_.Obstacle(&button->sceneObject()).empty()) continue;
    const std::string entry = button->sceneObject().Path();
    marked.insert(entry);
    if (!next && !stillMarked_.contains(entry)) next = &button->sceneObject();
  }
  // Where the mark has gone the visit is forgotten, so a later mark on the same entry draws him
  // there again.
  std::erase_if(stillMarked_, [&](const std::string& entry) { return !marked.contains(entry); });
  // Noted before the visit; LookAround takes it out again if the visit brought something.
  if (next) stillMarked_.insert(next->Path());
  return next;
}

// ---- A race ----

/// Where time leaps a minute, no answer of a server would come in time.
void ModelPlayer::WaitForLogin() {
  using State = UserLoginService::EState;
  constexpr std::array underWay{State::Authentication, State::ServerCheck, State::Login};
  // The login needs real time, so the thread sleeps while the game moves on by just a thousandth
  // of a second per frame.
  while (std::ranges::count(underWay, The::UserLoginService()->CurrentState()) > 0) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    game_.Frames(1, 0.001);
  }
}

void ModelPlayer::Race() {
  const double begin = Time::Real();
  // A race against a rival doesn't begin from the start screen, so to wait for that would end in
  // an error.
  if (!BossFightHelper::IsBossLevel()) LookAround();
  // One mission a day, before the first race. The day is noted even if missions are still locked,
  // so those unlocked later that day wait for the next.
  if (std::exchange(dayOfMission_, day_) != day_ &&
      SpecialLevelsAvailabilityController::IsSpecialLevelsUnlocked())
    PlayMission();
  shopper_.Buy();
  GoOnUntil(
      [this] {
        if (Level::Current() && Level::Current()->IsStarted()) return true;
        // PressWayOn presses nothing on the start screen, so the condition itself presses Start.
        if (IsAtStart()) game_.Press("StartScreenUI/Start");
        return false;
      },
      "a race");
  // Two names mean two spaces. The list covers the time since the last race began, with the
  // windows after its finish.
  if (std::ranges::count(cameByItself_, ' ') > 1) Complain("at once came " + cameByItself_);
  cameByItself_.clear();
  DriveAndFinish();
  GoOnUntil([] { return !Level::Current(); }, "the next level");
  game_.WaitForLevel();
  ++races_;
  Tell(Format("race {0}, {1} money; by itself came {2}", races_, The::PlayerProfile()->CurrencyAmount(),
              cameByItself_));
  // If all this took 12 seconds and one ad was watched, 83 - 12 + 30 = 101 are left. The debt is
  // set to 0 with the same step, so it is paid once.
  const double left = raceSeconds + betweenRaces - (Time::Real() - begin) + std::exchange(owedTime_, 0);
  WaitForLogin();
  // All that is left passes in a single frame, which is why the login has to be over before.
  if (left > 0) game_.Frames(1, left);
}

void ModelPlayer::DriveAndFinish() {
  game_.Frames(2, frame);
  const bool isRival = BossFightHelper::IsBossLevel();
  const DriverOfModel& driver = kind_.driver;
  int place = 1;
  if (isRival) {
    // A rival leaves just two places. From the seventh on the six chances begin again.
    place = Chance(driver.rivalsBeaten[size_t(BossFightHelper::CurrentBossIndex()) % 6]) ? 1 : 2;
  } else {
    // The drawn index is added to 1, so index 0 is a win. Difficulties outside 0 to 4 use the
    // nearest row.
    const auto& places = driver.places[std::clamp(int(Level::Current()->Difficulty()), 0, 4)];
    place += std::discrete_distribution(places.begin(), places.end())(dice_);
  }
  if (!Chance(driver.withoutCrash)) The::RaceEvents()->CarRespawned.Invoke(The::PlayerCar());
  PickUpWhatLiesThere();
  The::RaceEvents()->CurrencyCollected.Invoke(std::uniform_int_distribution(52, 76)(dice_));
  Transform& car = The::PlayerCar()->transform();
  // The whole way is covered in one leap, and the frame after it lets the game notice the distance
  // before the finish.
  car.SetPosition(car.Position() + Vec3(0, 0, metresOfARace));
  game_.Frames(1, frame);
  BoostersChargesGameData& boosters = The::PlayerProfile()->BoostersChargesData();
  for (EBoosterType type : {EBoosterType::Nitro, EBoosterType::Shield}) {
    const int held = boosters.GetBoosterChargesAmount(type);
    // Of 1 to 15 charges he spends one, of 16 or more two, so a large store shrinks faster.
    if (held > 0) boosters.SpendBoosterCharges(type, held > 15 ? 2 : 1);
  }
  // The place must be set before the finish is announced, for those who hear of it may ask for it.
  Level::Current()->SetPlayerCarPlaceInRace(place);
  The::RaceEvents()->PlayerFinished.Invoke();
}

void ModelPlayer::PickUpWhatLiesThere() {
  constexpr double pickedUp = 0.85;
  struct Token : MonthlyEvent::IMonthlyEventToken {
    int Amount() const override { return 1; }
  };
  // Three tokens lie on each track, and at 0.85 he gets 2.55 of them on average.
  for (int i = 0; i < 3; ++i) {
    if (Chance(pickedUp)) The::MonthlyEventService()->MonthlyEventTokenAcquired(Token());
  }
  using namespace LiveOpsEvents;
  if (ActiveLiveOpsEvent("case_chase") && Chance(pickedUp)) The::RaceEvents()->SecretBoxCollected.Invoke();
  const auto jackpot = ActiveLiveOpsEvent<LiveOpsEventThursdayJackpot>("thursday_jackpot");
  if (jackpot && Chance(pickedUp)) jackpot->OnCollected();
  if (const auto words = ActiveLiveOpsEvent<LiveOpsEventWordRally>("word_rally")) {
    const Ref<WordRallyStep> word = words->CurrentStep();
    // While a word has fewer than three letters, three lie on the track, later one. The number is
    // fixed before the first is picked up; without a current word it is one, too.
    for (int lying = word && word->unlockedLetters.size() < 3 ? 3 : 1; lying > 0; --lying) {
      if (Chance(pickedUp)) words->TryUnlockNextLetter();
    }
  }
}

/// Only what it gives: one chest, and one for each ad.
void ModelPlayer::PlayMission() {
  const auto& missions = The::SpecialLevelsConfig()->LevelConfigs();
  // The missions take turns by the day and begin again after the last.
  const Ref<SpecialLevelConfig> mission = missions[size_t(day_) % missions.size()];
  for (const Ref<ActiveQuestData>& quest : The::DailyQuestsManager()->CurrentQuests()) {
    const auto asked = As<DailyQuestCompleteSpecParameters>(
        The::DailyQuestsParameters()->GetQuestByID(quest->questID)->questParameters);
    // Quests that ask for this mission are filled at once, as nobody drives it here. Those of
    // another sort give null in the cast and stay as they are.
    if (asked && asked->specialLevel == mission->gameMode) quest->SetProgress(quest->targetProgress);
  }
  SpecialLevelChestRewardResolver chests;
  chests.Init(mission);
  chests.TryGiveCurrentChestReward();
  // The mission itself owes 100 seconds and each further chest an ad of 30, so two more chests
  // make 160. Who watches no ads stops after the first chest.
  for (owedTime_ += 100; kind_.watchesAds && chests.TrySelectNextChestIndex(); owedTime_ += adSeconds) {
    SpecialLevelsRewardsHelper::OnRewardedAdWasWatchedToGetChestReward(mission->gameMode);
    chests.TryGiveCurrentChestReward();
  }
}

// ---- What he owns ----

ModelPlayer::Summary ModelPlayer::Count() const {
  PlayerProfile& profile = *The::PlayerProfile();
  Summary all;
  all.cars = profile.CarDatas().ReceivedCount();
  for (const CarUpgradeState& car : profile.CarUpgradeData().CarUpgradeStates()) {
    // A tier counts as 12 stages, to which the levels of the three specs are added: tier 2 with
    // levels 3, 4 and 1 gives 24 + 8 = 32.
    all.stages += 12 * car.CarTierUnclamped();
    for (ESpec spec : {ESpec::TopSpeed, ESpec::Acceleration, ESpec::Handling}) all.stages += car.Level(spec);
  }
  // This is all that he has ever earned, whatever he has spent of it, and the gems are counted
  // likewise.
  all.money = shopper_.earned;
  all.gems = gems_;
  // A season that is over counts as 30 stages, claimed or not; with season 1 and four free stages
  // claimed this gives 34. A negative season counts as 0.
  all.seasonStages = 30 * std::max(profile.BattlePassData().currentSeason, 0) +
                     int(profile.BattlePassData().claimedFreeStages.size());
  return all;
}

std::string ModelPlayer::Income() const {
  std::string text;
  for (const auto& [source, amount] : income_) text += Format("{0} {1}, ", source, amount);
  return text;
}

}  // namespace Ortavia::Velodash
