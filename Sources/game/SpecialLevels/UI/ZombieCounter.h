// A number whose digits roll.
#pragma once

#include <deque>

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace Ortavia::Velodash {

class ZombieCounterDigit : public engine::Component {
 public:
  engine::Ref<engine::Text> m_DigitTextField;
  float m_DigitAnimTime = 0.25f;  // seconds
  /// The first one stands at once, later ones roll in from below. `shown` is called when it stands.
  void SetValue(char digit, const engine::Action<>& shown);

 private:
  char m_CurrentValue = 0;
  engine::Ref<engine::Text> m_SecondDigitTextField;
  REFLECTED(ZombieCounterDigit);
};

class ZombieCounter : public engine::Component {
 public:
  std::vector<engine::Ref<ZombieCounterDigit>> m_Digits;  // from the left
  /// Shown when the values before it have been. Below 0: nothing; too large: the largest that fits.
  void SetValue(int value);

 private:
  void ShowNext();
  void OnDigitShown();
  std::deque<int> m_ValueQueue;  // the first one is on its way
  size_t rollingDigits_ = 0;
  REFLECTED(ZombieCounter);
};

}  // namespace Ortavia::Velodash
