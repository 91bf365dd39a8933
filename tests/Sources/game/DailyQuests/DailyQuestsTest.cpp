// Three quests, their chest and the main prize, in the real game.
#include <gtest/gtest.h>

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/DailyDiscounts/UI/DailyDiscountsScreenUI.h"
#include "Sources/game/DailyQuests/DailyQuestsManager.h"
#include "Sources/game/DailyQuests/DailyQuestsParameters.h"
#include "Sources/game/DailyQuests/QuestTrackers.h"
#include "Sources/game/DailyQuests/UI/DailyQuestsPrizeScreens.h"
#include "Sources/game/DailyQuests/UI/DailyQuestsScreenUI.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Data/Customization/CarSkinsBank.h"
#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "Sources/game/Level/StartingLevelInfo.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/Store/StoreParameters.h"
#include "Sources/game/RenderScene/RenderSceneLoader.h"
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/DailyEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/Startup/ProfileManagers.h"
#include "Sources/game/Store/UI/StoreScreenUI.h"
#include "engine/scene/Scene.h"
#include "engine/sdk/Purchases.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextFit.h"
#include "tests/Sources/game/DailyGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Runs the daily quests in the whole game, by touches where screens matter and by direct calls
// where the rules do. Progress, Manager and Rules reach the live record, manager and configuration
// through The, so a DailyGame must be running before they are called. Tests usually change the
// rules or the record first, then complete and claim quests or have a new list drawn, and read the
// record, the balance or the words on screen. The tracker tests need no touches: they raise the
// game's events by hand and read what one tracker wrote into its quest.
DailyQuestsPlayerData& Progress() { return The::PlayerProfile()->DailyQuestsPlayerData(); }
DailyQuestsManager& Manager() { return *The::DailyQuestsManager(); }
DailyQuestsParameters::Data& Rules() { return The::DailyQuestsParameters()->data; }

// Completed is not collected: the prize still waits for a claim, and tests that skip the claims
// set isCollected themselves.
void Complete(const Ref<ActiveQuestData>& quest) { quest->SetProgress(quest->targetProgress); }
// Works on the list as it is at the call. Quests drawn later are untouched, so a test that renews
// the list must call this again.
void CompleteAll() {
  for (const Ref<ActiveQuestData>& quest : DailyQuestsManager::Quests(Manager().CurrentQuests()))
    Complete(quest);
}
// A skin can be owned only once, unlike coins, which makes it the prize for tests about things the
// player already has.
RewardItem Paint(int id) {
  return {
      .RewardItemType = ERewardItemType::UnlockableItem, .ItemType = EUnlockableItemType::Skin, .ItemID = id};
}
// The sums further down rest on this 5, such as a balance of 75 after a prize of 70.
const RewardItem coins{.RewardItemType = ERewardItemType::Currency, .Amount = 5};

}  // namespace

// ---- As a player does it ----

TEST(DailyQuestsTest, ArePlayedByTouches) {
  // The announcement is named here so that it is the one popup that may come by itself; its button
  // leads straight to the list.
  DailyGame game(20, "DailyQuestsAnnouncePopupUI");
  game.Press("DailyQuestsAnnouncePopupUI/Go");
  game.WaitForScreen<DailyQuestsScreenUI>();
  game.Seconds(0.5);
  game.Look("Quests");
  CompleteAll();
  game.PressBack();
  game.WaitForScreen<StartScreenUI>();
  game.Seconds(0.5);
  game.Look("QuestsOnStartScreen");
  EXPECT_TRUE(Scene::FindObject("Row/Quests/Sticker"));

  game.Press("Row/Quests");
  for (const char* quest : {"First", "Second", "Third"}) game.Press(std::string(quest) + "/Prize/Claim");
  game.Look("QuestsClaimed");
  game.Press("OpenChest");
  game.WaitForScreen<DailyQuestsChestScreenUI>();
  // Back must not leave the chest: the next press still expects Continue on this same screen.
  game.PressBack();
  game.Press("DailyQuestsChestScreenUI/Continue");
  game.Seconds(1.2);
  game.Look("DailyChest");
  game.WaitForScreen<DailyQuestsScreenUI>();
  EXPECT_TRUE(Progress().isDailyChestCollected);
  EXPECT_FALSE(Scene::FindObject("OpenChest"));

  // The auto makes a copy, so the comparison below is with the earlier list even when the manager
  // fills its own anew.
  const auto last = Manager().CurrentQuests();
  game.Press("Sooner");
  game.WaitUntil([&] { return Manager().CurrentQuests() != last; }, "new quests", 60);
  game.Seconds(0.5);
  game.Look("QuestsAnew");
  EXPECT_TRUE(Scene::FindObject("Ahead"));
  // One early renewal uses up the chance, and a second is not offered right after it.
  EXPECT_FALSE(Manager().IsResetQuestsListAvailable());
}

