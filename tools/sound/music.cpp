// The theme: 16 bars in D major at 135 beats a minute, in layers that fit on one another.
#include <sstream>
#include "instruments.h"
#include "sounds.h"

namespace {
constexpr int kStep = 4900;  // a sixteenth: 44100 * 60 / 135 / 4
constexpr int kBar = 16 * kStep, kBars = 16, kLength = kBars * kBar;
constexpr int kSwing = 330;  // every second sixteenth comes 7 ms late

// root feeds the bass, notes the chords. Four notes, low to high, are expected: Comp spreads four
// over the stereo field and RaceThree picks them by index 0 to 3.
struct Chord {
  const char* root;
  const char* notes;
};
const Chord G = {"G2", "B3 D4 F#4 A4"}, A = {"A2", "C#4 E4 A4 B4"}, Fsharp = {"F#2", "C#4 E4 F#4 A4"},
            B = {"B2", "D4 F#4 A4 B4"}, D = {"D3", "D4 E4 F#4 A4"}, DoverF = {"F#2", "D4 F#4 A4 D5"},
            E = {"E2", "D4 E4 G4 B4"}, Asus = {"A2", "D4 E4 G4 A4"};
// One chord a bar. Each theme line below fills its bar with lengths that add up to 16, like 3 + 3
// + 4 + 2 + 4 in the first; Sing does not check this, and a longer line would run into the next
// bar.
const Chord song[kBars] = {G, A, Fsharp, B, G, A, D, DoverF, E, Fsharp, G, A, E, Fsharp, G, Asus};
const char* const theme[kBars] = {"D5:3 E5:3 F#5:4 A5:2 F#5:4",
                                  "E5:3 E5:3 D5:2 E5:6 C#5:2",
                                  "C#5:3 E5:3 F#5:4 A5:2 E5:4",
                                  "D5:3 C#5:3 B4:10",
                                  "D5:3 E5:3 F#5:4 A5:2 B5:4",
                                  "A5:3 F#5:3 E5:4 F#5:2 E5:4",
                                  "F#5:3 E5:3 D5:10",
                                  "-:8 A4:2 B4:2 D5:2 E5:2",
                                  "G5:6 F#5:2 E5:8",
                                  "A5:6 F#5:2 E5:8",
                                  "B5:6 A5:2 G5:2 F#5:6",
                                  "E5:10 A4:2 B4:2 C#5:2",
                                  "D5:3 E5:3 G5:4 F#5:2 E5:4",
                                  "F#5:3 E5:3 C#5:4 E5:2 F#5:4",
                                  "G5:3 A5:3 B5:4 A5:2 D6:4",
                                  "C#6:6 B5:2 A5:8"};

const Chord Bm = {"B1", "B3 D4 F#4 B4"}, Gb = {"G1", "B3 D4 G4 B4"}, Ab = {"A1", "C#4 E4 A4 C#5"},
            Em = {"E2", "B3 E4 G4 B4"}, F7 = {"F#1", "A#3 C#4 E4 F#4"};
const Chord duel[kBars] = {Bm, Bm, Gb, Ab, Bm, Em, F7, F7, Em, Gb, Bm, F7, Em, Gb, F7, F7};
const char* const dark[kBars] = {  // the same steps, a third lower and in minor
    "B4:3 C#5:3 D5:4 F#5:2 D5:4",
    "C#5:3 C#5:3 B4:2 C#5:6 A#4:2",
    "B4:3 D5:3 G5:4 F#5:2 D5:4",
    "C#5:3 E5:3 C#5:10",
    "B4:3 C#5:3 D5:4 F#5:2 G5:4",
    "G5:3 F#5:3 E5:4 F#5:2 G5:4",
    "F#5:3 E5:3 C#5:10",
    "-:8 F#4:2 A#4:2 C#5:2 E5:2",
    "E5:6 F#5:2 G5:8",
    "D5:6 E5:2 F#5:8",
    "F#5:6 E5:2 D5:4 C#5:4",
    "C#5:10 A#4:2 B4:2 C#5:2",
    "G5:3 F#5:3 E5:4 G5:2 B5:4",
    "A5:3 G5:3 F#5:4 D5:2 G5:4",
    "F#5:3 G5:3 F#5:4 E5:2 C#5:4",
    "A#4:6 C#5:2 F#5:8"};

std::vector<std::string> Words(const char* text) {
  std::istringstream in(text);
  std::vector<std::string> words;
  for (std::string word; in >> word;) words.push_back(word);
  return words;
}

// One instrument through all bars. What rings on at the end runs into the beginning.
class Player {
 public:
  // left and right take the panned notes, send the same notes unpanned for the room; all three
  // start silent. Play, Beat and Sing come first, as Pump lowers only what is already there. Into
  // comes last and once, for it adds the room to left and right for good. A room of 0 means dry.
  Player(double room, double pan = 0) : room(room), pan(pan), left(kLength), right(kLength), send(kLength) {}

