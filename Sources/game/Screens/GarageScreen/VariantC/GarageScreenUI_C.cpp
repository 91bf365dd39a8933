/*
 * Runs the screen of the car tree garage: it rebuilds and shows all pages, keeps the pitstop
 * button to cars the player has, and asks the current page about ads.
 */
#include "Sources/game/Screens/GarageScreen/VariantC/GarageScreenUI_C.h"

#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Screens/GarageScreen/VariantC/GaragePagesC.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(GarageScreenUI_C) { BASE(SellingGarageScreenUI); }

Task<> GarageScreenUI_C::RebuildPages(CancelToken token) {
  for (const Ref<GaragePage>& page : pages) {
    page->RebuildAll();
    page->sceneObject().SetActive(true);
  }
  co_await NextFrame(Point::Update, token);
}

void GarageScreenUI_C::OnItemSelected(EUnlockableItemType type, int id) {
  // Other types leave the button as the last selected car set it.
  if (type == EUnlockableItemType::Car)
    pitstopButton->sceneObject().SetActive(UnlockCommonHelper::IsReceived(type, id));
  SellingGarageScreenUI::OnItemSelected(type, id);
}

// The cast is unchecked, so each page here has to be a GaragePageC.
bool GarageScreenUI_C::IsAdOffered() const { return static_cast<GaragePageC&>(CurrentPage()).IsAdOffered(); }

}  // namespace Ortavia::Velodash
