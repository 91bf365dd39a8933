// What the store always sells.
#pragma once

#include "Sources/game/UI/Windows/StoreScreen/SocialNetworksStoreSection.h"
#include "Sources/game/UI/Windows/StoreScreen/StorePanelBase.h"
#include "engine/assets/Assets.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class ScrollView;
}

namespace Ortavia::Velodash {

class SpecialOfferImplementationBase;
class SpecialOfferStoreItemUIBase;
class StoreProductItem;
class StoreProductList;

// Serves two callers through two interfaces: the store screen reaches it as a StorePanelBase, the
// social networks section as the host of its reward flight. Being final, it ends both chains of
// overrides.
class RegularStorePanel final : public StorePanelBase, public ISocialNetworksRewardHost {
 public:
  // One entry of _scrollSettings, pairing a position that ScrollTo can be given with a rect. An
  // entry left blank has the zero position and an unset rect.
  struct StorePanelScrollSetting {
    StorePanelScrollPosition position{};
    engine::Ref<engine::RectTransform> rect;
    REFLECTED(StorePanelScrollSetting);
  };

  void Init(const engine::Ref<StoreScreenUIBase>& storeScreen) override;
  void Dispose() override;
  /// As soon as all cards have their places.
  void ScrollTo(StorePanelScrollPosition position) override { _targetScrollPosition = position; }

  void BeginSocialRewardTracking(const engine::Ref<engine::RectTransform>& rewardPivot) override;
  void PlaySocialRewardFly() override;
  void CancelSocialRewardTracking() override;

 protected:
  void FillProducts() override;

 private:
  // Fits StoreProductItem::SetPurchaseCallback. A card passes itself, so one handler can serve
  // many cards and tell them apart by productName.
  void OnProductItemPurchaseClicked(const engine::Ref<StoreProductItem>& item);
  // Also told of a purchase that didn't happen: bought is false then.
  void OnPurchased(const engine::Ref<StoreProductItem>& item, bool bought);
  // A task, so it may still be running when its caller goes on.
  engine::Task<> InitOffers();
  engine::Task<> InitSocialNetworks();
  void ScrollToTarget();

  std::vector<engine::Ref<engine::Transform>> specialOffersSlots;  // by ESpecialOfferStoreItemSlot
  engine::Ref<StoreProductList> _productList;
  engine::AssetRef<engine::SceneObject> _socialNetworksSectionReference;
  engine::Ref<engine::SceneObject> _socialNetworksSlot;
  engine::Ref<engine::SceneObject> _socialNetworksLoading;  // may be unset
  engine::Ref<engine::ScrollView> _scrollView;
  std::vector<StorePanelScrollSetting> _scrollSettings;

  std::vector<engine::Ref<SpecialOfferStoreItemUIBase>> _specialOfferStoreItems;  // while the store is shown
  engine::Ref<SocialNetworksStoreSection> _socialNetworksSection;
  bool _isSocialRewardTrackingActive = false;
  // ScrollTo writes here and moves nothing itself, so a second request before the scroll replaces
  // the first.
  StorePanelScrollPosition _targetScrollPosition{};
  REFLECTED(RegularStorePanel);
};

}  // namespace Ortavia::Velodash
