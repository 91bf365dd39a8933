/*
 * Turns tagged text into a measured and painted block by means of Pango and Cairo. ReadTags splits
 * the text into plain bytes and spans; the constructor gives the plain part to a Pango layout, and
 * Fit calls Shape with one setting after another until the text fits or nothing is left to try.
 * Shape leaves its result in size_, by which Fit decides and Draw sizes the texture. The blocks
 * share one font context, whose language is part of what Is compares. Text and limits stay as
 * constructed, so a change needs a new block.
 */
#include "engine/ui/TextBlock.h"

#include <pango/pangocairo.h>

#include <charconv>
#include <cmath>
#include <cstring>

#include "engine/core/Static.h"
#include "engine/ui/CairoTexture.h"
#include "engine/ui/Text.h"

namespace engine {

namespace {

struct Fonts {
  PangoFontMap* map = pango_cairo_font_map_new();
  PangoContext* context = pango_font_map_create_context(map);
  Fonts() {
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
    // Without hinting and rounding, widths grow evenly with the size, so a layout measured in
    // units still fits when Draw scales it to pixels.
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(context, options);
    pango_cairo_context_set_resolution(context, 72);  // a point is a unit
    pango_context_set_round_glyph_positions(context, FALSE);
    cairo_font_options_destroy(options);
  }
  ~Fonts() {
    g_object_unref(context);
    g_object_unref(map);
  }
};
Static<Fonts> fonts;

std::optional<unsigned> Hex(std::string_view digits) {
  unsigned value = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
  // from_chars stops at the first wrong character, so the end must be reached: 8G is refused, not
  // read as 8.
  if (digits.empty() || error != std::errc() || end != digits.data() + digits.size()) return {};
  return value;
}

std::optional<Color> NamedColor(std::string_view name) {
  static constexpr std::pair<std::string_view, unsigned> names[] = {
      {"white", 0xFFFFFF}, {"black", 0},           {"red", 0xFF0000},    {"green", 0x008000},
      {"blue", 0x0000FF},  {"yellow", 0xFFEB04},   {"orange", 0xFF8000}, {"purple", 0xA020F0},
      {"grey", 0x808080},  {"lightblue", 0xADD8E6}};
  for (const auto& [known, rgb] : names) {
    if (known == name) return Color{(rgb >> 16) / 255.f, (rgb >> 8 & 255) / 255.f, (rgb & 255) / 255.f, 1};
  }
  return {};
}

std::optional<Color> ReadColor(std::string_view text) {
  if (!text.starts_with('#')) return NamedColor(text);
  std::string digits(text.substr(1));
  if (digits.size() == 3 || digits.size() == 4) {  // #RGB[A]
    std::string wide;
    for (char c : digits) wide.append(2, c);
    digits = wide;
  }
  // #F80 has become FF8800 by now and turns into FF8800FF, which is opaque. Five or seven digits
  // stay as they are and are refused below.
  if (digits.size() == 6) digits += "FF";
  auto value = digits.size() == 8 ? Hex(digits) : std::nullopt;
  if (!value) return {};
  return Color{(*value >> 24) / 255.f, (*value >> 16 & 255) / 255.f, (*value >> 8 & 255) / 255.f,
               (*value & 255) / 255.f};
}

std::string_view Unquoted(std::string_view text) {
  if (text.size() >= 2 && (text.front() == '"' || text.front() == '\'') && text.back() == text.front()) {
    return text.substr(1, text.size() - 2);
  }
  return text;
}

using Span = TaggedText::Span;

/// What a tag such as "color=#FF0000" opens.
std::optional<Span> ReadTag(std::string_view name, std::string_view value) {
  value = Unquoted(value);
  if (name == "b") return Span{Span::Kind::Bold};
  if (name == "i") return Span{Span::Kind::Italic};
  if (name == "u") return Span{Span::Kind::Underline};
  if (name == "s") return Span{Span::Kind::Strike};
  if (name == "sup") return Span{Span::Kind::Superscript};
  if (name == "link") return Span{.kind = Span::Kind::Link, .id = std::string(value)};
  if (name == "color") {
    if (auto color = ReadColor(value)) return Span{.kind = Span::Kind::Color, .color = *color};
  }
  if (name == "alpha" && value.size() == 3 && value[0] == '#') {
    if (auto alpha = Hex(value.substr(1))) return Span{.kind = Span::Kind::Alpha, .value = *alpha / 255.f};
  }
  if (name == "size") {
    bool share = value.ends_with('%');
    if (share) value.remove_suffix(1);
    float number = 0;
    auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    // 40px or 0 is no size. Below, 70% becomes a share of 0.7, and 40 stays 40 units.
    if (error != std::errc() || end != value.data() + value.size() || number <= 0) return {};
    return Span{.kind = share ? Span::Kind::Share : Span::Kind::Size, .value = share ? number / 100 : number};
  }
  return {};
}

bool Closes(std::string_view name, Span::Kind kind) {
  switch (kind) {
    case Span::Kind::Color:
      return name == "color";
    case Span::Kind::Alpha:
      return name == "alpha";
    case Span::Kind::Size:
    case Span::Kind::Share:
      return name == "size";
    case Span::Kind::Bold:
      return name == "b";
    case Span::Kind::Italic:
      return name == "i";
    case Span::Kind::Underline:
      return name == "u";
    case Span::Kind::Strike:
      return name == "s";
    case Span::Kind::Superscript:
      return name == "sup";
    case Span::Kind::Link:
      return name == "link";
  }
  return false;
}

}  // namespace

// Copies text up to the next opening bracket, then deals with one tag, until nothing is left.
// Spans hold byte offsets into plain, not into the tagged text: bold tags around the last two
// letters of abc give a span from 1 to 3.
TaggedText ReadTags(std::string_view text) {
  TaggedText result;
  std::vector<size_t> open;  // places in result.spans
  while (!text.empty()) {
    size_t start = std::min(text.find('<'), text.size());
    result.plain += text.substr(0, start);
    text.remove_prefix(start);
    if (text.empty()) break;
    size_t end = text.find('>');
    std::string_view tag = end == text.npos ? "" : text.substr(1, end - 1);
    bool understood = false;
    if (tag == "br") {
      result.plain += '\n';
      understood = true;
    } else if (tag.starts_with('/')) {
      // Searches from the innermost tag outwards. Tags may cross: closing a bold after an italic
      // has opened inside it ends just the bold, and the italic stays open.
      auto match = std::find_if(open.rbegin(), open.rend(),
                                [&](size_t i) { return Closes(tag.substr(1), result.spans[i].kind); });
      if (match != open.rend()) {
        result.spans[*match].end = result.plain.size();
        open.erase(std::next(match).base());
        understood = true;
      }
    } else if (!tag.empty()) {
      size_t equals = std::min(tag.find('='), tag.size());
      std::string_view value = equals < tag.size() ? tag.substr(equals + 1) : "";
      if (auto span = ReadTag(tag.substr(0, equals), value)) {
        span->begin = result.plain.size();
        open.push_back(result.spans.size());
        result.spans.push_back(std::move(*span));
        understood = true;
      }
    }
    // Of a tag that isn't understood, just the opening bracket is consumed and shown. The scan
    // goes on right behind it, so a lone bracket doesn't swallow a real tag that follows.
    size_t taken = understood ? end + 1 : 1;
    if (!understood) result.plain += '<';
    text.remove_prefix(taken);
  }
  // What was never closed runs to the end of the text.
  for (size_t i : open) result.spans[i].end = result.plain.size();
  return result;
}

void Text::SetLanguage(const std::string& code) {
  // Existing blocks keep their look until Is compares them, which then fails because the language
  // differs.
  pango_context_set_language(fonts->context, pango_language_from_string(code.c_str()));
}

/// Pango refuses a whole text for one wrong byte.
static std::string ValidUtf8(std::string text) {
  if (g_utf8_validate(text.data(), gssize(text.size()), nullptr)) return text;
  char* valid = g_utf8_make_valid(text.data(), gssize(text.size()));
  text = valid;
  g_free(valid);
  return text;
}

TextBlock::TextBlock(std::string text, const TextStyle& style, float width, float height)
    : text_(std::move(text)), style_(style), width_(width), height_(height) {
  language_ = pango_context_get_language(fonts->context);
  // Repaired before the tags are read, because a repair can change lengths and would shift the
  // spans. text_ keeps the text as it came, so that Is recognises it.
  tagged_ = style.rich ? ReadTags(ValidUtf8(text_)) : TaggedText{ValidUtf8(text_), {}};
  layout_ = pango_layout_new(fonts->context);
  pango_layout_set_text(layout_, tagged_.plain.data(), int(tagged_.plain.size()));
  pango_layout_set_alignment(layout_, style.alignX < 0.25f   ? PANGO_ALIGN_LEFT
                                      : style.alignX > 0.75f ? PANGO_ALIGN_RIGHT
                                                             : PANGO_ALIGN_CENTER);
  pango_layout_set_line_spacing(layout_, style.lineSpacing);
  Fit();
}

// Tries the gentlest means first: full size, then smaller letters, then wrapping, then still
// smaller letters, and a break inside words last. Each Shape sets size_ anew for the next test. A
// width or height of 0 is no limit.
void TextBlock::Fit() {
  // A longer word is no word: a player typed it.
  constexpr float smallestWord = 0.4f;
  auto isTooWide = [&] { return width_ > 0 && size_.x > width_ + 0.5f; };
  // Whole sizes, because a font of a new size takes a millisecond to find.
  auto shrunkToWidth = [&](float size, float smallest) {
    // Called only when the text is too wide, so size_.x is above 0. With size 52, width 300 and
    // share 0.72, a text 400 wide gets 39; one 500 wide would need 31.2, but is held at 37.44 and
    // gets 37.
    return std::floor(std::max(size * width_ / size_.x, style_.size * smallest));
  };

  const bool keepsSize = style_.smallestShare >= 1;
  float size = style_.size;
  Shape(size, style_.wrap ? width_ : 0, style_.wrap && keepsSize);
  if (keepsSize) return;
  if (style_.wrap) {
    // With a smallestShare of 0.72 this tries 0.95, 0.9, 0.85, 0.8 and 0.75, and stays with the
    // last if the text is still too high.
    for (float share = 0.95f; height_ > 0 && size_.y > height_ + 0.5f && share >= style_.smallestShare;
         share -= 0.05f) {
      Shape(size = style_.size * share, width_);
    }
  } else if (isTooWide()) {
    Shape(size = shrunkToWidth(size, style_.smallestShare), 0);
    if (isTooWide()) Shape(size, width_);
  }
  // Once wrapped between words, a text is still too wide only because a single word is.
  if (isTooWide()) Shape(size = shrunkToWidth(size, smallestWord), width_);
  if (isTooWide()) Shape(size, width_, true);
}

void Text::LoadFonts() {
  for (FontStyle font : {FontStyle::Loud, FontStyle::Plain}) TextBlock("0", {.font = font}, 0, 0);
}

TextBlock::~TextBlock() { g_object_unref(layout_); }

bool TextBlock::Is(std::string_view text, const TextStyle& style, float width, float height) const {
  return text_ == text && style_ == style && width_ == width && height_ == height &&
         language_ == pango_context_get_language(fonts->context);
}

/// Calls visit(begin, end) for each word that has Hangul. Such a word may be broken anywhere, says Unicode;
/// Koreans expect it whole.
template <class Visit>
static void ForEachKoreanWord(const std::string& text, const Visit& visit) {
  const char* word = text.data();
  bool isKorean = false;
  // Steps by whole characters, so the text must be valid UTF-8. The end counts as a space, to
  // deliver the last word, and is tested first because no character can be read there. The letter
  // a, a space and two Hangul syllables of three bytes each give 2 and 8.
  for (const char *at = text.data(), *end = at + text.size();; at = g_utf8_next_char(at)) {
    if (at == end || g_unichar_isspace(g_utf8_get_char(at))) {
      if (isKorean) visit(size_t(word - text.data()), size_t(at - text.data()));
      if (at == end) return;
      word = g_utf8_next_char(at);
      isKorean = false;
    } else {
      isKorean |= g_unichar_get_script(g_utf8_get_char(at)) == G_UNICODE_SCRIPT_HANGUL;
    }
  }
}

// The caller must unref the list; the list owns what is inserted. Where attributes of a kind
// overlap, the later one wins, and spans come in the order they were opened, so an inner tag beats
// the outer one.
PangoAttrList* TextBlock::Attributes(float size, bool keepsWords) const {
  PangoAttrList* list = pango_attr_list_new();
  auto add = [&](PangoAttribute* attribute, size_t begin = 0, size_t end = G_MAXUINT) {
    attribute->start_index = guint(begin);
    attribute->end_index = guint(end);
    pango_attr_list_insert(list, attribute);
  };
  if (keepsWords) {
    ForEachKoreanWord(tagged_.plain,
                      [&](size_t begin, size_t end) { add(pango_attr_allow_breaks_new(FALSE), begin, end); });
  }
  if (style_.font == FontStyle::Loud) add(pango_attr_letter_spacing_new(int(-0.01f * size * PANGO_SCALE)));
  if (style_.evenDigits) add(pango_attr_font_features_new("tnum=1"));
  for (const Span& span : tagged_.spans) {
    auto mark = [&](PangoAttribute* attribute) { add(attribute, span.begin, span.end); };
    switch (span.kind) {
      case Span::Kind::Color:
        mark(pango_attr_foreground_new(guint16(span.color.r * 65535), guint16(span.color.g * 65535),
                                       guint16(span.color.b * 65535)));
        // An opaque colour sets no alpha, so that an alpha tag around it still holds. Pango takes
        // an alpha of 0 as unset, hence at least 1 here and below.
        if (span.color.a < 1)
          mark(pango_attr_foreground_alpha_new(guint16(std::max(1.f, span.color.a * 65535))));
        break;
      case Span::Kind::Alpha:
        mark(pango_attr_foreground_alpha_new(guint16(std::max(1.f, span.value * 65535))));
        break;
      case Span::Kind::Size:
        // Shrinks along with the rest: 40 in a style of 52 that Fit brought down to 39 becomes 30.
        mark(pango_attr_size_new_absolute(int(span.value * size / style_.size * PANGO_SCALE)));
        break;
      case Span::Kind::Share:
        mark(pango_attr_size_new_absolute(int(span.value * size * PANGO_SCALE)));
        break;
      case Span::Kind::Bold:
        mark(pango_attr_weight_new(PANGO_WEIGHT_HEAVY));
        break;
      case Span::Kind::Italic:
        mark(pango_attr_style_new(PANGO_STYLE_ITALIC));
        break;
      case Span::Kind::Underline:
        mark(pango_attr_underline_new(PANGO_UNDERLINE_SINGLE));
        break;
      case Span::Kind::Strike:
        mark(pango_attr_strikethrough_new(TRUE));
        break;
      case Span::Kind::Superscript:
        mark(pango_attr_rise_new(int(0.35f * size * PANGO_SCALE)));
        mark(pango_attr_size_new_absolute(int(0.6f * size * PANGO_SCALE)));
        break;
      case Span::Kind::Link:
        break;
    }
  }
  return list;
}

// Lays out the text at one size and measures it; a wrapWidth of 0 leaves lines unlimited. The
// layout keeps its own copy of the font and its own reference to the attributes, so both are
// released here.
void TextBlock::Shape(float size, float wrapWidth, bool breaksWords) {
  PangoFontDescription* font = pango_font_description_new();
  pango_font_description_set_family_static(font, "Inter,Noto Sans CJK SC");
  bool loud = style_.font == FontStyle::Loud;
  pango_font_description_set_weight(font, loud ? PANGO_WEIGHT_HEAVY : PANGO_WEIGHT_ULTRABOLD);
  pango_font_description_set_style(font, loud ? PANGO_STYLE_ITALIC : PANGO_STYLE_NORMAL);
  pango_font_description_set_absolute_size(font, size * PANGO_SCALE);
  pango_layout_set_font_description(layout_, font);
  pango_font_description_free(font);
  // Korean words are held together only while no word may be broken; otherwise a long one could
  // never fit.
  PangoAttrList* attributes = Attributes(size, wrapWidth > 0 && !breaksWords);
  pango_layout_set_attributes(layout_, attributes);
  pango_attr_list_unref(attributes);
  pango_layout_set_wrap(layout_, breaksWords ? PANGO_WRAP_WORD_CHAR : PANGO_WRAP_WORD);
  pango_layout_set_width(layout_, wrapWidth > 0 ? int(wrapWidth * PANGO_SCALE) : -1);
  int width = 0, height = 0;
  pango_layout_get_size(layout_, &width, &height);
  size_ = Vec2(width, height) / float(PANGO_SCALE);
}

// Takes a point counted from the text's upper left corner. In a layout 300 wide, a centred line of
// 120 starts at 90, so x 10 becomes 100. The answer is the byte where the letter that was hit
// begins, whichever half of it was hit.
int TextBlock::ByteAt(Vec2 point) const {
  PangoRectangle ink;
  pango_layout_get_extents(layout_, nullptr, &ink);
  int index = 0, trailing = 0;
  bool inside = pango_layout_xy_to_index(layout_, int(point.x * PANGO_SCALE) + ink.x,
                                         int(point.y * PANGO_SCALE), &index, &trailing);
  return inside ? index : -1;
}

Rect TextBlock::CaretAt(int byte) const {
  PangoRectangle all, caret;
  pango_layout_get_extents(layout_, nullptr, &all);
  // A byte of -1 gives the start, and one past the end gives the place behind the last letter.
  pango_layout_index_to_pos(layout_, std::clamp(byte, 0, int(tagged_.plain.size())), &caret);
  float unit = PANGO_SCALE;
  return {(caret.x - all.x) / unit, caret.y / unit, caret.width / unit, caret.height / unit};
}

// Room on each side for the outline and for ink beyond the measured box. It follows the full size,
// not the shrunk one: 52 with an outline of 0.1 gives 11.44, so 12.
float TextBlock::Margin() const { return std::ceil(style_.size * (0.12f + style_.outline)); }

const Texture& TextBlock::Draw(float pixelScale) {
  if (texture_ && drawnScale_ == pixelScale) return *texture_;
  float margin = Margin();
  auto pixels = [&](float units) {
    return std::clamp(int(std::ceil((units + 2 * margin) * pixelScale)), 1, Texture::largestSize);
  };
  auto draw = [&](cairo_t* cairo) {
    cairo_scale(cairo, pixelScale, pixelScale);
    PangoRectangle all;
    pango_layout_get_extents(layout_, nullptr, &all);  // a wrapped line that is centred starts further right
    cairo_translate(cairo, margin - double(all.x) / PANGO_SCALE, margin - double(all.y) / PANGO_SCALE);
    if (style_.outline > 0) {
      pango_cairo_layout_path(cairo, layout_);
      const Color& c = style_.outlineColor;
      cairo_set_source_rgba(cairo, c.r, c.g, c.b, c.a);
      // A stroke lies half inside its path, where the letters cover it, so it is twice as wide as
      // the outline: at size 52 and outline 0.1, 5.2 of 10.4 remain outside.
      cairo_set_line_width(cairo, 2 * style_.outline * style_.size);
      cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
      cairo_stroke(cairo);
      cairo_new_path(cairo);
    }
    cairo_move_to(cairo, 0, 0);
    cairo_set_source_rgba(cairo, style_.color.r, style_.color.g, style_.color.b, 1);  // alpha is the quad's
    pango_cairo_show_layout(cairo, layout_);
  };
  texture_ = CairoTexture::Draw(pixels(size_.x), pixels(size_.y), Texture::Format::Cairo, draw);
  texture_->SetFinal();
  drawnScale_ = pixelScale;
  return *texture_;
}

}  // namespace engine
