/*
 * Loads saves of earlier layouts, given as JSON text, and checks what arrives in the current one.
 * The version in the save decides which patches run, and each leaves a line in the loading log.
 * Before the profile is patched, its text is kept under a preferences key of its own, and
 * PlayerProfile_41X sets data aside under another. Afterwards the profile carries the current
 * version. Repairing values that no longer fit the game's parameters is a separate step,
 * ValidateSaveData.
 */
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/Patches/PlayerProfile_41X.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/PlayerProfile/Records/DailyDiscountsPlayerData.h"
#include "Sources/game/PlayerProfile/Records/DailyQuestsPlayerData.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/PlayerProfile/Records/SpecialOffersPlayerData.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "engine/json/FieldByField.h"
#include "tests/Sources/game/ProfileTest.h"

using ProfilePatchesTest = ProfileTest;

TEST_F(ProfilePatchesTest, EveryVersionGetsItsOwn) {
  struct Case {
    int version;
    std::vector<std::string> patches;
  };
  // The patches go by the version the save came with, not by the one the patch before has left:
  // 450 is taken to 363 and 364 but doesn't go on to 3613_To_3626, as a save of 363 or 364 does.
  // The number after V: is the version that the patch notes in the log.
  for (const Case& c : std::vector<Case>{
           {0, {"0_To_300 V:300", "300_To_330 V:330", "363_To_364 V:364", "3613_To_3626 V:30626"}},
           {363, {"363_To_364 V:364", "3613_To_3626 V:30626"}},
           {364, {"3613_To_3626 V:30626"}},
           {405, {"4XX_To_364 V:364"}},
           {450, {"41X_To_363 V:363", "4XX_To_364 V:364"}},
           {700, {"500_To_366 V:366"}},
           {30625, {"3613_To_3626 V:30626"}},
           {30626, {}},
           {40000, {}}}) {
    SCOPED_TRACE(c.version);
    // Doubled braces stand for single ones in the format; only {0} is replaced.
    StartWith(Format("{{\"savedDataVersion\": {0}, \"timeOfGameFirstLaunch\": 5}}", c.version));
    std::vector<std::string> applied;
    std::string mark = "APPLYING PATCH: PatchFrom_";
    // Searching on from one character behind the last hit finds the next mark instead of the same
    // one again. What is collected is the rest of the line.
    for (size_t at = loadingLog.find(mark); at != loadingLog.npos; at = loadingLog.find(mark, at + 1)) {
      size_t begin = at + mark.size();
      applied.push_back(loadingLog.substr(begin, loadingLog.find('\n', begin) - begin));
    }
    EXPECT_EQ(applied, c.patches);
    // The same version is written in each case: for 700, whose patch names 366, and for 40000,
    // which gets no patch at all.
    EXPECT_NE(profile().ToJson().find("\"savedDataVersion\":30626"), std::string::npos);
    EXPECT_EQ(profile().FirstLaunchAppVersion(), "3.13.0");
  }
}

