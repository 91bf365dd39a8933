// What nobody may write into a config. The records of configs ask for it once they are read, in their
// RefuseFaults(): then the text is refused, and the error names the place. What is switched off may hold
// anything: see their Uses().
#pragma once

#include "engine/json/General.h"

namespace Ortavia::Velodash {

struct RewardItem;
enum class EUnlockableItemType : int;

inline void Refuse(bool isFaulty, const char* fault) {
  if (isFaulty) throw engine::json::Error(fault);
}
/// A reward that would give nothing.
void RefuseFaulty(const RewardItem& reward);
/// While the catalogue isn't loaded yet, any item may be in it.
void RefuseMissing(EUnlockableItemType type, int itemId);

}  // namespace Ortavia::Velodash
