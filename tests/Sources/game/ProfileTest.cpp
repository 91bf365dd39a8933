/*
 * Checks unlocking, upgrades, rewards and config imports against the catalogue that the banks and
 * parameters preload. The fixture's own functions come first: they preload the catalogue and then
 * load a profile on top of it, and the tests reach both through the globals of The. A test that
 * edits a bank or a parameter therefore changes what the helpers it calls next will see. Many of
 * the expected ids and amounts are facts of the content, so a change of the content can call for
 * new numbers here.
 */
#include "tests/Sources/game/ProfileTest.h"

#include "Sources/game/Conditions/Condition.h"
#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/Data/Account/ProfileAvatarBank.h"
#include "Sources/game/Data/Account/ProfileItem.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Data/Nicknames/NicknamesBank.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "engine/assets/Assets.h"
#include "engine/json/FieldByField.h"
#include "engine/storage/Files.h"

// With an empty text nothing is stored and nothing restarts: the catalogue and profile are loaded
// into the run that is already up, which is how the fixture's constructor calls it. Any other text
// has to be in the store before Restart(), because the load at the end of Restart() is what reads
// it.
void ProfileTest::StartWith(const std::string& saved) {
  if (!saved.empty()) {
    if (PlayerProfile::IsLoaded()) profile().SaveNow();  // or it would be written over this
    Preferences::SetText("PlayerProfile", saved);
    Preferences::Save();
    Restart();
  } else {
    LoadAll();
  }
}
// Lets go of the fixture's own references before End(), so that it holds nothing of the old run
// while that is taken down. LoadAll() makes new ones. A profile reference from before belongs to
// the old run, so call profile() again afterwards.
void ProfileTest::Restart() {
  frames_ = nullptr;
  logger_ = nullptr;
  End();
  Start();
  LoadAll();
}
PlayerProfile& ProfileTest::profile() { return *The::PlayerProfile(); }
// Counts soft money alone; gems have their own balance in PremiumCurrencyAmount().
int ProfileTest::Money() { return profile().CurrencyAmount(); }
// Adds to the balance and doesn't set it: for a new player, who has 0, giving 100 and then 50
// makes 150.
void ProfileTest::GiveMoney(int amount) {
  profile().AddCurrency(amount, ECurrencyIncomeSource::DebugMenu, -1);
}
// The order matters: the holders need the logger, the preloads need the holders, and the profile
// is loaded when both preloads are complete.
void ProfileTest::LoadAll() {
  logger_ = base::MakeAreaLogger("[Test]", "", "");
  The::SetParametersConfigsHolder(New<ParametersConfigsHolder>(logger_));
  The::SetDataBanksHolder(New<DataBanksHolder>(logger_));
  // Neither preload is awaited here. Both are started, and the wait below lets the game run until
  // the two holders report that they are done.
  The::DataBanksHolder()->PreloadAsync().Forget();
  The::ParametersConfigsHolder()->PreloadAsync().Forget();
  WaitUntil(
      [] {
        return The::DataBanksHolder()->HasCompletedPreload() &&
               The::ParametersConfigsHolder()->HasCompletedPreload();
      },
      "the catalogue is there");
  // Throws away what the preloads logged, so that loadingLog holds just what was said while the
  // profile was loaded.
  TakeLog();
  // The profile gets its updates from this object and not from the running engine, so a test
  // decides by FrameEnds() when a late update comes.
  frames_ = New<Updates>();
  PlayerProfile::Load(logger_, frames_);
  loadingLog = TakeLog();
}

