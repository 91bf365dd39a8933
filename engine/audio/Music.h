// The layers of the music, in step for ever.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine::audio {

/// Changes wait for the next bar: then new layers are there at once, and old ones fade over a beat.
class Music {
 public:
  Music();
  ~Music();

  /// Starts with these files. Each is as long as a round.
  void Open(const std::vector<std::string>& files, int samplesInBar);
  void Close();  // fades over a beat
  bool IsOpen() const { return !layers_.empty(); }
  /// The files that are to be heard from the next bar on.
  void Play(std::vector<std::string> files) { wanted_ = std::move(files); }
  void SetGain(float gain) { gain_ = gain; }  // glides

  int64_t Bar() const { return samplesInBar_ ? place_ / samplesInBar_ : 0; }

  void Add(float* out, int frames);

 private:
  struct Layer;
  void AddUpTo(float* out, int frames);
  bool IsSilent() const;

  std::map<std::string, std::unique_ptr<Layer>> layers_;
  std::vector<std::unique_ptr<Layer>> closed_;  // they fade
  std::vector<std::string> wanted_;
  int samplesInBar_ = 0;
  int64_t place_ = 0;
  float gain_ = 1, gainNow_ = 1;
};

}  // namespace engine::audio
