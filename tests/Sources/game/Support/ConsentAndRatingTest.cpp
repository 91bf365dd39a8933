#include <gtest/gtest.h>

#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Support/GDPRService.h"
#include "Sources/game/Support/RateAppService.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/host/Application.h"
#include "engine/sdk/StandIns.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using sdk::StandIns;

// A popup that is still being loaded counts as well, so this doesn't end in the gap between a
// request and its appearance.
static void WaitUntilItIsGone(RaceGame& game) {
  game.WaitUntil([] { return !The::UIController()->Popups().IsAnyPopupShownOrBeingLoaded(); }, "it is gone");
}

TEST(ConsentTest, ThePlayerReadsAndChoosesOrLeaves) {
  RaceGame game({});
  Ref<GDPRService> service = The::GDPRService();
  Ref<Object> listener = New<Object>();
  int finished = 0;
  Action<> onFinished{listener, [&] { ++finished; }};
  EXPECT_FALSE(service->IsGDPRApplicable());
  // The service asks for the geography each time and keeps no earlier answer, so the change takes
  // effect at once.
  StandIns::Ads().geography = sdk::Mediation::Geography::Gdpr;
  EXPECT_TRUE(service->IsGDPRApplicable());

  service->RevokeGDPRConsent(onFinished);
  // Reading the terms, the policy or the detailed choices leaves the popup open. The listener
  // hears nothing until the player agrees, and then exactly once.
  game.Press("More/Terms");
  EXPECT_TRUE(Device::OpenedLink().ends_with("/en/termofuse")) << Device::OpenedLink();
  game.Press("More/Policy");
  EXPECT_TRUE(Device::OpenedLink().ends_with("/en/privacyPolicy")) << Device::OpenedLink();
  game.Press("More/Choices");
  EXPECT_TRUE(StandIns::Ads().Was("ShowConsentForm"));
  EXPECT_EQ(finished, 0);
  game.Press("GDPRPopup/Agree");
  WaitUntilItIsGone(game);
  EXPECT_EQ(finished, 1);

  StandIns::Ads().geography = sdk::Mediation::Geography::Other;
  service->ShowGDPRPopup({});
  game.WaitUntil([] { return The::UIController()->Popups().ActivePopup() != nullptr; }, "the popup");
  // Find() throws when there is no such object: outside the regulated geography the popup has no
  // button for detailed choices.
  EXPECT_THROW(game.Find("More/Choices"), Error);
  // Cancelling is a refusal: it is passed on to the ads, the attribution service forgets the
  // device, and the game quits.
  game.Press("GDPRPopup/Cancel");
  EXPECT_TRUE(StandIns::Ads().Was("Consent refused"));
  EXPECT_TRUE(StandIns::Attribution().Was("ForgetDevice"));
  EXPECT_TRUE(Application::IsQuitting());
}

TEST(ConsentTest, TheFirstStartAsksWhereThePlayerHasAChoice) {
  const auto hasChoice = [] { StandIns::Ads().geography = sdk::Mediation::Geography::Gdpr; };
  RaceGame game({.beforeTheFirstFrame = hasChoice});
  EXPECT_TRUE(StandIns::Ads().Was("ShowConsentForm"));
  game.End();
  game.Start();
  // The geography is set again so that the second start has the same reason to ask as the first.
  // If no form appears, it is because the player has already answered.
  hasChoice();
  // Looking for the form right after the start would prove nothing; once the ads are ready, the
  // start has gone past the question.
  game.WaitUntil([] { return StandIns::Ads().IsInitialized(); }, "the ads are ready");
  EXPECT_FALSE(StandIns::Ads().Was("ShowConsentForm"));
}

TEST(ConsentTest, TheBackKeyLeavesTheQuestionsOpen) {
  RaceGame game({});
  Ref<Object> listener = New<Object>();
  std::string heard;
  The::GDPRService()->ShowGDPRPopup({listener, [&] { heard += "finished "; }});
  const Task<bool> rated = The::RateAppService()->ShowCustomRateAppPopup();
  // Two popups have been asked for and they appear one after the other, so each round closes one.
  // Being active isn't enough: the key is pressed only when the popup is fully shown.
  for (int i = 0; i < 2; ++i) {
    game.WaitUntil(
        [] {
          const auto& popup = The::UIController()->Popups().ActivePopup();
          return popup && popup->IsShown();
        },
        "a popup");
    game.PressBack();
    game.Seconds(1);
  }
  WaitUntilItIsGone(game);
  // The back key finishes both waits but counts as no answer: consent isn't refused, no link is
  // opened and no help is called.
  EXPECT_EQ(heard, "finished ");
  EXPECT_TRUE(rated.Done());
  EXPECT_FALSE(StandIns::Ads().Was("Consent refused"));
  EXPECT_EQ(Device::OpenedLink(), "");
  EXPECT_FALSE(StandIns::HelpDesk().IsOpen());
}

