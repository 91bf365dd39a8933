/*
 * Checks how configs and data banks are loaded, looked up and changed by JSON texts that come from
 * outside. Most tests take a shipped asset or a bank made by hand, import a text and compare the
 * fields, and broken texts must fail or be reported without disturbing the rest. Lookups are
 * tested with missing, duplicate and out-of-range input, mostly to see which fallback they choose.
 * Expected complaints are taken out of the log with TakeLog as the tests go. The seeded random
 * generator is tested on its own, with its state held by the test.
 */
#include "Sources/Common/Localization/LocalizationDataConfig.h"
#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/Data/Car/CarMovementExportImport.h"
#include "Sources/game/Data/Countries/CountriesBank.h"
#include "Sources/game/Data/Countries/CountryFlagProvider.h"
#include "Sources/game/Data/Nicknames/NicknamesBank.h"
#include "Sources/game/Leaderboards/UI/EditNicknameDialog.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Parameters/AIParameters.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/Boosters/BoosterDefinitions.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/Parameters/BundlesParameters.h"
#include "Sources/game/Parameters/CameraParameters.h"
#include "Sources/game/Parameters/DeviceTierConfigs/EAndroidSdkVersion.h"
#include "Sources/game/Parameters/DeviceTierConfigs/GraphicsParametersByDeviceTiers.h"
#include "Sources/game/RemoteConfigs/RandomGenerator.h"
#include "Sources/game/RemoteConfigs/RemoteConfigRecords.h"
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"
#include "engine/assets/Assets.h"
#include "engine/storage/Files.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "packages/base/Runtime/Serialization/SerializableDictionary.h"
#include "tests/Sources/game/GameContent.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia::Velodash;
namespace base = RiruzuraVozav::Base;

namespace {

// The generator keeps no state of its own: it reads and writes the caller's variable, which must
// outlive it.
RandomGenerator Generator(int& state) {
  return RandomGenerator([&] { return state; }, [&](int next) { state = next; });
}

}  // namespace

// The sequence must not change, since a stored state has to continue in the same way. From 0 the
// steps follow x * 1103515245 + 12345 modulo 2^31, and each result is also the next state.
TEST(RandomGeneratorTest, ASeedAlwaysGivesTheSameNumbers) {
  int state = 0;
  RandomGenerator random = Generator(state);
  EXPECT_EQ(random.Next(), 12345);
  EXPECT_EQ(random.Next(), 1406932606);
  EXPECT_EQ(random.Next(), 654583775);
  EXPECT_EQ(state, 654583775);
  // Equal bounds leave one possible number, and that is returned.
  EXPECT_EQ(random.Range(5, 5), 5);
}

// The seed is fixed, so 500 draws give the same sets in every run, enough for each allowed value
// to appear.
TEST(RandomGeneratorTest, ItNeverPicksWhatIsExcludedOrWeighsNothing) {
  int state = 7;
  RandomGenerator random = Generator(state);
  std::set<int> numbers, indices;
  const int weights[] = {0, 3, 0, 1};
  // Both bounds belong to the range, so 9 is expected, while the excluded 2 and 3 are not.
  for (int i = 0; i < 500; ++i) numbers.insert(random.Range(0, 9, std::array{2, 3}));
  for (int i = 0; i < 500; ++i) {
    indices.insert(random.GetWeightedRandomIndex(4, [&](int index) { return weights[index]; }));
  }
  EXPECT_EQ(numbers, (std::set{0, 1, 4, 5, 6, 7, 8, 9}));
  EXPECT_EQ(indices, (std::set{1, 3}));
  // When every number is excluded, or there is nothing to weigh, an error is thrown instead of a
  // wrong pick or an endless search.
  EXPECT_THROW(random.Range(0, 1, std::array{0, 1}), ArgumentError);
  EXPECT_THROW(random.GetWeightedRandomIndex(0, [](int) { return 1; }), ArgumentError);
  // A shuffle may change only the order, so sorting must give the same four numbers back.
  std::vector shuffled = random.Shuffle(std::vector{1, 2, 3, 4});
  std::ranges::sort(shuffled);
  EXPECT_EQ(shuffled, (std::vector{1, 2, 3, 4}));
}

