// New faces and frames for the player.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class PlayerAccountBank;
class ProfileItem;
enum class EUnlockableItemType : int;

/// Gives each as soon as its condition is met, once.
class PlayerAccountContentUnlockManager final : public engine::Object {
 public:
  explicit PlayerAccountContentUnlockManager(engine::Ref<PlayerAccountBank> playerAccountBank)
      : _playerAccountBank(std::move(playerAccountBank)) {}
  void Initialize();
  void Dispose();

 private:
  void OnAvatarUnlocked(const ProfileItem& avatar);
  void OnFrameUnlocked(const ProfileItem& frame);
  static void Receive(EUnlockableItemType type, int id);

  const engine::Ref<PlayerAccountBank> _playerAccountBank;
  engine::Subscriptions listens_;
};

SERVICE(PlayerAccountContentUnlockManager, PlayerAccountContentUnlockManager);

}  // namespace Ortavia::Velodash
