/*
 * Makes up a fixed field of drivers from the JSON banks once, at construction, and works out their
 * points for a given season and moment on request. Maker draws names, looks and cars from one
 * generator with a fixed seed. At then shuffles the drivers by the season's luck, gives each place
 * a final score and lets PointsAt say how much of it is reached. Nothing is stored between calls:
 * the seeds come from the season and the driver's index, so the same question gets the same
 * answer.
 */
#include "packages/server/Runtime/Drivers.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/storage/Files.h"
#include "packages/server/Runtime/Seasons.h"

namespace server {

using engine::Random;
using engine::json::Value;

namespace {

/// The content of a bank, below its class.
Value Read(const std::filesystem::path& file) {
  // The root object wraps the content in a member named after its class. The first member is
  // taken, whatever its name.
  return engine::json::Parse(engine::Files::Read(file)).Members().at(0).value;
}

std::vector<int> IdsOf(const Value& items, const char* name) {
  std::vector<int> ids;
  for (const Value& item : items.Elements()) ids.push_back(int(item[name].AsWhole()));
  return ids;
}

// All draws share random_, so one more draw, or another order of them, changes every driver made
// after it.
class Maker {
 public:
  explicit Maker(const std::filesystem::path& content)
      : names_(Read(content / "DataBanks/NicknamesBank.json")),
        account_(Read(content / "DataBanks/PlayerAccountBank.json")),
        avatars_(IdsOf(account_["avatars"]["items"], "id")),
        frames_(IdsOf(account_["frames"]["items"], "id")),
        tires_(IdsOf(Read(content / "DataBanks/CarTiresBank.json")["carTires"], "m_ID")),
        skins_(IdsOf(Read(content / "DataBanks/CarSkinsBank.json")["carSkins"], "m_ID")),
        neons_(IdsOf(Read(content / "DataBanks/CarNeonsBank.json")["carNeons"], "m_ID")) {
    const Value countries = Read(content / "DataBanks/CountriesBank.json");
    for (const Value& country : countries["countries"].Elements()) {
      // "unknown" is what PlayerInfo has by default, so it is no country to pick.
      if (country["ID"].AsText() != "unknown") countries_.push_back(country["ID"].AsText());
    }
    const Value cars = Read(content / "DataBanks/CarBank.json");
    for (const Value& address : cars["cars"].Elements()) {
      // The bank holds only the paths of the cars, without the extension. Each car has a file of
      // its own.
      const Value car = Read(content / (address.AsText() + ".json"));
      cars_.push_back({int(car["m_ID"].AsWhole()), int(car["tiers"].Size())});
    }
  }

  PlayerInfo Make(int rank) {
    // From 1 for rank 0 down by 0.005 a rank: rank 100 has 0.5, rank 199 has 0.005.
    const double strength = 1 - double(rank) / Drivers::count;
    PlayerInfo driver;
    driver.id = "invented-" + std::to_string(rank + 1);
    driver.isInvented = true;
    driver.country = random_.Pick(countries_);
    // insert tells whether the name is new; a taken one is drawn again. This comes after the
    // country, because a unique nickname brings its own.
    do {
      Name(driver);
    } while (!taken_.insert(driver.name).second);
    driver.avatar = std::to_string(random_.Pick(avatars_));
    driver.frame = std::to_string(random_.Pick(frames_));
    driver.car = Car(strength);
    for (double& share : driver.progress) share = Share(strength);
    // Who is strong now has been so before.
    const int seasons = random_.Range(2, 40);
    // Indexes into leagues: rank 0 has been first, 1 and 2 second, 3 to 19 master, 20 to 99
    // junior. Lower ranks have won nothing.
    const int league = rank == 0 ? 0 : rank < 3 ? 1 : rank < 20 ? 3 : 4;
    if (rank < 100) driver.leagues[size_t(league)] = 1 + int(seasons * strength / 2);
    // The best twenty have junior seasons as well. With 10 seasons, rank 0 gets 1 + 5 = 6 first
    // places and 3 junior ones.
    if (rank < 20) driver.leagues[4] = seasons / 3;
    return driver;
  }

