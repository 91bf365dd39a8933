// What both serializers write alike: numbers, booleans, texts and enumerators.
#pragma once

#include "engine/json/Value.h"
#include "engine/reflection/Type.h"

namespace engine::json {

bool IsScalar(const TypeInfo& type);
Value WriteScalar(Place place, bool enumeratorNames = false);
/// Takes also what means the same, as "5" for 5, unless it is strict. Throws an Error for anything else.
void ReadScalar(const Value& json, Place place, bool strict = false);

}  // namespace engine::json
