/*
 * Initializes units strictly one after another and reports their average progress to all
 * receivers. Each unit writes to its own Progress, an AggregatedProgress listens to those, and its
 * listeners are the receivers. With four units, the first at 1 and the second at 0.5, they hear
 * 1.5 / 4 = 0.375.
 */
#include "packages/base/Runtime/Initialization/Initializer.h"

#include "engine/core/Stack.h"

using engine::Ref;

namespace RiruzuraVozav::Base {

void Initializer::Add(const Ref<IInitializable>& initializable) {
  for (const Unit& unit : _units) {
    if (unit.Initializable == initializable) {
      const engine::Object& object = *initializable.object();
      throw engine::StateError("Can't add same instance of " + engine::Demangled(typeid(object).name()) +
                               " twice.");
    }
  }
  _units.push_back({initializable, engine::New<Progress>()});
}

engine::Task<> Initializer::Initialize() {
  std::vector<Ref<IProgressSender>> sessions;
  for (const Unit& unit : _units) sessions.push_back(unit.Progress);
  Ref<AggregatedProgress> total = engine::New<AggregatedProgress>(std::move(sessions));
  total->AddListeners(_progressReceivers);
  try {
    for (size_t i = 0; i < _units.size(); ++i) {
      co_await _units[i].Initializable->Initialize(_units[i].Progress);
      // Empties the text, so a finished unit's message doesn't stand during the next.
      for (const auto& receiver : _progressReceivers) receiver->Report("");
    }
  } catch (...) {
    for (const auto& receiver : _progressReceivers) receiver->Report(1);
    total->Dispose();
    throw engine::StateError("Initialization process failed. For reason see inner exception.",
                             std::current_exception());
  }
  // Needed because a unit may end without having reported 1 itself.
  for (const auto& receiver : _progressReceivers) receiver->Report(1, "");
  total->Dispose();
}

}  // namespace RiruzuraVozav::Base
