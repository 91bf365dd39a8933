// What happens on the road: tyres, wind, boosters, pick-ups, hits.
#include "instruments.h"
#include "sounds.h"

namespace {
// Other notes are reckoned from it by ratio: 0.5 is the octave below, 1.4983, which is 2^(7/12),
// the fifth above.
const double D = Pitch("D5");  // everything with a pitch keeps to the key of the music

// Fades the end so that a sound stops without a click. It counts backwards, so i = 0 is the final
// sample and gets the smallest factor. The min shortens the fade for a sound shorter than it;
// otherwise the index would run below zero.
Mono Ended(Mono m, double seconds) {
  const int n = std::min(int(m.size()), Samples(seconds));
  for (int i = 0; i < n; ++i) m[m.size() - 1 - i] *= float(Smooth(0, n, i));
  return m;
}
// A wave that fits a whole number of times into a loop.
double Turn(double i, int length, double frequency) {
  // The number of turns is rounded, so the wave meets its own start at the seam. In a loop of 2
  // seconds 146.8 Hz would make 293.6 turns; it gets 294 and sounds at 147 Hz. Less than half a
  // turn rounds to silence.
  return std::sin(kTau * std::round(frequency * length / kRate) * i / length);
}

Mono Roll() {  // a soft roar with the tread humming in it
  const int n = Samples(3.2);
  Mono hum = Noise(n, "tread"), roar = Noise(n, "roll");
  Biquad tread = Biquad::BandPass(610, 9), low = Biquad::BandPass(260, 0.6),
         high = Biquad::BandPass(950, 0.5), roof = Biquad::LowPass(1900);
  Around(hum, tread);
  Around(roar, [&](double x) { return roof(1.1 * low(x) + 0.55 * high(x)); });
  for (int i = 0; i < n; ++i)
    roar[i] = float(roar[i] * (1 + 0.18 * Turn(i, n, 1.3) + 0.12 * Turn(i, n, 4.1)) + 0.9 * hum[i]);
  return roar;
}
Mono Skid() {  // rubber that sticks and slips: a few unsteady tones in a hiss
  const int n = Samples(2.1);
  Mono out(n), wander = Noise(n, "slip"), hiss = Noise(n, "rubber");
  Biquad slow = Biquad::LowPass(9), band = Biquad::BandPass(1500, 0.8);
  Around(wander, slow);
  Around(hiss, band);
  double widest = 0;
  for (float s : wander) widest = std::max(widest, double(std::fabs(s)));
  for (double tone : {612.0, 745.0, 903.0}) {
    // The step per sample gives whole turns over the loop: 612 Hz for 2.1 seconds is 1285.2 turns,
    // rounded to 1285.
    const double turns = std::round(tone * n / kRate) * kTau / n;
    double total = 0, phase = 0;
    for (float s : wander) total += s;
    for (int i = 0; i < n; ++i) {
      const int j = int((i + tone * 31)) % n;
      // Taking away the mean makes the drift add up to zero over the loop, since j visits every
      // sample once; phase ends where it began and the seam holds. The factor 0.05 keeps the
      // detuning to about five percent.
      phase += turns * 0.05 * (wander[j] - total / n) / widest;
      const double p = turns * i + phase;
      // Loudness follows the wander a third of a loop away, so it does not move in step with the
      // pitch.
      out[i] += float((std::sin(p) + 0.45 * std::sin(2 * p) + 0.2 * std::sin(3 * p)) *
                      (0.6 + 0.4 * wander[(j + n / 3) % n] / widest) * 300 / tone);
    }
  }
  for (int i = 0; i < n; ++i) out[i] = float(0.7 * out[i] + 0.9 * hiss[i]);
  return out;
}
Stereo Wind() {
  const int n = Samples(4.3);
  Stereo wind{Noise(n, "wind left"), Noise(n, "wind right")};
  int side = 0;
  for (Mono* m : {&wind.left, &wind.right}) {
    Sweep air;
    Biquad veil = Biquad::LowPass(2800);
    int i = 0;
    // Shifts the slow gust by a fifth of the loop on the right, so the two sides swell at
    // different times. i + later may pass n, which Turn allows, as it repeats after n.
    const int later = side * n / 5;
    Around(*m, [&](double x) {
      // The two waves add at most 0.5 either way, so gust stays between 0 and 1: the filter moves
      // from 520 to 1280 Hz and the volume from 0.65 to 1.
      const double gust = 0.5 + 0.28 * Turn(i + later, n, 0.7) + 0.22 * Turn(i, n, 1.9);
      i = (i + 1) % n;
      return veil((air(x, 520 + 760 * gust, 0.9), air.band + 0.08 * air.low) * (0.65 + 0.35 * gust));
    });
    ++side;
  }
  return wind;
}

Mono NitroStart() {  // a gulp of air, the bang, and a rising octave
  constexpr double bang = 0.11;
  Random random("nitro");
  Sweep air, warm;
  Wave root, fifth(.3);
  double phase = 0;
  return Ended(
      Sound(1.1,
            [&](double t) {
              air(random.Signed(), t < bang ? 500 + 14000 * t : 500 + 3600 * Decay(t - bang, 0.5), 1.1);
              const double gulp = t < bang ? 0.5 * t / bang : 0.35 * Decay(t - bang, 0.5);
              // phase counts turns, adding frequency / kRate per sample, so the boom can glide in
              // pitch without a jump. This needs the function to be called once per sample and in
              // order, as do the filters.
              phase += (44 + 120 * Decay(t - bang, 0.06)) / kRate;
              const double boom = Decay(t - bang, 0.16) * (1.1 * air.band + 0.8 * std::sin(kTau * phase));
              const double pitch = Pitch("D3") * Semitones(12 * Smooth(0.08, 0.75, t));
              const double tone = warm(root.Saw(pitch) + 0.8 * fifth.Saw(pitch * 1.4983),
                                       500 + 3500 * Smooth(0.05, 0.5, t), 1.0);
              return std::tanh(1.5 *
                               (gulp * air.band + boom +
                                0.25 * tone * Smooth(0.05, 0.25, t) * (t < 0.5 ? 1 : Decay(t - 0.5, 0.2))));
            }),
      0.25);
}
Mono NitroLoop() {  // a blue flame: flutter below the engine, a jet above it
  const int n = Samples(2.0);
  Mono roar = Noise(n, "flame"), flutter = Noise(n, "flutter"), hiss = Noise(n, "jet");
  Biquad low = Biquad::BandPass(85, 0.8), mid = Biquad::BandPass(760, 0.9), slow = Biquad::BandPass(24, 0.8),
         jet = Biquad::BandPass(3300, 0.9), roof = Biquad::LowPass(7500);
  Around(flutter, slow);
  Around(roar, [&](double x) { return 1.7 * low(x) + 0.6 * mid(x); });
  Around(hiss, jet);
  for (int i = 0; i < n; ++i) {
    const double flame = 1 + 9 * flutter[i];
    roar[i] = float(std::tanh(1.8 * roar[i] * flame) + 0.42 * hiss[i] * (1 + 4 * flutter[i]) +
                    0.045 * Turn(i, n, 146.8) + 0.03 * Turn(i, n, 220) + 0.012 * Turn(i, n, 880));
  }
  // This filter comes last so that it also softens the overtones that tanh adds.
  Around(roar, roof);
  return roar;
}
Mono NitroEnd() {
  Random random("spent");
  Sweep air;
  Biquad roof = Biquad::LowPass(3600);
  return Ended(Sound(0.7,
                     [&](double t) {
                       air(random.Signed(), 2600 * Decay(t, 0.16) + 250, 1.2);
                       return roof(air.band) * (Rise(t, 0.01) * Decay(t, 0.2) +
                                                0.5 * Smooth(0.1, 0.14, t) * Decay(t - 0.14, 0.05));
                     }),
               0.2);
}

// Boosters speak in chords of bells over a breath of air: up when they come, down when they go.
Mono Chord(std::initializer_list<const char*> notes, double apart, double length, double air, bool up) {
  Mono out;
  int i = 0;
  for (const char* note : notes) Add(out, Bell(Pitch(note), length, 0.8), 0.5, Samples(apart * i++));
  Random random("chord");
  Sweep filter;
  Add(out, Sound(length, [&](double t) {
        const double along = t / length;
        filter(random.Signed(), up ? 500 + 5000 * along : 4000 - 3500 * along, 1.5);
        return filter.band * std::sin(std::numbers::pi * along) * air;
      }));
  return Ended(out, 0.1);
}
Mono ShieldLoop() {  // a calm shimmer of D and A
  const int n = Samples(2.4);
  Mono m(n);
  for (int i = 0; i < n; ++i)
    m[i] = float((0.5 * Turn(i, n, 293.7) + 0.4 * Turn(i, n, 440) + 0.18 * Turn(i, n, 587.3) +
                  0.10 * Turn(i, n, 1174.7) * (0.5 + 0.5 * Turn(i, n, 2.5))) *
                 (0.72 + 0.28 * Turn(i, n, 1.25)));
  return m;
}
Mono MagnetLoop() {  // a coil that pulls four times a second
  const int n = Samples(2.0);
  Mono m(n);
  Sweep filter;
  int i = 0;
  Around(m, [&](double) {
    // This wave does not go through Turn, so the length must hold a whole number of pulls: 4 a
    // second for 2 seconds is 8. At 2.1 seconds the loop would jump at the seam.
    const double pull = 0.5 - 0.5 * std::cos(kTau * 4 * i / kRate);
    const double x = Turn(i, n, 146.8) + 0.5 * Turn(i, n, 293.7) + 0.35 * Turn(i, n, 440.5) +
                     0.3 * Turn(i, n, 587) + 0.25 * Turn(i, n, 734) + 0.2 * Turn(i, n, 881);
    // The count starts over at n, so a further pass round the loop gets the same wave again.
    i = (i + 1) % n;
    return filter(x, 220 + 1500 * pull * pull, 2.2) * (0.45 + 0.55 * pull);
  });
  return m;
}

Mono Coin() {  // the middle of the scale: it is played from a fifth lower to 17 steps higher
  const double a = Pitch("A5");
  Mono out = Bell(a, 0.55, 0.9);
  Add(out, Bell(a * 2, 0.40, 0.5), 0.5, Samples(0.035));
  Add(out, Mallet(a, 0.8), 0.5);
  return out;
}
Mono Pickup() {
  Mono out;
  int i = 0;
  // The comma joins both calls into one loop body, and i moves on in the second, so mallet and
  // bell strike together, at 0, 0.055 and 0.11 seconds. Swapping them would pull the pairs apart.
  for (double steps : {0, 7, 12})
    Add(out, Mallet(D * Semitones(steps), 0.9), 0.7, Samples(0.055 * i)),
        Add(out, Bell(D * Semitones(steps), 0.6, 0.7), 0.4, Samples(0.055 * i++));
  return Ended(out, 0.1);
}

// Metal and plastic: a thud, some ringing panels, and crumbs.
Mono Impact(const std::string& name, double weight, double length, int panels, double crumbs) {
  Random random(name);
  struct Panel {
    double pitch, decay, gain;
  };
  std::vector<Panel> sheet;
  for (int i = 0; i < panels; ++i) {
    // Spreads the panels evenly over 2.7 octaves, 190 to about 1235 Hz. Lower ones ring longer: at
    // weight 1 the decay is about 0.109 seconds at 190 Hz and 0.030 at 1235.
    const double pitch = 190 * std::exp2(2.7 * random.Unit());
    sheet.push_back({pitch, 0.016 + 11 / pitch * (0.6 + weight), 0.55 / std::sqrt(1 + i * 0.5)});
  }
  struct Crumb {
    double at, pitch, gain;
  };
  std::vector<Crumb> bits;
  for (int i = 0; i < crumbs; ++i) {
    // Multiplying two random numbers crowds the crumbs towards the start. For a length of 1.5 they
    // fall between 0.05 and 0.95 seconds.
    const double at = 0.05 + length * 0.6 * random.Unit() * random.Unit();
    bits.push_back({at, 900 + 2600 * random.Unit(), 0.35 * random.Unit() * Decay(at, length * 0.4)});
  }
  Sweep crunch;
  double phase = 0;
  return Ended(Sound(length,
                     [&](double t) {
                       // Weight deepens the thud and widens its drop: at weight 1 it sinks from
                       // about 208 to 58 Hz, at 0.1 from about 168 to 72.
                       phase += (74 - 16 * weight + (90 + 60 * weight) * Decay(t, 0.03)) / kRate;
                       double x = (0.35 + 0.45 * weight) * std::sin(kTau * phase) *
                                  Decay(t, 0.035 + 0.06 * weight) * Rise(t, 0.001);
                       const double noise = random.Signed();
                       crunch(noise, 400 + 1100 * Decay(t, 0.07), 0.8);
                       x += crunch.band *
                            (1.1 * Decay(t, 0.02 + 0.06 * weight) + 0.45 * weight * Decay(t, length * 0.20));
                       for (const Panel& p : sheet)
                         x += p.gain * std::sin(kTau * p.pitch * t + 2 * noise * Decay(t, 0.01)) *
                              Decay(t, p.decay);
                       // A crumb is cut off after 0.06 seconds, five times its decay, when little
                       // of it is left. Its sine starts from zero at b.at, so it enters without a
                       // click.
                       for (const Crumb& b : bits)
                         if (t > b.at && t < b.at + 0.06)
                           x += b.gain * std::sin(kTau * b.pitch * (t - b.at)) * Decay(t - b.at, 0.012);
                       return std::tanh(1.2 * x) * Rise(t, 0.0006);
                     }),
               length * 0.3);
}
Mono Landing() {  // springs take the weight, the tyres chirp once
  Random random("landing");
  double phase = 0;
  Biquad dust = Biquad::BandPass(700, 0.8);
  return Ended(Sound(0.5,
                     [&](double t) {
                       phase += (72 + 70 * Decay(t, 0.03)) / kRate;
                       // The frequency is the slope of the phase, 780 - 1000 * t, so the chirp
                       // falls from 750 Hz at 0.03 seconds to 700 at 0.08.
                       const double chirp = std::sin(kTau * (780 * t - 500 * t * t)) * Smooth(0.01, 0.03, t) *
                                            Decay(t - 0.03, 0.035);
                       return 0.7 * std::sin(kTau * phase) * Decay(t, 0.06) +
                              1.6 * dust(random.Signed()) * Decay(t, 0.07) + 0.18 * chirp;
                     }),
               0.1);
}
Mono Scrape() {  // two cars rub along each other: sheet metal that sticks and slips
  const int n = Samples(1.9);
  Mono out = Noise(n, "scrape"), grip = Noise(n, "grip"), rumble = Noise(n, "door");
  Biquad slow = Biquad::BandPass(17, 0.6), low = Biquad::BandPass(170, 0.9),
         edge = Biquad::BandPass(1250, 1.1), sheet = Biquad::BandPass(2350, 5),
         sheet2 = Biquad::BandPass(3170, 7);
  Around(grip, slow);
  Around(rumble, low);
  Around(out, [&](double x) { return edge(x) + 0.8 * sheet(x) + 0.6 * sheet2(x); });
  // grip swings around zero; the floor of 0.15 keeps the metal from falling silent or changing
  // sign when it dips far down.
  for (int i = 0; i < n; ++i)
    out[i] = float(out[i] * std::max(0.15, 0.7 + 9 * grip[i]) + 1.3 * rumble[i] * (1 + 5 * grip[i]));
  return out;
}
Mono SpeedPad() {  // the road pulls: a zip of plucked notes in a gust
  Mono out = Chord({"D5", "F#5", "A5", "D6"}, 0.035, 0.5, 1.1, true);
  // Plays D4, A4 and D5; 0.7492 is five semitones below D. They are added after Chord has faded
  // its end, so that fade does not touch them.
  for (int i = 0; i < 3; ++i)
    Add(out, Pluck(D * (i == 0 ? 0.5 : i == 1 ? 0.7492 : 1), 0.9), 0.6, Samples(0.04 * i));
  Add(out, Tom(96, 0.9), 0.7);
  return out;
}
Mono Pass(bool won) {  // the other car rushes by; up for a place won, down for one lost
  Random random("pass");
  Sweep air;
  Mono out = Ended(Sound(0.5,
                         [&](double t) {
                           const double near = std::exp(-std::pow((t - 0.13) / 0.085, 2));
                           // With the higher edge given first, Smooth falls from 1 to 0 as time
                           // passes, so the air sinks from 1920 to 420 Hz.
                           air(random.Signed(), 420 + 1500 * Smooth(0.3, 0.05, t), 1.4);
                           return air.band * near;
                         }),
                   0.1);
  const double first = won ? D : D * 0.8409, second = won ? D * 1.4983 : D * 0.6674;  // D A, or B G
  Add(out, Mallet(first, won ? 0.8 : 0.5), won ? 0.55 : 0.35, Samples(0.10));
  Add(out, Mallet(second, won ? 1 : 0.6), won ? 0.6 : 0.4, Samples(0.21));
  return out;
}
Mono Respawn() {  // time runs back, and the car is there again
  Mono out = Chord({"A4", "D5", "F#5", "A5"}, 0.06, 0.75, 0.55, true);
  Add(out, Mallet(D * 2, 1), 0.5, Samples(0.30));
  return out;
}
Mono Shot(const std::string& name) {
  Random random(name);
  // Drawn once per shot, it shifts the whole pitch sweep by up to 12 percent, so the variants
  // differ in more than their noise.
  const double weight = 1 + 0.12 * random.Signed();
  Sweep air;
  double phase = 0;
  return Ended(
      Sound(0.22,
            [&](double t) {
              phase += weight * (70 + 260 * Decay(t, 0.012)) / kRate;
              air(random.Signed(), 900 + 5000 * Decay(t, 0.015), 0.8);
              return std::tanh(2 * (std::sin(kTau * phase) * Decay(t, 0.03) + air.band * Decay(t, 0.035))) *
                     Rise(t, 0.0004);
            }),
      0.05);
}
Mono Rocket() {  // a thump on the rack, the fire, and a long whoosh away
  Random random("rocket");
  Sweep air, fire;
  double phase = 0;
  return Ended(Sound(1.3,
                     [&](double t) {
                       const double noise = random.Signed(), away = Smooth(0.2, 1.2, t);
                       phase += (52 + 110 * Decay(t, 0.02)) / kRate;
                       air(noise, 700 + 3600 * Smooth(0, 0.22, t) - 3400 * away, 1.6);
                       fire(noise, 260 - 120 * away, 0.8);
                       // Holding the time at zero until 0.2 seconds keeps the flame from dying
                       // away before then.
                       const double flame = Rise(t - 0.03, 0.03) * Decay(std::max(0.0, t - 0.2), 0.42);
                       return std::tanh(1.1 * std::sin(kTau * phase) * Decay(t, 0.07) +
                                        flame * (1.3 * air.band + 0.9 * fire.low) *
                                            (1 + 0.35 * std::sin(kTau * 27 * t) * (1 - away)));
                     }),
               0.4);
}
}  // namespace

