// Has the special offers, and gives what was bought with them.
#pragma once

#include "Sources/game/Services/Service.h"
#include "Sources/game/SpecialOffers/SpecialOfferImplementationBase.h"
#include "engine/core/Map.h"

namespace RiruzuraVozav::Base {
class IUpdateSender;
}

namespace Ortavia::Velodash {

class NoAdsBannerOverlayUI;
class OfferButtonScreenSlotsManager;

/// Belongs to a profile. Offers that are switched off in their config don't exist here.
class SpecialOffersManager final : public engine::Object {
 public:
  /// By their ids, in the order of the config.
  using Offers = engine::Map<int, engine::Ref<SpecialOfferImplementationBase>>;

  SpecialOffersManager(engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                       engine::Ref<OfferButtonScreenSlotsManager> buttonSlotsManager,
                       engine::Ref<RiruzuraVozav::Base::IUpdateSender> updateSender);
  void Initialize();
  void Dispose();

  engine::Ref<SpecialOfferImplementationBase> GetOffer(int offerID) const;
  /// The first one of that type.
  engine::Ref<SpecialOfferImplementationBase> GetOffer(ESpecialOfferType type) const;
  /// Running or not. The cosmetics that come with a car count too.
  std::vector<engine::Ref<SpecialOfferImplementationBase>> GetOffersWithItem(EUnlockableItemType itemType,
                                                                             int itemID) const;
  // Those with the item that pass a filter; none before there is a manager.
  using OfferFilter = std::function<bool(const SpecialOfferImplementationBase&)>;
  static std::vector<engine::Ref<SpecialOfferImplementationBase>> GetSpecialOffersWithItem(
      EUnlockableItemType itemType, int itemId, const OfferFilter& filter);
  static bool HasSpecialOffer(EUnlockableItemType itemType, int itemId, const OfferFilter& filter) {
    return !GetSpecialOffersWithItem(itemType, itemId, filter).empty();
  }
  /// The one offer whose popup may open when the game starts; -1 for none.
  int GetSpecialOfferIdToShowAtStartupByPriority() const;
  /// For whoever sold its product. An offer that is switched off still gives what was paid.
  void ReceiveRewardsAfterOfferPurchase(int specialOfferID);

 private:
  void AskForTime();
  void OnTimeAnswer(bool isReceived);
  engine::Task<> InitializeNoAdsAsync();

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const engine::Ref<OfferButtonScreenSlotsManager> _buttonSlotsManager;
  const engine::Ref<RiruzuraVozav::Base::IUpdateSender> _updateSender;
  Offers _implementations;
  engine::Subscriptions listens_;
  engine::Ref<NoAdsBannerOverlayUI> _overlayUI;
  bool _isDisposed = false;
};

SERVICE(SpecialOffersManager, SpecialOffersManager);

}  // namespace Ortavia::Velodash
