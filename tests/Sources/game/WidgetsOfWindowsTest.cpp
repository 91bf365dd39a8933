// The small parts that windows are put together from: timers, steps, tabs, toggles, prices.
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Data/Account/ICarInfo.h"
#include "Sources/game/MonthlyEvent/SeasonalLoadingScreenController.h"
#include "Sources/game/UI/Utils/BaseAlertMarkerUI.h"
#include "Sources/game/UI/Utils/CarSpecValuePanel.h"
#include "Sources/game/UI/Utils/HorizontalDragEventResender.h"
#include "Sources/game/UI/Utils/InfoOverlayUI.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/ProductRealPriceIndicator.h"
#include "Sources/game/UI/Utils/ProgressStickItem.h"
#include "Sources/game/UI/Utils/ResetTimerUIBase.h"
#include "Sources/game/UI/Utils/SelectableButton.h"
#include "Sources/game/UI/Utils/ToggleAnimated.h"
#include "Sources/game/UI/Utils/UITimerController.h"
#include "engine/assets/Assets.h"
#include "engine/host/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "tests/Sources/game/ProfileTest.h"

using namespace Ortavia::UI;
using Ortavia::Localization::LocalizedText;

namespace {

// Every test gets a new fixture, and so its own canvas and listener. The destructor empties the
// log, so lines a test left unread stay behind with it.
class PartsTest : public ProfileTest {
 protected:
  PartsTest() {
    canvas->Add<Canvas>();
    Ortavia::UpdateLayersManager::Create(Ortavia::UpdatesSystem::Instance());
  }
  ~PartsTest() override { TakeLog(); }
  template <class T>
  Ref<T> Place(const std::string& part) {
    // The part is placed under the canvas and the component is then looked up in its tree, so the
    // asset has to carry a T somewhere. The caller gets that component and reaches its object
    // through sceneObject().
    return Instantiate(Assets::Get<SceneObject>("UI/Parts/" + part), &canvas->transform())
        ->GetInChildren<T>(true);
  }
  // Serves as a test of visibility, not of existence: "Dot" is still held by its note when it is
  // expected to be unseen, so an object that is switched off must not be found.
  static bool IsSeen(const char* name) { return bool(Scene::FindObject(name)); }
  Ref<SceneObject> canvas = SceneObject::MakeRect("Canvas");
  // Handed over as the owner of the callbacks that tests subscribe; as a member it stays alive
  // through the whole test body.
  Ref<Object> listener = New<Object>();
};

// A product whose answers the test sets by hand. The event and isKnown are independent, so a test
// can announce a price while the flag still says that none has come.
struct Product : Object, IProductRealPriceProvider {
  Event<> received;
  bool isKnown = false;
  Decimal price = Decimal::Parse("6.99");
  Event<>& OnRealPriceDataReceived() override { return received; }
  bool HasReceivedRealPrice() const override { return isKnown; }
  Decimal PriceInRealCurrency() const override { return price; }
  std::string CurrencyISOCode() const override { return "EUR"; }
  // Empty means a price in real money; a filled value switches the indicators to in-game currency.
  std::optional<Currency> inGame;
  std::optional<Currency> PriceInGameCurrency() const override { return inGame; }
};

struct Reset : ResetTimerUIBase {
  using ResetTimerUIBase::ResetTimerUIBase;
  // In seconds: 90061 is 25 * 3600 + 61, which reads as 25:01:01.
  int64_t left = 90061;
  int64_t TimeLeftToAvailableLevelsReset() const override { return left; }
};

class News : public BaseAlertMarkerUI {
 public:
  // Changing it does nothing by itself; the tests call RefreshMarkerState afterwards to have it
  // looked at.
  bool are = false;
  bool IsMarkerMustBeShowed() const override { return are; }
  REFLECTED(News);
};

// Fixed specs that need no account. Its top speed has to beat that of car 1, because
// ACarShowsItsSpecs expects the first bar to grow.
struct OthersCar : Object, ICarInfo {
  int Id() const override { return 1; }
  int Tier() const override { return 0; }
  int Handling() const override { return 1; }
  int MaxSpeed() const override { return 2; }
  int Acceleration() const override { return 0; }
  int Tire() const override { return 1; }
  int Skin() const override { return 1; }
  int Neon() const override { return 1; }
};

}  // namespace
REFLECT(News) { BASE(BaseAlertMarkerUI); }

