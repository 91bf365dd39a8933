// How a car's engine follows the game's two parameters. Speed: 0..100 % of the car's top speed.
// Height above the road: 0..100 % of 10 m; in the air the wheels turn free.
#pragma once

#include <algorithm>
#include <cmath>

namespace engine::audio {

struct EngineLaw {
  // Where a gear ends, in % of top speed. The last one never does: at top speed the engine hums at 78 % revs.
  static constexpr double tops[5] = {20, 36, 55, 78, 128};
  static constexpr double layers[3] = {20, 42, 78};  // the revs at which low, mid and high were made

  int gear = 0;
  double revs = 12, push = 0;  // % of the limit; 0 off load .. 1 on load
  double calm = 0;             // 0..1: how far it stepped back after a while at one speed
  bool shifted = false;        // true in the step in which the gear went up

  void Step(double speed, double height, double seconds) {
    const double change = seconds > 0 ? (speed - before) / seconds : 0;
    before = speed;
    trend += (change - trend) * (1 - std::exp(-seconds / 0.1));
    hold = std::max(0.0, hold - seconds);
    shifted = false;
    const bool flying = height > 4;
    if (!flying && hold == 0 && gear < 4 && speed > tops[gear]) {
      ++gear;
      hold = 0.2;
      shifted = true;
    } else if (!flying && gear > 0 && speed < tops[gear - 1] * 0.86) {
      --gear;
      hold = 0.10;
    }

    double aim = gear ? 100 * speed / tops[gear] : 12 + 88 * std::pow(speed / tops[0], 0.75);
    if (flying) aim = 97 + 3 * std::sin(limiter += seconds * 75);
    const double slowness = flying ? 0.22 : hold > 0 ? 0.055 : 0.035;
    revs += (std::clamp(aim, 12.0, 100.0) - revs) * (1 - std::exp(-seconds / slowness));

    // Full load only while it gains speed: cruising is softer, and the next pull can be heard.
    const bool pulling = speed > 1 && trend > -6 && hold == 0 && !flying;
    const double load = pulling ? 0.4 + 0.6 * std::clamp((trend - 1) / 4, 0.0, 1.0) : flying ? 0.35 : 0;
    push += (load - push) * (1 - std::exp(-seconds / (hold > 0 ? 0.02 : load > push ? 0.06 : 0.3)));
    const bool steady = std::fabs(trend) < 3 && !flying && hold == 0;
    still = steady ? still + seconds : 0;
    calm = std::clamp(calm + (still > 1.5 ? seconds / 4 : steady ? 0 : -seconds / 0.4), 0.0, 1.0);
    age += seconds;  // no engine holds a note like an organ
    sway = 1 + 0.0035 * std::sin(age * 1.9) + 0.0025 * std::sin(age * 5.3);
  }
  double Pitch(int layer) const { return revs / layers[layer] * sway; }
  double Gain(int layer, bool onLoad) const {
    const double up = Part(25, 34), top = Part(43, 55);
    const double share = layer == 0 ? 1 - up : layer == 1 ? up * (1 - top) : top;
    const double clutch = hold > 0.08 ? 0.4 : 1;  // the gap between two gears
    return clutch * std::sqrt(share * (onLoad ? push : 1 - push)) * std::pow(10, -5 * calm / 20);
  }

 private:
  double Part(double from, double to) const { return std::clamp((revs - from) / (to - from), 0.0, 1.0); }
  double before = 0, trend = 0, hold = 0, still = 0, limiter = 0, age = 0, sway = 1;
};

}  // namespace engine::audio
