// Races many times without a picture and prints how it went, for whoever tunes bots, cars or tracks.
//
//   race [--races 100] [--difficulty Normal] [--driver average] [--track Coast] [--crash-at 15,50] [--seed 1]
//   race --crashes [--races 24] [--difficulty Normal]    what a crash costs, by the place where it happens
//   race --bosses [--races 12] [--driver average]        each boss in turn, so many times
//   race --ends [--races 96]                             how races end for each driver and difficulty: JSON
//   race --lanes [--races 12] [--track Coast]            the place of who never steers, by track and lane
//   race --base [--races 20] [--driver average]          the desert base, with a gun
//
// The driver `straight` never steers: with --lane -4.5 he keeps so many metres to the right of the middle,
// also after a crash. With --difficulty Career the game chooses the difficulty after each race, as for a
// player. --content FOLDER races with other values than the tree's, so that several can be tried at once.
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/Actors/Car/CarCrashData.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Level/BossBank.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/BotCarsLoader.h"
#include "Sources/game/Level/GameDifficulty.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/Race/CarsRaceDataUpdateSystem.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/SpecialLevels/MilitaryBaseModeLevel.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/SpecialLevels/Weapons/CarMachineGunWeapon.h"
#include "engine/assets/Assets.h"
#include "engine/core/DateTime.h"
#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Folders.h"
#include "tools/race/ModelledDriver.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

constexpr float step = 0.02f;                         // seconds
constexpr float withinSight = 60, beside = 5;         // metres
constexpr float crawl = 140;                          // km/h: a car that seems to stand
constexpr float startTime = 8;                        // seconds until all are at speed
constexpr float clearLead = 1;                        // metres: who is less ahead doesn't lead yet
constexpr float longestRace = 180, longestHalt = 10;  // seconds

struct Driver {
  const char* name;
  float overlooks;  // share of the obstacles
  bool steers = true;
};
constexpr Driver drivers[] = {
    {"clumsy", 0.22f}, {"average", 0.09f}, {"good", 0.02f}, {"clean", 0}, {"straight", 1, false}};
// These three are shared by the whole program: Read sets them from the arguments, some tables set
// them anew between races, Begin hands driver and lane to the car, and Race reads crashesAt.
const Driver* driver = &drivers[1];
std::optional<float> lane;     // of the one who never steers
std::vector<float> crashesAt;  // shares of the way at which the player is made to crash

// Sums, of one race or of many: a Race fills one with races = 1, Add joins them, and the print
// functions divide. So nothing here may be an average, and printing needs at least one race.
struct Totals {
  int races = 0, wins = 0, podiums = 0, places = 0, stuck = 0;
  int leads = 0, lostLeads = 0, fights = 0;  // in the second half
  int playerCrashes = 0, botCrashes = 0, passes = 0, passed = 0;
  double seconds = 0, kilometres = 0, spread = 0, sight = 0, samples = 0;
  int overtaken = 0, overtakenSlow = 0;    // by the player, at speed
  std::array<int, 8> endedAt{};            // how often, by place
  int cleanRaces = 0;                      // without a crash of the player
  double money = 0;                        // picked up
  std::map<std::string, double> atFinish;  // metres ahead of the player, by kind of bot

