// What the player presses, wins and counts. Wood for what is pressed, bells for what is won, brass for what
// is earned.
#include <sstream>
#include "instruments.h"
#include "sounds.h"

namespace {
// One instrument of a phrase. play takes a pitch in Hz and a length in seconds; strength is the
// gain in the mix, so several voices can double one line.
struct Voice {
  double strength;
  std::function<Mono(double pitch, double length)> play;
};

// Notes as "D5+F#5:2 -:1": together, then their length in steps. Everything rings out.
Mono Phrase(const char* line, double step, const std::vector<Voice>& voices) {
  Mono out;
  std::istringstream in(line);
  double at = 0;
  for (std::string word; in >> word;) {
    // A word must have its colon: without one the whole word goes to stod, which throws on a note
    // name, and the job ends with that message in main.
    const size_t colon = word.find(':');
    const double steps = std::stod(word.substr(colon + 1));
    std::istringstream chord(word.substr(0, colon));
    for (std::string note; std::getline(chord, note, '+');)
      if (note != "-")
        for (const Voice& v : voices) Add(out, v.play(Pitch(note), steps * step), v.strength, Samples(at));
    // Time moves on after a rest too. With a step of 0.111 s, "D5+F#5:2 -:1" starts both notes at
    // 0, asks 0.222 s of them and puts the next word at 0.333 s.
    at += steps * step;
  }
  return out;
}
Mono In(Mono sound, double seconds, double wet) {  // puts a sound into a small room
  // Silence is added first so that the echoes have samples to ring out in. The last 0.1 s is then
  // faded, so seconds should not be shorter than that; the callers here pass 0.4 to 0.8.
  sound.resize(sound.size() + Samples(seconds));
  Room room(seconds, 5000);
  double l, r;
  for (float& s : sound) {
    room(s, l, r);
    s += float(wet * (l + r) / 2);
  }
  for (int i = 0, n = Samples(0.1); i < n; ++i) sound[sound.size() - 1 - i] *= float(i) / n;
  return sound;
}
Mono Air(double length, double from, double to, double peak) {  // a soft whoosh
  Random random("air");
  Sweep filter;
  return Sound(length, [&](double t) {
    const double along = t / length;
    // Moves by equal ratios: from 500 to 3600 it passes 1342 halfway. The call's own result is
    // dropped, because the band output read next is what sounds.
    filter(random.Signed(), from * std::pow(to / from, along), 1.3);
    // peak is a share of the length, not a time. The second Smooth has its edges turned round, so
    // it falls from 1 at the peak to 0 at the end.
    return filter.band * Smooth(0, peak, along) * Smooth(1, peak, along);
  });
}
const Voice wood = {0.8, [](double p, double) { return Mallet(p, 0.9); }};
const Voice bell = {0.5, [](double p, double length) { return Bell(p, 0.5 + length, 0.8); }};
// Brass and keys sound an octave below the written note, so one line can serve them and the bells.
// wood ignores the length, as Mallet sets its own.
const Voice brass = {0.7, [](double p, double length) { return Brass(p / 2, length * 0.9, 0.85); }};
const Voice keys = {0.6, [](double p, double length) { return Keys(p / 2, length, 0.9); }};
constexpr double kStep = 60.0 / 135 / 4;  // the step of the music

// One of several that play the same note: how it is struck differs.
double Touch(int grain) { return 0.85 + 0.15 * grain; }

Mono Click(int grain) {
  Mono m = Mallet(Pitch("A5"), 0.7 * Touch(grain));
  Add(m, Rim(0.5), 0.7 - 0.2 * grain);
  // The ring is cut off at 0.09 s, which would click, so the last 900 samples, about 20 ms, fade
  // to zero. Tick, Card and WheelTick trim in the same way; the cut must leave at least as many
  // samples as the fade covers.
  m.resize(Samples(0.09));
  for (int i = 0; i < 900; ++i) m[m.size() - 1 - i] *= float(i / 900.0);
  return m;
}
Mono Tick(int grain) {
  Mono m = Rim(Touch(grain));
  Add(m, Mallet(Pitch("D6"), 0.5), 0.4);
  m.resize(Samples(0.05));
  for (int i = 0; i < 700; ++i) m[m.size() - 1 - i] *= float(i / 700.0);
  return m;
}
Mono Tab() {
  Mono m = Phrase("A5:0.5 D6:1", kStep, {wood});
  Add(m, Air(0.16, 900, 3500, 0.4), 0.3);
  return m;
}

Mono Coins() {  // fifteen coins fly into the counter within a second
  Mono out;
  Random random("coins");
  const char* const scale[5] = {"D5", "E5", "F#5", "A5", "B5"};
  for (int i = 0; i < 15; ++i) {
    // Three rounds of the five notes, raised by 1, 1.5 and 2: as written, a fifth up, an octave
    // up.
    const int higher = i / 5;
    // Coins land 46 ms apart from 0.30 to about 0.94 s, and the random shift of some 6 ms is too
    // small to swap two of them. The closing bell follows at 1.02 s.
    Add(out, Bell(Pitch(scale[i % 5]) * (1 + higher * 0.5), 0.35, 0.5 + 0.03 * i), 0.5,
        Samples(0.30 + 0.046 * i + 0.006 * random.Signed()));
  }
  Add(out, Air(0.45, 600, 2600, 0.6), 0.35);
  Add(out, Bell(Pitch("D7"), 0.7, 0.8), 0.6, Samples(1.02));
  return out;
}
Mono Fill() {  // a bar fills for a second
  Mono out;
  const char* const scale[10] = {"D4", "E4", "F#4", "A4", "B4", "D5", "E5", "F#5", "A5", "D6"};
  for (int i = 0; i < 10; ++i) Add(out, Pluck(Pitch(scale[i]), 0.5 + 0.04 * i), 0.6, Samples(0.1 * i));
  Add(out, Air(1.05, 400, 3000, 0.9), 0.25);
  return out;
}
Mono Wrench() {  // the pit crew: three turns of an impact wrench, then the part sits
  Random random("wrench");
  Biquad metal = Biquad::BandPass(2100, 1.5);
  Wave motor;
  Sweep cover;
  Mono out = Sound(0.42, [&](double t) {
    // beat starts again from 0 at 31 times a second, about 13 blows in 0.42 s, and each blow is a
    // burst of noise that dies away. on fades both ends so that nothing clicks.
    const double on = Smooth(0, 0.02, t) * Smooth(0.42, 0.36, t), beat = std::fmod(t * 31, 1);
    return on * (0.35 * cover(motor.Saw(180 + 90 * t), 1300, 1) +
                 1.6 * metal(random.Signed()) * std::exp(-beat * 7));
  });
  Add(out, Phrase("D5+A5:2", kStep, {wood, bell}), 0.9, Samples(0.42));
  Add(out, Tom(120, 0.8), 0.6, Samples(0.42));
  return out;
}
Mono Purchase() {  // coins on the counter, and it is yours
  Mono out;
  for (double at : {0.0, 0.05, 0.085})
    Add(out, Bell(Pitch("A6") * (1 + at * 2), 0.22, 0.8), 0.45, Samples(at));
  Add(out, Tom(150, 0.7), 0.5, Samples(0.13));
  Add(out, Phrase("D5+F#5+A5:1 D6:3", kStep, {wood, bell}), 0.7, Samples(0.13));
  return out;
}
Mono Refuse() {  // friendly, but no
  Mono out = Phrase("D5:1 A4:1.5", kStep, {{0.9, [](double p, double) { return Mallet(p, 0.7); }}});
  Add(out, Tom(105, 0.5), 0.35);
  Add(out, Tom(88, 0.5), 0.4, Samples(kStep));
  return out;
}
Mono Chest() {  // the lid creaks, light comes out
  Mono out;
  Random random("lid");
  // Hides the voice of the same name inside this function: wood here is the filter for the creak,
  // and the phrase below has only the bell to play it.
  Sweep wood;
  Wave creak;
  Add(out,
      Sound(0.5,
            [&](double t) {
              return wood(creak.Saw(46 + 70 * t + 9 * random.Signed()), 900, 3) * Smooth(0, 0.1, t) *
                     Smooth(0.5, 0.35, t);
            }),
      0.35);
  Add(out, Kick(0.8), 0.5, Samples(0.45));
  Add(out, Air(0.9, 500, 5200, 0.5), 0.5, Samples(0.3));
  Add(out, Phrase("D5:0.5 F#5:0.5 A5:0.5 D6:0.5 F#6:0.5 A6:2", kStep, {bell}), 0.8, Samples(0.47));
  return out;
}
Mono Card(int grain) {  // a thumb flicks it, and it lies on the table
  Random random("card" + std::to_string(grain));
  Sweep paper;
  Mono out = Sound(0.13, [&](double t) {
    paper(random.Signed(), 1700 + 22000 * t * (0.9 + 0.1 * grain), 1.4);
    return 0.9 * paper.band * Smooth(0, 0.05, t) * Smooth(0.13, 0.07, t);
  });
  Add(out, Rim(0.7), 0.6, Samples(0.12));
  Mono table = Mallet(Pitch("D5"), 0.6);
  table.resize(Samples(0.12));
  for (int i = 0; i < 1500; ++i) table[table.size() - 1 - i] *= float(i / 1500.0);
  Add(out, table, 0.5, Samples(0.12));
  return out;
}
Mono WheelTick(int grain) {  // a leather tongue on a wooden peg
  Mono m = Rim(Touch(grain));
  Mono peg = Mallet(Pitch("D5"), 0.6 * Touch(grain));
  Add(m, peg, 0.5);
  m.resize(Samples(0.045));
  for (int i = 0; i < 900; ++i) m[m.size() - 1 - i] *= float(i / 900.0);
  return m;
}
Mono WheelStart() {  // a good pull
  Mono out = Air(0.55, 350, 2600, 0.35);
  Add(out, Tom(104, 0.8), 0.6);
  Add(out, Phrase("A4:0.5 D5:0.5 A5:1", kStep, {wood}), 0.6, Samples(0.02));
  return out;
}
Mono WheelStop() {  // the last peg, and there it stands
  Mono out;
  for (double at : {0.0, 0.11}) Add(out, WheelTick(1), 0.6, Samples(at));
  Add(out, Tom(120, 0.9), 0.6, Samples(0.11));
  Add(out, Phrase("D5+A5:2", kStep, {wood, bell}), 0.7, Samples(0.11));
  return out;
}
Mono Beat(const char* kick, const char* snare, bool crash, double step = kStep) {  // drums under a fanfare
  Mono out;
  // Patterns run to their end and may have any length, one character a step; an empty one gives no
  // drums. For the snare, anything but x and a dot is a soft hit.
  for (int i = 0; kick[i]; ++i)
    if (kick[i] == 'x') Add(out, Kick(0.9), 0.8, Samples(i * step));
  for (int i = 0; snare[i]; ++i)
    if (snare[i] != '.') Add(out, Snare(snare[i] == 'x' ? 0.9 : 0.5), 0.6, Samples(i * step));
  if (crash) Add(out, Crash(0.9), 0.45);
  return out;
}
Mono Fanfare(const char* line, const char* kick, const char* snare, bool crash,
             const std::vector<Voice>& voices) {
  // The patterns have to be lined up with the phrase by hand. In finish-podium the kicks at steps
  // 0, 6 and 12 meet the first, third and last word.
  Mono out = Phrase(line, kStep, voices);
  Add(out, Beat(kick, snare, crash), 0.9);
  return In(std::move(out), 0.8, 0.3);
}
Mono Count() {  // three of these, then the signal an octave above
  Mono out = Phrase("D4+A4:2", kStep,
                    {{0.6, [](double p, double length) { return Brass(p, length, 0.6); }},
                     {0.5, [](double p, double) { return Mallet(p * 2, 1); }}});
  Add(out, Tom(110, 0.9), 0.7);
  return In(std::move(out), 0.4, 0.2);
}
Mono Go() {
  // These voices play at the written pitch, not an octave below as the shared brass does, so D5
  // here is an octave over the D4 of Count.
  Mono out = Phrase("D5+F#5+A5+D6:6", kStep,
                    {{0.45, [](double p, double length) { return Brass(p, length, 0.9); }},
                     {0.3, [](double p, double) { return Bell(p, 1, 0.8); }}});
  Add(out, Kick(1), 0.9);
  Add(out, Crash(1), 0.5);
  Add(out, Air(0.7, 700, 4500, 0.3), 0.6);
  return In(std::move(out), 0.5, 0.25);
}
}  // namespace

