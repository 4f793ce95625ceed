/*
 * Gathers the content rows of one body system into trees of groups and writes them out as rich
 * text. On the main path, GetContentText checks that the structure's row belongs to the system,
 * has the tree of its group built, and lists the flattened nodes one by one under a heading.
 * Connective structures go their own way over sibling rows, and muscles get further paragraphs
 * after the list. The functions share no changing state; rows come from the content registry, and
 * the text functions log a structure that has no row of the system.
 */
#include "pages/texts/BriefContentBuilder.h"

#include "body/model/ModelObject.h"
#include "common/LocalizationManager.h"
#include "content/registry/ContentWrapper.h"
#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/base/Log.h"
#include "pages/rows/RowSystems.h"

namespace atlas {

using engine::Format;

namespace {

// A missing container or an empty main group gives the static empty list, so the returned
// reference stays valid after the call.
const ContentList& RowsOfMainGroup(BodySystemsType system, std::string_view mainGroup) {
    static const ContentList none;
    const IContent* container = ContentWrapper::Instance().GetContent(system);
    return container && !mainGroup.empty() ? container->GetSubGroupObjects(mainGroup) : none;
}

// Gives the structure's row only if the system's own check accepts it, so callers need a single
// null test for structures of another system. The pointer does not own the row.
const AbstractObjectContent* ContentOf(BodySystemsType system, const ModelObject& modelObject) {
    const AbstractObjectContent* content = modelObject.Texts().get();
    return RowSystemOf(system)->holds(content) ? content : nullptr;
}

std::string ReportOtherSystem(BodySystemsType system, const ModelObject& modelObject) {
    using enum BodySystemsType;
    // Each word brings its trailing blank, so a system outside the table leaves no gap: Venous
    // gives "there is no venous object content for: ...", Arterial "there is no object content
    // for: ...".
    constexpr std::pair<BodySystemsType, std::string_view> Words[] = {
        {CNS, "cns "}, {Connective, "connective "}, {Muscular, "muscular "}, {Nervous, "nervous "}, {Venous, "venous "},
    };
    std::string_view word;
    for (const auto& [type, itsWord] : Words)
        if (type == system) word = itsWord;
    const std::string error = Format("there is no {0}object content for: {1}", word, modelObject.ObjectId());
    engine::LogError(error);
    return error;
}

// Writes a node as up to three lines: number with name, Latin name, description. The node must
// have content, since it is dereferenced at once.
std::string ListEntry(const TreeNode& node, std::string_view objectId, bool isJoint) {
    const AbstractObjectContent& content = *node.Content();
    const std::string key = node.CustomHierarchy();
    // Two blanks for each level, counted by the dots in the number: "1" is indented by 2, "1.2.3"
    // by 2 * (1 + 2) = 6. Latin name and description take it twice.
    const std::string indent(2 * (1 + static_cast<std::size_t>(std::count(key.begin(), key.end(), '.'))), ' ');
    std::string text;
    if (!content.Name().empty()) {
        // The id stands before the indent: row 57 with number "1.2" begins with "57 " and then
        // four blanks. Joints and rows with only a Latin name go without it.
        if (!isJoint) text = engine::ToText(content.DbId) + " ";
        text += Format("{0}<b>{1} {2}</b>\n", indent, key, content.DecoratedName());
        if (!content.Latin().empty()) text += Format("{0}{0}<i>{1}</i>\n", indent, content.DecoratedLatin());
    } else if (!content.Latin().empty()) {
        text = Format("{0}<b>{1} {2}</b>\n", indent, key, content.DecoratedLatin());
    } else {
        // This id is that of the structure the list was asked for, the same for each entry; the
        // node's own details go to the log.
        text = Format("{0}<b>{1}(missing content in db)</b>\n", indent, objectId);
        engine::LogError(Format(
            "there is no english, neither latin name for object id{0}: '{1}' content: '' latin: '' description: '{2}', "
            "c: '{3}'",
            isJoint ? " connective" : "", objectId, content.EnglishDescription(), content.CustomHierarchy));
        engine::LogError(node.ToDebugString());
    }
    const std::string description = node.GetDescription();
    return description.empty() ? text : text + indent + indent + description + "\n";
}

std::string ListGroup(const ITreeWrapper& tree, const AbstractObjectContent& content, std::string_view objectId,
                      bool isJoint) {
    std::string text = "<b>" + engine::ToUpper(content.MainGroup) + "</b>\n";
    for (const TreePtr<TreeNode>& node : tree.GetFlattenList()) text += ListEntry(*node, objectId, isJoint);
    return text;
}

std::string WithoutGroup(const AbstractObjectContent& content, std::string_view tabreloPage) {
    return Format("{0} tabrelo page: {1}", content.EnglishDescription(), tabreloPage);
}

}  // namespace

// --- trees ---

std::shared_ptr<ITreeWrapper> BriefContentBuilder::GetGroupTree(BodySystemsType system, std::string_view mainGroup,
                                                                const engine::OptionalText& subGroup,
                                                                bool isFullExpanded) {
    // A copy, so that erasing rows below leaves the list behind the reference untouched.
    ContentList rows = RowsOfMainGroup(system, mainGroup);
    // Without a sub group all rows stay. With one, rows that name none are dropped too, so a sub
    // group of empty text would leave nothing.
    if (subGroup)
        std::erase_if(rows, [&](const ContentPtr& row) { return row->SubGroup.empty() || row->SubGroup != *subGroup; });
    engine::LogInfo(Format("rows of the group {0}: {1}", mainGroup, rows.size()));
    return rows.empty() ? nullptr : RowSystemOf(system)->makeTree(rows, isFullExpanded);
}

std::shared_ptr<ITreeWrapper> BriefContentBuilder::GetGroupTree(BodySystemsType system, const ModelObject& modelObject,
                                                                bool isFullExpanded) {
    const AbstractObjectContent* content = ContentOf(system, modelObject);
    if (!content) return nullptr;
    // An empty sub group is passed on as none, which keeps the whole main group instead of
    // filtering out every row.
    const auto subGroup = content->SubGroup.empty() ? engine::OptionalText() : content->SubGroup;
    return GetGroupTree(system, content->MainGroup, subGroup, isFullExpanded);
}

std::shared_ptr<ITreeWrapper> BriefContentBuilder::GetTreeOfSiblings(BodySystemsType system,
                                                                     const AbstractObjectContent& content) {
    ContentList rows = RowsOfMainGroup(system, content.MainGroup);
    // Compares exactly: content without a sub group finds only the rows that lack one, where
    // GetGroupTree would take the whole main group. An empty result still goes to makeTree;
    // GetConnectiveContentText detects it by counting nodes.
    std::erase_if(rows, [&](const ContentPtr& row) { return row->SubGroup != content.SubGroup; });
    return RowSystemOf(system)->makeTree(rows, true);
}

// --- texts ---

std::string BriefContentBuilder::GetOwnText(const AbstractObjectContent& content, std::string_view format) {
    std::string text = content.EnglishDescription();
    // The format is applied to the headline alone, and the section's text follows it as it is. An
    // empty section drops out together with its headline.
    if (const std::string notes = content.ClinicalNotes(); !notes.empty())
        text += Format(format, LocalizationManager::Instance().GetClinicalNotesHeadline()) + notes;
    if (const std::string general = content.GeneralDescription(); !general.empty())
        text += Format(format, GetGeneralDescriptionHeadline(&content)) + general;
    return text;
}

std::string BriefContentBuilder::GetContentText(BodySystemsType system, const ModelObject& modelObject) {
    const AbstractObjectContent* content = ContentOf(system, modelObject);
    if (!content) return ReportOtherSystem(system, modelObject);
    // Joints leave here, before GetGroupTree, because their list holds exact siblings and shows no
    // database ids.
    if (system == BodySystemsType::Connective)
        return GetConnectiveContentText(*content, modelObject.ObjectId(), content->TabreloPage);
    const std::shared_ptr<ITreeWrapper> tree = GetGroupTree(system, modelObject, false);
    // There is no tree when the main group is empty or has no rows; the structure is then
    // described alone.
    if (!tree) return WithoutGroup(*content, content->TabreloPage);
    TreeBuilding::PrintDebug("", *tree->GetRoot(), nullptr);
    const std::string text = ListGroup(*tree, *content, modelObject.ObjectId(), false);
    // The list covers the group, the added paragraphs only the chosen muscle.
    if (system == BodySystemsType::Muscular) return text + "<br><br>" + GetMuscularDescriptionText(modelObject);
    return system == BodySystemsType::Urogenital ? text + "<br><br>" : text;
}

std::string BriefContentBuilder::GetConnectiveContentText(const AbstractObjectContent& objectContent,
                                                          std::string_view modelObjectId,
                                                          std::string_view tabreloPage) {
    const std::shared_ptr<ITreeWrapper> tree = GetTreeOfSiblings(BodySystemsType::Connective, objectContent);
    const std::size_t count = tree->GetFlattenList().size();
    engine::LogInfo("connective content objcets loaded: " + engine::ToText(count));
    return count == 0 ? WithoutGroup(objectContent, tabreloPage) : ListGroup(*tree, objectContent, modelObjectId, true);
}

std::string BriefContentBuilder::GetMuscularDescriptionText(const ModelObject& modelObject) {
    // The order here is the order of the paragraphs. A kind without text is skipped along with its
    // heading.
    constexpr std::pair<ContentText, std::string_view> Paragraphs[] = {
        {ContentText::GeneralDescription, "General Description"},
        {ContentText::Origin, "Origin"},
        {ContentText::Insertion, "Insertion"},
        {ContentText::Function, "Function"},
        {ContentText::Innervation, "Innervation"},
    };
    const AbstractObjectContent* muscle = ContentOf(BodySystemsType::Muscular, modelObject);
    if (!muscle) {
        engine::LogError("no content for muscular content object: " + modelObject.ObjectId());
        return "";
    }
    std::string text = muscle->EnglishDescription();
    for (const auto& [kind, heading] : Paragraphs)
        if (const std::string value = muscle->Text(kind); !value.empty())
            text += Format("<b>{0}</b>\n{1}\n\n", heading, value);
    return text;
}

std::string BriefSkeletalContentBuilder::GetSkeletalContentText(const ModelObject& modelObject,
                                                                std::string_view format) {
    // The cast gives null for missing texts as well as for a row of another kind, so both cases
    // end in the same log entry and an empty text.
    if (const auto* bone = dynamic_cast<const SkeletalObjectContent*>(modelObject.Texts().get()))
        return BriefContentBuilder::GetOwnText(*bone, format);
    engine::LogError("no content for skeletal content object: " + modelObject.ObjectId());
    return "";
}

std::string BriefSkeletalContentBuilder::GetSkeletalContentText(const SkeletalPartHierarchy* skeletalContent,
                                                                std::string_view format) {
    if (skeletalContent) return BriefContentBuilder::GetOwnText(*skeletalContent, format);
    engine::LogError("no content for skeletal content object");
    return "";
}

}  // namespace atlas
