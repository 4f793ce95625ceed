// The pages of the information panel.
#pragma once

#include <boost/describe.hpp>

namespace atlas {

// Numbers the pages and describes them to Boost, which makes their names available at run time.
// The explicit numbers keep a page's value when another is put between.
enum class InfoPanelContentType {
    Unknown = 0,
    NothingSelected = 1,
    Brief = 2,
    Landmarks = 3,
    ConnectiveJoint = 4,
    MuscleGroup = 5,
    PivotSelect = 6,
    Hierarchy = 7,
    IO = 8,
    UrogenitalGroup = 9,
    RespiratoryGroup = 10,
    GeneralGroup = 11,
    DigestiveGroup = 12,
    ArterialGroup = 13,
    VenousGroup = 14,
    NervousGroup = 15,
    CNSGroup = 16,
    Related = 17,
    EndocrynGroup = 18,
};
// A page missing from this list would still compile but be absent from the description.
BOOST_DESCRIBE_ENUM(InfoPanelContentType, Unknown, NothingSelected, Brief, Landmarks, ConnectiveJoint, MuscleGroup,
                    PivotSelect, Hierarchy, IO, UrogenitalGroup, RespiratoryGroup, GeneralGroup, DigestiveGroup,
                    ArterialGroup, VenousGroup, NervousGroup, CNSGroup, Related, EndocrynGroup)

}  // namespace atlas
