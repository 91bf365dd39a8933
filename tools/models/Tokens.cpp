/*
 * Builds twelve flat models, one for each month, out of stacked coloured outlines, and saves them
 * under a triangle limit. The order of the calls in each month's chain is the order of its layers,
 * from the lowest to the topmost. Saving goes month by month: the layers become one mesh, its
 * triangles are counted, and then it is stored under the month's name.
 */
#include "tools/models/Tokens.h"

#include "engine/core/Error.h"
#include "engine/render/Mesh.h"
#include "tools/models/Outlines.h"

namespace models {

namespace {

// For a whole token, with its edges and both faces. Exactly 150 still pass.
constexpr int mostTriangles = 150;

// Gathers all layers of one token in a single mesh. Add and Edged return the sticker itself, so
// that calls can be chained on a temporary; the end of the chain is copied into its Token before
// the temporary goes.
class Sticker {
 public:
  /// Each next piece lies on those before it. What reaches beyond them needs an edge.
  Sticker& Add(uint32_t color, const std::vector<Vec2>& outline, Vec2 at = Vec2(0), bool edge = false) {
    // The outline stays around its own origin and only the place moves, because the edge below is
    // widened from that origin.
    mesh_.place = At({at.x, at.y, 0});
    if (edge) {
      std::vector<Vec2> wider = outline;
      // Moves each point .09 away from the origin: (0, .48) has the length .48, gets the factor
      // 1.1875 and ends at (0, .57). A point on the origin would divide by zero, so an edged
      // outline must not have one.
      for (Vec2& point : wider) point *= 1 + .09f / glm::length(point);
      mesh_.Paint(0xffffff, .32f, .2f);
      mesh_.Slab(wider, -.09f, .09f);
    }
    mesh_.Paint(color, .34f, .2f);
    // The first piece lies .10 from the middle, the second .112, the third .124. So overlapping
    // pieces don't share a plane, and even the first stays in front of the white edge, which ends
    // at .09.
    const float height = .10f + .012f * float(pieces_++);
    // The same outline goes to the front and to the back, at mirrored depths.
    for (float side : {-1.f, 1.f}) mesh_.Slab(outline, side * height, 0, MeshBuilder::OneFace);
    return *this;
  }
  Sticker& Edged(uint32_t color, const std::vector<Vec2>& outline, Vec2 at = Vec2(0)) {
    return Add(color, outline, at, true);
  }

  engine::Ref<engine::Mesh> Build() const { return mesh_.Build(); }

