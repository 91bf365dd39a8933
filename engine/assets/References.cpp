/*
 * Translates between the texts by which JSON refers to objects and the objects themselves. Find
 * loads an asset, or for an '@' searches the tree upwards from the object that refers; NameOf goes
 * the other way and prefers an asset's address to a path.
 */
#include "engine/assets/References.h"

#include <charconv>

#include "engine/assets/Assets.h"

namespace engine {

/// The object itself, or the component at `index` among those of the class.
static Ref<Object> FindFitting(SceneObject& object, const ReferenceAccess& wanted, size_t index) {
  // An object that fits by itself wins, whatever the index says.
  if (TypeOf(object).Is(*wanted.declared)) return &object;
  for (const Ref<Component>& component : object.Components()) {
    // The index goes down only at components that fit: with 1, the first is passed over and the
    // second returned.
    if (TypeOf(*component).Is(*wanted.declared) && index-- == 0) return component;
  }
  return {};
}

/// A path may begin with the name of an object above, too.
static const Transform* FindNearest(const Transform* from, std::string_view path) {
  if (path.empty()) return from;
  std::string_view first = path.substr(0, path.find('/'));
  for (; from; from = from->Parent()) {
    if (const Transform* found = from->FindBelow(path)) return found;
    if (from->Name() != first) continue;
    // When the first name isn't the whole path a '/' follows it, so skipping one more character
    // stays within the text.
    const Transform* found = first == path ? from : from->Find(path.substr(first.size() + 1));
    if (found) return found;
  }
  return nullptr;
}

Ref<Object> References::Find(std::string_view text, const TypeInfo& type) {
  const ReferenceAccess& wanted = *type.reference;
  if (!text.starts_with('@')) {
    const TypeInfo* declared = wanted.DeclaredType();
    return Assets::Read(text, declared ? *declared : TypeOf<Asset>());
  }
  if (!from_) return {};  // a config stands in no tree
  size_t number = 1;
  // In "@A/B#2" the '#' is at 4, the path "A/B" and the number 2. Without a '#' the path runs to
  // the end and the number stays 1, as it does when no digits follow.
  size_t hash = std::min(text.find('#'), text.size());
  std::string_view path = text.substr(1, hash - 1);
  if (hash < text.size()) std::from_chars(text.data() + hash + 1, text.data() + text.size(), number);
  const Transform* found = FindNearest(&from_->transform(), path);
  return found ? FindFitting(found->sceneObject(), wanted, number - 1) : Ref<Object>();
}

std::optional<std::string> References::NameOf(const Object& object) {
  if (auto* asset = dynamic_cast<const Asset*>(&object); asset && !asset->Address().empty())
    return asset->Address();
  auto* component = dynamic_cast<const Component*>(&object);
  auto* target = component ? &component->sceneObject() : dynamic_cast<const SceneObject*>(&object);
  if (!target) return std::nullopt;
  if (&target->transform().Root() != &from_->transform().Root()) {
    std::string address = Assets::AddressOf(*target);
    if (!address.empty()) return address;
  }
  std::string name = target == from_ ? "" : target->Path();
  size_t number = 1;
  for (const Ref<Component>& other : target->Components()) {
    if (!component || &*other == component) break;
    // Counts the earlier components of exactly this type. For an object the loop breaks at once,
    // and no number is written.
    number += &TypeOf(*other) == &TypeOf(*component);
  }
  return "@" + name + (number > 1 ? "#" + std::to_string(number) : "");
}

void References::Report(const std::string& path, const std::string& message) {
  throw json::Error(message, path);
}

}  // namespace engine
