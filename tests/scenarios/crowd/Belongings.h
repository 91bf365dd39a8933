// Keeps the books of a player: what he has must be what he got, less what he paid.
#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Callback.h"

namespace Ortavia::Velodash {

/// "money": 200, "Car 3": 1, "car 3 MaxSpeed": 2
using Belongings = std::map<std::string, int>;
Belongings WhatThePlayerHas();
/// "money 200 -> 180, Car 3 1 -> 0"; empty when they are the same.
std::string Difference(const Belongings& before, const Belongings& after);

/// Hears of each change of a balance while the game runs.
class Books {
 public:
  /// Told of what is wrong.
  explicit Books(std::function<void(const std::string&)> complain) : complain_(std::move(complain)) {}

  /// After each start of the game, before its first frame. Hears of it as long as the owner lives.
  void Open(const engine::Ref<engine::Object>& owner);
  /// The balances must be as told. Also what was bought must still be there.
  void Check();
  /// A press on a price: what is paid next is one of these, or of those before. None: it may be anything.
  void Expect(std::vector<int> prices) { pricesBefore_ = std::exchange(prices_, std::move(prices)); }
  /// With the numbers that the player saw lately: he must be told what he gets, at the latest soon after the
  /// last screen that tells of a race. Some windows only colour an amount that an ad has doubled.
  void CheckPromises(const std::set<int>& shown, double now, bool moreIsToCome, bool isAfterAd);

  int paid = 0;     // how often
  Belongings came;  // balances and charges, since the start of the game

 private:
  struct Balance {
    int amount = 0;
    bool isKnown = false;
  };
  void In(const char* what, int before, int amount, const std::string& source);
  void Out(const char* what, int before, int amount, const std::string& source);
  void Is(const char* what, int amount);
  void Forget();

  const std::function<void(const std::string&)> complain_;
  std::map<std::string, Balance> balances_;
  std::map<std::string, int> kept_;         // items and upgrades, which never get fewer
  std::vector<int> prices_, pricesBefore_;  // a button moves before it buys
  struct Promise {
    std::string what;
    int amount;
    int sum;           // with what else came at once: a popup may tell them together
    double until = 0;  // 0: just made
  };
  std::vector<Promise> promises_;
};

}  // namespace Ortavia::Velodash
