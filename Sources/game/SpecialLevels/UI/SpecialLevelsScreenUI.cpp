/*
 * Shows the special levels on offer, one to a panel, and lets the player take and start them. The
 * availability controller holds the real state: a click on a panel goes to it, and its signals
 * come back to redraw one panel or the whole list. A panel is an offer, a taken mission or a
 * coming soon notice, and it is hidden when its level is finished. When no offer or taken mission
 * is in sight, an ad to shorten the wait is offered. Show starts the listening, and Hide or
 * OnDisable ends it.
 */
#include "Sources/game/SpecialLevels/UI/SpecialLevelsScreenUI.h"

#include <algorithm>

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/ItemSource.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/SpecialLevels/SpecialLevelConfig.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelUIItems.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Windows/Base/UIBackButtonHandler.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::Velodash {

using Missions = SpecialLevelsAvailabilityController;

// Gets the functions rather than their results, since an answer taken during static initialization
// would be fixed before the game has run.
static const WindowCondition condition(&TypeOf<SpecialLevelsScreenUI>, &Missions::IsSpecialLevelsUnlocked);

static const struct SpecialLevelItems final : ItemSource {
  SpecialLevelItems() : ItemSource(EUnlockSource::SpecialLevelChestReward) {}
  // The item's type and number don't matter here: the chests count as a source once special levels
  // are unlocked and the time is in sync.
  bool IsActive(EUnlockableItemType, int) const override {
    return Missions::IsSpecialLevelsUnlocked() && Missions::IsSpecialLevelsTimeInSync();
  }
  LocalizedText Label() const override { return LocalizedText("missions", "Missions"); }
  void GoThere(EUnlockableItemType, int, EPopupShowingContexts) const override {
    The::UIController()->ChangeScreenUITo<SpecialLevelsScreenUI>();
  }
} items;

REFLECT(SpecialLevelUIPanel) {
  BASE(Component);
  FIELD(getMissionButton);
  FIELD(missionName);
  FIELD(missionPicture);
  FIELD(comingSoonContent);
}
REFLECT(SpecialLevelsScreenUI) {
  BASE(UIScreen);
  FIELD(specialLevelsResetTimerLabel);
  FIELD(specialLevelUIPanels);
  FIELD(timerReducerButton);
}

static Ref<SpecialLevelsAvailabilityController> Offer() { return The::SpecialLevelsAvailabilityController(); }

// ---- A place ----

void SpecialLevelUIPanel::OnCreate() {
  getMissionButton->Clicked.Subscribe<&SpecialLevelUIPanel::OnGetMissionClicked>(this);
}

/// Who takes a mission wants to play it.
void SpecialLevelUIPanel::OnGetMissionClicked() {
  // Comes first because taking the level can move this panel to Available through
  // SpecialLevelBecameAvailable. If that happens within the call, the start popup opens on the
  // same click. If the content isn't downloaded, the state is ComingSoon and no popup opens.
  getLevelButtonClicked(specialLevelConfig);
  if (state == EState::Available && specialLevelUIItem && specialLevelConfig->IsUnlocked())
    specialLevelUIItem->OnStartLevelButtonClicked();
}

// Gives 0 for a panel without a level.
int SpecialLevelUIPanel::SpecialLevelID() const { return specialLevelConfig ? specialLevelConfig->ID() : 0; }

bool SpecialLevelUIPanel::IsSeen() const { return sceneObject().ActiveSelf(); }

// Builds the item and the coming soon content only when first needed, then switches between them
// by activity. Get and Available need the level to be set before.
void SpecialLevelUIPanel::SetState(EState newState) {
  state = newState;
  sceneObject().SetActive(true);
  if (state == EState::Get) ShowOffer();
  if (state == EState::Available && !specialLevelUIItem) ShowItem();
  if (state == EState::ComingSoon && !comingSoonUIPanel)
    comingSoonUIPanel = Instantiate(comingSoonContent, &transform());
  getMissionButton->sceneObject().SetActive(state == EState::Get);
  // The item can still be null here, when the level has no template to build it from.
  if (specialLevelUIItem) specialLevelUIItem->sceneObject().SetActive(state == EState::Available);
  if (comingSoonUIPanel) comingSoonUIPanel->SetActive(state == EState::ComingSoon);
}

// Gives the shared template, not a copy, so callers read from it or instantiate it but must not
// change it. Null comes back after a logged error.
Ref<SpecialLevelUIItemBase> SpecialLevelUIPanel::Item() const {
  if (!specialLevelConfig) {
    LogError("SpecialLevelConfig is Null!");
    return nullptr;
  }
  const std::string& address = specialLevelConfig->specialLevelUIItemPrefabAssetReference.Address();
  const auto item = Assets::Get<SpecialLevelUIItemBase>(address);
  if (!item) LogError(Format("special level {0} has no item for the list", SpecialLevelID()));
  return item;
}

void SpecialLevelUIPanel::ShowOffer() {
  const auto item = Item();
  if (!item) return;
  // Name and picture come straight from the template, so an offer needs no item of its own.
  missionName->SetLocalizedText(item->Name());
  missionPicture->sprite = item->picture;
}

void SpecialLevelUIPanel::ShowItem() {
  const auto item = Item();
  if (!item) return;
  specialLevelUIItem = Instantiate(item, &transform());
  specialLevelUIItem->Init(specialLevelConfig);
}

void SpecialLevelUIPanel::Hide() {
  // The item was built for one level, so it goes with it; otherwise SetState would find it and
  // keep it for the next level. The coming soon content suits any level and stays.
  if (auto item = std::exchange(specialLevelUIItem, nullptr)) Destroy(&item->sceneObject());
  specialLevelConfig = nullptr;
  sceneObject().SetActive(false);
}

// ---- The screen ----

int64_t SpecialLevelsResetTimerUI::TimeLeftToAvailableLevelsReset() const {
  return Offer()->TimeLeftToAvailableLevelsReset();
}

void SpecialLevelsScreenUI::InitInternal() {
  UIScreen::InitInternal();
  specialLevelsResetTimerUI = New<SpecialLevelsResetTimerUI>(specialLevelsResetTimerLabel);
  timerReducerButton->Init(EAdPlacementType::SpecialLevelsTimerReducer,
                           Bind<&SpecialLevelsScreenUI::OnTimerReducerAnswered>(this), false);
  for (const auto& panel : specialLevelUIPanels)
    panel->getLevelButtonClicked = Bind<&SpecialLevelsScreenUI::OnGetLevelClicked>(this);
}

void SpecialLevelsScreenUI::Show(const Ref<UIWindowParameters>& parameters) {
  UIScreen::Show(parameters);
  // Must be reset before the list is updated, as that update reports the ad offer. So each showing
  // of the screen can report it once more.
  isAdOfferWasPresented = false;
  UpdateSpecialLevelsList();
  specialLevelsResetTimerUI->Enable();
  // Showing the screen again without a Hide in between must not double the handlers.
  listens_.Clear();
  using Screen = SpecialLevelsScreenUI;
  SpecialLevelsAvailabilityController& offer = *Offer();
  listens_.To<&Screen::UpdateSpecialLevelsList>(offer.AvailableSpecialLevelsWereRefreshed, this);
  listens_.To<&Screen::OnLevelBecameAvailable>(offer.SpecialLevelBecameAvailable, this);
  listens_.To<&Screen::OnContentDownloaded>(offer.SpecialLevelContentDownload, this);
}
void SpecialLevelsScreenUI::OnWindowShown() {
  UIScreen::OnWindowShown();
  The::LevelEvents()->SpecialLevelsScreenOpened.Invoke();
}
void SpecialLevelsScreenUI::Hide() {
  StopListening();
  UIScreen::Hide();
}
void SpecialLevelsScreenUI::OnDisable() {
  StopListening();
  UIScreen::OnDisable();
}
void SpecialLevelsScreenUI::StopListening() {
  // The timer exists only after InitInternal, and OnDisable may come earlier. Running twice, from
  // Hide and then OnDisable, is fine.
  if (specialLevelsResetTimerUI) specialLevelsResetTimerUI->Disable();
  listens_.Clear();
}

void SpecialLevelsScreenUI::UpdateSpecialLevelsList() {
  const std::vector<Ref<SpecialLevelConfig>>& levels = Offer()->AvailableSpecialLevelsCache();
  // Panels and levels are matched by position: with 3 panels and 2 levels, the third panel shows
  // coming soon. Levels beyond the last panel aren't shown.
  for (size_t i = 0; i < specialLevelUIPanels.size(); ++i) {
    SpecialLevelUIPanel& panel = *specialLevelUIPanels[i];
    panel.Hide();
    if (i >= levels.size()) {
      panel.SetState(SpecialLevelUIPanel::EState::ComingSoon);
      continue;
    }
    const int id = levels[i]->ID();
    // Hide has already run, so the panel of a finished level stays out of sight and holds no
    // level.
    if (Offer()->IsLevelFinished(id)) continue;
    panel.Init(levels[i]);
    if (Offer()->IsLevelAvailable(id)) {
      ShowTaken(panel);
    } else {
      panel.SetState(SpecialLevelUIPanel::EState::Get);
    }
  }
  UpdateTimerReducer();
}

void SpecialLevelsScreenUI::ShowTaken(SpecialLevelUIPanel& panel) {
  // A taken level without its content looks like coming soon and isn't marked as viewed. The panel
  // keeps the level, so OnContentDownloaded can find it and come back here.
  if (!Offer()->IsLevelContentDownloaded(panel.SpecialLevelID()))
    return panel.SetState(SpecialLevelUIPanel::EState::ComingSoon);
  panel.SetState(SpecialLevelUIPanel::EState::Available);
  Offer()->OnAvailableLevelWasViewed(panel.SpecialLevelID());
}

void SpecialLevelsScreenUI::UpdateTimerReducer() {
  // The state alone isn't enough, because Hide leaves the old one in place. With one finished
  // level hidden and two panels on coming soon, the ad is offered; a single panel on Get or
  // Available prevents it.
  const bool isOffered = std::ranges::none_of(specialLevelUIPanels, [](const auto& panel) {
    return panel->IsSeen() && panel->State() != SpecialLevelUIPanel::EState::ComingSoon;
  });
  timerReducerButton->sceneObject().SetActive(isOffered);
  // Reported only when the offer appears, not on each update while it stays.
  if (isOffered && !isAdOfferWasPresented)
    The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::SpecialLevelsTimerReducer);
  isAdOfferWasPresented = isOffered;
}

