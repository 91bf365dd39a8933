// A list of any length: only the rows that are seen exist.
#pragma once

#include <map>

#include "engine/ui/Layout.h"

namespace engine {

class ScrollView;

/// Stands beside a ScrollView, and makes, places and fills the rows of its content:
///   list->Show(int(drivers.size()), Bind<&Standings::FillRow>(this));
class LongList : public LayoutController {
 public:
  /// Makes a row show what stands at this place, counted from 0. Rows are used again, so it sets all that may
  /// differ.
  using Fill = Action<SceneObject&, int>;

  Ref<SceneObject> row;  // a template, or an object of the window, which is then hidden; all rows are as high
  float spacing = 12;
  float before = 24, after = 0;  // space above the first row and below the last

  /// From the first row on.
  void Show(int count, Fill fill);
  int Count() const { return count_; }
  /// More or fewer rows; the list stays where it is, also under a finger.
  void SetCount(int count);
  /// Fills what is seen anew.
  void Refresh() { SetCount(count_); }
  /// Brings a row to the middle, as far as the ends allow.
  void ScrollTo(int index);
  /// Unset while it isn't seen.
  Ref<SceneObject> RowAt(int index) const;

  void Arrange(int axis) override;

 private:
  ScrollView& View() const;
  float Step() const { return rowHeight_ + spacing; }
  Ref<SceneObject> MakeRow();

  Fill fill_;
  int count_ = 0;
  float rowHeight_ = 0;
  bool stale_ = false;
  std::map<int, Ref<SceneObject>> rows_;  // by their places
  std::vector<Ref<SceneObject>> spare_;
  REFLECTED(LongList);
};

}  // namespace engine
