/*
 * Computes single notes and drum beats from formulas of the time t in seconds. An instrument gives
 * Sound a length and a lambda, and Let fades the end of what comes back. Filters, waves, phases
 * and noise live outside the lambda and change with each call, so the samples must be computed in
 * order, once each. Force sets more than the loudness: in many instruments it also drives the
 * tone. Pitch stands apart and turns note names into the frequencies that the tuned instruments
 * take.
 */
#include "instruments.h"

namespace {
// Ends a note without a click.
Mono Let(Mono m, double release = 0.03) {
  // A note shorter than the release fades over its whole length, and an empty one gives n = 0 and
  // skips the loop. The loop counts back from the last sample, which is multiplied by 0, the one
  // before by 1/n, and so on.
  const int n = std::min(int(m.size()), Samples(release));
  for (int i = 0; i < n; ++i) m[m.size() - 1 - i] *= float(i) / n;
  return m;
}
}  // namespace

// Expects a capital A to G, perhaps # or b, then one digit for the octave, and checks nothing.
// Whatever follows the digit is not read, so Player::Sing may pass a whole word such as "F#5:4".
double Pitch(std::string_view note) {
  constexpr int steps[7] = {9, 11, 0, 2, 4, 5, 7};  // A to G above C
  int n = steps[note[0] - 'A'];
  size_t at = 1;
  if (note[at] == '#') {
    ++n;
    ++at;
  } else if (note[at] == 'b') {
    --n;
    ++at;
  }
  // Counts semitones from C0, where A4 is 9 + 48 = 57 and so 440 Hz. F#4 gives 5 + 1 + 48 = 54,
  // three semitones below it.
  n += 12 * (note[at] - '0');
  return 440 * Semitones(n - 57);
}

