/*
 * Runs an endless series of rides that alternates between two stages, each with a steered hero
 * car, traffic, a camera, lights and a speed display. One Drive exists at a time: the physics step
 * calls its Steer, which moves the cars, and the update calls its Step, which derives nitro,
 * sound, flames and camera from the ride's time and the hero's place. When Step reports the end of
 * the road, Next replaces the Drive. FirstScene::Show has to come before FirstScene::Ride, for the
 * first Drive stands still until it is told to ride.
 */
#include "Sources/FirstScene/FirstScene.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

#include "Sources/FirstScene/DrivenCar.h"
#include "Sources/FirstScene/RoadLine.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/core/Format.h"
#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Input.h"
#include "engine/host/Screen.h"
#include "engine/host/Time.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/MeshCollider.h"
#include "engine/render/Camera.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/Light.h"
#include "engine/render/Mesh.h"
#include "engine/render/Noise.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace {

struct Stage {
  const char *track, *hero;
  Color paint;
  bool night;
  float pipes, tail;  // where the flames come from, metres aside and behind
};
constexpr Stage stages[] = {{"Tracks/Coast", "Models/Cars/Fastback1", {1, .29f, .13f}, false, .43f, 2.37f},
                            {"Tracks/City", "Models/Cars/Wedge3", {1, .87f, .07f}, true, .12f, 2.29f}};

struct Car {
  Ref<SceneObject> object;
  float along, across, speed;  // metres, metres a second
};

// Fails here with the address, not later at the first use of an empty Ref.
template <class T>
Ref<T> Need(const char* address) {
  auto asset = Assets::Get<T>(address);
  if (!asset) throw Error(std::string("The content lacks ") + address + ".");
  return asset;
}

Ref<SceneObject> MakeCar(const char* model, Color color) {
  auto car = Instantiate(Need<SceneObject>(model));
  // A copy, so that each car has its own color and the shared material keeps its own.
  auto paint = New<Material>(*Need<Material>("Materials/Cars/Paint"));
  paint->Values().SetColor("_BaseColor", color);
  for (const auto& part : car->transform().Find("Body")->sceneObject().GetAllInChildren<MeshRenderer>())
    part->SetMaterial(paint);
  Instantiate(Need<SceneObject>("Cars/Wheels"), &car->transform());
  return car;
}

class Drive {
 public:
  // The order of the members matters: the scene is made first, MakeTrack activates it and puts the
  // track into it, and the road is then read from the track.
  explicit Drive(const Stage& stage)
      : stage_(stage),
        scene_(Scene::Make(stage.track)),
        track_(MakeTrack(*scene_, stage.track)),
        road_(*track_) {
    MakeRoad();
    hero_.emplace(road_, MakeCar(stage.hero, stage.paint), 60.f);
    for (float side : {-1.f, 1.f}) {
      auto flame = Instantiate(Need<SceneObject>("Effects/NitroFlame"), &hero_->object().transform());
      flame->transform().SetLocalPosition({side * stage.pipes, .41f, -stage.tail});
      flames_.push_back(flame->Get<ParticleSystem>());
    }
    static const char* const models[] = {"Retro1", "Muscle1", "Estate1", "OffRoader1", "Hatch1", "Roadster1"};
    static constexpr Color paints[] = {{1, .82f, .12f}, {.54f, .29f, 1},    {.12f, .72f, .69f},
                                       {.18f, .47f, 1}, {.95f, .96f, .97f}, {.91f, .32f, .23f}};
    static constexpr float lanes[] = {-2.9f, 2.6f, -.2f, 3.2f, -3.1f, .4f};
    // From the first to the last they start 25 to 250 m ahead of the hero and drive at 18 to 25.5
    // m/s, so the nearest are the slowest.
    for (int i = 0; i < 6; ++i) {
      auto car = MakeCar((std::string("Models/Cars/") + models[i]).c_str(), paints[i]);
      car->SetLayer(LayerByName("Vehicle"));
      auto shell = car->Add<BoxCollider>();
      shell->SetCenter({0, .8f, 0});
      shell->SetSize({1.9f, .9f, 4.3f});
      // Moved by Place alone: the hero can run into it but can't push it away.
      car->Add<RigidBody>()->SetKinematic(true);
      traffic_.push_back({car, hero_->Along() + 25 + i * 45, lanes[i], 18 + i * 1.5f});
    }
    MakeCamera();
    MakeLights();
    MakeInterface();
    // Sets up the first picture without letting time pass. It uses the camera, the focus and the
    // speed text, so these have to be made before.
    Step(0);
    audio::Post(stage.night ? "EngineSport" : "EngineMuscle", &hero_->object());
    audio::Post("Road", &hero_->object());
  }
  ~Drive() { scene_->Unload(); }

