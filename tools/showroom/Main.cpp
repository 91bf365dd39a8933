// Puts cars side by side into a picture: each from behind, from the front and from the side.
//   build/release/showroom cars.png Wedge1 Hatch3:Graphite
#include <cstdio>

#include "Sources/game/Actors/Car/CarBody.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/host/Application.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screenshot.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

constexpr int width = 270, height = 176, shrink = 2;  // of a view; pictures are taken larger

struct View {
  // At turn 0 the eye is straight behind the car, on the negative z side; rise is counted from the
  // target's height, not from the ground.
  float turn, rise, distance, target;  // degrees round the car, metres
};
constexpr View views[] = {{16, 2.6f, 9.4f, .70f}, {148, 1.9f, 10.8f, .72f}, {90, .9f, 11.8f, .80f}};
constexpr Color rooms[] = {{.42f, .24f, .72f, 1},
                           {.72f, .28f, .2f, 1},
                           {.16f, .38f, .74f, 1},
                           {.1f, .48f, .44f, 1},
                           {.78f, .5f, .16f, 1}};

void LightUp() {
  auto sun = SceneObject::Make("Sun")->Add<Light>();
  sun->transform().SetRotation(LookRotation({.45f, -.8f, .5f}));
  sun->color = {1, .94f, .85f};
  sun->strength = 1.25f;
  Environment& air = Environment::Current();
  air.fogEnabled = false;
  air.vignette = 0;
  air.zenith = {.85f, .9f, 1};
  air.horizon = {1, 1, 1};
  air.ground = {.11f, .11f, .17f};
}

template <class T>
Ref<T> Find(const std::string& address) {
  auto found = Assets::Get<T>(address);
  // Callers use the result untested, so a mistyped car or paint has to end here, with the address
  // in the message that main prints.
  if (!found) throw Error("There is no " + address + ".");
  return found;
}

Ref<SceneObject> Make(const std::string& wanted) {
  size_t colon = wanted.find(':');
  // Without a colon the position is npos and substr takes the whole word. "Hatch3:Graphite" gives
  // the car Hatch3 and, further down, the paint Graphite.
  std::string name = wanted.substr(0, colon);
  auto car = Instantiate(Find<SceneObject>("Models/Cars/" + name));
  auto body = Find<SceneObject>("Models/CarBodies/" + name)->Get<CarBody>();
  auto wheels = Instantiate(Assets::Get<SceneObject>("Cars/Wheels"), &car->transform());
  for (const Ref<SceneObject>& wheel : wheels->transform().Children()) {
    Vec3 place = wheel->transform().LocalPosition();
    const auto& [offset, size] =
        place.z > 0 ? body->frontWheelsVisualParameters : body->rearWheelsVisualParameters;
    // The offset is mirrored across the car: an x of 0.1 moves a wheel from 0.8 to 0.9 and its
    // counterpart from -0.8 to -0.9, while y and z shift both alike.
    wheel->transform().SetLocalPosition(place + offset * Vec3(place.x > 0 ? 1 : -1, 1, 1));
    wheel->transform().SetLocalScale(Vec3(size));
  }
  if (colon != wanted.npos) {
    auto paint = Find<Material>("Materials/Paints/" + wanted.substr(colon + 1));
    for (const Ref<SceneObject>& level : car->transform().Find("Body")->Children())
      level->Get<Renderer>()->SetMaterial(paint);
  }
  car->SetActive(true);
  return car;
}

/// The middle of what the camera sees, each pixel the average of several.
void Put(Texture& sheet, int left, int top) {
  auto picture = TakePicture();
  // Rows are cut equally above and below: a picture 400 high loses 24 at each end, as 352 are
  // used. Columns count from the left edge, so it must be at least 540 wide.
  int high = (picture->Height() - height * shrink) / 2;
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      Vec4 sum(0);
      for (int i = 0; i < shrink * shrink; ++i) {
        // With a shrink of 2, i runs through the square as (0,0), (1,0), (0,1), (1,1).
        Color c = picture->PixelAt(x * shrink + i % shrink, high + y * shrink + i / shrink);
        sum += Vec4(c.r, c.g, c.b, c.a);
      }
      sum /= shrink * shrink;
      sheet.SetPixel(left + x, top + y, {sum.x, sum.y, sum.z, 1});
    }
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    std::fputs("usage: showroom PICTURE.png CAR[:PAINT]...\n", stderr);
    return 2;
  }
  constexpr int inRow = 5;
  // Rounds up, so 7 cars take (7 + 4) / 5 = 2 rows, on a sheet of 1350 by 1056 pixels.
  int cars = count - 2, rows = (cars + inRow - 1) / inRow;
  PrintLogFrom(LogLevel::Assertion);
  Application::Start({.window = false});
  try {
    LightUp();
    auto camera = SceneObject::Make("Camera")->Add<Camera>();
    camera->SetShowsSky(false);
    camera->SetFieldOfView(46);
    Texture sheet(width * std::min(cars, inRow), height * int(std::size(views)) * rows);
    for (int i = 0; i < cars; ++i) {
      auto car = Make(arguments[i + 2]);
      // There are as many rooms as cars in a row, so i alone would repeat a colour down each
      // column. The added row number shifts it: car 5 gets room 1 below car 0 with room 0.
      camera->SetBackgroundColor(rooms[(i + i / inRow) % std::size(rooms)]);
      // The views of one car are stacked, so a row of cars is 528 pixels high; car 7 begins at 540
      // across and 528 down.
      int top = i / inRow * int(std::size(views)) * height;
      for (const View& view : views) {
        Vec3 target{0, view.target, 0};
        Vec3 eye = target + Euler(0, view.turn, 0) * Vec3(0, 0, -view.distance) + Vec3(0, view.rise, 0);
        camera->transform().SetPose(eye, LookRotation(target - eye));
        Put(sheet, i % inRow * width, top);
        top += height;
      }
      // Cars are not moved aside for one another, so this one must be gone before the next is
      // pictured.
      DestroyNow(car);
    }
    // Written only once all cars are done: an Error at the last one leaves no picture behind.
    sheet.Save(arguments[1]);
  } catch (const Error& error) {
    std::fprintf(stderr, "%s\n", error.Message().c_str());
    return 1;
  }
  Application::End();
  return 0;
}
