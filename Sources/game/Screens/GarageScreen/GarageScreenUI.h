// Where the player looks at cars and chooses what to drive.
#pragma once

#include "Sources/game/Screens/GarageScreen/ChangedReporter.h"
#include "Sources/game/Screens/GarageScreen/GarageCarPreview.h"
#include "Sources/game/Screens/GarageScreen/GaragePage.h"
#include "Sources/game/Screens/GarageScreen/GarageScreenUI_B.h"
#include "Sources/game/Sound/SoundItem.h"
#include "Sources/game/UI/Utils/SelectableButton.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

/// What all layouts share: four pages with a tab each, and the preview. The configs say which layout is
/// played.
class GarageScreenUI : public UIScreen {
 public:
  engine::Ref<UI::AnimatedButton> pitstopButton;
  engine::Ref<engine::SceneObject> pitstopButtonAlertIcon;  // the highlighted car has details to take
  engine::Ref<GarageCarPreview> carPreview;
  engine::Ref<UI::SwitchButtonsGroup> tabGroup;
  std::vector<engine::Ref<GaragePage>> pages;  // by EUnlockableItemType, as the tabs
  Sound::SoundItemID showHideSound;

  EPopupShowingContexts PopupContext() const override { return EPopupShowingContexts::Garage; }
  bool UnloadWindowWhenHidden() const override { return false; }
  std::string GetSelectedTabName() const override;
  void Show(const engine::Ref<UIWindowParameters>& parameters = nullptr) override;
  void Hide() override;
  using UIScreen::Hide;

  /// Lists everything anew. Nothing while the preview's scene is loading, after which it comes by itself.
  void RebuildAll();
  /// Every page highlights what the player drives.
  void ResetPagesToDefaultSelection();
  /// Tells nobody.
  virtual void SetPage(int index);

  // The highlighted items.
  int SelectedId(EUnlockableItemType type) const { return PageOf(type).SelectedId(); }
  int SelectedCarID() const { return SelectedId(EUnlockableItemType::Car); }
  void SetSelectedId(EUnlockableItemType type, int id) { PageOf(type).SelectItem(id); }

 protected:
  void InitInternal() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnWindowShown() override;
  void OnWindowHidden() override;

  GaragePage& PageOf(EUnlockableItemType type) const { return *pages.at(size_t(type)); }
  GaragePage& CurrentPage() const { return *pages.at(size_t(tabGroup->SelectionIndex())); }

  // ---- What layouts do their own way ----
  /// Fills the pages and lets them be active for a frame, so that they are arranged. No touch arrives
  /// meanwhile.
  virtual engine::Task<> RebuildPages(engine::CancelToken token) = 0;
  /// When the window has just opened: a page with something new, or the player's car.
  virtual void AutoSetPageAndScroll();
  virtual void OnRebuilt() {}  // at the end of each time
  virtual void OnTabSelected(int index);
  virtual void OnItemSelected(EUnlockableItemType type, int id);
  /// The player may have gone on to another one meanwhile, which then follows.
  virtual void OnCarLoaded();
  /// For the player's car, whichever is highlighted.
  virtual void OnPitstopButtonClicked() { OpenUpgradeScreen(); }

  void OpenUpgradeScreen();
  /// Glides to an item on it.
  void OpenPage(int index, int idToShow);
  /// For reports: the page that the player sees now.
  void ReportPage(int index);
  engine::Task<> ShowCar(int carId);

 private:
  engine::Task<> RebuildWhenSceneIsThere(engine::CancelToken token);
  engine::Task<> Rebuild(engine::CancelToken token);
  void LeavePage();
  void PlaySound(const Sound::SoundChoice& comingOrGoing);

  bool _justOpened = false;  // until the page for this visit is chosen
  engine::Ref<Sound::SoundEventInstance> _showHideSoundInstance;
  engine::CancelSource _rebuildAllCancellationTokenSource;
  ChangedReporter<engine::Ref<GaragePage>> _changedReporter;
  engine::Subscriptions whileEnabled_;
  REFLECTED(GarageScreenUI);
};

}  // namespace Ortavia::Velodash
