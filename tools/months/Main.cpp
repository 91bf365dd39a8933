// make-months 2026-12: writes the seasons of 24 months, from that one on, into the bank that stands in the
// content. All of them follow the rules below; what the bank says beside its seasons stays.
#include <cstdio>
#include <filesystem>
#include <map>

#include "engine/core/DateTime.h"
#include "engine/core/Format.h"
#include "engine/core/Strings.h"
#include "engine/json/Value.h"
#include "engine/storage/Files.h"

using engine::Format;
using engine::json::Member;
using engine::json::Value;

constexpr const char* bank = "content/DataBanks/MonthlyEventsBank.json";
// Steps 1 to 20 are the regular ones; with step 0 before and step 21 after them a season has 22
// records.
constexpr int months = 24, steps = 20;

constexpr const char* monthNames[] = {"January", "February", "March",     "April",   "May",      "June",
                                      "July",    "August",   "September", "October", "November", "December"};
/// From January on. Who has missed a car gets no second chance: after the first year the last step gives
/// gems.
constexpr int carsOfMonths[] = {51, 52, 53, 10, 55, 56, 57, 58, 59, 60, 61, 62};

static Value With(Value record, std::vector<Member> more) {
  for (Member& member : more) record.Set(member.name, std::move(member.value));
  return record;
}
/// As a JsonList holds it.
static Value Listed(std::vector<Value> items) {
  // The keys are the positions written as text: three items come out under "0", "1" and "2", not
  // as a JSON array.
  Value list = Value::Object();
  for (size_t i = 0; i < items.size(); ++i) list.Set(std::to_string(i), std::move(items[i]));
  return list;
}

// ---- Steps ----

static Value Prize(const char* kind, int amount, std::vector<Member> more = {}) {
  Value prize = Value::Object({{"monthlyEventRewardType", kind}});
  return With(With(std::move(prize), std::move(more)), {{"amount", amount}});
}
static Value Booster(const char* booster, int amount) {
  return Prize("Booster", amount, {{"boosterType", booster}});
}
static Value Chest(const char* size) {
  return Value::Object({{"monthlyEventRewardType", "LootBox"}, {"chestSize", size}});
}

// Looks for a fixed prize of this step first; the others go round in a cycle of five. Step 5 gives
// 60 + 12 * 5 = 120 of currency, step 15 gives 240, and step 11 gives 2 + 11 / 5 = 4 charges of
// nitro. Fixed steps drop out of the cycle, so the last case serves only steps 4 and 19.
static Value PrizeOf(int step, int car) {
  const std::map<int, Value> special = {
      {0, Booster("Nitro", 3)},
      {7, Prize("PremiumCurrency", 5)},
      {9, Chest("M")},
      {14, Prize("PremiumCurrency", 8)},
      {18, Chest("L")},
      {steps + 1, Chest("S")},
      {steps, car ? Prize("Customization", 1, {{"customizationType", "Car"}, {"customizationItemId", car}})
                  : Prize("PremiumCurrency", 25)}};
  if (auto found = special.find(step); found != special.end()) return found->second;
  switch (step % 5) {
    case 0:
      return Prize("Currency", 60 + 12 * step);
    case 1:
      return Booster("Nitro", 2 + step / 5);
    case 2:
      return Prize("MonthlyEventCurrency", 30);
    case 3:
      return Prize("Currency", 100 + 12 * step);
    default:
      return Booster("Shield", 2 + step / 5);
  }
}

/// For who lacks a few: a whole step costs more than its prize is worth, and the car more than any in the
/// shop.
static int PriceOfToken(int step, int car) { return step > steps ? 5 : step < steps ? 30 : car ? 200 : 50; }

/// The first waits at the start, and the one after the last comes again and again.
static Value Steps(int car) {
  std::vector<Value> all;
  for (int i = 0; i <= steps + 1; ++i) {
    const char* type = i == 0 ? "First" : i > steps ? "Repeatable" : "Regular";
    // Regular steps rise by 2, from 10 tokens at step 1 to 48 at step 20, 580 together. The price
    // below is for one missing token: step 5 asks for 18, so whoever has 15 of them pays 3 * 30 =
    // 90.
    const int tokens = i == 0 ? 0 : i > steps ? 120 : 8 + 2 * i;
    all.push_back(Value::Object({{"stepIndex", i},
                                 {"stepType", type},
                                 {"requiredTokens", tokens},
                                 {"softPricePerMissingToken", PriceOfToken(i, car)},
                                 {"rewardConfig", PrizeOf(i, car)}}));
  }
  return Listed(std::move(all));
}

