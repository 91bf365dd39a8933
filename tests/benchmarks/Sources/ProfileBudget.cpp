#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/LiveOpsEventSnapshot.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/benchmarks/Budget.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

struct Running {
  Running() { Application::Start({.window = false, .picture = false, .dataFolder = folder.path}); }
  ~Running() { Application::End(); }
  TemporaryFolder folder;
};

const Benchmark configs([] {
  CheckBudget("all configs and banks, loaded", 30, "ms", BestOf(10, [] {
                Running running;
                auto logger = RiruzuraVozav::Base::MakeAreaLogger("[Bench]", "", "");
                Ref<ParametersConfigsHolder> parameters = New<ParametersConfigsHolder>(logger);
                Ref<DataBanksHolder> banks = New<DataBanksHolder>(logger);
                return SecondsOf([&] {
                  banks->PreloadAsync().Forget();
                  parameters->PreloadAsync().Forget();
                  while (!parameters->HasCompletedPreload() || !banks->HasCompletedPreload())
                    FrameLoop::RunFrame();
                });
              }));
});

/// With every car and item, its upgrades, and a live event for each day.
const Benchmark save([] {
  Running running;
  Ref<PlayerProfile> profile = New<PlayerProfile>();
  for (int id = 0; id < 60; ++id) {
    for (UnlockedItemData* items :
         {&profile->CarDatas(), &profile->CarSkinDatas(), &profile->CarTireDatas()}) {
      items->UnlockAndReceive(id);
      items->View(id);
    }
    profile->CarUpgradeData().GetCarUpgradeState(id).AppliedCarDetails().AddDetails(id, 3);
    profile->ReceivedCarDetailsData().AddDetails(id, 2);
  }
  for (int day = 0; day < 365; ++day) {
    Ref<LiveOpsEventSnapshot> event = New<LiveOpsEventSnapshot>();
    event->Id = event->EventId = "car_bonus";
    event->_startTime = event->_endTime = "03/06/2026 13:05:09";
    profile->LiveOpsEventsSnapshots().push_back(event);
  }
  CheckBudget("a profile after a year, written", 0.7, "ms", TimeOf([&] { profile->Save(); }));
});

}  // namespace
