// A row of tabs, one of them selected.
#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/SelectionGroup.h"
#include "engine/ui/Text.h"

namespace Ortavia::UI {

struct GraphicColorSet {
  engine::Ref<engine::Graphic> targetGraphic;
  engine::Color normalColor, pressedColor;
  REFLECTED(GraphicColorSet);
};

/// What is the same for all kinds of tabs. An AnimatedButton beside it moves and sounds.
class TabButtonBase : public engine::Component,
                      public engine::IPointerDown,
                      public engine::IPointerUp,
                      public engine::IPointerClick {
 public:
  engine::Ref<engine::Text> label;                     // may be unset
  engine::Ref<engine::Image> icon;                     // may be unset
  engine::Ref<engine::SceneObject> toggleOnSelection;  // seen only while it is selected
  std::vector<GraphicColorSet> normalColorSets, selectedColorSets;

  void ToggleSelectionState(bool isSelected);
  bool IsSelected() const { return isSelected_; }

  void OnPointerDown(const engine::PointerEvent&) override;
  void OnPointerUp(const engine::PointerEvent&) override { ShowNormalColors(); }
  void OnPointerClick(const engine::PointerEvent&) override;

 protected:
  void Show(const std::string& name, engine::Action<int> onClick, int tabIndex);

 private:
  const std::vector<GraphicColorSet>& ColorSets() const {
    return isSelected_ ? selectedColorSets : normalColorSets;
  }
  void ShowNormalColors();
  engine::Action<int> onClick_;
  int tabIndex_ = 0;
  bool isSelected_ = false;
  REFLECTED(TabButtonBase);
};

/// For a window: class SettingsTab : public TabButton<ESettingsTab> { REFLECTED(SettingsTab); };
template <class Data>
class TabButton : public TabButtonBase {
 public:
  /// A click calls `onClick` with the index.
  virtual void Init(const std::string& name, engine::Action<int> onClick, int tabIndex, Data tabData) {
    tabData_ = std::move(tabData);
    Show(name, std::move(onClick), tabIndex);
  }
  const Data& TabData() const { return tabData_; }

 private:
  Data tabData_{};
};

/// A row of tabs that code makes. Those that stand in a template are SelectableButtons.
class TabWidgetBase : public engine::SelectionGroup {
 public:
  engine::Ref<engine::Transform> m_TabButtonsParent;  // none: its own
  engine::Ref<TabButtonBase> tabButtonTemplate;

  int CurrentlySelectedTabIndex() const { return tabButtons_.empty() ? -1 : SelectionIndex(); }
  void SelectTab(int index);

 protected:
  engine::Ref<TabButtonBase> MakeTabButton();
  /// The first one is selected, which nobody is told.
  void Append(const engine::Ref<TabButtonBase>& button);
  const engine::Ref<TabButtonBase>& ButtonAt(int index) const { return tabButtons_.at(size_t(index)); }
  int Count() const override { return int(tabButtons_.size()); }
  void ShowSelected(int index, bool selected) override { ButtonAt(index)->ToggleSelectionState(selected); }

 private:
  std::vector<engine::Ref<TabButtonBase>> tabButtons_;
  REFLECTED(TabWidgetBase);
};

/// For a window: class SettingsTabs : public TabWidget<SettingsTab, ESettingsTab> { REFLECTED(SettingsTabs);
/// };
template <class Button, class Data>
class TabWidget : public TabWidgetBase {
 public:
  engine::Event<const Data&> TabSelected;

  virtual void AddTab(const std::string& tabName, Data tabData) {
    engine::Ref<Button> button = engine::As<Button>(MakeTabButton());
    button->Init(tabName, engine::Bind<&TabWidgetBase::SelectTab>(this), Count(), std::move(tabData));
    Append(button);
  }
  engine::Ref<Button> TabButtonAt(int index) const { return engine::As<Button>(ButtonAt(index)); }
  using TabWidgetBase::SelectTab;
  /// The first with equal data.
  void SelectTabOf(const Data& tabData) {
    for (int i = 0; i < Count(); ++i) {
      if (TabButtonAt(i)->TabData() == tabData) return SelectTab(i);
    }
  }

 protected:
  void OnSelectionChange(int index) override {
    TabWidgetBase::OnSelectionChange(index);
    TabSelected(TabButtonAt(index)->TabData());
  }
};

}  // namespace Ortavia::UI
