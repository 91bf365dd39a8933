#include "Sources/Common/Localization/LocalizationDataConfig.h"
#include "Sources/game/Data/Account/CountriesBank.h"
#include "Sources/game/Data/Account/NicknamesBank.h"
#include "Sources/game/Levels/LevelsConfig.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/CameraParameters.h"
#include "Sources/game/Parameters/ContentParameters.h"
#include "Sources/game/Parameters/GraphicsParameters.h"
#include "Sources/game/RemoteConfigs/RandomGenerator.h"
#include "Sources/game/RemoteConfigs/RemoteConfigRecords.h"
#include "Sources/game/Rewards/RewardItemsUIContentConfig.h"
#include "engine/assets/Assets.h"
#include "engine/host/Screen.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia::Velodash;
namespace base = RiruzuraVozav::Base;

namespace {

RandomGenerator Generator(int& state) {
  return RandomGenerator([&] { return state; }, [&](int next) { state = next; });
}

}  // namespace

TEST(RandomGeneratorTest, ASeedAlwaysGivesTheSameNumbers) {
  int state = 0;
  RandomGenerator random = Generator(state);
  EXPECT_EQ(random.Next(), 12345);
  EXPECT_EQ(random.Next(), 1406932606);
  EXPECT_EQ(random.Next(), 654583775);
  EXPECT_EQ(state, 654583775);
  EXPECT_EQ(random.Range(5, 5), 5);
}

TEST(RandomGeneratorTest, ItNeverPicksWhatIsExcludedOrWeighsNothing) {
  int state = 7;
  RandomGenerator random = Generator(state);
  std::set<int> numbers, indices;
  const int weights[] = {0, 3, 0, 1};
  for (int i = 0; i < 500; ++i) numbers.insert(random.Range(0, 9, std::array{2, 3}));
  for (int i = 0; i < 500; ++i) {
    indices.insert(random.GetWeightedRandomIndex(4, [&](int index) { return weights[index]; }));
  }
  EXPECT_EQ(numbers, (std::set{0, 1, 4, 5, 6, 7, 8, 9}));
  EXPECT_EQ(indices, (std::set{1, 3}));
  EXPECT_THROW(random.Range(0, 1, std::array{0, 1}), ArgumentError);
  EXPECT_THROW(random.GetWeightedRandomIndex(0, [](int) { return 1; }), ArgumentError);
  std::vector shuffled = random.Shuffle(std::vector{1, 2, 3, 4});
  std::ranges::sort(shuffled);
  EXPECT_EQ(shuffled, (std::vector{1, 2, 3, 4}));
}

TEST(RemoteConfigRecordsTest, ANewVersionIsTheSameTest) {
  EXPECT_EQ((AbTestInfo{"1.0", "Prices", "Low"}), (AbTestInfo{"1.1", "Prices", "Low"}));
  EXPECT_EQ((AbTestInfo{"1.0", "Prices", " "}.ToText()), "V: 1.0 no-test");
  EXPECT_EQ((AbTestInfo{"1.0", "Prices", "Low"}.ToText()), "V: 1.0 Prices/Low");
  EXPECT_TRUE(ConfigVersionInfo().IsEmpty());
}

using ConfigsTest = Running;

TEST_F(ConfigsTest, OneMissingFileIsOneErrorLine) {
  Ref<base::ILogger> logger = base::MakeAreaLogger("[Test]", "", "");
  Ref<DataBanksHolder> banks = New<DataBanksHolder>(logger);
  EXPECT_FALSE(banks->HasPreloadedType(TypeOf<CountriesBank>()));
  banks->PreloadAsync().Forget();
  banks->PreloadAsync().Forget();  // only waits
  WaitUntil([&] { return banks->HasCompletedPreload(); }, "all banks are there");
  std::string log = TakeLog();
  int missing = 0, present = 0;
  for (std::string_view type : DataBanksHolder::DataBankTypes()) {
    bool isThere = bool(banks->Find(type));
    size_t line = log.find("Can't load data bank of type " + std::string(type));
    EXPECT_EQ(isThere, line == std::string::npos) << type;
    if (!isThere)
      EXPECT_EQ(log.find("Can't load data bank of type " + std::string(type), line + 1), std::string::npos);
    ++(isThere ? present : missing);
  }
  EXPECT_GT(present, 10);
  EXPECT_EQ(present + missing, 18);
}