  void Ride() {
    riding_ = true;
    speed_->GetInParents<Canvas>(true)->sceneObject().SetActive(true);
  }

  /// Once a physics step.
  void Steer() {
    // A wanted speed of 0 keeps the brakes on, and the traffic waits too.
    if (!riding_) return hero_->Step(0, 0);
    float target = FreeLane();
    // The picture's width stands for 4 m to either side of the middle: a finger a quarter of the
    // way from the left gives -2.
    if (Input::IsHeld()) target = (Input::Position().x / Screen::Width() * 2 - 1) * 4;
    float fast = glm::smoothstep<float>(2, 14, time_);
    // From 60 km/h in the first two seconds to 200 after fourteen, with 130 at second 8. Dividing
    // by 3.6 makes it m/s, to which nitro adds up to 8.
    hero_->Step(target, engine::Lerp(60, 200, fast) / 3.6f + nitro_ * 8);
    for (Car& car : traffic_) {
      car.along += car.speed * Time::Step();
      // With the hero at 300 m, a car at 284 goes on at 544.
      if (car.along < hero_->Along() - 15) car.along += 260;  // whoever is overtaken comes back far ahead
      Place(car);
    }
  }

  /// False at the end of the road.
  bool Step(float seconds) {
    if (riding_) time_ += seconds;
    // Repeats every 12 seconds: nothing until second 9, full from 9.25 to 11.4, and back to 0 at
    // 12, so that the next round joins without a jump.
    nitro_ = glm::smoothstep<float>(0, .25f, std::fmod(time_, 12.f) - 9) *
             glm::smoothstep<float>(0, .6f, 12 - std::fmod(time_, 12.f));
    Ref<SceneObject> hero = &hero_->object();
    // Speed in km/h divided by 2.2, so 220 km/h gives 100.
    audio::SetParameter("CarRPM", hero_->Speed() * 3.6f / 2.2f, hero);
    speed_->text = Format("{0:F0} <size=60%>km/h</size>", std::max(0.f, hero_->Speed() * 3.6f));
    for (const auto& flame : flames_) {
      if (nitro_ > .1f)
        flame->Play();
      else
        flame->Stop();
    }
    Follow();
    // An overtaken car returns less than 245 m ahead of the hero, so stopping 260 m early still
    // leaves road under it.
    return hero_->Along() < road_.Length() - 260;
  }

 private:
  static Ref<SceneObject> MakeTrack(Scene& scene, const char* address) {
    Scene::SetActive(scene);  // all that is made from now on belongs to it
    return Instantiate(Need<SceneObject>(address));
  }

  /// Wider than what is seen, so that a wheel on the kerb finds a ground.
  void MakeRoad() {
    std::vector<Vec3> vertices;
    std::vector<uint32_t> indices;
    for (float along = 0; along < road_.Length(); along += 5) {
      auto first = uint32_t(vertices.size());
      for (float side : {-9.f, 9.f}) vertices.push_back(road_.OnRoad(along, side));
      // Joins each pair of points to the one before with two triangles; the first pair has none
      // before it. For the second pair first is 2, which gives 0, 2, 1 and 1, 2, 3.
      if (first > 0)
        indices.insert(indices.end(), {first - 2, first, first - 1, first - 1, first, first + 1});
    }
    auto road = SceneObject::Make("Road");
    road->SetLayer(LayerByName("Road"));
    road->Add<MeshCollider>()->SetMesh(std::move(vertices), std::move(indices));
  }

