// The small things on the race screen that drive themselves.
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Boosters/UI/UIBoostersWidgetsList.h"
#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/LiveOpsEvents/UI/UICountersWidgetsList.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SpecialLevels/UI/ZombieModeGameScreenUI.h"
#include "engine/assets/Assets.h"
#include "engine/reflection/MemberPath.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

/// Counts what others would see change.
class BoxCounter : public UICounterWidget {
 public:
  int updates = 0;
  void UpdateCounter() override { ++updates; }
  REFLECTED(BoxCounter);
};

class RaceWidgetsTest : public Running {
 protected:
  RaceWidgetsTest() {
    // The tests read the lists' complaints from the log, so the logger is set before any list is
    // made.
    The::SetMiscLogger(RiruzuraVozav::Base::MakeAreaLogger("[Misc]", "", ""));
    canvas->Add<Canvas>();
  }
  Ref<SceneObject> Show(const char* address) {
    Ref<SceneObject> shown = Instantiate(Assets::Get<SceneObject>(address), &canvas->transform());
    // Switched on explicitly, whatever state the asset was saved in.
    shown->SetActive(true);
    return shown;
  }
  // Counts parts with exactly this name at any depth below the canvas.
  int Count(const char* name) {
    return int(std::ranges::count_if(canvas->GetAllInChildren<Transform>(),
                                     [=](const auto& part) { return part->Name() == name; }));
  }
  Ref<SceneObject> canvas = SceneObject::MakeRect("Canvas");
  RaceEvents& events = *The::RaceEvents();
};

}  // namespace
REFLECT(BoxCounter) { BASE(UICounterWidget); }

TEST_F(RaceWidgetsTest, ABoosterHasOneWidgetWhileItWorks) {
  Ref<SceneObject> holder = SceneObject::MakeRect("Holder", &canvas->transform());
  // The holder is off while the list gets its content and slots, so the list is enabled only when
  // both are in place.
  holder->SetActive(false);
  auto list = holder->Add<UIBoostersWidgetsList>();
  list->content = &holder->transform();
  using Slot = UIBoostersWidgetsList::Slot;
  // The second slot names an asset that doesn't exist, to make the shield's widget fail at first.
  list->_slots = {Slot{EBoosterType::CollectableMagnet, AssetRef<SceneObject>("UI/Parts/Boosters/Magnet")},
                  Slot{EBoosterType::Shield, AssetRef<SceneObject>("Nowhere")}};
  holder->SetActive(true);
  const EBoosterType magnet = EBoosterType::CollectableMagnet;

  events.PlayerBoosterActivated(magnet);
  // The end comes before any frame has passed, while the widget is still being fetched. The late
  // widget must not appear.
  events.PlayerBoosterEffectEnded(magnet);
  Frames(3);
  EXPECT_EQ(Count("Magnet"), 0) << "over before its widget was there";
  events.PlayerBoosterActivated(magnet);
  // A second activation of a running booster must not bring a second widget.
  events.PlayerBoosterActivated(magnet);
  Frames(3);
  EXPECT_EQ(Count("Magnet"), 1);
  // Switching the list off and on stands for the next race, and the widget must be gone without a
  // frame in between.
  holder->SetActive(false);
  holder->SetActive(true);
  EXPECT_EQ(Count("Magnet"), 0) << "of the race before";

  events.PlayerBoosterActivated(EBoosterType::Shield);
  Frames(3);
  EXPECT_NE(TakeLog().find("Failed to instantiate widget for booster type Shield"), std::string::npos);
  // The slot now names a real asset. The widget appears only if the failure before was not
  // remembered for good.
  list->_slots[1].WidgetAssetReference = AssetRef<SceneObject>("UI/Parts/Boosters/Shield");
  events.PlayerBoosterActivated(EBoosterType::Shield);
  Frames(3);
  EXPECT_EQ(Count("Shield"), 1) << "is tried again";
}

TEST_F(RaceWidgetsTest, ACounterComesWithItsFirstChangeAndIsTriedAgain) {
  Ref<SceneObject> holder = SceneObject::MakeRect("Holder", &canvas->transform());
  auto list = holder->Add<UICountersWidgetsList>();
  // Two kinds of bad slot: "boxes" names an asset that doesn't exist, and "none" has an empty
  // reference.
  list->slots = {{"boxes", AssetRef<SceneObject>("Nowhere")}, {"none", {}}};
  // The second address can turn up in the log only if the list tries again after its first
  // failure.
  for (const char* address : {"Nowhere", "Nobody"}) {
    list->slots[0].widgetAssetReference = AssetRef<SceneObject>(address);
    events.PlayerCounterChanged("boxes");
    Frames(3);
    EXPECT_NE(TakeLog().find(address), std::string::npos);
  }
  events.PlayerCounterChanged("none");
  // An empty reference is refused at once, so no frames are needed before the log is read.
  EXPECT_NE(TakeLog().find("counter ID none is not valid"), std::string::npos);
  events.PlayerCounterChanged("none");
  // The log was emptied by the check above, so this shows that the same complaint is made only
  // once.
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(RaceWidgetsTest, ZombiesAreCountedDownOneRollAfterAnother) {
  Ortavia::UpdateLayersManager::Create(Ortavia::UpdatesSystem::Instance());
  auto screen = Show("UI/Screen/ZombieModeGameScreenUI")->Get<ZombieModeGameScreenUI>();
  auto model = New<ZombieModeGameScreenUI::Model>(12);
  // Joins the three digits as they stand, so leading zeros are part of what is compared.
  auto left = [&] {
    std::string digits;
    for (const char* digit : {"Hundreds/Digit", "Tens/Digit", "Ones/Digit"}) digits += Words(digit);
    return digits;
  };
  screen->Show(model);
  EXPECT_EQ(left(), "012");
  // All three changes come before a single frame passes, so the counter has to queue them and not
  // jump to the last. Of 12 zombies 11, 10 and then none are left; 13 killed is more than there
  // were and stops at 000, not below.
  model->SetKilledZombiesCount(1);
  model->SetKilledZombiesCount(2);
  model->SetKilledZombiesCount(13);
  // The looks at 0.3, 0.55 and 0.85 seconds each fall after one more roll: 011, 010, 000.
  Seconds(0.3);
  EXPECT_EQ(left(), "011");
  Seconds(0.25);
  EXPECT_EQ(left(), "010");
  Seconds(0.3);
  EXPECT_EQ(left(), "000");
  // 1234 needs four digits and the counter has three, so it shows 999.
  model = New<ZombieModeGameScreenUI::Model>(1234);
  // The screen is closed first, so the new model starts with a fresh Show and not in the middle of
  // the old count.
  screen->Disable();
  screen->Show(model);
  Seconds(0.3);
  EXPECT_EQ(left(), "999") << "the largest that fits";
}
