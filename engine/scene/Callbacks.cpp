/*
 * Finds out which callbacks a component's class overrides and hands trigger and contact events to
 * those that do. The answer is a mask with one bit per method, in the order of the List, and it is
 * tested before a callback is called. What a callback throws ends in LogFault, so the loop in
 * CallAll goes on to the next component.
 */
#include "engine/scene/Callbacks.h"

#include <cstring>

#include "engine/core/Log.h"

namespace engine {

/// A pointer to a virtual method holds its place in the class's table (Itanium ABI): so the tables of two
/// classes tell what one of them overrides.
template <auto... methods>
uint32_t Callbacks::List<methods...>::Overrides(const Component& component) {
  static constexpr size_t count = sizeof...(methods);
  using Entries = std::array<void*, count>;
  auto read = [](const Component& from) {
    void* const* table;
    std::memcpy(&table, static_cast<const void*>(&from), sizeof(table));
    // The first word of such a method pointer is the byte offset in the table, plus one in the
    // common form of the ABI. The division drops that one: with pointers of 8 bytes, 17 / 8 is
    // entry 2.
    return Entries{table[std::bit_cast<std::array<size_t, 2>>(methods)[0] / sizeof(void*)]...};
  };
  struct Plain final : Component {};
  static const Entries plain = read(Plain());
  Entries own = read(component);
  uint32_t overrides = 0;
  for (size_t i = 0; i < count; ++i) overrides |= uint32_t(own[i] != plain[i]) << i;
  return overrides;
}

uint32_t Callbacks::OverridesOf(const Component& component) { return All::Overrides(component); }

// Must run inside a catch block, as it logs the current exception. A callback may have ended its
// own component, which leaves sceneObject_ null: the text then begins with the type.
void Callbacks::LogFault(const Component& component, std::string_view method) {
  std::string text = component.sceneObject_ ? component.sceneObject_->Path() + ": " : "";
  text += TypeOf(component).name;
  text += "." + std::string(method.substr(method.rfind(':') + 1));
  LogException(std::current_exception(), text);
}

void Callbacks::RaiseTrigger(SceneObject& object, Touch touch, Collider& other) {
  switch (touch) {
    case Touch::Enter:
      return CallAll<&Component::OnTriggerEnter>(object, other);
    case Touch::Stay:
      return CallAll<&Component::OnTriggerStay>(object, other);
    case Touch::Exit:
      return CallAll<&Component::OnTriggerExit>(object, other);
  }
}

void Callbacks::RaiseContact(SceneObject& object, Touch touch, const Contact& contact) {
  switch (touch) {
    case Touch::Enter:
      return CallAll<&Component::OnContactEnter>(object, contact);
    case Touch::Stay:
      return CallAll<&Component::OnContactStay>(object, contact);
    case Touch::Exit:
      return CallAll<&Component::OnContactExit>(object, contact);
  }
}

bool Callbacks::HearsTrigger(const SceneObject& object, Touch touch) {
  constexpr uint32_t enter = All::Bit<&Component::OnTriggerEnter>();
  // Relies on Enter, Stay and Exit having the same order in Touch and in All: OnTriggerEnter is
  // bit 8, so Exit tests bit 10.
  return object.overrides_ & (enter << int(touch));
}
bool Callbacks::HearsContact(const SceneObject& object, Touch touch) {
  constexpr uint32_t enter = All::Bit<&Component::OnContactEnter>();
  return object.overrides_ & (enter << int(touch));
}

}  // namespace engine
