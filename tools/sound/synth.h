// Building blocks: buffers, noise, filters, loops, loudness, files.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <functional>
#include <numbers>
#include <string>
#include <string_view>
#include <vector>

constexpr double kRate = 44100;
constexpr double kTau = 2 * std::numbers::pi;

using Mono = std::vector<float>;
struct Stereo {
  Mono left, right;
};

inline int Samples(double seconds) { return int(std::lround(seconds * kRate)); }
inline float Decibels(double db) { return float(std::pow(10, db / 20)); }
inline double Semitones(double n) { return std::exp2(n / 12); }
inline double Mix(double a, double b, double t) { return a + (b - a) * t; }
inline double Smooth(double a, double b, double x) {
  double t = std::clamp((x - a) / (b - a), 0.0, 1.0);
  return t * t * (3 - 2 * t);
}

// Seeded by a name, so that every sound stays the same when another one changes.
class Random {
 public:
  explicit Random(std::string_view name) {
    for (char c : name) state = (state ^ uint8_t(c)) * 0x100000001b3ull;
  }
  double Unit() {  // 0..1
    state ^= state << 13;
    state ^= state >> 7;
    state ^= state << 17;
    return double(state >> 11) * 0x1p-53;
  }
  double Signed() { return 2 * Unit() - 1; }  // -1..1
  double Normal() { return (Unit() + Unit() + Unit() + Unit() - 2) * 1.7320508; }

 private:
  uint64_t state = 0xcbf29ce484222325ull;
};

inline Mono Noise(int length, std::string_view name) {
  Random random(name);
  Mono m(length);
  for (float& s : m) s = float(random.Signed());
  return m;
}

// Two poles, two zeros. Frequencies in Hz, gains in dB.
class Biquad {
 public:
  static Biquad LowPass(double f, double q = 0.707) {
    Turn t(f, q);
    double b = (1 - t.cos) / 2;
    return {b, 2 * b, b, t};
  }
  static Biquad HighPass(double f, double q = 0.707) {
    Turn t(f, q);
    double b = (1 + t.cos) / 2;
    return {b, -2 * b, b, t};
  }
  static Biquad BandPass(double f, double q) {  // 0 dB at its middle
    Turn t(f, q);
    return {t.alpha, 0, -t.alpha, t};
  }
  static Biquad Peak(double f, double q, double db) {
    Turn t(f, q);
    double a = std::pow(10, db / 40);
    return {1 + t.alpha * a, -2 * t.cos, 1 - t.alpha * a, 1 + t.alpha / a, -2 * t.cos, 1 - t.alpha / a};
  }
  static Biquad HighShelf(double f, double db) {
    Turn t(f, 0.707);
    double a = std::pow(10, db / 40), r = 2 * std::sqrt(a) * t.alpha, c = t.cos;
    return {a * (a + 1 + (a - 1) * c + r), -2 * a * (a - 1 + (a + 1) * c), a * (a + 1 + (a - 1) * c - r),
            a + 1 - (a - 1) * c + r,       2 * (a - 1 - (a + 1) * c),      a + 1 - (a - 1) * c - r};
  }
  Biquad(double b0, double b1, double b2, double a0, double a1, double a2)
      : b0(b0 / a0), b1(b1 / a0), b2(b2 / a0), a1(a1 / a0), a2(a2 / a0) {}
  float operator()(double x) {
    double y = b0 * x + z1;
    z1 = b1 * x - a1 * y + z2;
    z2 = b2 * x - a2 * y;
    return float(y);
  }

 private:
  struct Turn {
    Turn(double f, double q) {
      double w = kTau * std::min(f, 20000.0) / kRate;
      cos = std::cos(w);
      alpha = std::sin(w) / (2 * q);
    }
    double cos, alpha;
  };
  Biquad(double b0, double b1, double b2, const Turn& t)
      : Biquad(b0, b1, b2, 1 + t.alpha, -2 * t.cos, 1 - t.alpha) {}
  double b0, b1, b2, a1, a2, z1 = 0, z2 = 0;
};

