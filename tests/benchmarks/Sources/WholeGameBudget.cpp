/*
 * Checks the game as a whole, with pictures: the memory it holds after all tracks and twenty
 * windows have been shown, and the time of a frame in a race. Both are done at two heights of the
 * picture. The helpers step the game where only time must pass and draw where textures and meshes
 * should really be used.
 */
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

// Expects a level that is ready. The pause is awaited before the readiness, because the old level
// may still count as ready right after the call.
void GoToTrack(DrawnGame& game, int index) {
  The::LevelChanger()->SetCurrentLevelIndex(index);
  The::LevelSetupUtility()->PerformLevelTransition(false, false);
  while (!GetUpdater(EUpdateLayer::Gameplay)->IsPaused()) game.Step();
  while (!LevelSetupUtility::IsLevelReady()) game.Draw();
  for (int i = 0; i < 50; ++i) game.Step();  // the transition's window goes
  for (int i = 0; i < 3; ++i) game.Draw();
}

void LookAt(DrawnGame& game, const std::string& window) {
  Ref<SceneObject> shown =
      Instantiate(Assets::Get<SceneObject>("UI/Screen/" + window), &*The::UIController()->windowsLayer);
  shown->SetActive(true);
  for (int i = 0; i < 3; ++i) game.Draw();
  Destroy(shown);
  // Gives the game twenty frames to let go of the window before the next one comes.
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
  // Spreads the tracks among the windows, both from last to first. With 24 tracks, the first
  // window is followed by tracks 23 to 19, and each later one by a single track, down to 0. With
  // 14, the first six windows are followed by none.
  for (int left = int(std::size(windows)); left > 0; --left) {
    LookAt(game, windows[left - 1]);
    while (track >= left) GoToTrack(game, --track);
  }
  // Read while the game still lives, so what the last track holds is counted.
  return double(ResidentMemory()) / 1024;
}

/// Seconds of a picture, with the frame that leads to it.
double DrawRace(int height) {
  DrawnGame game(height);
  The::LevelSetupUtility()->StartupLevelAtOnce();
  AIIndependentCarBehaviour::TakeOverPlayerCar();
  for (int i = 0; i < 250; ++i) game.Step();
  // The best of fifty single frames counts, so a disturbance by the rest of the machine hardly
  // shows.
  return BestOf(50, [&] { return SecondsOf([&] { game.Draw(); }); });
}

const Benchmark memory([] {
  CheckBudget("all tracks and twenty windows, at 540 × 960", 250, "MB", SeeAll(960));
});
const Benchmark largeMemory([] {
  CheckBudget("all tracks and twenty windows, at 1080 × 1920", 250, "MB", SeeAll(1920));
});
const Benchmark race([] {
  CheckBudget("a race with its interface, at 540 × 960", 16.6, "ms", DrawRace(960));
  CheckBudget("a race with its interface, at 1080 × 1920", 16.6, "ms", DrawRace(1920));
});

}  // namespace
