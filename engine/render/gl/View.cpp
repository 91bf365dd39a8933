/*
 * Turns a camera into what its picture needs: the limits of its sight, its sun, the box for
 * shadows and the light values for shaders. Building a View settles sun and shadows; after that,
 * Sees sorts out models by their TurnedBox, with SightOf giving the distance that fog allows, and
 * MakeFrame packs air, lights and the shadow matrix into a Frame. A View refers to its camera and
 * environment without owning them, so it must not outlive either.
 */
#include "engine/render/gl/View.h"

#include "engine/host/Time.h"
#include "engine/render/Environment.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/Quality.h"
#include "engine/render/RenderWorld.h"
#include "engine/scene/SceneObject.h"

namespace engine {

TurnedBox::TurnedBox(const Mat4& toWorld, const Bounds& bounds) : center(toWorld * Vec4(bounds.center, 1)) {
  for (int i = 0; i < 3; ++i) axes[i] = Vec3(toWorld[i]) * bounds.extents[i];
}
// Half the box's width as measured along `way`. That need not have length 1, as long as the
// distance compared with it uses the same vector. Half axes of 2, 1 and 5 along x, y and z reach
// 1.2 + 4 = 5.2 along (.6, 0, .8).
float TurnedBox::Reach(Vec3 way) const {
  return std::abs(glm::dot(axes[0], way)) + std::abs(glm::dot(axes[1], way)) +
         std::abs(glm::dot(axes[2], way));
}
// Half the diagonal, if the axes stand at right angles: 2, 1 and 5 give about 5.5.
float TurnedBox::Radius() const { return glm::length(axes[0] + axes[1] + axes[2]); }

// w stays 0, so callers can put a value of their own there afterwards. The strength is not
// squared: .5 at strength 2 gives .5.
Vec4 AsLight(Color c, float strength) { return Vec4(c.r * c.r, c.g * c.g, c.b * c.b, 0) * strength; }

// ---- Shadows ----

ShadowBox::ShadowBox(const Light& sun, const Camera& camera) : way(sun.transform().Forward()) {
  constexpr float rim = 4;      // metres where the map ends softly
  constexpr float height = 10;  // metres over and under the road where shadows may fall
  constexpr float away = 80, near = 1, far = 150;

  const Transform& focus = sun.shadowFocus ? *sun.shadowFocus : camera.transform();
  auto level = [](Vec3 v) { return Normalize(Vec3(v.x, 0, v.z)); };
  Vec3 forward = level(focus.Forward()), aside = level(focus.Right());
  // Takes from `forward` its part along the light. What is left of it lies wholly along `up` and
  // `way`, which is why halfWidth counts only the reach to the side.
  up = Normalize(forward - way * glm::dot(forward, way));
  right = glm::cross(up, way);
  centre = focus.Position() + forward * ((sun.shadowAhead - sun.shadowBehind) / 2);
  float half = (sun.shadowAhead + sun.shadowBehind) / 2;
  // A low sun shortens the map. With 60 ahead, 10 behind and light falling forward at 30 degrees,
  // half is 35 and this is 35 * .5 + 4 = 21.5.
  halfLength = half * glm::dot(forward, up) + rim;
  halfWidth = sun.shadowAside * std::abs(glm::dot(aside, right)) + rim;
  depth = half * std::abs(glm::dot(forward, way)) + sun.shadowAside * std::abs(glm::dot(aside, way)) +
          height * std::abs(way.y);

  Vec3 from = centre - way * away;
  // The transpose makes the three directions rows, which turns world into light space. The shift
  // must be written after it, or it would end up in the bottom row.
  Mat4 axes = glm::transpose(Mat4(Vec4(right, 0), Vec4(up, 0), Vec4(way, 0), Vec4(0, 0, 0, 1)));
  axes[3] = Vec4(-glm::dot(right, from), -glm::dot(up, from), -glm::dot(way, from), 1);
  Mat4 box(0);
  // Distances along the light from `from` go from 1..150 to -1..1, so the map holds what lies up
  // to 79 metres before the centre and 70 behind it.
  box[0][0] = 1 / halfWidth, box[1][1] = 1 / halfLength, box[2][2] = 2 / (far - near);
  box[3] = Vec4(0, 0, -(far + near) / (far - near), 1);
  matrix = box * axes;
}

bool ShadowBox::Meets(const TurnedBox& box) const {
  Vec3 to = box.center - centre;
  // There is no limit towards the sun: what stands there can still throw its shadow into the box.
  return std::abs(glm::dot(to, right)) < halfWidth + box.Reach(right) &&
         std::abs(glm::dot(to, up)) < halfLength + box.Reach(up) &&
         glm::dot(to, way) < depth + box.Reach(way);  // what lies beyond throws none here
}

// ---- The view ----

View::View(const Camera& camera)
    : camera(camera),
      air(camera.GetEnvironment() ? *camera.GetEnvironment() : Environment::Current()),
      eye(camera.transform().Position()),
      right(camera.transform().Right()),
      up(camera.transform().Up()),
      forward(camera.transform().Forward()),
      halfHeight(std::tan(glm::radians(camera.FieldOfView()) / 2)),
      toScreen(camera.Projection() * camera.WorldToCamera()) {
  // Tangents scale with the aspect where angles would not: 60 degrees upright give .577, and at an
  // aspect of 1.78 this is 1.03.
  halfWidth = halfHeight * camera.Aspect();
  if (auto beside = camera.Get<ImageEffects>(); beside && beside->IsActiveAndEnabled()) effects = &*beside;
  const Scene* home = camera.sceneObject().scene();
  for (const Light* light : RenderWorld::Get().Lights()) {
    // The first sun is taken from any scene, but one from the camera's own scene replaces it. If
    // that scene has several, the last wins.
    if (light->kind == Light::Kind::Sun && (!sun || light->sceneObject().scene() == home)) sun = light;
  }
  hasShadows = sun && sun->castsShadow && Quality::HasShadows();
  if (!hasShadows) return;
  constexpr float tooFar = 600;  // metres: what stands alone, outside of the world
  shadow = ShadowBox(*sun, camera);
  // The focus may be far from the camera, and then the map would cover nothing near it. Resetting
  // the box also gives MakeFrame an identity matrix to pass on.
  hasShadows = glm::distance(shadow.centre, eye) < tooFar;
  if (!hasShadows) shadow = {};
}

bool View::Sees(const TurnedBox& box, int layer, float sight) const {
  Vec3 to = box.center - eye;
  float ahead = glm::dot(to, forward), depth = box.Reach(forward);
  if (ahead < -depth) return false;
  float limit = camera.LayerDistances()[layer], nearest = ahead - depth;
  if (nearest > std::min(sight, camera.FarClip())) return false;
  // A limit of 0 means none. Spherical culling measures all round the eye, so a model does not
  // come and go as the camera turns; otherwise only the distance ahead counts.
  if (limit > 0 && (camera.SphericalCulling() ? glm::length(to) - box.Radius() : nearest) > limit)
    return false;
  auto outside = [&](Vec3 plane) { return glm::dot(to, plane) > box.Reach(plane); };
  // Each vector points out of one side of the view. With halfWidth 1, a box 10 ahead and 13 to the
  // right gives 3; a cube of half size 1, in line with the camera, reaches 2, so it is outside.
  // Near a corner an unseen box may pass, which costs only a draw.
  return !outside(right - forward * halfWidth) && !outside(-right - forward * halfWidth) &&
         !outside(up - forward * halfHeight) && !outside(-up - forward * halfHeight);
}

float View::SightOf(const Renderer& renderer) const {
  return air.fogEnabled && !renderer.IsBackdrop() ? air.fogEnd : INFINITY;
}

Frame View::MakeFrame(int width, int height, float moved) const {
  Frame frame{};
  frame.eye = Vec4(eye, float(Time::Game()));
  if (sun) {
    frame.sunDirection = Vec4(-sun->transform().Forward(), 0);
    frame.sunColor = AsLight(sun->color, sun->strength);
  } else {
    frame.sunDirection = {0, 1, 0, 0};
  }
  // Half a frame is the time that a shutter stays open. A jump of the camera is no movement.
  constexpr float jump = 5;
  // Has to follow both branches above, which set w to 0. A move of 1.2 gives .6, one of 6 gives 0.
  frame.sunDirection.w = moved < jump ? moved / 2 : 0;

  Vec4 equator = AsLight(air.ambientEquator);
  frame.skyLight = AsLight(air.skyLight, air.skyStrength) + equator;
  frame.groundLight = AsLight(air.groundLight, air.groundStrength) + equator;
  frame.leftLight = AsLight(air.leftLight, air.leftStrength);
  frame.rightLight = AsLight(air.rightLight, air.rightStrength);
  frame.fogColor = AsLight(air.fogColor);
  frame.fogTowardsSun = AsLight(air.fogTowardsSun);
  bool line = air.fogMode == FogMode::Linear;
  frame.fog = {air.fogStart, line ? 0 : air.fogDensity, air.valleyFog, air.fogEnd};
  frame.fogShape = {air.fogMode == FogMode::ExponentialSquared, line, 0, 0};
  // Overwrites the values above, so it must stay below them: with no density and a start this far
  // away, shaders need no case of their own for air without fog.
  if (!air.fogEnabled) frame.fog = {1e6f, 0, 0, 1e7f};
  frame.zenith = AsLight(air.zenith);
  frame.horizon = AsLight(air.horizon);
  frame.ground = AsLight(air.ground);
  frame.cameraLight = AsLight(air.cameraLight);
  frame.streetLamp = AsLight(air.streetLampColor, air.streetLampStrength);
  frame.streetLamp.w = air.streetLampStep;

  std::vector<const Light*> lamps;
  for (const Light* light : RenderWorld::Get().Lights())
    if (light->kind != Light::Kind::Sun) lamps.push_back(light);
  auto away = [&](const Light* light) { return glm::distance(light->transform().Position(), eye); };
  // Nearest first, because the loop below keeps just the first four point lights and the first
  // spot.
  std::sort(lamps.begin(), lamps.end(), [&](auto* a, auto* b) { return away(a) < away(b); });
  int points = 0;
  for (const Light* light : lamps) {
    Vec3 place = light->transform().Position();
    // Keeps the divisions below finite for a range of 0.
    float range = std::max(light->range, .01f);
    Vec4 color = AsLight(light->color, light->strength);
    if (light->kind == Light::Kind::Point && points < 4) {
      frame.pointPlace[points] = Vec4(place, 1 / (range * range * range * range));
      frame.pointColor[points++] = color;
    } else if (light->kind == Light::Kind::Spot && frame.spotPlace.w == 0) {
      // A w above 0 also marks the only place for a spot as taken; `frame` started out as zeros.
      frame.spotPlace = Vec4(place, 1 / (range * range));
      frame.spotDirection = Vec4(light->transform().Forward(), 0);
      frame.spotColor = color;
    }
  }
  frame.picture = {1.f / width, 1.f / height, 0, 0};
  frame.shadowMatrix = shadow.matrix;
  return frame;
}

}  // namespace engine
