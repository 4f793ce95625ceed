/*
 * Turns a tree of content rows into one long rich text and later finds where its entries lie.
 * GetContentText_Pro picks the tree, for bones from their parts and otherwise from sibling rows,
 * and passes its flattened nodes to an EntryWriter, which appends headings and entries to a model.
 * Each entry gets an anchor line in the text and a node in ListNodes, in the same order. After a
 * label has laid out the text, FindPositions looks up those anchors, so the n-th position belongs
 * to the n-th node.
 */
#include "pages/texts/LearningTexts.h"

#include "body/model/BodyModelManager.h"
#include "content/trees/SkeletalPartsTree.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "pages/rows/RowSystems.h"
#include "pages/texts/BriefContentBuilder.h"

namespace atlas {

using engine::Format;

namespace {

// Without the blanks around it and the dash before it.
std::string BareLine(std::string_view line) {
    const std::string text = engine::Trim(line);
    // One dash is removed at most. Its own size is used because the longer dash takes several
    // bytes in UTF-8.
    for (const std::string_view dash : {"-", "–"})
        if (text.starts_with(dash)) return engine::Trim(text.substr(dash.size()));
    return text;
}

// Serves a single text: Write must be called in the order of the flattened tree, since indents
// depend on the depth before, and Take moves the model out at the end.
class EntryWriter {
public:
    EntryWriter(BodySystemsType system, LearningTextSpacing spacing) : _system(system), _spacing(spacing) {}

    void Write(const TreePtr<TreeNode>& node) {
        _model.Text += "\n";
        // Outside the skeleton, the two upper levels are headings, which get neither an anchor nor
        // a place in ListNodes. A node without content goes on as an entry, so that the gap is
        // reported.
        if (!IsBone() && node->Depth() <= 2 && node->Content()) return WriteHeading(*node);
        // Anchor and list node must be added together, or later lookups would shift to a wrong
        // entry. This comes before the check for gaps, so an entry with an error keeps its pair.
        _model.Text += LearningTexts::GetAnchor();
        _model.ListNodes.push_back(node);
        WriteIndents(node->Depth());
        if (ReportsGap(*node)) return;
        const AbstractObjectContent& content = *node->Content();
        _model.Text += Format("<b>{2} {0}</b> <i>{1}</i>", content.DecoratedName(), content.DecoratedLatin(),
                              content.CustomHierarchy);
        WriteDescription(DescriptionOf(content), node->Depth());
        _lastDepth = node->Depth();
    }

    LearningTextModel Take() { return std::move(_model); }

private:
    bool IsBone() const { return _system == BodySystemsType::Skeletal; }
    // Bones count from depth 2, the others from 3, below their headings. With a margin of 20,
    // depth 4 gives 40 for a bone and 20 otherwise.
    int IndentAt(int depth) const { return (depth - (IsBone() ? 2 : 3)) * _spacing.marginWidth; }

    void WriteHeading(const TreeNode& node) {
        const AbstractObjectContent& content = *node.Content();
        _lastDepth = node.Depth();
        // Depth 1 becomes the main title with its description; a heading at depth 2 shows only the
        // names.
        _model.Text += _lastDepth == 1 ? LearningTexts::GetMainTitle(content.DecoratedName(), content.Latin(),
                                                                     node.GetDescription())
                                       : Format("</indent>\n<size=130%><#334499><b>{0}</b>\n<i>{1}</i></color></size>",
                                                content.DecoratedName(), content.DecoratedLatin());
    }

    void WriteIndents(int depth) {
        const auto open = [&](int level) {
            // Levels above 3 need no tag. With a margin of 20, level 3 opens at 0 + 5 = 5, or at
            // 20 + 5 = 25 for bones.
            if (level >= 3) _model.Text += Format("<indent={0}>", IndentAt(level) + 5);
        };
        for (int step = 0; step < depth - _lastDepth; ++step) open(depth + step);
        for (int step = 0; step < _lastDepth - depth; ++step) _model.Text += "</indent>";
        if (depth < _lastDepth) open(depth);
    }

    bool ReportsGap(const TreeNode& node) {
        const ContentPtr& content = node.Content();
        // A row passes with either a stored description or an English one that is not empty.
        // Content is tested first, so a node without any is never dereferenced.
        if (content && (content->StoredText(ContentText::Description) || !content->EnglishDescription().empty()))
            return false;
        constexpr std::string_view Error = "error while building building {0} learning tree: {1}";
        engine::LogError(Format(Error, content ? "an 'english description'" : "a", node.GetName()));
        _model.Text += Format(Error, content ? "a'english description'" : "a", node.GetName()) + "\n";
        return true;
    }

    std::string DescriptionOf(const AbstractObjectContent& content) const {
        // A muscle found in the body model gets its full paragraphs with origin, insertion and so
        // on; if the lookup finds none, the row's own description is used.
        const ModelObjectPtr muscle = _system == BodySystemsType::Muscular
                                          ? BodyModelManager::Instance().FindBy(engine::Trim(content.ModelObjectId()))
                                          : nullptr;
        return muscle ? BriefContentBuilder::GetMuscularDescriptionText(*muscle) : content.EnglishDescription();
    }

