// The label tool: makes labels for the selected or the coloured structures, arranges them, and hands the changes of its
// settings on to them. It owns the styles from which labels are made.
#pragma once

#include <vector>

#include "annotation/labels/LabelsContainerModel.h"
#include "annotation/labels/LabelsPositionControl.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class ButtonDecorator;
class LabelSettingController;
class LabelView;
class PhoneSubpanel;

class LabelToolsPanelController : public PanelController {
public:
    static LabelToolsPanelController* Instance();
    virtual void Initialize();

    int StyleCount() const { return static_cast<int>(Styles.size()); }
    const LabelView* GetPrototypeView(int labelTypeIndex) const;  // the first for an index that there is not
    LabelSetting DefaultLabelSetting() const;

    void OnCreateLabelClicked();
    void CreateLabelsForColorized();
    void AutoAllignLabels();
    bool CheckForMaximumNumberOfLabels() const;  // true, and a message, when there may be no more
    void Render();

    BOOST_DESCRIBE_CLASS(LabelToolsPanelController, (PanelController), (),
                         (_autoAllignPadding, _settingsPanel, _headlinePanel, _settingsOpen),
                         (Styles, DoneButton, _settingsButton, NewLabelButton, MultipleButton,
                          CreateLabelsForColorizedButton, AutoAllign, _opacityForColorizedObjects,
                          DefaultLabelTextColor, DefaultLabelFillColor, ColorizedLabelTextColor, SettingContainer,
                          MaxLabelsPerObject, MaxLabels))

protected:
    virtual void OnUISelectionChange(bool isOpen);
    virtual void Close();
    // They come sorted by the height of what they point at.
    virtual void Arrange(const std::vector<LabelView*>& labels);
    LabelsPositionControl::Layout LayoutOf(const std::vector<LabelView*>& labels,
                                           const std::vector<float>& scales) const;
    static void Set(const std::vector<LabelView*>& labels, const LabelsPositionControl::Layout& layout);
    void ShowSettings(bool isOpen);
    virtual void KeepSelectedInSight() {}

    engine::Vector4 _autoAllignPadding{150};
    engine::Ref<LabelsPositionControl> _labelsPositionControl;
    engine::Ref<PhoneSubpanel> _settingsPanel;
    engine::Ref<PhoneSubpanel> _headlinePanel;
    bool _settingsOpen = true;

private:
    void BindSettings();
    void Show();
    void FoldSettingsOver(const std::vector<LabelView*>& labels);
    void ToggleMultiple();
    void ResetAllLabelsToDefaultSettings();
    LabelSetting WithDefaultColors(const LabelSetting& setting) const;
    engine::Color PaletteColor(int index, engine::Color fallback) const;  // a palette may be short

    std::vector<engine::Ref<LabelView>> Styles;
    engine::Ref<engine::Button> DoneButton;
    engine::Ref<engine::Button> _settingsButton;
    engine::Ref<engine::Button> NewLabelButton;
    engine::Ref<ButtonDecorator> MultipleButton;
    engine::Ref<engine::Button> CreateLabelsForColorizedButton;
    engine::Ref<engine::Button> AutoAllign;
    float _opacityForColorizedObjects = 0.5f;
    int DefaultLabelTextColor = 2;  // these three are places in the palette
    int DefaultLabelFillColor = 0;
    int ColorizedLabelTextColor = 0;
    engine::Ref<LabelSettingController> SettingContainer;
    int MaxLabelsPerObject = 2;
    int MaxLabels = 20;

    bool _isInitialized = false;
};

// Opens without its settings.
class PhoneLabelToolPanelController : public LabelToolsPanelController {
public:
    BOOST_DESCRIBE_CLASS(PhoneLabelToolPanelController, (LabelToolsPanelController), (), (), ())

protected:
    void OnUISelectionChange(bool isOpen) override;
    void Close() override;
    void Arrange(const std::vector<LabelView*>& labels) override;
    void KeepSelectedInSight() override;

private:
    bool _isOpen = false;
};

}  // namespace atlas
