/*
 * Draws small scenes without a window and compares pixels of the finished picture with the colours
 * expected there. The fixture starts the application with a camera and switches off what would
 * alter colours; a test adds squares, may paint over the world through onScreen, and calls
 * TakePicture. Other tests count triangles, calls or changes of a texture instead, to show when
 * drawing is left out. Since earlier pictures may be reused, the order and number of TakePicture
 * calls matter in many of them.
 */
#include <gtest/gtest.h>

#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/host/Window.h"
#include "engine/render/Billboard.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/Light.h"
#include "engine/render/Mesh.h"
#include "engine/render/Painter.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screenshot.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "engine/render/gl/Fineness.h"
#include "engine/render/gl/Gpu.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

// Shared by all tests and by the one handler registered below; empty means that nothing is
// painted. End clears it, since what a test puts here refers to that test's own variables.
std::function<void(Painter&)> onScreen;  // what the test paints over the picture
// The handler is registered once, when the program starts; the variable exists only to make that
// happen.
const bool hooked = Painter::OnScreen([](Painter& painter) {
  if (onScreen) onScreen(painter);
});

constexpr Color red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1};

/// A camera that looks along z on a blue ground, and nothing between a colour and its pixel.
class PictureTest : public testing::Test {
 protected:
  PictureTest() { Start(); }
  ~PictureTest() override { End(); }

  // Also called by tests that need another height, after they have called End.
  void Start(int height = 960) {
    Application::Start({.window = false, .pictureHeight = height});
    Environment& air = Environment::Current();
    air.fogEnabled = false;
    air.saturation = 1, air.contrast = air.vignette = 0;
    camera = Add<Camera>("Camera");
    camera->SetBackgroundColor(blue);
  }
  // The camera is let go first, or it would still count among the living objects. For the same
  // reason a test that calls this itself must hold no reference to an object at that moment.
  void End() {
    camera = nullptr;
    onScreen = nullptr;
    Application::End();
    EXPECT_EQ(LiveObjects(), std::vector<std::string>());
  }

  template <class T>
  static Ref<T> Add(const char* name, Transform* parent = nullptr) {
    return SceneObject::Make(name, parent)->Add<T>();
  }
  /// 2 m wide, and facing the camera.
  static Ref<MeshRenderer> AddSquare(Color color, Vec3 place, const char* shader = "Unlit",
                                     Transform* parent = nullptr) {
    std::vector<Vertex> corners(4);
    // The corners run from the lower left to the lower right, upper right and upper left; the two
    // triangles share the diagonal from 0 to 2.
    for (int i = 0; i < 4; ++i) {
      corners[i].position = Vec3(i == 1 || i == 2 ? 1 : -1, i > 1 ? 1 : -1, 0);
      corners[i].SetNormal({0, 0, -1});
      corners[i].SetColor(color);
    }
    auto mesh = New<Mesh>();
    mesh->Set(corners, {0, 1, 2, 0, 2, 3});
    auto square = Add<MeshRenderer>("Square", parent);
    square->SetMesh(mesh);
    square->SetMaterial(New<Material>(Shader::BuiltIn(shader)));
    square->transform().SetPosition(place);
    return square;
  }
  /// In shares of the picture, from the lower left.
  static Color At(const Ref<Texture>& picture, float x, float y) {
    // Rows count from the top, so y is turned round. At x = 1 or y = 0 the result would lie one
    // pixel outside the picture.
    return picture->PixelAt(int(x * picture->Width()), int((1 - y) * picture->Height()));
  }
  static void ExpectColor(Color seen, Color wanted) {
    // The tolerance of 0.02 is about 5 steps of 255. Alpha isn't compared.
    EXPECT_TRUE(std::abs(seen.r - wanted.r) < .02 && std::abs(seen.g - wanted.g) < .02 &&
                std::abs(seen.b - wanted.b) < .02)
        << "is " << seen.r << " " << seen.g << " " << seen.b << ", not " << wanted.r << " " << wanted.g << " "
        << wanted.b;
  }

  Ref<Camera> camera;
};