TEST_F(ProfilePatchesTest, OldSavesArriveInTodaysLayout) {
  // 120 regular levels and 10 bosses, before the levels had two counters.
  StartWith(R"({"savedDataVersion": 300, "m_PlayedLevelsCount": 130, "bossData": {"TotalBossPassedCount": 10},
                "m_IsPremium": true})");
  // The two counters aren't meant to add up to the 120 regular levels.
  EXPECT_EQ(profile().CompletedRegularLevelsOnMainCounter(), 57);
  EXPECT_EQ(profile().CompletedRegularLevelsOnReserveCounter(), 6);
  // Premium isn't carried over from version 300, while the save of version 450 below turns it into
  // hidden ads.
  EXPECT_FALSE(profile().HideNoRewardAds());

  StartWith(R"({"savedDataVersion": 450, "m_PlayedLevelsCount": 9, "m_IsPremium": true,
                "currenciesData": {"currenciesData": [{"currencyType": 0, "amount": 340},
                                                      {"currencyType": 1, "amount": 8}]},
                "finishChestsPlayerData": {"firstFreeItemFromChestIsReceived": true},
                "battlePassData": {"currentSeason": 0},
                "tutorialsProgressPlayerData": {"completedTutorials": [5, 40, 12]}})");
  // The currencies come from a list in this layout: type 0 becomes money and type 1 the premium
  // currency.
  EXPECT_EQ(Money(), 340);
  EXPECT_EQ(profile().PremiumCurrencyAmount(), 8);
  EXPECT_TRUE(profile().UnlockChest().OpenedBefore);
  EXPECT_TRUE(profile().DailyQuestsPlayerData().announceWasPresented);
  // The saved season 0 becomes -1.
  EXPECT_EQ(profile().BattlePassData().currentSeason, -1);
  EXPECT_TRUE(profile().HideNoRewardAds());
  auto aside = json::ReadFields<PlayerProfile_41X>(Preferences::Text("PlayerProfile_41X"));
  // Of the three stored tutorials two are left, with 12 unchanged.
  EXPECT_EQ(aside.tutorialsProgressPlayerData.completedTutorials,
            (std::vector{ETutorialType::BattlePassTutorial, ETutorialType(12)}));
  EXPECT_NE(Preferences::Text("PlayerProfile_BeforePatch").find("450"), std::string::npos);

  // Premium cars are taken back for common ones, with their upgrades.
  StartWith(
      R"({"savedDataVersion": 0, "carDatas": {"selectedId": 4, "unlockedIDs": [1, 4], "receivedIDs": [1, 4]},
                "carUpgradeData": {"carUpgradeStates": [{"carId": 4, "carTier": 1, "maxSpeedLevel": 9}]}})");
  EXPECT_FALSE(profile().CarDatas().IsReceived(4));
  // The save had no car 2: it is given in exchange for car 4, and the tier goes over to it.
  EXPECT_TRUE(profile().CarDatas().IsReceived(2));
  EXPECT_EQ(UpgradeCarHelper::GetCarTierLevelCurrent(2), 1);
  // The saved level was 9. It arrives as 4, the same limit that ValidateSaveData applies to car 2
  // in the last test.
  EXPECT_EQ(UpgradeCarHelper::GetSpecLevelCurrent(2, ESpec::TopSpeed), 4);
}

TEST_F(ProfilePatchesTest, WhatIsPatchedIsKeptAlsoFromTheCloud) {
  // Puts a local save in place first, so that the text kept below is shown to be the one from the
  // cloud and not the local one.
  GiveMoney(7);
  FrameEnds();
  const std::string cloud = R"({"savedDataVersion": 450, "m_PlayedLevelsCount": 9,
                                "battlePassData": {"currentSeasonPoints": 31}})";
  PlayerProfile::Set(PlayerProfile::FromJson(cloud), logger(), frames());
  EXPECT_EQ(Preferences::Text("PlayerProfile_BeforePatch"), cloud);
  auto aside = json::ReadFields<PlayerProfile_41X>(Preferences::Text("PlayerProfile_41X"));
  // Set aside as it came, with its own version rather than the patched one.
  EXPECT_EQ(aside.savedDataVersion, 450);
  EXPECT_EQ(aside.battlePassData.currentSeasonPoints, 31);
  TakeLog();
}

