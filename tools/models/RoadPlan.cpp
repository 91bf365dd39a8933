/*
 * Reads the plan of a track from JSON and turns it into a line of evenly spaced points. Load
 * checks the length and, for a loop, lets Close change the straights until the ends nearly meet.
 * Line then works out the way: CourseOf turns the parts into bend and slope for each half metre,
 * Follow walks along them, and the result is fitted to whole pieces. Close measures its gap with
 * the same two functions, so both see the same road.
 */
#include "tools/models/RoadPlan.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/json/General.h"
#include "engine/storage/Files.h"
#include "tools/models/Track.h"

REFLECT_PUBLIC(models::RoadPlan::Part) {
  FIELD(straight);
  FIELD(left);
  FIELD(right);
  FIELD(turn);
  FIELD(climb);
  FIELD(jump);
}
REFLECT_PUBLIC(models::RoadPlan::Thing) {
  FIELD(kind);
  FIELD(at);
  FIELD(across);
  FIELD(turn);
}
REFLECT_PUBLIC(models::RoadPlan::Boost) {
  FIELD(at);
  FIELD(across);
}
REFLECT_PUBLIC(models::RoadPlan::PickUps) {
  FIELD(at);
  FIELD(across);
  FIELD(to);
  FIELD(count);
  FIELD(kinds);
}
REFLECT_PUBLIC(models::RoadPlan::Area) {
  FIELD(from);
  FIELD(to);
}
REFLECT_PUBLIC(models::RoadPlan::SetPiece) {
  FIELD(use);
  FIELD(at);
  FIELD(across);
  FIELD(turn);
}
REFLECT_PUBLIC(models::RoadPlan::Crowd) {
  FIELD(at);
  FIELD(across);
  FIELD(count);
  FIELD(length);
  FIELD(width);
}
REFLECT_PUBLIC(models::RoadPlan::Vehicle) {
  FIELD(kind);
  FIELD(at);
  FIELD(across);
}
REFLECT_PUBLIC(models::RoadPlan) {
  FIELD(looped);
  FIELD(laps);
  FIELD(parts);
  FIELD(start);
  FIELD(finish);
  FIELD(surface);
  FIELD(obstacles);
  FIELD(boosts);
  FIELD(pickups);
  FIELD(tunnels);
  FIELD(pieces);
  FIELD(crowds);
  FIELD(traffic);
}

