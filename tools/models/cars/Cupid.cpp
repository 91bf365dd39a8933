/*
 * Describes an open car and dresses it with hearts and a pair of feathered wings. The shape gives
 * a tub but no roof, so the roof stays 0, which means open. Dress() places the wings, the driver
 * and the red hearts at any distance, then adds the white borders, windscreen and badge as the
 * detail allows. Layers of a heart are told apart by small steps in z, whose sign depends on the
 * end of the car.
 */
#include "tools/models/Outlines.h"
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 4.10f,
    .width = 1.86f,
    .bonnet = {{{-2.05f, .76f},
                {-1.6f, .88f},
                {-1.0f, .92f},
                {.3f, .88f},
                {1.1f, .84f},
                {1.7f, .72f},
                {2.05f, .56f}}},
    .shoulder = {{{-2.05f, .74f},
                  {-1.3f, .92f},
                  {-.5f, .76f},
                  {.1f, .76f},
                  {1.3f, .86f},
                  {1.7f, .74f},
                  {2.05f, .54f}}},
    .halfWidth =
        {{{-2.05f, .72f}, {-1.6f, .94f}, {-1.2f, 1}, {-.2f, .90f}, {1.2f, 1}, {1.7f, .88f}, {2.05f, .62f}}},
    .sill = {{{-2.05f, .40f}, {-1.5f, .24f}, {1.5f, .22f}, {2.05f, .28f}}},
    .tubs = {{-.86f, .30f, .42f}},
    .waist = .52f,
    .flare = .07f,
    .paintedSill = true,
    .tail = {{.74f, .70f, .56f, .42f, .30f},
             {.05f, .03f, .0f, .02f, .08f},
             {.56f, .66f, .72f, .72f, .54f},
             .16f},
    .nose = {{.55f, .51f, .42f, .34f, .24f},
             {.08f, .06f, .03f, .02f, .06f},
             {.46f, .54f, .60f, .60f, .50f},
             .20f},
    .paint = "CupidRed",
    .lamp = {.56f, .58f},
    .pipe = {.40f, .30f},
};

/// Two seats, two wings, one heart.
class CupidMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    const float end = TailEnd();
    Patch(false, Disc({.44f, .45f}, .07f), 0xfff2d0, 1, 0, .02f);
    // This is the private Wing(side) below, which hides CarMaker's Wing() inside this class.
    BothSides([&](float side) { Wing(side); });
    Driver({0, 1.08f, -.42f}, 0xffd23f, 0xfff3f6);
    // A heart between two small ones.
    const Vec3 heart{0, .72f, end - .19f};
    auto put = [&](Vec3 place, float size) {
      if (!far) {
        Paint(0xffffff, .45f);
        Sign(place, .08f, Scaled(Heart(), size, size * .9f), 0);
      }
      // The red heart lies .012 further back, towards the viewer, and is smaller: at size .40 it
      // is .304 by .28 on a white one of .40 by .36. From afar the white one is left out.
      Paint(0xff1f3c, 1);
      Sign(place - Vec3{0, 0, .012f}, .08f, Scaled(Heart(), size * .76f, size * .7f), 0);
    };
    put(heart, .40f);
    BothSides([&](float side) { put({side * .60f, .62f, end - .05f}, .15f); });
    if (far) return;

    Windscreen(.36f, .66f, .34f, .20f);
    if (tuning > 0) Splitter(0xffd23f);
    if (tuning > 1) {
      Paint(0xffe14a, .8f);  // a halo
      // The halo shares the driver's x and z and floats .34 above the head's place, so move them
      // together.
      mesh.Lathe({0, 1.42f, -.42f}, near ? 8 : 6, {{.25f, 0}, {.20f, .06f}});
    }
    if (!near) return;
    const Vec3 nose{0, .43f, NoseEnd() + .20f};
    Paint(0xffffff, .2f);
    Badge(nose, Scaled(Heart(), .19f));
    Paint(0xff1f3c, .5f);
    // Seen from ahead, the upper layer needs a step forwards, the reverse of the tail's.
    Badge(nose + Vec3{0, 0, .01f}, Scaled(Heart(), .14f));
    Paint(0xfff3f6, 0, .4f);
    if (tuning == 1) Stripes(.50f, 1.85f);
  }

 private:
  void Wing(float side) {
    static const std::vector<Vec2> feathers = {{-.42f, -.42f}, {-.10f, -.44f}, {.12f, -.38f}, {.14f, -.22f},
                                               {.34f, -.16f},  {.32f, .02f},   {.50f, .14f},  {.44f, .30f},
                                               {.56f, .56f},   {.20f, .42f},   {-.12f, .14f}, {-.36f, -.14f}};
    // The scale is .92, 1.04 or 1.16, and the place rises to 1.22, 1.26 or 1.30 with it while
    // moving back.
    const float size = .92f + .12f * tuning;
    Paint(0xffffff, .16f, .2f);
    Sign({side * .92f, 1.22f + .04f * tuning, -1.30f - .05f * tuning}, .12f, Scaled(feathers, size), .025f,
         side);
  }
};

}  // namespace

CarModel Cupid() { return MakeModel<CupidMaker>("Cupid", shape); }

}  // namespace models
