/*
 * Builds an implementation for the enabled offers of the config and keeps them by id until
 * Dispose(). Initialize() makes the start orders first, because an offer gets its order in its
 * constructor, and initializes the offers in a second pass, once the map is filled. Then it asks
 * for the server time, and again whenever the start screen shows; a received answer makes the
 * offers refresh their states. Purchases come in through ReceiveRewardsAfterOfferPurchase(), which
 * reads rewards from the config and not from the map. The no-ads overlay loads in a coroutine of
 * its own, which looks at _isDisposed after its waits.
 */
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Actors/Car/PlayerCarVisualRefreshUtility.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/NoAdsFlow/NoAdsFlowService.h"
#include "Sources/game/NoAdsFlow/UI/NoAdsBannerOverlayUI.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/SpecialOffers/OfferButtonScreenSlotsManager.h"
#include "Sources/game/SpecialOffers/SpecialOfferImplementations.h"
#include "Sources/game/SpecialOffers/SpecialOffersStartOrders.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"

using engine::New;
using engine::Ref;

namespace Ortavia::Velodash {

using Offer = SpecialOfferImplementationBase;
using StartOrder = SpecialOffersStartOrderImplementationBase;

SpecialOffersManager::SpecialOffersManager(Ref<RiruzuraVozav::Base::ILogger> logger,
                                           Ref<OfferButtonScreenSlotsManager> buttonSlotsManager,
                                           Ref<RiruzuraVozav::Base::IUpdateSender> updateSender)
    : _logger(std::move(logger)),
      _buttonSlotsManager(std::move(buttonSlotsManager)),
      _updateSender(std::move(updateSender)) {}

/// Unset for an unknown type.
static Ref<Offer> MakeOffer(const Ref<SpecialOfferConfig>& config, const Ref<StartOrder>& order) {
  // The argument is only a tag that carries the class, so that the cases below can share one list
  // of constructor arguments.
  const auto make = [&]<class T>(std::type_identity<T>) -> Ref<Offer> {
    return New<T>(config, The::SpecialOffersConfig()->RewardItemsUIContentConfig(), order);
  };
  // A value that matches no case falls through to the null at the end, which Initialize() logs and
  // skips. A new offer type needs its case here.
  switch (config->data.type) {
    case ESpecialOfferType::RireredaCar:
      return make(std::type_identity<RireredaSpecialOfferImplementation>());
    case ESpecialOfferType::PaintsPack:
      return make(std::type_identity<PaintsSpecialOfferImplementation>());
    case ESpecialOfferType::Money:
      return make(std::type_identity<MoneySpecialOfferImplementation>());
    case ESpecialOfferType::Boosters:
      return make(std::type_identity<BoostersSpecialOfferImplementation>());
    case ESpecialOfferType::GenericCar:
      return make(std::type_identity<GenericCarSpecialOfferImplementation>());
    case ESpecialOfferType::NoAds:
      return make(std::type_identity<NoAdsSpecialOfferImplementation>());
    case ESpecialOfferType::AdsSkipTickets:
      return make(std::type_identity<AdsTicketsSpecialOfferImplementation>());
    case ESpecialOfferType::MonthlyEventCarSpecialOffer:
      return make(std::type_identity<MonthlyEventCarSpecialOfferImplementation>());
    case ESpecialOfferType::NoAdsSmall:
      return make(std::type_identity<NoAdsSpecialOfferSmallImplementation>());
    case ESpecialOfferType::NoAdsSpecial:
      return make(std::type_identity<NoAdsSpecialOfferLargeImplementation>());
  }
  return nullptr;
}

void SpecialOffersManager::Initialize() {
  std::vector<Ref<StartOrder>> orders;
  // The orders must exist before the first offer is made. They get this manager as a weak
  // reference, so the offers, which are handed their orders, don't keep the manager alive through
  // them.
  for (const SpecialOffersStartOrderDefinition& definition :
       The::SpecialOffersConfig()->SpecialOffersStartOrders()) {
    if (Ref<StartOrder> order = SpecialOffersStartOrderExtensions::GetImplementation(definition, this)) {
      orders.push_back(std::move(order));
    } else {
      _logger->Error(engine::Format("unknown start order: {0}", int(definition.startOrderType)));
    }
  }
  for (const Ref<SpecialOfferConfig>& config : The::SpecialOffersConfig()->SpecialOfferConfigs()) {
    if (!config->data.isEnabled) continue;
    // The search stops at the first order that lists the offer. If definitions 0 and 2 both list
    // offer 7, it follows definition 0. An offer that no order lists gets a null one.
    const auto order = std::ranges::find_if(
        orders, [&](const Ref<StartOrder>& one) { return one->ContainsOffer(config->ID()); });
    const Ref<Offer> offer = MakeOffer(config, order == orders.end() ? nullptr : *order);
    // Of two enabled configs with the same id the first stays. The second offer has been
    // constructed by now, but it is dropped before Initialize() and never gets a button slot.
    if (!offer || _implementations.contains(config->ID())) {
      _logger->Error(engine::Format("the offer {0} of type {1} can't be made", config->ID(),
                                    engine::NameOf(config->data.type)));
      continue;
    }
    _implementations[config->ID()] = offer;
  }
  // This can't be merged into the loop above: a start order looks up the other offers of its list
  // through GetOffer(), and with a half-filled map the later ones would seem to be switched off.
  for (const auto& [id, offer] : _implementations) {
    offer->Initialize();
    _buttonSlotsManager->RegisterScreenSlotOffer(offer);
  }
  AskForTime();
  listens_.To<&SpecialOffersManager::AskForTime>(The::ApplicationEvents()->StartScreenShowing, this);
  InitializeNoAdsAsync().Forget();
}

void SpecialOffersManager::AskForTime() {
  // OnTimeAnswer() does the rest. Without a received time it leaves the offers in the state they
  // had, and the next showing of the start screen asks again.
  UnixTimeProvider::Instance()->GetUnixTimeFromServer(
      engine::Bind<&SpecialOffersManager::OnTimeAnswer>(this));
}
void SpecialOffersManager::OnTimeAnswer(bool isReceived) {
  if (!isReceived) return;
  for (const auto& [id, offer] : _implementations) offer->RefreshState();
}

engine::Task<> SpecialOffersManager::InitializeNoAdsAsync() {
  if (!The::NoAdsFlowService()) co_return;
  // Disposal ends this wait too, so the coroutine doesn't hang on for a UI that never comes.
  co_await engine::Until([this] { return _isDisposed || The::HasUIController(); });
  const Ref<engine::SceneObject> overlay =
      co_await engine::Assets::Load<engine::SceneObject>("UI/Prefabs/NoAdsBannerOverlayUI");
  // Both can have changed during the wait and the load, so they are checked only here, right
  // before the overlay is made. After Dispose() nobody would be left to destroy it.
  if (_isDisposed || The::PlayerProfile()->HideNoRewardAds()) co_return;
  _overlayUI = engine::Instantiate(overlay)->Get<NoAdsBannerOverlayUI>();
  _overlayUI->Initialize(_updateSender);
}

void SpecialOffersManager::Dispose() {
  // The flag is set before anything is torn down, and a second call returns here.
  if (std::exchange(_isDisposed, true)) return;
  listens_.Clear();
  // An offer leaves its button slot before it is disposed, so the slots don't keep one that has
  // already shut down.
  for (const auto& [id, offer] : _implementations) {
    _buttonSlotsManager->UnregisterScreenSlotOffer(offer);
    offer->Dispose();
  }
  _implementations.clear();
  // It is unset when the coroutine ended early or hasn't got that far. The whole scene object
  // goes, not just the component.
  if (_overlayUI) engine::Destroy(Ref<engine::SceneObject>(&_overlayUI->sceneObject()));
}

// ---- Questions ----

Ref<Offer> SpecialOffersManager::GetOffer(int offerID) const {
  auto found = _implementations.find(offerID);
  return found == _implementations.end() ? nullptr : found->second;
}
Ref<Offer> SpecialOffersManager::GetOffer(ESpecialOfferType type) const {
  for (const auto& [id, offer] : _implementations) {
    if (offer->Config()->data.type == type) return offer;
  }
  return nullptr;
}

// Takes the highest priority among the offers that may be shown at startup. A tie goes to the
// earlier one, since only a greater priority replaces it: with 5, 8 and 8 the second offer wins.
int SpecialOffersManager::GetSpecialOfferIdToShowAtStartupByPriority() const {
  const SpecialOfferConfig* first = nullptr;
  for (const auto& [id, offer] : _implementations) {
    if (!offer->IsCanBeShownAtStartup()) continue;
    const SpecialOfferConfig& config = *offer->Config();
    if (!first || config.data.showAtStartupPriority > first->data.showAtStartupPriority) first = &config;
  }
  return first ? first->ID() : -1;
}

// A reward gives an item directly, or through a car that has it as a connected item. So a reward
// of car 3 also matches a paint connected to car 3. A car that the bank doesn't know gives nothing
// more than itself.
static bool Gives(const SpecialOfferRewardItem& reward, EUnlockableItemType itemType, int itemID) {
  if (reward.RewardItemType != ERewardItemType::UnlockableItem) return false;
  if (reward.ItemType == itemType && reward.ItemID == itemID) return true;
  if (reward.ItemType != EUnlockableItemType::Car) return false;
  const Ref<Car> car = The::CarBank()->GetItemT(reward.ItemID);
  return car && car->HasConnectedItem(itemType, itemID);
}
std::vector<Ref<Offer>> SpecialOffersManager::GetOffersWithItem(EUnlockableItemType itemType,
                                                                int itemID) const {
  std::vector<Ref<Offer>> offers;
  for (const auto& [id, offer] : _implementations) {
    if (std::ranges::any_of(offer->Config()->data.rewards, [&](const SpecialOfferRewardItem& reward) {
          return Gives(reward, itemType, itemID);
        })) {
      offers.push_back(offer);
    }
  }
  return offers;
}
// Filters the copy that GetOffersWithItem() returns, so erasing here doesn't touch the manager's
// own map. The filter gets a reference, which is fine as Initialize() stores no null offers.
std::vector<Ref<Offer>> SpecialOffersManager::GetSpecialOffersWithItem(EUnlockableItemType itemType,
                                                                       int itemId,
                                                                       const OfferFilter& filter) {
  if (!The::SpecialOffersManager()) return {};
  std::vector<Ref<Offer>> offers = The::SpecialOffersManager()->GetOffersWithItem(itemType, itemId);
  std::erase_if(offers, [&](const Ref<Offer>& offer) { return !filter(*offer); });
  return offers;
}

// ---- What was bought ----

void SpecialOffersManager::ReceiveRewardsAfterOfferPurchase(int specialOfferID) {
  const Ref<SpecialOfferConfig> config = The::SpecialOffersConfig()->GetOfferConfig(specialOfferID);
  if (!config) return _logger->Error(engine::Format("cant find offer: {0}", specialOfferID));
  // It may be null, as for an offer that is switched off. The rewards are given all the same,
  // under the general source, and only the steps that need a live offer are left out.
  const Ref<Offer> offer = GetOffer(specialOfferID);
  const ERewardItemSource source = offer ? offer->RewardSourceOverride() : ERewardItemSource::SpecialOffer;
  bool isAnyItem = false;
  for (const SpecialOfferRewardItem& reward : config->data.rewards) {
    RewardItemExtensions::TryGiveReward(reward, source, 1);
    isAnyItem |= reward.RewardItemType == ERewardItemType::UnlockableItem;
  }
  // Comes after the rewards, so the offer finds them already given when it reacts to the purchase.
  if (offer) offer->OnBoughtSpecialOffer();
  // Unlockable items can change how the player's car looks, other rewards don't ask for a refresh.
  // Before the initial level setup is completed the refresh is left out.
  if (isAnyItem && The::LevelSetupUtility() && The::LevelSetupUtility()->IsInitialLevelSetupCompleted())
    PlayerCarVisualRefreshUtility::RefreshCarVisual(The::PlayerCar(), nullptr, {});
}

}  // namespace Ortavia::Velodash
