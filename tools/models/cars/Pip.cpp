/*
 * Builds a small round car whose tail is a cut slice of melon. Slice draws half a disc, and Dress
 * stacks three of them, rind, pale edge and red flesh, each smaller and a little further back than
 * the last. The slices and front lamps are in the far model too; pips, pipes and tuning parts come
 * closer up. A near model gets a small slice on its nose and stripes on its flanks.
 */
#include "tools/models/Outlines.h"
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 3.90f,
    .width = 1.88f,
    .bonnet = {{{-1.95f, .96f}, {-1.2f, 1.02f}, {.5f, 1.0f}, {1.1f, .94f}, {1.6f, .82f}, {1.95f, .64f}}},
    .shoulder = {{{-1.95f, .94f}, {-1.2f, 1.0f}, {.5f, .95f}, {1.3f, .90f}, {1.95f, .62f}}},
    .halfWidth = {{{-1.95f, .84f}, {-1.4f, .98f}, {-.9f, 1}, {.5f, .98f}, {1.3f, .97f}, {1.95f, .72f}}},
    .sill = {{{-1.95f, .44f}, {-1.5f, .32f}, {1.5f, .26f}, {1.95f, .32f}}},
    .cabin = {-1.90f, -1.42f, .02f, .78f},
    .roof = 1.50f,
    .roofHalfWidth = .54f,
    .glassHalfWidth = .70f,
    .pillar = .66f,
    .waist = .52f,
    .flare = .07f,
    .paintedSill = true,
    .tail = {{.95f, .92f, .74f, .54f, .34f}, {.02f, 0, 0, .02f, .12f}, {.66f, .78f, .82f, .78f, .56f}, .10f},
    .nose = {{.63f, .59f, .48f, .38f, .28f},
             {.08f, .05f, .02f, .02f, .08f},
             {.54f, .62f, .68f, .68f, .58f},
             .18f},
    .paint = "PipGreen",
    .lamp = {.62f, .86f},
    .pipe = {.30f, .34f},
};

/// Somebody cut a slice off, and found it ripe.
class PipMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    const float end = TailEnd();
    const Vec3 middle{0, 1.26f, end - .12f};
    // The radii shrink from .94 to .77 while the lift grows from 0 to .05, so a ring of each
    // colour stays visible. The pips are at .075 and have to remain beyond the last lift.
    Slice(middle, .94f, 0x1f7a2c, .05f, 0);
    Slice(middle, .84f, 0xf2ffe0, .2f, .03f);
    Slice(middle, .77f, 0xff3a48, .62f, .05f);
    Patch(false, Disc({.48f, .50f}, .12f), 0xfff2d0, 1, 0, .02f);
    if (far) return;

    Paint(0x2a0d12, 0, .5f);  // pips
    for (Vec2 pip : {Vec2{-.42f, -.22f}, Vec2{-.14f, -.20f}, Vec2{.14f, -.20f}, Vec2{.42f, -.22f},
                     Vec2{-.26f, -.46f}, Vec2{0, -.48f}, Vec2{.26f, -.46f}}) {
      const Vec3 at = middle + Vec3{pip, -.075f};
      mesh.Quad(at + Vec3{0, .075f, 0}, at + Vec3{.038f, -.02f, 0}, at + Vec3{0, -.06f, 0},
                at + Vec3{-.038f, -.02f, 0}, at + Vec3{0, 0, 1});
    }
    // The pipes go back to end - .12, where the slice stands, or it would hide them.
    Pipes(.30f, .32f, .06f, end - .12f);
    if (tuning > 0) Splitter(0xd6f5a8);
    if (tuning > 0)
      Wing(1.50f + .12f * tuning, -1.72f, .74f, .30f, .12f * tuning, tuning > 1 ? 0xff3a48 : 0x1f7a2c);
    if (tuning > 1) Skirts(0xd6f5a8);
    if (!near) return;
    const Vec3 nose{0, .54f, NoseEnd() + .19f};
    Paint(0xf2ffe0, .1f);
    // The negative factor turns the half disc upside down. The red one is smaller and .01 further
    // ahead, which leaves a pale rim.
    Badge(nose, Scaled(HalfDisc(), .30f, -.24f));
    Paint(0xff3a48, .3f);
    Badge(nose + Vec3{0, -.01f, .01f}, Scaled(HalfDisc(), .25f, -.19f));
    Paint(0x9fe070, 0, .4f);  // the stripes of its skin
    for (float z : {-1.0f, -.32f, .36f}) SidePatch(z, {.34f, .93f}, z + .22f, {.40f, .93f});
    // Still in the paint of the flank stripes above.
    if (tuning > 0) Stripes(.82f, 1.72f);
  }

 private:
  /// Half a disc whose straight edge is above.
  void Slice(Vec3 middle, float radius, uint32_t color, float glow, float lift) {
    const int count = near ? 10 : far ? 4 : 7;
    const float thickness = .10f;
    auto at = [&](int i, float z) {
      // The angle runs from pi to 2 pi, where the sine is negative, so the arc hangs below
      // `middle`. Step 0 is the left end and step `count` the right one. The .96 flattens it
      // slightly: radius .94 reaches down to 1.26 - .902 = .358.
      const float angle = pi + pi * float(i) / count;
      return middle + Vec3{std::cos(angle) * radius, std::sin(angle) * radius * .96f, z};
    };
    Paint(color, glow, .3f);
    for (int i = 0; i < count; i++) {
      mesh.Triangle(middle - Vec3{0, 0, lift}, at(i, -lift), at(i + 1, -lift), middle + Vec3{0, 0, 1});
      // A lift of 0 also marks the one slice that has thickness. The lifted ones are mere sheets
      // on top of it, and a far model gets no rim at all.
      if (lift > 0 || far) continue;
      mesh.Quad(at(i, 0), at(i + 1, 0), at(i + 1, thickness), at(i, thickness), middle);
    }
    if (lift > 0 || far) return;
    // Closes the straight edge on top; its last point lies below, so that it faces up.
    mesh.Quad(at(0, 0), at(count, 0), at(count, thickness), at(0, thickness), middle - Vec3{0, 1, 0});
    for (int i = 0; i < count && near; i++)  // the back is seen beside the cabin
      mesh.Triangle(middle + Vec3{0, 0, thickness}, at(i, thickness), at(i + 1, thickness), middle);
  }
};

}  // namespace

CarModel Pip() { return MakeModel<PipMaker>("Pip", shape); }

}  // namespace models
