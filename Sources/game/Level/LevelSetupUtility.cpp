/*
 * Takes the game from loading a level to the moment its race starts. The first load and later
 * transitions both run a LevelTransitionProcess, with different loggers and flags.
 * SetupLevelBeforeLoad and SetupLevelAfterLoad prepare scene, cars, camera and start screen around
 * the loading. A press on start then goes through StartupLevel, which may refuse it, to the queued
 * startup actions and, with a boss on show, a countdown, before LevelChanger starts the race.
 */
#include "Sources/game/Level/LevelSetupUtility.h"

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Actors/Car/CarsOnTrackStartPlacingUtility.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Boosters/BoostersStartScreenPreview.h"
#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Level/BoosterOfferViewController.h"
#include "Sources/game/Level/BossCutScene.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/BotCarsLoader.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelStartupActionsQueue.h"
#include "Sources/game/Level/LevelTransitionProcess.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/Parameters/CameraParameters.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Screens/CountdownScreenUI.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/PerLayerCullingConfig.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Windows/Base/LevelTransitionWindowUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

using namespace engine;
namespace base = RiruzuraVozav::Base;

namespace Ortavia::Velodash {

LevelSetupUtility::LevelSetupUtility(Ref<base::ILogger> startupLogger)
    : _startupLogger(std::move(startupLogger)),
      _transitionLogger(New<base::DecoratedLogger>(
          base::DecoratedLogger::Format("<b><color=#EEFF33>[LevelLoad]</color></b>", "\n", "\n",
                                        "With Exception: ", "\n", 2),
          base::DecoratedLogger::TimeFormat("", "00.000", "[", "]"))) {}

void LevelSetupUtility::PerformInitialSetup() {
  The::LevelChanger()->SetupCurrentLevelIndex();
  if (The::ViewTriggerService()) {
    _viewTriggerHandler = New<ViewTriggerHandler>(The::ViewTriggerService(), The::ViewPriorityParameters());
    const auto boosterOffer = New<BoosterOfferViewController>();
    The::ViewTriggerService()->RegisterView(boosterOffer->GetViewType(), boosterOffer);
  }
  // The level index is set up above, before the process that loads the level begins.
  New<LevelTransitionProcess>(_startupLogger, true, false)
      ->Start({this, [] {
                 const Ref<LevelTransitionWindowUI>& window = LevelTransitionWindowUI::Current();
                 if (window && !window->IsHidingOrHidden()) window->Hide();
               }});
}

// The index must be settled before loading begins. Callers that have already chosen a level pass
// false to keep it.
void LevelSetupUtility::PerformLevelTransition(bool setupCurrentLevelIndex, bool showInterstitial) {
  if (setupCurrentLevelIndex) The::LevelChanger()->SetupCurrentLevelIndex();
  // The task ends when the process reports its completion, which lets the window treat the whole
  // loading as one operation.
  auto load = [this, showInterstitial]() -> Task<> {
    Completion<> done;
    New<LevelTransitionProcess>(_transitionLogger, false, showInterstitial)->Start({this, [done] {
                                                                                      done.Set();
                                                                                    }});
    return done;
  };
  const Ref<LevelTransitionWindowUI>& window = LevelTransitionWindowUI::Current();
  // Without a window the loading starts at once, and nothing here waits for its end.
  if (!window) return load().Forget();
  auto parameters = New<LevelTransitionWindowUI::Parameters>();
  parameters->AsyncOperation = load;
  window->Show(parameters);
}

void LevelSetupUtility::SetupLevelBeforeLoad() {
  if (Scene::Active().Name() != "MainScene") {
    for (const Ref<Scene>& scene : Scene::Loaded()) {
      if (scene->Name() == "MainScene") Scene::SetActive(*scene);
    }
  }
  The::CameraAnimator()->SetFov(The::CameraParameters().StartScreenFov());
  // Who goes elsewhere before the race leaves it on the track.
  if (const auto& boss = BossCutScene::Instance()) boss->Hide();
}

// The cars are placed first, because the start camera is set relative to the player's car further
// down.
void LevelSetupUtility::SetupLevelAfterLoad() {
  CarsOnTrackStartPlacingUtility::SetupCars(GameUtils::GetAllCarsInRace());
  const Ref<Camera>& camera = The::CameraAnimator()->Camera();
  if (const auto& culling = LevelPrefabConfig::Current()->m_PerLayerCullingConfig) {
    culling->ApplyCurrentSettings(*camera);
  } else {
    // A track without culling settings gets plain ones, so that layer distances set for an earlier
    // track don't stay on the camera.
    camera->SetSphericalCulling(false);
    camera->SetLayerDistances({});
    camera->SetClip(camera->NearClip(), GlobalGameParameters::Instance()->CameraDefaultCullDistance);
  }
  const Ref<SpecialLevelConfig>& mission = The::LevelChanger()->SelectedSpecialLevelConfig();
  // Regular levels have no mission and follow the general switch alone; a mission can refuse
  // boosters for itself.
  if (The::BoostersParameters()->internalData.BoostersEnabled && (!mission || mission->isBoostersAvailable)) {
    boostersStartScreenPreview_ = New<BoostersStartScreenPreview>();
    boostersStartScreenPreview_->Activate();
  }
  // The arrival needs the boss's car and the scene as well as a boss level. If one of them is
  // lacking, the ordinary start screen comes instead.
  if (BossFightHelper::IsBossLevel() && BotCarsLoader::Instance()->CurrentBossCar() &&
      BossCutScene::Instance()) {
    ShowArrivalOfBoss();
  } else {
    if (mission) {
      The::UIController()->ShowSpecialLevelStartScreenUI();
    } else {
      The::UIController()->ShowStartScreenUI();
    }
    The::CameraAnimator()->SetCameraRelativeToTransform(
        The::PlayerCar()->transform(), The::CameraParameters().StartScreenPlace(), false, true);
  }
  // Comes last because IsLevelReady relies on it. It isn't reset here for later levels.
  isInitialLevelSetupCompleted_ = true;
}

void LevelSetupUtility::ShowArrivalOfBoss() {
  BossCutScene& scene = *BossCutScene::Instance();
  scene.SetData(LevelPrefabConfig::Current(), The::PlayerCar(), BotCarsLoader::Instance()->CurrentBossCar());
  // The start screen is left to the callback of the arrival, while the camera move below is begun
  // right away.
  scene.PlayArrive({this, [] { The::UIController()->ShowStartScreenUI(); }});
  const CameraParametersData& camera = The::CameraParameters();
  // Replaces the start screen's field of view, which SetupLevelBeforeLoad has set.
  The::CameraAnimator()->SetFov(camera.BossScreenFov());
  The::CameraAnimator()->BlendCameraRelativeToTransform(
      *scene.CameraTarget(), camera.BosCutSceneStartParameters, camera.BosCutSceneFinishParameters,
      camera.BossCutSceneTransitionTime, camera.BossCutSceneTransitionCurve);
}

// Can be asked at any time: it is false while the service doesn't exist, before the first setup
// has completed and while gameplay is paused.
bool LevelSetupUtility::IsLevelReady() {
  return The::LevelSetupUtility() && The::LevelSetupUtility()->IsInitialLevelSetupCompleted() &&
         !GetUpdater(EUpdateLayer::Gameplay)->IsPaused();
}

void LevelSetupUtility::StartupLevel() {
  UIPopupWindowsController& popups = The::UIController()->Popups();
  // Who presses the start races: what hasn't come by now waits for the next time, or it would open over him.
  if (The::ViewTriggerService()) The::ViewTriggerService()->EndWithThisView();
  popups.RefuseWaiting(The::UIController()->CurrentActiveScreenUI()->PopupContext());
  // Only what insists is still on its way. What leaves the start button free may be left.
  const Ref<UIPopupWindowBase>& popup = popups.ActivePopup();
  // With no popup the start goes on, and so it does with an active one that leaves the background
  // input on. One that is still loading with none active, or one that blocks the input, ends the
  // attempt, and the player has to press again.
  if (popups.IsAnyPopupShownOrBeingLoaded() && !(popup && !popup->DisableBackgroundInputWhenShown())) return;
  if (!_viewTriggerHandler) return StartupLevelAtOnce();
  // The handler answers through the callback. On false nothing more happens, and the start screen
  // stays as it is.
  _viewTriggerHandler->TryStartRace({this, [this](bool mayStart) {
                                       if (mayStart) StartupLevelAtOnce();
                                     }});
}

void LevelSetupUtility::StartupLevelAtOnce() {
  LevelStartupActionsQueue::Instance()->ExecuteStartupActions(
      Bind<&LevelSetupUtility::OnAllLevelStartupActionsWasExecuted>(this));
}

// Both ways end in StartCurrentLevel: directly, or from the callback of the countdown when the
// boss is on show.
void LevelSetupUtility::OnAllLevelStartupActionsWasExecuted() {
  const auto& boss = BossCutScene::Instance();
  if (!boss || !boss->IsShown()) return The::LevelChanger()->StartCurrentLevel();
  boss->PlayCountdown({this, [] {
                         // The boss scene is put away before the race starts, as the new level
                         // takes over from there.
                         BossCutScene::Instance()->HideAfterPlayerStart();
                         The::LevelChanger()->StartCurrentLevel();
                       }});
  // Runs right after the countdown has been set going, not after its end, so the screen is there
  // while it counts.
  The::UIController()->ChangeScreenUITo<CountdownScreenUI>();
}

}  // namespace Ortavia::Velodash
