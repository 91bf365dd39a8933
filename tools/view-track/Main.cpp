// Drives along a track and keeps pictures of it, for those who make its scenery:
//   build/release/view-track Coast pictures              every 100 m
//   build/release/view-track Coast pictures 300 340 10   between these metres, every 10 m
// It prints what each picture takes.
#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "Sources/FirstScene/RoadLine.h"
#include "engine/assets/Assets.h"
#include "engine/core/DateTime.h"
#include "engine/core/Error.h"
#include "engine/host/Application.h"
#include "engine/host/Device.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screenshot.h"
#include "engine/render/Texture.h"
#include "engine/render/gl/Picture.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace {

// Throws instead of returning null, so callers can instantiate the result unchecked. The error
// ends up in main, which prints it and returns 1.
Ref<SceneObject> Template(const std::string& address) {
  if (auto found = Assets::Get<SceneObject>(address)) return found;
  throw Error("The content lacks " + address + ".");
}

struct Car {
  const char* model;
  Color paint;
  float ahead, across;  // metres from the hero
};
// The first entry, at 0 m ahead, is the hero itself. View keeps its objects in this same order,
// because GoTo pairs them by index.
constexpr Car cars[] = {{"Hatch", {1, .14f, .41f}, 0, .4f},      {"OffRoader", {.18f, .47f, 1}, 14, -2.9f},
                        {"Fastback", {.54f, .29f, 1}, 26, 2.7f}, {"Wedge", {.12f, .72f, .69f}, 43, 0},
                        {"Hatch", {1, .82f, .12f}, 66, 2.7f},    {"Wedge", {.95f, .96f, .97f}, 92, -2.7f}};

class View {
 public:
  explicit View(const std::string& track) : track_(Instantiate(Template("Tracks/" + track))), road_(*track_) {
    auto camera = SceneObject::Make("Camera");
    camera->SetTag("MainCamera");
    camera_ = camera->Add<Camera>();
    camera_->SetFieldOfView(67);
    camera->Add<ImageEffects>()->edgeBlur = .5f;
    focus_ = SceneObject::Make("Focus");
    // The light keeps a plain pointer into focus_, so focus_ has to live as long as the track's
    // light uses it. A track without a light is accepted.
    if (auto sun = track_->GetInChildren<Light>()) sun->shadowFocus = &focus_->transform();
    for (const Car& car : cars) {
      auto object = Instantiate(Template(std::string("Models/Cars/") + car.model));
      // Each car gets its own copy of the paint, since models repeat: the two Hatch entries would
      // otherwise share one colour.
      auto paint = New<Material>(*Assets::Get<Material>("Materials/Cars/Paint"));
      paint->Values().SetColor("_BaseColor", car.paint);
      for (const auto& part :
           object->transform().Find("Body")->sceneObject().GetAllInChildren<MeshRenderer>())
        part->SetMaterial(paint);
      cars_.push_back(object);
    }
  }

  float Length() const { return road_.Length(); }

  // Every pose follows from `along` alone, so stops may come in any order.
  void GoTo(float along) {
    for (size_t i = 0; i < cars_.size(); ++i) {
      RoadLine::Place road = road_.At(along + cars[i].ahead);
      cars_[i]->transform().SetPose(road_.OnRoad(along + cars[i].ahead, cars[i].across),
                                    LookRotation(road.forward, road.up));
    }
    // At 40 m the eye sits at 33.1 m and looks towards 59 m.
    Vec3 eye = road_.OnRoad(along - 6.9f, .3f, 2.95f), target = road_.OnRoad(along + 19, .3f, 1.1f);
    // The added upright vector outweighs the road's own, so the camera leans less than a banked
    // road does.
    camera_->transform().SetPose(eye, LookRotation(target - eye, road_.At(along).up + Vec3(0, 1.5f, 0)));
    focus_->transform().SetPose(road_.At(along).centre, LookRotation(road_.At(along + 18).forward));
  }

 private:
  Ref<SceneObject> track_, focus_;
  // Built from *track_, so it must stay declared after track_: members are initialised in the
  // order of declaration.
  RoadLine road_;
  std::vector<Ref<SceneObject>> cars_;
  Ref<Camera> camera_;
};

// The step must be positive or the loop would not end; main raises it to at least 1.
void Drive(const std::string& track, const std::filesystem::path& folder, float from, float to, float step) {
  View view(track);
  std::filesystem::create_directories(folder);
  // Stops 60 m before the end. With the defaults, a 1000 m track gives pictures at 40, 140 and so
  // on up to 940.
  for (float along = from; along <= std::min(to, view.Length() - 60); along += step) {
    view.GoTo(along);
    std::map<std::string, PassCost> costs;
    // Drawn before the costs are attached, so this first picture at a new place isn't measured.
    DrawPicture();
    Picture::Get().costs = &costs;
    for (int i = 0; i < 3; ++i) DrawPicture();
    // The map dies with this pass of the loop, so the pointer must be cleared before then.
    Picture::Get().costs = nullptr;
    double milliseconds = 0;
    int triangles = 0, inShadows = 0;
    for (const auto& [pass, cost] : costs) {
      milliseconds += cost.milliseconds;
      (pass.find("shadow") != std::string::npos ? inShadows : triangles) += cost.triangles;
    }
    char name[16];
    // The fraction is dropped: 40.5 becomes 0040.png. Steps of at least 1 m keep the names apart.
    std::snprintf(name, sizeof name, "%04d.png", int(along));
    Screenshot(folder / name);
    std::printf("%5.0f m: %5d triangles, %5d in shadows, %4.1f ms\n", double(along), triangles, inShadows,
                milliseconds);
  }
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    std::fputs("usage: view-track TRACK FOLDER [FROM [TO [STEP]]]\n", stderr);
    return 2;
  }
  // Text that isn't a number reads as 0, not as the default.
  auto number = [&](int i, float otherwise) {
    return count > i ? float(std::atof(arguments[i])) : otherwise;
  };
  // Declared outside the try block so that it still exists when Application::End runs.
  ManualClock clock(DateTime(638'000'000'000'000'000, TimeKind::Utc));
  Time::SetClock(&clock);
  int result = 0;
  try {
    Application::Start({.window = false});
    Drive(arguments[1], arguments[2], number(3, 40), number(4, 1e6f), std::max(1.f, number(5, 100)));
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    result = 1;
  }
  // Reached after an error too; by then Drive has returned or unwound, and its View is gone.
  Application::End();
  return result;
}