void AddInterface(Work& work) {
  auto sound = [&work](std::string name, double level, std::function<Mono()> make) {
    // Nothing is computed yet. The job runs later on another thread, so it must hold copies of
    // name, level and make; work is captured by reference only for the push itself.
    work.push_back([=] { WriteMono(name, make(), level); });
  };
  sound("count", -18, Count);
  sound("go", -15, Go);
  // The theme's first five notes, complete for the winner, and less of them the later one arrives.
  sound("finish-first", -15, [] {
    return Fanfare("D5+A5:3 E5+A5:3 F#5+A5+D6:4 A5+D6:2 F#5+A5+D6:4 -:2 E5+A5:1 E5+A5:1 F#5+A5+D6+F#6:8",
                   "x..x..x.....x.....x.", "....o..x..x.xx..oxx.x", true, {brass, bell});
  });
  sound("finish-podium", -16, [] {
    return Fanfare("D5:3 E5:3 F#5+A5:4 A5:2 F#5+A5+D6:8", "x.....x.....x", "......x...x.x", true,
                   {brass, bell});
  });
  sound("finish-later", -18,
        [] { return Fanfare("D5:3 E5:3 D5+F#5+A5:8", "x.....x", "...o", false, {brass, keys}); });
  sound("finish-lost", -19, [] { return Fanfare("F#5:3 E5:3 B4+D5:8", "x.....x", "", false, {keys, wood}); });

  for (int grain = 0; grain < 3; ++grain) {  // they are heard too often to be the same
    const std::string end = "-" + std::to_string(grain + 1);
    // grain is copied into the job, as the loop is over before the job runs. Names count from 1,
    // so grain 0 makes click-1.
    sound("click" + end, -25, [=] { return Click(grain); });
    sound("tick" + end, -29, [=] { return Tick(grain); });
    sound("card" + end, -24, [=] { return Card(grain); });
    sound("wheel-tick" + end, -26, [=] { return WheelTick(grain); });
  }
  sound("wheel-start", -22, WheelStart);
  sound("wheel-stop", -20, [] { return In(WheelStop(), 0.4, 0.2); });
  sound("car-new", -17, [] {  // the curtain rises, and there it is
    Mono m = Air(0.95, 260, 5200, 0.9);
    // Eight snares grow from force 0.2 to 0.76, the last at 0.777 s; the whoosh crests at 0.855 s
    // and the fanfare breaks in at 0.9 s.
    for (int i = 0; i < 8; ++i) Add(m, Snare(0.2 + 0.08 * i), 0.35, Samples(0.111 * i));
    Add(m, Fanfare("D5+A5:1 F#5+A5:1 D5+F#5+A5+D6:8", "x.x", "..x", true, {brass, bell}), 1, Samples(0.9));
    return m;
  });
  sound("rival", -18, [] {  // the boss's own key, B minor
    return Fanfare("B4+F#5:3 C#5+F#5:3 D5+F#5+B5:6", "x..x..x", "......o", false,
                   {{0.6, [](double p, double length) { return Brass(p / 4, length, 1); }},
                    {0.5, [](double p, double length) { return Brass(p / 2, length * 0.9, 0.8); }}});
  });
  sound("season-step", -19, [] {  // a gate opens on the way through the season
    Mono m = Phrase("A5:0.5 B5:0.5 D6:0.5 F#6:3", kStep, {wood, bell});
    // Three notes of half a step come before F#6, so 1.5 steps puts the drum on that note.
    Add(m, Tom(140, 0.7), 0.5, Samples(kStep * 1.5));
    return In(std::move(m), 0.6, 0.3);
  });
  sound("quest", -20, [] {  // a stamp, and a friendly yes
    Mono m = Rim(1);
    Add(m, Tom(118, 0.9), 0.7);
    Add(m, Phrase("A5:1 D6:2", kStep, {wood, bell}), 0.7, Samples(0.09));
    return In(std::move(m), 0.4, 0.2);
  });
  sound("tab", -26, Tab);
  sound("popup-in", -25, [] {
    Mono m = Air(0.26, 500, 3600, 0.45);
    Add(m, Phrase("D5:0.6 A5:1", kStep, {wood}), 0.8, Samples(0.07));
    return m;
  });
  sound("popup-out", -28, [] {
    // popup-in turned round: the noise falls instead of rising, and the two notes change places.
    Mono m = Air(0.20, 3000, 450, 0.3);
    Add(m, Phrase("A5:0.5 D5:1", kStep, {wood}), 0.5);
    return m;
  });
  sound("coins", -24, Coins);
  sound("fill", -25, Fill);
  sound("upgrade", -20, [] { return In(Wrench(), 0.4, 0.15); });
  sound("tier-up", -18, [] {
    Mono m = Wrench();
    Add(m, Fanfare("D5+A5:1 E5+A5:1 F#5+A5+D6:8", "x.x", "..x", true, {brass, bell}), 1, Samples(0.45));
    return m;
  });
  sound("purchase", -20, [] { return In(Purchase(), 0.4, 0.2); });
  sound("refuse", -23, Refuse);
  sound("reward", -20, [] { return In(Phrase("D5+F#5:1 A5:1 D6+F#6:4", kStep, {wood, bell}), 0.7, 0.35); });
  sound("reward-big", -18, [] {
    return Fanfare("F#5+A5:1 F#5+A5:1 A5+D6:2 F#5+A5+D6+F#6:8", "x...x", "..x.x", true, {brass, bell});
  });
  sound("double", -19,
        [] { return In(Phrase("D5:0.5 A5:0.5 D6:0.5 A6:0.5 D6+F#6+A6:4", kStep, {wood, bell}), 0.6, 0.35); });
  sound("chest", -19, [] { return In(Chest(), 0.6, 0.3); });
}
