/*
 * Shows the player's car in a window by filming it on a stage built for this view. Show sets up
 * stage, car, camera and texture, then leaves the dressing to a detached Dress; OnDisable takes it
 * all down. As both tasks wait between steps, they check afterwards what is still there.
 */
#include "Sources/game/RenderScene/PlayerCarView.h"

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Car/Car.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Services/The.h"
#include "engine/assets/Assets.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Texture.h"
#include "engine/scene/Layers.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Image.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace Ortavia::UI {

REFLECT(PlayerCarView) {
  BASE(Component);
  FIELD(eye);
  FIELD(fieldOfView);
}

Task<> PlayerCarView::Show() {
  co_await NextFrame(Point::Update, Life());  // a window that is only loaded ahead is off again by then
  auto source = Assets::Get<SceneObject>("PlayerCar_Garage");
  // A stage that is already there means an earlier Show has done the work, so a second call builds
  // nothing.
  if (!source || stage_ || !IsActiveAndEnabled()) co_return;
  stage_ = SceneObject::Make("Stage");
  stage_->transform().SetPosition({0, -500, 0});
  Ref<SceneObject> car = Instantiate(source, &stage_->transform());

  auto image = Get<RawImage>();
  Vec2 size = image->rect().Size();
  auto camera = SceneObject::Make("Camera", &stage_->transform())->Add<Camera>();
  camera->SetCullingMask(LayerMask({"GarageRender"}));
  camera->SetShowsSky(false);
  // Zero alpha leaves the area around the car transparent in the texture.
  camera->SetBackgroundColor({0, 0, 0, 0});
  camera->SetEnvironment(New<Environment>());
  // Scales the angle by the image's proportions: a fieldOfView of 30 on an image of 800 by 400
  // gives the camera 15.
  camera->SetFieldOfView(fieldOfView * size.y / size.x);
  camera->transform().SetLocalPosition(eye);
  camera->transform().LookAt(stage_->transform().Position() + Vec3(0, 0.68f, 0));
  auto texture = New<RenderTexture>(int(size.x), int(size.y));
  camera->SetTargetTexture(texture);
  image->texture = texture;
  Dress(car, camera).Forget();
}

void PlayerCarView::OnDisable() {
  Get<RawImage>()->texture = nullptr;
  // The car and the camera hang below the stage and go with it. The emptied stage_ lets a later
  // Show build a new one.
  if (stage_) Destroy(std::exchange(stage_, nullptr));
}

Task<> PlayerCarView::Dress(Ref<SceneObject> car, Ref<Camera> camera) {
  auto looks = car->Get<CarVisualConfigurator>();
  co_await looks->SetCar(UnlockCommonHelper::GetCarTierCurrent(), false);
  if (!car) co_return;  // the window has closed
  PlayerProfile& profile = *The::PlayerProfile();
  looks->ApplyTire(The::CarTiresBank()->GetItemT(profile.CarTireDatas().SelectedId()));
  looks->ApplySkin(The::CarSkinsBank()->GetItemT(profile.CarSkinDatas().SelectedId()));
  // Set after tires and skin, so that parts they add are on the one layer that this camera draws.
  car->SetLayerOfAll(LayerByName("GarageRender"));
  co_await EndOfFrame();  // its wheels have come to their places
  // The stage may have been destroyed during the wait, and the camera with it.
  if (camera) camera->SetStill();
}

}  // namespace Ortavia::UI
