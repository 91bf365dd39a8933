/*
 * Checks how the cull distance of a layer is worked out and handed to the camera. The distances
 * are multiplied by a common factor, layers that aren't listed get the default, and the far plane
 * moves out to the farthest layer.
 */
#include <gtest/gtest.h>

#include "Sources/game/Track/PerLayerCullingConfig.h"
#include "engine/render/Camera.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia::Velodash;

TEST(PerLayerCullingTest, LimitsEachLayerAndNeverBeforeTheNearPlane) {
  Driver game;
  auto object = SceneObject::Make("Camera");
  Ref<Camera> camera = object->Add<Camera>();
  camera->SetClip(0.3f, 500);
  Ref<PerLayerCullingConfig> culling = object->Add<PerLayerCullingConfig>();
  culling->DefaultCullDistance = 50;
  culling->LayerCullInfoArray = {{"Default", 50}, {"Road", 800}};
  culling->DistanceMultiplier = 1.5f;
  // Applying twice must not multiply twice: 800 * 1.5 stays 1200 and 50 * 1.5 stays 75.
  for (int time = 0; time < 2; ++time) {
    culling->ApplyCurrentSettings(*camera);
    EXPECT_FLOAT_EQ(camera->FarClip(), 1200);
    EXPECT_FLOAT_EQ(camera->LayerDistances()[1], 1200);
    EXPECT_FLOAT_EQ(camera->LayerDistances()[0], 75);
    EXPECT_FLOAT_EQ(camera->LayerDistances()[31], 75);
  }
  // Two layers were listed; index 5 exists because applying has filled up the array.
  culling->LayerCullInfoArray[5].CullDistance = 0;
  culling->DistanceMultiplier = 0.5f;
  culling->ApplyCurrentSettings(*camera);
  // Factors below 1 are raised to 1.
  EXPECT_FLOAT_EQ(culling->DistanceMultiplier, 1);
  EXPECT_FLOAT_EQ(camera->LayerDistances()[5], 0.31f);
}
