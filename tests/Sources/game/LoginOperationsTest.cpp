// What a player does at the game server once he is logged in.
#include <gtest/gtest.h>

#include "engine/core/Strings.h"
#include "tests/Sources/game/OnlineGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// The constructor returns only when the login is through, so each test begins with a live
// connection.
struct LoginOperationsTest : testing::Test, protected OnlineGame {
  LoginOperationsTest() { WaitForLogin(); }

  static ILeaderboardsBridge& Bridge() { return *The::UserLoginService(); }
  template <class T>
  T Result(Task<T> task) {
    // A small coroutine awaits the task and writes its value here through a pointer, while
    // WaitUntil keeps the game running. The local must therefore outlive the wait. The coroutine
    // takes what it needs as parameters, which are copied into its frame.
    T result;
    auto wait = [](Task<T> task, T* result) -> Task<> { *result = co_await task; };
    const Task<> waiting = wait(task, &result);
    WaitUntil([&] { return waiting.Done(); }, "the end of a request", 60);
    return result;
  }
  std::string Message(Task<OperationResult<>> task) {
    const OperationResult<> result = Result(task);
    return (result.Success ? "done: " : "failed: ") + result.Message;
  }
};

}  // namespace

TEST_F(LoginOperationsTest, TheLadderShowsWhatThePlayerHasChanged) {
  EXPECT_EQ(Message(Bridge().ChangeName("Nimbus")), "done: ok");
  EXPECT_EQ(Message(Bridge().ChangeAvatar("7", "3")), "done: ok");
  EXPECT_EQ(Message(Bridge().ChangeCar(CarInfo::Deserialize("5;3;0;0;0;1;1;1"))), "done: ok");
  EXPECT_EQ(Message(Bridge().ChangeProgress(0.5f, 0.25f, 0, 1)), "done: ok");
  EXPECT_EQ(Message(Bridge().SendLadderScore(120, "a race")), "done: ok");
  const OperationResult<LadderModel> ladder = Result(Bridge().GetLadderData());
  ASSERT_TRUE(ladder.Success && ladder.Data) << ladder.Message;
  EXPECT_LT(ladder.Data->Start, ladder.Data->End);
  const auto& all = ladder.Data->Profiles;
  const auto own = std::ranges::find(all, "Nimbus", &VQ::Remote::PlayerInfoModel::Name);
  ASSERT_NE(own, all.end());
  // Both are texts, so avatar "7" and frame "3" join to "73" and one comparison checks the two.
  EXPECT_EQ(own->Avatar + own->Frame, "73");
  EXPECT_EQ(own->Car, "5;3;0;0;0;1;1;1");
  EXPECT_EQ(own->ProgressWheels, 0.25f);
  EXPECT_EQ(own->Record, 120);
  EXPECT_TRUE(Message(Bridge().MarkRewardsAsClaimed("no season", {})).starts_with("failed: error"));
}

TEST_F(LoginOperationsTest, EachRequestEndsWhateverHappens) {
  server.StallSockets();
  CancelSource impatience;
  // The claim is under way before it is cancelled. It must end through the token, with a message
  // other than that of a request that waited in vain.
  const auto claim = Bridge().MarkRewardsAsClaimed("1", impatience.Token());
  impatience.Cancel();
  EXPECT_EQ(Message(claim), "failed: cancelled");
  EXPECT_EQ(Message(Bridge().ChangeName("Nimbus")), "failed: no answer");
  // Begun while the connection still stands and read only after it has ended, so a request that is
  // pending at the disconnect must still finish. The next ChangeName covers a request that begins
  // without a connection.
  const auto late = Bridge().SendLadderScore(5, "another one");
  WaitUntil([] { return !Bridge().HasCompletedLogin(); }, "the end of the connection", 60);
  EXPECT_EQ(Message(late), "failed: no answer");
  EXPECT_FALSE(Bridge().PlayerProfileModel());
  EXPECT_EQ(Message(Bridge().ChangeName("Nimbus")), "failed: no answer");
  const auto upload = The::UserLoginService()->SendTextToServerStorage({{"log.txt", "…"}}, "log.zip", ".zip");
  EXPECT_TRUE(Result(upload).Exception);
  TakeLog();
}

TEST_F(LoginOperationsTest, TextsAreKeptWhereTheyCanBeFetched) {
  const auto sent =
      Result(The::UserLoginService()->SendTextToServerStorage({{"log.txt", "a line"}}, "log.zip", ".zip"));
  // The answer holds a list even for a single archive.
  const auto files = sent.TryGetResponseClass<std::vector<VQ::Remote::UploadBlobResponseModel>>();
  ASSERT_TRUE(files && files->size() == 1);
  EXPECT_NE((*files)[0].Url, "");
}
