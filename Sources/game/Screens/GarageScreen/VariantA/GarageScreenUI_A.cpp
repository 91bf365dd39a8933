/*
 * Rebuilds the pages in one go, then turns their scene objects on one per frame, so that the cost
 * of activating them is spread out.
 */
#include "Sources/game/Screens/GarageScreen/VariantA/GarageScreenUI_A.h"

#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(GarageScreenUI_A) { BASE(GarageScreenUI); }

Task<> GarageScreenUI_A::RebuildPages(CancelToken token) {
  for (const Ref<GaragePage>& page : pages) page->RebuildAll();
  for (const Ref<GaragePage>& page : pages) {
    page->sceneObject().SetActive(true);
    co_await NextFrame(Point::Update, token);
  }
}

}  // namespace Ortavia::Velodash