// Looks from both sides: the cars must cover the listed sources, and the items in the chest and
// progress rewards must name those rewards as their source. At the end it plays through the first
// purchases of a new player.
TEST_F(ProfileTest, TheCatalogueServesTheWholeGame) {
  std::set<EUnlockSource> sources;
  for (const Ref<Car>& car : The::CarBank()->ItemsT()) {
    if (car->UnlockSource() == EUnlockSource::Unavailable) continue;  // only missions have them
    sources.insert(car->UnlockSource());
    EXPECT_EQ(car->TierCount(), 3) << car->data.carName;
    for (int tier = 0; tier < 3; ++tier) {
      for (ESpec spec : UpgradeCarHelper::allSpecs) {
        size_t stages = car->GetTier(tier)->Stages(spec).size();
        // Both bounds are allowed, so four, five and six stages pass for each spec of each tier.
        EXPECT_TRUE(stages >= 4 && stages <= 6) << car->data.carName;
      }
    }
    // A negative id means that the car has no such item. From 0 on the id must lead to an item
    // that exists: -1 passes at once, while 21 passes only if the lookup finds something.
    EXPECT_TRUE(car->connectedSkinId < 0 || car->ConnectedSkin()) << car->data.carName;
    EXPECT_TRUE(car->connectedTireId < 0 || car->ConnectedTire()) << car->data.carName;
    EXPECT_TRUE(car->connectedNeonId < 0 || car->ConnectedNeon()) << car->data.carName;
  }
  using enum EUnlockSource;
  // One car for each of these sources is enough. Chest and Progress are not in the list, as the
  // two loops below check them from the rewards.
  for (EUnlockSource source :
       {Shop, SpecialOffer, BattlePass, SpecialLevelChestReward, DailyQuestReward, DailyDiscountsReward,
        MonthlyEvent, MonthlyEventSpecialOffer, UnlockedFromStart}) {
    EXPECT_TRUE(sources.contains(source)) << int(source);
  }
  RewardsAndProgressionData& economy = ParametersOf<RewardsAndProgressionGameParameters>()->data;
  for (const ChestReward& reward : economy.ChestRewards) {
    EXPECT_EQ(UnlockItemTypeExtensions::GetUnlockSource(reward.ItemType, reward.ItemID), Chest)
        << reward.ItemID;
  }
  for (const ProgressReward& reward : economy.ProgressRewards) {
    EXPECT_EQ(UnlockItemTypeExtensions::GetUnlockSource(reward.ItemType, reward.ItemID), Progress)
        << reward.ItemID;
  }
  // After each of the first races, also a poor one, there is an upgrade to buy.
  for (int race = 0; race < 10; ++race) {
    // The balance isn't reset between rounds, so what one upgrade leaves over helps to pay for the
    // next.
    GiveMoney(economy.CurrencyRewardByPlayerPlace[4]);
    // The projection compares prices but the result is the spec itself; of equal prices the first
    // in allSpecs wins. It is worked out anew each round, since an upgrade can change the price. A
    // spec that is full costs the largest int, so it isn't picked while another one can still be
    // upgraded.
    ESpec cheapest = std::ranges::min(UpgradeCarHelper::allSpecs, {}, [](ESpec spec) {
      return UpgradeCarHelper::GetSpecUpgradeCost(1, spec);
    });
    EXPECT_TRUE(UpgradeCarHelper::TryUpgradeSpec(1, cheapest)) << "race " << race;
  }
}

using Prize = std::pair<std::string, int64_t>;  // kind and id
// Walks the whole JSON tree and collects a pair wherever a kind and an id stand side by side in
// one object, however deep that is. The set merges a prize that is given in several places.
static void AddPrizes(const json::Value& value, std::set<Prize>& prizes) {
  if (value.IsArray()) {
    for (const json::Value& element : value.Elements()) AddPrizes(element, prizes);
  }
  // Arrays end here too, after their elements have been walked, and plain values end the
  // recursion.
  if (!value.IsObject()) return;
  for (auto [kind, id] : {std::pair{"ItemType", "ItemID"},
                          {"CustomizationType", "CustomizationItemId"},
                          {"customizationType", "customizationItemId"}}) {
    // Both fields must be in the same object. One that has ItemType without ItemID adds nothing,
    // but its members are still searched below. The kind is kept as text because the test compares
    // it with NameOf(kind).
    if (value.Find(kind) && value.Find(id)) prizes.emplace(value[kind].AsText(), value[id].AsWhole());
  }
  for (const json::Member& member : value.Members()) AddPrizes(member.value, prizes);
}

