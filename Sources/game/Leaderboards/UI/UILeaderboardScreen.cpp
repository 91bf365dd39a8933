/*
 * Loads the ladder, lays it out as league headings with rows below them, and answers clicks on
 * players and headings. Initialize first presents a ladder that is at hand; LoadLeaderboardAsync
 * then replaces it, and PresentLeaderboard rebuilds rows_, from which FillRow draws the list. The
 * state they share is _currentLadder: RebuildEntries sorts it, and the countdown and the league
 * tooltip read it. Once the season is over the countdown starts a new load, and RunResultsFlow
 * runs when the window is shown and after each retry.
 */
#include "Sources/game/Leaderboards/UI/UILeaderboardScreen.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Leaderboards/UI/PlayerAccountBasicInfoUI.h"
#include "Sources/game/Leaderboards/UI/ShowLeaderboardResultsFlow.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardLeagueTooltip.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardsTutorialPopup.h"
#include "Sources/game/Leaderboards/UI/UIPlayerAccountScreen.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/LongList.h"

using namespace engine;
using VQ::Remote::PlayerInfoModel;

namespace Ortavia::Velodash {

REFLECT(UILeaderboardScreen::League) {
  FIELD(name);
  FIELD(leagues);
  FIELD(places);
  FIELD(tooltip);
}
REFLECT(UILeaderboardScreen) {
  BASE(UIScreen);
  FIELD(onlineRoot);
  FIELD(offlineRoot);
  FIELD(contentRoot);
  FIELD(loadingIndicator);
  FIELD(nothingRoot);
  FIELD(retryConnectionBtn);
  FIELD(showTutorialBtn);
  FIELD(countryLabel);
  FIELD(timeLeftLabel);
  FIELD(countryFlagImage);
  FIELD(entries);
  FIELD(contentRectTransform);
  FIELD(offlineRoom);
  FIELD(leagues);
  FIELD(playerNotInListEntry);
  FIELD(playerNotInListRoot);
  FIELD(playerInListMoreScoresHint);
  FIELD(profileTooltip);
  FIELD(profileTooltipBtn);
}
REFLECT(UILeaderboardRow) {
  BASE(Component);
  FIELD(entry);
  FIELD(heading);
  FIELD(leagueName);
  METHOD(HandleInfoClick);
}

using Screen = UILeaderboardScreen;

bool Screen::Parameters::CanShowWindow() const {
  const auto parameters = The::LeaderboardsParameters();
  return parameters && parameters->IsFeatureEnabled();
}

void Screen::Open() {
  const auto parameters = New<Parameters>();
  if (const auto service = ILeaderboardsService::Current()) {
    // The last ladder that the service holds gives the screen something to show while it asks for
    // a new one.
    parameters->PrefetchedLadder = service->LastLadder();
  }
  The::UIController()->ChangeScreenUITo<Screen>(parameters);
}

// ---- The window ----

void Screen::InitInternal() {
  UIScreen::InitInternal();
  retryConnectionBtn->Clicked.Subscribe<&Screen::HandleRetryButtonClicked>(this);
  showTutorialBtn->Clicked.Subscribe<&Screen::ShowTutorial>(this);
  profileTooltipBtn->Clicked.Subscribe<&Screen::HandleProfileTooltipButtonClicked>(this);
}

void Screen::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreen::ApplyWindowParameters(parameters);
  // The way back brings the same parameters, and by then there is a later one.
  const auto own = As<Parameters>(parameters);
  if (own && own->PrefetchedLadder) _currentLadder = std::exchange(own->PrefetchedLadder, std::nullopt);
  Initialize().Forget();
}

void Screen::OnWindowShown() {
  UIScreen::OnWindowShown();
  RunResultsFlow();
}
void Screen::Hide() {
  // The account window was opened from here as a window of its own, so it has to be hidden along
  // with this screen. Its OnHidden handler clears the reference.
  if (_playerAccountScreen) {
    _playerAccountScreen->SetWindowHidingContext(EWindowHidingContext::ScreenTransition);
    _playerAccountScreen->Hide();
  }
  UIScreen::Hide();
}
void Screen::OnWindowHidden() {
  _timerController = nullptr;
  // Held in a local across the base call, so that OnClosed can be called afterwards even if the
  // window lets go of its parameters.
  const auto parameters = As<Parameters>(WindowParameters());
  UIScreen::OnWindowHidden();
  if (parameters) parameters->OnClosed();
}

