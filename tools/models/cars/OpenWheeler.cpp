/*
 * Builds a single-seat racing car with bare wheels. The shape table covers only the narrow body;
 * RearWing, FrontWing and Arms add what stands outside it. Dress keeps both wings, the driver and
 * the rain lamp in the far model, since they make up much of the outline, and adds the air intake,
 * arms and pipes when closer. The radiators, the bow before the head and the nose stripe need a
 * near model.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

// The width is that of the body without wheels: half of it is .58, while the arms reach .70. The
// cockpit opening runs from -.42 to .22, and the driver at -.22 has to stay within it.
const CarShape shape = {
    .length = 4.50f,
    .width = 1.16f,
    .bonnet = {{{-2.25f, .50f}, {-1.2f, .74f}, {-.75f, .86f}, {.2f, .66f}, {1.0f, .56f}, {2.25f, .34f}}},
    .shoulder = {{{-2.25f, .46f}, {-1.2f, .58f}, {-.4f, .62f}, {.2f, .58f}, {1.0f, .48f}, {2.25f, .28f}}},
    .halfWidth =
        {{{-2.25f, .26f}, {-1.25f, .46f}, {-.55f, 1}, {.15f, 1}, {.36f, .52f}, {1.2f, .34f}, {2.25f, .20f}}},
    .sill = {{{-2.25f, .30f}, {-1.0f, .13f}, {.4f, .13f}, {1.2f, .22f}, {2.25f, .20f}}},
    .tubs = {{-.42f, .22f, .36f}},
    .waist = .60f,
    .flare = 0,
    .freeWheels = true,
    .paintedSill = true,
    .tail = {{.48f, .46f, .42f, .36f, .30f}, {.02f, 0, 0, .02f, .04f}, {.12f, .14f, .15f, .15f, .12f}, .02f},
    .nose = {{.33f, .30f, .27f, .24f, .20f},
             {.04f, .02f, .02f, .02f, .04f},
             {.09f, .11f, .12f, .12f, .10f},
             .06f},
    .paint = "TempestGrey",
    .lamp = {.58f, .86f},
    .pipe = {.06f, .50f},
};

/// Nothing on it that doesn't make it faster.
class OpenWheelerMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    float end = TailEnd();
    RearWing(end);
    Driver({0, .93f, -.22f}, 0xffe14a, 0x1a4a7a);
    FrontWing();
    Paint(red, 1);  // the lamp that blinks in the rain
    mesh.Box({0, .40f, end - .03f}, {.07f, .10f, .03f}, MeshBuilder::NoBottom);
    if (far) return;

    PaintBody();  // the engine breathes above the helmet
    Vec3 inside{0, .6f, -.8f};
    BothSides([&](float side) {
      // The intake narrows to one point at the back. Its two flanks and the top piece below share
      // these corners, so they must change together.
      Vec3 top{side * .09f, 1.16f, -.46f}, foot{side * .20f, .72f, -.46f}, back{0, .80f, -1.62f};
      mesh.Triangle(top, foot, back, inside);
    });
    mesh.Triangle({-.09f, 1.16f, -.46f}, {.09f, 1.16f, -.46f}, {0, .80f, -1.62f}, inside);
    Paint(0x08090c);
    // The mouth is .005 ahead of the intake's front edges. At its lower edge it is .12 wide to a
    // side, where the flanks are about .135 out, so it doesn't stick out.
    mesh.Quad({-.09f, 1.16f, -.455f}, {.09f, 1.16f, -.455f}, {.12f, .98f, -.455f}, {-.12f, .98f, -.455f},
              inside);
    Arms();
    Pipes(.06f, .52f, .05f, end + .05f);
    if (!near) return;
    Paint(0x0a0b0e);  // what cools it
    BothSides([&](float side) {
      // The inlet follows the step where the body narrows. At z .36 the body is .52 * .58 = .30 to
      // a side, which is where the inner edge stands, .015 ahead of it.
      mesh.Quad({side * .30f, .54f, .375f}, {side * .55f, .52f, .20f}, {side * .55f, .24f, .20f},
                {side * .30f, .24f, .375f}, {0, .4f, -.5f});
    });
    Paint(0x23262d, 0, .3f);  // a bow before the head
    mesh.Beam({0, .66f, .40f}, {0, .98f, .16f}, .018f, .022f);
    // The bars start at the upper end of the beam, {0, .98, .16}, so move both together.
    Bars({0, .98f, .16f}, {.24f, .92f, -.34f}, .022f);
    Paint(0xffe14a);
    mesh.Quad({-.10f, Deck(.9f) + .008f, .9f}, {.10f, Deck(.9f) + .008f, .9f},
              {.05f, Deck(1.9f) + .008f, 1.9f}, {-.05f, Deck(1.9f) + .008f, 1.9f}, {0, 0, 1});
  }

 private:
  void RearWing(float end) {
    // All parts of the wing hang from `y`, so tuning lifts it as one, from .92 to 1.04 at tuning
    // 2.
    float y = .92f + .06f * tuning, half = .62f;
    PaintBody();
    BothSides([&](float side) {
      mesh.Box({side * half, y - .08f, end + .14f}, {.018f, .20f, .22f},
               far ? MeshBuilder::NoEnds : MeshBuilder::NoBottom);
    });
    Paint(0x15171c, 0, .4f);
    mesh.Box({0, y + .06f, end + .10f}, {half, .018f, .12f}, MeshBuilder::NoBottom);
    if (far) return;
    mesh.Box({0, y - .10f, end + .16f}, {half, .015f, .14f}, MeshBuilder::NoBottom);
    Paint(red, 1);
    // The lamps sit on the rear edges of the end plates and are a little thicker, .022 against
    // .018, so they show from the side as well.
    for (float side : {-1.f, 1.f})
      mesh.Box({side * half, y - .06f, end - .09f}, {.022f, .12f, .015f}, MeshBuilder::NoBottom);
    Paint(0x15171c);
    mesh.Box({0, y - .25f, end + .20f}, {.02f, .16f, .08f}, MeshBuilder::NoEnds);
  }

  void FrontWing() {
    float z = NoseEnd() - .16f;
    Paint(0x15171c, 0, .4f);
    mesh.Box({0, .17f, z}, {.86f, .014f, .17f}, MeshBuilder::NoBottom);
    if (far) return;
    PaintBody();
    BothSides([&](float side) {
      mesh.Box({side * .87f, .22f, z}, {.014f, .08f, .20f}, MeshBuilder::NoBottom);
      // One flap more than the tuning, so a plain car has one and tuning 2 has three. Each is .05
      // higher and .08 further back than the last, and starts before the last one ends.
      for (int i = 0; i <= tuning; i++)
        mesh.Quad({side * .24f, .22f + i * .05f, z - .02f - i * .08f},
                  {side * .86f, .21f + i * .05f, z - .02f - i * .08f},
                  {side * .86f, .27f + i * .05f, z - .14f - i * .08f},
                  {side * .24f, .27f + i * .05f, z - .14f - i * .08f}, {0, 0, z});
    });
  }

  void Arms() {
    Paint(0x23262d);
    for (float z : {-wheelAlong, wheelAlong}) {
      // The inner ends are set just inside the body, which is about .46 * .58 = .27 to a side at
      // the rear axle and .34 * .58 = .20 at the front. A narrower body would leave them in the
      // air.
      float body = z < 0 ? .24f : .18f;
      Bars({body, .44f, z - .22f}, {.70f, .40f, z}, .016f);
      if (near) Bars({body, .30f, z + .22f}, {.70f, .30f, z}, .016f);
    }
  }
};

}  // namespace

CarModel OpenWheeler() { return MakeModel<OpenWheelerMaker>("OpenWheeler", shape); }

}  // namespace models
