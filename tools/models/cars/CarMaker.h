// What a car is made with: one loft, that is, cross-sections strung along it, and the parts that many cars
// have.
#pragma once

#include <vector>

#include "tools/models/MeshBuilder.h"
#include "tools/models/Tires.h"

namespace models {

struct Outline {
  std::vector<Vec2> points;
  float At(float x) const;  // smooth, and never beyond its points
};

// The tail or the nose: a strip of five levels from the deck's edge down to the lower lip.
struct EndFace {
  float height[5], depth[5], halfWidth[5];
  float bulge;  // how far the middle stands out
};

// An open cockpit, or a loading bed.
struct Tub {
  float rear, front, floor;
};

struct CarShape {
  float length, width;
  Outline bonnet, shoulder;  // heights
  Outline halfWidth;         // share of the full half width
  Outline sill;              // height of the lower edge
  float cabin[4]{};  // stations: foot of the rear window, roof's rear, roof's front, foot of the windscreen
  float roof = 0;    // 0: an open car
  float roofHalfWidth = 0, glassHalfWidth = 0;
  float pillar = 0;            // body-colored part of the cabin's side at the rear
  std::vector<float> posts{};  // stations of thin ones between the side windows
  std::vector<Tub> tubs{};
  float waist;                            // widest line, between sill and shoulder
  float flare;                            // how far the body swells over the wheels
  float rearWheels = 1, frontWheels = 1;  // how large they are drawn
  bool freeWheels = false;                // they stand beside the body
  bool paintedSill = false, blackTail = false;
  EndFace tail, nose;
  const char* paint;       // of Materials/Paints
  uint32_t roofPaint = 0;  // 0: as the body
  Vec2 lamp, pipe;         // at the right of the tail: where light trails and flames begin

  float WheelAside(float scale) const {
    return freeWheels ? wheelAside : width / 2 + .005f - wheelWidth / 2 * scale;
  }
};

class CarMaker {
 public:
  /// `tuning` 0 to 2: each step looks faster.
  CarMaker(const CarShape& shape, Detail detail, int tuning);

  const CarShape& car;
  const bool near, far;
  const int tuning;
  MeshBuilder mesh;

  static constexpr uint32_t red = 0xff1e2c, black = 0x0c0d12;

  float TailEnd() const { return -car.length / 2; }
  float NoseEnd() const { return car.length / 2; }
  float Deck(float z) const { return car.bonnet.At(z); }

  // The body is a part of its own, whose material gives it its colour.
  void PaintBody(float gloss = .63f, float bleached = 0);
  void Paint(uint32_t color, float glow = 0, float gloss = 0);
  void PaintUpwards(uint32_t low, uint32_t high, float fromHeight, float toHeight);

  /// The body without anything on it.
  void Loft();

  /// Lamps, plates and grilles: a flat polygon {aside, up} laid on the tail or nose. It appears on both
  /// sides of the car.
  void Patch(bool rear, const std::vector<Vec2>& polygon, uint32_t color, float glow, float gloss = 0,
             float lift = .014f, bool bothSides = true);
  void LayPatch(bool rear, const std::vector<Vec2>& polygon, float lift, bool bothSides);
  /// Polygons for it.
  std::vector<Vec2> Disc(Vec2 centre, float radius) const;
  static std::vector<Vec2> Rectangle(float left, float bottom, float right, float top) {
    return {{left, bottom}, {right, bottom}, {right, top}, {left, top}};
  }
  /// On the flanks, from one place along the car to another, with its lower and upper edge at both.
  void SidePatch(float from, Vec2 heights, float to, Vec2 heightsThere);

  void Pipes(float x, float y, float radius, float z);
  void Plate(float y);
  void Mirrors(float z);
  void Stripes(float from, float to);  // two, along the middle
  void RoofStripes();                  // they go on there

  void Wing(float y, float z, float halfWidth, float chord, float legs, uint32_t color = 0x121319);
  void Splitter(uint32_t color = 0x101116);
  void Skirts(uint32_t color = 0x101116);
  void Scoop(float z, float halfWidth, float height, float length = .5f);

  /// A flat shape that stands on the car and leans forwards by so many radians. `side` -1 mirrors it.
  /// Without any thickness it's only seen from behind, and up to 2.5 cm it has no rim.
  void Sign(Vec3 place, float lean, const std::vector<Vec2>& outline, float thickness, float side = 1);

  /// On the nose, seen from ahead.
  void Badge(Vec3 place, const std::vector<Vec2>& outline);

  void Windscreen(float z, float halfWidth, float height, float lean);
  void Driver(Vec3 head, uint32_t helmet, uint32_t suit);
  /// A thin bar, and the same one on the other side.
  void Bars(Vec3 from, Vec3 to, float thickness);

  /// Calls it for the right and the left side, with 1 and -1.
  template <class Make>
  static void BothSides(Make make) {
    for (float side : {1.f, -1.f}) make(side);
  }

 private:
  // Roof or bonnet: middle, edge; foot of the glass; shoulder; widest line; lower flank; sill.
  struct Section {
    Vec3 points[7];
  };
  float ArchRadius(float axle) const { return WheelSize(axle) * 1.16f; }
  float WheelSize(float axle) const { return wheelRadius * (axle < 0 ? car.rearWheels : car.frontWheels); }
  const Tub* TubAt(float z) const;
  Section SectionAt(float z) const;
  Section EndSection(bool rear) const;
  std::vector<float> Stations() const;
  void EndStrip(bool rear);
  void WheelHouses();
  void Floor();
  void Highlights();  // they carry the shape when the paint is in shade
  float FaceDepth(bool rear, float x, float y) const;
};

struct CarModel {
  const char* name;
  CarShape shape;
  engine::Ref<engine::Mesh> (*make)(const CarShape& shape, Detail detail, int tuning);
};

/// `Maker` is a CarMaker with a method Dress(), which adds whatever makes it this car and no other.
template <class Maker>
CarModel MakeModel(const char* name, const CarShape& shape) {
  return {name, shape, [](const CarShape& shape, Detail detail, int tuning) {
            Maker maker(shape, detail, tuning);
            maker.Loft();
            maker.Dress();
            return maker.mesh.Build(32);
          }};
}

}  // namespace models