    void WriteDescription(const std::string& description, int depth) {
        if (description.empty()) return;
        // At depth 3 outside the skeleton, with a margin of 20, left is 25, the bullet stands at
        // 35 and the text at 45. A blank line gets no bullet but still takes its line.
        const int left = IndentAt(depth) + 25;
        for (const std::string& line : engine::Split(description, "\n")) {
            const std::string text = BareLine(line);
            _model.Text += Format("\n<indent={0}>{1}</indent><indent={2}>{3}</indent>", left + _spacing.marginWidth / 2,
                                  text.empty() ? "" : "•", left + _spacing.marginWidth, text);
        }
        _model.Text += Format("<line-height={0}>\n</line-height>", _spacing.paragraphNewLineHeightPercent);
    }

    const BodySystemsType _system;
    const LearningTextSpacing _spacing;
    LearningTextModel _model{"", {}};
    int _lastDepth = 0;
};

}  // namespace

// Size zero hides the anchor. Its line break, and the one Write puts before it, keep it alone on
// its line, which FindPositions relies on.
std::string LearningTexts::GetAnchor() { return Format("<size=0%>{0}</size>\n", TextPositionCalc::Anchor); }

std::string LearningTexts::GetMainTitle(std::string_view name, std::string_view latin, std::string_view description) {
    const std::string title = Format(
        "</indent><size=170%><#119999><align=\"center\"><b>{0}</b>\n<i>{1}</i></align></color></size>", name, latin);
    return description.empty() ? title : Format("{0}\n\n{1}\n\n", title, description);
}

LearningTextModel LearningTexts::GetContentText_Pro(const ITreeWrapper& tree, LearningTextSpacing spacing) {
    EntryWriter writer(RowSystemOf(&tree)->type, spacing);
    for (const TreePtr<TreeNode>& node : tree.GetFlattenList()) writer.Write(node);
    return writer.Take();
}

LearningTextModel LearningTexts::GetContentText_Pro(BodySystemsType system, const ModelObject& modelObject,
                                                    LearningTextSpacing spacing) {
    // Bones must leave before the check below, as their text is built from their parts and not
    // from rows of the same sub group.
    if (system == BodySystemsType::Skeletal) return GetSkeletalContentText_Pro(modelObject, spacing);
    const RowSystem* own = RowSystemOf(modelObject.Texts().get());
    if (!own || own->type != system) return {"", {}};
    // The temporary pointer keeps the tree alive until the call has returned, and the model then
    // holds its own pointers to the nodes.
    return GetContentText_Pro(*BriefContentBuilder::GetTreeOfSiblings(system, *modelObject.Texts()), spacing);
}

LearningTextModel LearningTexts::GetSkeletalContentText_Pro(const ModelObject& modelObject,
                                                            LearningTextSpacing spacing) {
    const SkeletalPartList parts =
        SkeletalPartsTree::GetSkeletalParts(modelObject, SkeletalPartHierarchy::CoverType::All, Visibility::Landmark);
    const auto tree = RowSystemOf(BodySystemsType::Skeletal)->makeTree({parts.begin(), parts.end()}, true);

    const AbstractObjectContent& bone = *modelObject.Texts();
    std::string introduction = bone.EnglishDescription();
    if (!bone.GeneralDescription().empty())
        introduction += "\n\n<b>General Description</b>\n" + bone.GeneralDescription();
    if (!bone.ClinicalNotes().empty()) introduction += "\n\n<b>Clinical Notes</b>\n" + bone.ClinicalNotes();

    LearningTextModel model = GetContentText_Pro(*tree, spacing);
    // The title is put in front afterwards. It contains no anchor, so the order of anchors and
    // ListNodes still agrees.
    model.Text.insert(0, GetMainTitle(modelObject.DecoratedName(), modelObject.DecoratedLatin(), introduction));
    return model;
}

std::vector<LearningTextNode> TextPositionCalc::FindPositions(const engine::Label& text, std::string_view toFind) {
    // Compared as UTF-32, so that one element stands for one laid out character.
    const std::u32string sought = engine::ToUtf32(toFind);
    const std::vector<engine::TextCharacter>& characters = text.Characters();
    std::vector<LearningTextNode> nodes;
    std::optional<int> previous;
    for (const engine::TextLine& line : text.Lines()) {
        // The extra one is the line break: the five characters of the default anchor need a line
        // of 6. This also keeps the comparison below within the line.
        if (line.characterCount != std::ssize(sought) + 1) continue;
        const auto first = characters.begin() + line.firstCharacter;
        const auto isSame = [](char32_t code, const engine::TextCharacter& character) {
            return code == character.code;
        };
        if (!std::equal(sought.begin(), sought.end(), first, isSame)) continue;
        const int height = static_cast<int>(text.CornerOf(*first).y);
        // A node is closed only by the next anchor: heights 0, -40 and -100 give {0, -40} and
        // {-40, -100}. With one anchor or none, the result is empty.
        if (previous) nodes.push_back({*previous, height});
        previous = height;
    }
    return nodes;
}

}  // namespace atlas
