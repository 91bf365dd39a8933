// Four car bodies. Each is one loft: cross-sections strung along the car, shaped by four curves.
#pragma once

#include <vector>

#include "tools/models/MeshBuilder.h"

namespace models {

enum class Detail { Near, Middle, Far };  // about 1200, 700 and 280 triangles a car

enum class Body { Wedge, Fastback, Hatch, OffRoader };

struct Outline {
  std::vector<Vec2> points;
  float At(float x) const;  // smooth, and never beyond its points
};

// The tail or the nose: a strip of five levels from the deck's edge down to the lower lip.
struct EndFace {
  float height[5], depth[5], halfWidth[5];
  float bulge;  // how far the middle stands out
};

struct CarShape {
  Body body;
  float length, width, rearAxle, frontAxle, wheelRadius, wheelWidth;
  Outline bonnet, shoulder;  // heights
  Outline halfWidth;         // share of the full half width
  Outline sill;              // height of the lower edge
  float cabin[4];  // stations: foot of the rear window, roof's rear, roof's front, foot of the windscreen
  float roof, roofHalfWidth, glassHalfWidth;
  float pillar;  // body-colored part of the cabin's side at the rear
  float waist;   // widest line, between sill and shoulder
  float flare;   // how far the body swells over the wheels
  EndFace tail, nose;
  uint32_t paint, roofPaint;  // roofPaint 0: as the body
};

const CarShape& ShapeOf(Body body);
engine::Ref<engine::Mesh> MakeCar(Body body, Detail detail);

}  // namespace models
