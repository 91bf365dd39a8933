// A date with its time.
#pragma once

#include "engine/core/TimeSpan.h"

namespace engine {

enum class TimeKind : uint8_t { None, Utc, Local };

/// Counted in ticks of 100 ns from the start of year 1 to the end of year 9999; what lies outside ends there.
/// It remembers whose clock it was read from, but compares by its ticks alone.
class DateTime {
 public:
  constexpr DateTime() = default;  // the start of year 1, which stands for "never"
  constexpr explicit DateTime(int64_t ticks, TimeKind kind = TimeKind::None)
      : ticks_(ticks < 0          ? 0
               : ticks > lastTick ? lastTick
                                  : ticks),
        kind_(kind) {}
  /// Throws RangeError when there is no such date or time.
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
           TimeKind kind = TimeKind::None);
  static DateTime FromUnixSeconds(int64_t seconds);  // in UTC
  static const DateTime min, max;

  constexpr int64_t Ticks() const { return ticks_; }
  constexpr TimeKind Kind() const { return kind_; }
  int64_t UnixSeconds() const;  // of a local time: its moment

  int Year() const;
  int Month() const;      // 1 to 12
  int Day() const;        // of the month, from 1
  int DayOfWeek() const;  // 0 on Sunday
  int DayOfYear() const;  // from 1
  int Hour() const { return TimeOfDay().Hours(); }
  int Minute() const { return TimeOfDay().Minutes(); }
  int Second() const { return TimeOfDay().Seconds(); }
  int Millisecond() const { return TimeOfDay().Milliseconds(); }
  constexpr TimeSpan TimeOfDay() const { return TimeSpan(ticks_ % TimeSpan::ticksPerDay); }
  constexpr DateTime Date() const { return DateTime(ticks_ - TimeOfDay().Ticks(), kind_); }  // its midnight

  /// By the device's time zone. A time without a kind is taken to be the other one.
  DateTime ToLocal() const;
  DateTime ToUtc() const;
  constexpr DateTime WithKind(TimeKind kind) const { return DateTime(ticks_, kind); }

  DateTime operator+(TimeSpan span) const { return DateTime((TimeSpan(ticks_) + span).Ticks(), kind_); }
  DateTime operator-(TimeSpan span) const { return DateTime((TimeSpan(ticks_) - span).Ticks(), kind_); }
  constexpr TimeSpan operator-(DateTime other) const { return TimeSpan(ticks_ - other.ticks_); }
  DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
  DateTime& operator-=(TimeSpan span) { return *this = *this - span; }
  constexpr bool operator==(DateTime other) const { return ticks_ == other.ticks_; }
  constexpr auto operator<=>(DateTime other) const { return ticks_ <=> other.ticks_; }

  /// "MM/dd/yyyy HH:mm:ss"; "O" for "yyyy-MM-ddTHH:mm:ss.fffffff", which keeps everything: UTC ends in Z, a
  /// local time in its offset; or a form of yyyy, MM, dd, HH, mm, ss, fff and other signs.
  std::string ToText(std::string_view form = {}) const;
  /// Reads the two forms above, without a time, seconds or a fraction too, and keeps the kind that is
  /// written. Parse throws FormatError for anything else.
  static std::optional<DateTime> TryParse(std::string_view text);
  static DateTime Parse(std::string_view text);
  /// Reads exactly the form, as "yyyy-MM-dd HH:mm".
  static std::optional<DateTime> TryParseExact(std::string_view text, std::string_view form);

  /// The whole value in 64 bits, as saves hold it: UTC ticks, with the kind in the top two bits.
  int64_t Packed() const;
  static DateTime FromPacked(int64_t packed);

 private:
  static constexpr int64_t lastTick = 3'652'059 * TimeSpan::ticksPerDay - 1;

  int64_t ticks_ = 0;
  TimeKind kind_ = TimeKind::None;
};

inline constexpr DateTime DateTime::min{int64_t{0}}, DateTime::max{INT64_MAX};

}  // namespace engine
