// One choice out of a list that opens.
#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Text.h"

namespace engine {

class Dropdown : public Control, public IPointerClick {
 public:
  Event<int> ValueChanged;
  std::vector<std::string> options;
  Ref<Text> caption;
  Ref<SceneObject> list;  // shown while it is open
  Ref<Button> item;       // in the list; copied for each option, its first text takes the words

  int Value() const { return value; }
  void SetValue(int value);
  void SetWithoutNotify(int value);
  void SetOptions(std::vector<std::string> options);  // the first is chosen

  bool IsOpen() const { return open_; }
  void Open();
  void Close();

  void OnPointerClick(const PointerEvent& event) override;

 protected:
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  void Show();
  std::vector<Ref<Button>> items_;
  bool open_ = false;
  int value = 0;
  REFLECTED(Dropdown);
};

}  // namespace engine
