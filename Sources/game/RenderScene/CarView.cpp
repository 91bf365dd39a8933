#include "Sources/game/RenderScene/CarView.h"

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Values/Constants.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Texture.h"
#include "engine/scene/Layers.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Image.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace Ortavia::UI {

REFLECT(CarView) {
  BASE(Component);
  FIELD(eye);
  FIELD(fieldOfView);
}

/// Who has which place below the world. No camera sees two.
static Static<std::vector<const CarView*>> places;
static Vec3 TakePlace(const CarView& view) {
  constexpr float below = 1000, apart = 50;  // metres
  auto free = std::ranges::find(*places, nullptr);
  if (free == places->end()) free = places->insert(free, nullptr);
  *free = &view;
  return {0, -below - apart * float(free - places->begin()), 0};
}

void CarView::Show(CarLook look) {
  look_ = std::move(look);
  ++wishes_;
  if (stage_) Dress().Forget();
}

Task<> CarView::Open() {
  co_await NextFrame(Point::Update, Life());  // a window that is only loaded ahead is off again by then
  auto source = Assets::Get<SceneObject>(Constants::PlayerCarForGaragePrefabAddress);
  if (!source || stage_ || !IsActiveAndEnabled()) co_return;
  stage_ = SceneObject::Make("Stage");
  stage_->transform().SetPosition(TakePlace(*this));
  Instantiate(source, &stage_->transform());

  auto image = Get<RawImage>();
  Vec2 size = image->rect().Size();
  auto camera = SceneObject::Make("Camera", &stage_->transform())->Add<Camera>();
  camera->SetCullingMask(1u << Constants::GarageSceneLayer());
  camera->SetShowsSky(false);
  camera->SetBackgroundColor({0, 0, 0, 0});
  camera->SetEnvironment(New<Environment>());
  camera->SetFieldOfView(fieldOfView * size.y / size.x);
  camera->transform().SetLocalPosition(eye);
  camera->transform().LookAt(stage_->transform().Position() + Vec3(0, 0.68f, 0));
  camera->SetTargetTexture(New<RenderTexture>(int(size.x), int(size.y)));
  image->texture = camera->TargetTexture();
  Dress().Forget();
}

void CarView::OnDisable() {
  Get<RawImage>()->texture = nullptr;
  std::ranges::replace(*places, static_cast<const CarView*>(this), nullptr);
  if (stage_) Destroy(std::exchange(stage_, nullptr));
}

Task<> CarView::Dress() {
  auto car = stage_->GetInChildren<CarVisualConfigurator>();
  if (car->IsCarSetupProcessIsRunning()) co_return;  // whoever waits for it sees the new wish
  int done;
  do {
    done = wishes_;
    try {
      co_await CarLook::PutOn(car, look_.tier ? look_ : CarLook::OfPlayer(), Constants::GarageSceneLayer());
    } catch (const std::exception&) {
      LogException(std::current_exception(), "a car in a window");
    }
  } while (car && done != wishes_);
}

}  // namespace Ortavia::UI
