/*
 * Times the garage screen while a list of 1,000 locked elements scrolls under it. The screen is
 * opened and left to settle, its first page is given the elements, and one picture is drawn before
 * the timing starts, so that the first showing isn't part of the result.
 */
#include "Sources/game/Screens/GarageScreen/VariantBV/GarageScreenUI_BV.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "tests/benchmarks/Budget.h"
#include "tests/benchmarks/Sources/DrawnGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

const Benchmark scrolling([] {
  DrawnGame game;
  The::UIController()->ChangeScreenUIToGarage(nullptr);
  game.ComeToRest();
  auto garage = As<GarageScreenUI_BV>(The::UIController()->CurrentActiveScreenUI());
  GaragePageBV& page = static_cast<GaragePageBV&>(*garage->pages[0]);
  GarageLockedLookBV look{CarLook(2)};
  look.iconLayout = page.LockedIconLayout();
  RecycableCells::Elements items;
  for (int i = 0; i < 1000; ++i)
    items.push_back(
        New<GarageElementUnlockByPurchaseBV>(page.poolManager->PoolUnlockByPurchase, &page, look));
  page.recycableCells->SetElements(items);
  game.Draw();
  float way = 0;
  CheckBudget("the garage with 1,000 items for sale, scrolling", 8, "ms", TimeOf([&] {
                // Goes up by 60 a picture to 90,000, then jumps back to 0, so the timing can run
                // for any number of rounds.
                way = way < 90'000 ? way + 60 : 0;  // a row in five frames
                page.scroll->SetScrolled({0, way});
                game.Draw();
              }));
});

}  // namespace
