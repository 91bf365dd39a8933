// Shapes that a piece of code has drawn in the world for a while.
#pragma once

#include "Sources/Common/Singleton/MonoSingleton.h"

class IOnGizmosDrawer {
 public:
  /// It has done its work and may be dropped.
  virtual bool StopGizmosDrawing() const = 0;
  virtual void DrawGizmos() = 0;

 protected:
  ~IOnGizmosDrawer() = default;
};

struct GizmosDrawersExtensions {
  static void StartDrawing(const engine::Ref<IOnGizmosDrawer>& drawer);
  static void StopDrawing(const engine::Ref<IOnGizmosDrawer>& drawer);
};

/// Its time counts from when it was first drawn.
class GizmosDrawerByTimeBase : public engine::Object, public IOnGizmosDrawer {
 public:
  explicit GizmosDrawerByTimeBase(float drawTime) : drawTime(drawTime) {}  // seconds of game time
  bool StopGizmosDrawing() const override;
  void DrawGizmos() override;
  void SetGizmosMatrix(const engine::Mat4& to) { matrix = to; }

 protected:
  engine::Mat4 matrix{1};  // from the drawer's own space to the world

 private:
  const float drawTime;
  double drawStartTime = -1;
};

/// The axes of a space: forward blue, right red, up yellow.
class AxisGizmoDrawer final : public GizmosDrawerByTimeBase {
 public:
  AxisGizmoDrawer(const engine::Mat4& TRSMatrix, float axisLength, float endCapSphereRadius, float drawTime);
  void DrawGizmos() override;

 private:
  const float axisLength, endCapSphereRadius;
};

/// Draws all that were handed to it, where developers look on.
class DebugGizmosDrawer final : public MonoSingleton<DebugGizmosDrawer> {
 public:
  void AddGlobalGizmos(const engine::Ref<IOnGizmosDrawer>& drawer) { globalGizmosDrawers.push_back(drawer); }
  void RemoveGlobalGizmos(const engine::Ref<IOnGizmosDrawer>& drawer);

 protected:
  void OnStart() override;
  void OnLateUpdate() override;

 private:
  std::vector<engine::Ref<IOnGizmosDrawer>> globalGizmosDrawers;
  REFLECTED(DebugGizmosDrawer);
};
