// When the player is asked to allow notifications.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"

namespace Ortavia::Velodash {

struct SoftNotificationsConfigSerializableData {
  bool notificationsEnabled = false;  // else the system asks by itself at each start
  bool popupNotificationsEnabled = false;
  int maxActiveShows = 0;  // in a player's life
  int showsIntervalHours = 0;
  int levelProgressInterval = 0;  // races between two questions
  // The moments.
  bool firstLaunch = false, specialMissionCooldown = false, dailyTasksCooldown = false,
       afterAnyPurchase = false, liveOpsFinalReward = false, adsFeatureCooldown = false,
       levelProgress = false;
  bool settingsScreenNotificationsSectionEnabled = false;
  REFLECTED(SoftNotificationsConfigSerializableData);
};
class SoftNotificationsConfig final : public ConfigWithData<SoftNotificationsConfigSerializableData> {
  REFLECTED(SoftNotificationsConfig);
};

}  // namespace Ortavia::Velodash
