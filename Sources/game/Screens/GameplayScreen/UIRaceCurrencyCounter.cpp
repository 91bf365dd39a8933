/*
 * Adds up the money picked up in a race and lets the shown number run up to each new total. It
 * listens from creation to destruction, while each enabling starts again from zero.
 */
#include "Sources/game/Screens/GameplayScreen/UIRaceCurrencyCounter.h"

#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/host/Time.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(UIRaceCurrencyCounter) {
  BASE(Component);
  FIELD(_currencyTextField);
  FIELD(_animator);
  FIELD(_useAnimator);
  FIELD(_multiRewardTimeWindow);
}

using Counter = UIRaceCurrencyCounter;

void Counter::OnCreate() {
  listens_.To<&Counter::OnCurrencyCollected>(The::RaceEvents()->CurrencyCollected, this);
}
void Counter::OnDestroy() { listens_.Clear(); }
void Counter::OnEnable() {
  // A count still running would write its number over the zero.
  if (counting_) counting_->Kill();
  _currencyCollected = 0;
  _currencyTextField->SetValue("0");
}

void Counter::OnCurrencyCollected(double amount) {
  // The sum keeps its fractions and only the shown ends are cut: at 1.6, a pick-up of 0.6 counts
  // from 1 to 2.
  const double from = std::trunc(_currencyCollected), to = std::trunc(_currencyCollected += amount);
  if (counting_) counting_->Kill();  // else two would write in turns
  counting_ = Tween::Make(this, 0.5f, [=, this](float way) {
                _currencyTextField->SetValue(std::to_string(int64_t(from + (to - from) * double(way))));
              })->SetEase(Ease::OutQuad);
  if (_useAnimator && _animator) PlayIconAnimation();
}
void Counter::PlayIconAnimation() {
  const double now = Time::Game();
  // Measured from the previous pick-up, so a chain can outlast the window: with 0.5, pick-ups at
  // 10.0, 10.4 and 10.8 make the last two part of many.
  const bool isOneOfMany = now - _lastRewardTime <= _multiRewardTimeWindow;
  _animator->SetTrigger(isOneOfMany ? "CurrencyIcon_MultiReward" : "CurrencyIcon_Reward");
  _lastRewardTime = now;
}

}  // namespace Ortavia::Velodash
