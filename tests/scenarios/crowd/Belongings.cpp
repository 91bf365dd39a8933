/*
 * Lists the player's profile as names with amounts, and checks it against what the game's events
 * tell. Open() subscribes to the events; In() and Out() move a running balance, and Is() compares
 * it with the amount that the game then announces. Check() compares the balances with the profile
 * itself and goes on from there. Gains also become promises, which stay until CheckPromises()
 * finds their number among those shown or their time runs out. What doesn't agree goes to
 * complain_.
 */
#include "tests/scenarios/crowd/Belongings.h"

#include <algorithm>

#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "engine/core/Format.h"
#include "engine/reflection/Type.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr EUnlockableItemType itemTypes[] = {EUnlockableItemType::Car, EUnlockableItemType::Tire,
                                                    EUnlockableItemType::Skin, EUnlockableItemType::Neon};

Belongings WhatThePlayerHas() {
  PlayerProfile& profile = *The::PlayerProfile();
  Belongings all{{"money", profile.CurrencyAmount()},
                 {"gems", profile.PremiumCurrencyAmount()},
                 {"tickets", profile.AdsSkipTicketAmount()},
                 {"races", profile.CompletedLevelsCount()}};
  for (const auto& charges : profile.BoostersChargesData().boostersChargesAmountData) {
    all["charges " + NameOf(charges.m_BoosterType)] = charges.chargesAmount;
  }
  for (EUnlockableItemType type : itemTypes) {
    for (int id : profile.GetUnlockedItemData(type).ReceivedIDs())
      all[Format("{0} {1}", NameOf(type), id)] = 1;
  }
  for (CarUpgradeState& car : profile.CarUpgradeData().CarUpgradeStates()) {
    // The tier weighs 100, so the sum still rises when a new tier sets the levels back: tier 1
    // with levels 5, 5 and 5 is 115, tier 2 with none is 200. That holds while the three levels
    // together stay below 100.
    int stages = car.CarTierUnclamped() * 100;  // a new tier begins with its first stages
    for (ESpec spec : {ESpec::TopSpeed, ESpec::Acceleration, ESpec::Handling}) stages += car.Level(spec);
    if (stages > 0) all[Format("stages of car {0}", car.CarId())] = stages;
  }
  for (const auto& detail : profile.ReceivedCarDetailsData().carDetails) {
    if (detail.quantity > 0) all[Format("detail {0}", detail.id)] = detail.quantity;
  }
  return all;
}

std::string Difference(const Belongings& before, const Belongings& after) {
  std::string text;
  Belongings names = before;
  names.insert(after.begin(), after.end());
  for (const auto& [name, _] : names) {
    const auto was = before.find(name), is = after.find(name);
    const int a = was == before.end() ? 0 : was->second, b = is == after.end() ? 0 : is->second;
    if (a != b) text += Format("{0}{1} {2} -> {3}", text.empty() ? "" : ", ", name, a, b);
  }
  return text;
}

// The callbacks hold this, so the books must outlive self. The count in paid goes on across
// starts, while came begins anew.
void Books::Open(const Ref<Object>& self) {
  Forget();
  came.clear();
  // The same key as in WhatThePlayerHas(), so that came can be taken off such a list.
  The::ItemEvents()->BoosterChargesIncoming +=
      {self, [this](EBoosterType type, int, int amount, auto) { came["charges " + NameOf(type)] += amount; }};
  The::CurrencyEvents()->PlayerCurrencyIncoming +=
      {self, [this](int before, int amount, ECurrencyIncomeSource source, int) {
         In("money", before, amount, NameOf(source));
       }};
  The::CurrencyEvents()->PlayerCurrencyOutcoming +=
      {self, [this](int before, int amount, ECurrencyOutcomeSource source) {
         Out("money", before, amount, NameOf(source));
       }};
  // This has to come after the event of the gain or payment, as Is() compares with the balance
  // that In() or Out() has just set.
  The::CurrencyEvents()->PlayerCurrencyAmountChanged += {self, [this](int amount) { Is("money", amount); }};
  The::CurrencyEvents()->PremiumCurrencyIncoming +=
      {self, [this](int before, int amount, EPremiumCurrencyIncomeSource source) {
         In("gems", before, amount, NameOf(source));
       }};
  The::CurrencyEvents()->PremiumCurrencyOutcoming +=
      {self, [this](int before, int amount, EPremiumCurrencyOutcomeSource source) {
         Out("gems", before, amount, NameOf(source));
       }};
  The::CurrencyEvents()->PlayerPremiumCurrencyAmountChanged +=
      {self, [this](int amount) { Is("gems", amount); }};
  The::CurrencyEvents()->PlayerAdsSkipTicketIncoming +=
      {self, [this](int before, int amount, EAdsSkipTicketIncomeSource source) {
         In("tickets", before, amount, NameOf(source));
       }};
  The::CurrencyEvents()->PlayerAdsSkipTicketOutcoming +=
      {self, [this](int before, int amount, EAdsSkipTicketOutcomeSource source) {
         Out("tickets", before, amount, NameOf(source));
       }};
  The::CurrencyEvents()->PlayerAdsSkipTicketAmountChanged +=
      {self, [this](int amount) { Is("tickets", amount); }};
  // The profile may be another one now, so nothing known before can be held against it. The next
  // event or Check() starts the books again.
  The::AccountEvents()->PlayerProfileSetFromCloud += {self, [this] { Forget(); }};
}