  void Add(const Totals& other) {
    races += other.races, wins += other.wins, places += other.places, stuck += other.stuck;
    podiums += other.podiums, leads += other.leads, lostLeads += other.lostLeads, fights += other.fights;
    playerCrashes += other.playerCrashes, botCrashes += other.botCrashes;
    passes += other.passes, passed += other.passed;
    seconds += other.seconds, kilometres += other.kilometres;
    spread += other.spread, sight += other.sight, samples += other.samples;
    overtaken += other.overtaken, overtakenSlow += other.overtakenSlow;
    for (size_t i = 0; i < endedAt.size(); ++i) endedAt[i] += other.endedAt[i];
    cleanRaces += other.cleanRaces, money += other.money;
    for (const auto& [kind, metres] : other.atFinish) atFinish[kind] += metres;
  }
  void PrintBots() const {
    std::printf("When the player finishes, bots are ahead by");
    for (const auto& [kind, metres] : atFinish) std::printf("  %s %.0f", kind.c_str(), metres / races);
    std::printf(" m\n%.0f%% of the cars that he passes are slower than %.0f km/h\n",
                100.0 * overtakenSlow / std::max(1, overtaken), crawl);
  }
  // One member of a JSON object, without a comma after it: the function PrintEnds below puts the
  // commas between difficulties. The places are counts, the rest averages for a race.
  void PrintEnds(const char* name) const {
    std::printf("    \"%s\": {\"places\": [", name);
    for (size_t i = 0; i < endedAt.size(); ++i) std::printf(i ? ", %d" : "%d", endedAt[i]);
    std::printf("], \"seconds\": %.0f, \"money\": %.0f, \"clean\": %.2f}", seconds / races, money / races,
                double(cleanRaces) / races);
  }
  // Its columns stand under the heading that PrintRaces writes, so both have to change together.
  // Crashes of the player are per kilometre, those of bots per race.
  void Print(const char* name) const {
    std::printf(
        "%-12s %4.0f%% %5.0f%% %5.1f %6.1f s %8.2f %9.2f %6.0f m %6.0f%% %6.1f %6.1f %6.1f %5.1f %5.0f%% "
        "%5d\n",
        name, 100.0 * wins / races, 100.0 * podiums / races, double(places) / races, seconds / races,
        playerCrashes / kilometres, double(botCrashes) / races, spread / samples, 100 * sight / samples,
        double(passes) / races, double(passed) / races, double(leads) / races, double(lostLeads) / races,
        100.0 * fights / races, stuck);
  }
};

/// Watches one race.
class Race final : public Object {
 public:
  // Made after Begin, when the level and its cars are there; the times of the race count from
  // here.
  Race() {
    RaceEvents& events = *The::RaceEvents();
    events.CarCrashed.Subscribe<&Race::OnCrashed>(this);
    events.PlayerFinished.Subscribe<&Race::OnPlayerFinished>(this);
    events.PlayerCarPlaceInRaceChanged.Subscribe<&Race::OnPlaceChanged>(this);
    events.CurrencyCollected.Subscribe<&Race::OnCurrencyCollected>(this);
    start_ = Time::Game();
  }
  bool IsOver() const { return isOver_; }
  const Totals& Result() const { return totals_; }

  // Called after each frame until the race is over. It goes through the cars once to find the
  // first, the last and who is near the player, then passes the leader on to WatchLead.
  void Watch() {
    if (!Level::Current() || isOver_) return;
    auto player = CarActorExtensions::GetRaceData(The::PlayerCar());
    float first = player->TotalDistanceTravelled(), last = first;
    bool isInView = false;
    Ref<CarActor> leader = The::PlayerCar();
    for (const auto& car : GameUtils::GetAllCarsInRace()) {
      auto data = CarActorExtensions::GetRaceData(car);
      float way = data->TotalDistanceTravelled();
      if (way > first) first = way, leader = car;
      last = std::min(last, way);
      float ahead = way - player->TotalDistanceTravelled();
      // A bot counts as in view from 5 m behind the player to 60 m ahead; one such car is enough
      // for this frame.
      isInView |= car != The::PlayerCar() && -beside < ahead && ahead < withinSight;
      // A new entry starts at 0, so the first frame can't count as overtaking. Later a change
      // from, say, 0.3 to -0.1 does, once the 8 s of the start are over.
      float& before = ahead_[car->InstanceID()];
      if (before > 0 && ahead < 0 && Time::Game() - start_ > startTime) {
        ++totals_.overtaken;
        totals_.overtakenSlow += car->SpeedInKmPerHour() < crawl;
      }
      before = ahead;
      float& halt = halts_[car->InstanceID()];
      // Grows by 0.02 in each frame at 5 km/h or less and falls back to 0 when the car moves or
      // has finished. The window of one step below lets a halt count once, in the frame in which
      // it passes 10 s, however long it lasts.
      halt = car->SpeedInKmPerHour() > 5 || data->IsFinished() ? 0 : halt + step;
      if (halt > longestHalt && halt <= longestHalt + step) ++totals_.stuck;
    }
    totals_.spread += first - last;
    totals_.sight += isInView;
    ++totals_.samples;
    const float share = player->RacePercentCompleted();
    WatchLead(leader, first, share > 0.5f);
    // Takes the shares in the order given, so they have to ascend. With 0.15 and 0.5 the first
    // crash comes at 15 % of the way; the second waits for its share, and until the car is no
    // longer respawning.
    if (crashes_ < crashesAt.size() && share >= crashesAt[crashes_] && !The::PlayerCar()->IsRespawning()) {
      ++crashes_;
      The::PlayerCar()->OnCollidedWithObstacle(true, {});
    }
    // A race that lasts more than 180 s ends here as if the player had finished, with the place he
    // has now, and also counts as stuck.
    if (Time::Game() - start_ > longestRace) OnPlayerFinished(), ++totals_.stuck;
  }

