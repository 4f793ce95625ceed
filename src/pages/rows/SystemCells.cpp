/*
 * Adapts descriptions, bars and headings of rows to the body system a cell serves.
 * LearningSystemCell holds what organs, vessels and nerves share, and describes just the content
 * that IsOwn accepts. Muscles get labelled texts that line up in a column, and bones get marks
 * that depend on the kind of part. The muscle cell keeps its last measured labels and column
 * between calls.
 */
#include "pages/rows/SystemCells.h"

#include "common/Constants.h"
#include "common/LocalizationManager.h"
#include "content/rows/SkeletalPartHierarchy.h"

namespace atlas {

using engine::Format;
using engine::Trim;

REGISTER_CLASS(LearningSystemCell);
REGISTER_CLASS(LearningArterialCell);
REGISTER_CLASS(LearningCNSCell);
REGISTER_CLASS(LearningDigestiveCell);
REGISTER_CLASS(LearningEndocrynCell);
REGISTER_CLASS(LearningGeneralCell);
REGISTER_CLASS(LearningNervousCell);
REGISTER_CLASS(LearningRespiratoryCell);
REGISTER_CLASS(LearningVenousCell);
REGISTER_CLASS(LearningUrogenitalCell);
REGISTER_CLASS(LearningMuscleCell);
REGISTER_CLASS(LearningSkeletalCell);

// --- organs, vessels and nerves ---

// A description that begins with a dash is a list: all its lines are indented.
std::string LearningSystemCell::GetDescription(const AbstractObjectContent* objectContent, std::string_view,
                                               std::string_view, bool) const {
    if (!IsOwn(objectContent)) return "";
    const std::string description = objectContent->EnglishDescription();
    // The first character decides for the whole text. "- a\nb" gives two dashed paragraphs, "a"
    // and "b"; in a text that begins otherwise, a later line keeps its dash.
    const bool isList = description.starts_with('-');
    std::string text;
    for (const std::string& line : engine::Split(description, "\n", false)) {
        text += isList ? Format(_dashedDescription, Trim(line.substr(line.starts_with('-') ? 1 : 0)))
                       : Format(_noDashedDescription, line);
        text += "\n";
    }
    return Trim(text);
}

void LearningSystemCell::RenderType5(LearningCellDesign& design, LearningCellModel& cellModel) {
    FillType5(design, cellModel, _type5NoLatin);
}

void LearningSystemCell::RenderObject(LearningCellDesign& design, LearningCellModel& cellModel) {
    using Type = AbstractObjectContent::TypeEnum;
    const AbstractObjectContent* content = cellModel.Content();
    if (!content) return;
    // A part of the cell's own system shows its own colour; other rows take that of their
    // structure.
    const bool isPart = IsOwn(content) && (content->Type == Type::Part1 || content->Type == Type::Part2);
    FillObject(design, cellModel, *this, isPart ? content->GetColor() : ColorOfObject(cellModel), Backgrounds());
    if (design.IsHeadlineTextOverflowing()) FitHeading(design);
}

std::string LearningUrogenitalCell::GetDescription(const AbstractObjectContent* objectContent,
                                                   std::string_view descriptionFormat,
                                                   std::string_view dashParagraphFormat, bool useFulltext) const {
    std::string text =
        LearningSystemCell::GetDescription(objectContent, descriptionFormat, dashParagraphFormat, useFulltext);
    // An empty description stays empty, so that a caller can still tell there is none.
    return text.empty() ? text : text.append(InvisibleLine);
}

// --- muscles ---

namespace {

// The order here is the order in which the texts appear in a description.
constexpr std::pair<ContentText, const char*> MuscleLabels[] = {
    {ContentText::Origin, "MuscleCell_Origin"},
    {ContentText::Insertion, "MuscleCell_Insertion"},
    {ContentText::Function, "MuscleCell_Function"},
    {ContentText::Innervation, "MuscleCell_Innervation"},
};

// The format gets the label as {0}, the text as {1} and the column as {3}. Without full text,
// "MuscleCell_Origin" is looked up as "MuscleCell_Origin_Short".
std::string Labelled(std::string_view format, std::string_view key, bool useFulltext, std::string_view text,
                     int column) {
    const std::string label = Localized(std::string(key) + (useFulltext ? "" : "_Short")) + " ";
    return Format(format, label, text, 0.1f, column);
}

}  // namespace

// Finds where the texts start, right of the widest label: a width of 83.4 and the gap of 10 give
// 94. The labels are formatted with no text, so the result is the same for each muscle.
int LearningMuscleCell::ColumnOfTexts(std::string_view descriptionFormat, bool useFulltext) const {
    constexpr float Gap = 10;
    std::string labels;
    for (const auto& [kind, key] : MuscleLabels) labels += Labelled(descriptionFormat, key, useFulltext, "", 0) + "\n";
    // Measuring is repeated only when the labels differ from the last ones, as after a change of
    // language, format or label length.
    if (std::exchange(_measuredLabels, labels) == labels) return _column;
    const auto* design = GetNode()->GetBelow<LearningCellDesign>(true);
    return _column = design ? static_cast<int>(std::ceil(design->WidthOf(labels) + Gap)) : 0;
}

std::string LearningMuscleCell::GetDescription(const AbstractObjectContent* objectContent,
                                               std::string_view descriptionFormat, std::string_view dashParagraphFormat,
                                               bool useFulltext) const {
    if (!dynamic_cast<const MuscularObjectContent*>(objectContent)) return "";
    std::string text = objectContent->EnglishDescription();
    if (!text.empty())
        text = Format(text.starts_with('-') ? _muscularDashedDescription : _muscularNoDashedDescription, text) + "\n\n";
    bool hasLabels = false;
    const int column = ColumnOfTexts(descriptionFormat, useFulltext);
    for (const auto& [kind, key] : MuscleLabels) {
        const std::string part = objectContent->Text(kind);
        // A missing text drops its label too, though the column still allows for that label.
        if (part.empty()) continue;
        hasLabels = true;
        text += Labelled(descriptionFormat, key, useFulltext, part, column);
    }
    // Trimming the paragraph format takes off a line break at its end, such as the default one
    // has. With labels no dash is added to the paragraphs; without them the format stays whole and
    // dashes are asked for.
    return hasLabels ? DecorateDescription(Trim(text), Trim(dashParagraphFormat), false)
                     : DecorateDescription(Trim(text), dashParagraphFormat, true);
}

// --- bones ---

void LearningSkeletalCell::RenderObject(LearningCellDesign& design, LearningCellModel& cellModel) {
    using enum SkeletalPartHierarchy::CoverType;
    const auto* part = dynamic_cast<const SkeletalPartHierarchy*>(cellModel.Content());
    // Content of another class, or none, is left to the general cell.
    if (!part) return LearningCell::RenderObject(design, cellModel);

    std::string latin = part->DecoratedLatin();
    // Cuts the Latin name at the first '@': "Caput @ x" becomes "Caput". Without a mark the whole
    // name stays, and so does a name that begins with one, which would otherwise end up empty.
    if (const std::size_t mark = latin.find('@'); mark != 0) latin = Trim(latin.substr(0, mark));
    // The steps are called singly in place of FillObject, because the Latin name is shortened and
    // the marks may be absent.
    Indent(design, cellModel, *this);
    FillObjectTexts(design, cellModel, *this, latin);
    // Comes after the texts are filled, so that the clearing has the last word.
    if (part->HierarchyState == SkeletalPartInvisibleHierarchyState) design.SetHeadlineHierarchyText("");

    const auto cover = part->EnumCoverType();
    const bool isArea = cover == Part || cover == Surface || cover == Landmark;
    // An area counts as coloured when it has a colour of its own, any other part when the row has
    // a structure.
    const bool hasColor = isArea ? !part->ColorHex().empty() : cellModel.ModelObject != nullptr;
    FillObjectMarks(design, cellModel, isArea ? part->GetColor() : ColorOfObject(cellModel), Backgrounds(), hasColor);
    // The thin line of an unmarked row takes the headline's colour, so this must follow
    // FillObjectMarks.
    if (!hasColor) design.SetLeftImageColor(design.GetHeadlineColor());

    FitHeading(design);  // labels remember what they have measured
    // A closed row, with `Toggled` false, gives SetArrow(true).
    cellModel.IsToggle ? design.SetArrow(!cellModel.Toggled) : design.HideArrows();
}

}  // namespace atlas
