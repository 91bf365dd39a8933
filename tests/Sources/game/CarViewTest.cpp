/*
 * Puts car views on a canvas and checks which car stands in the scene for each of them. A view is
 * given a look through Show, the body loads over some frames, and the test then looks at the
 * configurators found in the scene. Without a call to Show a view presents the player's current
 * car.
 */
#include "Sources/game/RenderScene/CarView.h"

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "engine/assets/Assets.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "tests/Sources/game/ProfileTest.h"

using Ortavia::UI::CarView;

namespace {

class CarViewTest : public ProfileTest {
 protected:
  CarViewTest() {
    Ortavia::UpdateLayersManager::Create(Ortavia::UpdatesSystem::Instance());
    canvas->Add<Canvas>();
  }
  ~CarViewTest() override { canvas = nullptr; }

  Ref<CarView> Add() {
    // The view is made as a child of the canvas, and its car is found separately in the scene.
    return Instantiate(Assets::Get<SceneObject>("UI/Parts/PlayerCar"), &canvas->transform())->Get<CarView>();
  }
  /// In the order of the views.
  std::vector<Ref<CarVisualConfigurator>> Cars() { return Scene::FindAll<CarVisualConfigurator>(); }
  Ref<SceneObject> canvas = SceneObject::MakeRect("Canvas");
};

}  // namespace

TEST_F(CarViewTest, SeveralCarsAreShownAtOnceEachInItsOwnLook) {
  Ref<CarView> own = Add(), other = Add();
  const Car& buggy = *The::CarBank()->GetItemT(7);
  CarLook look = CarLook::Of(buggy, 2);
  look.skin = The::CarSkinsBank()->GetItemT(3);
  look.tire = The::CarTiresBank()->GetItemT(2);
  look.neon = The::CarNeonsBank()->GetItemT(4);
  other->Show(look);
  Seconds(0.5);
  auto cars = Cars();
  ASSERT_EQ(cars.size(), 2u);
  EXPECT_EQ(cars[0]->CurrentCarTier(), UnlockCommonHelper::GetCarTierCurrent());
  EXPECT_EQ(cars[1]->CurrentCarTier(), buggy.GetTier(2));
  EXPECT_EQ(cars[1]->CurrentCarSkin(), look.skin);
  EXPECT_EQ(cars[1]->CurrentCarTire(), look.tire);
  EXPECT_TRUE(cars[1]->currentNeon->ActiveSelf());
  // The cars stand more than 20 units apart, and each view draws from a texture of its own.
  EXPECT_GT(glm::distance(cars[0]->transform().Position(), cars[1]->transform().Position()), 20);
  EXPECT_NE(own->Get<RawImage>()->texture, other->Get<RawImage>()->texture);

  // Switching a view off takes its car out of the scene. Switched on again, it builds the car anew
  // from the look it kept.
  other->sceneObject().SetActive(false);
  Frames(2);
  EXPECT_EQ(Cars().size(), 1u);
  other->sceneObject().SetActive(true);
  Seconds(0.5);
  ASSERT_EQ(Cars().size(), 2u);
  EXPECT_EQ(Cars()[1]->CurrentCarTier(), buggy.GetTier(2)) << "it remembers";
}

TEST_F(CarViewTest, TheLatestCarIsShownWhateverBecameOfTheOthers) {
  Ref<CarView> view = Add();
  Seconds(0.5);
  auto& lost = The::CarBank()->GetCarTier(5, 0)->carAssetReference;
  const auto kept = std::exchange(lost, AssetRef<SceneObject>("CarBodies/Nowhere"));
  // Four wishes in one frame, the two in the middle for a body that doesn't exist. Neither the
  // earlier car nor the failures may displace car 4.
  for (int id : {3, 5, 5, 4}) view->Show(CarLook::Of(*The::CarBank()->GetItemT(id)));
  Seconds(0.5);
  EXPECT_EQ(Cars()[0]->CurrentCarTier(), The::CarBank()->GetCarTier(4, 0));
  view->Show(CarLook::Of(*The::CarBank()->GetItemT(5)));
  // One frame lets the failing load begin before the next car is wanted.
  Frames(1);
  view->Show(CarLook::Of(*The::CarBank()->GetItemT(6)));
  Seconds(0.5);
  EXPECT_EQ(Cars()[0]->CurrentCarTier(), The::CarBank()->GetCarTier(6, 0));
  EXPECT_NE(TakeLog().find("CarBodies/Nowhere"), std::string::npos);
  lost = kept;
}
