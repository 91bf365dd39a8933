/*
 * Checks how heavy each track is to draw, in triangles and in time. A View loads a track with a
 * convoy of cars and a camera that hangs on the convoy, so moving one object moves all that
 * matters. It tries each piece of the track, stays at the one with the most triangles, and there
 * the picture is timed.
 */
#include <epoxy/gl.h>

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "engine/assets/Assets.h"
#include "engine/host/Application.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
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
  explicit View(const std::string& track) {
    Application::Start({.window = false});
    Assets::UseSourcesOfBundles();
    Ortavia::UpdateLayersManager::Create(Ortavia::UpdatesSystem::Instance());  // obstacles move
    Instantiate(Assets::Get<SceneObject>("Tracks/" + track));
    Environment::Current() = *Assets::Get<Environment>("Environments/" + track);
    convoy_ = SceneObject::Make("Convoy");
    auto camera = SceneObject::Make("Camera", &convoy_->transform());
    camera->Add<Camera>()->SetFieldOfView(68);
    camera->Add<ImageEffects>()->edgeBlur = .5f;
    camera->transform().SetLocalPosition({0, 3, -10});
    camera->transform().SetLocalEuler({4, 0, 0});
    static const char* const models[] = {"Fastback1", "Hatch1",  "Wedge3", "OffRoader1",
                                         "Roadster2", "Muscle3", "Pickup1"};
    for (int i = 0; i < 7; ++i) {
      auto car = Instantiate(Assets::Get<SceneObject>(std::string("Models/Cars/") + models[i]),
                             &convoy_->transform());
      Instantiate(Assets::Get<SceneObject>("Cars/Wheels"), &car->transform());
      // The first car is in the middle, 7 m before the camera. The others follow every 12 m, in
      // the lanes 0, 3, -3 and again: car 2 stands at 3 and 21 m, car 3 at -3 and 33 m.
      car->transform().SetLocalPosition(Vec3(i ? i % 3 * 3 - 3 : 0, 0, i * 12 - 3));
    }
  }
  ~View() {
    // The reference is dropped before the application, and the scene with it, ends.
    convoy_ = {};
    Application::End();
  }

  /// What stands still is drawn only once.
  void Move() { convoy_->transform().SetPosition(convoy_->transform().Position() + Vec3(0, 1e-4f, 0)); }
  /// Goes to where the track takes most, and gives the triangles there.
  int FindHeaviest() {
    // Pieces are numbered from 00 without gaps, as the first missing name ends the search. There
    // must be at least one, because the convoy is put on the winner. Of equals, the first stays.
    std::pair<int, Ref<SceneObject>> heaviest;
    for (int i = 0;; ++i) {
      char name[16];
      std::snprintf(name, sizeof name, "Piece%02d", i);
      Ref<SceneObject> piece = Scene::FindObject(name);
      if (!piece) break;
      StandOn(*piece);
      DrawPicture();
      if (int triangles = Drawn().triangles; triangles > heaviest.first) heaviest = {triangles, piece};
    }
    StandOn(*heaviest.second);
    return heaviest.first;
  }
  /// Before the cars, over the whole road.
  void AddZombies(int count) {
    auto looks = Assets::Get<SceneObject>("Zombies/Looks");
    for (int i = 0; i < count; ++i) {
      auto zombie = Instantiate(looks, &convoy_->transform());
      // 7 and 11 share no factor, so eleven zombies in a row stand in eleven different columns
      // from -5 to 5: -5, 2, -2, 5 and so on. Forty of them reach from 5.5 to about 60 m.
      zombie->transform().SetLocalPosition({float(i * 7 % 11) - 5, 0, 5.5f + 1.4f * float(i)});
      zombie->transform().SetLocalEuler({0, 180, 0});
    }
  }

 private:
  void StandOn(const SceneObject& piece) {
    convoy_->transform().SetPose(piece.transform().Position(), piece.transform().Rotation());
  }

  Ref<SceneObject> convoy_;
};

// Sixty a second, where no graphics card helps.
const Benchmark tracks([] {
  for (const std::string track :
       {"Coast", "City", "Canyon", "Forest", "Harbour", "Snow", "CoastNight", "CityRain", "CanyonStorm",
        "ForestMist", "HarbourDusk", "SnowSun", "DeadTown", "DustBase"}) {
    View view(track);
    CheckBudget(track + ", where it takes most: a picture with its shadows", 30'000, "triangles",
                view.FindHeaviest());
    // Added after the triangles were checked, so the zombies count for the time only.
    if (track == "DeadTown") view.AddZombies(40);
    // One picture before the measuring takes on what is done only the first time at this place.
    DrawPicture();
    glFinish();
    CheckBudget(track + ", where it takes most: a picture", 16.6, "ms", TimeOf([&] {
                  view.Move();
                  DrawPicture();
                  // Waits until the picture is really drawn; without it, only the giving of
                  // commands might be timed.
                  glFinish();
                }));
  }
});

}  // namespace
