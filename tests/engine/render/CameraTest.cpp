/*
 * Checks how a camera maps between the world and its picture, how it fits a narrow picture, and
 * which camera counts as the main one. The size of the picture comes from a render texture, so the
 * expected places can be worked out by hand.
 */
#include "engine/render/Camera.h"

#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "tests/engine/Running.h"

namespace engine {
namespace {

class CameraTest : public Running {
 protected:
  static Ref<Camera> Add(const char* tag = "Untagged") {
    auto object = SceneObject::Make("Camera");
    object->SetTag(tag);
    return object->Add<Camera>();
  }
};

TEST_F(CameraTest, PlacesAndRaysLeadBothWays) {
  auto camera = Add();
  camera->SetTargetTexture(New<RenderTexture>(100, 200));
  camera->SetFieldOfView(90);
  camera->transform().SetPose({5, 1, 0}, Euler(0, 90, 0));  // looks along x
  // The point lies 10 m ahead and 5 m up. At 90 degrees the picture reaches 10 m up at that depth,
  // so the point is halfway up the upper half: 200 * 0.75 = 150. The third value is the depth.
  Vec3 seen = camera->WorldToScreen({15, 6, 0});
  EXPECT_NEAR(seen.x, 50, 1e-3);
  EXPECT_NEAR(seen.y, 150, 1e-3);
  EXPECT_NEAR(seen.z, 10, 1e-4);
  Ray ray = camera->ScreenToRay({50, 150});
  EXPECT_TRUE(Same(ray.origin, Vec3(5, 1, 0)));
  EXPECT_NEAR(glm::distance(ray.direction, Normalize(Vec3(2, 1, 0))), 0, 1e-5);
  EXPECT_THROW(camera->SetClip(0, 100), ArgumentError);
  EXPECT_THROW(camera->SetClip(2, 1), ArgumentError);
}

TEST_F(CameraTest, ANarrowPictureLosesNothingAtItsSides) {
  auto camera = Add();
  camera->SetFieldOfView(90);
  camera->SetNarrowest(2);
  // Below a width of twice the height the horizontal view stays as at 2, where it reaches 20 m
  // aside at 10 m depth: 0.5 + 10 / 40 = 0.75. At 800 by 200 it reaches 40 m, which gives 0.625.
  for (auto [width, x] :
       {std::pair(400, 0.75f), std::pair(200, 0.75f), std::pair(50, 0.75f), std::pair(800, 0.625f)}) {
    camera->SetTargetTexture(New<RenderTexture>(width, 200));
    EXPECT_NEAR(camera->WorldToViewport({10, 0, 10}).x, x, 1e-4f) << width;
  }
}

TEST_F(CameraTest, TheMainOneIsFoundAnew) {
  EXPECT_FALSE(Camera::Main());
  Add();
  auto first = Add("MainCamera");
  EXPECT_EQ(Camera::Main(), first);
  auto race = Scene::Make("Race");
  Scene::SetActive(*race);
  auto second = Add("MainCamera");
  EXPECT_EQ(Camera::Main(), second);
  // A disabled camera doesn't count, so the search goes on to the scene that is no longer active.
  second->SetEnabled(false);
  EXPECT_EQ(Camera::Main(), first);
}

}  // namespace
}  // namespace engine
