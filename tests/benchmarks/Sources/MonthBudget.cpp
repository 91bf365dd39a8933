/*
 * Times the scrolling of the monthly event's main window. The back end is started, the player gets
 * 20 completed levels and the first configured event gets new dates; then the game runs until the
 * service has a current event, and the window is opened for it.
 */
#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupMain.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "tests/benchmarks/Budget.h"
#include "tests/benchmarks/Sources/DrawnGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using namespace Ortavia::Velodash::MonthlyEvent;

namespace {

const Benchmark month([] {
  DrawnGame game;
  Ortavia::OwnBackend::Start();
  The::PlayerProfile()->SetCompletedLevelsCount(20);
  MonthlyEventConfigData& config = *BankOf<MonthlyEventsBank>()->configs[0];
  // A range this wide keeps the event's dates from depending on the day that the clock shows.
  config.startDate = "2000-01-01 00:00";
  config.endDate = "2100-01-01 00:00";
  // The signal is given again before each step, until an event is there; without one this would
  // not end.
  while (!The::MonthlyEventService()->CurrentEvent()) {
    The::ApplicationEvents()->StartScreenShowing.Invoke();
    game.Step();
  }
  MonthlyEventPopupMain::Open(As<DefaultMonthlyEvent>(The::MonthlyEventService()->CurrentEvent()), "");
  game.ComeToRest();
  const auto window = As<MonthlyEventPopupMain>(The::UIController()->CurrentActiveScreenUI());
  float way = 0;
  CheckBudget("the way of the month, scrolling", 8, "ms", TimeOf([&] {
                // Climbs to 4,020, the first step that isn't below 4,000, and then starts again at
                // 0.
                way = way < 4000 ? way + 60 : 0;
                window->scrollRect->SetScrolled({0, way});
                game.Draw();
              }));
});

}  // namespace