void Books::Forget() {
  balances_.clear();
  kept_.clear();
  promises_.clear();
}

void Books::In(const char* what, int before, int amount, const std::string& source) {
  // A new entry isn't known yet, so the first event after Forget() is taken at its word.
  Balance& balance = balances_[what];
  if (balance.isKnown && balance.amount != before)
    complain_(
        Format("{0}: {1} had come to {2}, but {3} finds {4}", what, what, balance.amount, source, before));
  if (amount <= 0) complain_(Format("{0} brings {1} {2}", source, amount, what));
  balance = {before + amount, true};
  came[what] += amount;
  // The results tell it in parts: the prize, what lay on the road, and how often.
  if (source == "LevelCompletion") return;
  // A mission's free chest is his, but he may leave it closed.
  if (source == "SpecialLevelReward") return;
  Promise promise{source + " brings " + what, amount, amount};
  // A promise with until 0 hasn't been through CheckPromises() yet. Gains of one kind that gather
  // before that share a sum: 50 and then 30 leave two promises, both with the sum 80, and seeing
  // 80 settles both.
  for (Promise& other : promises_) {
    if (other.until == 0 && other.what == promise.what) promise.sum = other.sum += amount;
  }
  promises_.push_back(promise);
}

void Books::CheckPromises(const std::set<int>& shown, double now, bool moreIsToCome, bool isAfterAd) {
  std::erase_if(promises_, [&](Promise& promise) {
    if (shown.contains(promise.amount) || shown.contains(promise.sum)) return true;
    // A doubled 100 passes if 50 is shown; an odd amount has no exact half.
    if (isAfterAd && promise.amount % 2 == 0 && shown.contains(promise.amount / 2)) return true;
    // The four seconds start with the first check, and start again as long as more is to come.
    // First checked at 100 s, a promise is complained of from 104 s on.
    if (promise.until == 0 || moreIsToCome) promise.until = now + 4;
    if (now < promise.until) return false;
    complain_(Format("nobody saw that {0}: {1}", promise.what, promise.amount));
    return true;
  });
}

void Books::Out(const char* what, int before, int amount, const std::string& source) {
  Balance& balance = balances_[what];
  if (balance.isKnown && balance.amount != before)
    complain_(
        Format("{0}: {1} had come to {2}, but {3} finds {4}", what, what, balance.amount, source, before));
  if (amount <= 0 || amount > before)
    complain_(Format("{0} takes {1} of {2} {3}", source, amount, before, what));
  const bool isTold = std::ranges::find(prices_, amount) != prices_.end() ||
                      std::ranges::find(pricesBefore_, amount) != pricesBefore_.end();
  // An empty list stands for a press that named no price. Then any payment is accepted, until two
  // priced presses in a row have filled both lists.
  if (!isTold && !prices_.empty() && !pricesBefore_.empty() && std::string_view(what) != "tickets") {
    std::string shown;
    for (int price : prices_) shown += Format(" {0}", price);
    complain_(Format("{0} takes {1} {2}, but the window said{3}", source, amount, what, shown));
  }
  // CrowdPlayer::Press() compares this count before and after, to learn which controls cost
  // something.
  ++paid;
  balance = {before - amount, true};
}

void Books::Is(const char* what, int amount) {
  const Balance& balance = balances_[what];
  if (balance.isKnown && balance.amount != amount)
    complain_(Format("there should be {0} {1}, but there are {2}", balance.amount, what, amount));
}

void Books::Check() {
  const Belongings now = WhatThePlayerHas();
  for (const char* what : {"money", "gems", "tickets"}) {
    const int amount = now.at(what);
    Balance& balance = balances_[what];
    if (balance.isKnown && balance.amount != amount)
      complain_(Format("{0} came to {1}, but the player has {2}", what, balance.amount, amount));
    if (amount < 0) complain_(Format("the player has {0} {1}", amount, what));
    balance = {amount, true};
  }
  // These may grow but not shrink: stages of a car may go from 115 to 200, not from 200 to 115.
  // What came since the last check isn't in here yet.
  for (const auto& [name, amount] : kept_) {
    const auto found = now.find(name);
    const int left = found == now.end() ? 0 : found->second;
    if (left < amount) complain_(Format("{0} was {1}, and is {2}", name, amount, left));
  }
  kept_.clear();
  for (const auto& [name, amount] : now) {
    // The first loop has put the three currencies into balances_, so they drop out here, as do
    // charges and details, which may fall. Items, car stages and finished races remain.
    const bool isForEver =
        !balances_.contains(name) && !name.starts_with("charges") && !name.starts_with("detail");
    if (isForEver) kept_[name] = amount;
  }
}

}  // namespace Ortavia::Velodash
