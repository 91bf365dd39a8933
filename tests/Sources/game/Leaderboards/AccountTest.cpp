// The player's account and what the game server knows of it.
#include "Sources/game/Conditions/ReactiveCondition.h"
#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/Leaderboards/DisplayablePlayerInfo.h"
#include "Sources/game/Leaderboards/PlayerAccountContentUnlockManager.h"
#include "Sources/game/Leaderboards/PlayerAccountSyncManager.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "engine/tasks/Wait.h"
#include "tests/Sources/game/ProfileTest.h"

using VQ::Remote::ECompletedEventStatus;
using VQ::Remote::PlayerInfoModel;
using VQ::Remote::PlayerProfileModel;

namespace {

using Points = std::map<std::string, int>;  // by key

/// Counts points as the back end does, and answers when it is told to.
struct ScriptedServer final : Object, ILeaderboardsBridge {
  static constexpr int always = INT_MAX;
  // While false, there is no login and no player model, which is how the game sees a lost
  // connection.
  bool online = true;
  int answers = always;  // so many more
  std::string asked;
  // Belongs to the fixture, so what was counted is still there when Begin makes a new server.
  Points& counted;
  // Turns false for good at the first score whose key isn't in the stored profile by the time it
  // arrives.
  bool isStoredFirst = true;
  LadderModel ladder{"week", "2026-12-21T00:00:00Z", "2026-12-28T00:00:00Z", {}};
  Ref<VQ::Remote::PlayerProfileModel> player = New<VQ::Remote::PlayerProfileModel>();

  explicit ScriptedServer(Points& counted) : counted(counted) {
    player->Profile = {.Id = "me", .Name = "Ann", .Avatar = "0", .Frame = "1", .Country = "DE"};
  }
  // The sum over all keys. Keys with 30, 30 and 20 points make 80.
  int Record() const {
    int sum = 0;
    for (const auto& [key, points] : counted) sum += points;
    return sum;
  }

  // The request is noted before the wait, so a test sees questions that have no answer yet. The
  // answer is put together by the caller beforehand and keeps the state of that moment. With
  // answers at 2, two requests get through and the next one waits at 0.
  template <class T>
  Task<T> Answer(std::string request, T answer) {
    asked += request + ";";
    co_await Until([this] { return answers > 0; });
    if (answers != always) --answers;
    co_return answer;
  }
  Task<OperationResult<>> Ok(std::string request) {
    return Answer(request, OperationResult<>::Succeeded("ok"));
  }
  Task<OperationResult<>> ChangeName(std::string name) override { return Ok(name); }
  Task<OperationResult<>> ChangeAvatar(std::string avatar, std::string frame) override {
    return Ok(avatar + "," + frame);
  }
  Task<OperationResult<>> ChangeCar(CarInfo) override { return Ok("car"); }
  Task<OperationResult<>> ChangeProgress(float, float, float, float) override { return Ok("progress"); }
  Task<OperationResult<>> SendLadderScore(int score, std::string key) override {
    // Points count on arrival, before any answer, and a known key changes nothing. So 30 points
    // sent twice under one key stay 30, even if the first answer was lost.
    counted.try_emplace(key, score);
    isStoredFirst &= Preferences::Text("PlayerProfile").find(key) != std::string::npos;
    return Ok(std::to_string(score));
  }
  // Only says ok and leaves the player's list of seasons as it is. When a season there turns to
  // collected, the game has done that.
  Task<OperationResult<>> MarkRewardsAsClaimed(std::string season, CancelToken) override {
    return Ok("claim " + season);
  }
  Task<OperationResult<LadderModel>> GetLadderData() override {
    PlayerInfoModel own = player->Profile;
    // The player's own row gets the sum of the counted points and not the record in the profile.
    // It goes into a copy, so the rows don't pile up with each call.
    own.Record = Record();
    OperationResult<LadderModel> result{OperationResult<>::Succeeded("ok"), ladder};
    result.Data->Profiles.push_back(own);
    return Answer("ladder", result);
  }
  Ref<VQ::Remote::PlayerProfileModel> PlayerProfileModel() const override {
    return online ? player : nullptr;
  }
  bool HasCompletedLogin() const override { return online; }
};

struct AccountTest : ProfileTest {
  AccountTest() { Begin(R"({"m_PlayedLevelsCount":20,"m_PlayedLevelsMainCount":20})"); }
  ~AccountTest() override { Stop(); }

