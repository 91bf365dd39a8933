#include "Sources/game/Data/Customization/CarSkinsBank.h"
#include "Sources/game/Parameters/AdsParameters.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/DailyDiscountsPlayerData.h"
#include "Sources/game/PlayerProfile/Records/StoreProductsPlayerData.h"
#include "Sources/game/ProgressionMechanics/Store/StoreParameters.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/GarageScreenUI_BV.h"
#include "Sources/game/Screens/Popups/UnlockBuyConfirmationHelper.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Screens/UpgradeScreen/UpgradeScreenUI.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/Store/UI/StorePanelBase.h"
#include "Sources/game/Store/UI/StoreScreenUI.h"
#include "engine/assets/Assets.h"
#include "engine/sdk/StandIns.h"
#include "tests/Sources/game/KilledGame.h"
#include "tests/Sources/game/Race/RaceGame.h"

using sdk::StandIns;

namespace {

class StoreTest : public ProfileTest {
 protected:
  StoreTest() { Open(); }

  /// As at the game's start.
  void Open(bool takesRealMoney = false) {
    // This must come before Connect, as the new manager meets the payment service there. A test
    // that calls Open(true) later replaces the manager made by the constructor, but both are built
    // over the same StoreParameters.
    StandIns::Purchases().available = takesRealMoney;
    The::SetStoreProductManager(
        New<StoreProductManager>(logger(), Ortavia::Velodash::ParametersOf<StoreParameters>()));
    store()->Connect();
    Frames(3);
  }
  static const Ref<StoreProductManager>& store() { return The::StoreProductManager(); }
  static int Gems() { return profile().PremiumCurrencyAmount(); }
  static void GiveGems(int amount) {
    profile().AddPremiumCurrency(amount, EPremiumCurrencyIncomeSource::DebugMenu);
  }
  // The answer may come inside PurchaseProduct or during the next five frames, so frames are run
  // only if none has come yet. The callback writes to a local variable, so the answer must arrive
  // before this returns. If there is none, value() throws, and a purchase that never ends isn't
  // mistaken for a refused one.
  bool Buy(EProductName name) {
    std::optional<bool> result;
    Ref<Object> owner = New<Object>();
    store()->PurchaseProduct(name, {owner, [&](bool bought) { result = bought; }});
    if (!result) Frames(5);
    return result.value();
  }
};

}  // namespace

TEST_F(StoreTest, EverythingThatHasANameIsSold) {
  std::set<std::string> ids;
  // Walking the enumerators rather than a written list means that a new product name is checked as
  // soon as it is added to the enum.
  for (const auto& [name, value] : TypeOf<EProductName>().enumerators) {
    const Ref<IAPProductDefinition> product = store()->GetProduct(EProductName(value));
    ASSERT_TRUE(product && product->IsValid()) << name;
    // insert() reports false in second when the id is already in the set, so two names that share
    // an id fail here.
    EXPECT_TRUE(ids.insert(product->Id()).second) << name;
    const std::optional<Currency> price = product->PriceInGameCurrency();
    // A product has either a price in game currency or one in real currency; the second is looked
    // at only when the first is absent. A price of zero fails in both cases.
    EXPECT_GT(price ? Decimal(price->Value) : product->PriceInRealCurrency(), 0) << name;
    EXPECT_TRUE(product->SpecialOfferID() == 0 || product->RewardType() == EProductRewardType::SpecialOffer)
        << name << " would switch ads off with that offer";
  }
  // The ids collected are distinct, one for each name, so equal counts mean that the catalogue
  // holds no product without a name.
  EXPECT_EQ(ids.size(), store()->Products().size());
}

