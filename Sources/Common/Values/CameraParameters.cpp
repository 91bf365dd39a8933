/*
 * Holds a camera's position, rotation and field of view as one value that can be read from a
 * camera, blended and written back. The constructors and Apply cover the same three values, for an
 * engine camera and for an ICameraComponent alike. The LerpValue overloads give the blend one name
 * for all these types, so that code can call it without knowing which type it has.
 */
#include "Sources/Common/Values/CameraParameters.h"

#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"

using namespace engine;

float LerpValue(float from, float to, float t) { return Lerp(from, to, t); }
// Blends as float and rounds at the end: from 0 to 10 at 0.27 gives 2.7 and so 3, where a plain
// cast would give 2. Whole numbers beyond 16777216 may not fit a float exactly.
int LerpValue(int from, int to, float t) { return RoundToInt(Lerp(float(from), float(to), t)); }
Vec3 LerpValue(Vec3 from, Vec3 to, float t) { return Lerp(from, to, t); }
Quat LerpValue(Quat from, Quat to, float t) { return Lerp(from, to, t); }
PositionAndRotationData LerpValue(const PositionAndRotationData& from, const PositionAndRotationData& to,
                                  float t) {
  return PositionAndRotationData::Lerp(from, to, t);
}
Ortavia::CameraParameters LerpValue(const Ortavia::CameraParameters& from,
                                    const Ortavia::CameraParameters& to, float t) {
  return Ortavia::CameraParameters::Lerp(from, to, t);
}

PositionAndRotationData PositionAndRotationData::Lerp(const PositionAndRotationData& a,
                                                      const PositionAndRotationData& b, float t) {
  return {engine::Lerp(a.position, b.position, t), engine::Lerp(a.rotation, b.rotation, t)};
}

namespace Ortavia {

REFLECT_PUBLIC(CameraParameters) {
  FIELD(position);
  FIELD(rotation);
  FIELD(fieldOfView);
}

CameraParameters::CameraParameters(const Camera& camera)
    : CameraParameters(camera.transform().Position(), camera.transform().Rotation(), camera.FieldOfView()) {}
CameraParameters::CameraParameters(const ICameraComponent& camera)
    : CameraParameters(camera.Position(), camera.Rotation(), camera.FieldOfView()) {}

// Writes what the constructor reads, so parameters taken from a camera earlier put it back as it
// was in these three values.
void CameraParameters::Apply(Camera& camera) const {
  camera.transform().SetPose(position, rotation);
  camera.SetFieldOfView(fieldOfView);
}
void CameraParameters::Apply(ICameraComponent& camera) const {
  camera.SetPositionAndRotation(position, rotation);
  camera.SetFieldOfView(fieldOfView);
}

CameraParameters CameraParameters::Lerp(const CameraParameters& a, const CameraParameters& b, float t) {
  // Clamped once here, so all three parts share the same t. From a field of view of 60 to 80, a t
  // of 1.5 gives 80, while LerpUnclamped goes on to 90.
  return LerpUnclamped(a, b, Clamp01(t));
}
CameraParameters CameraParameters::LerpUnclamped(const CameraParameters& a, const CameraParameters& b,
                                                 float t) {
  return {engine::LerpUnclamped(a.position, b.position, t), engine::LerpUnclamped(a.rotation, b.rotation, t),
          engine::LerpUnclamped(a.fieldOfView, b.fieldOfView, t)};
}

// Position and rotation are compared by Same, but the field of view has to match exactly: 60 and
// 60.5 differ however close the poses are.
bool CameraParameters::operator==(const CameraParameters& other) const {
  return Same(position, other.position) && Same(rotation, other.rotation) && fieldOfView == other.fieldOfView;
}
// Uses the == of the position and rotation types instead of Same, so the two comparisons aren't
// interchangeable.
bool CameraParameters::Equals(const CameraParameters& other) const {
  return position == other.position && rotation == other.rotation && fieldOfView == other.fieldOfView;
}

}  // namespace Ortavia
