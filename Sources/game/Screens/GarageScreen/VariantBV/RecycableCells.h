// A long list whose places all exist, but only those in sight are filled.
#pragma once

#include "Sources/Common/Update/LayerComponent.h"
#include "engine/ui/ScrollView.h"

namespace Ortavia::Velodash {

/// An entry of the list. It shows itself when it is told where.
class IWindowElement {
 public:
  virtual void Create(engine::Transform& parent) = 0;
  virtual void Destroy() = 0;

 protected:
  ~IWindowElement() = default;
};

/// For entries that look different, or that code scrolls to: each has an empty cell, which any layout may
/// arrange from top to bottom. Where all rows are alike, engine::LongList does it without cells.
class RecycableCells : public LayerComponent {
 public:
  using Elements = std::vector<engine::Ref<IWindowElement>>;

  engine::Ref<engine::RectTransform> bounds;          // what is in sight
  engine::Ref<engine::SceneObject> cell;              // a template without a look
  engine::Ref<engine::RectTransform> cellsContainer;  // arranges them
  int elementMargin = 1;                              // filled beyond those that are seen

  void SetElements(Elements elements);
  /// Makes it so many cells, ahead of their elements.
  void SyncCells(int count);
  void Prewarm(int count) { SyncCells(count); }
  /// Unset when there is none.
  engine::Ref<engine::RectTransform> GetCell(int index) const;
  void Clear();
  void StartRecycable() { _isRunning = true; }
  void StopRecycable() { _isRunning = false; }

  void UpdateObject(float) override { FillThoseInSight(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override { Clear(); }

 private:
  struct Range {
    int first = 0, last = -1;
    bool Has(int index) const { return index >= first && index <= last; }
  };
  Range InSight() const;
  void FillThoseInSight();
  void Show(Range range);
  void OnScrolled(engine::Vec2) { FillThoseInSight(); }

  Elements _elements;
  std::vector<engine::Ref<engine::RectTransform>> _cells;  // one for each element
  Range shown_;
  bool _isRunning = false;
  bool isArranged_ = false;  // the places of the cells hold
  engine::Subscription scrolled_;
  REFLECTED(RecycableCells);
};

}  // namespace Ortavia::Velodash
