/*
 * Turns calendar dates into ticks and back, moves them between local time and UTC, and writes and
 * reads ISO text. Ticks are the one stored measure of time: Of builds them from calendar fields,
 * and Year to Second each work their field out of them again. The two Offset functions supply the
 * local difference, one for a known UTC instant and one for a local clock reading; both obey the
 * fixed offset when one is set. FromIso eats its text from the front through the Take helpers and
 * hands the numbers to Of, which does the range checks.
 */
#include "engine/base/DateTime.h"

#include <chrono>
#include <cstdio>
#include <ctime>
#include <stdexcept>

#include "engine/base/Text.h"

namespace engine {

namespace {

constexpr std::int64_t TicksPerSecond = DateTime::TicksPerSecond;
constexpr std::int64_t TicksPerDay = 86'400 * TicksPerSecond;
constexpr std::int64_t DaysTo1970 = DateTime::UnixEpoch / TicksPerDay;  // from 0001-01-01
// 1600 years of the Gregorian calendar, four cycles of 146,097 days.
constexpr std::int64_t DaysTo1601 = 584'388;

// Empty means the device's time zone; a value replaces it for both directions of conversion.
std::optional<int> offsetMinutes;

std::int64_t UnixSeconds(std::int64_t ticks) { return ticks / TicksPerSecond - DaysTo1970 * 86'400; }

// Daylight saving can change the offset from one instant to the next, so it is looked up for this
// very moment; tm_gmtoff counts seconds east of UTC.
std::int64_t OffsetOfUtc(std::int64_t utcTicks) {
    if (offsetMinutes) return *offsetMinutes * 60 * TicksPerSecond;
    const std::time_t seconds = UnixSeconds(utcTicks);
    std::tm local{};
    localtime_r(&seconds, &local);
    return local.tm_gmtoff * TicksPerSecond;
}

std::int64_t OffsetOfLocal(const DateTime& date) {
    if (offsetMinutes) return *offsetMinutes * 60 * TicksPerSecond;
    std::tm local{};
    local.tm_year = date.Year() - 1900;
    local.tm_mon = date.Month() - 1;
    local.tm_mday = date.Day();
    local.tm_hour = date.Hour();
    local.tm_min = date.Minute();
    local.tm_sec = date.Second();
    // Negative lets mktime find out whether daylight saving held at that reading; 0 would claim
    // standard time.
    local.tm_isdst = -1;
    // Called for what it fills in: tm_gmtoff has no meaning before this.
    std::mktime(&local);
    return local.tm_gmtoff * TicksPerSecond;
}

std::chrono::year_month_day Calendar(std::int64_t ticks) {
    return std::chrono::sys_days(std::chrono::days(ticks / TicksPerDay - DaysTo1970));
}

// Digits from the front of the text; none when there are fewer.
std::optional<int> TakeNumber(std::string_view& text, std::size_t digits) {
    // Checked before anything is removed, so a failed call leaves the text as it was; a sign or
    // space is no digit here.
    if (text.size() < digits || text.substr(0, digits).find_first_not_of("0123456789") != text.npos)
        return std::nullopt;
    const std::optional<int> number = ParseInt(text.substr(0, digits));
    text.remove_prefix(digits);
    return number;
}

bool Take(std::string_view& text, char character) {
    if (!text.starts_with(character)) return false;
    text.remove_prefix(1);
    return true;
}

// ".1234567" in ticks; longer fractions are cut.
std::int64_t TakeFraction(std::string_view& text) {
    std::int64_t ticks = 0;
    std::int64_t unit = TicksPerSecond / 10;
    // The first digit is worth 1,000,000 ticks, so .5 gives 5,000,000. After seven digits the unit
    // has reached 0: more digits are eaten but add nothing.
    for (; !text.empty() && text[0] >= '0' && text[0] <= '9'; text.remove_prefix(1), unit /= 10)
        ticks += (text[0] - '0') * unit;
    return ticks;
}

}  // namespace

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind) {
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                           std::chrono::day(static_cast<unsigned>(day))};
    const bool isTime = hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
    // ok() knows month lengths and leap years, so 30 February ends here.
    if (!date.ok() || year < 1 || year > 9999 || !isTime) throw std::invalid_argument("there is no such date");
    const std::int64_t days = std::chrono::sys_days(date).time_since_epoch().count() + DaysTo1970;
    return {days * TicksPerDay + (hour * 3600 + minute * 60 + second) * TicksPerSecond, kind};
}

