// Three quests, their chest and the main prize, in the real game.
#include <gtest/gtest.h>

#include "Sources/game/DailyQuests/DailyQuestsManager.h"
#include "Sources/game/DailyQuests/DailyQuestsParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Screens/DailyQuests/DailyQuestsPrizeScreens.h"
#include "Sources/game/Screens/DailyQuests/DailyQuestsScreenUI.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "engine/scene/Scene.h"
#include "tests/Sources/game/DailyGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Plays one round of daily quests by touches: the quests are completed, their prizes claimed, then
// the chest and the main prize opened. The helpers fetch the profile and the manager's quests anew
// at each call, so the test reads and changes the state the running game works with. Progress and
// points are written straight into that state, after which the screen is left and entered again
// before the result is looked at.
class DailyQuestsTest : public testing::Test {
 protected:
  static DailyQuestsPlayerData& Progress() { return The::PlayerProfile()->DailyQuestsPlayerData(); }
  static const DailyQuestsManager::Quests& Quests() { return The::DailyQuestsManager()->CurrentQuests(); }
  static void CompleteAll() {
    // Goes over a copy of the list, so a change of the manager's own list during SetProgress can't
    // upset the loop. The copied references still lead to the same quests.
    for (const Ref<ActiveQuestData>& quest : DailyQuestsManager::Quests(Quests()))
      quest->SetProgress(quest->targetProgress);
  }
};

}  // namespace

TEST_F(DailyQuestsTest, ArePlayedByTouches) {
  DailyGame game(20, false);
  game.Press("DailyQuestsAnnouncePopupUI/Go");
  game.WaitForScreen<DailyQuestsScreenUI>();
  ASSERT_EQ(Quests().size(), 3u);
  game.Look("Quests");
  CompleteAll();
  game.PressBack();
  game.WaitForScreen<StartScreenUI>();
  game.Seconds(1);
  game.Look("QuestsReady");
  game.Press("Row/Quests");
  game.WaitForScreen<DailyQuestsScreenUI>();
  game.Seconds(1);
  game.Look("QuestsCompleted");
  for (const char* quest : {"First", "Second", "Third"}) game.Press(std::string(quest) + "/Prize/Claim");
  game.Seconds(1);
  game.Look("QuestsClaimed");
  game.Press("OpenChest");
  game.WaitForScreen<DailyQuestsChestScreenUI>();
  game.Seconds(1);
  game.Look("DailyChest");
  game.Press("DailyQuestsChestScreenUI/Continue");
  game.Seconds(1.5);
  game.Look("DailyChestOpen");
  game.WaitForScreen<DailyQuestsScreenUI>();
  EXPECT_TRUE(Progress().isDailyChestCollected);
  // Gives exactly the price of the main prize, so the 0 expected at the end shows that it was paid
  // in full.
  Progress().questPoints = The::DailyQuestsParameters()->data.questPointsToGetMainPrize;
  game.PressBack();
  game.WaitForScreen<StartScreenUI>();
  game.Press("Row/Quests");
  game.WaitForScreen<DailyQuestsScreenUI>();
  game.Seconds(1);
  game.Look("MainPrizeReady");
  game.Press("OpenPrize");
  game.WaitForScreen<DailyQuestsDeckScreenUI>();
  game.Seconds(1);
  game.Look("Deck1");
  game.Press("DailyQuestsDeckScreenUI/Continue");
  // Six pictures, Deck2 to Deck7, follow the cards for 4.2 seconds.
  for (int i = 2; i < 8; ++i) {
    game.Seconds(0.7);
    game.Look("Deck" + std::to_string(i));
  }
  // A card is pressed only once the choice is offered.
  game.WaitUntil([] { return bool(Scene::FindObject("DailyQuestsDeckScreenUI/Pick")); }, "the choice");
  game.Press("Card5");
  game.Seconds(0.7);
  game.Look("DeckChosen");
  game.Seconds(1.2);
  game.Look("DeckPrize");
  game.WaitForScreen<DailyQuestsScreenUI>();
  EXPECT_EQ(Progress().questPoints, 0);
}
