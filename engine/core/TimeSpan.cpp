/*
 * Adds, writes and reads time spans held as 64-bit counts of ticks. Sums are made in 128 bits and
 * then limited to the range, while a text whose value lies outside it is refused. Writing by a
 * form and reading both rest on the helpers of TimeForm.h.
 */
#include "engine/core/TimeSpan.h"

#include <cmath>

#include "engine/core/TimeForm.h"

namespace engine {

static int64_t Saturated(__int128 ticks) {
  return ticks > INT64_MAX ? INT64_MAX : ticks < INT64_MIN ? INT64_MIN : int64_t(ticks);
}

TimeSpan TimeSpan::FromSeconds(double seconds) {
  double ticks = std::round(seconds * ticksPerSecond);
  if (std::isnan(ticks)) return {};
  // Converting a double that doesn't fit is undefined, so the limits come first. 2^63 is just too
  // large, whereas -2^63 still fits.
  if (ticks >= 0x1p63) return max;
  if (ticks < -0x1p63) return min;
  return TimeSpan(int64_t(ticks));
}

TimeSpan TimeSpan::operator+(TimeSpan other) const {
  return TimeSpan(Saturated(__int128(ticks_) + other.ticks_));
}
TimeSpan TimeSpan::operator-(TimeSpan other) const {
  return TimeSpan(Saturated(__int128(ticks_) - other.ticks_));
}

std::string TimeSpan::ToText(std::string_view form) const {
  // Negated as unsigned, because the lowest value has no positive counterpart in int64_t.
  uint64_t ticks = ticks_ < 0 ? -uint64_t(ticks_) : uint64_t(ticks_);
  auto days = int64_t(ticks / ticksPerDay);
  // The seconds within the day: 30 hours leave 1 day and 21600 seconds, written "1.06:00:00".
  auto seconds = int64_t(ticks / ticksPerSecond % 86400);
  auto fraction = int64_t(ticks % ticksPerSecond);
  if (form.empty() || form == "c" || form == "g") {
    std::string text = ticks_ < 0 ? "-" : "";
    if (days > 0) text += std::to_string(days) + ".";
    text += Padded(seconds / 3600, 2) + ":" + Padded(seconds / 60 % 60, 2) + ":" + Padded(seconds % 60, 2);
    if (fraction > 0) text += "." + FractionDigits(fraction, 7);
    return text;
  }
  std::string text;
  while (!form.empty()) {
    FormPiece piece = TakePiece(form, "dhmsf");
    switch (piece.letter) {
      case 0:
        text += piece.text;
        break;
      case 'd':
        text += Padded(days, piece.count);
        break;
      case 'h':
        text += Padded(seconds / 3600, piece.count);
        break;
      case 'm':
        text += Padded(seconds / 60 % 60, piece.count);
        break;
      case 's':
        text += Padded(seconds % 60, piece.count);
        break;
      case 'f':
        // Cuts and doesn't round: 9,999,999 ticks as "ff" give "99". More than seven letters throw
        // FormatError.
        text += FractionDigits(fraction, piece.count);
        break;
    }
  }
  return text;
}

std::optional<TimeSpan> TimeSpan::TryParse(std::string_view text) {
  text = Trim(text);
  bool negative = Take(text, "-");
  // Days or hours, which only the next sign decides: "5" is 5 days, "5:30" is 5 hours, and
  // "5.06:00" is 5 days and 6 hours. Eight digits at most keep it within an int.
  auto first = TakeNumber(text, 1, 8);
  if (!first) return {};
  int64_t days = 0, hours = *first, minutes = 0, seconds = 0, fraction = 0;
  if (text.empty()) {
    days = hours, hours = 0;
  } else {
    if (Take(text, ".")) {
      days = hours;
      auto next = TakeNumber(text, 1, 2);
      if (!next) return {};
      hours = *next;
    }
    if (!Take(text, ":")) return {};
    auto next = TakeNumber(text, 1, 2);
    if (!next) return {};
    minutes = *next;
    if (Take(text, ":")) {
      next = TakeNumber(text, 1, 2);
      if (!next) return {};
      seconds = *next;
      if (Take(text, ".")) {
        // Scaled to ticks, so ".5" gives 5,000,000.
        next = TakeFraction(text);
        if (!next) return {};
        fraction = *next;
      }
    }
  }
  // Whatever is left over makes the text invalid. 10,675,199 is the number of whole days that fit
  // into the range.
  if (!text.empty() || hours > 23 || minutes > 59 || seconds > 59 || days > 10'675'199) return {};
  __int128 ticks =
      __int128(days) * ticksPerDay + (hours * 3600 + minutes * 60 + seconds) * ticksPerSecond + fraction;
  if (negative) ticks = -ticks;
  // The last day fits only in part: "10675199.02:48" is read, "10675199.03:00" is not. The sign is
  // applied before this check because the negative side reaches one tick further.
  if (ticks != Saturated(ticks)) return {};
  return TimeSpan(int64_t(ticks));
}

TimeSpan TimeSpan::Parse(std::string_view text) {
  if (auto span = TryParse(text)) return *span;
  throw FormatError("'" + std::string(text) + "' is no length of time");
}

}  // namespace engine
