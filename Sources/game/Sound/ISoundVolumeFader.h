#pragma once

namespace Ortavia::Velodash::Sound {

/// Lets sounds go and come back slowly.
class ISoundVolumeFader {
 public:
  virtual void FadeOut() = 0;
  virtual void FadeIn() = 0;

 protected:
  ~ISoundVolumeFader() = default;
};

}  // namespace Ortavia::Velodash::Sound
