/*
 * Dresses cars from the banks and measures the result: where body and wheels lie, which material
 * they carry, how many colliders and trails are left, and which look wins when several are wanted.
 * A tier is given to a car, its body loads over some frames, and the tests wait for that before
 * they check. Tires, skins and neons go on after the body is there. The last two tests interfere
 * with the loading, by a body address that leads nowhere and by destroying the cars halfway.
 */
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/CarBody.h"
#include "Sources/game/Actors/Car/CarSpeedEffects.h"
#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Actors/Car/PlayerCarVisualRefreshUtility.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Track/RaceLayers.h"
#include "engine/assets/Assets.h"
#include "engine/physics/BoxCollider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"
#include "tests/Sources/game/ProfileTest.h"

using namespace Ortavia::Velodash;

/// Every car that the player may own, in its tiers, with any wheels.
TEST_F(ProfileTest, EachCarStandsOnItsWheelsAndTakesThePaint) {
  Ortavia::UpdateLayersManager::Create(Ortavia::UpdatesSystem::Instance());
  auto shown = Instantiate(Assets::Get<SceneObject>("PlayerCar_Garage"))->Get<CarVisualConfigurator>();
  auto tires = The::CarTiresBank()->ItemsT();
  auto skins = The::CarSkinsBank()->ItemsT();
  auto neons = The::CarNeonsBank()->ItemsT();
  size_t number = 0;
  for (const auto& car : The::CarBank()->ItemsT()) {
    for (const auto& tier : car->tiers) {
      SCOPED_TRACE(tier->carAssetReference.Address());
      shown->SetCar(tier, false).Forget();
      WaitUntil([&] { return !shown->IsCarSetupProcessIsRunning(); }, "the body is there");
      // The number runs on over all cars and tiers, and the remainder wraps it round each bank:
      // number 7 in a bank of 5 takes entry 2.
      const auto& skin = skins[number % skins.size()];
      shown->ApplySkin(skin);
      shown->ApplyTire(tires[number % tires.size()]);
      // Raised in the last of the three picks, so skin, tire and neon of one round share the same
      // number.
      shown->ApplyNeon(neons[number++ % neons.size()]);
      Frames(2);

      auto levels = shown->carBodyObject->Get<CarBody>()->CarBodyLODs;
      ASSERT_TRUE(levels);
      // The first child stands for the body's shape. Its underside must be more than 3 cm above
      // the ground at height 0.
      Bounds body = levels->transform().Child(0).sceneObject().Get<Renderer>()->WorldBounds();
      EXPECT_GT(body.Min().y, 0.03f);
      // The paint has to reach each level of detail, or the car would change its colour with the
      // distance.
      for (const auto& level : levels->transform().Children())
        EXPECT_EQ(level->Get<Renderer>()->GetMaterial()->Address(), skin->bodyMaterial.Address());
      for (const auto& tire :
           {shown->tireForwardLeft, shown->tireForwardRight, shown->tireBackLeft, shown->tireBackRight}) {
        Bounds wheel = tire->GetInChildren<Renderer>()->WorldBounds();
        EXPECT_NEAR(wheel.Min().y, 0, 0.02f);
        // Centre plus half the width gives the outer edge from the middle of the car: at -0.9 with
        // 0.12 it is 1.02, which is within 1.06.
        EXPECT_LT(std::abs(wheel.center.x) + wheel.extents.x, 1.06f);
        // Front to back, the wheels must lie between the two ends of the body.
        EXPECT_GT(wheel.Min().z, body.Min().z);
        EXPECT_LT(wheel.Max().z, body.Max().z);
      }
      EXPECT_TRUE(shown->currentNeon->GetInChildren<Renderer>());
    }
  }
  // Shows that the loops really ran, as an empty bank would pass without a check. A tier added or
  // taken away changes this number.
  EXPECT_EQ(number, 80u);
  Destroy(&shown->sceneObject());
}

