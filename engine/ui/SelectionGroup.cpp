/*
 * Marks one item as selected and makes the page of the same index the only active one;
 * SetSelectionIndex also tells of the change.
 */
#include "engine/ui/SelectionGroup.h"

#include "engine/scene/SceneObject.h"

namespace engine {

void SelectionGroup::SetSelectionIndex(int index) {
  if (index == selectionIndex) return;
  SetSelectionForced(index);
  OnSelectionChange(index);
}

void SelectionGroup::SetSelectionForced(int index) {
  selectionIndex = index;
  // An index that fits nothing, such as -1, leaves none selected and no page active.
  for (int i = 0; i < Count(); ++i) ShowSelected(i, i == index);
  for (int i = 0; i < std::ssize(pages); ++i) pages[size_t(i)]->SetActive(i == index);
}

REFLECT(SelectionGroup) {
  BASE(UiComponent);
  FIELD(pages);
  FIELD(selectionIndex);
}

}  // namespace engine
