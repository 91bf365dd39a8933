/*
 * Builds a car whose cabin is a grinning pumpkin. The shape table sets no cabin, so Pumpkin builds
 * one as columns and bands round `middle`. Skin turns two angles into a place on that surface, and
 * both the shell and the carved face go through it, so the face follows when `middle` or `size`
 * changes. Dress adds lamps, bat wings and a witch's hat as distance and tuning allow.
 */
#include "tools/models/Outlines.h"
#include "tools/models/cars/CarMaker.h"

namespace models {

namespace {

const CarShape shape = {
    .length = 4.10f,
    .width = 1.90f,
    .bonnet = {{{-2.05f, .78f}, {-1.3f, .86f}, {.2f, .86f}, {1.2f, .82f}, {1.7f, .72f}, {2.05f, .58f}}},
    .shoulder = {{{-2.05f, .74f}, {-1.3f, .90f}, {-.3f, .78f}, {.4f, .78f}, {1.3f, .88f}, {2.05f, .56f}}},
    .halfWidth = {{{-2.05f, .84f}, {-1.3f, 1}, {-.2f, .88f}, {1.3f, .99f}, {1.7f, .92f}, {2.05f, .72f}}},
    .sill = {{{-2.05f, .40f}, {-1.5f, .30f}, {-.8f, .20f}, {1.6f, .20f}, {2.05f, .26f}}},
    .waist = .52f,
    .flare = .07f,
    .rearWheels = 1.12f,
    .paintedSill = true,
    .tail = {{.76f, .72f, .60f, .46f, .32f}, {.02f, 0, 0, .02f, .10f}, {.70f, .80f, .84f, .82f, .60f}, .08f},
    .nose = {{.57f, .53f, .44f, .34f, .24f},
             {.08f, .05f, .02f, .02f, .06f},
             {.54f, .64f, .70f, .70f, .64f},
             .16f},
    .paint = "LanternViolet",
    .lamp = {.66f, .60f},
    .pipe = {.40f, .34f},
};

/// Grins at whoever is behind.
class LanternMaker : public CarMaker {
 public:
  using CarMaker::CarMaker;

  void Dress() {
    const float end = TailEnd();
    Pumpkin();
    Patch(true, Rectangle(.52f, .56f, .80f, .66f), red, 1, 0, .02f);
    Patch(false, {{.34f, .54f}, {.70f, .52f}, {.54f, .39f}}, 0xffd23f, 1, 0, .02f);
    if (far) return;

    Plate(.50f);
    Pipes(.40f, .33f, .065f, end - .04f);
    if (tuning > 0) {  // the wings of a bat
      Splitter(0xff8a1f);
      static const std::vector<Vec2> wing = {{-.34f, -.26f}, {-.06f, -.14f}, {.16f, -.24f}, {.30f, -.02f},
                                             {.56f, -.04f},  {.50f, .42f},   {.16f, .26f},  {-.30f, .06f}};
      Paint(0x1e1440, .05f, .3f);
      BothSides([&](float side) {
        Sign({side * .96f, 1.12f, end + .55f}, .1f, Scaled(wing, .9f + .1f * tuning), .025f, side);
      });
    }
    if (tuning > 1) {  // and the hat of a witch
      // The brim sits at 1.09 + .74 * .90 = 1.756, just inside the top of the pumpkin. The band
      // and the cone start .01 below the end of the piece before, .04 after .05 and .13 after .14,
      // so no gap opens between them.
      const Vec3 brim = middle + Vec3{0, size.y * .90f, .04f};
      Paint(0x2a1a5e, .05f, .3f);
      mesh.Lathe(brim, 7, {{.52f, 0}, {.27f, .05f}});
      Paint(0x8a4df0, .2f);
      mesh.Lathe(brim, 7, {{.27f, .04f}, {.24f, .14f}});
      Paint(0x2a1a5e, .05f, .3f);
      mesh.Lathe(brim, 7, {{.24f, .13f}, {0, .62f}});
    }
    if (!near) return;
    Paint(0xff8a1f, .1f, .4f);
    if (tuning > 0) Stripes(.82f, 1.82f);
    // The teeth are .20 wide and .20 apart, so they touch along their upper edge.
    for (float x : {.10f, .30f, .50f})  // its grin, ahead too
      Patch(false, {{x - .10f, .36f}, {x + .10f, .36f}, {x, .24f}}, 0xffd23f, .9f);
  }

