/*
 * Works out after a failed purchase why it failed, by comparing the product's price in game
 * currency with what the player holds now, and shows one short message. A shortage is also passed
 * to the currency events, so that an interceptor may make an offer.
 */
#include "Sources/game/Store/UI/PurchaseFailure.h"

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/Store/IAPProductDefinition.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"

using Ortavia::Localization::LocalizedText;

namespace Ortavia::Velodash {

std::optional<Currency> ExplainPurchaseFailure(
    const IAPProductDefinition& product, const engine::Ref<UI::ShortTimeNotificationUI>& messageTemplate,
    engine::Transform& parent) {
  auto say = [&](const LocalizedText& message) {
    UI::ShortTimeNotificationUI::Show(messageTemplate, message, &parent);
  };
  const std::optional<Currency> price = product.PriceInGameCurrency();
  // Without a price in game currency there can be no shortage, so no event follows.
  if (!price) {
    say(LocalizedText("purchase_failed", "That didn’t work. You haven’t paid."));
    return {};
  }
  const bool isMoney = price->Type == ECurrencyType::Money;
  // An exact amount is enough: at a price of 300, holding 300 means owned already, holding 299
  // means a shortage.
  if (price->Value <=
      (isMoney ? The::PlayerProfile()->CurrencyAmount() : The::PlayerProfile()->PremiumCurrencyAmount())) {
    say(LocalizedText("purchase_owned", "You own this already."));
    return {};
  }
  say(isMoney ? LocalizedText("not_enough", "Not enough!")
              : LocalizedText("not_enough_gems", "Not enough gems"));
  The::CurrencyEvents()->PurchaseFailedWithoutNotEnoughMoneyPopup.Invoke(
      ECurrencyOutcomeSource::StorePurchase, price->Type, price->Value);
  return price;
}

}  // namespace Ortavia::Velodash
