// Keeps a countdown up to date.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "engine/core/TimeSpan.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

/// Shows the time left at once and then every second, as long as somebody holds it:
///
///   timer_ = New<UITimerController>(Bind<&Text::SetValue>(label), Bind<&Deals::TimeLeft>(&deals));
class UITimerController final : public engine::Object {
 public:
  /// {0} is the days, {1} the hours, {2} the minutes, {3} the seconds.
  struct Configuration {
    Localization::LocalizedText MainFormat{"{1}:{2:00}:{3:00}"};
    bool UseDifferentFormatForDays = false;  // for more than one day
    bool ShowTotalHours = false;             // then {0} is all hours, {1} the minutes, {2} the seconds
    Localization::LocalizedText DaysFormat{"{0}D {1}H"};

    static Configuration ShowTotalHoursFormat(std::string format);
    /// "3d 4h", and "4h 05m" on the last day.
    static Configuration DaysOrHours();
    std::string Format(engine::TimeSpan left) const;
  };

  UITimerController(engine::Action<std::string> setText, engine::Func<engine::TimeSpan()> getTimeLeft,
                    Configuration format);
  UITimerController(engine::Action<std::string> setText, engine::Func<engine::TimeSpan()> getTimeLeft,
                    std::string format = "{1:D2}:{2:D2}:{3:D2}");
  ~UITimerController() override { Dispose(); }

  void Update();
  void Dispose() { loop_.Cancel(); }

 private:
  static engine::Task<> UpdateEverySecond(engine::Weak<UITimerController> timer, engine::CancelToken token);
  const engine::Action<std::string> _setText;
  const engine::Func<engine::TimeSpan()> _getTimeLeft;
  const Configuration _format;
  engine::CancelSource loop_;
};

}  // namespace Ortavia::Velodash
