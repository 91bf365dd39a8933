/*
 * Reads an enumeration into a box, tests its number there and copies it to the target last;
 * writing keeps the plain form.
 */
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
  engine::Box read(*value.type);
  general.ReadPlain(json, read.place());
  const int64_t number = engine::GetWhole(read.place());
  // Zero in a flags type means that nothing is set and needs no name. Otherwise a name equal to
  // the digits, such as "7" for 7, marks an unknown number.
  const bool isNoFlag = value.type->isFlags && number == 0;
  if (!isNoFlag && value.type->EnumeratorName(number) == std::to_string(number))
    general.Fail(engine::Format("{0} is no {1}", number, value.type->name));
  engine::CopyValue(value, read.place());
}

}  // namespace Ortavia::Velodash
