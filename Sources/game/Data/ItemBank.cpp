/*
 * Writes to the error log, without stopping the caller, when an id isn't in a bank or a JSON list
 * differs in length from its bank.
 */
#include "Sources/game/Data/ItemBank.h"

#include "engine/core/Format.h"

namespace Ortavia::Velodash {

void LogMissingItem(std::string_view format, int id) { engine::LogError(engine::Format(format, id)); }

void CheckCount(size_t entries, size_t items, std::string_view bank) {
  if (entries == items) return;
  engine::LogError(engine::Format("{0}: {1} entries for {2} items", bank, entries, items));
}

}  // namespace Ortavia::Velodash
