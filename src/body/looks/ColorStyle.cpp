/*
 * Gives colours out in the order in which groups are first asked for: the second name in a
 * structure's hierarchy picks the palette row, the last name the column. The counters are shared
 * by all styles but the maps belong to one, so a group keeps its colour only within one style
 * object.
 */
#include "body/looks/ColorStyle.h"

#include "body/model/ModelObject.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/base/Log.h"

namespace atlas {

namespace {

constexpr std::array<std::array<engine::Color32, 4>, 4> Palette{{
    {{{236, 100, 75}, {242, 38, 19}, {217, 30, 24}, {50, 40, 27}}},
    {{{78, 205, 196}, {89, 171, 227}, {129, 207, 224}, {25, 181, 254}}},
    {{{78, 205, 196}, {135, 211, 124}, {38, 166, 91}, {27, 163, 156}}},
    {{{102, 51, 153}, {103, 65, 114}, {145, 61, 136}, {154, 18, 179}}},
}};

// The next places to hand out, for all styles together.
std::size_t nextRow = 0;
std::array<std::size_t, 4> nextColumns{};

// A known group keeps its place. A new one takes the next, and the counter runs 0, 1, 2, 3, 0, so
// places repeat after four.
std::size_t PlaceOf(std::map<std::string, std::size_t>& places, const std::string& group, std::size_t& next) {
    const auto [place, isNew] = places.try_emplace(group, next);
    if (isNew) next = (next + 1) % 4;
    return place->second;
}

}  // namespace

engine::Color ColorStyle::GetColor(const ModelObject& modelObject) {
    const AbstractObjectHierarchy* hierarchy = HierarchyWrapper::Instance().GetObjectHierarchy(modelObject);
    if (!hierarchy || hierarchy->HierarchiesList.size() <= 1) return NullColor;
    const std::size_t row = PlaceOf(_rows, engine::ToLower(hierarchy->HierarchiesList[1]), nextRow);
    const std::size_t column = PlaceOf(_columns[row], hierarchy->HierarchiesList.back(), nextColumns[row]);
    engine::LogInfo(engine::Format("taken Color index: {0} {1}", row, column));
    return Palette[row][column];
}

}  // namespace atlas
