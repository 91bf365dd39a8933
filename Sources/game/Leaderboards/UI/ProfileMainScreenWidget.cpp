/*
 * Shows the player's own card on the start screen while the leaderboards are enabled, and opens
 * his account on a click. UpdateVisibility decides whether it is seen and listens for changes of
 * avatar, frame and items; each of them fills the card anew.
 */
#include "Sources/game/Leaderboards/UI/ProfileMainScreenWidget.h"

#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Leaderboards/UI/PlayerAccountBasicInfoUI.h"
#include "Sources/game/Leaderboards/UI/UIPlayerAccountScreen.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(ProfileMainScreenWidget) {
  BASE(Component);
  FIELD(playerAccountBasicInfoUI);
  METHOD(OpenProfile);
}

void ProfileMainScreenWidget::OpenProfile() { UIPlayerAccountScreen::OpenOwn(); }

void ProfileMainScreenWidget::UpdateVisibility() {
  const bool isEnabled = The::LeaderboardsParameters()->IsFeatureEnabled();
  sceneObject().SetActive(isEnabled);
  // Cleared before the early return, so a hidden widget listens to nothing, and repeated calls
  // don't make one change refresh the card several times.
  listens_.Clear();
  if (!isEnabled) return;
  PlayerAccount& account = The::PlayerProfile()->PlayerAccount();
  for (auto* look : {&account.avatarId, &account.avatarFrameId})
    listens_.To(look->OnValueChanged, {this, [this](int) { Refresh(); }});
  listens_.To(The::ItemEvents()->ItemReceived, {this, [this](int, EUnlockableItemType, EUnlockSource,
                                                             EItemUnlockCurrencySource) { Refresh(); }});
  // Takes in what changed while nothing was listening.
  Refresh();
}
void ProfileMainScreenWidget::Refresh() {
  playerAccountBasicInfoUI->SetPlayerInfo(*engine::New<OwnPlayerInfo>());
}

}  // namespace Ortavia::Velodash
