/*
 * Draws sprites, plain rectangles and raw textures as quads for the canvas painter. Image::Draw
 * settles the place, fill and tint, asks the sprite for a texture of a fitting size in pixels, and
 * then takes one of three ways: whole, three parts side by side, or nine parts. The helpers before
 * it work out the cuts, the fitted place, the parts of a single colour and the radial triangles.
 * Places have y upwards while textures are read from the top, so the vertical steps turn one into
 * the other.
 */
#include "engine/ui/Image.h"

#include "engine/ui/CanvasPainter.h"

namespace engine {

void Image::SetNativeSize() {
  if (sprite) rect().SetSize(sprite->Size());
}

// Only a picture drawn whole asks for its own size; one that stretches by parts leaves the size to
// others.
SizeWish Image::Wish(int axis) {
  if (!sprite || sprite->Stretching() != Sprite::Stretch::Whole) return {};
  return {.preferred = sprite->Size()[axis]};
}

namespace {

/// From three lengths of the picture to three of the place: the ends keep theirs, the middle takes the rest.
struct Cuts {
  float from[4];  // 0..1 in the picture
  float to[4];    // in the place
  Cuts(float first, float last, float whole, float place, float endScale) {
    float a = first * endScale, b = last * endScale;
    // Ends that don't fit shrink in proportion and leave the middle nothing: two ends of 10 in a
    // place of 12 become 6 and 6.
    if (a + b > place) a *= place / (a + b), b = place - a;
    from[0] = 0, from[1] = first / whole, from[2] = 1 - last / whole, from[3] = 1;
    to[0] = 0, to[1] = a, to[2] = place - b, to[3] = place;
  }
};

Rect Fitted(Rect place, Vec2 size) {
  // The smaller ratio wins, so nothing sticks out: a 50 x 50 picture in 200 x 100 is scaled by 2
  // and stands in the middle with 50 free on either side.
  float scale = std::min(place.width / size.x, place.height / size.y);
  Vec2 fitted = size * scale, corner = place.Center() - fitted * 0.5f;
  return {corner.x, corner.y, fitted.x, fitted.y};
}

/// Of a part of a drawing; unset when it has several. `uv` as shares of the texture.
std::optional<Color> OnlyColor(const Texture& texture, const Rect& uv) {
  if (texture.PixelFormat() == Texture::Format::Color) return {};
  // Only pixels wholly inside the part count. The 0.01 forgives rounding: an edge that comes out
  // as 16.00001 still starts at 16, not 17.
  int left = int(std::ceil(uv.x * texture.Width() - 0.01f)),
      top = int(std::ceil(uv.y * texture.Height() - 0.01f));
  int right = int((uv.x + uv.width) * texture.Width() + 0.01f);
  int bottom = int((uv.y + uv.height) * texture.Height() + 0.01f);
  if (right <= left || bottom <= top) return {};
  auto only = [&]<class Pixel>(Pixel) -> std::optional<Pixel> {
    auto row = [&](int y) {
      return reinterpret_cast<const Pixel*>(texture.Pixels().data()) + size_t(y) * texture.Width();
    };
    const Pixel pixel = row(top)[left];
    for (int y = top; y < bottom; ++y) {
      if (std::any_of(row(y) + left, row(y) + right, [&](Pixel other) { return other != pixel; })) return {};
    }
    return pixel;
  };
  if (texture.PixelFormat() == Texture::Format::Alpha) {
    const auto alpha = only(uint8_t());
    return alpha ? std::optional(Color(1, 1, 1, float(*alpha) / 255)) : std::nullopt;
  }
  const std::optional<uint32_t> found = only(uint32_t());
  if (!found) return {};
  const uint32_t pixel = *found;
  float alpha = float(pixel >> 24);
  // The channels are stored multiplied by alpha, with alpha in the top byte, so they are divided
  // by it again: alpha 128 with red 64 gives red 0.5. Alpha 0 has to leave before that division.
  if (alpha == 0) return Color(0, 0, 0, 0);
  return Color(float(pixel >> 16 & 255) / alpha, float(pixel >> 8 & 255) / alpha, float(pixel & 255) / alpha,
               alpha / 255);
}

/// Clockwise from the top, as triangles around the centre.
void AddRadial(CanvasPainter& painter, const Rect& place, float amount, Color tint, const Texture& texture) {
  auto at = [](float share) {  // on the edge of the square, 0..1 from its lower left
    float angle = share * 2 * pi;
    Vec2 direction(std::sin(angle), std::cos(angle));
    // Dividing by the longer side pushes the point from the circle out to the square: a share of 0
    // lands on the middle of the top edge, 0.125 on the upper right corner.
    direction /= std::max(std::abs(direction.x), std::abs(direction.y));
    return Vec2(0.5f) + direction * 0.5f;
  };
  auto onScreen = [&](Vec2 p) { return place.Min() + p * Vec2(place.width, place.height); };
  auto inPicture = [](Vec2 p) { return Vec2(p.x, 1 - p.y); };
  for (float from = 0; from < amount;) {
    // Each step ends at the next eighth or at the amount: 0.3 is drawn as 0..0.125, 0.125..0.25
    // and 0.25..0.3.
    float to = std::min(amount, (std::floor(from * 8 + 0.001f) + 1) / 8);  // no triangle crosses a corner
    Vec2 a = at(from), b = at(to), center(0.5f);
    // The centre stands in twice, which makes the quad a triangle.
    painter.Quad({onScreen(center), onScreen(a), onScreen(b), onScreen(center)},
                 {inPicture(center), inPicture(a), inPicture(b), inPicture(center)}, tint, &texture);
    from = to;
  }
}

}  // namespace

void Image::Draw(CanvasPainter& painter) {
  Rect place = rect().Rect();
  float amount = fill == Fill::None ? 1 : Clamp01(fillAmount);
  if (place.width <= 0 || place.height <= 0 || amount <= 0 || color.a <= 0) return;
  if (!sprite) {
    if (fill == Fill::Horizontal) place.width *= amount;
    if (fill == Fill::Vertical) place.height *= amount;
    painter.Quad(place, color);
    return;
  }
  // A sprite that isn't tinted takes only the alpha of the graphic's colour.
  Color tint = sprite->IsTinted() ? color : Color{1, 1, 1, color.a};
  Vec2 size = sprite->Size();
  float scale = painter.PixelScale();
  Vec4 borders = sprite->Borders();

  if (sprite->Stretching() == Sprite::Stretch::Whole) {
    if (preserveAspect) place = Fitted(place, size);
    // The size is asked for before the fill cuts the place, so a bar that fills up keeps asking
    // for the same one.
    const Texture& texture =
        sprite->Draw(int(std::lround(place.width * scale)), int(std::lround(place.height * scale)), color);
    if (fill == Fill::Radial && amount < 1) return AddRadial(painter, place, amount, tint, texture);
    Rect uv{0, 0, 1, 1};
    if (fill == Fill::Horizontal) place.width *= amount, uv.width = amount;
    // Filled from below, the lower part of the picture has to show: an amount of 0.25 reads from
    // 0.75 down to 1.
    if (fill == Fill::Vertical) place.height *= amount, uv.y = 1 - amount, uv.height = amount;
    painter.Quad(place, tint, &texture, uv);
    return;
  }

  if (sprite->Stretching() == Sprite::Stretch::Caps) {
    float grow = place.height / size.y;  // the ends scale with the height
    if (fill == Fill::Horizontal) {
      // A bar never gets shorter than its two ends, unless the whole place is: at 200 wide with
      // ends of 20 each, an amount of 0.05 gives 40 and not 10.
      place.width = std::max(place.width * amount, std::min(place.width, (borders.x + borders.z) * grow));
    }
    const Texture& texture =
        sprite->Draw(int(std::lround(size.x * grow * scale)), int(std::lround(place.height * scale)), color);
    Cuts x(borders.x, borders.z, size.x, place.width, grow);
    for (int i = 0; i < 3; ++i) {
      if (x.to[i + 1] <= x.to[i]) continue;
      painter.Quad({place.x + x.to[i], place.y, x.to[i + 1] - x.to[i], place.height}, tint, &texture,
                   {x.from[i], 0, x.from[i + 1] - x.from[i], 1});
    }
    return;
  }

  // The texture is asked for in the sprite's own size, not that of the place, because the corners
  // keep their size and only the parts between them stretch.
  const Texture& texture =
      sprite->Draw(int(std::lround(size.x * scale)), int(std::lround(size.y * scale)), color, true);
  Cuts x(borders.x, borders.z, size.x, place.width, 1), y(borders.y, borders.w, size.y, place.height, 1);
  float top = place.y + place.height;
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      float width = x.to[column + 1] - x.to[column], height = y.to[row + 1] - y.to[row];
      if (width <= 0 || height <= 0) continue;
      // Rows count from the top of the picture, so the lower edge of a part is found by going down
      // from the top of the place.
      Rect part{place.x + x.to[column], top - y.to[row + 1], width, height};
      Rect uv{x.from[column], y.from[row], x.from[column + 1] - x.from[column],
              y.from[row + 1] - y.from[row]};
      bool isMiddle = row == 1 && column == 1;
      if (std::optional<Color> only = isMiddle ? OnlyColor(texture, uv) : std::nullopt) {
        // Most of a large card: filled quicker than read from a texture.
        painter.Quad(part, {only->r * tint.r, only->g * tint.g, only->b * tint.b, only->a * tint.a});
      } else {
        painter.Quad(part, tint, &texture, uv);
      }
    }
  }
}

// Without a texture nothing is drawn, unlike an Image without a sprite, which is a plain
// rectangle.
void RawImage::Draw(CanvasPainter& painter) {
  if (texture) painter.Quad(rect().Rect(), color, &*texture, uvRect);
}

REFLECT(Image) {
  BASE(Graphic);
  FIELD(sprite);
  FIELD(fill);
  FIELD(fillAmount);
  FIELD(preserveAspect);
}
REFLECT(RawImage) {
  BASE(Graphic);
  FIELD(texture);
  FIELD(uvRect);
}

}  // namespace engine
