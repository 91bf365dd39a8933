/*
 * Runs the start screen: InitInternal subscribes to buttons, item selection and received time
 * once, and Show brings the widgets, the car and the sound loop up to date whenever the screen
 * appears. The window is not unloaded when hidden, so its subscriptions outlive a Hide, and the
 * handlers for the car and the time check for themselves whether the screen is seen. What the
 * start button leads to comes with the parameters of the current showing.
 */
#include "Sources/game/Screens/StartScreenUI.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Actors/Car/PlayerCarVisualRefreshUtility.h"
#include "Sources/game/BattlePass/UI/BattlePassProgressButton.h"
#include "Sources/game/DailyDiscounts/DailyDiscountsManager.h"
#include "Sources/game/DailyDiscounts/UI/DailyDiscountsButton.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Leaderboards/UI/ProfileMainScreenWidget.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardMainScreenWidget.h"
#include "Sources/game/LiveOpsEvents/UI/UILiveOpsEvents.h"
#include "Sources/game/Screens/SettingsScreenUI.h"
#include "Sources/game/Screens/StartScreenBottomMenu.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Sound/SoundItem.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelsButton.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

REFLECT(StartScreenUI) {
  BASE(UIScreenWithoutWayBack);
  FIELD(startGameButton);
  FIELD(settingsButton);
  FIELD(startScreenBottomMenu);
  FIELD(specialLevelsButton);
  FIELD(battlePassEventWidget);
  FIELD(leaderboardsWidget);
  FIELD(profileWidget);
  FIELD(dailyDiscountsButton);
  FIELD(beforeStartSoundLoop);
}

void StartScreenUI::InitInternal() {
  UIScreen::InitInternal();
  startGameButton->PointerDownEventTriggered.Subscribe<&StartScreenUI::StartGameButtonClicked>(this);
  settingsButton->Clicked.Subscribe<&StartScreenUI::SettingsButtonClicked>(this);
  startScreenBottomMenu->Init();
  _liveOpsEvents = engine::New<LiveOpsEvents::UILiveOpsEvents>();
  beforeStartSoundLoopInstance = beforeStartSoundLoop.CreateInstance(&sceneObject());
  listens_.To(The::ItemEvents()->ItemSelected, {this, [this](int, EUnlockableItemType) { RefreshCar(); }});
  listens_.To<&StartScreenUI::OnTimeReceived>(UnixTimeProvider::Instance()->OnTimeReceived(), this);
}

void StartScreenUI::Show(const engine::Ref<UIWindowParameters>& parameters) {
  // What an earlier showing was told to start is over.
  auto own = engine::As<Parameters>(parameters);
  // With no parameters, or some of another type, the defaults stand in: no store, but a garage.
  // The menu below can then rely on an object being there.
  if (!own) own = engine::New<Parameters>();
  UIScreen::Show(own);
  The::EventManager()->InvokeStartScreenShowed();
  // The input controller may not exist yet, or no longer, so it is checked before use.
  if (The::InputController()) The::InputController()->SetIdleInputModule();
  startScreenBottomMenu->Show(*own);
  specialLevelsButton->sceneObject().SetActive(
      SpecialLevelsAvailabilityController::IsSpecialLevelsUnlocked());
  leaderboardsWidget->UpdateVisibility();
  profileWidget->UpdateVisibility();
  dailyDiscountsButton->sceneObject().SetActive(DailyDiscountsManager::IsDailyDiscountsAvailable());
  // Comes after UIScreen::Show, because RefreshCar does nothing while the screen counts as hidden.
  RefreshCar();
  StopSound();  // it may be shown again while it is there
  if (beforeStartSoundLoopInstance) beforeStartSoundLoopInstance->Play();
}
void StartScreenUI::Hide() {
  UIScreen::Hide();
  StopSound();
}
// Stops the loop as well when the object is disabled without a call to Hide.
void StartScreenUI::OnDisable() {
  StopSound();
  UIScreen::OnDisable();
}
void StartScreenUI::OnDestroy() {
  beforeStartSoundLoopInstance = nullptr;  // it holds this object
  _liveOpsEvents = nullptr;
}
// Runs from Show and on each selected item. A selection made while the screen is hidden is skipped
// here, and the next Show catches up on it.
void StartScreenUI::RefreshCar() {
  const auto car = The::PlayerCar();
  if (car && !IsHidingOrHidden()) PlayerCarVisualRefreshUtility::RefreshCarVisualIfOld(car);
}
// Passes the news on as an event of the start screen, but not while the screen is hiding or
// hidden, since the subscription stays in place then.
void StartScreenUI::OnTimeReceived() {
  if (!IsHidingOrHidden()) The::ApplicationEvents()->StartScreenReceivedTime.Invoke();
}
void StartScreenUI::StopSound() {
  if (beforeStartSoundLoopInstance) beforeStartSoundLoopInstance->Stop();
}

void StartScreenUI::StartGameButtonClicked() {
  The::ApplicationEvents()->StartGameClicked.Invoke();
  // The parameters are looked up at the click, not kept from InitInternal, so the callback belongs
  // to the latest showing. General listeners have heard of the click before it runs.
  if (auto parameters = engine::As<Parameters>(WindowParameters())) parameters->startGameButtonClicked();
}
void StartScreenUI::SettingsButtonClicked() { The::UIController()->ChangeScreenUITo<SettingsScreenUI>(); }

}  // namespace Ortavia::Velodash