TEST(RemoteConfigRecordsTest, ANewVersionIsTheSameTest) {
  // The version is left out of the comparison, while the test and the group decide.
  EXPECT_EQ((AbTestInfo{"1.0", "Prices", "Low"}), (AbTestInfo{"1.1", "Prices", "Low"}));
  // A group of blanks counts as no group, and the text then names no test at all.
  EXPECT_EQ((AbTestInfo{"1.0", "Prices", " "}.ToText()), "V: 1.0 no-test");
  EXPECT_EQ((AbTestInfo{"1.0", "Prices", "Low"}.ToText()), "V: 1.0 Prices/Low");
  EXPECT_TRUE(ConfigVersionInfo().IsEmpty());
}

using ConfigsTest = Running;

namespace {

// Both kinds of config holders with a common logger. Nothing is loaded until PreloadAsync is
// called.
struct Holders {
  Ref<base::ILogger> logger = base::MakeAreaLogger("[Test]", "", "");
  Ref<ConfigsHolder> parameters = New<ParametersConfigsHolder>(logger), banks = New<DataBanksHolder>(logger);

  // Names every expected type that neither holder has, parameters first. Before the preload that
  // is the full list.
  std::vector<std::string> Missing() const {
    std::vector<std::string> missing;
    for (std::string_view name : ParametersConfigsHolder::ParametersConfigTypes())
      if (!parameters->Find(name)) missing.emplace_back(name);
    for (std::string_view name : DataBanksHolder::DataBankTypes())
      if (!banks->Find(name)) missing.emplace_back(name);
    return missing;
  }
};

}  // namespace

// Each case spoils one file out of 49: two are missing, one is broken JSON and one holds data
// under the name of another bank. The other 48 must load all the same.
TEST(ConfigsHolderTest, AFaultyFileCostsNoOtherConfig) {
  EXPECT_EQ(ParametersConfigsHolder::ParametersConfigTypes().size() + DataBanksHolder::DataBankTypes().size(),
            49u);
  struct Case {
    const char *folder, *name;
    std::optional<std::string> text;  // none: the file is missing
    const char* error;
  };
  for (const Case& c :
       {Case{"Parameters", "AdsParameters", {}, "Can't load config: <b>AdsParameters Failed</b>"},
        {"DataBanks", "BossBank", {}, "Can't load data bank of type BossBank"},
        {"Parameters", "BundlesParameters", "{ oops", "Can't load config: <b>BundlesParameters"},
        {"DataBanks", "CountriesBank", R"({"NicknamesBank": {}})", "data bank of type CountriesBank"}}) {
    SCOPED_TRACE(c.name);
    TemporaryFolder folder;
    // Errors have to be taken from the log by the test, so an unexpected one can't pass unnoticed.
    Driver game(
        {.contentFolder = GameContentWith(folder.path, {{Format("{0}/{1}.json", c.folder, c.name), c.text}}),
         .mustTakeFrom = LogLevel::Error});
    Holders holders;
    // Shows that nothing is found beforehand, so whatever is found later came from the preload.
    EXPECT_EQ(holders.Missing().size(), 49u);
    for (const Ref<ConfigsHolder>& holder : {holders.banks, holders.parameters}) {
      holder->PreloadAsync().Forget();
      holder->PreloadAsync().Forget();  // only waits
    }
    game.WaitUntil(
        [&] { return holders.banks->HasCompletedPreload() && holders.parameters->HasCompletedPreload(); },
        "all configs were tried");
    // Compares the whole list, so it would also reveal a second config that was lost along with
    // the faulty one.
    EXPECT_EQ(holders.Missing(), std::vector<std::string>{c.name});
    std::string log = game.TakeLog();
    size_t line = log.find(c.error);
    EXPECT_NE(line, std::string::npos) << log;
    // Searches on from behind the start of the first complaint: 15 characters are enough to pass
    // its own "Can't load", so any further match would be a second failure.
    EXPECT_EQ(log.find("Can't load", line + 15), std::string::npos) << log;
  }
}

