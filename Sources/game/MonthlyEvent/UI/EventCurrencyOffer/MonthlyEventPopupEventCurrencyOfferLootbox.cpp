/*
 * Offers a lootbox with season coins for a watched ad. An earned ad rolls the box and a
 * LootboxRewardPopup takes this window's place; ShowLootboxInfo does the same with a
 * LootboxInfoPopup. Both get an OnHidden callback that holds what ShowAgain needs to open a new
 * offer.
 */
#include "Sources/game/MonthlyEvent/UI/EventCurrencyOffer/MonthlyEventPopupEventCurrencyOfferLootbox.h"

#include "Sources/game/Screens/RewardsPopups/LootboxInfoPopup.h"
#include "Sources/game/Screens/RewardsPopups/LootboxRewardPopup.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using engine::New;

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventPopupEventCurrencyOfferLootbox) {
  BASE(EventCurrencyOfferPopup);
  METHOD(ShowLootboxInfo);
}

using Popup = MonthlyEventPopupEventCurrencyOfferLootbox;

void Popup::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  EventCurrencyOfferPopup::ApplyWindowParameters(parameters);
  _parameters = ParametersOfType<Parameters>(parameters);
  if (!_parameters) return;
  missingAmount->SetValue(std::to_string(_parameters->MissingAmount));
  // Checked only on opening: accepting an offer closes this window, and the next one checks again.
  ShowAdOffer(2);
}

// Static, because the window that asked is closed by the time this runs.
void Popup::ShowAgain(int missingAmount, const LootboxChest& lootbox) {
  // Ends the chain: 30 missing and a roll of 40 give -10, so no offer comes back.
  if (missingAmount <= 0) return;
  auto parameters = New<Parameters>();
  parameters->MissingAmount = missingAmount;
  parameters->Lootbox = lootbox;
  The::UIController()->ShowPopupInCurrentContext<Popup>(parameters,
                                                        EPopupEnqueueBehaviourType::RemoveLastAndEnqueueNew);
}

void Popup::OnRewardedOfferAccepted() {
  const LootboxChest& lootbox = _parameters->Lootbox;
  // Rolled once and kept, so that the popup and the new missing amount rest on the same reward.
  const RewardItem reward = lootbox.RollLootbox();
  auto parameters = New<LootboxRewardPopup::Parameters>();
  parameters->OpenType = OpenType::Manual;
  parameters->ChestSize = lootbox.chestSize;
  parameters->RewardItems = {reward};
  parameters->OverrideItemSource = parameters->OverrideItemSourceX2 = ERewardItemSource::EventCurrencyLootbox;
  parameters->ShowDoubleRewardButton = false;
  // The box is captured by value, as the callback outlasts this window. With 50 missing and 20
  // won, the next offer asks for 30.
  parameters->OnHidden = {
      The::UIController(),
      [lootbox, missing = _parameters->MissingAmount - reward.Amount] { ShowAgain(missing, lootbox); }};
  parameters->GiveNow();
  Close();
  The::UIController()->ShowPopupInCurrentContext<LootboxRewardPopup>(parameters);
}

void Popup::ShowLootboxInfo() {
  auto parameters = New<LootboxInfoPopup::Parameters>();
  parameters->OpenType = OpenType::Manual;
  parameters->LootboxChest = _parameters->Lootbox;
  // Holds the parameters object itself, which keeps it alive after Close. Nothing was won, so the
  // amount comes back unchanged.
  parameters->OnHidden = {The::UIController(),
                          [own = _parameters] { ShowAgain(own->MissingAmount, own->Lootbox); }};
  Close();
  The::UIController()->ShowPopup<LootboxInfoPopup>(EPopupShowingContexts::All, parameters);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