Mono Kick(double force) {
  double phase = 0;
  Random random("kick");
  return Let(Sound(0.34, [&](double t) {
    // The frequency falls all the time, so the phase is summed sample by sample; sin(kTau * f * t)
    // with a changing f would bend wrongly. The sweep heads for 47 Hz as both Decay terms die out.
    phase += (47 + 150 * Decay(t, 0.022) + 30 * Decay(t, 0.09)) / kRate;
    double body = std::sin(kTau * phase) * Decay(t, 0.14) * Rise(t, 0.0008);
    // Force raises the drive into tanh as well as the final level. As tanh stays between -1 and 1,
    // the result never exceeds force.
    return std::tanh((1.5 + force) * body + 0.35 * force * random.Signed() * Decay(t, 0.004)) * force;
  }));
}
Mono Snare(double force) {
  Random random("snare");
  Biquad high = Biquad::HighPass(900), top = Biquad::LowPass(9000);
  return Let(Sound(0.26, [&](double t) {
    double skin = std::sin(kTau * (188 * t + 1.4 * (1 - Decay(t, 0.012)))) * Decay(t, 0.055) +
                  0.5 * std::sin(kTau * 331 * t) * Decay(t, 0.035);
    double wires = top(high(random.Signed())) * (0.8 * Decay(t, 0.075) + 0.25 * Decay(t, 0.02));
    return std::tanh(1.3 * skin + wires) * force;
  }));
}
Mono Clap(double force) {
  Random random("clap");
  Biquad hands = Biquad::BandPass(1350, 0.9);
  return Let(Sound(0.28, [&](double t) {
    double hits = 0;
    // Three hits at 0, 10 and 21 ms share one noise source and filter. The test t >= at keeps a
    // hit silent until its moment.
    for (double at : {0.0, 0.010, 0.021}) hits += t >= at ? Decay(t - at, 0.004) : 0;
    return 2.2 * hands(random.Signed()) * (hits + 0.55 * Decay(t - 0.028, 0.07)) * force;
  }));
}
Mono Rim(double force) {
  return Let(Sound(0.09, [&](double t) {
    return (std::sin(kTau * 1720 * t) * Decay(t, 0.007) + 0.8 * std::sin(kTau * 465 * t) * Decay(t, 0.014)) *
           Rise(t, 0.0004) * force;
  }));
}
Mono Hat(bool open, double force) {
  Random random(open ? "open hat" : "hat");
  Biquad high = Biquad::HighPass(6800), high2 = Biquad::HighPass(5200), top = Biquad::LowPass(12500);
  Wave metal[4];
  constexpr double tones[4] = {3150, 4270, 5410, 6890};
  return Let(Sound(open ? 0.30 : 0.08, [&](double t) {
    double x = 0.55 * random.Signed();
    for (int i = 0; i < 4; ++i) x += 0.16 * metal[i].Square(tones[i]);
    return top(high(high2(x))) * Decay(t, open ? 0.085 : 0.020) * Rise(t, 0.0006) * force;
  }));
}
Mono Shaker(double force) {
  Random random("shaker");
  Biquad grain = Biquad::BandPass(6200, 0.9);
  return Let(Sound(0.11, [&](double t) {
    // The level climbs in a line to 1 at 22 ms and decays from there; subtracting 0.022 makes the
    // two halves meet without a jump.
    return 1.3 * grain(random.Signed()) * (t < 0.022 ? t / 0.022 : Decay(t - 0.022, 0.020)) * force;
  }));
}
Mono Tom(double pitch, double force) {
  double phase = 0;
  Random random("tom");
  return Let(Sound(0.40, [&](double t) {
    phase += pitch * (1 + 0.55 * Decay(t, 0.035)) / kRate;
    return std::tanh(1.6 * std::sin(kTau * phase) * Decay(t, 0.13) +
                     0.3 * random.Signed() * Decay(t, 0.006)) *
           force;
  }));
}
Mono Crash(double force) {
  Random random("crash");
  Biquad high = Biquad::HighPass(3200), top = Biquad::LowPass(10500);
  Wave metal[5];
  constexpr double tones[5] = {1873, 2791, 3637, 4561, 5903};
  return Let(Sound(1.9,
                   [&](double t) {
                     double x = random.Signed();
                     for (int i = 0; i < 5; ++i) x += 0.22 * metal[i].Square(tones[i]);
                     return top(high(x)) * (0.5 * Decay(t, 0.05) + 0.5 * Decay(t, 0.50)) * Rise(t, 0.002) *
                            force;
                   }),
             0.3);
}