  void Play(int bar, double step, const Mono& note, double gain = 1, double side = 0) {
    // Swing goes by the whole step, so a note strummed a little after step 3 is held back as much
    // as step 3 itself, which starts 3 * 4900 + 330 = 15030 samples into the bar.
    const int whole = int(std::floor(step));
    const size_t start = bar * kBar + int(step * kStep) + (whole & 1 ? kSwing : 0);
    // Equal power: -1 to 1 becomes a quarter turn. In the middle, cos and sin are 0.707, and the
    // factor 1.414 brings both sides back to gain. Without the clamp, pan + side beyond 1 would
    // turn one side negative.
    const double angle = (std::clamp(pan + side, -1.0, 1.0) + 1) * std::numbers::pi / 4;
    const float l = float(gain * std::cos(angle) * 1.414), r = float(gain * std::sin(angle) * 1.414);
    for (size_t i = 0, at = start % kLength; i < note.size(); ++i, at = at + 1 == kLength ? 0 : at + 1) {
      left[at] += l * note[i];
      right[at] += r * note[i];
      send[at] += float(gain * note[i]);
    }
  }
  // One letter a sixteenth: x strong, o soft, anything else silent.
  void Beat(int bar, const char* pattern, const std::function<Mono(double)>& hit, double side = 0) {
    // Reads 16 characters without looking for the end, so a pattern must have at least that many.
    // x strikes with force 1 and o with 0.5.
    for (int step = 0; step < 16; ++step)
      if (pattern[step] == 'x' || pattern[step] == 'o')
        Play(bar, step, hit(pattern[step] == 'x' ? 1 : 0.5), 1, side);
  }
  // Notes with their length in sixteenths.
  void Sing(int bar, const char* line,
            const std::function<Mono(double pitch, double length, double from)>& voice) {
    double step = 0;
    for (const std::string& word : Words(line)) {
      const size_t colon = word.find(':');
      const double steps = std::stod(word.substr(colon + 1));
      if (word[0] != '-') {
        const double pitch = Pitch(word);
        // A note is given 0.92 of its steps, 0.307 s for three, to part it from the next. last
        // lives on between calls, so bars must be sung in order; while it is 0, the first note
        // starts from its own pitch.
        Play(bar, step, voice(pitch, steps * kStep / kRate * 0.92, last > 0 ? last : pitch));
        last = pitch;
      }
      step += steps;
    }
  }
  // Makes place for the kick on every beat.
  Player& Pump(double depth) {
    for (int i = 0; i < kLength; ++i) {
      // t starts again on each beat, every 19600 samples. The gain drops to about 1 - depth and
      // climbs back before the next beat; the added 0.002 puts the dip half way in at once, so
      // that it is there with the kick.
      const double t = (i % (4 * kStep)) / kRate;
      const float g = float(1 - depth * Decay(t, 0.075) * Smooth(0, 0.004, t + 0.002));
      left[i] *= g;
      right[i] *= g;
      send[i] *= g;
    }
    return *this;
  }
  // Adds itself to a mix at a loudness, its room included.
  void Into(Stereo& mix, double loudness) {
    if (room > 0) {
      Room hall(0.9, 4200);
      double l, r;
      // Fills the room with the last two seconds first and throws the output away. The pass below
      // then starts with the echoes of the end already sounding, so the loop has no seam; both
      // must use the same hall.
      for (int i = kLength - int(2 * kRate); i < kLength; ++i) hall(send[i], l, r);
      for (int i = 0; i < kLength; ++i) {
        hall(send[i], l, r);
        left[i] += float(room * l);
        right[i] += float(room * r);
      }
    }
    // Measured with the room in, then brought to the wanted loudness: -20 measured and -26 wanted
    // gives -6 dB, about half. Gains in Play thus balance the notes within one player and do not
    // make the player louder in the mix.
    const double gain = Decibels(loudness - Loudness({left, right}, 3));
    mix.left.resize(kLength);
    mix.right.resize(kLength);
    Add(mix.left, left, gain);
    Add(mix.right, right, gain);
  }

