/*
 * Checks how requests to update the game are shown, answered and remembered. In the first three
 * tests the service asks through a system alert, which stays open until the test presses one of
 * its buttons; in the last it uses a popup of the game. A soft request can be put off, while a
 * hard one returns after every answer and every restart until the game's version is newer or the
 * server withdraws it. The tests read what is on the screen as a short text of button labels or a
 * popup's name.
 */
#include <gtest/gtest.h>

#include "Sources/game/Services/StoreLinkService.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Support/HardSoftUpdateService.h"
#include "Sources/game/Support/UI/BlockerPopupUI.h"
#include "Sources/game/Support/UI/HardSoftUpdatePopupUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/sdk/StandIns.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using sdk::StandIns;

namespace {

constexpr const char* storePage = "market://details?id=com.ortavia.velodash";

class UpdateGame : public RaceGame {
 public:
  // With this answer an alert isn't answered by itself but stays open for the test to press. It is
  // set before the first frame so that it holds for the earliest alert too.
  UpdateGame() : RaceGame({.beforeTheFirstFrame = [] { StandIns::Alerts().answer = -1; }}) {}
  // Starts the game again on the same save. The answer and the version are set after Start() but
  // before the wait for the level runs the frames in which a remembered request could show itself.
  void Restart(const std::string& version) {
    End();
    Start();
    StandIns::Alerts().answer = -1;
    DeviceProfile device = Device::Profile();
    device.version = version;
    Device::SetProfile(device);
    WaitForLevel();
  }
  HardSoftUpdateService& Service() { return *The::HardSoftUpdateService(); }
  // Joins the labels of all open alerts: a soft request reads LaterUpdate, a hard one Update, as
  // its other label is empty. Two alerts at once would give a longer text, so comparing it also
  // proves that there is just one.
  std::string Dialog() {
    std::string buttons;
    for (const sdk::Alert& alert : StandIns::Alerts().Open()) buttons += alert.buttons[0] + alert.buttons[1];
    return buttons;
  }
  void WaitForDialog(const std::string& buttons) {
    WaitUntil([&] { return Dialog() == buttons; }, "the dialog " + buttons);
  }
  static std::string Popup() {
    const auto& popup = The::UIController()->Popups().ActivePopup();
    return popup ? popup->GetScreenName() : "";
  }
};

}  // namespace

TEST(UpdateRequestsTest, AHardRequestComesBackUntilTheGameIsNewer) {
  UpdateGame game;
  game.Service().RequestUpdateAsync(EHardSoftUpdateType::SoftUpdate).Forget();
  game.WaitForDialog("LaterUpdate");
  // Three more requests arrive while the first is still open. They must neither stack new dialogs
  // nor be lost: the hard one appears when the soft one has been put off.
  for (auto type :
       {EHardSoftUpdateType::HardUpdate, EHardSoftUpdateType::SoftUpdate, EHardSoftUpdateType::HardUpdate})
    game.Service().RequestUpdateAsync(type).Forget();
  game.Seconds(1);
  EXPECT_EQ(game.Dialog(), "LaterUpdate") << "one at a time";
  StandIns::Alerts().Press(0);
  game.WaitForDialog("Update");
  EXPECT_EQ(Device::OpenedLink(), "");
  // Button 0 is now Update and opens the store's page. The version hasn't changed by that, so the
  // dialog returns, and the back key doesn't get past the blocker behind it.
  StandIns::Alerts().Press(0);
  EXPECT_EQ(Device::OpenedLink(), storePage);
  game.WaitForDialog("Update");
  game.PressBack();
  game.Seconds(1);
  EXPECT_EQ(game.Popup(), "BlockerPopupUI");

  // Nobody requests anything in this run, so the dialog can only come from what was saved.
  game.Restart("1.0.0");
  game.WaitForDialog("Update");

  game.Restart("1.1.0");
  game.Seconds(2);
  EXPECT_EQ(game.Dialog(), "");
  const Ref<IAnalyticsUpdateRequestData> request = game.Service().AnalyticsUpdateRequestData();
  // The new version has already been reported during the start, so it no longer counts as a fresh
  // update; the delay since the request can still be read.
  EXPECT_FALSE(request->IsApplicationJustUpdated("1.1.0")) << "it is reported";
  EXPECT_GT(request->UpdateDelay().TotalSeconds(), 1);
}