Mono Bass(double pitch, double length, double force) {
  Wave saw, square(0.3);
  Sweep filter;
  double phase = 0;
  // The note holds for length, and the added 0.04 s is just what Let fades away. Keys, Chop,
  // Brass, Lead, Strings and Riff match their extra time to the release in the same way.
  return Let(Sound(length + 0.04,
                   [&](double t) {
                     phase += pitch / kRate;
                     double x = 0.6 * saw.Saw(pitch) + 0.4 * square.Square(pitch, 0.4);
                     // The cutoff falls towards 140 + 2 * pitch: for 110 Hz and force 0.9 from
                     // near 2570 down to 360 Hz. The sine added after the filter keeps the low end
                     // while it closes.
                     x = filter(x, 140 + pitch * 2 + (500 + 1900 * force) * Decay(t, 0.09), 1.2);
                     return std::tanh(1.5 * x + 0.55 * std::sin(kTau * phase)) * Rise(t, 0.0025) *
                            (0.75 + 0.25 * Decay(t, 0.12)) * force;
                   }),
             0.04);
}
Mono Keys(double pitch, double length, double force) {
  return Let(Sound(length + 0.12,
                   [&](double t) {
                     double tine = 0.35 * force * std::sin(kTau * pitch * 7 * t) * Decay(t, 0.06);
                     // Bends the phase of low at its own frequency. The depth grows with force and
                     // fades with time, so a note starts bright and ends close to a plain sine.
                     double modulation = (0.6 + 1.7 * force) * Decay(t, 0.55) * std::sin(kTau * pitch * t);
                     double low = std::sin(kTau * pitch * t + modulation + tine),
                            body = std::sin(kTau * pitch * 1.0012 * t);
                     return (0.7 * low + 0.3 * body) * Rise(t, 0.0015) * Decay(t, 0.5 + 160 / pitch) * force;
                   }),
             0.12);
}
Mono Mallet(double pitch, double force) {
  // The length follows from the pitch, since none is passed in: 880 Hz rings for 0.30 + 0.17 =
  // 0.47 s, lower notes longer.
  return Let(Sound(0.30 + 150 / pitch, [&](double t) {
    double x = std::sin(kTau * pitch * t) * Decay(t, 0.05 + 60 / pitch) +
               0.32 * std::sin(kTau * pitch * 3.93 * t) * Decay(t, 0.028) +
               0.14 * force * std::sin(kTau * pitch * 9.1 * t) * Decay(t, 0.008);
    return x * Rise(t, 0.0007) * force;
  }));
}
Mono Bell(double pitch, double length, double force) {
  return Let(Sound(length,
                   [&](double t) {
                     double x = std::sin(kTau * pitch * t +
                                         1.1 * Decay(t, 0.10) * std::sin(kTau * pitch * 2.0 * t)) *
                                    Decay(t, length * 0.27) +
                                0.30 * std::sin(kTau * pitch * 2.76 * t) * Decay(t, length * 0.10) +
                                0.12 * std::sin(kTau * pitch * 5.40 * t) * Decay(t, length * 0.04);
                     return x * Rise(t, 0.0006) * force;
                   }),
             length * 0.2);
}
// A plucked string: a ring of noise is read one period behind the write position, smoothed and
// written back, so it repeats at the pitch and grows duller with each round.
Mono Chop(double pitch, double length, double force) {
  Random random("chop");
  Biquad wah = Biquad::BandPass(1250, 0.7), floor = Biquad::HighPass(220);
  const double period = kRate / pitch - 1;  // the damping takes the missing sample
  // Room for the whole delay plus the neighbour needed to read between two samples. At 44100 a
  // second, 440 Hz gives a period of 99.23 and a size of 101.
  Mono string(int(period) + 2);
  double last = 0;
  for (float& s : string) {
    last += (random.Signed() - last) * (0.35 + 0.4 * force);
    s = float(last);
  }
  int write = 0;
  const int size = int(string.size());
  double held = 0;
  return Let(Sound(length + 0.03, [&](double t) {
    double at = write - period;
    at += at < 0 ? size : 0;
    int i = int(at);
    double f = at - i;
    double y = string[i % size] * (1 - f) + string[(i + 1) % size] * f;
    held = 0.5 * (held + y);
    // After 70% of the length the loss per round goes from 1.2% to 10%, like a hand laid on the
    // string.
    string[write] = float(held * (t < length * 0.7 ? 0.988 : 0.90));
    write = (write + 1) % size;
    return 2.6 * floor(0.6 * wah(y) + 0.4 * y) * force;
  }));
}
Mono Brass(double pitch, double length, double force) {
  Wave a(0.1), b(0.5), c(0.8);
  Sweep filter;
  Biquad body = Biquad::Peak(1100, 0.9, 4);
  return Let(Sound(length + 0.06,
                   [&](double t) {
                     // Starts a little flat and slides up. The vibrato only comes in between 0.25
                     // and 0.6 s, so short notes stay straight.
                     double f = pitch * (1 - 0.018 * Decay(t, 0.022)) *
                                (1 + 0.003 * std::sin(kTau * 5.4 * t) * Smooth(0.25, 0.6, t));
                     double x = a.Saw(f * 0.9965) + b.Saw(f) + c.Saw(f * 1.004);
                     double open = Rise(t, 0.022) * (0.62 + 0.38 * Decay(t, 0.16));
                     return 0.42 * body(filter(x, 300 + pitch + (900 + 3600 * force) * open, 0.8)) *
                            Rise(t, 0.009) * (0.8 + 0.2 * Decay(t, 0.2)) * force;
                   }),
             0.06);
}
Mono Lead(double pitch, double length, double force, double from) {
  Wave a(0.2), b(0.6), c(0.4);
  Sweep filter;
  return Let(Sound(length + 0.05,
                   [&](double t) {
                     // The exponent runs from 1 to 0, so the pitch moves in equal ratios from the
                     // old note to the new. If both are the same nothing glides; from must be
                     // above zero.
                     double f = pitch * std::pow(from / pitch, Decay(t, 0.018)) *
                                (1 + 0.0045 * std::sin(kTau * 5.6 * t) * Smooth(0.18, 0.45, t));
                     double x = 0.5 * a.Saw(f * 0.996) + 0.5 * b.Saw(f * 1.0045) + 0.55 * c.Square(f, 0.5);
                     return 0.55 *
                            filter(x, 700 + pitch * 1.6 + 2400 * force * (0.6 + 0.4 * Decay(t, 0.2)), 0.9) *
                            Rise(t, 0.006) * force;
                   }),
             0.05);
}
Mono Pluck(double pitch, double force) {
  Wave a, b(0.37);
  Sweep filter;
  return Let(Sound(0.32,
                   [&](double t) {
                     double x = 0.6 * a.Square(pitch, 0.3) + 0.4 * b.Saw(pitch * 1.006);
                     return filter(x, pitch + 4200 * force * Decay(t, 0.055), 1.1) * Rise(t, 0.001) *
                            Decay(t, 0.085) * force;
                   }),
             0.05);
}
Mono Strings(double pitch, double length, double force, double detune) {
  Wave a(detune * 7), b(detune * 3), c(detune * 5);
  Sweep filter;
  return Let(Sound(length + 0.35,
                   [&](double t) {
                     // A detune of -1 sways at 3.7 Hz and 1 at 5.7 Hz, so two copies of a note
                     // never move in step for long.
                     double sway = 1 + 0.0015 * std::sin(kTau * (4.7 + detune) * t);
                     double x = a.Saw(pitch * sway * (1 + 0.003 * detune)) +
                                b.Saw(pitch * (1 - 0.0042 * detune)) +
                                c.Saw(pitch * 2 * sway * (1 + 0.0021 * detune)) * 0.35;
                     return 0.3 * filter(x, 900 + 1600 * force, 0.7) * Smooth(0, 0.16, t) * force;
                   }),
             0.35);
}
Mono Riff(double pitch, double length, double force) {
  Wave root, fifth(0.4), octave(0.7);
  Biquad floor = Biquad::HighPass(90), tight = Biquad::Peak(700, 0.8, 5);
  Biquad box = Biquad::LowPass(3000, 0.8), box2 = Biquad::LowPass(4200), scoop = Biquad::Peak(420, 1.0, -3);
  // Driving root and fifth together brings out whole multiples of the pitch. The fifth multiple
  // lies two octaves and a major third up, so it and its double are cut.
  Biquad third = Biquad::Peak(pitch * 5, 7, -18),
         third2 = Biquad::Peak(pitch * 10, 10, -12);  // would sound major
  return Let(Sound(length + 0.03, [&](double t) {
    double x = root.Saw(pitch) + 0.8 * fifth.Saw(pitch * 1.4983) + 0.35 * octave.Saw(pitch * 2.003);
    // Notes under 0.16 s are choked like muted strings; longer ones start at full level and sink
    // slowly towards 0.6.
    x *= length < 0.16 ? Decay(t, 0.06) + 0.1 : 0.6 + 0.4 * Decay(t, 0.5);
    return 0.6 * third2(third(scoop(box2(box(std::tanh(3.2 * force * tight(floor(x)))))))) * Rise(t, 0.002) *
           force;
  }));
}
