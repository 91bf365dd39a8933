/*
 * Times a drawn frame of the battle pass screen while its list scrolls. The game first has to make
 * the pass available: the backend is started and progress is set, then the start screen's event is
 * repeated, a step after each, until the manager agrees. Only when the opened screen has come to
 * rest does the measuring begin.
 */
#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/game/BattlePass/UI/BattlePassPrizeList.h"
#include "Sources/game/BattlePass/UI/BattlePassScreenUI.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/UI/Utils/ScrollRectAdvanced.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "tests/benchmarks/Budget.h"
#include "tests/benchmarks/Sources/DrawnGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

const Benchmark season([] {
  DrawnGame game;
  Ortavia::OwnBackend::Start();
  The::PlayerProfile()->SetCompletedLevelsCount(20);
  while (!The::BattlePassManager()->IsBattlePassUIAvailable()) {
    The::ApplicationEvents()->StartScreenShowing.Invoke();
    game.Step();
  }
  The::UIController()->ChangeScreenUITo<BattlePassScreenUI>();
  game.ComeToRest();
  const auto screen = As<BattlePassScreenUI>(The::UIController()->CurrentActiveScreenUI());
  ScrollView& stages = *screen->list->scrollRectAdvanced;
  float way = 0;
  CheckBudget("the season's screen, scrolling", 8, "ms", TimeOf([&] {
                // Runs 60, 120 and so on to 5040, then jumps back to 0, so each picture shows the
                // list at another place than the one before.
                way = way < 5000 ? way + 60 : 0;  // a row in four frames
                stages.SetScrolled({0, way});
                game.Draw();
              }));
});

}  // namespace
