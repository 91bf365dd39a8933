/*
 * Checks the small counters for money, gems, tickets and booster charges, and the icon that is
 * loaded for a currency. Each test but the last puts a part from the assets under one canvas,
 * changes the profile, lets time or frames pass and compares the label with the profile. The last
 * one adds the icon component to the canvas itself. A counter follows the profile by itself until
 * manual mode, a running count or an amount kept back makes it show something else, and the tests
 * mostly look at the way into and out of these states.
 */
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/UI/Utils/CurrencyIcon.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "tests/Sources/game/ProfileTest.h"

namespace {

class IndicatorsTest : public ProfileTest {
 protected:
  IndicatorsTest() { canvas->Add<Canvas>(); }
  template <class T = Transform>
  Ref<T> Place(const std::string& part) {
    // The part becomes a child of the canvas, so switching the canvas off and on hides and shows
    // it as a closing and reopening window would.
    return Instantiate(Assets::Get<SceneObject>("UI/Parts/" + part), &canvas->transform())
        ->GetInChildren<T>(true);
  }
  static bool IsSeen(const char* name) { return bool(Scene::FindObject(name)); }
  // Sets the count itself and adds nothing to it. It may rise or fall, hence a source for income
  // and one for spending.
  static void SetTickets(int count) {
    profile().TrySetAdsSkipTicket(count, EAdsSkipTicketIncomeSource::DebugMenu,
                                  EAdsSkipTicketOutcomeSource::DebugMenu);
  }
  Ref<SceneObject> canvas = SceneObject::MakeRect("Canvas");
};

// Offers a sprite and a template at once, so that the icon has to choose. The end of the last test
// shows that the template wins.
struct EventIcon : SerializableCurrencyIconLocatorBase {
  ECurrencyType GetCurrencyType() const override { return ECurrencyType::MonthlyEventCurrency; }
  CurrencyIconReference GetIconReference() const override {
    return {.SpriteReference = AssetRef<Sprite>("UI/Art/reward-coin"),
            .PrefabReference = AssetRef<SceneObject>("UI/Parts/Dot")};
  }
};

}  // namespace

TEST_F(IndicatorsTest, FollowThePlayerUnlessAWindowHoldsThem) {
  Ref<PlayerCurrencyIndicator> money = Place<PlayerCurrencyIndicator>("Balance");
  EXPECT_FALSE(money->Get<Ortavia::UI::AnimatedButton>()->Interactable()) << "here it leads to no store";
  const int before = Money();
  GiveMoney(50);
  EXPECT_EQ(Words("Coins"), std::to_string(before + 50));

  // Manual mode freezes the label: the player has before + 150 from here on, but it stays at
  // before + 50 until a count is started.
  money->SetManualUpdateModeState(true);
  GiveMoney(100);
  EXPECT_EQ(Words("Coins"), std::to_string(before + 50));
  money->SetValueAnimated(before + 50, before + 150, 1);
  Seconds(0.5);
  const int onTheWay = std::stoi(Words("Coins"));
  EXPECT_TRUE(onTheWay > before + 50 && onTheWay < before + 150) << onTheWay;
  // Leaving manual mode in the middle of a count must not jump to its end, so the label is still
  // below before + 150 right after it.
  money->SetManualUpdateModeState(false);
  EXPECT_LT(std::stoi(Words("Coins")), before + 150) << "it counts to the end";
  // The count aims at before + 150, which this coin makes stale. The label has to read the profile
  // once more when it ends: 50 + 100 + 1 = 151.
  GiveMoney(1);
  Seconds(1);
  EXPECT_EQ(Words("Coins"), std::to_string(before + 151)) << "money that came while it counted";

  // Manual mode ends while the indicator is inactive, so the label can only catch up when the
  // canvas is switched on again.
  money->SetManualUpdateModeState(true);
  canvas->SetActive(false);
  money->SetManualUpdateModeState(false);
  GiveMoney(1);
  canvas->SetActive(true);
  EXPECT_EQ(Words("Coins"), std::to_string(before + 152));
  TakeLog();
}

TEST_F(IndicatorsTest, TellInTheEndWhatThePlayerHas) {
  Ref<PlayerCurrencyIndicator> money = Place<PlayerCurrencyIndicator>("Balance");
  const auto told = [this] { return std::stoi(Words("Coins")); };
  // No money is given here, so the count runs to an amount the player doesn't have. After 1.1 s
  // the count of 1 s is over and the label must be back at the real one.
  money->SetValueAnimated(Money(), Money() + 100, 1);
  Seconds(1.1);
  EXPECT_EQ(told(), Money()) << "what it counted to never came";

  money->SetValueAnimated(Money(), Money() + 100, 1);
  GiveMoney(100);
  Seconds(0.5);
  // Switching off breaks the count halfway. Once back, the label shows the start plus 107 at once,
  // and the second after that proves that no rest of the old count writes over it.
  canvas->SetActive(false);
  GiveMoney(7);
  canvas->SetActive(true);
  EXPECT_EQ(told(), Money());
  Seconds(1);
  EXPECT_EQ(told(), Money()) << "more came while its window was away";

  // The amount kept back is a lasting deduction: it moves along with later income and survives
  // switching off and on, until it is set to 0.
  money->KeepBack(100);
  EXPECT_EQ(told(), Money() - 100);
  GiveMoney(7);
  EXPECT_EQ(told(), Money() - 100) << "only what he hasn't claimed";
  canvas->SetActive(false);
  canvas->SetActive(true);
  EXPECT_EQ(told(), Money() - 100);
  money->KeepBack(0);
  EXPECT_EQ(told(), Money());
  TakeLog();
}