TEST(DailyQuestsTest, ARaceFillsThem) {
  DailyGame game(20);
  constexpr int finish = 2, drive = 5;
  // Only two quests stay enabled, so the next draw has to contain both and the lookups by ID at
  // the end find them.
  for (const auto& quest : The::DailyQuestsParameters()->dailyQuestConfigs)
    quest->isEnabled = quest->ID() == finish || quest->ID() == drive;
  // The present list was drawn before the others were disabled. It is ended early, and the update
  // then draws from the two that are left.
  Manager().ReduceTimer();
  Manager().UpdateObject(0.2f);
  float metres = 0;
  const Ref<Object> listener = New<Object>();
  // The distance is read inside the event, as it stands at the moment the race ends, which is the
  // value to compare the quest with.
  The::LevelEvents()->LevelCompleted +=
      {listener,
       [&](bool) { metres = CarActorExtensions::GetRaceData(The::PlayerCar())->TotalDistanceTravelled(); }};
  game.PlayLevel();
  EXPECT_EQ(Progress().GetActiveQuestData(finish)->progress, 1);
  // The quest counts miles, at about 0.000621 to the metre: 3000 metres should give about 1.86.
  // The tolerance of 0.1 miles allows for some 160 metres.
  EXPECT_NEAR(Progress().GetActiveQuestData(drive)->progress, metres * 0.000621f, 0.1f);
}

TEST(DailyQuestsTest, NobodyIsAskedForABoosterThatHeCannotGet) {
  DailyGame game(6);
  // A reference into the live parameters, so each assignment below changes what the next
  // IsAvailable sees.
  int& storeOpensAt = ParametersOf<RewardsAndProgressionGameParameters>()->data.LevelsToOpenStore;
  storeOpensAt = 12;
  DailyQuestUseBoosterParameters quest;
  quest.booster = EBoosterType::Shield;
  EXPECT_FALSE(quest.IsAvailable());
  // The limit is inclusive: with 6 levels completed, a store that opens at 6 is open.
  storeOpensAt = 6;
  EXPECT_TRUE(quest.IsAvailable());
  storeOpensAt = 12;
  // The store is closed again, but a charge in hand is enough to make the quest possible.
  The::PlayerProfile()->BoostersChargesData().SetBoosterCharges(EBoosterType::Shield, 1, {});
  EXPECT_TRUE(quest.IsAvailable());
}

TEST(DailyQuestsTest, AMissionIsAskedForOnlyWhileItIsOffered) {
  DailyGame game(20);
  const auto missions = The::SpecialLevelsAvailabilityController();
  DailyQuestCompleteSpecParameters quest;
  quest.specialLevel = EGameModeType::Zombies;
  EXPECT_TRUE(quest.IsAvailable());
  // Every offered mission of this mode is finished, since a single one left over would keep the
  // quest available.
  for (const Ref<SpecialLevelConfig>& mission : missions->AvailableSpecialLevelsCache()) {
    if (mission->gameMode == quest.specialLevel) missions->OnSpecialLevelIsFinished(mission->ID());
  }
  EXPECT_FALSE(quest.IsAvailable()) << "it was just finished";
  // The clock moves by exactly the time left, so the missions must be back at zero and not a
  // moment later.
  game.clock.Advance(double(missions->TimeLeftToAvailableLevelsReset()));
  EXPECT_TRUE(quest.IsAvailable());
}

TEST(DailyQuestsTest, ADeveloperHoldsAQuestToCompleteIt) {
  DailyGame game(20);
  game.Press("Row/Quests");
  game.WaitForScreen<DailyQuestsScreenUI>();
  SceneObject& row = game.Find("Quests/First");
  SceneObject& widget = row.transform().FindBelow("Complete")->sceneObject();
  EXPECT_FALSE(widget.ActiveSelf());
  // The widget is hidden for ordinary players, as the check above shows, so the test has to switch
  // it on itself.
  widget.SetActive(true);
  const Vec2 place = row.Get<RectTransform>()->WorldRect().Center();
  // Both ends of the drag are the same point, which makes it a hold. A hold of 0.5 is too short
  // and one of 1 is enough.
  game.Drag(place, place, 0.5);
  EXPECT_FALSE(Manager().CurrentQuests()[0]->IsCompleted());
  game.Drag(place, place, 1);
  EXPECT_TRUE(Manager().CurrentQuests()[0]->IsCompleted());
  EXPECT_TRUE(Scene::FindObject("First/Prize/Claim"));
}

TEST(DailyQuestsTest, TheCardThatIsPickedHoldsWhatWasGiven) {
  // The main prize has two forms, a deck alone or a chest before the deck, and the picked card
  // must tell the truth in both.
  for (bool isDeck : {false, true}) {
    DailyGame game(20);
    game.WaitForScreen<StartScreenUI>();
    Rules().useDeckInsteadOfChestAsMainPrize = isDeck;
    // Exactly the points that the prize costs, so that opening it leaves zero.
    Progress().questPoints = Rules().questPointsToGetMainPrize;
    RewardItem given;
    const Ref<Object> listener = New<Object>();
    The::DailyEvents()->DailyQuestsDeckRewardReceived +=
        {listener, [&](const RewardItem& reward) { given = reward; }};
    game.Press("Row/Quests");
    game.Press("OpenPrize");
    game.WaitForScreen<DailyQuestsDeckScreenUI>();
    // The points are spent as soon as the screen opens, before any card is picked. Leaving early
    // therefore cannot bring the same prize twice.
    EXPECT_EQ(Progress().questPoints, 0);
    if (!isDeck) game.Press("ChestMode/Continue");
    game.Seconds(2.5);
    game.Look(isDeck ? "Deck" : "DeckOfChest");
    game.WaitUntil([] { return bool(Scene::FindObject("DailyQuestsDeckScreenUI/Pick")); }, "the choice");
    game.Press("Card5");
    game.Seconds(0.7);
    game.Look(isDeck ? "DeckPicked" : "DeckOfChestPicked");
    // The draw is left to chance here, so the prize may be an unlockable item. For that kind the
    // card's words are not compared with an amount.
    if (given.RewardItemType != ERewardItemType::UnlockableItem)
      EXPECT_EQ(game.Words("Card5"), std::to_string(given.Amount));
    game.WaitForScreen<DailyQuestsScreenUI>();
    EXPECT_TRUE(Scene::FindObject("PrizeAhead"));
  }
}