TEST_F(ProfilePatchesTest, OneBranchOfTheGameHadItsOwnForms) {
  StartWith(R"({"savedDataVersion": 700,
      "m_CurrencyAmount": 5, "currenciesData": {"currenciesData": [{"currencyType": 0, "amount": 90}]},
      "finishChestsPlayerData": {"levelCountSinceLastChestWasOpened": 3},
      "dailyDiscountsPlayerData": {"lastTimeOffersWereReset": 99, "activeOffersData": [{"offerID": 1}],
        "dailyPurchaseRewards": [{"CurrencyType": 10, "Amount": 2}, {"CurrencyType": 0, "Amount": 40}]},
      "specialOfferPlayerData": {"specialOffersPlayerData": [
        {"offerID": 1, "offerActivated": true, "activationTime": 77},
        {"offerID": 2, "offerActivated": true, "offerTimeStarted": true, "startTime": 8, "activationTime": 77},
        {"offerID": 3, "offerStarted": true}]},
      "itemsUnlockOrderOverridesData": {"itemsUnlockOrderOverridesData": [
        {"m_ItemType": 2, "itemUnlockOrderOverrides": [{"m_ItemID": 20, "unlockOrderOverride": 9}]}]}})");
  // The save holds two amounts, 5 in a plain member and 90 in the list; the list wins.
  EXPECT_EQ(Money(), 90);
  EXPECT_EQ(profile().UnlockChest().SinceLastOpenCounter, 3);
  const DailyDiscountsPlayerData& discounts = profile().DailyDiscountsPlayerData();
  // The active offers are dropped and the time of their last reset goes from 99 to 0, while the
  // purchase rewards are kept and converted.
  EXPECT_EQ(discounts.lastTimeOffersWereReset, 0);
  EXPECT_TRUE(discounts.activeOffersData.empty());
  // Type 10 in this form was a booster, so it gets a booster's reward type and Nitro; type 0 stays
  // a currency.
  EXPECT_EQ(discounts.dailyPurchaseRewards.at(0).RewardItemType, ERewardItemType::Booster);
  EXPECT_EQ(discounts.dailyPurchaseRewards.at(0).BoosterType, EBoosterType::Nitro);
  EXPECT_EQ(discounts.dailyPurchaseRewards.at(1).RewardItemType, ERewardItemType::Currency);
  std::string offers;
  for (const auto& offer : profile().SpecialOfferPlayerData().specialOffersPlayerData) {
    offers += Format("{0}:{1} ", offer.offerStarted, offer.startTime);
  }
  // Offer 1 was only activated, so its start is the activation time, 77. Offer 2 has a start time
  // of its own, and 8 goes before 77. Offer 3 uses another member name, which doesn't count in
  // this form, so it isn't started.
  EXPECT_EQ(offers, "True:77 True:8 False:0 ");
  auto& priorities = profile().UnlockableItemsUnlockPriorityOverridesData();
  EXPECT_EQ(priorities.GetUnlockableItemsTypeUnlockPriorityOverridesData(Kind::Skin)
                ->TryGetUnlockPriorityOverride(20),
            9);
  // The save doesn't mention this kind, yet there is an entry for it.
  EXPECT_TRUE(priorities.GetUnlockableItemsTypeUnlockPriorityOverridesData(Kind::ProfileFrame));
}

TEST_F(ProfilePatchesTest, ASaveThatPointsAtWhatIsGoneIsMended) {
  StartWith(R"({"savedDataVersion": 30626, "carDatas": {"selectedId": 999, "receivedIDs": [1, 999]},
                "carUpgradeData": {"carUpgradeStates": [{"carId": 1, "carTier": 5, "weightLevel": 1},
                                                        {"carId": 2, "carTier": 1, "weightLevel": 9}]},
                "bossData": {"CurrentBossIndex": 4}})");
  // Car 999 doesn't exist, so the selection falls back to car 1 on loading.
  EXPECT_EQ(profile().SelectedCarID(), 1);
  EXPECT_EQ(UpgradeCarHelper::GetSpecLevelCurrent(2, ESpec::Handling), 9)
      << "the server may know more stages";
  // With two bosses left, the highest index is 1, so the saved 4 is pulled down to that.
  ParametersOf<RewardsAndProgressionGameParameters>()->data.Bosses.resize(2);
  profile().ValidateSaveData();
  EXPECT_EQ(profile().BossData().CurrentBossIndex, 1);
  // Tier 5 is cut to 2, and all specs then count as complete, although the save had a weight level
  // of only 1.
  EXPECT_EQ(UpgradeCarHelper::GetCarTierLevelCurrent(1), 2);
  EXPECT_TRUE(UpgradeCarHelper::IsAllSpecMax(1));
  // Loading left the 9 alone; only the explicit validation cuts it to 4.
  EXPECT_EQ(UpgradeCarHelper::GetSpecLevelCurrent(2, ESpec::Handling), 4);
  // The save had no account data, so a nickname and a country are filled in.
  EXPECT_FALSE(profile().PlayerAccount().nickname.Value().empty());
  EXPECT_EQ(profile().PlayerAccount().country.Value(), "unknown");
}
