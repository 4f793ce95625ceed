// A calendar date and time of day with 100-nanosecond ticks, local, UTC or of unstated kind, as stored files count it.
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

enum class DateTimeKind { Unspecified = 0, Utc = 1, Local = 2 };

struct DateTime {
    static constexpr std::int64_t TicksPerSecond = 10'000'000;
    static constexpr std::int64_t UnixEpoch = 621'355'968'000'000'000;  // 1970-01-01 00:00 in ticks

    std::int64_t ticks = 0;  // 100 ns since 0001-01-01 00:00
    DateTimeKind kind = DateTimeKind::Unspecified;

    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
                       DateTimeKind kind = DateTimeKind::Unspecified);
    std::int64_t ToFileTimeUtc() const;  // 100 ns since 1601-01-01 UTC
    DateTime ToUtc() const;
    DateTime ToLocal() const;
    // Local time is the device's, or this many minutes ahead of UTC where a test set them.
    static void SetUtcOffset(std::optional<int> minutes);

    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const;
    int Minute() const;
    int Second() const;

    // ISO 8601, "2019-05-04T12:30:00.1234567Z"; the fraction only when there is one.
    std::string ToIso() const;
    static std::optional<DateTime> FromIso(std::string_view text);

    friend bool operator==(const DateTime& a, const DateTime& b) { return a.ticks == b.ticks; }
    friend auto operator<=>(const DateTime& a, const DateTime& b) { return a.ticks <=> b.ticks; }
};

}  // namespace engine