TEST(DailyQuestsTest, AQuestsPrizeIsSeenAlsoByWhoOpensTheMainPrizeAtOnce) {
  DailyGame game(20);
  game.WaitForScreen<StartScreenUI>();
  Progress().questPoints = Rules().questPointsToGetMainPrize;
  // One deck with one prize makes the draw certain: whichever card is picked, it gives 5 coins.
  Rules().mainPrizeDecks = {{{{coins, 1}}}};
  const Ref<ActiveQuestData> quest = Manager().CurrentQuests()[0];
  quest->reward = {.RewardItemType = ERewardItemType::Currency, .Amount = 70};
  Complete(quest);
  game.Press("Row/Quests");
  game.WaitForScreen<DailyQuestsScreenUI>();
  EXPECT_EQ(game.Words("First/Prize/Won"), "70");
  // Claim and main prize follow each other without a pause, so the first sum has no time of its
  // own on screen before the deck covers it.
  game.Press("First/Prize/Claim");
  game.Press("OpenPrize");
  game.WaitForScreen<DailyQuestsDeckScreenUI>();
  game.Press("ChestMode/Continue");
  game.WaitUntil([] { return bool(Scene::FindObject("DailyQuestsDeckScreenUI/Pick")); }, "the choice");
  game.Press("Card1");
  game.WaitForScreen<DailyQuestsScreenUI>();
  game.Seconds(1.5);
  // 70 from the quest and 5 from the deck, on a balance that began at zero. If the screen forgot
  // the earlier prize while the deck was open, the number would fall short.
  EXPECT_EQ(game.Words("DailyQuestsScreenUI/Balance/Coins"), "75");
}

TEST(DailyQuestsTest, APartHasRoomForTheNameOfItsCars) {
  DailyGame game(20);
  game.WaitForScreen<StartScreenUI>();
  const auto quests = DailyQuestsManager::Quests(Manager().CurrentQuests());
  for (const Ref<ActiveQuestData>& quest : quests)
    quest->reward = {.RewardItemType = ERewardItemType::CarDetail, .ItemID = 3, .Amount = 12};
  // Only the first quest is completed, so the same part is seen both in a row that can be claimed
  // and in one that cannot.
  Complete(quests[0]);
  game.Press("Row/Quests");
  game.WaitForScreen<DailyQuestsScreenUI>();
  game.Seconds(0.5);
  game.Look("QuestsForParts");
  for (const char* quest : {"First", "Second"}) {
    const std::string prize = std::string(quest) + "/Prize/Won/Part";
    // The amount alone would read as 12, so different words mean that the name is there too.
    EXPECT_NE(game.Words(prize), "12") << "it has a name";
    // Every text below the prize is measured, because the name and the amount can fail to fit
    // separately.
    for (const Ref<Text>& text : game.Find(prize).GetAllInChildren<Text>())
      EXPECT_EQ(TextFit::Of(*text).Fault(*text), "") << quest << ": " << text->text;
  }
}

TEST(DailyQuestsTest, NobodyComesBackToAPrizeThatHeHas) {
  DailyGame game(20);
  Progress().questPoints = Rules().questPointsToGetMainPrize;
  int decks = 0;
  const Ref<Object> listener = New<Object>();
  The::DailyEvents()->DailyQuestsDeckRewardReceived += {listener, [&](const RewardItem&) { ++decks; }};
  game.Press("Row/Quests");
  game.Press("OpenPrize");
  game.WaitForScreen<DailyQuestsDeckScreenUI>();
  The::UIController()->ChangeScreenUIToStore();  // as a popup over it may do
  game.WaitForScreen<StoreScreenUI>();
  // Back from the store must skip the deck, whose points are already spent, and land on the list.
  game.PressBack();
  game.WaitForScreen<DailyQuestsScreenUI>();
  // No card was ever picked, yet the prize was given, and given once. Coming back must not raise
  // the event a second time.
  EXPECT_EQ(decks, 1);
}

TEST(DailyQuestsTest, PrizesComeWithoutTheirPicturesToo) {
  DailyGame game(20);
  // Without this content the screens find no picture for any prize, and the touches must still
  // lead through to the end.
  The::DailyQuestsParameters()->chestRewardItemsUIContentConfig->rewardItemsUIContentData.clear();
  Progress().questPoints = Rules().questPointsToGetMainPrize;
  CompleteAll();
  // The chest asks for collected quests. Setting the flag directly leaves out the claims, which
  // this test is not about.
  for (const auto& quest : Manager().CurrentQuests()) quest->isCollected = true;
  game.Press("Row/Quests");
  for (const char* prize : {"OpenChest", "OpenPrize"}) {
    game.Press(prize);
    game.WaitUntil([] { return bool(Scene::FindObject("Continue")); }, "the chest");
    // The rendered chest is taken away as well, so Continue has to work with nothing there to
    // animate.
    game.Get<RenderSceneLoader>("Chest")->Unload();
    game.Press("Continue");
    // The view makes this a comparison of characters; two plain pointers would be compared by
    // address.
    if (std::string_view(prize) == "OpenPrize") {
      game.WaitUntil([] { return bool(Scene::FindObject("DailyQuestsDeckScreenUI/Pick")); }, "the choice");
      game.Press("Card1");
    }
    game.WaitForScreen<DailyQuestsScreenUI>();
  }
}

