// The store while a season runs, with a tab for its offers.
#pragma once

#include "Sources/game/Bundles/IContentDownloadHandle.h"
#include "Sources/game/Store/UI/StoreScreenUI.h"
#include "Sources/game/UI/Utils/SelectableButton.h"
#include "Sources/game/UI/Utils/SimpleTooltip.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class StoreScreenWithOffersUI final : public StoreScreenUIBase, public engine::IPointerClick {
 public:
  struct Parameters : StoreScreenBaseParameters {
    std::optional<StoreScreenTab> ScreenTab;     // the one that is seen; unset at first: the regular one
    std::optional<engine::Vec2> ScrollPosition;  // of the offers, for who comes back to them
  };
  static engine::Ref<Parameters> Open(StoreScreenTab tab, OpenType openType,
                                      const std::string& previousScreenName);

  engine::Ref<UI::SelectableButton> regularTab, offersTab;
  engine::Ref<StorePanelBase> regularPanel, offersPanel;
  engine::Ref<UI::SimpleTooltip> tooltip;  // may be unset; tells once what the offers are
  std::vector<engine::Ref<engine::SceneObject>> _newModeObjs;

  /// That of the offers opens only while the season runs. While its content is missing a popup tells.
  void OpenTab(StoreScreenTab tab);
  void SetScrollPosition(engine::Vec2 position);
  void ScrollTo(StorePanelScrollPosition position) override;
  std::string GetScreenName() const override { return "Supply"; }  // as reports know it
  std::string GetSelectedTabName() const override;
  void OnPointerClick(const engine::PointerEvent&) override { HideTooltip(); }

  void Show(const engine::Ref<UIWindowParameters>& parameters = nullptr) override;
  void Hide() override;

 protected:
  void InitInternal() override;

 private:
  void OpenRegularTab() { OpenTab(StoreScreenTab::Regular); }
  void OpenOffersTab() { OpenTab(StoreScreenTab::Offers); }
  void SwitchTo(StoreScreenTab tab);
  engine::Task<> ShowContentUpdatePopup(bool closeOnDismiss);
  void OnSeasonChanged();
  void RefreshNewMarks();
  void HideTooltip() const;

  engine::Ref<Parameters> _parameters;
  bool isContentPopupShown_ = false;
  engine::Subscriptions listens_;
  REFLECTED(StoreScreenWithOffersUI);
};

}  // namespace Ortavia::Velodash
