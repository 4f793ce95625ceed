// What depends on a language and region: sorting, and dates as people write them. By ICU.
#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/DateTime.h"

namespace engine {

class Culture {
public:
    explicit Culture(std::string_view name);  // "cs-CZ"; an unknown name behaves like the root locale
    // The device's, or what a test set.
    static const Culture& Current();
    static void SetCurrent(const Culture& culture);

    const std::string& Name() const { return _name; }
    int Compare(std::string_view a, std::string_view b) const;  // <0, 0, >0, as a dictionary sorts
    // Short date with the whole year, time with seconds. What was written reads back.
    std::string DateAndTime(const DateTime& date) const;
    std::optional<DateTime> ParseDate(std::string_view text) const;

private:
    struct Icu;

    std::string _name;
    std::shared_ptr<Icu> _icu;
};

}  // namespace engine