TEST(DailyQuestsTest, TheTabSaysWhyItLeadsNowhere) {
  {
    // The braces end this game before the next one starts, since both would stand behind the same
    // The.
    DailyGame beginner(3);
    beginner.WaitForScreen<StartScreenUI>();
    beginner.Press("Row/Quests");
    // Only the number at the end is compared, so the wording of the tip may change.
    EXPECT_TRUE(beginner.Words("Quests/UnlockTip").ends_with("7"));
    beginner.Seconds(0.5);
    beginner.Look("QuestsLocked");
  }
  // With isOnline false no backend is started and the constructor does not wait for the time, so
  // the game stays without it.
  DailyGame offline(20, {}, false);
  offline.WaitForScreen<StartScreenUI>();
  for (const char* way : {"Row/Quests", "Right/Discounts"}) {
    offline.Press(way);
    EXPECT_EQ(offline.Words(std::string(way) + "/OfflineTip"), "This needs a connection.");
  }
  offline.Seconds(0.5);
  offline.Look("Offline");
  // A list needs the server's time to be drawn, so none exists here although the player has levels
  // enough.
  EXPECT_TRUE(Manager().CurrentQuests().empty());
}

TEST(DailyQuestsTest, WhoWaitsOnTheStartScreenFindsAllOpenWhenTheServerIsBack) {
  DailyGame game(20, {}, false);
  game.WaitForScreen<StartScreenUI>();
  game.Seconds(5);
  // Without this check the test could pass with a game that had its time from the beginning.
  ASSERT_FALSE(Manager().IsDailyQuestsTimeInSync());
  Ortavia::OwnBackend::Start();
  game.WaitUntil([] { return Ortavia::UnixTimeProvider::Instance()->IsTimeReceived(); }, "its time", 60);
  // Only a moment is given, and no screen is changed: the managers must notice the time by
  // themselves, not when the start screen is opened again.
  game.Seconds(0.1);
  EXPECT_TRUE(Manager().IsDailyQuestsTimeInSync());
  EXPECT_TRUE(The::BattlePassManager()->IsBattlePassSeasonTimeInSync());
  EXPECT_TRUE(SpecialLevelsAvailabilityController::IsSpecialLevelsTimeInSync());
  game.Look("BackOnline");
  game.Press("Right/Discounts");
  game.WaitForScreen<DailyDiscountsScreenUI>();
}

// ---- The list ----

TEST(DailyQuestsTest, AListLivesFromItsDrawOnAndOutlivesTheGame) {
  DailyGame game(20);
  // A term of one day is fixed here, so that the seconds below can be counted exactly.
  Rules().timeBeforeCurrentQuestsWillBeReset = 86'400;
  game.WaitForScreen<StartScreenUI>();
  Progress().questPoints = 7;
  Progress().isDailyChestCollected = true;
  auto quests = Manager().CurrentQuests();
  ASSERT_EQ(quests.size(), 3u);
  // Drawn 86,399 seconds ago out of 86,400, which leaves one second: the last moment at which the
  // list must still stay.
  Progress().timeOfLastAvailableQuestsWasReset = Ortavia::UnixTimeProvider::Instance()->UnixTime() - 86'399;
  EXPECT_EQ(Manager().TimeLeftToCurrentQuestsReset(), 1);
  Manager().UpdateObject(0.2f);
  EXPECT_EQ(Manager().CurrentQuests(), quests);
  // Now zero seconds are left, and the update has to replace the list at exactly this point.
  game.clock.Advance(1);
  Manager().UpdateObject(0.2f);
  EXPECT_NE(Manager().CurrentQuests(), quests);
  // Points are saved up across lists, while the chest belongs to one list and can be earned again
  // with the next.
  EXPECT_EQ(Progress().questPoints, 7);
  EXPECT_FALSE(Progress().isDailyChestCollected);

  // The old quests are let go before the restart, so that no reference to them outlives the game
  // they came from.
  quests.clear();
  Complete(Manager().CurrentQuests()[0]);
  const int id = Manager().CurrentQuests()[0]->questID;
  game.Seconds(0.5);
  // From here on the quests come from the stored profile. The same ID and the completed state show
  // that both were saved.
  game.Restart();
  ASSERT_EQ(Manager().CurrentQuests()[0]->questID, id);
  EXPECT_TRUE(Manager().CurrentQuests()[0]->IsReadyToCollect());
  Manager().ClaimCompletedQuestReward(id);
  // How many points are added depends on the rarity that was drawn, so only the growth is checked.
  EXPECT_GT(Progress().questPoints, 7);
}

TEST(DailyQuestsTest, AClockThatWasWrongDoesNotKeepAList) {
  DailyGame game(20);
  game.WaitForScreen<StartScreenUI>();
  const auto quests = Manager().CurrentQuests();
  const int64_t now = Ortavia::UnixTimeProvider::Instance()->UnixTime();
  Progress().timeOfLastAvailableQuestsWasReset = now + 60;  // the server's time may go back a little
  Manager().UpdateObject(0.2f);
  EXPECT_EQ(Manager().CurrentQuests(), quests);
  // Both times are set a year ahead, that of the draw and that of the last early renewal. Taken at
  // their word, they would hold this list, and the early renewal too, for a year.
  Progress().timeOfLastAvailableQuestsWasReset = Progress().timeOfLastQuestsListReset = now + 365 * 86'400;
  EXPECT_TRUE(Manager().IsResetQuestsListAvailable());
  Manager().UpdateObject(0.2f);
  EXPECT_NE(Manager().CurrentQuests(), quests);
  // The new list starts from the corrected time, so what is left cannot be longer than one whole
  // term.
  EXPECT_LE(Manager().TimeLeftToCurrentQuestsReset(), Rules().timeBeforeCurrentQuestsWillBeReset);
}

