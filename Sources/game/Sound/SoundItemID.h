// Sounds by number, as configs and components name them.
#pragma once

#include "engine/reflection/Type.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash::Sound {

class SoundEventInstance;
class SoundItem;

/// 0: no sound, which is always fine.
struct SoundItemID {
  int ID = 0;

  bool IsValid() const { return ID > 0; }
  /// Unset for an unknown one, which is logged.
  engine::Ref<SoundItem> GetItem() const;
  /// To be played later, as SoundItem has it. Unset for an unknown one too.
  engine::Ref<SoundEventInstance> CreateInstance(const engine::Ref<engine::SceneObject>& object) const;
  /// Where the object is, or at the main camera.
  void Play(const engine::Ref<engine::SceneObject>& object = nullptr) const;
  /// What was played last by this number.
  void Stop() const;

  REFLECTED(SoundItemID);
};

}  // namespace Ortavia::Velodash::Sound