std::int64_t DateTime::ToFileTimeUtc() const { return ToUtc().ticks - DaysTo1601 * TicksPerDay; }

// Only Utc is left alone: an unspecified date is taken as local here, while ToLocal takes it as
// UTC.
DateTime DateTime::ToUtc() const {
    return kind == DateTimeKind::Utc ? *this : DateTime{ticks - OffsetOfLocal(*this), DateTimeKind::Utc};
}

DateTime DateTime::ToLocal() const {
    return kind == DateTimeKind::Local ? *this : DateTime{ticks + OffsetOfUtc(ticks), DateTimeKind::Local};
}

void DateTime::SetUtcOffset(std::optional<int> minutes) { offsetMinutes = minutes; }

int DateTime::Year() const { return static_cast<int>(Calendar(ticks).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(Calendar(ticks).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(Calendar(ticks).day())); }
int DateTime::Hour() const { return static_cast<int>(ticks % TicksPerDay / (3600 * TicksPerSecond)); }
int DateTime::Minute() const { return static_cast<int>(ticks / (60 * TicksPerSecond) % 60); }
int DateTime::Second() const { return static_cast<int>(ticks / TicksPerSecond % 60); }

std::string DateTime::ToIso() const {
    char text[32];
    std::snprintf(text, sizeof(text), "%04d-%02d-%02dT%02d:%02d:%02d", Year(), Month(), Day(), Hour(), Minute(),
                  Second());
    std::string result = text;
    if (ticks % TicksPerSecond != 0) {
        // Seven padded digits keep the place value: 1,200 ticks become .0001200, then .00012.
        std::snprintf(text, sizeof(text), ".%07d", static_cast<int>(ticks % TicksPerSecond));
        result += TrimEnd(text, '0');
    }
    return kind == DateTimeKind::Utc ? result + "Z" : result;
}

std::optional<DateTime> DateTime::FromIso(std::string_view text) {
    const auto year = TakeNumber(text, 4);
    const auto month = Take(text, '-') ? TakeNumber(text, 2) : std::nullopt;
    const auto day = Take(text, '-') ? TakeNumber(text, 2) : std::nullopt;
    if (!year || !month || !day) return std::nullopt;
    // A date alone means midnight. Once a T or space follows, hour and minute are required and
    // seconds stay optional.
    std::optional<int> hour = 0, minute = 0, second = 0;
    std::int64_t fraction = 0;
    if (Take(text, 'T') || Take(text, ' ')) {
        hour = TakeNumber(text, 2);
        minute = Take(text, ':') ? TakeNumber(text, 2) : std::nullopt;
        if (Take(text, ':')) second = TakeNumber(text, 2);
        if (Take(text, '.')) fraction = TakeFraction(text);
    }
    if (!hour || !minute || !second) return std::nullopt;
    DateTimeKind kind = DateTimeKind::Unspecified;
    std::int64_t offset = 0;
    if (Take(text, 'Z')) {
        kind = DateTimeKind::Utc;
    } else if (!text.empty()) {
        const int sign = Take(text, '-') ? -1 : Take(text, '+') ? 1 : 0;
        const auto hours = TakeNumber(text, 2);
        const auto minutes = Take(text, ':') ? TakeNumber(text, 2) : std::nullopt;
        if (sign == 0 || !hours || !minutes) return std::nullopt;
        // 12:00+02:30 is 09:30 UTC: 150 minutes make 90,000,000,000 ticks, which are subtracted
        // below.
        offset = sign * (*hours * 60 + *minutes) * 60 * TicksPerSecond;
        kind = DateTimeKind::Utc;
    }
    // Leftover characters make the whole text invalid.
    if (!text.empty()) return std::nullopt;
    try {
        const DateTime date = Of(*year, *month, *day, *hour, *minute, *second, kind);
        return DateTime{date.ticks + fraction - offset, kind};
    } catch (const std::invalid_argument&) {
        return std::nullopt;
    }
}

}  // namespace engine
