/*
 * Checks how poses, child order and rectangles pass down a tree of scene objects. The tests build
 * small trees by name, change a parent or a child, and compare the result with values worked out
 * by hand. What a child shows in the world depends on its own local values and on its parents, so
 * many checks read a child after a change further up. Turns are given in degrees, and forward is
 * the z axis.
 */
#include "engine/scene/RectTransform.h"
#include "tests/engine/scene/Stage.h"

namespace engine {

using TransformTest = Stage;

static void ExpectNear(Vec3 a, Vec3 b) {
  // A pose that has become NaN fails here too, because a comparison with NaN is false.
  EXPECT_LT(glm::distance(a, b), 1e-4f) << a.x << " " << a.y << " " << a.z;
}
static void ExpectNear(Vec2 a, Vec2 b) { ExpectNear(Vec3(a, 0), Vec3(b, 0)); }

static Transform& Make(const char* name, Transform* parent = nullptr) {
  return SceneObject::Make(name, parent)->transform();
}

TEST_F(TransformTest, APoseInTheWorldFollowsTheParents) {
  Transform& car = Make("Car");
  Transform& wheel = Make("Wheel", &car);
  car.SetPose({10, 0, 0}, Euler(0, 90, 0));  // it looks along x
  car.SetLocalScale(Vec3(2));
  wheel.SetLocalPosition({1, 0, 3});
  // The local (1, 0, 3) is doubled to (2, 0, 6). The turn takes z to x and x to minus z, which
  // gives (6, 0, -2), and the car's place adds 10 to x.
  ExpectNear(wheel.Position(), {16, 0, -2});
  ExpectNear(wheel.Forward(), right);
  ExpectNear(wheel.Scale(), Vec3(2));
  ExpectNear(wheel.PointToLocal(wheel.PointToWorld({3, 4, 5})), {3, 4, 5});
  // A vector takes the scale along and gets the length 2, while the direction below keeps its
  // length.
  ExpectNear(wheel.VectorToWorld(forward), {2, 0, 0});
  ExpectNear(wheel.DirectionToLocal(right), forward);
  wheel.SetPose({1, 2, 3}, noTurn);
  ExpectNear(wheel.Position(), {1, 2, 3});
  ExpectNear(wheel.Forward(), forward);
  wheel.LookAt({1, 2, -5});
  ExpectNear(wheel.Forward(), -forward);
  wheel.RotateAround({0, 2, 3}, up, 90);
  // The wheel was 1 along x from the pivot. The turn makes that 1 against z, so z goes from 3 to
  // 2.
  ExpectNear(wheel.Position(), {0, 2, 2});
}

TEST_F(TransformTest, AnotherParentLeavesItWhereItIsSeen) {
  Transform& car = Make("Car");
  car.SetPose({10, 0, 0}, Euler(0, 90, 0));
  car.SetLocalScale({2, 2, 4});
  Transform& box = Make("Box");
  box.SetPose({1, 2, 3}, Euler(0, 180, 0));
  box.SetParent(&car);
  ExpectNear(box.Position(), {1, 2, 3});
  ExpectNear(box.Forward(), -forward);
  box.SetParent(nullptr);
  ExpectNear(box.Position(), {1, 2, 3});
  // With false the local numbers stay, not the place in the world. Without a parent they were the
  // world's (1, 2, 3).
  box.SetParent(&car, false);
  ExpectNear(box.LocalPosition(), {1, 2, 3});
  // The box is below the car, so this would close the tree into a ring.
  EXPECT_THROW(car.SetParent(&box), ArgumentError);
  EXPECT_EQ(box.sceneObject().Path(), "Car/Box");
}

TEST_F(TransformTest, ItsVersionTellsOfEveryMoveOfAParent) {
  Transform& train = Make("Train");
  Transform& seat = Make("Seat", &Make("Wagon", &train));
  uint32_t version = seat.Version();
  EXPECT_EQ(seat.Version(), version);
  for (int i = 0; i < 3; ++i) {  // nobody reads the pose in between
    // The version has to change even if the pose is still out of date from the move before. A mark
    // that is set once and cleared by reading would miss the second move.
    train.Translate({0, 0, 1});
    EXPECT_NE(seat.Version(), version);
    version = seat.Version();
  }
}

TEST_F(TransformTest, AScaleOfZeroLosesNothingForGood) {
  Transform& popup = Make("Popup");
  Transform& text = Make("Text", &popup);
  popup.SetLocalScale(Vec3(0));
  // Under a scale of zero no local position gives x = 5. Dividing by the scale would leave an
  // infinity or a NaN that outlives the zero.
  text.SetPosition({5, 0, 0});
  text.SetParent(&Make("Other"));
  text.SetParent(&popup);
  popup.SetLocalScale(Vec3(1));
  ExpectNear(text.Position(), {0, 0, 0});
}

TEST_F(TransformTest, ChildrenKeepTheirOrderAndAreFoundByPath) {
  Transform& list = Make("List");
  for (const char* name : {"A", "B", "C"}) Make(name, &list);
  Make("Price", &Make("B", &list));
  auto names = [&] {
    std::string all;
    for (auto& child : list.Children()) all += child->Name();
    return all;
  };
  // The list begins as A, B, C, B. A goes to the end, then from index 3 to index 1, and the others
  // close up around it.
  list.Child(0).SetAsLastSibling();
  EXPECT_EQ(names(), "BCBA");
  list.Child(3).SetSiblingIndex(1);
  EXPECT_EQ(names(), "BACB");
  EXPECT_EQ(list.Child(2).SiblingIndex(), 2);
  // The first B has no children, so the search must go on to the second child of that name.
  EXPECT_TRUE(list.Find("B/Price"));
  EXPECT_FALSE(list.Find("A/Price"));
  EXPECT_TRUE(Scene::FindObject("List/B/Price"));
}

struct RectTest : TransformTest {
  // Hides the Make of the other tests and gives the objects a RectTransform, without which the
  // cast would be wrong.
  static RectTransform& Make(const char* name, Transform* parent = nullptr) {
    return static_cast<RectTransform&>(SceneObject::MakeRect(name, parent)->transform());
  }
};

TEST_F(RectTest, ARectangleFollowsItsParentAtOnce) {
  RectTransform& canvas = Make("Canvas");
  canvas.SetSize({1080, 1920});
  RectTransform& panel = Make("Panel", &canvas);
  panel.SetAnchors({0, 0}, {1, 0.5f});  // the lower half, with a margin
  panel.SetOffsets({20, 30}, {-20, 0});
  RectTransform& button = Make("Button", &panel);
  button.SetAnchors({1, 0}, {1, 0});  // in the lower right corner
  button.SetPivot({1, 0});
  button.SetAnchoredPosition({-10, 10});
  button.SetSizeDelta({200, 80});

  // The canvas spans x from -540 to 540 and y from -960 to 960. Its lower half less the margins is
  // x from -520 to 520 and y from -930 to 0.
  ExpectNear(panel.Size(), Vec2(1040, 930));
  ExpectNear(panel.OffsetMax(), Vec2(-20, 0));
  // The pivot, the button's lower right corner, is at (520 - 10, -930 + 10). The left edge is 200
  // further left, at 310.
  EXPECT_EQ(button.WorldRect(), (Rect{310, -920, 200, 80}));
  // The lower edge of the canvas sinks from -960 to -1200, and the panel and the button must
  // follow with no call of their own.
  canvas.SetSize({1080, 2400});
  ExpectNear(panel.Size(), Vec2(1040, 1170));
  EXPECT_EQ(button.WorldRect(), (Rect{310, -1160, 200, 80}));
  // Corner 1 is the upper left one: -1160 + 80 = -1080.
  EXPECT_EQ(button.WorldCorners()[1], Vec3(310, -1080, 0));
  EXPECT_EQ(button.Rect(), (Rect{-200, 0, 200, 80}));

  button.SetPosition({0, 0, 0});
  ExpectNear(Vec2(button.Position()), Vec2(0));
  canvas.SetSize({1180, 2400});
  // The canvas is 100 wider about its middle, so its right edge and what is anchored there move by
  // 50.
  ExpectNear(Vec2(button.Position()), Vec2(50, 0));  // still hangs on its corner
  panel.SetSize(0, 500);
  EXPECT_EQ(panel.Size().x, 500);
  // The anchors span the full 1180 of the canvas, and the delta is the size less that span: 500 -
  // 1180.
  EXPECT_EQ(panel.SizeDelta().x, -680);
}

}  // namespace engine
