/*
 * Loads short sounds whole and adds the playing voices and the music into one stereo buffer.
 * Start, Steer and Stop only edit a list under the mutex; gains and places move on in Mix, which
 * holds the same mutex while it sums. A voice leaves the list only at the end of a Mix, so a
 * stopped one still counts in VoiceCount until its fade is through. The rounding of peaks comes
 * last, over voices and music together.
 */
#include "engine/audio/Mixer.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>

#include "engine/audio/SoundFolder.h"
#include "engine/core/Log.h"
#include "engine/core/Maths.h"
#include "engine/storage/Folders.h"

namespace engine::audio {

std::string SoundFile(const std::string& name) { return Folders::Made() / "Sounds" / (name + ".wav"); }

std::shared_ptr<const Samples> LoadSamples(const std::string& name) {
  SF_INFO info{};
  SNDFILE* file = sf_open(SoundFile(name).c_str(), SFM_READ, &info);
  if (!file) {
    LogError("the sound " + name + " can't be read: " + sf_strerror(nullptr));
    return nullptr;
  }
  auto samples = std::make_shared<Samples>();
  samples->channels = info.channels;
  samples->data.resize(size_t(info.frames) * size_t(info.channels));
  int64_t read = sf_readf_short(file, samples->data.data(), info.frames);
  sf_close(file);
  // Cut to what was really read, as the header may promise more; a failed read counts as nothing.
  samples->data.resize(size_t(std::max<int64_t>(read, 0)) * size_t(info.channels));
  // Add relies on both: it divides by the length, and has only a left and a right to write to.
  if (samples->data.empty() || info.channels > 2) {
    LogError("the sound " + name + " is empty, or has too many channels");
    return nullptr;
  }
  return samples;
}

Mixer::Id Mixer::Start(const Voice& voice) {
  if (!voice.samples) return 0;
  std::lock_guard lock(mutex_);
  // With start 1 the voice is there at once; with 0 it rises from silence in its glide.
  playing_.push_back({.id = ++last_, .voice = voice, .gain = voice.gain * voice.start});
  return last_;
}

void Mixer::Steer(Id id, float gain, float pitch, float pan) {
  std::lock_guard lock(mutex_);
  for (Playing& playing : playing_) {
    // A new gain would lift a stopping voice out of its fade, and it would never end.
    if (playing.id != id || playing.stopping) continue;
    playing.voice.gain = gain, playing.voice.pitch = pitch, playing.voice.pan = pan;
  }
}

void Mixer::Stop(Id id) {
  std::lock_guard lock(mutex_);
  for (Playing& playing : playing_) {
    if (playing.id == id) playing.stopping = true, playing.voice.gain = 0;
  }
}

bool Mixer::IsPlaying(Id id) const {
  std::lock_guard lock(mutex_);
  return std::ranges::any_of(playing_,
                             [&](const Playing& playing) { return playing.id == id && !playing.stopping; });
}

int Mixer::VoiceCount() const {
  std::lock_guard lock(mutex_);
  return int(playing_.size());
}

void Mixer::Add(Playing& playing, float* out, int frames) {
  Voice& voice = playing.voice;
  const Samples& samples = *voice.samples;
  size_t length = samples.Length();
  int i = 0;
  if (voice.delay > 0) {
    // The sound may begin inside a block: a delay of 0.01 s skips 441 frames of it.
    i = int(std::min(float(frames), std::ceil(voice.delay * sampleRate)));
    voice.delay -= float(i) / sampleRate;
    // What rounding leaves over would otherwise hold the voice back again in the next block.
    if (voice.delay < 1e-4f) voice.delay = 0;
  }
  // Equal power, and as loud in the middle as the file.
  bool stereo = samples.channels == 2;
  // Pan 0 gives both sides a factor of 1, pan -1 gives left 1.41 and right 0. Stereo files ignore
  // pan.
  float angle = (std::clamp(voice.pan, -1.f, 1.f) + 1) * pi / 4;
  float left = stereo ? 1 : std::cos(angle) * 1.41421356f, right = stereo ? 1 : std::sin(angle) * 1.41421356f;
  // The gain covers this share of what is left in each frame. A third of the glide as time
  // constant brings it 95% of the way by the glide's end.
  float approach = 1 - std::exp(-1 / (std::max(voice.glide, 0.002f) / 3 * sampleRate));
  double step = std::clamp<double>(voice.pitch, 0.02, 8);
  for (; i < frames; ++i) {
    // A loop blends its last frame into its first, so that the seam doesn't click.
    auto a = size_t(playing.place), b = a + 1 < length ? a + 1 : voice.loop ? 0 : a;
    auto t = float(playing.place - double(a));
    auto at = [&](size_t channel) {
      float from = samples.data[a * size_t(samples.channels) + channel];
      float to = samples.data[b * size_t(samples.channels) + channel];
      return (from + (to - from) * t) / 32768;
    };
    playing.gain += (voice.gain - playing.gain) * approach;
    out[2 * i] += at(0) * left * playing.gain;
    out[2 * i + 1] += at(stereo) * right * playing.gain;
    playing.place += step;
    if (playing.place < double(length)) continue;
    if (!voice.loop) {
      playing.over = true;
      return;
    }
    // Keeps the fraction, so a loop stays in time; a high pitch can pass the end of a very short
    // sound more than once.
    playing.place = std::fmod(playing.place, double(length));
  }
  playing.over = playing.stopping && playing.gain < 1e-3f;
}

/// Rounds the peaks of moments in which much comes together; cut ones would crackle.
static float Rounded(float sample) {
  constexpr float straight = 0.75f;
  // Up to 0.75 nothing changes; a sum of 1.0 becomes about 0.94, and no sum gets past 1.
  float over = std::abs(sample) - straight;
  return over <= 0 ? sample
                   : std::copysign(straight + (1 - straight) * std::tanh(over / (1 - straight)), sample);
}

void Mixer::Mix(float* out, int frames) {
  std::fill(out, out + frames * 2, 0.f);
  std::lock_guard lock(mutex_);
  for (Playing& playing : playing_) Add(playing, out, frames);
  std::erase_if(playing_, [](const Playing& playing) { return playing.over; });
  music_.Add(out, frames);
  for (int i = 0; i < frames * 2; ++i) out[i] = Rounded(out[i]);
}

}  // namespace engine::audio
