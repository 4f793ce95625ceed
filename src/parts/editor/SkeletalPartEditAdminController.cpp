#include "parts/editor/SkeletalPartEditAdminController.h"

#include "body/model/BodyModelManager.h"
#include "common/EnumExtensions.h"
#include "common/LocalizationManager.h"
#include "engine/base/Log.h"
#include "interaction/EscapeKey.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(SkeletalPartEditAdminController);

namespace {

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

Visibility WithLandmark(Visibility flags, bool isListed) {
    const int others = static_cast<int>(flags) & ~static_cast<int>(Visibility::Landmark);
    return static_cast<Visibility>(isListed ? others | static_cast<int>(Visibility::Landmark) : others);
}

}  // namespace

SkeletalPartEditAdminController* SkeletalPartEditAdminController::Instance() {
    return PanelOfLayout<SkeletalPartEditAdminController>();
}

int SkeletalPartEditAdminController::GetValueForTypeDropdown(CoverType type) {
    return static_cast<int>(GetTypeFromDropdownValue(static_cast<int>(type)));
}

SkeletalPartHierarchy::CoverType SkeletalPartEditAdminController::GetTypeFromDropdownValue(int value) {
    return static_cast<unsigned>(value) < KindsInList ? static_cast<CoverType>(value) : CoverType::Landmark;
}

void SkeletalPartEditAdminController::OnCreated() {
    BindClick(save, this, &SkeletalPartEditAdminController::Save);
    BindClick(cancel, this, &SkeletalPartEditAdminController::Cancel);
    HandleEscape(this, [this] { Cancel(); });
}

void SkeletalPartEditAdminController::Show(const SkeletalPartPtr& row, Saving onSave, Callback onCancel) {
    _row = row;
    _onSave = std::move(onSave);
    _onCancel = std::move(onCancel);
    _writers.clear();
    GetNode()->SetActive(true);
    Hint("Authoring_TapHint");
    auto* attachment = dynamic_cast<HierarchyIO*>(row.get());
    SetActive(ioContainer, attachment != nullptr);
    SetActive(normalContainer, !attachment);
    SetText(title, engine::Format("id: {0}; {1}", row->DbId, attachment ? attachment->BoneId : row->DecoratedName()));
    if (attachment)
        ShowAttachment(*attachment);
    else
        ShowPart(*row);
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
    _writers.push_back([this, &part] { part.Visibility = WithLandmark(part.Visibility, visibility->IsOn()); });

    const int kind = GetValueForTypeDropdown(part.EnumCoverType());
    engine::LogInfo(engine::Format("value: {0} for type: {1}", kind, engine::EnumName(part.EnumCoverType())));
    Offer(*partType, Choices({"Part", "Surface", "Landmark", "Foramen"}), kind, [&part](int value) {
        part.SetEnumCoverType(GetTypeFromDropdownValue(value));
        engine::LogInfo("value: " + engine::EnumName(part.EnumCoverType()));
    });
}

void SkeletalPartEditAdminController::ShowAttachment(HierarchyIO& attachment) {
    const std::vector<std::string> ids = MuscleIds();
    const auto own = std::ranges::find(ids, attachment.MuscleId);
    Offer(*muscleId, ids, own == ids.end() ? -1 : static_cast<int>(own - ids.begin()), [ids, &attachment](int value) {
        if (value >= 0) attachment.MuscleId = ids.at(static_cast<std::size_t>(value));
    });
    Offer(*ioType, Choices({"Insertion", "Origin"}), attachment.Type(),
          [&attachment](int value) { attachment.SetType(value); });
    SetText(description, attachment.Description());
}

void SkeletalPartEditAdminController::Offer(engine::InputField& field, std::string_view text,
                                            std::function<void(const std::string&)> write) {
    field.SetTextSilently(text);
    _writers.push_back([&field, shown = field.Text(), write = std::move(write)] {
        if (field.Text() != shown) write(field.Text());
    });
}

void SkeletalPartEditAdminController::Offer(engine::Dropdown& list, std::vector<std::string> options, int value,
                                            std::function<void(int)> write) {
    list.SetOptions(std::move(options));
    list.SetValueSilently(value);
    _writers.push_back([&list, shown = list.Value(), write = std::move(write)] {
        if (list.Value() != shown) write(list.Value());
    });
}

void SkeletalPartEditAdminController::Save() {
    for (const Callback& write : _writers) write();
    const Saving save = _onSave;
    if (!save || save()) Hide();
}

void SkeletalPartEditAdminController::Hint(std::string_view key) { SetTextKey(hint, key); }

void SkeletalPartEditAdminController::Cancel() {
    const Callback onCancel = _onCancel;
    Hide();
    if (onCancel) onCancel();
}

void SkeletalPartEditAdminController::Hide() {
    _writers.clear();
    _row = nullptr;
    _onSave = nullptr;
    _onCancel = nullptr;
    GetNode()->SetActive(false);
}

}  // namespace atlas
