/*
 * Brings finished sounds to a wanted loudness, holds their peaks down and writes them as 16-bit
 * WAV files. WriteMono and WriteStereo measure with Loudness and turn the distance to the wanted
 * level into a gain; WriteTogether takes the gain from its caller. Limit then applies that gain
 * while it turns down peaks, and Write stores the result. Writes share outputFolder, which must be
 * set before the first of them.
 */
#include "synth.h"
#include <cstdio>
#include <cstring>
#include <stdexcept>

std::string outputFolder;

namespace {
constexpr double kCeiling = 0.87;  // true peaks stay under -1 dB

void Write(const std::string& name, const Mono& left, const Mono* right) {
  const uint32_t channels = right ? 2 : 1, bytes = uint32_t(left.size()) * channels * 2;
  std::vector<int16_t> data;
  data.reserve(left.size() * channels);
  Random dither(name);
  // Two random numbers give a dither of up to half a step either way. The clamp comes before the
  // cast, as a sample beyond 1 would not fit int16_t.
  auto put = [&](float s) {
    data.push_back(
        int16_t(std::clamp(std::lround(s * 32767 + (dither.Unit() - dither.Unit()) / 2), -32768l, 32767l)));
  };
  for (size_t i = 0; i < left.size(); ++i) {
    put(left[i]);
    if (right) put((*right)[i]);
  }

  uint8_t header[44];
  auto text = [&](int at, const char* t) { std::memcpy(header + at, t, 4); };
  auto number = [&](int at, uint32_t n, int size) { std::memcpy(header + at, &n, size); };
  text(0, "RIFF");
  number(4, 36 + bytes, 4);
  text(8, "WAVE");
  text(12, "fmt ");
  number(16, 16, 4);
  number(20, 1, 2);
  number(22, channels, 2);
  number(24, uint32_t(kRate), 4);
  number(28, uint32_t(kRate) * channels * 2, 4);
  number(32, channels * 2, 2);
  number(34, 16, 2);
  text(36, "data");
  number(40, bytes, 4);

  const std::string path = outputFolder + "/" + name + ".wav";
  FILE* file = std::fopen(path.c_str(), "wb");
  bool fine =
      file && std::fwrite(header, 1, 44, file) == 44 && std::fwrite(data.data(), 1, bytes, file) == bytes;
  // fclose stands before fine in the test, so the file is closed even after a failed write; its
  // own result catches errors while buffers are emptied.
  fine = file && std::fclose(file) == 0 && fine;
  if (!fine) throw std::runtime_error("cannot write " + path);
}

// The wave between two samples, where converters reach the true peak.
double Between(const Mono& m, int i, double t) {
  double sum = 0;
  const int n = int(m.size());
  for (int k = -7; k <= 8; ++k) {
    const double x = t - k, window = std::cos(std::numbers::pi * x / 18);
    sum += m[(i + k + n) % n] * std::sin(std::numbers::pi * x) / (std::numbers::pi * x) * window * window;
  }
  return std::fabs(sum);
}

// Turns peaks down for a moment where they pass the ceiling, so that short sounds can be as loud as long
// ones.
void Limit(Mono& a, Mono* b, double gain) {
  const int n = int(a.size()), reach = 64;
  auto at = [n](Mono& m, int i) -> float& { return m[(i + n) % n]; };  // round the end, for loops
  Mono need(n, 1);
  for (int i = 0; i < n; ++i) {
    double peak = 0;
    for (const Mono* m : {&a, b})
      if (m) {
        const double here = std::fabs((*m)[i]);
        peak = std::max(peak, here * gain);
        if (here * gain > kCeiling * 0.4)
          for (double t : {0.25, 0.5, 0.75}) peak = std::max(peak, Between(*m, i, t) * gain);
      }
    if (peak > kCeiling * 0.97) need[i] = float(kCeiling * 0.97 / peak);
  }
  // A peak's need is spread 64 samples each way and the average below reaches 32, so at the peak
  // it meets no value above that need. The sound must have at least 64 samples, as at() wraps
  // once.
  Mono lowest = need;
  for (int i = 0; i < n; ++i)
    if (need[i] < 1)
      for (int k = i - reach; k <= i + reach; ++k) at(lowest, k) = std::min(at(lowest, k), need[i]);
  double sum = 0;  // a moving average keeps the turning soft
  for (int i = -reach / 2; i < reach / 2; ++i) sum += at(lowest, i);
  for (int i = 0; i < n; ++i) {
    float g = float(gain * sum / reach);
    a[i] *= g;
    if (b) (*b)[i] *= g;
    sum += at(lowest, i + reach / 2) - at(lowest, i - reach / 2);
  }
}
}  // namespace

double Loudness(const Stereo& sound, double window) {
  const size_t n = sound.left.size(), step = Samples(0.1);
  std::vector<double> energy(n / step + 1);
  for (const Mono* side : {&sound.left, &sound.right}) {
    Biquad head = Biquad::HighShelf(1682, 4), low = Biquad::HighPass(38, 0.5);
    for (size_t i = 0; i < side->size(); ++i) {
      double y = low(head((*side)[i]));
      energy[i / step] += y * y;
    }
  }
  // Counts in blocks of 0.1 seconds: a window of 0.4 is 4 blocks.
  const size_t width = std::max<size_t>(1, size_t(std::lround(window * kRate / step)));
  double best = 0, sum = 0;
  for (size_t i = 0; i < energy.size(); ++i) {
    sum += energy[i];
    if (i >= width) sum -= energy[i - width];
    best = std::max(best, sum);
  }
  // A sound shorter than the window is averaged over the blocks it has. 1e-12 keeps the logarithm
  // finite on silence, at about -120.7.
  return -0.691 + 10 * std::log10(best / (std::min(width, energy.size()) * step) + 1e-12);
}

void WriteMono(const std::string& name, Mono sound, double level, double window) {
  // Wanted -20 and measured -26 give +6 dB, a factor of about 2. The empty right side adds no
  // energy.
  double gain = Decibels(level - Loudness({sound, {}}, window));
  Limit(sound, nullptr, gain);
  Write(name, sound, nullptr);
}
void WriteStereo(const std::string& name, Stereo sound, double level, double window) {
  double gain = Decibels(level - Loudness(sound, window));
  Limit(sound.left, &sound.right, gain);
  Write(name, sound.left, &sound.right);
}
void WriteTogether(const std::string& name, Stereo sound, double gain) {
  Limit(sound.left, &sound.right, gain);
  Write(name, sound.left, &sound.right);
}
