// When the player was asked to allow notifications.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

enum class SoftNotificationTriggerType : int {
  first_launch = 0,
  after_any_purchase = 1,
  daily_tasks_cooldown = 2,
  level_progress = 3,
  live_ops_final_reward = 4,
  special_mission_cooldown = 5,
  ads_feature_cooldown = 6,
};

struct SoftNotificationsData {
  bool isFirstRequestWasShown = false;
  int64_t lastShownTime = 0;  // in ticks
  int showCount = 0;
  std::vector<SoftNotificationTriggerType> usedTriggers;
  REFLECTED(SoftNotificationsData);
};

}  // namespace Ortavia::Velodash
