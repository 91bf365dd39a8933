// The words that the game and its server exchange.
#pragma once

namespace VQ::Remote {

/// The names go over the wire.
enum class RemoteEventName : int {
  login = 0,  // also what the server tells right after it: the player's profile there
  player = 1,
  callback = 2,  // the answer to any request
  player_save = 19,
  player_get = 20,
  profile_change_name = 21,
  profile_change_avatar = 22,
  profile_change_car = 23,
  profile_change_progress = 24,
  ladder_get = 25,
  ladder_score = 26,
  live_event_collect = 29,
};

}  // namespace VQ::Remote
