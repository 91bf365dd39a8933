// Plays the whole game by its screen, without knowing any window.
#pragma once

#include <deque>
#include <map>
#include <random>
#include <set>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "tests/driver/Driver.h"
#include "tests/scenarios/crowd/Belongings.h"
#include "tests/scenarios/crowd/Temper.h"

namespace Ortavia::Velodash {

class CurrencyItemIndicatorBase;
class UIWindowBase;

/// Begins as a new player and presses whatever a finger can reach, as his temper has it. The test fails for
/// each fault that he meets, with his last steps; the same seed takes them again.
class CrowdPlayer {
 public:
  explicit CrowdPlayer(const Temper& temper);
  ~CrowdPlayer();

  void Play(double minutes);

  int Races() const { return races_; }
  int Presses() const { return presses_; }
  /// Windows by their templates, and whatever gave him something: "StoreScreenUI", "a prize of BattlePass".
  const std::set<std::string>& Met() const { return met_; }

 private:
  struct Control {
    engine::Ref<engine::SceneObject> object;
    engine::Vec2 place;
    double size, colour;  // of the screen; 0 is grey
  };

  void Start();
  void Leave();
  void LookAway();
  void Frames(int count);
  void Seconds(double seconds);

  void Race();
  void Steer();
  void LookAround();
  std::vector<Control> Reachable() const;
  const Control& Choose(const std::vector<Control>& controls);
  void Press(const Control& control);
  void Drag(engine::Vec2 from);
  void CheckWords();
  void CheckCounters();
  bool Claims(const engine::Ref<CurrencyItemIndicatorBase>& counter);
  void CheckLog();
  void ChangeNetwork();
  void Meet(const UIWindowBase& window);
  void Complain(const std::string& what);
  void Note(const std::string& step);

  bool Chance(double share) { return std::bernoulli_distribution(share)(dice_); }
  double Between(double a, double b) { return std::uniform_real_distribution(a, b)(dice_); }
  double Played() const;

  const Temper temper_;
  std::mt19937 dice_;
  engine::Driver game_;
  std::vector<engine::Ref<engine::Object>> configs_;  // until the game has them
  Books books_{[this](const std::string& what) { Complain(what); }};
  engine::Ref<engine::Object> listener_;

  std::deque<std::string> steps_;
  std::set<std::string> complaints_, readWords_, met_;
  std::map<std::string, int> timesPressed_;                  // by where a control stands
  std::set<std::string> costly_;                             // controls that took money
  std::deque<Belongings> before_;                            // what he had lately, for who is thrown out
  std::deque<std::pair<double, std::vector<int>>> numbers_;  // on the screen, lately, and when
  double playedBefore_ = 0, lookedAway_ = 0, lastRace_ = 0, lastControl_ = 0, lastPopup_ = 0, lastAd_ = 0;
  int races_ = 0, presses_ = 0;
  int backs_ = 0;  // since the last window came
  bool isOnline_ = false, isAdRunning_ = false, leaves_ = false, searches_ = false;
};

}  // namespace Ortavia::Velodash
