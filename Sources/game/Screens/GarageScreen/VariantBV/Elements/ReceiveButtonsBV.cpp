/*
 * Decides which look of a tile's purchase, ad or get button is seen, and writes the numbers and
 * captions on them. The structs hold no state beyond their parts, so what is seen depends on the
 * last call. The Show methods pick the look from the selection, while the Write methods fill in
 * texts and can be called apart from them.
 */
#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/ReceiveButtonsBV.h"

#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "engine/scene/SceneObject.h"

using engine::Ref;

namespace Ortavia::Velodash {

// Shown and selected gives the button, shown and unselected the inactive look, and not shown hides
// both.
void ShowButton(const Ref<UI::AnimatedButton>& button, const Ref<engine::SceneObject>& inactive, bool shown,
                bool selected) {
  SetSeen(button, shown && selected);
  SetSeen(inactive, shown && !selected);
}

void PremiumPriceBV::WriteGems(const GarageOffer& offer) const {
  // At 0 gems the texts still get "0", but the objects are hidden.
  const int gems = offer.PremiumCost();
  SetTexts(premiumPriceTexts, std::to_string(gems));
  SetSeen(premiumPriceObjects, gems > 0);
}

void RewardButtonBV::ShowReward(bool shown, bool selected) const {
  SetSeen(rewardedButton, shown && selected);
  SetSeen(rewardedButtonInactive, shown && !selected);
}
void RewardButtonBV::WriteAds(const GarageOffer& offer) const {
  const int needed = offer.Cost().Value, watched = offer.AdWatches(),
            tickets = The::Wallet()->AdsSkipTicketAmount();
  // Both looks get the same three numbers, so the count doesn't change when the selection does.
  if (rewardedButton) rewardedButton->SetRequiredAdsAmount(needed, watched, tickets);
  if (rewardedButtonInactive) rewardedButtonInactive->SetRequiredAdsAmount(needed, watched, tickets);
}
bool RewardButtonBV::IsRewardShown() const {
  return (rewardedButton && rewardedButton->sceneObject().ActiveSelf()) ||
         (rewardedButtonInactive && rewardedButtonInactive->sceneObject().ActiveSelf());
}

void GetButtonBV::HideGet() const {
  SetSeen(getButton, false);
  SetSeen(getButtonInactive, false);
  SetSeen(getTextInactive, false);
}
void GetButtonBV::ShowGet(const GarageOffer& offer, bool selected) const {
  // Exactly one of the three parts is wanted: the live button if selected and given now, the dead
  // one if selected but not given, the text if unselected. The offer isn't asked at all for an
  // unselected tile.
  const bool given = selected && offer.IsGivenNow();
  SetSeen(getButton, given);
  SetSeen(getButtonInactive, selected && !given);
  SetSeen(getTextInactive, !selected);
}
void GetButtonBV::WriteWhoGives(const GarageOffer& offer) const {
  // With no caption for the item, the texts keep what they had.
  if (auto text = UnlockCommonHelper::TryGetLocaleByUnlockType(offer.itemType, offer.itemId))
    SetTexts(getTexts, text->GetLocalizedText());
}

}  // namespace Ortavia::Velodash
