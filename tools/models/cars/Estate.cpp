/*
 * Describes a long-roofed car with a luggage box on top and lamps that climb beside the rear
 * window. Dress() lays the tail and nose patches and builds the box before the first return, so
 * these remain at a distance. Lamps, pipes and tuning parts follow for closer views, mirrors and
 * rails for the nearest. Box() leaves the paint to its caller, while Lamps() sets its own.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 4.78f,
    .width = 1.92f,
    .bonnet = {{{-2.39f, .98f}, {-1.2f, 1.0f}, {.7f, .98f}, {1.4f, .92f}, {2.0f, .82f}, {2.39f, .70f}}},
    .shoulder = {{{-2.39f, .97f}, {-1.2f, .99f}, {.5f, .94f}, {1.4f, .90f}, {2.0f, .81f}, {2.39f, .68f}}},
    .halfWidth = {{{-2.39f, .92f}, {-1.3f, 1}, {0, .97f}, {1.3f, .99f}, {1.9f, .94f}, {2.39f, .80f}}},
    .sill = {{{-2.39f, .42f}, {-1.75f, .40f}, {-.9f, .22f}, {1.8f, .22f}, {2.39f, .26f}}},
    .cabin = {-2.30f, -1.98f, .10f, .98f},
    .roof = 1.46f,
    .roofHalfWidth = .56f,
    .glassHalfWidth = .68f,
    .pillar = .34f,
    .posts = {-1.15f, -.20f},
    .waist = .54f,
    .flare = .05f,
    .tail = {{.97f, .95f, .76f, .54f, .32f}, {0, 0, 0, -.05f, .10f}, {.80f, .88f, .92f, .93f, .64f}, .04f},
    .nose = {{.69f, .67f, .54f, .38f, .22f},
             {.08f, .09f, .02f, 0, .05f},
             {.70f, .78f, .84f, .85f, .82f},
             .14f},
    .paint = "OrbitSilver",
    .lamp = {.84f, .90f},
    .pipe = {.52f, .40f},
};

/// Room for five and a dog, and quicker than it has any right to be.
class EstateMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    float end = TailEnd(), roof = car.roof;
    // The polygon is an L, not convex: one arm runs inwards at the bottom, the other climbs to
    // .94, and Lamps() carries on from .97.
    Patch(true, {{.72f, .94f}, {.88f, .94f}, {.92f, .70f}, {.50f, .70f}, {.50f, .76f}, {.78f, .78f}}, red, 1,
          0, .016f);
    Patch(false, {{.46f, .62f}, {.80f, .65f}, {.83f, .57f}, {.50f, .55f}}, 0xe8f6ff, 1);
    Patch(false, Rectangle(0, .36f, .42f, .62f), 0x0a0b0e, 0, .3f);
    Paint(tuning > 0 ? 0xff5a2a : 0x14161c, 0, .5f);  // the box on the roof: its mark from afar
    Box(-1.62f, -.02f, roof + .02f, .44f);
    if (far) return;

    Lamps(roof);
    Plate(.66f);
    Patch(true, {{0, .46f}, {.64f, .46f}, {.56f, .33f}, {0, .33f}}, 0x121318, 0, .12f);
    Pipes(.52f, .40f, .055f, end - .03f);
    // The comma keeps both calls under the if; a semicolon would let the skirts appear without
    // tuning.
    if (tuning > 0) Splitter(), Skirts();
    if (tuning > 1) Scoop(1.35f, .30f, .08f), Wing(roof + .03f, end - .02f, .60f, .30f, 0);
    if (!near) return;
    Mirrors(.56f);
    Paint(0xd8dde6, 0, .5f);  // rails
    Bars({.60f, roof + .01f, -1.9f}, {.60f, roof + .01f, .02f}, .018f);
  }

 private:
  void Box(float rear, float front, float y, float halfWidth) {
    float top = y + .24f, middle = front - .5f;
    auto ring = [&](float z, float width, float height) {
      return std::array{Vec3{-width, y, z}, Vec3{-width * .8f, height, z}, Vec3{width * .8f, height, z},
                        Vec3{width, y, z}};
    };
    // Three rings of four points make the box. With y 1.48 the top is 1.69 at the rear, 1.72 at
    // the middle ring and 1.54 at the front, where the width shrinks to .7.
    auto a = ring(rear, halfWidth, top - .03f), b = ring(middle, halfWidth, top),
         c = ring(front, halfWidth * .7f, y + .06f);
    // Three strips cover left side, top and right side; the underside, which faces the roof, gets
    // none.
    for (int i = 0; i < 3; i++) {
      mesh.Quad(a[i], a[i + 1], b[i + 1], b[i], {0, y, (rear + middle) / 2});
      mesh.Quad(b[i], b[i + 1], c[i + 1], c[i], {0, y, (front + middle) / 2});
    }
    mesh.Quad(a[0], a[1], a[2], a[3], {0, y, 0});
  }

  void Lamps(float roof) {  // they climb beside the rear window
    Paint(red, 1);
    BothSides([&](float side) {
      // The ends follow cabin[0] and cabin[1] by hand: -2.325 and -2.02 lie just behind -2.30 and
      // -1.98.
      Vec3 low{side * .74f, .97f, -2.325f}, high{side * .60f, roof - .08f, -2.02f}, out{side * .05f, 0, .02f};
      mesh.Quad(low, low + out, high + out, high, {0, 1, -1});
    });
  }
};

}  // namespace

CarModel Estate() { return MakeModel<EstateMaker>("Estate", shape); }

}  // namespace models
