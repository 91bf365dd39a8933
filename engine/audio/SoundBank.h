#pragma once

#include "engine/scene/Component.h"
#include "engine/tasks/Task.h"

namespace engine::audio {

class SoundEvents;

/// Brings the short sounds into memory, so that none comes late at its first time.
class SoundBank : public Component {
 public:
  Ref<SoundEvents> bank;
  /// Reads on another thread. Ends at once where nothing is heard.
  virtual Task<> Load();
  REFLECTED(SoundBank);
};

}  // namespace engine::audio
