/*
 * Copies JSON values onto a profile item and links the item to its unlock condition.
 * InitializeCondition starts the condition, then forwards its event through OnUnlockConditionMet;
 * Dispose drops the subscription before disposing of the condition.
 */
#include "Sources/game/Data/Account/ProfileItem.h"

namespace Ortavia::Velodash {

REFLECT(ProfileItemJson) {
  FIELD(id);
  FIELD(unlockSource);
  FIELD(localizedName);
  FIELD(unlockCondition);
}
REFLECT(ProfileItem) {
  FIELD(id);
  FIELD(unlockSource);
  FIELD(localizedName);
  FIELD(unlockTooltip);
  FIELD(unlockCondition);
}

void ProfileItem::Patch(const ProfileItemJson& json) {
  id = json.id;
  unlockSource = json.unlockSource;
  localizedName = json.localizedName;
  // Replaces the wrapper but leaves listens_ alone, so patch before InitializeCondition
  // subscribes.
  unlockCondition = json.unlockCondition;
}
void ProfileItem::InitializeCondition() {
  if (!unlockCondition.condition) return;
  unlockCondition.condition->Init();
  listens_.To<&ProfileItem::OnConditionIsMet>(unlockCondition.condition->OnConditionIsMet, this);
}
void ProfileItem::Dispose() {
  if (!unlockCondition.condition) return;
  listens_.Clear();
  unlockCondition.condition->Dispose();
}

}  // namespace Ortavia::Velodash
