// What tells the body systems' content apart: one line for each system, from which its tables, rows, containers and
// trees are made.
#pragma once

#include <algorithm>
#include <array>
#include <memory>
#include <string_view>

#include "content/rows/ObjectContents.h"

namespace atlas {

// The columns of a content table.
enum class ContentColumns { None, Skeletal, Connective, Muscular, Parts, PartsAndRelations };

struct ContentSystem {
    BodySystemsType type;
    std::string_view keyRoot;       // of the localized texts: "venous" in "venous_42_english"
    std::string_view contentTable;  // empty when the system has none
    ContentColumns columns;
    ContentPtr (*makeContent)();
    std::string_view hierarchyTable;  // empty when the system has none
};

template <class Content>
ContentPtr MakeContent() {
    return std::make_shared<Content>();
}

inline constexpr std::array ContentSystems = [] {
    using enum BodySystemsType;
    using Columns = ContentColumns;
    constexpr auto none = nullptr;
    return std::array{
        ContentSystem{Skeletal, "skeletalcontent", "content_skeleton", Columns::Skeletal,
                      MakeContent<SkeletalObjectContent>, "hierarchy_skeleton"},
        ContentSystem{SkeletalForamen, "", "", Columns::None, none, ""},
        ContentSystem{Connective, "joint", "content_connective", Columns::Connective,
                      MakeContent<ConnectiveObjectContent>, "hierarchy_connective"},
        ContentSystem{Muscular, "muscle", "content_muscular", Columns::Muscular, MakeContent<MuscularObjectContent>,
                      "hierarchy_muscular"},
        ContentSystem{Nervous, "nervous", "content_nervous", Columns::Parts, MakeContent<NervousObjectContent>,
                      "hierarchy_nervous"},
        ContentSystem{Digestive, "digestive", "content_digestive", Columns::PartsAndRelations,
                      MakeContent<DigestiveObjectContent>, "hierarchy_digestive"},
        ContentSystem{Respiratory, "resp", "content_respiratory", Columns::PartsAndRelations,
                      MakeContent<RespiratoryObjectContent>, "hierarchy_respiratory"},
        ContentSystem{Urogenital, "urogen", "content_urinary", Columns::PartsAndRelations,
                      MakeContent<UrogenitalObjectContent>, "hierarchy_urinary"},
        ContentSystem{Integumentary, "", "", Columns::None, none, ""},
        ContentSystem{GeneralAnatomy, "general", "content_generalanatomy", Columns::Parts,
                      MakeContent<GeneralAnatomyObjectContent>, "hierarchy_generalanatomy"},
        ContentSystem{Arterial, "arterial", "content_arterial", Columns::Parts, MakeContent<ArterialObjectContent>,
                      "hierarchy_arterial"},
        ContentSystem{Venous, "venous", "content_venous", Columns::Parts, MakeContent<VenousObjectContent>,
                      "hierarchy_venous"},
        ContentSystem{Regions, "", "", Columns::None, none, "hierarchy_regions"},
        ContentSystem{CNS, "cns", "content_cns", Columns::Parts, MakeContent<CNSObjectContent>, "hierarchy_cns"},
        ContentSystem{Endocryn, "endocrine", "content_endocryn", Columns::PartsAndRelations,
                      MakeContent<EndocrynObjectContent>, "hierarchy_endocryn"},
        ContentSystem{Sensory, "sensory", "content_sensory", Columns::Parts, MakeContent<SensoryObjectContent>,
                      "hierarchy_sensory"},
        // The lymphatic structures lie in the endocrine hierarchy.
        ContentSystem{Lymphatic, "lymphatic", "content_lymphatic", Columns::Parts, MakeContent<LymphaticObjectContent>,
                      "hierarchy_endocryn"},
    };
}();

// Every system but Unknown has its line.
constexpr const ContentSystem& ContentSystemOf(BodySystemsType type) {
    return *std::find_if(ContentSystems.begin(), ContentSystems.end(),
                         [type](const ContentSystem& system) { return system.type == type; });
}

}  // namespace atlas
