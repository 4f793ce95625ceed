/*
 * Sorts places instead of names: each name gets a series and a number from its Latin form, the
 * members of a series take the name of their lowest member, and the number decides among equals.
 */
#include "common/NameOrder.h"

#include <numeric>

#include "engine/base/Culture.h"

namespace atlas {

namespace {

// 0 for what is no number.
int FromRoman(std::string_view numeral) {
    constexpr std::string_view Digits = "IVX";
    constexpr int Values[] = {1, 5, 10};
    int number = 0, next = 0;
    // From the right, a digit below the one after it is subtracted: "XIV" counts 5, 4, 14.
    for (auto digit = numeral.rbegin(); digit != numeral.rend(); ++digit) {
        const std::size_t place = Digits.find(*digit);
        if (place == std::string_view::npos) return 0;
        const int value = Values[place];
        number += value < next ? -value : value;
        next = value;
    }
    return number;
}

struct Numbered {
    std::string name;    // that of its series' lowest number, or its own
    std::string series;  // empty: none
    int number = 0;

    explicit Numbered(const ListedName& listed) : name(listed.name) {
        // "Costa V" gives the series "Costa" and 5; "Costa vera" ends in no numeral and keeps its
        // own name.
        const std::size_t blank = listed.latin.rfind(' ');
        if (blank == std::string::npos) return;
        number = FromRoman(std::string_view(listed.latin).substr(blank + 1));
        if (number > 0) series = listed.latin.substr(0, blank);
    }
};

}  // namespace

std::vector<std::size_t> OrderOfNames(const std::vector<ListedName>& names) {
    std::vector<Numbered> entries(names.begin(), names.end());
    std::map<std::string, Numbered> lowest;  // of each series
    // Names without a series meet under the empty key, which the next loop passes over.
    for (const Numbered& entry : entries)
        if (const auto [known, isNew] = lowest.try_emplace(entry.series, entry); entry.number < known->second.number)
            known->second = entry;
    for (Numbered& entry : entries)
        if (!entry.series.empty()) entry.name = lowest.at(entry.series).name;

    std::vector<std::size_t> places(names.size());
    std::iota(places.begin(), places.end(), std::size_t{0});
    // Stable, so equal names with equal numbers keep the order they came in.
    std::ranges::stable_sort(places, [&](std::size_t a, std::size_t b) {
        const int order = engine::Culture::Current().Compare(entries[a].name, entries[b].name);
        return order != 0 ? order < 0 : entries[a].number < entries[b].number;
    });
    return places;
}

}  // namespace atlas
