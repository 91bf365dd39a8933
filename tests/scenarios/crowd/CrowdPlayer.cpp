/*
 * Plays the game by touches, keys and frames as a person of a given temper would, and reports what
 * goes wrong as test failures. Play() takes one step at a time, Race() while a race is on and
 * LookAround() otherwise; the latter finds controls with Reachable(), picks one with Choose() and
 * hands it to Press() or Drag(). A step that wants to leave only sets leaves_, and Play() then
 * calls Leave(), which restarts the game and compares the belongings. Start() must follow each
 * start of the game, since it subscribes the books and listeners anew.
 */
#include "tests/scenarios/crowd/CrowdPlayer.h"

#include <gtest/gtest.h>
#include <time.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Ads/IAdEventListener.h"
#include "Sources/game/DailyQuests/UI/DailyQuestsPrizeScreens.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Race/CarsRaceDataUpdateSystem.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Screen.h"
#include "engine/sdk/StandIns.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextFit.h"
#include "tests/scenarios/crowd/SwitchedOff.h"
#include "tools/race/ModelledDriver.h"

using namespace engine;

namespace Ortavia::Velodash {

namespace {

constexpr double longestRace = 240, longestWait = 30, longestWay = 600;  // seconds
constexpr size_t stepsToTell = 60;

// A finished race no longer counts, so its results are left to LookAround().
bool IsRacing() { return Level::Current() && !Level::Current()->IsCompleted(); }

/// Where it stands, whatever copy of its row it is in.
std::string NameOfPlace(const SceneObject& object) {
  std::string path = object.Path();
  constexpr std::string_view end = "(Clone)";
  // Copies of a row share one name, "Shop/Row(Clone)/Buy" becoming "Shop/Row/Buy", and so share
  // what timesPressed_, costly_ and readWords_ know of them.
  for (size_t at; (at = path.find(end)) != std::string::npos;) path.erase(at, end.size());
  return path;
}

std::string WordsOn(const SceneObject& object) {
  std::string words;
  for (const Ref<Text>& text : object.GetAllInChildren<Text>()) {
    if (!text->IsActiveAndEnabled() || text->text.empty()) continue;
    // The space keeps the numbers of two labels apart: 5 and 10 must not be read as 510.
    if (!words.empty()) words += ' ';
    words += text->PlainText();
  }
  return words;
}

/// "2,500 gems, 3 of 10" has 2500, 3 and 10.
std::vector<int> NumbersIn(const std::string& words) {
  std::vector<int> numbers;
  long number = -1;
  // Goes one step past the end, where c is 0, so that a number at the very end is pushed too.
  for (size_t i = 0; i <= words.size(); ++i) {
    const unsigned char c = i < words.size() ? (unsigned char)words[i] : 0;
    if (std::isdigit(c)) {
      number = std::min(1'000'000'000l, std::max(0l, number) * 10 + (c - '0'));
    } else if (number >= 0 && !((c == ',' || c == '.') && std::isdigit((unsigned char)words[i + 1]))) {
      // Comes here only at the end of a number: the comma in "2,500" has a digit after it and is
      // skipped, the one in "3, 4" ends the 3. A fraction loses its point, so 1.5 is read as 15.
      numbers.push_back(int(number));
      number = -1;
    }
  }
  return numbers;
}

std::string WhereHeIs() {
  const Ref<UIWindowBase> screen = The::UIController()->CurrentActiveScreenUI();
  std::string text = screen ? std::string(TypeOf(*screen).name) + " " + NameOf(screen->State()) : "no screen";
  if (const auto level = Level::Current())
    text += Format(", race {0}, {1:F0} km/h after {2:F0} m", level->IsCompleted() ? "over" : "on",
                   The::PlayerCar()->SpeedInKmPerHour(),
                   CarActorExtensions::GetRaceData(The::PlayerCar())->TotalDistanceTravelled());
  return text;
}

/// 0 is grey. What shines may lie on a control that has no colour itself.
double ColourOf(const SceneObject& control) {
  auto areaOf = [](const SceneObject& object) {
    const Rect rect = static_cast<const RectTransform&>(object.transform()).Rect();
    return rect.width * rect.height;
  };
  double colour = 0;
  for (const Ref<Graphic>& graphic : control.GetAllInChildren<Graphic>()) {
    const bool isSeen = graphic->IsActiveAndEnabled() && graphic->color.a > 0.5f;
    if (!isSeen || areaOf(graphic->sceneObject()) < areaOf(control) / 3) continue;
    // The span between the strongest and the weakest channel: 1, 0.8 and 0.2 give 0.8, any grey
    // gives 0.
    const auto [least, most] = std::minmax({graphic->color.r, graphic->color.g, graphic->color.b});
    colour = std::max(colour, double(most - least));
  }
  return colour;
}

void SetTimeZone(const char* zone) {
  setenv("TZ", zone, true);
  tzset();
}

std::string AllWords() {
  std::string words;
  for (const Ref<Canvas>& canvas : Canvas::InOrder()) words += WordsOn(canvas->sceneObject()) + "; ";
  return words;
}

/// Whoever ends the game before a reward that he sees still gets it, after the last frame.
Belongings hadAtTheEnd;
const bool looksAtTheEnd = FrameLoop::OnEnd([] {
  if (The::PlayerProfile()) hadAtTheEnd = WhatThePlayerHas();
});

}  // namespace

CrowdPlayer::CrowdPlayer(const Temper& temper)
    : temper_(temper), dice_(temper.seed), game_({.firstScene = "Startup", .device = temper.device}) {
  SetTimeZone("UTC");  // whoever played before may have travelled
  // The clock is set while the game is down, so that the new start already finds the date in
  // temper.begins.
  game_.End();
  game_.clock.Advance((temper.begins - game_.clock.UtcNow()).TotalSeconds());
  game_.Start();
  if (temper.playedLevels > 0) {
    // Stored before Start() below runs frames. Ten played levels become a count of 10, 2000 money
    // and 10 gems.
    Preferences::SetText(
        "PlayerProfile",
        Format(R"({{"m_PlayedLevelsCount":{0},"m_PlayedLevelsMainCount":{0},"m_CurrencyAmount":{1},)"
               R"("m_PremiumCurrencyAmount":{0},"dailyQuestsPlayerData":{{"questPoints":24}}}})",
               temper.playedLevels, temper.playedLevels * 200));
  }
  Start();
}

CrowdPlayer::~CrowdPlayer() {
  CheckLog();
  listener_ = nullptr;
}

// Time::Real() counts within one run of the game, so Leave() adds each finished run to
// playedBefore_. With 100 s played before, 60 of them looked away, and 20 s now, it is 60 s.
double CrowdPlayer::Played() const { return playedBefore_ + Time::Real() - lookedAway_; }

void CrowdPlayer::Start() {
  // Both seeds are drawn from dice_, so that temper_.seed settles the game's luck along with the
  // player's.
  Random::Rules().Seed(dice_());
  Random::Effects().Seed(dice_());
  sdk::StandInAds& ads = sdk::StandIns::Ads();
  ads.fills = temper_.ads != Temper::Ads::Missing;
  if (temper_.ads == Temper::Ads::ClosedEarly) ads.outcome = sdk::StandInAds::Outcome::ClosedEarly;
  if (temper_.seesAllAds) {
    ads.offers = {sdk::AdFormat::Rewarded, sdk::AdFormat::Interstitial, sdk::AdFormat::Banner};
    sdk::StandIns::DisplayAds().fills = true;
  }
  if (temper_.hasChoiceOfConsent) ads.geography = sdk::Mediation::Geography::Gdpr;
  sdk::StandIns::Purchases().available = temper_.paysRealMoney;
  isOnline_ = temper_.network != Temper::Network::None;
  if (isOnline_) OwnBackend::Start();
  // playedBefore_ is 0 at the first start, so the features go only when he comes back. configs_
  // holds the result until the wait for the level is over.
  if (temper_.losesFeatures && playedBefore_ > 0) configs_ = SwitchOffAllFeatures();

  // A fresh owner for the subscriptions of this run. The books open before the first frame, so
  // that they hear what loading brings, which Leave() takes off again for travellers.
  listener_ = New<Object>();
  books_.Open(listener_);
  auto prepareDriver = [this](const StartingLevelInfo&) {
    if (temper_.steersBadly) return;
    SceneObject& car = The::PlayerCar()->sceneObject();
    Ref<ModelledDriver> driver = car.Get<ModelledDriver>();
    if (!driver) driver = car.Add<ModelledDriver>();
    driver->overlooks = temper_.overlooks;
    driver->hunts = true;
  };
  The::LevelEvents()->LevelStarting += {listener_, prepareDriver};
  The::LevelEvents()->SpecialLevelStarting += {listener_, prepareDriver};
  // Not a picture on a wall, which nobody has to wait for.
  The::AdEvents()->AdStarted +=
      {listener_, [this](EAdType type, const auto&) { isAdRunning_ |= type != EAdType::InGameAd; }};
  // LookAround() presses nothing until the ad has closed, and for ten seconds afterwards lets half
  // of a doubled prize pass as told.
  The::AdEvents()->AdClosed += {listener_, [this](auto&&...) {
                                  isAdRunning_ = false;
                                  lastAd_ = Played();
                                }};
  The::WindowEvents()->UIWindowShowing += {listener_, [this](const Ref<UIWindowBase>& window) {
                                             Meet(*window);
                                             backs_ = 0;
                                             Note("  " + std::string(TypeOf(*window).name) + " comes");
                                           }};
  The::WindowEvents()->UIWindowShowingCustom +=
      {listener_, [this](const std::string& name) { met_.insert(name); }};
  auto meet = [this](auto source) { met_.insert("a prize of " + std::string(NameOf(source))); };
  The::CurrencyEvents()->PlayerCurrencyIncoming +=
      {listener_, [=](int, int, auto source, int) { meet(source); }};
  The::CurrencyEvents()->PremiumCurrencyIncoming += {listener_, [=](int, int, auto source) { meet(source); }};
  The::ItemEvents()->ItemReceived += {listener_, [=](int, auto, auto source, auto) { meet(source); }};
  The::ItemEvents()->BoosterChargesIncoming +=
      {listener_, [=](auto, int, int, auto source) { meet(source); }};
  isAdRunning_ = false;
  for (const double start = Time::Real(); !LevelSetupUtility::IsLevelReady(); Frames(1)) {
    // Our seconds fly by, those of workers and of the server don't.
    if (Time::Real() > start + 3) std::this_thread::sleep_for(std::chrono::milliseconds(2));
    if (Time::Real() < start + 60) continue;
    Complain("no level comes after the start");
    break;
  }
  configs_.clear();
  // The waits begin anew, so that loading isn't taken for a search. With -INFINITY no ad counts as
  // recent.
  lastRace_ = lastControl_ = Played();
  lastAd_ = -INFINITY;
  searches_ = false;
}

// The checks and the last look at the belongings need the running game, so they come first. The
// listener goes before the game does, so the books hear nothing of its end.
void CrowdPlayer::Leave() {
  const bool isThrownOut = temper_.leavesWithoutAWord && Chance(0.5);
  Note(isThrownOut ? "is thrown out" : "leaves the game");
  CheckLog();
  books_.Check();
  before_.push_back(WhatThePlayerHas());
  playedBefore_ += Time::Real();
  listener_ = nullptr;
  // Thrown out, he may lose the latest changes, so any state in before_ will do: up to 20 from
  // Press() and the present one. After an orderly end only the state at the very end is accepted.
  if (isThrownOut) {
    game_.Kill();
  } else {
    Application::SetPaused(true);
    game_.End();
    before_ = {hadAtTheEnd};
  }
  std::string back = "comes back";
  if (temper_.travels) {
    constexpr double day = 86'400;
    // A day stands there twice, so it is drawn two times in six. The last entry sets the clock
    // back by a day.
    const double away[] = {60, day / 24, day, day, 7 * day, -day};
    const char* zones[] = {"UTC", "Asia/Tokyo", "America/Los_Angeles", "Europe/Berlin"};
    const double seconds = away[dice_() % std::size(away)];
    const char* zone = zones[dice_() % std::size(zones)];
    SetTimeZone(zone);
    game_.clock.Advance(seconds);
    back = Format("comes back after {0:F1} hours, in {1}", seconds / 3600, zone);
  }
  game_.Start();
  Note(back);
  if (temper_.travels && Chance(0.3)) {
    DeviceProfile device = Device::Profile();
    const char* languages[] = {"English", "German", "Japanese", "Russian"};
    device.language = languages[dice_() % std::size(languages)];
    Device::SetProfile(device);
  }
  Start();
  Belongings now = WhatThePlayerHas();
  if (temper_.travels) {  // a season that ended meanwhile gives what he left there
    // Open() has cleared came, so it holds only what arrived since this start: with 200 before and
    // 50 given, 250 less 50 is 200 again.
    for (const auto& [what, amount] : books_.came) now[what] -= amount;
  }
  const bool isKnown =
      std::ranges::any_of(before_, [&](const Belongings& before) { return Difference(before, now).empty(); });
  if (!isKnown) Complain("after the restart he has other things: " + Difference(before_.back(), now));
  before_.clear();
}

void CrowdPlayer::LookAway() {
  const double away[] = {5, 60, 3600, 6 * 3600};
  const double seconds = away[dice_() % std::size(away)];
  Note(Format("looks at something else for {0} s", int(seconds)));
  Application::SetPaused(true);
  game_.clock.Advance(seconds);
  Application::SetPaused(false);
  Frames(1);
  // Taken off in Played(), so that an hour away uses up neither his playing time nor the limits on
  // races and waits.
  lookedAway_ += seconds;
}

void CrowdPlayer::Frames(int count) { game_.Frames(count, temper_.frame); }
void CrowdPlayer::Seconds(double seconds) { game_.Seconds(seconds, temper_.frame); }

void CrowdPlayer::Play(double minutes) {
  while (Played() < minutes * 60 && complaints_.size() < 10) {
    if (IsRacing()) {
      Race();
    } else {
      LookAround();
    }
    CheckLog();
    // The game ends by itself for who doesn't let it use his data.
    if (std::exchange(leaves_, false) || Application::IsQuitting()) Leave();
  }
  books_.Check();
  if (!races_) Complain("he never got to a race: " + WhereHeIs());
}

void CrowdPlayer::Race() {
  ++races_;
  Note(Format("race {0}", races_));
  const double start = Played();
  const double leaving = Chance(temper_.leavingRaces) ? start + Between(0, 70) : INFINITY;
  while (IsRacing()) {
    if (temper_.steersBadly) {
      Steer();
    } else {
      // The ModelledDriver from Start() steers here, so the input controller is kept off, told
      // anew in each round.
      The::InputController()->SetIsActive(false);
      Seconds(0.5);
    }
    if (temper_.pause < 0.2 && Chance(0.1)) {
      const std::vector<Control> controls = Reachable();
      if (!controls.empty()) Press(Choose(controls));
    }
    if (Chance(temper_.leavingRaces / 50)) LookAway();
    if (Played() > leaving) return void(leaves_ = true);
    if (Played() - start > longestRace) {
      Complain("the race doesn't end: " + WhereHeIs());
      return void(leaves_ = true);
    }
  }
  // A finger still down would go on holding in the menus that follow.
  if (Input::IsHeld()) Input::Release();
  lastRace_ = lastControl_ = Played();
  searches_ = false;
}

/// With a finger that holds most of the time, and now and then goes somewhere.
void CrowdPlayer::Steer() {
  auto place = [this] { return Screen::Size() * Vec2(Between(0.3, 0.7), 0.15); };
  if (!Input::IsHeld()) Input::Press(place());
  Seconds(0.5);
  if (Chance(0.3)) Input::Move(place());
  // With 0.02 for each half second a finger stays down for about 25 s on average; the next call
  // presses again.
  if (Chance(0.02)) Input::Release();
}

std::vector<CrowdPlayer::Control> CrowdPlayer::Reachable() const {
  std::vector<Control> controls;
  std::set<const SceneObject*> seen;
  const Vec2 screen = Screen::Size();
  auto consider = [&](const Ref<Component>& component) {
    if (!component || !component->IsActiveAndEnabled()) return;
    const Ref<SceneObject> object = &component->sceneObject();
    // An object that takes both clicks and presses comes up twice but is listed once. A handler
    // that is switched off has returned above, so it doesn't hide an active one on the same
    // object.
    if (!seen.insert(&*object).second) return;
    auto& rect = static_cast<const RectTransform&>(object->transform());
    const Vec2 place = rect.PointToWorld(Vec3(rect.Rect().Center(), 0));
    if (place.x < 0 || place.y < 0 || place.x >= screen.x || place.y >= screen.y) return;
    // What a finger at the centre would hit. From there the nearest parent that handles a click,
    // or else a press, must be this very object: a label on a button passes, a button under
    // another window doesn't.
    const Ref<SceneObject> touched = Canvas::Topmost(place).object;
    if (!touched) return;
    auto clicked = As<Component>(touched->GetInParents<IPointerClick>());
    if (!clicked) clicked = As<Component>(touched->GetInParents<IPointerDown>());
    if (!clicked || &clicked->sceneObject() != &*object) return;
    if (auto own = object->Get<engine::Control>(); own && !own->IsInteractable()) return;
    if (auto own = object->Get<UI::AnimatedButton>(); own && !own->Interactable()) return;
    const double colour = ColourOf(*object);
    const Vec2 corner = rect.PointToWorld(Vec3(rect.Rect().x, rect.Rect().y, 0));
    const Vec2 half = glm::abs(corner - place) / screen;
    // The size is a share of the screen: 200 x 100 on a screen of 1000 x 2000 has halves of 0.1
    // and 0.025, and 4 * 0.1 * 0.025 is 0.01.
    controls.push_back({object, place, 4.0 * half.x * half.y, colour});
  };
  for (const Ref<Canvas>& canvas : Canvas::InOrder()) {
    for (const auto& click : canvas->sceneObject().GetAllInChildren<IPointerClick>())
      consider(As<Component>(click));
    for (const auto& press : canvas->sceneObject().GetAllInChildren<IPointerDown>())
      consider(As<Component>(press));
  }
  return controls;
}

// The list must not be empty, and the result is a reference into it, so the caller keeps the list
// while it uses the control.
const CrowdPlayer::Control& CrowdPlayer::Choose(const std::vector<Control>& controls) {
  std::vector<double> weights;
  for (const Control& control : controls) {
    // Large and colourful controls draw him, and each press makes one duller. Size 0.01 and colour
    // 0.8 give 0.03 * 0.9 = 0.027, after two presses 0.009. The added constants keep a tiny grey
    // control possible.
    double weight = (0.02 + control.size) * (0.1 + control.colour);
    const std::string name = NameOfPlace(*control.object);
    weight /= 1 + timesPressed_[name];
    const std::string words = WordsOn(*control.object);
    // It costs something if a press has led to a payment before, or if its words begin with a
    // digit, like a price.
    const bool isCostly = costly_.contains(name) || (!words.empty() && std::isdigit((unsigned char)words[0]));
    // Not 0: if there is nothing else to press, the weights must still have a positive sum.
    if (isCostly && temper_.buys == Temper::Buys::Never) weight *= 1e-6;
    if (isCostly && temper_.buys == Temper::Buys::Always && !searches_) weight *= 10;
    weights.push_back(weight);
  }
  return controls[size_t(std::discrete_distribution(weights.begin(), weights.end())(dice_))];
}

void CrowdPlayer::LookAround() {
  // He keeps looking while he waits: a doubled prize stands there for a second only.
  const int looks = int(std::ceil(temper_.pause / 0.75));
  // A pause of 2 s makes three looks of 0.67 s each. Numbers seen during an ad aren't kept.
  for (int i = 0; i < looks; ++i) {
    Seconds(temper_.pause / looks);
    if (!isAdRunning_) numbers_.emplace_back(Played(), NumbersIn(AllWords()));
  }
  // An ad isn't a time without controls, so the wait for one starts again after it.
  if (isAdRunning_) lastControl_ = Played();
  if (isAdRunning_) return;
  CheckWords();
  while (numbers_.size() > 5 && numbers_.front().first < Played() - 4) numbers_.pop_front();
  // Holds the numbers of the last four seconds, or of the last five looks if those go back
  // further.
  std::set<int> shown;
  for (const auto& [_, numbers] : numbers_) shown.insert(numbers.begin(), numbers.end());
  // The results tell one thing after another, and the main prize of the quests lies in a closed chest.
  const bool moreIsToCome = Level::Current() || The::UIController()->IsOnScreen<DailyQuestsDeckScreenUI>();
  // Who hurries is gone before he is told.
  if (temper_.pause >= 0.2) books_.CheckPromises(shown, Played(), moreIsToCome, Played() - lastAd_ < 10);
  // Who has seen enough goes for the next race, and tries everything anew that may lead there.
  const double searches = Played() - lastRace_ - 20 - 200 * temper_.curiosity;
  // With curiosity 0.5 the search starts 120 s after the last race, and the complaint comes 600 s
  // after that. The counts are cleared once for each search; Race() and Start() end it.
  if (searches > 0 && !std::exchange(searches_, true)) timesPressed_.clear();
  if (searches > longestWay) {
    Complain("there is no way to the next race from " + WhereHeIs());
    return void(leaves_ = true);
  }
  if (Chance(0.02)) return CheckCounters();
  if (temper_.network == Temper::Network::ComesAndGoes && Chance(0.02)) ChangeNetwork();
  const bool isPopup = bool(The::UIController()->Popups().ActivePopup());
  // The back key has a chance of 3 in 100 a step, 20 when searching. On a popup it is 0.8 *
  // closing if that is more, so 0.4 at 0.5. After three times without a new window he stops
  // trying.
  const double back = searches_ ? 0.2 : 0.03;
  // Some popups want an answer, and don't go by the back key.
  if (backs_ < 3 && Chance(isPopup ? std::max(back, 0.8 * temper_.closing) : back)) {
    Note("back");
    ++backs_;
    Input::PressKey(Key::Back);
    return Frames(1);
  }
  if (temper_.ads == Temper::Ads::Moody) {
    using enum sdk::StandInAds::Outcome;
    constexpr sdk::StandInAds::Outcome outcomes[] = {Watched, Watched, ClosedEarly, Failed};
    sdk::StandIns::Ads().outcome = outcomes[dice_() % std::size(outcomes)];
    constexpr sdk::PurchaseResult results[] = {sdk::PurchaseResult::Bought, sdk::PurchaseResult::Cancelled,
                                               sdk::PurchaseResult::Failed};
    sdk::StandIns::Purchases().result = results[dice_() % std::size(results)];
  }
  const std::vector<Control> controls = Reachable();
  if (controls.empty()) {
    if (Played() - lastControl_ < longestWait) return;
    Complain("nothing can be pressed on " + WhereHeIs());
    return void(leaves_ = true);
  }
  lastControl_ = Played();
  // Whoever loads a popup holds up all others.
  const UIPopupWindowsController& popups = The::UIController()->Popups();
  // lastPopup_ stands still only while a popup is on its way and none is active, so the gap below
  // is the time it has been loading. The complaint may come up at each step, but Complain() tells
  // it once.
  if (!popups.IsAnyPopupShownOrBeingLoaded() || popups.ActivePopup()) lastPopup_ = Played();
  if (Played() - lastPopup_ > longestWait) Complain("a popup never comes");
  const Control& control = Choose(controls);
  if (Chance(temper_.dragging)) return Drag(control.place);
  if (temper_.pause < 0.2 && Chance(0.1)) {  // with the other thumb, too
    const Control& other = Choose(controls);
    Note("with two fingers: " + NameOfPlace(*other.object));
    // The second finger goes down before the first press and up after it. The empty Expect() then
    // lets its payment be anything, as the prices told last were those of the other control.
    Input::Press(other.place, 1);
    Press(control);
    books_.Expect({});
    Input::Release(1);
    Frames(1);
  } else {
    Press(control);
  }
  leaves_ |= Chance(temper_.leavingMenus);
  if (Chance(temper_.leavingMenus)) LookAway();
}

void CrowdPlayer::Press(const Control& control) {
  const std::string name = NameOfPlace(*control.object), words = WordsOn(*control.object);
  Note(Format("presses {0} \"{1}\"", name, words));
  if (const auto window = control.object->GetInParents<UIWindowBase>()) Meet(*window);
  ++presses_;
  ++timesPressed_[name];
  // A state that he may come back to if the game is killed later.
  before_.push_back(WhatThePlayerHas());
  if (before_.size() > 20) before_.pop_front();
  const int paid = books_.paid;
  books_.Expect(NumbersIn(words));
  Input::Press(control.place);
  // Holds about as long at either rate: two frames of 1/30 s or four of 1/60 s are 0.067 s.
  Frames(temper_.frame > 0.03 ? 2 : 4);
  Input::Release();
  Frames(2);
  if (books_.paid > paid) costly_.insert(name);
}

void CrowdPlayer::Drag(Vec2 from) {
  const Vec2 to = Vec2(Between(0, Screen::Size().x), Between(0, Screen::Size().y));
  Note(Format("drags from {0:F0}, {1:F0} to {2:F0}, {3:F0}", from.x, from.y, to.x, to.y));
  books_.Expect({});  // it may end as a press
  Input::Press(from);
  const int frames = int(Between(2, 20));
  for (int i = 1; i <= frames; ++i) {
    Frames(1);
    Input::Move(glm::mix(from, to, float(i) / float(frames)));
  }
  Input::Release();
  Frames(1);
}

/// Whatever code wrote there, in his language and on his screen.
void CrowdPlayer::CheckWords() {
  for (const Ref<Canvas>& canvas : Canvas::InOrder()) {
    for (const Ref<Text>& text : canvas->sceneObject().GetAllInChildren<Text>()) {
      if (!text->IsActiveAndEnabled() || text->text.empty()) continue;
      const std::string name = NameOfPlace(text->sceneObject());
      // Measured once for each wording in each place: a counter that goes from 200 to 210 is
      // measured again, one that stays isn't.
      if (!readWords_.insert(name + text->text).second) continue;
      const std::string fault = TextFit::Of(*text).Fault(*text);
      if (!fault.empty()) Complain(Format("{0} {1}: \"{2}\"", name, fault, text->PlainText()));
    }
  }
}

void CrowdPlayer::CheckCounters() {
  books_.Check();
  // Lets counters that are still running up come to rest before they are compared.
  Seconds(4);
  for (const auto& counter : Scene::FindAll<CurrencyItemIndicatorBase>()) {
    if (!counter || !counter->IsActiveAndEnabled() || !counter->currencyLabel ||
        !counter->currencyLabel->IsActiveAndEnabled())
      continue;
    // There the prize is paid into it when he has chosen whether to double it, or has opened its chest.
    const std::string place = NameOfPlace(counter->sceneObject());
    constexpr const char* screens[] = {"LevelCompleted", "SpecialLevelChestRewardScreen",
                                       "SecretBoxScreenUI"};
    if (std::ranges::any_of(screens, [&](auto screen) { return place.find(screen) != place.npos; })) continue;
    const std::string words = counter->currencyLabel->PlainText();
    const std::vector<int> numbers = NumbersIn(words);
    const int has = counter->CurrentAmount();
    // Only a label with exactly one number can be compared. Claims() comes last, as it presses
    // buttons and relies on that number in told().
    if (numbers.size() == 1 && numbers[0] != has && !Claims(counter))
      Complain(Format("{0} says {1}, but he has {2}", place, words, has));
  }
}

/// What he has paid for is his before he claims it. So a counter may lack what its popup tells of, but only
/// until the popup goes.
bool CrowdPlayer::Claims(const Ref<CurrencyItemIndicatorBase>& counter) {
  const auto popup = counter->GetInParents<UIPopupWindowBase>();
  const auto told = [&] { return NumbersIn(counter->currencyLabel->PlainText()).at(0); };
  // A counter that shows too much gives a negative number here, which NumbersIn() never returns,
  // so it isn't excused below.
  const int lacks = counter->CurrentAmount() - told();
  if (!popup) return false;
  const std::vector<int> numbers = NumbersIn(WordsOn(popup->sceneObject()));
  // The popup's words include the counter's own label. If it says 50 and he has 100, it lacks 50
  // and reads 50 itself, so a second 50 is needed; at 200 of 250 one is enough.
  if (std::ranges::count(numbers, lacks) <= (told() == lacks)) return false;  // itself doesn't count
  Note("claims what a counter lacks");
  double nextPress = Played();
  for (const double end = Played() + 20; Played() < end; Frames(1)) {
    if (!counter || !counter->IsActiveAndEnabled()) return false;
    if (told() == counter->CurrentAmount()) return true;
    // The popup goes soon after its counter has told all, so he watches what a press has done.
    if (Played() < nextPress) continue;
    nextPress = Played() + 1.5;
    std::vector<Control> controls = Reachable();
    // Keeps to this popup, as a press elsewhere wouldn't claim what it tells of.
    std::erase_if(controls, [&](const Control& control) {
      return control.object->GetInParents<UIPopupWindowBase>() != popup;
    });
    if (!controls.empty()) Press(Choose(controls));
  }
  return false;
}

void CrowdPlayer::Meet(const UIWindowBase& window) {
  const std::string place = NameOfPlace(window.sceneObject());
  // The last part of the path. Without a slash rfind() gives npos, and npos + 1 is 0, so the whole
  // name is taken.
  met_.insert(place.substr(place.rfind('/') + 1));
}

void CrowdPlayer::ChangeNetwork() {
  DeviceProfile device = Device::Profile();
  isOnline_ = device.network == Reachability::None;
  device.network = isOnline_ ? Reachability::LocalNetwork : Reachability::None;
  Device::SetProfile(device);
  Note(isOnline_ ? "has a network again" : "has no network");
}

void CrowdPlayer::CheckLog() {
  const std::string log = game_.TakeLog();
  if (!log.empty()) Complain("the log says: " + log);
}

void CrowdPlayer::Complain(const std::string& what) {
  // A repeated complaint is dropped, and doesn't count towards the ten that end Play() either.
  if (!complaints_.insert(what).second) return;
  std::string steps;
  for (const std::string& step : steps_) steps += "\n  " + step;
  ADD_FAILURE() << what << "\n" << temper_.ToText() << steps;
}

void CrowdPlayer::Note(const std::string& step) {
  const int seconds = int(Played());
  std::string time = std::to_string(seconds % 60);
  if (time.size() < 2) time = "0" + time;
  steps_.push_back(std::to_string(seconds / 60) + ":" + time + " " + step);
  // Prints each step at once, also those that drop out of the last 60 before a complaint. A step
  // at 125 s begins with 2:05.
  if (std::getenv("JOURNAL")) std::printf("%s\n", steps_.back().c_str());
  if (steps_.size() > stepsToTell) steps_.pop_front();
}

}  // namespace Ortavia::Velodash
