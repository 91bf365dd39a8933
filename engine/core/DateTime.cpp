/*
 * Converts a count of ticks into calendar fields, texts, Unix seconds and a packed number, and
 * back. Calendar arithmetic is left to std::chrono and the zone's offset to localtime_r, so local
 * results depend on the system's time zone. ToText and TryParseExact walk a form piece by piece.
 * Both readers gather what they find in Parts, whose Make checks the ranges and builds the value.
 * Going from local time to UTC has to search for the offset, as a clock time alone doesn't settle
 * it.
 */
#include "engine/core/DateTime.h"

#include <chrono>
#include <ctime>

#include "engine/core/TimeForm.h"

namespace engine {

namespace {

using namespace std::chrono;

// From 1 January of year 1 to 1 January 1970: 1969 * 365 days and 477 leap days.
constexpr int64_t daysBeforeUnix = 719'162;
constexpr int64_t ticksBeforeUnix = daysBeforeUnix * TimeSpan::ticksPerDay;

// The callers pass ticks_, which is never below 0, so the division rounds down to the start of the
// day.
year_month_day CalendarOf(int64_t ticks) {
  return sys_days(days(ticks / TimeSpan::ticksPerDay - daysBeforeUnix));
}

constexpr std::string_view months[] = {"January", "February", "March",     "April",   "May",      "June",
                                       "July",    "August",   "September", "October", "November", "December"};
constexpr std::string_view weekdays[] = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                         "Thursday", "Friday", "Saturday"};

/// What has to be added to UTC at this moment.
int64_t OffsetAt(int64_t utcTicks) {
  time_t seconds = (utcTicks - ticksBeforeUnix) / TimeSpan::ticksPerSecond;
  tm local{};
  if (!localtime_r(&seconds, &local)) return 0;
  // tm_gmtoff is in seconds east of UTC and includes daylight saving.
  return local.tm_gmtoff * TimeSpan::ticksPerSecond;
}

/// A clock that is set back shows some times twice; the first one is meant.
int64_t OffsetOfLocal(int64_t localTicks) {
  // The offset of a day earlier is tried first, so the first pass of a repeated hour wins. If the
  // clock goes from +2 to +1 at 01:00 UTC, 02:30 tries +2, lands on 00:30 UTC, where +2 still
  // holds, and stays with it.
  int64_t before = OffsetAt(localTicks - TimeSpan::ticksPerDay);
  if (OffsetAt(localTicks - before) == before) return before;
  // Reached soon after a change, or for a time the clock skips. Going from +1 to +2 at 01:00 UTC,
  // the skipped 02:30 ends with +1, which is 01:30 UTC and shows as 03:30.
  return OffsetAt(localTicks - OffsetAt(localTicks));
}

std::string OffsetText(int64_t offset) {
  int64_t minutes = std::abs(offset) / (60 * TimeSpan::ticksPerSecond);
  return (offset < 0 ? "-" : "+") + Padded(minutes / 60, 2) + ":" + Padded(minutes % 60, 2);
}

/// What a text says, piece by piece.
struct Parts {
  // What a text leaves out keeps these values, so a date alone means its midnight.
  int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, fraction = 0;
  bool afternoon = false, twelveHours = false;
  TimeKind kind = TimeKind::None;
  // In ticks. Once set, it decides the moment and kind is ignored; "+00:00" sets it to 0, which is
  // not the same as unset.
  std::optional<int64_t> offset;

  std::optional<DateTime> Make() const {
    // 12 AM becomes 0, 12 PM stays 12 and 1 PM becomes 13.
    int hours = twelveHours ? hour % 12 + (afternoon ? 12 : 0) : hour;
    year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)),
                        std::chrono::day(unsigned(day))};
    // Checked here because the constructor would throw, while a reader has to come back empty.
    // ok() catches days such as 30 February.
    if (!date.ok() || year < 1 || year > 9999 || hours > 23 || minute > 59 || second > 59) return {};
    DateTime made(year, month, day, hours, minute, second, kind);
    made += TimeSpan(fraction);
    if (!offset) return made;
    // 12:00 at +02:00 becomes 10:00 UTC and then the device's own time; the written offset is not
    // kept.
    return DateTime(made.Ticks() - *offset, TimeKind::Utc).ToLocal();
  }
};