// ---- Where the ladder comes from ----

Task<> Screen::Initialize() {
  // Starts the pause that UpdateCountdownLabel keeps between two requests.
  askedAt_ = Time::Real();
  SetLoading(true);
  const auto service = ILeaderboardsService::Current();
  SetOnline(service && service->Online());
  StartTimer();
  UpdateHeader();
  PresentLeaderboard();
  try {
    // An exception must not leave this method: the loading state would never end, and Retry would
    // not reach the line that allows another try.
    co_await LoadLeaderboardAsync();
  } catch (const std::exception& error) {
    LogWarning(std::string("UILeaderboardScreen exception: ") + error.what());
    SetOnline(false);
  }
  if (!Destroyed()) SetLoading(false);
}

Task<> Screen::LoadLeaderboardAsync() {
  const auto service = ILeaderboardsService::Current();
  if (!service || !service->Online()) {
    The::LeaderboardsLogger()->Warning("Leaderboard service is not available");
    co_return;
  }
  OperationResult<LadderModel> result = co_await service->Bridge()->GetLadderData();
  // The screen may have been destroyed while the server was answering; nothing of it may be
  // touched then.
  if (Destroyed()) co_return;
  // A success without data is handled like a failure, and a ladder that is already shown stays.
  if (result.Success && result.Data) {
    _currentLadder = std::move(result.Data);
    PresentLeaderboard();
    if (_timerController) _timerController->Update();
  } else {
    The::LeaderboardsLogger()->Warning("Failed to load leaderboard: " + result.Message);
    // The request may have failed because the connection was lost, so the state is read again
    // instead of assuming either.
    SetOnline(service->Online());
  }
}

/// A ladder that is there already is seen meanwhile.
void Screen::SetLoading(bool loading) {
  // Exactly one of the three is on: the content if there is a ladder, otherwise the indicator
  // during loading and nothingRoot after it.
  loadingIndicator->SetActive(loading && !_currentLadder);
  contentRoot->SetActive(bool(_currentLadder));
  nothingRoot->SetActive(!loading && !_currentLadder);
}
void Screen::SetOnline(bool online) {
  onlineRoot->SetActive(online);
  offlineRoot->SetActive(!online);
  contentRectTransform->SetOffsets({0, online ? 0 : offlineRoom}, Vec2(0));
}

namespace {
DateTime Now() { return TimeProviderExtensions::DateTimeOrUtcNow(*UnixTimeProvider::Instance()); }
}  // namespace

void Screen::StartTimer() {
  // Initialize comes here on each retry too, and the running controller is kept. OnWindowHidden
  // drops it, so the next showing starts a new one.
  if (_timerController) return;
  _timerController = New<UITimerController>(
      Bind<&Screen::UpdateCountdownLabel>(this),
      Func<TimeSpan()>(this,
                       [this] {
                         const auto service = ILeaderboardsService::Current();
                         std::optional<DateTime> end = service ? service->EndTimestamp() : std::nullopt;
                         // The end that belongs to the ladder on screen wins; the service's is
                         // used only until there is a ladder.
                         if (_currentLadder) end = _currentLadder->End;
                         return end ? std::max(*end - Now(), TimeSpan()) : TimeSpan();
                       }),
      UITimerController::Configuration::DaysOrHours());
}

void Screen::UpdateCountdownLabel(std::string text) {
  timeLeftLabel->SetValue(std::move(text));
  constexpr double pause = 10;  // seconds, as the server may take a while to begin the next one
  const auto service = ILeaderboardsService::Current();
  const bool isOver = _currentLadder && _currentLadder->End <= Now();
  // After a request at second 100, updates up to 109 do nothing and the one at 110 asks again.
  // Initialize sets askedAt_ anew, so a server that still sends the old ladder is asked at this
  // pace and not on each update.
  if (isOver && service && service->Online() && Time::Real() >= askedAt_ + pause) HandleRetryButtonClicked();
}

void Screen::HandleRetryButtonClicked() {
  // The exchange returns the former value, so a click or a countdown update during a running retry
  // does nothing.
  if (!std::exchange(_retrying, true)) Retry().Forget();
}
Task<> Screen::Retry() {
  co_await Initialize();
  _retrying = false;
  // RunResultsFlow gives up while offline, so it gets another chance after a retry that may have
  // restored the connection.
  if (!Destroyed()) RunResultsFlow();
}