// ---- Chests, offers, deals ----

static Value Reward(const char* kind, int amount, std::vector<Member> more = {}) {
  return With(With(Value::Object({{"RewardItemType", kind}}), std::move(more)), {{"Amount", amount}});
}
static Value Item(const char* kind, int id) {
  return Reward("UnlockableItem", 1, {{"ItemType", kind}, {"ItemID", id}});
}
static Value Charges(const char* booster, int amount) {
  return Reward("Booster", amount, {{"BoosterType", booster}});
}

// Each size has four chances, 40 + 20 + 25 + 15 = 100; whoever changes one has to change another
// to keep the sum. The sizes differ in their rewards, not in the chances.
static Value Chests() {
  const auto chest = [](const char* size, int less, int more, Value charges, int gems) {
    const auto likely = [](int chance, Value reward) {
      return Value::Object({{"chance", chance}, {"rewardItem", std::move(reward)}});
    };
    return Value::Object(
        {{"chestSize", size},
         {"rewardChancePairs",
          Value::Array({likely(40, Reward("Currency", less)), likely(20, Reward("Currency", more)),
                        likely(25, charges), likely(15, Reward("PremiumCurrency", gems))})}});
  };
  return Listed({chest("S", 300, 600, Charges("Nitro", 5), 3), chest("M", 500, 900, Charges("Nitro", 8), 6),
                 chest("L", 900, 1500, Charges("Shield", 12), 10)});
}

/// The car to look at, and a set for season coins: every second month the same, so whoever comes in any month
/// can have both.
static Value Offers(int month, int car) {
  std::vector<Value> cards;
  if (car) {
    cards.push_back(Value::Object({{"offerId", "car"},
                                   {"position", 0},
                                   {"offerType", "Premium"},
                                   {"action", "View"},
                                   {"reward", Item("Car", car)}}));
  }
  // Counts on before each card: the sets take 1 to 3 and 4 to 6, and position 0 is left to the
  // car, also in months that have none.
  int position = 0;
  const auto sell = [&](const char* prefix, const char* purchase, int price, int id, int stars) {
    // Only the first pair names its type. The range gets its element type from that one, and the
    // two in braces are turned into it.
    for (auto [kind, name] : {std::pair("Skin", "skin"), {"Tire", "tire"}, {"Neon", "neon"}}) {
      cards.push_back(Value::Object({{"offerId", std::string(prefix) + name},
                                     {"position", ++position},
                                     {"purchaseType", purchase},
                                     {"action", "Purchase"},
                                     {"price", price},
                                     {"reward", Item(kind, id)},
                                     {"starMultiplierPoints", stars}}));
    }
  };
  // Odd months sell id 17 and even ones 16: January gives 16 + 1 % 2 = 17. The prefix of the
  // second set keeps its offer ids, such as supply-skin, apart from those of the first.
  sell("", "Seasonal", 80, 16 + month % 2, 2);
  sell("supply-", "Soft", 1050, 18, 1);
  return Listed(std::move(cards));
}

static Value Deals() {
  // The name of the amount's field differs by type, tokenAmount or durationMinutes, so it comes in
  // as an argument.
  const auto byAd = [](const char* type, const char* what, int amount, int weight) {
    return Value::Object(
        {{"itemType", type}, {what, amount}, {"purchaseType", "Rewarded"}, {"price", 0}, {"weight", weight}});
  };
  const auto forMoney = [](Value reward, int price) {
    return Value::Object({{"itemType", "RewardItem"},
                          {"reward", std::move(reward)},
                          {"purchaseType", "Soft"},
                          {"price", price},
                          {"weight", 1}});
  };
  const auto slot = [](int index, std::vector<Value> pool) {
    return Value::Object({{"slotIndex", index}, {"itemPool", Listed(std::move(pool))}});
  };
  return Listed({slot(0, {byAd("Tokens", "tokenAmount", 15, 1)}),
                 slot(1, {byAd("BoosterX2Tokens", "durationMinutes", 10, 1)}),
                 slot(2, {forMoney(Charges("Nitro", 5), 250), forMoney(Charges("Shield", 5), 200),
                          forMoney(Reward("RandomCarDetail", 2, {{"CarDetailRarity", "Rare"}}), 200)})});
}