  void MakeInterface() {
    auto canvas = SceneObject::MakeRect("Canvas");
    canvas->Add<Canvas>();
    auto speed = Instantiate(Need<SceneObject>("UI/Speed"), &canvas->transform());
    speed_ = speed->transform().Find("Speed/Number")->sceneObject().Get<Text>();
    canvas->SetActive(false);
  }

  void MakeCamera() {
    auto object = SceneObject::Make("Camera");
    object->SetTag("MainCamera");
    camera_ = object->Add<Camera>();
    effects_ = object->Add<ImageEffects>();
    // Children of the camera, so they go wherever it goes; Follow only slides them along its line
    // of sight.
    for (Ref<MeshRenderer>& air : air_) {
      air = SceneObject::Make("Air", &object->transform())->Add<MeshRenderer>();
      air->SetMesh(Need<Mesh>("Models/Effects/AirStreaks"));
      air->SetMaterial(Need<Material>("Materials/AirStreaks"));
    }
  }

  void MakeLights() {
    focus_ = SceneObject::Make("Focus");
    // The track brings this light along. Follow moves the focus with the hero, and the shadows'
    // focus with it.
    track_->GetInChildren<Light>()->shadowFocus = &focus_->transform();
    if (!stage_.night) return;
    auto lamps = SceneObject::Make("Headlights", &hero_->object().transform())->Add<Light>();
    lamps->transform().SetLocalPosition({0, .75f, 2});
    lamps->transform().SetLocalEuler({1.3f, 0, 0});
    lamps->kind = Light::Kind::Spot;
    lamps->color = {.87f, .92f, 1};
    lamps->strength = 1.2f;
    lamps->range = 17;
    auto neon = SceneObject::Make("Neon", &hero_->object().transform())->Add<Light>();
    neon->transform().SetLocalPosition({0, .1f, 0});
    neon->kind = Light::Kind::Point;
    neon->color = {1, .18f, .66f};
    neon->strength = 1.6f;
  }

  /// The one where nobody is for the longest way.
  float FreeLane() const {
    // The hero's own place is tried first, and another must beat the best so far by more than 15
    // m, which keeps the car from dithering. With 40 m free here, a lane with 50 isn't taken, but
    // one with 60 is.
    float best = hero_->Across(), longest = 0;
    for (float lane : {hero_->Across(), 0.f, -2.7f, 2.7f}) {
      float free = 70;
      for (const Car& car : traffic_) {
        float gap = car.along - hero_->Along();
        // Cars beside the hero or up to 7 m behind count as well. Their gap is about 0 or less, so
        // such a lane can't win.
        if (gap > -7 && std::abs(car.across - lane) < 2.5f) free = std::min(free, gap);
      }
      if (free > longest + 15) best = lane, longest = free;
    }
    return best;
  }

  void Place(const Car& car) {
    static const PropertyId distance = "_RaceTrackShadowMapU";
    RoadLine::Place road = road_.At(car.along);
    auto body = car.object->Get<RigidBody>();
    body->MovePosition(road_.OnRoad(car.along, car.across));
    body->MoveRotation(LookRotation(road.forward, road.up));
    if (!stage_.night) return;
    // By night each part also gets the car's distance along the road, as an override of its own
    // that leaves the material alone.
    for (const auto& part : car.object->GetAllInChildren<MeshRenderer>())
      part->Overrides().SetFloat(distance, car.along);
  }

  /// Bends and bumps are felt through a camera that lags behind the road's height.
  Vec3 Smooth(float along, float across, float height) const {
    Vec3 place = road_.OnRoad(along, across);
    // Averages the road's height at seven points from 12 m behind to 12 m ahead and puts it in
    // place of the height here. Where the middle lies at 3 m and the average is 2, the result
    // comes out 1 m lower.
    float sum = 0;
    for (int i = -3; i <= 3; ++i) sum += road_.At(along + i * 4).centre.y;
    return place + Vec3(0, height + sum / 7 - road_.At(along).centre.y, 0);
  }