void AddRoad(Work& work) {
  // Queues a job and renders nothing yet. The job copies name, level, make and window, because it
  // may run when this function has returned. window is the stretch in seconds over which loudness
  // is measured: loops get 3, short sounds keep 0.4.
  auto sound = [&work](std::string name, double level, std::function<Mono()> make, double window = 0.4) {
    work.push_back([=] { WriteMono(name, make(), level, window); });
  };
  sound("tyres-roll", -34, Roll, 3);
  sound("tyres-skid", -28, Skid, 3);
  work.push_back([] { WriteStereo("wind", Wind(), -32); });
  sound("nitro-start", -17.5, NitroStart);
  sound("nitro-loop", -23, NitroLoop, 3);
  sound("nitro-end", -22, NitroEnd);
  sound("shield-start", -19, [] { return Chord({"D5", "A5", "D6", "F#6"}, 0.05, 0.9, 0.4, true); });
  sound("shield-loop", -32, ShieldLoop, 3);
  sound("shield-end", -22, [] { return Chord({"A5", "F#5", "D5"}, 0.07, 0.6, 0.4, false); });
  sound("magnet-start", -19, [] { return Chord({"D4", "A4", "D5", "E5"}, 0.06, 0.8, 0.5, true); });
  sound("magnet-loop", -31, MagnetLoop, 3);
  sound("magnet-end", -22, [] { return Chord({"E5", "D5", "A4"}, 0.07, 0.6, 0.4, false); });
  sound("coin", -28, Coin);
  sound("pickup", -19, Pickup);
  // grain goes into the file name and into the name given to Random, so each variant draws its own
  // chances; without the second they would sound alike.
  for (const std::string grain : {"-1", "-2", "-3"}) {  // they are heard too often to be the same
    sound("hit-light" + grain, -23, [=] { return Impact("light" + grain, 0.1, 0.32, 5, 2); });
    sound("hit-hard" + grain, -19, [=] { return Impact("hard" + grain, 0.6, 0.70, 9, 9); });
    sound("shot" + grain, -23, [=] { return Shot("shot" + grain); });
  }
  sound("scrape", -26, Scrape, 3);
  sound("speed-pad", -19, SpeedPad);
  sound("overtake", -22, [] { return Pass(true); });
  sound("overtaken", -25, [] { return Pass(false); });
  sound("crash", -15, [] { return Impact("crash", 1.0, 1.50, 14, 34); });
  sound("smash", -19, [] { return Impact("smash", 0.2, 0.80, 7, 26); });
  sound("landing", -20, Landing);
  sound("respawn", -19, Respawn);
  sound("blink", -30, [] { return Mallet(D, 0.5); });
  sound("rocket", -20, Rocket);
  // Much weight and few panels leave mostly thud, which settles at 74 - 16 * 1.6, about 48 Hz.
  sound("explosion", -15, [] { return Impact("explosion", 1.6, 1.40, 3, 14); });
}
