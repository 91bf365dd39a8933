/*
 * Makes and disposes of the managers by a table of function pairs, run forwards to create and
 * backwards to dispose. Most entries put their manager into The and find it there again; the two
 * kinds of slot offers are kept in statics of this file instead. ReplaceProfiles is separate from
 * the table: it exchanges both profiles and the analytics manager, and then tells the listeners.
 */
#include "Sources/game/Startup/ProfileManagers.h"

#include <ranges>

#include "Sources/Analytics/AnalyticPlayerProfile.h"
#include "Sources/Analytics/AnalyticsManager.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/BattlePass/UI/BattlePassViews.h"
#include "Sources/game/DailyDiscounts/DailyDiscountsManager.h"
#include "Sources/game/DailyQuests/DailyQuestsManager.h"
#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"
#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"
#include "Sources/game/Leaderboards/PlayerAccountContentUnlockManager.h"
#include "Sources/game/Leaderboards/PlayerAccountSyncManager.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventX2ScreenSlotOffer.h"
#include "Sources/game/NoAdsFlow/NoAdsFlowService.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SpecialOffers/NotEnoughMoneyRewardedScreenSlotOffer.h"
#include "Sources/game/SpecialOffers/OfferButtonScreenSlotsManager.h"
#include "Sources/game/SpecialOffers/ScreenSlotOfferConfigsBank.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

using engine::New;
using engine::Ref;
using Ortavia::Analytics::Velodash::AnalyticPlayerProfile;
using Ortavia::Analytics::Velodash::AnalyticsManager;

