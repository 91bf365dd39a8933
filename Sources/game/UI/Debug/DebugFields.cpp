/*
 * Lets widgets show and change one field of a live object through reflection. Init works out the
 * field's address, shows its current value and only then listens for changes, which are written
 * straight into the object.
 */
#include "Sources/game/UI/Debug/DebugFields.h"

#include "engine/core/Format.h"
#include "engine/core/Strings.h"

namespace Ortavia::UI {

REFLECT(BaseClassFieldUI) {
  BASE(Component);
  FIELD(fieldNameLabel);
}
REFLECT(EnumFieldUI) {
  BASE(BaseClassFieldUI);
  FIELD(enumDropdownUI);
}
REFLECT(FloatFieldUI) {
  BASE(BaseClassFieldUI);
  FIELD(inputField);
}

// The address is kept for later writes, so the object has to outlive the widget's use of it.
void BaseClassFieldUI::Init(const engine::FieldInfo& fieldInfo, engine::Place fieldParent) {
  field_ = {static_cast<char*>(fieldParent.address) + fieldInfo.offset, &fieldInfo.type()};
  fieldNameLabel->SetValue(std::string(fieldInfo.name));
}

void EnumFieldUI::Init(const engine::FieldInfo& fieldInfo, engine::Place fieldParent) {
  BaseClassFieldUI::Init(fieldInfo, fieldParent);
  std::vector<std::string> names;
  int selected = 0;
  for (const engine::Enumerator& enumerator : Field().type->enumerators) {
    // Taken before the name is added, so it is that name's index. A value without an enumerator
    // leaves 0.
    if (enumerator.value == engine::GetWhole(Field())) selected = int(names.size());
    names.emplace_back(enumerator.name);
  }
  enumDropdownUI->SetOptions(std::move(names));
  enumDropdownUI->SetWithoutNotify(selected);
  enumDropdownUI->ValueChanged.Subscribe<&EnumFieldUI::OnValueChanged>(this);
}
void EnumFieldUI::OnValueChanged(int index) {
  // The dropdown gives a position, not a value: with values 1, 2 and 4, index 2 writes 4.
  engine::SetWhole(Field(), Field().type->enumerators.at(size_t(index)).value);
}

void FloatFieldUI::Init(const engine::FieldInfo& fieldInfo, engine::Place fieldParent) {
  BaseClassFieldUI::Init(fieldInfo, fieldParent);
  // The cast is unchecked, so only float fields may come here.
  inputField->SetWithoutNotify(engine::Format("{0}", *static_cast<float*>(Field().address)));
  inputField->ValueChanged.Subscribe<&FloatFieldUI::OnValueChanged>(this);
}
void FloatFieldUI::OnValueChanged(const std::string& text) {
  // Text that doesn't parse leaves the field as it was.
  if (std::optional<float> value = engine::TryParse<float>(text))
    *static_cast<float*>(Field().address) = *value;
}

}  // namespace Ortavia::UI