// Takes each source with the content files that should hold its prizes, collects those prizes, and
// expects to find there the items that claim this source.
TEST_F(ProfileTest, WhatAnItemIsSaidToComeFromGivesIt) {
  namespace fs = std::filesystem;
  using enum EUnlockSource;
  // The bank's file lies in a folder of the content, so the first step up gives DataBanks and the
  // second the content root.
  const fs::path content = Assets::FileOf("DataBanks/CarBank", ".json").parent_path().parent_path();
  // The third value is the beginning of a file name, not a whole name; an empty one takes every
  // file in the folder. Two sources may share files, as Progress and Chest do, and then an item
  // passes if either part of the file gives it.
  for (auto [source, folder, file] : {std::tuple{Progress, "Parameters", "RewardsAndProgression"},
                                      {Chest, "Parameters", "RewardsAndProgression"},
                                      {BattlePass, "Parameters", "BattlePass"},
                                      {SpecialOffer, "Parameters/SpecialOffers", ""},
                                      {MonthlyEventSpecialOffer, "Parameters/SpecialOffers", ""},
                                      {SpecialLevelChestReward, "LevelConfigs/Missions", ""},
                                      {DailyQuestReward, "Parameters", "DailyQuests"},
                                      {DailyDiscountsReward, "Parameters", "DailyDiscounts"},
                                      {MonthlyEvent, "DataBanks", "MonthlyEvents"},
                                      {Supply, "DataBanks", "MonthlyEvents"}}) {
    std::set<Prize> prizes;
    // Subfolders are not entered. The order of the files isn't fixed, which doesn't matter for a
    // set.
    for (const auto& entry : fs::directory_iterator(content / folder)) {
      if (entry.is_regular_file() && entry.path().filename().string().starts_with(file))
        AddPrizes(json::Parse(Files::Read(entry.path())), prizes);
    }
    for (Kind kind : {Kind::Car, Kind::Tire, Kind::Skin, Kind::Neon}) {
      for (const auto& item : UnlockItemTypeExtensions::GetDataBank(kind)->Items()) {
        // Items that are connected to a car are received together with it, so no file has to list
        // them as prizes of their own.
        const bool comesWithACar = std::ranges::any_of(The::CarBank()->ItemsT(), [&](const Ref<Car>& car) {
          return car->HasConnectedItem(kind, item->ID());
        });
        if (item->UnlockSource() != source || comesWithACar) continue;
        EXPECT_TRUE(prizes.contains({NameOf(kind), item->ID()}))
            << NameOf(source) << " never gives " << NameOf(kind) << ' ' << item->ID();
      }
    }
  }
}

// The car costs money and gems at once. With one gem too few the purchase must fail without
// touching the money, and with the last gem it must take both in full.
TEST_F(ProfileTest, BuyingTakesTheWholePriceOrNothing) {
  const CarData& comet = The::CarBank()->GetItemT(4)->data;
  // The extra 100 makes the sum that is taken visible: afterwards exactly 100 must be left.
  GiveMoney(comet.cost.Value + 100);
  profile().AddPremiumCurrency(comet.costPremium - 1, EPremiumCurrencyIncomeSource::DebugMenu);
  EXPECT_FALSE(UnlockCommonHelper::TryPurchaseItem(Kind::Car, 4));
  // The money is enough, so the currency named as missing has to be the gems.
  EXPECT_EQ(UnlockCommonHelper::IsEnoughCurrencyToPurchase(Kind::Car, 4).currency, ECurrencyType::Premium);
  EXPECT_EQ(Money(), comet.cost.Value + 100);

  // Now the gems equal the price exactly, and that must be enough.
  profile().AddPremiumCurrency(1, EPremiumCurrencyIncomeSource::DebugMenu);
  std::string told;
  Ref<Object> owner = New<Object>();
  The::ItemEvents()->ItemReceived +=
      {owner, [&](int id, Kind kind, EUnlockSource, EItemUnlockCurrencySource) {
         told += Format("{0}:{1} ", int(kind), id);
       }};
  EXPECT_TRUE(UnlockCommonHelper::TryPurchaseItem(Kind::Car, 4));
  // Each pair is the number of a Kind and an id, in the order of the events: skin 24, tire 21,
  // neon 21, then car 4. The order is part of the check, so whoever hears of the car has already
  // heard of its parts.
  EXPECT_EQ(told, "2:24 1:21 3:21 0:4 ");  // its paint, wheels and neon first
  EXPECT_EQ(Money(), 100);
  EXPECT_EQ(profile().PremiumCurrencyAmount(), 0);
  GiveMoney(comet.cost.Value);
  EXPECT_FALSE(UnlockCommonHelper::TryPurchaseItem(Kind::Car, 4)) << "a car is bought once";
  EXPECT_EQ(Money(), comet.cost.Value + 100);
}

// No soft money is given here, so the gems alone decide: with 0 of 30 the purchase fails, with 30
// it succeeds and leaves none.
TEST_F(ProfileTest, ACarOfAnOfferCostsItsGemsToo) {
  Ref<Car> vesper = The::CarBank()->GetItemT(6);
  // Written straight into the bank's own car, which is where the purchase looks up the price.
  vesper->data.costPremium = 30;
  EXPECT_FALSE(UnlockCommonHelper::TryPurchaseItem(Kind::Car, 6));
  profile().AddPremiumCurrency(30, EPremiumCurrencyIncomeSource::DebugMenu);
  EXPECT_TRUE(UnlockCommonHelper::TryPurchaseItem(Kind::Car, 6));
  EXPECT_EQ(profile().PremiumCurrencyAmount(), 0);
}

