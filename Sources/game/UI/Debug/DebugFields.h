// Lines of a developers' panel, each for one field of a living object.
#pragma once

#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"

namespace Ortavia::UI {

class BaseClassFieldUI : public engine::Component {
 public:
  engine::Ref<engine::Text> fieldNameLabel;
  /// The object must live as long as the line.
  virtual void Init(const engine::FieldInfo& fieldInfo, engine::Place fieldParent);

 protected:
  engine::Place Field() const { return field_; }

 private:
  engine::Place field_;
  REFLECTED(BaseClassFieldUI);
};

class EnumFieldUI : public BaseClassFieldUI {
 public:
  engine::Ref<engine::Dropdown> enumDropdownUI;
  void Init(const engine::FieldInfo& fieldInfo, engine::Place fieldParent) override;

 private:
  void OnValueChanged(int index);
  REFLECTED(EnumFieldUI);
};

/// What is no number changes nothing.
class FloatFieldUI : public BaseClassFieldUI {
 public:
  engine::Ref<engine::InputField> inputField;
  void Init(const engine::FieldInfo& fieldInfo, engine::Place fieldParent) override;

 private:
  void OnValueChanged(const std::string& text);
  REFLECTED(FloatFieldUI);
};

}  // namespace Ortavia::UI
