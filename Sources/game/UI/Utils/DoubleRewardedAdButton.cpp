/*
 * Supplies what a button with two rewarded ads needs: the order of its states, and the currency,
 * income source and two reward amounts for the case of too little money. ResolveStateController
 * hands out one shared object per supported type, and its callers read the rest from that.
 */
#include "Sources/game/UI/Utils/DoubleRewardedAdButton.h"

#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/Values/CurrencySources.h"
#include "engine/core/Static.h"

using State = Ortavia::Velodash::EDoubleRewardedAdButtonState;

namespace Ortavia::Velodash {

// FirstAdActive leads to SecondAdActive, and that to Disabled. Any other state ends in Disabled
// too, so the button never starts over from here.
State DoubleRewardedAdButtonStateBase::ResolveNextState(State state) {
  return state == State::FirstAdActive ? State::SecondAdActive : State::Disabled;
}

using NotEnoughMoney = NotEnoughMoneyDoubleRewardedAdButtonState;

ECurrencyType NotEnoughMoney::CurrencyType() const { return ECurrencyType::Money; }
ECurrencyIncomeSource NotEnoughMoney::CurrencyIncomeSource() const {
  return ECurrencyIncomeSource::NotEnoughMoneyRewarded;
}
// Read from the parameters at each call, not stored.
int NotEnoughMoney::FirstRewardedAdRewardAmount() const {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data.NotEnoughMoneyFirstRewardedCurrency;
}
int NotEnoughMoney::SecondRewardedAdRewardAmount() const {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data.NotEnoughMoneySecondRewardedCurrency;
}

const engine::Ref<DoubleRewardedAdButtonStateBase>&
EDoubleRewardedAdButtonTypeExtensions::ResolveStateController(EDoubleRewardedAdButtonType buttonType) {
  static engine::Static<engine::Ref<DoubleRewardedAdButtonStateBase>> notEnoughMoney;
  // Types without a controller are refused before anything is created.
  if (buttonType != EDoubleRewardedAdButtonType::NotEnoughMoney)
    throw engine::RangeError("no state of two ads of type " + std::to_string(int(buttonType)));
  // Made at the first request and reused afterwards. The reference returned is to the static
  // itself, not to a copy.
  if (!*notEnoughMoney) *notEnoughMoney = engine::New<NotEnoughMoney>();
  return *notEnoughMoney;
}

}  // namespace Ortavia::Velodash
