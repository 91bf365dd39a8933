// A car of a race.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class CarActor : public engine::Component {
 public:
  float SpeedInKmPerHour() const { return NOT_BUILT, 0.f; }
  float MaxSpeed() const { return NOT_BUILT, 0.f; }  // km/h
  float HeightAboveRoad() const { return m_HeightAboveRoad; }
  /// From the crash until it stands on the road again.
  bool IsRespawning() const { return m_IsRespawning; }

  float m_HeightAboveRoad = 0;  // metres
  bool m_IsRespawning = false;

  REFLECTED(CarActor);
};

}  // namespace Ortavia::Velodash
