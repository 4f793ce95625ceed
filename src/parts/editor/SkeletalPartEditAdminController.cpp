/*
 * Fills a form from one row, a bone's part or an attachment, and writes back what was changed.
 * Show keeps the row and two callbacks; ShowPart or ShowAttachment then sets the fields and adds a
 * pair of functions for each to _entries: one tells whether the field differs from what it showed,
 * the other writes it to the row. Save runs the writers of edited fields before it asks _onSave,
 * and closes the form only if that agrees or is missing. The functions hold the row by plain
 * reference, so they are valid only as long as _row keeps it.
 */
#include "parts/editor/SkeletalPartEditAdminController.h"

#include "body/model/BodyModelManager.h"
#include "common/EnumExtensions.h"
#include "engine/base/Log.h"
#include "engine/ui/ScrollView.h"
#include "interaction/EscapeKey.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(SkeletalPartEditAdminController);

namespace {

// The first four values of CoverType serve directly as positions in the list, so this number, the
// order in KindsOfParts and the enum have to change together.
constexpr unsigned KindsInList = 4;

std::vector<std::string> MuscleIds() {
    std::vector<std::string> ids;
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
        if (object->GetParentSystemType() == BodySystemsType::Muscular && !object->IsCloned())
            ids.push_back(object->GetNormalizedObjectId());
    return ids;
}

std::vector<std::string> Choices(std::initializer_list<std::string_view> names) {
    std::vector<std::string> texts;
    for (const std::string_view name : names)
        texts.push_back(
            LocalizationManager::Instance().Get("Authoring_" + std::string(name)).value_or(std::string(name)));
    return texts;
}

std::vector<std::string> KindsOfParts() { return Choices({"Part", "Surface", "Landmark", "Foramen"}); }
std::vector<std::string> KindsOfAttachments() { return Choices({"Insertion", "Origin"}); }

}  // namespace

SkeletalPartEditAdminController* SkeletalPartEditAdminController::Instance() {
    return PanelOfLayout<SkeletalPartEditAdminController>();
}

int SkeletalPartEditAdminController::GetValueForTypeDropdown(CoverType type) {
    return static_cast<int>(GetTypeFromDropdownValue(static_cast<int>(type)));
}

SkeletalPartHierarchy::CoverType SkeletalPartEditAdminController::GetTypeFromDropdownValue(int value) {
    // A negative value becomes a huge one when cast to unsigned, so -1 ends as a landmark just as
    // 4 does, while 1 stays 1.
    return static_cast<unsigned>(value) < KindsInList ? static_cast<CoverType>(value) : CoverType::Landmark;
}

void SkeletalPartEditAdminController::OnCreated() {
    BindClick(save, this, &SkeletalPartEditAdminController::Save);
    BindClick(cancel, this, &SkeletalPartEditAdminController::Cancel);
    HandleEscape(this, [this] { Cancel(); });
    LocalizationManager::Instance().RegisterLocalizable(this);
}

void SkeletalPartEditAdminController::Localize() {
    if (!_row) return;
    const auto* attachment = dynamic_cast<const HierarchyIO*>(_row.get());
    SetText(title, Title());
    attachment ? ioType->SetOptions(KindsOfAttachments()) : partType->SetOptions(KindsOfParts());
    if (attachment) SetText(description, attachment->Description());
}

std::string SkeletalPartEditAdminController::Title() const {
    const auto* attachment = dynamic_cast<const HierarchyIO*>(_row.get());
    return _row ? engine::Format("id: {0}; {1}", _row->DbId, attachment ? attachment->BoneId : _row->DecoratedName())
                : "";
}

bool SkeletalPartEditAdminController::HasEntries() const {
    // Text that was typed and then put back doesn't count, and after Hide there is nothing left to
    // count.
    return std::ranges::any_of(_entries, [](const Entry& entry) { return entry.isEdited(); });
}

void SkeletalPartEditAdminController::Show(const SkeletalPartPtr& row, Saving onSave, Callback onCancel) {
    _row = row;
    _onSave = std::move(onSave);
    _onCancel = std::move(onCancel);
    _entries.clear();
    SetShown(true);
    if (auto* page = hint ? hint->GetNode()->GetAbove<engine::ScrollView>() : nullptr) page->SetVerticalPosition(1);
    Hint("Authoring_TapHint");
    auto* attachment = dynamic_cast<HierarchyIO*>(row.get());
    SetActive(ioContainer, attachment != nullptr);
    SetActive(normalContainer, !attachment);
    if (attachment)
        ShowAttachment(*attachment);
    else
        ShowPart(*row);
    Localize();
}

