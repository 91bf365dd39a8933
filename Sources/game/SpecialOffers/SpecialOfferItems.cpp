/*
 * Answers for an unlockable item whether a special offer contains it and whether such an offer is
 * running, and leads the player to that offer's popup. The answers come from SpecialOffersManager
 * at each call; the two objects hold only their source and premium flag. They are built during
 * static initialization, whose order across files isn't fixed, so their constructor shouldn't lean
 * on other globals.
 */
#include "Sources/game/ProgressionMechanics/ItemUnlock/ItemSource.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "engine/core/Format.h"

using engine::Ref;

namespace Ortavia::Velodash {

namespace {
struct SpecialOfferItems final : ItemSource {
  SpecialOfferItems(EUnlockSource source, bool isPremium) : ItemSource(source), isPremium(isPremium) {}
  bool Has(EUnlockableItemType itemType, int itemId) const override {
    // The filter lets every offer pass, whether it runs or not; IsActive below narrows this to the
    // running ones.
    return SpecialOffersManager::HasSpecialOffer(itemType, itemId, [](auto&) { return true; });
  }
  bool IsActive(EUnlockableItemType itemType, int itemId) const override {
    return SpecialOffersManager::HasSpecialOffer(itemType, itemId, &SpecialOfferImplementationBase::IsActive);
  }
  bool IsPremium() const override { return isPremium; }
  LocalizedText Label() const override { return LocalizedText("purchase", "Offer"); }
  void GoThere(EUnlockableItemType itemType, int itemId, EPopupShowingContexts contexts) const override;

  const bool isPremium;
};
}  // namespace

void SpecialOfferItems::GoThere(EUnlockableItemType itemType, int itemId,
                                EPopupShowingContexts contexts) const {
  const std::vector<Ref<SpecialOfferImplementationBase>> offers =
      SpecialOffersManager::GetSpecialOffersWithItem(
          itemType, itemId, [](const SpecialOfferImplementationBase& offer) {
            return offer.IsStarted() || offer.IsHiddenAvailable() || offer.IsActive();
          });
  if (offers.empty()) return;
  // Several matches are logged as an error, but the player still gets a popup: the first in the
  // manager's order.
  if (offers.size() > 1) {
    engine::LogError(engine::Format("Too many {0} offers containing: {1} {2}, selected first", offers.size(),
                                    engine::NameOf(itemType), itemId));
  }
  offers.front()->ShowSpecialOfferPopup(contexts, true);
}

static const SpecialOfferItems items(EUnlockSource::SpecialOffer, true),
    itemsOfSeasons(EUnlockSource::MonthlyEventSpecialOffer, false);

}  // namespace Ortavia::Velodash