TEST_F(StoreTest, ThePriceIsTakenWholeOrNotAtAll) {
  int told = 0;
  Ref<Object> owner = New<Object>();
  The::StoreEvents()->StoreProductPurchased += {owner, [&](const sdk::SoldProduct&) { ++told; }};
  // One coin less than the price: the refusal must leave all 149 where they are, and one more coin
  // makes the sum exact, so that 0 remains.
  GiveMoney(149);
  EXPECT_FALSE(Buy(EProductName::ShieldSmall));  // 150
  EXPECT_EQ(Money(), 149);
  GiveMoney(1);
  EXPECT_TRUE(Buy(EProductName::ShieldSmall));
  EXPECT_EQ(Money(), 0);
  EXPECT_EQ(profile().BoostersChargesData().GetBoosterChargesAmount(EBoosterType::Shield), 3);
  EXPECT_EQ(told, 1);
  // The test asks for no save itself, so the zero found in the stored text was written by the
  // purchase.
  EXPECT_NE(Preferences::Text("PlayerProfile").find("\"m_CurrencyAmount\":0"), std::string::npos)
      << "it is written before anybody hears that it is bought";
  TakeLog();
}

TEST_F(StoreTest, WhatIsOwnedForGoodIsPaidOnce) {
  int seasons = 0;
  Ref<Object> owner = New<Object>();
  The::BattlePassEvents()->BattlePassPremiumPurchased += {owner, [&] { ++seasons; }};
  // Enough for two passes at 100 gems each, so the second refusal comes from owning the pass
  // already and not from a lack of gems: 250 - 100 = 150 remain.
  GiveGems(250);
  EXPECT_TRUE(Buy(EProductName::BattlePass));
  EXPECT_FALSE(Buy(EProductName::BattlePass));
  EXPECT_EQ(Gems(), 150);
  EXPECT_EQ(seasons, 1);
  EXPECT_TRUE(profile().StoreProductsPlayerData().IsNonConsumablePurchased(EProductName::BattlePass));
  TakeLog();
}

TEST_F(StoreTest, NobodyPaysForWhatCantBeGiven) {
  GiveMoney(1000);
  // The product exists in the catalogue, but its reward comes from an active offer with ID 3 and
  // there is none yet. The offer has to be looked up before the coins are taken, or the balance
  // would drop to 620 with nothing given.
  EXPECT_FALSE(Buy(EProductName::DailyDiscountsOffer_3));
  EXPECT_EQ(Money(), 1000) << "that offer doesn't run today";
  EXPECT_NE(TakeLog().find("Can't find offer with ID: 3"), std::string::npos);
  // Once the offer is active the same product sells: 1000 - 380 for the price + 500 as the reward
  // leaves 1120.
  profile().DailyDiscountsPlayerData().activeOffersData = {{.offerID = 3, .rewards = {{.Amount = 500}}}};
  EXPECT_TRUE(Buy(EProductName::DailyDiscountsOffer_3));
  EXPECT_EQ(Money(), 1000 - 380 + 500);
  TakeLog();
}

TEST_F(StoreTest, WhatIsSoldOnceIsMarkedInTheSaveThatPaysForIt) {
  GiveMoney(1000);
  DailyDiscountsPlayerData& deals = profile().DailyDiscountsPlayerData();
  deals.activeOffersData = {{.offerID = 3, .rewards = {{.Amount = 500}}}};
  // Saves are counted only after this frame, so one that the preparations above leave due in it
  // doesn't count.
  Frames(1);
  int saves = 0;
  Ref<Object> owner = New<Object>();
  // This runs while the profile is being saved, and it must find the offer already marked as
  // collected. The buyer's callback below sets that mark, so it has to be called before the save.
  // Price, reward and mark then reach the disk together, in one save, and a game killed at any
  // moment can't come back with the offer paid for and still on sale.
  const auto watch = Preferences::Saving().Subscribe({owner, [&] {
                                                        ++saves;
                                                        EXPECT_TRUE(deals.activeOffersData[0].isCollected);
                                                      }});
  store()->PurchaseProduct(EProductName::DailyDiscountsOffer_3,
                           {owner, [&](bool) { deals.SetOfferIsCollected(3); }});
  EXPECT_EQ(saves, 1);
  EXPECT_EQ(Money(), 1000 - 380 + 500);
}

