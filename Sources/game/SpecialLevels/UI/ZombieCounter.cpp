/*
 * Rolls a number digit by digit and works through queued values one at a time. A value is padded
 * to the number of digits and handed out, each digit reports back when it stands, and the last
 * report drops the value and starts the next.
 */
#include "Sources/game/SpecialLevels/UI/ZombieCounter.h"

#include "engine/animation/Tween.h"
#include "engine/core/Format.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ZombieCounterDigit) {
  BASE(Component);
  FIELD(m_DigitTextField);
  FIELD(m_DigitAnimTime);
}
REFLECT(ZombieCounter) {
  BASE(Component);
  FIELD(m_Digits);
}

void ZombieCounterDigit::SetValue(char digit, const Action<>& shown) {
  // The stored digit starts as the character code 0, not '0', so a first '0' still gets set up. An
  // unchanged digit reports at once.
  if (std::exchange(m_CurrentValue, digit) == digit) return shown();
  const std::string text(1, digit);
  RectTransform& first = m_DigitTextField->rect();
  const float height = first.Size().y;
  if (!m_SecondDigitTextField) {
    m_DigitTextField->SetValue(text);
    m_SecondDigitTextField = Instantiate(m_DigitTextField, first.Parent());
    m_SecondDigitTextField->rect().SetAnchoredPosition({0, -height});
    return shown();
  }
  RectTransform& second = m_SecondDigitTextField->rect();
  m_SecondDigitTextField->SetValue(text);
  Tween::Anchor(second, {0, 0}, m_DigitAnimTime);
  // Both texts move up by one height. Then the first takes over the new digit at rest and the
  // second goes back below for the next roll.
  Tween::Anchor(first, {0, height}, m_DigitAnimTime)
      ->OnComplete({this, [=, this] {
                      m_DigitTextField->SetValue(text);
                      m_DigitTextField->rect().SetAnchoredPosition({0, 0});
                      m_SecondDigitTextField->rect().SetAnchoredPosition({0, -height});
                      shown();
                    }});
}

void ZombieCounter::SetValue(int value) {
  if (value < 0) return;
  m_ValueQueue.push_back(value);
  if (m_ValueQueue.size() == 1) ShowNext();
}

void ZombieCounter::ShowNext() {
  const std::string digits = std::to_string(m_ValueQueue.front());
  const size_t places = m_Digits.size();
  // With three digits, 7 becomes 007 and 1234 becomes 999.
  const std::string text =
      digits.size() > places ? std::string(places, '9') : std::string(places - digits.size(), '0') + digits;
  // Set before the loop, because a digit that needn't roll reports from inside its SetValue.
  rollingDigits_ = places;
  for (size_t i = 0; i < places; ++i)
    m_Digits[i]->SetValue(text[i], Bind<&ZombieCounter::OnDigitShown>(this));
}
void ZombieCounter::OnDigitShown() {
  if (--rollingDigits_ > 0) return;
  // The value stays in front while it rolls, so a SetValue in the meantime finds more than one and
  // only queues.
  m_ValueQueue.pop_front();
  if (!m_ValueQueue.empty()) ShowNext();
}

}  // namespace Ortavia::Velodash