TEST_F(ProfileTest, AdsAndSeasonsPayForItemsToo) {
  Ref<CarTire> tire = The::CarTiresBank()->GetItemT(2);
  // The price is two watched ads, counted for this tire in the profile. After the first call the
  // count is 1 of 2 and the purchase is refused; after the second it is 2 of 2 and goes through
  // without any money.
  tire->data.costCurrency = {2, ECurrencyType::AdsWatches};
  UnlockedItemData& tires = profile().CarTireDatas();
  tires.OnAdWatched(2, 1);
  EXPECT_FALSE(UnlockCommonHelper::TryPurchaseItem(Kind::Tire, 2));
  tires.OnAdWatched(2, 1);

  std::vector<std::pair<EUnlockSource, EItemUnlockCurrencySource>> received;
  Ref<Object> owner = New<Object>();
  The::ItemEvents()->ItemReceived +=
      {owner, [&](int, Kind, EUnlockSource source, EItemUnlockCurrencySource paid) {
         received.emplace_back(source, paid);
       }};
  EXPECT_TRUE(UnlockCommonHelper::TryPurchaseItem(Kind::Tire, 2));
  GiveMoney(1000);
  // The caller says where the item is bought, and the event tells it together with the way of
  // paying: GarageMonthlyEvent paid with money is reported as MonthlyEventGarageSoft. The tire
  // above was bought without naming a place and is reported as Shop.
  EXPECT_TRUE(UnlockCommonHelper::TryPurchaseItem(Kind::Skin, 2, EUnlockSource::GarageMonthlyEvent));
  EXPECT_EQ(received, (std::vector<std::pair<EUnlockSource, EItemUnlockCurrencySource>>{
                          {EUnlockSource::Shop, EItemUnlockCurrencySource::Ads},
                          {EUnlockSource::MonthlyEventGarageSoft, EItemUnlockCurrencySource::SoftCurrency}}));
}

TEST_F(ProfileTest, TheShopOffersARegularAndAPremiumCar) {
  EXPECT_EQ(UnlockCommonHelper::GetLockedCarIdsForShop(), (std::vector{2, 4}));
  EXPECT_FALSE(UnlockCommonHelper::IsCarInCarOffer(Kind::Car, 2)) << "the player's own car has upgrades left";
  // Each round adds one stage to each spec and then tries the next tier, which is refused until
  // all specs are full. A new tier sets the specs back to zero, so the loop climbs through the
  // tiers and ends when the last one is full. None of this takes money.
  while (!UpgradeCarHelper::IsCarTierAndSpecsFullyUpgraded(1)) {
    for (ESpec spec : UpgradeCarHelper::allSpecs) UpgradeCarHelper::ForceUpgradeSpec(1, spec);
    UpgradeCarHelper::TryUpgradeTier(1);
  }
  EXPECT_TRUE(UnlockCommonHelper::IsCarInCarOffer(Kind::Car, 2));
  EXPECT_EQ(UnlockCommonHelper::GetCarOfOffer(Kind::Skin, 24)->ID(), 4) << "a paint leads to its car";
  for (int id : {4, 5}) {
    UnlockCommonHelper::ReceiveItem(Kind::Car, id, EUnlockSource::Shop, EItemUnlockCurrencySource::Free,
                                    false);
  }
  // Car 4 is no longer locked, so it leaves the list; 2 is still there and 3 takes the free place.
  EXPECT_EQ(UnlockCommonHelper::GetLockedCarIdsForShop(), (std::vector{2, 3}));
  // The player's first car has nothing left to upgrade, so the choice falls on a received one, and
  // that is 4 although 5 came later.
  EXPECT_EQ(UpgradeCarHelper::SelectCarForSpecUpgrade(), 4);
}

TEST_F(ProfileTest, TheStartersFirstFullTierEarnsACar) {
  EXPECT_EQ(UpgradeCarHelper::GetUpgradePrizesCurrent(1, true).size(), 1u);
  for (ESpec spec : UpgradeCarHelper::allSpecs) {
    // Asked before each spec is filled, so the prize is refused with none full, with one full, and
    // so on up to all but the last.
    EXPECT_FALSE(UpgradeCarHelper::CanClaimUpgradePrize(1));
    // Returns false once the spec is at the end of its tier, so the empty loop fills it.
    while (UpgradeCarHelper::ForceUpgradeSpec(1, spec)) {
    }
  }
  EXPECT_EQ(UpgradeCarHelper::CanClaimUpgradePrize(1)->Type, CarUpgradePrize::PrizeType::Car);
  EXPECT_TRUE(UpgradeCarHelper::GetUpgradePrizesCurrent(1, true).empty());
}

