/*
 * Shows a card for each social network that has a link, and pays the reward for a claim. A click
 * on a card opens the popup, whose callback returns to the section; there the currency is added at
 * once, while the flying animation waits in a single pending slot. It plays when the app has lost
 * and regained focus, or when another claim needs the slot. Init and Dispose bracket each showing,
 * and Dispose drops what still waits.
 */
#include "Sources/game/Store/UI/SocialNetworksStoreSection.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SocialNetworksPlayerData.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Store/UI/SocialNetworkPopup.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/tasks/Wait.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(StoreSocialNetworkItem) {
  BASE(UiComponent);
  FIELD(network);
  FIELD(goToState);
  FIELD(claimState);
  FIELD(goToButton);
  FIELD(claimButton);
  FIELD(rewardAmountText);
  FIELD(shine);
}
REFLECT(SocialNetworksStoreSection) {
  BASE(Component);
  FIELD(items);
  FIELD(claimShinyStaggerStep);
}

static const SocialNetworksData& Networks() {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data.SocialNetworks;
}

// ---- A network ----

void StoreSocialNetworkItem::OnCreate() {
  // Both buttons raise the same event. The popup decides by itself whether there is a reward, so
  // the section needn't know which one was pressed.
  for (const Ref<UI::AnimatedButton>& button : {goToButton, claimButton})
    button->Clicked += {this, [this] { Clicked(this); }};
}
void StoreSocialNetworkItem::SetRewardAvailable(bool available) {
  SetSeen(claimState, available);
  SetSeen(goToState, !available);
}
engine::Task<> StoreSocialNetworkItem::StartShining(float delay) {
  SetSeen(shine, false);
  co_await engine::Delay(delay, engine::TimeFlow::Unscaled, Life());
  SetSeen(shine, true);
}

// ---- All of them ----

using Section = SocialNetworksStoreSection;

void Section::Init(const Ref<ISocialNetworksRewardHost>& rewardHost) {
  // Makes a repeated Init harmless: old subscriptions go first, so a click isn't handled twice.
  Dispose();
  rewardHost_ = rewardHost;
  int shining = 0;
  for (const Ref<StoreSocialNetworkItem>& item : items) {
    const SocialNetworkLink* link = Networks().GetLink(item->network);
    const bool isSeen = link && !link->Url.empty(),
               isRewardAvailable = Networks().IsRewardAvailable(item->network);
    item->sceneObject().SetActive(isSeen);
    item->rewardAmountText->SetValue(std::to_string(Networks().RewardAmount));
    item->SetRewardAvailable(isRewardAvailable);
    // Only cards that shine advance the counter, so a hidden or claimed one leaves no gap. With a
    // step of 0.4 the first three start at 0, 0.4 and 0.8 seconds.
    if (isSeen && isRewardAvailable) item->StartShining(claimShinyStaggerStep * float(shining++)).Forget();
    listens_.To<&Section::OnItemClicked>(item->Clicked, this);
  }
  listens_.To<&Section::OnFocusChanged>(The::AppLifecycleProvider()->OnAppFocus(), this);
}

void Section::Dispose() {
  listens_.Clear();
  const Ref<ISocialNetworksRewardHost> host = std::exchange(rewardHost_, {}).Lock();
  // The exchange stands first so that the slot is emptied even when the host is gone. Only the
  // animation is cancelled; the reward was already given.
  if (std::exchange(pending_, nullptr) && host) host->CancelSocialRewardTracking();
}

void Section::OnItemClicked(const Ref<StoreSocialNetworkItem>& item) {
  The::WindowEvents()->ButtonPressed.Invoke(ESocialNetworkExtensions::GetAnalyticsName(item->network));
  The::UIController()->ShowPopup<SocialNetworkPopup>(
      EPopupShowingContexts::All,
      engine::New<SocialNetworkPopup::Parameters>(
          item->network, engine::Action<>{this, [this, item] { OnRewardClaimed(item); }}));
}

void Section::OnRewardClaimed(const Ref<StoreSocialNetworkItem>& item) {
  const Ref<ISocialNetworksRewardHost> host = rewardHost_.Lock();
  // Asked again at the moment of payment, because the popup's own check was made when it opened.
  if (!host || !Networks().IsRewardAvailable(item->network)) return;
  // There is one slot, so an earlier reward flies now, before the host begins to track the new
  // one.
  PlayPendingFly();
  // Must precede AddCurrency, so that the host is tracking before the amount changes.
  host->BeginSocialRewardTracking(&item->rect());
  PlayerProfile& profile = *The::PlayerProfile();
  profile.SocialNetworksPlayerData().MarkRewardClaimed(item->network);
  profile.AddCurrency(Networks().RewardAmount, ESocialNetworkExtensions::ToIncomeSource(item->network), -1);
  pending_ = item;
  // Only a focus loss after this claim counts. The popup opens the link next: focus false sets the
  // flag, and the following true plays the fly.
  hasLostFocus_ = false;
}

void Section::OnFocusChanged(bool hasFocus) {
  if (!pending_) return;
  if (!hasFocus) {
    hasLostFocus_ = true;
  } else if (hasLostFocus_) {
    PlayPendingFly();
  }
}
void Section::PlayPendingFly() {
  const Ref<StoreSocialNetworkItem> item = std::exchange(pending_, nullptr);
  if (!item) return;
  // The card turns from claim to go-to only here, together with the fly, though the profile was
  // marked at the claim.
  item->SetRewardAvailable(false);
  if (const auto host = rewardHost_.Lock()) host->PlaySocialRewardFly();
}

}  // namespace Ortavia::Velodash
