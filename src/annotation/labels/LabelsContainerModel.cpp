/*
 * Holds a set of labels together with the settings that apply now, and is never changed in place:
 * each change copies the list and builds another container through Create. The constructor works
 * out the selection and the current settings from the labels themselves, so these cannot drift
 * apart. Selecting, deselecting and removing also switch the shortcuts of the global state, a side
 * effect outside the container.
 */
#include "annotation/labels/LabelsContainerModel.h"

#include "annotation/labels/LabelManager.h"
#include "common/GlobalState.h"

namespace atlas {

namespace {

// While a label is selected for editing, typing goes to the label and not to the shortcuts.
void DisableShortcuts(bool disable) {
    if (GlobalState* state = GlobalState::Instance()) state->SetAreShostcutsDisabled(disable);
}

}  // namespace

LabelsContainerPtr LabelsContainerModel::Create(Labels labels, std::optional<LabelSetting> currentSetting,
                                                bool multiSelect) {
    return LabelsContainerPtr(new LabelsContainerModel(std::move(labels), currentSetting, multiSelect));
}

LabelsContainerModel::LabelsContainerModel(Labels labels, const std::optional<LabelSetting>& currentSetting,
                                           bool multiSelect)
    : _labelModels(std::move(labels)), _multiSelect(multiSelect) {
    for (const LabelModelPtr& label : _labelModels) {
        if (!label->IsSelected()) continue;
        _selected.push_back(label);
        _currentLabelSettings.push_back(label->GetLabelSetting());
    }
    // With a selection the given setting is ignored, as the selected labels bring their own.
    // Without one there is still exactly one entry: the given setting, or that of the default
    // label.
    if (_selected.empty())
        _currentLabelSettings.push_back(
            currentSetting ? *currentSetting : LabelManager::Instance().DefaultLabelModel()->GetLabelSetting());
}

LabelModelPtr LabelsContainerModel::Get(int internalId) const {
    for (const LabelModelPtr& label : _labelModels)
        if (label->InternalId() == internalId) return label;
    return nullptr;
}

LabelsContainerPtr LabelsContainerModel::Add(const LabelModelPtr& label) const {
    Labels labels = _labelModels;
    labels.push_back(label);
    // No setting is passed on, so without a selected label the current one falls back to the
    // default.
    return Create(std::move(labels), std::nullopt, _multiSelect);
}

LabelsContainerPtr LabelsContainerModel::Remove(const LabelModelPtr& label) const {
    Labels labels = _labelModels;
    const auto found = std::find(labels.begin(), labels.end(), label);
    if (found != labels.end()) labels.erase(found);
    DisableShortcuts(false);
    return Create(std::move(labels), std::nullopt, _multiSelect);
}

LabelsContainerPtr LabelsContainerModel::Replace(const LabelModelPtr& label, const LabelModelPtr& replacement) const {
    Labels labels = _labelModels;
    // Found by pointer, not by id: a model that was already replaced matches nothing, and the
    // labels stay as they are.
    const auto found = std::find(labels.begin(), labels.end(), label);
    if (found != labels.end()) *found = replacement;
    // What one label wears is no wish for the next ones.
    const auto wish = Selected() ? std::nullopt : std::optional(CurrentLabelSetting());
    return Create(std::move(labels), wish, _multiSelect);
}

LabelsContainerPtr LabelsContainerModel::DeselectAll() const {
    // The same container comes back, so nothing is rebuilt when no label is selected.
    if (_selected.empty()) return shared_from_this();
    DisableShortcuts(false);
    Labels labels;
    for (const LabelModelPtr& label : _labelModels) labels.push_back(label->ChangeSelected(false));
    return Create(std::move(labels), std::nullopt, _multiSelect);
}

LabelsContainerPtr LabelsContainerModel::ChangeSelected(const LabelModelPtr& label, bool isSelected,
                                                        LabelModelPtr* changedLabel) const {
    // The other label is deselected first, and the second call then works on the container that
    // results. The order also matters for the shortcuts: deselecting turns them on, selecting
    // turns them off last. Only the second call gets changedLabel, so it receives the newly
    // selected model and not the deselected one.
    if (isSelected && !_multiSelect && Selected() && Selected() != label)
        return ChangeSelected(Selected(), false)->ChangeSelected(label, true, changedLabel);
    const LabelModelPtr changed = label->ChangeSelected(isSelected);
    if (changedLabel) *changedLabel = changed;
    DisableShortcuts(isSelected);
    return Replace(label, changed);
}

LabelsContainerPtr LabelsContainerModel::ChangeLabelSettings(const LabelSetting& setting) const {
    if (const LabelModelPtr selected = Selected()) return ChangeLabelSettings(selected, setting);
    // With nothing selected no label changes; the setting is only kept as the current one, and
    // Replace carries it on.
    return Create(_labelModels, setting, _multiSelect);
}

}  // namespace atlas
