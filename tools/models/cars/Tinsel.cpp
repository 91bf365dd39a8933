/*
 * Builds a pickup with a Christmas tree in its bed. The tree and the red tail lamps are drawn at
 * every distance, the tree as a single cone when far. Ribbon, presents and antlers follow for
 * closer views, the last two depending on tuning, and wreath and lights only when near. Outlines
 * for stars and rounds are scaled here and placed with Sign or Badge.
 */
#include "tools/models/Outlines.h"
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 4.70f,
    .width = 1.98f,
    .bonnet = {{{-2.35f, .98f}, {.5f, 1.06f}, {1.2f, 1.04f}, {1.9f, .96f}, {2.35f, .82f}}},
    .shoulder = {{{-2.35f, .98f}, {-.6f, 1.0f}, {.5f, 1.02f}, {1.4f, 1.0f}, {2.35f, .80f}}},
    .halfWidth = {{{-2.35f, .90f}, {-1.3f, 1}, {-.2f, .92f}, {1.3f, 1}, {1.9f, .92f}, {2.35f, .76f}}},
    .sill = {{{-2.35f, .50f}, {-1.8f, .44f}, {-.7f, .30f}, {1.8f, .30f}, {2.35f, .38f}}},
    .cabin = {-.66f, -.48f, .26f, .88f},
    .roof = 1.62f,
    .roofHalfWidth = .58f,
    .glassHalfWidth = .70f,
    .pillar = .18f,
    .tubs = {{-2.22f, -.76f, .70f}},
    .waist = .56f,
    .flare = .09f,
    .rearWheels = 1.1f,
    .frontWheels = 1.1f,
    .paintedSill = true,
    .tail = {{.97f, .95f, .78f, .58f, .42f}, {0, 0, 0, -.03f, .06f}, {.80f, .88f, .90f, .90f, .66f}, .03f},
    .nose = {{.81f, .77f, .64f, .50f, .36f}, {.06f, .03f, 0, 0, .06f}, {.62f, .72f, .77f, .78f, .72f}, .14f},
    .paint = "TinselRed",
    .roofPaint = 0xffffff,
    .lamp = {.80f, .78f},
    .pipe = {.56f, .42f},
};

