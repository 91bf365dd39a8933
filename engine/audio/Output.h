// Where the mix goes.
#pragma once

#include <memory>
#include <string>

namespace engine::audio {

class Mixer;

class Output {
 public:
  virtual ~Output() = default;
  /// Once a frame, with the time that it took.
  virtual void Advance(double) {}
  virtual void SetPaused(bool) {}

  /// The sound card; null where there is none.
  static std::unique_ptr<Output> OpenDevice(Mixer& mixer);
  /// A WAV file that grows with game frames. Error when it can't be written.
  static std::unique_ptr<Output> OpenFile(Mixer& mixer, const std::string& path);
};

}  // namespace engine::audio
