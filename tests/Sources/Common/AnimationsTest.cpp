/*
 * Checks animations by moving their time by hand and comparing what the scene then shows. The
 * fixture gives each test an update layer, an object with its transform, and an action that counts
 * completions. Some animations are started on that layer and advance when it is updated, while the
 * blinks and the text animation are stepped directly. The last test runs whole frames instead,
 * since its component goes by game time. Steps are chosen so that an end falls exactly on one, or
 * is overshot.
 */
#include "Sources/Common/Animations/AnimationSequence.h"
#include "Sources/Common/Animations/AnimationsTracker.h"
#include "Sources/Common/Animations/RendererAnimations.h"
#include "Sources/Common/Animations/RichTextTagsAnimation.h"
#include "Sources/Common/Animations/ShakeAnimation.h"
#include "Sources/Common/Animations/TileMove.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Shader.h"
#include "engine/ui/Text.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Animations;

class AnimationsTest : public Running {
 protected:
  AnimationsTest() { UpdateLayersManager::Create(UpdatesSystem::Instance()); }
  Ref<BaseUpdateSystem> layer = New<SimpleUpdater>();
  Ref<SceneObject> object = SceneObject::Make("Object");
  // Taken from object, so it must stay declared below it: members are initialised in the order of
  // their declaration. The same holds for end.
  Ref<Transform> transform = &object->transform();
  int ended = 0;
  Action<> end = {object, [this] { ++ended; }};
};

TEST_F(AnimationsTest, ReachesItsEndExactlyAndIsCounted) {
  Ref<MovementAnimation> move = New<MovementAnimation>(transform);
  move->Completed += end;
  // One second from x 0 to x 10, so a step of 0.3 adds 3.
  move->Start(1, LerpDataExtensions::GetLerpToData(Vec3(0), Vec3(10, 0, 0)), true, *layer, true);
  std::string way;
  // The same action is handed over a second time, so one finished animation has to raise ended
  // twice: once through Completed and once through the tracker.
  AnimationsTracker::Instance()->CallActionWhenAllAnimationsCompleted(end);
  for (int i = 0; i < 5; ++i) {
    // Read before the step, so the text begins with the untouched 0. The fourth step brings the
    // time to 1.2, past the end, and the position stops at 10 instead of 12. Rounding keeps float
    // noise out of the text.
    way += ToText(std::round(transform->LocalPosition().x)) + " ";
    layer->UpdateObject(0.3f);
  }
  EXPECT_EQ(way, "0 3 6 9 10 ");
  EXPECT_EQ(ended, 2);
  EXPECT_FALSE(AnimationsTracker::Instance()->IsAnyAnimationPlaying());
}

TEST_F(AnimationsTest, StoppingTellsNobody) {
  Ref<ScaleAnimation> scale = New<ScaleAnimation>(transform);
  scale->Completed += end;
  scale->Start(1, 1, 0, *layer, true);
  layer->UpdateObject(0.5f);
  scale->Stop();
  // A second stop must change nothing; the count below has to be 0 after both.
  scale->Stop();
  layer->UpdateObject(5);
  // Half of the way from 1 to 0. The step of 5 after the stop would have taken it to 0 if the
  // animation were still on the layer.
  EXPECT_EQ(transform->LocalScale(), Vec3(0.5f));
  EXPECT_EQ(ended, 0);
  EXPECT_EQ(AnimationsTracker::Instance()->ActiveAnimationsCount(), 0);
  // No time at all is an end at once.
  scale->Start(0, 1, 3, *layer, false);
  // Both the duration and the step are 0, so progress can't be a plain quotient of the two; the
  // end value 3 must be there regardless.
  layer->UpdateObject(0);
  EXPECT_EQ(transform->LocalScale(), Vec3(3));
}

TEST_F(AnimationsTest, ASequenceGoesOnByItself) {
  Ref<AnimationSequence> sequence = New<AnimationSequence>(layer);
  for (int i = 0; i < 2; ++i) {
    // Two moves of one second each, from 0 to 1 and from 1 to 2.
    sequence->AddAnimationParameters(
        New<TransformMovementAnimationParameters>(transform, Vec3(float(i)), Vec3(float(i + 1)), 1.f, false));
  }
  sequence->Start(end);
  for (int i = 0; i < 3; ++i) layer->UpdateObject(0.6f);
  EXPECT_EQ(ended, 0);
  // After 1.8 seconds the second move is under way. The check holds whether or not the 0.2 left
  // over from the first move is carried into it: x would be 1.8 or 1.6.
  EXPECT_GT(transform->Position().x, 1);
  layer->UpdateObject(0.6f);
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(sequence->IsPlaying());
  sequence->Start(end);
  // Stopped before any step. The 3 seconds that follow would be enough for both moves, so ended
  // staying at 1 shows that a stopped sequence doesn't call its action.
  sequence->Stop();
  layer->UpdateObject(3);
  EXPECT_EQ(ended, 1);
}