// The task is taken by value and so lives as long as this coroutine does. The text is reached
// through a pointer and must outlive it. co_await binds tighter than the question mark, so it is
// the awaited bool that chooses the word.
static Task<> Note(Task<bool> wasShown, std::string* answers) {
  *answers += co_await wasShown ? "yes " : "no ";
}

TEST(RatingTest, TheStoreAsksUntilItHasSucceededOnce) {
  RaceGame game({});
  std::string answers;
  auto ask = [&] {
    Note(The::RateAppService()->ExecuteView(), &answers).Forget();
    game.Frames(5);
  };
  // Fails at the first step, the request, and then at the second, the launch. Neither may set the
  // mark that the question has been shown, or the player would never be asked again.
  StandIns::Review().requestError = 3;
  ask();
  StandIns::Review().requestError = 0;
  StandIns::Review().launchError = 4;
  ask();
  EXPECT_NE(game.TakeLog().find("Launch review flow is failed with error 4"), std::string::npos);
  EXPECT_FALSE(The::PlayerProfile()->IsRateAppPopupWasShown());
  StandIns::Review().launchError = 0;
  ask();
  // Clears the recorded calls after the success, so an empty list at the end shows that the fourth
  // attempt didn't even reach the store.
  StandIns::Review().Forget();
  ask();
  EXPECT_EQ(answers, "no no yes no ");
  EXPECT_TRUE(StandIns::Review().Calls().empty());
}

TEST(RatingTest, WithoutAStoreAppTheGameAsksItselfAndLeadsToTheWebPage) {
  RaceGame game({});
  DeviceProfile desktop = Device::Profile();
  // On this system there is no review dialog to call, so ExecuteView() falls back on the game's
  // own popup, and five stars open the store's web page instead of its app.
  desktop.systemFamily = "Linux";
  Device::SetProfile(desktop);
  The::RateAppService()->ExecuteView().Forget();
  game.Press("Stars/Star5");
  game.Press("RateAppPopup/Submit");
  WaitUntilItIsGone(game);
  EXPECT_EQ(Device::OpenedLink(), "https://store.example/apps/details?id=com.ortavia.velodash");
}

TEST(RatingTest, FewStarsLeadToTheHelpDeskAndManyToTheStore) {
  RaceGame game({});
  auto rate = [&](std::vector<std::string> presses) {
    The::RateAppService()->ShowCustomRateAppPopup().Forget();
    for (const std::string& press : presses) game.Press(press);
    WaitUntilItIsGone(game);
    game.Frames(5);
  };
  The::AdsController()->ShowBanner();
  // The last star pressed counts: five and then three are submitted as three, which leads to the
  // help desk and opens no link.
  rate({"Stars/Star5", "Stars/Star3", "RateAppPopup/Submit"});
  EXPECT_TRUE(StandIns::HelpDesk().IsOpen());
  EXPECT_EQ(StandIns::HelpDesk().fields.size(), 6u);
  // The banner is withdrawn for the help desk and asked for again only later, hence the wait.
  EXPECT_FALSE(The::AdsController()->RequestedToShowBanner());
  game.WaitUntil([] { return The::AdsController()->RequestedToShowBanner(); }, "the banner is back");
  EXPECT_EQ(Device::OpenedLink(), "");

  StandIns::HelpDesk().Forget();
  // Four stars alone do nothing. Only submitting them opens the store, which puts the border
  // between three and four.
  rate({"Stars/Star4", "RateAppPopup/NotNow"});
  EXPECT_EQ(Device::OpenedLink(), "");
  rate({"Stars/Star4", "RateAppPopup/Submit"});
  EXPECT_EQ(Device::OpenedLink(), "market://details?id=com.ortavia.velodash");
  EXPECT_TRUE(StandIns::HelpDesk().Calls().empty());
}

TEST(RatingTest, TheBannerComesBackWhateverBecomesOfTheHelpDesk) {
  // A help desk that throws when opened and never reports that it is open, so neither a normal
  // opening nor a closing can bring the banner back.
  struct BrokenHelpDesk final : sdk::HelpDesk {
    void SetHiddenField(int64_t, const std::string&) override {}
    void Open() override { throw StateError("no help today"); }
    bool IsOpen() const override { return false; }
  };
  RaceGame game({});
  sdk::HelpDesk::Use(New<BrokenHelpDesk>());
  The::AdsController()->ShowBanner();
  The::RateAppService()->OpenSupportPage().Forget();
  game.Frames(5);
  // The request for the banner must be restored on the way out of the failure too. The exception
  // ends in the log and doesn't reach the frame loop.
  EXPECT_TRUE(The::AdsController()->RequestedToShowBanner());
  EXPECT_NE(game.TakeLog().find("no help today"), std::string::npos);
}
