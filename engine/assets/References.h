// How JSON refers to what it doesn't hold.
#pragma once

#include "engine/json/General.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// "@Top/Level" is an object, or its first component that fits the field, "@Top/Level#2" the second one. It
/// is looked for below the object that refers to it, then below each object above that: the nearest one
/// counts. "@" alone is the object itself. Any other text is the address of an asset.
///
///   References references(component->sceneObject());
///   json::ReadInto(*component, text, {.content = &references});
class References : public json::Content {
 public:
  explicit References(const SceneObject& from) : from_(&from) {}

  Ref<Object> Find(std::string_view text, const TypeInfo& reference) override;
  std::optional<std::string> NameOf(const Object& object) override;
  /// Throws it as a json::Error.
  void Report(const std::string& path, const std::string& message) override;

 protected:
  References() = default;
  const SceneObject* from_ = nullptr;
};

}  // namespace engine
