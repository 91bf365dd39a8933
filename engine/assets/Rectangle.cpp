/*
 * Turns the short JSON form of an interface rectangle into calls on a RectTransform. A text or an
 * array is an anchor alone; an object is applied member by member in a fixed order, because an
 * anchor resets pivot and position, and a margin is reckoned from anchors and pivot. Sizes and
 * margins are worked out for each axis, 0 across and 1 up, and differ between an axis whose two
 * anchors coincide and one that is stretched between them.
 */
#include "engine/assets/Rectangle.h"

namespace engine {

namespace {

// Starts in the middle, and each word but "stretch" changes one axis at most: "left" alone gives
// (0, 0.5) for both corners. The order of words matters only when two set the same axis; then the
// later one wins.
struct Anchor {
  Vec2 min{0.5f}, max{0.5f};

  void Set(int axis, float from, float to) { min[axis] = from, max[axis] = to; }
  void Read(std::string_view word) {
    if (word == "left" || word == "bottom") {
      Set(word == "bottom", 0, 0);
    } else if (word == "right" || word == "top") {
      Set(word == "top", 1, 1);
    } else if (word == "wide" || word == "tall") {
      Set(word == "tall", 0, 1);
    } else if (word == "stretch") {
      min = Vec2(0), max = Vec2(1);
    } else if (word != "center") {
      throw ArgumentError("'" + std::string(word) + "' is no anchor");
    }
  }
};

Vec2 ReadPair(const json::Value& json) { return {float(json[0].AsReal()), float(json[1].AsReal())}; }

Anchor ReadAnchor(const json::Value& json) {
  Anchor anchor;
  if (json.IsArray()) {
    bool both = json[0].IsArray();
    anchor.min = ReadPair(both ? json[0] : json);
    anchor.max = both ? ReadPair(json[1]) : anchor.min;
    return anchor;
  }
  std::string_view words = json.AsText();
  while (!words.empty()) {
    anchor.Read(words.substr(0, words.find(' ')));
    // Drops the word and its space: "top left" loses 4 characters, then "left" all 4, as npos is
    // cut to size - 1. Two spaces in a row give an empty word, which throws.
    words.remove_prefix(std::min(words.find(' '), words.size() - 1) + 1);
  }
  return anchor;
}

void SetAnchor(const Anchor& anchor, RectTransform& place) {
  constexpr float usual = 100;
  Vec2 size = place.SizeDelta();
  for (int axis : {0, 1}) {
    bool was = place.AnchorMin()[axis] != place.AnchorMax()[axis], is = anchor.min[axis] != anchor.max[axis];
    // On a stretched axis the size is a difference to the parent, otherwise a length, so the old
    // number means nothing after a change from one to the other. An axis that stays as it was
    // keeps its size.
    if (is != was) size[axis] = is ? 0 : usual;
  }
  place.SetAnchors(anchor.min, anchor.max);
  place.SetPivot((anchor.min + anchor.max) / 2.0f);
  place.SetSizeDelta(size);
  place.SetAnchoredPosition(Vec2(0));
}

/// Margins that the place had before don't count.
void ForgetMargin(RectTransform& place) {
  Vec2 position = place.AnchoredPosition(), size = place.SizeDelta();
  for (int axis : {0, 1}) {
    // SetMargin adds to what is there, so on a stretched axis the same margin read twice would
    // count twice.
    if (place.AnchorMin()[axis] != place.AnchorMax()[axis]) size[axis] = position[axis] = 0;
  }
  place.SetSizeDelta(size);
  place.SetAnchoredPosition(position);
}

void SetMargin(const json::Value& json, RectTransform& place) {
  float sides[4];  // left, bottom, right, top
  for (size_t i = 0; i < 4; ++i) sides[i] = float(json.IsArray() ? json[i].AsReal() : json.AsReal());
  Vec2 position = place.AnchoredPosition(), size = place.SizeDelta();
  for (int axis : {0, 1}) {
    // A side counts only where the anchor touches that edge. With 20 on the left alone, a
    // stretched axis and a pivot of 0.5, the size shrinks by 20 and the position moves by 10,
    // which leaves the right edge in place.
    float low = place.AnchorMin()[axis] == 0 ? sides[axis] : 0,
          high = place.AnchorMax()[axis] == 1 ? sides[axis + 2] : 0;
    if (place.AnchorMin()[axis] != place.AnchorMax()[axis]) {
      size[axis] -= low + high;
      position[axis] += low * (1 - place.Pivot()[axis]) - high * place.Pivot()[axis];
    } else {
      position[axis] += low - high;
    }
  }
  place.SetSizeDelta(size);
  place.SetAnchoredPosition(position);
}

}  // namespace

void ReadRectangle(const json::Value& json, RectTransform& place) {
  if (!json.IsObject()) return SetAnchor(ReadAnchor(json), place);
  // In this order, whatever theirs is: each rests on those before.
  if (auto* anchor = json.Find("anchor")) {
    SetAnchor(ReadAnchor(*anchor), place);
  } else if (json.Find("size") && place.AnchorMin() == Vec2(0) && place.AnchorMax() == Vec2(1)) {
    SetAnchor(Anchor(), place);  // a new one fills its parent, but what has a size lies in the middle
  }
  if (auto* pivot = json.Find("pivot")) place.SetPivot(ReadPair(*pivot));
  if (json.Find("margin")) ForgetMargin(place);
  if (auto* size = json.Find("size")) place.SetSizeDelta(ReadPair(*size));
  if (auto* position = json.Find("position")) place.SetAnchoredPosition(ReadPair(*position));
  if (auto* margin = json.Find("margin")) SetMargin(*margin, place);
  // Comes last, so the known members are already applied when this throws.
  for (const json::Member& member : json.Members()) {
    constexpr std::string_view known[] = {"anchor", "pivot", "size", "position", "margin"};
    if (std::ranges::find(known, member.name) == std::end(known)) {
      throw ArgumentError("a rectangle has no " + member.name);
    }
  }
}

}  // namespace engine
