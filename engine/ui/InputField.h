// A line that the player types.
#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Text.h"

namespace engine {

class InputField : public Control, public IPointerClick, public IDrag {
 public:
  enum class Content { Any, Integer, Alphanumeric, Name, Email };

  Event<const std::string&> ValueChanged;
  Event<const std::string&> EditEnded;  // the player left it, or pressed Enter

  Ref<Text> textComponent;
  Ref<Graphic> placeholder;  // seen while it is empty
  int characterLimit = 0;    // 0: none
  Content contentType = Content::Any;
  Color selectionColor{0, 0.529f, 0.498f, 0.45f};

  const std::string& Value() const { return text; }
  void SetValue(std::string value);
  void SetWithoutNotify(std::string value);

  bool IsFocused() const { return focused_; }
  void Focus();  // the caret stands at the end
  void Leave();

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void Draw(CanvasPainter& painter) override;

 protected:
  void OnEnable() override;
  void OnUpdate() override;
  void Deactivated() override;

 private:
  void Insert(std::string_view typed);
  void Press(const struct Typed& typed);
  void MoveCaret(int to, bool select);
  int CaretUnder(Vec2 screenPoint);
  void Show();

  std::string text;
  bool focused_ = false;
  int caret_ = 0, anchor_ = 0;  // bytes; between them lies what is selected
  double caretSince_ = 0;
  REFLECTED(InputField);
};

}  // namespace engine
