/*
 * Keeps a list of drawers and, in the editor, draws and then prunes them at each late update. The
 * static helpers pass drawers to the singleton. Timed drawers stamp their start on first drawing
 * and report themselves done once their time is up.
 */
#include "Sources/Common/Debug/GizmosDrawers.h"

#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "engine/render/DebugLines.h"

using namespace engine;

void GizmosDrawersExtensions::StartDrawing(const Ref<IOnGizmosDrawer>& drawer) {
  DebugGizmosDrawer::Instance()->AddGlobalGizmos(drawer);
}
void GizmosDrawersExtensions::StopDrawing(const Ref<IOnGizmosDrawer>& drawer) {
  DebugGizmosDrawer::Instance()->RemoveGlobalGizmos(drawer);
}

bool GizmosDrawerByTimeBase::StopGizmosDrawing() const {
  // A negative start means not yet drawn, so a drawer waiting for its first frame isn't dropped.
  return drawStartTime >= 0 && Time::Game() - drawStartTime >= double(drawTime);
}
void GizmosDrawerByTimeBase::DrawGizmos() {
  if (drawStartTime < 0) drawStartTime = Time::Game();
}

AxisGizmoDrawer::AxisGizmoDrawer(const Mat4& TRSMatrix, float axisLength, float endCapSphereRadius,
                                 float drawTime)
    : GizmosDrawerByTimeBase(drawTime), axisLength(axisLength), endCapSphereRadius(endCapSphereRadius) {
  matrix = TRSMatrix;
}
void AxisGizmoDrawer::DrawGizmos() {
  GizmosDrawerByTimeBase::DrawGizmos();
  auto draw = [this](Vec3 axis, Color color) {
    Vec3 end(matrix * Vec4(axis * axisLength, 1));
    DebugLines::Add(Vec3(matrix[3]), end, color);
    // The 0 in the fourth place leaves out the translation, so only the axis scale counts: radius
    // 0.1 under a scale of 2 gives 0.2.
    DebugLines::AddSphere(end, endCapSphereRadius * Length(Vec3(matrix * Vec4(axis, 0))), color);
  };
  draw(forward, {0, 0, 1, 1});
  draw(right, {1, 0, 0, 1});
  draw(up, {1, 0.92156863f, 0.015686275f, 1});
}

REFLECT(DebugGizmosDrawer) { BASE(Component); }

void DebugGizmosDrawer::RemoveGlobalGizmos(const Ref<IOnGizmosDrawer>& drawer) {
  auto found = std::ranges::find(globalGizmosDrawers, drawer);
  if (found != globalGizmosDrawers.end()) globalGizmosDrawers.erase(found);
}
void DebugGizmosDrawer::OnStart() { sceneObject().SetName("<<DEBUG GIZMOS DRAWER>>"); }
void DebugGizmosDrawer::OnLateUpdate() {
  if (!Device::Profile().editor) return;
  // Walks a copy, so a drawer that adds or removes others while drawing can't invalidate the loop.
  for (const Ref<IOnGizmosDrawer>& drawer : std::vector(globalGizmosDrawers)) drawer->DrawGizmos();
  // Comes after drawing, so even a drawTime of 0 is drawn once.
  std::erase_if(globalGizmosDrawers,
                [](const Ref<IOnGizmosDrawer>& drawer) { return drawer->StopGizmosDrawing(); });
}
