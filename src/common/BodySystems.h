// The vocabulary of the body: its systems, how an object is displayed, sides and sexes. The numbers are stored in
// bookmarks and authored in the content database.
#pragma once

#include "engine/fields/Enums.h"

namespace atlas {

enum class BodySystemsType {
    Unknown = 0,
    Skeletal = 1,
    SkeletalForamen = 2,
    Connective = 3,
    Muscular = 4,
    Nervous = 5,
    Digestive = 6,
    Respiratory = 7,
    Urogenital = 8,
    Integumentary = 9,
    GeneralAnatomy = 10,
    Arterial = 11,
    Venous = 12,
    Regions = 13,
    CNS = 14,
    Endocryn = 15,
    Sensory = 16,
    Lymphatic = 17,
};
BOOST_DESCRIBE_ENUM(BodySystemsType, Unknown, Skeletal, SkeletalForamen, Connective, Muscular, Nervous, Digestive,
                    Respiratory, Urogenital, Integumentary, GeneralAnatomy, Arterial, Venous, Regions, CNS, Endocryn,
                    Sensory, Lymphatic)
inline engine::EnumMarks MarksOf(BodySystemsType) { return {.storedName = "Somavista.App.Model.Body.BodySystemsType"}; }

// How an object is displayed. "Others" are what was hidden or faded as all others but the selected.
enum class SelectionType {
    Default = 0,
    Previous = 1,
    Selected = 2,
    SelectedFade = 3,
    Hide = 4,
    HideOthers = 5,
    HideAllOthers = 6,
    Fade = 7,
    FadeOthers = 8,
    ShowOthers = 9,
    SelectedFadeOthers = 10,  // never stored
};
BOOST_DESCRIBE_ENUM(SelectionType, Default, Previous, Selected, SelectedFade, Hide, HideOthers, HideAllOthers, Fade,
                    FadeOthers, ShowOthers, SelectedFadeOthers)
inline engine::EnumMarks MarksOf(SelectionType) {
    return {.storedName = "Somavista.App.Model.Body.ObjectSelection.SelectionType"};
}

// The same display without the mark of what is selected, and with it.
constexpr SelectionType WithoutMark(SelectionType type) {
    switch (type) {
        case SelectionType::Selected:
            return SelectionType::Default;
        case SelectionType::SelectedFade:
            return SelectionType::Fade;
        case SelectionType::SelectedFadeOthers:
            return SelectionType::FadeOthers;
        default:
            return type;
    }
}
constexpr SelectionType WithMark(SelectionType type, bool isSelected) {
    if (!isSelected) return type;
    switch (type) {
        case SelectionType::Default:
            return SelectionType::Selected;
        case SelectionType::Fade:
            return SelectionType::SelectedFade;
        case SelectionType::FadeOthers:
            return SelectionType::SelectedFadeOthers;
        default:
            return type;
    }
}
constexpr bool IsSelectedType(SelectionType type) { return WithoutMark(type) != type; }
constexpr bool IsFadedType(SelectionType type) {
    return WithoutMark(type) == SelectionType::Fade || WithoutMark(type) == SelectionType::FadeOthers;
}
constexpr bool IsHiddenType(SelectionType type) {
    return type == SelectionType::Hide || type == SelectionType::HideOthers;
}

// How a bone or muscle shows its parts.
enum class SpecialSelection {
    Default = 0,
    Parts = 1,
    Surfaces = 2,
    Landmarks = 3,
    Foramen = 4,
    SurfaceOnly = 5,
    PartOnly = 6,
    InsertionOrigin = 7,
    InsertionOriginOnly = 8,
};
BOOST_DESCRIBE_ENUM(SpecialSelection, Default, Parts, Surfaces, Landmarks, Foramen, SurfaceOnly, PartOnly,
                    InsertionOrigin, InsertionOriginOnly)

enum class BodyObjectType {
    Unknown = 0,
    ModelObjectType = 1,
    BodyRegionType = 2,
    BodySystemType = 3,
    RootBodyModel = 4
};
BOOST_DESCRIBE_ENUM(BodyObjectType, Unknown, ModelObjectType, BodyRegionType, BodySystemType, RootBodyModel)

enum class BodyObjectPosition { Unknown = 0, Left = 1, Center = 2, Right = 3 };
BOOST_DESCRIBE_ENUM(BodyObjectPosition, Unknown, Left, Center, Right)

// The sex filter as bookmarks store it.
enum class Sex { Male = 0, Female = 1, Neutral = 2 };
BOOST_DESCRIBE_ENUM(Sex, Male, Female, Neutral)
inline engine::EnumMarks MarksOf(Sex) { return {.storedName = "Somavista.App.SexObjectDataManager+Sex"}; }

// The systems whose objects offer a pronunciation sound.
constexpr bool HasSounds(BodySystemsType system) { return system == BodySystemsType::Skeletal; }
// Every system except Unknown and SkeletalForamen.
constexpr bool IsImplemented(BodySystemsType system) {
    return system != BodySystemsType::Unknown && system != BodySystemsType::SkeletalForamen;
}

}  // namespace atlas
