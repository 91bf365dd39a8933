/*
 * Builds a long closed car with much chrome. Dress lays lamps and the grille block at every
 * distance, adds bumpers, plate, pipes and tuning parts unless far, and keeps the grille's dark
 * bars, the bonnet figure, side strips and mirrors for near. Front parts are measured from NoseEnd
 * and rear ones from TailEnd, so they follow the body when its ends move.
 */
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 5.04f,
    .width = 1.96f,
    .bonnet = {{{-2.52f, .88f}, {-1.6f, .98f}, {.7f, 1.04f}, {1.6f, 1.02f}, {2.52f, .94f}}},
    .shoulder = {{{-2.52f, .84f}, {-1.4f, .96f}, {.6f, .99f}, {1.6f, .94f}, {2.52f, .84f}}},
    .halfWidth = {{{-2.52f, .84f}, {-1.4f, .99f}, {0, 1}, {1.3f, .97f}, {2.52f, .84f}}},
    .sill = {{{-2.52f, .40f}, {-1.7f, .36f}, {-.9f, .24f}, {1.8f, .24f}, {2.52f, .30f}}},
    .cabin = {-1.66f, -1.02f, .10f, .66f},
    .roof = 1.56f,
    .roofHalfWidth = .56f,
    .glassHalfWidth = .70f,
    .pillar = .66f,
    .posts = {-.36f},
    .waist = .62f,
    .flare = .03f,
    .paintedSill = true,
    .tail = {{.87f, .83f, .68f, .50f, .34f},
             {.05f, 0, .02f, -.02f, .10f},
             {.70f, .80f, .84f, .85f, .64f},
             .07f},
    .nose = {{.93f, .89f, .70f, .46f, .28f},
             {.04f, .02f, 0, -.02f, .05f},
             {.58f, .74f, .82f, .84f, .78f},
             .05f},
    .paint = "RegentMaroon",
    .roofPaint = 0xe9dcc0,
    .lamp = {.74f, .70f},
    .pipe = {.46f, .36f},
};

/// It arrives. Others only get there.
class SaloonMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    float end = TailEnd(), front = NoseEnd();
    Patch(true, {{.68f, .84f}, {.79f, .82f}, {.82f, .56f}, {.75f, .54f}}, chrome, 0, .5f, .012f);
    Patch(true, {{.695f, .815f}, {.775f, .80f}, {.80f, .59f}, {.755f, .57f}}, red, 1, 0, .022f);
    Patch(false, Disc({.60f, .68f}, .115f), 0xfff2d0, 1, 0, .02f);
    Paint(chrome, 0, .5f);  // a grille like a temple
    // Box takes half sizes, so this one reaches from .47 to 1.01 in height, a little above the
    // bonnet's .94 at the nose, and its face stands at front + .12.
    mesh.Box({0, .74f, front + .05f}, {.34f, .27f, .07f}, MeshBuilder::NoBottom);
    if (far) return;

    Bumper(end - .06f), Bumper(front + .07f);
    Plate(.64f);
    Pipes(.46f, .35f, .05f, end - .08f);
    // The comma keeps both calls under the one condition. Split into two statements, the wing
    // would need braces or it would show on untuned cars too.
    if (tuning > 0) Skirts(chrome), Wing(.99f, end + .05f, .66f, .20f, 0, chrome);
    if (tuning > 1) Scoop(1.55f, .30f, .09f, .8f);
    if (!near) return;
    Paint(0x15161b);
    // The bars stand at front + .125, just .005 before the grille's face, so that the two surfaces
    // don't coincide. The outermost edge is at .275, inside the grille's .34.
    for (float x : {-.24f, -.12f, 0.f, .12f, .24f})
      mesh.Quad({x - .035f, .53f, front + .125f}, {x + .035f, .53f, front + .125f},
                {x + .035f, .96f, front + .125f}, {x - .035f, .96f, front + .125f}, {0, .7f, 0});
    Paint(0xffd36a, .2f, .6f);  // wings on the bonnet
    // The wings start at 1.01, the top edge of the grille, and rise to 1.10 while sweeping back by
    // .10.
    for (float side : {-1.f, 1.f})
      mesh.Triangle({0, 1.01f, front + .04f}, {side * .10f, 1.10f, front - .06f}, {0, 1.04f, front - .05f},
                    {0, .8f, front - 1});
    Paint(chrome, 0, .5f);
    SidePatch(-.95f, {.775f, .80f}, .95f, {.80f, .825f});
    Mirrors(.44f);
  }

 private:
  static constexpr uint32_t chrome = 0xdde2ec;

  // Leaves chrome as the current paint, so whatever is drawn next in another colour must set its
  // own. The front one tops out at .475 and thus covers the lower edge of the grille at .47.
  void Bumper(float z) {
    Paint(chrome, 0, .5f);
    mesh.Box({0, .42f, z}, {.88f, .055f, .06f}, MeshBuilder::NoBottom);
  }
};

}  // namespace

CarModel Saloon() { return MakeModel<SaloonMaker>("Saloon", shape); }

}  // namespace models
