/*
 * Turns a road plan and its track into the JSON tree of one level: cross-sections of the road, and
 * objects standing on it. Nearly all objects pass through Placed, which converts a distance along
 * and across the road into a position and rotation; the builders then add a prefab to use,
 * components and children. Objects refer to each other by "@" and a name, so the running numbers
 * in the names have to keep them apart. MakeLevel gathers it all, while MakeCrowd builds the
 * separate tree to which a crowd's watch points by path.
 */
#include "tools/models/Level.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/core/Error.h"
#include "engine/core/Random.h"
#include "tools/models/Track.h"

namespace models {

using engine::json::Value;

namespace {

constexpr float sliceStep = 5;  // metres between two cross-sections

/// To the millimetre: the files are large enough.
Value Number(double x) { return std::round(x * 1000) / 1000; }
Value Numbers(Vec3 v) { return Value::Array({Number(v.x), Number(v.y), Number(v.z)}); }
// Directions keep five places, not three: their parts are at most 1, and a thousandth would
// already tilt them visibly. A slope of .7071068 is written as .70711.
Value Direction(Vec3 v) {
  auto number = [](double x) { return Value(std::round(x * 100000) / 100000); };
  return Value::Array({number(v.x), number(v.y), number(v.z)});
}

Value SliceAt(const RoadPlan& plan, const Track& track, float along) {
  RoadSlice road = track.At(along);
  CrossSection section = track.SectionAt(along);
  Value points = Value::Array();
  auto point = [&](Vec3 place) {
    // The offset is the place projected on the road's right, so points to the left come out
    // negative. They all take the road's own normal.
    return Value::Object({{"position", Numbers(place)},
                          {"normal", Direction(road.up)},
                          {"lateralOffset", Number(dot(place - road.centre, road.right))}});
  };
  for (Vec3 place : section.points) points.Add(point(place));
  return Value::Object({{"centerPoint", point(road.centre)},
                        {"forward", Direction(road.forward)},
                        {"right", Direction(road.right)},
                        {"width", 2 * Track::halfWidth},
                        {"distanceFromStart", Number(along)},
                        {"surfaceTypeID", plan.surface},
                        {"points", points}});
}

Value Placed(std::string name, const Track& track, float at, float across, float turn = 0, float height = 0) {
  RoadSlice road = track.At(at);
  // The right factor acts first, so turn, in degrees, goes around the road's own up, also where
  // the road climbs or banks. Swapped, it would turn around the world's.
  engine::Quat rotation = engine::LookRotation(road.forward, road.up) * engine::AngleAxis(turn, engine::up);
  return Value::Object({{"name", std::move(name)},
                        {"position", Numbers(track.OnRoad(at, across, height))},
                        {"rotation", Numbers(engine::EulerOf(rotation))}});
}

/// A row of places for things to pick up, anew in each lap. `heightAt`: of each, by its way from the first.
Value Zone(const std::string& name, const Track& track, const RoadPlan::PickUps& row, float step, int laps,
           const std::function<float(float)>& heightAt) {
  constexpr float turnStep = 36;  // they turn one after another
  Value kinds = Value::Array(), groups = Value::Array(), references = Value::Array(),
        changes = Value::Array();
  for (const std::string& kind : row.kinds) kinds.Add(kind);
  auto groupOf = [&](int lap) { return name + "Lap" + std::to_string(lap); };
  // Each lap has its own group, and the first alone starts active. With three laps there are two
  // changes: lap 2 on and lap 1 off, then lap 3 on and lap 2 off.
  for (int lap = 1; lap <= laps; ++lap) {
    Value places = Value::Array();
    for (int i = 0; i < row.count; ++i) {
      // Five places from -2 to 2 stand at -2, -1, 0, 1 and 2. A single one takes the starting
      // value, as the share would divide by zero.
      float along = float(i) * step,
            across = Mix(row.across, row.to, row.count > 1 ? float(i) / float(row.count - 1) : 0);
      std::string place = groupOf(lap) + "Place" + std::to_string(i + 1);
      Value object = Placed(place, track, row.at + along, across, turnStep * float(i), heightAt(along));
      Value placement = Value::Object({{"_normalizedDistanceFromStart", (row.at + along) / track.Length()}});
      if (!row.kinds.empty()) {
        placement.Set("_collectablePriorities", kinds);
        placement.Set("_collectablePrioritiesIgnored", Value::Array({"Currency"}));
      }
      object.Set("Placement", placement);
      places.Add(object);
      // The zone lists the places of all laps, including those in groups that are still inactive.
      references.Add("@" + place);
    }
    groups.Add(Value::Object({{"name", groupOf(lap)}, {"active", lap == 1}, {"children", places}}));
    if (lap == 1) continue;
    changes.Add(
        Value::Object({{"objectToEnable", "@" + groupOf(lap)}, {"objectToDisable", "@" + groupOf(lap - 1)}}));
  }
  Value zone = Value::Object({{"name", name},
                              {"PlacementsZone", Value::Object({{"_placements", references}})},
                              {"children", groups}});
  if (laps > 1) zone.Set("ObjectsTogglerByLapNumber", Value::Object({{"lapDatas", changes}}));
  return zone;
}

/// Places in rows as planned, and one over each ramp, where cars fly.
void AddPickups(Value& children, const RoadPlan& plan, const Track& track) {
  constexpr float step = 5;
  int number = 0;
  // One counter serves both loops below, so planned rows and rows over ramps can't share a name.
  auto add = [&](const RoadPlan::PickUps& row, float between, const std::function<float(float)>& heightAt) {
    children.Add(Zone("PickUps" + std::to_string(++number), track, row, between, plan.laps, heightAt));
  };
  for (const RoadPlan::PickUps& row : plan.pickups) add(row, step, [](float) { return 0.f; });
  for (const RoadPlan::Thing& thing : plan.obstacles) {
    if (thing.kind != Obstacle::Kind::Ramp) continue;
    constexpr float halfLength = 4, top = 1.3f, rise = .135f, fall = .0034f;  // of a car at 190 km/h
    RoadPlan::PickUps row{.at = thing.at + halfLength + step, .across = thing.across, .to = thing.across};
    add(row, step * 1.5f, [](float along) {
      // The row begins one step behind the end of the ramp, so that step is added to get the way
      // flown. The first place has flown 5 metres and hangs at 1.89, the next 12.5 and 2.46, the
      // third 20 and 2.64.
      float flown = along + step;
      return top + rise * flown - fall * flown * flown;
    });
  }
}

std::string KindName(const RoadPlan::Thing& thing) { return engine::NameOf(thing.kind); }

Value ObstacleOf(const RoadPlan& plan, const Track& track, const RoadPlan::Thing& thing, std::string name) {
  using Kind = Obstacle::Kind;
  const std::string kind = KindName(thing);
  // The post of a gate stands at the edge of the road.
  float turn = thing.turn + (thing.kind == Kind::Gate && thing.across < 0 ? 180.f : 0.f);
  Value object = Placed(std::move(name), track, thing.at, thing.across, turn);
  object.Set("use", "Obstacles/" + kind);
  // The behaviour comes from a prefab common to all levels, the looks from the models made for
  // this plan.
  std::string looks = "Models/" + plan.name + "/Obstacles/" + kind;
  object.Set("children", Value::Array({Value::Object({{"name", "Looks"}, {"use", looks}})}));
  if (thing.kind == Kind::Mover) {
    constexpr float reach = 2, width = 2 * Track::halfWidth;  // to each side: there is always a way past it
    // Shares of the full road width, counted from the middle. Were the road 10 metres wide, a
    // mover at 1 would go from -.1 to .3.
    Value range = Value::Object(
        {{"min", Number((thing.across - reach) / width)}, {"max", Number((thing.across + reach) / width)}});
    object.Set("ObstacleLateralMovementAnimator", Value::Object({{"distanceFromStart", Number(thing.at)},
                                                                 {"normalizedLateralMoveRange", range}}));
    // This is the part that Reel adds under the same name.
    object.Set("ObstacleRolling", Value::Object({{"part", "@Roller"}}));
  }
  if (thing.kind == Kind::Stack) {
    Value pieces = Value::Array();
    for (int i = 0; i < 6; ++i) pieces.Add("@Piece" + std::to_string(i));
    object.Set("ApplyPhysicsForceObstacleActivationBehaviour", Value::Object({{"rigidbodies", pieces}}));
  }
  return object;
}

/// A way along the road, or against the cars when `to` lies before `from`.
Value RouteOf(const Track& track, float from, float to, float across) {
  const float step = from < to ? 5 : -5;
  // Rounded to whole steps, so the last point can miss the end by up to half a step: from 100 to
  // 83 there are three steps, and the way ends at 85.
  const int count = int(std::round((to - from) / step));
  auto placeOf = [&](int i) { return track.OnRoad(from + step * float(i), across); };
  Value points = Value::Array();
  float length = 0;
  for (int i = 0; i <= count; ++i) {
    Value road = Value::Object({{"position", Numbers(placeOf(i))},
                                {"normal", Direction(track.At(from + step * float(i)).up)},
                                {"lateralOffset", Number(across)}});
    Value point = Value::Object({{"m_roadSlicePoint", road}});
    // The last point has no next one, so it gets neither a distance nor a direction.
    if (i < count) {
      const Vec3 way = placeOf(i + 1) - placeOf(i);
      point.Set("m_DistanceToNextPoint", Number(engine::Length(way)));
      point.Set("m_DirectionToNextPoint", Direction(engine::Normalize(way)));
      length += engine::Length(way);
    }
    points.Add(point);
  }
  return Value::Object({{"m_TrafficRoutePoints", points}, {"m_TrafficRouteFullLength", Number(length)}});
}

/// They are there only while the player is near. Those that he finds at the start are there at once.
Value WatchOf(const RoadPlan& plan, const Track& track, const RoadPlan::Crowd& crowd, int number) {
  constexpr float farFromStart = 220;
  const std::string name = "Crowd" + std::to_string(number);
  Value watch = Placed(name, track, crowd.at, crowd.across);
  watch.Set("use", "Zombies/Crowd");
  watch.Set("ObjectOnTrackActiveStateController",
            Value::Object({{"objectsToToggle", Value::Array({"@Members"})}}));
  Value members = Value::Object({{"zombies", "Models/" + plan.name + "/" + name}});
  // With the start at 20, a crowd at 200 is there from the beginning and one at 300 is not. A
  // crowd behind the start gives a negative distance and is there as well.
  watch.Set("children", Value::Array({Value::Object({{"name", "Members"},
                                                     {"active", crowd.at - plan.start < farFromStart},
                                                     {"ZombieCrowd", members}})}));
  return watch;
}

/// It sets off when the player comes near, and stops before the next obstacle.
Value VehicleOf(const RoadPlan& plan, const Track& track, const RoadPlan::Vehicle& vehicle, int number) {
  constexpr float lead = 61;  // how far it drives until the player is there, see Traffic/Watch and Vehicle
  constexpr float longest = 170, gap = 22;
  const float from = vehicle.at - lead;
  float to = vehicle.at + longest;
  // With the vehicle at 500 and an obstacle at 560, the way runs from 439 to 538. Since only
  // obstacles past the vehicle count, it ends at most 22 before it while it starts 61 before it:
  // the way always leads forward.
  for (const RoadPlan::Thing& thing : plan.obstacles)
    if (thing.at > vehicle.at) to = std::min(to, thing.at - gap);
  Value watch = Placed("Traffic" + std::to_string(number), track, from, vehicle.across);
  watch.Set("use", "Traffic/Watch");
  // Its first component is its place, the second one drives.
  watch.Set("ObjectOnTrackActiveStateController",
            Value::Object({{"componentsToToggle", Value::Array({"@Vehicle#2"})}}));
  Value car = Value::Object({{"name", "Vehicle"},
                             {"use", "Traffic/" + engine::NameOf(vehicle.kind)},
                             {"TrafficRouteFollower", Value::Object({{"targetTrafficRoute", "@Way"}})}});
  if (vehicle.kind != RoadPlan::Vehicle::Kind::Bus) {
    // Off the road on its own side: else it would roll along before the car that hit it.
    const float aside = vehicle.across < 0 ? -6000.f : 6000.f, up = 5000;
    car.Set("set", Value::Object({{"Hit.additionalLocalForceVector", Value::Array({aside, up, 0})}}));
  }
  Value way = Value::Object({{"name", "Way"}, {"TrafficRoute", RouteOf(track, from, to, vehicle.across)}});
  watch.Set("children", Value::Array({car, way}));
  return watch;
}

Value FinishCamera(const Track& track, float finish) {
  // Looks back at the cars that come to rest behind the line. A long lens shows the player's from afar. In a
  // bend it stands beside the middle, where the line and the cars lie behind each other.
  constexpr float rest = 70, behind = 18;
  const Vec3 cars = track.OnRoad(finish + rest, 0);
  // The line from the finish to the cars, drawn on by 18 metres. On a straight road this is the
  // middle of the road and aside is 0; in a bend, aside tells how far it lies off the middle.
  const Vec3 straightOn = cars + engine::Normalize(cars - track.OnRoad(finish, 0)) * behind;
  const RoadSlice road = track.At(finish + rest + behind);
  const float aside = dot(straightOn - road.centre, road.right);
  Vec3 eye = track.OnRoad(finish + rest + behind, aside + 1.4f, 2.2f);
  Vec3 target = track.OnRoad(finish + rest, -.3f, 2.9f);
  engine::Quat turn = engine::LookRotation(target - eye);
  // The rotation is written as the four parts of a quaternion, unlike the three angles that Placed
  // writes.
  Value place = Value::Object({{"position", Numbers(eye)},
                               {"rotation", Value::Array({turn.x, turn.y, turn.z, turn.w})},
                               {"fieldOfView", 38}});
  Value longer = place;
  longer.Set("fieldOfView", 47);
  return Value::Object({{"name", "FinishCamera"},
                        {"CameraByAspectSettings", Value::Object({{"defaultCameraParameters", place},
                                                                  {"cameraParameters_9x19", longer}})}});
}

}  // namespace

Value MakeCrowd(const Track& track, const RoadPlan::Crowd& crowd, int number) {
  constexpr float walk = 25;
  constexpr float edge = Track::halfWidth - .6f;
  // Seeded with the crowd's number, so the same plan gives the same crowd each time. The draws
  // below follow one another: one more or one less changes all zombies after it.
  engine::Random chance{uint64_t(number)};
  const float end = crowd.at + crowd.length;
  Value members = Value::Array();
  for (int i = 0; i < crowd.count; ++i) {
    // In rows of three that are shifted against each other: nobody stands in another one.
    const float share = (float(i) + .5f) / float(crowd.count);
    const float along = share * crowd.length + chance.Range(-.3f, .3f);
    // With a width of 6 a column is 2 metres. The first row stands at -2.5, -.5 and 1.5, the
    // second at -1.5, .5 and 2.5, before the small random shift.
    const float column = float(i % 3 - 1) + (i / 3 % 2 ? .25f : -.25f);
    const float across =
        std::clamp(crowd.across + column * crowd.width / 3 + chance.Range(-.35f, .35f), -edge, edge);
    const bool walks = i % 3 != 1;
    Value zombie = Placed("Zombie" + std::to_string(i + 1), track, crowd.at + along, across,
                          180 + chance.Range(-28.f, 28.f));
    zombie.Set("use", walks ? "Zombies/Walker" : "Zombies/Idler");
    zombie.Set("scale", Number(chance.Range(.94f, 1.1f)));
    if (walks) {
      // The way starts at the far end of the crowd, so a zombie 12 metres into a crowd of 30 has
      // already done 18. It also runs against the road, whose left is then the walker's right;
      // hence the swapped sign of the offset.
      zombie.Set("TrafficRouteFollower",
                 Value::Object({{"targetTrafficRoute", "@Way"},
                                {"offset", Value::Array({Number(crowd.across - across), 0, 0})},
                                {"m_CurrentDistance", Number(crowd.length - along)}}));
      zombie.Set("ZombieRouteFollower",
                 Value::Object({{"startMovingDelay", Number(chance.Range(0.f, 1.3f))}}));
    }
    members.Add(zombie);
  }
  // It leads 25 metres past the near end of the crowd, so those in front have somewhere to go too.
  members.Add(
      Value::Object({{"name", "Way"}, {"TrafficRoute", RouteOf(track, end, crowd.at - walk, crowd.across)}}));
  return Value::Object({{"name", "Zombies"}, {"children", members}});
}

/// Boxes of events are opened after a race. Where no place is kept for them nobody would open them, either.
const char* BalanceOf(const RoadPlan& plan) {
  const bool hasBoxes =
      std::ranges::any_of(plan.pickups, [](const RoadPlan::PickUps& row) { return !row.kinds.empty(); });
  return hasBoxes ? "Collectables/Balance" : "Collectables/MissionBalance";
}

Value MakeLevel(const RoadPlan& plan, const Track& track) {
  float length = track.Length();
  // A line that is both start and finish is crossed once a lap.
  bool merged = plan.looped && plan.finish == 0;
  // The plan measures the finish back from the end of the track: 150 on a track of 2400 puts the
  // line at 2250.
  float finish = merged ? plan.start : length - plan.finish;
  Value slices = Value::Array();
  // The small addition keeps the last slice when the length comes out a hair short of a multiple
  // of five.
  for (float along = 0; along < length + 0.01f; along += sliceStep) slices.Add(SliceAt(plan, track, along));

  Value children = Value::Array();
  children.Add(Value::Object({{"name", "Ground"}, {"layer", "Road"}, {"RoadCollider", Value::Object()}}));
  children.Add(FinishCamera(track, finish));
  for (const char* line : {"Start", "Finish"}) {
    float at = *line == 'S' ? plan.start : finish;
    if (merged && *line == 'S') continue;
    Value object = Placed(line, track, at, 0);
    object.Set("use", "Models/" + plan.name + "/" + line + "Line");
    children.Add(object);
  }
  int number = 0;
  for (const RoadPlan::Thing& thing : plan.obstacles) {
    // The number counts obstacles of all kinds, so a name ending in 3 means the third obstacle,
    // not the third of its kind.
    std::string name = KindName(thing) + std::to_string(++number);
    children.Add(ObstacleOf(plan, track, thing, name));
    if (thing.kind != Obstacle::Kind::Mover) continue;
    Value zone = Placed(name + "Zone", track, thing.at, thing.across);  // bots keep off all of its way
    zone.Set("use", "Obstacles/MoverZone");
    children.Add(zone);
  }
  number = 0;
  for (const RoadPlan::Boost& boost : plan.boosts) {
    Value object = Placed("Boost" + std::to_string(++number), track, boost.at, boost.across);
    object.Set("use", "Effects/SpeedBoostArea");
    children.Add(object);
  }
  AddPickups(children, plan, track);
  number = 0;
  for (const RoadPlan::SetPiece& piece : plan.pieces) {
    // What follows the last slash. Without a slash, rfind gives npos, and adding 1 wraps it to 0,
    // so the whole name is kept.
    const std::string kind = piece.use.substr(piece.use.rfind('/') + 1);
    Value object = Placed(kind + std::to_string(++number), track, piece.at, piece.across, piece.turn);
    object.Set("use", piece.use);
    children.Add(object);
  }
  number = 0;
  for (const RoadPlan::Crowd& crowd : plan.crowds) children.Add(WatchOf(plan, track, crowd, ++number));
  number = 0;
  for (const RoadPlan::Vehicle& vehicle : plan.traffic)
    children.Add(VehicleOf(plan, track, vehicle, ++number));
  Value areas = Value::Array();
  number = 0;
  for (const RoadPlan::Area& tunnel : plan.tunnels) {
    std::string name = "Shadow" + std::to_string(++number);
    Value range = Value::Object({{"min", Number(tunnel.from / length)}, {"max", Number(tunnel.to / length)}});
    Value dark = Value::Object({{"starColor", "#404050"}, {"endColor", "#404050"}});
    children.Add(Value::Object(
        {{"name", name},
         {"ShadowArea", Value::Object({{"areaNormalizedRange", range}, {"m_Parameters", dark}})}}));
    areas.Add("@" + name);
  }
  Value level = Value::Object({{"m_FinishCameraPositionRef", "@FinishCamera"},
                               {"normalizedTrackStartPoint", plan.start / length},
                               {"normalizedTrackFinishPoint", finish / length},
                               {"m_RaceTrackIsLooped", plan.looped},
                               {"m_MergeStartWithFinish", merged},
                               {"raceTrackAreaModifiers", areas},
                               {"_levelCollectablesBalance", BalanceOf(plan)},
                               {"roadSlices", slices}});
  return Value::Object({{"name", plan.name}, {"LevelPrefabConfig", level}, {"children", children}});
}

}  // namespace models