 private:
  // Runs in the first half too, so that leader_ is right when counting begins. The first leader is
  // taken as he is; a later one needs 1 m more than the one before, so two cars side by side don't
  // swap the lead each frame. A lead is lost if the player had it.
  void WatchLead(const Ref<CarActor>& leader, float way, bool isSecondHalf) {
    if (leader == leader_) return;
    if (leader_ && way - CarActorExtensions::GetRaceData(leader_)->TotalDistanceTravelled() < clearLead)
      return;
    if (isSecondHalf) ++totals_.leads, totals_.lostLeads += leader_ == The::PlayerCar();
    leader_ = leader;
  }
  void OnCrashed(const Ref<CarActor>& car, const CarCrashData&) {
    ++(car == The::PlayerCar() ? totals_.playerCrashes : totals_.botCrashes);
  }
  void OnCurrencyCollected(double amount) { totals_.money += amount; }
  void OnPlaceChanged(int place) {
    // A move over several places counts as so many: from 5 to 3 makes two passes, from 3 to 4
    // makes one car that passed him. The first report has nothing to compare with, as place_ is
    // still 0.
    if (place_ > 0) (place < place_ ? totals_.passes : totals_.passed) += std::abs(place - place_);
    place_ = place;
  }
  // Sets most sums rather than adding, for this is one race: wins, podiums and cleanRaces become 0
  // or 1. It is a fight if the lead changed at least twice in the second half. A place outside 1
  // to 8 throws at endedAt.at.
  void OnPlayerFinished() {
    isOver_ = true;
    totals_.races = 1;
    totals_.places = Level::Current()->PlayerCarPlaceInRace();
    totals_.wins = totals_.places == 1;
    totals_.podiums = totals_.places <= 3;
    totals_.endedAt.at(size_t(totals_.places - 1)) = 1;
    totals_.cleanRaces = totals_.playerCrashes == 0;
    totals_.fights = totals_.leads >= 2;
    for (const auto& car : BotCarsLoader::Instance()->BotCarsInUse()) {
      // This driver is the bot's and hides the global one. Bots with the same profile name add up
      // in one entry.
      auto driver = car->Get<AICarBehaviour>();
      totals_.atFinish[std::string(driver->AIProfile()->Name())] += driver->OffsetFromPlayerCar();
    }
    totals_.seconds = Time::Game() - start_;
    totals_.kilometres = CarActorExtensions::GetRaceData(The::PlayerCar())->TotalDistanceTravelled() / 1000;
  }

  Totals totals_;
  std::map<int, float> halts_;  // seconds that a car stands
  std::map<int, float> ahead_;  // metres, of the player
  double start_ = 0;
  Ref<CarActor> leader_;
  size_t crashes_ = 0;
  int place_ = 0;
  bool isOver_ = false;
};

// One run of the game, without window or picture, in which the races follow each other. The
// constructor returns when the first level is ready; each race then loads its level, begins it and
// runs frames until it ends.
class Game {
 public:
  explicit Game(const std::string& content) {
    // A random name gives each process a folder of its own, so several can race at once. The
    // number comes from a new generator, not from Random::Rules(), which Play seeds.
    std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("velodash-race-" + std::to_string(Random().Bits()));
    std::filesystem::create_directories(folder);
    folder_ = folder;
    Time::SetClock(&clock_);
    Application::Start({.window = false,
                        .picture = false,
                        .dataFolder = folder,
                        .contentFolder = content,
                        .firstScene = "Startup"});
    Assets::UseSourcesOfBundles();
    Wait(&LevelSetupUtility::IsLevelReady);
  }
  ~Game() {
    // The application ends while its clock and folder are still there. The destructor also runs
    // when a table throws, as main catches the error.
    Application::End();
    Time::SetClock(nullptr);
    std::filesystem::remove_all(folder_);
  }

