// A text that is shaped, measured and drawn.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Maths.h"
#include "engine/core/Object.h"

typedef struct _PangoLayout PangoLayout;
typedef struct _PangoAttrList PangoAttrList;
typedef struct _PangoLanguage PangoLanguage;

namespace engine {

class Texture;
enum class FontStyle;

/// Everything that decides how a text looks. Equal styles of equal texts look the same.
struct TextStyle {
  FontStyle font{};
  float size = 52;
  Color color;
  float outline = 0;
  Color outlineColor;
  float alignX = 0;
  float lineSpacing = 1;
  float smallestShare = 1;
  bool rich = true, wrap = false, evenDigits = false;
  bool operator==(const TextStyle&) const = default;
};

/// A text without its tags, and what they said about parts of it. Places are bytes.
struct TaggedText {
  struct Span {
    enum class Kind { Color, Alpha, Size, Share, Bold, Italic, Underline, Strike, Superscript, Link };
    Kind kind;
    size_t begin = 0, end = 0;
    Color color;
    float value = 0;
    std::string id;
  };
  std::string plain;
  std::vector<Span> spans;
};
TaggedText ReadTags(std::string_view text);

class TextBlock {
 public:
  /// Width 0: as wide as it needs. Height only tells whether a second line has room.
  TextBlock(std::string text, const TextStyle& style, float width, float height);
  ~TextBlock();
  TextBlock(const TextBlock&) = delete;

  bool Is(std::string_view text, const TextStyle& style, float width, float height) const;

  Vec2 Size() const { return size_; }  // of its ink lines, in units
  const std::string& Plain() const { return tagged_.plain; }
  const TaggedText& Tagged() const { return tagged_; }
  /// The byte under a point; the point runs from the upper left of the text, in units. -1 beside it.
  int ByteAt(Vec2 point) const;
  /// The left edge of a byte's character, and its line's top and height.
  Rect CaretAt(int byte) const;

  /// The margin around the text in the picture, for outlines and leaning letters.
  float Margin() const;
  /// At so many pixels a unit. The last picture is kept.
  const Texture& Draw(float pixelScale);

 private:
  void Fit();
  void Shape(float size, float wrapWidth, bool breaksWords = false);
  PangoAttrList* Attributes(float size, bool keepsWords) const;

  std::string text_;
  TextStyle style_;
  float width_, height_;
  TaggedText tagged_;
  PangoLanguage* language_;
  PangoLayout* layout_;
  Vec2 size_{0};
  Ref<Texture> texture_;
  float drawnScale_ = 0;
};

}  // namespace engine
