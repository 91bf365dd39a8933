// Desert canyon in hard afternoon light: striped walls, one side burning, the other violet.
#include "tools/models/Scenery.h"
#include "tools/models/TrackModels.h"

namespace models {

namespace {

constexpr uint32_t bands[7] = {0xc4552f, 0xe98a4e, 0xf6c98c, 0xd4623a, 0xb2462f, 0xf0a362, 0xffdca6};

// Rock is a pile of level stripes: one color for each step of a wall, all along the canyon.
Vec3 Stripe(float out) {
  const float steps[8] = {10.5f, 12.5f, 14.5f, 16, 19, 23, 33, 1000};
  const uint32_t colors[8] = {0xb8472c, 0xf2ab68, 0xe0693a, 0xffd79c, 0xeb9450, 0xcc5430, 0xf5b878, 0xe39a60};
  int i = 0;
  while (out > steps[i]) i++;
  return Rgb(colors[i]);
}

void Saguaro(MeshBuilder& mesh, Random& random, float height, bool far) {
  float thick = height * .085f;
  int sides = far ? 4 : 6;
  mesh.PaintUpwards(0x1f6a56, 0x7fc46a, 0, height);
  mesh.Lathe({}, sides,
             {{thick * .8f, 0}, {thick, height * .5f}, {thick * .75f, height * .94f}, {0, height}});
  for (float side : {-1.f, 1.f}) {
    if (random.Chance(.2f)) continue;
    float low = height * random.Between(.32f, .52f), reach = height * .2f,
          top = low + height * random.Between(.22f, .38f);
    mesh.Beam({0, low, 0}, {side * reach, low + thick * .4f, 0}, thick * .55f, thick * .55f);
    mesh.Lathe({side * reach, low, 0}, far ? 3 : 5,
               {{thick * .62f, -thick * .4f}, {thick * .62f, top - low}, {0, top - low + thick}});
  }
}

void Agave(MeshBuilder& mesh, Random& random) {
  float size = random.Between(.6f, 1.1f);
  for (int i = 0; i < 7; i++) {
    float a = 2 * pi * i / 7 + random.Next() * .4f;
    Vec3 out{std::cos(a) * size, size * random.Between(.5f, .9f), std::sin(a) * size},
        side{-out.z * .16f, 0, out.x * .16f};
    mesh.Paint(i % 2 ? 0x5fb08a : 0x3f8f7a);
    mesh.Triangle(side, -side, out, {0, -5, 0});
  }
}

void PowerPole(MeshBuilder& mesh, bool far) {
  mesh.Paint(0x6a4434);
  mesh.Lathe({}, far ? 3 : 5, {{.16f, -.5f}, {.11f, 8.6f}});
  mesh.Beam({-1.3f, 7.7f, 0}, {1.3f, 7.7f, 0}, .09f, .09f);
  if (far) return;
  mesh.Beam({-.9f, 6.9f, 0}, {.9f, 6.9f, 0}, .08f, .08f);
  mesh.Paint(0x9fe8e0);
  for (float x : {-1.15f, -.5f, .5f, 1.15f}) mesh.Box({x, 7.95f, 0}, {.07f, .14f, .07f}, 1);
}

// A bridge of rock over the road: an uneven ring swept along a half circle.
void RockArch(MeshBuilder& mesh, Random& random, float halfWidth, float height) {
  constexpr int steps = 12, sides = 6;
  mesh.PaintUpwards(0xc2502f, 0xffbe7c, -1, height + 3);
  std::vector<Vec3> rings[steps + 1];
  Vec3 centres[steps + 1];
  for (int i = 0; i <= steps; i++) {
    float a = pi * i / steps, fat = 3.2f + 3.4f * std::pow(std::abs(std::cos(a)), 2.f);
    Vec3 out{std::cos(a), std::sin(a), 0};
    centres[i] = {out.x * halfWidth, out.y * height - 3, random.Between(-1, 1)};
    for (int k = 0; k < sides; k++) {
      float b = 2 * pi * k / sides, r = fat * random.Between(.78f, 1.2f);
      rings[i].push_back(centres[i] + out * (std::cos(b) * r) + Vec3{0, 0, std::sin(b) * r * 1.15f});
    }
  }
  for (int i = 0; i < steps; i++)
    for (int k = 0; k < sides; k++) {
      int next = (k + 1) % sides;
      mesh.Quad(rings[i][k], rings[i][next], rings[i + 1][next], rings[i + 1][k],
                (centres[i] + centres[i + 1]) * .5f);
    }
}

// A lone table of rock: skirts of rubble below, cliffs above.
void Butte(MeshBuilder& mesh, Random& random, float radius, float height) {
  const float out[7] = {1.75f, 1.25f, 1.0f, .96f, .90f, .86f, .80f},
              up[7] = {-.2f, .24f, .42f, .58f, .74f, .90f, 1};
  constexpr int sides = 9;
  Vec3 rings[7][sides];
  for (int k = 0; k < sides; k++) {
    float rough = random.Between(.8f, 1.2f);
    for (int i = 0; i < 7; i++) {
      float a = 2 * pi * k / sides + i * .02f, r = radius * out[i] * rough * random.Between(.96f, 1.04f);
      rings[i][k] = {std::cos(a) * r, height * up[i], std::sin(a) * r};
    }
  }
  for (int i = 0; i < 6; i++)
    for (int k = 0; k < sides; k++) {
      int next = (k + 1) % sides;
      mesh.Paint(i < 1 ? Rgb(0xd9824e) : Rgb(bands[(i * 3 + 1) % 7]));
      mesh.Quad(rings[i][k], rings[i][next], rings[i + 1][next], rings[i + 1][k], {0, height * up[i], 0});
    }
  mesh.Paint(0xf6b878);
  for (int k = 0; k < sides; k++) mesh.Triangle(rings[6][k], rings[6][(k + 1) % sides], {0, height, 0}, {});
}

void Balloon(MeshBuilder& mesh, Vec3 place, float size, uint32_t first, uint32_t second) {
  mesh.place = At(place);
  const Vec2 outline[6] = {{.16f, -1.05f}, {.55f, -.55f}, {.95f, .05f}, {.92f, .45f}, {.55f, .85f}, {0, 1}};
  constexpr int sides = 10;
  for (int i = 0; i < 5; i++)
    for (int k = 0; k < sides; k++) {
      auto corner = [&](int row, int column) {
        float a = 2 * pi * column / sides;
        return Vec3{std::cos(a) * outline[row].x * size, outline[row].y * size,
                    std::sin(a) * outline[row].x * size};
      };
      mesh.Paint(i == 2 ? 0xfff4dc : k % 2 ? first : second, .25f);
      mesh.Quad(corner(i, k), corner(i, k + 1), corner(i + 1, k + 1), corner(i + 1, k), {});
    }
  mesh.Paint(0x7a4a34);
  mesh.Box({0, -1.42f * size, 0}, {.13f * size, .10f * size, .13f * size});
  mesh.place = Mat4(1);
}

}  // namespace

TrackModels Canyon() {
  TrackModels t;
  t.name = "Canyon";

  t.track = Track(
      1240,
      [](float s) {
        return SmoothStep(120, 165, s) * (1 - SmoothStep(270, 320, s)) / -240 +
               SmoothStep(350, 400, s) * (1 - SmoothStep(560, 600, s)) / 205 +
               SmoothStep(680, 730, s) * (1 - SmoothStep(880, 930, s)) / -190;
      },
      [](float s) { return .03f * std::sin((s - 100) * .014f) * SmoothStep(100, 160, s); }, 80);

  t.sky = PaintSky([](float azimuth, float elevation) {
    Vec3 c = Mix(Rgb(0xffe4bd), Rgb(0x9bd3e6), SmoothStep(0, .22f, elevation));
    c = Mix(c, Rgb(0x35a0dc), SmoothStep(.12f, .50f, elevation));
    c = Mix(c, Rgb(0x1266b8), SmoothStep(.45f, 1.05f, elevation));
    // High thin streaks, combed by the wind.
    float comb = Clouds(azimuth * 2.2f + elevation * 1.8f + 3, elevation * 13 - azimuth * 2.5f, 5);
    float streak = SmoothStep(.54f, .78f, comb) * SmoothStep(.14f, .30f, elevation) *
                   (1 - SmoothStep(.7f, 1, elevation));
    return Mix(c, Rgb(0xfff3e0), streak * .75f);
  });

  MeshBuilder landmarks;
  Random random(21);
  Vec3 sun = Normalize({-.60f, .60f, -.10f});
  auto tables = [](float seed, float low, float high) {
    return [=](float a) {  // steps, not peaks
      float n = Noise(std::abs(a + .35f) * 5.2f + seed, seed);
      return low + (high - low) * (SmoothStep(.42f, .50f, n) * .62f + SmoothStep(.62f, .68f, n) * .38f);
    };
  };
  auto rock = [=](float haze) {
    return [=](Vec3 normal, float rise) {
      float lit = SmoothStep(-.1f, .7f, dot(normal, sun));
      Vec3 c = Rgb(bands[int(rise * 6 + 7) % 7]);
      c = Mix(Mix(c, Rgb(0x7a4a9a), .62f), c, lit);
      return Mix(c, Rgb(0xf6cfae), haze);
    };
  };
  t.backdrop = MakeBackdrop(21, {{1500, 150, .01f, -60, tables(4, 40, 230), rock(.50f)},
                                 {900, 130, .01f, -60, tables(11, 10, 120), rock(.30f)}});

  const Track& track = t.track;
  auto landmark = [&](float along, float across, float height) {
    return track.PlaceAcross(along, across, height);
  };
  landmarks.place = landmark(330, -95, -16);
  Butte(landmarks, random, 24, 78);
  landmarks.place = landmark(440, -190, -20);
  Butte(landmarks, random, 30, 96);
  landmarks.place = landmark(700, 130, -10);
  Butte(landmarks, random, 28, 90);
  Vec3 ahead = track.At(100).centre;
  Balloon(landmarks, ahead + Vec3{-42, 62, 170}, 11, 0xff4f7a, 0xffc21f);
  Balloon(landmarks, ahead + Vec3{26, 96, 260}, 12, 0x14b8b4, 0xfff0d0);
  Balloon(landmarks, ahead + Vec3{-96, 84, 330}, 12, 0x7a4ff0, 0xff8a3a);
  t.landmarks = landmarks.Build();

  // The right wall climbs in steps and swings in and out; on the left the ground falls into the gorge.
  auto shape = [](int side, float out, float along) {
    float rough = Clouds(along * .05f, out * .06f + side * 9, 3) - .5f;
    if (out < 3) return Vec2{out, .05f};
    if (side < 0) {
      float ledge = SmoothStep(4, 9, out) * 2.4f * SmoothStep(.45f, .6f, Noise(along * .03f, 2));
      return Vec2{out, ledge + rough * 2.5f * SmoothStep(3, 8, out) - SmoothStep(13, 26, out) * 26 -
                           std::max(0.f, out - 30) * .1f};
    }
    float swing = 9 * (Noise(along * .028f, 5) - .35f) + 2.4f * (Noise(along * .13f, 8) - .5f);
    float x = out + std::max(-3.f, swing) * SmoothStep(6, 11, out);
    const Vec2 steps[11] = {{3, .1f},    {7, .8f}, {10, 1.8f},  {11, 8},  {14, 9.2f}, {15, 17},
                            {16.5f, 25}, {22, 27}, {23.5f, 41}, {40, 44}, {95, 50}};
    int i = 0;
    while (i < 9 && steps[i + 1].x < out) i++;
    float height =
        Mix(steps[i].y, steps[i + 1].y, Clamp((out - steps[i].x) / (steps[i + 1].x - steps[i].x), 0, 1));
    return Vec2{x, height * (.8f + .5f * Noise(along * .022f, 12)) + rough * SmoothStep(4, 12, out) * 1.6f};
  };
  auto color = [](int side, float out, float along, Vec3 normal, float height) {
    float grain = Hash(int(along * 3), int(out * 5) + side);
    if (out < 3) return Mix(Rgb(0xe8a870), Rgb(0xf2bb84), grain);
    if (normal.y > .72f) return Mix(Rgb(0xe59a62), Rgb(0xf3b67c), grain);
    return Stripe(side > 0 ? out : 10 + height * .8f) * Mix(.94f, 1.04f, grain);
  };
  auto heightAt = [&](int side, float out, float along) { return shape(side, out, along).y; };

  t.pieces = BuildPieces(track, 17, [&](PieceBuilder& piece) {
    float from = piece.from;
    Random& r = piece.random;
    GroundStrip(piece.ground, track, from, 10, -1, {0, 3, 5, 9, 13, 19, 27, 62}, shape, color);
    GroundStrip(piece.ground, track, from, 10, 1, {0, 3, 7, 10, 11, 14, 15, 16.5f, 22, 23.5f, 40, 95}, shape,
                color);

    for (float along : {4.f, 24.f})  // the beat: poles on the gorge side
      piece.Put(track.PlaceBeside(-1, from + along, 2.6f, 0, .1f),
                [](MeshBuilder& mesh, Random&, bool far) { PowerPole(mesh, far); });
    for (int side : {-1, 1})
      for (int i = 0; i < 4; i++)  // white stones with a red band
        piece.Put(track.PlaceBeside(side, from + i * 10 + 5, .8f), [](MeshBuilder& mesh, Random&, bool far) {
          mesh.Paint(0xfff4e2);
          mesh.Box({0, .42f, 0}, {.13f, .46f, .13f}, 1, .8f);
          mesh.Paint(0xff4a36);
          if (!far) mesh.Box({0, .62f, 0}, {.135f, .10f, .135f}, 3, .96f);
        });
    for (int i = 0; i < 5; i++) {
      int side = i % 2 ? 1 : -1;
      float along = from + r.Between(0, pieceLength),
            out = side < 0 ? r.Between(4, 11) : r.Between(3.2f, 6.5f);
      float size = r.Between(3.2f, 6.4f);
      piece.Put(track.PlaceBeside(side, along, out, heightAt(side, out, along) - .2f, r.Between(0, 6)),
                [&](MeshBuilder& mesh, Random& random, bool far) { Saguaro(mesh, random, size, far); });
    }
    for (int i = 0; i < 8; i++) {
      int side = i % 2 ? 1 : -1;
      float along = from + r.Between(0, pieceLength), out = r.Between(2.4f, 8);
      Mat4 place = track.PlaceBeside(side, along, out, heightAt(side, out, along) - .05f, r.Between(0, 6));
      if (i < 5)
        piece.PutNear(place, [](MeshBuilder& mesh, Random& random, bool) { Agave(mesh, random); });
      else
        piece.PutNear(place, [](MeshBuilder& mesh, Random& random, bool) {
          Boulder(mesh, random, random.Between(.6f, 1.7f), 0x9a4a4a, 0xf6b27a);
        });
    }
    if (from == 160 || from == 640)
      piece.Put(track.PlaceAcross(from + 30, 1),
                [](MeshBuilder& mesh, Random& random, bool) { RockArch(mesh, random, 15, 17); });
    if (from == 480) Gantry(piece, from + 34, {0x6a4434, 0x7a4a38, 0xffe9b0, 0});
    BendSigns(piece, {0xfff4e2, 0xff4a36});
  });
  return t;
}

}  // namespace models