TEST_F(AnimationsTest, ABlinkGoesThereAndBackOnOneRendererAlone) {
  Ref<ParticleSystem> renderer = object->Add<ParticleSystem>();
  Ref<MaterialColorBlinkAnimation> blink = New<MaterialColorBlinkAnimation>(renderer);
  // Half a second each way: steps of 0.25 give 0.5 and 1 going there, 0.5 and 0 coming back, and
  // the fifth finds it over and still at 0.
  blink->Start(Color{0, 0, 0, 1}, Color{1, 1, 1, 1}, 0.5f, "_BaseColor", false, false);
  std::string seen;
  for (int i = 0; i < 5; ++i) {
    blink->UpdateObject(0.25f);
    seen += ToText(renderer->Overrides().GetColor("_BaseColor").r) + " ";
  }
  EXPECT_EQ(seen, "0.5 1 0.5 0 0 ");
  EXPECT_FALSE(blink->IsRegistered());

  Ref<RendererBlinker> blinker = object->Add<RendererBlinker>();
  blinker->rendererComponent = renderer;
  // Seen after each quarter second: on at 0.25, off at 0.5 when the active time is up, on again at
  // 0.75 and still on at 1.
  blinker->activityTime = 0.5f, blinker->inactivityTime = 0.25f;
  blinker->StartBlinking();
  std::string on;
  for (int i = 0; i < 4; ++i) {
    blinker->UpdateObject(0.25f);
    on += renderer->Enabled() ? "1" : "0";
  }
  EXPECT_EQ(on, "1011");
}

TEST_F(AnimationsTest, ATextureScrollsOnOneRendererAloneAndStopsWithIt) {
  Ref<ParticleSystem> renderer = object->Add<ParticleSystem>();
  renderer->SetMaterial(New<Material>(Shader::BuiltIn("Unlit")));
  Ref<UVScrollAnimation> scroll = New<UVScrollAnimation>();
  scroll->SetTarget("_MainTex_ST", renderer);
  scroll->SetScrollSpeed({0.5f, 0});
  IRegisterableExtensions::AddToUpdate(scroll, *layer);
  std::string offsets;
  for (int i = 0; i < 3; ++i) {
    layer->UpdateObject(1);
    // At 0.5 a second the offset would be 1 after two steps; it wraps to 0 there, so it stays
    // below 1.
    offsets += ToText(renderer->Overrides().Vector("_MainTex_ST").z) + " ";
  }
  EXPECT_EQ(offsets, "0.5 0 0.5 ");
  DestroyNow(object);
  // The scroll finds out that its renderer is gone during an update, so one more is needed before
  // it has left the layer.
  layer->UpdateObject(1);
  EXPECT_FALSE(scroll->IsRegistered());
}

TEST_F(AnimationsTest, ParticlesFollowAValue) {
  Ref<ParticleSystem> particles = object->Add<ParticleSystem>();
  particles->colors = {{1, 0, 0, 0.5f}};
  ParticlesColorAnimator color(particles);
  // A progress of 2 counts as 1, which gives the full target colour. Alpha keeps its own 0.5 and
  // doesn't take the 1 of the target.
  color.LerpToColor({0, 0, 1, 1}, 2);
  EXPECT_EQ(particles->colors[0], (Color{0, 0, 1, 0.5f}));
  color.ResetColor();
  EXPECT_EQ(particles->colors[0], (Color{1, 0, 0, 0.5f}));

  particles->speed = 3;
  ParticlesEmissionAndSimulationSpeedAnimator emission;
  emission.particlesSystem = particles;
  emission.emissionRange = {10, 20};
  emission.simulationSpeedRange = {1, 2};
  // The qualified name calls the base class's version, which sets the rate alone: halfway from 10
  // to 20 is 15, and speed keeps its 3. The plain call below sets both.
  emission.ParticlesEmissionAnimator::LerpParameters(0.5f);
  EXPECT_EQ(particles->rate, 15);
  EXPECT_EQ(particles->speed, 3);
  emission.LerpParameters(1);
  EXPECT_EQ(particles->rate, 20);
  EXPECT_EQ(particles->speed, 2);
}