TEST_F(ConfigsTest, ADeviceGetsTheBestPictureItIsStrongEnoughFor) {
  Ref<base::ILogger> logger = base::MakeAreaLogger("[Test]", "", "");
  Ref<GraphicsParametersByDeviceTiers> tiers = New<GraphicsParametersByDeviceTiers>();
  auto best = [&](int ram, float gflops) {
    return tiers->GetBestSuitableGraphicsParameters(*logger, true, ram, gflops).graphicsTierType;
  };
  // Without any tiers there are still usable parameters, with 30 frames per second, even for a
  // very strong device.
  EXPECT_EQ(tiers->GetBestSuitableGraphicsParameters(*logger, true, 9000, 9000).targetFPS, 30);
  TakeLog();
  tiers = Assets::Get<GraphicsParametersByDeviceTiers>("Parameters/GraphicsParametersByDeviceTiers");
  EXPECT_EQ(best(1000, 10), EGraphicsTierType::Low);
  // The same speed with 4000 and 16000 of memory gives Medium and Ultra, so a fast processor
  // doesn't make up for too little memory.
  EXPECT_EQ(best(4000, 5000), EGraphicsTierType::Medium);
  EXPECT_EQ(best(16000, 5000), EGraphicsTierType::Ultra);
}

TEST_F(ConfigsTest, LevelsArePlayedInTheOrderOfTheText) {
  Ref<LevelsConfig> levels = LevelsConfig::Instance();
  std::string first = levels->GetLevelConfigByIndex(0)->LevelPrefabAddress();
  std::string second = levels->GetLevelConfigByIndex(1)->LevelPrefabAddress();
  // An export that is imported again must leave the order as it was.
  levels->ImportFromJson(levels->ExportToJson());
  EXPECT_EQ(levels->GetLevelConfigByIndex(0)->LevelPrefabAddress(), first);
  // The text decides both order and number: the former second level becomes the first and only
  // one. The unknown address is logged and skipped, so index 1 is now out of range. The doubled
  // braces are literal ones for Format.
  levels->ImportFromJson(Format(R"({{"LevelDatas": [{{"LevelPrefabAddress": "{0}"}},
                                                    {{"LevelPrefabAddress": "Nowhere"}}]}})",
                                second));
  EXPECT_EQ(levels->LevelsCount(), 1);
  EXPECT_EQ(levels->GetLevelConfigByIndex(0)->LevelPrefabAddress(), second);
  EXPECT_THROW(levels->GetLevelConfigByIndex(1), RangeError);
  EXPECT_NE(TakeLog().find("Can't find level with prefab name <b>Nowhere</b>"), std::string::npos);
}

TEST_F(ConfigsTest, ACountryOfARegionIsShownAsTheRegion) {
  Ref<CountriesBank> bank = New<CountriesBank>();
  bank->countries = {{"DE"}, {"EU"}, {"US"}};
  // The region lists its country in small letters while the bank has capitals, so the lookup must
  // ignore case. DE is a country of its own in the bank, yet EU is returned for it.
  bank->regions = {{"EU", {"de"}}};
  struct Case {
    const char *asked, *shown;
  };
  for (Case c : {Case{"de", "EU"}, {"eu", "EU"}, {"US", "US"}}) {
    EXPECT_EQ(bank->GetCountryOrRegion(c.asked)->ID, c.shown) << c.asked;
  }
  // An unknown code gives an empty result, both here and for the flags below, and no default
  // country.
  EXPECT_FALSE(bank->GetCountryOrRegion("xx"));
  TakeLog();
  Ref<CountryFlagProvider> flags = Assets::Get<CountryFlagProvider>("DataBanks/CountryFlagProvider");
  EXPECT_EQ(flags->GetFlag("de").Address(), "UI/Flags/DE");
  EXPECT_FALSE(flags->GetFlag("xx"));
}

