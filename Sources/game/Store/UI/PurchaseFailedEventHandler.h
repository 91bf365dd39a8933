// What happens when the player can't pay.
#pragma once

#include <vector>

#include "Sources/game/Services/IEventInterceptor.h"
#include "Sources/game/Services/Service.h"
#include "engine/core/Callback.h"

namespace Ortavia::Velodash {

enum class ECurrencyOutcomeSource : int;
enum class ECurrencyType : int;

/// Offers what is missing, unless another feature makes an offer of its own.
class PurchaseFailedEventHandler final : public engine::Object {
 public:
  using Interceptor = IEventInterceptor<ECurrencyOutcomeSource, ECurrencyType, int>;

  PurchaseFailedEventHandler();
  void AddEventInterceptor(engine::Ref<Interceptor> eventInterceptor);
  void RemoveEventInterceptor(const engine::Ref<Interceptor>& eventInterceptor);

 private:
  void OnPurchaseFailed(ECurrencyOutcomeSource outcomeSource, ECurrencyType currencyType, int purchaseCost);
  void OnPurchaseFailedWithoutNotEnoughMoneyPopup(ECurrencyOutcomeSource outcomeSource,
                                                  ECurrencyType currencyType, int purchaseCost);
  bool TryIntercept(ECurrencyOutcomeSource outcomeSource, ECurrencyType currencyType, int purchaseCost);

  std::vector<engine::Ref<Interceptor>> _eventInterceptors;  // the highest priority first
  /// What an offer answered last: in which frame, for what, and what it cost.
  std::tuple<int64_t, ECurrencyOutcomeSource, ECurrencyType, int> answered_;
};

SERVICE(PurchaseFailedEventHandler, PurchaseFailedEventHandler);

}  // namespace Ortavia::Velodash
