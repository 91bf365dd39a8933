// Ways to windows that many features lead to. Those to screens are in UIController.
#pragma once

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/UI/Windows/Base/UIPopupWindowsController.h"

namespace Ortavia::Velodash {

struct UIHelper {
  // The popup that shows a new car, as it fits the garage. It takes CarUnlockScreenUI::Parameters.
  static void ShowCarUnlockScreen(EPopupShowingContexts showingContext,
                                  engine::Ref<UIWindowParameters> windowParameters,
                                  EPopupEnqueueBehaviourType duplicatedPopupsEnqueueBehaviour = {});
  static void ShowCarUnlockScreenInCurrentContext(
      engine::Ref<UIWindowParameters> windowParameters,
      EPopupEnqueueBehaviourType duplicatedPopupsEnqueueBehaviour = {});
};

struct RedirectToItemReceivingUtils {
  /// To where the player gets an item. The contexts are those of a popup with an offer.
  static void RedirectToItemReceiving(EUnlockableItemType itemType, int itemId,
                                      EPopupShowingContexts contexts = EPopupShowingContexts::All);
};

}  // namespace Ortavia::Velodash
