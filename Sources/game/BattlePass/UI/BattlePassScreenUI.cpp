/*
 * Shows the season's screen and ties it to the season's time. Show keeps the parameters of this
 * showing, listens for the end of that time and starts the list; Hide stops listening. Parameters
 * of the screen's own type decide what the back button and hiding do, otherwise UIScreen does. Two
 * file-level objects hold the condition for showing the screen and the battle pass as a source of
 * items.
 */
#include "Sources/game/BattlePass/UI/BattlePassScreenUI.h"

#include "Sources/game/BattlePass/UI/BattlePassHeader.h"
#include "Sources/game/BattlePass/UI/BattlePassPrizeList.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/ItemSource.h"
#include "Sources/game/Screens/GarageScreen/GarageScreenUI_B.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/Sound/SoundParameters.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BattlePassScreenUI) {
  BASE(UIScreen);
  FIELD(list);
  FIELD(showHideSound);
}

static bool IsAvailable() {
  return The::BattlePassManager() && The::BattlePassManager()->IsBattlePassUIAvailable();
}
static const WindowCondition condition(&TypeOf<BattlePassScreenUI>, &IsAvailable);

static const struct BattlePassItems final : ItemSource {
  BattlePassItems() : ItemSource(EUnlockSource::BattlePass) {}
  bool IsActive(EUnlockableItemType, int) const override {
    const Ref<BattlePassManager>& battlePass = The::BattlePassManager();
    // An available season isn't enough: until its time is in sync, the source counts as inactive.
    return battlePass && battlePass->IsCurrentSeasonAvailable() && battlePass->IsBattlePassSeasonTimeInSync();
  }
  LocalizedText Label() const override { return LocalizedText("battle_pass", "Season"); }
  void GoThere(EUnlockableItemType, int, EPopupShowingContexts) const override {
    The::UIController()->ChangeScreenUITo<BattlePassScreenUI>();
  }
} items;

using Screen = BattlePassScreenUI;

bool Screen::Parameters::CanShowWindow() const { return IsAvailable(); }

bool Screen::UnloadWindowWhenHidden() const {
  // While a battle pass is in progress the hidden screen stays loaded, so it needn't be loaded
  // again for the next showing.
  return !The::BattlePassManager()->IsBattlePassInProgressNoSync();
}
ETypeOfActionOnBackButton Screen::TypeOfActionOnBackButton() const {
  // Tested before the parameters, so the tutorial's lock beats whatever the caller asked for.
  if (!IsBackButtonEnabled) return ETypeOfActionOnBackButton::None;
  return screenParameters ? screenParameters->TypeOfActionOnBackButton : UIScreen::TypeOfActionOnBackButton();
}
ETypeOfActionOnWindowHidden Screen::TypeOfActionOnWindowHidden() const {
  return screenParameters ? screenParameters->TypeOfActionOnWindowHidden
                          : UIScreen::TypeOfActionOnWindowHidden();
}
void Screen::InitInternal() {
  UIScreen::InitInternal();
  showHideSoundInstance = showHideSound.CreateInstance(&sceneObject());
}
void Screen::OnDestroy() {
  showHideSoundInstance = nullptr;  // it holds this object
  UIScreen::OnDestroy();
}
void Screen::PlaySound(const Sound::SoundChoice& comingOrGoing) {
  if (!showHideSoundInstance) return;
  showHideSoundInstance->SwitchChannel(comingOrGoing);
  showHideSoundInstance->Play();
}

void Screen::Show(const Ref<UIWindowParameters>& parameters) {
  // Plain UIWindowParameters leave this unset: then the defaults of UIScreen apply and
  // HasWayToGarage is true.
  screenParameters = As<Parameters>(parameters);
  // Without any it would keep those of the last time, and the way back from the store would bring them.
  UIScreen::Show(parameters ? parameters : New<UIWindowParameters>());
  // A second Show without a Hide between them would otherwise subscribe twice.
  listens_.Clear();
  if (const auto season = The::BattlePassManager()->CurrentBattlePassSeason()) {
    listens_.To<&Screen::OnSeasonTimeEnded>(season->Time().SeasonTimeEnded, this);
    The::BattlePassEvents()->BattlePassScreenOpened.Invoke(season->HasPremium());
  }
  // Show doesn't wait for the list. Whoever needs its items has to wait for IsInited, as the
  // tutorial does.
  list->Init().Forget();
  PlaySound(The::SoundParameters()->MenuOnSwitch);
}
void Screen::Hide() {
  listens_.Clear();
  UIScreen::Hide();
  PlaySound(The::SoundParameters()->MenuOffSwitch);
}

// With prizes still to claim the screen stays open, and only the unlock button and the header are
// brought up to date. Otherwise it closes.
void Screen::OnSeasonTimeEnded() {
  const auto season = The::BattlePassManager()->CurrentBattlePassSeason();
  if (season && season->Claim().IsAnyNotClaimedRewardAvailable()) {
    list->UpdateUnlockNextStageButtonAvailability();
    list->battlePassHeader->Refresh();
  } else {
    // What lies over it goes first, or the way back would lead there.
    The::UIController()->Popups().ExecuteActionAfterAllPopupsWillBeShown({this, [this] {
                                                                            // The player may have left while the popups were
                                                                            // open; a second Hide would play the closing sound
                                                                            // again.
                                                                            if (!IsHidingOrHidden()) Hide();
                                                                          }});
  }
}

void Screen::OpenGarageScreenAfterCustomizationPrize() {
  auto parameters = New<GarageScreenUI_B::Parameters>();
  parameters->PreviousScreenName = GetScreenName();
  The::UIController()->ChangeScreenUIToGarage(parameters);
}

}  // namespace Ortavia::Velodash