struct SeenCarTest : ProfileTest {
  SeenCarTest() : ProfileTest({}, true) {}
};
TEST_F(SeenCarTest, SettlesOnTheRoadWithWhicheverBody) {
  Ortavia::UpdateLayersManager::Create(Ortavia::UpdatesSystem::Instance());
  SeparateRaceLayers();
  auto road = SceneObject::Make("Road");
  road->SetLayer(LayerByName("Road"));
  road->Add<BoxCollider>()->SetSize({60, 2, 60});
  // The box is 2 high and centred at -1, so its upper face, the road, lies at height 0.
  road->transform().SetPosition({0, -1, 0});
  for (const char* address : {"PlayerCar", "AICarTemplate"}) {
    SCOPED_TRACE(address);
    auto car = Instantiate(Assets::Get<SceneObject>(address))->Get<CarActor>();
    auto looks = car->Get<CarVisualConfigurator>();
    // Both bodies go onto the same car in turn, so the second round also shows that the first body
    // was cleared away.
    for (int id : {3, 7}) {  // an off-roader, and a buggy with wheels of two sizes
      looks->SetCar(The::CarBank()->GetCarTier(id, 1), false).Forget();
      WaitUntil([&] { return !looks->IsCarSetupProcessIsRunning(); }, "the body is there");
      looks->ApplyTire(The::CarTiresBank()->GetItemT(1));
      looks->ApplyNeon(The::CarNeonsBank()->GetItemT(1));
      // Lets the car come to rest on the road before its height is measured, 4 to 8 cm here.
      Seconds(2);
      EXPECT_EQ(car->CarColliders().size(), 2u);  // shell and bumper, none of the old body
      EXPECT_EQ(looks->trailHandler->Trails.size(), 2u);
      EXPECT_EQ(looks->particlesHandler->particles.size(), 2u);
      EXPECT_NEAR(car->transform().Position().y, 0.06f, 0.02f);
      for (const auto& tire :
           {looks->tireForwardLeft, looks->tireForwardRight, looks->tireBackLeft, looks->tireBackRight})
        EXPECT_NEAR(tire->GetInChildren<Renderer>()->WorldBounds().Min().y, 0, 0.03f);
    }
    // Removed at once, because the next car starts in the same place and would meet this one.
    DestroyNow(&car->sceneObject());
  }
}

TEST_F(ProfileTest, TheLatestWishForALookCountsAndALostBodyChangesNothing) {
  PlayerCarActor::SetupPlayerCarAsync(nullptr).Forget();
  WaitUntil([] { return The::PlayerCar() && The::PlayerCar()->CarBody(); }, "the car");
  Ref<PlayerCarActor> car = The::PlayerCar();
  auto looks = car->Get<CarVisualConfigurator>();
  int answers = 0;
  auto ask = [&](int id) {
    auto look = New<CarOverrideParameters>(The::CarBank()->GetItemT(id), 0, true, true, true);
    PlayerCarVisualRefreshUtility::RefreshCarVisual(car, look, {car, [&answers] { ++answers; }});
  };
  // Three wishes in one go, none of which may be answered before the call returns.
  for (int id : {2, 3, 4}) ask(id);
  EXPECT_EQ(answers, 0);
  WaitUntil([&] { return answers > 0; }, "the look");
  // The wait ended with the first answer, so all three must come together, though just the last
  // car is put on.
  EXPECT_EQ(answers, 3);
  const Ref<CarTier> last = The::CarBank()->GetCarTier(4, 0);
  EXPECT_EQ(looks->CurrentCarTier(), last);

  const Ref<SceneObject> body = looks->carBodyObject;
  auto& lost = The::CarBank()->GetCarTier(5, 0)->carAssetReference;
  // Changes the tier in the shared bank, so the old address must be put back before the car is
  // asked for again.
  const auto kept = std::exchange(lost, AssetRef<SceneObject>("CarBodies/Nowhere"));
  ask(5);
  WaitUntil([&] { return answers == 4; }, "an answer all the same");
  // Reading the log also empties it, which removes the error that was expected here.
  EXPECT_NE(TakeLog().find("CarBodies/Nowhere"), std::string::npos);
  // A body that can't be loaded still gets an answer, and the car keeps the old body, still
  // active.
  EXPECT_EQ(looks->carBodyObject, body);
  EXPECT_TRUE(body->ActiveSelf());
  lost = kept;
  // The failure isn't remembered: with the address restored, the same wish brings a new body.
  ask(5);
  WaitUntil([&] { return answers == 5; }, "the next look");
  EXPECT_NE(looks->carBodyObject, body);
}

TEST_F(ProfileTest, ACarMayGoWhileItsBodyIsLoaded) {
  Ortavia::UpdateLayersManager::Create(Ortavia::UpdatesSystem::Instance());
  PlayerCarActor::SetupPlayerCarAsync(nullptr).Forget();
  WaitUntil([] { return The::PlayerCar() && The::PlayerCar()->CarBody(); }, "the car");
  Ref<PlayerCarActor> car = The::PlayerCar();
  int answers = 0;
  for (int i = 0; i < 2; ++i)
    PlayerCarVisualRefreshUtility::RefreshCarVisual(car, nullptr, {car, [&answers] { ++answers; }});
  auto shown = Instantiate(Assets::Get<SceneObject>("PlayerCar_Garage"))->Get<CarVisualConfigurator>();
  Task<> dressed = shown->SetCar(The::CarBank()->GetCarTier(3, 0), false);
  // Both objects go while their bodies are still loading. The work must run to its end without
  // them.
  DestroyNow(&car->sceneObject());
  DestroyNow(&shown->sceneObject());
  // Waiting for both answers also matters for the test itself, as the callbacks write to a local
  // variable by reference.
  WaitUntil([&] { return dressed.Done() && answers == 2; }, "both have ended");
  EXPECT_EQ(TakeLog(), "");
}
