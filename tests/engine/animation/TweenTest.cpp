/*
 * Checks tweens and sequences on one plate, step by step with a clock that the test moves.
 * Callbacks add words to a shared string, so a single comparison shows which of them came and in
 * what order. Places and scales are compared with values worked out from the time that has passed.
 */
#include "engine/animation/Tween.h"

#include "engine/scene/SceneObject.h"
#include "tests/engine/Running.h"

namespace engine {

class TweenTest : public Running {
 protected:
  Ref<SceneObject> plate = SceneObject::Make("Plate");
  // Refers into the plate, which therefore has to be declared first.
  Transform& t = plate->transform();
  std::string heard;
  Action<> Hear(std::string what) {
    // Names the plate as the owner of the callback.
    return {plate, [this, what] { heard += what + " "; }};
  }
};

TEST_F(TweenTest, AllEasesBeginAtZeroAndEndAtOne) {
  // Goes through the eases by number, so InOutBounce has to stay the last one for the test to
  // reach all.
  for (int ease = 0; ease <= int(Ease::InOutBounce); ++ease) {
    EXPECT_NEAR(Eased(Ease(ease), 0), 0, 1e-5) << ease;
    EXPECT_NEAR(Eased(Ease(ease), 1), 1, 1e-5) << ease;
  }
  // For example, InOutCubic at 0.25 is 4 * 0.25³ = 0.0625, and OutBounce at 0.2 is 7.5625 * 0.04 =
  // 0.3025. OutBack goes beyond 1 on its way.
  struct {
    Ease ease;
    float time, way;
  } cases[] = {{Ease::InQuad, 0.5f, 0.25f},        {Ease::OutQuad, 0.5f, 0.75f},
               {Ease::InOutCubic, 0.25f, 0.0625f}, {Ease::InBounce, 0.5f, 0.234375f},
               {Ease::OutBounce, 0.2f, 0.3025f},   {Ease::OutBack, 0.5f, 1.0876975f}};
  for (auto& c : cases) EXPECT_NEAR(Eased(c.ease, c.time), c.way, 1e-5) << int(c.ease);
}

TEST_F(TweenTest, GoesFromWhereItIsWhenItBeginsAndTellsWhenItEnds) {
  Ref<Tween> tween = Tween::Move(t, {10, 0, 0}, 1)->SetEase(Ease::Linear)->SetDelay(0.5f);
  tween->OnStart(Hear("start"))->OnComplete(Hear("complete"))->OnEnd(Hear("end"));
  Frames(1, 0.1);
  // Moved during the delay: the tween must take its start from here. A tenth of the way from 4 to
  // 10 is then 4.6, whereas from 0 it would be 1.
  t.SetLocalPosition({4, 0, 0});
  Frames(5, 0.1);  // 0.1 s after the delay
  EXPECT_NEAR(t.LocalPosition().x, 4.6f, 1e-4);
  EXPECT_EQ(heard, "start ");
  Frames(20, 0.1);
  EXPECT_FLOAT_EQ(t.LocalPosition().x, 10);
  EXPECT_EQ(heard, "start complete end ");
  EXPECT_TRUE(tween->Ended().Done());
}

TEST_F(TweenTest, EndsQuietlyWithItsTarget) {
  // The plate goes before the first frame, and the callback would fail the test if it were still
  // called.
  Tween::Scale(t, 2, 1)->OnComplete({this->plate, [] { FAIL(); }});
  DestroyNow(plate);
  Frames(20, 0.1);
}

TEST_F(TweenTest, SwingsAndLoops) {
  float value = 0;
  Ref<Tween> swing =
      Tween::Make(plate, 1, [&](float way) { value = way; })->SetEase(Ease::Linear)->SetLoops(3, true);
  Frames(15, 0.1);
  EXPECT_NEAR(value, 0.5f, 1e-4);
  Frames(5, 0.1);
  EXPECT_NEAR(value, 0, 1e-4);
  Frames(20, 0.1);
  EXPECT_NEAR(value, 1, 1e-4);
  EXPECT_FALSE(swing->IsRunning());
  t.SetLocalScale(Vec3(1));
  Tween::PunchScale(t, Vec3(0.25f), 0.5f);
  Frames(1, 0.05);
  EXPECT_GT(t.LocalScale().x, 1.05f);
  Frames(20, 0.05);
  EXPECT_NEAR(t.LocalScale().x, 1, 1e-4);
}

TEST_F(TweenTest, ASequencePassesItsPartsInOrderAlsoInOneLongStep) {
  // Lets the step of 10 seconds below through uncut.
  Time::SetLongestStep(20);
  for (double step : {0.05, 10.0}) {
    heard.clear();
    t.SetLocalPosition(Vec3(0));
    Ref<Sequence> sequence = Sequence::Make(plate);
    sequence->Append(Tween::Move(t, {1, 0, 0}, 0.5f)->OnComplete(Hear("moved")))
        ->Join(Tween::Scale(t, 2, 0.2f)->OnComplete(Hear("scaled")))
        ->AppendInterval(0.2f)
        ->AppendCallback(Hear("call"))
        ->Append(Tween::Move(t, {1, 1, 0}, 0.3f))
        ->OnComplete(Hear("all"));
    // 0.5 + 0.2 + 0.3; the joined scale runs beside the first move and adds nothing.
    EXPECT_FLOAT_EQ(sequence->Duration(), 1);
    Frames(step > 1 ? 1 : 21, step);
    EXPECT_EQ(t.LocalPosition(), Vec3(1, 1, 0));
    // In small steps the scale ends at 0.2 s, before the move at 0.5 s. In one long step both end
    // at once and tell it in the order in which they were added.
    EXPECT_EQ(heard, step > 1 ? "moved scaled call all " : "scaled moved call all ");
  }
}

TEST_F(TweenTest, ALoopedSequenceRunsItsPartsAgain) {
  int calls = 0;
  Ref<Sequence> sequence = Sequence::Make(plate);
  sequence->Append(Tween::Move(t, {1, 0, 0}, 0.4f)->SetEase(Ease::Linear));
  sequence->AppendCallback({plate, [&] { ++calls; }});
  sequence->AppendInterval(0.1f);
  sequence->SetLoops(3);
  Frames(7, 0.1);
  // A pass lasts 0.5 s, so 0.7 s are 0.2 s into the second one, half of the move's 0.4. The move
  // has begun at 0 again.
  EXPECT_NEAR(t.LocalPosition().x, 0.5f, 1e-3);
  Frames(20, 0.1);
  EXPECT_EQ(calls, 3);
}

TEST_F(TweenTest, UnscaledOnesGoOnWhileTheGameIsPaused) {
  Time::SetScale(0);
  Ref<Tween> game = Tween::Scale(t, 2, 0.5f), menu = Tween::Move(t, {1, 0, 0}, 0.5f)->SetUnscaled();
  Frames(10, 0.1);
  EXPECT_TRUE(game->IsRunning());
  EXPECT_FALSE(menu->IsRunning());
}

}  // namespace engine
