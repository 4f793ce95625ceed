/*
 * Turns a list of search results into the rows of the search list. Results are grouped by body
 * system, and each group is checked for names that need an addition to be told apart. Rows with
 * such an addition are kept only if the searched text occurs in one of their names. A header then
 * goes in front of each group that still has rows. The order matters: the full name depends on the
 * flag set during the name check, so the filter has to run after it.
 */
#include "browsing/search/GlobalSearchCellModel.h"

#include "body/model/BodyModelManager.h"
#include "browsing/systems/BodySystemIcon.h"
#include "common/LocalizationManager.h"
#include "common/NameMatch.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/base/Log.h"

namespace atlas {

namespace {

// --- what follows a name ---

bool HasGroupAbove(const ModelObject& object) {
    // A parent that is the body system itself does not count as a group, so structures directly
    // below a system get no addition.
    return object.Parent() && object.Parent()->GetBodyObjectType() != BodyObjectType::BodySystemType;
}

std::string BoneOf(const ModelObject& object) {
    const SkeletalPartPtr bone =
        HierarchyWrapper::Instance().GetSkeletalHierarchy().GetBone(object.GetNormalizedObjectId());
    return bone ? " - " + bone->DecoratedName() : "";
}

std::string SystemOf(const ModelObject& object) {
    return HasGroupAbove(object) ? " - " + Localized("BodySystem_" + engine::EnumName(object.GetBodySystem())) : "";
}

std::string ParentOf(const ModelObject& object) {
    return HasGroupAbove(object) ? " - " + object.Parent()->DecoratedName() : "";
}

// Pairs a system with the function that makes the addition for its structures: the bone for
// skeletal, the system for muscular and the parent for connective ones.
struct NameDecorator {
    BodySystemsType system;
    std::string (*ofStructure)(const ModelObject&);
};

// Null for the systems whose results stay as they are.
const NameDecorator* DecoratorOf(BodySystemsType system) {
    // Static, because the function returns a pointer into this array.
    static constexpr std::array decorators{NameDecorator{BodySystemsType::Skeletal, BoneOf},
                                           NameDecorator{BodySystemsType::Muscular, SystemOf},
                                           NameDecorator{BodySystemsType::Connective, ParentOf}};
    const auto found = std::ranges::find(decorators, system, &NameDecorator::system);
    return found == decorators.end() ? nullptr : &*found;
}

// A unit whose id is found in the body is named by its structure's system, and the row's own
// parent is then not looked at. Only units without a structure there use the text " of " plus the
// parent, and just for systems that have a decorator.
std::string ParentDecoration(const IBaseContentUnit& unit) {
    if (const ModelObjectPtr structure = BodyModelManager::Instance().FindBy(unit.ModelObjectId())) {
        const NameDecorator* decorator = DecoratorOf(structure->GetBodySystem());
        return decorator ? decorator->ofStructure(*structure) : "";
    }
    const auto* row = dynamic_cast<const BodySystemMemberContent*>(&unit);
    return row && DecoratorOf(row->GetBodySystem()) && !row->Parent.empty() ? " of " + row->Parent : "";
}

// --- rows ---

std::vector<BodySystemsType> GetSystemType(const IBaseContentUnit& unit) {
    if (const auto* structure = dynamic_cast<const ModelObject*>(&unit)) return structure->BodySystems();
    const auto* member = dynamic_cast<const IBodySystemMember*>(&unit);
    return {member ? member->GetBodySystem() : BodySystemsType::Unknown};
}

// Each system gets a row model of its own for the same unit, so the flags of one row do not affect
// its twin in another group. Units of an unknown system are logged and left out.
engine::OrderedMap<BodySystemsType, SearchRows> FilterByGroups(const ContentUnitList& results) {
    engine::OrderedMap<BodySystemsType, SearchRows> bySystem;
    for (const ContentUnitPtr& unit : results)
        for (const BodySystemsType system : GetSystemType(*unit)) {
            if (system == BodySystemsType::Unknown)
                engine::LogWarning("We got something without a group, we shouldn't add it (?)");
            else
                bySystem[system].push_back(std::make_shared<GlobalSearchCellModel>(TableViewCellType::Item, unit));
        }
    return bySystem;
}

// The title travels in the System field of an otherwise empty row, where the group cell reads it.
SearchRow HeaderOf(BodySystemsType system) {
    const auto title = AbstractObjectContent::EmptyObjectContent<AbstractObjectContent>();
    title->System = BodySystemIcon::GetNameFromSystem(system);
    return std::make_shared<GlobalSearchCellModel>(TableViewCellType::Group, title);
}

// Rows of one name need it, and whatever belongs to a bone.
void AskForParentNames(const SearchRows& rows) {
    // Keeps the first row of each name, because it can be flagged only once a second one turns up.
    // With rows A, B, A, the third flags itself and the first, and B stays plain. The raw pointers
    // hold as long as rows owns the models.
    std::unordered_map<std::string, GlobalSearchCellModel*> firstOfName;
    for (const SearchRow& row : rows) {
        const auto [first, isNew] = firstOfName.try_emplace(row->objectContent->DecoratedName(), row.get());
        if (!isNew) first->second->AddParentName = row->AddParentName = true;
        const auto* part = dynamic_cast<const SkeletalPartHierarchy*>(row->objectContent.get());
        // Parts other than the bone itself are flagged even if their name occurs once.
        if (part && part->EnumCoverType() != SkeletalPartHierarchy::CoverType::Bone) row->AddParentName = true;
    }
}

// Searches the Latin name, the full name and the other names. The full name includes the addition,
// so a text that occurs only in the bone's name also counts.
bool IsCalled(const GlobalSearchCellModel& row, std::string_view text) {
    const IBaseContentUnit& unit = *row.objectContent;
    return NameMatch::Find(unit.DecoratedLatin(), text) || NameMatch::Find(row.GetFullName(), text) ||
           NameMatch::Find(unit.OtherNames(), text);
}

}  // namespace

std::string GlobalSearchCellModel::GetFullName() const {
    return objectContent->DecoratedName() + (AddParentName ? ParentDecoration(*objectContent) : "");
}

SearchRows MakeSearchRows(const ContentUnitList& results, std::string_view searchedText) {
    SearchRows all;
    for (const auto& [system, rows] : FilterByGroups(results)) {
        AskForParentNames(rows);
        SearchRows shown;
        // Rows without an addition are taken as the search delivered them.
        std::ranges::copy_if(rows, std::back_inserter(shown),
                             [&](const SearchRow& row) { return !row->AddParentName || IsCalled(*row, searchedText); });
        // Leaves out the header as well, so no system appears with nothing below it.
        if (shown.empty()) continue;
        all.push_back(HeaderOf(system));
        all.insert(all.end(), shown.begin(), shown.end());
    }
    return all;
}

}  // namespace atlas
