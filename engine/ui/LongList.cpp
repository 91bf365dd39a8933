/*
 * Shows a long list with a handful of row objects. Setting the count only sizes the content and
 * marks what is seen as stale; the rows themselves are placed and filled in Arrange, which the
 * layout calls along y in every frame. Rows that scroll out of view go from rows_ to spare_ and
 * are taken from there for the places that come into view.
 */
#include "engine/ui/LongList.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/ui/ScrollView.h"

namespace engine {

ScrollView& LongList::View() const {
  Ref<ScrollView> view = Get<ScrollView>();
  if (!view || !view->content || !row)
    throw StateError("the long list " + sceneObject().Path() +
                     " lacks its row, or a ScrollView with a content");
  return *view;
}

void LongList::Show(int count, Fill fill) {
  fill_ = std::move(fill);
  SetCount(count);
  View().SetScrolled({0, 0});
}

void LongList::SetCount(int count) {
  RectTransform& content = *View().content;
  // Measured once, on a row made for it, which then waits as the first spare. Until then Arrange
  // does nothing.
  if (rowHeight_ <= 0) {
    if (row->scene()) row->SetActive(false);
    spare_.push_back(MakeRow());
    rowHeight_ = Layout::WishOfRow(static_cast<RectTransform&>(spare_[0]->transform()), 1).preferred;
    if (rowHeight_ <= 0) throw StateError("the rows of " + sceneObject().Path() + " have no height");
  }
  count_ = std::max(count, 0);
  stale_ = true;
  // No gap follows the last row: 3 rows of 88 with a spacing of 12 and 24 before them make 24 +
  // 300 - 12 = 312.
  content.SetSize(1, before + after + (count_ > 0 ? float(count_) * Step() - spacing : 0));
}

void LongList::ScrollTo(int index) {
  ScrollView& view = View();
  float room = view.View().Size().y;
  float middle = before + float(index) * Step() + rowHeight_ / 2;
  float end = std::max(view.content->Size().y - room, 0.f);
  view.SetScrolled({view.Scrolled().x, std::clamp(middle - room / 2, 0.f, end)});
}

Ref<SceneObject> LongList::RowAt(int index) const {
  auto found = rows_.find(index);
  return found == rows_.end() ? nullptr : found->second;
}

Ref<SceneObject> LongList::MakeRow() {
  Ref<SceneObject> made = Instantiate(row, &*View().content);
  made->SetActive(true);
  return made;
}

void LongList::Arrange(int axis) {
  if (axis == 0 || rowHeight_ <= 0) return;
  ScrollView& view = View();
  float top = view.Scrolled().y - before;
  // With a step of 100, 250 units past the first row's top and a view of 600: first is 2, last is
  // 9, which itself isn't shown.
  int first = std::clamp(FloorToInt(top / Step()), 0, count_);
  int last = std::clamp(CeilToInt((top + view.View().Size().y) / Step()), first, count_);

  std::erase_if(rows_, [&](const auto& placed) {
    if (placed.first >= first && placed.first < last) return false;
    if (placed.second) spare_.push_back(placed.second);
    return true;
  });
  bool allAnew = std::exchange(stale_, false);  // filling may change the count again
  for (int i = first; i < last; ++i) {
    Ref<SceneObject>& placed = rows_[i];
    if (placed && !allAnew) continue;
    if (!placed) {
      std::erase_if(spare_, [](const Ref<SceneObject>& spare) { return !spare; });
      if (spare_.empty()) spare_.push_back(MakeRow());
      placed = spare_.back();
      spare_.pop_back();
      placed->SetActive(true);
      auto& place = static_cast<RectTransform&>(placed->transform());
      float from = before + float(i) * Step();
      place.SetAnchors({0, 1}, {1, 1});
      place.SetOffsets({0, -from - rowHeight_}, {0, -from});
    }
    try {
      fill_(*placed, i);
    } catch (...) {
      LogException(std::current_exception());
    }
    Layout::RebuildNow(placed->transform());
  }
  // Hidden only now, so that a row that changes its place in this pass isn't switched off and on
  // again.
  for (const Ref<SceneObject>& spare : spare_) {
    if (spare) spare->SetActive(false);
  }
}

REFLECT(LongList) {
  BASE(LayoutController);
  FIELD(row);
  FIELD(spacing);
  FIELD(before);
  FIELD(after);
}

}  // namespace engine
