#include "Sources/Common/Network/OwnBackend.h"

#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "tests/engine/Running.h"
#include "tests/support/RunFrames.h"

using namespace engine;
using namespace Ortavia;

class OwnBackendTest : public Running {
 protected:
  /// What the game logs until it has the time.
  std::string AskTheTime() {
    OwnBackend::Start();
    bool isReceived = false;
    auto owner = New<Object>();
    UnixTimeProvider::Instance()->GetUnixTimeFromServer(
        {owner, [&](bool received) { isReceived = received; }});
    std::string log;
    EXPECT_TRUE(RunFramesUntil([&] {
      log += TakeLog();
      return isReceived && log.find("The server has") != log.npos;
    }));
    return log;
  }
};

TEST_F(OwnBackendTest, TellsTheGamesTimeAndFindsItsDataAgain) {
  const std::string since = Time::UtcNow().ToText("yyyy-MM-dd HH:mm:ss");
  EXPECT_NE(AskTheTime().find("The server's time is " + since), std::string::npos);
  EXPECT_EQ(UnixTimeProvider::Instance()->UnixTime(), Time::UtcNow().UnixSeconds());
  EXPECT_TRUE(BackendHosts::Current()->AreOnThisMachine());
  End();
  EXPECT_EQ(OwnBackend::Address(), "");
  clock.Advance(24 * 3600);
  Start();
  EXPECT_NE(AskTheTime().find("keeps them since " + since), std::string::npos);
}

TEST_F(OwnBackendTest, LeavesTheWorkToAHostThatIsNamed) {
  BackendHosts::Current()->time = "https://time.test";
  OwnBackend::Start();
  EXPECT_EQ(OwnBackend::Address(), "");
  EXPECT_EQ(BackendHosts::Current()->Time(), "https://time.test");
  EXPECT_FALSE(BackendHosts::Current()->AreOnThisMachine());
}
