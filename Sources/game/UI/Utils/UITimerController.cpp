/*
 * Turns a time span into text and hands it to a callback, at once on construction and then after
 * each one-second wait on unscaled time. The loop holds the timer only weakly, so it ends when the
 * owner lets go, and Dispose cancels the token that its wait uses. Configuration picks the format
 * for each span.
 */
#include "Sources/game/UI/Utils/UITimerController.h"

#include "Sources/game/UI/Utils/Labels.h"
#include "engine/tasks/Wait.h"

using engine::TimeSpan;

namespace Ortavia::Velodash {

UITimerController::Configuration UITimerController::Configuration::ShowTotalHoursFormat(std::string format) {
  return {.MainFormat = Localization::LocalizedText(std::move(format)), .ShowTotalHours = true};
}

UITimerController::Configuration UITimerController::Configuration::DaysOrHours() {
  return {.MainFormat = Localization::LocalizedText("timer_h_m_controller", "{1}h {2:D2}m"),
          .UseDifferentFormatForDays = true,
          .DaysFormat = Localization::LocalizedText("timer_d_h_controller", "{0}d {1}h")};
}

std::string UITimerController::Configuration::Format(TimeSpan left) const {
  // Built from total hours, so 1 day 2 h 3 min 4 s gives "26:03:04".
  const std::string plain =
      engine::Format("{0}:{1:D2}:{2:D2}", int(left.TotalHours()), left.Minutes(), left.Seconds());
  if (ShowTotalHours)
    return FormatOr(plain, MainFormat.GetLocalizedText(), int(left.TotalHours()), left.Minutes(),
                    left.Seconds());
  // Exactly 24 hours counts as a day: with the texts of DaysOrHours it reads "1d 0h", while
  // 23:59:59 reads "23h 59m".
  const bool inDays = UseDifferentFormatForDays && left.TotalDays() >= 1;
  // A countdown that has passed its end shows zeros, not negative parts.
  if (left < TimeSpan()) left = TimeSpan();
  return FormatOr(plain, (inDays ? DaysFormat : MainFormat).GetLocalizedText(), left.Days(), left.Hours(),
                  left.Minutes(), left.Seconds());
}

UITimerController::UITimerController(engine::Action<std::string> setText,
                                     engine::Func<TimeSpan()> getTimeLeft, Configuration format)
    : _setText(std::move(setText)), _getTimeLeft(std::move(getTimeLeft)), _format(std::move(format)) {
  // Both callbacks are used before the constructor returns, so what they reach must be ready by
  // then. The loop itself starts with a wait.
  Update();
  UpdateEverySecond(engine::Weak<UITimerController>(this), loop_.Token()).Forget();
}

UITimerController::UITimerController(engine::Action<std::string> setText,
                                     engine::Func<TimeSpan()> getTimeLeft, std::string format)
    : UITimerController(std::move(setText), std::move(getTimeLeft),
                        Configuration{.MainFormat = Localization::LocalizedText(std::move(format))}) {}

void UITimerController::Update() {
  try {
    _setText(_format.Format(_getTimeLeft()));
  } catch (const std::exception&) {
    // What it counts down to may be over; the text then stays until its window goes.
  }
}

engine::Task<> UITimerController::UpdateEverySecond(engine::Weak<UITimerController> timer,
                                                    engine::CancelToken token) {
  while (true) {
    co_await engine::Delay(1, engine::TimeFlow::Unscaled, token);
    // Held strongly only for this round: the reference goes before the next wait, else the loop
    // would keep its own timer alive.
    engine::Ref<UITimerController> held = timer.Lock();
    if (!held) co_return;
    held->Update();
  }
}

}  // namespace Ortavia::Velodash