TEST_F(StoreTest, APurchaseMayEndInterruptionsByAds) {
  int told = 0;
  Ref<Object> owner = New<Object>();
  The::AdEvents()->NoRewardAdsDisabled += {owner, [&] { ++told; }};
  // Pays for two shields at 150. The first is bought while the parameter is off and the second
  // after it is turned on, so only the second may end the ads.
  GiveMoney(300);
  EXPECT_TRUE(Buy(EProductName::ShieldSmall));
  EXPECT_FALSE(profile().HideNoRewardAds());
  The::AdsParameters()->data.NoAdsForAnyIAP = true;
  EXPECT_TRUE(Buy(EProductName::ShieldSmall));
  // A third purchase, with the ads already ended, must not announce it again: two purchases
  // qualify, but the event is heard once.
  GiveMoney(150);
  EXPECT_TRUE(Buy(EProductName::ShieldSmall));
  EXPECT_TRUE(profile().HideNoRewardAds());
  EXPECT_EQ(told, 1);
  TakeLog();
}

TEST_F(StoreTest, RealMoneyNeedsAStore) {
  // Fetched while no real money is taken and asked again after the second Open. The definition
  // belongs to the shared catalogue, so a new manager updates the same object and whoever holds it
  // sees the change.
  const Ref<IAPProductDefinition> gems = store()->GetProduct(EProductName::HardSmall);
  EXPECT_FALSE(gems->IsSoldHere());
  EXPECT_FALSE(Buy(EProductName::HardSmall));
  Open(true);
  EXPECT_TRUE(gems->IsSoldHere());
  EXPECT_TRUE(gems->HasReceivedRealPrice());
  // XTS is the ISO 4217 code set aside for tests, so it can't be mixed up with a real currency.
  EXPECT_EQ(gems->CurrencyISOCode(), "XTS");
  EXPECT_TRUE(Buy(EProductName::HardSmall));
  EXPECT_EQ(Gems(), 50);
  // The store is available but the payment is called off: the buyer hears false and the 50 gems
  // from before stay as they are.
  StandIns::Purchases().result = sdk::PurchaseResult::Cancelled;
  EXPECT_FALSE(Buy(EProductName::HardSmall));
  EXPECT_EQ(Gems(), 50);
  TakeLog();
}

TEST_F(StoreTest, WhatWasPaidComesAtTheNextStartAndOnce) {
  Open(true);
  // This goes to the payment service directly, past the manager, so the payment is made but
  // remains unfinished. The running manager doesn't pick it up; only a new start does.
  sdk::Purchases::Current().Buy("hardsmall").Forget();  // and nobody was there to give it
  Frames(3);
  EXPECT_EQ(Gems(), 0);
  // The first start hands over the 50 gems and finishes the payment. The second must find nothing
  // left to give, or there would be 100.
  for (int start = 0; start < 2; ++start) {
    Restart();
    Open(true);
    EXPECT_EQ(Gems(), 50);
  }
  // The goods were written, and the game was killed before the store heard of it.
  sdk::Purchases::Current().Buy("hardsmall").Forget();
  Frames(3);
  const std::string payment = sdk::Purchases::Current().Unfinished().at(0).id;
  // Puts the save into the state between two steps: the payment's id is noted as received while
  // the payment service still calls it unfinished. No gems are added here, so a balance that stays
  // at 50 after the start shows that the noted id alone keeps the goods from being given again.
  // The payment must be finished all the same, or it would come back at each start.
  profile().StoreProductsPlayerData().receivedPayments.push_back(payment);
  profile().SaveNow();
  Restart();
  Open(true);
  EXPECT_EQ(Gems(), 50);
  EXPECT_TRUE(sdk::Purchases::Current().Unfinished().empty());
  TakeLog();
}

TEST_F(StoreTest, RemoteConfigsReplaceProductsByTheirPlaces) {
  const auto catalogue = Ortavia::Velodash::ParametersOf<StoreParameters>();
  const json::Settings settings;
  auto all = json::Read<StoreParameters::SerializableData>(
      catalogue->ExportToJson(false, settings, base::EJsonType::General));
  // The exported data goes back with its first two products exchanged, so place 0 now describes
  // SoftMedium.
  std::swap(all.products[0], all.products[1]);
  // Taken before the import to compare identity, not just content: the import must rewrite the
  // definition at each place and not put a new object there, because others keep references to it.
  const Ref<IAPProductDefinition> first = catalogue->Products()[0];
  catalogue->ImportFromJson(json::Write(all), settings, base::EJsonType::General);
  EXPECT_EQ(catalogue->Products()[0], first) << "who waits for its price still does";
  EXPECT_EQ(first->Name(), EProductName::SoftMedium);
  EXPECT_EQ(first->PriceAmountInHard(), 40);

  // One product for a longer catalogue makes the import throw, but the entry that is there has
  // been applied by then: the price is 7 afterwards. An import that throws therefore doesn't leave
  // the catalogue as it was.
  all.products.data.resize(1);
  all.products[0].PriceAmountInHard = 7;
  EXPECT_ANY_THROW(catalogue->ImportFromJson(json::Write(all), settings, base::EJsonType::General));
  EXPECT_EQ(first->PriceAmountInHard(), 7);
  EXPECT_NE(TakeLog().find("The catalogue has"), std::string::npos);
}

