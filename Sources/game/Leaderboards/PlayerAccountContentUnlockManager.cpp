/*
 * Gives the player avatars and frames whose conditions are met. Initialize prepares and listens to
 * every item of the bank, then goes through them again for conditions that were met already. Both
 * ways end in Receive, which skips what the player has.
 */
#include "Sources/game/Leaderboards/PlayerAccountContentUnlockManager.h"

#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"

namespace Ortavia::Velodash {

using Manager = PlayerAccountContentUnlockManager;

void Manager::Initialize() {
  const auto& avatars = _playerAccountBank->avatars->ItemsT();
  const auto& frames = _playerAccountBank->frames->ItemsT();
  for (const auto& avatar : avatars) {
    avatar->InitializeCondition();
    listens_.To<&Manager::OnAvatarUnlocked>(avatar->OnUnlockConditionMet, this);
  }
  for (const auto& frame : frames) {
    frame->InitializeCondition();
    listens_.To<&Manager::OnFrameUnlocked>(frame->OnUnlockConditionMet, this);
  }
  // An item without a condition is never given here. A condition that throws an engine error is
  // logged and counts as not met, so the remaining items are still checked.
  auto isMet = [](const ProfileItem& item) {
    try {
      return item.unlockCondition.condition && item.unlockCondition.condition->IsConditionMet();
    } catch (const engine::Error&) {  // a remote one may ask for what the game doesn't know
      engine::LogException(std::current_exception(), "what " + std::to_string(item.id) + " takes");
      return false;
    }
  };
  // By now all avatars and frames are listened to, so a condition that is met through a gift of
  // this pass is heard too.
  for (const auto& avatar : avatars) {
    if (isMet(*avatar)) OnAvatarUnlocked(*avatar);
  }
  for (const auto& frame : frames) {
    if (isMet(*frame)) OnFrameUnlocked(*frame);
  }
}

void Manager::Dispose() {
  // Stops listening before the items are disposed, so none of them can still lead to a gift.
  listens_.Clear();
  for (const auto& avatar : _playerAccountBank->avatars->ItemsT()) avatar->Dispose();
  for (const auto& frame : _playerAccountBank->frames->ItemsT()) frame->Dispose();
}

void Manager::OnAvatarUnlocked(const ProfileItem& avatar) {
  Receive(EUnlockableItemType::ProfileAvatar, avatar.id);
}
void Manager::OnFrameUnlocked(const ProfileItem& frame) {
  Receive(EUnlockableItemType::ProfileFrame, frame.id);
}
void Manager::Receive(EUnlockableItemType type, int id) {
  // The same item may come from its event and from the second pass of Initialize; this check keeps
  // it from being given twice.
  if (The::PlayerProfile()->GetUnlockedItemData(type).IsReceived(id)) return;
  UnlockCommonHelper::ReceiveItem(type, id, EUnlockSource::Progress, EItemUnlockCurrencySource::Free, false);
}

}  // namespace Ortavia::Velodash
