// How a road runs, and what lies on it, as people write it in Tracks/NAME.json.
//
//   { "looped": true,
//     "parts": [ {"straight": 200}, {"right": 210, "turn": 70, "climb": 4}, {"straight": 60, "jump": 1.2},
//     ... ], "start": 60, "obstacles": [ {"kind": "Barrier", "at": 420, "across": -2.4} ] }
#pragma once

#include <string>
#include <vector>

#include "engine/reflection/Type.h"
#include "tools/models/Obstacle.h"

namespace models {

struct RoadPlan {
  /// One after another; they flow into each other. Metres and degrees.
  struct Part {
    float straight = 0;         // its length, or
    float left = 0, right = 0;  // its radius, with
    float turn = 0;             // how far it turns
    float climb = 0;            // from its start to its end
    float jump = 0;             // how high the lip at its end is
  };
  /// `at`: metres from the start of the track. `across`: from its middle, to the right.
  struct Thing {
    Obstacle::Kind kind = Obstacle::Kind::Barrier;
    float at = 0, across = 0;
    float turn = 0;  // degrees
  };
  struct Boost {
    float at = 0, across = 0;
  };
  /// A row of places for what can be picked up.
  struct PickUps {
    float at = 0, across = 0;
    float to = 0;  // across, at its end
    int count = 5;
    std::vector<std::string> kinds;  // the best first; none: money
  };
  struct Area {
    float from = 0, to = 0;
  };
  /// A template that looks the same on all tracks: a mine, a tornado.
  struct SetPiece {
    std::string use;
    float at = 0, across = 0;
    float turn = 0;  // degrees
  };
  /// Zombies, over so many metres of the road and around a line along it. Two of three walk towards those who
  /// come.
  struct Crowd {
    float at = 0, across = 0;
    int count = 8;
    float length = 12, width = 5;
  };

  /// Drives along the road, slowly. `at` is where somebody at 200 km/h passes it.
  struct Vehicle {
    enum class Kind { Car, Hatch, Van, Bus };  // in content/Traffic; only a bus is deadly
    Kind kind = Kind::Car;
    float at = 0, across = 0;
  };

  std::string name;
  /// Its straights get as long as it takes to close it.
  bool looped = false;
  int laps = 1;  // that have things to pick up, each its own
  std::vector<Part> parts;
  float start = 100;   // where the race begins
  float finish = 160;  // before the end of the road; 0 on a loop: its start is its finish
  int surface = 1;
  std::vector<Thing> obstacles;
  std::vector<Boost> boosts;
  std::vector<PickUps> pickups;
  std::vector<Area> tunnels;  // dark
  std::vector<SetPiece> pieces;
  std::vector<Crowd> crowds;
  std::vector<Vehicle> traffic;

  static RoadPlan Load(const std::string& name);

  /// The middle of the road every 2 m; their number makes whole pieces. The last point of a loop is its
  /// first.
  std::vector<Vec3> Line() const;
};

}  // namespace models