// The arguments are the amounts before and after. A gain of 250 is shown by 10 icons, while small
// gains of 3 and 1 get one icon for each unit.
TEST(StoreProductsTest, FewIconsFlyForMuch) {
  EXPECT_EQ(StorePanelBase::GetAnimatedCount(100, 350), 10);
  EXPECT_EQ(StorePanelBase::GetAnimatedCount(0, 3), 3);
  EXPECT_EQ(StorePanelBase::GetAnimatedCount(7, 8), 1);
}

TEST(StoreProductsTest, EachPlatformsStoreHasItsIds) {
  IAPProductDefinition product;
  product.data.Id = "coins";
  // One platform has an id of its own here. On Ios it is found; Android has no entry, so the
  // product's general Id is used.
  product.data.StoreSpecificIds.data = {{5, "ios.coins"}};
  auto idOn = [&](const char* platform) {
    Device::SetProfile({.platform = platform});
    return product.StoreSpecificId();
  };
  EXPECT_EQ(idOn("Ios"), "ios.coins");
  EXPECT_EQ(idOn("Android"), "coins");
}

// ---- Killed in the middle of purchases ----

namespace {

// A game without screens over the save in the given folder, with a store that takes real money.
// Connecting also hands over payments left unfinished by an earlier run on that folder, so the
// balance can be read as soon as the constructor is done.
struct Shopping : SavedGame {
  explicit Shopping(const std::filesystem::path& folder) : SavedGame(folder) {
    StandIns::Purchases().available = true;
    store = New<StoreProductManager>(logger, Assets::Get<StoreParameters>("Parameters/StoreParameters"));
    store->Connect();
    Frames();
  }
  // Runs the frame loop and calls the late update by hand after each frame, three times over, so
  // that work spread over several frames can finish.
  void Frames() {
    for (int i = 0; i < 3; ++i) {
      FrameLoop::RunFrame();
      frames->lateUpdate(0.02f);
    }
  }
  Ref<StoreProductManager> store;
};

// These must agree with the catalogue's HardSmall and SoftSmall, because the balance after each
// kill is reckoned from them.
constexpr int gemsOfAPurchase = 50, coinsOfAPurchase = 1000, gemsForCoins = 15;

}  // namespace

TEST(KilledShopping, BuysAndBuys) {
  const std::optional<std::filesystem::path> folder = KilledProgram::Folder();
  // In an ordinary test run there is no folder, and the test ends at once. Only the run started by
  // the test below gets past this line, and its loop goes on until it is killed.
  if (!folder) return;
  Shopping game(*folder);
  for (int64_t bought = 1;; ++bought) {
    // Each round brings 50 gems and spends 15, so the stock grows by 35 and the coins can be
    // afforded every time.
    game.store->PurchaseProduct(EProductName::HardSmall);  // 50 gems for real money
    game.Frames();
    game.store->PurchaseProduct(EProductName::SoftSmall);  // 1,000 coins for 15 gems
    KilledProgram::Tell(bought);
  }
}

