// Tells when an offer may start.
#pragma once

#include "Sources/game/SpecialOffers/StartConditions/SpecialOffersStartConditionBase.h"

namespace Ortavia::Velodash {

/// A group is watched only while all groups before it hold.
class SpecialOfferStartConditionsChecker final : public engine::Object {
 public:
  engine::Event<> AllConditionsAreMet;

  explicit SpecialOfferStartConditionsChecker(const std::vector<SpecialOfferStartConditionsGroup>& groups);
  void Init(const engine::Ref<SpecialOfferConfig>& specialOfferConfig,
            const engine::Ref<ITimeProvider>& unixTimeProvider);
  /// Tells at once when everything holds already.
  void Enable();
  void Disable();
  void Dispose();
  bool CheckStartConditions();
  /// Enables it, too, but tells nobody: a question starts nothing.
  bool AreAllMet();

 private:
  using Group = std::vector<engine::Ref<SpecialOffersStartConditionBase>>;
  void Watch(size_t index);
  void Leave(const Group& group);
  void OnConditionIsMet();

  std::vector<Group> _startConditionsGroups;
  size_t _currentlyActiveStartConditionsGroupIndex = 0;  // the last one that is watched
  bool _isEnabled = false, isAsked_ = false;
};

}  // namespace Ortavia::Velodash
