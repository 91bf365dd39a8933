/*
 * Watches groups of start conditions in sequence and raises AllConditionsAreMet when they all
 * hold. A condition's event leads to CheckStartConditions(), which opens the next group when the
 * last watched one holds and closes the later ones when an earlier one fails. Enabling a condition
 * can raise its event at once, so these methods can be entered again while they still run.
 */
#include "Sources/game/SpecialOffers/StartConditions/SpecialOfferStartConditionsChecker.h"

#include <algorithm>

using engine::Ref;

namespace Ortavia::Velodash {

using Checker = SpecialOfferStartConditionsChecker;
using Condition = SpecialOffersStartConditionBase;

Checker::SpecialOfferStartConditionsChecker(const std::vector<SpecialOfferStartConditionsGroup>& groups) {
  for (const SpecialOfferStartConditionsGroup& group : groups) {
    Group& conditions = _startConditionsGroups.emplace_back();
    for (const auto& wrapper : group.specialOfferStartConditions) {
      if (wrapper.specialOffersStartCondition) conditions.push_back(wrapper.specialOffersStartCondition);
    }
  }
}

void Checker::Init(const Ref<SpecialOfferConfig>& specialOfferConfig,
                   const Ref<ITimeProvider>& unixTimeProvider) {
  for (const Group& group : _startConditionsGroups) {
    for (const Ref<Condition>& condition : group) condition->Init(specialOfferConfig, unixTimeProvider);
  }
}

void Checker::Watch(size_t index) {
  _currentlyActiveStartConditionsGroupIndex = index;
  for (const Ref<Condition>& condition : _startConditionsGroups[index]) {
    condition->OnConditionIsMet.Subscribe<&Checker::OnConditionIsMet>(this);
    condition->Enable();  // it may hold at once, which may start the offer and so end the watch
    if (!_isEnabled || _currentlyActiveStartConditionsGroupIndex < index) return;
  }
}
void Checker::Leave(const Group& group) {
  for (const Ref<Condition>& condition : group) {
    condition->OnConditionIsMet.Unsubscribe<&Checker::OnConditionIsMet>(this);
    condition->Disable();
  }
}

void Checker::Enable() {
  if (std::exchange(_isEnabled, true)) return;
  if (!_startConditionsGroups.empty()) Watch(0);
  // Needed even after Watch(0): conditions that don't raise on Enable() are tested here. Without
  // groups this raises AllConditionsAreMet right away.
  OnConditionIsMet();
}
void Checker::Disable() {
  if (!std::exchange(_isEnabled, false)) return;
  _currentlyActiveStartConditionsGroupIndex = 0;
  std::ranges::for_each(_startConditionsGroups, [&](const Group& group) { Leave(group); });
}
void Checker::Dispose() {
  Disable();
  for (const Group& group : _startConditionsGroups) {
    for (const Ref<Condition>& condition : group) condition->Dispose();
  }
}

// isAsked_ silences events that come while AreAllMet() is enabling conditions.
void Checker::OnConditionIsMet() {
  if (_isEnabled && !isAsked_ && CheckStartConditions()) AllConditionsAreMet();
}
bool Checker::AreAllMet() {
  // The old value is put back at the end, so a nested question doesn't end the silence of the
  // outer one.
  const bool wasAsked = std::exchange(isAsked_, true);
  Enable();
  const bool areMet = CheckStartConditions();
  isAsked_ = wasAsked;
  return areMet;
}

bool Checker::CheckStartConditions() {
  size_t& active = _currentlyActiveStartConditionsGroupIndex;
  for (size_t i = 0; i < _startConditionsGroups.size(); ++i) {
    const bool holds = std::ranges::all_of(_startConditionsGroups[i], [](const Ref<Condition>& condition) {
      return condition->IsConditionMet();
    });
    // Group i itself stays watched, so that it can come true again. If 0 fails while 0 to 2 are
    // watched, 2 and 1 are left.
    if (!holds) {
      while (active > i) Leave(_startConditionsGroups[active--]);
      return false;
    }
    // After Watch() the loop goes on to test the new group, unless a nested call has closed it
    // again meanwhile.
    if (_isEnabled && i == active && i + 1 < _startConditionsGroups.size()) {
      Watch(i + 1);
      if (active <= i) return false;
    }
  }
  return true;
}

}  // namespace Ortavia::Velodash