TEST(KilledShopping, NobodyPaysWithoutTheGoodsNorHasThemTwice) {
  TemporaryFolder folder;
  // The seed is fixed, so the generator yields the same sequence of numbers in every run.
  std::minstd_rand random(25);
  const Silence silence;
  int paidBefore = 0;
  for (int i = 0; i < 100; ++i) {
    ASSERT_GT(KilledProgram::Run("KilledShopping.BuysAndBuys", folder.path, random), 0);
    // Opens the save of the killed run. The folder is kept for all hundred rounds, so a mistake in
    // one of them would also upset the sums of those that follow.
    Shopping game(folder.path);
    const int paid = StandIns::Purchases().PaidSoFar(), coins = The::PlayerProfile()->CurrencyAmount();
    // More must have been paid than a round ago; otherwise the run was killed before it bought
    // anything and proves nothing.
    ASSERT_GT(paid, paidBefore);
    paidBefore = paid;
    ASSERT_EQ(coins % coinsOfAPurchase, 0);
    // Gems are what was paid for less what the coins cost. With 3 payments and 2000 coins that is
    // 3 * 50 - 2 * 15 = 120. Fewer would mean a payment without goods, more would mean goods given
    // twice.
    ASSERT_EQ(The::PlayerProfile()->PremiumCurrencyAmount(),
              paid * gemsOfAPurchase - coins / coinsOfAPurchase * gemsForCoins);
  }
}

// ---- Its screen ----

namespace {

struct ShopGame : RaceGame {
  // The function runs before the first frame, early enough to make real money available when the
  // game's own store starts. The constructor returns once the start screen is there.
  explicit ShopGame(const std::function<void()>& beforeTheFirstFrame = {})
      : RaceGame({.bots = false, .beforeTheFirstFrame = beforeTheFirstFrame}) {
    The::PlayerProfile()->SetCompletedLevelsCount(1);
    The::UIController()->ShowStartScreenUI();
    WaitForScreen<StartScreenUI>();
  }
  static Ref<UpgradeScreenUI> Upgrades() {
    return As<UpgradeScreenUI>(The::UIController()->CurrentActiveScreenUI());
  }
  // The icons are children of the flight's object and are switched on only while they fly, so the
  // active ones are counted. The flight must exist in the scene when this is called.
  static int Flying(std::string_view flight) {
    const Ref<SceneObject> icons = Scene::FindObject(flight);
    return int(std::ranges::count_if(icons->transform().Children(),
                                     [](const auto& icon) { return icon->ActiveSelf(); }));
  }
};

}  // namespace

TEST(StoreScreenTest, OnePressLeadsThereAndOneBack) {
  ShopGame game;
  PlayerProfile& profile = *The::PlayerProfile();
  profile.AddPremiumCurrency(15, EPremiumCurrencyIncomeSource::DebugMenu);
  game.Press("Row/Store");
  game.WaitForScreen<StoreScreenUI>();
  EXPECT_EQ(game.Words("SoftSmall"), "1000 15");
  EXPECT_EQ(game.Words("Rare"), "Gems Gems aren’t for sale here. Beat a rival and win some!");

  // The profile has the coins as soon as the button is pressed, while the label waits for the
  // flight. The 1000 coins are shown by ten icons.
  game.Press("SoftSmall/Price");
  EXPECT_EQ(profile.CurrencyAmount(), 1000);
  EXPECT_EQ(game.Words("Balance/Coins"), "0") << "they are on their way";
  game.WaitUntil([] { return ShopGame::Flying("CoinFlight") == 10; }, "ten coins fly", 2);
  game.WaitUntil([&] { return game.Words("Balance/Coins") == "1000"; }, "they arrive");
  game.Press("NitroSmall/Price");
  // The second press comes while the first purchase is still being shown. One price of 200 leaves
  // 800; a second would leave 600.
  game.Press("NitroSmall/Price");  // by habit
  game.WaitUntil([] { return ShopGame::Flying("NitroFlight") == 3; }, "three flames fly", 2);
  game.WaitUntil([&] { return game.Words("Headline/Charges") == "3"; }, "they arrive");
  EXPECT_EQ(profile.CurrencyAmount(), 800) << "it is paid once";

  // The 15 gems went on the first pack, so this one is refused with a short message and the coins
  // stay at 800.
  game.Press("SoftSmall/Price");
  EXPECT_EQ(game.Words("Toast"), "Not enough gems");
  EXPECT_EQ(profile.CurrencyAmount(), 800);
  game.Press("StoreScreenUI/Back");
  game.WaitForScreen<StartScreenUI>();
}