 private:
  static constexpr Vec3 middle{0, 1.09f, -.40f};
  static constexpr Vec3 size{.84f, .74f, 1.0f};

  /// Where its skin is; `around` from the left to the right of its back.
  Vec3 Skin(float around, float up, float lift = 0) const {
    // sin(around * 5) makes ten dents of up to 7 percent round the shell. With 20 columns the
    // corners fall by turns on a crest and in a dent; with 10 they all fall on crests and the ribs
    // vanish.
    const float level = std::cos(up), rib = 1 - .07f * std::abs(std::sin(around * 5));
    const float out = 1 + lift;
    return middle + Vec3{std::sin(around) * level * rib * out, std::sin(up) * out,
                         -std::cos(around) * level * rib * out} *
                        size;
  }

  void Pumpkin() {
    const int columns = near ? 20 : 10;
    const std::vector<float> levels = near  ? std::vector<float>{-.62f, -.12f, .42f, .95f, 1.36f}
                                      : far ? std::vector<float>{-.55f, .50f, 1.30f}
                                            : std::vector<float>{-.60f, .10f, .75f, 1.33f};
    for (int i = 0; i < columns; i++)
      for (size_t j = 0; j + 1 < levels.size(); j++) {
        const float a = 2 * pi * i / columns, b = 2 * pi * (i + 1) / columns;
        // Around 0 is straight behind and pi straight ahead, so the windscreen takes the columns
        // whose middle has a cosine below -.6: six of 20, or two of 10. The index picks the band
        // .42 to .95 when near and .10 to .75 otherwise, and must follow any change to `levels`.
        const bool glass = !far && j == 1 + size_t(near) && std::cos((a + b) / 2) < -.6f;
        if (glass)
          Paint(0x14243a, 0, .45f);
        else
          PaintUpwards(0xd95a08, 0xff9a26, .8f, 1.7f), mesh.SetGloss(.4f);
        mesh.Quad(Skin(a, levels[j]), Skin(b, levels[j]), Skin(b, levels[j + 1]), Skin(a, levels[j + 1]),
                  middle);
      }
    Paint(0x2e9e3a, .05f);
    const Vec3 top = middle + Vec3{0, size.y * .96f, 0};
    mesh.Beam(top - Vec3{0, .06f, 0}, top + Vec3{.08f, .20f + .05f * tuning, .10f}, .06f, .07f);
    // The face, carved into its back.
    BothSides([&](float side) { Carve({{side * .14f, .18f}, {side * .58f, .28f}, {side * .40f, .62f}}); });
    if (!far) Carve({{-.09f, -.02f}, {.09f, -.02f}, {0, .14f}});
    if (far) return Carve({{-.62f, -.10f}, {.62f, -.10f}, {.34f, -.42f}, {-.34f, -.42f}});
    const float mouth[6] = {-.66f, -.40f, -.14f, .14f, .40f, .66f};
    // Pieces 1 and 3 start .10 lower, which leaves two teeth. The lower edge rises with the square
    // of the distance from the middle, from about -.49 at .14 to -.23 at .66, and so bends into a
    // grin.
    for (int i = 0; i < 5; i++) {  // teeth hang in it
      const float a = mouth[i], b = mouth[i + 1], deepA = -.50f + .62f * a * a, deepB = -.50f + .62f * b * b;
      const float gap = i % 2 ? .10f : 0;
      Carve({{a, -.08f - gap + .10f * a * a}, {b, -.08f - gap + .10f * b * b}, {b, deepB}, {a, deepA}});
    }
  }

  /// {around, up} of its corners.
  void Carve(const std::vector<Vec2>& corners) {
    Paint(0xffe04a, .62f);
    std::vector<Vec3> places;
    for (Vec2 p : corners) places.push_back(Skin(p.x, p.y, .05f));
    // A fan from the first corner, so the corners must run round a convex outline. Fewer than
    // three draw nothing.
    for (size_t i = 1; i + 1 < places.size(); i++) mesh.Triangle(places[0], places[i], places[i + 1], middle);
  }
};

}  // namespace

CarModel Lantern() { return MakeModel<LanternMaker>("Lantern", shape); }

}  // namespace models
