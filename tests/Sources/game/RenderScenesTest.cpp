/*
 * Loads the scenes that the game shows inside its menus, such as the pit stop, the shop and the
 * chests, and checks what they show and when they are there. A test gives a loader a scene's path,
 * asks it to load and lets time pass, because loading and unloading end some frames after they are
 * asked for. The first tests settle how loaders share a scene, in which order they answer and what
 * becomes of wishes that cross each other; the later ones look at the content of single scenes.
 * Loaders with equal ids get the same scene, so a test that goes through several cases with one
 * scene has to unload it in between.
 */
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/GoogleInGameAds/GoogleInGameAdsController.h"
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
#include "engine/assets/Assets.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "tests/Sources/game/ProfileTest.h"

namespace {

class RenderScenesTest : public ProfileTest {
 protected:
  // The logger is handed over before the controller is made, so what the ads say at their start is
  // in the log that is emptied here. Otherwise a test that only asks whether something was logged
  // could pass because of it.
  RenderScenesTest() {
    Ortavia::UpdateLayersManager::Create(Ortavia::UpdatesSystem::Instance());
    The::SetAdsLogger(logger());
    The::SetGoogleInGameAdsController(New<GoogleInGameAdsController>(logger()));
    Frames(5);
    TakeLog();  // the ads' stand-in is ready
  }

  static Ref<RenderSceneLoader> AddLoader(const std::string& scene, int seed = 0) {
    auto loader = SceneObject::Make("Loader")->Add<RenderSceneLoader>();
    // The path and the seed together are the id. Equal ones share a scene, and another seed gets a
    // copy of its own.
    loader->Scene = {.scenePath = "RenderScenes/" + scene, .seed = seed};
    return loader;
  }
  /// The component of a scene that is loaded now.
  template <class T>
  Ref<T> Load(const std::string& scene) {
    auto loader = AddLoader(scene);
    loader->Load();
    // Loading takes some frames, and the component can be asked for only after it. Nothing here
    // unloads the scene, so it stays when this function returns.
    Seconds(0.2);
    EXPECT_TRUE(loader->IsLoaded());
    return As<Component>(loader->CurrentRenderScene())->Get<T>();
  }
  static long Count(std::string_view scene) {
    // Only the names are compared, and they come without the folder: "Garage" and not
    // "RenderScenes/Garage".
    return std::ranges::count(Scene::Loaded(), scene, [](const auto& loaded) { return loaded->Name(); });
  }
};

}  // namespace

TEST_F(RenderScenesTest, EqualIdsShareOneSceneAndSeedsStandApart) {
  Ref<RenderSceneLoader> first = AddLoader("Garage"), same = AddLoader("Garage"),
                         other = AddLoader("Garage", 2);
  std::string told;
  // Digits stand for the callbacks of single requests, capitals for the Loaded events and small
  // letters for the Unloaded events, so the text shows their order.
  auto note = [&](const char* what) { return Action<>(first, [&told, what] { told += what; }); };
  first->Loaded += note("A");
  same->Loaded += note("B");
  first->Unloaded += note("a");
  same->Unloaded += note("b");
  first->Load(note("1"));
  same->Load(note("2"));
  other->Load();
  EXPECT_TRUE(first->IsLoading());
  Seconds(0.2);
  // Each loader answers its request first and raises its event after that, and the loaders come in
  // the order in which they asked.
  EXPECT_EQ(told, "1A2B");
  ASSERT_TRUE(first->CurrentRenderScene());
  EXPECT_EQ(first->CurrentRenderScene(), same->CurrentRenderScene());
  auto place = [](const auto& loader) {
    return As<Component>(loader->CurrentRenderScene())->transform().Position();
  };
  // The copies stand 100 units apart so that they don't get into each other's picture. The seed is
  // 2 and the distance isn't 200, so it doesn't follow from the seed's number.
  EXPECT_TRUE(Same(place(other), place(first) + Vec3(0, 100, 0)));

  told.clear();
  first->Load(note("3"));
  EXPECT_EQ(told, "3A") << "what is there is there at once";
  // One loader's unload takes the scene from all that share it. Both raise Unloaded, and only then
  // is the request itself answered. The first loader is left without a scene that it never gave
  // up, while the one with the other seed keeps its own.
  same->Unload(note("4"));
  Seconds(0.2);
  EXPECT_EQ(told, "3Aab4");
  EXPECT_FALSE(first->IsLoaded() || first->CurrentRenderScene());
  EXPECT_TRUE(other->IsLoaded());
  TakeLog();
}

