/*
 * Keeps a text on a screen canvas over a point in the world, moving its anchors after the camera
 * each late update and hiding it when it is behind the camera or its size is out of bounds.
 */
#include "Sources/game/Boosters/TextOverPlace.h"

#include "engine/render/Camera.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

// Units. Smaller words are only noise, larger ones would cover the player's car.
constexpr float smallestSeen = 24, largestSeen = 85;

REFLECT(TextOverPlace) {
  BASE(Component);
  FIELD(canvas);
  FIELD(text);
  FIELD(height);
}

// Once detached, the canvas no longer follows this object, so the methods below pass on enabling,
// disabling and destruction.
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
  text->rect().SetAnchors(Vec2(seen), Vec2(seen));
  if (height > 0 && seen.z > 0) {
    const float seenHeight = 2 * seen.z * std::tan(glm::radians(camera->FieldOfView()) / 2);  // in metres
    // At 20 metres and a 60 degree view about 23.1 metres are seen, so a height of 1 on a 1080
    // unit canvas gives about 47 units, which is shown. At 10 metres it would be about 94 and
    // hidden.
    const float units = height / seenHeight * canvas->Get<Canvas>()->rect().Size().y;
    text->transform().SetLocalScale(Vec3(units / text->fontSize));
    if (units < smallestSeen || units > largestSeen) text->SetEnabled(false);
  }
}

}  // namespace Ortavia::Velodash