namespace Ortavia::Velodash::Startup {

// Holds the offers between InitializeScreenSlotOffers and DisposeScreenSlotOffers, as The has no
// place for them.
static engine::Static<std::vector<Ref<NotEnoughMoneyRewardedScreenSlotOffer>>> screenSlotOffers;

// The config's class decides which offer is made, and one of another class is an error. The
// special offers manager must exist already, since the offer is built around its Money offer.
static Ref<NotEnoughMoneyRewardedScreenSlotOffer> CreateScreenSlotOfferImplementation(
    const Ref<ScreenSlotOfferConfigBase>& config) {
  auto help = engine::As<NotEnoughMoneyRewardedScreenSlotOfferConfig>(config);
  if (!help) throw engine::ArgumentError("a slot offer of a kind that nobody makes");
  return New<NotEnoughMoneyRewardedScreenSlotOffer>(
      help, The::SpecialOffersManager()->GetOffer(ESpecialOfferType::Money));
}
static void InitializeScreenSlotOffers() {
  auto rewards = ParametersOf<RewardsAndProgressionGameParameters>();
  // With this garage type no offers are made. The list stays empty, and DisposeScreenSlotOffers
  // has nothing to do.
  if (rewards->data.GarageTypeSelector().UsedType() == EGarageType::Standart) return;
  for (const auto& config : BankOf<ScreenSlotOfferConfigsBank>()->screenSlotOfferConfigs) {
    // Stored before it is registered, so that an offer whose registration throws can still be
    // disposed of.
    screenSlotOffers->push_back(CreateScreenSlotOfferImplementation(config));
    The::OfferButtonScreenSlotsManager()->RegisterScreenSlotOffer(screenSlotOffers->back());
  }
}
static void DisposeScreenSlotOffers() {
  // The exchange empties the list before the first Dispose, so the next Create starts with an
  // empty list and a second disposal finds nothing.
  for (const auto& offer : std::exchange(*screenSlotOffers, {})) offer->Dispose();
}

static engine::Static<Ref<MonthlyEvent::MonthlyEventX2ScreenSlotOffer>> monthlyEventX2Offer;

static void InitializeMonthlyEventX2Offer() {
  const auto& button = BankOf<MonthlyEvent::MonthlyEventsBank>()->x2OfferButtonReference;
  // A bank without a button reference means no offer; the static stays unset and its disposal does
  // nothing.
  if (!button) return;
  *monthlyEventX2Offer = New<MonthlyEvent::MonthlyEventX2ScreenSlotOffer>(
      The::MonthlyEventService(), The::MonthlyEventContentService(), button);
  The::OfferButtonScreenSlotsManager()->RegisterScreenSlotOffer(*monthlyEventX2Offer);
}
static void DisposeMonthlyEventX2Offer() {
  // Unset in the same step, so that an offer isn't disposed of twice when the next Create makes
  // none.
  if (const auto offer = std::exchange(*monthlyEventX2Offer, nullptr)) offer->Dispose();
}

static constexpr const char* clock = "hh\\:mm\\:ss\\.fff";

// Takes the manager of button slots from The, which must therefore be set before. The slot offers
// in turn ask this one for an offer, so they come after it.
static void CreateSpecialOffers() {
  The::SetSpecialOffersManager(New<SpecialOffersManager>(
      RiruzuraVozav::Base::MakeAreaLogger("<b><color=#98ceFa>[SpecialOffer]</color></b>", clock),
      The::OfferButtonScreenSlotsManager(), The::UpdateSender()));
  The::SpecialOffersManager()->Initialize();
}
static void CreatePlayerAccountSync() {
  The::SetPlayerAccountSyncManager(New<PlayerAccountSyncManager>(
      RiruzuraVozav::Base::MakeAreaLogger("<b><color=#FFAA00>[PlayerAccountSync]</color></b>", clock),
      The::LeaderboardsServiceProvider()));
}
static void CreatePlayerAccountContentUnlock() {
  The::SetPlayerAccountContentUnlockManager(New<PlayerAccountContentUnlockManager>(The::PlayerAccountBank()));
  The::PlayerAccountContentUnlockManager()->Initialize();
}
static void CreateNoAdsFlow() {
  The::SetNoAdsFlowService(New<NoAdsFlowService>(The::NoAdsFlowConfig()));
  The::NoAdsFlowService()->Initialize();
}

// The type comes from the getter: for The::BattlePassViews, *get() is a reference to the views,
// and without the reference it names the class to make. Inside decltype the getter isn't called,
// so it doesn't matter that nothing is set yet.
template <auto get, auto set>
static void Create() {
  set(New<std::remove_cvref_t<decltype(*get())>>());
}
// Like Create, for managers whose constructor takes the shared time provider.
template <auto get, auto set>
static void CreateWithServerTime() {
  set(New<std::remove_cvref_t<decltype(*get())>>(UnixTimeProvider::Instance()));
}
// Begin is called through the getter, so the manager must have been set first.
template <auto get, auto set>
static void BeginPeriodicFeature() {
  CreateWithServerTime<get, set>();
  get()->Begin();
}
template <auto get>
static void Dispose() {
  get()->Dispose();
}

/// In the order in which they are made; they are disposed of backwards.
static const struct {
  // The order follows what the entries need. The button slots come before the special offers,
  // which take them, and both come before the slot offers, which use the two. A new entry belongs
  // behind all that its create function takes from The.
  void (*create)();
  void (*dispose)();
} managers[] = {
    {&CreateWithServerTime<&The::BattlePassManager, &The::SetBattlePassManager>,
     &Dispose<&The::BattlePassManager>},
    {&Create<&The::BattlePassViews, &The::SetBattlePassViews>, &Dispose<&The::BattlePassViews>},
    {&BeginPeriodicFeature<&The::DailyQuestsManager, &The::SetDailyQuestsManager>,
     &Dispose<&The::DailyQuestsManager>},
    {&BeginPeriodicFeature<&The::DailyDiscountsManager, &The::SetDailyDiscountsManager>,
     &Dispose<&The::DailyDiscountsManager>},
    {&Create<&The::OfferButtonScreenSlotsManager, &The::SetOfferButtonScreenSlotsManager>,
     &Dispose<&The::OfferButtonScreenSlotsManager>},
    {&CreateNoAdsFlow, &Dispose<&The::NoAdsFlowService>},
    {&CreateSpecialOffers, &Dispose<&The::SpecialOffersManager>},
    {&InitializeScreenSlotOffers, &DisposeScreenSlotOffers},
    {&InitializeMonthlyEventX2Offer, &DisposeMonthlyEventX2Offer},
    {&CreatePlayerAccountSync, &Dispose<&The::PlayerAccountSyncManager>},
    {&CreatePlayerAccountContentUnlock, &Dispose<&The::PlayerAccountContentUnlockManager>},
};

void ProfileManagers::Create() {
  // An exception from one entry goes to the caller, and the entries after it aren't made.
  for (const auto& manager : managers) manager.create();
}
void ProfileManagers::Dispose() {
  // Backwards, so that whoever uses another manager goes first: the slot offers before the special
  // offers, and these before the button slots. The entries in The aren't replaced here; the next
  // Create does that.
  for (const auto& manager : std::views::reverse(managers)) manager.dispose();
}

// Calls the listeners at once, on the caller's stack. After a failure that is caught here
// ReplaceProfiles still goes on to start analytics.
void ProfileManagers::Announce(const Events::GameEvent<>& news) {
  try {
    news.Invoke();
  } catch (const std::exception&) {
    engine::LogException(std::current_exception(), "another profile");
  }
}

void ProfileManagers::ReplaceProfiles(const Ref<PlayerProfile>& playerProfile,
                                      const Ref<AnalyticPlayerProfile>& analyticPlayerProfile) {
  // This reference keeps the old manager alive after The has the new one, as its logger and
  // version are handed on.
  const Ref<AnalyticsManager> old = The::AnalyticsManager();
  // Stopped first, so that it isn't at work while the profiles under it change.
  old->Dispose();
  PlayerProfile::Set(playerProfile, The::MiscLogger(), The::UpdateSender());
  AnalyticPlayerProfile::Set(old->Logger(), analyticPlayerProfile);
  // Made only after both profiles are set, so that it can't begin with the old ones.
  The::SetAnalyticsManager(New<AnalyticsManager>(old->Logger(), old->ApplicationVersion()));
  // By now the profiles and the analytics manager are the new ones, so a listener that reads them
  // doesn't get the old.
  Announce(The::AccountEvents()->PlayerProfileSetFromCloud);
  // Its first step of a funnel replaces what the profile says of steps; by now that was heeded.
  The::AnalyticsManager()->Initialize().Forget();
}

}  // namespace Ortavia::Velodash::Startup
