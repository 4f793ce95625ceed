/*
 * Fills the cells of the search list from row models and marks the sought text in them. A result
 * cell sets its labels, icon and background, then listens to its row so that a deselected row
 * resets the background. Highlight works on the text that Decorate has put into the labels, so
 * Decorate has to come first. The icon is chosen by the kind of result and, for bones and their
 * parts, by the cover type.
 */
#include "browsing/search/GlobalSearchCell.h"

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/NameMatch.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/theme/ImageBackgroundColor.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(IconSettings);
REGISTER_CLASS(GlobalSearchCell);
REGISTER_CLASS(GlobalSearchGroupCell);
REGISTER_CLASS(GlobalSearchItemCell);
REGISTER_CLASS(ContentCell);

namespace {

// Matching ids are enough for a whole structure. A result that is a part also needs the selected
// structure to show a part with the same part id, so other parts of that bone stay unmarked.
bool IsSelectedInScene(const IBaseContentUnit& result) {
    const auto* part = dynamic_cast<const SkeletalPartHierarchy*>(&result);
    return std::ranges::any_of(BodyModelManager::Instance().SelectedObjects(), [&](const ModelObjectPtr& object) {
        if (object->GetId() != result.GetId()) return false;
        const SkeletalPartPtr shown = object->SpecialTypeSkeletalHierarchyPart();
        return !part || (shown && shown->PartId() == part->PartId());
    });
}

// Rewrites the label with rich text around the first match. In "Femoral head" a match at start 8
// with length 4 leaves "Femoral " in front, wraps "head" and adds an empty rest. Without a match
// the label is untouched.
void Mark(engine::Label& label, std::string_view sought, std::string_view font, engine::Color color) {
    const std::string& text = label.Text();
    const auto found = NameMatch::Find(text, sought);
    if (!found) return;
    label.SetText(engine::Format("{0}<font=\"{1}\"><color=#{2}>{3}</color></font>{4}", text.substr(0, found->start),
                                 font, color.ToHex(true), text.substr(found->start, found->length),
                                 text.substr(found->start + found->length)));
}

}  // namespace

// The first entry with the row's cover type wins; a type without an entry gets the common glyph.
std::string IconSettings::GlyphOf(const SkeletalPartHierarchy& row) const {
    const auto found = std::ranges::find(_coverTypeIcons, row.EnumCoverType(), &CoverTypeIcon::CoverType);
    return found == _coverTypeIcons.end() ? _allOther : found->Character;
}

// Parts are tested before structures. Results that are neither get a fixed letter that differs
// between phone and other devices. A skeletal structure without an entry in the hierarchy gets an
// empty text, like structures of other systems.
std::string IconSettings::GetIconSymbol(const IBaseContentUnit& target) const {
    if (const auto* part = dynamic_cast<const SkeletalPartHierarchy*>(&target)) return GlyphOf(*part);
    const auto* structure = dynamic_cast<const ModelObject*>(&target);
    if (!structure) return GlobalState::IsPhone() ? "M" : "J";
    if (structure->GetBodySystem() != BodySystemsType::Skeletal) return "";
    const SkeletalPartPtr bone =
        HierarchyWrapper::Instance().GetSkeletalHierarchy().GetBone(structure->GetNormalizedObjectId());
    return bone ? GlyphOf(*bone) : "";
}

void GlobalSearchCell::Decorate(const SearchRow&, int index, OnClick onClick) {
    BindClick(button, this, [index, onClick = std::move(onClick)] { onClick(index); });
}

void GlobalSearchGroupCell::Decorate(const SearchRow& cellModel, int index, OnClick onClick) {
    GlobalSearchCell::Decorate(cellModel, index, std::move(onClick));
    // The cast is unchecked, so the row must be a header, whose content is made as
    // AbstractObjectContent.
    SetText(groupTitle, static_cast<const AbstractObjectContent&>(*cellModel->objectContent).System);
}

void GlobalSearchItemCell::Decorate(const SearchRow& cellModel, int index, OnClick onClick) {
    GlobalSearchCell::Decorate(cellModel, index, std::move(onClick));
    const IBaseContentUnit& result = *cellModel->objectContent;
    const std::string latin = result.DecoratedLatin();
    const std::string name = cellModel->GetFullName();
    // Either title and subtitle are filled or titleOnly alone. The unused labels are set to empty,
    // since a reused cell would otherwise keep the text of its last row.
    SetText(title, latin);
    SetText(subtitle, latin.empty() ? "" : name);
    SetText(titleOnly, latin.empty() ? name : "");
    SetText(icon, _iconSettings->GetIconSymbol(result));
    const bool isChosen = cellModel->Selected || IsSelectedInScene(result);
    if (BackgroundImage) BackgroundImage->SetColor(isChosen ? BackgroundColorSelected : DefaultBackgroundColor);

    // Cells are reused for other rows. Unless the cell leaves the old row's event, deselecting
    // that row would reset the background of the new one. It also keeps a single handler when the
    // same row is decorated twice. The weak pointer does not keep old rows alive.
    if (const SearchRow before = std::exchange(_shown, cellModel).lock()) before->OnDeselect.RemoveAllOf(this);
    cellModel->OnDeselect.Add(this, &GlobalSearchItemCell::Deselect);
}

// Each label is searched separately, so a text found in both names is marked in both. The empty
// labels are passed through Mark as well.
void GlobalSearchItemCell::Highlight(std::string_view searchText) {
    const engine::Color color = Decoration::Instance().GetColor(HighlightColor);
    Mark(*title, searchText, "OpenSans-SemiBold SDF", color);
    Mark(*subtitle, searchText, "OpenSans-SemiBolditalic SDF", color);
    Mark(*titleOnly, searchText, "OpenSans-SemiBold SDF", color);
}

void GlobalSearchItemCell::Deselect() {
    if (BackgroundImage) BackgroundImage->SetColor(DefaultBackgroundColor);
}

void ContentCell::Decorate(const IBaseContentUnit& contentUnit) {
    const std::string description = contentUnit.GetSearchDescription(BodyModelManager::Instance().GetBodyModel());
    // The space is added only with a description, so a plain name gets no trailing blank.
    SetText(title, contentUnit.DecoratedName() + (description.empty() ? "" : " " + description));
    SetText(subtitle, contentUnit.DecoratedLatin());
}

}  // namespace atlas
