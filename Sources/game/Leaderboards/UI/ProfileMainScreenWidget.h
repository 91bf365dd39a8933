// The player's face on the start screen leads to his account.
#pragma once

#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class PlayerAccountBasicInfoUI;

/// Seen once the player is on a ladder.
class ProfileMainScreenWidget : public engine::Component {
 public:
  engine::Ref<PlayerAccountBasicInfoUI> playerAccountBasicInfoUI;

  void OpenProfile();
  /// Its owner calls this each time that the screen is shown.
  void UpdateVisibility();

 private:
  void Refresh();
  engine::Subscriptions listens_;  // to the profile of now
  REFLECTED(ProfileMainScreenWidget);
};

}  // namespace Ortavia::Velodash
