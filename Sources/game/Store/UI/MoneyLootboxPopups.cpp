/*
 * Puts a lootbox popup in the place of the offer that leads to it, and brings the offer back
 * afterwards. ShowInfo and Give close the offer with a temporary hiding context, then open their
 * popup with an OnHidden built by ShowAgain. Only Give rolls the lootbox and hands over the
 * result.
 */
#include "Sources/game/Store/UI/MoneyLootboxPopups.h"

#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/Screens/RewardsPopups/LootboxInfoPopup.h"
#include "Sources/game/Screens/RewardsPopups/LootboxRewardPopup.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

/// Unset when the configs have none.
static std::optional<LootboxChest> Lootbox() {
  auto parameters = ParametersOf<RewardsAndProgressionGameParameters>();
  return parameters ? parameters->data.NotEnoughMoneyLootbox : std::nullopt;
}

static engine::Action<> ShowAgain(const engine::Ref<UIWindowParameters>& owner,
                                  const UIPopupWindowBase& offer, const std::function<bool()>& comesBack) {
  // Keeps the offer's type and parameters instead of the popup, which is closed by then. The
  // copied comesBack is asked only when the lootbox popup hides, so an offer that ended meanwhile
  // stays away.
  return {owner, [comesBack, type = &engine::TypeOf(offer), own = offer.WindowParameters()] {
            using enum EPopupShowingContexts;
            if (!comesBack()) return;
            The::UIController()->Popups().ShowPopup(
                *type, StartScreen | Garage | CarUpgradeScreen | CarPurchaseScreen, own,
                EPopupEnqueueBehaviourType::RemoveLastAndEnqueueNew);
          }};
}

void MoneyLootboxPopups::ShowInfo(UIPopupWindowBase& offer, const std::function<bool()>& comesBack) {
  const std::optional<LootboxChest> lootbox = Lootbox();
  // Without a lootbox the offer stays open here, while Give closes it in any case.
  if (!lootbox) return;
  offer.SetWindowHidingContext(EWindowHidingContext::Temporary);
  offer.Close();
  auto parameters = engine::New<LootboxInfoPopup::Parameters>();
  parameters->LootboxChest = *lootbox;
  parameters->OpenType = OpenType::Manual;
  parameters->OnHidden = ShowAgain(parameters, offer, comesBack);
  The::UIController()->ShowPopup<LootboxInfoPopup>(EPopupShowingContexts::All, parameters);
}

void MoneyLootboxPopups::Give(UIPopupWindowBase& offer, const std::function<bool()>& comesBack) {
  const std::optional<LootboxChest> lootbox = Lootbox();
  // Temporary only if a lootbox popup follows; otherwise the offer closes for good, as nothing
  // would bring it back.
  if (lootbox) offer.SetWindowHidingContext(EWindowHidingContext::Temporary);
  offer.Close();
  if (!lootbox) return;
  auto parameters = engine::New<LootboxRewardPopup::Parameters>();
  parameters->OpenType = OpenType::Manual;
  parameters->ChestSize = lootbox->chestSize;
  parameters->RewardItems = {lootbox->RollLootbox()};
  parameters->OverrideItemSource = parameters->OverrideItemSourceX2 = ERewardItemSource::MoneyOfferLootbox;
  parameters->ShowDoubleRewardButton = false;
  parameters->OnHidden = ShowAgain(parameters, offer, comesBack);
  // Comes before ShowPopup, so the reward doesn't depend on what the player does with the popup.
  parameters->GiveNow();
  The::UIController()->ShowPopup<LootboxRewardPopup>(EPopupShowingContexts::All, parameters);
}

}  // namespace Ortavia::Velodash