TEST_F(PictureTest, ShowsTheNearestOfWhatItsCameraSees) {
  AddSquare(red, {0, 1.5f, 5});
  AddSquare(green, {0, 1.5f, 6});
  ExpectColor(At(TakePicture(), .5f, .75f), red);
  ExpectColor(At(TakePicture(), .5f, .25f), blue);

  NameLayers({"Default", "Small"});
  AddSquare(red, {0, -1.5f, 5})->sceneObject().SetLayer(1);
  std::array<float, 32> distances{};
  // The index is the number of the layer. The square lies 5 m ahead and 5.2 m away in a straight
  // line, so 4.5 hides it and 5.5 shows it by either measure.
  distances[1] = 4.5f;
  camera->SetLayerDistances(distances);
  ExpectColor(At(TakePicture(), .5f, .25f), blue);
  distances[1] = 5.5f;
  camera->SetLayerDistances(distances);
  ExpectColor(At(TakePicture(), .5f, .25f), red);
  camera->SetCullingMask(~LayerMask({"Small"}));
  ExpectColor(At(TakePicture(), .5f, .25f), blue);
}

TEST_F(PictureTest, StartsAgainInTheSameProcess) {
  AddSquare(red, {0, 0, 5});
  ExpectColor(At(TakePicture(), .5f, .5f), red);
  // The fixture's destructor ends the application once more, so each End here needs its Start.
  End();
  Start();
  ExpectColor(At(TakePicture(), .5f, .5f), blue);
  AddSquare(green, {0, 0, 5});
  ExpectColor(At(TakePicture(), .5f, .5f), green);
}

TEST_F(PictureTest, OneRendererMayDifferFromItsMaterial) {
  auto left = AddSquare({1, 1, 1}, {-1, 0, 6}), right = AddSquare({1, 1, 1}, {1, 0, 6});
  right->SetMaterial(left->GetMaterial());
  // Both squares share this material, so green would colour the right one too if its override
  // didn't come first. The corners are white and leave the base colour as it is.
  left->GetMaterial()->Values().SetColor("_BaseColor", green);
  right->Overrides().SetColor("_BaseColor", red);
  ExpectColor(At(TakePicture(), .3f, .5f), green);
  ExpectColor(At(TakePicture(), .7f, .5f), red);
  right->Overrides().Clear();
  ExpectColor(At(TakePicture(), .7f, .5f), green);
}

TEST_F(PictureTest, FlatThingsTurnToTheCamera) {
  // Looking along x, the camera has smaller z on its right: the sign at z = 4 appears there and
  // the particle at z = 6 on the left.
  camera->transform().SetPose({-5, 0, 5}, Euler(0, 90, 0));
  auto sign = Add<Billboard>("Sign");
  sign->texture = Texture::Draw(1, 2, [](int, int y) { return y == 0 ? red : green; });
  sign->texture->SetSmooth(false);
  sign->size = {2, 2};
  sign->transform().SetPosition({0, 0, 4});
  auto sparks = Add<ParticleSystem>("Sparks");
  // Without speed, and emitted from a point, the particle stays exactly where its system is.
  sparks->startSpeed = {0, 0}, sparks->startSize = {2, 2}, sparks->shape = ParticleSystem::Shape::Point;
  sparks->colors = {{1, 1, 1}};
  sparks->SetMaterial(New<Material>(Shader::BuiltIn("Transparent")));
  sparks->transform().SetPosition({0, 0, 6});
  sparks->Emit(1);
  auto picture = TakePicture();  // seen from the side, so what lies nearer in z is on the right
  ExpectColor(At(picture, .8f, .55f), red);
  ExpectColor(At(picture, .8f, .45f), green);
  ExpectColor(At(picture, .2f, .5f), {1, 1, 1});
}

TEST_F(PictureTest, LevelsOfDetailFollowTheDistance) {
  auto group = Add<LodGroup>("Tree");
  // The children are the levels, in the order in which they were added: red up to 10 m, green up
  // to 20 m, and nothing beyond.
  group->distances = {10, 20};
  AddSquare(red, {}, "Unlit", &group->transform());
  AddSquare(green, {}, "Unlit", &group->transform());
  for (auto [distance, color] : {std::pair(9.f, red), {11.f, green}, {21.f, blue}}) {
    group->transform().SetPosition({0, 0, distance});
    ExpectColor(At(TakePicture(), .5f, .5f), color);
  }
}