// ---- Seasons ----

static Value Season(int year, int month, int car) {
  const engine::DateTime start(year, month, 1);
  // December carries over: 2026 and 12 give 2026 + 12 / 12 = 2027 and 12 % 12 + 1 = 1, while the
  // months before it leave the year as it is. The season ends one minute earlier, at 2026-12-31
  // 23:59, so seasons follow each other without overlap.
  const engine::DateTime next(year + month / 12, month % 12 + 1, 1);
  const std::string name = monthNames[month - 1];
  return Value::Object(
      {{"eventType", "default"},
       {"eventId", Format("season_{0}_{1:D2}", year, month)},
       {"eventName", name},
       {"seasonSkin", Value::Object({{"logoPrefab", "UI/Seasons/Logo/" + name},
                                     {"backgroundPrefab", "UI/Seasons/Room/" + name},
                                     {"currencyIconPrefab", "UI/Seasons/Coin"},
                                     {"collectablePrefab", "Collectables/Tokens/" + name},
                                     {"tokenIconPrefab", "UI/Seasons/Token/" + name},
                                     {"loadingScreenPrefab", "UI/Seasons/Loading/" + name}})},
       {"startDate", start.ToText("yyyy-MM-dd HH:mm")},
       {"endDate", (next - engine::TimeSpan::FromMinutes(1)).ToText("yyyy-MM-dd HH:mm")},
       {"funnelId", "mth_firehorse"},  // as reports know it
       {"stepsConfigs", Steps(car)},
       {"lootboxPresets", Chests()},
       {"contentOffers", Offers(month, car)},
       {"limitedDealSlots", Deals()}});
}

/// As everywhere in the content: records that fit take one line.
static std::string Written(const Value& json, size_t indent = 0, bool inOneLine = false) {
  constexpr size_t width = 450;
  if (!json.IsObject() && !json.IsArray()) return json.ToText();
  if (!inOneLine) {
    // First tries the whole value in one line, and breaks it only if that line with its indent
    // takes more than 450 characters. Its parts then try again for themselves, two spaces farther
    // in. The trial passes inOneLine down, so that nothing inside it breaks.
    const std::string line = Written(json, 0, true);
    if (indent + line.size() <= width) return line;
  }
  std::vector<std::string> parts;
  if (json.IsObject()) {
    for (const Member& member : json.Members()) {
      parts.push_back(Value(member.name).ToText() + ": " + Written(member.value, indent + 2, inOneLine));
    }
  } else {
    for (const Value& element : json.Elements()) parts.push_back(Written(element, indent + 2, inOneLine));
  }
  // In one line the margin is empty. Otherwise it ends the line and leads to the column of the
  // closing bracket; the parts stand two spaces to the right of it.
  const std::string margin = inOneLine ? "" : "\n" + std::string(indent, ' ');
  const std::string between = inOneLine ? ", " : "," + margin + "  ";
  return (json.IsObject() ? "{" : "[") + (inOneLine ? "" : margin + "  ") + engine::Join(parts, between) +
         margin + (json.IsObject() ? "}" : "]");
}

int main(int count, char** arguments) {
  const auto first = engine::DateTime::TryParseExact(count > 1 ? arguments[1] : "", "yyyy-MM");
  if (!first || !std::filesystem::exists(bank)) {
    std::fprintf(stderr, "In the project's folder: make-months 2026-12\n");
    return 2;
  }
  Value seasons = Value::Array();
  for (int i = 0; i < months; ++i) {
    // Counts months from January of the first year. From 2026-12, i = 0 gives 11, month 12 of
    // 2026, and i = 1 gives 12, month 1 of 2027. The car goes by the calendar month, not by i, so
    // such a run starts with 62 and goes on with 51; from i = 12 on it is 0, no car.
    const int since = first->Month() - 1 + i, month = since % 12 + 1;
    seasons.Add(Season(first->Year() + since / 12, month, i < 12 ? carsOfMonths[month - 1] : 0));
  }
  Value content = engine::json::Parse(engine::Files::Read(bank));
  // Puts the new list in place of the old one, so seasons that were there are gone. The bank has
  // to hold a MonthlyEventsBank already. The whole text is written anew, so its line breaks come
  // from Written.
  content.Find("MonthlyEventsBank")->Set("configs", std::move(seasons));
  engine::Files::Write(bank, Written(content) + "\n");
}
