/*
 * Plays through finished levels, returns to the lobby and jumps of the clock, and checks when the
 * game asks to send notifications and what it remembers of the answer. NotificationsGame writes
 * the notification events into one string, where "asked3x1 " is trigger type 3 on the first
 * showing, and Heard() empties it, so each check covers only what came since the last. A question
 * needs a trigger first and then a return to the lobby. The other tests cover the question at the
 * first start, the reminders set when the game is left, and the matching of titles and texts.
 */
#include <gtest/gtest.h>

#include "Sources/game/Level/StartingLevelInfo.h"
#include "Sources/game/Notifications/NotificationsConditionsProvider.h"
#include "Sources/game/Notifications/NotificationsKeysProvider.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SoftNotificationsData.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Services/Events/NotificationEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SoftNotifications/SoftNotificationsManager.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/audio/Audio.h"
#include "engine/host/Application.h"
#include "engine/sdk/StandIns.h"
#include "tests/Sources/game/GameContent.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using sdk::StandIns;

namespace {

// The changes go in after a comma, so they must be bare pairs without braces and not empty. The
// three braces at the end close the data, the config and the whole object.
std::string Config(const std::string& changes) {
  return R"({"SoftNotificationsConfig": {"data": {"notificationsEnabled": true, )" + changes + "}}}";
}

class NotificationsGame : public RaceGame {
 public:
  // The base class starts the game before the body runs, so the events exist when Listen()
  // subscribes to them.
  explicit NotificationsGame(const std::string& contentFolder = {})
      : RaceGame({.contentFolder = contentFolder}) {
    Listen();
  }
  void Listen() {
    NotificationEvents& events = *The::NotificationEvents();
    events.SoftNotificationRequestShown += {listener_, [this](SoftNotificationTriggerType type, int count) {
                                              heard_ +=
                                                  "asked" + ToText(int(type)) + "x" + ToText(count) + " ";
                                            }};
    events.SoftNotificationPopupAction +=
        {listener_, [this](bool allows, auto) { heard_ += allows ? "yes " : "no "; }};
    events.NotificationSystemPromptResult +=
        {listener_, [this](bool granted, auto) { heard_ += granted ? "granted " : "refused "; }};
  }
  std::string Heard() { return std::exchange(heard_, ""); }
  /// As after so many races.
  void CompleteLevels(int count) {
    FinishLevel(count);
    ReturnToLobby();
  }
  // The count is set before the event is sent, so whoever handles the event already reads the new
  // number.
  void FinishLevel(int count) {
    The::PlayerProfile()->SetCompletedLevelsCount(count);
    The::LevelEvents()->LevelCompleted.Invoke(true);
  }
  // The second gives a question time to open. A test that has to act before that triggers the
  // return itself.
  void ReturnToLobby() {
    The::ViewTriggerService()->Trigger(EViewTrigger::ReturnToLobby);
    Seconds(1);
  }

 private:
  std::string heard_;
  Ref<Object> listener_ = New<Object>();
};

}  // namespace

TEST(SoftNotificationsTest, ThePlayerIsAskedAtGoodMomentsUntilHeAgrees) {
  NotificationsGame game;
  game.CompleteLevels(4);
  EXPECT_EQ(game.Heard(), "");
  // The fifth level is the first that leads to a question; four were too few.
  game.CompleteLevels(5);
  EXPECT_EQ(game.Heard(), "asked3x1 ");
  game.Press("SoftNotificationRequestStartScreenPopupUI/Skip");
  EXPECT_EQ(game.Heard(), "no ");
  game.Seconds(1);
  // A good moment alone isn't enough: no time has passed on the clock since the refusal.
  game.CompleteLevels(10);
  EXPECT_EQ(game.Heard(), "") << "too soon";

  // 73 hours are a little more than three days, enough for the next question to be allowed.
  game.clock.Advance(73 * 3600);
  game.Seconds(1);
  // Starting a special level is a reason of its own, type 5. It is kept until the return to the
  // lobby, where the question comes as the second one.
  The::LevelEvents()->SpecialLevelStarting.Invoke({.levelID = 1});
  game.CompleteLevels(11);
  EXPECT_EQ(game.Heard(), "asked5x2 ");
  game.Press("SoftNotificationRequestStartScreenPopupUI/Allow");
  // The system's own prompt answers some frames after the player allows it, which adds "granted "
  // to "yes ".
  game.Frames(5);
  EXPECT_EQ(game.Heard(), "yes granted ");
  EXPECT_TRUE(The::SoftNotificationsManager()->IsNotificationsPermissionGranted());

  game.clock.Advance(73 * 3600);
  game.Seconds(1);
  game.CompleteLevels(15);
  EXPECT_EQ(game.Heard(), "") << "there is nothing left to ask";
}

