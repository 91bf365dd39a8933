/*
 * Works out which part of the road's width an object takes, as a left and a right offset from the
 * middle. Enabling it starts a routine that takes the first measurements a frame later and then
 * enters the object in the register. After that the getters drive the work: they refresh the road
 * slice, the box and the sides on demand, and frame numbers keep each from being done twice in a
 * frame. Static objects keep their first result. Only the velocity, which stretches the box ahead,
 * is gathered regularly, by UpdateObject().
 */
#include "Sources/game/Track/ObstacleBounds.h"

#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RaceTrackObstaclesRegister.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "Sources/game/Values/Constants.h"
#include "engine/host/Time.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr float wayToFollow = 0.25f, wayToProjectAgain = 7;
static constexpr float sideRayExtraLength = 2;
static constexpr float upsideDown = -0.1f;  // cosine between the obstacle's up and the road's normal

REFLECT(ObstacleBounds) {
  BASE(Component);
  FIELD(m_Bounds);
  FIELD(roadSliceProjectionPositionOverride);
  FIELD(m_IsStatic);
  FIELD(m_HoleInGroundMarker);
  FIELD(applyScaleToBounds);
  FIELD(m_IsMovingByTrack);
  FIELD(m_IsLethal);
  FIELD(m_KeepBoundsRotationInRoadSpace);
  FIELD(extrapolateBoundsSizeByVelocity);
  FIELD(boundsExtrapolationFactor);
  FIELD(updateLayerForBoundsExtrapolation);
}

static const RoadSlicesMap& Road() { return *LevelPrefabConfig::Current()->RoadSlicesMap(); }

int ObstacleBounds::InstanceID() const { return sceneObject().InstanceId(); }

void ObstacleBounds::OnEnable() {
  // Gives askers a usable box before the routine has run, and drops any stretch left from before
  // the object was disabled.
  m_CurrentBoundsLocal = m_Bounds;
  RefreshScaledBounds();
  initialization_ = Initialize();
}

Routine ObstacleBounds::Initialize() {
  co_await NextFrame();
  // Done once in a lifetime, not at each enabling: AlignBoundsWithRoad() overwrites m_Bounds, and
  // a second pass would turn a box already turned.
  if (!m_IsInited) {
    m_LossyScale = transform().Scale();
    if (!m_IsMovingByTrack) {
      // Must come before the static part below: a static object's slice is not refreshed on
      // demand, and both aligning and measuring read it.
      RefreshRoadSliceAtObstaclePositionData();
      roadSliceFrame_ = Time::Frame();
    }
    if (m_IsStatic) {
      if (m_KeepBoundsRotationInRoadSpace) AlignBoundsWithRoad();
      RefreshData();
    }
    RefreshScaledBounds();
    m_IsInited = true;
  }
  RaceTrackObstaclesRegister::Instance()->RegisterObstacle(this);
  inRegister_ = true;
  if (extrapolateBoundsSizeByVelocity) {
    // Without this start value the first velocity would be reckoned from the world's origin, or
    // from where the object was last disabled.
    lastFrameTransformPosition = transform().PointToWorld(m_Bounds.center);
    JoinLayer(updateLayerForBoundsExtrapolation);
  }
}

void ObstacleBounds::OnDisable() {
  initialization_.Stop();
  LayerComponent::OnDisable();
  // If the object is disabled before the routine got as far as registering, the flag is still
  // false and there is nothing to take out.
  if (std::exchange(inRegister_, false)) RaceTrackObstaclesRegister::Instance()->UnregisterObstacle(this);
}

Quat ObstacleBounds::Rotation() {
  return m_KeepBoundsRotationInRoadSpace ? RoadSliceAtObstaclePosition().Rotation() : transform().Rotation();
}

const RoadSliceNative& ObstacleBounds::RoadSliceAtObstaclePosition() {
  if (!m_IsStatic && roadSliceFrame_ != Time::Frame()) {
    RefreshRoadSliceAtObstaclePositionData();
    roadSliceFrame_ = Time::Frame();
  }
  return m_RoadSliceAtObstaclePosition;
}

void ObstacleBounds::RefreshRoadSliceAtObstaclePositionData() {
  const Transform& followed =
      roadSliceProjectionPositionOverride ? *roadSliceProjectionPositionOverride : transform();
  // The way is measured from the last full projection, which the two short cuts leave as it is. If
  // that was at 100 m, an obstacle 0.1 m on keeps its slice, one 3 m on gets the slice at 103 m
  // without a search, and one 9 m on is projected anew.
  if (lastProjectedRoadSlice.IsValid()) {
    float way = lastProjectedRoadSlice.ToLocal(followed.Position()).z;
    if (std::abs(way) < wayToFollow) {
      m_RoadSliceAtObstaclePosition = lastProjectedRoadSlice;  // it may have been away and come back
      return;
    }
    if (std::abs(way) < wayToProjectAgain) {
      m_RoadSliceAtObstaclePosition =
          Road().EvaluateByDistance(lastProjectedRoadSlice.distanceFromStart + way);
      return;
    }
  }
  // A box that keeps the road's rotation needs the very slice sought here before it can be
  // stretched, so the box is used as it stands.
  if (!m_KeepBoundsRotationInRoadSpace) RefreshExtrapolatedBounds();
  // Takes the object's own rotation, not Rotation(): for a moving obstacle that keeps the road's
  // rotation, that would ask for the slice and come back here without end.
  Mat4 toWorld = Placed(followed.Position(), transform().Rotation(), Scale());
  lastProjectedRoadSlice = Road().Project(TransformPoint(toWorld, m_CurrentBoundsLocal.center));
  m_RoadSliceAtObstaclePosition = lastProjectedRoadSlice;
}

