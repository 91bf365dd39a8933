/*
 * Writes the player's car speed, rounded down so that 99.9 shows as 99, onto the Text beside it at
 * each reported change, from OnStart until OnDestroy.
 */
#include "Sources/game/UI/Utils/TorpedoSpeedValue.h"

#include <cmath>

#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/ui/Text.h"

namespace The = Ortavia::Velodash::The;

REFLECT(TorpedoSpeedValue) { BASE(Component); }

void TorpedoSpeedValue::OnStart() {
  listens_.To<&TorpedoSpeedValue::OnSpeedChanged>(The::RaceEvents()->PlayerCarSpeedChanged, this);
}
void TorpedoSpeedValue::OnDestroy() { listens_.Clear(); }
void TorpedoSpeedValue::OnSpeedChanged(float speed, float) {
  Get<engine::Text>()->SetValue(std::to_string(int(std::floor(speed))));
}
