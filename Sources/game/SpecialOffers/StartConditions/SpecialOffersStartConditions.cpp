/*
 * Implements the conditions under which a special offer may start: seasons, the no-ads flow,
 * failed purchases, progress, time, and how other offers ended. An event only prompts a new test;
 * the answers are mostly worked out afresh in IsConditionMet() from services and the profile. Some
 * conditions subscribe in Enable() and let go in Disable(), others listen from Init() on and rely
 * on the IsEnabled() check to stay quiet. The failed purchase is the exception, as it has to
 * remember its event in a flag.
 */
#include "Sources/game/SpecialOffers/StartConditions/SpecialOffersStartConditions.h"

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/NoAdsFlow/NoAdsFlowService.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/NoAdsFlowPlayerData.h"
#include "Sources/game/PlayerProfile/Records/SpecialOffersPlayerData.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"

using engine::Ref;

namespace Sources::Ortavia::Velodash::SpecialOffers::StartConditions {
REFLECT(AlwaysStartSpecialOfferCondition) { BASE(::Ortavia::Velodash::SpecialOffersStartConditionBase); }
}  // namespace Sources::Ortavia::Velodash::SpecialOffers::StartConditions

namespace Ortavia::Velodash::SpecialOffers {

using Base = SpecialOffersStartConditionBase;
using Record = SpecialOffersPlayerData::SpecialOfferData;

REFLECT(MonthlyEventActiveStartCondition) {
  BASE(SpecialOffersStartConditionBase);
  FIELD(monthlyEventId);
}
REFLECT(NoAdsFlowStepStartCondition) {
  BASE(SpecialOffersStartConditionBase);
  FIELD(requiredStep);
}
REFLECT(NoAdsFlowThirdStepStartCondition) { BASE(SpecialOffersStartConditionBase); }
REFLECT(NotEnoughCurrencyOnPurchaseSpecialOfferStartCondition) {
  BASE(SpecialOffersStartConditionBase);
  FIELD(currencyType);
  FIELD(currencyOutcomeSources);
}
REFLECT(StartByCompletedLevelsCountSpecialOfferCondition) {
  BASE(SpecialOffersStartConditionBase);
  FIELD(requiredNumberOfLevelsToGetOffer);
}
REFLECT(StartOnEndOfOtherOfferStartCondition) {
  BASE(SpecialOffersStartConditionBase);
  FIELD(otherOfferID);
  FIELD(otherOfferEndReason);
  FIELD(delayFromOtherOfferEnd);
}
REFLECT(StartOnEndOfOtherOfferTypeStartCondition) {
  BASE(SpecialOffersStartConditionBase);
  FIELD(otherOfferType);
  FIELD(otherOfferEndReason);
  FIELD(delayFromOtherOfferEnd);
  FIELD(startInCaseNoOffersOfTypeWasStarted);
}
REFLECT(StartWhenBattlePassSeasonIsEndedOfferStartCondition) {
  BASE(SpecialOffersStartConditionBase);
  FIELD(battlePassSeasonIndex);
}
REFLECT(StartWhenCarIsAvailableOfferStartCondition) {
  BASE(SpecialOffersStartConditionBase);
  FIELD(carID);
  FIELD(carUnlockOrderOffset);
}
REFLECT(TimeFromGameFirstLaunchStartCondition) {
  BASE(SpecialOffersStartConditionBase);
  FIELD(timeFromFirstLaunch);
}

// ---- Seasons ----

using Season = MonthlyEventActiveStartCondition;
// The order matters. IsConditionMet() is false before Base::Enable(), and the raise comes last
// because it may start the offer and so disable this condition; a subscription made after that
// would stay behind.
void Season::Enable() {
  Base::Enable();
  if (const auto& service = The::MonthlyEventService())
    listens_.To<&Season::OnCurrentEventChanged>(service->OnCurrentEventChanged(), this);
  RaiseWhenMet();
}
void Season::Disable() {
  Base::Disable();
  listens_.Clear();
}
// An empty id matches no event, and the event must be in its active state, not merely be the
// current one.
bool Season::IsConditionMet() const {
  const auto& service = The::MonthlyEventService();
  if (!IsEnabled() || monthlyEventId.empty() || !service || !service->Enabled()) return false;
  const Ref<MonthlyEvent::MonthlyEvent> event = service->CurrentEvent();
  return event && event->Id() == monthlyEventId && event->State() == MonthlyEvent::MonthlyEventState::Active;
}

using PassEnded = StartWhenBattlePassSeasonIsEndedOfferStartCondition;
// Subscribes once for the whole time up to Dispose(), not per Enable(), so IsConditionMet() has to
// check IsEnabled().
void PassEnded::Init(const Config&, const Clock&) {
  listens_.To<&PassEnded::OnSeasonEnded>(The::BattlePassEvents()->BattlePassSeasonHasEnded, this);
}
// With a season index of 3 it holds during season 4 and later. During season 3 it holds only once
// the pass is no longer in progress, and during season 2 it doesn't hold.
bool PassEnded::IsConditionMet() const {
  const BattlePassManager& battlePass = *The::BattlePassManager();
  const int current = battlePass.CurrentSeasonIndex();
  return IsEnabled() && (battlePassSeasonIndex < current ||
                         (battlePassSeasonIndex == current && !battlePass.IsBattlePassInProgressNoSync()));
}

// ---- A game without ads ----

using Step = NoAdsFlowStepStartCondition;
// Raises nothing itself, even if the step is already right: the checker tests the group after
// enabling it.
void Step::Enable() {
  Base::Enable();
  listens_.To<&Step::OnCurrentStepChanged>(The::NoAdsFlowService()->OnCurrentStepChanged, this);
  listens_.To<&Step::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
}
void Step::Disable() {
  Base::Disable();
  listens_.Clear();
}
// The step must be exactly the required one, so the condition stops holding when the flow moves
// on.
bool Step::IsConditionMet() const {
  return IsEnabled() && The::NoAdsFlowService()->CurrentStep() == requiredStep;
}

using ThirdStep = NoAdsFlowThirdStepStartCondition;
void ThirdStep::Enable() {
  Base::Enable();
  listens_.To<&ThirdStep::OnPopupHidden>(The::StoreEvents()->SpecialOfferPopupHidden, this);
  listens_.To<&ThirdStep::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
}
void ThirdStep::Disable() {
  Base::Disable();
  listens_.Clear();
}
// Being at step three isn't enough. The impressions of step two and the completed levels must both
// have reached their minimum, and reaching it exactly counts.
bool ThirdStep::IsConditionMet() const {
  PlayerProfile& profile = *The::PlayerProfile();
  const NoAdsFlowConfigData& config = The::NoAdsFlowConfig()->data;
  return IsEnabled() && The::NoAdsFlowService()->CurrentStep() == NoAdsFlowStep::Step3 &&
         profile.NoAdsFlowPlayerData().stepTwoImpressionsCount >= config.ImpressionsToStepThree &&
         profile.CompletedRegularAndBossLevelsCount() >= config.MinLevelsToStepThree;
}

// ---- A failed purchase ----

using Shortage = NotEnoughCurrencyOnPurchaseSpecialOfferStartCondition;
// The interceptor stays registered from Init() to Dispose(), whether the condition is enabled or
// not. TryInterceptEvent() turns events away while it is disabled.
void Shortage::Init(const Config&, const Clock&) {
  The::PurchaseFailedEventHandler()->AddEventInterceptor(Ref<PurchaseFailedEventHandler::Interceptor>(this));
}
void Shortage::Dispose() {
  The::PurchaseFailedEventHandler()->RemoveEventInterceptor(
      Ref<PurchaseFailedEventHandler::Interceptor>(this));
}
// Forgets an earlier failed purchase, so that only one that happens during this watch can start
// the offer.
void Shortage::Enable() {
  Base::Enable();
  _isConditionsMet = false;
}
void Shortage::Disable() {
  Base::Disable();
  _isConditionsMet = false;
}
// Takes an event only if both the currency and the source fit, and only the first one per watch:
// once the flag is set, later events get false. The last argument plays no part.
bool Shortage::TryInterceptEvent(ECurrencyOutcomeSource source, ECurrencyType type, int) {
  const bool isMeant = IsEnabled() && !_isConditionsMet && type == currencyType &&
                       std::ranges::find(currencyOutcomeSources, source) != currencyOutcomeSources.end();
  if (!isMeant) return false;
  // Set before the raise, because the checker tests its conditions from within that call.
  _isConditionsMet = true;
  OnConditionIsMet();
  return true;
}

// ---- Progress ----

using Levels = StartByCompletedLevelsCountSpecialOfferCondition;
// Completed levels only prompt a new test. The count itself comes from the profile, so levels from
// before this subscription count as well.
void Levels::Init(const Config&, const Clock&) {
  listens_.To<&Levels::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
}
bool Levels::IsConditionMet() const {
  return IsEnabled() &&
         The::PlayerProfile()->CompletedRegularAndBossLevelsCount() >= requiredNumberOfLevelsToGetOffer;
}

using NextCar = StartWhenCarIsAvailableOfferStartCondition;
void NextCar::Init(const Config&, const Clock&) {
  listens_.To<&NextCar::OnItemReceived>(The::ItemEvents()->ItemReceived, this);
}
// Any car will do, not just carID: receiving one that comes earlier in the bank can bring this one
// within the offset.
void NextCar::OnItemReceived(int, EUnlockableItemType type, EUnlockSource, EItemUnlockCurrencySource) {
  if (type == EUnlockableItemType::Car) RaiseWhenMet();
}
static bool HasCar(int carID) { return UnlockCommonHelper::IsReceived(EUnlockableItemType::Car, carID); }
// Holds when at most carUnlockOrderOffset cars come before this one. Those counted stand earlier
// in the bank, share its premium flag and unlock source, aren't received yet and are in some
// offer, running or not. With an offset of 1 and two such cars ahead it fails; once one of them is
// received, it holds.
bool NextCar::IsConditionMet() const {
  if (!IsEnabled() || HasCar(carID)) return false;
  const Ref<Car> car = The::CarBank()->GetItemT(carID);
  // An id that the bank doesn't know can't be placed in the order, so the condition just doesn't
  // hold.
  if (!car) return false;
  int before = 0;
  for (const Ref<Car>& other : The::CarBank()->ItemsT()) {
    if (other == car) break;
    const bool isOfKind =
        other->data.isPremium == car->data.isPremium && other->UnlockSource() == car->UnlockSource();
    if (isOfKind && !HasCar(other->ID()) &&
        !The::SpecialOffersManager()->GetOffersWithItem(EUnlockableItemType::Car, other->ID()).empty()) {
      ++before;
    }
  }
  return before <= carUnlockOrderOffset;
}

using Launch = TimeFromGameFirstLaunchStartCondition;
// Waits for a received time, since the difference means nothing without one, and for a recorded
// first launch. With a first launch at 10000 and a wait of 3600 it holds from 13600 on.
bool Launch::IsConditionMet() const {
  const int64_t first = The::PlayerProfile()->TimeOfGameFirstLaunch();
  return IsEnabled() && _unixTimeProvider->IsTimeReceived() && first > 0 &&
         _unixTimeProvider->UnixTime() - first >= timeFromFirstLaunch;
}

// ---- Other offers ----

/// Whether its last run ended in one of these ways.
static bool EndedBy(const Record& record, ESpecialOfferRepeatConditions reasons) {
  using enum ESpecialOfferRepeatConditions;
  // Bought takes precedence over skipped: a bought offer that was also skipped twice doesn't match
  // when only WhenSkipped is asked for. A record with neither matches nothing.
  return record.offerBought ? Has(reasons, WhenBought)
                            : record.skippedOfferCount > 0 && Has(reasons, WhenSkipped);
}

using OtherEnded = StartOnEndOfOtherOfferStartCondition;
void OtherEnded::Init(const Config&, const Clock& unixTimeProvider) {
  _unixTimeProvider = unixTimeProvider;
  listens_.To<&OtherEnded::OnSpecialOfferEnded>(The::StoreEvents()->SpecialOfferEnded, this);
}
// If the delay hasn't passed when this event comes, the test fails and nothing is raised. The
// condition then comes true only for a later test.
void OtherEnded::OnSpecialOfferEnded(int offerID, ESpecialOfferEndReason) {
  if (offerID == otherOfferID) RaiseWhenMet();
}
// An offer without a record, or one that is running again, doesn't count as ended. With an end at
// 1000 and a delay of 600 it holds from 1600 on.
bool OtherEnded::IsConditionMet() const {
  if (!IsEnabled() || !_unixTimeProvider->IsTimeReceived()) return false;
  const Record* other =
      The::PlayerProfile()->SpecialOfferPlayerData().GetSpecialOfferPlayerData(otherOfferID);
  return other && !other->offerStarted && EndedBy(*other, otherOfferEndReason) &&
         _unixTimeProvider->UnixTime() >= other->lastSetEndTime + delayFromOtherOfferEnd;
}

using TypeEnded = StartOnEndOfOtherOfferTypeStartCondition;
void TypeEnded::Init(const Config&, const Clock& unixTimeProvider) {
  _unixTimeProvider = unixTimeProvider;
  listens_.To<&TypeEnded::OnSpecialOfferEnded>(The::StoreEvents()->SpecialOfferEnded, this);
}
// The event brings only an id, so the type is looked up in the config, which also knows offers
// that are switched off.
void TypeEnded::OnSpecialOfferEnded(int offerID, ESpecialOfferEndReason) {
  const Ref<SpecialOfferConfig> other = The::SpecialOffersConfig()->GetOfferConfig(offerID);
  if (other && other->data.type == otherOfferType) RaiseWhenMet();
}
// Looks at every offer of the type. One that is running, or that ended in a fitting way but not
// long enough ago, blocks the condition, even if another one would satisfy it.
bool TypeEnded::IsConditionMet() const {
  if (!IsEnabled() || !_unixTimeProvider->IsTimeReceived()) return false;
  bool hasAnyEnded = false, isAnyMeant = false;
  for (const Ref<SpecialOfferConfig>& config : The::SpecialOffersConfig()->SpecialOfferConfigs()) {
    if (config->data.type != otherOfferType) continue;
    const Record* other =
        The::PlayerProfile()->SpecialOfferPlayerData().GetSpecialOfferPlayerData(config->ID());
    if (!other || !other->WasTheOfferActiveAtLeastOnce()) continue;
    if (other->offerStarted) return false;
    // Noted before the way it ended is checked. If the only offer that ran was bought and
    // WhenSkipped is asked for, the result is false and not the fallback.
    hasAnyEnded = true;
    if (!EndedBy(*other, otherOfferEndReason)) continue;
    if (_unixTimeProvider->UnixTime() < other->lastSetEndTime + delayFromOtherOfferEnd) return false;
    isAnyMeant = true;
  }
  // The fallback from the config counts only when no offer of this type has ever run.
  return hasAnyEnded ? isAnyMeant : startInCaseNoOffersOfTypeWasStarted;
}

}  // namespace Ortavia::Velodash::SpecialOffers