  void Follow() {
    float fast = glm::smoothstep<float>(60 / 3.6f, 220 / 3.6f, hero_->Speed());
    // The eye follows 0.88 and the target 0.72 of the hero's way aside, so the car still moves
    // within the picture: at 3 m aside they are at 2.64 and 2.16.
    Vec3 eye =
        Smooth(hero_->Along() - engine::Lerp(6.6f, 7.1f, fast) - .7f * nitro_, hero_->Across() * .88f, 2.95f);
    // Before the ride the car stands higher in the picture, above the start button.
    float height = engine::Lerp(-3.9f, 1.1f, glm::smoothstep<float>(0, 1.5f, time_));
    Vec3 target = Smooth(hero_->Along() + engine::Lerp(17, 21, fast), hero_->Across() * .72f, height);
    float shake = .012f * fast * fast;
    // Different seeds keep the sideways and the upward trembling apart. Up to 60 km/h shake is 0
    // and nothing trembles.
    auto tremble = [&](float seed) { return (Noise(time_ * 14, seed) - .5f) * 2 * shake; };
    RoadLine::Place road = road_.At(hero_->Along());
    eye += road.right * tremble(3) + Vec3(0, tremble(7), 0);
    // The added upright part lets the camera lean into a banked road only partly.
    camera_->transform().SetPose(eye, LookRotation(target - eye, road.up + Vec3(0, 1.5f, 0)));
    camera_->SetFieldOfView(engine::Lerp(62, 70, fast) + 7 * nitro_);

    effects_->edgeBlur = .8f * fast;
    // Needs the pose and field of view set just above, since both decide where the point appears.
    Vec3 ahead = camera_->WorldToViewport(road_.OnRoad(hero_->Along() + 60, 0, 1));
    effects_->vanishingPoint = {std::clamp(ahead.x, .2f, .8f), .58f};
    focus_->transform().SetPose(road.centre, LookRotation(road_.At(hero_->Along() + 18).forward));

    // The streaks of air rush by and come again every 30 m.
    float rush = std::fmod(hero_->Along(), 30.f), strength = .2f + .6f * fast * fast + .5f * nitro_;
    // At 70 m along, rush is 10 and the two lie at -10 and 20. Just before 90 m they are near -30
    // and 0, then spring to 0 and 30; the first takes the place of the second, which looks the
    // same.
    for (int i = 0; i < 2; ++i) {
      air_[i]->transform().SetLocalPosition({0, 0, i * 30 - rush});
      air_[i]->Overrides().SetColor("_BaseColor", {1, 1, 1, strength});
    }
  }

  const Stage& stage_;
  Ref<Scene> scene_;
  Ref<SceneObject> track_, focus_;
  RoadLine road_;
  // Made only after MakeRoad has laid the ground. It keeps a reference to road_, which is declared
  // before it and so outlives it.
  std::optional<DrivenCar> hero_;
  std::vector<Car> traffic_;
  std::vector<Ref<ParticleSystem>> flames_;
  Ref<Camera> camera_;
  Ref<Text> speed_;
  Ref<ImageEffects> effects_;
  Ref<MeshRenderer> air_[2];
  float time_ = 0, nitro_ = 0;
  bool riding_ = false;
};

struct Show {
  std::optional<Drive> drive;
  // Counts the drives begun: 0, 1 and 2 give the coast, the city and the coast again.
  int stage = 0;

  void Next() {
    // Unloads the old scene before the next one is made.
    drive.reset();
    drive.emplace(stages[stage++ % std::size(stages)]);
    // Only the first drive waits for FirstScene::Ride; later ones set off by themselves.
    if (stage > 1) drive->Ride();
  }
};
Static<Show> show;

const bool updates = FrameLoop::On(Phase::Update, [] {
  // Next destroys the Drive, so it is called here, after Step has returned, and not from within
  // Step.
  if (show->drive && !show->drive->Step(Time::Step())) show->Next();
});
const bool steps = FrameLoop::On(Phase::PhysicsStep, [] {
  if (show->drive) show->drive->Steer();
});
// Lets the Drive unload its scene at this stage of the frame loop's end, not when statics are
// destroyed.
const bool ends = FrameLoop::OnEnd([] { show->drive.reset(); }, EndStage::Tasks);

}  // namespace

// Another call goes on to the next stage, which rides at once.
void FirstScene::Show() { show->Next(); }
void FirstScene::Ride() {
  audio::SetState("MusicState", "Race");
  show->drive->Ride();
}
