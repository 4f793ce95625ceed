// The regions of the body that can be isolated, as sets of bits.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Text.h"
#include "engine/fields/Enums.h"

namespace atlas {

enum class IsolatedRegionEnum {
    Unknown = 0,
    HeadAndNeck = 1,
    Abdomen = 2,
    Back = 4,
    Thorax = 8,
    LowerLimb = 16,
    UpperLimb = 32,
    Pelvis = 64,
};
BOOST_DESCRIBE_ENUM(IsolatedRegionEnum, Unknown, HeadAndNeck, Abdomen, Back, Thorax, LowerLimb, UpperLimb, Pelvis)

namespace IsolatedRegionHelper {

// From names joined by ",". An unknown name is logged and adds nothing.
int GetIsolatedRegion(std::string_view list);
IsolatedRegionEnum GetIsolatedRegionEnum(std::string_view region);
std::vector<IsolatedRegionEnum> List();
// Of a single region; none when the current language lacks it.
engine::OptionalText GetLocalizedName(IsolatedRegionEnum region);

}  // namespace IsolatedRegionHelper

}  // namespace atlas
