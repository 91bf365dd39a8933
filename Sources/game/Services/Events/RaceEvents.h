// What happens in a race.
#pragma once

#include <string>

#include "Sources/game/Services/Events/EventArea.h"
#include "engine/core/Maths.h"

namespace Ortavia::Velodash {

// Collects the signals of a race, from its start through laps, boosters, pickups and collisions to
// the finish, in one struct behind The::RaceEvents(). Events with Player in their name leave out
// the car, while collisions, crashes and respawns pass it as an engine::Ref. The actor classes are
// only declared here, but Maths.h is included because a collision direction travels as an
// engine::Vec3 by value.
enum class EBoosterType : int;
class AICarActor;
class CarActor;
class CarWeaponAmmunitionBox;
class IRepulsionActor;
class Obstacle;
class ObstacleInfo;
class WordRallyCollectable;
struct CarCrashData;

struct RaceEvents {
  GameEvent<> RaceStarted;
  GameEvent<const engine::Ref<CarActor>&> CarPositionChanged;
  GameEvent<EBoosterType> PlayerBoosterActivated;       // boosterType
  GameEvent<EBoosterType> PlayerBoosterEffectEnded;     // boosterType
  GameEvent<float> LevelProgressChanged;                // levelProgress
  GameEvent<int> PlayerCarPlaceInRaceChanged;           // place
  GameEvent<float, float> PlayerCarSpeedChanged;        // carSpeed, normalizedSpeed
  GameEvent<const engine::Ref<CarActor>&> CarFinished;  // carActor
  GameEvent<const engine::Ref<CarActor>&, int> LapCompletedByCar;
  GameEvent<int> LapCompletedByPlayer;  // lapNumber
  GameEvent<> PlayerFinished;
  GameEvent<const engine::Ref<IRepulsionActor>&, bool> RepulsionEventOccurred;
  GameEvent<const engine::Ref<CarActor>&> CarEnteredSpeedBoostArea;  // carActor
  GameEvent<const engine::Ref<CarActor>&> CarLeftSpeedBoostArea;     // carActor
  GameEvent<EBoosterType> PlayerBoosterCollected;                    // boosterType
  GameEvent<EBoosterType> PlayerBoosterSpawned;                      // boosterType
  // Names the car as well as the booster, since the type alone would not tell which bot took it.
  GameEvent<EBoosterType, const engine::Ref<AICarActor>&> BotBoosterCollected;
  GameEvent<const std::string&> PlayerCounterChanged;  // counterId
  GameEvent<> SecretBoxCollected;
  GameEvent<> ThursdayJackpotBoxCollected;
  GameEvent<int> WordRallyStepCompleted;  // stepIndex
  GameEvent<const engine::Ref<WordRallyCollectable>&> LetterCollected;
  // A double, whereas the balance events in CurrencyEvents carry int, so code that forwards an
  // amount such as 2.5 there has to settle the fraction.
  GameEvent<double> CurrencyCollected;  // amount
  GameEvent<> ZombieKilled;
  GameEvent<> MilitaryBaseModeTargetDestroyed;
  GameEvent<const engine::Ref<CarWeaponAmmunitionBox>&>
      MilitaryBaseModeAmmunitionCollected;  // carWeaponAmmunitionBox
  GameEvent<const engine::Ref<CarActor>&, const engine::Ref<ObstacleInfo>&, bool>
      ObstacleTriggerTriggeredByCar;  // triggeredCar, obstacleInfo, isLethal
  GameEvent<const engine::Ref<CarActor>&, bool> CarCollidedWithObstacle;  // car, isLethalCollision
  GameEvent<const engine::Ref<CarActor>&> CarCollidedWithCar;             // car
  // Gives direction and power too, which CarCollidedWithCar leaves out, so a handler that scales
  // its effect by the impact needs this one.
  GameEvent<const engine::Ref<CarActor>&, engine::Vec3, float>
      CarCollidedWithOtherCar;  // carActor, collisionDirection, collisionPower
  GameEvent<const engine::Ref<CarActor>&, float> CarFellOnTheGround;        // carActor, fallHeight
  GameEvent<const engine::Ref<CarActor>&> CarRespawned;                     // car
  GameEvent<const engine::Ref<CarActor>&, const CarCrashData&> CarCrashed;  // actor, data
  GameEvent<const engine::Ref<Obstacle>&> ObstacleInteractionTriggered;
  GameEvent<bool> PlayerInputStateChanged;
  // Already a distance for one frame: 0.1 in each of three frames makes 0.3 metres, so a handler
  // must not multiply it by the frame time again.
  GameEvent<float> PlayerInputMove;  // moveValue: metres that the finger moves the car aside in this frame
  GameEvent<> FreeNitroBoosterAdded;
};

EVENT_AREA(RaceEvents);

}  // namespace Ortavia::Velodash
