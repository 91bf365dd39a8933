// Lists and maps as remote configs write them.
#pragma once

#include "engine/json/General.h"

namespace Ortavia::Velodash {

/// Writes a list as such, and also reads {"data": [...]}; nothing is an empty list.
const engine::json::Converter& ReferenceJsonListConverter();

/// For a SerializableDictionary: {"_serialized": [{"K": key, "V": value}]}. Of two equal keys the later
/// counts.
const engine::json::Converter& SerializableDictionaryJsonConverter();

}  // namespace Ortavia::Velodash
