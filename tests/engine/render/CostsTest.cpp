// What the picture takes of the machine, as developers measure it.
#include <gtest/gtest.h>

#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/render/Camera.h"
#include "engine/render/Costs.h"
#include "engine/render/Light.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screenshot.h"
#include "engine/render/Shader.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

// Every test gets an application of its own, without a window, and ends it again, so no scene or
// measurement passes from one test to the next through it.
struct CostsTest : testing::Test {
  CostsTest() { Application::Start({.window = false, .pictureHeight = 960}); }
  ~CostsTest() override { Application::End(); }

  /// Above the camera's way, with the sun over it.
  static Ref<MeshRenderer> AddWall() {
    // The camera stays at the origin and looks along z, towards the triangle 20 m away.
    SceneObject::Make("Camera")->Add<Camera>();
    const Ref<SceneObject> sun = SceneObject::Make("Sun");
    sun->transform().SetLocalEuler({45, 0, 0});
    sun->Add<Light>();
    const Ref<Mesh> mesh = New<Mesh>();
    mesh->Set({{.position = {-9, -9, 20}}, {.position = {0, 9, 20}}, {.position = {9, -9, 20}}}, {0, 1, 2});
    mesh->SetFinal();
    const auto wall = SceneObject::Make("Wall")->Add<MeshRenderer>();
    wall->SetMesh(mesh);
    wall->SetMaterial(New<Material>(Shader::BuiltIn("World")));
    return wall;
  }
  // The frame runs first, so the picture shows the state it leaves behind.
  static void DrawFrame() {
    FrameLoop::RunFrame();
    DrawPicture();
  }
};

}  // namespace

TEST_F(CostsTest, TheGraphicsCardTellsHowLongItWorked) {
  const Ref<MeshRenderer> wall = AddWall();
  // The card's time is known only some frames after the work, so frames are drawn until it
  // arrives, but at most 30 of them lest a card that never answers hold up the test.
  for (int frame = 0; frame < 30 && FrameCost::Latest().gpu == 0; ++frame) DrawFrame();
  const FrameCost cost = FrameCost::Latest();
  EXPECT_GT(cost.gpu, 0);
  EXPECT_GT(cost.drawing, 0);
  EXPECT_GT(cost.work, 0);
  EXPECT_EQ(wall->GetMesh()->TriangleCount(), 1);  // though its corners went to the card
  EXPECT_EQ(wall->GetMesh()->VertexCount(), 3);
}

TEST_F(CostsTest, FinerShadowsTakeMoreOfTheCardsMemory) {
  AddWall();
  // The first frame creates the shadow map and the other buffers, so the difference below holds
  // nothing but the change of resolution.
  DrawFrame();
  const int64_t before = MemoryUse::Now().graphics;
  const Ref<Light> sun = Scene::FindFirst<Light>();
  sun->shadowResolution = 2048;
  DrawFrame();
  // Two bytes for each added texel: the map grows from 1024 to 2048 on a side, which is 3,145,728
  // texels or 6,291,456 bytes.
  EXPECT_EQ(MemoryUse::Now().graphics - before, 2 * (2048 * 2048 - 1024 * 1024));
  EXPECT_GT(MemoryUse::Now().all, MemoryUse::Now().own);
}