  // May be called again after Stop to play a new start: the profile, the server and the provider
  // are new, but the counted points stay. It makes no sync manager, so a test can prepare the
  // account before calling Sync.
  void Begin(const std::string& saved) {
    StartWith(saved);
    server = New<ScriptedServer>(counted);
    provider = New<LeaderboardsServiceProvider>(logger(), server);
    The::SetLeaderboardsServiceProvider(provider);
  }
  // Goes from the user to the used: the manager is disposed of before the provider and the server
  // it works with are let go. It may run twice, as the destructor calls it too.
  void Stop() {
    if (sync) sync->Dispose();
    sync = nullptr;
    provider = nullptr;
    server = nullptr;
  }
  void Sync() { sync = New<PlayerAccountSyncManager>(logger(), provider); }
  static PlayerAccount& Account() { return profile().PlayerAccount(); }
  static Ref<ILeaderboardsService> Service() { return ILeaderboardsService::Current(); }
  /// What the server was asked since the last call.
  std::string Asked(double seconds = 3) {
    // The time passes first and the list is emptied after it, so each call tells only what is new.
    // With 0 it looks at what was asked right away.
    Seconds(seconds);
    return std::exchange(server->asked, "");
  }

  Points counted;  // outlasts the game
  Ref<ScriptedServer> server;
  Ref<LeaderboardsServiceProvider> provider;
  Ref<PlayerAccountSyncManager> sync;
};

}  // namespace

TEST_F(AccountTest, OneLadderServesAllForFiveMinutes) {
  // Puts the time at 100 s, so the ladder fetched here serves for 300 s: at 399 nobody asks the
  // server, at 400.1 somebody does.
  clock.Advance(100 - Time::Real());
  // Without an answer the first request is still open when the second comes, and both have to
  // share it.
  server->answers = 0;
  const auto first = Service()->GetLadderAsync(), second = Service()->GetLadderAsync();
  server->answers = ScriptedServer::always;
  WaitUntil([&] { return first.Done() && second.Done(); }, "both");
  EXPECT_EQ(Asked(0), "ladder;");
  clock.Advance(399 - Time::Real());
  Service()->GetLadderAsync().Forget();
  EXPECT_EQ(Asked(0), "");
  clock.Advance(400.1 - Time::Real());
  Service()->GetLadderAsync().Forget();
  EXPECT_EQ(Asked(0.1), "ladder;");
  server->online = false;
  Service()->InvalidateCache();
  // The call has to be done at once, with no frame in between, and the ladder from before must
  // still be there although the cache was declared invalid.
  const auto offline = Service()->GetLadderAsync();
  EXPECT_TRUE(offline.Done() && Service()->LastLadder());
  EXPECT_EQ(Asked(0), "");
  TakeLog();
}

TEST_F(AccountTest, TheEndOfTheSeasonIsKnownAtTheNextStart) {
  Service()->GetLadderAsync().Forget();
  WaitUntil([&] { return Service()->EndTimestamp().has_value(); }, "the end");
  Preferences::Save();
  Stop();
  // The new server isn't asked for a ladder before the check, so the end can only come from what
  // was stored.
  Begin(profile().ToJson());
  ASSERT_TRUE(Service()->EndTimestamp());
  EXPECT_EQ(Service()->EndTimestamp()->ToText("O"), "2026-12-28T00:00:00.0000000Z");
  Stop();
  // Written between Stop and Begin, so that the new service finds it when it starts. Text that is
  // no date must count as no end at all.
  Preferences::SetText("LeaderboardEndDate", "garbage");
  Begin(profile().ToJson());
  EXPECT_FALSE(Service()->EndTimestamp());
  TakeLog();
}

TEST_F(AccountTest, PointsAreAddedToWhatTheServerHas) {
  // The server's 100 and the 30 not sent yet make 130.
  server->player->Profile.Record = 100;
  Account().AddScore(30);
  Sync();
  Asked();
  EXPECT_EQ(Account().Score(), 130u);
  EXPECT_EQ(Account().bestScore.Value(), 130u);
  server->answers = 0;
  Account().AddScore(30);
  EXPECT_EQ(Asked(), "ladder;30;");
  // These 20 come while the 30 are still on their way, so 50 are unsent. The score has them
  // already: 100 + 30 + 30 + 20 = 180.
  Account().AddScore(20);
  EXPECT_EQ(Account().Score(), 180u);
  EXPECT_EQ(Account().UnsentScore(), 50);
  // Two answers serve the ladder and the 30 points. The 20 are then sent separately and find no
  // answer left, so they stay unsent.
  server->answers = 2;
  Asked();
  EXPECT_EQ(Account().UnsentScore(), 20);
  EXPECT_EQ(Account().Score(), 180u);
  server->answers = ScriptedServer::always;
  Asked();
  EXPECT_EQ(Account().UnsentScore(), 0);
  EXPECT_EQ(server->Record(), 80);
  EXPECT_TRUE(server->isStoredFirst) << "else a kill would give them another key";
  TakeLog();
}

