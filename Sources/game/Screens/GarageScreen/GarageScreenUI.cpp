/*
 * Runs the garage screen and keeps its pages and the car preview in step. Show starts a rebuild,
 * at once or when the preview's scene has loaded, and the first rebuild of a visit also picks a
 * page and resets the highlights. A page's Selected event then leads to OnItemSelected, which
 * loads a car or applies a part to the one in the preview. When a car has loaded, OnCarLoaded
 * compares it with the highlighted one and catches up. Waiting and rebuilding draw their tokens
 * from one cancel source, which OnDisable cancels.
 */
#include "Sources/game/Screens/GarageScreen/GarageScreenUI.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Actors/Car/PlayerCarVisualRefreshUtility.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/Screens/UpgradeScreen/UpgradeScreenUI.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/Sound/SoundParameters.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

using Type = EUnlockableItemType;

REFLECT(GarageScreenUI) {
  BASE(UIScreen);
  FIELD(pitstopButton);
  FIELD(pitstopButtonAlertIcon);
  FIELD(carPreview);
  FIELD(tabGroup);
  FIELD(pages);
  FIELD(showHideSound);
}

// ---- Coming and going ----

void GarageScreenUI::InitInternal() {
  UIScreen::InitInternal();
  carPreview->Initialize();
  _changedReporter = ChangedReporter<Ref<GaragePage>>(
      {this, [this] { The::WindowEvents()->UIWindowTabSelected.Invoke(this); }}, 1);
  tabGroup->SelectionChange.Subscribe<&GarageScreenUI::OnTabSelected>(this);
  pitstopButton->Clicked.Subscribe<&GarageScreenUI::OnPitstopButtonClicked>(this);
  for (const Ref<GaragePage>& page : pages) {
    // Subscribed before Init, so that a selection made during Init is heard as well.
    page->Selected.Subscribe<&GarageScreenUI::OnItemSelected>(this);
    page->Init();
  }
  _showHideSoundInstance = showHideSound.CreateInstance(&sceneObject());
}

void GarageScreenUI::OnEnable() {
  UIScreen::OnEnable();
  whileEnabled_.To<&GarageScreenUI::OnCarLoaded>(carPreview->OnCarLoaded, this);
}
void GarageScreenUI::OnDisable() {
  whileEnabled_.Clear();
  _rebuildAllCancellationTokenSource.Cancel();
  UIScreen::OnDisable();
}

void GarageScreenUI::Show(const Ref<UIWindowParameters>& parameters) {
  UIScreen::Show(parameters);
  // The window stays in memory when hidden, so the page of the last visit may still be active. It
  // is switched off until the rebuild sets one.
  for (const Ref<GaragePage>& page : pages) page->sceneObject().SetActive(false);
  _justOpened = true;
  carPreview->SetShown(true);
  if (carPreview->IsSceneLoaded()) {
    RebuildAll();
  } else {
    RebuildWhenSceneIsThere(_rebuildAllCancellationTokenSource.Renew()).Forget();
  }
  PlaySound(The::SoundParameters()->MenuOnSwitch);
}

Task<> GarageScreenUI::RebuildWhenSceneIsThere(CancelToken token) {
  const WindowInputBlock block(this);
  co_await Until([this] { return !carPreview->IsSceneLoading(); }, token);
  // Loading may also have ended without a scene; RebuildAll checks for that and then does nothing.
  RebuildAll();
}

void GarageScreenUI::OnWindowShown() {
  UIScreen::OnWindowShown();
  if (!_changedReporter.HasTriedToChange) ReportPage(0);
}

void GarageScreenUI::Hide() {
  // Must come while the page is still active, because LeavePage finds it by that.
  LeavePage();
  The::PlayerProfile()->SetHasNewCarDetails(false);
  UIScreen::Hide();
  if (auto car = The::PlayerCar()) PlayerCarVisualRefreshUtility::RefreshCarVisual(car, nullptr, {});
  PlaySound(The::SoundParameters()->MenuOffSwitch);
}
void GarageScreenUI::OnWindowHidden() {
  carPreview->SetShown(false);
  UIScreen::OnWindowHidden();
}

void GarageScreenUI::PlaySound(const Sound::SoundChoice& comingOrGoing) {
  if (!_showHideSoundInstance) return;
  _showHideSoundInstance->SwitchChannel(comingOrGoing);
  _showHideSoundInstance->Play();
}

// ---- Pages ----

void GarageScreenUI::RebuildAll() {
  if (carPreview->IsSceneLoaded()) Rebuild(_rebuildAllCancellationTokenSource.Renew()).Forget();
}