TEST_F(IndicatorsTest, GemsAreUnknownBeforeTheFirstBoss) {
  Place("Balance");
  EXPECT_FALSE(IsSeen("Gems"));
  profile().BossData().TotalBossPassedCount = 1;
  // The boss count is written straight into the record, so the finished level is what makes the
  // indicator look at it again.
  The::LevelEvents()->LevelCompleted(true);
  Seconds(0.2);
  EXPECT_TRUE(IsSeen("Gems"));
  profile().BossData().TotalBossPassedCount = 0;
  The::LevelEvents()->LevelCompleted(true);
  Seconds(0.2);
  EXPECT_FALSE(IsSeen("Gems"));
  // The boss count is 0 again here, so owning gems is enough to bring them into view.
  profile().AddPremiumCurrency(5, EPremiumCurrencyIncomeSource::DebugMenu);
  EXPECT_EQ(Words("Gems"), "5");
  TakeLog();
}

TEST_F(IndicatorsTest, TicketsComeBackWhenThereAreAnyAgain) {
  Ref<CurrencyItemIndicatorBase> tickets = Place<CurrencyItemIndicatorBase>("Tickets");
  EXPECT_FALSE(IsSeen("Tickets"));
  SetTickets(2);
  EXPECT_EQ(Words("Tickets"), "2");
  SetTickets(0);
  EXPECT_FALSE(IsSeen("Tickets"));

  tickets->SetManualUpdateModeState(true);
  SetTickets(3);
  EXPECT_FALSE(IsSeen("Tickets")) << "they fly first";
  tickets->SetValueAnimated(0, 3, 1);
  // It appears by growing: after two frames it is still below 0.9 of its size, and at the end it
  // must be exactly 1.
  Frames(2);
  EXPECT_LT(tickets->transform().LocalScale().x, 0.9f);
  for (int i = 0; i < 50; ++i) {
    Frames(1);
    // Looks at every single frame, since a flicker of one frame would go unnoticed in a check at
    // the end.
    ASSERT_TRUE(IsSeen("Tickets"));
  }
  EXPECT_EQ(Words("Tickets"), "3");
  EXPECT_EQ(tickets->transform().LocalScale().x, 1);
  // The tickets are gone while manual mode still holds the view, so leaving that mode has to hide
  // it. The 7 then show that it still listens when hidden.
  SetTickets(0);
  tickets->SetManualUpdateModeState(false);
  EXPECT_FALSE(IsSeen("Tickets"));
  SetTickets(7);
  EXPECT_EQ(Words("Tickets"), "7");
  TakeLog();
}

TEST_F(IndicatorsTest, EachBoosterHasItsOwnCharges) {
  Place("Charges");
  BoostersChargesGameData& charges = profile().BoostersChargesData();
  charges.SetBoosterCharges(EBoosterType::Nitro, 4, {});
  // Shield is set last and to another number, so a label that took any booster's change would read
  // 9.
  charges.SetBoosterCharges(EBoosterType::Shield, 9, {});
  EXPECT_EQ(Words("Charges"), "4");
  TakeLog();
}

TEST_F(IndicatorsTest, AnIconThatComesTooLateGoesAgain) {
  auto icon = canvas->Add<CurrencyIcon>();
  for (auto [type, picture] : {std::pair(ECurrencyType::Money, "UI/Art/reward-coin"),
                               std::pair(ECurrencyType::Premium, "UI/Art/reward-gem")}) {
    auto locator = New<ConstCurrencyIconLocator>();
    locator->currencyType = type;
    locator->spriteReference = AssetRef<Sprite>(picture);
    icon->locators.push_back(locator);
  }
  icon->locators.push_back(New<EventIcon>());
  // Three requests start without waiting for one another. Only the last may leave a picture: one
  // image, the gem, and nothing of the two before.
  icon->SetCurrencyAsync(ECurrencyType::MonthlyEventCurrency, {}).Forget();
  icon->SetCurrencyAsync(ECurrencyType::Money, {}).Forget();
  icon->SetCurrencyAsync(ECurrencyType::Premium, {}).Forget();
  Frames(3);
  auto pictures = canvas->GetAllInChildren<Image>();
  ASSERT_EQ(pictures.size(), 1u);
  EXPECT_EQ(pictures[0]->sprite->Name(), "reward-gem");
  // No locator in the list answers for this currency, and the icon object has to stay
  // nevertheless.
  icon->SetCurrencyAsync(ECurrencyType::LeagueCup, {}).Forget();
  Frames(3);
  EXPECT_TRUE(IsSeen("Icon")) << "nobody knows the picture of that";
  icon->SetCurrencyAsync(ECurrencyType::MonthlyEventCurrency, {}).Forget();
  Frames(3);
  EXPECT_TRUE(IsSeen("Dot") && !IsSeen("Icon")) << "it has a template of its own";
  TakeLog();
}