/// L loads, U unloads, a dot is a frame. Each tells when it is done: by its place, 1 to 9.
TEST_F(RenderScenesTest, WhatWasAskedForLastCounts) {
  // Dots count as places too. In "L.....U.L" the L is 1, the dots are 2 to 6, U is 7, a dot is 8
  // and the last L is 9, so "179" means that all three were answered. In "LUL" the 2 is missing,
  // because an unload that is cancelled before it begins never answers.
  const struct {
    const char *wishes, *told;
    bool isLoaded;
  } cases[] = {
      {"LU", "2", false},                                // never seen
      {"L.U", "13", false},        {"LUL", "13", true},  // the unload is cancelled
      {"L.....UL", "178", true},                         // it has begun, and ends first
      {"L.....U.L", "179", true},                        //
      {"L.....ULU", "179", false}, {"L.....UU", "178", false}, {"U", "1", false},
  };
  for (const auto& [wishes, expected, isLoaded] : cases) {
    SCOPED_TRACE(wishes);
    auto loader = AddLoader("Garage");
    std::string told;
    for (char number = '1'; char wish : std::string_view(wishes)) {
      const Action<> tell(loader, [&told, number] { told += number; });
      if (wish == 'L') loader->Load(tell);
      if (wish == 'U') loader->Unload(tell);
      if (wish == '.') Frames(1);
      ++number;
    }
    Seconds(0.2);
    EXPECT_EQ(told, expected);
    EXPECT_EQ(loader->IsLoaded(), isLoaded);
    EXPECT_FALSE(loader->IsLoading());
    EXPECT_EQ(Count("Garage"), isLoaded);
    // The next case has to begin without the scene, or its first L would find it loaded and answer
    // at once.
    loader->Unload();
    Seconds(0.2);
    TakeLog();
  }
}

TEST_F(RenderScenesTest, AScenesWithoutAnythingToShowIsAnsweredAndLetGo) {
  // One address leads out of the folder to a scene that has nothing to show, the other to no scene
  // at all.
  for (const char* address : {"../Startup", "Nowhere"}) {
    SCOPED_TRACE(address);
    auto loader = AddLoader(address);
    if (address[0] == '.') loader->Scene.sceneAddress = "Startup";
    int told = 0;
    loader->Loaded += {loader, [&] { ++told; }};
    loader->Load({loader, [&] { ++told; }});
    Seconds(0.2);
    // The event and the callback both come even though nothing was loaded, so nobody waits
    // forever. That it failed shows only in the loader's state and in the log.
    EXPECT_EQ(told, 2);
    EXPECT_FALSE(loader->IsLoaded() || loader->IsLoading() || loader->CurrentRenderScene());
    EXPECT_EQ(Count("Startup"), 0);
    EXPECT_NE(TakeLog(), "");
  }
}

