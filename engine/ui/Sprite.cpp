/*
 * Makes sprites of SVG text or image files, and paints an SVG into a texture of the size and
 * colour that is asked for. FromSvg reads size, borders and the use of currentColor once; Draw
 * then looks through the sprite's own drawn_ list and calls Paint only for what it lacks. A sprite
 * made from a texture skips all that. The shared drawings count bytes over all sprites, so that
 * MakeRoom and ForgetUnseen can drop the oldest pictures. Whoever changes drawn_ must keep that
 * count and the set of sprites in step.
 */
#include "engine/ui/Sprite.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <charconv>
#include <unordered_set>

#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/core/Static.h"
#include "engine/host/Time.h"
#include "engine/storage/Files.h"
#include "engine/ui/CairoTexture.h"

namespace engine {

namespace {

/// Of a tag; unset when it has no such attribute.
std::optional<std::string_view> ValueOf(std::string_view tag, std::string_view attribute) {
  // With the equals sign and the quote in the search, stroke doesn't match stroke-width. The
  // result points into the tag's text and lives no longer than that.
  const size_t start = tag.find(std::string(attribute) + "=\"");
  if (start == tag.npos) return {};
  tag.remove_prefix(start + attribute.size() + 2);
  return tag.substr(0, tag.find('"'));
}

/// "70 70" or "34 34 34 42" out of an attribute of the picture's own tag.
std::vector<float> NumbersOf(std::string_view svg, std::string_view attribute) {
  std::string_view tag = svg.substr(0, svg.find('>', std::min(svg.find("<svg"), svg.size())));
  std::string_view text = ValueOf(tag, attribute).value_or("");
  std::vector<float> numbers;
  while (!text.empty()) {
    text.remove_prefix(std::min(text.find_first_not_of(" ,"), text.size()));
    float number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // A unit or the end of the text stops the loop, and what was read before it counts: "70 70px"
    // gives 70 and 70.
    if (error != std::errc()) break;
    numbers.push_back(number);
    text.remove_prefix(size_t(end - text.data()));
  }
  return numbers;
}

// As 0xRRGGBB: 1, 0.5, 0 becomes 0xFF8000. Alpha is left out, so a fading sprite keeps its
// picture.
uint32_t Packed(Color c) {
  auto byte = [](float x) { return uint32_t(std::lround(Clamp01(x) * 255)); };
  return byte(c.r) << 16 | byte(c.g) << 8 | byte(c.b);
}

/// Whether all shapes say that they are drawn in currentColor. Where that isn't plain, they aren't.
bool HasOnlyCurrentColor(std::string_view svg) {
  constexpr std::string_view shapes[] = {"path", "circle", "ellipse", "rect", "polygon", "polyline", "line"};
  constexpr std::string_view plain = "currentColor";
  auto isPlain = [&](std::optional<std::string_view> paint) { return paint == plain || paint == "none"; };
  const size_t start = std::min(svg.find("<svg"), svg.size());
  size_t at = svg.find('>', start);
  const std::string_view all = svg.substr(start, at - start);  // what shapes inherit
  if (!isPlain(ValueOf(all, "stroke").value_or("none")) || ValueOf(all, "style")) return false;
  while ((at = svg.find('<', at)) != svg.npos) {
    const std::string_view tag = svg.substr(at + 1, svg.find('>', at) - at - 1);
    at += tag.size();
    if (tag.starts_with('/') || tag.starts_with('!')) continue;
    const bool isShape = std::ranges::count(shapes, tag.substr(0, tag.find_first_of(" \n/")));
    // A missing fill is black in SVG, so it fails here, whereas a missing stroke means none. An
    // element that is no shape, such as a group, fails too, since its children might inherit a
    // colour from it.
    if (!isShape || !isPlain(ValueOf(tag, "fill")) || !isPlain(ValueOf(tag, "stroke").value_or("none")) ||
        ValueOf(tag, "color") || ValueOf(tag, "style") || tag.find("url(") != tag.npos)
      return false;
  }
  return true;
}

Ref<Texture> Paint(const std::string& svg, int width, int height, std::optional<uint32_t> color,
                   Texture::Format format) {
  GError* error = nullptr;
  RsvgHandle* handle =
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error);
  if (!handle) {
    std::string message = error->message;
    g_error_free(error);
    throw ArgumentError("a picture can't be read: " + message);
  }
  if (color) {
    char style[32];
    int length = std::snprintf(style, sizeof style, "svg{color:#%06X}", *color);
    rsvg_handle_set_stylesheet(handle, reinterpret_cast<const guint8*>(style), gsize(length), nullptr);
  }
  auto texture = CairoTexture::Draw(width, height, format, [&](cairo_t* cairo) {
    // FromSvg has made sure of four numbers with a width and height above 0. A viewBox of 70 by 70
    // painted at 140 by 35 pixels is scaled by 2 and 0.5.
    std::vector<float> box = NumbersOf(svg, "viewBox");
    cairo_scale(cairo, width / box[2], height / box[3]);  // uneven on purpose: the layout stretches
    RsvgRectangle place{0, 0, box[2], box[3]};
    rsvg_handle_render_document(handle, cairo, &place, nullptr);
  });
  g_object_unref(handle);
  return texture;
}

}  // namespace

