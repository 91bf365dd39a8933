// Draws a window, a part of the interface or a render scene into a picture, for those who author it:
//   build/release/preview UI/Screen/SettingsScreenUI settings.png
//   build/release/preview UI/Screen/SettingsScreenUI settings.png 2 Russian 2400
//   build/release/preview RenderScenes/Garage garage.png
#include <cstdio>

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/RenderScene/BoosterRenderScene.h"
#include "Sources/game/RenderScene/ContentRenderScenes.h"
#include "Sources/game/RenderScene/LootboxPreview.h"
#include "Sources/game/RenderScene/ObjectRenderScenes.h"
#include "Sources/game/RenderScene/PitStopRenderScene.h"
#include "Sources/game/RenderScene/RewardChestRenderScene.h"
#include "Sources/game/RenderScene/ShopRenderScene.h"
#include "Sources/game/RenderScene/UIRenderSceneImage.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/Values/Constants.h"
#include "engine/assets/Assets.h"
#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "engine/host/Application.h"
#include "engine/host/Device.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/render/Screenshot.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Canvas.h"

using namespace engine;
using namespace Ortavia::Velodash;

/// The game itself, with a player who has come some way: its level lies behind windows without a background.
static void StartGame(ManualClock& clock) {
  Assets::UseSourcesOfBundles();  // or a bar tells what comes
  Preferences::SetText("PlayerProfile", R"({"m_PlayedLevelsCount":11,"m_PlayedLevelsMainCount":11,)"
                                        R"("m_CurrencyAmount":12450,"m_PremiumCurrencyAmount":320})");
  // The start screen, or an offer in front of it.
  while (!LevelSetupUtility::IsLevelReady() || !The::UIController()->CurrentActiveScreenUI()) {
    // Time moves by 0.02 s a frame however long the drawing takes, so two runs come to the same
    // moment. Both the level and a screen have to be there before anything else is put in front of
    // them.
    clock.Advance(0.02);
    FrameLoop::RunFrame();
  }
  // Hides the game's own interface with whatever screen came up; the level stays as the background
  // of the picture.
  The::UIController()->sceneObject().SetActive(false);
}

/// Puts something into a render scene, as windows do.
static void Fill(const Ref<RenderSceneLoader>& loader) {
  // The scene may be of several kinds at once, so the tests below don't exclude each other. Some
  // ask for the type of the scene itself, the later ones for components beside it on the same
  // object.
  const Ref<IRenderScene> scene = loader->CurrentRenderScene();
  if (auto single = As<SingleObjectRenderScene>(scene)) {
    auto car = single->Spawn(Assets::Get<SceneObject>(Constants::PlayerCarForGaragePrefabAddress));
    // Forget() doesn't wait for the work that was started; whatever it still needs falls in the
    // frames that main runs before it takes the picture.
    CarLook::PutOn(car->Get<CarVisualConfigurator>(), CarLook::OfPlayer(), car->Layer()).Forget();
  }
  scene->SetParameters(New<RenderSceneWithConfigurableCarContent::Parameters>(CarLook::OfPlayer()));
  if (auto pitStop = As<PitStopRenderScene>(scene)) pitStop->SetCar(The::PlayerProfile()->SelectedCarID(), 0);
  if (auto shop = As<ShopRenderScene>(scene)) shop->SetCars({7, 3});
  const auto object = As<Component>(scene);
  if (auto chests = object->Get<RewardChestRenderScene>()) {
    chests->ShowChestReward(RewardChestRenderScene::ERewardChestType::Big);
    chests->PlayOpenCurrentChestRewardAnimation();
  }
  if (auto boosters = object->Get<BoosterRenderScene>()) boosters->ShowBooster(EBoosterType::Nitro).Forget();
  if (auto boxes = object->Get<LootboxPreview>()) boxes->ActivatePreview(LootboxChestSize::L);
}

static void ShowScene(const std::string& address, const Ref<SceneObject>& canvas) {
  auto view = Instantiate(Assets::Get<SceneObject>("UI/Parts/SceneView"), nullptr);
  // The view stays off until it has its address, its handler and its parent, so that it wakes up
  // with all three in place.
  view->SetActive(false);
  auto loader = view->Get<RenderSceneLoader>();
  loader->Scene.scenePath = address;
  // The handler lives in the loader's own event, so it takes a plain pointer: a Ref there would be
  // the loader holding itself.
  loader->Loaded += {loader, [loader = &*loader] { Fill(loader); }};
  view->transform().SetParent(&canvas->transform(), false);
  view->SetActive(true);
}

int main(int count, char** arguments) {
  if (count < 3) {
    std::fputs("usage: preview ADDRESS PICTURE.png [SECONDS [LANGUAGE [HEIGHT]]]\n", stderr);
    return 2;
  }
  PrintLogFrom(LogLevel::Assertion);
  // Clock and device are set before the application starts, so that it finds them in place from
  // its first moment.
  ManualClock clock(DateTime(638'000'000'000'000'000, TimeKind::Utc));
  Time::SetClock(&clock);
  DeviceProfile device;  // 1080 pixels wide
  if (count > 4) device.language = arguments[4];
  if (count > 5) device.screenHeight = std::atoi(arguments[5]);
  Device::SetProfile(device);
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / "velodash-preview";
  Application::Start({.window = false, .dataFolder = folder, .firstScene = "Startup"});
  double seconds = count > 3 ? std::atof(arguments[3]) : 2;
  bool found = false;
  {
    // Stands in a block of its own, so that the references to canvas and part are gone before
    // Application::End().
    StartGame(clock);
    Ref<SceneObject> canvas = Instantiate(Assets::Get<SceneObject>("UI/Canvas"));
    Ref<SceneObject> part = Assets::Get<SceneObject>(arguments[1]);
    found = bool(part);
    // Looks first for an object to put on the canvas. What isn't one but exists as an asset is
    // taken for a render scene. The flag also decides the exit code, 0 or 1.
    if (part) {
      Instantiate(part, &canvas->transform())->SetActive(true);
    } else if ((found = Assets::Exists(arguments[1]))) {
      ShowScene(arguments[1], canvas);
    }
    // The default of 2 s makes about 100 frames, in which animations and loading get on before the
    // picture.
    for (double time = 0; time < seconds; time += 0.02) {
      clock.Advance(0.02);
      FrameLoop::RunFrame();
    }
    if (found) Screenshot(arguments[2]);
  }
  Application::End();
  // Without the folder the next run starts with the same player again.
  std::filesystem::remove_all(folder);
  if (!found) std::fprintf(stderr, "There is no %s.\n", arguments[1]);
  return found ? 0 : 1;
}
