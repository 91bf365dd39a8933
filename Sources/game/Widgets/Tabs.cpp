/*
 * Runs a row of tab buttons cloned from one template. A click carries the button's index through
 * the bound action to SelectTab, which unmarks the old button, marks the new one and then tells
 * the subclass. That index is the button's place in tabButtons_, so the order of that list must
 * not change.
 */
#include "Sources/game/Widgets/Tabs.h"

#include "Sources/game/Widgets/Buttons.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::UI {

REFLECT(GraphicColorSet) {
  FIELD(targetGraphic);
  FIELD(normalColor);
  FIELD(pressedColor);
}
REFLECT(TabButton) {
  BASE(Component);
  FIELD(label);
  FIELD(toggleOnSelection);
  FIELD(normalColorSets);
  FIELD(selectedColorSets);
}
REFLECT(TabWidgetBase) {
  BASE(Component);
  FIELD(m_TabButtonsParent);
  FIELD(tabButtonTemplate);
}

void TabButton::Init(const std::string& name, engine::Action<int> onClick, int tabIndex) {
  if (label) label->SetValue(name);
  onClick_ = std::move(onClick);
  tabIndex_ = tabIndex;
  ToggleSelectionState(false);
  // The template is switched off once a tab was made, so a later copy has to be switched on here.
  sceneObject().SetActive(true);
}
void TabButton::ToggleSelectionState(bool isSelected) {
  // Comes before the repaint, because ColorSets() chooses by isSelected_.
  isSelected_ = isSelected;
  if (toggleOnSelection) toggleOnSelection->SetActive(isSelected);
  ShowNormalColors();
}
void TabButton::ShowNormalColors() {
  for (const GraphicColorSet& set : ColorSets()) set.targetGraphic->color = set.normalColor;
}
void TabButton::OnPointerDown(const engine::PointerEvent&) {
  for (const GraphicColorSet& set : ColorSets()) set.targetGraphic->color = set.pressedColor;
}
void TabButton::OnPointerClick(const engine::PointerEvent&) {
  onClick_(tabIndex_);
  PlayClickSound();
}

engine::Ref<TabButton> TabWidgetBase::AddTabButton(const std::string& tabName) {
  engine::Ref<TabButton> button =
      engine::Instantiate(tabButtonTemplate, m_TabButtonsParent ? &*m_TabButtonsParent : &transform());
  button->Init(tabName, engine::Bind<&TabWidgetBase::SelectTab>(this), int(tabButtons_.size()));
  tabButtons_.push_back(button);
  tabButtonTemplate->sceneObject().SetActive(false);
  if (tabButtons_.size() == 1) {
    // Set directly, not through SelectTab: OnTabSelected would run before TabWidget has stored
    // this tab's data.
    currentlySelectedTabIndex_ = 0;
    button->ToggleSelectionState(true);
  }
  return button;
}
void TabWidgetBase::SelectTab(int index) {
  if (index < 0 || index >= int(tabButtons_.size()) || index == currentlySelectedTabIndex_) return;
  if (currentlySelectedTabIndex_ >= 0)
    tabButtons_[size_t(currentlySelectedTabIndex_)]->ToggleSelectionState(false);
  currentlySelectedTabIndex_ = index;
  tabButtons_[size_t(index)]->ToggleSelectionState(true);
  OnTabSelected(index);
}
void TabWidgetBase::OnDisable() {
  if (currentlySelectedTabIndex_ < 0) return;
  tabButtons_[size_t(currentlySelectedTabIndex_)]->ToggleSelectionState(false);
  // With -1, selecting the same tab after the widget is shown again counts as a change and is
  // announced.
  currentlySelectedTabIndex_ = -1;
}

}  // namespace Ortavia::UI
