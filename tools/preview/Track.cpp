// Draws a track as its driver sees it, for those who author it:
//   build/release/preview-track Tracks/Coast coast.png            one small picture from each piece of 40 m
//   build/release/preview-track Tracks/Coast coast.png 12         from piece 12, in full size
//   build/release/preview-track Tracks/Coast coast.png 12-30
//   build/release/preview-track Tracks/Coast coast.png 12 Models/Coast/Obstacles/Truck   with that on the
//   road
#include <cstdio>

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/host/Application.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screenshot.h"
#include "engine/render/Texture.h"
#include "engine/render/gl/Picture.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace {

Ref<SceneObject> Make(const std::string& address) {
  auto source = Assets::Get<SceneObject>(address);
  if (!source) throw Error("There is no " + address + ".");
  return Instantiate(source);
}

Ref<SceneObject> MakeCar(const char* model, Color color) {
  auto car = Make(model);
  Instantiate(Assets::Get<SceneObject>("Cars/Wheels"), &car->transform());
  // A copy of the material, so that each car has its own colour and the shared asset stays as it
  // is. It goes to the meshes under Body; the wheels hang on the car itself and keep theirs.
  auto paint = New<Material>(*Assets::Get<Material>("Materials/Cars/Paint"));
  paint->Values().SetColor("_BaseColor", color);
  for (const auto& part : car->transform().Find("Body")->sceneObject().GetAllInChildren<MeshRenderer>())
    part->SetMaterial(paint);
  return car;
}

void PutOnRoad(SceneObject& object, const Transform& road, Vec3 place) {
  object.transform().SetPose(road.PointToWorld(place), road.Rotation());
}

class View {
 public:
  explicit View(const std::string& address) : track_(Make(address)), camera_(SceneObject::Make("Camera")) {
    // Tracks/Coast has its air at Environments/Coast. A track without one is drawn in the
    // environment that is already current.
    auto air = Assets::Get<Environment>(Replace(address, "Tracks/", "Environments/"));
    if (air) Environment::Current() = *air;
    camera_->Add<Camera>()->SetFieldOfView(68);
    camera_->Add<ImageEffects>()->edgeBlur = .4f;
    hero_ = MakeCar("Models/Cars/Fastback1", {1, .29f, .13f});
    other_ = MakeCar("Models/Cars/Hatch1", {1, .82f, .12f});
    // The lights keep the bare address of the car's transform, so hero_ has to be made before this
    // line and to live as long as they are drawn.
    for (const auto& light : track_->GetAllInChildren<Light>()) light->shadowFocus = &hero_->transform();
    while (Piece(count_)) ++count_;
  }
  int Count() const { return count_; }

  // Places are in the piece's own axes: x across the road, z along it. The second car stands on
  // the next piece, or on this one if it is the last. Things change sides every 7 m: the first
  // stands at -2.7, 10 m ahead, the second at 2.7, 17 m ahead.
  void LookFrom(int index, const std::vector<Ref<SceneObject>>& things) {
    const Transform& road = *Piece(index);
    PutOnRoad(*hero_, road, {1.2f, 0, 0});
    PutOnRoad(*other_, *Piece(std::min(index + 1, count_ - 1)), {-2.6f, 0, 0});
    for (size_t i = 0; i < things.size(); ++i)
      PutOnRoad(*things[i], road, {i % 2 ? 2.7f : -2.7f, 0, 10 + 7.f * i});
    Vec3 eye = road.PointToWorld({1, 2.95f, -7.1f}), target = road.PointToWorld({.9f, 1.1f, 21});
    camera_->transform().SetPose(eye, LookRotation(target - eye));
  }