TEST_F(ProfileTest, ANewTierStartsAnew) {
  EXPECT_FALSE(UpgradeCarHelper::TryUpgradeTier(1));
  for (ESpec spec : UpgradeCarHelper::allSpecs) {
    // Asked before each spec is filled; the first attempt that may succeed comes after the loop,
    // when all of them are full.
    EXPECT_FALSE(UpgradeCarHelper::TryUpgradeTier(1));
    while (UpgradeCarHelper::ForceUpgradeSpec(1, spec)) {
    }
    // The largest int stands for "nothing more to buy", so no balance reaches it by accident and a
    // search for the cheapest spec passes it by.
    EXPECT_EQ(UpgradeCarHelper::GetSpecUpgradeCost(1, spec), std::numeric_limits<int>::max());
  }
  // Read before the tier changes, because the spec levels that count now are set back to 0 by it.
  int before = UpgradeCarHelper::GetRankCurrent(1);
  EXPECT_TRUE(UpgradeCarHelper::TryUpgradeTier(1));
  // Tiers are counted from 0, so this is the second one.
  EXPECT_EQ(UpgradeCarHelper::GetCarTierLevelCurrent(1), 1);
  EXPECT_EQ(UpgradeCarHelper::GetAllSpecLevelSumCurrent(1), 0);
  EXPECT_GE(UpgradeCarHelper::GetRankCurrent(1), before) << "an upgrade never makes a car worse";
}

// Takes the shop cars in the order of the bank and compares each with the shop car before it,
// beginning with the starter, car 1. Cars from other sources are passed over and don't become the
// one to beat.
TEST_F(ProfileTest, EachNextCarOfTheShopIsBetterHoweverFarTheLastOneWasBrought) {
  int last = 1;
  for (const Ref<Car>& car : The::CarBank()->ItemsT()) {
    if (car->UnlockSource() != EUnlockSource::Shop) continue;
    for (ESpec spec : UpgradeCarHelper::allSpecs) {
      // The new car at its worst must beat the last one at its best in each spec. If the last one
      // ends at 50, then 50 is not enough to begin with.
      EXPECT_GT(UpgradeCarHelper::GetSpecValueMin(car->ID(), spec),
                UpgradeCarHelper::GetSpecValueMax(last, spec))
          << car->data.carName << " " << NameOf(spec);
    }
    last = car->ID();
  }
}