void Screen::RunResultsFlow() {
  const auto service = ILeaderboardsService::Current();
  if (!service || !service->Online()) return;
  // Only one flow runs at a time; a completed one is replaced by a new one.
  if (_showLeaderboardResultsFlow && !_showLeaderboardResultsFlow->Completed()) return;
  _showLeaderboardResultsFlow = New<ShowLeaderboardResultsFlow>();
  _showLeaderboardResultsFlow->Start(Life()).Forget();
}

// ---- The ladder ----

void Screen::PresentLeaderboard() {
  if (!_currentLadder) return;
  // The first ladder arrives while the loading indicator is still on, so both are switched here
  // without waiting for SetLoading.
  contentRoot->SetActive(true);
  loadingIndicator->SetActive(false);
  RebuildEntries();
  entries->Show(int(rows_.size()), Bind<&Screen::FillRow>(this));
  // ownRow_ is -1 if the player has no row, and then the list is not scrolled.
  if (ownRow_ >= 0) entries->ScrollTo(ownRow_);
}

void Screen::UpdateHeader() {
  ShowCountry(The::PlayerProfile()->PlayerAccount().country.Value(), *countryFlagImage, *countryLabel);
}

void Screen::RebuildEntries() {
  const PlayerAccount& account = The::PlayerProfile()->PlayerAccount();
  const std::string& ownId = account.id;
  std::vector<PlayerInfoModel>& profiles = _currentLadder->Profiles;
  // Has to come first, because places are taken from the order. Among equal records the player
  // himself leads: if he and two others have 300, he gets the best of the three places. The order
  // of the others among themselves is not fixed.
  std::ranges::sort(profiles, [&](const PlayerInfoModel& a, const PlayerInfoModel& b) {
    return a.Record != b.Record ? a.Record > b.Record : a.Id == ownId && b.Id != ownId;
  });

  std::vector<std::vector<Row>> places(leagues.size());
  // These point into profiles, so the vector must not grow or be sorted again before
  // UpdatePlayerNotInList has used them.
  const PlayerInfoModel *own = nullptr, *ownInList = nullptr;
  size_t leagueOfOwn = 0, placeInLeague = 0;
  for (size_t i = 0; i < profiles.size(); ++i) {
    PlayerInfoModel& player = profiles[i];
    const bool isOwn = player.Id == ownId;
    if (isOwn) own = &player;
    if (isOwn && player.Name.empty()) player.Name = account.nickname.Value();  // the server hears of it soon
    const int place = int(i) + 1;
    // Places count from 1, so index 0 is place 1. A negative record is looked up as 0.
    const LeagueParameters* league =
        The::LeaderboardsParameters()->TryGetLeagueParameters(place, std::max(player.Record, 0));
    const auto part = std::ranges::find_if(leagues, [&](const League& each) {
      return league && std::ranges::find(each.leagues, league->League) != each.leagues.end();
    });
    // A player whose league belongs to no heading gets no row.
    if (part == leagues.end()) continue;
    std::vector<Row>& rows = places[size_t(part - leagues.begin())];
    // A heading that is full takes nobody else. If this hits the player himself, own is set but
    // ownInList is not, and he appears in the separate row instead.
    if (int(rows.size()) >= part->places) continue;
    if (isOwn) {
      ownInList = own;
      leagueOfOwn = size_t(part - leagues.begin());
      // Read before the row is added, so it is the index that the row will have: 2 if two players
      // are there already.
      placeInLeague = rows.size();
    }
    rows.push_back({.entry = {place, isOwn, New<DisplayablePlayerInfo>(player)}});
  }

  rows_.clear();
  ownRow_ = -1;
  for (size_t i = 0; i < leagues.size(); ++i) {
    rows_.push_back({.heading = &leagues[i]});
    // The heading is in the list by now, so the size is the index of the first row below it. If a
    // first league with 3 places fills 0 to 3, the second heading is at 4 and the size is 5; a
    // placeInLeague of 2 gives row 7.
    if (ownInList && i == leagueOfOwn) ownRow_ = int(rows_.size() + placeInLeague);
    // Fills the league up to its fixed number of rows. The added ones have no DisplayInfo, so the
    // entry view writes "-" for them.
    places[i].resize(size_t(leagues[i].places));  // those that nobody has
    rows_.insert(rows_.end(), places[i].begin(), places[i].end());
  }
  UpdatePlayerNotInList(ownInList ? nullptr : own);
}

