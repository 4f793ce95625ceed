/*
 * Gives content rows their colours and the keys under which their texts are found. The choices
 * rest on the class of a row: headlines go by dynamic_cast, so subclasses count, while names of
 * learning lists compare the exact type.
 */
#include "content/rows/ObjectContents.h"

#include "common/Constants.h"
#include "common/LocalizationManager.h"
#include "common/Utils3D.h"
#include "content/ContentSystems.h"
#include "content/rows/SkeletalPartHierarchy.h"

namespace atlas {

// The only place that writes the two fields, which keeps text and colour in step. The colour is
// read from the member because hex has been moved from by then.
void IBodySystemMemberPart::SetColorHex(std::string hex) {
    _colorHex = std::move(hex);
    _color = Utils3D::HexToColor(_colorHex);
}

std::string_view BodySystemMemberContent::LocalizationKeyRoot() const {
    return ContentSystemOf(GetBodySystem()).keyRoot;
}

// NullColor stands for "no colour of its own"; such a row falls back to the colour of the base
// class.
engine::Color ColoredContent::GetColor() const {
    return engine::Same(PartColor(), NullColor) ? AbstractObjectContent::GetColor() : PartColor();
}

// --- what the interface calls the texts of a kind of content ---

namespace {
template <class Content>
bool Is(const AbstractObjectContent* content) {
    return dynamic_cast<const Content*>(content) != nullptr;
}
}  // namespace

// The blank after "dens" matters: "Dens caninus" is a tooth, a bare "Dens" is not.
bool IsTooth(const AbstractObjectContent& content) { return engine::ToLower(content.Latin()).starts_with("dens "); }

// A null content fails every cast and gets "Default". IsTooth may dereference the pointer only
// because a cast has succeeded just before it. An attachment of a muscle is a
// SkeletalPartHierarchy too and so comes under the bones.
engine::OptionalText GetGeneralDescriptionHeadline(const AbstractObjectContent* content) {
    std::string_view kind = "Default";
    if (Is<MuscularObjectContent>(content))
        kind = "Muscles";
    else if (Is<ConnectiveObjectContent>(content))
        kind = "Joints";
    else if (Is<UrogenitalObjectContent>(content))
        kind = "Urogenital";
    else if (Is<RespiratoryObjectContent>(content))
        kind = "Respiratory";
    else if (Is<DigestiveObjectContent>(content))
        kind = "Digestive";
    else if (Is<SkeletalPartHierarchy>(content) || Is<SkeletalObjectContent>(content))
        kind = IsTooth(*content) ? "Teeth" : "Bones";
    return LocalizationManager::Instance().Get("GeneralDescription_Headline_" + std::string(kind));
}

// Inheritance plays no part here: the type of HierarchyIO, though derived from
// SkeletalPartHierarchy, gets the default name.
engine::OptionalText GetLearningMainListName(std::type_index contentType) {
    if (contentType == typeid(ConnectiveObjectContent))
        return LocalizationManager::Instance().Get("Learning_List_Joints");
    if (contentType == typeid(SkeletalPartHierarchy)) return LocalizationManager::Instance().Get("Learning_List_Bones");
    if (contentType == typeid(MuscularObjectContent))
        return LocalizationManager::Instance().Get("Learning_List_Muscles");
    return LocalizationManager::Instance().Get("Learning_List_Default");
}

}  // namespace atlas