TEST(SoftNotificationsTest, WhoRacesFirstIsAskedLaterAndWhoHasAgreedIsNot) {
  NotificationsGame game;
  // A last showing 1000 days ahead, as a wrong clock would leave it. It must not hold back the
  // question for all that time.
  const DateTime wrongClock = Time::UtcNow() + TimeSpan(1000, 0, 0, 0);
  The::PlayerProfile()->SoftNotificationsData().lastShownTime = wrongClock.Ticks();
  game.FinishLevel(5);
  // Triggered without the second that ReturnToLobby() waits, so the popup is still in the queue
  // when the next line refuses it.
  The::ViewTriggerService()->Trigger(EViewTrigger::ReturnToLobby);
  The::UIController()->Popups().RefuseWaiting(EPopupShowingContexts::StartScreen);
  game.Seconds(1);
  EXPECT_EQ(game.Heard(), "");
  // A question that was never seen doesn't count, so the next return to the lobby asks it as the
  // first.
  EXPECT_EQ(The::PlayerProfile()->SoftNotificationsData().showCount, 0);
  game.ReturnToLobby();
  EXPECT_EQ(game.Heard(), "asked3x1 ");
  game.Press("SoftNotificationRequestStartScreenPopupUI/Skip");

  game.clock.Advance(73 * 3600);
  game.Seconds(1);
  game.FinishLevel(10);
  // Asking from the settings goes straight to the system: "granted " is heard without "asked" or
  // "yes ". The question that level 10 would have brought is then no longer needed.
  The::SoftNotificationsManager()->RequestFromSettings();
  game.Frames(5);
  game.ReturnToLobby();
  EXPECT_EQ(game.Heard(), "no granted ");
}

TEST(SoftNotificationsTest, ACloudSaveKnowsWhatWasAskedBefore) {
  NotificationsGame game;
  // The profile is replaced while the game runs, so what was asked has to be read from the new
  // one. It says that trigger 5 is used and one question was shown.
  PlayerProfile::Set(
      PlayerProfile::FromJson(R"({"softNotificationsData": {"usedTriggers": [5], "showCount": 1}})"),
      The::MiscLogger(), The::UpdateSender());
  The::LevelEvents()->SpecialLevelStarting.Invoke({.levelID = 1});
  // The special level would have asked here, but its trigger is used up in the save. The next
  // question counts on from the save, as number 2.
  game.CompleteLevels(4);
  EXPECT_EQ(game.Heard(), "");
  game.CompleteLevels(5);
  EXPECT_EQ(game.Heard(), "asked3x2 ");
  EXPECT_NE(The::PlayerProfile()->SoftNotificationsData().lastShownTime, 0);

  game.Press("SoftNotificationRequestStartScreenPopupUI/Skip");
  game.clock.Advance(73 * 3600);
  game.Seconds(1);
  // The final reward of an event is another reason, type 4, so level 6 brings a third question.
  // The "no " before it is from the Skip above.
  The::LiveEvents()->LiveOpsEventFinalRewardClaimed.Invoke();
  game.CompleteLevels(6);
  EXPECT_EQ(game.Heard(), "no asked4x3 ");
}

TEST(SoftNotificationsTest, TheSystemAsksAtOnceWhereTheGameDoesnt) {
  // Declared before the game, so the folder is still there until the game has ended.
  TemporaryFolder folder;
  RaceGame game(
      {.contentFolder = GameContentWith(folder.path, {{"Parameters/SoftNotificationsConfig.json",
                                                       R"({"SoftNotificationsConfig": {"data": {}}})"}})});
  // With nothing set in the config there is no question of the game's own, and the permission is
  // there right after the start.
  EXPECT_TRUE(The::SoftNotificationsManager()->IsNotificationsPermissionGranted());
  EXPECT_EQ(The::PlayerProfile()->SoftNotificationsData().showCount, 0);
}

