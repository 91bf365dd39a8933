// Tells of the seasons that have ended, and gives their prizes.
#pragma once

#include "Sources/NetClient/PlayerProfileModel.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

enum class ELeaderboardLeague : int;
struct LeagueParameters;

/// One season after the other: a popup with the place, then a box with the prizes. Who closes a popup hears
/// of that season again the next time.
class ShowLeaderboardResultsFlow final : public engine::Object {
 public:
  enum class ERewardPopupResult { TakeRewards = 0, Cancel = 1 };
  using Season = VQ::Remote::CompletedEventModel;

  ShowLeaderboardResultsFlow();
  /// Once. It ends with the ladder's screen.
  engine::Task<> Start(engine::CancelToken ladder);
  bool Completed() const { return completed_; }

  /// The prizes, and that they are taken: both are stored together.
  static void Give(const Season& season, const LeagueParameters& league, int times);

 private:
  engine::Task<> ShowAll(engine::CancelToken ladder);
  static engine::Task<ERewardPopupResult> ShowRewardsPopup(int place, ELeaderboardLeague league);
  /// False when it didn't come.
  static engine::Task<bool> ShowRewardsBox(Season season, LeagueParameters league);

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  bool completed_ = false;
};

}  // namespace Ortavia::Velodash
