#include "Sources/game/Values/Currency.h"

namespace Ortavia::Velodash {

REFLECT(Currency) {
  FIELD(Value);
  FIELD(Type);
}

std::string Currency::ToText() const {
  return std::to_string(Value) + " " + engine::TypeOf<ECurrencyType>().EnumeratorName(int64_t(Type));
}

}  // namespace Ortavia::Velodash