 private:
  double room, pan, last = 0;
  Mono left, right, send;
};

void Save(const char* name, Stereo mix, double decibels = 0) {
  for (Mono* side : {&mix.left, &mix.right}) {
    Biquad floor = Biquad::HighPass(34);
    Around(*side, floor);
  }
  WriteTogether(name, std::move(mix), Decibels(decibels));
}

// Races leave room to the road, most of all where engines have their weight.
void SaveForRace(const char* name, Stereo mix, double decibels = 0) {
  for (Mono* side : {&mix.left, &mix.right}) {
    Biquad engine = Biquad::Peak(360, 0.8, -4);
    Around(*side, engine);
  }
  // The 5 dB always come off here, on top of the caller's own figure: 2.5 from RaceThree ends as
  // -2.5.
  Save(name, std::move(mix), decibels - 5);
}

void Comp(Player& player, const Chord* song, const char* pattern,
          const std::function<Mono(double, double)>& voice, int from = 0, int to = kBars) {
  for (int bar = from; bar < to; ++bar) {
    int i = 0;
    for (const std::string& note : Words(song[bar].notes)) {
      for (int step = 0; step < 16; ++step)
        if (pattern[step] == 'x' || pattern[step] == 'o')
          player.Play(bar, step + 0.02 * i, voice(Pitch(note), pattern[step] == 'x' ? 1 : 0.6), 1,
                      (i - 1.5) * 0.4);
      ++i;
    }
  }
}
bool InKey(double pitch) {
  constexpr bool scale[12] = {0, 1, 1, 0, 1, 0, 1, 1, 0, 1, 0, 1};  // D major and B minor, from C
  // 129 is 9, the distance from C up to A, plus 120, ten octaves that keep the sum positive for
  // low notes before % 12. D2 is -31 from A4, so 98 % 12 = 2, which is D and in the scale.
  return scale[(int(std::lround(12 * std::log2(pitch / 440))) + 129) % 12];
}
void Walk(Player& bass, const Chord* song, const char* pattern,
          double length) {  // o root, O octave, 5 fifth, n neighbour of the next root
  for (int bar = 0; bar < kBars; ++bar)
    for (int step = 0; step < 16; ++step) {
      const double root = Pitch(song[bar].root), next = Pitch(song[(bar + 1) % kBars].root);
      const char c = pattern[step];
      if (c == 'o') bass.Play(bar, step, Bass(root, length, 0.9));
      if (c == 'O') bass.Play(bar, step, Bass(root * 2, length * 0.7, 0.75));
      if (c == '5') bass.Play(bar, step, Bass(root * 1.4983, length * 0.7, 0.7));
      if (c == 'n') {
        const double side = Semitones(next > root ? -1 : 1);
        // Comes to the next root from the side of this one, by one semitone if that is in key,
        // else by two. From G up to A, G# is out, so it plays G; from A down to F# it plays G, one
        // above.
        bass.Play(bar, step, Bass(InKey(next * side) ? next * side : next * side * side, length * 0.6, 0.7));
      }
    }
}

void Menu() {  // calm enough to choose a car by; the beat comes and goes
  Stereo mix, beat;
  Player drums(.10), shaker(.05, .3), bass(0), keys(.22), wood(.35, -.15);
  for (int bar = 0; bar < kBars; ++bar) {
    drums.Beat(bar, bar % 4 == 3 ? "x.....o...x...o." : "x.........x.....",
               [](double f) { return Kick(0.7 * f); });
    // Kick and rim share one player, so they share its room, and Into sets the loudness of the two
    // together. A level of its own needs a player of its own.
    drums.Beat(bar, "........x.....o.", [](double f) { return Rim(0.8 * f); });
    shaker.Beat(bar, "o.x.o.x.o.x.o.xo", [](double f) { return Shaker(f); });
  }
  Walk(bass, song, "o.....o...O...n.", 0.42);
  Comp(keys, song, "x.....o...x.....", [](double p, double f) { return Keys(p, 0.62, 0.55 * f); });
  for (int bar : {0, 2, 4, 5, 6, 8, 10, 13})
    wood.Sing(bar, theme[bar], [](double p, double, double) { return Mallet(p, 0.8); });
  drums.Into(beat, -29);
  shaker.Into(beat, -38);
  Save("music-menu-beat", beat);
  bass.Into(mix, -30);
  keys.Into(mix, -27.5);
  wood.Into(mix, -28.5);
  Save("music-menu", mix);
}

void Garage() {  // lies on top of the menu
  Stereo mix;
  Player clap(.15), hat(.02, -.25), toms(.15, .2), guitar(.08, .45), brass(.25, -.3);
  for (int bar = 0; bar < kBars; ++bar) {
    clap.Beat(bar, "....x.......x...", [](double f) { return Clap(f); });
    hat.Beat(bar, "..x...x...x...xo", [](double f) { return Hat(false, f); });
    toms.Beat(bar, bar % 2 ? "...o..x......o.." : "...o..x...x.....",
              [bar](double f) { return Tom(bar % 4 < 2 ? 210 : 180, 0.6 * f); });
  }
  Comp(guitar, song, "..x..o.x..x..ox.", [](double p, double f) { return Chop(p * 2, 0.07, 0.8 * f); });
  // Brass answers in the last bar of each four; a range of one bar lets Comp play just there.
  for (int bar : {3, 7, 11, 15})
    Comp(
        brass, song, "......x..x......", [](double p, double f) { return Brass(p, 0.13, 0.55 * f); }, bar,
        bar + 1);
  clap.Into(mix, -32);
  hat.Into(mix, -37);
  toms.Into(mix, -33);
  guitar.Into(mix, -30.5);
  brass.Into(mix, -33);
  Save("music-garage", mix);
}

void RaceOne() {  // bass and guitar, and the beat, which may stop for a breath
  Stereo mix, beat;
  Player kick(0), snare(.10), hat(.02, .2), bass(0), guitar(.06, -.45), keys(.15, .3);
  for (int bar = 0; bar < kBars; ++bar) {
    kick.Beat(bar, bar % 8 == 7 ? "x...x...x..x.x.." : "x...x...x...x...", [](double f) { return Kick(f); });
    snare.Beat(bar, bar % 8 == 7 ? "....x.......x.ox" : "....x.......x...",
               [](double f) { return Snare(f); });
    snare.Beat(bar, "....x.......x...", [](double f) { return Clap(0.6 * f); });
    hat.Beat(bar, "..x...x...x...x.", [](double f) { return Hat(true, 0.8 * f); });
  }
  Walk(bass, song, "o.oO..o.o.Oo..5n", 0.13);
  Comp(guitar, song, "..x..xo...x..xo.", [](double p, double f) { return Chop(p * 2, 0.08, 0.9 * f); });
  Comp(keys, song, "x..x......o.....", [](double p, double f) { return Keys(p, 0.28, 0.8 * f); });
  kick.Into(beat, -24.5);
  snare.Into(beat, -26);
  hat.Into(beat, -35);
  SaveForRace("music-race-beat", beat);
  // Bass and keys sink under the kick on steps 0, 4, 8 and 12. The guitar pattern strikes on none
  // of these.
  bass.Pump(0.35).Into(mix, -24.5);
  guitar.Into(mix, -29.5);
  keys.Pump(0.3).Into(mix, -28.5);
  SaveForRace("music-race-1", mix);
}

void RaceTwo() {  // adds sixteenths, brass and strings
  Stereo mix;
  Player hats(.02, -.3), ghosts(.08), brass(.22, .25), strings(.3);
  for (int bar = 0; bar < kBars; ++bar) {
    hats.Beat(bar, "xoxoxoxoxoxoxoxo", [](double f) { return Hat(false, f); });
    hats.Beat(bar, "....x.......x...", [](double f) { return Shaker(f); }, .5);
    ghosts.Beat(bar, ".......o.o.....o", [](double f) { return Snare(0.7 * f); });
    // Each note is played twice, tuned apart and set to the two sides for width. It lasts a bar
    // less 0.1 s plus a release of 0.35 s, so it overlaps the slow rise of the next chord by a
    // quarter of a second.
    for (const std::string& note : Words(song[bar].notes))
      for (double detune : {-1.0, 1.0})
        strings.Play(bar, 0, Strings(Pitch(note), kBar / kRate - 0.1, 0.5, detune), 1, detune * 0.8);
  }
  for (int bar = 0; bar < kBars; ++bar) {
    // Bars 7 and 15 pass both of the first two tests, so the % 8 must come first. Bars with only
    // dots stay silent.
    const char* rhythm = bar % 8 == 7   ? "x..x..x..x..x.x."
                         : bar % 4 == 3 ? "......x..x..x..."
                         : bar % 4 == 0 ? "x..............."
                                        : "................";
    Comp(brass, song, rhythm, [](double p, double f) { return Brass(p, 0.14, 0.85 * f); }, bar, bar + 1);
  }
  hats.Into(mix, -34.5);
  ghosts.Into(mix, -36);
  brass.Into(mix, -27);
  strings.Pump(0.55).Into(mix, -29);
  SaveForRace("music-race-2", mix, 1);
}

void RaceThree() {  // adds toms, cymbals and running notes
  Stereo mix;
  Player toms(.12), crash(.05, .35), run(.25), low(0);
  for (int bar = 0; bar < kBars; ++bar) {
    toms.Beat(bar, "...x..x...x..x..", [](double f) { return Tom(124, f); }, -.3);
    toms.Beat(
        bar, bar % 4 == 3 ? "........x.xx.xxx" : "..............x.", [](double f) { return Tom(168, f); },
        .3);
    if (bar % 8 == 0) crash.Beat(bar, "x...............", [](double f) { return Crash(f); });
    if (bar % 8 == 4) crash.Beat(bar, "o...............", [](double f) { return Crash(f); }, -.7);
    const auto notes = Words(song[bar].notes);
    constexpr int order[16] = {0, 2, 1, 3, 2, 4, 3, 5, 6, 5, 3, 4, 2, 3, 1, 2};
    for (int step = 0; step < 16; ++step) {
      // n from 4 up means the same chord an octave higher: 5 is notes[1] at 4 times its pitch
      // instead of 2.
      const int n = order[step];
      run.Play(bar, step, Pluck(Pitch(notes[n % 4]) * (n >= 4 ? 4 : 2), step % 3 == 0 ? 0.9 : 0.6), 1,
               step & 1 ? .55 : -.55);
    }
  }
  Walk(low, song, "o.o.o.o.o.o.o.o.", 0.11);
  toms.Into(mix, -28.5);
  crash.Into(mix, -31);
  run.Pump(0.3).Into(mix, -27.5);
  low.Pump(0.5).Into(mix, -31);
  SaveForRace("music-race-3", mix, 2.5);
}

void Theme() {  // over race 2 and 3, every second time round
  Stereo mix;
  Player lead(.25), second(.2, .4);
  for (int bar = 0; bar < kBars; ++bar) {
    // Sung bar by bar without a gap, so Lead can glide over the bar lines. From bar 8 the brass
    // doubles it an octave lower.
    lead.Sing(bar, theme[bar],
              [](double p, double length, double from) { return Lead(p, length, 0.9, from); });
    if (bar >= 8)
      second.Sing(bar, theme[bar], [](double p, double length, double) { return Brass(p / 2, length, 0.6); });
  }
  lead.Into(mix, -23.5);
  second.Into(mix, -29);
  SaveForRace("music-race-theme", mix, 3.5);
}

void Results() {
  Stereo mix;
  Player kick(0), clap(.15), shaker(.04, -.3), bass(0), keys(.18, .1), brass(.25, -.1), wood(.3, .3);
  for (int bar = 0; bar < kBars; ++bar) {
    kick.Beat(bar, "x.....x.x.......", [](double f) { return Kick(0.8 * f); });
    clap.Beat(bar, bar % 4 == 3 ? "....x.......x.xx" : "....x.......x...", [](double f) { return Clap(f); });
    shaker.Beat(bar, "xoxoxoxoxoxoxoxo", [](double f) { return Shaker(f); });
  }
  Walk(bass, song, "o..o..O.o..5..n.", 0.17);
  Comp(keys, song, "x..x..x...x..x..", [](double p, double f) { return Keys(p, 0.24, 0.75 * f); });
  // The tune changes hands: brass for bars 0 to 3, wood for 4 to 11 without bar 7, and then brass
  // chords instead of a tune to the end.
  for (int bar : {0, 1, 2, 3})
    brass.Sing(bar, theme[bar], [](double p, double length, double) { return Brass(p / 2, length, 0.75); });
  for (int bar : {4, 5, 6, 8, 9, 10, 11})
    wood.Sing(bar, theme[bar], [](double p, double, double) { return Mallet(p, 0.9); });
  for (int bar : {12, 13, 14, 15})
    Comp(
        brass, song, "x.....x...x.....", [](double p, double f) { return Brass(p, 0.2, 0.6 * f); }, bar,
        bar + 1);
  kick.Into(mix, -26);
  clap.Into(mix, -29);
  shaker.Into(mix, -37);
  bass.Into(mix, -26);
  keys.Into(mix, -26.5);
  brass.Into(mix, -26);
  wood.Into(mix, -27);
  Save("music-results", mix, -2.5);
}

void Boss() {
  Stereo mix;
  Player kick(0), snare(.12), toms(.12), hat(.02, .25), bass(0), riffLeft(.05, -.7), riffRight(.05, .7),
      horns(.25), strings(.3);
  for (int bar = 0; bar < kBars; ++bar) {
    const bool turn = bar % 8 == 7;
    kick.Beat(bar, turn ? "x..x..x.x.x.x.x." : "x..x..x...x..x..", [](double f) { return Kick(f); });
    snare.Beat(bar, turn ? "....x..o..x.xxxx" : "....x..o....x...", [](double f) { return Snare(f); });
    toms.Beat(bar, "x.x..x..x.x..x.x", [bar](double f) { return Tom(bar % 2 ? 92 : 110, 0.8 * f); }, -.2);
    hat.Beat(bar, "x.x.x.x.x.x.x.x.", [](double f) { return Hat(false, f); });
    if (bar % 8 == 0) hat.Beat(bar, "x...............", [](double f) { return Crash(1.2 * f); });
    // Roots under 70 Hz go up an octave for the guitars: G1 at 49 Hz becomes 98, E2 at 82.4 stays.
    // The bass, through Walk, keeps the low ones.
    const double root = Pitch(duel[bar].root) * (Pitch(duel[bar].root) < 70 ? 2 : 1);
    const char* rhythm = bar % 4 == 3 ? "x..x..x.x..x...." : "x.oox.oox.oox.o.";
    for (int step = 0; step < 16; ++step)
      if (rhythm[step] != '.') {
        const bool strong = rhythm[step] == 'x';
        // Riff treats notes under 0.16 s as muted, so the soft strokes of 0.08 s are choked while
        // 0.17 and 0.26 ring.
        const double length = bar % 4 == 3 ? 0.26 : strong ? 0.17 : 0.08;
        riffLeft.Play(bar, step, Riff(root, length, strong ? 1 : 0.7));
        // The second guitar comes 147 samples, about 3 ms, later and 0.3% higher, so the two sides
        // sound like two players and not like one in the middle.
        riffRight.Play(bar, step + 0.03, Riff(root * 1.003, length, strong ? 1 : 0.7));
      }
    horns.Sing(bar, dark[bar], [](double p, double length, double) { return Brass(p / 2, length, 0.8); });
    if (bar >= 8)
      for (const std::string& note : Words(duel[bar].notes))
        for (double detune : {-1.0, 1.0})
          strings.Play(bar, 0, Strings(Pitch(note) * 2, kBar / kRate - 0.1, 0.6, detune), 1, detune * 0.8);
  }
  Walk(bass, duel, "o.ooo.ooo.ooo.on", 0.10);
  kick.Into(mix, -24.5);
  snare.Into(mix, -26);
  toms.Into(mix, -29);
  hat.Into(mix, -34);
  bass.Pump(0.3).Into(mix, -26);
  riffLeft.Into(mix, -28);
  riffRight.Into(mix, -28);
  horns.Into(mix, -23.5);
  strings.Pump(0.4).Into(mix, -31);
  Save("music-boss", mix, -3.5);
}
}  // namespace

void AddMusic(Work& work) {
  // Each part owns its players and mixes and only reads the tables above, so the parts share no
  // notes or mixes when they run side by side.
  for (auto part : {RaceTwo, Boss, RaceThree, RaceOne, Results, Menu, Garage, Theme}) work.push_back(part);
}
