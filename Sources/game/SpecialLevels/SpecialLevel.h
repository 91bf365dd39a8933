// A drive with a job, without others: what all kinds of it share.
#pragma once

#include "Sources/game/Level/Level.h"

namespace Ortavia::Velodash {

class SpecialLevelConfig;

/// A kind counts what is to do from ExecuteOnStart() on, and says once how it ended.
class SpecialLevel : public Level {
 public:
  explicit SpecialLevel(engine::Ref<SpecialLevelConfig> specialLevelConfig)
      : specialLevelConfig(std::move(specialLevelConfig)) {}
  int LapsNumber() const override { return 99'999; }  // the job ends it
  bool IsMission() const override { return true; }

 protected:
  void Start() final;
  /// The car stands on the track, the race has begun, and the player doesn't drive yet: show the kind's
  /// screen and listen.
  virtual void ExecuteOnStart() = 0;

  // After them the camera goes to the finish, and Complete() or Fail() follows. The second call does nothing.
  void OnLevelGoalCompleted();
  void OnLevelFailed();
  /// Tells it to all, and shows the chests.
  virtual void Complete();
  /// Tells it to all. The kind shows what follows.
  virtual void Fail();

  const engine::Ref<SpecialLevelConfig> specialLevelConfig;

 private:
  void EndMission();
};

}  // namespace Ortavia::Velodash
