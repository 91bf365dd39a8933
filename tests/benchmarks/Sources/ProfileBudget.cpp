/*
 * Times the loading of configs and banks, and the reading and writing of a full player profile.
 * Both benchmarks use an application without window or picture on a temporary folder. The first
 * starts a new one for each turn; the second keeps one, fills a profile with a year's worth of
 * records and then turns it from and to its saved form again and again.
 */
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/PlayerProfile/Records/DailyDiscountsPlayerData.h"
#include "Sources/game/PlayerProfile/Records/DailyQuestsPlayerData.h"
#include "Sources/game/PlayerProfile/Records/LiveOpsEventSnapshot.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/PlayerProfile/Records/SpecialOffersPlayerData.h"
#include "Sources/game/PlayerProfile/Records/ViewProcessorStateStorageData.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/benchmarks/Budget.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Keeps an application running for as long as it lives. The folder is a member, so it is made
// before Start needs its path and goes only after End.
struct Running {
  Running() { Application::Start({.window = false, .picture = false, .dataFolder = folder.path}); }
  ~Running() { Application::End(); }
  TemporaryFolder folder;
};

const Benchmark configs([] {
  CheckBudget("all configs and banks, loaded", 30, "ms", BestOf(10, [] {
                // New for each of the ten turns, along with the holders, and outside the timing:
                // the seconds are already taken when it ends.
                Running running;
                auto logger = RiruzuraVozav::Base::MakeAreaLogger("[Bench]", "", "");
                Ref<ParametersConfigsHolder> parameters = New<ParametersConfigsHolder>(logger);
                Ref<DataBanksHolder> banks = New<DataBanksHolder>(logger);
                return SecondsOf([&] {
                  // Both loads are begun before any frame runs, so they share the frames below.
                  // The loop ends when both have completed, and the time is that of the two
                  // together, not their sum.
                  banks->PreloadAsync().Forget();
                  parameters->PreloadAsync().Forget();
                  while (!parameters->HasCompletedPreload() || !banks->HasCompletedPreload())
                    FrameLoop::RunFrame();
                });
              }));
});

/// Of somebody who has everything: what each feature keeps after a year, as long as it gets.
void PlayForAYear(PlayerProfile& profile) {
  // These counts set how much there is to read and write; larger ones make both budgets harder to
  // keep.
  constexpr int items = 62, stages = 30, days = 28, weeks = 52, views = 30, offers = 12;
  for (int id = 0; id < items; ++id) {
    for (UnlockedItemData* all :
         {&profile.CarDatas(), &profile.CarSkinDatas(), &profile.CarTireDatas(), &profile.CarNeonDatas(),
          &profile.ProfileAvatarData(), &profile.ProfileFrameData()}) {
      all->UnlockAndReceive(id);
      all->View(id);
    }
    // A reference, so the details go straight into the profile: nine kinds for each of 62 cars,
    // 558 calls in all.
    CarDetailsGameData& fitted = profile.CarUpgradeData().GetCarUpgradeState(id).AppliedCarDetails();
    for (int detail = 0; detail < 9; ++detail) fitted.AddDetails(detail, 3);
    profile.ReceivedCarDetailsData().AddDetails(id, 2);
    profile.UnlockableItemsUnlockPriorityOverridesData().AddItemUnlockPriorityOverride(
        EUnlockableItemType::Skin, id, id);
  }
  for (const char* id : {"car_bonus", "case_chase", "lucky_lap", "record_of_the_day", "word_rally"}) {
    Ref<LiveOpsEventSnapshot> event = New<LiveOpsEventSnapshot>();
    event->Id = event->EventId = id;
    event->_startTime = event->_endTime = "03/06/2026 13:05:09";
    profile.LiveOpsEventsSnapshots().push_back(event);
  }
  for (int stage = 0; stage < stages; ++stage) {
    profile.BattlePassData().claimedFreeStages.push_back(stage);
    profile.BattlePassData().claimedPremiumStages.push_back(stage);
  }
  for (int id = 1; id <= 3; ++id) {
    profile.DailyQuestsPlayerData().activeQuestsData.push_back(New<ActiveQuestData>());
    profile.DailyQuestsPlayerData().activeQuestsData.back()->questID = id;
  }
  // The entries keep their default values; here only their number adds to the profile.
  profile.DailyDiscountsPlayerData().dailyPurchaseRewards.resize(days);
  for (int week = 0; week < weeks; ++week)
    profile.PlayerAccount().MarkLadderAsCompleted("ladder-of-the-week-" + std::to_string(week));
  for (int view = 0; view < views; ++view) {
    // Filled in at once, before the next emplace_back, which may move the entries and leave this
    // reference dangling.
    ViewProcessorStateStorageData& shown = profile.ViewProcessorStateStorageDatas().emplace_back();
    shown.ViewTypeName = "AViewThatComesByItself" + std::to_string(view);
    shown.LastShowTimeString = "03/06/2026 13:05:09";
  }
  for (int offer = 0; offer < offers; ++offer)
    profile.SpecialOfferPlayerData().SetSpecialOfferStarted(offer, 1'800'000'000);
}

// The profile is loaded first, since Current is what hands it over, and filled before its text is
// made. That text is made once, outside the timing, so reading is measured alone.
const Benchmark save([] {
  Running running;
  PlayerProfile::Load(RiruzuraVozav::Base::MakeAreaLogger("[Bench]", "", ""), nullptr);
  const Ref<PlayerProfile> profile = PlayerProfile::Current();
  PlayForAYear(*profile);
  const std::string text = profile->ToJson();
  // If one read takes 2 ms, TimeOf goes from 1 round to 10, as 0.06 / 0.002 = 30 is held to 10,
  // and then to about 30 rounds, which pass its 0.05 s.
  CheckBudget("a profile after a year, read", 2, "ms", TimeOf([&] { PlayerProfile::FromJson(text); }));
  CheckBudget("a profile after a year, written", 1, "ms", TimeOf([&] { profile->Save(); }));
});

}  // namespace
