#include "engine/fields/Enums.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace engine {

EnumInfo::EnumInfo(std::vector<Enumerator> enumerators, EnumMarks marks)
    : _enumerators(std::move(enumerators)), _marks(std::move(marks)) {
    std::stable_sort(_enumerators.begin(), _enumerators.end(), [](const Enumerator& a, const Enumerator& b) {
        return static_cast<std::uint64_t>(a.value) < static_cast<std::uint64_t>(b.value);
    });
}

std::string EnumInfo::NameOf(std::int64_t value) const {
    for (const Enumerator& enumerator : _enumerators)
        if (enumerator.value == value) return std::string(enumerator.name);
    return ToText(value);
}

std::optional<std::int64_t> EnumInfo::ValueOf(std::string_view name) const {
    const std::string wanted = Trim(name);
    for (const Enumerator& enumerator : _enumerators)
        if (enumerator.name == wanted) return enumerator.value;
    return ParseInt64(wanted);
}

}  // namespace engine
