// The start screen with everything that may stand on it at once.
#include <gtest/gtest.h>

#include "Sources/game/Screens/StartScreenUI.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/RectTransform.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// A box in screen pixels that starts inside out, so the first Add sets both corners and a box
// without points covers nothing. Covers compares strictly: boxes that only share an edge do not
// overlap.
struct Area {
  std::string name;
  Vec2 min{1e9f}, max{-1e9f};
  void Add(Vec2 point) { min = glm::min(min, point), max = glm::max(max, point); }
  bool Covers(const Area& other) const {
    return glm::all(glm::lessThan(min, other.max)) && glm::all(glm::lessThan(other.min, max));
  }
};

// Drops the depth of the corners. The result can be held against AreaOfCar only while the canvas
// has its world units in screen pixels.
Area AreaOf(const SceneObject& part) {
  Area area{part.Name()};
  for (Vec3 corner : static_cast<const RectTransform&>(part.transform()).WorldCorners()) area.Add(corner);
  return area;
}

Area AreaOfCar() {
  Area area{"the car"};
  const Ref<Camera> camera = Camera::Main();
  for (const auto& mesh : The::PlayerCar()->sceneObject().GetAllInChildren<MeshRenderer>()) {
    if (mesh->Name() != "Near") continue;  // a shadow may be covered
    const Bounds bounds = mesh->WorldBounds();
    for (int corner = 0; corner < 8; ++corner) {
      // The three low bits of the number pick the signs: corner 5 is binary 101 and gives (1, -1,
      // 1).
      const Vec3 side(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1);
      area.Add(Vec2(camera->WorldToScreen(bounds.center + bounds.extents * side)));
    }
  }
  // Takes 13% off at either end, so a box 100 wide keeps 74.
  const Vec2 corners = (area.max - area.min) * 0.13f;  // a box around a car is larger than the car
  area.min += corners, area.max -= corners;
  return area;
}

struct TestedShape {
  const char* name;
  int width, height;
};
struct StartScreenTest : testing::TestWithParam<TestedShape> {};

}  // namespace

TEST_P(StartScreenTest, AllEntriesFindRoomAroundTheCar) {
  DeviceProfile device;
  device.screenWidth = GetParam().width;
  device.screenHeight = GetParam().height;
  RaceGame game({.picture = true, .device = device});
  game.WaitForScreen<StartScreenUI>();
  game.Seconds(1);
  SceneObject& screen = game.Find("StartScreenUI");
  // The sample goes under the same parent as the real screen, so both are laid out by the same
  // canvas.
  Ref<SceneObject> full =
      Instantiate(Assets::Get<SceneObject>("UI/Samples/Start"), screen.transform().Parent());
  screen.SetActive(false);
  full->transform().FindBelow("Right/Season")->sceneObject().SetActive(true);  // a new player has none
  game.Seconds(1);
  // Whatever its feature says: here it has nothing to offer yet.
  for (const char* name : {"Month", "Season", "Ladder", "Discounts"})
    full->transform().FindBelow(name)->sceneObject().SetActive(true);
  // The entries just switched on need a frame to take their places before they are measured.
  game.Frames(1);
  game.Picture(std::string("start-") + GetParam().name);

  // The order counts: index 0 is the car and index 1 is Start, and the last check relies on both.
  std::vector<Area> areas{AreaOfCar()};
  for (const char* name : {"Start", "Level/Roundel", "Tabs"})
    areas.push_back(AreaOf(full->transform().FindBelow(name)->sceneObject()));
  const size_t others = areas.size();
  for (const char* name : {"Left", "Right"}) {
    const Transform& side = *full->transform().Find(name);
    for (const auto& entry : side.sceneObject().GetAllInChildren<Ortavia::UI::AnimatedButton>()) {
      areas.push_back(AreaOf(entry->sceneObject()));
      // Size leaves out the scale of the side, so it is multiplied in: 165 at a scale of 0.8 just
      // reaches 132.
      EXPECT_GE(static_cast<RectTransform&>(entry->transform()).Size().x * side.LocalScale().x, 132)
          << "too small for a thumb";
    }
  }
  // Without this count an entry that is missing would go unnoticed, as the loops below only see
  // those that were found.
  EXPECT_EQ(areas.size() - others, 14);
  // Starting at the first entry leaves the fixed parts unchecked among themselves; k < i takes a
  // pair once.
  for (size_t i = others; i < areas.size(); ++i) {
    for (size_t k = 0; k < i; ++k)
      EXPECT_FALSE(areas[i].Covers(areas[k])) << areas[i].name << " over " << areas[k].name;
  }
  EXPECT_FALSE(areas[1].Covers(areas[0])) << "the plate over the car";
  DestroyNow(full);
  screen.SetActive(true);
}
INSTANTIATE_TEST_SUITE_P(, StartScreenTest,
                         testing::Values(TestedShape{"Phone", 1080, 1920}, TestedShape{"Tablet", 1440, 1920},
                                         TestedShape{"LongPhone", 1080, 2520}),
                         [](const auto& info) { return info.param.name; });
