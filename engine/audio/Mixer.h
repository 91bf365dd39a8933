// Adds sounds up, whoever asks for the sum: the sound card, or a file.
#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/audio/Music.h"

namespace engine::audio {

constexpr int sampleRate = 44100;

/// A short sound, whole in memory.
struct Samples {
  std::vector<int16_t> data;
  int channels = 1;
  size_t Length() const { return data.size() / size_t(channels); }
};
/// None for a file that can't be read, which is logged.
std::shared_ptr<const Samples> LoadSamples(const std::string& name);

struct Voice {
  std::shared_ptr<const Samples> samples;
  bool loop = false;
  float gain = 1, pitch = 1, pan = 0;  // where they are going; pan from -1, left, to 1
  float glide = 0.02f;                 // seconds on the way
  float delay = 0;                     // before it begins
  float start = 1;                     // the gain in its first moment
};

/// The main thread starts and steers voices, another one may ask for samples.
class Mixer {
 public:
  using Id = uint32_t;  // 0: none

  Id Start(const Voice& voice);
  void Steer(Id id, float gain, float pitch, float pan);
  void Stop(Id id);  // fades out in its glide
  bool IsPlaying(Id id) const;
  int VoiceCount() const;

  /// The music runs through the same sum.
  template <class F>
  void WithMusic(F change) {
    std::lock_guard lock(mutex_);
    change(music_);
  }

  /// Left and right in turns, between -1 and 1.
  void Mix(float* out, int frames);

 private:
  struct Playing {
    Id id;
    Voice voice;
    double place = 0;
    float gain = 0;
    bool stopping = false, over = false;
  };
  static void Add(Playing& playing, float* out, int frames);

  mutable std::mutex mutex_;
  std::vector<Playing> playing_;
  Music music_;
  Id last_ = 0;
};

}  // namespace engine::audio
