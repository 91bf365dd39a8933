// The way to any level, whatever goes on.
#pragma once

#include <optional>

#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

///   DebugLevelJump::DownloadAndGo({.levelIndex = 10, .setCompletedLevelsCount = true}).Forget();
struct DebugLevelJump {
  int levelIndex = 0;
  /// As if the player had won the regular levels before it, and no other: a regular race comes next.
  bool setCompletedLevelsCount = false;
  std::optional<int> bossIndex = {};  // whom to race against there

  /// To a level whose content is here.
  void Go() const;
  /// Gets its content; false when that can't be had.
  static engine::Task<bool> Download(int levelIndex);
  /// Gets its content first. False, and logged, when that can't be had.
  static engine::Task<bool> DownloadAndGo(DebugLevelJump jump);
};

}  // namespace Ortavia::Velodash
