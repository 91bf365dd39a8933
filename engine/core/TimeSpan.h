// A length of time.
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Counted in ticks of 100 ns; may be negative. What doesn't fit ends at Min or Max.
class TimeSpan {
 public:
  static constexpr int64_t ticksPerMillisecond = 10'000;
  static constexpr int64_t ticksPerSecond = 1000 * ticksPerMillisecond;
  static constexpr int64_t ticksPerDay = 24 * 60 * 60 * ticksPerSecond;

  constexpr TimeSpan() = default;
  constexpr explicit TimeSpan(int64_t ticks) : ticks_(ticks) {}
  constexpr TimeSpan(int hours, int minutes, int seconds) : TimeSpan(0, hours, minutes, seconds) {}
  constexpr TimeSpan(int days, int hours, int minutes, int seconds)
      : ticks_(TicksOf(days * 86400LL + hours * 3600LL + minutes * 60LL + seconds)) {}
  static TimeSpan FromSeconds(double seconds);  // to the nearest tick; not-a-number gives 0
  static TimeSpan FromMilliseconds(double milliseconds) { return FromSeconds(milliseconds / 1000); }
  static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
  static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
  static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }
  static const TimeSpan min, max;

  constexpr int64_t Ticks() const { return ticks_; }
  // The parts, as the text shows them: 30 hours are 1 day and 6 hours. All are negative in a negative span.
  constexpr int Days() const { return int(ticks_ / ticksPerDay); }
  constexpr int Hours() const { return int(ticks_ / (3600 * ticksPerSecond) % 24); }
  constexpr int Minutes() const { return int(ticks_ / (60 * ticksPerSecond) % 60); }
  constexpr int Seconds() const { return int(ticks_ / ticksPerSecond % 60); }
  constexpr int Milliseconds() const { return int(ticks_ / ticksPerMillisecond % 1000); }
  // The whole span in one unit.
  constexpr double TotalDays() const { return double(ticks_) / ticksPerDay; }
  constexpr double TotalHours() const { return double(ticks_) / (3600 * ticksPerSecond); }
  constexpr double TotalMinutes() const { return double(ticks_) / (60 * ticksPerSecond); }
  constexpr double TotalSeconds() const { return double(ticks_) / ticksPerSecond; }
  constexpr double TotalMilliseconds() const { return double(ticks_) / ticksPerMillisecond; }

  TimeSpan operator+(TimeSpan other) const;
  TimeSpan operator-(TimeSpan other) const;
  TimeSpan operator-() const { return TimeSpan() - *this; }
  TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
  TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }
  constexpr auto operator<=>(const TimeSpan&) const = default;

  /// "[-][d.]hh:mm:ss[.fffffff]", or by a form of d, hh, mm, ss, fff as in "hh\:mm\:ss\.fff", which shows no
  /// sign. Other signs may stand as they are, letters after a backslash or in quotes.
  std::string ToText(std::string_view form = {}) const;
  /// Reads "[-][d.]hh:mm[:ss[.fffffff]]" and plain days. Parse throws FormatError for anything else.
  static std::optional<TimeSpan> TryParse(std::string_view text);
  static TimeSpan Parse(std::string_view text);

 private:
  static constexpr int64_t TicksOf(int64_t seconds) {
    constexpr int64_t most = INT64_MAX / ticksPerSecond;
    if (seconds > most) return INT64_MAX;
    return seconds < -most ? INT64_MIN : seconds * ticksPerSecond;
  }
  int64_t ticks_ = 0;
};

inline constexpr TimeSpan TimeSpan::min{INT64_MIN}, TimeSpan::max{INT64_MAX};

}  // namespace engine