TEST_F(PictureTest, WhatFadesLetsThroughWhatLiesBehind) {
  AddSquare(green, {0, 0, 6});
  auto square = AddSquare(red, {0, 0, 5});
  for (float fade : {0.f, .5f, 1.f}) {
    square->fade = fade;
    auto picture = TakePicture();
    float seen = 0;  // of it, on average
    // Samples a grid of 10 by 10 points over a tenth of the picture each way, as a single pixel
    // need not show the average. The green behind has no red in it, so the mean is the share of
    // the square that remains.
    for (int i = 0; i < 100; ++i)
      seen += At(picture, .45f + float(i % 10) * .01f, .45f + float(i / 10) * .01f).r / 100;
    EXPECT_NEAR(seen, 1 - fade, .1f);
  }
}

TEST_F(PictureTest, TheSunThrowsShadows) {
  auto sun = Add<Light>("Sun");
  // Turned by 90 degrees about x, the sun shines straight down and the roof's shadow lies right
  // under it, around z = 10.
  sun->transform().SetRotation(Euler(90, 0, 0));
  auto ground = AddSquare({1, 1, 1}, {0, 0, 12}, "World");
  ground->transform().SetRotation(Euler(90, 0, 0));
  ground->transform().SetLocalScale(Vec3(12));
  auto roof = AddSquare({1, 1, 1}, {0, 6, 10}, "World");
  roof->transform().SetRotation(Euler(90, 0, 0));
  // The camera stands lower than the roof and looks at the ground beneath it, so the middle of the
  // picture is in shadow while the roof itself isn't in the way.
  camera->transform().SetPose({0, 3, 0}, LookRotation({0, -3, 10}));
  float below = At(TakePicture(), .5f, .5f).g, beside = At(TakePicture(), .95f, .5f).g;
  EXPECT_LT(below, beside - .1f);
  sun->castsShadow = false;
  // Without shadows the middle must be as bright as the side was, which shows that the difference
  // above came from the shadow alone.
  EXPECT_NEAR(At(TakePicture(), .5f, .5f).g, beside, .02f);
}

TEST_F(PictureTest, EveryLampLightsTheRoadAroundIt) {
  auto road = AddSquare({1, 1, 1}, {0, 0, 12}, "Road");
  road->transform().SetRotation(Euler(90, 0, 0));
  road->transform().SetLocalScale(Vec3(12));
  camera->transform().SetPose({0, 3, 0}, LookRotation({0, -3, 10}));
  auto left = [] { return At(TakePicture(), .15f, .5f).g; };
  auto right = [] { return At(TakePicture(), .85f, .5f).g; };
  // Taken before there is a lamp; it is the measure for the right side, which the first lamp
  // hardly reaches.
  const float dark = right();
  auto addLamp = [](float x) {
    auto lamp = Add<Light>("Lamp");
    lamp->kind = Light::Kind::Point;
    lamp->transform().SetPosition({x, .5f, 10});
  };
  addLamp(-2);
  const float lit = left();
  EXPECT_GT(lit, right() + .1f);
  addLamp(2);
  EXPECT_GT(right(), dark + .1f);
  // The second lamp must not take the place of the first, so the left side keeps its brightness.
  EXPECT_NEAR(left(), lit, .05f);
}

TEST_F(PictureTest, AWetRoadMirrorsWhatStandsOnIt) {
  auto road = AddSquare({1, 1, 1}, {0, 0, 20}, "Road");
  road->transform().SetRotation(Euler(90, 0, 0));
  road->transform().SetLocalScale(Vec3(20));
  road->GetMaterial()->SetKeyword("WET", true);
  auto wall = AddSquare(red, {0, 0, 30});
  // The wall is 20 m wide and reaches from 6 m below the road to 6 m above it, so it fills the
  // view behind the wet surface.
  wall->transform().SetLocalScale({10, 6, 1});
  camera->transform().SetPosition({0, 2, 0});
  float dry = At(TakePicture(), .5f, .4f).r;
  EXPECT_NEAR(At(TakePicture(), .5f, .4f).r, dry, .004f);  // the first picture had to make its mirror
  wall->mirrored = true;
  // Only a renderer that is marked as mirrored appears in the road; the same point showed no such
  // red before.
  EXPECT_GT(At(TakePicture(), .5f, .4f).r, dry + .1f);
}