 private:
  void Name(PlayerInfo& driver) {
    auto pick = [&](const Value& words) { return random_.Pick(words.Elements()).AsText(); };
    if (random_.Chance(0.6f)) {
      driver.name =
          pick(names_["adjectives"]) + pick(names_[random_.Chance(0.5f) ? "maleNames" : "femaleNames"]);
    } else {
      const Value& own = random_.Pick(names_["uniqueNicknames"].Elements());
      driver.country = own["countryCode"].AsText();
      driver.name = pick(own["nicknames"]);
    }
  }
  double Share(double strength) {
    // A strength of 0.5 gives 0.3 to 0.6. The clamp matters to Car, which makes an index of the
    // result.
    return std::clamp(strength * 0.8 + double(random_.Range(-0.1f, 0.2f)), 0.05, 1.0);
  }
  std::string Car(double strength) {
    // Stronger drivers tend to cars further down the bank: of 21 cars, a share of 0.5 takes index
    // 10.
    const auto [id, tiers] = cars_[size_t(Share(strength) * double(cars_.size() - 1))];
    // Tiers count from 1. With 5 tiers a strength of 0.5 gives 1 + 2 = 3, and only rank 0 reaches
    // the last one. The text ends up with eight numbers, the form that GameServer demands of
    // players' cars.
    std::string text = std::to_string(id) + ";" + std::to_string(1 + int(strength * (tiers - 1)));
    for (int spec = 0; spec < 3; ++spec) text += ";" + std::to_string(random_.Range(0, 5));
    for (const std::vector<int>* parts : {&tires_, &skins_, &neons_}) {
      text += ";" + std::to_string(random_.Pick(*parts));
    }
    return text;
  }

  struct CarInfo {
    int id, tiers;
  };
  // account_ has to stay declared before avatars_ and frames_, which are initialised from it.
  const Value names_, account_;
  const std::vector<int> avatars_, frames_, tires_, skins_, neons_;
  std::vector<std::string> countries_;
  std::vector<CarInfo> cars_;
  std::set<std::string> taken_;
  Random random_{20'251'001};
};

/// Points of somebody who has `final` at the season's end, and drives for a while on most days, always at the
/// same hour.
int PointsAt(int64_t passed, int final, uint64_t seed) {
  // The draws don't depend on `passed`, so each call with this seed sees the same week and the
  // points can only grow.
  Random random(seed);
  const int hour = random.Range(7, 22), minute = random.Range(0, 60);
  double sum = 0, share = 0;
  for (int day = 0; day < 7; ++day) {
    // The first day is never skipped, so sum can't be 0 in the division at the end.
    const double weight = random.Chance(0.15f) && day > 0 ? 0 : double(random.Range(0.5f, 1.5f));
    // A weight of 1 gives 2700 seconds, which are 30 races. Even a skipped day has 10 races, so
    // the division by races holds.
    const double start = day * 86'400 + hour * 3600 + minute * 60, length = 900 + 1800 * weight;
    const double races = std::floor(length / 90);
    sum += weight;
    // Points come by finished races: 1000 seconds into those 2700 it is 11 of 30.
    share += weight * std::floor(std::clamp((double(passed) - start) / length, 0.0, 1.0) * races) / races;
  }
  // The small addition keeps a rounding error from costing the last point when the week is
  // complete.
  return int(final * share / sum + 1e-6);
}

}  // namespace

Drivers::Drivers(const std::filesystem::path& content) {
  if (content.empty()) return;
  try {
    Maker maker(content);
    for (int rank = 0; rank < count; ++rank) drivers_.push_back(maker.Make(rank));
  } catch (const engine::Error& error) {
    engine::LogWarning("the ladder has no invented drivers: " + error.Message());
    // An error halfway would leave only some of the drivers; it is all or none.
    drivers_.clear();
  }
}

std::vector<PlayerInfo> Drivers::At(int64_t season, int64_t now) const {
  // Strength is what they begin with; each week some do better than others.
  std::vector<std::pair<double, size_t>> order;
  for (size_t i = 0; i < drivers_.size(); ++i) {
    Random luck(uint64_t(season) * 1000 + i);
    // Luck moves a driver by up to 25 places, so two that are more than 50 ranks apart never swap.
    order.emplace_back(double(i) + double(luck.Range(-25.0f, 25.0f)), i);
  }
  std::ranges::sort(order);

  std::vector<PlayerInfo> drivers;
  for (size_t place = 0; place < order.size(); ++place) {
    PlayerInfo driver = drivers_[order[place].second];
    // The winner ends with 8753 points, the 36th place with 3310, the 200th with 34.
    const int final = int(9000 * std::exp(-double(place + 1) / 36));
    // The 500 keeps these seeds apart from those of the luck above, which end at 199.
    driver.record = PointsAt(now - season, final, uint64_t(season) * 1000 + order[place].second + 500);
    // The best week of somebody like that.
    driver.top = std::max(final, int(9000 * std::exp(-std::max(1.0, double(order[place].second) - 20) / 36)));
    drivers.push_back(std::move(driver));
  }
  // Sorted by the place at the season's end. During the week the points needn't follow that order.
  return drivers;
}

}  // namespace server