/// "Z", "+02:00", or nothing.
bool TakeKind(std::string_view& text, Parts& parts) {
  if (Take(text, "Z")) {
    parts.kind = TimeKind::Utc;
    return true;
  }
  // A missing zone is no failure. Anything else that stands here is left in the text for the
  // caller.
  if (!text.starts_with('+') && !text.starts_with('-')) return true;
  int sign = text[0] == '-' ? -1 : 1;
  text.remove_prefix(1);
  auto hours = TakeNumber(text, 2, 2);
  // The colon may be missing, so "+0200" is read too.
  Take(text, ":");
  auto minutes = TakeNumber(text, 2, 2);
  if (!hours || !minutes || *hours > 14 || *minutes > 59) return false;
  parts.offset = sign * (*hours * 60 + *minutes) * 60 * TimeSpan::ticksPerSecond;
  return true;
}

}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, TimeKind kind)
    : kind_(kind) {
  year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)),
                      std::chrono::day(unsigned(day))};
  if (year < 1 || year > 9999 || !date.ok() || hour < 0 || hour > 23 || minute < 0 || minute > 59 ||
      second < 0 || second > 59) {
    throw RangeError("there is no such date or time");
  }
  int64_t days = sys_days(date).time_since_epoch().count() + daysBeforeUnix;
  ticks_ = days * TimeSpan::ticksPerDay + TimeSpan(hour, minute, second).Ticks();
}

DateTime DateTime::FromUnixSeconds(int64_t seconds) {
  // In 128 bits, because many seconds times the ticks of one can overflow 64. The limits are
  // applied before narrowing.
  __int128 ticks = __int128(seconds) * TimeSpan::ticksPerSecond + ticksBeforeUnix;
  return DateTime(ticks > INT64_MAX ? INT64_MAX : ticks < 0 ? 0 : int64_t(ticks), TimeKind::Utc);
}

int64_t DateTime::UnixSeconds() const {
  int64_t ticks = (kind_ == TimeKind::Local ? ToUtc().ticks_ : ticks_) - ticksBeforeUnix;
  int64_t seconds = ticks / TimeSpan::ticksPerSecond;
  // Division cuts towards zero, so before 1970 a started second takes one off: half a second
  // earlier gives -1, not 0.
  return ticks % TimeSpan::ticksPerSecond < 0 ? seconds - 1 : seconds;
}

int DateTime::Year() const { return int(CalendarOf(ticks_).year()); }
int DateTime::Month() const { return int(unsigned(CalendarOf(ticks_).month())); }
int DateTime::Day() const { return int(unsigned(CalendarOf(ticks_).day())); }
// Day 0, 1 January of year 1, is a Monday, hence the 1.
int DateTime::DayOfWeek() const { return int((ticks_ / TimeSpan::ticksPerDay + 1) % 7); }
int DateTime::DayOfYear() const {
  return int((ticks_ - DateTime(Year(), 1, 1).ticks_) / TimeSpan::ticksPerDay) + 1;
}

DateTime DateTime::ToLocal() const {
  if (kind_ == TimeKind::Local) return *this;
  return DateTime(ticks_ + OffsetAt(ticks_), TimeKind::Local);
}
DateTime DateTime::ToUtc() const {
  if (kind_ == TimeKind::Utc) return *this;
  return DateTime(ticks_ - OffsetOfLocal(ticks_), TimeKind::Utc);
}

std::string DateTime::ToText(std::string_view form) const {
  if (form.empty() || form == "G") form = "MM/dd/yyyy HH:mm:ss";
  if (form == "O" || form == "o") form = "yyyy-MM-ddTHH:mm:ss.fffffffK";
  if (form == "s") form = "yyyy-MM-ddTHH:mm:ss";
  // Alone, "d" is this short date and "s" the sortable form above; inside a longer form they are
  // the day and the second.
  if (form == "d") form = "MM/dd/yyyy";
  std::string text;
  while (!form.empty()) {
    FormPiece piece = TakePiece(form, "yMdHhmsftzK");
    int n = piece.count;
    switch (piece.letter) {
      case 0:
        text += piece.text;
        break;
      case 'y':
        text += Padded(n <= 2 ? Year() % 100 : Year(), n);
        break;
      case 'M':
        // Three letters give "Sep". 20 is longer than the longest name, so substr returns all of
        // it.
        if (n >= 3)
          text += months[Month() - 1].substr(0, n == 3 ? 3 : 20);
        else
          text += Padded(Month(), n);
        break;
      case 'd':
        if (n >= 3)
          text += weekdays[DayOfWeek()].substr(0, n == 3 ? 3 : 20);
        else
          text += Padded(Day(), n);
        break;
      case 'H':
        text += Padded(Hour(), n);
        break;
      case 'h':
        // Hour 0 gives 12, 12 stays 12 and 13 gives 1.
        text += Padded((Hour() + 11) % 12 + 1, n);
        break;
      case 'm':
        text += Padded(Minute(), n);
        break;
      case 's':
        text += Padded(Second(), n);
        break;
      case 'f':
        text += FractionDigits(ticks_ % TimeSpan::ticksPerSecond, n);
        break;
      case 't':
        text += std::string_view(Hour() < 12 ? "AM" : "PM").substr(0, size_t(n));
        break;
      case 'K':
        if (kind_ == TimeKind::Utc) text += 'Z';
        if (kind_ == TimeKind::Local) text += OffsetText(OffsetOfLocal(ticks_));
        break;
      case 'z':
        // Up to two letters give "+02", more give "+02:00". A time without a kind gets the local
        // offset.
        text += OffsetText(kind_ == TimeKind::Utc ? 0 : OffsetOfLocal(ticks_)).substr(0, n < 3 ? 3 : 6);
        break;
    }
  }
  return text;
}