namespace models {

namespace {

constexpr float sample = 0.5f;                      // metres
constexpr float bendEasing = 50, slopeEasing = 90;  // metres over which one part flows into the next
constexpr float jumpRamp = 26, jumpDrop = 12;

/// Bend and slope at every half metre.
struct Course {
  std::vector<float> bend, slope;
};

// A moving mean: 50 m make a window of 101 samples, 50 on each side of the middle one. The sum is
// carried along, one value entering and one leaving. A loop wraps around, which keeps its total
// turn and climb; it needs at least `half` samples. An open road repeats its first and last value.
std::vector<float> Eased(const std::vector<float>& values, float width, bool looped) {
  int count = int(values.size()), half = int(width / sample / 2);
  auto at = [&](int i) { return values[size_t(looped ? (i + count) % count : std::clamp(i, 0, count - 1))]; };
  std::vector<float> eased(values.size());
  double sum = 0;
  for (int i = -half; i <= half; ++i) sum += at(i);
  for (int i = 0; i < count; ++i) {
    eased[size_t(i)] = float(sum / (2 * half + 1));
    sum += at(i + half + 1) - at(i - half);
  }
  return eased;
}

// `left` and `right` are radii: 100 m through 90 degrees make 157 m. A `straight` above 0 comes
// first.
float LengthOf(const RoadPlan::Part& part) {
  return part.straight > 0 ? part.straight : std::max(part.left, part.right) * part.turn * pi / 180;
}

Course CourseOf(const RoadPlan& plan) {
  Course course;
  for (const RoadPlan::Part& part : plan.parts) {
    float length = LengthOf(part);
    int count = std::max(1, int(std::lrint(length / sample)));
    // Spread over the rounded length, so that the part still turns by its full angle: 157.08 m
    // become 314 samples, each with 1/314 of the turn. Left is negative.
    float turn = part.straight > 0 ? 0 : part.turn * pi / 180 * (part.left > 0 ? -1 : 1);
    course.bend.insert(course.bend.end(), size_t(count), turn / (count * sample));
    course.slope.insert(course.slope.end(), size_t(count), part.climb / (count * sample));
  }
  course.bend = Eased(course.bend, bendEasing, plan.looped);
  course.slope = Eased(course.slope, slopeEasing, plan.looped);
  // Jumps stay sharp.
  size_t end = 0;
  for (const RoadPlan::Part& part : plan.parts) {
    // Must count as the first loop does, so that `end` is where this part's samples end.
    end += size_t(std::max(1, int(std::lrint(LengthOf(part) / sample))));
    if (part.jump <= 0) continue;
    int ramp = int(jumpRamp / sample), drop = int(jumpDrop / sample);
    // The added slope grows over the last 26 m of the way to `end`, then turns down for 12 m: a
    // jump of 1.3 m leaves its ramp at .1 and drops at -.108.
    for (int i = 0; i < ramp; ++i)
      course.slope[(end - size_t(i) - 1) % course.slope.size()] +=
          2 * part.jump / jumpRamp * (1 - float(i) / ramp);
    for (int i = 0; i < drop; ++i)
      course.slope[(end + size_t(i)) % course.slope.size()] -= part.jump / jumpDrop;
  }
  return course;
}

std::vector<Vec3> Follow(const Course& course) {
  std::vector<Vec3> line{{0, 0, 0}};
  double heading = 0, x = 0, y = 0, z = 0;
  for (size_t i = 0; i < course.bend.size(); ++i) {
    // Half of the bend comes before the step and half after it, so that each step points along the
    // middle of its arc.
    heading += course.bend[i] * sample / 2;
    double climb = std::atan(double(course.slope[i]));
    x += std::sin(heading) * std::cos(climb) * sample;
    y += std::sin(climb) * sample;
    z += std::cos(heading) * std::cos(climb) * sample;
    heading += course.bend[i] * sample / 2;
    line.push_back({float(x), float(y), float(z)});
  }
  return line;
}

/// Changes the straights until the end meets the start.
void Close(RoadPlan& plan) {
  float heading = 0;
  std::vector<Vec2> ways;  // of each part
  for (const RoadPlan::Part& part : plan.parts) {
    ways.push_back({std::sin(heading * pi / 180), std::cos(heading * pi / 180)});
    if (part.straight <= 0) heading += part.turn * (part.left > 0 ? -1 : 1);
  }
  if (float rest = std::abs(heading); std::abs(rest - 360) > 0.1f && rest > 0.1f)
    throw engine::Error(plan.name + " turns by " + std::to_string(heading) +
                        " degrees: a loop turns by 360, or by 0 when it crosses itself.");
  // Long ones change most, and all as little as possible.
  for (int i = 0; i < 20; ++i) {
    Vec3 gap = Follow(CourseOf(plan)).back();
    float xx = 0, xz = 0, zz = 0;
    for (size_t k = 0; k < ways.size(); ++k) {
      float length = plan.parts[k].straight;
      xx += length * ways[k].x * ways[k].x;
      xz += length * ways[k].x * ways[k].y;
      zz += length * ways[k].y * ways[k].y;
    }
    float determinant = xx * zz - xz * xz;
    // Solves for the stretch that cancels the gap. With a gap of 3 m in z, straights of 200 m
    // there and 100 m back, and the others square to them, it is -.01 in z: the two become 198 and
    // 101 m. The straights must not all be parallel, or the determinant is 0.
    Vec2 change = Vec2(gap.z * xz - gap.x * zz, gap.x * xz - gap.z * xx) / determinant;
    for (size_t k = 0; k < ways.size(); ++k) {
      float& length = plan.parts[k].straight;
      if (length <= 0) continue;
      length *= 1 + dot(ways[k], change);
      // Put this way round, the test refuses NaN as well.
      if (!(length > 10)) throw engine::Error(plan.name + " can't be closed: a straight would vanish.");
    }
  }
}

}  // namespace

RoadPlan RoadPlan::Load(const std::string& name) {
  RoadPlan plan;
  try {
    plan = engine::json::Read<RoadPlan>(engine::Files::Read(TRACKS_FOLDER "/" + name + ".json"),
                                        {.strict = true});
    float length = 0;
    for (const Part& part : plan.parts) length += LengthOf(part);
    if (!(length > plan.start + plan.finish + pieceLength)) {
      throw engine::Error("its parts make a road of " + std::to_string(int(length)) +
                          " m, too short for start and finish");
    }
  } catch (const engine::Error& error) {
    throw engine::Error("tools/models/Tracks/" + name + ".json: " + error.Message());
  }
  // Close names the plan in its errors, so the name must be set first.
  plan.name = name;
  if (plan.looped) Close(plan);
  return plan;
}

std::vector<Vec3> RoadPlan::Line() const {
  std::vector<Vec3> fine = Follow(CourseOf(*this));
  if (looped) {  // what is left of the gap, spread over the whole way
    // Close doesn't look at the height, so this also brings the end back to the level of the
    // start.
    Vec3 gap = fine.back();
    for (size_t i = 0; i < fine.size(); ++i) fine[i] -= gap * (float(i) / float(fine.size() - 1));
  }
  std::vector<float> along{0};
  for (size_t i = 1; i < fine.size(); ++i)
    along.push_back(along.back() + glm::distance(fine[i - 1], fine[i]));

  // A loop is scaled a little, an open road cut.
  float pieces = along.back() / pieceLength;
  // With pieces of 40 m, a loop of 1010 m is scaled to 1000 m, and an open road of 1030 m loses
  // its last 30 m.
  float length = (looped ? std::round(pieces) : std::floor(pieces)) * pieceLength;
  float scale = looped ? length / along.back() : 1;
  std::vector<Vec3> line;
  size_t next = 1;
  for (float at = 0; at <= length + 0.01f; at += Track::step) {
    // `along` holds lengths before scaling, hence the division. `wanted` grows from point to
    // point, so `next` never has to go back.
    float wanted = std::min(at / scale, along.back());
    while (next + 1 < along.size() && along[next] < wanted) ++next;
    float t = (wanted - along[next - 1]) / std::max(along[next] - along[next - 1], 1e-6f);
    line.push_back(Mix(fine[next - 1], fine[next], t) * scale);
  }
  if (looped) line.back() = line.front();
  return line;
}

}  // namespace models
