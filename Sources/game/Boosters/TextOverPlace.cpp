#include "Sources/game/Boosters/TextOverPlace.h"

#include "engine/render/Camera.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(TextOverPlace) {
  BASE(Component);
  FIELD(canvas);
  FIELD(text);
}

void TextOverPlace::OnCreate() { canvas->transform().SetParent(nullptr, false); }
void TextOverPlace::OnEnable() { canvas->SetActive(true); }
void TextOverPlace::OnDisable() {
  if (canvas) canvas->SetActive(false);
}
void TextOverPlace::OnDestroy() {
  if (canvas) Destroy(canvas);
}

void TextOverPlace::OnLateUpdate() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  Vec3 seen = camera->WorldToViewport(transform().Position());
  text->SetEnabled(seen.z > 0);
  text->Get<RectTransform>()->SetAnchors(Vec2(seen), Vec2(seen));
}

}  // namespace Ortavia::Velodash