TEST_F(PartsTest, ACountdownKnowsDaysAndHours) {
  using Form = UITimerController::Configuration;
  const Form usual{.UseDifferentFormatForDays = true};
  const TimeSpan thirtyHours(30, 0, 0), day(24, 0, 0), hour(1, 5, 9);
  EXPECT_EQ(usual.Format(thirtyHours), "1D 6H");
  // Exactly 24 hours already takes the form with days, and the zero hours are still written.
  EXPECT_EQ(usual.Format(day), "1D 0H");
  // A time that has run out is held at zero instead of being shown with a minus.
  EXPECT_EQ(usual.Format(-hour), "0:00:00");
  EXPECT_EQ(Form().Format(hour), "1:05:09");
  // Here {0} is the total of hours, so two days and two hours give 50 and not 2.
  EXPECT_EQ(Form::ShowTotalHoursFormat("{0}:{1:D2}:{2:D2}").Format(TimeSpan(50, 3, 0)), "50:03:00");
  // There is no argument number 9, so Format falls back to the usual form and writes the faulty
  // format to the log, where the next check looks for it.
  EXPECT_EQ(Form{.MainFormat = LocalizedText("{1}h {9}m")}.Format(hour), "1:05:09");
  EXPECT_NE(TakeLog().find("{9}"), std::string::npos) << "a bad format";
}

// The callback that supplies the time may throw: the timer then keeps its last text and asks again
// a second later. Dropping the last reference ends the countdown.
TEST_F(PartsTest, ACountdownLivesAsLongAsItIsHeld) {
  std::string shown;
  int seconds = 3;
  auto timer = New<UITimerController>(Action<std::string>(listener, [&](std::string text) { shown = text; }),
                                      Func<TimeSpan()>(listener, [&] {
                                        if (seconds == 2) throw std::out_of_range("no such deal");
                                        return TimeSpan(0, 0, seconds);
                                      }));
  // The first text is there before any time has passed. At 2 the supplier throws, so 00:00:03
  // stands for another round; at 1 it recovers. The last round lowers seconds to 0 and leaves
  // 00:00:00 on show.
  for (const char* expected : {"00:00:03", "00:00:03", "00:00:01"}) {
    EXPECT_EQ(shown, expected);
    --seconds;
    // A little more than a second, so that the next tick has surely come before the text is
    // compared.
    Seconds(1.02);
  }
  // A timer that still ran would show 00:00:09 after this.
  seconds = 9;
  timer = nullptr;
  Seconds(3);
  EXPECT_EQ(shown, "00:00:00");
}

TEST_F(PartsTest, AResetIsCountedInHours) {
  auto label = SceneObject::MakeRect("Label", &canvas->transform())->Add<Text>();
  auto reset = New<Reset>(label);
  reset->Enable();
  // Enable fills the label at once, without waiting for a frame. Hours are not folded into days,
  // and they are not padded with a zero either.
  EXPECT_EQ(label->Value(), "25:01:01");
  reset->left = 59;
  Frames(1);
  EXPECT_EQ(label->Value(), "0:00:59");
  reset->left = -5;
  Frames(1);
  EXPECT_EQ(label->Value(), "0:00:00");
  reset->Disable();
  // After Disable the label keeps its last text; a reset still being updated would show 0:00:01
  // here.
  reset->left = 1;
  Frames(1);
  EXPECT_EQ(label->Value(), "0:00:00");
}

