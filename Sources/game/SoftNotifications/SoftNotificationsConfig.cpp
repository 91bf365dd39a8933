/*
 * Ties the fields of the notification settings to their keys in JSON. A key is part of the stored
 * format: renaming a field leaves it alone, but changing the key cuts the field off from existing
 * data.
 */
#include "Sources/game/SoftNotifications/SoftNotificationsConfig.h"

namespace Ortavia::Velodash {

REFLECT(SoftNotificationsConfigSerializableData) {
  FIELD(notificationsEnabled);
  // The key's spelling differs from the field's on purpose of matching the data; change it only
  // together with the data.
  FIELD(popupNotificationsEnabled).InJson("popap_notifications_enabled");
  FIELD(maxActiveShows).InJson("max_active_shows");
  FIELD(showsIntervalHours).InJson("shows_interval_hours");
  FIELD(levelProgressInterval).InJson("level_progress_interval");
  FIELD(firstLaunch).InJson("first_launch");
  FIELD(specialMissionCooldown).InJson("special_mission_cooldown");
  FIELD(dailyTasksCooldown).InJson("daily_tasks_cooldown");
  FIELD(afterAnyPurchase).InJson("after_any_purchase");
  FIELD(liveOpsFinalReward).InJson("live_ops_final_reward");
  FIELD(adsFeatureCooldown).InJson("ads_feature_cooldown");
  FIELD(levelProgress).InJson("level_progress");
  FIELD(settingsScreenNotificationsSectionEnabled).InJson("settings_screen_notifications_section_enabled");
}
REFLECT(SoftNotificationsConfig) {
  BASE(Asset);
  FIELD(data);
}

}  // namespace Ortavia::Velodash
