// Of several things side by side one is selected: tabs, plates, cars.
#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

/// Knows which one it is, shows its page, and tells when another is selected. A kind of group says what
/// stands in it, and how that shows it.
class SelectionGroup : public UiComponent {
 public:
  Event<int> SelectionChange;
  std::vector<Ref<SceneObject>> pages;  // of them the selected one's is active; may be empty

  int SelectionIndex() const { return selectionIndex; }
  /// Tells it, unless that one is selected already.
  void SetSelectionIndex(int index);
  /// Tells nobody.
  void SetSelectionForced(int index);

 protected:
  virtual int Count() const = 0;
  virtual void ShowSelected(int index, bool selected) = 0;
  virtual void OnSelectionChange(int index) { SelectionChange(index); }
  void OnEnable() override { SetSelectionForced(selectionIndex); }

 private:
  int selectionIndex = 0;
  REFLECTED(SelectionGroup);
};

}  // namespace engine
