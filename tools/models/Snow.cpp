// Snow pass at dusk: warm light on the peaks, blue shade on the road.
#include "tools/models/Scenery.h"
#include "tools/models/TrackModels.h"

namespace models {

namespace {

constexpr uint32_t iron = 0x2a2c52, warm = 0xffc070;

void MarkerPost(MeshBuilder& mesh, bool far) {
  if (!far) {
    mesh.Paint(0xff5a2a);
    mesh.Box({0, 1.2f, 0}, {.07f, 1.4f, .07f}, 1);
    mesh.Paint(0x20264a);
    mesh.Box({0, 1.75f, 0}, {.075f, .28f, .075f}, 3);
  }
  mesh.Paint(0xffc95a, 1);
  mesh.Quad({-.075f, 2.1f, -.09f}, {.075f, 2.1f, -.09f}, {.075f, 2.45f, -.09f}, {-.075f, 2.45f, -.09f},
            {0, 2, 1});
}

void Lantern(MeshBuilder& mesh, bool far) {
  mesh.Paint(iron);
  if (!far) mesh.Lathe({0, 0, 0}, 4, {{.11f, 0}, {.07f, 5.2f}});
  mesh.Paint(warm, 1);
  mesh.Box({0, 5.4f, 0}, {.24f, .26f, .24f});
  mesh.Paint(0xffffff);
  mesh.Lathe({0, 5.7f, 0}, 4, {{.40f, 0}, {0, .3f}}, .78f);
}

}  // namespace

TrackModels Snow() {
  TrackModels t;
  t.name = "Snow";
  t.track = Track(
      1240,
      [](float s) {
        return SmoothStep(140, 180, s) * (1 - SmoothStep(300, 340, s)) / -230 +
               SmoothStep(360, 410, s) * (1 - SmoothStep(560, 600, s)) / 280 +
               SmoothStep(680, 730, s) * (1 - SmoothStep(860, 910, s)) / -150;
      },
      [](float s) {
        return .015f + .045f * SmoothStep(130, 220, s) * (1 - SmoothStep(400, 620, s)) -
               .06f * SmoothStep(560, 720, s) * (1 - SmoothStep(760, 900, s));
      },
      60);
  t.sky = PaintSky([](float azimuth, float elevation) {
    Vec3 c = Mix(Rgb(0xffb48a), Rgb(0xe98ab0), SmoothStep(0, .16f, elevation));
    c = Mix(c, Rgb(0x8a74cc), SmoothStep(.12f, .36f, elevation));
    c = Mix(c, Rgb(0x3a4aa6), SmoothStep(.30f, .95f, elevation));
    Vec3 direction = Normalize({std::sin(azimuth), elevation, std::cos(azimuth)});
    float glow = std::max(0.f, dot(direction, Normalize({-.72f, .16f, .62f})));
    c = Mix(c, Rgb(0xffe0a0), std::pow(glow, 14.f) * .75f);
    float x = azimuth * 3.2f + elevation * 2.75f, y = elevation * 11, bank = Clouds(x, y, 5);
    float cloud = SmoothStep(.50f, .72f, bank) * SmoothStep(.06f, .16f, elevation) *
                  (1 - SmoothStep(.45f, .8f, elevation));
    float lit = Clamp((bank - Clouds(x, y - .35f, 5)) * 3 + .55f, 0, 1);
    c = Mix(c, Mix(Rgb(0x8a6fb8), Rgb(0xffa08a), lit), cloud * .8f);
    float star = Hash(int(azimuth * 520), int(elevation * 420));
    if (star > .998f) c = c + Vec3{.6f, .6f, .7f} * ((star - .998f) * 450 * SmoothStep(.45f, .8f, elevation));
    return c;
  });

  Vec3 sunset = Normalize({-.78f, .42f, -.12f});
  auto peaks = [=](float haze, float forest) {
    return [=](Vec3 normal, float rise) {
      Vec3 lit = Mix(Rgb(0xff8f7a), Rgb(0xffd0a8), rise), shaded = Mix(Rgb(0x5a56a8), Rgb(0x7f86d6), rise);
      Vec3 c = Mix(shaded, lit, SmoothStep(-.05f, .55f, dot(normal, sunset)));
      if (rise < forest && normal.y < .5f) c = Mix(c, Rgb(0x4a3f80), .45f);
      return Mix(c, Rgb(0xc08cbe), haze * (1 - .35f * rise));
    };
  };
  t.backdrop = MakeBackdrop(9, {{1300, 128, .12f, -60,
                                 [](float a) {
                                   float wide = 330 * std::pow(Clouds(std::abs(a) * 4.6f + 2.3f, 1, 2), 1.3f);
                                   return 150 + wide + 250 * Bump(a, .03f, .13f);
                                 },
                                 peaks(.26f, .40f)},
                                {760, 112, .12f, -60,
                                 [](float a) {
                                   return 55 + 130 * Clouds(std::abs(a) * 7 + 9, 3, 2) *
                                                   (1 - .6f * Bump(a, .02f, .18f));
                                 },
                                 peaks(.14f, .55f)}});

  const Track& track = t.track;
  auto height = [](int side, float out, float along) {
    float rough = Clouds(along * .05f, out * .08f + side * 9, 3) - .5f;
    if (out < 3.5f) return out < .4f ? .05f : .75f + rough * .5f;  // low, or it hides the road in bends
    if (side > 0) return .8f + (out - 3) * .42f + rough * 7 * SmoothStep(3, 14, out);
    return .8f - (out - 3) * .20f + rough * 6 * SmoothStep(3, 16, out) - std::max(0.f, out - 40) * .25f;
  };
  auto shape = [&](int side, float out, float along) { return Vec2{out, height(side, out, along)}; };
  auto color = [](int, float out, float along, Vec3 normal, float) {
    float grain = Hash(int(along * 3), int(out * 5));
    if (normal.y < .62f && out > 5) return Mix(Rgb(0x6a5f8f), Rgb(0x8a7aa6), grain);
    return Mix(Rgb(0xe6ecff), Rgb(0xffffff), grain);
  };
  t.pieces = BuildPieces(track, 5, [&](PieceBuilder& piece) {
    float from = piece.from;
    int index = int(from / pieceLength);
    Random& r = piece.random;
    for (int side : {-1, 1}) {
      GroundStrip(piece.ground, track, from, 10, side, {0, .8f, 2.4f, 5, 9, 15, 23, 36, 58, 95}, shape,
                  color);
      for (int i = 0; i < 4; i++)  // the beat of the pass
        piece.Put(track.PlaceBeside(side, from + i * 10, .75f, .3f),
                  [](MeshBuilder& mesh, Random&, bool far) { MarkerPost(mesh, far); });
      for (int i = 0; i < 8; i++) {
        float out = 7 + r.Next() * r.Next() * 52, along = from + r.Between(0, pieceLength),
              size = r.Between(6, 12);
        piece.Put(track.PlaceBeside(side, along, out, height(side, out, along) - .3f, r.Between(0, 6)),
                  [&](MeshBuilder& mesh, Random& random, bool far) {
                    Spruce(mesh, random, size, far ? 2 : out > 14, true);
                  });
      }
      for (int i = 0; i < 2; i++) {
        float out = r.Between(5, 20), along = from + r.Between(0, pieceLength);
        piece.PutNear(track.PlaceBeside(side, along, out, height(side, out, along), r.Between(0, 6)),
                      [](MeshBuilder& mesh, Random& random, bool) {
                        Boulder(mesh, random, random.Between(1, 2.2f), 0x5f5688, 0xf2f4ff);
                      });
      }
    }
    if (index % 3 == 1 || index == 4) {
      int side = index % 2 ? 1 : -1;
      piece.Put(track.PlaceBeside(side, from + 22, 13, height(side, 13, from + 22) + .2f, side * -.25f),
                [](MeshBuilder& mesh, Random& random, bool far) {
                  House(mesh, random, {8.5f, 5.4f, 8}, HouseStyle::Chalet, far);
                });
    }
    piece.Put(track.PlaceBeside(index % 2 ? 1 : -1, from + 12, 1.6f, .8f),
              [](MeshBuilder& mesh, Random&, bool far) { Lantern(mesh, far); });
    BendSigns(piece, {0x20264a, 0xffc83a, .86f});
    if (from == 160) Gantry(piece, from + 10, {iron, 0x20264a, 0xffb040, 1});
  });
  return t;
}

}  // namespace models
