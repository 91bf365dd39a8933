// Pages of the game in social networks, with a reward for the first visit of each.
#pragma once

#include <vector>

#include "Sources/game/Values/ESocialNetwork.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Task.h"
#include "engine/ui/Graphic.h"

namespace engine {
class Text;
}
namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

/// Lets the reward fly to its counter.
class ISocialNetworksRewardHost {
 public:
  virtual void BeginSocialRewardTracking(const engine::Ref<engine::RectTransform>& rewardPivot) = 0;
  virtual void PlaySocialRewardFly() = 0;
  virtual void CancelSocialRewardTracking() = 0;

 protected:
  ~ISocialNetworksRewardHost() = default;
};

class StoreSocialNetworkItem : public engine::UiComponent {
 public:
  ESocialNetwork network{};
  engine::Ref<engine::SceneObject> goToState, claimState;
  engine::Ref<UI::AnimatedButton> goToButton, claimButton;
  engine::Ref<engine::Text> rewardAmountText;
  engine::Ref<engine::SceneObject> shine;  // may be unset
  engine::Event<const engine::Ref<StoreSocialNetworkItem>&> Clicked;

  /// Whether there is a reward to claim.
  void SetRewardAvailable(bool available);
  engine::Task<> StartShining(float delay);  // in seconds

 protected:
  void OnCreate() override;
  REFLECTED(StoreSocialNetworkItem);
};

/// The reward is given at once, and flies when the player has come back to the game.
class SocialNetworksStoreSection : public engine::Component {
 public:
  std::vector<engine::Ref<StoreSocialNetworkItem>> items;
  float claimShinyStaggerStep = 0.4f;  // seconds

  void Init(const engine::Ref<ISocialNetworksRewardHost>& rewardHost);
  void Dispose();

 private:
  void OnItemClicked(const engine::Ref<StoreSocialNetworkItem>& item);
  void OnRewardClaimed(const engine::Ref<StoreSocialNetworkItem>& item);
  void OnFocusChanged(bool hasFocus);
  void PlayPendingFly();

  engine::Weak<ISocialNetworksRewardHost> rewardHost_;  // while the store is shown
  engine::Ref<StoreSocialNetworkItem> pending_;         // its reward waits to fly
  bool hasLostFocus_ = false;                           // since then
  engine::Subscriptions listens_;
  REFLECTED(SocialNetworksStoreSection);
};

}  // namespace Ortavia::Velodash
