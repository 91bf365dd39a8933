#include "tests/Sources/game/MonthlyEvent/SeasonTest.h"

#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Services/The.h"

SeasonTest::SeasonTest(std::string contentFolder) : ProfileTest(std::move(contentFolder)) {}
SeasonTest::~SeasonTest() { TakeLog(); }

void SeasonTest::Play(const std::vector<std::string>& seasons, const std::string& now) {
  seasons_ = seasons;
  SetTime(now);
  Begin();
}

void SeasonTest::Begin() {
  The::SetMiscLogger(logger());
  auto bank = New<MonthlyEventsBank>();
  bank->data.enabled = true;
  for (const std::string& season : seasons_) {
    bank->configs.push_back(
        json::Read<Ref<MonthlyEventConfigData>>(R"({"eventType": "default", )" + season + "}"));
  }
  The::SetMonthlyEventContentService(New<MonthlyEventContentService>(bundles, bank));
  auto service = New<MonthlyEventService>(time, bank, The::MonthlyEventContentService());
  The::SetMonthlyEventService(service);
  Task<> begin = service->InitializeAsync();
  WaitUntil([&] { return begin.Done(); }, "the seasons are there");
}
void SeasonTest::StartAgain() {
  FrameEnds();
  const DateTime now = time->now;
  time = nullptr, bundles = nullptr;
  Restart();
  time = New<ServerTime>(), bundles = New<RiruzuraVozav::Bundles::ScriptedBundles>();
  time->now = now;
  Begin();
}
void SeasonTest::ShowStartScreen() { The::ApplicationEvents()->StartScreenShowing.Invoke(); }

void SeasonTest::PickUp(int tokens) {
  struct Tokens : IMonthlyEventToken {
    int amount;
    int Amount() const override { return amount; }
  } picked;
  picked.amount = tokens;
  The::MonthlyEventService()->MonthlyEventTokenAcquired(picked);
}

// ---- Steps ----

constexpr const char* threeSteps =
    R"("eventId": "June", "startDate": "2027-06-01 00:00", "endDate": "2027-06-30 23:59",
       "stepsConfigs": {"0": {"requiredTokens": 3}, "1": {"requiredTokens": 3}, "2": {"requiredTokens": 3}})";

TEST_F(SeasonTest, TokensReachStepAfterStep) {
  Play({threeSteps}, "2027-06-01T00:00:00");
  PickUp(2);
  StartAgain();
  std::vector<int> seen;  // who hears of a step sees its tokens still there
  auto watch = The::LiveEvents()->MonthlyEventStepUnlocked.Subscribe(
      {season(), [&](const auto&, int) { seen.push_back(season()->AcquiredTokens()); }});
  PickUp(5);
  EXPECT_EQ(season()->AcquiredTokens(), 1);
  EXPECT_EQ(season()->CurrentStep(), season()->Steps()[2]);
  EXPECT_EQ(season()->PendingVisualTokens(), 5);
  EXPECT_EQ(seen, (std::vector{7, 4}));
}

TEST_F(SeasonTest, AStepMayBeSkippedForMoney) {
  Play({threeSteps}, "2027-06-01T00:00:00");
  PickUp(1);
  profile().TrySpendCurrency(Money(), ECurrencyOutcomeSource::DebugMenu);
  GiveMoney(399);
  EXPECT_EQ(season()->CurrencyUnlockPrice(), 400);
  EXPECT_FALSE(season()->TryUnlockCurrentStepForCurrency());
  GiveMoney(1);
  EXPECT_TRUE(season()->TryUnlockCurrentStepForCurrency());
  EXPECT_EQ(Money(), 0);
  EXPECT_EQ(season()->AcquiredTokens(), 0);
  EXPECT_EQ(season()->CurrentStep(), season()->Steps()[1]);
}
