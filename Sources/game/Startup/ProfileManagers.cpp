#include "Sources/game/Startup/ProfileManagers.h"

#include "Sources/Analytics/AnalyticPlayerProfile.h"
#include "Sources/Analytics/AnalyticsManager.h"
#include "Sources/game/DailyDiscounts/DailyDiscountsManager.h"
#include "Sources/game/DailyQuests/DailyQuestsManager.h"
#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"
#include "Sources/game/Leaderboards/PlayerAccountContentUnlockManager.h"
#include "Sources/game/Leaderboards/PlayerAccountSyncManager.h"
#include "Sources/game/NoAdsFlow/NoAdsFlowService.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SpecialOffers/OfferButtonScreenSlotsManager.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

using engine::New;
using engine::Ref;
using Ortavia::Analytics::Velodash::AnalyticPlayerProfile;
using Ortavia::Analytics::Velodash::AnalyticsManager;

namespace Ortavia::Velodash::Startup {

static void InitializeScreenSlotOffers() { NOT_BUILT; }
static void InitializeMonthlyEventX2Offer() { NOT_BUILT; }

void ProfileManagers::Create() {
  The::SetBattlePassManager(New<BattlePassManager>());
  The::SetDailyQuestsManager(New<DailyQuestsManager>());
  The::SetDailyDiscountsManager(New<DailyDiscountsManager>());

  The::SetOfferButtonScreenSlotsManager(New<OfferButtonScreenSlotsManager>());
  The::SetNoAdsFlowService(New<NoAdsFlowService>(The::NoAdsFlowConfig()));
  The::NoAdsFlowService()->Initialize();
  The::SetSpecialOffersManager(New<SpecialOffersManager>());
  The::SpecialOffersManager()->Initialize();
  InitializeScreenSlotOffers();
  InitializeMonthlyEventX2Offer();

  auto logger = RiruzuraVozav::Base::MakeAreaLogger("<b><color=#FFAA00>[PlayerAccountSync]</color></b>",
                                                    "hh\\:mm\\:ss\\.fff");
  The::SetPlayerAccountSyncManager(
      New<PlayerAccountSyncManager>(logger, The::PlayerProfile(), The::LeaderboardsServiceProvider()));
  The::SetPlayerAccountContentUnlockManager(
      New<PlayerAccountContentUnlockManager>(The::PlayerProfile(), The::PlayerAccountBank()));
  The::PlayerAccountContentUnlockManager()->Initialize();
}

void ProfileManagers::Dispose() {
  The::PlayerAccountContentUnlockManager()->Dispose();
  The::PlayerAccountSyncManager()->Dispose();
  The::NoAdsFlowService()->Dispose();
  The::SpecialOffersManager()->Dispose();
  The::OfferButtonScreenSlotsManager()->Dispose();
  The::DailyQuestsManager()->Dispose();
  The::DailyDiscountsManager()->Dispose();
  The::BattlePassManager()->Dispose();
}

void ProfileManagers::Announce(const Events::GameEvent<>& news) {
  try {
    news.Invoke();
  } catch (const std::exception&) {
    engine::LogException(std::current_exception(), "another profile");
  }
}

void ProfileManagers::ReplaceProfiles(const Ref<PlayerProfile>& playerProfile,
                                      const Ref<AnalyticPlayerProfile>& analyticPlayerProfile) {
  const Ref<AnalyticsManager> old = The::AnalyticsManager();
  old->Dispose();
  PlayerProfile::Set(playerProfile, The::MiscLogger(), The::UpdateSender());
  AnalyticPlayerProfile::Set(old->Logger(), analyticPlayerProfile);
  The::SetAnalyticsManager(New<AnalyticsManager>(old->Logger(), old->ApplicationVersion()));
  The::AnalyticsManager()->Initialize().Forget();
  Announce(The::EventManager()->PlayerProfileSetFromCloud);
}

}  // namespace Ortavia::Velodash::Startup
