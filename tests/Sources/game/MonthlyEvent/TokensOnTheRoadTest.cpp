// A season's tokens in a real race.
#include <gtest/gtest.h>

#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Collectables/Core/FreePlaces.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/MonthlyEvent/MonthlyEventCollectable.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/RunFrames.h"

using namespace engine;
using namespace Ortavia::Velodash;
using Ortavia::Velodash::MonthlyEvent::DefaultMonthlyEvent;
using Ortavia::Velodash::MonthlyEvent::MonthlyEventCollectable;
using Ortavia::Velodash::MonthlyEvent::MonthlyEventsBank;

namespace {

/// The first season of the bank, from the first race on.
struct SeasonGame : RaceGame {
  // The options go through WithSeason before RaceGame gets them, because the season's bank has to
  // be changed before the first frame. The constructor then runs frames until the service has a
  // current event, so a test can use Season() at once.
  explicit SeasonGame(Options options) : RaceGame(WithSeason(std::move(options))) {
    Ortavia::OwnBackend::Start();
    EXPECT_TRUE(RunFramesUntil([] {  // while the clock stands still, the server tells the time
      Ortavia::UnixTimeProvider::Instance()->GetUnixTimeFromServer({});
      return The::MonthlyEventService()->CurrentEvent() != nullptr;
    }));
  }
  static Options WithSeason(Options options) {
    // Takes the place of a hook the caller may have set; the other options pass through unchanged.
    options.beforeTheFirstFrame = [] {
      static Static<Ref<MonthlyEventsBank>> bank;  // held until the game finds it so
      *bank = Assets::Get<MonthlyEventsBank>("DataBanks/MonthlyEventsBank");
      (*bank)->data.requiredLevel = 0;
      (*bank)->configs[0]->startDate = "2000-01-01 00:00";
    };
    return options;
  }
  static std::vector<Ref<MonthlyEventCollectable>> Tokens() {
    return Scene::FindAll<MonthlyEventCollectable>();
  }
  static Ref<DefaultMonthlyEvent> Season() {
    return As<DefaultMonthlyEvent>(The::MonthlyEventService()->CurrentEvent());
  }
};

}  // namespace

TEST(TokensOnTheRoadTest, TheyLieOverTheWholeWay) {
  struct Case {
    size_t free, wanted;
    std::vector<size_t> places;
  };
  // With several wanted, the first and last free places are taken and the middle rounds down: of
  // 10 free, 9 / 2 gives 4, and of 8 free, 7 / 2 gives 3. A single one goes to free / 2, so 4 free
  // gives 2. Where more are wanted than are free, each free place is taken once, and none free
  // gives an empty list.
  for (const Case& c : std::vector<Case>{{10, 3, {0, 4, 9}},
                                         {8, 3, {0, 3, 7}},
                                         {5, 3, {0, 2, 4}},
                                         {5, 1, {2}},
                                         {4, 1, {2}},
                                         {2, 3, {0, 1}},
                                         {1, 3, {0}},
                                         {0, 3, {}}}) {
    EXPECT_EQ(FreePlaces::SelectEvenly(c.free, c.wanted), c.places) << c.free << " " << c.wanted;
  }
}

TEST(TokensOnTheRoadTest, OnlyThePlayerPicksThemUp) {
  SeasonGame game({.obstacles = false, .picture = true});
  game.StartRace();
  game.Frames(5);
  ASSERT_EQ(game.Tokens().size(), 3u);
  const auto bot = Scene::FindFirst<AICarActor>();
  const Ref<MonthlyEventCollectable> token = game.Tokens()[0];
  const auto looks = [&] { return token->transform().FindBelow("Looks")->sceneObject().ActiveInTree(); };
  // The token is put on the car, so the test needs no luck with the route. The frames that follow
  // give the contact time to be noticed.
  token->transform().SetPosition(bot->transform().Position());
  game.Seconds(0.3);
  EXPECT_TRUE(looks());
  EXPECT_EQ(game.Season()->AcquiredTokens(), 0);
  // The same token again: the bot's touch must have left it both visible and able to be picked up.
  token->transform().SetPosition(game.Car().transform().Position());
  game.Seconds(0.3);
  EXPECT_FALSE(looks());
  EXPECT_EQ(game.Season()->AcquiredTokens(), 1);
  EXPECT_EQ(game.Words("SeasonTokens/Tokens/Amount"), "1");
  game.Seconds(1);
  game.Picture("SeasonTokens");
  game.Season()->ActivateDoubleTokens15("");
  game.Tokens()[1]->transform().SetPosition(game.Car().transform().Position());
  game.Seconds(0.5);
  // The first token counted 1 and this one counts twice, 1 + 2 = 3.
  EXPECT_EQ(game.Words("SeasonTokens/Tokens/Amount"), "3");
  game.Picture("SeasonTokensDouble");
  Input::Release();
}
