/*
 * Builds a coupe that carries a large maple leaf above its tail. The leaf is made of layers that
 * share one centre and one tilt of .42: a cream rim, a red face, a red front and three veins.
 * Dress draws the red face at any distance, adds the rim and the struts for closer models, and the
 * front and veins for near ones. The tilt is written out in each place, so a change must reach
 * Sign, Frame and Vein together.
 */
#include "tools/models/Outlines.h"
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 4.50f,
    .width = 1.98f,
    .bonnet = {{{-2.25f, .94f}, {-1.4f, 1.0f}, {-.4f, .97f}, {.8f, .92f}, {1.7f, .78f}, {2.25f, .60f}}},
    .shoulder = {{{-2.25f, .92f}, {-1.3f, 1.02f}, {-.4f, .88f}, {.5f, .87f}, {1.3f, .92f}, {2.25f, .58f}}},
    .halfWidth = {{{-2.25f, .88f}, {-1.3f, 1}, {-.2f, .90f}, {1.3f, .99f}, {1.8f, .94f}, {2.25f, .78f}}},
    .sill = {{{-2.25f, .44f}, {-1.7f, .38f}, {-.8f, .19f}, {1.7f, .18f}, {2.25f, .22f}}},
    .cabin = {-1.74f, -.62f, -.06f, .78f},
    .roof = 1.32f,
    .roofHalfWidth = .50f,
    .glassHalfWidth = .62f,
    .pillar = .86f,
    .waist = .54f,
    .flare = .07f,
    .rearWheels = 1.06f,
    .tail = {{.935f, .91f, .72f, .52f, .32f},
             {-.02f, 0, .06f, -.02f, .12f},
             {.76f, .88f, .92f, .93f, .64f},
             .06f},
    .nose = {{.59f, .56f, .46f, .34f, .20f},
             {.06f, .06f, .03f, 0, .05f},
             {.66f, .76f, .82f, .84f, .82f},
             .14f},
    .paint = "MapleAmber",
    .roofPaint = 0x5a1420,
    .lamp = {.70f, .78f},
    .pipe = {.58f, .38f},
};

/// It falls in September, sideways.
class MapleMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    const float end = TailEnd(), size = .62f + .06f * tuning;
    const Vec3 leaf{0, 1.28f + .04f * tuning, end + .24f};
    if (!far) {
      Paint(0xfff3dc, .25f, .3f);
      Sign(leaf, .42f, Scaled(MapleLeaf(), size * 1.22f, size), .025f);
    }
    Paint(0xd8171f, .5f, .3f);
    // The red leaf lies .02 behind the cream one and is smaller, so the cream shows as a rim. With
    // tuning 0 the factors are .645 by .527 against .756 by .62.
    Sign(leaf - Vec3{0, 0, .02f}, .42f, Scaled(MapleLeaf(), size * 1.04f, size * .85f), 0);
    // Three bars a side, like the veins of a leaf.
    Patch(true, Rectangle(0, .70f, .90f, .90f), black, 0, .5f, .010f);
    // The bars start at .40, .56 and .72. The last one ends at .72 + .15 = .87, still on the black
    // panel that reaches .90.
    for (int i = 0; i < 3; i++) {
      const float x = .40f + .16f * i;
      Patch(true, {{x, .73f}, {x + .09f, .73f}, {x + .15f, .87f}, {x + .06f, .87f}}, red, 1, 0, .022f);
    }
    Patch(false, {{.42f, .52f}, {.76f, .52f}, {.80f, .43f}, {.50f, .42f}}, 0xfff2d0, 1, 0, .02f);
    if (far) return;

    Pipes(.58f, .38f, .07f, end - .03f);
    Paint(0x2a1216, 0, .3f);  // what holds the leaf
    BothSides([&](float side) {
      mesh.Beam({side * .22f, .94f, end + .30f}, {side * .26f, 1.24f, end + .26f}, .022f, .05f);
    });
    if (tuning > 0) Splitter(0xd8171f);
    if (tuning > 0) Wing(.98f + .08f * tuning, end - .06f, .94f, .26f, .08f * tuning, 0xd8171f);
    if (!near) return;
    Paint(0xd8171f, .2f, .3f);  // the other side of the leaf
    // `place` is state of the mesh and moves whatever is added next. It goes back to the identity
    // right after the slab, because Vein and SidePatch give their corners in the car's own space.
    mesh.place =
        Frame(engine::right, {0, std::cos(.42f), std::sin(.42f)}, {0, -std::sin(.42f), std::cos(.42f)}, leaf);
    mesh.Slab(Scaled(MapleLeaf(), size * 1.04f, size * .85f), .045f, 0, MeshBuilder::OneFace);
    mesh.place = Mat4(1);
    Paint(0xffb21e, .5f);
    for (Vec2 tip : {Vec2{0, .46f}, Vec2{-.44f, .10f}, Vec2{.44f, .10f}}) Vein(leaf, tip * size * 1.3f);
    Paint(0xd8171f, .1f, .4f);  // leaves on the flanks
    SidePatch(-.72f, {.44f, .50f}, .10f, {.56f, .74f});
  }

 private:
  void Vein(Vec3 leaf, Vec2 tip) {
    const float up = std::cos(.42f), ahead = std::sin(.42f);
    // Tilts a flat point as the leaf is tilted, then moves it .03 out of the leaf's plane towards
    // the tail. The red face is only .02 * cos(.42) = .018 out, so the vein stays in front of it.
    auto on = [&](Vec2 p) { return leaf + Vec3{p.x, p.y * up + .03f * ahead, p.y * ahead - .03f * up}; };
    // `across` stands at right angles to the vein and grows with its length. The foot is therefore
    // .09 of the length wide: for the middle vein at tuning 0, .711 long, about .064.
    const Vec2 foot{0, -.34f}, across = Vec2(tip.y - foot.y, foot.x - tip.x) * .045f;
    mesh.Triangle(on(foot + across), on(foot - across), on(tip), leaf + Vec3{0, 0, 1});
  }
};

}  // namespace

CarModel Maple() { return MakeModel<MapleMaker>("Maple", shape); }

}  // namespace models
