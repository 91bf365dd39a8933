// Leads the player to his first prize of the season, once.
#pragma once

#include "engine/reflection/Type.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

/// All is dark but the entry on the start screen, and then the first free prize. Meanwhile no popup comes.
class BattlePassTutorial final : public engine::Object {
 public:
  /// Begins on the start screen, and ends when the last popup of it is gone. It comes again in the next game
  /// if the player hasn't taken his prize. False when the season's screen can't be loaded.
  engine::Task<bool> RunTutorial();
  /// All is as it was one frame later.
  void Stop() { running_.Cancel(); }

 private:
  engine::CancelSource running_;
  REFLECTED(BattlePassTutorial);
};

}  // namespace Ortavia::Velodash