void SkeletalPartEditAdminController::ShowPart(SkeletalPartHierarchy& part) {
    // The stored name: its translation would go into the English column with the least change.
    const std::string name = part.OriginalEnglish().empty() ? part.GetName() : part.OriginalEnglish();
    Offer(*english, name, [&part](const std::string& text) { part.SetEnglish(text); });
    Offer(*latin, part.GetLatin(), [&part](const std::string& text) { part.LatinTabrelo = text; });
    Offer(*hierarchy, part.CustomHierarchy, [&part](const std::string& text) { part.CustomHierarchy = text; });
    Offer(*parent, part.ParentPartId, [&part](const std::string& text) { part.ParentPartId = text; });
    Offer(*comment, part.Comment, [&part](const std::string& text) { part.Comment = text; });

    visibility->SetIsOn(IsFlagSet(part.Visibility, Visibility::Landmark));
    // Any other mix of flags in the row survives as long as the switch stands as shown; only a
    // flip writes one of these two values.
    Remember(
        [this, shown = visibility->IsOn()] { return visibility->IsOn() != shown; },
        [this, &part] { part.Visibility = visibility->IsOn() ? Visibility::LandmarkAndLearning : Visibility::None; });

    const int kind = GetValueForTypeDropdown(part.EnumCoverType());
    engine::LogInfo(engine::Format("value: {0} for type: {1}", kind, engine::EnumName(part.EnumCoverType())));
    // A type beyond the list is offered as a landmark. The entry compares with that position, so
    // the row keeps its real type unless another kind is chosen.
    Offer(*partType, KindsOfParts(), kind, [&part](int value) {
        part.SetEnumCoverType(GetTypeFromDropdownValue(value));
        engine::LogInfo("value: " + engine::EnumName(part.EnumCoverType()));
    });
}

void SkeletalPartEditAdminController::ShowAttachment(HierarchyIO& attachment) {
    const std::vector<std::string> ids = MuscleIds();
    const auto own = std::ranges::find(ids, attachment.MuscleId);
    // -1 marks a muscle that isn't in the list. The writer has its own copy of the ids, as the
    // local one is gone by the time of saving, and leaves MuscleId alone while nothing is chosen.
    Offer(*muscleId, ids, own == ids.end() ? -1 : static_cast<int>(own - ids.begin()), [ids, &attachment](int value) {
        if (value >= 0) attachment.MuscleId = ids.at(static_cast<std::size_t>(value));
    });
    Offer(*ioType, KindsOfAttachments(), attachment.Type(), [&attachment](int value) { attachment.SetType(value); });
}

void SkeletalPartEditAdminController::Remember(std::function<bool()> isEdited, Callback write) {
    _entries.push_back({std::move(isEdited), std::move(write)});
}

void SkeletalPartEditAdminController::Offer(engine::InputField& field, std::string_view text,
                                            std::function<void(const std::string&)> write) {
    field.SetTextSilently(text);
    // The text is read back from the field, so a change that the field itself makes on setting
    // isn't taken for an edit.
    Remember([&field, shown = field.Text()] { return field.Text() != shown; },
             [&field, write = std::move(write)] { write(field.Text()); });
}

void SkeletalPartEditAdminController::Offer(engine::Dropdown& list, std::vector<std::string> options, int value,
                                            std::function<void(int)> write) {
    list.SetOptions(std::move(options));
    list.SetValueSilently(value);
    Remember([&list, shown = list.Value()] { return list.Value() != shown; },
             [&list, write = std::move(write)] { write(list.Value()); });
}

void SkeletalPartEditAdminController::Save() {
    // The row is changed in memory before the callback runs. If that returns false, the form stays
    // open with its entries, and the next Save writes them again.
    for (const Entry& entry : _entries)
        if (entry.isEdited()) entry.write();
    // A copy, because the callback may hide the form or show another row, which would replace
    // _onSave while it runs.
    const Saving save = _onSave;
    if (!save || save()) Hide();
}

void SkeletalPartEditAdminController::Hint(std::string_view key) { SetTextKey(hint, key); }

void SkeletalPartEditAdminController::Cancel() {
    // With a callback the form doesn't close itself: that is left to the callback, which may call
    // Hide and so clear the member it was copied from.
    if (const Callback onCancel = _onCancel) return onCancel();
    Hide();
}

void SkeletalPartEditAdminController::Hide() {
    // The entries go first: their functions refer to the row, which may be destroyed when _row
    // lets go of it.
    _entries.clear();
    _row = nullptr;
    _onSave = nullptr;
    _onCancel = nullptr;
    SetShown(false);
}

}  // namespace atlas
