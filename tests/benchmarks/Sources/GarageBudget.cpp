#include <epoxy/gl.h>

#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/GarageScreen/VariantBV/GarageScreenUI_BV.h"
#include "engine/core/DateTime.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/render/Screenshot.h"
#include "tests/benchmarks/Budget.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

/// A picture a frame, as fast as they come.
class GarageShop {
 public:
  GarageShop() {
    Time::SetClock(&clock_);
    Application::Start({.window = false, .dataFolder = folder_.path, .firstScene = "Startup"});
    while (!LevelSetupUtility::IsLevelReady()) Draw();
    The::UIController()->ChangeScreenUIToGarage(nullptr);
    for (int i = 0; i < 200; ++i) Draw();
    page = As<GaragePageBV>(As<GarageScreenUI_BV>(The::UIController()->CurrentActiveScreenUI())->pages[0]);
  }
  ~GarageShop() {
    page = nullptr;
    Application::End();
    Time::SetClock(nullptr);
  }
  void Draw() {
    clock_.Advance(0.02);
    FrameLoop::RunFrame();
    DrawPicture();
    glFinish();
  }
  Ref<GaragePageBV> page;

 private:
  TemporaryFolder folder_;
  ManualClock clock_{DateTime(638'000'000'000'000'000, TimeKind::Utc)};
};

Budget scrolling("the garage with 1,000 items for sale, scrolling", 12, "ms", [](benchmark::State& state) {
  GarageShop garage;
  GaragePageBV& page = *garage.page;
  GarageLockedLookBV look{CarLook(2)};
  look.iconLayout = page.LockedIconLayout();
  RecycableCells::Elements items;
  for (int i = 0; i < 1000; ++i)
    items.push_back(
        New<GarageElementUnlockByPurchaseBV>(page.poolManager->PoolUnlockByPurchase, &page, look));
  page.recycableCells->SetElements(items);
  garage.Draw();
  float way = 0;
  for (auto _ : state) {
    way = way < 90'000 ? way + 60 : 0;  // a row in five frames
    page.scroll->SetScrolled({0, way});
    garage.Draw();
  }
});

}  // namespace
