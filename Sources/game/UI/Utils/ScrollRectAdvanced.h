// A long list that makes views only for what is seen of it.
#pragma once

#include <deque>

#include "Sources/Common/Update/IUpdatable.h"
#include "engine/ui/ScrollView.h"

namespace Ortavia {

/// A view of one item. A list derives its own, and knows what its items are.
class ScrollRectItemContentBase : public engine::Component {
 public:
  // The item comes as a plain Object, so a derived view has to cast it to the type it was written
  // for.
  virtual void SetData(const engine::Ref<engine::Object>& data) = 0;
  virtual void UnsetData() = 0;
  REFLECTED(ScrollRectItemContentBase);
};

class ScrollRectAdvanced;

/// The place of one item.
class ScrollRectItemContentContainer : public engine::Component {
 public:
  void Init(engine::Ref<engine::Object> data, ScrollRectAdvanced& scrollRectAdvanced);
  void UpdateVisibility(bool isVisible);
  // The cast is unchecked: the container has to stand on an object whose transform is a
  // RectTransform.
  engine::RectTransform& RectTransform() const { return static_cast<engine::RectTransform&>(transform()); }
  const engine::Ref<ScrollRectItemContentBase>& CurrentItemContent() const { return currentItemContent; }

 private:
  engine::Ref<engine::Object> data;
  bool isVisible = false;
  // The list holds its containers by Ref, so the way back is Weak; otherwise the two would keep
  // each other alive.
  engine::Weak<ScrollRectAdvanced> scrollRectAdvanced;
  engine::Ref<ScrollRectItemContentBase> currentItemContent;
  REFLECTED(ScrollRectItemContentContainer);
};

class ScrollRectAdvanced : public engine::ScrollView, public ::IUpdatable {
 public:
  engine::Ref<ScrollRectItemContentContainer> itemContentContainerPrefab;
  engine::Ref<ScrollRectItemContentBase> itemContentPrefab;

  using Containers = std::vector<engine::Ref<ScrollRectItemContentContainer>>;
  /// Views that nobody needs wait below the holder.
  void Init(const std::vector<engine::Ref<engine::Object>>& datas,
            engine::Transform& cachedItemContentsHolder);
  void PreperaItemContents(int count);
  void Clear();
  engine::RectTransform& GetContentContainerRectTransformByIndex(int index) const;
  // Counts the containers, whether or not a view is in them; 0 before any is spawned.
  int ContentContainersCount() const { return int(spawnedItemContentContainers.size()); }
  // Hands out the list's own vector, not a copy, so iterators taken from it do not outlast a
  // change to the containers.
  const Containers& SpawnedItemContentContainersReadOnly() const { return spawnedItemContentContainers; }

  engine::Ref<ScrollRectItemContentBase> GetCachedItemContent(
      const ScrollRectItemContentContainer& container);
  void ReturnCachedItemContent(const engine::Ref<ScrollRectItemContentBase>& itemContent);

  // Refuses every time, so the list is never dropped from updating by way of this question.
  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float deltaTime) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  // An object can be destroyed before Init was called, so Clear has to manage with no containers
  // and no holder.
  void OnDestroy() override { Clear(); }

 private:
  std::deque<engine::Ref<ScrollRectItemContentBase>> itemContentsCache;
  Containers spawnedItemContentContainers;
  engine::Ref<engine::Transform> cachedItemContentsHolder;
  bool inited = false;
  REFLECTED(ScrollRectAdvanced);
};

}  // namespace Ortavia