TEST_F(PartsTest, StepsAreMadeOnceAndHidden) {
  auto bar = Place<ProgressStickBar>("Steps");
  // Writes one letter for each state that is on, skipping hidden items. The four names begin with
  // different letters, so "FFN" means two filled steps and then the next one.
  auto look = [&] {
    std::string all;
    for (const auto& item : bar->SpawnedItems()) {
      if (!item->sceneObject().ActiveInTree()) continue;
      for (const char* state : {"Empty", "Fill", "Next", "Locked"})
        if (item->transform().FindBelow(state)->sceneObject().ActiveInTree()) all += state[0];
    }
    return all;
  };
  bar->SetValue(1, 5);
  EXPECT_EQ(look(), "FEEEE");
  // Going from five steps to three hides two items and destroys none, which is why the count below
  // is still 5.
  bar->SetValue(2, 3);
  // Steps are counted from 1 here: 3 marks the last of the three visible ones, 0 is out of range,
  // and so is 6 with five items made.
  bar->HighlightValue(3);
  EXPECT_EQ(look(), "FFN");
  EXPECT_EQ(bar->SpawnedItems().size(), 5u);
  EXPECT_THROW(bar->HighlightValue(6), RangeError);
  EXPECT_THROW(bar->HighlightValue(0), RangeError);
  bar->LockAll();
  EXPECT_EQ(look(), "LLL");
  bar->ClearAll();
  // Hidden items must go as well, and no frame runs in between, so they have to be gone by the
  // time ClearAll returns.
  EXPECT_EQ(canvas->GetAllInChildren<ProgressStickItem>(true).size(), 0u);
}

TEST_F(PartsTest, OneTabIsSelected) {
  auto tabs = SceneObject::MakeRect("Tabs", &canvas->transform());
  // The row stays off until its tabs, the group and the listener are in place. The group collects
  // its buttons by itself; the test never fills them.
  tabs->SetActive(false);
  for (int i = 0; i < 3; ++i) Instantiate(Assets::Get<SceneObject>("UI/Parts/Tab"), &tabs->transform());
  auto group = tabs->Add<SwitchButtonsGroup>();
  std::string told;
  group->SelectionChange += {listener, [&](int index) { told += std::to_string(index); }};
  tabs->SetActive(true);
  auto selected = [&] {
    std::string all;
    for (const auto& tab : group->buttons) {
      // What is drawn has to agree with the flag each time the row is read.
      EXPECT_EQ(tab->selectedObj->ActiveSelf(), tab->IsSelected());
      all += tab->IsSelected() ? "x" : ".";
    }
    return all;
  };
  EXPECT_EQ(selected(), "x..");
  // A forced selection is not announced, and neither is a click on the tab that is already
  // selected, nor the first selection on activation: told is still empty two lines on.
  group->SetSelectionForced(2);
  group->buttons[2]->SimulateOnPointerClicked();
  EXPECT_EQ(selected() + told, "..x");
  group->buttons[1]->SimulateOnPointerClicked();
  EXPECT_EQ(selected() + told, ".x.1");
  group->ToggleTabEnabledState(0, false);
  group->ToggleTabEnabledState(2, false);
  // There are tabs 0 to 2, so this index must be passed over without harm.
  group->ToggleTabEnabledState(3, false);
  // The first tab refuses to be hidden, although tab 1 is the selected one by now.
  EXPECT_TRUE(group->buttons[0]->sceneObject().ActiveSelf());
  EXPECT_FALSE(group->buttons[2]->sceneObject().ActiveSelf());
}

