// What an animation leads from and to.
#pragma once

#include "engine/core/Maths.h"
#include "engine/core/Object.h"

namespace Ortavia {
// Only declared, because CameraParameters.h includes this header; LerpValue below needs no more
// than the name.
struct CameraParameters;
}

/// The value at a progress: 0 gives the start, 1 the end, and nothing lies beyond them.
template <class T>
class ILerpableData {
 public:
  virtual T Lerp(float t) const = 0;

 protected:
  // Protected, so outside code can't delete an object through this interface.
  ~ILerpableData() = default;
};

struct PositionAndRotationData {
  engine::Vec3 position{0};
  engine::Quat rotation = engine::noTurn;
  static PositionAndRotationData Lerp(const PositionAndRotationData& a, const PositionAndRotationData& b,
                                      float t);
};

float LerpValue(float from, float to, float t);
int LerpValue(int from, int to, float t);  // to the nearest, halves to even
engine::Vec3 LerpValue(engine::Vec3 from, engine::Vec3 to, float t);
engine::Quat LerpValue(engine::Quat from, engine::Quat to, float t);
PositionAndRotationData LerpValue(const PositionAndRotationData& from, const PositionAndRotationData& to,
                                  float t);
Ortavia::CameraParameters LerpValue(const Ortavia::CameraParameters& from,
                                    const Ortavia::CameraParameters& to, float t);

// Chooses the overload of LerpValue by T. They stand above it because float and int belong to no
// namespace in which one declared later would be found.
template <class T>
class LerpableData final : public engine::Object, public ILerpableData<T> {
 public:
  // Both ends are copies, so what the caller does to its own values afterwards doesn't reach the
  // animation.
  LerpableData(T startValue, T endValue) : startValue(startValue), endValue(endValue) {}
  T Lerp(float t) const override { return LerpValue(startValue, endValue, t); }

 private:
  T startValue, endValue;
};
using FloatLerpableData = LerpableData<float>;
using IntLerpableData = LerpableData<int>;
using Vector3LerpableData = LerpableData<engine::Vec3>;
using QuaternionLerpableData = LerpableData<engine::Quat>;
using LerpablePositionAndRotationData = LerpableData<PositionAndRotationData>;

struct LerpDataExtensions {
  // T is deduced from both arguments, which must agree: 0 and 1.5f together don't compile.
  template <class T>
  static engine::Ref<ILerpableData<T>> GetLerpToData(T startValue, T endValue) {
    return engine::New<LerpableData<T>>(startValue, endValue);
  }
};
