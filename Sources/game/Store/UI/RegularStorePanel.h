// What the store always sells.
#pragma once

#include "Sources/game/Store/UI/SocialNetworksStoreSection.h"
#include "Sources/game/Store/UI/StorePanelBase.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/assets/Assets.h"

namespace engine {
class ScrollView;
}
namespace Ortavia::UI {
class DelayedLoadingIndicator;
class ShortTimeNotificationUI;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

enum class EProductRewardType : int;
class IAPProductDefinition;
class RewardedButton;
class SpecialOfferImplementationBase;
class StoreProductItem;
class StoreProductList;

// Lives from Init to Dispose for each showing of the store and can be initialised again
// afterwards. It is also the host that the social networks section calls to track a reward and let
// it fly.
class RegularStorePanel final : public StorePanelBase, public ISocialNetworksRewardHost {
 public:
  // Ties a scroll position to the element to be centred for it. If a position is listed twice, the
  // first entry is used.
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
  // The instance may still be loading or may have failed, so its result has to be checked before
  // use.
  struct OfferCard {
    engine::Ref<SpecialOfferImplementationBase> offer;
    engine::Handle<engine::SceneObject> instance;
  };
  void OnAdWatched(bool earned);
  void OnProductItemPurchaseClicked(const engine::Ref<StoreProductItem>& item);
  // Scrolls to products that give the missing currency, unless a popup is already present.
  void ExplainFailure(const IAPProductDefinition& product);
  void ScrollToWhatGives(EProductRewardType reward);
  // The tasks take a token because the panel may be disposed of while they wait.
  engine::Task<> InitOffers(engine::CancelToken token);
  void Place(const OfferCard& card);
  engine::Task<> ScrollToTarget(engine::CancelToken token);
  engine::Task<> InitSocialNetworks(engine::CancelToken token);

  // Markers among the children of the scroll content; cards are put before them, so the order here
  // has to match the enum.
  std::vector<engine::Ref<engine::Transform>> specialOffersSlots;  // by ESpecialOfferStoreItemSlot
  engine::Ref<StoreProductList> _productList;
  engine::Ref<RewardedButton> _moneyForAdButton;              // may be unset
  engine::Ref<UI::ShortTimeNotificationUI> _messageTemplate;  // says why nothing was bought
  engine::AssetRef<engine::SceneObject> _socialNetworksSectionReference;
  engine::Ref<engine::SceneObject> _socialNetworksSlot;
  engine::Ref<UI::DelayedLoadingIndicator> _socialNetworksLoading;  // may be unset
  engine::Ref<engine::ScrollView> _scrollView;
  std::vector<StorePanelScrollSetting> _scrollSettings;

  // While the store is shown.
  std::vector<OfferCard> _specialOfferStoreItems;
  // Input is blocked while this is set; there is at most one offer purchase at a time.
  std::optional<WindowInputBlock> offerPurchase_;
  // Set once loading has ended and the panel is still shown, so it is empty during the load.
  engine::Handle<engine::SceneObject> _socialNetworksInstance;
  engine::Ref<SocialNetworksStoreSection> _socialNetworksSection;
  engine::CancelSource whileShown_;
  // True while the running amount tracking belongs to a social reward and not to a purchase or an
  // ad.
  bool _isSocialRewardTrackingActive = false;
  // Only remembered by ScrollTo; the scroll itself happens at the end of InitOffers.
  StorePanelScrollPosition _targetScrollPosition{};
  REFLECTED(RegularStorePanel);
};

}  // namespace Ortavia::Velodash