TEST(DailyQuestsTest, AChestOfTheLastListLeavesThatOfTheNewOne) {
  DailyGame game(20);
  CompleteAll();
  for (const auto& quest : Manager().CurrentQuests()) quest->isCollected = true;
  game.Press("Row/Quests");
  game.Press("OpenChest");
  game.WaitForScreen<DailyQuestsChestScreenUI>();
  // The whole term passes while the chest is still open, so the list changes underneath it.
  game.clock.Advance(Rules().timeBeforeCurrentQuestsWillBeReset);
  game.Press("DailyQuestsChestScreenUI/Continue");
  game.WaitForScreen<DailyQuestsScreenUI>();
  EXPECT_FALSE(Manager().CurrentQuests()[0]->isCollected);
  // The chest was opened for the old list. If Continue marked it as collected only now, the new
  // list would lose its own.
  EXPECT_FALSE(Progress().isDailyChestCollected);
}

TEST(DailyQuestsTest, WhatTheConfigNoLongerHasIsDropped) {
  DailyGame game(20);
  game.WaitForScreen<StartScreenUI>();
  // Replaces only this manager and keeps the player's record, so the stored quests are checked
  // again as at a start. The old one is disposed of first, and the event stands in for the start
  // screen being shown.
  auto restart = [] {
    Manager().Dispose();
    The::SetDailyQuestsManager(New<DailyQuestsManager>(Ortavia::UnixTimeProvider::Instance()));
    Manager().Begin();
    The::ApplicationEvents()->StartScreenShowing.Invoke();
  };
  Progress().activeQuestsData[1]->questID = 999;
  restart();
  // The unknown quest is dropped and not replaced, so the other two keep their progress until the
  // list ends.
  EXPECT_EQ(Manager().CurrentQuests().size(), 2u);
  for (const auto& quest : Manager().CurrentQuests()) quest->questID = 999;
  restart();
  EXPECT_EQ(Manager().CurrentQuests().size(), 3u) << "an empty list is drawn anew";
  EXPECT_NE(game.TakeLog().find("Can't find DailyQuestConfig with ID: 999"), std::string::npos);

  // Two are left.
  for (const auto& quest : The::DailyQuestsParameters()->dailyQuestConfigs)
    quest->isEnabled = quest->ID() < 3;
  // The list in use still has three quests from before. Ending it early makes the next one draw
  // from IDs 1 and 2 only.
  Manager().ReduceTimer();
  game.Press("Row/Quests");
  game.Seconds(0.5);
  EXPECT_TRUE(Scene::FindObject("Quests/Second"));
  EXPECT_FALSE(Scene::FindObject("Quests/Third"));
  CompleteAll();
  for (const auto& quest : DailyQuestsManager::Quests(Manager().CurrentQuests()))
    Manager().ClaimCompletedQuestReward(quest->questID);
  // The chest asks for all quests of the list, however many there are. If it waited for three, it
  // could never open here.
  EXPECT_TRUE(Scene::FindObject("OpenChest"));
}

TEST(DailyQuestsTest, PrizesThatNobodyCanDrawLeaveTheOtherManagers) {
  DailyGame game(20);
  game.WaitForScreen<StartScreenUI>();
  // No detail has this rarity, so every pool is left with a single prize that cannot be turned
  // into a real one.
  for (DailyQuestRewardList& pool : Rules().dailyQuestRewards)
    pool.RewardList = {{.RewardItemType = ERewardItemType::RandomCarDetail, .CarDetailRarity = ERarity(9)}};
  Startup::ProfileManagers::Dispose();
  // With stored quests the managers would have nothing to draw. An empty record forces a draw, and
  // so the failure, while all of them are starting.
  Progress().activeQuestsData.clear();
  Startup::ProfileManagers::Create();
  The::ApplicationEvents()->StartScreenShowing.Invoke();
  // The press shows that the start screen still answers after the failed draw.
  game.Press("Row/Quests");
  EXPECT_NE(game.TakeLog().find("no car detail has this rarity"), std::string::npos);
}

// ---- What they give ----

TEST(DailyQuestsTest, AQuestPaysOnceAndPointsStopAtTheGoal) {
  DailyGame game(20);
  Rules().questPointsToGetMainPrize = 12;
  // Two short of the goal, and the quest is worth 3: the sum would be 13, and the points must stop
  // at 12.
  Progress().questPoints = 10;
  const Ref<ActiveQuestData> quest = Manager().CurrentQuests()[0];
  quest->questRarity = EDailyQuestRarity::Epic;  // 3 points
  quest->reward = coins;
  const int before = The::PlayerProfile()->CurrencyAmount();
  Manager().ClaimCompletedQuestReward(quest->questID);
  EXPECT_EQ(Progress().questPoints, 10) << "it isn't completed";
  Complete(quest);
  // The second claim finds the quest already collected, so the balance grows by 5 and not by 10.
  for (int i = 0; i < 2; ++i) Manager().ClaimCompletedQuestReward(quest->questID);
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), before + 5);
  EXPECT_EQ(Progress().questPoints, 12);
  EXPECT_TRUE(Manager().IsDailyDeckReadyToCollect());
}