  Totals RunAgainst(int boss) {
    The::PlayerProfile()->BossData() = {
        .IsBossLevel = true, .TotalBossPassedCount = boss, .CurrentBossIndex = boss};
    The::LevelChanger()->SetupCurrentLevelIndex();
    return RunLevel(The::LevelChanger()->CurrentLevelIndex(), false);
  }
  struct BaseResult {
    bool isWon = false;
    int destroyed = 0, needed = 0, shotsLeft = 0, crashes = 0;
    double seconds = 0;
  };
  // The handlers are set before Begin, so that no crash is missed. They write into locals of this
  // call, among them isWon, which stays empty until the level reports its end. Crashes count for
  // whatever car has them.
  BaseResult RunBase() {
    BaseResult result;
    const auto& levels = The::SpecialLevelsConfig()->LevelConfigs();
    auto base = std::ranges::find(levels, EGameModeType::MilitaryBase, &SpecialLevelConfig::gameMode);
    The::LevelChanger()->SetSelectedSpecialLevel(*base);
    Load(true);
    auto listener = New<Object>();
    The::RaceEvents()->CarCrashed +=
        {listener, [&](const Ref<CarActor>&, const CarCrashData&) { ++result.crashes; }};
    std::optional<bool> isWon;
    The::LevelEvents()->LevelCompleted += {listener, [&](bool isSuccess) { isWon = isSuccess; }};
    Begin(true);
    auto level = As<MilitaryBaseModeLevel>(Level::Current());
    auto gun = The::PlayerCar()->GetInChildren<CarMachineGunWeapon>();
    const double start = Time::Game();
    while (!level->IsCompleted()) {
      Frame();
      // Read anew in each frame, so that what stays is the count and the time of the frame in
      // which the level was completed.
      result.shotsLeft = gun->CurrentAmmunitionAmount();
      result.seconds = Time::Game() - start;
    }
    Wait([&] { return isWon.has_value(); });
    result.isWon = *isWon;
    result.destroyed = level->DestroyedTargetsCount();
    result.needed = level->NumberOfTargetsToDestroy();
    return result;
  }
  Totals Run(int track, bool isCareer) {
    The::PlayerProfile()->BossData() = {};  // a career leads to none
    return RunLevel(track, isCareer);
  }

 private:
  // Loads the level, lets the car begin and only then makes a Race, which needs both. A frame
  // comes before each Watch, so that it sees the game after its step.
  Totals RunLevel(int track, bool isCareer) {
    The::LevelChanger()->SetCurrentLevelIndex(track);
    Load(false);
    Ref<Object> listener = New<Object>();
    bool isCompleted = false;
    The::LevelEvents()->LevelCompleted += {listener, [&](bool) { isCompleted = true; }};
    Begin(false);
    auto race = New<Race>();
    while (!race->IsOver()) {
      Frame();
      race->Watch();
    }
    // The game chooses its next difficulty after the race, so a career has to see the level
    // completed; the others go on at once.
    if (isCareer) Wait([&] { return isCompleted; });
    return race->Result();
  }

  void Load(bool isChosenAnew) {
    bool isThere = false;
    Ref<Object> listener = New<Object>();
    // Subscribed before the transition starts, so that one that ends at once is noticed too.
    The::LevelEvents()->LevelTransitionCompleted += {listener, [&] { isThere = true; }};
    The::LevelSetupUtility()->PerformLevelTransition(isChosenAnew, false);
    Wait([&] { return isThere; });
  }
  void Begin(bool hunts) {
    SceneObject& car = The::PlayerCar()->sceneObject();
    // The car may still carry the driver of the race before, who is used again. His settings are
    // written each time, as the tables change them between races.
    Ref<ModelledDriver> own = car.Get<ModelledDriver>();
    if (!own) own = car.Add<ModelledDriver>();
    own->overlooks = driver->overlooks;
    own->steers = driver->steers;
    own->lane = lane;
    own->hunts = hunts;
    The::LevelSetupUtility()->StartupLevelAtOnce();
    The::InputController()->SetIsActive(false);
  }