 private:
  MeshBuilder mesh_;
  // Counts coloured pieces only; an edge takes no step of its own.
  int pieces_ = 0;
};

// Corners run anticlockwise from the lower left. The sizes are halves: Box(.05, .40) is .1 wide
// and .8 high.
std::vector<Vec2> Box(float halfWidth, float halfHeight) {
  return {
      {-halfWidth, -halfHeight}, {halfWidth, -halfHeight}, {halfWidth, halfHeight}, {-halfWidth, halfHeight}};
}

// The month becomes part of the saved name. It points to a literal, so copies of a token can share
// it.
struct Token {
  const char* month;
  Sticker sticker;
};

std::vector<Token> Tokens() {
  constexpr uint32_t red = 0xff2f3c, green = 0x2fb344, gold = 0xffc414, ink = 0x1e1440, white = 0xffffff;
  const std::vector<Vec2> drop = {{0, -.07f}, {.045f, 0}, {0, .09f}, {-.045f, 0}},
                          tooth = {{-.12f, -.08f}, {.12f, -.08f}, {0, .12f}};
  // A negative height in Scaled turns a shape upside down, as in August. A later piece that sticks
  // out past the first, like the last one of July, asks for an edge of its own.
  return {
      {"January", Sticker()
                      .Edged(0x1496dc, Scaled(Star(6, .62f), .80f))
                      .Add(white, Scaled(Star(6, .16f), .70f))
                      .Add(0x7fe0ff, Scaled(Round(6), .16f))},
      {"February",
       Sticker().Edged(red, Scaled(Heart(), .76f)).Add(0xff9db0, Scaled(Round(4), .12f), {-.36f, .28f})},
      {"March",
       Sticker().Edged(green, Scaled(CloverLeaves(), .82f)).Add(0x9ff08a, Scaled(Star(4, .14f), .42f))},
      {"April", Sticker()
                    .Add(ink, Box(.05f, .40f), {0, -.30f}, true)
                    .Edged(0xff8a1f, Scaled(HalfDisc(), .78f, .78f), {0, .02f})
                    .Add(gold, Scaled(HalfDisc(), .32f, .76f), {0, .02f})},
      {"May",
       Sticker()
           .Edged(green, {{0, -.42f}, {.52f, .12f}, {.34f, -.30f}, {0, -.50f}, {-.34f, -.30f}, {-.52f, .12f}},
                  {0, -.28f})
           .Edged(red,
                  {{0, -.36f},
                   {.34f, -.18f},
                   {.42f, .40f},
                   {.18f, .20f},
                   {0, .48f},
                   {-.18f, .20f},
                   {-.42f, .40f},
                   {-.34f, -.18f}},
                  {0, .28f})},
      {"June", Sticker().Edged(0xff8a1f, Scaled(Star(9, .68f), .82f)).Add(0xffe25a, Scaled(Round(9), .48f))},
      {"July", Sticker()
                   .Edged(0xe8a24a, {{0, -.46f}, {.34f, .28f}, {-.34f, .28f}}, {0, -.36f})
                   .Edged(0xff7fae, Scaled(Round(8), .34f), {-.24f, .16f})
                   .Edged(0x7a4326, Scaled(Round(8), .34f), {.24f, .16f})
                   .Add(red, Scaled(Round(6), .15f), {0, .56f}, true)},
      {"August", Sticker()
                     .Edged(0x1f8a34, Scaled(HalfDisc(), .82f, -.82f), {0, .34f})
                     .Add(0xeaffd0, Scaled(HalfDisc(), .70f, -.70f), {0, .34f})
                     .Add(red, Scaled(HalfDisc(), .62f, -.62f), {0, .34f})
                     .Add(ink, drop, {-.28f, .16f})
                     .Add(ink, drop, {0, -.02f})
                     .Add(ink, drop, {.28f, .16f})},
      {"September", Sticker()
                        .Edged(0xe8301c, Scaled(MapleLeaf(), .82f))
                        .Add(0xffb21e, {{0, -.60f},
                                        {.03f, -.2f},
                                        {.40f, .14f},
                                        {.04f, -.02f},
                                        {0, .50f},
                                        {-.04f, -.02f},
                                        {-.40f, .14f},
                                        {-.03f, -.2f}})},
      {"October",
       Sticker()
           .Add(green, Box(.08f, .16f), {.04f, .62f}, true)
           .Edged(0xff8a1f, Scaled(Round(10), .78f, .64f), {0, -.06f})
           .Add(ink, tooth, {-.28f, .10f})
           .Add(ink, tooth, {.28f, .10f})
           .Add(ink, {{-.46f, .08f}, {-.24f, -.16f}, {.24f, -.16f}, {.46f, .08f}, {0, -.02f}}, {0, -.28f})},
      {"November", Sticker()
                       .Edged(red, Box(.24f, .28f), {.56f, -.14f})
                       .Add(ink, Box(.12f, .15f), {.58f, -.14f})
                       .Edged(red, Box(.50f, .46f), {-.08f, -.16f})
                       .Add(white, Box(.50f, .13f), {-.08f, -.16f})
                       .Edged(0xfff3dc, Box(.17f, .14f), {-.28f, .42f})
                       .Edged(0xfff3dc, Box(.17f, .14f), {.14f, .42f})},
      {"December", Sticker()
                       .Edged(green, {{-.62f, -.26f}, {.62f, -.26f}, {0, .46f}}, {0, -.46f})
                       .Edged(0x38c458, {{-.46f, -.24f}, {.46f, -.24f}, {0, .46f}}, {0, .06f})
                       .Edged(gold, Scaled(Star(5, .45f), .26f), {0, .66f})
                       .Add(red, Scaled(Round(4), .09f), {-.22f, -.50f})
                       .Add(gold, Scaled(Round(4), .09f), {.20f, -.42f})
                       .Add(0x3fd0ff, Scaled(Round(4), .09f), {.02f, -.04f})},
  };
}

}  // namespace

void SaveTokens(Content& content) {
  for (const Token& token : Tokens()) {
    const auto mesh = token.sticker.Build();
    // Checked before saving, so a token over the limit isn't stored; the months before it already
    // are.
    if (mesh->TriangleCount() > mostTriangles)
      throw engine::Error(std::string("The token of ") + token.month + " has " +
                          std::to_string(mesh->TriangleCount()) + " triangles, but may have " +
                          std::to_string(mostTriangles) + ".");
    content.Save(std::string("Tokens/") + token.month, *mesh);
  }
}

}  // namespace models