TEST_F(PartsTest, AToggleTurnsWhenItsOwnerSaysSo) {
  auto toggle = Place<ToggleAnimated>("AnimatedToggle");
  int clicks = 0;
  toggle->OnClick += {listener, [&] { ++clicks; }};
  toggle->clickBtn->SimulateOnPointerClicked();
  EXPECT_EQ(clicks, 1);
  // A click is merely reported. The toggle stays on until its owner calls SetToggle.
  EXPECT_TRUE(toggle->IsOn());
  toggle->SetToggle(false);
  // Gives the knob and the check mark time to finish moving; the alpha is compared with exactly 0.
  Seconds(0.3);
  EXPECT_LT(toggle->transform().FindBelow("Knob")->LocalPosition().x, 0);
  EXPECT_EQ(toggle->transform().FindBelow("Check")->sceneObject().Get<CanvasGroup>()->alpha, 0);
  toggle->SetToggle(true);
  Seconds(0.3);
  EXPECT_GT(toggle->transform().FindBelow("Knob")->LocalPosition().x, 0);
}

TEST_F(PartsTest, AnExplanationLetsTouchesThroughAsItGoes) {
  auto info = Place<InfoOverlayUI>("InfoOverlay");
  int gone = 0;
  info->FadeOutIsFinished += {listener, [&] { ++gone; }};
  Frames(2);
  info->ShowOverlay();
  Seconds(0.3);
  EXPECT_TRUE(info->overlayCanvasGroup->blocksRaycasts && info->overlayCanvasGroup->alpha == 1);
  Press("CloseInfo");
  // Touches pass from the moment of closing, while the fade is still running; the event comes when
  // the fade has ended.
  EXPECT_FALSE(info->overlayCanvasGroup->blocksRaycasts);
  EXPECT_EQ(gone, 0);
  Seconds(0.3);
  EXPECT_EQ(gone, 1);
}

TEST_F(PartsTest, PricesWaitForTheStore) {
  auto price = Place<ProductRealPriceIndicator>("RealPrice");
  auto before = Place<ProductRealPriceWithDiscountIndicator>("PriceBefore");
  auto product = New<Product>();
  price->Init(product);
  EXPECT_TRUE(IsSeen("Clock"));
  price->sceneObject().SetActive(false);  // another tab is looked at
  // The event arrives while the indicator is switched off and must not be lost. As isKnown is
  // still false, the price seen afterwards can come from nothing but this event.
  product->received();
  price->sceneObject().SetActive(true);
  EXPECT_FALSE(IsSeen("Clock"));
  EXPECT_EQ(Words("RealPrice"), "6.99 EUR");

  product->isKnown = true;
  struct {
    const char* price;
    float discount;
    const char* before;
  } cases[] = {{"6.99", 0.3f, "9.99 EUR"}, {"8.80", 0.125f, "10.00 EUR"}, {"4.99", 1, "4.99 EUR"}};
  for (const auto& c : cases) {
    product->price = Decimal::Parse(c.price);
    before->Init(product, c.discount);
    EXPECT_EQ(Words("PriceBefore"), c.before);
  }
  // The format names an argument that does not exist, so the bare number is shown, without its
  // currency.
  price->priceFormat = "{0} {7}";
  price->Init(product);
  EXPECT_EQ(Words("RealPrice"), "4.99");
}

TEST_F(PartsTest, PricesInGemsWaitForNobody) {
  auto price = Place<ProductRealPriceIndicator>("RealPrice");
  auto before = Place<ProductRealPriceWithDiscountIndicator>("PriceBefore");
  auto product = New<Product>();
  product->inGame = {300, ECurrencyType::Premium};
  price->Init(product);
  before->Init(product, 0.375f);
  EXPECT_EQ(Words("RealPrice"), "300");
  // 37.5 percent is rounded to 38, and 300 / 0.62 is 483.87, shown as 484. Together with 12.5
  // becoming 12 this means that halves go to the even number.
  EXPECT_EQ(Words("PriceBefore"), "484");
  EXPECT_EQ(price->currencyIcon->sprite, price->gem);
}

