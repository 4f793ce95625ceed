// All labels with the selection among them and the style in use. Immutable: every change gives a new container.
#pragma once

#include <optional>
#include <vector>

#include "annotation/labels/LabelModel.h"

namespace atlas {

class LabelsContainerModel;
using LabelsContainerPtr = std::shared_ptr<const LabelsContainerModel>;

class LabelsContainerModel : public std::enable_shared_from_this<LabelsContainerModel> {
public:
    using Labels = std::vector<LabelModelPtr>;

    // Where nothing is selected and no setting is given, that of the default label is the current one.
    static LabelsContainerPtr Create(Labels labels = {}, std::optional<LabelSetting> currentSetting = std::nullopt,
                                     bool multiSelect = false);

    const LabelSetting& CurrentLabelSetting() const { return _currentLabelSettings.front(); }
    // Of all selected labels, or the one current setting.
    const std::vector<LabelSetting>& CurrentLabelSettings() const { return _currentLabelSettings; }
    const Labels& LabelModels() const { return _labelModels; }  // in creation order
    const Labels& AllSelected() const { return _selected; }
    LabelModelPtr Selected() const { return _selected.empty() ? nullptr : _selected.front(); }
    bool MultiSelect() const { return _multiSelect; }
    LabelModelPtr Get(int internalId) const;

    LabelsContainerPtr Add(const LabelModelPtr& label) const;
    LabelsContainerPtr Remove(int internalId) const { return Remove(Get(internalId)); }
    LabelsContainerPtr Remove(const LabelModelPtr& label) const;
    LabelsContainerPtr Replace(const LabelModelPtr& label, const LabelModelPtr& replacement) const;
    LabelsContainerPtr DeselectAll() const;  // this container when nothing is selected
    LabelsContainerPtr ChangeSelected(const LabelModelPtr& label, bool isSelected,
                                      LabelModelPtr* changedLabel = nullptr) const;
    // The first selected label gets the setting, and it becomes the current one.
    LabelsContainerPtr ChangeLabelSettings(const LabelSetting& setting) const;
    LabelsContainerPtr ChangeLabelSettings(const LabelModelPtr& label, const LabelSetting& setting) const {
        return Replace(label, label->ChangeSetting(setting));
    }
    LabelsContainerPtr ChangeLabelText(const LabelModelPtr& label, engine::OptionalText text) const {
        return Replace(label, label->ChangeText(std::move(text)));
    }
    LabelsContainerPtr ChangeMultiSelect(bool multiSelect) const {
        return Create(_labelModels, CurrentLabelSetting(), multiSelect);
    }

private:
    LabelsContainerModel(Labels labels, const std::optional<LabelSetting>& currentSetting, bool multiSelect);

    std::vector<LabelSetting> _currentLabelSettings;  // at least one
    Labels _labelModels;
    Labels _selected;
    bool _multiSelect;
};

}  // namespace atlas
