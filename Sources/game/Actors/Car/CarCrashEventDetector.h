// Notices a car that is lost without having hit anything.
#pragma once

#include <array>
#include <cstdint>

#include "Sources/game/Actors/Car/CarCrashData.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class CarActor;
class RoadSlicesMap;

/// The road under a car: x across it, y along its normal, z along it.
struct RoadSample {
  engine::Vec3 position{0}, upwards{0, 1, 0}, forward{0, 0, 1};
  engine::Quat Rotation() const { return engine::LookRotation(forward, upwards); }
  engine::Vec3 ToLocal(engine::Vec3 point) const { return DirectionToLocal(point - position); }
  engine::Vec3 DirectionToLocal(engine::Vec3 direction) const {
    return glm::conjugate(Rotation()) * direction;
  }
};

/// One state in which a car can't go on. It counts as a crash after a while, at the place where it began.
class CarCrashStateDetectorBase {
 public:
  virtual ~CarCrashStateDetectorBase() = default;

  float CrashEventDistanceFromStart() const { return distanceFromStart_; }
  engine::Vec3 CrashEventPosition() const { return position_; }
  bool IsCrashDetected() const { return detected_; }
  virtual ECarCrashReason CrashReason() const = 0;
  virtual void Reset();
  /// True once it has lasted long enough.
  virtual bool Process(const CarActor& car, const RoadSample& road, float roadWidth, float timeDelta) = 0;

 protected:
  void Begin(const CarActor& car);
  bool Lasts(const CarActor& car, bool holds, float timeDelta, float time);

  float timer_ = 0;

 private:
  bool detected_ = false;
  float distanceFromStart_ = 0;
  engine::Vec3 position_{0};
};

class CarOffTrackStateDetector final : public CarCrashStateDetectorBase {
 public:
  ECarCrashReason CrashReason() const override { return ECarCrashReason::OffTrack; }
  bool Process(const CarActor&, const RoadSample&, float roadWidth, float timeDelta) override;
};

class CarUpsideDownStateDetector final : public CarCrashStateDetectorBase {
 public:
  ECarCrashReason CrashReason() const override { return ECarCrashReason::TurnedOver; }
  bool Process(const CarActor&, const RoadSample&, float roadWidth, float timeDelta) override;
};

class CarStuckStateDetector final : public CarCrashStateDetectorBase {
 public:
  CarStuckStateDetector() { Reset(); }
  ECarCrashReason CrashReason() const override { return ECarCrashReason::Stuck; }
  void Reset() override;
  bool Process(const CarActor&, const RoadSample&, float roadWidth, float timeDelta) override;

 private:
  static bool HasGroundUnderWheels(const CarActor& car);
  static bool HasObstacleInFront(const CarActor& car);
  float checkTimer_ = 0;
};

class CarCrashEventDetector final : public engine::Object {
 public:
  CarCrashEventDetector(CarActor& car, engine::Ref<RoadSlicesMap> roadSlicesMap)
      : carActor(car), roadSlicesMap(std::move(roadSlicesMap)) {}

  /// In every physics step. True from the crash until Reset.
  bool Process(const RoadSample& road, float roadWidth);
  void Reset();
  /// The first of the states that hold, along the road. Only after Process has answered true.
  CarCrashData LastCarCrashData() const;
  float CrashPointDistanceFromStart() const { return LastCarCrashData().distanceFromStart; }

 private:
  CarActor& carActor;  // which owns this
  engine::Ref<RoadSlicesMap> roadSlicesMap;
  CarOffTrackStateDetector offTrack_;
  CarUpsideDownStateDetector upsideDown_;
  CarStuckStateDetector stuck_;
  std::array<CarCrashStateDetectorBase*, 3> carCrashStateDetectors{&offTrack_, &upsideDown_, &stuck_};
  bool isCarCrashed = false;
  int64_t lastCheckFrame = 0;  // 0: none since the last reset
  double lastUpdateTime = 0;
};

}  // namespace Ortavia::Velodash
