// What the player has picked up in this race, in money.
#pragma once

#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace engine {
class Animator;
class Text;
class Tween;
}  // namespace engine

namespace Ortavia::Velodash {

class UIRaceCurrencyCounter : public engine::Component {
 public:
  engine::Ref<engine::Text> _currencyTextField;
  engine::Ref<engine::Animator> _animator;  // of the icon; may be unset
  bool _useAnimator = true;
  float _multiRewardTimeWindow = 0.5f;  // seconds; pick-ups that are closer play their own motion

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDestroy() override;

 private:
  void OnCurrencyCollected(double amount);
  void PlayIconAnimation();
  double _currencyCollected = 0;
  double _lastRewardTime = -1e9;  // of game time
  engine::Ref<engine::Tween> counting_;
  engine::Subscriptions listens_;
  REFLECTED(UIRaceCurrencyCounter);
};

}  // namespace Ortavia::Velodash
