// Stretches of a track where something is different.
#pragma once

#include <vector>

#include "Sources/Common/Values/FloatRange.h"
#include "engine/core/Curve.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class RoadSlicesMap;

enum class ERaceTrackAreaModifierType : int {
  Respawn = 0,
  Shadow = 1,
  SurfaceType = 2,
  RespawnActionTrigger = 3,
  IgnoreObstacleBoundsGeneration = 4,
  RoadSurfaceRaycastIgnore = 5
};
enum class ERaceTrackAreaModifierStackingType : int { Stack = 0, DoesNotStack = 1 };

class RaceTrackAreaModifierBase : public engine::Component {
 public:
  FloatRange areaNormalizedRange;  // shares of the track, 0 to 1

  virtual ERaceTrackAreaModifierType Type() const = 0;
  virtual int Priority() const { return 0; }
  virtual ERaceTrackAreaModifierStackingType StackingType() const {
    return ERaceTrackAreaModifierStackingType::Stack;
  }
  float AreaStartPercent() const { return areaNormalizedRange.min; }
  float AreaEndPercent() const { return areaNormalizedRange.max; }
  bool IsInTheArea(float percent) const { return areaNormalizedRange.Contains(percent); }

  REFLECTED(RaceTrackAreaModifierBase);
};

/// Nobody comes back to the road here.
class RaceTrackBlockRespawnAreaModifier final : public RaceTrackAreaModifierBase {
 public:
  ERaceTrackAreaModifierType Type() const override { return ERaceTrackAreaModifierType::Respawn; }
  int Priority() const override { return 100; }
  ERaceTrackAreaModifierStackingType StackingType() const override {
    return ERaceTrackAreaModifierStackingType::DoesNotStack;
  }
  REFLECTED(RaceTrackBlockRespawnAreaModifier);
};

/// Whoever comes back stands aside of the middle.
class RaceTrackRespawnAreaLateralOffsetModifier final : public RaceTrackAreaModifierBase {
 public:
  struct LateralOffsetParameters {
    float lateralOffset = 0;  // metres
    REFLECTED(LateralOffsetParameters);
  };
  LateralOffsetParameters m_Parameters;
  ERaceTrackAreaModifierType Type() const override { return ERaceTrackAreaModifierType::Respawn; }
  REFLECTED(RaceTrackRespawnAreaLateralOffsetModifier);
};

class RespawnTriggerActionBase : public engine::Component {
 public:
  virtual void PerformAction() = 0;
  REFLECTED(RespawnTriggerActionBase);
};

class ObjectsToggleRespawnTriggerAction final : public RespawnTriggerActionBase {
 public:
  std::vector<engine::Ref<engine::SceneObject>> objectsToToggle;
  void PerformAction() override;  // shows them
  REFLECTED(ObjectsToggleRespawnTriggerAction);
};

/// Something happens when a car comes back to the road here, once a level.
class RaceTrackRespawnTriggerAreaModifier final : public RaceTrackAreaModifierBase {
 public:
  std::vector<engine::Ref<RespawnTriggerActionBase>> actionComponents;
  void Activate();
  ERaceTrackAreaModifierType Type() const override {
    return ERaceTrackAreaModifierType::RespawnActionTrigger;
  }
  REFLECTED(RaceTrackRespawnTriggerAreaModifier);

 private:
  bool isActivated = false;
};

struct ShadowAreaParameters {
  engine::Color starColor, endColor;
  engine::Curve shadowFaloffCurve;  // from the one to the other, over the area
  REFLECTED(ShadowAreaParameters);
};

/// Darkens the road and the cars on it.
class ShadowArea final : public RaceTrackAreaModifierBase {
 public:
  ShadowAreaParameters m_Parameters;
  engine::Color SampleShadowColor(float percent) const;
  ERaceTrackAreaModifierType Type() const override { return ERaceTrackAreaModifierType::Shadow; }
  REFLECTED(ShadowArea);
};

// These three tell the makers of tracks what the road's slices say themselves during a race.
class RaceTrackAreaSurfaceTypeModifier final : public RaceTrackAreaModifierBase {
 public:
  int SurfaceType = 0;
  ERaceTrackAreaModifierType Type() const override { return ERaceTrackAreaModifierType::SurfaceType; }
  REFLECTED(RaceTrackAreaSurfaceTypeModifier);
};
class RaceTrackIgnoreObstacleBoundsGenerationAreaModifier final : public RaceTrackAreaModifierBase {
 public:
  ERaceTrackAreaModifierType Type() const override {
    return ERaceTrackAreaModifierType::IgnoreObstacleBoundsGeneration;
  }
  REFLECTED(RaceTrackIgnoreObstacleBoundsGenerationAreaModifier);
};
class RoadSurfaceRaycastIgnoreAreaModifier final : public RaceTrackAreaModifierBase {
 public:
  ERaceTrackAreaModifierType Type() const override {
    return ERaceTrackAreaModifierType::RoadSurfaceRaycastIgnore;
  }
  REFLECTED(RoadSurfaceRaycastIgnoreAreaModifier);
};

struct RaceTrackAreaModifiersApplyingUtility {
  /// Those of a type that hold at a share of the track, the highest priority first.
  static std::vector<engine::Ref<RaceTrackAreaModifierBase>> GetRaceTrackAreaModifiers(
      const std::vector<engine::Ref<RaceTrackAreaModifierBase>>& raceTrackAreaModifiers,
      float raceTrackPercent, ERaceTrackAreaModifierType modifiersType);
};

}  // namespace Ortavia::Velodash