TEST_F(ConfigsTest, NicknamesAvoidThoseThatAreTaken) {
  Ref<NicknamesBank> bank = New<NicknamesBank>();
  // The blank adjective must never be used, which leaves Red as the only choice and makes the
  // names predictable.
  bank->adjectives = {"Red", " "};
  bank->maleNames = {"Fox"};
  bank->femaleNames = {"Wren"};
  EXPECT_EQ(bank->GenerateNickname(NicknameGender::Any, {"RedFox"}), "RedWren");
  // Only Fox is male, so every combination is taken. A taken name is returned then, in preference
  // to none or to an endless search.
  EXPECT_EQ(bank->GenerateNickname(NicknameGender::Male, {"RedFox"}), "RedFox") << "all are taken";
  bank->addDigitsToGenerated = true;
  // An absurd number of digits is limited to 9, so RedFox with its 6 letters grows to 15.
  bank->generatedDigitsCount = 1'000'000'000;
  EXPECT_EQ(bank->GenerateNickname(NicknameGender::Male).size(), 6u + 9);
  bank->uniqueNicknames = {{"DE", {"Kero"}}, {"FR", {"Mila"}}};
  // A country's own names come first. SE has none, so names of other countries are used, and with
  // Kero taken that leaves Mila. DE has a list, and when it is used up the answer is empty and not
  // a foreign name.
  EXPECT_EQ(bank->GetRandomUniqueNickname("DE"), "Kero");
  EXPECT_EQ(bank->GetRandomUniqueNickname("SE", {"Kero"}), "Mila");
  EXPECT_EQ(bank->GetRandomUniqueNickname("DE", {"Kero"}), "");
  TakeLog();
}

TEST_F(ConfigsTest, ANewPlayersNicknameIsOneThatHeCouldHaveTyped) {
  const auto bank = Assets::Get<NicknamesBank>("DataBanks/NicknamesBank");
  const EditNicknameDialog::Parameters limits;
  // The names are random, so many are drawn and checked against the same default limits that the
  // dialog applies to typed ones.
  for (int i = 0; i < 1000; ++i) {
    const std::string nickname = bank->GenerateNickname(NicknameGender::Any);
    EXPECT_EQ(EditNicknameDialog::Check(nickname, limits.MinLength, limits.MaxLength),
              EditNicknameDialog::NicknameFault::None)
        << nickname;
  }
}

TEST_F(ConfigsTest, BundlesReadTheirListsInBothWays) {
  Ref<BundlesParameters> bundles = New<BundlesParameters>();
  // Four ways to write an absent list: a plain array, null, a wrapped array and an object without
  // the expected field. None of them may cost the bundle its label.
  for (const char* none : {"[]", "null", R"({"data": []})", R"({"other": 1})"}) {
    bundles->ImportFromJson(
        R"({"Bundles": {"0": {"Label": "Maps", "HardLoadRestrictions": )" + std::string(none) + "}}}", {},
        base::EJsonType::General);
    EXPECT_EQ(bundles->data.Bundles[0].Label, "Maps") << none;
    // The text doesn't mention this field, so it keeps its default.
    EXPECT_EQ(bundles->data.MaxConcurrentDownloads, 4);
  }
}

// Such a list is written as an object whose keys are positions, which lets gaps stay empty.
TEST_F(ConfigsTest, ListsOfReferencesKeepTheirPlaces) {
  struct Team {
    std::vector<Ref<SerializableRestriction>> members;
  } team;
  const json::Converter& converter = base::JsonReferenceListConverter();
  json::Settings settings;
  // Reads into the same list each time, so a result would also show elements left over from the
  // text before. An x is an object and a dash an empty place.
  auto read = [&](const char* text) {
    json::General general(settings);
    converter.Read(json::Parse(text), PlaceOf(team.members), general);
    std::string found;
    for (const auto& member : team.members) found += member ? 'x' : '-';
    return found;
  };
  struct Case {
    const char *text, *found;
  };
  // Keys 2 and 0 give three places with a gap at 1. A repeated key 1 doesn't overwrite: the second
  // object moves on to place 2.
  for (const Case& c : {Case{R"({"2": {"$type": "AlwaysTrue"}, "0": {"$type": "AlwaysTrue"}})", "x-x"},
                        {R"({"1": {"$type": "AlwaysTrue"}, "1": {"$type": "AlwaysTrue"}})", "-xx"},
                        {"{}", ""},
                        {"null", ""}})
    EXPECT_EQ(read(c.text), c.found) << c.text;
  // A key must be a number of reasonable size. The huge one is refused, as it would otherwise ask
  // for two billion places.
  for (const char* bad : {R"({"a": null})", R"({"2000000000": null})", "[]"})
    EXPECT_THROW(read(bad), json::Error) << bad;
  // On writing, the gap before position 1 is kept as an explicit null, so reading the text again
  // gives the same places.
  read(R"({"1": {"$type": "AlwaysTrue"}})");
  json::General general(settings);
  EXPECT_EQ(converter.Write(PlaceOf(team.members), general).ToText(),
            R"({"0":null,"1":{"$type":"AlwaysTrue"}})");
}