Task<> GarageScreenUI::Rebuild(CancelToken token) {
  // Lives as long as the coroutine, so input stays blocked through both waits and is freed on any
  // way out.
  const WindowInputBlock block(this);
  co_await RebuildPages(token);
  SetPage(tabGroup->SelectionIndex());
  if (_justOpened) {
    // The glide needs cell positions, and new cells are arranged only after a frame.
    co_await NextFrame(Point::Update, token);
    // Has to run before the highlights are reset: SelectDefault marks the selected item as viewed,
    // and a new item that is also the selected one would no longer count as new here.
    AutoSetPageAndScroll();
    ResetPagesToDefaultSelection();
  }
  // Falls only after the page is chosen, so a rebuild cancelled in a wait leaves that choice to
  // the next one.
  _justOpened = false;
  OnRebuilt();
}

void GarageScreenUI::AutoSetPageAndScroll() {
  if (!The::PlayerProfile()->IsAnyNotViewedItemInGarage())
    return OpenPage(0, The::PlayerProfile()->SelectedCarID());
  // The first page with news wins: if pages 0 and 1 have none and page 2 has 4 and 9, page 2 opens
  // and glides to 4. If none has any, the tab that Rebuild has set stays.
  for (int i = 0; i < std::ssize(pages); ++i) {
    const std::vector<int> news = pages[size_t(i)]->ItemData().ReceivedButNotViewedIDs();
    if (!news.empty()) return OpenPage(i, news.front());
  }
}
void GarageScreenUI::OpenPage(int index, int idToShow) {
  SetPage(index);
  pages.at(size_t(index))->ScrollToItem(idToShow, 1);
  ReportPage(index);
}

void GarageScreenUI::SetPage(int index) {
  tabGroup->SetSelectionForced(index);
  // Leaves one page active at most, which LeavePage relies on.
  for (int i = 0; i < std::ssize(pages); ++i) pages[size_t(i)]->sceneObject().SetActive(i == index);
}
/// Nothing on it is new any more.
void GarageScreenUI::LeavePage() {
  for (const Ref<GaragePage>& page : pages) {
    if (page->sceneObject().ActiveSelf()) page->ItemData().ViewAll();
  }
  The::PlayerProfile()->Save();
}
void GarageScreenUI::OnTabSelected(int index) {
  // Goes before SetPage, while the page that the player leaves is still the active one. Afterwards
  // the new page would be marked as viewed instead.
  LeavePage();
  SetPage(index);
  CurrentPage().ScrollToItemInstant(CurrentPage().ItemData().SelectedId());
  ReportPage(index);
}
void GarageScreenUI::ReportPage(int index) { _changedReporter.TryChangeData(pages.at(size_t(index)), true); }
std::string GarageScreenUI::GetSelectedTabName() const {
  const Ref<GaragePage>& page = _changedReporter.Data;
  return page ? std::string(TypeOf(*page).name) : "";
}

void GarageScreenUI::ResetPagesToDefaultSelection() {
  for (const Ref<GaragePage>& page : pages) page->SelectDefault();
}

// ---- The highlighted items in the preview ----

void GarageScreenUI::OnItemSelected(Type type, int id) {
  if (type == Type::Car && pitstopButtonAlertIcon) {
    pitstopButtonAlertIcon->SetActive(!UpgradeCarHelper::IsCarFullyUpgraded(id) &&
                                      UpgradeCarHelper::HasAnyAvailableDetail(id));
  }
  // What is highlighted meanwhile follows when the car is there.
  if (carPreview->IsCarBeingLoaded()) return;
  type == Type::Car ? ShowCar(id).Forget() : carPreview->Apply(type, id);
}

Task<> GarageScreenUI::ShowCar(int carId) {
  try {
    co_await carPreview->SetCar(carId, UpgradeCarHelper::GetCarTierLevelCurrent(carId), false);
    co_return;
  } catch (const std::exception&) {
    LogException(std::current_exception(), "a car in the garage");
  }
  // Reached only after a failure. If car 5 fails while 8 is highlighted by now, 8 is loaded; if 5
  // is still highlighted, it is not tried again, which would repeat the failure without end.
  if (SelectedCarID() != carId) ShowCar(SelectedCarID()).Forget();
}

void GarageScreenUI::OnCarLoaded() {
  if (!carPreview->IsSceneLoaded() || carPreview->IsCarBeingLoaded()) return;
  // If car 3 has arrived while 5 is highlighted, 5 is loaded next, and no parts are put on 3.
  if (carPreview->LoadedCarID() != SelectedCarID()) {
    ShowCar(SelectedCarID()).Forget();
    return;
  }
  // OnItemSelected skips parts chosen while a car is loading, so all three kinds are applied now.
  for (Type type : {Type::Tire, Type::Skin, Type::Neon}) carPreview->Apply(type, SelectedId(type));
}

void GarageScreenUI::OpenUpgradeScreen() {
  auto parameters = New<UpgradeScreenUI::Parameters>();
  parameters->CarID = The::PlayerProfile()->SelectedCarID();
  The::UIController()->ChangeScreenUITo<UpgradeScreenUI>(parameters);
}

}  // namespace Ortavia::Velodash
