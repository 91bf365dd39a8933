/*
 * Checks a finished track against its plan and then stores its meshes and the objects that refer
 * to them. SaveTrack leads: three checks throw before anything is stored, then the pieces and the
 * distant parts are gathered as children of one object. Obstacles, start and finish, level and
 * crowds are stored separately under the track's name. Meshes go out while the objects are being
 * built, so an error further on, such as an obstacle with too many triangles, comes after some
 * content is already stored.
 */
#include "tools/models/TrackContent.h"

#include <algorithm>
#include <cstdio>

#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/reflection/Type.h"
#include "tools/models/Content.h"
#include "tools/models/Level.h"
#include "tools/models/Portal.h"

namespace models {
namespace {

using engine::json::Value;

Value Numbers(Vec3 v) { return Value::Array({v.x, v.y, v.z}); }

// The component must already be in the object, since the result of Find is used unchecked.
void Set(Value& object, const char* component, const char* field, Value value) {
  object.Find(component)->Set(field, std::move(value));
}

/// What takes the camera's place along with it.
Value Around(Value object, const char* how) {
  Set(object, "MeshRenderer", "backdrop", how);
  // A shadow of what travels with the camera would travel too.
  Set(object, "MeshRenderer", "castsShadow", false);
  return object;
}

// Makes one object with a surface and, where their meshes aren't empty, walls, scenery and air.
// Their places are relative to the piece, which carries position and rotation.
Value PieceOf(Content& content, const TrackModels& track, const Piece& piece, int index) {
  char number[8];
  // Index 3 gives "Piece03", so names sort in the order of the road up to 99.
  std::snprintf(number, sizeof number, "%02d", index);
  std::string name = std::string("Piece") + number, model = track.name + "/" + name;
  const std::string own = "Materials/" + track.name + "/", world = "Materials/World";

  // In the order of the mesh's parts: the road first, then the ground, and water only if there is
  // a third part.
  std::vector<std::string> materials = {own + "Road", world};
  if (piece.surface->PartCount() > 2) materials.push_back("Materials/Water");
  Value surface = content.Object("Surface", model + "Surface", *piece.surface, materials);
  Set(surface, "MeshRenderer", "castsShadow", false);  // nothing lies below the ground
  Value children = Value::Array({surface});
  if (piece.walls->TriangleCount()) {
    Value walls = content.Object("Walls", model + "Walls", *piece.walls, {own + "Walls"});
    Set(walls, "MeshRenderer", "mirrored", true);
    children.Add(walls);
  }
  // The near mesh decides for both: without it there is no far one either, and no group to swap
  // them.
  if (piece.near->TriangleCount()) {
    Value near = content.Object("Near", model + "Near", *piece.near, {world});
    Value far = content.Object("Far", model + "Far", *piece.far, {world});
    Set(far, "MeshRenderer", "mirrored", true);
    // Measured to the middle of the piece.
    Value lod = Value::Object({{"distances", Value::Array({105.f})}, {"dissolve", 16.f}});
    children.Add(
        Value::Object({{"name", "Scenery"}, {"LodGroup", lod}, {"children", Value::Array({near, far})}}));
  }
  if (piece.air->TriangleCount()) {
    Value air = content.Object("Air", model + "Air", *piece.air, {own + "Air"});
    Set(air, "MeshRenderer", "castsShadow", false);
    children.Add(air);
  }
  // The columns of the place are right, up, forward and position, so 2 and 1 give the turn and 3
  // the position. It is stored as three angles.
  engine::Quat turn = engine::LookRotation(Vec3(piece.place[2]), Vec3(piece.place[1]));
  return Value::Object({{"name", name},
                        {"position", Numbers(Vec3(piece.place[3]))},
                        {"rotation", Numbers(engine::EulerOf(turn))},
                        {"children", children}});
}

/// A plan may ask for what isn't there.
void CheckPlan(const TrackModels& track) {
  // Both ends of the track are allowed. `isMade` matters only for obstacles, which need a model
  // made for this track; the other things are checked for their place alone. A place off the track
  // is reported first, even if the model is missing as well.
  auto check = [&](const std::string& thing, float at, bool isMade = true) {
    const bool isOnTrack = at >= 0 && at <= track.track.Length();
    if (isOnTrack && isMade) return;
    throw engine::Error(
        engine::Format("tools/models/Tracks/{0}.json: {1} at {2} m: {3}", track.name, thing, at,
                       isOnTrack ? "the track has no model of it"
                                 : engine::Format("the track is {0} m long", track.track.Length())));
  };
  for (const RoadPlan::Thing& thing : track.plan.obstacles) {
    // The count serves as a yes or no: one or more models of that kind will do.
    check(engine::NameOf(thing.kind), thing.at,
          std::ranges::count(track.obstacles, thing.kind, &Obstacle::kind));
  }
  for (const RoadPlan::Boost& boost : track.plan.boosts) check("a boost", boost.at);
  for (const RoadPlan::SetPiece& piece : track.plan.pieces) check(piece.use, piece.at);
  for (const RoadPlan::Crowd& crowd : track.plan.crowds) check("a crowd", crowd.at);
  for (const RoadPlan::Vehicle& vehicle : track.plan.traffic) check(engine::NameOf(vehicle.kind), vehicle.at);
  for (const RoadPlan::PickUps& row : track.plan.pickups) check("pick-ups", row.at);
}

/// Nobody shall come upon it beside an obstacle, also after a nitro or a crash; and there is time to change
/// to the other side of the road between two of them.
void CheckTraffic(const RoadPlan& plan) {
  // Metres along the road. A vehicle at 300 m allows no obstacle from 230 to 355 m, both included.
  // Another vehicle must be 40 m away on the same side, or 75 m on the other.
  constexpr float before = 70, behind = 55, onOneSide = 40, onBothSides = 75;
  for (const RoadPlan::Vehicle& vehicle : plan.traffic) {
    auto isFree = [&](const RoadPlan::Thing& thing) {
      return thing.at < vehicle.at - before || thing.at > vehicle.at + behind;
    };
    auto isApart = [&](const RoadPlan::Vehicle& other) {
      // Exactly in the middle counts as the right side.
      const float needed = (other.across < 0) == (vehicle.across < 0) ? onOneSide : onBothSides;
      // Compared by address, so a vehicle passes over itself, but a second one at the same place
      // is still found.
      return &other == &vehicle || std::abs(other.at - vehicle.at) >= needed;
    };
    if (std::ranges::all_of(plan.obstacles, isFree) && std::ranges::all_of(plan.traffic, isApart)) continue;
    throw engine::Error(engine::Format(
        "tools/models/Tracks/{0}.json: {1} at {2} m: it needs {3} m without obstacles before "
        "that place and {4} m behind it, and {5} m to the next vehicle, or {6} m if that is "
        "on the other side of the road",
        plan.name, engine::NameOf(vehicle.kind), vehicle.at, before, behind, onOneSide, onBothSides));
  }
}

/// Who keeps straight on from a boost, faster than he steers well, gets past the next obstacle.
void CheckBoosts(const TrackModels& track) {
  using enum Obstacle::Kind;
  // Metres. An obstacle further than `sight` beyond a boost doesn't matter. `halfCar` is added to
  // the obstacle's half width, as the boost's place stands for the middle of the car.
  constexpr float sight = 130, halfCar = 1;
  for (const RoadPlan::Thing& thing : track.plan.obstacles) {
    // These three kinds may stand behind a boost.
    if (thing.kind == Ramp || thing.kind == Mover || thing.kind == Gate) continue;
    // The furthest reach of any part to either side of the obstacle's middle. A part at x = 1.5
    // with an extent of .5 gives 2, so a boost must lie at least 3 m to the side of it. The search
    // below takes for granted that the kind has a model; CheckPlan must have run before.
    float halfWidth = 0;
    for (const Obstacle::Part& part :
         std::ranges::find(track.obstacles, thing.kind, &Obstacle::kind)->parts) {
      const engine::Bounds bounds = part.mesh->LocalBounds();
      halfWidth = std::max(halfWidth, std::abs(part.place.x + bounds.center.x) + bounds.extents.x);
    }
    for (const RoadPlan::Boost& boost : track.plan.boosts) {
      // Only boosts that lie before the obstacle count, or level with it.
      if (boost.at > thing.at || boost.at < thing.at - sight) continue;
      if (std::abs(boost.across - thing.across) >= halfWidth + halfCar) continue;
      throw engine::Error(
          engine::Format("tools/models/Tracks/{0}.json: the boost at {1} m leads into {2} at {3} m",
                         track.name, boost.at, engine::NameOf(thing.kind), thing.at));
    }
  }
}

// Stores the meshes of all parts first and the object that joins them last. The limit of triangles
// is for the parts together, so a new part takes from what the others may have.
void SaveObstacle(Content& content, const std::string& track, const Obstacle& obstacle) {
  constexpr int most = 300;
  std::string kind = engine::NameOf(obstacle.kind), model = track + "/Obstacles/" + kind;
  Value parts = Value::Array();
  int triangles = 0;
  for (const Obstacle::Part& part : obstacle.parts) {
    triangles += part.mesh->TriangleCount();
    Value object = content.Object(part.name, model + part.name, *part.mesh, {"Materials/World"});
    Set(object, "MeshRenderer", "mirrored", true);
    object.Set("position", Numbers(part.place));
    // Only a stack gets bodies and colliders for each of its parts; other kinds are saved without
    // them here.
    if (obstacle.kind == Obstacle::Kind::Stack) {
      engine::Bounds bounds = part.mesh->LocalBounds();
      // The parts so far give the index, so masses run 10, 13, 16, 19 and then start again at 10.
      // This works because the part is added only at the end of the loop.
      object.Set("RigidBody", Value::Object({{"kinematic", true}, {"mass", 10 + 3 * (parts.Size() % 4)}}));
      // Extents are half sizes, so the box takes twice as much.
      object.Set("BoxCollider", Value::Object({{"center", Numbers(bounds.center)},
                                               {"size", Numbers(bounds.extents * 2.f)}}));
      object.Set("FadesNearCamera", Value::Object({}));
    }
    parts.Add(object);
  }
  if (triangles > most)
    throw engine::Error(model + " has " + std::to_string(triangles) + " triangles: too many.");
  content.Save(model, Value::Object({{"name", kind}, {"children", parts}}));
}

/// Off, until the start switches them on.
void AddLamps(Value& portal) {
  // Each lamp's name is used twice, for the child and for the reference to it with "@" in front,
  // and the two must stay alike.
  Value lamps = Value::Array(), references = Value::Object({});
  for (const StartLamp& lamp : startLamps) {
    // Only named here, not saved: the mesh has to come from elsewhere in the content.
    const std::string mesh = std::string("Models/Stages/") + lamp.name;
    lamps.Add(Value::Object(
        {{"name", lamp.name},
         {"active", false},
         {"MeshRenderer",
          Value::Object({{"mesh", mesh}, {"materials", Value::Array({std::string("Materials/World")})}})}}));
    references.Set(lamp.name, std::string("@") + lamp.name);
  }
  portal.Set("StartTrafficLightObjectReferences", references);
  portal.Set("children", lamps);
}

}  // namespace

void SaveTrack(Content& content, const TrackModels& track) {
  // Before anything is stored, so that a plan with a mistake leaves no half track behind.
  // CheckBoosts comes after CheckPlan, since it relies on every obstacle having its model.
  CheckPlan(track);
  CheckTraffic(track.plan);
  CheckBoosts(track);
  Value children = Value::Array();
  for (size_t i = 0; i < track.pieces.size(); ++i)
    children.Add(PieceOf(content, track, track.pieces[i], int(i)));
  if (track.landmarks)
    children.Add(
        content.Object("Landmarks", track.name + "/Landmarks", *track.landmarks, {"Materials/World"}));
  // They share the material of the track's air and, being light, cast no shadow.
  for (const TrackModels::Turning& thing : track.turning) {
    Value object = content.Object(thing.name, track.name + "/" + thing.name, *thing.mesh,
                                  {"Materials/" + track.name + "/Air"});
    object.Set("position", Numbers(thing.place));
    object.Set("SimpleRotation", Value::Object({{"speed", thing.speed}}));
    Set(object, "MeshRenderer", "castsShadow", false);
    children.Add(object);
  }
  if (track.sea)
    children.Add(
        Around(content.Object("Sea", track.name + "/Sea", *track.sea, {"Materials/" + track.name + "/Sea"}),
               "Level"));
  for (size_t i = 0; i < track.backdrop.size(); ++i) {
    std::string name = "Backdrop" + std::to_string(i);
    Value part = content.Object(name, track.name + "/" + name, *track.backdrop[i], {"Materials/Backdrop"});
    // The backdrop follows the camera in the same way as the sea if there is one, and otherwise in
    // the other way.
    children.Add(Around(part, track.sea ? "Level" : "Full"));
  }
  // Both pictures are optional, and a null one is left out.
  if (track.sky) content.Save(track.name + "/Sky", *track.sky);
  if (track.walls) content.Save(track.name + "/Walls", *track.walls);
  for (const Obstacle& obstacle : track.obstacles) SaveObstacle(content, track.name, obstacle);
  for (Portal portal : {Portal::Start, Portal::Finish}) {
    std::string name = portal == Portal::Start ? "StartLine" : "FinishLine";
    Value object = content.Object(name, track.name + "/" + name + "Portal",
                                  *MakePortal(portal, track.portals), {"Materials/World"});
    // Only the start has lamps, and they must be in the object before it is saved.
    if (portal == Portal::Start) AddLamps(object);
    content.Save(track.name + "/" + name, object);
  }
  content.Save(track.name + "/Track", Value::Object({{"name", "Track"}, {"children", children}}));
  content.Save(track.name + "/Level", MakeLevel(track.plan, track.track));
  int number = 0;
  for (const RoadPlan::Crowd& crowd : track.plan.crowds) {
    // Counts from 1, so the first is "Crowd1". The same number goes to MakeCrowd.
    ++number;
    content.Save(track.name + "/Crowd" + std::to_string(number), MakeCrowd(track.track, crowd, number));
  }
}

}  // namespace models
