#include "Sources/game/RemoteConfigs/KnownEnumerators.h"

#include "engine/core/Format.h"

using engine::Place;
namespace json = engine::json;

namespace Ortavia::Velodash {

bool KnownEnumerators::IsFor(const engine::TypeInfo& type) const {
  return type.kind == engine::TypeKind::Enumeration;
}
json::Value KnownEnumerators::Write(Place value, json::General& general) const {
  return general.WritePlain(value);
}
void KnownEnumerators::Read(const json::Value& json, Place value, json::General& general) const {
  general.ReadPlain(json, value);
  const int64_t number = engine::GetWhole(value);
  const bool isNoFlag = value.type->isFlags && number == 0;
  if (!isNoFlag && value.type->EnumeratorName(number) == std::to_string(number))
    general.Fail(engine::Format("{0} is no {1}", number, value.type->name));
}

}  // namespace Ortavia::Velodash
