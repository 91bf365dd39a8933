// Car engines: exhaust pulses at the firing angles, through pipes, muffler and air box.
#include "sounds.h"
#include "synth.h"

namespace {
struct Fire {
  double angle;
  int bank;
};  // degrees within two turns; which pipe it blows into
struct Tone {
  double frequency, q, gain;
};  // what the body adds, Hz and dB

struct Engine {
  const char* name;
  double hum;  // firing frequency at top speed (78 % revs): a note of the music's key
  std::vector<Fire> fires;
  double uneven;               // how much cylinders and cycles differ
  double pipe[2], echo, lean;  // metres; share that the open end throws back; one pipe nearer to the ear
  double bark, edge;           // how hard the pulses are driven on load; how little of their weight is left
  double breath, breathTone;   // hiss of the gas; Hz
  double intake, intakeTone;   // roar of the air box on load; Hz
  double whine;
  int whineOrder;  // gears or turbo; turns of it per two turns of the engine
  std::vector<Tone> body;
};

const std::vector<Engine> engines = {
    {"sport",
     440.0,  // A4; ten cylinders: a clean howl over a hard edge
     {{0, 0}, {72, 1}, {144, 0}, {216, 1}, {288, 0}, {360, 1}, {432, 0}, {504, 1}, {576, 0}, {648, 1}},
     .06,
     {0.62, 0.74},
     .36,
     .16,
     1.7,
     .72,
     .17,
     2200,
     .50,
     520,
     .012,
     46,
     {{230, .8, -2}, {1250, .9, 6}, {4600, .7, -5}}},
    {"classic",
     220.0,  // A3; straight six: creamy, with the air box singing
     {{0, 0}, {120, 0}, {240, 0}, {360, 0}, {480, 0}, {600, 0}},
     .08,
     {1.13, 1.13},
     .34,
     0,
     1.5,
     .80,
     .12,
     1500,
     .70,
     360,
     .006,
     34,
     {{210, .9, 5}, {600, 1.0, 3}, {3200, .5, -7}}},
    {"street",
     185.0,  // F#3; turbo four: raspy and nervous
     {{0, 0}, {180, 0}, {360, 0}, {540, 0}},
     .09,
     {0.81, 0.81},
     .36,
     0,
     2.2,
     .80,
     .34,
     2600,
     .50,
     430,
     .014,
     74,
     {{330, .9, 4}, {720, 1.2, 5}, {3600, .6, -3}}},
    {"muscle",
     293.7,  // D4; cross-plane eight: uneven beats in each pipe
     {{0, 0}, {90, 1}, {180, 0}, {270, 0}, {360, 1}, {450, 0}, {540, 1}, {630, 1}},
     .11,
     {1.37, 1.58},
     .40,
     .26,
     2.0,
     .82,
     .15,
     1400,
     .45,
     270,
     .004,
     30,
     {{95, .7, 5}, {190, .9, 3}, {480, 1.0, 3}, {3600, .5, -6}}},
};

Mono Loop(const Engine& engine, double revs, bool load) {
  const double beat = engine.hum * revs / 78,
               wanted = engine.fires.size() / beat * kRate;  // samples in two turns
  const int cycles = int(std::lround((revs > 70 && load ? 4.1 : 1.9) * kRate / wanted)),
            n = int(std::lround(cycles * wanted));
  const double cycle = double(n) / cycles;
  const std::string name = std::string(engine.name) + (load ? "on" : "off") + std::to_string(int(revs));
  Random random(name), build(engine.name);
  auto at = [n](Mono& m, int i) -> float& { return m[((i % n) + n) % n]; };

  Mono pipes[2] = {Mono(n), Mono(n)}, air(n), ticks(n);
  std::vector<double> strength;
  for (size_t i = 0; i < engine.fires.size(); ++i)
    strength.push_back(1 + engine.uneven * 2.4 * build.Normal());

  // A layer is played up to half as fast again. Its colour therefore follows its revs, or two layers would
  // not meet.
  const double bright = std::pow(revs / 42, 0.8), warm = std::pow(revs / 42, 0.4);

  const double burst = 0.00040 / warm * kRate * (load ? 1 : 1.7);  // the valve opens: a short hard push
  const double flow = cycle * 0.16;                                // then the piston drives out the rest
  for (int c = 0; c < cycles; ++c)
    for (size_t k = 0; k < engine.fires.size(); ++k) {
      const Fire fire = engine.fires[k];
      const double power = strength[k] * (1 + engine.uneven * (load ? 0.8 : 1.6) * random.Normal());
      const double start = (c + fire.angle / 720 + engine.uneven * 0.012 * random.Normal()) * cycle;
      const int first = int(std::ceil(start));
      for (int i = first; i < start + std::max(flow, burst * 12); ++i) {
        const double t = i - start, push = t / burst * std::exp(1 - t / burst);
        const double rest = t < flow ? std::sin(std::numbers::pi * t / flow) : 0;
        at(pipes[fire.bank], i) += float(power * (push + (load ? 0.24 : 0.20) * rest));
      }
      const double suck = start + cycle * 0.5, length = cycle * 0.13;
      for (int i = int(std::ceil(suck)); i < suck + length; ++i)
        at(air, i) -= float(power * std::pow(std::sin(std::numbers::pi * (i - suck) / length), 2));
      for (int i = 0; i < 90; ++i)
        at(ticks, first + int(cycle * 0.07) + i) += float(random.Signed() * std::exp(-i / 18.0) * power);
    }

  Mono out(n);
  for (int bank = 0; bank < 2; ++bank) {
    Mono& pipe = pipes[bank];
    Mono hiss = Noise(n, name + char('a' + bank));
    Biquad tone = Biquad::BandPass(engine.breathTone * bright * (load ? 1 : 0.7), 0.7),
           veil = Biquad::LowPass(engine.breathTone * bright * 1.6);
    Around(hiss, [&](double x) { return veil(tone(x)); });
    double pressure = 0;
    const double ease = std::exp(-1 / (0.0012 * kRate));
    Mono blown = pipe;
    Around(blown, [&](double x) { return pressure = x + (pressure - x) * ease; });
    for (int i = 0; i < n; ++i) pipe[i] += float(engine.breath * (load ? 1.5 : 0.9) * hiss[i] * blown[i] * 2);

    Mono line(std::lround(2 * engine.pipe[bank] / 410 * kRate));  // hot gas: 410 m/s
    size_t place = 0;
    double dull = 0;
    Around(pipe, [&](double x) {
      dull += (line[place] - dull) * 0.42;
      double y = x - engine.echo * dull;
      line[place] = float(y);
      if (++place == line.size()) place = 0;
      return y;
    });
    const double drive = load ? engine.bark : 0.7;
    Biquad steady = Biquad::HighPass(28);
    Around(pipe, steady);
    double slow = 0;  // what leaves the pipe is the change of the flow more than the flow
    const double follow = 1 - std::exp(-kTau * 1000 * bright / kRate);
    Around(pipe, [&](double x) {
      x = (std::tanh(drive * x + 0.25) - std::tanh(0.25)) / std::sqrt(drive);
      slow += (x - slow) * follow;
      return x - engine.edge * slow;
    });
    Add(out, pipe, 0.6 * (bank ? 1 - engine.lean : 1 + engine.lean));
  }

  Biquad box = Biquad::BandPass(engine.intakeTone * warm, 1.2),
         box2 = Biquad::BandPass(engine.intakeTone * warm * 2.4, 1.6);
  Around(air, [&](double x) { return box(x) + 0.5 * box2(x); });
  Add(out, air, engine.intake * (load ? 0.30 : 0.06));
  Biquad tick = Biquad::BandPass(3600 * warm, 1.2);
  Around(ticks, tick);
  Add(out, ticks, load ? 0.05 : 0.07);
  const double whine = kTau * engine.whineOrder / cycle, sway = kTau * 3 / n;
  for (int i = 0; i < n; ++i)
    out[i] += float(engine.whine * (load ? 1 : 0.5) * std::sin(whine * i + 0.6 * std::sin(sway * i)) *
                    (1 + 0.3 * std::sin(sway * 2 * i)));

  // It is heard all the time: what bites the ear for a moment tires it in an hour.
  Biquad floor = Biquad::HighPass(38), soft = Biquad::HighShelf(2400, -4),
         roof = Biquad::LowPass((load ? 3800 : 3000) * bright, 0.6);
  std::vector<Biquad> body = {Biquad::Peak(beat, 1.3, revs > 70 ? -10 : -5)};  // growl rather than whistle
  for (const Tone& t : engine.body) body.push_back(Biquad::Peak(t.frequency * warm, t.q, t.gain));
  Around(out, [&](double x) {
    for (Biquad& b : body) x = b(x);
    return roof(soft(floor(x)));
  });

  int quiet = 0;  // begin where it is still, so that starting it does not click
  for (int i = 1; i < n; ++i)
    if (std::fabs(out[i]) + 4 * std::fabs(out[i] - out[i - 1]) <
        std::fabs(out[quiet]) + 4 * std::fabs(out[quiet] - at(out, quiet - 1)))
      quiet = i;
  std::rotate(out.begin(), out.begin() + quiet, out.end());
  return out;
}

// What is heard between two gears: the load drops, the gas left in the pipes goes off.
Mono Shift(const Engine& engine) {
  const std::string_view name = engine.name;
  Random random(name);
  const bool turbo = name == "street", eight = name == "muscle";
  Sweep air, thump;
  Mono m = Sound(turbo ? 0.42 : 0.30, [&](double t) {
    double hiss = 0, noise = random.Signed();
    if (turbo)
      hiss =
          (air(noise, 5200 - 6500 * t, 1.2), air.band) * Rise(t - 0.03, 0.012) * Decay(t - 0.03, 0.11) * 1.1;
    double pops = 0;
    for (double at : {0.018, eight ? 0.052 : 0.036, eight ? 0.105 : 0.060})
      pops += Decay(t - at, 0.007) * (1 - 4 * at);
    thump(noise * pops, engine.intakeTone * 3, 1.1);
    const double clunk = std::sin(kTau * 95 * t) * Decay(t, 0.035) * 0.5;
    return hiss + thump.band * 2.2 + clunk;
  });
  Biquad roof = Biquad::LowPass(7000);
  Through(m, roof);
  for (size_t i = 0; i < 400; ++i) m[m.size() - 1 - i] *= float(i / 400.0);
  return m;
}
}  // namespace

void AddEngines(Work& work) {
  struct Layer {
    const char* name;
    double revs, level;
  };
  for (const Engine& engine : engines) {
    for (const Layer& layer : {Layer{"low", 20, -28.5}, Layer{"mid", 42, -27}, Layer{"high", 78, -26}})
      for (bool load : {true, false})
        work.push_back([=, &engine] {
          WriteMono(std::string("engine-") + engine.name + "-" + layer.name + (load ? "-on" : "-off"),
                    Loop(engine, layer.revs, load), layer.level - (load ? 0 : 5), 3);
        });
    work.push_back(
        [&engine] { WriteMono(std::string("engine-") + engine.name + "-shift", Shift(engine), -28); });
  }
}
