/*
 * Streams the layers of the music from their files and adds the wanted ones to the mix, in step
 * through one shared place. Play only notes names; Add cuts its work at the bar lines and switches
 * layers there, and AddUpTo reads, fades and adds each piece. Closed layers fade in a list of
 * their own, so a new set can already be open. There is no lock here: the Mixer holds its mutex
 * around each use.
 */
#include "engine/audio/Music.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>

#include "engine/audio/SoundFolder.h"
#include "engine/core/Log.h"

namespace engine::audio {

/// Read piece by piece: the music is most of what there is.
struct Music::Layer {
  explicit Layer(const std::string& name) {
    file = sf_open(SoundFile(name).c_str(), SFM_READ, &info);
    if (!file) LogError("the music " + name + " can't be read: " + sf_strerror(nullptr));
  }
  ~Layer() {
    if (file) sf_close(file);
  }
  void Read(int64_t place, float* out, int frames) {
    // Silence first, so a missing file or a read that fails leaves nothing stale in the piece.
    std::fill(out, out + frames * 2, 0.f);
    if (!file || info.frames <= 0 || info.channels != 2) return;
    for (int done = 0; done < frames;) {
      int64_t at = (place + done) % info.frames;
      // Seeks only after a jump: when the file wraps round, or when a layer comes back after being
      // off.
      if (at != position) sf_seek(file, at, SEEK_SET);
      int count = int(std::min<int64_t>(frames - done, info.frames - at));
      int64_t read = sf_readf_float(file, out + done * 2, count);
      if (read <= 0) return;
      done += int(read);
      position = at + read;
    }
  }
  SNDFILE* file = nullptr;
  SF_INFO info{};
  int64_t position = 0;
  bool on = false;
  float gain = 0;
};

Music::Music() = default;
Music::~Music() = default;

// samplesInBar must be above 0, as Add divides by it. A name given twice makes one layer.
void Music::Open(const std::vector<std::string>& files, int samplesInBar) {
  Close();
  samplesInBar_ = samplesInBar;
  for (const std::string& file : files) layers_.try_emplace(file, std::make_unique<Layer>(file));
}

void Music::Close() {
  for (auto& [name, layer] : layers_) {
    layer->on = false;
    closed_.push_back(std::move(layer));
  }
  layers_.clear();
  wanted_.clear();
  place_ = 0;
}

bool Music::IsSilent() const {
  return closed_.empty() &&
         std::ranges::all_of(layers_, [](const auto& layer) { return layer.second->gain <= 0; });
}

void Music::Add(float* out, int frames) {
  while (frames > 0 && (IsOpen() || !closed_.empty())) {
    if (IsSilent()) {
      // With nothing to hear, the gain can jump to its target without a click.
      gainNow_ = gain_;
      if (place_ == 0 && wanted_.empty()) return;  // the first state hasn't been told yet
    }
    // Only here do layers turn on or off. One that turns off keeps its gain, and AddUpTo lets it
    // fade.
    if (place_ % samplesInBar_ == 0) {
      for (auto& [name, layer] : layers_) {
        layer->on = std::ranges::find(wanted_, name) != wanted_.end();
        if (layer->on) layer->gain = 1;
      }
    }
    // No piece crosses a bar line or outgrows the buffer in AddUpTo. At place 78000 in a bar of
    // 78400, 1024 frames become 400 and 624.
    int count = int(std::min<int64_t>({frames, samplesInBar_ - place_ % samplesInBar_, 1024}));
    AddUpTo(out, count);
    place_ += count;
    out += count * 2;
    frames -= count;
  }
}

void Music::AddUpTo(float* out, int frames) {
  constexpr float beat = 0.4f * 44100, glide = 0.1f * 44100;  // a beat to fade, a tenth to step back
  float piece[1024 * 2];
  float from = gainNow_;
  gainNow_ += (gain_ - gainNow_) * (1 - std::exp(-float(frames) / (glide / 3)));
  auto add = [&](Layer& layer, int64_t place) {
    if (!layer.on && layer.gain <= 0) return;
    layer.Read(place, piece, frames);
    float fade = layer.on ? 0 : -1 / beat;
    for (int i = 0; i < frames; ++i) {
      // The common gain runs in a straight line from its last value to the new one, so pieces join
      // without a step.
      float gain =
          std::max(0.f, layer.gain + fade * float(i)) * (from + (gainNow_ - from) * float(i) / float(frames));
      out[2 * i] += piece[2 * i] * gain;
      out[2 * i + 1] += piece[2 * i + 1] * gain;
    }
    layer.gain = std::max(0.f, layer.gain + fade * float(frames));
  };
  for (auto& [name, layer] : layers_) add(*layer, place_);
  // They go on from where they last read, since Close has set the shared place back to 0.
  for (auto& layer : closed_) add(*layer, layer->position);
  std::erase_if(closed_, [](const auto& layer) { return layer->gain <= 0; });
}

}  // namespace engine::audio