TEST_F(RenderScenesTest, AnImageShowsItsSceneWhileItIsOn) {
  auto canvas = SceneObject::MakeRect("Canvas");
  canvas->Add<Canvas>();
  auto part = Assets::Get<SceneObject>("UI/Parts/SceneView");
  auto add = [&](bool unloads) {
    auto view = Instantiate(part, &canvas->transform())->Get<UIRenderSceneImage>();
    // The view is off while it gets its scene, because showing it is what starts the loading. Set
    // afterwards, the path would come too late.
    view->sceneObject().SetActive(false);
    view->sceneLoader->Scene.scenePath = "RenderScenes/Results";
    view->UnloadOnHide = unloads;
    view->sceneObject().SetActive(true);
    return view;
  };
  Ref<UIRenderSceneImage> view = add(false), other = add(false);
  // Until the scene is there the image stays off, since it has no texture to draw.
  EXPECT_FALSE(view->img->Enabled());
  Seconds(0.2);
  auto scene = view->sceneLoader->CurrentRenderScene();
  ASSERT_TRUE(scene);
  EXPECT_TRUE(view->img->Enabled());
  EXPECT_EQ(view->img->texture, scene->SceneCamera()->TargetTexture());
  // Both views name the same scene, so they share one camera and one texture.
  EXPECT_EQ(other->img->texture, view->img->texture);
  EXPECT_TRUE(As<RenderScene>(scene)->Room->ActiveSelf());

  // Without UnloadOnHide, hiding only stops the camera. The scene stays, and showing the view
  // again needs no loading.
  view->sceneObject().SetActive(false);
  EXPECT_FALSE(scene->SceneCamera()->Enabled());
  view->sceneObject().SetActive(true);
  EXPECT_TRUE(scene->SceneCamera()->Enabled());
  EXPECT_EQ(view->sceneLoader->CurrentRenderScene(), scene) << "it has stayed";
  view->sceneObject().SetActive(false);
  // Changed while the view is hidden and taken up when it is shown. The room goes and the
  // background becomes transparent, so that only the object itself is drawn over the menu.
  view->cutOut = true;
  view->sceneObject().SetActive(true);
  EXPECT_FALSE(As<RenderScene>(scene)->Room->ActiveSelf());
  EXPECT_EQ(scene->SceneCamera()->BackgroundColor().a, 0);

  view->UnloadOnHide = true;
  view->sceneObject().SetActive(false);
  Seconds(0.2);
  // The reference to the scene is still held here, but after the unload it has no camera to give.
  EXPECT_FALSE(view->img->texture || scene->SceneCamera());
  EXPECT_EQ(Count("Results"), 0);
  Destroy(canvas);
  TakeLog();
}

TEST_F(RenderScenesTest, OnlyASceneThatIsDrawnIsTheActiveOne) {
  auto main = Scene::Make("MainScene");
  // There has to be another active scene, for this is the one that the game must fall back to.
  Scene::SetActive(*main);
  auto loader = AddLoader("Garage");
  loader->Load();
  // Said before the scene is there. The loader has to remember it and apply it when the loading
  // ends.
  loader->SetRenderSceneRendererState(false);
  Seconds(0.2);
  auto scene = As<RenderScene>(loader->CurrentRenderScene());
  EXPECT_FALSE(scene->Cam->Enabled());
  EXPECT_EQ(&Scene::Active(), &*main);
  loader->SetRenderSceneRendererState(true);
  EXPECT_TRUE(scene->Cam->Enabled());
  EXPECT_EQ(&Scene::Active(), scene->sceneObject().scene());
  scene->DisableRender();
  EXPECT_EQ(&Scene::Active(), &*main);
  // Without a camera the scene can't be drawn, so enabling it must not make it the active one.
  scene->Cam = nullptr;
  scene->EnableRender(true);
  EXPECT_EQ(&Scene::Active(), &*main) << "nothing to see";
}

