/*
 * Takes the mix to the sound card or to a file. For the card, SDL calls Mixer::Mix on a thread of
 * its own when it needs samples; the file asks in Advance, so its length follows game time. Both
 * only refer to the mixer, which must outlive them.
 */
#include "engine/audio/Output.h"

#include <SDL2/SDL.h>
#include <sndfile.h>

#include <vector>

#include "engine/audio/Mixer.h"
#include "engine/core/Error.h"

namespace engine::audio {

namespace {

class Device final : public Output {
 public:
  // SDL opens a device paused; this sets it going.
  explicit Device(SDL_AudioDeviceID id) : id_(id) { SDL_PauseAudioDevice(id_, 0); }
  ~Device() override {
    // Closing comes first: after it the callback no longer runs.
    SDL_CloseAudioDevice(id_);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  void SetPaused(bool paused) override { SDL_PauseAudioDevice(id_, paused); }

 private:
  SDL_AudioDeviceID id_;
};

class File final : public Output {
 public:
  File(Mixer& mixer, const std::string& path) : mixer_(mixer) {
    SF_INFO info{.samplerate = sampleRate, .channels = 2, .format = SF_FORMAT_WAV | SF_FORMAT_PCM_16};
    file_ = sf_open(path.c_str(), SFM_WRITE, &info);
    // After a throw here the destructor doesn't run, so it never meets a null file.
    if (!file_) throw Error("the recording can't be written: " + std::string(sf_strerror(nullptr)));
  }
  ~File() override { sf_close(file_); }
  void Advance(double seconds) override {
    // Carries the part of a frame that can't be written yet: 1/144 s is 306.25 frames, so about
    // every fourth call writes 307.
    owed_ += seconds * sampleRate;
    auto frames = int(owed_);
    owed_ -= frames;
    buffer_.resize(size_t(frames) * 2);
    mixer_.Mix(buffer_.data(), frames);
    sf_writef_float(file_, buffer_.data(), frames);
  }

 private:
  Mixer& mixer_;
  SNDFILE* file_;
  double owed_ = 0;
  std::vector<float> buffer_;
};

}  // namespace

std::unique_ptr<Output> Output::OpenDevice(Mixer& mixer) {
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return nullptr;
  SDL_AudioSpec wanted{};
  wanted.freq = sampleRate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = 1024;
  wanted.userdata = &mixer;
  wanted.callback = [](void* data, Uint8* out, int bytes) {
    static_cast<Mixer*>(data)->Mix(reinterpret_cast<float*>(out), bytes / int(2 * sizeof(float)));
  };
  // Allows no changes to the format, so SDL converts where the card differs and the callback can
  // count on stereo floats.
  SDL_AudioDeviceID id = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (id == 0) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return nullptr;
  }
  return std::make_unique<Device>(id);
}

std::unique_ptr<Output> Output::OpenFile(Mixer& mixer, const std::string& path) {
  return std::make_unique<File>(mixer, path);
}

}  // namespace engine::audio
