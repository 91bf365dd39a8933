// Two ads in a row, each with a reward of its own: how far the player is.
#pragma once

#include "engine/core/Callback.h"
#include "engine/core/NotBuilt.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

enum class EDoubleRewardedAdButtonState : int { Disabled = 0, FirstAdActive = 1, SecondAdActive = 2 };
enum class EDoubleRewardedAdButtonType : int { NotEnoughMoney = 0 };

class DoubleRewardedAdButtonStateBase : public engine::Object {
 public:
  engine::Event<> StateChanged;
  EDoubleRewardedAdButtonState CurrentState() const { return state_; }
  void SetState(EDoubleRewardedAdButtonState state) {
    if (std::exchange(state_, state) != state) StateChanged();
  }

 private:
  EDoubleRewardedAdButtonState state_ = EDoubleRewardedAdButtonState::Disabled;
};

struct EDoubleRewardedAdButtonTypeExtensions {
  /// All places that make the same offer share it.
  static const engine::Ref<DoubleRewardedAdButtonStateBase>& ResolveStateController(
      EDoubleRewardedAdButtonType buttonType);
};

/// Lets its window give the reward.
class LootboxDoubleRewardedAdButtonController : public engine::Component {
 public:
  engine::Event<> OnGiveAdRedward;

 protected:
  void OnEnable() override { NOT_BUILT; }
  REFLECTED(LootboxDoubleRewardedAdButtonController);
};

}  // namespace Ortavia::Velodash
