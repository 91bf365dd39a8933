// The player as others see them on the ladders.
#pragma once

#include <cstdint>
#include <string>
#include <vector>
#include "engine/core/Callback.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

enum class EAchievementType : int {
  Unknown = 0,
  LeaderboardFirstPlace = 10,
  LeaderboardSecondPlace = 11,
  LeaderboardThirdPlace = 12,
  LeaderboardMaster = 13,
  LeaderboardJunior = 14,
};
enum class ELeaderboardLeague : int {
  Unknown = 0,
  FirstPlace = 1,
  SecondPlace = 2,
  ThirdPlace = 3,
  Master = 4,
  Junior = 5,
  None = 6,
};
struct ELeaderboardLeagueExtensions {
  /// Unknown for those without one.
  static EAchievementType GetAchievement(ELeaderboardLeague league);
};

/// A value beside the last one that the server has confirmed.
template <class T>
class SyncedValue {
 public:
  explicit SyncedValue(T defaultValue = T()) : value(std::move(defaultValue)) {}
  engine::Event<const T&> OnValueChanged;

  const T& Value() const { return value; }
  void SetValue(const T& v) {
    if (v == value) return;
    value = v;
    OnValueChanged(value);
  }
  bool IsSynced() const { return lastSyncedValue == value; }
  /// The player's own change that wasn't sent yet stays.
  void SetSyncedValue(const T& v) {
    bool wasSynced = IsSynced();
    lastSyncedValue = v;
    if (wasSynced) SetValue(v);
  }

 private:
  T lastSyncedValue{}, value;
  REFLECTED_TEMPLATE(SyncedValue) {
    FIELD(lastSyncedValue);
    FIELD(value);
  }
};

class PlayerAccount {
 public:
  struct AchievementData {
    EAchievementType id = EAchievementType::Unknown;
    uint32_t count = 0;
    REFLECTED(AchievementData);
  };

  engine::Event<> OnAchievementsChanged, OnScoreChanged;
  engine::Event<int, int> OnUnsentScoreChanged;  // before, now

  std::string id;
  SyncedValue<std::string> nickname;
  SyncedValue<uint32_t> bestScore;
  SyncedValue<std::string> country;
  SyncedValue<int> avatarId;
  SyncedValue<int> avatarFrameId{1};
  bool initialized = false;

  uint32_t Score() const { return score; }
  void SetScore(uint32_t newScore);
  /// Earned here, and not yet known to the server.
  int UnsentScore() const { return unsentScore; }
  void AddScore(int delta);

  /// A part of the unsent score that the server was told, or will be, under a key by which it counts once.
  struct ScoreOnItsWay {
    int amount = 0;  // 0: nothing is
    std::string key;
    REFLECTED(ScoreOnItsWay);
  };
  const ScoreOnItsWay& OnItsWay() const { return scoreOnItsWay; }
  /// All that is unsent. Save the profile before it goes.
  void BeginToSendScore();
  void OnScoreAccepted();

  ELeaderboardLeague CurrentLeague() const { return currentLeague; }
  void SetCurrentLeague(ELeaderboardLeague league);

  /// Ladders that have ended, and whose prizes the player took here.
  const std::vector<std::string>& CompletedLadders() const { return completedLadders; }
  bool HasCompleted(const std::string& ladder) const;
  void MarkLadderAsCompleted(const std::string& ladder);

  uint32_t GetAchievementCount(EAchievementType type) const;
  void SetAchievement(EAchievementType type, uint32_t count);

 private:
  int unsentScore = 0;
  uint32_t score = 0;
  ELeaderboardLeague currentLeague = ELeaderboardLeague::Unknown;
  std::vector<std::string> completedLadders;
  std::vector<AchievementData> achievements;
  ScoreOnItsWay scoreOnItsWay;
  REFLECTED(PlayerAccount);
};

}  // namespace Ortavia::Velodash
