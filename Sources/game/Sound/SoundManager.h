// What is heard at all.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash::Sound {

class SoundManager : public engine::Object {
 public:
  void SetSoundMuted(bool) { NOT_BUILT; }
  void SetMusicMuted(bool) { NOT_BUILT; }
};

}  // namespace Ortavia::Velodash::Sound
