/*
 * Runs the popup that sends the player to one social network page. Its opener passes the network
 * and a callback, and the popup fills its texts and icon from the game parameters and shows either
 * the claim button or the go-to button. A claim first calls the opener back, which gives the
 * reward, and then leaves the same way as go-to: open the link and close.
 */
#include "Sources/game/Store/UI/SocialNetworkPopup.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/host/Device.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(SocialNetworkPopup::NetworkView) {
  FIELD(Network);
  FIELD(Icon);
}
REFLECT(SocialNetworkPopup) {
  BASE(UIPopupWindowBase);
  FIELD(backgroundButton);
  FIELD(closeButton);
  FIELD(goToButton);
  FIELD(claimButton);
  FIELD(rewardAmountText);
  FIELD(opensPlatformTextLocalizer);
  FIELD(socialIcon);
  FIELD(plusIcon);
  FIELD(networkViews);
}

static const SocialNetworksData& Networks() {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data.SocialNetworks;
}

void SocialNetworkPopup::InitInternal() {
  UIPopupWindowBase::InitInternal();
  if (backgroundButton) backgroundButton->Clicked.Subscribe<&SocialNetworkPopup::OnCloseClicked>(this);
  closeButton->Clicked.Subscribe<&SocialNetworkPopup::OnCloseClicked>(this);
  goToButton->Clicked.Subscribe<&SocialNetworkPopup::OnGoToClicked>(this);
  claimButton->Clicked.Subscribe<&SocialNetworkPopup::OnClaimClicked>(this);
}

void SocialNetworkPopup::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  // Parameters of another type leave this null instead of keeping those of an earlier showing, so
  // the methods below test it before use.
  _parameters = engine::As<Parameters>(parameters);
  if (!_parameters) return engine::LogError("[SocialNetworkPopup] Invalid window parameters type");

  const ESocialNetwork network = _parameters->Network;
  const SocialNetworkLink* link = Networks().GetLink(network);
  // Without a link, or with an empty display name, the enum's own name is shown.
  opensPlatformTextLocalizer->SetTextFormatArguments(
      {link && !link->DisplayName.empty() ? link->DisplayName : std::string(engine::NameOf(network))});
  // One flag drives both buttons, so exactly one of them is switched on.
  const bool isRewardAvailable = Networks().IsRewardAvailable(network);
  claimButton->sceneObject().SetActive(isRewardAvailable);
  plusIcon->SetActive(isRewardAvailable);
  goToButton->sceneObject().SetActive(!isRewardAvailable);
  rewardAmountText->SetValue(engine::Format("+{0}", Networks().RewardAmount));
  auto view = std::ranges::find(networkViews, network, &NetworkView::Network);
  // A network without an entry in networkViews keeps the sprite that the icon already has.
  if (view != networkViews.end()) socialIcon->sprite = view->Icon;
}

std::string SocialNetworkPopup::AnalyticsName() const {
  return ESocialNetworkExtensions::GetAnalyticsName(_parameters ? _parameters->Network
                                                                : ESocialNetwork::Instagram);
}

void SocialNetworkPopup::OnCloseClicked() {
  The::WindowEvents()->ButtonPressed.Invoke(AnalyticsName() + "X");
  Close();
}
void SocialNetworkPopup::OnGoToClicked() {
  The::WindowEvents()->ButtonPressed.Invoke(AnalyticsName() + "Continue");
  OpenAndHide();
}
void SocialNetworkPopup::OnClaimClicked() {
  if (IsHidingOrHidden()) return;  // a second finger gets no second reward
  The::WindowEvents()->ButtonPressed.Invoke(AnalyticsName() + "Continue");
  // Comes before the link opens: the store section notes the waiting reward in this call and then
  // watches the focus go and return. If the link opened first, the focus could be lost too early
  // to be counted.
  if (_parameters) _parameters->RewardClaimed();
  OpenAndHide();
}
void SocialNetworkPopup::OpenAndHide() {
  const SocialNetworkLink* link = _parameters ? Networks().GetLink(_parameters->Network) : nullptr;
  // With no address to open, the popup still closes.
  if (link && !link->Url.empty()) engine::Device::OpenLink(link->Url);
  Close();
}

}  // namespace Ortavia::Velodash
