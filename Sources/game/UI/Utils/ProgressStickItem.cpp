#include "Sources/game/UI/Utils/ProgressStickItem.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::UI {

REFLECT(ProgressStickItem) {
  BASE(Component);
  FIELD(emptyState);
  FIELD(fillState);
  FIELD(highlightState);
  FIELD(lockState);
}

void ProgressStickItem::SetState(State state) {
  const std::pair<State, const decltype(emptyState)*> states[] = {{State::Empty, &emptyState},
                                                                  {State::Fill, &fillState},
                                                                  {State::Highlight, &highlightState},
                                                                  {State::Lock, &lockState}};
  for (const auto& [its, objects] : states)
    for (const auto& object : *objects) object->SetActive(its == state);
}

}  // namespace Ortavia::UI