TEST(DailyQuestsTest, NothingThatThePlayerOwnsIsGiven) {
  DailyGame game(20);
  // Receives the skin as a purchase in the shop would, so the player owns it by a way outside the
  // quests.
  const auto own = [](int id) {
    UnlockCommonHelper::ReceiveItem(EUnlockableItemType::Skin, id, EUnlockSource::Shop,
                                    EItemUnlockCurrencySource::SoftCurrency);
  };
  own(2);
  Rules().dailyQuestChests = {Paint(2), coins};
  // If the owned skin still took part with an even chance, 20 draws would all miss it about once
  // in a million runs.
  for (int i = 0; i < 20; ++i) EXPECT_EQ(Manager().OpenDailyChest(), coins);
  // The weights are turned against the coins, 1000 to 0.001. The skin would come nearly every time
  // if it were not left out before the draw.
  Rules().mainPrizeDecks = {{{{Paint(2), 1000}, {coins, 0.001f}}}};
  for (int i = 0; i < 20; ++i) EXPECT_EQ(Manager().OpenDailyDeck().selectedReward, coins);

  // Nothing is left to give, and the result must be an empty prize, not the owned skin again.
  Rules().dailyQuestChests = {Paint(2)};
  EXPECT_FALSE(Manager().OpenDailyChest());
}

TEST(DailyQuestsTest, WhoGetsAPromisedItemElsewhereSeesWhatTheQuestGivesInstead) {
  DailyGame game(20);
  // The quests are drawn already, so the changed pools only serve for replacements: whatever takes
  // a skin's place is 5 coins.
  for (DailyQuestRewardList& pool : Rules().dailyQuestRewards) pool.RewardList = {coins};
  const auto quests = Manager().CurrentQuests();
  // Two quests promise the same skin. As soon as one of them is claimed, the other can no longer
  // keep its word.
  for (int i : {0, 1}) {
    quests[size_t(i)]->reward = Paint(3);
    Complete(quests[size_t(i)]);
  }
  quests[2]->reward = Paint(4);
  game.Press("Row/Quests");
  game.Press("First/Prize/Claim");
  // The quest that gave the skin goes on showing it, although the player owns it now. Only prizes
  // still to come are exchanged.
  EXPECT_EQ(quests[0]->reward, Paint(3));
  EXPECT_EQ(game.Words("Second/Prize/Won"), "5");
  UnlockCommonHelper::ReceiveItem(EUnlockableItemType::Skin, 4, EUnlockSource::Shop,
                                  EItemUnlockCurrencySource::SoftCurrency);
  // The purchase happens behind the open screen, which needs a moment to show the change. The
  // third quest is not even completed, and its prize changes too.
  game.Seconds(0.1);
  EXPECT_EQ(game.Words("Third/Prize/Won"), "5");
  const int before = The::PlayerProfile()->CurrencyAmount();
  game.Press("Second/Prize/Claim");
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), before + 5);
}

/// In money, as the store and the bank of details sell it.
static float PriceOf(const RewardItem& reward) {
  // A product holds several units, so its price is divided by its amount: 500 units for 10 come to
  // 0.02 each.
  const auto ofOne = [](EProductName name) {
    const Ref<IAPProductDefinition> product = ParametersOf<StoreParameters>()->GetProductByName(name);
    return float(product->PriceInGameCurrency()->Value) / float(product->RewardAmount());
  };
  // SoftSmall sells coins for gems, so its unit price is gems per coin, and the inverse is what a
  // gem is worth in coins. At 0.02 gems a coin, a gem counts as 50.
  const float gem = 1 / ofOne(EProductName::SoftSmall), amount = float(reward.Amount);
  switch (reward.RewardItemType) {
    case ERewardItemType::Currency:
      return amount;
    case ERewardItemType::PremiumCurrency:
      return amount * gem;
    // Tickets are priced in gems, so their price goes through gem as well; the boosters below are
    // taken as priced in coins.
    case ERewardItemType::AdsSkipTicket:
      return amount * gem * ofOne(EProductName::AdsSkipTicketSmall);
    case ERewardItemType::Booster:
      return amount * ofOne(reward.BoosterType == EBoosterType::Nitro ? EProductName::NitroSmall
                                                                      : EProductName::ShieldSmall);
    // One detail of the rarity is drawn and its cost stands for all of them, so this holds only
    // while details of one rarity cost the same.
    case ERewardItemType::RandomCarDetail:
      return amount * float(The::CarDetailsBank()
                                ->GetRandomCarDetailByRarity(reward.CarDetailRarity)
                                ->CostCurrency()
                                .Value);
    // A kind without a price fails the test. A silent 0 would let a valuable prize in a quest pass
    // as worthless.
    default:
      ADD_FAILURE() << "no price";
      return 0;
  }
}
TEST(DailyQuestsTest, TheChestIsWorthMoreThanAnyQuest) {
  DailyGame game(20);
  // The dearest prize over all pools. Every prize of the chest must be above it, so equal worth
  // already fails.
  float best = 0;
  for (const DailyQuestRewardList& pool : Rules().dailyQuestRewards) {
    for (const RewardItem& reward : pool.RewardList) best = std::max(best, PriceOf(reward));
  }
  for (const RewardItem& reward : Rules().dailyQuestChests)
    EXPECT_GT(PriceOf(reward), best) << NameOf(reward.RewardItemType) << ", " << reward.Amount;
}

