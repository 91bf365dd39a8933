/*
 * Keeps the player's account on the device and the server's profile in step. Events such as a
 * login, new points or a chosen car put operations into a queue, and a single runner takes them
 * out one after another. An operation that sends something passes the answer through Succeeded and
 * only then notes the new value in the local copy of the remote profile. A disconnect cancels the
 * running operation and empties the queue, and the next login begins with a full sync. New points
 * also bring the player's league up to date, outside the queue.
 */
#include "Sources/game/Leaderboards/PlayerAccountSyncManager.h"

#include "Sources/game/Leaderboards/DisplayablePlayerInfo.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Values/Saturating.h"
#include "engine/core/Format.h"
#include "engine/tasks/Wait.h"

using engine::CancelToken;
using engine::Format;
using engine::Task;
using VQ::Remote::CompletedEventModel;
using VQ::Remote::ECompletedEventStatus;
using VQ::Remote::PlayerInfoModel;

namespace Ortavia::Velodash {

using Manager = PlayerAccountSyncManager;

Manager::PlayerAccountSyncManager(engine::Ref<ILogger> logger,
                                  engine::Ref<ILeaderboardsServiceProvider> leaderboardsServiceProvider)
    : _logger(std::move(logger)), _leaderboardsServiceProvider(std::move(leaderboardsServiceProvider)) {
  const auto server = The::AccountEvents();
  listens_.To<&Manager::OnConnected>(server->ServerConnected, this);
  listens_.To<&Manager::OnDisconnected>(server->ServerDisconnected, this);
  listens_.To<&Manager::OnRemoteProfileChanged>(server->RemoteProfileChanged, this);
  listens_.To<&Manager::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
  listens_.To<&Manager::OnLeaderboardUpdated>(server->LeaderboardUpdated, this);
  listens_.To<&Manager::OnAvatarChanged>(Account().avatarId.OnValueChanged, this);
  listens_.To<&Manager::OnAvatarChanged>(Account().avatarFrameId.OnValueChanged, this);
  listens_.To<&Manager::OnNicknameChanged>(Account().nickname.OnValueChanged, this);
  listens_.To<&Manager::OnUnsentScoreChanged>(Account().OnUnsentScoreChanged, this);
  const auto items = The::ItemEvents();
  listens_.To<&Manager::OnItemReceived>(items->ItemReceived, this);
  listens_.To<&Manager::OnItemSelected>(items->ItemSelected, this);
  listens_.To<&Manager::OnCarTierUpgraded>(items->CarTierLevelUpgraded, this);
  listens_.To<&Manager::OnCarSpecUpgraded>(items->CarSpecUpgraded, this);
  listens_.To<&Manager::OnCarTierUpgraded>(items->CarDetailApplied, this);
  // Kept so that OnLevelCompleted can tell the level that opens the ladders from later ones.
  _lastFeatureEnabledState = IsEnabled();
  // The connection may have been made before anyone listened here, so its event is made up for by
  // hand.
  if (IsConnected()) OnConnected();
}

// Listening ends first, so no event can fill the queue again after it is emptied.
void Manager::Dispose() {
  listens_.Clear();
  Cancel();
}

bool Manager::IsEnabled() const { return The::LeaderboardsParameters()->IsFeatureEnabled(); }
PlayerAccount& Manager::Account() { return The::PlayerProfile()->PlayerAccount(); }
// Throws Cancelled when there is no remote profile. Inside an operation that ends it quietly, as
// the runner treats it like any other cancellation. Operations call this again after a wait rather
// than keep the reference, because the profile may have been replaced meanwhile.
PlayerInfoModel& Manager::Remote() const {
  const auto player = Bridge()->PlayerProfileModel();
  if (!player) throw engine::Cancelled();
  return player->Profile;
}

// ---- What begins an operation ----

void Manager::Note(const ILogger::Text& text, engine::Caller at) const {
  _logger->MessageFiltered([&] { return "PlayerAccountSyncManager: " + text(); },
                           ILogger::EEnableMode::AnyDebug, at);
}

void Manager::OnConnected() {
  Account().id = Remote().Id;  // at once: he may look for himself on the ladder
  if (!IsEnabled()) return;
  Note([] { return "Leaderboards client connected. Starting player account sync..."; });
  // What is still queued from before is dropped, as the full sync below covers it and would
  // otherwise repeat it.
  Cancel();
  Add(&Manager::SyncPlayerAccount);
  Add(&Manager::SyncCompletedEvents);
  Add(&Manager::SyncCarState);  // he may have changed it without a connection
}
void Manager::OnDisconnected() {
  Note([] { return "Leaderboards client disconnected. Stopping player account sync..."; });
  Cancel();
}
void Manager::OnRemoteProfileChanged() {
  if (!IsEnabled()) return;
  Note([] { return "Remote profile changed. Updating local profile..."; });
  // An operation that is under way was working with the older profile, so it is cancelled before
  // the account is compared with the new one.
  Cancel();
  Add(&Manager::SyncPlayerAccount);
}
void Manager::OnLevelCompleted(bool) {
  // Acts once, on the level that opens the ladders. Without a connection the state is still set,
  // because the next login syncs the account anyway.
  if (_lastFeatureEnabledState || !IsEnabled()) return;
  _lastFeatureEnabledState = true;
  AddIfConnected(&Manager::SyncPlayerAccount);
}
void Manager::OnUnsentScoreChanged(int, int now) {
  // A change down to 0 leaves nothing to send, so it must not queue another round.
  if (now <= 0 || !IsEnabled() || !IsConnected()) return;
  Add(&Manager::SyncScore);
  FetchLadderAndUpdateLeague().Forget();
}
// Relies on the order of the enumerators: the car and its parts must lie between Car and Neon,
// with nothing else among them.
static bool IsOfACar(EUnlockableItemType type) {
  return type >= EUnlockableItemType::Car && type <= EUnlockableItemType::Neon;
}
void Manager::OnItemReceived(int, EUnlockableItemType type, EUnlockSource, EItemUnlockCurrencySource) {
  // A new item changes how much of the content the player owns, while a selected one changes only
  // how the car looks; so each queues its own operation.
  if (IsOfACar(type)) AddIfConnected(&Manager::SyncContentProgress);
}
void Manager::OnItemSelected(int, EUnlockableItemType type) {
  if (IsOfACar(type)) AddIfConnected(&Manager::SyncCarState);
}

// ---- The queue ----

void Manager::AddIfConnected(SyncOperation operation) {
  if (IsEnabled() && IsConnected()) Add(operation);
}
void Manager::Add(SyncOperation operation) {
  SynchronizationQueue.push_back(operation);
  // The flag lets only one runner exist. If one is waiting or working already, it will find the
  // new operation in the queue by itself.
  if (!std::exchange(_isSyncInProgress, true)) RunQueuedSyncOperations().Forget();
}
// The runner isn't stopped: its current operation ends with Cancelled, and it then goes on with
// whatever is added after this call. That is why OnConnected can cancel and add in one go.
void Manager::Cancel() {
  _syncCancellation.Cancel();
  SynchronizationQueue.clear();
  mayHaveCountedBefore_ = false;  // the next login tells the record
}
Task<> Manager::RunQueuedSyncOperations() {
  co_await engine::Delay(1, engine::TimeFlow::Real);  // changes seldom come alone
  while (!SynchronizationQueue.empty()) {
    const SyncOperation operation = SynchronizationQueue.front();
    // Taken out before it runs, so a failed operation isn't repeated, and a Cancel during the wait
    // can clear the queue without harm to this loop.
    SynchronizationQueue.pop_front();
    try {
      // Each operation gets a token of its own, so an earlier Cancel doesn't reach the ones that
      // follow.
      co_await (this->*operation)(_syncCancellation.Renew());
    } catch (const engine::Cancelled&) {
      Note([] { return "Synchronization operation was cancelled."; });
    } catch (const std::exception&) {
      // An error ends only its own operation; the loop goes on, and the flag below is still reset.
      _logger->Exception(std::current_exception(),
                         "Exception occurred during player account synchronization.");
    }
  }
  // No wait lies between finding the queue empty and this line, so on one thread no Add can slip
  // in between and be left without a runner.
  _isSyncInProgress = false;
}

// ---- Operations ----

bool Manager::Succeeded(const OperationResult<>& result, const std::string& what, const CancelToken& token) {
  token.ThrowIfCancelled();
  if (!result.IsAnswered || !IsConnected()) throw engine::Cancelled();  // the next login sends it again
  if (!result.Success) _logger->Error(Format("Failed to sync {0}. Reason: {1}", what, result.Message));
  return result.Success;
}

// Takes achievements and country from the server, then runs the single syncs in turn under one
// token. A refused step doesn't hold back the next ones, but a cancelled one ends them all before
// the save.
Task<> Manager::SyncPlayerAccount(CancelToken token) {
  const auto player = engine::New<DisplayablePlayerInfo>(Remote());
  for (EAchievementType type :
       {EAchievementType::LeaderboardFirstPlace, EAchievementType::LeaderboardSecondPlace,
        EAchievementType::LeaderboardThirdPlace, EAchievementType::LeaderboardMaster,
        EAchievementType::LeaderboardJunior}) {
    Account().SetAchievement(type, player->GetAchievementCount(type));
  }
  Account().country.SetValue(player->Country());
  co_await SyncContentProgress(token);
  co_await SyncNickname(token);
  co_await SyncScore(token);
  // Must come after SyncScore, which may raise the RecordTop that is read here.
  co_await SyncBestScore(token);
  co_await SyncAvatar(token);
  The::PlayerProfile()->Save();
}

Task<> Manager::SyncContentProgress(CancelToken token) {
  const ContentProgressData own = engine::New<OwnPlayerInfo>()->ContentProgress();
  const float cars = own.Cars.Progress, wheels = own.Tires.Progress, paints = own.Skins.Progress,
              lights = own.Neon.Progress;
  const auto result = co_await Bridge()->ChangeProgress(cars, wheels, paints, lights);
  if (!Succeeded(result, "content progress", token)) co_return;
  _logger->Message("Synced content progress to server.");
  PlayerInfoModel& remote = Remote();
  // Recorded from the values that were sent, not computed again, as the player may have received
  // more during the wait.
  remote.ProgressCars = cars;
  remote.ProgressWheels = wheels;
  remote.ProgressPaints = paints;
  remote.ProgressLights = lights;
}

Task<> Manager::SyncNickname(CancelToken token) {
  // If nothing was changed locally, the server's name wins. Otherwise the local name is sent, and
  // it counts as synced only once it is accepted.
  if (Account().nickname.IsSynced() && !Remote().Name.empty()) {  // a server that begins anew has none
    Account().nickname.SetSyncedValue(Remote().Name);
    Note([&] { return "Synchronized nickname from server: " + Remote().Name; });
    co_return;
  }
  const std::string sent = Account().nickname.Value();
  const OperationResult<> result = co_await Bridge()->ChangeName(sent);
  Note(
      [&] { return Format("Attempted to sync nickname to server: {0}. Result: {1}", sent, result.Success); });
  if (!Succeeded(result, "nickname", token)) co_return;
  Account().nickname.SetSyncedValue(sent);
  Remote().Name = sent;
}

// The server may have counted points although its answer was lost. So they go again with the same key, before
// any new ones, until it says that it has them.

Task<> Manager::SyncScore(CancelToken token) {
  if (Account().OnItsWay().amount > 0) {
    if (!co_await SendScoreOnItsWay(token)) co_return;
    // The record known here may or may not include the points just confirmed. Adding them could
    // count them twice, so the record is read from the server instead.
    mayHaveCountedBefore_ = true;
  }
  if (mayHaveCountedBefore_ && !co_await FetchRecord(token)) co_return;
  ShowScore();
  // Read before the wait, so points earned while these are on their way aren't added to the
  // server's record. With a record of 900 and 50 unsent, 950 is shown; after the answer the record
  // itself is 950.
  const int unsent = Account().UnsentScore();
  if (unsent < 1) co_return;
  Account().BeginToSendScore();
  if (!co_await SendScoreOnItsWay(token)) co_return;
  PlayerInfoModel& remote = Remote();
  remote.Record = SaturatingSum(remote.Record, unsent);
  remote.RecordTop = std::max(remote.RecordTop, remote.Record);
  ShowScore();
  // Only ever raises the best score here; a lower current score leaves it alone.
  if (Account().bestScore.Value() < Account().Score()) {
    Account().bestScore.SetSyncedValue(Account().Score());
  }
  Note([&] { return Format("Synced score to server. UnsentScore: {0}", unsent); });
}
Task<bool> Manager::SendScoreOnItsWay(CancelToken token) {
  if (!The::PlayerProfile()->SaveNow()) co_return false;  // after a kill it would go again with another key
  const PlayerAccount::ScoreOnItsWay score = Account().OnItsWay();
  // If the token is cancelled during this wait, Succeeded throws even though the points may have
  // arrived. They then stay on their way and go again with the same key.
  const auto result = co_await Bridge()->SendLadderScore(score.amount, score.key);
  if (!Succeeded(result, "score", token)) co_return false;
  // The ladder in memory was made without these points, so the next one who asks must get a new
  // one.
  Service()->InvalidateCache();
  Account().OnScoreAccepted();
  The::PlayerProfile()->Save();
  co_return true;
}
Task<bool> Manager::FetchRecord(CancelToken token) {
  // Asks the bridge directly, because the service could answer with a ladder from its cache that
  // is older than the points.
  const OperationResult<LadderModel> result = co_await Bridge()->GetLadderData();
  if (!Succeeded(result, "score", token)) co_return false;
  PlayerInfoModel& remote = Remote();
  const auto own = std::ranges::find(result.Data->Profiles, remote.Id, &PlayerInfoModel::Id);
  // A player who isn't on the ladder has no points in it, so the record becomes 0; the top record
  // is never lowered.
  remote.Record = own == result.Data->Profiles.end() ? 0 : own->Record;
  remote.RecordTop = std::max(remote.RecordTop, remote.Record);
  // Cleared only after the record is in. If the request is refused, the next SyncScore asks again
  // before it sends anything new.
  mayHaveCountedBefore_ = false;
  co_return true;
}
void Manager::ShowScore() {
  // Added in 64 bits, as the sum may not fit an int: 2147483647 + 10 gives 2147483657, which the
  // unsigned score can still hold. A negative sum is shown as 0.
  const int64_t score = int64_t(Remote().Record) + Account().UnsentScore();
  Account().SetScore(uint32_t(std::clamp<int64_t>(score, 0, UINT32_MAX)));
  The::PlayerProfile()->Save();
}

Task<> Manager::SyncBestScore(CancelToken) {
  // A negative number would turn into a huge unsigned one, so it is raised to 0 first.
  Account().bestScore.SetSyncedValue(uint32_t(std::max(0, Remote().RecordTop)));
  co_return;
}

// Avatar and frame go to the server in one call, so a local change to either sends both. Only when
// both are synced are the server's values taken over.
Task<> Manager::SyncAvatar(CancelToken token) {
  if (Account().avatarId.IsSynced() && Account().avatarFrameId.IsSynced()) {
    Note([] { return "Avatar and frame are synced. Updating local profile from server data."; });
    TakeAvatarAndFrame();
    co_return;
  }
  const int sentAvatar = Account().avatarId.Value(), sentFrame = Account().avatarFrameId.Value();
  const std::string avatarId = std::to_string(sentAvatar), frameId = std::to_string(sentFrame);
  const OperationResult<> result = co_await Bridge()->ChangeAvatar(avatarId, frameId);
  Note([&] {
    return Format("Attempted to sync avatar and frame to server. AvatarId: {0}, FrameId: {1}. Result: {2}",
                  avatarId, frameId, result.Success);
  });
  if (!Succeeded(result, "avatar", token)) co_return;
  Account().avatarId.SetSyncedValue(sentAvatar);
  Account().avatarFrameId.SetSyncedValue(sentFrame);
  Remote().Avatar = avatarId;
  Remote().Frame = frameId;
}
// The account takes the server's ids even if the local bank can't select them; that is logged, and
// the other of the two is still handled.
void Manager::TakeAvatarAndFrame() {
  const int avatar = ParseAvatarId(Remote().Avatar), frame = ParseFrameId(Remote().Frame);
  Account().avatarId.SetSyncedValue(avatar);
  if (!The::PlayerProfile()->ProfileAvatarData().TrySelect(avatar)) {
    _logger->Error(Format("Failed to select avatar with id {0} from local bank.", avatar));
  }
  Account().avatarFrameId.SetSyncedValue(frame);
  if (!The::PlayerProfile()->ProfileFrameData().TrySelect(frame)) {
    _logger->Error(Format("Failed to select profile frame with id {0} from local bank.", frame));
  }
}

Task<> Manager::SyncCarState(CancelToken token) {
  const CarInfo car = engine::New<OwnPlayerInfo>()->CarInfo();
  const std::string state = car.Serialize();
  Note([&] { return "Check car state. Saved State: " + Remote().Car + "; State: " + state; });
  // Compares the serialized texts, so an unchanged car costs no request. The remote text is
  // updated only on success, and a refused state therefore still differs and is sent the next
  // time.
  if (Remote().Car == state) co_return;
  const OperationResult<> result = co_await Bridge()->ChangeCar(car);
  Note([&] {
    return Format("Attempted to sync car state to server. State: {0}. Result: {1}", state, result.Success);
  });
  if (Succeeded(result, "car state", token)) Remote().Car = state;
}

Task<> Manager::SyncCompletedEvents(CancelToken token) {
  // Asks for all events: the unclaimed filter would leave out those that the account has marked as
  // completed, and they are the ones to report here. The list is a copy, so it stays valid through
  // the waits even if the profile changes.
  for (const CompletedEventModel& event : Service()->GetCompletedEvents(false)) {
    if (event.Status != ECompletedEventStatus::NotCollected || !Account().HasCompleted(event.Id)) continue;
    const auto result = co_await Bridge()->MarkRewardsAsClaimed(event.Id, token);
    // A refused event is skipped and the others are still sent, while a lost connection throws and
    // ends the loop.
    if (!Succeeded(result, "completed event " + event.Id, token)) continue;
    // Looked up again by id in the current profile, since event belongs to the copy.
    for (CompletedEventModel& known : Bridge()->PlayerProfileModel()->CompletedEvents) {
      if (known.Id == event.Id) known.Status = ECompletedEventStatus::Collected;
    }
  }
}

// ---- The league ----

Task<> Manager::FetchLadderAndUpdateLeague() {
  // May come from the cache; without any ladder the league stays as it is.
  const ILeaderboardsService::Ladder ladder = co_await Service()->GetLadderAsync();
  if (ladder) UpdateCurrentLeague(*ladder);
}
// Works out the place from the current local score instead of the ladder's order, which may be
// older. The player's own entry is left out, so an old score of his can't count against him.
void Manager::UpdateCurrentLeague(const LadderModel& ladder) {
  const int64_t score = Account().Score();
  const auto better = std::ranges::count_if(ladder.Profiles, [&](const PlayerInfoModel& player) {
    // Strictly greater, so equal scores share the better place. With others at 500, 300 and 300
    // and a score of 300 here, one is better and the place is 2.
    return player.Id != Account().id && player.Record > score;
  });
  // Adding 0 only brings the 64-bit score into the range of an int, stopping at its limit.
  const LeagueParameters* parameters =
      The::LeaderboardsParameters()->TryGetLeagueParameters(int(better) + 1, SaturatingSum(score, 0));
  const ELeaderboardLeague league = parameters ? parameters->League : ELeaderboardLeague::None;
  // Without a change nothing is set or saved, as this runs each time new points come in while
  // connected.
  if (league == Account().CurrentLeague()) return;
  Account().SetCurrentLeague(league);
  The::PlayerProfile()->Save();
}

}  // namespace Ortavia::Velodash