void SpecialLevelsScreenUI::OnGetLevelClicked(const Ref<SpecialLevelConfig>& level) {
  Offer()->SetSpecialLevelAsAvailable(level->ID());
}

// Finds only levels that a panel holds now. A finished level has none, so asking for it logs an
// error and gives null.
Ref<SpecialLevelUIPanel> SpecialLevelsScreenUI::FindPanel(int levelID) const {
  auto found = std::ranges::find(specialLevelUIPanels, levelID,
                                 [](const auto& panel) { return panel->SpecialLevelID(); });
  if (found != specialLevelUIPanels.end()) return *found;
  LogError(Format("Can't find 'SpecialLevelUIPanel' for special level with ID: {0}", levelID));
  return nullptr;
}

void SpecialLevelsScreenUI::OnLevelBecameAvailable(int levelID) {
  if (auto panel = FindPanel(levelID)) ShowTaken(*panel);
}
void SpecialLevelsScreenUI::OnContentDownloaded(int levelID) {
  const auto panel = FindPanel(levelID);
  // Content can arrive before the player takes the level; the panel then stays an offer.
  if (panel && Offer()->IsLevelAvailable(levelID)) ShowTaken(*panel);
}

void SpecialLevelsScreenUI::OnTimerReducerAnswered(bool earned) {
  if (!earned) return;
  // Nothing is redrawn here, as the list follows the controller's refresh signal.
  Offer()->ReduceTimer();
}

}  // namespace Ortavia::Velodash
