// What must hold before a special offer starts.
#pragma once

#include <vector>

#include "Sources/Common/Time/ITimeProvider.h"
#include "engine/core/Subscriptions.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

class SpecialOfferConfig;

/// A part of its config, which outlives the offer: the offer of the next profile uses it again. So Init()
/// works after Dispose().
class SpecialOffersStartConditionBase : public engine::Object {
 public:
  engine::Event<> OnConditionIsMet;  // it may have come true; heard only between Enable() and Disable()

  virtual void Init(const engine::Ref<SpecialOfferConfig>& /*specialOfferConfig*/,
                    const engine::Ref<ITimeProvider>& /*unixTimeProvider*/) {}
  virtual void Enable() { _isEnabled = true; }
  virtual void Disable() { _isEnabled = false; }
  virtual void Dispose() { listens_.Clear(); }
  virtual bool IsConditionMet() const { return _isEnabled; }
  bool IsEnabled() const { return _isEnabled; }

 protected:
  void RaiseWhenMet() {
    if (IsConditionMet()) OnConditionIsMet();
  }
  engine::Subscriptions listens_;

 private:
  bool _isEnabled = false;
  REFLECTED(SpecialOffersStartConditionBase);
};

struct SpecialOffersStartConditionWrapper {
  engine::Ref<SpecialOffersStartConditionBase> specialOffersStartCondition;
  REFLECTED(SpecialOffersStartConditionWrapper);
};

/// It holds when all of them do.
struct SpecialOfferStartConditionsGroup {
  std::vector<SpecialOffersStartConditionWrapper> specialOfferStartConditions;
  REFLECTED(SpecialOfferStartConditionsGroup);
};

}  // namespace Ortavia::Velodash