TEST_F(PictureTest, BlursLeaveTheMiddleAndWhatStaysSharpAlone) {
  auto effects = camera->sceneObject().Add<ImageEffects>();
  effects->bloom = false;
  AddSquare(green, {0, 0, 5});
  // The sample at (0.05, 0.2) lies on this square but close to its edge, so a blur mixes in what
  // is beside it and the red falls below 0.9.
  auto aside = AddSquare(red, {-2.4f, 0, 5});  // ends near the left edge of the picture
  aside->transform().SetLocalScale({1, 3, 1});
  auto behind = AddSquare(green, {-3, 0, 7});
  behind->transform().SetLocalScale({1, 4, 1});
  behind->Overrides().SetFloat("_BlurPower", 1);  // hidden, so it keeps nothing sharp

  const Color clear = At(TakePicture(), .05f, .2f);
  ExpectColor(clear, red);
  RadialBlur radial{.power = 1, .passes = {{8, .3f, .2f}, {8, .1f, .2f}}};
  // The edge blur alone, the radial blur alone, and both together. A default RadialBlur leaves the
  // second one off.
  for (auto [edge, around] : {std::pair(1.f, RadialBlur()), {0.f, radial}, {1.f, radial}}) {
    // The divisor changes between pictures, so one made for another size must not be reused
    // wrongly; 0 is tried as well and must still give a blurred picture.
    for (int divisor : {4, 1, 8, 0}) {
      SCOPED_TRACE(std::to_string(edge) + " " + std::to_string(around.power) + " " + std::to_string(divisor));
      effects->edgeBlur = edge, effects->radialBlur = around, effects->edgeBlurDivisor = divisor;
      aside->Overrides().Clear();
      auto picture = TakePicture();
      EXPECT_LT(At(picture, .05f, .2f).r, .9f);
      ExpectColor(At(picture, .5f, .5f), green);
      // With this value the square keeps its colour under the same blur, while without it, just
      // before, it did not.
      aside->Overrides().SetFloat("_BlurPower", 1);
      ExpectColor(At(TakePicture(), .05f, .2f), red);
    }
  }
}

TEST_F(PictureTest, ACamerasTextureIsPaintedOnTheScreen) {
  auto texture = New<RenderTexture>(64, 64);
  auto inside = Add<Camera>("Inside");
  inside->SetTargetTexture(texture);
  inside->SetBackgroundColor({0, 0, 0, 0});
  // Far to the side, so neither camera sees what belongs to the other.
  inside->transform().SetPosition({100, 0, 0});
  AddSquare(red, {100, 1, 3});  // in the upper half of its picture
  onScreen = [&](Painter& painter) {
    painter.SetSize({100, 100});
    // The painter counts y upwards, so this is the upper half. The texture's empty parts have an
    // alpha of 0 and let the green through there and the world's blue below.
    painter.Quad(Rect{0, 50, 100, 50}, green);
    painter.Quad(Rect{0, 0, 100, 100}, {}, &*texture);
  };
  auto picture = TakePicture();
  ExpectColor(At(picture, .5f, .8f), red);
  ExpectColor(At(picture, .5f, .2f), blue);
  ExpectColor(At(picture, .02f, .8f), green);
}