TEST_F(RenderScenesTest, ThePitStopReplacesTheCarAndTellsOfItOnce) {
  auto pitStop = Load<PitStopRenderScene>("PitStop");
  pitStop->SetCar(3, 0);
  Seconds(0.2);
  // Kept to tell a new paint from a new body: the same tier with another skin has to leave this
  // object in place.
  const Ref<SceneObject> body = pitStop->CurrentCar()->carBodyObject;
  EXPECT_EQ(pitStop->CurrentCar()->CurrentCarTier(), The::CarBank()->GetCarTier(3, 0));
  profile().CarSkinDatas().UnlockAndReceive(2);
  EXPECT_TRUE(profile().CarSkinDatas().TrySelect(2));
  pitStop->SetCar(3, 0);
  Seconds(0.2);
  EXPECT_EQ(pitStop->CurrentCar()->carBodyObject, body) << "it only gets its new paint";
  EXPECT_EQ(pitStop->CurrentCar()->CurrentCarSkin()->ID(), 2);

  std::string told;
  float away = 0;
  // Taken once and used through both turns, so swapping the car must keep the object that carries
  // it and replace only what is inside.
  Transform& place = pitStop->CurrentCar()->transform();
  for (int turn = 1; turn <= 2; ++turn) {
    // The first callback comes while the car is out of sight, and there the test puts in the next
    // tier. The second comes at the end, when the car is back in its place. The text isn't cleared
    // between the turns, so a callback that came twice would show.
    pitStop->PlayUpgradeTier({pitStop,
                              [&, turn] {
                                told += "swap ";
                                away = glm::length(place.LocalPosition());
                                pitStop->SetCar(3, turn);
                              }},
                             {pitStop, [&] { told += "end "; }});
    Seconds(5);
    EXPECT_EQ(told, turn == 1 ? "swap end " : "swap end swap end ");
    EXPECT_GT(away, 10) << "nobody sees it";
    EXPECT_EQ(pitStop->CurrentCar()->CurrentCarTier(), The::CarBank()->GetCarTier(3, turn));
    EXPECT_LT(glm::length(place.LocalPosition()), 0.01f);
  }
  // This one plays without a swap, so neither callback of the turns before may be called again.
  pitStop->PlayUpgradeSpec();
  Seconds(2);
  EXPECT_EQ(told, "swap end swap end ");
  TakeLog();
}

TEST_F(RenderScenesTest, TheShopHasAPlaceForEachCar) {
  auto shop = Load<ShopRenderScene>("Shop");
  // Places beyond the list show its first car: with three places, {7, 3} gives 7, 3, 7. The empty
  // list switches all places off, and the list after it has to bring them back.
  const std::vector<int> cases[] = {{7, 3}, {5}, {}, {2, 3, 4}};
  for (const std::vector<int>& cars : cases) {
    SCOPED_TRACE(cars.size());
    shop->SetCars(cars);
    Seconds(0.2);
    for (size_t i = 0; i < shop->carConfigs.size(); ++i) {
      EXPECT_EQ(shop->carConfigs[i]->sceneObject().ActiveSelf(), !cars.empty());
      if (cars.empty()) continue;
      EXPECT_EQ(shop->carConfigs[i]->CurrentCarTier(),
                The::CarBank()->GetCarTier(i < cars.size() ? cars[i] : cars[0], 0));
    }
  }
  TakeLog();
}

TEST_F(RenderScenesTest, ACarIsShownInTheLookThatWasAskedForLast) {
  auto look = [](int car) {
    return New<RenderSceneWithConfigurableCarContent::Parameters>(
        CarLook::Of(*The::CarBank()->GetItemT(car)));
  };
  auto loader = AddLoader("Results");
  Ref<RenderSceneWithConfigurableCarContent> scene;
  // The callback comes before the scene has any content. Two looks are asked for in a row there,
  // and only the last, car 3, may be shown.
  loader->Load({loader, [&] {
                  scene = As<RenderSceneWithConfigurableCarContent>(loader->CurrentRenderScene());
                  EXPECT_FALSE(scene->IsContentInstantiated());
                  for (int car : {4, 3}) scene->SetParameters(look(car));
                }});
  Seconds(0.2);
  auto car = scene->GetInChildren<CarVisualConfigurator>();
  EXPECT_EQ(car->CurrentCarTier(), The::CarBank()->GetCarTier(3, 0));
  for (int id : {5, 6}) scene->SetParameters(look(id));
  // These parameters say nothing of a car, so they have to be passed over and car 6 stays.
  scene->SetParameters(New<RenderSceneParameters>());
  Seconds(0.2);
  EXPECT_EQ(car->CurrentCarTier(), The::CarBank()->GetCarTier(6, 0));
  // The car has to be on the layer of the scene's camera for that camera to draw it.
  EXPECT_EQ(car->carBodyObject->Layer(), scene->Cam->sceneObject().Layer());
}

