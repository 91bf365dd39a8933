#include "Sources/game/UI/Utils/DoubleRewardedAdButton.h"

#include "engine/core/Static.h"

namespace Ortavia::Velodash {

REFLECT(LootboxDoubleRewardedAdButtonController) { BASE(Component); }

const engine::Ref<DoubleRewardedAdButtonStateBase>&
EDoubleRewardedAdButtonTypeExtensions::ResolveStateController(EDoubleRewardedAdButtonType) {
  static engine::Static<engine::Ref<DoubleRewardedAdButtonStateBase>> notEnoughMoney;
  if (!*notEnoughMoney) *notEnoughMoney = engine::New<DoubleRewardedAdButtonStateBase>();
  return *notEnoughMoney;
}

}  // namespace Ortavia::Velodash