TEST_F(PictureTest, AHiddenTextureWaitsForAFrameWithTime) {
  ManualClock clock(DateTime(638'000'000'000'000'000, TimeKind::Utc));
  Time::SetClock(&clock);
  auto texture = New<RenderTexture>(64, 64);
  auto inside = Add<Camera>("Inside");
  inside->SetTargetTexture(texture);
  inside->transform().SetPosition({100, 0, 0});
  auto square = AddSquare(red, {100, 0, 3});
  bool isCovered = true;
  onScreen = [&](Painter& painter) {
    painter.SetSize({1, 1});
    painter.Quad(Rect{0, 0, 1, 1}, {}, &*texture);
    if (isCovered) painter.Quad(Rect{0, 0, 1, 1}, blue);
  };
  // The square moves a little each time, so the texture is out of date and would have to be drawn.
  // The clock advances after the frame has begun, which makes the seconds count as time the frame
  // has already spent.
  auto isDrawnAfter = [&](double seconds) {
    square->transform().SetPosition(square->transform().Position() + Vec3(.01f, 0, 0));
    FrameLoop::RunFrame();
    clock.Advance(seconds);
    const uint32_t before = texture->Changes();
    TakePicture();
    return texture->Changes() != before;
  };
  // Covered, the texture is still drawn when the frame has spent no time. After 10 ms it is left
  // for later, and once it can be seen it is drawn in spite of the same 10 ms.
  EXPECT_TRUE(isDrawnAfter(0));
  EXPECT_FALSE(isDrawnAfter(0.01));
  isCovered = false;
  EXPECT_TRUE(isDrawnAfter(0.01));
  // The clock is a local variable and must be taken out before it ends.
  Time::SetClock(nullptr);
}

TEST_F(PictureTest, PaintsInOrderAndWithinItsClip) {
  auto halves = Texture::Draw(2, 2, [](int, int y) { return y == 0 ? red : green; });
  halves->SetSmooth(false);
  onScreen = [&](Painter& painter) {
    painter.SetSize({10, 10});
    painter.Quad(Rect{0, 0, 10, 10}, {0, 0, 0});
    painter.SetClip({5, 0, 5, 10});
    painter.Quad(Rect{0, 0, 10, 10}, {1, 1, 1, .5f}, &*halves);
    painter.ClearClip();
    // Lies wholly in the left half, which the clip had shut out, so it appears only because the
    // clip was cleared. It covers the lower 40 % of the height: the sample at 0.05 is in its green
    // lower part, that at 0.35 in its red upper one.
    painter.NineSlice({0, 0, 4, 4}, {1, 1, 1, 1}, {.25f, .25f, .25f, .25f}, {}, &*halves);
  };
  auto picture = TakePicture();
  ExpectColor(At(picture, .25f, .75f), {0, 0, 0});
  ExpectColor(At(picture, .75f, .75f), {.5f, 0, 0});  // the first row is the upper one
  ExpectColor(At(picture, .75f, .25f), {0, .5f, 0});
  ExpectColor(At(picture, .2f, .05f), green);
  ExpectColor(At(picture, .2f, .35f), red);
}

TEST_F(PictureTest, WhatABackgroundHidesIsNotDrawn) {
  AddSquare(red, {0, 0, 3});
  auto photo = Texture::Draw(4, 4, [](int, int y) { return y < 2 ? red : green; });
  float alpha = 1;
  onScreen = [&](Painter& painter) {
    painter.SetSize({10, 10});
    painter.Quad(Rect{0, 0, 10, 10}, {1, 1, 1, alpha}, &*photo);
    painter.SetClip({0, 0, 10, 5});
    // The card would reach from 2 to 8 in height, but the clip cuts it at 5, so the sample at 0.7
    // shows the photo.
    painter.Quad(Rect{2, 2, 6, 6}, blue);
    painter.Quad(Rect{4, 4, 2, 2}, {1, 1, 1, .5f});
  };
  auto expect = [&](Color upper) {
    auto picture = TakePicture();
    ExpectColor(At(picture, .5f, .7f), upper);  // the card ends with its clip
    ExpectColor(At(picture, .5f, .3f), blue);
    ExpectColor(At(picture, .5f, .45f), {.5f, .5f, 1});
    for (Vec2 beside : {Vec2(.1f, .3f), {.9f, .3f}, {.5f, .1f}})
      ExpectColor(At(picture, beside.x, beside.y), green);
  };
  expect(red);
  int flat = Drawn().triangles;
  // An opaque photo hides the whole world, so the red square adds nothing. The photo is cut into
  // four rectangles around the card, 8 triangles, and the card and the pale square on it have 2
  // each, 12 in all.
  EXPECT_EQ(flat, 2 * 4 + 2 + 2);  // the background around the card, and what lies on it
  alpha = 0.5f;
  TakePicture();
  // A photo that is half transparent can hide nothing, so the world's square, the photo, the card
  // and the pale square are all drawn, with at least 2 triangles each.
  EXPECT_GE(Drawn().triangles, 2 + 2 + 2 + 2);  // the square shines through
  ExpectColor(At(TakePicture(), .1f, .1f), {0, .5f, .5f});
}

TEST_F(PictureTest, UnderADimmerTheWorldKeepsItsLastPicture) {
  auto square = AddSquare(red, {0, 1.5f, 5});  // in the upper half
  float dimmer = .92f;
  onScreen = [&](Painter& painter) { painter.Quad(Rect{0, 0, 1e4f, 1e4f}, {0, 1, 0, dimmer}); };
  auto expect = [&](Color upper, Color lower) {
    auto picture = TakePicture();
    // At 0.92 the world keeps 8 % of its strength, four times the tolerance, so a moved square
    // would still be noticed.
    ExpectColor(At(picture, .5f, .75f), Lerp(upper, green, dimmer));
    ExpectColor(At(picture, .5f, .25f), Lerp(lower, green, dimmer));
  };
  expect(red, blue);
  int drawn = Drawn().triangles;
  square->transform().SetPosition({0, -1.5f, 5});
  // The square is now in the lower half, yet the old picture is expected. Fewer triangles show
  // that the world wasn't drawn again.
  expect(red, blue);
  EXPECT_LT(Drawn().triangles, drawn);
  dimmer = .6f;
  // At 0.6 the world is drawn afresh, and that newer picture is the one kept when the dimmer
  // returns to 0.92.
  expect(blue, red);
  dimmer = .92f;
  expect(blue, red);
}

TEST_F(PictureTest, AWorldThatStandsStillIsDrawnNoMore) {
  auto square = AddSquare({1, 1, 1}, {0, 1.5f, 5});
  for (Color color : {red, green}) {
    square->GetMaterial()->Values().SetColor("_BaseColor", color);
    // After a change the world may be drawn for three pictures and must then rest, while the
    // colour stays right throughout. For green only the rest is demanded, since it isn't fixed in
    // which of the first pictures the drawing happens.
    for (bool isDrawn : {true, true, true, false, false}) {
      ExpectColor(At(TakePicture(), .5f, .75f), color);
      if (color == red || !isDrawn) EXPECT_EQ(Drawn().triangles > 0, isDrawn);
    }
  }
}

TEST_F(PictureTest, BesideASheetTheWorldLooksAsWithoutIt) {
  for (const int height : {960, 1500, 1920}) {  // all but the first are scaled up
    End();
    Start(height);
    Environment::Current().narrowBloom = Environment::Current().wideBloom = 1;
    camera->sceneObject().Add<ImageEffects>();
    // Forty small glowing squares are spread over the view, so their bloom crosses the edges of
    // the sheets. Light from a hidden square must still reach the part that is seen.
    for (int i = 0; i < 40; ++i)
      AddSquare({1, 1, float(i % 2)}, {float(i % 5) - 2, float(i) / 5 - 4, 7 + float(i % 3)}, "Glowing")
          ->transform()
          .SetLocalScale(Vec3(.2f));
    auto turned = [&](float degrees) {
      camera->transform().SetRotation(Euler(0, degrees, 0));
      return TakePicture();
    };
    const Ref<Texture> whole = turned(0);
    const int width = whole->Width();
    // All these parts begin at the lower edge, so three sheets are enough: left, right and above.
    // For the first one the left sheet ends at 0, outside the picture, and the right one begins at
    // 0.37.
    for (const Rect seen : {Rect{0, 0, .37f, 1}, {.55f, 0, .45f, 1}, {0, 0, 1, .6f}, {.03f, 0, .855f, 1}}) {
      // Turning away and back makes the world be drawn anew, so the next picture can't simply be
      // the one remembered.
      turned(10);
      onScreen = [&](Painter& painter) {
        painter.SetSize({1, 1});
        const Vec2 low = seen.Min(), high = seen.Max();
        for (const Rect sheet : {Rect{-1, -1, low.x + 1, 3}, {high.x, -1, 2, 3}, {-1, high.y, 3, 2}})
          painter.Quad(sheet, red);
      };
      const Ref<Texture> part = turned(0);
      onScreen = nullptr;
      // Taken without the sheets: the parts that were left out must be filled in again at once.
      const Ref<Texture> after = turned(0);
      int wrong = 0;
      for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
          // The middle of the pixel, with y turned upwards, decides whether a sheet covers it. The
          // colours must then be equal exactly, without a tolerance.
          const Vec2 place((float(x) + .5f) / float(width), 1 - (float(y) + .5f) / float(height));
          const Color wanted = whole->PixelAt(x, y);
          wrong += part->PixelAt(x, y) != (seen.Contains(place) ? wanted : red);
          wrong += after->PixelAt(x, y) != wanted;
        }
      }
      EXPECT_EQ(wrong, 0) << height << " " << seen.x << " " << seen.width;
    }
  }
}