  void Frame() {
    clock_.Advance(step);
    FrameLoop::RunFrame();
  }
  template <class Condition>
  void Wait(Condition condition) {
    // Gives up after 3000 frames, 60 s of the game. If the condition already holds, no frame runs.
    for (int i = 0; i < 3000 && !condition(); ++i) Frame();
    if (!condition()) throw Error("the game doesn't get to a track");
  }

  // A fixed moment, so that the date and the time of day are the same in each run.
  ManualClock clock_{DateTime(638'000'000'000'000'000, TimeKind::Utc)};
  std::filesystem::path folder_;
};

constexpr const char* tables[] = {"--crashes", "--lanes", "--bosses", "--ends", "--base"};

struct Options {
  // For races, 0 means not given: each table then takes its own number, such as 30 or 96.
  int races = 0, seed = 1;
  std::string difficulty, track, content;
  std::string table;  // such as "--crashes"; empty: the usual one
};

const Driver* DriverNamed(const std::string& name) {
  for (const Driver& known : drivers) {
    if (name == known.name) return &known;
  }
  throw ArgumentError("there is no driver " + name);
}

Options Read(int argc, char** argv) {
  Options options;
  for (int i = 1; i < argc; ++i) {
    std::string option = argv[i];
    // A table has no value after it; of several, the last one counts. The other options take the
    // next argument as their value.
    if (std::ranges::count(tables, option)) {
      options.table = option;
      continue;
    }
    std::string value = ++i < argc ? argv[i] : "";
    if (option == "--races") {
      // At least 1, so that a given 0 isn't mistaken for the default and no average divides by 0.
      options.races = std::max(1, std::atoi(value.c_str()));
    } else if (option == "--difficulty") {
      options.difficulty = value;
    } else if (option == "--track") {
      options.track = value;
    } else if (option == "--seed") {
      options.seed = std::atoi(value.c_str());
    } else if (option == "--content") {
      options.content = value;
    } else if (option == "--crash-at") {
      // Goes from comma to comma. For 15,50 it reads 15 at 0, finds the comma at 2 and reads 50 at
      // 3; without another comma, min leads to the last character and + 1 to the end. Percents
      // become shares, 0.15 and 0.5.
      for (size_t at = 0; at < value.size(); at = std::min(value.find(',', at), value.size() - 1) + 1)
        crashesAt.push_back(float(std::atof(value.c_str() + at)) / 100);
    } else if (option == "--lane") {
      lane = float(std::atof(value.c_str()));
    } else if (option == "--driver") {
      driver = DriverNamed(value);
    } else {
      throw ArgumentError(
          "usage: race [--races 100] [--difficulty Normal] [--driver average] [--track Coast] "
          "[--crash-at 15,50] [--lane -4.5] [--seed 1] [--content FOLDER] "
          "[--crashes | --lanes | --bosses | --ends | --base]");
    }
  }
  return options;
}

// Looks the name up in the enumeration itself. PrintRaces keeps Career away from here, as that
// stands for no fixed difficulty.
EGameDifficultyLevel DifficultyNamed(const std::string& name) {
  auto level = TypeOf<EGameDifficultyLevel>().EnumeratorValue(name);
  if (!level) throw ArgumentError("there is no difficulty " + name);
  return EGameDifficultyLevel(*level);
}

std::string TrackOf(int level) {
  const std::string address = The::LevelsConfig()->GetLevelConfigByIndex(level)->LevelPrefabAddress();
  // Tracks/Coast becomes Coast. Without a slash rfind gives npos, and + 1 makes it 0: the whole
  // address.
  return address.substr(address.rfind('/') + 1);
}

/// The levels that follow each other, without those of bosses.
std::vector<int> RegularLevels() { return The::LevelsConfig()->GetLevelIndices(false); }

/// Those of the track that is asked for, or all.
std::vector<int> LevelsOf(const Options& options) {
  std::vector<int> levels = RegularLevels();
  if (options.track.empty()) return levels;
  std::erase_if(levels, [&](int level) { return TrackOf(level) != options.track; });
  if (levels.empty()) throw ArgumentError("there is no track " + options.track);
  return levels;
}

/// So many races over these, each as often.
Totals RunInTurn(Game& game, int races) {
  const std::vector<int> levels = RegularLevels();
  Totals all;
  // Goes round: with 10 levels and 12 races the first two are driven twice. Only a multiple of the
  // number of levels gives each the same weight.
  for (size_t i = 0; i < size_t(races); ++i) all.Add(game.Run(levels[i % levels.size()], false));
  return all;
}

void PrintRaces(Game& game, const Options& options) {
  const std::string difficulty = options.difficulty.empty() ? "Normal" : options.difficulty;
  const bool isCareer = difficulty == "Career";
  if (!isCareer) The::GameDifficulty()->SetGameDifficultyOverride(DifficultyNamed(difficulty));
  std::map<std::string, Totals> tracks;  // in a career: difficulties
  Totals all;
  const std::vector<int> levels = LevelsOf(options);
  const int races = options.races > 0 ? options.races : 30;
  for (int i = 0; i < races; ++i) {
    const int track = levels[size_t(i) % levels.size()];
    // Read before the race, because the race may change the difficulty for the next one.
    const std::string name =
        isCareer ? NameOf(The::GameDifficulty()->DifficultyLevelByPlayerSkillCoefficient()) : TrackOf(track);
    Totals result = game.Run(track, isCareer);
    tracks[name].Add(result);
    all.Add(result);
  }
  std::printf("%s, %s driver, %d races\n", difficulty.c_str(), driver->name, all.races);
  std::printf("             wins podium place     time  crash/km bot crash spread  in view passes passed ");
  std::printf(" leads  lost fights stuck\n");
  for (const auto& [name, totals] : tracks) totals.Print(name.c_str());
  all.Print("all");
  all.PrintBots();
}

constexpr const char* difficulties[] = {"Easy", "Normal", "Hard", "VeryHard", "Impossible"};

void PrintEnds(Game& game, const Options& options) {
  const char* before = "{\n";
  for (const char* name : {"clumsy", "average", "good"}) {
    driver = DriverNamed(name);
    // The exchange gives the opening brace the first time and the end of the driver before at
    // later ones; the last driver is closed after the loop.
    std::printf("%s  \"%s\": {\n", std::exchange(before, "\n  },\n"), name);
    for (const char* difficulty : difficulties) {
      The::GameDifficulty()->SetGameDifficultyOverride(DifficultyNamed(difficulty));
      const Totals all = RunInTurn(game, options.races > 0 ? options.races : 96);
      if (difficulty != difficulties[0]) std::printf(",\n");
      all.PrintEnds(difficulty);
      std::fflush(stdout);
    }
  }
  std::printf("\n  }\n}\n");
}

/// Who drives cleanly but for these crashes, over the same tracks.
void PrintCrashes(Game& game, const Options& options) {
  struct Case {
    const char *name, *driver;
    std::vector<float> crashesAt;
  };
  // The first case has to be the one without a crash: its place is what the others are measured
  // against.
  const Case cases[] = {
      {"no crash", "clean", {}},        {"at 10 %", "clean", {0.1f}},
      {"at 30 %", "clean", {0.3f}},     {"at 50 %", "clean", {0.5f}},
      {"at 70 %", "clean", {0.7f}},     {"at 80 %", "clean", {0.8f}},
      {"at 90 %", "clean", {0.9f}},     {"four crashes", "clean", {0.1f, 0.3f, 0.5f, 0.7f}},
      {"never steers", "straight", {}},
  };
  const int races = options.races > 0 ? options.races : 2 * int(RegularLevels().size());
  for (const char* difficulty : difficulties) {
    if (!options.difficulty.empty() && options.difficulty != difficulty) continue;
    The::GameDifficulty()->SetGameDifficultyOverride(DifficultyNamed(difficulty));
    std::printf("%-13s wins podium place costs    time   (%d races each)\n", difficulty, races);
    double clean = 0;
    for (const Case& one : cases) {
      driver = DriverNamed(one.driver);
      crashesAt = one.crashesAt;
      const Totals all = RunInTurn(game, races);
      const double place = double(all.places) / races;
      // A place is at least 1, so 0 means not yet set. With 1.5 for the clean drive and 2.3 for a
      // case, the crash costs 0.8 places.
      if (clean == 0) clean = place;
      std::printf("%-12s %4.0f%% %5.0f%% %5.1f %5.1f %5.1f s\n", one.name, 100.0 * all.wins / races,
                  100.0 * all.podiums / races, place, place - clean, all.seconds / races);
      std::fflush(stdout);
    }
  }
}

/// The place on average of who never steers, by where across the road he is.
void PrintLanes(Game& game, const Options& options) {
  constexpr int lanes = 10;
  constexpr float edge = 4.5f;  // no car gets farther out
  const std::string difficulty = options.difficulty.empty() ? "Normal" : options.difficulty;
  The::GameDifficulty()->SetGameDifficultyOverride(DifficultyNamed(difficulty));
  driver = DriverNamed("straight");
  const int races = options.races > 0 ? options.races : 12;
  // From -4.5 for 0 to 4.5 for 9, a metre apart; lanes and edge have to change together.
  auto laneOf = [](int i) { return float(i) - edge; };
  std::printf("%s, %d races each\n%-12s", difficulty.c_str(), races, "");
  for (int i = 0; i < lanes; ++i) std::printf(" %5.1f", laneOf(i));
  std::printf("  m to the right\n");
  for (int level : LevelsOf(options)) {
    std::printf("%-12s", TrackOf(level).c_str());
    for (int i = 0; i < lanes; ++i) {
      lane = laneOf(i);
      Totals all;
      for (int race = 0; race < races; ++race) all.Add(game.Run(level, false));
      std::printf(" %5.1f", double(all.places) / races);
      std::fflush(stdout);
    }
    std::printf("\n");
  }
}

void PrintBosses(Game& game, const Options& options) {
  const int races = options.races > 0 ? options.races : 12;
  std::printf("%s driver, %d races each\n             wins    time  boss ahead at the end\n", driver->name,
              races);
  for (int boss = 0; boss <= BossFightHelper::MaxBossIndex(); ++boss) {
    Totals all;
    for (int i = 0; i < races; ++i) all.Add(game.RunAgainst(boss));
    // Takes the first kind of bot for the boss, so it rests on him being the only one in the race.
    // More than 0 means that he was ahead.
    std::printf("%-12s %4.0f%% %5.1f s %5.0f m\n",
                BossFightHelper::GetBossParameters(boss).Name.defaultText.c_str(), 100.0 * all.wins / races,
                all.seconds / races, all.atFinish.begin()->second / races);
    std::fflush(stdout);
  }
}

void PrintBase(Game& game, const Options& options) {
  const int tries = options.races > 0 ? options.races : 20;
  int wins = 0;
  for (int i = 0; i < tries; ++i) {
    const Game::BaseResult result = game.RunBase();
    wins += result.isWon;
    std::printf("%s  %2d of %d targets, %3d shots left, %d crashes, %4.1f s\n",
                result.isWon ? "won " : "lost", result.destroyed, result.needed, result.shotsLeft,
                result.crashes, result.seconds);
    std::fflush(stdout);
  }
  std::printf("%s driver: %.0f%% won\n", driver->name, 100.0 * wins / tries);
}

void Play(const Options& options) {
  PrintLogFrom(LogLevel::Assertion);
  // Comes before the game is made, so that whatever its start draws from these rules follows from
  // the seed too.
  Random::Rules().Seed(uint64_t(options.seed));
  Game game(options.content);
  if (options.table == "--lanes") return PrintLanes(game, options);
  if (options.table == "--bosses") return PrintBosses(game, options);
  if (options.table == "--base") return PrintBase(game, options);
  if (options.table == "--ends") return PrintEnds(game, options);
  if (options.table == "--crashes") return PrintCrashes(game, options);
  PrintRaces(game, options);
}

}  // namespace

int main(int argc, char** argv) {
  try {
    // Read stands inside the try, so wrong arguments end like a failed race, with a line on stderr
    // and 1. The game that Play made is gone by then.
    Play(Read(argc, argv));
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
