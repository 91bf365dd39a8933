/*
 * Makes tab buttons from a template and keeps their looks in step with the selection. A new button
 * is copied, given its name, callback and index by Show, then added by Append, in that order,
 * since its index is the count before it is added. A click passes that index to the callback, and
 * the selection comes back to the button as ToggleSelectionState.
 */
#include "Sources/game/UI/Utils/Tabs.h"

#include "Sources/game/UI/Utils/Buttons.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::UI {

REFLECT(GraphicColorSet) {
  FIELD(targetGraphic);
  FIELD(normalColor);
  FIELD(pressedColor);
}
REFLECT(TabButtonBase) {
  BASE(Component);
  FIELD(label);
  FIELD(icon);
  FIELD(toggleOnSelection);
  FIELD(normalColorSets);
  FIELD(selectedColorSets);
}
REFLECT(TabWidgetBase) {
  BASE(SelectionGroup);
  FIELD(m_TabButtonsParent);
  FIELD(tabButtonTemplate);
}

void TabButtonBase::Show(const std::string& name, engine::Action<int> onClick, int tabIndex) {
  if (label) label->SetValue(name);
  onClick_ = std::move(onClick);
  tabIndex_ = tabIndex;
  ToggleSelectionState(false);
  // Append switches the template off, so later copies of it start out inactive.
  sceneObject().SetActive(true);
}
void TabButtonBase::ToggleSelectionState(bool isSelected) {
  // Set first, as ShowNormalColors picks the colour sets by it.
  isSelected_ = isSelected;
  if (toggleOnSelection) toggleOnSelection->SetActive(isSelected);
  ShowNormalColors();
}
void TabButtonBase::ShowNormalColors() {
  for (const GraphicColorSet& set : ColorSets()) set.targetGraphic->color = set.normalColor;
}
void TabButtonBase::OnPointerDown(const engine::PointerEvent&) {
  for (const GraphicColorSet& set : ColorSets()) set.targetGraphic->color = set.pressedColor;
}
void TabButtonBase::OnPointerClick(const engine::PointerEvent&) {
  engine::Ref<AnimatedButton> button = Get<AnimatedButton>();
  if (button && !button->Interactable()) return;
  onClick_(tabIndex_);
  if (!button) PlayClickSound();
}

engine::Ref<TabButtonBase> TabWidgetBase::MakeTabButton() {
  return engine::Instantiate(tabButtonTemplate, m_TabButtonsParent ? &*m_TabButtonsParent : &transform());
}
void TabWidgetBase::Append(const engine::Ref<TabButtonBase>& button) {
  tabButtons_.push_back(button);
  tabButtonTemplate->sceneObject().SetActive(false);
  if (Count() == 1) SetSelectionForced(0);
}
void TabWidgetBase::SelectTab(int index) {
  // An index out of range leaves the selection as it is.
  if (index >= 0 && index < Count()) SetSelectionIndex(index);
}

}  // namespace Ortavia::UI
