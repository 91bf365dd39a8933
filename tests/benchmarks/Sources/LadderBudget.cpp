/*
 * Measures the leaderboard screen with a made-up ladder of 200 drivers, in three stages that build
 * on each other: the first picture after the data is there, the slowest picture of a first pass
 * down the list, and the usual picture while scrolling. The order matters, as the first two can
 * only be measured while the list hasn't been scrolled yet.
 */
#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardScreen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/ui/LongList.h"
#include "engine/ui/ScrollView.h"
#include "tests/benchmarks/Budget.h"
#include "tests/benchmarks/Sources/DrawnGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

LadderModel LadderOf200() {
  LadderModel ladder;
  const auto bank = The::PlayerAccountBank();
  const auto& avatars = bank->avatars->ItemsT();
  const auto& frames = bank->frames->ItemsT();
  // Driver 1 is named 7919 % 1000 = 919 and driver 2 is 838, so neighbours differ. Records fall by
  // 17 a place, from 9000 to 5617. Avatars and frames start again from the first when the banks
  // run out, which needs both banks to hold something.
  for (size_t i = 0; i < 200; ++i) {
    ladder.Profiles.push_back({.Id = std::to_string(i),
                               .Name = "Driver " + std::to_string(i * 7919 % 1000),
                               .Avatar = std::to_string(avatars[i % avatars.size()]->ID()),
                               .Frame = std::to_string(frames[i % frames.size()]->ID()),
                               .Record = 9000 - int(i) * 17});
  }
  return ladder;
}

const Benchmark ladder([] {
  DrawnGame game;
  The::LeaderboardsParameters()->data.MinLevelToEnable = 0;
  The::UIController()->ChangeScreenUITo<UILeaderboardScreen>();
  game.ComeToRest();
  const auto screen = The::UIController()->GetLoadedScreen<UILeaderboardScreen>();
  const auto parameters = New<UILeaderboardScreen::Parameters>();
  parameters->PrefetchedLadder = LadderOf200();
  // Timed once, without repeats, since a second Show would no longer be the first.
  CheckBudget("a ladder of 200 drivers, from its answer to the first picture", 300, "ms", SecondsOf([&] {
                screen->Show(parameters);
                game.Draw();
              }));
  game.ComeToRest();
  ScrollView& view = *screen->entries->Get<ScrollView>();
  double slowest = 0;
  // 184 pictures, from 0 to 10,980; the longest of them is kept, in seconds, as CheckBudget
  // expects for "ms".
  for (float way = 0; way < 11'000; way += 60) {
    slowest = std::max(slowest, SecondsOf([&] {
                         view.SetScrolled({0, way});
                         game.Draw();
                       }));
  }
  CheckBudget("its slowest picture, scrolled through for the first time", 16.6, "ms", slowest);
  float way = 0;
  CheckBudget("its pictures while it scrolls", 10, "ms", TimeOf([&] {
                way = way < 11'000 ? way + 60 : 0;  // half a row a picture
                view.SetScrolled({0, way});
                game.Draw();
              }));
});

}  // namespace
