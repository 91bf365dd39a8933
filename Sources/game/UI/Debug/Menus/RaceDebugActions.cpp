/*
 * Lets debug buttons steer the running race: finish or restart it, respawn or protect the player's
 * car, and switch bots. Finishing a race and handing the car to a bot are tasks, because they must
 * wait for the level or for the end of the frame, and their waits are bound to the component's
 * life. The bot is put back at each race start through a subscription held while its switch is on.
 * A second component steps through plain background colours in place of the sky and starts over
 * after a level transition. Button labels are derived from the state after each change.
 */
#include "Sources/game/UI/Debug/Menus/RaceDebugActions.h"

#include <array>

#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/Actors/Car/CarInvulnerability.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Camera/CameraEffects.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Level/BotCarsLoader.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/LevelDesign/TrackSideUtilities.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/SpecialLevels/MilitaryBaseModeLevel.h"
#include "Sources/game/SpecialLevels/ZombieModeLevel.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/UI/Debug/DebugMenuUI.h"
#include "Sources/game/UI/Debug/Menus/LevelSelectorDebugMenu.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash::DebugUI {

REFLECT(RaceDebugActions) {
  BASE(Component);
  FIELD(menu);
  FIELD(toggleBots);
  FIELD(togglePlayerBot);
  METHOD(RespawnPlayer);
  METHOD(MakeInvulnerable);
  METHOD(RestartLevel);
  METHOD(ChooseBossAndLevel);
  METHOD(CompleteLevel);
  METHOD(CompleteAndWinLevel);
  METHOD(ToggleBots);
  METHOD(TogglePlayerBot);
  METHOD(ToggleZombiesBlood);
}
REFLECT(DebugChromakeyToggle) {
  BASE(Component);
  FIELD(toggleChromakeyButton);
  METHOD(ToggleChromakey);
}

// ---- The level ----

void RaceDebugActions::RestartLevel() {
  menu->GoToLevel({.levelIndex = The::PlayedLevels()->CurrentLevelIndex()});
}
void RaceDebugActions::ChooseBossAndLevel() {
  // Set before the submenu is made active, so that it is already in force when the submenu opens.
  menu->GetDebugSubMenu<BossLevelSelectorDebugMenu>()->WaitForLevelSelection = true;
  menu->SetActiveMenu<BossLevelSelectorDebugMenu>();
}

Task<> RaceDebugActions::Finish(bool wins) {
  menu->CloseDebugMenu();  // a race that begins needs its time
  // Ends when a level is running or when one is ready to be started.
  co_await Until([] { return Level::Current() || LevelSetupUtility::IsLevelReady(); }, Life());
  // With no level running, the wait can only have ended because one is ready, so it is started
  // here.
  if (!Level::Current()) The::LevelSetupUtility()->StartupLevelAtOnce();
  co_await Until([] { return Level::Current() && Level::Current()->IsStarted(); }, Life());
  const Ref<Level> level = Level::Current();
  if (level->IsCompleted()) co_return;  // it would be rewarded again
  const RaceEvents& events = *The::RaceEvents();
  // This mode is won through its targets, so a win reports each of them destroyed and skips the
  // common finish below. A loss takes the common way.
  if (const auto base = As<MilitaryBaseModeLevel>(level); base && wins) {
    // The number is read once, before the first event, so it does not matter if the events lower
    // it: 3 targets give 3 events.
    for (int targets = base->NumberOfTargetsToDestroy(); targets > 0; --targets)
      events.MilitaryBaseModeTargetDestroyed.Invoke();
    co_return;
  }
  events.PlayerFinished.Invoke();
  // Comes after the event, so that first place replaces any place given while the event was
  // handled.
  if (wins) level->SetPlayerCarPlaceInRace(1);
}

void RaceDebugActions::ToggleZombiesBlood() {
  if (const auto level = As<ZombieModeLevel>(Level::Current())) level->DebugToggleZombiesBlood();
}

// ---- Cars ----

void RaceDebugActions::RespawnPlayer() {
  if (The::PlayerCar() && LevelPrefabConfig::Current()) The::PlayerCar()->TriggerRespawn(0);
}
void RaceDebugActions::MakeInvulnerable() {
  if (The::PlayerCar()) The::PlayerCar()->Invulnerability()->ActivateDebugInvulnerability();
}

