/*
 * Decides whether an offer may start now, given the others in its list. CheckOfferStartOrder()
 * turns the id into a place in the list and asks IsTurnOf() of the order's kind. The kinds that
 * take turns work on places, which they get from the start times in the player's profile, and ask
 * the manager for the live offers.
 */
#include "Sources/game/SpecialOffers/SpecialOffersStartOrders.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SpecialOffersPlayerData.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "engine/core/Format.h"

using engine::New;
using engine::Ref;

namespace Ortavia::Velodash {

using Base = SpecialOffersStartOrderImplementationBase;

int Base::IndexOf(int offerId) const {
  const std::vector<int>& ids = StartOrderDefinition.specialOfferIds.data;
  auto found = std::ranges::find(ids, offerId);
  return found == ids.end() ? -1 : int(found - ids.begin());
}
bool Base::CheckOfferStartOrder(int offerId) const {
  const int index = IndexOf(offerId);
  if (index < 0)
    engine::LogError(engine::Format("Can't find special offer (ID: {0}) showing order index", offerId));
  return index >= 0 && IsTurnOf(index);
}
// Also null once the manager is gone, since it is held weakly. Callers treat both cases as an
// offer that can't run.
Ref<SpecialOfferImplementationBase> Base::OfferAt(int index) const {
  const Ref<SpecialOffersManager> offers = _offers.Lock();
  return offers ? offers->GetOffer(StartOrderDefinition.specialOfferIds[size_t(index)]) : nullptr;
}

std::vector<int> Base::StartedIndexes() const {
  const auto record = [&](int index) {
    return The::PlayerProfile()->SpecialOfferPlayerData().GetSpecialOfferPlayerData(
        StartOrderDefinition.specialOfferIds[size_t(index)]);
  };
  std::vector<int> started;
  for (int i = Count() - 1; i >= 0; --i) {  // of two that started together, the later one counts as the last
    if (record(i) && record(i)->WasTheOfferActiveAtLeastOnce()) started.push_back(i);
  }
  // Must stay stable: indexes 0 and 2 with equal start times come in as 2, 0 and have to remain
  // so. The records can't be null here, as the loop above left those out.
  std::ranges::stable_sort(started, std::greater(), [&](int index) { return record(index)->startTime; });
  return started;
}

// Walks on from the latest start and gives the turn to the first offer that is ready. With four
// offers and 1 started last it tries 2, 3, 0 and then 1 itself, so a lone offer can repeat.
bool ConsequentOffersStartOrderImplementation::IsTurnOf(int index) const {
  const std::vector<int> started = StartedIndexes();
  if (started.empty()) return true;
  for (int step = 1; step <= Count(); ++step) {
    const int next = (started.front() + step) % Count();
    const auto offer = OfferAt(next);
    if (offer && offer->IsSpecialOfferReadyToBeStarted()) return next == index;
    if (next == index) return false;
  }
  return false;
}

bool ClampedConsequentOffersStartOrderImplementation::IsTurnOf(int index) const {
  const std::vector<int> started = StartedIndexes();
  const bool isAnyRunning = std::ranges::any_of(started, [&](int other) {
    const auto offer = OfferAt(other);
    return offer && offer->IsStarted();  // it may not have gone on yet since the game's start
  });
  return !isAnyRunning && Next(started) == index;
}

int ClampedConsequentOffersStartOrderImplementation::Next(std::vector<int> started) const {
  const auto isAvailable = [&](int index) {
    const auto offer = OfferAt(index);
    return offer && offer->IsSpecialOfferAvailable();
  };
  // The list has at least one entry here, because the asked offer was found in it, so the bounds
  // are in order.
  const int most = std::clamp(StartOrderDefinition.clampedConsequentOffersNumber, 1, Count());
  std::erase_if(started, [&](int index) { return !isAvailable(index); });
  // Drops the newest starts and keeps the oldest. With a limit of 2, the started 3, 1, 0 become 1,
  // 0, and 0 is next, as its start lies furthest back.
  if (int(started.size()) > most) started.erase(started.begin(), started.end() - most);
  if (int(started.size()) == most) return started.back();

  // There is still room, so look for the next available one after the latest start. With none
  // started, -1 makes the search begin at index 0.
  const int last = started.empty() ? -1 : started.front();
  for (int step = 1; step <= Count(); ++step) {
    const int index = (last + step) % Count();
    if (index != last && isAvailable(index)) return index;
  }
  // Nothing but the last one is available, so it goes again. -1 equals no index, so then it is
  // nobody's turn.
  return started.empty() ? -1 : started.back();
}

Ref<Base> SpecialOffersStartOrderExtensions::GetImplementation(
    const SpecialOffersStartOrderDefinition& startOrderDefinition,
    const engine::Weak<SpecialOffersManager>& offers) {
  switch (startOrderDefinition.startOrderType) {
    case ESpecialOffersStartOrder::Independent:
      return New<IndependentOffersStartOrderImplementation>(startOrderDefinition, offers);
    case ESpecialOffersStartOrder::Consequent:
      return New<ConsequentOffersStartOrderImplementation>(startOrderDefinition, offers);
    case ESpecialOffersStartOrder::ConsequentClamped:
      return New<ClampedConsequentOffersStartOrderImplementation>(startOrderDefinition, offers);
  }
  return nullptr;
}

}  // namespace Ortavia::Velodash
