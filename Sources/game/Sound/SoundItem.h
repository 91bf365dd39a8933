// A sound that can be played on an object.
#pragma once

#include <string>

#include "engine/audio/Audio.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash::Sound {

class SoundItem;

/// A number that follows something in the game: 0..1 becomes Min..Max.
struct SoundEventParameter {
  std::string RTPC;  // its name among the sounds' parameters
  int Min = 0, Max = 100;
  REFLECTED(SoundEventParameter);
};

/// One value of a group, of an object's sounds or of all.
struct SoundChoice {
  std::string group, value;

  void SetForAll() const { engine::audio::SetState(group, value); }
  REFLECTED(SoundChoice);
};

/// A sound on an object, to be played as often as its owner likes.
class SoundEventInstance final : public engine::Object {
 public:
  SoundEventInstance(const SoundItem& soundItem, engine::Ref<engine::SceneObject> gameObject);
  void Play();
  void Stop();  // the latest
  void SetParameter(const SoundEventParameter& parameter, float normalizedValue);
  void SwitchChannel(const SoundChoice& choice);

 private:
  const std::string event_;
  const engine::Ref<engine::SceneObject> gameObject_;
  engine::audio::PlayingId playingId_ = 0;
};

class SoundItem final : public engine::Object {
 public:
  int m_ID = 0;
  std::string Event;

  int ID() const { return m_ID; }
  /// Nothing is heard yet. Without an object: at the main camera. Unset, and logged, for an item without an
  /// event.
  engine::Ref<SoundEventInstance> CreateInstance(engine::Ref<engine::SceneObject> gameObject);
  void Play(const engine::Ref<engine::SceneObject>& gameObject);
  void Stop();

 private:
  engine::Ref<SoundEventInstance> current_;
  REFLECTED(SoundItem);
};

}  // namespace Ortavia::Velodash::Sound
