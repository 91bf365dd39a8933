// The ladder before the game's own back end.
#include <gtest/gtest.h>

#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/Values/CurrencySources.h"
#include "tests/Sources/game/OnlineGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

struct LadderOnlineTest : testing::Test, protected OnlineGame {
  LadderOnlineTest() {
    Play(20);
    WaitForLogin();
  }
  static PlayerAccount& Account() { return The::PlayerProfile()->PlayerAccount(); }
  static void Earn(int points) {
    The::PlayerProfile()->AddLeaderboardsScore(points, ECurrencyIncomeSource::DebugMenu, 1);
  }
  void WaitUntilAllIsSent() {
    WaitUntil([] { return Account().UnsentScore() == 0; }, "the server has all points", 30);
  }
  int RecordAtTheServer() {
    const auto ladder = ILeaderboardsService::Current()->Bridge()->GetLadderData();
    WaitUntil([&] { return ladder.Done(); }, "the ladder");
    const auto& profiles = ladder.Started()->value->Data->Profiles;
    return std::ranges::find(profiles, Account().id, &VQ::Remote::PlayerInfoModel::Id)->Record;
  }
};

}  // namespace

TEST_F(LadderOnlineTest, PointsCountOnceThoughTheGameIsKilledBeforeTheAnswer) {
  Seconds(5);
  Earn(30);
  WaitUntil([] { return Account().OnItsWay().amount == 30; }, "30 points go");
  WaitUntil([&] { return server.Texts().back().starts_with(R"(42["ladder_score")"); }, "30 points are there");
  ASSERT_EQ(Account().UnsentScore(), 30) << "the answer came too soon for this test";
  Earn(20);
  The::PlayerProfile()->SaveNow();
  KillAndRestart();
  WaitForLogin();
  EXPECT_EQ(Account().Score(), 50u);
  WaitUntilAllIsSent();
  Seconds(3);
  EXPECT_EQ(RecordAtTheServer(), 50);
  EXPECT_EQ(Account().Score(), 50u);
}