 private:
  // Finds the parent of a mesh by its name, such as Piece00, Piece07 or Piece12. The constructor
  // counts up from 0 until one is missing, so the numbers have to follow each other without a gap.
  // Beyond the last the result is null, which LookFrom can't take.
  const Transform* Piece(int index) const {
    char name[16];
    std::snprintf(name, sizeof name, "Piece%02d", index);
    for (const auto& part : track_->GetAllInChildren<MeshRenderer>())
      if (Transform* parent = part->transform().Parent(); parent && parent->sceneObject().Name() == name)
        return parent;
    return nullptr;
  }

  Ref<SceneObject> track_, camera_, hero_, other_;
  int count_ = 0;
};

void Draw(int count, char** arguments) {
  View view(arguments[1]);
  int first = 0, last = view.Count() - 1;
  // A single number fills just first, and last follows it; 12-30 fills both; text that starts with
  // no number leaves the whole track.
  if (count > 3 && std::sscanf(arguments[3], "%d-%d", &first, &last) == 1) last = first;
  // A range beyond the end is drawn in, and 30-12 becomes piece 30 alone on a track that is long
  // enough.
  first = std::clamp(first, 0, view.Count() - 1), last = std::clamp(last, first, view.Count() - 1);
  std::vector<Ref<SceneObject>> things;
  for (int i = 4; i < count; ++i) things.push_back(Make(arguments[i]));

  std::vector<Ref<Texture>> pictures;
  int most = 0, heaviest = 0, mostInShadows = 0;
  double slowest = 0;
  for (int i = first; i <= last; ++i) {
    view.LookFrom(i, things);
    pictures.push_back(TakePicture());
    std::map<std::string, PassCost> costs;
    // What is measured is a second drawing of the same view. The pointer leads to a map of this
    // turn of the loop, so it has to be null again before the turn ends.
    Picture::Get().costs = &costs;
    DrawPicture();
    Picture::Get().costs = nullptr;
    int triangles = 0, inShadows = costs["shadow map"].triangles;
    double time = 0;
    for (const auto& [pass, cost] : costs) {
      triangles += cost.triangles;
      if (cost.milliseconds < 1e9) time += cost.milliseconds;
    }
    // The sum holds the triangles of the shadows too, so they are taken off before pieces are
    // compared.
    if (triangles - inShadows > most) most = triangles - inShadows, heaviest = i;
    mostInShadows = std::max(mostInShadows, inShadows);
    slowest = std::max(slowest, time);
  }
  std::printf("Pieces %d to %d of %d: at most %d triangles (piece %d), %d in shadows, %.1f ms a picture.\n",
              first, last, view.Count(), most, heaviest, mostInShadows, slowest);

  if (pictures.size() == 1) return pictures[0]->Save(arguments[2]);
  // Up to 64 pictures make 8 columns at half size, more make 12 at a third. 65 come to (65 + 11) /
  // 12 = 6 rows.
  const int part = pictures.size() > 64 ? 3 : 2, columns = 4 * part;  // each half as wide, or a third
  int width = pictures[0]->Width() / part, height = pictures[0]->Height() / part;
  int rows = (int(pictures.size()) + columns - 1) / columns;
  Texture::Draw(width * columns, height * rows, [&](int x, int y) {
    // Row times columns plus column. Cells behind the last picture are black; the others take
    // every second or third pixel without averaging.
    size_t index = y / height * columns + x / width;
    if (index >= pictures.size()) return Color{0, 0, 0, 1};
    return pictures[index]->PixelAt(x % width * part, y % height * part);
  })->Save(arguments[2]);
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    std::fputs("usage: preview-track TRACK PICTURE.png [PIECE or FIRST-LAST [THING...]]\n", stderr);
    return 2;
  }
  int failed = 0;
  PrintLogFrom(LogLevel::Assertion);
  Application::Start({.window = false});
  Assets::UseSourcesOfBundles();
  try {
    Ortavia::UpdateLayersManager::Create(Ortavia::UpdatesSystem::Instance());  // obstacles move
    Draw(count, arguments);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    failed = 1;
  }
  Application::End();
  return failed;
}