/// Brings the tree. It will be on time.
class TinselMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    const float end = TailEnd();
    Tree({0, .74f, -1.42f});
    if (!far) Patch(true, Disc({.79f, .78f}, .095f), 0xffffff, 0, .4f, .012f);
    Patch(true, Disc({.79f, .78f}, .07f), red, 1, 0, .022f);
    if (far) return;
    Patch(false, Disc({.56f, .62f}, .125f), 0xfff2d0, 1, 0, .02f);

    Plate(.56f);
    Paint(0xffc93c, .2f, .5f);  // a ribbon round the tailgate
    Patch(true, Rectangle(0, .80f, .62f, .86f), 0xffc93c, .2f, .5f, .014f);
    if (tuning > 0) Splitter(0xffffff);
    if (tuning > 0) {  // presents
      Paint(0x2f8df0, .1f, .3f);
      mesh.Box({-.60f, .90f, end + .42f}, {.17f, .20f, .17f}, MeshBuilder::NoBottom);
      Paint(0xffc93c, .15f, .3f);
      mesh.Box({.60f, .88f, end + .40f}, {.17f, .17f, .17f}, MeshBuilder::NoBottom);
    }
    // No braces: the condition covers the one BothSides statement, which runs to its closing
    // bracket.
    if (tuning > 1)  // and who pulled them until now
      BothSides([&](float side) {
        Paint(0xd99a4a, .1f);
        auto at = [&](float x, float y) { return Vec3{side * x, car.roof + y, -.10f}; };
        auto tine = [&](Vec3 a, Vec3 b, Vec3 tip) {
          // Each tine is a flat triangle drawn twice, with the reference point once behind and
          // once ahead, so that it can be seen from both directions.
          for (float ahead : {-5.f, 5.f}) mesh.Triangle(a, b, tip, {0, car.roof, ahead});
        };
        tine(at(.26f, -.03f), at(.40f, -.03f), at(.86f, .62f));
        tine(at(.42f, .10f), at(.52f, .20f), at(.40f, .54f));
        tine(at(.54f, .18f), at(.62f, .28f), at(.96f, .30f));
      });
    if (!near) return;
    // Wreath and star share this point. The star goes .01 further forward to stay clear of the
    // wreath, and at .12 against .19 it leaves a green border.
    const Vec3 nose{0, .62f, NoseEnd() + .15f};
    Paint(0x1f9a4a, .1f);  // a wreath
    Badge(nose, Scaled(Round(6), .19f));
    Paint(0xffd23f, .5f);
    Badge(nose + Vec3{0, 0, .01f}, Scaled(Star(3, .4f), .12f));
    static constexpr uint32_t lights[4] = {0xffd23f, 0x3fd0ff, 0x5cf07a, 0xff6ad0};
    for (int i = 0; i < 6; i++)  // lights along the bed
      BothSides([&](float side) {
        // The other side is two colours ahead, so lights facing each other across the bed never
        // match: at i = 3 one side takes entry 3 and the other (3 + 2) % 4 = 1.
        Paint(lights[size_t(side > 0 ? i : i + 2) % 4], 1);
        const Vec3 at{side * .88f, 1.06f, end + .14f + .25f * i};
        mesh.Triangle(at + Vec3{-.05f, 0, 0}, at + Vec3{.05f, 0, 0}, at + Vec3{0, .09f, 0},
                      at + Vec3{0, 0, 1});
      });
  }

 private:
  // Stacks cones from the bottom up, then sets the star and hangs the balls. Every size and height
  // is multiplied by grown, which keeps the parts together as tuning enlarges the tree: 1.12 times
  // at level two.
  void Tree(Vec3 foot) {
    const int sides = near ? 7 : far ? 4 : 5, tiers = far ? 1 : 3;
    const float grown = 1 + .06f * tuning;
    for (int i = 0; i < tiers; i++) {
      // Untuned, the tiers start at .14, .48 and .82 above the foot and end at .76, 1.06 and 1.36,
      // so each one's base hides the tip below it. The far cone ends at 1.38, which keeps the tree
      // nearly as tall when the detail changes.
      const float radius = (far ? .66f : .74f - .19f * i) * grown,
                  height = (far ? 1.24f : .62f - .04f * i) * grown;
      const Vec3 at = foot + Vec3{0, (.14f + .34f * i) * grown, 0};
      PaintUpwards(0x0f6a34, 0x38b558, at.y, at.y + height);
      mesh.Lathe(at, sides, {{radius, 0}, {0, height}}, .3f * i);
    }
    Paint(0xffd23f, 1);
    Sign(foot + Vec3{0, 1.50f * grown, 0}, 0, Scaled(Star(far ? 4 : 5, .45f), .19f), .025f);
    if (far) return;
    static constexpr uint32_t balls[4] = {0xff3a48, 0xffd23f, 0x3fd0ff, 0xff8ae0};
    // Near, the eleven balls fall into rows of five, four and two. first is the index at which a
    // row begins and count its full length.
    for (int i = 0; i < (near ? 11 : 7); i++) {
      const int tier = i < 5   ? 0
                       : i < 9 ? 1
                               : 2,
                first = tier == 0   ? 0
                        : tier == 1 ? 5
                                    : 9,
                count = tier == 0   ? 5
                        : tier == 1 ? 4
                                    : 2;
      // aside runs evenly from -1 to 1 along a row, and the test on count keeps a row of one from
      // dividing by zero. For i = 6 it is -1 + 2 * 1 / 3 = -.33.
      const float aside = count > 1 ? -1 + 2 * float(i - first) / float(count - 1) : 0,
                  radius = (.66f - .19f * tier) * grown;
      const float around = aside * 1.15f;
      // The minus on the cosine puts the balls on the tail side, within 1.15 radians of straight
      // back. In the lowest row they sit .66 out, where the cone itself has narrowed to about .62,
      // so they aren't swallowed by it.
      const Vec3 at = foot + Vec3{std::sin(around) * radius, (.24f + .34f * tier) * grown,
                                  -std::cos(around) * radius - .03f};
      Paint(balls[i % 4], .95f);
      mesh.Quad(at + Vec3{0, -.065f, 0}, at + Vec3{.065f, 0, 0}, at + Vec3{0, .065f, 0},
                at + Vec3{-.065f, 0, 0}, at + Vec3{0, 0, 1});
    }
  }
};

}  // namespace

CarModel Tinsel() { return MakeModel<TinselMaker>("Tinsel", shape); }

}  // namespace models