void RaceDebugActions::ToggleBots() {
  using Bots = BotsNumberOnLevelCalculationUtility;
  // The switch is not kept in this component, so the label is read from where it lives.
  Bots::SetIsBotsDisabled(!Bots::IsBotsDisabled());
  ShowSwitches();
}

void RaceDebugActions::TogglePlayerBot() {
  playerBot = !playerBot;
  ShowSwitches();
  if (playerBot) {
    // The subscription serves the races to come, and the direct call below serves the one that is
    // running.
    raceStarted_ = The::RaceEvents()->RaceStarted.Subscribe({this, [this] { DriveByBot().Forget(); }});
    return DriveByBot().Forget();
  }
  // Dropping the subscription keeps the next race from bringing the bot back.
  raceStarted_ = {};
  The::InputController()->SetInputModule<PlayerCarControlInputModule>();
  if (const auto bot = The::PlayerCar()->Get<AIIndependentCarBehaviour>()) Destroy(Ref<Component>(bot));
}
Task<> RaceDebugActions::DriveByBot() {
  if (!The::PlayerCar()) co_return;  // the next race has one
  SceneObject& car = The::PlayerCar()->sceneObject();
  // This runs at the switch and again at each race start, so a car that already has the behaviour
  // must not get a second one.
  if (!car.Get<AIIndependentCarBehaviour>()) car.Add<AIIndependentCarBehaviour>();
  co_await EndOfFrame(Life());  // the race that begins gives the car to the player
  The::InputController()->SetIdleInputModule();
}

void RaceDebugActions::ShowSwitches() {
  // The labels name what the next press does, not the present state.
  toggleBots->SetLabel(BotsNumberOnLevelCalculationUtility::IsBotsDisabled() ? "Enable Bots"
                                                                             : "Disable Bots");
  togglePlayerBot->SetLabel(playerBot ? "Disable player bot" : "Enable player bot");
}

// ---- The sky ----

struct ChromakeyColor {
  Color color;
  const char* name;
};
static const std::array chromakeyColors{ChromakeyColor{{0, 1, 0, 1}, "Green"},
                                        ChromakeyColor{{0, 0, 1, 1}, "Blue"}};

void DebugChromakeyToggle::OnCreate() {
  listens_.To<&DebugChromakeyToggle::OnLevelTransitionCompleted>(The::LevelEvents()->LevelTransitionCompleted,
                                                                 this);
  ShowState();
}
void DebugChromakeyToggle::OnLevelTransitionCompleted() {
  // The exchange goes back to the first colour and tells whether one was in use. At 0 the sky was
  // there and nothing has to be undone.
  if (std::exchange(currentChromakeyColorIndex, 0) == 0) return;
  The::CameraAnimator()->Camera()->Get<CameraBackgroundColor>()->RestoreDefaultBackgroundColor();
  ShowState();
}

void DebugChromakeyToggle::ToggleChromakey() {
  // With two colours the presses go 0 to green, 1 to blue, and 2 back to the sky and to index 0.
  // Decided up front, because the index moves on below.
  const bool isKeyed = currentChromakeyColorIndex < chromakeyColors.size();
  const auto background = The::CameraAnimator()->Camera()->Get<CameraBackgroundColor>();
  for (const Ref<SkydomeActiveState>& dome : Scene::FindAll<SkydomeActiveState>(true))
    isKeyed ? dome->Disable() : dome->Enable();
  if (isKeyed) {
    // Uses the present colour and then steps to the next, which ShowState names on the button.
    background->SetBackgroundColor(chromakeyColors[currentChromakeyColorIndex++].color);
    LevelConfig::RemoveSkybox();
  } else {
    background->RestoreDefaultBackgroundColor();
    The::LevelChanger()->GetCurrentLevelConfig()->RestoreSkybox();
    currentChromakeyColorIndex = 0;
  }
  ShowState();
}
void DebugChromakeyToggle::ShowState() {
  // After green the index is 1 and the label offers blue. After blue it is 2, past the last
  // colour, and the label offers to switch off.
  toggleChromakeyButton->SetLabel(currentChromakeyColorIndex < chromakeyColors.size()
                                      ? std::string("Enable Chromakey: ") +
                                            chromakeyColors[currentChromakeyColorIndex].name
                                      : "Disable Chromakey");
}

}  // namespace Ortavia::Velodash::DebugUI
