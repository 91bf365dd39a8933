// What sort of player somebody is.
#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "engine/host/Device.h"

namespace Ortavia::Velodash {

/// All of it follows from a seed. The first of each dozen are plain characters, the others mixtures.
struct Temper {
  enum class Buys { Never, AsItComes, Always };
  enum class Ads { Watched, ClosedEarly, Missing, Moody };
  enum class Network { None, There, ComesAndGoes };

  static Temper Of(unsigned seed);
  std::string ToText() const;

  unsigned seed = 0;
  int playedLevels = 0;     // before he begins
  engine::DateTime begins;  // each day of the week, and of the month, has something of its own
  Buys buys = Buys::AsItComes;
  Ads ads = Ads::Watched;
  Network network = Network::None;
  bool paysRealMoney = false;
  bool seesAllAds = false;          // also banners, and those between races
  bool hasChoiceOfConsent = false;  // where the law gives him one
  double pause = 0.6;               // seconds between two presses; below 0.2 things still move
  double curiosity = 0.5;           // how often he looks around before the next race
  double dragging = 0.05;           // share of presses that slip away
  double closing = 0;               // share of popups that he closes unread
  double leavingMenus = 0;          // chance after a press that he closes the game
  double leavingRaces = 0;          // and in a race
  bool leavesWithoutAWord = false;  // the system ends the game while it runs
  bool travels = false;             // days and time zones pass while the game is closed
  float overlooks = 0.09f;          // obstacles; 1: he hardly steers
  bool losesFeatures = false;       // when he comes back, all that can be switched off is off
  bool steersBadly = false;         // with his own finger
  double frame = 0.02;              // seconds that his phone takes for a picture
  engine::DeviceProfile device;
};

}  // namespace Ortavia::Velodash