std::optional<DateTime> DateTime::TryParse(std::string_view text) {
  text = Trim(text);
  Parts parts;
  // Changes the part only on success, so the chains of && below stop at the first piece that
  // doesn't fit.
  auto take = [&](int& part, int least, int most) {
    auto number = TakeNumber(text, least, most);
    if (number) part = *number;
    return number.has_value();
  };
  // A dash in fifth place tells "2024-05-01" from "05/01/2024".
  bool isoDate = text.size() > 4 && text[4] == '-';
  bool read = isoDate ? take(parts.year, 4, 4) && Take(text, "-") && take(parts.month, 1, 2) &&
                            Take(text, "-") && take(parts.day, 1, 2)
                      : take(parts.month, 1, 2) && Take(text, "/") && take(parts.day, 1, 2) &&
                            Take(text, "/") && take(parts.year, 4, 4);
  if (!read) return {};
  if (!text.empty()) {
    if (!Take(text, "T") && !Take(text, " ")) return {};
    if (!take(parts.hour, 1, 2) || !Take(text, ":") || !take(parts.minute, 2, 2)) return {};
    if (Take(text, ":")) {
      if (!take(parts.second, 2, 2)) return {};
      if (Take(text, ".")) {
        auto fraction = TakeFraction(text);
        if (!fraction) return {};
        parts.fraction = *fraction;
        while (TakeNumber(text, 1, 1)) continue;  // servers write finer ones than we keep
      }
    }
    // A zone is read only behind a time, and nothing may follow it.
    if (!TakeKind(text, parts) || !text.empty()) return {};
  }
  return parts.Make();
}

DateTime DateTime::Parse(std::string_view text) {
  if (auto date = TryParse(text)) return *date;
  throw FormatError("'" + std::string(text) + "' is no date");
}

std::optional<DateTime> DateTime::TryParseExact(std::string_view text, std::string_view form) {
  // The other short forms are not expanded here, so "d" reads just a day.
  if (form == "O" || form == "o") form = "yyyy-MM-ddTHH:mm:ss.fffffffK";
  Parts parts;
  while (!form.empty()) {
    FormPiece piece = TakePiece(form, "yMdHhmsftzK");
    if (piece.letter == 0) {
      if (!Take(text, piece.text)) return {};
      continue;
    }
    if (piece.letter == 'K' || piece.letter == 'z') {
      if (!TakeKind(text, parts)) return {};
      continue;
    }
    if (piece.letter == 't') {
      // Only the first letter decides; the rest of the piece is dropped unread, and min keeps a
      // short text from being overrun.
      parts.afternoon = text.starts_with('P');
      if (!parts.afternoon && !text.starts_with('A')) return {};
      text.remove_prefix(std::min(size_t(piece.count), text.size()));
      continue;
    }
    if (piece.letter == 'f') {
      auto fraction = TakeFraction(text, piece.count, piece.count);
      if (!fraction) return {};
      parts.fraction = *fraction;
      continue;
    }
    // One letter takes one or two digits, "MM" exactly two and "yyyy" exactly four.
    auto number = TakeNumber(text, piece.count, std::max(piece.count, 2));
    if (!number) return {};
    switch (piece.letter) {
      case 'y':
        parts.year = piece.count <= 2 ? 2000 + *number : *number;
        break;
      case 'M':
        parts.month = *number;
        break;
      case 'd':
        parts.day = *number;
        break;
      case 'h':
        // Only noted here, since AM or PM may stand before or after the hour; Make joins the two.
        parts.twelveHours = true;
        [[fallthrough]];
      case 'H':
        parts.hour = *number;
        break;
      case 'm':
        parts.minute = *number;
        break;
      case 's':
        parts.second = *number;
        break;
    }
  }
  return text.empty() ? parts.Make() : std::nullopt;
}

// The kind's two bits: 0 none, 1 UTC, 2 local.
int64_t DateTime::Packed() const {
  uint64_t kind = kind_ == TimeKind::Utc ? 1 : kind_ == TimeKind::Local ? 2 : 0;
  // The last tick lies below 2 to the power of 62, so the kind's bits are free. A local time is
  // stored by its moment and shows the right time in another zone.
  return int64_t(uint64_t(kind_ == TimeKind::Local ? ToUtc().ticks_ : ticks_) | kind << 62);
}

DateTime DateTime::FromPacked(int64_t packed) {
  // Shifted unsigned, because a local time has the top bit set and is negative as int64_t.
  uint64_t kind = uint64_t(packed) >> 62;
  auto ticks = int64_t(uint64_t(packed) & 0x3FFF'FFFF'FFFF'FFFF);
  if (kind >= 2) return DateTime(ticks, TimeKind::Utc).ToLocal();
  return DateTime(ticks, kind == 1 ? TimeKind::Utc : TimeKind::None);
}

}  // namespace engine
