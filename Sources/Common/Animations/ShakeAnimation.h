// Shakes an object around its place.
#pragma once

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/Common/Values/FloatRange.h"
#include "engine/core/Callback.h"
#include "engine/core/Curve.h"

namespace engine {
class Transform;
}
namespace Ortavia {
class IUpdater;
}

class ShakeAnimation final : public engine::Object, public IUpdatable {
 public:
  /// Drops its handlers at the end.
  engine::Event<> Completed;

  /// Only axes above 0 shake, as far as they say. Times are in seconds; the curve is the strength over the
  /// whole time, from 0 to 1.
  void Start(engine::Ref<engine::Transform> target, engine::Vec3 shakeAxis, FloatRange offsetRange,
             float offsetAnimTime, float shakeTime, engine::Curve shakePowerOverTimeCurve,
             engine::Ref<Ortavia::IUpdater> updater);
  /// Puts the object back.
  void Stop();
  bool IsActive() const { return shakeTimer->IsActive(); }

  void UpdateObject(float deltaTime) override;
  bool CanBeRemovedFromUpdate() override { return false; }

 private:
  void SetNewOffset();
  void Leave();

  engine::Ref<engine::Transform> target;
  engine::Vec3 shakeAxis{0};
  FloatRange offsetRange;
  float offsetAnimTime = 0, offsetAnimTimer = 0;
  const engine::Ref<Ortavia::BaseTimer> shakeTimer = engine::New<Ortavia::BaseTimer>();
  engine::Curve shakePowerOverTimeCurve;
  engine::Vec3 initialPosition{0}, offsetStartPosition{0}, offsetTargetPosition{0};
  std::array<bool, 3> lastOffsetPositive{};
  engine::Ref<Ortavia::IUpdater> updater;
};
