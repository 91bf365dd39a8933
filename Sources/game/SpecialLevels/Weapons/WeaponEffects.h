// What weapons do with their particles.
#pragma once

#include <algorithm>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/render/ParticleSystem.h"

namespace Ortavia::Velodash {

using Particles = std::vector<engine::Ref<engine::ParticleSystem>>;

/// In seconds.
inline float LongestDuration(const Particles& particles) {
  // The effects play side by side, so the longest counts and not the sum: 0.5 and 2 give 2. An
  // empty list gives 0.
  float longest = 0;
  for (const auto& effect : particles) longest = std::max(longest, effect->duration);
  return longest;
}
inline void Restart(const Particles& particles) {
  for (const auto& effect : particles) {
    // Stopped first, so that an effect still running from the last hit starts anew.
    effect->Stop(true, true);
    effect->Play();
  }
}

}  // namespace Ortavia::Velodash