void ObstacleBounds::RefreshDataIfRequired() {
  if (!m_IsStatic && dataFrame_ != Time::Frame()) RefreshData();
}

void ObstacleBounds::RefreshData() {
  Mat4 toWorld = Placed(transform().Position(), Rotation(), Scale());
  // The side points are taken from the current box, so it has to be stretched first.
  RefreshExtrapolatedBounds();
  m_IsOnRoad = UsesSimpleSidePoints() ? FindSimpleSidePoints(toWorld) : FindSidePoints(toWorld);
  dataFrame_ = Time::Frame();
}

void ObstacleBounds::SetSides(Vec3 leftPoint, Vec3 rightPoint) {
  const RoadSliceNative& road = RoadSliceAtObstaclePosition();
  m_LeftSideLateralOffset = road.ToLocal(leftPoint).x;
  m_RightSideLateralOffset = road.ToLocal(rightPoint).x;
  // An obstacle turned round has its left side on the road's right: 1.2 and -0.8 become -0.8 and
  // 1.2, so left is never greater than right.
  if (m_RightSideLateralOffset < m_LeftSideLateralOffset) {
    std::swap(m_LeftSideLateralOffset, m_RightSideLateralOffset);
  }
}

bool ObstacleBounds::FindSimpleSidePoints(const Mat4& toWorld) {
  const Bounds& b = m_CurrentBoundsLocal;
  float bottom = b.center.y - b.extents.y;
  SetSides(TransformPoint(toWorld, {b.center.x - b.extents.x, bottom, b.center.z}),
           TransformPoint(toWorld, {b.center.x + b.extents.x, bottom, b.center.z}));
  // No ray is cast, so a hole counts as on the road even with no surface under it.
  return true;
}

bool ObstacleBounds::FindSidePoints(const Mat4& toWorld) {
  const Bounds& b = m_CurrentBoundsLocal;
  auto at = [&](float x, float y) {
    return TransformPoint(toWorld, {b.center.x + x, b.center.y + y, b.center.z});
  };
  Vec3 top = at(0, b.extents.y), upwards = Normalize(top - at(0, -b.extents.y));
  const RoadSliceNative& road = RoadSliceAtObstaclePosition();
  // Both must hold: tipped by more than about 96 degrees, and its own top still above the road's
  // height. The offsets then keep their former values, so they mean something only if IsOnRoad()
  // is true.
  if (dot(road.Normal(), upwards) < upsideDown &&
      top.y > road.CenterPointPosition().y + road.Normal().y * road.Height()) {
    return false;  // it hangs over the road
  }
  bool hasHit = false;
  Vec3 sides[2];
  for (int i = 0; i < 2; ++i) {
    float x = i == 0 ? -b.extents.x : b.extents.x;
    Vec3 from = at(x, b.extents.y), to = at(x, -b.extents.y);
    // The ray goes from the top edge to 2 m below the bottom: 3.5 m for a box 1.5 m high. A side
    // that misses falls back to the box's bottom edge, and one hit of the two is enough to be on
    // the road.
    RayHit hit =
        Physics::Raycast(from, Normalize(to - from), 2 * b.extents.y * Scale().y + sideRayExtraLength,
                         RaycastMasksAndLayers::RoadLayerMask());
    sides[i] = hit ? hit.point : to;
    hasHit |= bool(hit);
  }
  SetSides(sides[0], sides[1]);
  return hasHit;
}

void ObstacleBounds::RefreshScaledBounds() {
  m_CurrentBoundsScaled = m_CurrentBoundsLocal;
  m_CurrentBoundsScaled.center *= Scale();
  m_CurrentBoundsScaled.extents *= Scale();
}

void ObstacleBounds::AlignBoundsWithRoad() {
  Mat4 toWorld = Placed(transform().Position(), transform().Rotation(), Scale());
  Mat4 toRoad = glm::inverse(Placed(transform().Position(), Rotation(), Scale())) * toWorld;
  Bounds aligned{TransformPoint(toRoad, m_Bounds.Min()), Vec3(0)};
  // Corner 0 is Min(), which the box began with. The bits of i choose the signs: 5 gives (1, -1,
  // 1). The result encloses the turned box and so may be larger: 2 by 4 m, turned by 45 degrees,
  // takes about 4.24 m each way.
  for (int i = 1; i < 8; ++i) {
    Vec3 corner(i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1);
    aligned.Encapsulate(TransformPoint(toRoad, m_Bounds.center + m_Bounds.extents * corner));
  }
  m_Bounds = m_CurrentBoundsLocal = aligned;
}

void ObstacleBounds::UpdateObject(float timeDelta) {
  Vec3 position = transform().PointToWorld(m_Bounds.center);
  // A step of no length would divide by zero; the last velocity is kept instead.
  if (timeDelta > 0) lastFrameTransformVelocity = (position - lastFrameTransformPosition) / timeDelta;
  lastFrameTransformPosition = position;
}

void ObstacleBounds::RefreshExtrapolatedBounds() {
  if (!extrapolateBoundsSizeByVelocity || extrapolationFrame_ == Time::Frame()) return;
  extrapolationFrame_ = Time::Frame();
  // Brings the velocity into the box's space. It is divided by the scale because the box is scaled
  // again later: 20 m/s for 0.5 s is 10 m, or 5 units at scale 2.
  Vec3 way = glm::conjugate(Rotation()) * lastFrameTransformVelocity / Scale() * boundsExtrapolationFactor;
  // Starts from the unstretched box, or the stretch would add up from frame to frame.
  m_CurrentBoundsLocal = m_Bounds;
  m_CurrentBoundsLocal.Encapsulate(m_Bounds.Min() + way);
  m_CurrentBoundsLocal.Encapsulate(m_Bounds.Max() + way);
  RefreshScaledBounds();
}

}  // namespace Ortavia::Velodash
