/*
 * Gives an amount its reflection data, its check and its text.
 */
#include "Sources/game/Values/Currency.h"

#include "engine/json/Value.h"

namespace Ortavia::Velodash {

REFLECT(Currency) {
  FIELD(Value);
  FIELD(Type);
}

/// Only configs hold one.
void Currency::RefuseFaults() const {
  // 0 passes, so something may be free; -1 throws.
  if (Value < 0) throw engine::json::Error("a price below 0");
}

std::string Currency::ToText() const { return std::to_string(Value) + " " + engine::NameOf(Type); }

}  // namespace Ortavia::Velodash
