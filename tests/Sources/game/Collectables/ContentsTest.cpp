// What boxes hold.
#include <gtest/gtest.h>
#include <algorithm>
#include <map>

#include "Sources/Common/Collections/RandomSources.h"
#include "Sources/game/Collectables/SecretBox/ConfigSecretBox.h"
#include "Sources/game/Collectables/SecretBox/SecretBoxHelper.h"
#include "Sources/game/Collectables/SecretBox/SecretBoxManager.h"
#include "Sources/game/Collectables/SuperMysterizer/CollectableSuperMysterizer.h"
#include "Sources/game/Collectables/SuperMysterizer/ConfigSuperMysterizer.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SecretBoxRewardsStateData.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/The.h"
#include "tests/Sources/game/ProfileTest.h"

using Ortavia::RandomBalanced;
using Ortavia::RandomRegular;

namespace {

// Amounts are chosen so that a reward tells where it came from: 100 is the first reward, and 0, 1
// and 2 equal the index of their bundle.
class BoxContentsTest : public ProfileTest {
 protected:
  BoxContentsTest() {
    auto bundle = [](int amount) { return RewardBundle{"", {{.Amount = amount}}, 1}; };
    config->_firstReward = bundle(100);
    config->_rewardBundles = {bundle(0), bundle(1), bundle(2)};
    The::SetMiscLogger(logger());
  }
  // Gives -1 for an empty reward list, a value that none of the configured amounts has.
  int Next() {
    std::vector<RewardItem> rewards = boxes->GetNextReward();
    return rewards.empty() ? -1 : rewards[0].Amount;
  }
  // The order within a round is random, so the three are sorted and only their set is compared.
  std::vector<int> NextThree() {
    std::vector<int> three = {Next(), Next(), Next()};
    std::ranges::sort(three);
    return three;
  }
  // The indices that are still to be drawn in this round, taken by reference from the profile
  // where they are saved.
  std::vector<int>& Left() { return profile().SecretBoxRewardsStateData().AvailableRewardIndices; }

  Ref<ConfigSecretBox> config = New<ConfigSecretBox>();
  Ref<SecretBoxStateManager> boxes = New<SecretBoxStateManager>(config);
};

}  // namespace

TEST_F(BoxContentsTest, EachBundleComesOnceBeforeAnyComesAgain) {
  EXPECT_EQ(Next(), 100);
  EXPECT_EQ(NextThree(), (std::vector{0, 1, 2}));
  EXPECT_EQ(NextThree(), (std::vector{0, 1, 2}));
}

TEST_F(BoxContentsTest, GoesOnFromTheSaveAsFarAsThatStillHolds) {
  // Index 7 lies beyond the three bundles, as if the config had shrunk since the save. It is
  // dropped and only 2 is drawn, which empties the list without starting a new round.
  profile().SecretBoxRewardsStateData() = {.IsFirstRewardGiven = true, .AvailableRewardIndices = {7, 2}};
  EXPECT_EQ(Next(), 2);
  EXPECT_TRUE(Left().empty());
  // With no bundles a refill has nothing to offer, so the result is an empty list and a log entry,
  // not a failure.
  config->_rewardBundles.clear();
  EXPECT_EQ(Next(), -1);
  EXPECT_NE(TakeLog().find("No rewards available in the pool"), std::string::npos);
}

TEST_F(BoxContentsTest, ALaterRaceHasBoxesOfItsOwn) {
  // This manager is released at the end of the statement. The event below must reach only the
  // second one, and without complaints in the log.
  New<SecretBoxManager>(boxes);
  const auto race = New<SecretBoxManager>(boxes);
  The::RaceEvents()->SecretBoxCollected();
  EXPECT_EQ(TakeLog(), "");
  EXPECT_EQ(race->SecretBoxCount(), 1);
}

TEST_F(BoxContentsTest, RewardsHaveWordsAndCanBeGiven) {
  // The zero stands for a content that is left out of the words, so only the money and the nitro
  // are listed.
  RewardBundle bundle = SecretBoxHelper::CreateTypicalBundle("Small", 100, 2, 0, 1);
  EXPECT_EQ(SecretBoxHelper::GetBundleDescription(bundle), "Small: 100 Money, 2x Nitro");
  RewardBundle parts = SecretBoxHelper::CreateCarPartsBundle("Parts", ERarity::Rare, 1, 1);
  EXPECT_EQ(SecretBoxHelper::GetBundleDescription(parts), "Parts: 1x Random Rare Car Detail");
  // An ID that no detail has still gets a description, with Unknown in its place.
  EXPECT_EQ(SecretBoxHelper::GetRewardDescription(SecretBoxHelper::CreateCarDetailReward(-5, 1)),
            "1x Unknown Car Detail");
  TakeLog();

  int before = Money();
  SecretBoxHelper::ApplyBundle(bundle, ECurrencyIncomeSource::LevelCompletion);
  EXPECT_EQ(Money(), before + 100);
  EXPECT_EQ(profile().BoostersChargesData().GetBoosterChargesAmount(EBoosterType::Nitro), 2);
}

TEST_F(BoxContentsTest, ABalancedBagGivesEachItsShare) {
  // Twenty over three equal weights is 6.67 each, cut to 6, so the bag holds 18 and the log tells
  // the difference. Every 18 draws empty it, and the second round checks the refill.
  auto bag = New<RandomBalanced<char>>(std::vector{'a', 'b', 'c'}, std::vector{1.f, 1.f, 1.f}, 20, logger());
  EXPECT_NE(TakeLog().find("Distribution size: 20, total amounts sum: 18"), std::string::npos);
  for (int round = 0; round < 2; ++round) {
    std::map<char, int> counts;
    for (int i = 0; i < 18; ++i) ++counts[bag->Next()];
    EXPECT_EQ(counts, (std::map<char, int>{{'a', 6}, {'b', 6}, {'c', 6}}));
  }
  // A weight of zero is never picked, which makes this random draw certain.
  EXPECT_EQ(New<RandomRegular<char>>(std::vector{'a', 'b'}, std::vector{0.f, 1.f})->Next(), 'b');
}

TEST_F(BoxContentsTest, AnUnknownContentIsToldByItsNumber) {
  // The cast makes a value without a collectable. The answer is an empty reference, and the log
  // names the number.
  EXPECT_FALSE(CollectableSuperMysterizer::GetCollectable(ESuperMysterizerContent(9)));
  EXPECT_NE(TakeLog().find("Unknown content: 9"), std::string::npos);
}