TEST_F(PictureTest, SoftwareDrawsTheWorldSmallerThanALargeWindowAndTheInterfaceAsItIs) {
  if (!Window::IsDrawnBySoftware()) GTEST_SKIP() << "a graphics card draws here";
  End();
  Start(1920);
  Quality::SetLevel(0);  // edges are as hard as the pixels allow
  AddSquare(red, {0, 1.5f, 5});
  onScreen = [&](Painter& painter) {
    painter.SetSize(painter.PixelSize());
    // Measured in pixels of the window, so its right edge falls between two of them. Were the
    // interface scaled up with the world, pixels of a mixed colour would appear along that edge.
    painter.Quad(Rect{0, 0, 301, 200}, green);
  };
  const Ref<Texture> picture = TakePicture();
  ASSERT_EQ(picture->Height(), 1920);
  // Counts the pixels of one row that have neither colour. It looks only at the left half, where
  // exactly one edge is crossed.
  auto mixedPixels = [&](int row, Color left, Color right) {
    int mixed = 0;
    for (int x = 0; x < picture->Width() / 2; ++x) {
      const Color seen = picture->PixelAt(x, row);
      mixed += seen != left && seen != right;
    }
    return mixed;
  };
  EXPECT_EQ(mixedPixels(1919 - 100, green, blue), 0);
  // Row 480 of 1920 passes through the red square. Its edge is mixed because the world is drawn
  // with fewer rows and then enlarged.
  EXPECT_GT(mixedPixels(480, blue, red), 0);
  ExpectColor(At(picture, .5f, .75f), red);
}

