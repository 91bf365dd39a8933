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
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Store/ScreenSlotOfferConfigsBank.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SpecialOffers/OfferButtonScreenSlotsManager.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/UI/SpecialOffers/NotEnoughMoneyRewardedScreenSlotOffer.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

using engine::New;
using engine::Ref;
using Ortavia::Analytics::Velodash::AnalyticPlayerProfile;
using Ortavia::Analytics::Velodash::AnalyticsManager;

namespace Ortavia::Velodash::Startup {

static engine::Static<std::vector<Ref<NotEnoughMoneyRewardedScreenSlotOffer>>> screenSlotOffers;

static Ref<NotEnoughMoneyRewardedScreenSlotOffer> CreateScreenSlotOfferImplementation(
    const Ref<ScreenSlotOfferConfigBase>& config) {
  auto help = engine::As<NotEnoughMoneyRewardedScreenSlotOfferConfig>(config);
  if (!help) throw engine::ArgumentError("a slot offer of a kind that nobody makes");
  return New<NotEnoughMoneyRewardedScreenSlotOffer>(
      help, The::SpecialOffersManager()->GetOffer(ESpecialOfferType::Money));
}
static void InitializeScreenSlotOffers() {
  auto rewards = ParametersOf<RewardsAndProgressionGameParameters>();
  if (rewards->data.GarageTypeSelector().UsedType() == EGarageType::Standart) return;
  for (const auto& config : BankOf<ScreenSlotOfferConfigsBank>()->screenSlotOfferConfigs) {
    screenSlotOffers->push_back(CreateScreenSlotOfferImplementation(config));
    The::OfferButtonScreenSlotsManager()->RegisterScreenSlotOffer(screenSlotOffers->back());
  }
}
static void DisposeScreenSlotOffers() {
  for (const auto& offer : std::exchange(*screenSlotOffers, {})) offer->Dispose();
}
static void InitializeMonthlyEventX2Offer() { NOT_BUILT; }

static constexpr const char* clock = "hh\\:mm\\:ss\\.fff";

void ProfileManagers::Create() {
  The::SetBattlePassManager(New<BattlePassManager>());
  The::SetDailyQuestsManager(New<DailyQuestsManager>());
  The::SetDailyDiscountsManager(New<DailyDiscountsManager>());

  The::SetOfferButtonScreenSlotsManager(New<OfferButtonScreenSlotsManager>());
  The::SetNoAdsFlowService(New<NoAdsFlowService>(The::NoAdsFlowConfig()));
  The::NoAdsFlowService()->Initialize();
  The::SetSpecialOffersManager(New<SpecialOffersManager>(
      RiruzuraVozav::Base::MakeAreaLogger("<b><color=#98ceFa>[SpecialOffer]</color></b>", clock),
      The::OfferButtonScreenSlotsManager(), The::UpdateSender()));
  The::SpecialOffersManager()->Initialize();
  InitializeScreenSlotOffers();
  InitializeMonthlyEventX2Offer();

  auto logger =
      RiruzuraVozav::Base::MakeAreaLogger("<b><color=#FFAA00>[PlayerAccountSync]</color></b>", clock);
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
  DisposeScreenSlotOffers();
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
  Announce(The::AccountEvents()->PlayerProfileSetFromCloud);
}

}  // namespace Ortavia::Velodash::Startup