TEST(DailyQuestsTest, ThePlayerComesBackToACarThatWearsWhatHeWon) {
  DailyGame game(20);
  const Ref<ActiveQuestData> quest = Manager().CurrentQuests()[0];
  quest->reward = Paint(13);
  Complete(quest);
  game.Press("Row/Quests");
  game.Press("First/Prize/Claim");
  game.PressBack();
  game.WaitForScreen<StartScreenUI>();
  // The skin reaches the car some time after the screen is back, so it is waited for and not
  // checked once.
  game.WaitUntil([] { return The::PlayerCar()->Get<CarVisualConfigurator>()->CurrentCarSkin()->ID() == 13; },
                 "the new paint");
}

TEST(DailyQuestsTest, RaritiesComeByTheirChances) {
  DailyGame game(20);
  // At 1 the chance is a certainty, so the rarity of each quest can be told beforehand and
  // repeated draws must all agree.
  Rules().rareQuestProbability = 1;
  for (int i = 0; i < 30; ++i) {
    Manager().ReduceTimer();
    Manager().UpdateObject(0.2f);
    for (const auto& quest : Manager().CurrentQuests()) {
      const auto& asked = *The::DailyQuestsParameters()->GetQuestByID(quest->questID)->questParameters;
      // A quest with a single requirement has no lesser version to offer and comes as Epic; the
      // others come as Rare.
      EXPECT_EQ(quest->questRarity,
                asked.completionRequirements.size() == 1 ? EDailyQuestRarity::Epic : EDailyQuestRarity::Rare);
      EXPECT_EQ(quest->targetProgress, asked.GetCompletionRequirementsByRarity(quest->questRarity)->Target);
      // A random detail must have become a definite prize by the time the quest is drawn, so that
      // the player sees what he will get.
      EXPECT_NE(quest->reward.RewardItemType, ERewardItemType::RandomCarDetail);
    }
  }
}

TEST(DailyQuestsTest, AnImportWithoutQuestsChangesNothing) {
  DailyGame game(20);
  DailyQuestsParameters& config = *The::DailyQuestsParameters();
  const json::Settings settings;
  // Taken before the failing imports, this text is the measure for whether any of them left a
  // trace.
  const std::string text = config.ExportToJson(false, settings, EJsonType::General);
  const size_t quests = config.dailyQuestConfigs.size();
  config.ImportFromJson("  ", settings, EJsonType::General);
  EXPECT_EQ(game.TakeLog(), "Json is empty!\n");
  // These are valid JSON but hold no quests, and unlike blank text, which is only logged, they
  // throw.
  for (const char* empty : {"{}", "null", R"({"dailyQuestsParametersData": {}, "dailyQuestConfigs": []})"})
    EXPECT_THROW(config.ImportFromJson(empty, settings, EJsonType::General), json::Error);
  config.ImportFromJson(text, settings, EJsonType::General);
  EXPECT_EQ(config.ExportToJson(false, settings, EJsonType::General), text);
  // Importing replaces the quests; if it added to them, the number would have doubled.
  EXPECT_EQ(config.dailyQuestConfigs.size(), quests);
}

// ---- What counts ----

class QuestTrackersTest : public testing::Test {
 protected:
  // The values are the quests' IDs in the configuration, since Count looks them up by these. They
  // run on from 1 to 12, and WinMuscle stands apart at 16.
  enum Id {
    Win = 1,
    Finish,
    Survive,
    Boss,
    Drive,
    Part,
    Town,
    Base,
    Nitro,
    Shield,
    Watch,
    Buy,
    WinMuscle = 16
  };

  // The member game is built before this body runs, although it is declared last. The race is
  // started so that there are a current level and a player's car for the events to refer to.
  QuestTrackersTest() {
    game.WaitForScreen<StartScreenUI>();
    game.StartRace();
  }
  /// What it comes to when all this happens.
  static float Count(Id id, float target, const std::function<void()>& happens) {
    // A quest of its own, outside the player's list, so that each count starts from zero and
    // nothing else adds to it.
    auto quest = New<ActiveQuestData>();
    quest->targetProgress = target;
    const auto tracker =
        The::DailyQuestsParameters()->GetQuestByID(id)->questParameters->CreateTracker(quest);
    tracker->Start();
    happens();
    // Stopped before the result is read, so that events of the next count no longer reach this
    // quest.
    tracker->Stop();
    return quest->progress;
  }
  // Nobody drives here; only the events are raised. The place has to be set before LevelCompleted,
  // because that is when a tracker reads it.
  static void Race(int place, bool isSuccessfully = true, const std::function<void()>& meanwhile = [] {}) {
    The::RaceEvents()->RaceStarted.Invoke();
    meanwhile();
    Level::Current()->SetPlayerCarPlaceInRace(place);
    The::LevelEvents()->LevelCompleted.Invoke(isSuccessfully);
  }
  static void Mission(EGameModeType mode) {
    const auto& levels = The::SpecialLevelsConfig()->LevelConfigs();
    The::LevelChanger()->SetSelectedSpecialLevel(
        *std::ranges::find(levels, mode, &SpecialLevelConfig::gameMode));
    Race(1);
    // The choice is taken back, or every later Race of the same test would pass for a mission.
    The::LevelChanger()->SetSelectedSpecialLevel(nullptr);
  }
  void DriveRace(float metres, bool crashes = false) {
    The::LevelEvents()->LevelStarting.Invoke({});
    const Ref<CarActor> car = The::PlayerCar();
    // The car is moved by hand, and the late update is run once after each move so that the way
    // can be measured.
    auto move = [&](float by) {
      car->transform().SetPosition(car->transform().Position() + Vec3(0, 0, by));
      GetUpdater(Ortavia::EUpdateLayer::LateUpdate)->UpdateObject(0.02f);
    };
    move(metres);
    if (crashes) {
      The::RaceEvents()->CarCrashed.Invoke(car, {});
      // As if the car were set back after its crash. Neither the jump nor its 500 metres may
      // change what was driven before.
      move(-500);
    }
    The::LevelEvents()->LevelCompleted.Invoke(true);
  }