TEST(FinenessTest, SoftwareDrawsFewerPixelsWhileItIsSlow) {
  Fineness fineness;
  // Reports the same share of the allowed time for a number of pictures and gives the rows chosen
  // after them; above 1 a picture took too long.
  auto note = [&](int pictures, double share) {
    for (int i = 0; i < pictures; ++i) fineness.Note(share);
    return fineness.Rows();
  };
  const int all = fineness.Rows();
  // Ten slow pictures are followed by fifteen good ones, twenty times over. Slowness must last
  // longer than that in one stretch before the rows are reduced, as the forty below do.
  for (int i = 0; i < 20; ++i) note(10, 1.5), note(15, 0.8);
  EXPECT_EQ(fineness.Rows(), all) << "a short delay now and then changes nothing";
  const int fewer = note(40, 1.2);
  EXPECT_LT(fewer, all);
  // At 0.8 there is too little to spare for more rows, so the number stays; only at 0.4 does it
  // rise again. The gap between the two keeps it from swinging to and fro.
  EXPECT_EQ(note(1000, 0.8), fewer) << "that is as much as it can do";
  EXPECT_EQ(note(400, 0.4), all);
  EXPECT_GT(note(1000, 9), 500) << "there is always something to see";
}

TEST_F(PictureTest, OfAFinalPictureOnlyTheGraphicsCardKeepsThePixels) {
  auto texture = Texture::Draw(2, 2, [](int x, int) { return x ? red : green; });
  texture->SetFinal();
  onScreen = [&](Painter& painter) { painter.Quad(Rect{0, 0, 1e4f, 1e4f}, {1, 1, 1, 1}, &*texture); };
  // The first round hands the pixels to the card, and the second shows that it still has them when
  // the copy in memory is gone.
  for (int i = 0; i < 2; ++i) {
    ExpectColor(At(TakePicture(), 0, .5f), green);
    EXPECT_TRUE(texture->Pixels().empty());
    EXPECT_TRUE(texture->IsOpaque());
  }
  EXPECT_THROW(texture->SetPixel(0, 0, blue), StateError);
  EXPECT_THROW(texture->PixelAt(0, 0), StateError);
}

