// Invites the player to a page of the game, once for a reward.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "Sources/game/Values/ESocialNetwork.h"
#include "engine/ui/Image.h"

namespace Ortavia::Velodash {

class SocialNetworkPopup final : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    Parameters(ESocialNetwork network, engine::Action<> rewardClaimed)
        : Network(network), RewardClaimed(std::move(rewardClaimed)) {}
    ESocialNetwork Network;
    engine::Action<> RewardClaimed;  // gives the reward
  };
  struct NetworkView {
    ESocialNetwork Network{};
    engine::Ref<engine::Sprite> Icon;
    REFLECTED(NetworkView);
  };

  engine::Ref<UI::AnimatedButton> closeButton, goToButton, claimButton;
  engine::Ref<UI::AnimatedButton> backgroundButton;  // may be unset
  engine::Ref<engine::Text> rewardAmountText;
  engine::Ref<Localization::TMProUITextLocalizer> opensPlatformTextLocalizer;
  engine::Ref<engine::Image> socialIcon;
  engine::Ref<engine::SceneObject> plusIcon;  // what is seen only with a reward
  std::vector<NetworkView> networkViews;

  std::string GetScreenName() const override { return AnalyticsName(); }

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  std::string AnalyticsName() const;
  void OnCloseClicked();
  void OnGoToClicked();
  void OnClaimClicked();
  void OpenAndHide();

  engine::Ref<Parameters> _parameters;  // unset after wrong ones
  REFLECTED(SocialNetworkPopup);
};

}  // namespace Ortavia::Velodash
