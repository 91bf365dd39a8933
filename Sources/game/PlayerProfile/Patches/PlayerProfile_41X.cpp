/*
 * Saves a copy of those parts of an old profile that have changed their form since. The profile's
 * JSON is read into a record of the old types, tutorial numbers are converted where needed, and
 * the result goes into the preferences as JSON under a fixed key. The live profile isn't touched.
 */
#include "Sources/game/PlayerProfile/Patches/PlayerProfile_41X.h"

#include "engine/core/Log.h"
#include "engine/json/FieldByField.h"
#include "engine/storage/Preferences.h"

namespace Ortavia::Velodash {

REFLECT(BattlePassPlayerData) {
  FIELD(seasonEndTime);
  FIELD(currentSeason);
  FIELD(isSeasonStartAnnounceWasPresented);
  FIELD(currentSeasonPoints);
  FIELD(claimedFreeStages);
  FIELD(claimedPremiumStages);
}
REFLECT(ReceivedCarDetailsGameData::AvailableDetailsData) {
  FIELD(id);
  FIELD(quantity);
}
REFLECT(ReceivedCarDetailsGameData) { FIELD(availableDetails); }
REFLECT(AppliedCarDetailsGameData::AppliedDetailData) {
  FIELD(Spec);
  FIELD(IsSlotWasPurchased);
  FIELD(AppliedDetailID);
}
REFLECT(AppliedCarDetailsGameData) { FIELD(appliedDetails); }
REFLECT(OldCarUpgradeState) {
  FIELD(carId);
  FIELD(carTier);
  FIELD(weightLevel);
  FIELD(maxSpeedLevel);
  FIELD(accelerationLevel);
  FIELD(appliedCarDetails);
}
REFLECT(OldCarUpgradeGameData) { FIELD(carUpgradeStates); }
REFLECT(PlayerProfile_41X) {
  FIELD(savedDataVersion);
  FIELD(itemsUnlockOrderOverridesData);
  FIELD(battlePassData);
  FIELD(tutorialsProgressPlayerData);
  FIELD(carUpgradeData);
  FIELD(receivedCarDetailsData);
}

void PlayerProfile_41X::SetAside(const std::string& profileJson) {
  PlayerProfile_41X record;
  try {
    // Empty text isn't an error: a record of default values gets stored.
    if (!profileJson.empty()) engine::json::ReadFieldsInto(record, profileJson);
  } catch (const engine::Error& error) {
    engine::LogError("PlayerProfile_41X load error: " + error.Message());
    // Reading may have filled some fields before it failed, so a half-read record is replaced by a
    // fresh one.
    record = {};
  }
  // Versions 410 to 412 keep their numbers. After a failed read the version is 0, so nothing is
  // converted then either.
  if (record.savedDataVersion > 412) record.tutorialsProgressPlayerData.RemapTutorials();
  engine::Preferences::SetText("PlayerProfile_41X", engine::json::WriteFields(record));
  engine::Preferences::Save();
}

}  // namespace Ortavia::Velodash
