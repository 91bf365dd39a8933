// The latest request to update the game, as it is kept.
#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "engine/core/Object.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

/// The stronger one is the higher. A soft one may be put off.
enum class EHardSoftUpdateType : int { SoftUpdate = 1, HardUpdate = 2 };

class IUpdateRequestData {
 public:
  virtual EHardSoftUpdateType UpdateType() const = 0;
  /// That the player should leave behind.
  virtual const std::string& ExpiredVersion() const = 0;
  virtual engine::DateTime NotificationDate() const = 0;  // UTC, as the other one
  /// Empty and "never" until the player has updated, and that was registered.
  virtual const std::string& UpdateCompletedVersion() const = 0;
  virtual engine::DateTime UpdateCompletedDate() const = 0;
  virtual engine::TimeSpan UpdateDelay() const = 0;
  virtual bool IsUpdateRequired(const std::string& currentVersion) const = 0;

 protected:
  ~IUpdateRequestData() = default;
};

/// As reports tell of it.
class IAnalyticsUpdateRequestData : public IUpdateRequestData {
 public:
  /// The first start in a newer version, until it is registered.
  virtual bool IsApplicationJustUpdated(const std::string& currentVersion) const = 0;
  virtual void RegisterApplicationJustUpdated(const std::string& currentVersion) = 0;

 protected:
  ~IAnalyticsUpdateRequestData() = default;
};

class UpdateRequestData final : public engine::Object, public IAnalyticsUpdateRequestData {
 public:
  UpdateRequestData() = default;  // to be read into
  UpdateRequestData(EHardSoftUpdateType type, std::string currentVersion);

  EHardSoftUpdateType UpdateType() const override { return _type; }
  const std::string& ExpiredVersion() const override { return _expiredVersion; }
  engine::DateTime NotificationDate() const override {
    return engine::DateTime::FromPacked(_notificationDateBinary);
  }
  const std::string& UpdateCompletedVersion() const override { return _updateCompletedVersion; }
  engine::DateTime UpdateCompletedDate() const override {
    return engine::DateTime::FromPacked(_updateCompletedDateBinary);
  }
  engine::TimeSpan UpdateDelay() const override;

  bool IsUpdateRequired(const std::string& currentVersion) const override {
    return IsExpiredVersion(currentVersion) && _updateCompletedVersion.empty();
  }
  bool IsApplicationJustUpdated(const std::string& currentVersion) const override {
    return !IsExpiredVersion(currentVersion) && _updateCompletedVersion.empty();
  }
  void RegisterApplicationJustUpdated(const std::string& currentVersion) override;
  bool IsExpiredVersion(const std::string& version) const { return _expiredVersion == version; }

  bool operator==(const UpdateRequestData& other) const;

 private:
  EHardSoftUpdateType _type = EHardSoftUpdateType::SoftUpdate;
  std::string _expiredVersion;
  int64_t _notificationDateBinary = 0;
  std::string _updateCompletedVersion;
  int64_t _updateCompletedDateBinary = 0;
  REFLECTED(UpdateRequestData);
};

}  // namespace Ortavia::Velodash
