#include "info/OfferedPages.h"

#include "body/model/ModelObject.h"
#include "content/registry/ContentWrapper.h"
#include "content/registry/HierarchyWrapper.h"

namespace atlas {

namespace {

using enum InfoPanelContentType;

InfoPages PagesOfSystem(BodySystemsType system) {
    using System = BodySystemsType;
    static const std::map<System, InfoPages> pages{
        {System::Skeletal, {Brief, PivotSelect, Hierarchy}},
        {System::SkeletalForamen, {Brief, PivotSelect, Hierarchy}},
        {System::Muscular, {Brief, MuscleGroup, PivotSelect, Hierarchy}},
        {System::Connective, {Brief, ConnectiveJoint, PivotSelect, Hierarchy}},
        {System::Urogenital, {Brief, PivotSelect, Hierarchy, UrogenitalGroup}},
        {System::Respiratory, {Brief, PivotSelect, Hierarchy, RespiratoryGroup}},
        {System::Digestive, {Brief, PivotSelect, Hierarchy, DigestiveGroup}},
        {System::Arterial, {Brief, PivotSelect, Hierarchy, ArterialGroup}},
        {System::Venous, {Brief, PivotSelect, Hierarchy, VenousGroup}},
        {System::Nervous, {Brief, PivotSelect, Hierarchy, NervousGroup}},
        {System::CNS, {Brief, PivotSelect, Hierarchy, CNSGroup}},
        {System::Endocryn, {Brief, PivotSelect, Hierarchy, EndocrynGroup}},
        {System::GeneralAnatomy, {Brief, PivotSelect, Hierarchy, GeneralGroup}},
    };
    const auto found = pages.find(system);
    return found == pages.end() ? InfoPages{Brief, Hierarchy} : found->second;
}

bool HasRelations(const AbstractObjectContent& content) {
    return !content.BloodSupply.empty() || !content.Innervation.empty() || !content.Syntopy.empty();
}

}  // namespace

InfoPages PagesOf(const ModelObject& object) {
    InfoPages pages = PagesOfSystem(object.GetParentSystemType());
    const bool isBone = IsBone(object);
    const bool isMuscle = object.GetParentSystemType() == BodySystemsType::Muscular;
    if (isBone && (HasAreas(object, CoverType::Part) || HasAreas(object, CoverType::Surface)))
        pages.push_back(Landmarks);
    if ((isBone || isMuscle) && HasAreas(object, CoverType::IO)) pages.push_back(IO);
    if (HasRelations(*object.Texts())) pages.push_back(Related);
    return pages;
}

bool HasAreas(const ModelObject& object, CoverType kind) {
    if (kind == CoverType::IO) {
        const HierarchyIOList* attachments = ContentWrapper::Instance().GetIOContent(object);
        return attachments && !attachments->empty();
    }
    const SkeletalPartList& areas =
        HierarchyWrapper::Instance().GetSkeletalHierarchy().GetPartsAndSurfaces(object.GetNormalizedObjectId());
    return std::any_of(areas.begin(), areas.end(),
                       [&](const SkeletalPartPtr& area) { return area->EnumCoverType() == kind; });
}

bool IsBone(const ModelObject& object) {
    const BodySystemsType system = object.GetParentSystemType();
    return system == BodySystemsType::Skeletal || system == BodySystemsType::SkeletalForamen;
}

}  // namespace atlas
