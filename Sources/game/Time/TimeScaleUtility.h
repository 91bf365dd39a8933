// The game's own time scale, and how long its physics steps are.
#pragma once

namespace Ortavia::Velodash {

/// The engine gets the steps times the scale: so a slower game has as many physics steps a second.
struct TimeScaleUtility {
  /// Takes over what the engine has now. Until then, everything below is only remembered.
  static void CacheDefaultFixedAndMaxAllowedDeltaTime();

  static float TimeScale();
  static void SetTimeScale(float value);
  static void SetFixedAndMaxAllowedDeltaTime(float fixedDeltaTime, float maxAllowedDeltaTime);
  static void SetDefaultFixedAndMaxAllowedDeltaTime();
  /// Holds from the next race on.
  static void SetDefaultFixedDeltaTime(float fixedDeltaTime);
  static float DefaultFixedDeltaTime();
  static float DefaultMaxAllowedDeltaTime();
  static void ApplyTimeChanges();
};

}  // namespace Ortavia::Velodash
