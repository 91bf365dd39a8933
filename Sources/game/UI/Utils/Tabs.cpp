#include "Sources/game/UI/Utils/Tabs.h"

#include "Sources/game/UI/Utils/Buttons.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::UI {

REFLECT(GraphicColorSet) {
  FIELD(targetGraphic);
  FIELD(normalColor);
  FIELD(pressedColor);
}
REFLECT(Tab) {
  BASE(Component);
  FIELD(label);
  FIELD(icon);
  FIELD(toggleOnSelection);
  FIELD(normalColorSets);
  FIELD(selectedColorSets);
}
REFLECT(Tabs) {
  BASE(SelectionGroup);
  FIELD(m_TabButtonsParent);
  FIELD(tabButtonTemplate);
}

void Tab::Show(const std::string& name, engine::Action<int> onClick, int tabIndex) {
  if (label) label->SetValue(name);
  onClick_ = std::move(onClick);
  tabIndex_ = tabIndex;
  ToggleSelectionState(false);
  sceneObject().SetActive(true);
}
void Tab::ToggleSelectionState(bool isSelected) {
  isSelected_ = isSelected;
  if (toggleOnSelection) toggleOnSelection->SetActive(isSelected);
  ShowNormalColors();
}
void Tab::ShowNormalColors() {
  for (const GraphicColorSet& set : ColorSets()) set.targetGraphic->color = set.normalColor;
}
void Tab::OnPointerDown(const engine::PointerEvent&) {
  for (const GraphicColorSet& set : ColorSets()) set.targetGraphic->color = set.pressedColor;
}
void Tab::OnPointerClick(const engine::PointerEvent&) {
  engine::Ref<AnimatedButton> button = Get<AnimatedButton>();
  if (button && !button->Interactable()) return;
  onClick_(tabIndex_);
  if (!button) PlayClickSound();
}

engine::Ref<Tab> Tabs::MakeTabButton() {
  return engine::Instantiate(tabButtonTemplate, m_TabButtonsParent ? &*m_TabButtonsParent : &transform());
}
void Tabs::OnEnable() {
  if (!tabButtonTemplate && tabButtons_.empty()) {
    for (const engine::Ref<Tab>& tab : sceneObject().GetAllInChildren<Tab>(true)) {
      tab->onClick_ = engine::Bind<&Tabs::SelectTab>(this);
      tab->tabIndex_ = Count();
      tabButtons_.push_back(tab);
    }
  }
  SelectionGroup::OnEnable();
}
void Tabs::Append(const engine::Ref<Tab>& button) {
  tabButtons_.push_back(button);
  tabButtonTemplate->sceneObject().SetActive(false);
  if (Count() == 1) SetSelectionForced(0);
}
void Tabs::SelectTab(int index) {
  if (index >= 0 && index < Count()) SetSelectionIndex(index);
}

}  // namespace Ortavia::UI
