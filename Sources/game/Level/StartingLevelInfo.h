// What is told when a level begins.
#pragma once

namespace Ortavia::Velodash {

struct StartingLevelInfo {
  int levelID = -1;  // of a special level
  int levelIndex = 0;
  int levelType = 0;  // an ELevelType
  int numberOfCarsInRace = 0;
  bool isOnMainLevelCounter = false;
};

}  // namespace Ortavia::Velodash