void Screen::UpdatePlayerNotInList(const PlayerInfoModel* own) {
  // own is null if the player has a row in the list, and also if the ladder does not hold him at
  // all.
  playerNotInListRoot->SetActive(own);
  playerInListMoreScoresHint->SetActive(!own);
  if (own) {
    // Place 0 shows neither a medal nor a number, and NotInList turns the score into "-".
    playerNotInListEntry->SetEntry({0, true, New<DisplayablePlayerInfo>(*own), true},
                                   Bind<&Screen::HandleEntryClicked>(this));
  }
}

void Screen::FillRow(SceneObject& row, int index) {
  const auto view = row.Get<UILeaderboardRow>();
  const Row& what = rows_[size_t(index)];
  // One row object holds both views, so each call switches one on and the other off, whatever the
  // row showed before.
  view->heading->SetActive(what.heading);
  view->entry->sceneObject().SetActive(!what.heading);
  if (what.heading) {
    view->leagueName->SetValue(what.heading->name);
    view->onInfoClicked = {this, [this, heading = what.heading, place = &*view] {
                             ShowLeagueTooltip(*heading, static_cast<RectTransform&>(place->transform()));
                           }};
  } else {
    view->entry->SetEntry(what.entry, Bind<&Screen::HandleEntryClicked>(this));
  }
}

// ---- What it tells of players and leagues ----

void Screen::HandleEntryClicked(const Ref<IDisplayablePlayerAccountInfo>& player,
                                UILeaderboardEntryView& row) {
  // Remembered for the tooltip's button, whose click does not tell which player is meant.
  _lastClickedDisplayInfo = player;
  profileTooltip->ShowBeside(static_cast<RectTransform&>(row.transform()));
}

void Screen::HandleProfileTooltipButtonClicked() {
  if (!_lastClickedDisplayInfo) return;
  profileTooltip->Hide();
  const auto parameters = New<UIPlayerAccountScreen::Parameters>();
  const bool isOwn = _lastClickedDisplayInfo->Id() == The::PlayerProfile()->PlayerAccount().id;
  // For the player himself the account is shown rather than the ladder's entry, which may not have
  // his latest changes yet.
  parameters->PlayerAccount =
      isOwn ? Ref<IDisplayablePlayerAccountInfo>(New<OwnPlayerInfo>()) : _lastClickedDisplayInfo;
  parameters->OnHidden = {this, [this] { _playerAccountScreen = nullptr; }};
  The::UIController()->GetWindowAsync(TypeOf<UIPlayerAccountScreen>(),
                                      {this, [this, parameters](const Ref<UIWindowBase>& window) {
                                         // The window may come late or not at all; if this screen
                                         // has been hidden meanwhile, nothing is opened over the
                                         // next one.
                                         if (!window || !IsShown()) return;
                                         _playerAccountScreen = window;
                                         window->Show(parameters);
                                       }});
}

void Screen::ShowLeagueTooltip(const League& league, const RectTransform& heading) {
  std::optional<int> least;
  const std::vector<PlayerInfoModel>& profiles = _currentLadder->Profiles;
  for (size_t i = 0; i < profiles.size(); ++i) {
    const LeagueParameters* of =
        The::LeaderboardsParameters()->TryGetLeagueParameters(int(i) + 1, profiles[i].Record);
    // The profiles are sorted from the highest record down, so the last match is the lowest in the
    // league: of 900, 750 and 620, 620 remains. With no match least stays empty, and the tooltip
    // uses the league's own minimum.
    if (of && of->League == league.tooltip->TargetLeague()) least = profiles[i].Record;
  }
  league.tooltip->UpdateScoreRequirements(The::PlayerProfile()->PlayerAccount().Score(), least);
  league.tooltip->ShowBeside(heading);
}

void Screen::ShowTutorial() { The::UIController()->ShowPopupInCurrentContext<UILeaderboardsTutorialPopup>(); }

}  // namespace Ortavia::Velodash
