#include "Sources/game/Screens/GarageScreen/VariantBV/RecycableCells.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Layout.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RecycableCells) {
  BASE(Component);
  FIELD(bounds);
  FIELD(cell);
  FIELD(cellsContainer);
  FIELD(elementMargin);
}

void RecycableCells::OnEnable() {
  isArranged_ = false;  // nobody arranges what is switched off
  JoinLayer(EUpdateLayer::LateUpdate);
  // A list that glides on moves after the layers had their turn, and would be one frame ahead of its views.
  if (Ref<ScrollView> view = cellsContainer->GetInParents<ScrollView>(true))
    scrolled_ = view->ValueChanged.Subscribe(Action<Vec2>(Bind<&RecycableCells::OnScrolled>(this)));
}
void RecycableCells::OnDisable() {
  LayerComponent::OnDisable();
  scrolled_ = {};
}

void RecycableCells::SetElements(Elements elements) {
  Clear();
  SyncCells(int(elements.size()));
  _elements = std::move(elements);
  isArranged_ = false;
  StartRecycable();
}

void RecycableCells::SyncCells(int count) {
  for (; int(_cells.size()) > count; _cells.pop_back()) engine::Destroy(&_cells.back()->sceneObject());
  while (int(_cells.size()) < count) {
    Ref<SceneObject> made = Instantiate(cell, &*cellsContainer);
    made->SetActive(true);
    _cells.push_back(As<RectTransform>(Ref<Transform>(&made->transform())));
  }
}

Ref<RectTransform> RecycableCells::GetCell(int index) const {
  return index >= 0 && index < int(_cells.size()) ? _cells[size_t(index)] : nullptr;
}

void RecycableCells::Clear() {
  StopRecycable();
  Show({});
  _elements.clear();
}

/// From top to bottom no cell has to be asked but those around both edges.
RecycableCells::Range RecycableCells::InSight() const {
  const Rect seen = bounds->WorldRect();
  auto isAbove = [&](const Ref<RectTransform>& place) { return place->WorldRect().y >= seen.Max().y; };
  auto isNotBelow = [&](const Ref<RectTransform>& place) { return place->WorldRect().Max().y > seen.y; };
  const auto first = std::ranges::partition_point(_cells, isAbove);
  const auto end = std::partition_point(first, _cells.end(), isNotBelow);
  if (first == end) return {};
  const int lower = int(first - _cells.begin()) - 1, upper = int(end - _cells.begin()) - 1;
  return {std::max(lower - elementMargin, 0), std::min(upper + elementMargin, int(_elements.size()) - 1)};
}

void RecycableCells::FillThoseInSight() {
  if (!_isRunning || _elements.empty()) return;
  if (!std::exchange(isArranged_, true)) Layout::RebuildNow(*cellsContainer);
  Show(InSight());
}

/// First those go that are left, so that their views serve those that come.
void RecycableCells::Show(Range range) {
  const Range before = std::exchange(shown_, range);
  auto each = [this](Range some, Range others, auto act) {
    for (int i = some.first; i <= some.last; ++i) {
      if (others.Has(i)) continue;
      try {
        act(*_elements[size_t(i)], *_cells[size_t(i)]);
      } catch (...) {
        LogException(std::current_exception());
      }
    }
  };
  each(before, range, [](IWindowElement& element, Transform&) { element.Destroy(); });
  each(range, before, [](IWindowElement& element, Transform& place) { element.Create(place); });
}

}  // namespace Ortavia::Velodash
