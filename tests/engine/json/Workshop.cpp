/*
 * Registers the fields of the shared test types; their order here is the order in the expected
 * texts.
 */
#include "tests/engine/json/Workshop.h"

namespace Workshop {

REFLECT(Tool) { FIELD(strength); }
REFLECT(Wrench) {
  BASE(Tool);
  FIELD(size);
}
REFLECT(Slot) {
  FIELD(name);
  FIELD(price);
  FIELD(paint);
  FIELD(tool);
}
REFLECT(Bench) {
  FIELD(slots);
  FIELD(spare);
  FIELD(favourite);
  FIELD(limit);
  FIELD(opened);
}

}  // namespace Workshop