TEST_F(ProfileTest, DetailsFitOneKindOfCar) {
  // The Pebble is a street car; 19 to 21 are steering racks of street cars, 1 is one of sport cars.
  profile().ReceivedCarDetailsData().AddDetails(1, 1);
  profile().ReceivedCarDetailsData().AddDetails(19, 2);
  profile().ReceivedCarDetailsData().AddDetails(21, 4);
  // Two of 19 and four of 21 make 6; the one of kind 1 is in stock but doesn't fit this car.
  EXPECT_EQ(UpgradeCarHelper::GetAvailableDetailsAmount(1, ESpec::Handling), 6);
  EXPECT_EQ(UpgradeCarHelper::GetLastAvailableCarDetail(1, ESpec::Handling)->ID(), 21);
  EXPECT_FALSE(UpgradeCarHelper::TryApplyDetail(1, 21)) << "no money";
  GiveMoney(10'000);
  // This comes after the money was given, so the refusal is due to the kind of car and not to the
  // price.
  EXPECT_FALSE(UpgradeCarHelper::TryApplyDetail(1, 1));
  EXPECT_FALSE(UpgradeCarHelper::TryApplyDetail(1, 20)) << "none in stock";
  for (int i = 0; i < 3; ++i) EXPECT_TRUE(UpgradeCarHelper::TryApplyDetail(1, 21));
  // Three details brought 12, so each one of 21 adds 4.
  EXPECT_EQ(UpgradeCarHelper::GetDetailsCurrentValue(1, ESpec::Handling), 12);
  EXPECT_FALSE(UpgradeCarHelper::TryApplyDetail(1, 21)) << "the car takes no more";
  // Four were received and three applied. The refused attempt must not use up the last one.
  EXPECT_EQ(profile().ReceivedCarDetailsData().GetAvailableDetailsAmount(21), 1);
}

TEST_F(ProfileTest, EveryRewardNamesItsSource) {
  using Extensions = RewardItemExtensions;
  ECurrencyIncomeSource source{};
  int multiplier = 0;
  Ref<Object> owner = New<Object>();
  // Keeps the last income alone, so the checks have to follow directly on the reward they are
  // about.
  The::CurrencyEvents()->PlayerCurrencyIncoming += {owner, [&](int, int, ECurrencyIncomeSource from, int by) {
                                                      source = from;
                                                      multiplier = by;
                                                    }};
  // A reward without a type is soft money.
  EXPECT_TRUE(Extensions::TryGiveReward({.Amount = 100}, ERewardItemSource::SpecialLevel, 2));
  EXPECT_EQ(source, ECurrencyIncomeSource::SpecialLevelReward);
  EXPECT_EQ(multiplier, 2);
  // The multiplier is just passed on to the event: with 2 the balance grows by 100 and not by 200,
  // so a caller has to multiply the amount beforehand.
  EXPECT_EQ(Money(), 100);

  RewardItem car{.RewardItemType = ERewardItemType::UnlockableItem, .ItemID = 6};
  EXPECT_TRUE(Extensions::TryGiveReward(car, ERewardItemSource::SpecialOffer, 1));
  // An item is received once; giving it again reports false and doesn't throw.
  EXPECT_FALSE(Extensions::TryGiveReward(car, ERewardItemSource::SpecialOffer, 1));
  // No booster type is named here, and the charges are expected at Shield, the default.
  EXPECT_TRUE(Extensions::TryGiveReward({.RewardItemType = ERewardItemType::Booster, .Amount = 3},
                                        ERewardItemSource::DailyQuest, 1));
  EXPECT_EQ(profile().BoostersChargesData().GetBoosterChargesAmount(EBoosterType::Shield), 3);
  RewardItem detail{
      .RewardItemType = ERewardItemType::RandomCarDetail, .CarDetailRarity = ERarity::Rare, .Amount = 2};
  EXPECT_TRUE(Extensions::TryGiveReward(detail, ERewardItemSource::Supply, 1));
  // The reward fixes just the rarity, so the test can't know the id. It takes the first detail in
  // the profile, which was empty of them until now, and looks up its rarity in the bank.
  const CarDetailsGameData::Element& got = profile().ReceivedCarDetailsData().carDetails.front();
  EXPECT_EQ(The::CarDetailsBank()->GetItemT(got.id)->data.rarity, ERarity::Rare);
  // A source that the code doesn't know throws, whereas a reward that can't be given returns
  // false.
  EXPECT_THROW(Extensions::TryGiveReward(car, ERewardItemSource(22), 1), RangeError);
}

TEST_F(ProfileTest, SkippedRewardsComeLater) {
  profile().SetCompletedLevelsCount(6);
  const ProgressReward* first = UnlockProgressHelper::GetNextRewardItem();
  // Each call moves the bar by half: first to 0.5, then to 1. The second step reports the full bar
  // while the stored progress is already back at 0, so a screen must show the returned step and
  // not the profile.
  UnlockProgressHelper::Step step = UnlockProgressHelper::ProceedUnlockable(profile().UnlockProgress());
  EXPECT_EQ(step.nextProgress, 0.5f);
  step = UnlockProgressHelper::ProceedUnlockable(profile().UnlockProgress());
  EXPECT_EQ(step.nextProgress, 1);
  EXPECT_EQ(profile().UnlockProgress().CurrentProgress(), 0);
  // One more than the highest priority puts the item behind all others: if the highest is 10, it
  // gets 11.
  profile().UnlockableItemsUnlockPriorityOverridesData().AddItemUnlockPriorityOverride(
      first->ItemType, first->ItemID,
      UnlockCommonHelper::GetMaxUnlockPriorityOfProgressUnlockableItems(true) + 1);
  // Both pointers lead into the list of progress rewards, so the next entry is the neighbour of
  // the first. They hold as long as nobody changes that list.
  EXPECT_EQ(UnlockProgressHelper::GetNextRewardItem(), first + 1);
  UnlockChestHelper::Prizes prizes = UnlockChestHelper::GetSortedRewards(false, 3);
  // Must stop the test on failure, as the first element is read next.
  ASSERT_EQ(prizes.all.size(), 3u);
  EXPECT_EQ(prizes.all[0].Type, EChestRewardType::Item);
}

TEST_F(ProfileTest, ConditionsTellWhenTheyComeTrue) {
  // The starter counts as one car, so car 2 makes two and nothing happens, and car 5 makes three
  // and meets the condition. The avatar belongs to the bank, and after Dispose() a further car
  // must not raise the event again.
  Ref<ProfileAvatarParameters> avatar = The::PlayerAccountBank()->avatars->GetItemT(3);  // for three cars
  int met = 0;
  Ref<Object> owner = New<Object>();
  avatar->OnUnlockConditionMet += {owner, [&](const ProfileItem&) { ++met; }};
  // Called after the subscription, so that nothing it may report is missed.
  avatar->InitializeCondition();
  auto receive = [](Kind kind, int id) {
    UnlockCommonHelper::ReceiveItem(kind, id, EUnlockSource::Shop, EItemUnlockCurrencySource::Free);
  };
  receive(Kind::Car, 2);
  EXPECT_EQ(met, 0);
  receive(Kind::Car, 5);
  EXPECT_EQ(met, 1);
  avatar->Dispose();
  receive(Kind::Car, 12);
  EXPECT_EQ(met, 1);

  Ref<CarAvailableForPurchaseStateCondition> next = New<CarAvailableForPurchaseStateCondition>();
  next->carID = 13;  // only the Bramble comes before it
  EXPECT_FALSE(next->IsConditionMet());
  // The offset lets a car be available that many places early: with 0 the locked car before it
  // still blocks it, with 1 it doesn't.
  next->carUnlockOrderOffset = 1;
  EXPECT_TRUE(next->IsConditionMet());
}

TEST_F(ProfileTest, ConfigsAreReplacedWholeOrNotAtAll) {
  Ref<CarBank> bank = The::CarBank();
  // An export read back into plain data, which can be changed freely without touching the bank
  // until it is imported.
  auto cars = json::Read<CarBankJson>(bank->ExportToJson(false, {}, base::EJsonType::General));
  // The place in the list decides which car gets the data: the first entry now holds the Marlin,
  // so car 1 becomes the Marlin.
  std::swap(cars.cars[0], cars.cars[1]);
  bank->ImportFromJson(json::Write(cars), {}, base::EJsonType::General);
  EXPECT_EQ(bank->GetItemT(1)->data.carName, "Marlin");
  EXPECT_EQ(bank->GetItemT(2)->data.carName, "Pebble");

  // After the swap this entry is car 2, the Pebble. The new name alone would be fine, but the
  // emptied speed values are not, and then the name must not be taken over either.
  cars.cars[1]->data.carName = "Nothing";
  cars.cars[1]->carTierDatas[0]->maxSpeedUpgradeValues.clear();
  EXPECT_THROW(bank->ImportFromJson(json::Write(cars), {}, base::EJsonType::General), json::Error);
  EXPECT_EQ(bank->GetItemT(2)->data.carName, "Pebble");

  const std::string details = The::CarDetailsBank()->ExportToJson(false, {}, base::EJsonType::General);
  auto rare = json::Read<CarDetailsBankJson>(details);
  // Every detail gets a rarity that is valid in itself, yet the bank as a whole is refused.
  // Comparing the exports shows that no part of it was changed.
  for (auto& detail : rare.datas.data) detail->rarity = ERarity::Rare;
  EXPECT_THROW(The::CarDetailsBank()->ImportFromJson(json::Write(rare), {}, base::EJsonType::General),
               json::Error);
  EXPECT_EQ(The::CarDetailsBank()->ExportToJson(false, {}, base::EJsonType::General), details);

  std::string tires = The::CarTiresBank()->ExportToJson(false, {}, base::EJsonType::General);
  EXPECT_TRUE(tires.starts_with(R"({"carSkins":{"0":)")) << "the name that files out there have";
  // Texts change what they name, and nothing else.
  auto tiresAfter = [&](const char* text) {
    The::CarTiresBank()->ImportFromJson(text, {}, base::EJsonType::General);
    EXPECT_NE(TakeLog().find("CarTiresBank: "), std::string::npos) << "another number of entries is told";
    return The::CarTiresBank()->ExportToJson(false, {}, base::EJsonType::General);
  };
  EXPECT_EQ(tiresAfter(R"({"carTires": {"0": {}}})"), tires);
  // The key is the place in the list, counted from 0, so "1" changes ItemsT()[1]. Its neighbours
  // are not in the text and must keep their names, not fall back to the default.
  EXPECT_NE(tiresAfter(R"({"carSkins": {"1": {"unlockSource": 100}}})"), tires);
  EXPECT_EQ(The::CarTiresBank()->ItemsT()[1]->UnlockSource(), EUnlockSource::Unavailable);
  for (size_t other : {0u, 2u})
    EXPECT_NE(The::CarTiresBank()->ItemsT()[other]->LocalizedName().defaultText, "NoName");
  CarJson car = bank->GetItemT(2)->ToJson();
  EXPECT_TRUE(bank->GetItemT(4)->ConnectedSkin());
  // The data of car 2 is used as a patch for car 4, with a skin that doesn't exist. Unlike a
  // broken import this doesn't throw: it is logged and the car is left without a skin. The check
  // before it proves that there was one to lose.
  car.connectedSkinId = 4040;
  bank->GetItemT(4)->Patch(car);
  EXPECT_NE(TakeLog().find("Can't find CarSkin with ID: 4040"), std::string::npos);
  EXPECT_FALSE(bank->GetItemT(4)->ConnectedSkin());

  Ref<LeaderboardsParameters> ladders = The::LeaderboardsParameters();
  EXPECT_EQ(ladders->TryGetLeagueParameters(1, 5)->League, ELeaderboardLeague::FirstPlace);
  // Places are counted from 1, so 0 belongs to no league.
  EXPECT_FALSE(ladders->TryGetLeagueParameters(1, 0));
  // Refused are no data at all, a feature that is on without leagues, and two entries for the same
  // league. After each the old leagues must still reach to place 100.
  for (const char* bad :
       {"null", R"({"FeatureEnabled": true})",
        R"({"FeatureEnabled": true, "Leagues": {"0": {"League": 1}, "1": {"League": 1}}})"}) {
    EXPECT_THROW(ladders->ImportFromJson(bad, {}, base::EJsonType::General), Error) << bad;
    EXPECT_EQ(ladders->MaxLeaguePlace(), 100);
  }
  // A feature that is off may come without leagues; the switch is taken over and the old leagues
  // stay.
  ladders->ImportFromJson(R"({"FeatureEnabled": false})", {}, base::EJsonType::General);
  EXPECT_FALSE(ladders->data.FeatureEnabled);
  EXPECT_EQ(ladders->MaxLeaguePlace(), 100);
}

TEST_F(ProfileTest, FeaturesOpenAfterTheirLevels) {
  LeaderboardsParameters& ladders = *The::LeaderboardsParameters();
  ladders.data.FeatureEnabled = true;
  ladders.data.MinLevelToEnable = 10;
  struct Case {
    int levels;
    bool isOpen, wasOpen;
  };
  // With a limit of 10 the feature is open from 10 levels on, and the previous level is judged by
  // one less: at 10 that is 9, not yet open, at 11 it is 10, open. So 10 is the one count at which
  // it has just opened.
  for (Case c : {Case{9, false, false}, {10, true, false}, {11, true, true}}) {
    profile().SetCompletedLevelsCount(c.levels);
    EXPECT_EQ(ladders.IsFeatureEnabled(), c.isOpen) << c.levels;
    EXPECT_EQ(ladders.WasFeatureActiveOnPreviousLevel(), c.wasOpen) << c.levels;
  }
}

TEST_F(ProfileTest, ADevelopersGarageOutlivesTheConfigs) {
  Ref<RewardsAndProgressionGameParameters> economy = ParametersOf<RewardsAndProgressionGameParameters>();
  // Looks the selector up at each use, so that an import which replaces the data can't leave the
  // test with an old one.
  auto garage = [&]() -> GarageTypeSelector& { return economy->data.GarageTypeSelector(); };
  auto import = [&](int type) {
    // Doubled braces stand for single ones in the format, so type 0 gives {"garageType": 0}.
    economy->ImportFromJson(Format(R"({{"garageType": {0}}})", type), {}, base::EJsonType::General);
  };
  EXPECT_EQ(garage().UsedType(), EGarageType::VariantB);
  import(0);
  EXPECT_EQ(garage().UsedType(), EGarageType::Standart);
  import(1);
  EXPECT_EQ(garage().UsedType(), EGarageType::VariantB);
  // The debug type wins over the config, but the import below it is still stored: after the reset
  // the type is Standart from that import, not VariantB from before.
  garage().SetDebugType(EGarageType::VariantC);
  import(0);
  EXPECT_EQ(garage().UsedType(), EGarageType::VariantC);
  garage().ResetDebugType();
  EXPECT_EQ(garage().UsedType(), EGarageType::Standart);
  import(1);
  EXPECT_EQ(garage().UsedType(), EGarageType::VariantB);
}

TEST(RewardItemsTest, AListIsShownWithOneLineForEachKind) {
  using enum ERewardItemType;
  auto item = [](int id) { return RewardItem{.RewardItemType = UnlockableItem, .ItemID = id}; };
  std::vector<RewardItem> rewards{
      {.Amount = 100},
      item(7),
      {.Amount = 50},
      {.RewardItemType = Booster, .BoosterType = EBoosterType::Nitro, .Amount = 2},
      {.RewardItemType = PremiumCurrency, .Amount = 5},
      item(9)};
  // Money is added up, 100 + 50 = 150, while the two items stay apart. The result has its own
  // order: items, money, gems, boosters, whatever the order of the input.
  std::vector<RewardItem> shown = RewardItem::AccumulateRewardItems(rewards);
  EXPECT_EQ(shown, (std::vector{item(7), item(9), {.Amount = 150}, rewards[4], rewards[3]}));
  // The sum is made in a copy, so the caller's list keeps its amounts.
  EXPECT_EQ(rewards[0].Amount, 100);
  RewardItemWithProbability chance{{.CurrencyType = ECurrencyType::Premium, .Amount = 4}, 0.25f};
  EXPECT_EQ(chance.Copy().Probability, 0.25f);
  EXPECT_EQ(chance.Copy().CurrencyType, ECurrencyType::Money);
}
