// What a document of content refers to, found without making anything of it.
#pragma once

#include <string>
#include <vector>

#include "engine/json/Value.h"
#include "engine/reflection/Type.h"

namespace engine {

struct Need {
  std::string address;
  const TypeInfo* type;  // unset: a picture or a model, and only the reader will know as what
  bool isPart = false;   // a template that becomes a part of this one
};

/// From any thread. Some may be missing: a converter alone knows what it reads.
std::vector<Need> NeedsOf(const json::Value& document);

/// Null for what begins with a small letter: only components and assets are written with their class names.
const TypeInfo* FindClass(std::string_view name);

}  // namespace engine
