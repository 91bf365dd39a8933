#include <chrono>

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/assets/Assets.h"
#include "tests/benchmarks/Budget.h"
#include "tests/benchmarks/Sources/DrawnGame.h"
#include "tests/support/WhatIsLeft.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

void GoToTrack(DrawnGame& game, int index) {
  The::LevelChanger()->SetCurrentLevelIndex(index);
  The::LevelSetupUtility()->PerformLevelTransition(false, false);
  while (!GetUpdater(EUpdateLayer::Gameplay)->IsPaused()) game.Step();
  while (!LevelSetupUtility::IsLevelReady()) game.Step();
  for (int i = 0; i < 50; ++i) game.Step();  // the transition's window goes
  for (int i = 0; i < 3; ++i) game.Draw();
}

void LookAt(DrawnGame& game, const std::string& window) {
  Ref<SceneObject> shown =
      Instantiate(Assets::Get<SceneObject>("UI/Screen/" + window), &*The::UIController()->windowsLayer);
  shown->SetActive(true);
  for (int i = 0; i < 3; ++i) game.Draw();
  Destroy(shown);
  for (int i = 0; i < 20; ++i) game.Step();
}

/// In MB, on the last track.
double SeeAll(int height) {
  constexpr const char* windows[] = {
      "StartScreenUI",      "GarageScreenUI_BV",   "UpgradeScreenUI",        "StoreScreenUI",
      "SettingsScreenUI",   "BoosterScreenUI",     "SpecialLevelsScreenUI",  "BossMapScreenUI",
      "BossUnlockScreenUI", "CarUnlockScreenUI",   "CarsOfferScreenUI",      "LevelCompletedUIA",
      "LootboxInfoPopup",   "RateAppPopup",        "NotEnoughMoneyPopupUI",  "SecretBoxScreenUI",
      "SocialNetworkPopup", "UnlockChestScreenUI", "UnlockProgressScreenUI", "DefaultConsumablesRewardPopup"};
  DrawnGame game(height);
  Assets::UseSourcesOfBundles();
  int track = The::LevelsConfig()->LevelsCount();
  for (int left = int(std::size(windows)); left > 0; --left) {
    LookAt(game, windows[left - 1]);
    while (track >= left) GoToTrack(game, --track);
  }
  return double(ResidentMemory()) / 1024;
}

/// In milliseconds, with the frame that leads to it.
double DrawRace(int height) {
  DrawnGame game(height);
  The::LevelSetupUtility()->StartupLevelAtOnce();
  AIIndependentCarBehaviour::TakeOverPlayerCar();
  for (int i = 0; i < 250; ++i) game.Step();
  std::chrono::duration<double, std::milli> least(1e9);
  for (int i = 0; i < 50; ++i) {
    const auto start = std::chrono::steady_clock::now();
    game.Draw();
    least = std::min<decltype(least)>(least, std::chrono::steady_clock::now() - start);
  }
  return least.count();
}

PlayedBudget memory("all tracks and twenty windows, at 540 × 960", 250, "MB", [] { return SeeAll(960); });
PlayedBudget largeMemory("all tracks and twenty windows, at 1080 × 1920", 280, "MB",
                         [] { return SeeAll(1920); });
PlayedBudget race("a race with its interface, at 540 × 960", 16.6, "ms a picture",
                  [] { return DrawRace(960); });
PlayedBudget largeRace("a race with its interface, at 1080 × 1920", 16.6, "ms a picture",
                       [] { return DrawRace(1920); });

}  // namespace
