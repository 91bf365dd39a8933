// Words on the interface.
#pragma once

#include <string>

#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace engine {

class TextBlock;

/// The two voices of the interface: what is pressed, won or counted, and what is read.
enum class FontStyle { Loud, Plain };

/// Understands <color=#RRGGBB[AA]>, <size=70%> or <size=40>, <alpha=#AA>, <b>, <i>, <u>, <s>, <sup>, <br> and
/// <link="id">; anything else in angle brackets is shown as it stands.
class Text : public Graphic, public LayoutSource {
 public:
  std::string text;
  FontStyle font = FontStyle::Plain;
  float fontSize = 52;
  Vec2 alignment{0.5f, 0.5f};  // 0..1 from the lower left
  bool richText = true;        // off for what players typed
  bool wrap = false;
  /// What doesn't fit shrinks down to this share, then wraps between words, and shrinks on for a long word. 1
  /// keeps its size.
  float smallestShare = 0.72f;
  bool evenDigits = false;  // for numbers that change
  float outline = 0;        // width as a share of the size
  Color outlineColor{0.118f, 0.078f, 0.251f, 1};
  float lineSpacing = 1;

  /// As "ja". Chinese and Japanese share letters, but draw them differently.
  static void SetLanguage(const std::string& code);
  /// Now, so that the first words don't wait for it.
  static void LoadFonts();

  const std::string& Value() const { return text; }
  void SetValue(std::string value) { text = std::move(value); }

  /// In units, without limits, or wrapped at a width.
  Vec2 PreferredSize(float width = 0);

  struct Link {
    std::string id;
    std::string text;
  };
  /// The link at a point of the screen; an empty id when there is none.
  Link LinkAt(Vec2 screenPoint);
  /// The place in the text under a point of the screen, in bytes; -1 beside it.
  int ByteAt(Vec2 screenPoint);
  /// Where a caret before this byte stands, in the graphic's own units.
  engine::Rect CaretAt(int byte);
  /// What is read: the text without its tags.
  std::string PlainText() const;

  void Draw(CanvasPainter& painter) override;
  SizeWish Wish(int axis) override;

 private:
  TextBlock& Block(float width, float height);
  TextBlock& Placed(Vec2& corner);               // and its lower left corner
  std::shared_ptr<TextBlock> block_, measured_;  // as it is drawn, and as it would like to be

  REFLECTED(Text);
};

}  // namespace engine
