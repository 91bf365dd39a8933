/*
 * Shows a long list with few views. Init makes a container for each piece of data, and these hold
 * the places in the content. While enabled, each update compares them with the scroll view's own
 * rectangle: a container that comes into sight borrows a view from the cache and fills it, one
 * that leaves empties its view and gives it back.
 */
#include "Sources/game/UI/Utils/ScrollRectAdvanced.h"

#include "Sources/Common/HelpersAndExtensions/Extensions.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Layout.h"

using engine::Ref;

namespace Ortavia {

REFLECT(ScrollRectItemContentBase) { BASE(Component); }
REFLECT(ScrollRectItemContentContainer) { BASE(Component); }
REFLECT(ScrollRectAdvanced) {
  BASE(ScrollView);
  FIELD(itemContentContainerPrefab);
  FIELD(itemContentPrefab);
}

void ScrollRectItemContentContainer::Init(Ref<engine::Object> itemData, ScrollRectAdvanced& owner) {
  data = std::move(itemData);
  scrollRectAdvanced = &owner;
}
void ScrollRectItemContentContainer::UpdateVisibility(bool visible) {
  // Called on every update, so only a change may act; otherwise a visible container would borrow a
  // new view each time.
  if (std::exchange(isVisible, visible) == visible) return;
  // Not checked, as the calls come from the owner's own update.
  Ref<ScrollRectAdvanced> owner = scrollRectAdvanced.Lock();
  if (visible) {
    currentItemContent = owner->GetCachedItemContent(*this);
    currentItemContent->SetData(data);
  } else if (currentItemContent) {
    currentItemContent->UnsetData();
    // The container lets go of the view, which may serve another one next.
    owner->ReturnCachedItemContent(std::exchange(currentItemContent, nullptr));
  }
}

void ScrollRectAdvanced::Init(const std::vector<Ref<engine::Object>>& datas, engine::Transform& holder) {
  for (const Ref<engine::Object>& data : datas) {
    // These are added to the containers already there: 10 items and then 5 make 15, unless Clear
    // comes between.
    spawnedItemContentContainers.push_back(engine::Instantiate(itemContentContainerPrefab, &*content));
    spawnedItemContentContainers.back()->Init(data, *this);
  }
  cachedItemContentsHolder = &holder;
  inited = true;
}
void ScrollRectAdvanced::PreperaItemContents(int count) {
  // Filled ahead, the cache spares making views while the player scrolls. Before Init there is no
  // holder yet, and they are parked under the scroll view itself.
  for (int i = 0; i < count; ++i) ReturnCachedItemContent(engine::Instantiate(itemContentPrefab));
}
void ScrollRectAdvanced::Clear() {
  for (const auto& itemContent : itemContentsCache) engine::Destroy(&itemContent->sceneObject());
  itemContentsCache.clear();
  // Views on loan aren't in the cache; they hang below their containers and go with them.
  for (const auto& container : spawnedItemContentContainers) engine::Destroy(&container->sceneObject());
  spawnedItemContentContainers.clear();
  if (content) engine::Layout::RebuildNow(*content);
  inited = false;
}
engine::RectTransform& ScrollRectAdvanced::GetContentContainerRectTransformByIndex(int index) const {
  // An index out of range throws std::out_of_range, a negative one too, since it turns into a huge
  // size_t.
  return spawnedItemContentContainers.at(size_t(index))->RectTransform();
}

Ref<ScrollRectItemContentBase> ScrollRectAdvanced::GetCachedItemContent(
    const ScrollRectItemContentContainer& container) {
  Ref<ScrollRectItemContentBase> itemContent;
  if (itemContentsCache.empty()) {
    itemContent = engine::Instantiate(itemContentPrefab, &container.transform());
  } else {
    // Taken from the front and returned at the back, so the view that has rested longest is used
    // first.
    itemContent = itemContentsCache.front();
    itemContentsCache.pop_front();
    itemContent->transform().SetParent(&container.transform(), false);
  }
  // A view may come from another parent, so its place and scale are set anew.
  itemContent->transform().SetLocalPosition(engine::Vec3(0));
  itemContent->transform().SetLocalScale(engine::Vec3(1));
  return itemContent;
}
void ScrollRectAdvanced::ReturnCachedItemContent(const Ref<ScrollRectItemContentBase>& itemContent) {
  itemContent->transform().SetParent(cachedItemContentsHolder ? &*cachedItemContentsHolder : &transform(),
                                     false);
  itemContentsCache.push_back(itemContent);
}

void ScrollRectAdvanced::UpdateObject(float) {
  if (!inited) return;
  // First those that are left, so that their views serve those that come.
  for (bool visible : {false, true}) {
    for (const Ref<ScrollRectItemContentContainer>& container : spawnedItemContentContainers) {
      bool isSeen = RectTransformExtensions::Overlaps(container->RectTransform(), rect());
      if (isSeen == visible) container->UpdateVisibility(visible);
    }
  }
}

void ScrollRectAdvanced::OnEnable() { AddToUpdate(EUpdateLayer::Physics, this); }
void ScrollRectAdvanced::OnDisable() { RemoveFromUpdate(EUpdateLayer::Physics, this); }

}  // namespace Ortavia
