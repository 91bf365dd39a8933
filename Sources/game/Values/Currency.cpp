#include "Sources/game/Values/Currency.h"

namespace Ortavia::Velodash {

REFLECT(Currency) {
  FIELD(Value);
  FIELD(Type);
}

std::string Currency::ToText() const { return std::to_string(Value) + " " + engine::NameOf(Type); }

}  // namespace Ortavia::Velodash