Ref<Sprite> Sprite::FromSvg(std::string text) {
  std::vector<float> box = NumbersOf(text, "viewBox");
  // Written as "not greater", the test also refuses NaN, which from_chars can read.
  if (box.size() != 4 || !(box[2] > 0) || !(box[3] > 0)) throw ArgumentError("a picture needs a viewBox");
  auto sprite = New<Sprite>();
  sprite->size_ = {box[2], box[3]};
  if (std::vector<float> caps = NumbersOf(text, "data-caps"); caps.size() == 2) {
    sprite->stretch_ = Stretch::Caps;
    sprite->borders_ = {caps[0], 0, caps[1], 0};
  } else if (std::vector<float> slice = NumbersOf(text, "data-slice"); slice.size() == 4) {
    sprite->stretch_ = Stretch::Slices;
    sprite->borders_ = {slice[0], slice[1], slice[2], slice[3]};
  }
  if (std::vector<float> fineness = NumbersOf(text, "data-fineness"); fineness.size() == 1)
    sprite->fineness_ = std::clamp(fineness[0], 0.01f, 1.f);
  if (text.find("currentColor") != text.npos)
    sprite->coloring_ = HasOnlyCurrentColor(text) ? Coloring::Only : Coloring::Some;
  sprite->svg_ = std::move(text);
  return sprite;
}

// The variable is there for its initialiser, which registers the loader at program start.
static const bool readsSvg = Assets::AddLoader<Sprite>(
    {".svg"},
    [](const std::filesystem::path& file) -> Ref<Asset> { return Sprite::FromSvg(Files::Read(file)); });
static const bool readsPng =
    Assets::AddLoader<Sprite>({".png"}, [](const std::filesystem::path& file) -> Ref<Asset> {
      return Sprite::FromTexture(Texture::FromFile(file));
    });

Ref<Sprite> Sprite::FromTexture(Ref<Texture> texture) {
  auto sprite = New<Sprite>();
  sprite->size_ = {texture->Width(), texture->Height()};
  sprite->texture_ = std::move(texture);
  return sprite;
}

REFLECT(Sprite) { BASE(Asset); }

/// Whatever is drawn of all sprites.
struct Drawings {
  // Just those with something in drawn_; ForgetOldest relies on that when it takes the smallest
  // element of each.
  std::unordered_set<const Sprite*> sprites;
  size_t bytes = 0;
  int64_t latestForgetting = 0;  // frame
};
static Static<Drawings> drawings;

static size_t BytesOf(const Texture& texture) {
  return size_t(texture.Width()) * size_t(texture.Height()) * size_t(texture.BytesPerPixel());
}

// Goes through Forget, which lowers the byte count and takes this sprite's bare pointer out of the
// shared set. ForgetOldest would follow a dead pointer otherwise.
Sprite::~Sprite() {
  while (!drawn_.empty()) Forget(drawn_.end() - 1);
}

void Sprite::Forget(std::vector<Drawn>::iterator drawn) const {
  drawings->bytes -= BytesOf(*drawn->texture);
  drawn_.erase(drawn);
  if (drawn_.empty()) drawings->sprites.erase(this);
}

bool Sprite::ForgetOldest(int64_t unseenSince) {
  const Sprite* owner = nullptr;
  std::vector<Drawn>::iterator oldest;
  for (const Sprite* sprite : drawings->sprites) {
    auto own = std::ranges::min_element(sprite->drawn_, {}, &Drawn::lastFrame);
    if (!owner || own->lastFrame < oldest->lastFrame) owner = sprite, oldest = own;
  }
  // With unseenSince 99, a picture last used in frame 98 goes and one of frame 99 stays.
  if (!owner || oldest->lastFrame >= unseenSince) return false;
  owner->Forget(oldest);
  return true;
}

void Sprite::MakeRoom() {
  constexpr size_t room = 8 << 20;  // the windows around a race, on a large screen
  // What this picture needs stays.
  while (drawings->bytes > room && ForgetOldest(Time::Frame() - 1)) {
  }
}

void Sprite::ForgetUnseen() {
  // The limit is the frame of the previous call: after calls in frames 100 and 500, the second has
  // dropped what was last used before 100.
  const int64_t latest = std::exchange(drawings->latestForgetting, Time::Frame());
  while (ForgetOldest(latest)) {
  }
}

const Texture& Sprite::Draw(int width, int height, Color color, bool withPixels) const {
  if (texture_) return *texture_;
  auto pixels = [this](int size) { return std::clamp(int(std::lround(float(size) * fineness_)), 1, 4096); };
  width = pixels(width), height = pixels(height);
  const bool isWhite = coloring_ == Coloring::Only;
  // 0 for whatever doesn't depend on the colour, so that one entry serves all colours.
  const uint32_t packed = coloring_ == Coloring::Some ? Packed(color) : 0;
  for (Drawn& drawn : drawn_) {
    // An entry without pixels can't serve a caller who wants them; another of the same size and
    // colour is then drawn beside it.
    if (drawn.width == width && drawn.height == height && drawn.color == packed &&
        !(withPixels && drawn.texture->Pixels().empty())) {
      drawn.lastFrame = Time::Frame();
      return *drawn.texture;
    }
  }
  if (drawn_.size() >= 32) {  // its colour changes all the time
    auto oldest = std::ranges::min_element(drawn_, {}, &Drawn::lastFrame);
    if (oldest->lastFrame < Time::Frame()) Forget(oldest);  // else this picture still needs it
  }
  Ref<Texture> texture =
      Paint(svg_, width, height, coloring_ == Coloring::Some ? std::optional(packed) : std::nullopt,
            isWhite ? Texture::Format::Alpha : Texture::Format::Cairo);
  if (!withPixels) texture->SetFinal();
  // The entry bears the current frame, so MakeRoom below can't drop it. Its reference keeps the
  // returned texture alive until the entry is forgotten.
  drawn_.push_back({width, height, packed, Time::Frame(), texture});
  drawings->sprites.insert(this);
  drawings->bytes += BytesOf(*texture);
  MakeRoom();
  return *texture;
}

}  // namespace engine
