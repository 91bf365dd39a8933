/*
 * Places text blocks in a graphic's rectangle, and answers how large they are and what lies under
 * a point. Block and PreferredSize keep a TextBlock each and replace it when text, style or limits
 * differ, so nobody has to report a change. Draw, ByteAt, CaretAt and LinkAt go through Placed, so
 * that clicks and carets fall on the letters as drawn. A block counts y downwards from its top,
 * the graphic upwards.
 */
#include "engine/ui/Text.h"

#include "engine/ui/CanvasPainter.h"
#include "engine/ui/TextBlock.h"

namespace engine {

TextBlock& Text::Block(float width, float height) {
  TextStyle style{.font = font,
                  .size = fontSize,
                  .color = {color.r, color.g, color.b, 1},
                  .outline = outline,
                  .outlineColor = outlineColor,
                  .alignX = alignment.x,
                  .lineSpacing = lineSpacing,
                  .smallestShare = smallestShare,
                  .rich = richText,
                  .wrap = wrap,
                  .evenDigits = evenDigits};
  if (!block_ || !block_->Is(text, style, width, height)) {
    block_ = std::make_shared<TextBlock>(text, style, width, height);
  }
  return *block_;
}

/// Measuring must not throw away the picture, so a text that is asked for its wishes keeps a second block.
Vec2 Text::PreferredSize(float width) {
  TextStyle style{.font = font,
                  .size = fontSize,
                  .alignX = alignment.x,
                  .lineSpacing = lineSpacing,
                  .smallestShare = smallestShare,
                  .rich = richText,
                  .wrap = width > 0,
                  .evenDigits = evenDigits};
  if (!measured_ || !measured_->Is(text, style, width, 0)) {
    measured_ = std::make_shared<TextBlock>(text, style, width, 0);
  }
  return measured_->Size();
}

SizeWish Text::Wish(int axis) {
  if (text.empty()) return {};
  if (axis == 0) return {.preferred = PreferredSize().x};
  // A wrapped height depends on the rectangle's present width, so the width has to be settled
  // first.
  return {.preferred = PreferredSize(wrap ? rect().Rect().width : 0).y};
}

TextBlock& Text::Placed(Vec2& corner) {
  Rect place = rect().Rect();
  TextBlock& block = Block(place.width, place.height);
  // Alignment shares out the free space: a text 120 wide in a place 200 wide starts at 40 when
  // alignment.x is 0.5.
  corner = place.Min() + (Vec2(place.width, place.height) - block.Size()) * alignment;
  return block;
}

void Text::Draw(CanvasPainter& painter) {
  if (text.empty()) return;
  Vec2 corner;
  TextBlock& block = Placed(corner);
  const Texture& texture = block.Draw(painter.PixelScale());
  float margin = block.Margin();
  Vec2 drawn = Vec2(texture.Width(), texture.Height()) / painter.PixelScale();
  // The picture hangs from its upper left corner; what rounding added lies right and below.
  float top = corner.y + block.Size().y + margin;
  painter.Quad({corner.x - margin, top - drawn.y, drawn.x, drawn.y}, {1, 1, 1, color.a}, &texture);
}

int Text::ByteAt(Vec2 screenPoint) {
  Vec2 corner;
  TextBlock& block = Placed(corner);
  Vec3 local = transform().PointToLocal(Vec3(screenPoint, 0));
  return block.ByteAt({local.x - corner.x, corner.y + block.Size().y - local.y});
}

Rect Text::CaretAt(int byte) {
  Vec2 corner;
  TextBlock& block = Placed(corner);
  Rect caret = block.CaretAt(byte);
  // In a block 120 high, a caret 60 high on the first line has y 0 and lands 60 above the corner.
  return {corner.x + caret.x, corner.y + block.Size().y - caret.y - caret.height, caret.width, caret.height};
}

Text::Link Text::LinkAt(Vec2 screenPoint) {
  int byte = ByteAt(screenPoint);
  Vec2 corner;
  TextBlock& block = Placed(corner);
  for (const TaggedText::Span& span : block.Tagged().spans) {
    // Spans count bytes of the plain text, as ByteAt does. Its -1 for a point beside the text lies
    // before any span, so no link matches.
    if (span.kind == TaggedText::Span::Kind::Link && byte >= int(span.begin) && byte < int(span.end)) {
      return {span.id, block.Plain().substr(span.begin, span.end - span.begin)};
    }
  }
  return {};
}

std::string Text::PlainText() const { return richText ? ReadTags(text).plain : text; }

REFLECT(Text) {
  BASE(Graphic);
  FIELD(text);
  FIELD(font);
  FIELD(fontSize);
  FIELD(alignment);
  FIELD(richText);
  FIELD(wrap);
  FIELD(smallestShare);
  FIELD(evenDigits);
  FIELD(outline);
  FIELD(outlineColor);
  FIELD(lineSpacing);
}

}  // namespace engine
