// What there is to read about a structure.
#pragma once

#include <vector>

#include "content/rows/SkeletalPartHierarchy.h"
#include "state/InfoPanelContentType.h"

namespace atlas {

class ModelObject;

using CoverType = SkeletalPartHierarchy::CoverType;
using InfoPages = std::vector<InfoPanelContentType>;

InfoPages PagesOf(const ModelObject& object);
// Whether the user finds areas of this kind on a bone; for IO, whether a bone or muscle has attachments.
bool HasAreas(const ModelObject& object, CoverType kind);
bool IsBone(const ModelObject& object);  // or an opening of one

// These show one structure alone.
constexpr bool NeedsIsolation(InfoPanelContentType page) {
    return page == InfoPanelContentType::Landmarks || page == InfoPanelContentType::IO;
}
// These lead to other structures, which an isolation hides.
constexpr bool NeedsWholeBody(InfoPanelContentType page) {
    using enum InfoPanelContentType;
    return page != Unknown && page != NothingSelected && page != Brief && page != PivotSelect && !NeedsIsolation(page);
}

}  // namespace atlas