TEST_F(AccountTest, PointsWhoseAnswerIsLostCountOnce) {
  Sync();
  Asked();
  // The server counts the 30 but its answer never comes, so the game has to save them as unsent,
  // together with the 20 that follow.
  server->answers = 0;
  Account().AddScore(30);
  Asked();
  Account().AddScore(20);
  profile().SaveNow();
  const std::string saved = profile().ToJson();
  Stop();
  // Starts from the saved profile with a server that answers again and still knows the key of the
  // 30. Sent again under that key they add nothing, and the 20 make 50. A new key would make it
  // 80.
  Begin(saved);
  server->player->Profile.Record = 30;  // it has counted them
  EXPECT_EQ(Account().Score(), 50u);
  Sync();
  Asked();
  EXPECT_EQ(server->Record(), 50);
  EXPECT_EQ(Account().Score(), 50u);
  EXPECT_EQ(Account().UnsentScore(), 0);
  TakeLog();
}

TEST_F(AccountTest, WhatIsEditedWithoutAConnectionArrivesAtTheNextLogin) {
  server->online = false;
  // Marks the name and the frame as known to the server, so that only later changes are waiting.
  // That is why no avatar is sent below.
  Account().nickname.SetSyncedValue(Account().nickname.Value());
  Account().avatarFrameId.SetSyncedValue(1);
  Sync();
  Account().nickname.SetValue("Zoe");
  The::ItemEvents()->CarTierLevelUpgraded.Invoke(1, 1);
  EXPECT_EQ(Asked(), "");
  server->online = true;
  The::AccountEvents()->ServerConnected.Invoke();
  EXPECT_EQ(Asked(), "progress;Zoe;car;");
  // The player's own name was sent by now, so another one from the server is taken over. An empty
  // one further down isn't: there the game sends its name again.
  server->player->Profile.Name = "Bea";  // by another device
  The::AccountEvents()->RemoteProfileChanged.Invoke();
  EXPECT_EQ(Asked(), "progress;");
  EXPECT_EQ(Account().nickname.Value(), "Bea");
  server->player->Profile.Name = "";  // its records are lost
  The::AccountEvents()->RemoteProfileChanged.Invoke();
  EXPECT_EQ(Asked(), "progress;Bea;");
  TakeLog();
}

TEST_F(AccountTest, ANewConnectionGoesOnWhereALostOneStillWaits) {
  server->answers = 0;
  Account().AddScore(5);
  Sync();
  // The questions go one after the other: as long as the first has no answer, the points aren't
  // sent.
  EXPECT_EQ(Asked(), "progress;");
  The::AccountEvents()->ServerDisconnected.Invoke();
  // The new connection doesn't ask beside the question that still waits. Once answers come it
  // starts from the first question again and gets through to the points.
  The::AccountEvents()->ServerConnected.Invoke();
  EXPECT_EQ(Asked(), "");
  server->answers = ScriptedServer::always;
  const std::string asked = Asked();
  EXPECT_TRUE(asked.starts_with("progress;")) << asked;
  EXPECT_EQ(Account().UnsentScore(), 0);
  TakeLog();
}

TEST_F(AccountTest, AnswersServeTheProfileThatIsThereByThen) {
  Sync();
  for (int answered = 0; answered < 5; ++answered) {  // then another question waits for its answer
    // Gives 2, 3, 2, 3, 2, so each round has a frame other than the last one and there is
    // something to send. The number in the name does the same.
    const int frame = 2 + answered % 2;
    profile().ProfileFrameData().UnlockAndReceive(frame);
    profile().ProfileFrameData().TrySelect(frame);
    Account().avatarFrameId.SetValue(frame);
    Account().nickname.SetValue("Zoe" + std::to_string(answered));
    Account().AddScore(5);
    // Lets this many questions through, so each round swaps the profile while a different one is
    // waiting.
    server->answers = answered;
    The::AccountEvents()->ServerConnected.Invoke();
    Asked();
    const Weak<PlayerProfile> old = The::PlayerProfile();
    PlayerProfile::Set(PlayerProfile::FromJson(profile().ToJson()), logger(), frames());
    // A question that waits must not keep the old profile alive. Its answer then has to reach the
    // new one, which was made from the same data and has the same things unsent.
    EXPECT_FALSE(old.Lock());
    server->answers = ScriptedServer::always;
    Asked();
    EXPECT_TRUE(Account().nickname.IsSynced()) << answered;
    EXPECT_TRUE(Account().avatarFrameId.IsSynced()) << answered;
    EXPECT_EQ(Account().UnsentScore(), 0) << answered;
  }
  TakeLog();
}

