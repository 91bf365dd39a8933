#include <epoxy/gl.h>

#include "engine/assets/Assets.h"
#include "engine/host/Application.h"
#include "engine/render/Camera.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/Screenshot.h"
#include "engine/render/gl/Picture.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "tests/benchmarks/Budget.h"

using namespace engine;

namespace {

/// Looks along the road with seven cars on it, at 540 × 960.
class View {
 public:
  explicit View(const char* track) {
    Application::Start({.window = false});
    Instantiate(Assets::Get<SceneObject>(track));
    auto camera = SceneObject::Make("Camera");
    camera->Add<Camera>()->SetFieldOfView(68);
    camera->Add<ImageEffects>()->edgeBlur = .5f;
    // Where the road begins it runs along z.
    Vec3 middle = Scene::FindObject("Piece00")->transform().Position();
    camera->transform().SetPose(middle + Vec3(0, 3, -10), Euler(4, 0, 0));
    static const char* const models[] = {"Fastback1", "Hatch1",  "Wedge3", "OffRoader1",
                                         "Roadster2", "Muscle3", "Pickup1"};
    for (int i = 0; i < 7; ++i) {
      auto car = Instantiate(Assets::Get<SceneObject>(std::string("Models/Cars/") + models[i]));
      Instantiate(Assets::Get<SceneObject>("Cars/Wheels"), &car->transform());
      car->transform().SetPosition(middle + Vec3(i ? i % 3 * 3 - 3 : 0, 0, i * 12 - 3));
    }
  }
  ~View() { Application::End(); }
};

auto Draw(const char* track) {
  return [track](benchmark::State& state) {
    View view(track);
    DrawPicture();
    glFinish();
    for (auto _ : state) {
      DrawPicture();
      glFinish();
    }
  };
}

auto Triangles(const char* track) {
  return [track](benchmark::State& state) {
    View view(track);
    for (auto _ : state) DrawPicture();
    Budget::Measured(state, Drawn().triangles);
  };
}

// Sixty a second, where no graphics card helps.
Budget coast("a picture of the coast", 16.6, "ms", Draw("Tracks/Coast"));
Budget city("a picture of the city, mirrored in its road", 16.6, "ms", Draw("Tracks/City"));
Budget forest("a picture of the forest hills", 16.6, "ms", Draw("Tracks/Forest"));
Budget harbour("a picture of the harbour, mirrored in its road", 16.6, "ms", Draw("Tracks/Harbour"));
Budget coastTriangles("what a picture of the coast takes, with its shadows", 30'000, "triangles",
                      Triangles("Tracks/Coast"));
Budget cityTriangles("what a picture of the city takes", 30'000, "triangles", Triangles("Tracks/City"));
Budget forestTriangles("what a picture of the forest hills takes", 30'000, "triangles",
                       Triangles("Tracks/Forest"));
Budget harbourTriangles("what a picture of the harbour takes", 30'000, "triangles",
                        Triangles("Tracks/Harbour"));

}  // namespace
