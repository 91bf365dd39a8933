/*
 * Keeps one update request from the notification to the first registered start in another version.
 * Versions are only compared for equality, so any version but the expired one counts as updated.
 */
#include "Sources/game/Support/UpdateRequestData.h"

#include <tuple>

#include "engine/host/Time.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using engine::Time;
using RiruzuraVozav::Base::Log;

namespace Ortavia::Velodash {

// These are the same five fields that operator== compares; a new one belongs in both places.
REFLECT(UpdateRequestData) {
  FIELD(_type);
  FIELD(_expiredVersion);
  FIELD(_notificationDateBinary);
  FIELD(_updateCompletedVersion);
  FIELD(_updateCompletedDateBinary);
}

UpdateRequestData::UpdateRequestData(EHardSoftUpdateType type, std::string currentVersion)
    : _type(type),
      _expiredVersion(std::move(currentVersion)),
      _notificationDateBinary(Time::UtcNow().Packed()) {}

engine::TimeSpan UpdateRequestData::UpdateDelay() const {
  Log::Assert(!_updateCompletedVersion.empty(), "the player hasn't updated yet");
  // Notified on Monday noon and registered on Wednesday noon gives two days, however early the
  // update was installed.
  return UpdateCompletedDate() - NotificationDate();
}

void UpdateRequestData::RegisterApplicationJustUpdated(const std::string& currentVersion) {
  Log::Assert(IsApplicationJustUpdated(currentVersion), "nothing was updated, or it was registered before");
  // Once this is filled, IsUpdateRequired and IsApplicationJustUpdated are both false, and a
  // second registration fails the assertion above.
  _updateCompletedVersion = currentVersion;
  _updateCompletedDateBinary = Time::UtcNow().Packed();
}

bool UpdateRequestData::operator==(const UpdateRequestData& other) const {
  auto all = [](const UpdateRequestData& data) {
    return std::tie(data._type, data._expiredVersion, data._notificationDateBinary,
                    data._updateCompletedVersion, data._updateCompletedDateBinary);
  };
  return all(*this) == all(other);
}

}  // namespace Ortavia::Velodash
