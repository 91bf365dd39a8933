// The players as the server knows them.
#pragma once

#include <string>
#include <vector>

#include "engine/reflection/Type.h"

namespace VQ::Remote {

/// What everybody may see of a player.
struct PlayerInfoModel {
  std::string Id, Name;
  std::string Avatar, Frame;  // their ids
  std::string Country;
  std::string Car;                // see CarInfo
  int Record = 0, RecordTop = 0;  // points on this ladder, and on the best one
  int Achiv1Count = 0, Achiv2Count = 0, Achiv3Count = 0, AchivMCount = 0, AchivJCount = 0;
  float ProgressCars = 0, ProgressWheels = 0, ProgressPaints = 0, ProgressLights = 0;  // 0 to 1
  REFLECTED(PlayerInfoModel);
};

enum class ECompletedEventStatus : int { Running = 0, NotCollected = 1, Collected = 2 };

/// A season of the ladder that has ended.
struct CompletedEventModel {
  std::string Id, PlayerId;
  int WeekDay = 0, Year = 0;
  ECompletedEventStatus Status = ECompletedEventStatus::Running;
  int Record = 0, Place = 0;
  int64_t MessageCount = 0;
  REFLECTED(CompletedEventModel);
};

/// The player's own record.
class PlayerProfileModel final : public engine::Object {
 public:
  int PlayerId = -1;
  std::string AccountId;
  PlayerInfoModel Profile;
  std::vector<CompletedEventModel> CompletedEvents;
  REFLECTED(PlayerProfileModel);
};

}  // namespace VQ::Remote