// Hiding takes two steps: RefreshMarkerState starts it, and the callback at the end of the
// animation switches the marker off. The test calls that callback itself.
TEST_F(PartsTest, ANoteComesBackWhileItGoes) {
  auto note = canvas->Add<News>();
  note->alertMarker = SceneObject::MakeRect("Dot", &canvas->transform());
  note->m_Animator = canvas->Add<Animator>();
  note->SetInitialState();
  EXPECT_FALSE(IsSeen("Dot"));
  // The marker stays seen through the false round because its hiding has merely begun; the last
  // round calls it back.
  for (bool are : {true, false, true}) {
    note->are = are;
    note->RefreshMarkerState();
    EXPECT_TRUE(IsSeen("Dot"));
  }
  // The late end of a hiding that was called off must not take the marker away.
  note->AlertMarketHidingAnimationCallback();
  EXPECT_TRUE(IsSeen("Dot"));
  note->are = false;
  note->RefreshMarkerState();
  note->AlertMarketHidingAnimationCallback();
  EXPECT_FALSE(IsSeen("Dot"));
}

TEST_F(PartsTest, WhoWaitsForTheGameReadsATip) {
  Instantiate(Assets::Get<SceneObject>("UI/Screen/Loading"), &canvas->transform());
  Seconds(2.4);
  EXPECT_FALSE(IsSeen("Tip")) << "nobody could read it on an ordinary start";
  Seconds(0.2);
  Ref<ImageAndTextRandomizer> tip = Get<ImageAndTextRandomizer>("Tip");
  // Finds the entry by its picture and then compares its text, so picture and tip must come from
  // the same entry. The first match is taken, so the pictures in the data have to differ.
  auto picked = std::ranges::find(tip->data, tip->image->sprite, &ImageAndTextRandomizer::Data::image);
  ASSERT_NE(picked, tip->data.end());
  EXPECT_EQ(Words("Tip"), picked->text1.GetLocalizedText());
}

TEST_F(PartsTest, TheSeasonHasItsOwnLoadingScreen) {
  const auto load = [&](const char* address) {
    // The address has to be stored before the screen is made, as the screen chooses its look from
    // it.
    Preferences::SetText(MonthlyEvent::SeasonalLoadingScreenController::PrefsKey, address);
    const auto screen = Instantiate(Assets::Get<SceneObject>("UI/Screen/Loading"), &canvas->transform());
    // Longer than the wait for a tip, so a missing tip means that the seasonal screen took its
    // place.
    Seconds(2.6);
    const bool isTold = IsSeen("Tip"), isOwn = IsSeen("Season/June");
    // Without this the next call could find the objects of the previous screen.
    DestroyNow(screen);
    return std::pair(isOwn, isTold);
  };
  EXPECT_EQ(load("UI/Seasons/Loading/June"), std::pair(true, false));
  // Nothing can be loaded from this address, so the ordinary screen with its tip has to appear.
  EXPECT_EQ(load("UI/Seasons/Loading/Never"), std::pair(false, true));
}

TEST_F(PartsTest, ACarShowsItsSpecs) {
  auto panel = Place<CarSpecValuePanel>("CarSpecs");
  panel->SetCar(1);
  Seconds(1.1);
  const std::string own = Words("CarSpecs");
  const float speed = panel->specBars[0].ValueBar->Value();
  EXPECT_TRUE(speed > 0 && speed < 1) << speed;
  panel->SetCar(*New<OthersCar>());
  Seconds(1.1);
  EXPECT_NE(Words("CarSpecs"), own);
  EXPECT_GT(panel->specBars[0].ValueBar->Value(), speed);
}

TEST_F(PartsTest, ADragCountsAlikeAtEveryResolution) {
  Screen::SetResolution(2160, 3840, Screen::Mode());
  auto drag = canvas->Add<HorizontalDragEventResender>();
  float dragged = 0;
  drag->DragEventOccured += {listener, [&](float by) { dragged += by; }};
  drag->OnDrag({.delta = {10, 4}});
  // On a screen 2160 wide a drag of 10 counts as 5, as it would over 1080 units. The 4 upwards
  // adds nothing.
  EXPECT_EQ(dragged, 5);
}