// A low, band and high pass whose frequency may change with every sample.
class Sweep {
 public:
  double low = 0, band = 0, high = 0;
  double operator()(double x, double f, double q = 0.707) {
    double g = std::tan(std::numbers::pi * std::clamp(f, 15.0, 19000.0) / kRate), k = 1 / q;
    high = (x - (k + g) * s1 - s2) / (1 + g * (g + k));
    band = g * high + s1;
    s1 = g * high + band;
    low = g * band + s2;
    s2 = g * band + low;
    return low;
  }

 private:
  double s1 = 0, s2 = 0;
};

// Saw, square and triangle without the harshness of folded harmonics.
class Wave {
 public:
  explicit Wave(double phase = 0) : phase(phase) {}
  double Saw(double f) {
    Step(f);
    return 2 * phase - 1 - Edge(phase);
  }
  double Square(double f, double width = 0.5) {
    Step(f);
    double other = phase + 1 - width;
    other -= std::floor(other);
    return (phase < width ? 1 : -1) + Edge(phase) - Edge(other) + 1 - 2 * width;
  }

 private:
  void Step(double f) {
    step = f / kRate;
    phase += step;
    phase -= std::floor(phase);
  }
  double Edge(double p) const {
    if (p < step) {
      p /= step;
      return p + p - p * p - 1;
    }
    if (p > 1 - step) {
      p = (p - 1) / step;
      return p * p + p + p + 1;
    }
    return 0;
  }
  double phase, step = 0;
};

// Sends a loop twice round through a process: the second time its end runs into its beginning without a seam.
template <class Process>
void Around(Mono& loop, Process&& process) {
  for (float s : loop) process(s);
  for (float& s : loop) s = float(process(s));
}
template <class Process>
void Through(Mono& sound, Process&& process) {
  for (float& s : sound) s = float(process(s));
}
inline void Add(Mono& to, const Mono& from, double gain = 1, int at = 0) {
  if (to.size() < from.size() + at) to.resize(from.size() + at);
  for (size_t i = 0; i < from.size(); ++i) to[i + at] += float(from[i] * gain);
}
inline Mono Sound(double seconds, const std::function<double(double)>& at) {  // at(time in seconds)
  Mono m(Samples(seconds));
  for (size_t i = 0; i < m.size(); ++i) m[i] = float(at(double(i) / kRate));
  return m;
}
inline double Decay(double t, double seconds) { return t < 0 ? 0 : std::exp(-t / seconds); }
inline double Rise(double t, double seconds) { return t < 0 ? 0 : 1 - std::exp(-t / seconds); }

// Room for short sounds and music: eight damped delays that feed one another.
class Room {
 public:
  Room(double seconds, double brightness) : damp(std::exp(-kTau * brightness / kRate)) {
    constexpr int lengths[8] = {1031, 1327, 1523, 1871, 2053, 2311, 2539, 2803};
    for (int i = 0; i < 8; ++i) {
      lines[i].assign(lengths[i], 0);
      keep[i] = std::pow(10, -3 * lengths[i] / kRate / seconds);
    }
  }
  void operator()(double x, double& left, double& right) {
    double out[8], sum = 0;
    for (int i = 0; i < 8; ++i) {
      double y = lines[i][at[i]];
      soft[i] = y + (soft[i] - y) * damp;
      out[i] = soft[i] * keep[i];
      sum += out[i];
    }
    for (int i = 0; i < 8; ++i) {
      lines[i][at[i]] = float(x * (i & 1 ? 0.35 : -0.35) + out[i] - sum / 4);
      if (++at[i] == int(lines[i].size())) at[i] = 0;
    }
    left = out[0] + out[2] - out[4] + out[6];
    right = out[1] - out[3] + out[5] + out[7];
  }

 private:
  Mono lines[8];
  int at[8] = {};
  double soft[8] = {}, keep[8], damp;
};

// Loudness in LUFS (ITU-R BS.1770): the loudest `window` seconds, or the whole sound if it is shorter.
double Loudness(const Stereo& sound, double window);

// Everything below is written through these two. `level` is the loudness that the sound has in the mix.
void WriteMono(const std::string& name, Mono sound, double level, double window = 0.4);
void WriteStereo(const std::string& name, Stereo sound, double level, double window = 3);
void WriteTogether(const std::string& name, Stereo sound,
                   double gain);  // for layers that were balanced before