// The entries are stored as a list of K and V pairs under one field, and reading followed by
// writing must give the same text.
TEST_F(ConfigsTest, DictionariesHaveShortNamesInManifests) {
  RiruzuraVozav::JsonUtils::SerializableDictionary<std::string, int> files;
  const json::Converter& converter = SerializableDictionaryJsonConverter();
  json::Settings settings;
  auto read = [&](const char* text) {
    json::General general(settings);
    converter.Read(json::Parse(text), PlaceOf(files), general);
    return converter.Write(PlaceOf(files), general).ToText();
  };
  const char* two = R"({"_serialized":[{"K":"a","V":1},{"K":"b","V":2}]})";
  EXPECT_EQ(read(two), two);
  EXPECT_EQ(files.Get()->at("b"), 2);
  // Unknown fields are passed over, the later of two equal keys wins with 3, and a missing value
  // becomes 0.
  EXPECT_EQ(read(R"({"x": 1, "_serialized": [{"K": "a", "V": 1}, {"K": "a", "y": 0, "V": 3}, {"K": "c"}]})"),
            R"({"_serialized":[{"K":"a","V":3},{"K":"c","V":0}]})");
  // A missing list and a null text are kept apart: the first is written as an empty list, the
  // second as null.
  EXPECT_EQ(read("{}"), R"({"_serialized":[]})");
  EXPECT_EQ(read("null"), R"({"_serialized":null})");
  for (const char* bad : {"[]", R"({"_serialized": 3})", R"({"_serialized": [3]})"})
    EXPECT_THROW(read(bad), json::Error) << bad;
}

TEST_F(ConfigsTest, RemoteMovementChangesTheBotsOfTheRace) {
  auto movement = Assets::Get<CarMovementExportImport>("Parameters/CarMovementExportImport");
  auto ai = Assets::Get<AIParameters>("Parameters/AIParameters");
  EXPECT_EQ(ai->AICarProfiles.size(), 7u);
  // A reference into the profile that the race uses, so the imports below are seen through it
  // without another lookup.
  const CarMovementParameters& hare = *ai->AICarProfiles[0].aiCarProfile->movementParameters;
  float torque = hare.MotorTorqueRange.max;
  // Variants aren't matched with the profiles by position: the third one in the text is what
  // reaches the first profile. Empty objects leave their variants as they are.
  movement->ImportFromJson(R"({"Player": {"MaxSpeed": 240}, "BotVariants": [{}, {},
                               {"MaxSpeed": 250, "SpeedRangeMultiplier": 1.5}]})",
                           {}, base::EJsonType::General);
  EXPECT_EQ(movement->Player->MaxSpeedKMPerHour, 240);
  EXPECT_EQ(hare.MaxSpeedKMPerHour, 250);
  // The multiplier is worked into the torque once, during the import. Afterwards it reads 1 again,
  // so it can't be applied twice.
  EXPECT_EQ(hare.MotorTorqueRange.max, torque * 1.5f);
  EXPECT_EQ(hare.SpeedRangeMultiplier(), 1);
  TakeLog();
  // One variant is too few for the bots. The variant itself takes the 100, but the mismatch is
  // logged and the profile keeps its 250.
  movement->ImportFromJson(R"({"BotVariants": [{"MaxSpeed": 100}]})", {}, base::EJsonType::General);
  EXPECT_NE(TakeLog().find("Не совпадает"), std::string::npos);
  EXPECT_EQ(movement->BotVariants[0]->MaxSpeedKMPerHour, 100);
  EXPECT_EQ(hare.MaxSpeedKMPerHour, 250);
  // Zero, a number too large for a float and a negative multiplier are refused. The last text has
  // a valid first variant, and even that must have no effect.
  for (const char* bad : {R"({"Player": {"MaxSpeed": 0}})", R"({"Player": {"MaxSpeed": 1e308}})",
                          R"({"BotVariants": [{}, {"SpeedRangeMultiplier": -1}]})"}) {
    EXPECT_THROW(movement->ImportFromJson(bad, {}, base::EJsonType::General), json::Error) << bad;
  }
  EXPECT_EQ(movement->BotVariants[0]->MaxSpeedKMPerHour, 100) << "all or nothing";
  movement->Player->MaxSpeedKMPerHour = 0;  // as a test of variants may do
  // The getter has a lower limit of 50, so a zero written straight into the field can't stop the
  // car.
  EXPECT_GE(movement->Player->MaxSpeed(), 50);
}

