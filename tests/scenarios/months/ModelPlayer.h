// Plays the real game for months, as long each day as the players for whom the economy is made.
#pragma once

#include <map>
#include <random>
#include <set>
#include <string>
#include <vector>

#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/scenarios/crowd/Belongings.h"
#include "tests/scenarios/months/Shopper.h"

namespace Ortavia::Velodash {

/// How his races end: of 108 each, by `race --ends` and `race --bosses`.
struct DriverOfModel {
  std::vector<int> places[5];        // by the difficulty of the game
  double withoutCrash;               // of his races
  std::vector<double> rivalsBeaten;  // of his races against each
};
extern const DriverOfModel clumsyDriver, averageDriver, goodDriver;

struct KindOfPlayer {
  std::string name;
  int minutes, minutesAtWeekends;
  const DriverOfModel& driver;
  bool watchesAds = false;
};

/// He closes the game each evening. All that he meets goes through the game's own code; only his races are
/// settled as soon as they have begun. The test fails when a window keeps him, when money is missing, when
/// something asks twice, when more than one popup comes by itself between two races, and when something
/// stays new for days though he looks at it.
class ModelPlayer {
 public:
  ModelPlayer(const KindOfPlayer& kind, engine::DateTime firstDay);
  ~ModelPlayer();

  void PlayDay();
  void StayAway(int days) { game_.clock.Advance(days * 86'400.); }
  /// Starts the game, and ends on the start screen with nothing more in the way.
  void Open();
  void Race();
  void Close();

  /// Else he leaves all prizes where they are.
  bool takesPrizes = true;

  int Races() const { return races_; }
  /// All windows that he saw since he opened the game.
  const std::set<std::string>& Met() const { return met_; }
  /// From the start screen on to where nothing is in the way and nothing new is left.
  void LookAround();
  struct Summary {
    int cars = 0, stages = 0, money = 0, gems = 0;  // money and gems: all that he ever got
    int seasonStages = 0;                           // of all seasons
  };
  /// As of the last time that he closed the game.
  const Summary& Owned() const { return owned_; }

 private:
  void Complain(const std::string& what);
  Summary Count() const;
  std::string Income() const;
  void Listen();
  void Note(const UIWindowBase& window);

  engine::Ref<engine::SceneObject> NextMarkedEntry();
  void CheckMarks();
  /// Presses what leads on in the window on top; false when nothing does yet.
  bool PressWayOn();
  bool WatchAd(const UIWindowBase& window);
  bool TakeThing(const UIWindowBase& window);
  bool TakeDeal();
  bool GoOn(const UIWindowBase& window);
  void GoOnUntil(const std::function<bool()>& condition, const char* what);
  void Press(const engine::Ref<engine::SceneObject>& object);

  void PlayMission();
  void WaitForLogin();
  void DriveAndFinish();
  void PickUpWhatLiesThere();
  bool Chance(double share) { return std::bernoulli_distribution(share)(dice_); }

  const KindOfPlayer kind_;
  std::mt19937 dice_;
  RaceGame game_;
  Books books_{[this](const std::string& what) { Complain(what); }};
  engine::Ref<engine::Object> listener_;
  Shopper shopper_;

  Summary owned_;
  int day_ = 0, races_ = 0, dayOfMission_ = -1, gems_ = 0;
  double owedTime_ = 0;  // seconds that passed without pictures, such as those of an ad
  bool isVisiting_ = false;
  std::string cameByItself_;  // since the last race: "RateAppPopup "
  std::set<std::string> met_;
  std::set<std::string> stillMarked_;  // entries where he was today, and whose mark stayed
  std::map<std::string, int> income_;
  std::map<std::string, int> asked_;              // how often each popup came by itself
  std::map<std::string, int> daysNew_;            // marks on the start screen, by their place
  std::set<const engine::SceneObject*> watched_;  // ads of this window
  std::set<const engine::SceneObject*> triedInVain_;
  Belongings hadThen_, closedWith_;
};

}  // namespace Ortavia::Velodash