  DailyGame game{20};
};

TEST_F(QuestTrackersTest, CountWhatTheirQuestsAskFor) {
  const auto respawn = [] { The::RaceEvents()->CarRespawned.Invoke(The::PlayerCar()); };
  const auto mission = [] { Mission(EGameModeType::Zombies); };
  EXPECT_EQ(Count(Win, 3,
                  [] {
                    for (int place : {1, 2, 1, 8}) Race(place);
                  }),
            2);
  // The mission ends in first place, so only its being a mission keeps it from counting as a win.
  EXPECT_EQ(Count(Win, 3, mission), 0);
  // A lost race in eighth place counts as finished just like a won one, and the mission between
  // them does not.
  EXPECT_EQ(Count(Finish, 3, [&] { Race(8, false), mission(), Race(1); }), 2);
  const auto& missions = The::SpecialLevelsConfig()->LevelConfigs();
  The::LevelChanger()->SetSelectedSpecialLevel(missions.front());
  // RaceStarted is left out on purpose: a tracker that begins midway has only the end to go by and
  // must still know the mission.
  EXPECT_EQ(Count(Finish, 3, [] { The::LevelEvents()->LevelCompleted.Invoke(true); }), 0)
      << "the quest was drawn in the middle of the mission";
  The::LevelChanger()->SetSelectedSpecialLevel(nullptr);
  // The first race has a respawn and the second is lost. The third counts although it ends in
  // fourth place, because only survival is asked for.
  EXPECT_EQ(Count(Survive, 3, [&] { Race(1, true, respawn), Race(1, false), Race(4); }), 1);
  EXPECT_EQ(Count(Town, 3, [&] { mission(), Mission(EGameModeType::MilitaryBase), Race(1); }), 1);
  EXPECT_EQ(Count(Boss, 3,
                  [] {
                    Race(1);
                    The::PlayerProfile()->BossData().IsBossLevel = true;
                    // Of the three races only the last is a won boss level: the first is an
                    // ordinary win, and this one is lost.
                    Race(2, false);
                    Race(1);
                    The::PlayerProfile()->BossData().IsBossLevel = false;
                  }),
            1);
  const auto spend = [](EBoosterType type) { The::ItemEvents()->BoosterChargesSpent.Invoke(type, 5, 2); };
  // One spending counts as one use, whatever numbers come with it, and only for the quest's own
  // booster.
  EXPECT_EQ(Count(Nitro, 3, [&] { spend(EBoosterType::Nitro), spend(EBoosterType::Shield); }), 1);
  // Two ads are watched and one counts, so the placement decides and not the watching alone.
  EXPECT_EQ(Count(Watch, 3,
                  [] {
                    The::AdEvents()->RewardedAdOfferWatched.Invoke(EAdPlacementType::Chests);
                    The::AdEvents()->RewardedAdOfferWatched.Invoke(EAdPlacementType::BossSkip);
                  }),
            1);
  EXPECT_EQ(Count(Part, 3, [] { The::ItemEvents()->CarDetailApplied.Invoke(1, 1); }), 1);
  EXPECT_EQ(Count(Buy, 3, [] { The::StoreEvents()->StoreProductPurchased.Invoke({}); }), 1);
}

TEST_F(QuestTrackersTest, ACarOfAnotherTypeDoesNotCount) {
  const auto& cars = The::CarBank()->ItemsT();
  const auto drive = [&](ECarType type) {
    const auto car = *std::ranges::find(cars, type, [](const auto& one) { return one->data.carType; });
    // The car has to be owned before it can be selected; otherwise the race would be won in the
    // previous one.
    The::PlayerProfile()->CarDatas().UnlockAndReceive(car->ID());
    The::PlayerProfile()->CarDatas().TrySelect(car->ID());
    Race(1);
  };
  // The win itself would count for Win, so a zero here can only come from the type of the car.
  EXPECT_EQ(Count(WinMuscle, 3, [&] { drive(ECarType::Sport); }), 0);
  EXPECT_EQ(Count(WinMuscle, 3, [&] { drive(ECarType::Muscle); }), 1);
}

TEST_F(QuestTrackersTest, TheWayOfARaceCountsAtItsEnd) {
  const auto& asked = The::DailyQuestsParameters()->GetQuestByID(Drive)->questParameters;
  // The coefficient is fixed so that the sums come out round: 1500 metres count as 750.
  As<DailyQuestDriveMPHParameters>(asked)->milesCoefficient = 0.5f;
  EXPECT_NEAR(Count(Drive, 1000, [&] { DriveRace(1500); }), 750, 1);
  // Two races would make 1500, and the progress stops at the target of 1000.
  EXPECT_EQ(Count(Drive, 1000, [&] { DriveRace(1500), DriveRace(1500); }), 1000);
  // It ended with a crash, and the next one counts all the same.
  EXPECT_NEAR(Count(Drive, 1000, [&] { DriveRace(200, true), DriveRace(200); }), 200, 1);
  EXPECT_EQ(Count(Drive, 1000, [&] { Mission(EGameModeType::Zombies); }), 0);
}
