// What an obstacle, or a car, takes of the road.
#pragma once

#include <cstdint>

#include "Sources/Common/Update/LayerComponent.h"
#include "Sources/game/Track/RoadSlice.h"

namespace Ortavia::Velodash {

/// In the register from one frame after it is enabled. Whatever moves is measured anew when somebody asks,
/// once a frame at most. Offsets are metres from the middle of the road.
class ObstacleBounds : public LayerComponent {
 public:
  engine::Bounds m_Bounds;  // in the object's own space
  engine::Ref<engine::Transform> roadSliceProjectionPositionOverride;
  bool m_IsStatic = false;  // never moves
  bool m_HoleInGroundMarker = false;
  bool applyScaleToBounds = false;
  bool m_IsMovingByTrack = false;  // as cars do
  bool m_IsLethal = false;
  bool m_KeepBoundsRotationInRoadSpace = false;
  bool extrapolateBoundsSizeByVelocity = false;  // reserves the way before it
  float boundsExtrapolationFactor = 0.5f;        // seconds of its way
  EUpdateLayer updateLayerForBoundsExtrapolation = EUpdateLayer::Physics;

  bool IsLethal() const { return m_IsLethal || m_HoleInGroundMarker; }
  bool IsStatic() const { return m_IsStatic; }
  int InstanceID() const;

  const RoadSliceNative& RoadSliceAtObstaclePosition();
  float DistanceFromRaceTrackStart() { return RoadSliceAtObstaclePosition().distanceFromStart; }
  bool IsOnRoad() { return RefreshDataIfRequired(), m_IsOnRoad; }
  float LeftSideLateraloffset() { return RefreshDataIfRequired(), m_LeftSideLateralOffset; }
  float RightSideLateralOffset() { return RefreshDataIfRequired(), m_RightSideLateralOffset; }

  const engine::Bounds& CurrentBoundsLocal() const { return m_CurrentBoundsLocal; }
  const engine::Bounds& BoundsLocal() { return RefreshExtrapolatedBounds(), m_CurrentBoundsLocal; }
  const engine::Bounds& BoundsScaled() { return RefreshExtrapolatedBounds(), m_CurrentBoundsScaled; }

  void UpdateObject(float timeDelta) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

  /// Without asking where the road's surface is.
  virtual bool UsesSimpleSidePoints() const { return m_HoleInGroundMarker; }
  virtual void RefreshRoadSliceAtObstaclePositionData();
  void SetRoadSlice(const RoadSliceNative& slice) { m_RoadSliceAtObstaclePosition = slice; }

 private:
  engine::Routine Initialize();
  engine::Vec3 Scale() const { return applyScaleToBounds ? m_LossyScale : engine::Vec3(1); }
  engine::Quat Rotation();
  void RefreshDataIfRequired();
  void RefreshData();
  bool FindSidePoints(const engine::Mat4& toWorld);
  bool FindSimpleSidePoints(const engine::Mat4& toWorld);
  void SetSides(engine::Vec3 leftPoint, engine::Vec3 rightPoint);
  void RefreshScaledBounds();
  void RefreshExtrapolatedBounds();
  void AlignBoundsWithRoad();

  int64_t dataFrame_ = 0, roadSliceFrame_ = 0, extrapolationFrame_ = 0;  // of their last refresh
  RoadSliceNative lastProjectedRoadSlice, m_RoadSliceAtObstaclePosition;
  engine::Bounds m_CurrentBoundsLocal, m_CurrentBoundsScaled;
  float m_LeftSideLateralOffset = 0, m_RightSideLateralOffset = 0;
  engine::Routine initialization_;
  bool m_IsOnRoad = false, m_IsInited = false, inRegister_ = false;
  engine::Vec3 lastFrameTransformPosition{0}, lastFrameTransformVelocity{0};
  engine::Vec3 m_LossyScale{1};
  REFLECTED(ObstacleBounds);
};

}  // namespace Ortavia::Velodash