TEST_F(PictureTest, ACamerasTextureIsDrawnAnewOnlyWhenItWouldLookDifferent) {
  auto texture = New<RenderTexture>(64, 64);
  auto inside = Add<Camera>("Inside");
  inside->SetTargetTexture(texture);
  inside->transform().SetPosition({100, 0, 0});
  auto square = AddSquare({1, 1, 1}, {100, 0, 5});
  auto sign = Texture::Draw(2, 2, [](int, int) { return green; });
  auto other = Add<Camera>("Other");
  // Draws into the same texture, but not yet; the last two changes swap the two cameras.
  other->SetEnabled(false);
  other->SetTargetTexture(texture);
  auto drawn = [] {
    TakePicture();
    return Drawn().calls;
  };
  // Three pictures let everything settle; the calls of the fourth are the measure for a texture
  // that isn't drawn again.
  for (int i = 0; i < 3; ++i) drawn();
  const int still = drawn();
  uint32_t changes = texture->Changes();
  // The order matters: the changed pixel belongs to the picture set just before it, and the last
  // entry puts back the first camera, which the waves below need.
  for (auto [what, change] : std::initializer_list<std::pair<const char*, std::function<void()>>>{
           {"it has moved", [&] { square->transform().SetPosition({100.1f, 0, 5}); }},
           {"its paint", [&] { square->GetMaterial()->Values().SetColor("_BaseColor", red); }},
           {"a value of its own", [&] { square->Overrides().SetColor("_BaseColor", blue); }},
           {"its shape", [&] { square->GetMesh()->SetVertices(square->GetMesh()->Vertices()); }},
           {"it fades", [&] { square->fade = .5f; }},
           {"the camera", [&] { inside->transform().SetRotation(Euler(0, 1, 0)); }},
           {"its background", [&] { inside->SetBackgroundColor(red); }},
           {"the size", [&] { texture->Resize(32, 32); }},
           {"its picture", [&] { square->GetMaterial()->Values().SetTexture("_MainTex", sign); }},
           {"a pixel of that", [&] { sign->SetPixel(0, 0, red); }},
           {"another material", [&] { square->SetMaterial(New<Material>(Shader::BuiltIn("World"))); }},
           {"the light", [&] { Environment::Current().skyStrength = .1f; }},
           {"who draws it", [&] { inside->SetEnabled(false), other->SetEnabled(true); }},
           {"who draws it now", [&] { inside->SetEnabled(true), other->SetEnabled(false); }},
       }) {
    change();
    for (int i = 0; i < 2; ++i) drawn();
    // Compares the new count with the one from before the change and stores the new one for the
    // next entry.
    EXPECT_NE(texture->Changes(), std::exchange(changes, texture->Changes())) << what;
    EXPECT_EQ(drawn(), still) << what;
  }
  square->SetMaterial(New<Material>(Shader::BuiltIn("Water")));
  drawn();
  EXPECT_GT(drawn(), still) << "waves go on";
}

TEST_F(PictureTest, AShaderWithAFaultIsNamedOnceAndCostsNoOtherItsPlace) {
  struct Listener : LogHandler {
    void Write(const LogEntry& entry) override { text += entry.text; }
    std::string text;
  } listener;
  LogHandler* before = SetLogHandler(&listener);
  AddSquare(red, {0, 0, 5});
  auto square = AddSquare(green, {0, 0, 4});
  auto faulty = Shader::FromText("Mine", "--- vertex\nvoid main() { here }\n--- pixel\nvoid main() {}\n");
  square->SetMaterial(New<Material>(faulty));
  // The square with the faulty shader lies nearer and would cover the red one; it is left out and
  // nothing else suffers.
  ExpectColor(At(TakePicture(), .5f, .5f), red);
  EXPECT_NE(listener.text.find("Mine"), std::string::npos) << listener.text;
  listener.text.clear();
  TakePicture();
  // The fault has been reported with the first picture, and a second one must not repeat it.
  EXPECT_EQ(listener.text, "");

  // What a window hides is compiled meanwhile, and not when it is seen.
  onScreen = [](Painter& painter) { painter.Quad(Rect{0, 0, painter.Size().x, painter.Size().y}, green); };
  square->SetMaterial(New<Material>(
      Shader::FromText("Hidden", "--- vertex\nvoid main() { here }\n--- pixel\nvoid main() {}\n")));
  // The square stays covered by green all the time, so a message can only come from compiling
  // ahead. That may take some frames, for which there are twenty.
  for (int i = 0; i < 20; ++i) {
    FrameLoop::RunFrame();
    ExpectColor(At(TakePicture(), .5f, .5f), green);
  }
  EXPECT_NE(listener.text.find("Hidden"), std::string::npos) << listener.text;
  // The listener is a local variable, so the former handler must be back before the test ends.
  SetLogHandler(before);
}

}  // namespace
}  // namespace engine