TEST(UpdateRequestsTest, AGameThatBeginsAnewAsksAllTheSame) {
  UpdateGame game;
  UIPopupWindowsController& popups = The::UIController()->Popups();
  popups.SetArePopupsMuted(true);
  game.Service().RequestUpdateAsync(EHardSoftUpdateType::SoftUpdate).Forget();
  game.Frames(5);
  EXPECT_TRUE(popups.IsAnyPopupInQueue());
  // Throws away the waiting popup while popups are muted. The service must notice and ask again
  // once they are allowed, instead of waiting for a popup that will never come.
  popups.ClearPopupsQueue(false);
  popups.SetArePopupsMuted(false);
  game.WaitForDialog("LaterUpdate");
  StandIns::Alerts().Press(0);
  game.WaitUntil([&] { return !game.Service().IsShowingPopup(); }, "the game goes on");
}

TEST(UpdateRequestsTest, TheServerTakesItsRequestBack) {
  UpdateGame game;
  game.Service().RequestUpdateAsync(EHardSoftUpdateType::HardUpdate).Forget();
  game.WaitForDialog("Update");
  // The open dialog stays until it is pressed, but then it doesn't return and the blocker goes.
  // The saved request is dropped too, so a restart with the old version asks nothing.
  game.Service().ServerHasNoUpdateRequest();
  StandIns::Alerts().Press(0);
  game.WaitUntil([&] { return game.Popup().empty(); }, "the game goes on");
  EXPECT_FALSE(game.Service().IsShowingPopup());
  game.Restart("1.0.0");
  game.Seconds(1);
  EXPECT_EQ(game.Dialog(), "");
}

TEST(UpdateRequestsTest, TheGamesOwnPopupLetsOnlyASoftRequestGo) {
  UpdateGame game;
  // A service of the test's own, told by the last argument to use the game's popup and not the
  // system's alert.
  auto service = New<HardSoftUpdateService>(The::MiscLogger(), The::StoreLinkService(), "1.0.0", false);
  std::string closed;
  Ref<Object> listener = New<Object>();
  // Notes each closing as the type's number and the choice: putting off a soft request adds "1no
  // ", updating adds "1yes ".
  service->OnClosedUpdatePopup += {listener, [&](EHardSoftUpdateType type, bool updates) {
                                     closed += ToText(int(type)) + (updates ? "yes " : "no ");
                                   }};
  auto ask = [&](EHardSoftUpdateType type) {
    service->RequestUpdateAsync(type).Forget();
    game.WaitUntil([&] { return game.Popup() == "HardSoftUpdatePopupUI"; }, "the popup");
  };
  auto wait = [&] {
    game.WaitUntil([&] { return !service->IsShowingPopup() && game.Popup().empty(); }, "it is gone");
  };
  ask(EHardSoftUpdateType::SoftUpdate);
  game.Press("HardSoftUpdatePopupUI/Later");
  wait();
  ask(EHardSoftUpdateType::SoftUpdate);
  game.Press("HardSoftUpdatePopupUI/Update");
  wait();
  ask(EHardSoftUpdateType::SoftUpdate);
  game.Seconds(1);
  // The back key closes a soft popup without raising the event, so this third request leaves no
  // entry in the text.
  game.PressBack();
  wait();
  ask(EHardSoftUpdateType::HardUpdate);
  // Updating is reported as "2yes ", yet the popup of a hard request stays, and the back key can't
  // close it either.
  game.Press("HardSoftUpdatePopupUI/Update");
  game.PressBack();
  game.Seconds(1);
  EXPECT_TRUE(service->IsShowingPopup());
  EXPECT_EQ(closed, "1no 1yes 2yes ");
}