TEST_F(RenderScenesTest, PrizesAreShownOneByOne) {
  using Chest = RewardChestRenderScene::ERewardChestType;
  auto chests = Load<RewardChestRenderScene>("Chests");
  for (Chest type : {Chest::Medium, Chest::Wheel}) {
    chests->ShowChestReward(type);
    Seconds(0.5);
    for (const auto& chest : chests->rewardChestPreviewDatas)
      EXPECT_EQ(chest.ChestRewardTransform->sceneObject().ActiveSelf(), chest.RewardChestType == type);
    auto lid = [&] {
      // The type's number is used as an index, so the list in the scene has to be in the order of
      // the enumeration.
      const auto& shown = chests->rewardChestPreviewDatas.at(size_t(type));
      return shown.ChestRewardTransform->Find("Looks/Lid")->LocalEuler().x;
    };
    EXPECT_NEAR(lid(), 0, 0.1f);
    chests->PlayOpenCurrentChestRewardAnimation();
    Seconds(1);
    EXPECT_GT(lid(), 60);
  }
  auto boxes = Load<LootboxPreview>("Lootboxes");
  boxes->ActivatePreview(LootboxChestSize::Money);
  for (const auto& pair : boxes->sizePreviewPairs)
    EXPECT_EQ(pair.preview->ActiveSelf(), pair.size == LootboxChestSize::Money);

  auto boosters = Load<BoosterRenderScene>("Booster");
  Transform& eye = boosters->Get<RenderScene>()->Cam->transform();
  const size_t children = boosters->transform().Children().size();
  // The camera is put at zero so that any move can be seen. CrashNitro has to leave it there,
  // while the boosters shown after it bring it to its target.
  eye.SetLocalPosition({0, 0, 0});
  boosters->ShowBooster(EBoosterType::CrashNitro).Forget();
  Seconds(0.1);
  EXPECT_TRUE(Same(eye.LocalPosition(), Vec3(0)));
  for (EBoosterType type : {EBoosterType::Nitro, EBoosterType::Shield}) {
    boosters->ShowBooster(type).Forget();
    Seconds(0.1);
    // One child more than at the beginning, also after the second booster: each new one replaces
    // the one before.
    EXPECT_EQ(boosters->transform().Children().size(), children + 1);
  }
  EXPECT_TRUE(Same(eye.Position(), boosters->m_PreviewBoosterDatas[0].CameraTargetTransform->Position()));
}

TEST_F(RenderScenesTest, SeveralObjectsStandFarApart) {
  auto sub = SceneObject::Make("Sub")->Add<SingleObjectRenderScene>();
  sub->Pivot = &sub->transform();
  auto scenes = SceneObject::Make("Scenes")->Add<MultiObjectRenderScene>();
  scenes->SubScenePrefab = sub;
  // The scenes stand in a row 100 units apart, the first at 200, so that none shows up in
  // another's picture.
  for (float x : {200.f, 300.f, 400.f})
    EXPECT_NEAR(scenes->CreateSubScene()->transform().Position().x, x, 1e-3f);
  auto box = SceneObject::Make("Box");
  auto first = scenes->SpawnedScenes[0]->Spawn(box), second = scenes->SpawnedScenes[0]->Spawn(box);
  // The first object is replaced by the second, but it is gone only after a frame.
  Frames(1);
  EXPECT_FALSE(first);
  EXPECT_EQ(scenes->SpawnedScenes[0]->transform().Children().size(), 1u);
}