TEST_F(ConfigsTest, ADeviceGetsTheBestPictureItIsStrongEnoughFor) {
  Ref<base::ILogger> logger = base::MakeAreaLogger("[Test]", "", "");
  Ref<GraphicsParametersByDeviceTiers> tiers = New<GraphicsParametersByDeviceTiers>();
  auto best = [&](int ram, float gflops) {
    return tiers->GetBestSuitableGraphicsParameters(*logger, true, ram, gflops).graphicsTierType;
  };
  EXPECT_EQ(tiers->GetBestSuitableGraphicsParameters(*logger, true, 9000, 9000).targetFPS, 30);
  TakeLog();
  tiers = Assets::Get<GraphicsParametersByDeviceTiers>("Parameters/GraphicsParametersByDeviceTiers");
  EXPECT_EQ(best(1000, 10), EGraphicsTierType::Low);
  EXPECT_EQ(best(4000, 5000), EGraphicsTierType::Medium);
  EXPECT_EQ(best(16000, 5000), EGraphicsTierType::Ultra);
}

TEST_F(ConfigsTest, LevelsArePlayedInTheOrderOfTheText) {
  Ref<LevelsConfig> levels = LevelsConfig::Instance();
  std::string first = levels->GetLevelConfigByIndex(0)->LevelPrefabAddress();
  std::string second = levels->GetLevelConfigByIndex(1)->LevelPrefabAddress();
  levels->ImportFromJson(levels->ExportToJson());
  EXPECT_EQ(levels->GetLevelConfigByIndex(0)->LevelPrefabAddress(), first);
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
  bank->regions = {{"EU", {"de"}}};
  struct Case {
    const char *asked, *shown;
  };
  for (Case c : {Case{"de", "EU"}, {"eu", "EU"}, {"US", "US"}}) {
    EXPECT_EQ(bank->GetCountryOrRegion(c.asked)->ID, c.shown) << c.asked;
  }
  EXPECT_FALSE(bank->GetCountryOrRegion("xx"));
  TakeLog();
  Ref<CountryFlagProvider> flags = Assets::Get<CountryFlagProvider>("DataBanks/CountryFlagProvider");
  EXPECT_EQ(flags->GetFlag("de").Address(), "UI/Flags/DE");
  EXPECT_FALSE(flags->GetFlag("xx"));
}

TEST_F(ConfigsTest, NicknamesAvoidThoseThatAreTaken) {
  Ref<NicknamesBank> bank = New<NicknamesBank>();
  bank->adjectives = {"Red", " "};
  bank->maleNames = {"Fox"};
  bank->femaleNames = {"Wren"};
  EXPECT_EQ(bank->GenerateNickname(NicknameGender::Any, {"RedFox"}), "RedWren");
  EXPECT_EQ(bank->GenerateNickname(NicknameGender::Male, {"RedFox"}), "RedFox") << "all are taken";
  bank->uniqueNicknames = {{"DE", {"Kero"}}, {"FR", {"Mila"}}};
  EXPECT_EQ(bank->GetRandomUniqueNickname("DE"), "Kero");
  EXPECT_EQ(bank->GetRandomUniqueNickname("SE", {"Kero"}), "Mila");
  EXPECT_EQ(bank->GetRandomUniqueNickname("DE", {"Kero"}), "");
  TakeLog();
}

TEST_F(ConfigsTest, BundlesReadTheirListsInBothWays) {
  Ref<BundlesParameters> bundles = New<BundlesParameters>();
  for (const char* none : {"[]", "null", R"({"data": []})", R"({"other": 1})"}) {
    bundles->ImportFromJson(
        R"({"Bundles": {"0": {"Label": "Maps", "HardLoadRestrictions": )" + std::string(none) + "}}}", {},
        base::EJsonType::General);
    EXPECT_EQ(bundles->data.Bundles[0].Label, "Maps") << none;
    EXPECT_EQ(bundles->data.MaxConcurrentDownloads, 4);
  }
}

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
  EXPECT_EQ(config->GetUIContentAssetReference({.RewardItemType = Booster}).Address(), "Shield");
  EXPECT_FALSE(config->GetUIContentAssetReference(
      {.RewardItemType = UnlockableItem, .ItemType = EUnlockableItemType::Tire}));
}

TEST_F(ConfigsTest, EveryLanguageTranslatesTextsThatExist) {
  using namespace Ortavia::Localization;
  Ref<LocalizationDataConfig> config =
      Assets::Get<LocalizationDataConfig>("DataBanks/LocalizationDataConfig");
  std::set<std::string> keys;
  for (const LocalizedStringData& text : *config->TryGetLocalizedString(ELocaleLanguage::English))
    keys.insert(text.key);
  for (const Enumerator& language : TypeOf<ELocaleLanguage>().enumerators) {
    const auto* texts = config->TryGetLocalizedString(ELocaleLanguage(language.value));
    ASSERT_TRUE(texts) << language.name;
    for (const LocalizedStringData& text : *texts)
      EXPECT_TRUE(keys.contains(text.key)) << language.name << text.key;
  }
}
