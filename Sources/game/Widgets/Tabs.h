// A row of tabs, one of them selected.
#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Text.h"

namespace Ortavia::UI {

struct GraphicColorSet {
  engine::Ref<engine::Graphic> targetGraphic;
  engine::Color normalColor, pressedColor;
  REFLECTED(GraphicColorSet);
};

class TabButton : public engine::Component,
                  public engine::IPointerDown,
                  public engine::IPointerUp,
                  public engine::IPointerClick {
 public:
  engine::Ref<engine::Text> label;                     // may be unset
  engine::Ref<engine::SceneObject> toggleOnSelection;  // seen only while it is selected
  std::vector<GraphicColorSet> normalColorSets, selectedColorSets;

  virtual void Init(const std::string& name, engine::Action<int> onClick, int tabIndex);
  void ToggleSelectionState(bool isSelected);
  bool IsSelected() const { return isSelected_; }

  void OnPointerDown(const engine::PointerEvent&) override;
  void OnPointerUp(const engine::PointerEvent&) override { ShowNormalColors(); }
  void OnPointerClick(const engine::PointerEvent&) override;

 private:
  const std::vector<GraphicColorSet>& ColorSets() const {
    return isSelected_ ? selectedColorSets : normalColorSets;
  }
  void ShowNormalColors();
  engine::Action<int> onClick_;
  int tabIndex_ = 0;
  bool isSelected_ = false;
  REFLECTED(TabButton);
};

/// What is the same for all kinds of tabs. Selecting one that is selected already tells nobody.
class TabWidgetBase : public engine::Component {
 public:
  engine::Ref<engine::Transform> m_TabButtonsParent;  // none: its own
  engine::Ref<TabButton> tabButtonTemplate;

  int CurrentlySelectedTabIndex() const { return currentlySelectedTabIndex_; }  // -1: none
  const std::vector<engine::Ref<TabButton>>& TabButtons() const { return tabButtons_; }
  void SelectTab(int index);

 protected:
  /// The first one is selected, which nobody is told.
  engine::Ref<TabButton> AddTabButton(const std::string& tabName);
  virtual void OnTabSelected(int index) = 0;
  void OnDisable() override;

 private:
  std::vector<engine::Ref<TabButton>> tabButtons_;
  int currentlySelectedTabIndex_ = -1;
  REFLECTED(TabWidgetBase);
};

/// For a window: class SettingsTabs : public TabWidget<ESettingsTab> { REFLECTED(SettingsTabs); };
template <class TabData>
class TabWidget : public TabWidgetBase {
 public:
  engine::Event<const TabData&> TabSelected;

  virtual void AddTab(const std::string& tabName, TabData tabData) {
    AddTabButton(tabName);
    tabsData_.push_back(std::move(tabData));
  }
  using TabWidgetBase::SelectTab;
  /// The first with equal data.
  void SelectTabOf(const TabData& tabData) {
    auto found = std::ranges::find(tabsData_, tabData);
    if (found != tabsData_.end()) SelectTab(int(found - tabsData_.begin()));
  }

 protected:
  void OnTabSelected(int index) override { TabSelected(tabsData_[size_t(index)]); }

 private:
  std::vector<TabData> tabsData_;
};

}  // namespace Ortavia::UI