TEST_F(ConfigsTest, BoostersAreChangedByTheirKind) {
  auto boosters = Assets::Get<BoostersParameters>("Parameters/BoostersParameters");
  auto read = [&](const char* text) { boosters->ImportFromJson(text, {}, base::EJsonType::General); };
  auto shield = boosters->GetBoosterDefinitionByBoosterType(EBoosterType::Shield);
  auto nitro = boosters->GetBoosterDefinitionByBoosterType(EBoosterType::Nitro);
  std::string before = nitro->ExportToJson();
  // Every definition is JSON inside a string, matched by its type and not by its position. Type 7
  // has no definition here, so it is logged and skipped, and the shield of type 0 still gets its 4
  // charges.
  read(R"({"boostersConfigInternalData": {"BoostersEnabled": false}, "boosterDefinitionsDataJsons": [
           {"boosterType": 7, "boosterDefinitionInternalDataJson": "{}"},
           {"boosterType": 0, "boosterDefinitionInternalDataJson": "{\"numberOfChargesAllowedToUsePerLevel\": 4}"}]})");
  EXPECT_NE(TakeLog().find("Can't find BoosterDefinition of type: CrashNitro"), std::string::npos);
  EXPECT_EQ(shield->NumberOfChargesAllowedToUsePerLevel(), 4);
  // Nitro wasn't mentioned, so its whole export must be the same as before.
  EXPECT_EQ(nitro->ExportToJson(), before);
  EXPECT_THROW(read("{}"), json::Error) << "without the main record";
  // The first definition is valid and the second is broken. Everything must be parsed before
  // anything is applied, or the shield would lose its 4 charges to the empty text.
  EXPECT_THROW(read(R"({"boostersConfigInternalData": {}, "boosterDefinitionsDataJsons": [
           {"boosterType": 0, "boosterDefinitionInternalDataJson": "{}"},
           {"boosterType": 1, "boosterDefinitionInternalDataJson": "{\"isEnabled\": oops"}]})"),
               json::Error);
  EXPECT_FALSE(boosters->internalData.BoostersEnabled) << "a text that fails changes nothing";
  EXPECT_EQ(shield->NumberOfChargesAllowedToUsePerLevel(), 4);
  // A repeated type would make the lookup by type ambiguous, so the validation names it.
  EXPECT_EQ(BoostersParameters::ValidateBoosterDefinitions({nitro, shield, nitro}),
            "Same Booster Type in array: NitroBoosterDefinition");
}

