// Sells cars along a tree.
#pragma once

#include "Sources/game/Screens/GarageScreen/SellingGarageScreenUI.h"

namespace Ortavia::Velodash {

// Replaces three hooks of the selling garage screen: how its pages are rebuilt, what follows a
// selection, and whether an ad is offered.
class GarageScreenUI_C : public SellingGarageScreenUI {
 protected:
  engine::Task<> RebuildPages(engine::CancelToken token) override;
  void OnItemSelected(EUnlockableItemType type, int id) override;
  bool IsAdOffered() const override;
  REFLECTED(GarageScreenUI_C);
};

}  // namespace Ortavia::Velodash