TEST(StoreScreenTest, WhoIsShortOfMoneyFindsTheStoreAndHisWayBack) {
  ShopGame game;
  game.Press("Row/Garage");
  game.WaitForScreen<GarageScreenUI_BV>();
  // Raising the event directly brings up the popup for missing money without a purchase having to
  // fail first.
  The::CurrencyEvents()->PurchaseFailed.Invoke(ECurrencyOutcomeSource::BattlePassStagePurchase,
                                               ECurrencyType::Money, 2500);
  game.Press("Plates/Store");
  game.WaitForScreen<StoreScreenUI>();
  game.PressBack();
  game.WaitForScreen<GarageScreenUI_BV>();

  game.Press("Plates/Pitstop");
  game.WaitForScreen<UpgradeScreenUI>();
  // The upgrade screen has two modes, so coming back to the right screen isn't enough: it must
  // also be in the mode it was left in.
  const bool isPitstop = game.Upgrades()->IsPitstopMode();
  game.Press("UpgradeScreenUI/Balance/Coins");
  game.WaitForScreen<StoreScreenUI>();
  game.PressBack();
  game.WaitForScreen<UpgradeScreenUI>();
  EXPECT_EQ(game.Upgrades()->IsPitstopMode(), isPitstop);

  The::UIController()->ChangeScreenUIToStore(StoreScreenTab::Regular, StorePanelScrollPosition::ShieldOffer);
  game.WaitForScreen<StoreScreenUI>();
  game.Seconds(0.5);
  // Obstacle() gives an empty text when nothing covers the button, so this holds only if the panel
  // has scrolled to the shield.
  EXPECT_EQ(game.Obstacle(&game.Find("ShieldBig/Price")), "") << "it is in the middle";

  The::CurrencyEvents()->PurchaseFailed.Invoke(ECurrencyOutcomeSource::BattlePassStagePurchase,
                                               ECurrencyType::Money, 2500);
  // The same event as before, but now with the store open: the popup must offer no button that
  // leads there.
  game.WaitUntil([] { return bool(Scene::FindObject("NotEnoughMoneyPopupUI")); }, "the popup");
  EXPECT_EQ(game.Words("NotEnoughMoneyPopupUI/Plates"), "LATER") << "he is in the store";
}

TEST(StoreScreenTest, WhoIsShortOfGemsFindsThemInTheStore) {
  // Gems cost real money, so a store that takes it must be available before the game starts.
  ShopGame game([] { StandIns::Purchases().available = true; });
  The::CurrencyEvents()->PurchaseFailed.Invoke(ECurrencyOutcomeSource::StorePurchase, ECurrencyType::Premium,
                                               10);
  game.Press("NotEnoughMoneyPopupUI/Plates/Store");
  game.WaitForScreen<StoreScreenUI>();
  game.Seconds(0.5);
  EXPECT_EQ(game.Obstacle(&game.Find("HardSmall/Price")), "") << "it is in sight";
}

TEST(StoreScreenTest, WhoPressesTwiceBuysNoneOfTheCoinsThatComeUnderHisFinger) {
  ShopGame game;
  PlayerProfile& profile = *The::PlayerProfile();
  profile.AddPremiumCurrency(300, EPremiumCurrencyIncomeSource::DebugMenu);
  game.Press("Row/Store");
  game.WaitForScreen<StoreScreenUI>();
  const Ref<SceneObject> price = &game.Find("ShieldBig/Price");
  int presses = 0;
  // Tries 40 scroll positions, 0 to 2340 in steps of 60, as what lies near the button differs from
  // one to the next.
  for (float scrolled = 0; scrolled < 2400; scrolled += 60) {
    price->GetInParents<ScrollView>()->SetScrolled({0, scrolled});
    game.Seconds(0.5);
    if (!game.Obstacle(price).empty()) continue;
    // The point is taken once, before the first tap. Whatever that tap moves or opens, the second
    // one lands on the same spot of the screen and not on the same button. Neither may spend a
    // gem.
    const Vec2 place = static_cast<const RectTransform&>(price->transform()).WorldRect().Center();
    game.Tap(place);
    game.Seconds(0.3);
    game.Tap(place);
    game.Seconds(1);
    ASSERT_EQ(profile.PremiumCurrencyAmount(), 300) << "after a press at " << place.y;
    ++presses;
    if (The::UIController()->Popups().ActivePopup()) game.PressBack();
  }
  // Positions where the button is covered are skipped, so without this the test could pass without
  // having pressed anything.
  EXPECT_GT(presses, 10);
}

