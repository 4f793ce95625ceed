/*
 * Works out which pages a structure offers. A fixed list for its body system comes first, and
 * PagesOf then appends the pages that depend on the structure's own data: parts, attachments and
 * relations. HasAreas and IsBone, on which this rests, also serve callers elsewhere, such as the
 * row of tabs for a bone's parts.
 */
#include "info/OfferedPages.h"

#include "body/model/ModelObject.h"
#include "common/UserManager.h"
#include "content/trees/SkeletalPartsTree.h"
#include "parts/Attachments.h"
#include "parts/related/RelatedRows.h"

namespace atlas {

namespace {

using enum InfoPanelContentType;

InfoPages PagesOfSystem(BodySystemsType system) {
    using System = BodySystemsType;
    // Built at the first call and shared afterwards. The result is a copy, so PagesOf can append
    // to it without changing the table.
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
    // A system without an entry still gets its text and the hierarchy, but no PivotSelect.
    return found == pages.end() ? InfoPages{Brief, Hierarchy} : found->second;
}

// Landmarks and openings alone make no page, but an administrator gets back to every row.
bool HasPartsPage(const ModelObject& bone) {
    return HasAreas(bone, CoverType::Part) || HasAreas(bone, CoverType::Surface) ||
           (UserManager::IsCurrentUserAdmin() && HasAreas(bone, CoverType::All));
}

bool HasRelations(const AbstractObjectContent& content) {
    const auto hasAny = [](const std::vector<std::string>& ids) {
        // One listed id in one of the three fields is enough. Ids that RelatedRows does not list
        // do not count, so they alone do not bring up the page.
        return std::ranges::any_of(ids, &RelatedRows::IsListed);
    };
    return hasAny(content.BloodSupply) || hasAny(content.Innervation) || hasAny(content.Syntopy);
}

}  // namespace

InfoPages PagesOf(const ModelObject& object) {
    // A bone with surfaces and attachments but no listed relations ends up with Brief,
    // PivotSelect, Hierarchy, Landmarks, IO. A muscle can get IO too, but not Landmarks.
    InfoPages pages = PagesOfSystem(object.GetParentSystemType());
    const bool isBone = IsBone(object);
    const bool isMuscle = object.GetParentSystemType() == BodySystemsType::Muscular;
    if (isBone && HasPartsPage(object)) pages.push_back(Landmarks);
    if ((isBone || isMuscle) && HasAreas(object, CoverType::IO)) pages.push_back(IO);
    if (HasRelations(*object.Texts())) pages.push_back(Related);
    return pages;
}

bool HasAreas(const ModelObject& object, CoverType kind) {
    // Attachments come from a source of their own; the other kinds are looked up in the tree of
    // parts.
    return kind == CoverType::IO ? !Attachments::Of(object).empty() : SkeletalPartsTree::ListsAny(object, kind);
}

bool IsBone(const ModelObject& object) {
    const BodySystemsType system = object.GetParentSystemType();
    return system == BodySystemsType::Skeletal || system == BodySystemsType::SkeletalForamen;
}

}  // namespace atlas
