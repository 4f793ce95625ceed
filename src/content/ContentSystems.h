// What tells the body systems' content apart: one line for each system, from which its tables, rows, containers and
// trees are made.
#pragma once

#include <algorithm>
#include <array>
#include <memory>
#include <string_view>
#include <typeinfo>

#include "content/rows/ObjectContents.h"

namespace atlas {

// The columns of a content table.
enum class ContentColumns { None, Skeletal, Connective, Muscular, Parts, PartsAndRelations };

// The class of a table's rows.
struct ContentClass {
    // Both pointers stay null for a system without a content table, so `make` may be called only
    // where the columns are not None.
    const std::type_info* type = nullptr;
    ContentPtr (*make)() = nullptr;
};
// Ties the type of a row to the function that creates it, so that the two cannot disagree. The
// lambda captures nothing and therefore turns into a plain function pointer, which lets the whole
// entry be a constant.
template <class Content>
constexpr ContentClass ClassOf{&typeid(Content), []() -> ContentPtr { return std::make_shared<Content>(); }};

struct ContentSystem {
    BodySystemsType type;
    // Written out for each system, since it does not follow from the table's name: "urogen" goes
    // with content_urinary and "joint" with content_connective.
    std::string_view keyRoot;       // of the localized texts: "venous" in "venous_42_english"
    std::string_view contentTable;  // empty when the system has none
    ContentColumns columns;
    ContentClass content;
    std::string_view hierarchyTable;  // empty when the system has none
};

// The lambda is called on the spot, which keeps the short names of the enumerators out of the
// namespace, and the array takes its length from the lines. A new system needs just its line here,
// but columns and class must match: the readers of the part columns cast each row to PartContent,
// so a class given with Parts or PartsAndRelations has to derive from it.
inline constexpr std::array ContentSystems = [] {
    using enum BodySystemsType;
    using Columns = ContentColumns;
    // For systems without content rows. Such a system can still have a hierarchy, as Regions does.
    constexpr ContentClass none;
    return std::array{
        ContentSystem{Skeletal, "skeletalcontent", "content_skeleton", Columns::Skeletal,
                      ClassOf<SkeletalObjectContent>, "hierarchy_skeleton"},
        ContentSystem{SkeletalForamen, "", "", Columns::None, none, ""},
        ContentSystem{Connective, "joint", "content_connective", Columns::Connective, ClassOf<ConnectiveObjectContent>,
                      "hierarchy_connective"},
        ContentSystem{Muscular, "muscle", "content_muscular", Columns::Muscular, ClassOf<MuscularObjectContent>,
                      "hierarchy_muscular"},
        ContentSystem{Nervous, "nervous", "content_nervous", Columns::Parts, ClassOf<NervousObjectContent>,
                      "hierarchy_nervous"},
        ContentSystem{Digestive, "digestive", "content_digestive", Columns::PartsAndRelations,
                      ClassOf<DigestiveObjectContent>, "hierarchy_digestive"},
        ContentSystem{Respiratory, "resp", "content_respiratory", Columns::PartsAndRelations,
                      ClassOf<RespiratoryObjectContent>, "hierarchy_respiratory"},
        ContentSystem{Urogenital, "urogen", "content_urinary", Columns::PartsAndRelations,
                      ClassOf<UrogenitalObjectContent>, "hierarchy_urinary"},
        ContentSystem{Integumentary, "", "", Columns::None, none, ""},
        ContentSystem{GeneralAnatomy, "general", "content_generalanatomy", Columns::Parts,
                      ClassOf<GeneralAnatomyObjectContent>, "hierarchy_generalanatomy"},
        ContentSystem{Arterial, "arterial", "content_arterial", Columns::Parts, ClassOf<ArterialObjectContent>,
                      "hierarchy_arterial"},
        ContentSystem{Venous, "venous", "content_venous", Columns::Parts, ClassOf<VenousObjectContent>,
                      "hierarchy_venous"},
        ContentSystem{Regions, "", "", Columns::None, none, "hierarchy_regions"},
        ContentSystem{CNS, "cns", "content_cns", Columns::Parts, ClassOf<CNSObjectContent>, "hierarchy_cns"},
        ContentSystem{Endocryn, "endocrine", "content_endocryn", Columns::PartsAndRelations,
                      ClassOf<EndocrynObjectContent>, "hierarchy_endocryn"},
        ContentSystem{Sensory, "sensory", "content_sensory", Columns::Parts, ClassOf<SensoryObjectContent>,
                      "hierarchy_sensory"},
        // The lymphatic structures lie in the endocrine hierarchy.
        ContentSystem{Lymphatic, "lymphatic", "content_lymphatic", Columns::Parts, ClassOf<LymphaticObjectContent>,
                      "hierarchy_endocryn"},
    };
}();

// Every system but Unknown has its line.
constexpr const ContentSystem& ContentSystemOf(BodySystemsType type) {
    // The search result is dereferenced without a test for the end, so the type must have a line,
    // and Unknown is not allowed as an argument. The position of a line does not matter as long as
    // no type comes twice, since the first match is taken. The reference points into the constant
    // array and stays valid for the whole run.
    return *std::find_if(ContentSystems.begin(), ContentSystems.end(),
                         [type](const ContentSystem& system) { return system.type == type; });
}

}  // namespace atlas