TEST_F(AccountTest, ASeasonIsTakenOnceAndTheServerHearsOfItLater) {
  auto season = [](const char* id, ECompletedEventStatus status) {
    return VQ::Remote::CompletedEventModel{.Id = id, .Status = status};
  };
  server->player->CompletedEvents = {season("A", ECompletedEventStatus::NotCollected),
                                     season("B", ECompletedEventStatus::Collected),
                                     season("C", ECompletedEventStatus::NotCollected)};
  // The server still calls C open, but the game knows that its prize was taken, so of the three
  // only A is left to claim.
  Account().MarkLadderAsCompleted("C");
  ASSERT_EQ(Service()->GetCompletedEvents(true).size(), 1u);
  EXPECT_EQ(Service()->GetCompletedEvents(true)[0].Id, "A");
  server->online = false;
  // Claimed without a connection, A has to vanish from the list at once, and the claim is kept
  // until the manager can send it along with the one for C.
  Service()->MarkRewardsAsClaimed("A").Forget();
  server->online = true;
  EXPECT_TRUE(Service()->GetCompletedEvents(true).empty());
  Sync();
  EXPECT_TRUE(Asked().ends_with("claim A;claim C;car;"));
  EXPECT_EQ(server->player->CompletedEvents[0].Status, ECompletedEventStatus::Collected);
  TakeLog();
}

TEST_F(AccountTest, ThePlaceIsAfterThoseWithMorePoints) {
  for (int record : {200, 500, 300}) {
    server->ladder.Profiles.push_back({.Id = std::to_string(record), .Record = record});
  }
  // The ladder's own row says 0, as no points were counted there. Ranking by it would give the
  // fourth place, so the score of the account must be used. Only the 500 are above 300, and the
  // equal 300 doesn't push the player down: second.
  server->player->Profile.Record = 300;
  Sync();
  Asked();
  Service()->GetLadderAsync().Forget();
  Asked();
  EXPECT_EQ(Account().CurrentLeague(), ELeaderboardLeague::SecondPlace);
  TakeLog();
}

TEST_F(AccountTest, AvatarsAndFramesComeWithTheirConditionsOnce) {
  int received = 0;
  const Ref<Object> listener = New<Object>();
  The::ItemEvents()->ItemReceived +=
      {listener, [&](int, EUnlockableItemType, EUnlockSource, EItemUnlockCurrencySource) { ++received; }};
  // A condition on an item type that doesn't exist, on one avatar. The manager has to get past it
  // and still serve the frames.
  const auto unknown = New<ItemUnlockAmountReactiveCondition>();
  unknown->itemTypes = {EUnlockableItemType(99)};
  The::PlayerAccountBank()->avatars->ItemsT()[3]->unlockCondition.condition = unknown;
  const auto manager = New<PlayerAccountContentUnlockManager>(The::PlayerAccountBank());
  manager->Initialize();
  constexpr int master = 3;  // the frame of who was in that league
  EXPECT_FALSE(profile().ProfileFrameData().IsReceived(master));
  Account().SetAchievement(EAchievementType::LeaderboardMaster, 1);
  EXPECT_TRUE(profile().ProfileFrameData().IsReceived(master));
  EXPECT_NE(profile().ProfileFrameData().SelectedId(), master);
  // The condition is met a second time, but the frame is there already. The listener counts items
  // of every type, so the 1 also means that nothing else was handed out.
  Account().SetAchievement(EAchievementType::LeaderboardMaster, 2);
  EXPECT_EQ(received, 1);
  manager->Dispose();
  TakeLog();
}

TEST_F(AccountTest, OthersAreShownAsTheServerTells) {
  // Shares outside 0 to 1 are cut to it: 2 shows as full and -1 as nothing.
  const auto cars = [](float share) {
    return New<DisplayablePlayerInfo>(PlayerInfoModel{.Avatar = "7", .Frame = "2", .ProgressCars = share})
        ->ContentProgress()
        .Cars;
  };
  EXPECT_EQ(cars(2).Current, cars(1).Max);
  EXPECT_EQ(cars(-1).Current, 0);
  const auto stranger = New<DisplayablePlayerInfo>(
      PlayerInfoModel{.Avatar = "a face", .Frame = "", .Record = -5, .Achiv2Count = -1});
  EXPECT_EQ(stranger->AvatarId(), 0);
  EXPECT_EQ(stranger->ProfileFrameId(), 1);
  EXPECT_EQ(stranger->Score(), 0u);
  EXPECT_EQ(stranger->GetAchievementCount(EAchievementType::LeaderboardSecondPlace), 0u);
  EXPECT_THROW(stranger->GetAchievementCount(EAchievementType::Unknown), RangeError);
  TakeLog();
}
