// Sounds by the names of their events. What an event sounds like stands in content/Sounds/Events.json.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Object.h"

namespace engine {
class SceneObject;
}

namespace engine::audio {

/// Of one posting of an event. 0: none.
using PlayingId = uint32_t;

/// Plays an event where the object is, and follows it; the sound goes on when the object ends. Without an
/// object the main camera's is meant. An unknown event is logged, and gives 0.
PlayingId Post(std::string_view event, const Ref<SceneObject>& object = nullptr);
void Stop(PlayingId id);
/// The player's car: its engine is one's own, and the road is heard from there. Unset, or gone: what the main
/// camera looks at.
void SetFocus(const Ref<SceneObject>& object);

/// 0 to 100. An object's own value counts before the one for all.
void SetParameter(std::string_view name, float value, const Ref<SceneObject>& object);
void SetParameter(std::string_view name, float value);
float Parameter(std::string_view name, const Ref<SceneObject>& object = nullptr);

/// Chooses among the sounds of an event, from its next posting on.
void SetSwitch(std::string_view group, std::string_view value, const Ref<SceneObject>& object);
/// One for all. "Sounds" and "Music" silence their group with "Off"; "MusicState" is where the music stands.
void SetState(std::string_view group, std::string_view value);
const std::string& State(std::string_view group);

/// What was asked for, in its order, for tests and overlays. The oldest go first.
struct Call {
  std::string what;    // "post", "stop", "parameter", "switch" or "state"
  std::string name;    // of the event, parameter, switch group or state group
  std::string value;   // of a parameter, switch or state
  std::string object;  // its name, or empty
  PlayingId id = 0;
};
const std::vector<Call>& Calls();
void ForgetCalls();

/// From now on nothing is heard, and every frame is mixed into a file instead, however fast frames run.
void RecordTo(const std::string& wavFile);

}  // namespace engine::audio
