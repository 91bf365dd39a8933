/*
 * Edits one line of UTF-8 text with a caret and an anchor, both byte positions, between which the
 * selection lies. A click gives the focus; from then on each update first looks for a touch
 * outside, which ends the editing, and then hands the typed keys to Press. Typing, deleting,
 * cutting and pasting all go through Insert, which replaces the selection, filters, shows the
 * result and raises ValueChanged last.
 */
#include "engine/ui/InputField.h"

#include "engine/host/Device.h"
#include "engine/host/Input.h"
#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasPainter.h"

namespace engine {

// Characters are counted by the bytes that begin one.
static bool Begins(char c) { return (c & 0xC0) != 0x80; }
// Goes at least one byte and then over the bytes that continue a character: in "aé" from 1 to 3.
// At the end it stays.
static int Next(const std::string& text, int at) {
  if (at < std::ssize(text)) ++at;
  while (at < std::ssize(text) && !Begins(text[at])) ++at;
  return at;
}
static int Previous(const std::string& text, int at) {
  if (at > 0) --at;
  while (at > 0 && !Begins(text[at])) --at;
  return at;
}

static bool IsAllowed(InputField::Content content, const std::string& character, const std::string& before) {
  unsigned char c = character[0];
  // Control characters are refused for every kind of content, so line breaks and tabs in a pasted
  // text fall out.
  if (c < 0x20 || c == 0x7F) return false;
  // Every byte from 0x80 up counts as a letter, so characters outside ASCII pass wherever letters
  // do.
  bool digit = c >= '0' && c <= '9', letter = c >= 0x80 || std::isalpha(c);
  switch (content) {
    case InputField::Content::Any:
      return true;
    case InputField::Content::Integer:
      // A minus passes only while nothing stands before the caret.
      return digit || (c == '-' && before.empty());
    case InputField::Content::Alphanumeric:
      return digit || letter;
    case InputField::Content::Name:
      return digit || letter || c == ' ' || c == '_' || c == '-' || c == '\'';
    case InputField::Content::Email:
      return c < 0x80 && (digit || letter || std::strchr("@.!#$%&'*+-/=?^_`{|}~", c));
  }
  return true;
}

void InputField::OnEnable() { Show(); }

void InputField::SetWithoutNotify(std::string value) {
  text = std::move(value);
  caret_ = anchor_ = std::min<int>(caret_, int(text.size()));
  Show();
}

void InputField::SetValue(std::string value) {
  if (value == text) return;
  SetWithoutNotify(std::move(value));
  ValueChanged(text);
}

void InputField::Show() {
  if (textComponent) {
    // Typed markup has to show as it is, and positions in the component have to match the bytes of
    // the text here.
    textComponent->richText = false;
    textComponent->text = text;
  }
  if (placeholder) placeholder->SetEnabled(text.empty());
}

void InputField::Focus() {
  if (!IsInteractable()) return;
  focused_ = true;
  MoveCaret(int(text.size()), false);
}

void InputField::Leave() {
  // The focus is gone before the event is raised, so a handler that calls Leave again doesn't
  // raise it twice.
  if (!std::exchange(focused_, false)) return;
  EditEnded(text);
}

void InputField::Deactivated() {
  Control::Deactivated();
  // The focus is dropped without EditEnded.
  focused_ = false;
}

void InputField::MoveCaret(int to, bool select) {
  caret_ = to;
  if (!select) anchor_ = to;
  // Blinking starts anew, so the caret is visible right after each move.
  caretSince_ = Time::Unscaled();
}

void InputField::OnPointerDown(const PointerEvent& event) {
  Control::OnPointerDown(event);
  if (focused_) MoveCaret(CaretUnder(event.position), false);
}

void InputField::OnPointerClick(const PointerEvent&) {
  // Focusing again would throw the caret to the end and lose the place that OnPointerDown has just
  // given it.
  if (!focused_) Focus();
}

void InputField::OnDrag(const PointerEvent& event) {
  if (focused_) MoveCaret(CaretUnder(event.position), true);
}

int InputField::CaretUnder(Vec2 screenPoint) {
  return textComponent ? std::clamp(textComponent->ByteAt(screenPoint), 0, int(text.size())) : 0;
}

void InputField::OnUpdate() {
  if (!focused_) return;
  for (const Touch& touch : Input::Touches()) {
    Ref<SceneObject> under =
        touch.phase == Touch::Phase::Began ? Canvas::Topmost(touch.position).object : nullptr;
    if (touch.phase == Touch::Phase::Began && !(under && under->transform().IsChildOf(transform())))
      return Leave();
  }
  // Goes through a copy, since Press raises events whose handlers may do anything. After Enter the
  // focus is gone and the remaining keys are dropped.
  for (const Typed& typed : std::vector<Typed>(Input::Keys())) {
    if (!focused_) return;
    Press(typed);
  }
}

void InputField::Press(const Typed& typed) {
  if (!typed.text.empty()) return Insert(typed.text);
  int first = std::min(caret_, anchor_), last = std::max(caret_, anchor_);
  switch (typed.key) {
    case Key::Enter:
    case Key::Tab:
    case Key::Back:
      return Leave();
    case Key::Space:  // comes as text
      return;
    case Key::Left:
      return MoveCaret(Previous(text, caret_), typed.shift);
    case Key::Right:
      return MoveCaret(Next(text, caret_), typed.shift);
    case Key::Home:
    case Key::Up:
      return MoveCaret(0, typed.shift);
    case Key::End:
    case Key::Down:
      return MoveCaret(int(text.size()), typed.shift);
    case Key::SelectAll:
      // The anchor is set by hand, since MoveCaret moves only the caret while selecting.
      anchor_ = 0;
      return MoveCaret(int(text.size()), true);
    case Key::Backspace:
      // With nothing selected, the character before the caret is selected first, and the empty
      // insert then removes it. At the start of the text both stay at 0 and Insert finds nothing
      // to do.
      if (first == last) anchor_ = Previous(text, caret_);
      return Insert("");
    case Key::Delete:
      if (first == last) anchor_ = Next(text, caret_);
      return Insert("");
    case Key::Copy:
    case Key::Cut:
      if (first == last) return;
      Device::SetClipboard(text.substr(first, last - first));
      if (typed.key == Key::Cut) Insert("");
      return;
    case Key::Paste:
      return Insert(Device::Clipboard());
  }
}

void InputField::Insert(std::string_view typed) {
  int first = std::min(caret_, anchor_), last = std::max(caret_, anchor_);
  std::string next = text.substr(0, first), rest = text.substr(last);
  auto count = [](const std::string& s) { return std::ranges::count_if(s, Begins); };
  std::string input(typed);
  for (int at = 0; at < std::ssize(input);) {
    int end = Next(input, at);
    std::string character = input.substr(at, end - at);
    at = end;
    // The limit counts characters on both sides of the caret: with a limit of 5, "xyz" put into
    // the middle of "abcd" gives "abxcd".
    if (characterLimit > 0 && count(next) + count(rest) >= characterLimit) break;
    // A refused character is skipped and the rest goes on: "1a2" becomes "12" in an Integer field.
    if (IsAllowed(contentType, character, next)) next += character;
  }
  int caret = int(next.size());
  next += rest;
  if (next == text && caret == caret_) return;
  bool changed = next != text;
  text = std::move(next);
  MoveCaret(caret, false);
  Show();
  if (changed) ValueChanged(text);
}

void InputField::Draw(CanvasPainter& painter) {
  if (!focused_ || !textComponent) return;
  // The text stands on a child; its places are turned into this object's.
  auto here = [&](int byte) {
    Rect caret = textComponent->CaretAt(byte);
    Vec3 corner = transform().PointToLocal(textComponent->transform().PointToWorld({caret.x, caret.y, 0}));
    return Rect{corner.x, corner.y, 0, caret.height};
  };
  // Ordered by position, because the caret may stand before the anchor when the player selects to
  // the left.
  Rect from = here(std::min(caret_, anchor_)), to = here(std::max(caret_, anchor_));
  if (caret_ != anchor_) painter.Quad({from.x, from.y, to.x - from.x, from.height}, selectionColor);
  // Half a second on, half a second off, counted from the last move.
  if (std::fmod(Time::Unscaled() - caretSince_, 1.0) < 0.5) {
    Rect caret = caret_ < anchor_ ? from : to;
    painter.Quad({caret.x - 2, caret.y, 4, caret.height}, textComponent->color);
  }
}

REFLECT(InputField) {
  BASE(Control);
  FIELD(textComponent);
  FIELD(placeholder);
  FIELD(characterLimit);
  FIELD(contentType);
  FIELD(selectionColor);
  FIELD(text);
}

}  // namespace engine