TEST(SoftNotificationsTest, TheFirstStartWaitsForAnAnswer) {
  TemporaryFolder folder;
  const std::string content =
      GameContentWith(folder.path, {{"Parameters/SoftNotificationsConfig.json",
                                     Config(R"("first_launch": true, "max_active_shows": 1)")}});
  for (bool allows : {true, false}) {
    // Starts at the Startup scene with the plain driver, because the start stops at the question
    // and no level comes until it is answered.
    Driver game({.firstScene = "Startup", .contentFolder = content});
    game.WaitUntil([] { return The::SoftNotificationsManager() != nullptr; }, "the manager");
    game.Seconds(10);
    // After ten seconds there is still no UI controller: the start is waiting. The popup's sound
    // was played once, so the question wasn't opened again meanwhile.
    EXPECT_FALSE(The::HasUIController());
    EXPECT_EQ(std::ranges::count(audio::Calls(), "Popup", &audio::Call::name), 1);
    // Back counts as a refusal and lets the start go on as well.
    allows ? game.Press("SoftNotificationsRequestPopupUI/Allow") : game.PressBack();
    game.WaitUntil(&LevelSetupUtility::IsLevelReady, "a level", 30);
    game.Seconds(1);
    EXPECT_NE(The::PlayerProfile()->SoftNotificationsData().lastShownTime, 0);
    game.End();
    game.Start();
    // Nobody presses anything in this second start, so reaching a level proves that the question
    // isn't repeated, whichever answer was given.
    game.WaitUntil(&LevelSetupUtility::IsLevelReady, "a level without a question", 30);
    EXPECT_EQ(The::SoftNotificationsManager()->IsNotificationsPermissionGranted(), allows);
  }
}

TEST(SoftNotificationsTest, RemindersWaitWhileTheGameIsClosed) {
  RaceGame game({});
  EXPECT_TRUE(StandIns::Notifications().scheduled.empty());
  const DateTime left = Time::UtcNow().ToLocal();
  game.End();
  game.Start();
  // A copy, so it stays the same when the game clears the scheduled ones.
  auto reminders = StandIns::Notifications().scheduled;
  // Stops the test on a wrong number, before the lookup by id below, which would add an empty
  // entry if the id were missing.
  ASSERT_EQ(reminders.size(), 11u);
  EXPECT_EQ(reminders[1].title, "Your engine is cold");
  for (const auto& [id, reminder] : reminders) {
    EXPECT_GT(reminder.fireTime, left + TimeSpan(12, 0, 0));
    // The hour must be 9 to 20 in local time: 20:59 is still allowed, 21:00 isn't.
    EXPECT_TRUE(reminder.fireTime.Hour() >= 9 && reminder.fireTime.Hour() < 21);
  }
  game.WaitForLevel();
  EXPECT_TRUE(StandIns::Notifications().scheduled.empty());
  // A pause schedules the same 11 reminders as an end, since a paused game may never come back.
  Application::SetPaused(true);
  EXPECT_EQ(StandIns::Notifications().scheduled.size(), 11u);
  Application::SetPaused(false);
}

TEST(SoftNotificationsTest, ATitleKeepsItsText) {
  using namespace Services::Notifications;
  auto keys = New<NotificationsKeysProvider>();
  EXPECT_EQ(keys->GetTitleKey(1) + keys->GetTextKey(1), "");
  keys->keys = {{"a", "A"}, {"b", "B"}, {"c", "C"}};
  std::set<std::string> seen;
  for (int i = 0; i < 200; ++i) {
    // The title has to be asked for first: it makes the choice, and the text for the same id
    // follows it. Kept in a variable, the two calls can't change places.
    std::string title = keys->GetTitleKey(1);
    seen.insert(title + keys->GetTextKey(1));
  }
  // Mixed pairs such as "aB" would make the set larger, and 200 rounds are plenty for all three to
  // turn up.
  EXPECT_EQ(seen, (std::set<std::string>{"aA", "bB", "cC"}));
  // An unknown name still gives a condition that can be asked, and it is never met.
  EXPECT_FALSE(New<NotificationsConditionsProvider>()->GetCondition("Unknown")->IsConditionMet());
}
