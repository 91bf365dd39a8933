/*
 * Checks that an object moved in physics steps appears to glide between the last two steps while a
 * SmoothMotion::Seen exists, and stands at the last step for other reads. Stepper moves the
 * object, and positions are read from its child, so the smoothing has to carry down the tree.
 */
#include "engine/scene/SmoothMotion.h"

#include "engine/host/Time.h"
#include "tests/engine/scene/Stage.h"

namespace engine {

namespace {

class Stepper : public Component {
 public:
  Vec3 way{1, 0, 0};

 protected:
  void OnPhysicsStep() override { transform().SetLocalPosition(transform().LocalPosition() + way); }
  REFLECTED(Stepper);
};
REFLECT(Stepper) { BASE(Component); }

struct SmoothMotionTest : Stage {
  SmoothMotionTest() {
    object->Add<SmoothMotion>();
    stepper = object->Add<Stepper>();
  }
  float Seen() {
    // Must live until the position has been read; the return value is computed before it ends.
    const SmoothMotion::Seen seen;
    return part->transform().Position().x;
  }
  // `object` has to come first, since `part` is initialised from it.
  Ref<SceneObject> object = SceneObject::Make("Car"), part = SceneObject::Make("Part", &object->transform());
  Ref<Stepper> stepper;
};

}  // namespace

TEST_F(SmoothMotionTest, IsSeenBetweenTheLastTwoStepsAndFoundAtTheLast) {
  // Two steps are needed before there is a pair to blend between.
  Frames(1, 0.02);
  Frames(1, 0.02);
  const float start = Seen();
  for (int i = 1; i <= 20; ++i) {
    Frames(1, 0.005);
    // A frame is a quarter of a 0.02 s step, and each step moves 1, hence 0.25 per frame.
    EXPECT_NEAR(Seen() - start, float(i) * 0.25f, 1e-3f);
    EXPECT_EQ(part->transform().Position().x, std::round(part->transform().Position().x));
  }
}

TEST_F(SmoothMotionTest, WhatIsPutElsewhereIsSeenThereAtOnce) {
  Frames(1, 0.02);
  // Leaves 0.01 s over, half a step, so blending would show if it were applied.
  Frames(1, 0.03);
  object->transform().SetPosition({3, 0, 0});
  EXPECT_EQ(Seen(), 3);
  stepper->way = {100, 0, 0};
  Frames(1, 0.02);
  // A half blend from 3 to 103 would give 53.
  EXPECT_EQ(Seen(), 103);
}

}  // namespace engine
