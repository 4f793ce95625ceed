/*
 * Turns the region names of the database into bits and the bits back into names for the interface.
 * One table, Regions, drives every lookup here, so a new region needs a row in it as well as an
 * enum value. Names are compared trimmed and in lower case, while failures are logged and never
 * thrown.
 */
#include "content/rows/IsolatedRegions.h"

#include "common/LocalizationManager.h"
#include "engine/base/Log.h"

namespace atlas::IsolatedRegionHelper {

namespace {

struct RegionWords {
    IsolatedRegionEnum region;
    std::string_view name;  // in the database
    AnatomyLocalizationKeys key;
};

// The names must stay in lower case, because the text looked up is lowered first. List() hands the
// regions out in this order.
constexpr std::array Regions{
    RegionWords{IsolatedRegionEnum::HeadAndNeck, "head and neck", AnatomyLocalizationKeys::IsolatedRegion_HeadAndNeck},
    RegionWords{IsolatedRegionEnum::Abdomen, "abdomen", AnatomyLocalizationKeys::IsolatedRegion_Abdomen},
    RegionWords{IsolatedRegionEnum::Back, "back", AnatomyLocalizationKeys::IsolatedRegion_Back},
    RegionWords{IsolatedRegionEnum::Thorax, "thorax", AnatomyLocalizationKeys::IsolatedRegion_Thorax},
    RegionWords{IsolatedRegionEnum::LowerLimb, "lower limb", AnatomyLocalizationKeys::IsolatedRegion_LowerLimb},
    RegionWords{IsolatedRegionEnum::UpperLimb, "upper limb", AnatomyLocalizationKeys::IsolatedRegion_UpperLimb},
    RegionWords{IsolatedRegionEnum::Pelvis, "pelvis", AnatomyLocalizationKeys::IsolatedRegion_Pelvis},
};

}  // namespace

int GetIsolatedRegion(std::string_view list) {
    int regions = 0;
    // "Back, thorax" gives 4 | 8 = 12; the blank after the comma is trimmed in
    // GetIsolatedRegionEnum. An unknown name comes back as 0 and so leaves the other bits alone.
    // An empty list means no region and logs nothing.
    if (!list.empty())
        for (const std::string& region : engine::Split(list, ","))
            regions |= static_cast<int>(GetIsolatedRegionEnum(region));
    return regions;
}

IsolatedRegionEnum GetIsolatedRegionEnum(std::string_view region) {
    const std::string name = engine::ToLower(engine::Trim(region));
    for (const RegionWords& words : Regions)
        if (words.name == name) return words.region;
    engine::LogError("Unknown isolated region for string: " + std::string(region));
    return IsolatedRegionEnum::Unknown;
}

std::vector<IsolatedRegionEnum> List() {
    std::vector<IsolatedRegionEnum> regions;
    for (const RegionWords& words : Regions) regions.push_back(words.region);
    return regions;
}

// Compares whole values, not bits: a set such as 12 matches no row and, like Unknown, is logged
// and ends at the fallback.
engine::OptionalText GetLocalizedName(IsolatedRegionEnum region) {
    for (const RegionWords& words : Regions)
        if (words.region == region) return LocalizationManager::Instance().Get(words.key);
    engine::LogError("can not find translation for isolated regin: " + engine::EnumName(region));
    return engine::EnumName(region);
}

}  // namespace atlas::IsolatedRegionHelper