TEST(StoreScreenTest, ADeveloperBuysGemsForNothing) {
  ShopGame game([] { StandIns::Purchases().available = true; });
  The::UIController()->ChangeScreenUIToStore();
  game.WaitForScreen<StoreScreenUI>();
  EXPECT_EQ(game.Words("HardSmall"), "50 TEST");
  game.Press("HardSmall/Price");
  game.WaitUntil([&] { return game.Words("Balance/Gems") == "50"; }, "the gems arrive");
}

TEST(StoreScreenTest, AVisitOfAPageIsRewardedWhenThePlayerIsBack) {
  ShopGame game;
  // The feature must be on before the store is opened for its panel to be there.
  ParametersOf<RewardsAndProgressionGameParameters>()->data.SocialNetworks.FeatureEnabled = true;
  The::UIController()->ChangeScreenUIToStore(StoreScreenTab::Regular,
                                             StorePanelScrollPosition::SocialNetworks);
  game.WaitForScreen<StoreScreenUI>();
  game.Press("YouTube/Claim");
  game.Press("SocialNetworkPopup/Claim");
  game.Seconds(1);
  // The reward is in the profile while the player is still away, but the label stays at 0 so that
  // he doesn't miss the coins flying.
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), 50);
  EXPECT_EQ(game.Words("Balance/Coins"), "0");
  // Reports the focus as lost and then as regained, as when the player leaves for the page and
  // returns. That sets the coins going.
  for (bool hasFocus : {false, true}) The::AppLifecycleProvider()->OnAppFocus()(hasFocus);
  game.WaitUntil([&] { return game.Words("Balance/Coins") == "50"; }, "the coins arrive");
  EXPECT_EQ(game.Words("YouTube"), "YouTube GO");
}

TEST(BuyUnlockablePopupTest, TheLastQuestionCountsAndBuysOnce) {
  ShopGame game;
  PlayerProfile& profile = *The::PlayerProfile();
  std::string told;
  Ref<Object> owner = New<Object>();
  auto ask = [&](EUnlockableItemType type, int id, TimeSpan left) {
    UnlockBuyConfirmationHelper::TryPurchaseWithConfirmation(
        type, id, Time::UtcNow() + left, {owner, [&](bool bought) { told += bought ? "yes " : "no "; }},
        true);
  };
  const int price = The::CarSkinsBank()->GetItemT(2)->data.costCurrency.Value;
  // Begins one coin short. The first round is answered with no and then adds the missing coin; the
  // second has the exact price, is answered with yes and adds nothing. The balance must end at 0.
  profile.AddCurrency(price - 1, ECurrencyIncomeSource::DebugMenu, -1);
  for (int missing : {1, 0}) {
    // 53.5 hours are 2 days and 5.5 hours, shown rounded down. The spare half hour keeps the text
    // at 2D 5H while the test runs.
    ask(EUnlockableItemType::Skin, 2, TimeSpan::FromHours(53.5));
    game.WaitUntil([] { return bool(Scene::FindObject("BuyUnlockablePopupUI/Buy")); }, "the question");
    EXPECT_EQ(game.Words("BuyUnlockablePopupUI/Time"), "2D 5H");
    EXPECT_EQ(game.Words("Content/Price"), std::to_string(price));
    game.Press("BuyUnlockablePopupUI/Buy");
    game.WaitUntil([] { return !Scene::FindObject("BuyUnlockablePopupUI"); }, "it goes");
    profile.AddCurrency(missing, ECurrencyIncomeSource::DebugMenu, -1);
  }
  EXPECT_EQ(told, "no yes ");
  EXPECT_EQ(profile.CurrencyAmount(), 0);
  // The time is up by the moment the popup appears, and it must show zero rather than a negative
  // time.
  ask(EUnlockableItemType::Car, 2, TimeSpan());
  game.WaitUntil([] { return bool(Scene::FindObject("BuyUnlockablePopupUI/Podium")); }, "a car");
  EXPECT_EQ(game.Words("BuyUnlockablePopupUI/Time"), "0H 00M");
}