TEST_F(AnimationsTest, AShakeChangesSidesAndComesBack) {
  transform->SetLocalPosition({1, 2, 3});
  Ref<ShakeAnimation> shake = New<ShakeAnimation>();
  shake->Completed += end;
  // The curve is 1 throughout, so the strength doesn't fade, and the offset along y has a size of
  // 1.
  shake->Start(transform, {0, 1, 0}, {1, 1}, 0.1f, 0.35f, Curve::Linear({0, 1}, {1, 1}), layer);
  layer->UpdateObject(0.1f);
  float first = transform->LocalPosition().y - 2;
  EXPECT_NEAR(std::abs(first), 1, 1e-4);
  layer->UpdateObject(0.01f);
  layer->UpdateObject(0.1f);
  // Which side comes first isn't fixed, so the test multiplies the two offsets: the product is
  // negative only if they lie on opposite sides.
  EXPECT_LT((transform->LocalPosition().y - 2) * first, 0);
  // Brings the time to 0.41, past the 0.35 of the shake, so the place from before the start must
  // be back exactly.
  layer->UpdateObject(0.2f);
  EXPECT_EQ(transform->LocalPosition(), Vec3(1, 2, 3));
  EXPECT_EQ(ended, 1);
  // One whose object ends leaves quietly.
  shake->Start(transform, {0, 1, 0}, {1, 1}, 0.1f, 1, Curve::Linear({0, 1}, {1, 1}), layer);
  DestroyNow(object);
  layer->UpdateObject(0.1f);
  EXPECT_FALSE(shake->IsActive());
}

TEST_F(AnimationsTest, TagsOfATextChange) {
  Ref<Text> text = SceneObject::MakeRect("Text")->Add<Text>();
  Ref<RichTextTagsAnimation> animation = New<RichTextTagsAnimation>();
  // The curve rises to 1 at half time and falls back to 0, so the size goes from 100 to 150 and
  // ends at 100 again.
  std::vector<Vec2> points{{0, 0}, {0.5f, 1}, {1, 0}};
  animation->Start(
      text, "<size={0}%>{1}</size>", Curve::Linear(points), 1,
      {New<RichTextFloatTagAnimationChannel>(100.f, 150.f), New<RichTextConstantValueAnimationChannel>(3)});
  animation->UpdateObject(0.5f);
  EXPECT_EQ(text->text, "<size=150%>3</size>");
  animation->UpdateObject(0.5f);
  EXPECT_EQ(text->text, "<size=100%>3</size>");
  EXPECT_FALSE(animation->IsPlaying());
  // Progress beyond 1 gives the last colour, not one past it.
  EXPECT_EQ(New<RichTextColorTagAnimationChannel>(Color{1, 0, 0, 1}, Color{0, 0, 1, 1})->Update(2),
            "0000FFFF");
}

TEST_F(AnimationsTest, ATextureWandersByTheGamesTime) {
  Ref<ParticleSystem> renderer = object->Add<ParticleSystem>();
  Ref<Material> shared = New<Material>(Shader::BuiltIn("Unlit"));
  const Vec4 tiled(4, 2, 0.5f, 0.5f);
  shared->Values().SetVector("_MainTex_ST", tiled);
  renderer->SetMaterial(shared);
  object->SetActive(false);
  // Added while the object is inactive, so that SpeedUV is set before the component becomes
  // active.
  Ref<TileMove> tile = object->Add<TileMove>();
  tile->SpeedUV = {-0.25f, 0};
  object->SetActive(true);
  while (Time::Game() < 1.99) Frames(1, 0.1);
  // The offset follows from game time alone, about -0.5 after two seconds; the 0.5 the material
  // began with isn't added. The shared material must keep its values, so the movement is on the
  // renderer's own.
  const Vec4 now = renderer->GetMaterial()->Vector("_MainTex_ST");
  EXPECT_NEAR(now.z, -0.25 * Time::Game(), 1e-4);
  EXPECT_EQ(Vec2(now), Vec2(tiled));
  EXPECT_EQ(shared->Vector("_MainTex_ST"), tiled);
}