// The keys 0 and 1 in the text are just positions. The id inside picks the frame, so the entry at
// 0 changes the frame at 1.
TEST_F(ConfigsTest, AvatarsAndFramesAreChangedByTheirIds) {
  auto bank = Assets::Get<PlayerAccountBank>("DataBanks/PlayerAccountBank");
  const auto& frames = bank->frames->ItemsT();
  std::string first = frames[0]->LocalizedName().defaultText;
  bank->ImportFromJson(
      Format(R"({{"frames": {{"0": {{"id": {0}, "unlockSource": 100}}, "1": {{"id": 4040}}}}}})",
             frames[1]->ID()),
      {}, base::EJsonType::General);
  EXPECT_EQ(frames[0]->LocalizedName().defaultText, first);
  // The text gives no name for this frame, so the default name replaces the old one: an entry
  // replaces the record and isn't merged into it.
  EXPECT_EQ(frames[1]->LocalizedName().defaultText, "Avatar Frame");
  EXPECT_EQ(frames[1]->UnlockSource(), EUnlockSource::Unavailable);
  EXPECT_NE(TakeLog().find("Can't find PlayerAvatarFrame with ID: 4040"), std::string::npos);
}

TEST_F(ConfigsTest, AnAndroidBetweenTwoVersionsCountsAsTheEarlier) {
  // 24 falls between known versions and goes down to 23, and 36 goes down to 35. Below the lowest
  // there is nothing earlier, so 18 counts as 19.
  for (auto [level, version] : {std::pair{18, 19}, {24, 23}, {33, 33}, {36, 35}}) {
    DeviceProfile device = Device::Profile();
    device.systemApi = level;
    Device::SetProfile(device);
    EXPECT_EQ(int(EAndroidSdkVersionExtension::GetAndroidSDKVersion()), version) << level;
  }
}

// The kind alone isn't enough: boosters are told apart by their booster type, and unlockable items
// by their item type.
TEST_F(ConfigsTest, ARewardIsShownByItsKind) {
  Ref<RewardItemsUIContentConfig> config = New<RewardItemsUIContentConfig>();
  using enum ERewardItemType;
  config->rewardItemsUIContentData = {{.RewardItemType = Booster,
                                       .BoosterType = EBoosterType::Nitro,
                                       .UIContentPrefab = AssetRef<SceneObject>("Nitro")},
                                      {.RewardItemType = Booster,
                                       .BoosterType = EBoosterType::Shield,
                                       .UIContentPrefab = AssetRef<SceneObject>("Shield")},
                                      {.RewardItemType = UnlockableItem,
                                       .ItemType = EUnlockableItemType::Skin,
                                       .UIContentPrefab = AssetRef<SceneObject>("Skin")}};
  // No booster type is given, so its default applies, and that one is the shield.
  EXPECT_EQ(config->GetUIContentAssetReference({.RewardItemType = Booster}).Address(), "Shield");
  // Tires have no entry. The result is an empty reference, and not the skin that shares the reward
  // type.
  EXPECT_FALSE(config->GetUIContentAssetReference(
      {.RewardItemType = UnlockableItem, .ItemType = EUnlockableItemType::Tire}));
}

TEST_F(ConfigsTest, EveryLanguageTranslatesTextsThatExist) {
  using namespace Ortavia::Localization;
  Ref<LocalizationDataConfig> config =
      Assets::Get<LocalizationDataConfig>("DataBanks/LocalizationDataConfig");
  // Collects the character behind each opening brace, so "{1} of {0}" gives 0 and 1. A set ignores
  // order and repetition, which translations may change freely.
  auto places = [](const std::string& text) {
    std::set<char> found;
    for (size_t at = 0; (at = text.find('{', at)) != text.npos;) found.insert(text[++at]);
    return found;
  };
  std::map<std::string, std::set<char>> english;
  for (const LocalizedStringData& text : *config->TryGetLocalizedString(ELocaleLanguage::English))
    english[text.key] = places(text.localizedString);
  // Every language must have texts, and each of its keys must exist in English with the same
  // placeholders. A key that a language lacks isn't noticed here, since only its own texts are
  // walked through.
  for (const Enumerator& language : TypeOf<ELocaleLanguage>().enumerators) {
    const auto* texts = config->TryGetLocalizedString(ELocaleLanguage(language.value));
    ASSERT_TRUE(texts) << language.name;
    for (const LocalizedStringData& text : *texts) {
      ASSERT_TRUE(english.contains(text.key)) << language.name << ": " << text.key;
      EXPECT_EQ(places(text.localizedString), english[text.key]) << language.name << ": " << text.key;
    }
  }
}
