// The page of the select panel for one structure: its names, its colour, how its name is spoken, and the info panel. A
// group that is picked in the hierarchy takes the structure's place.
#pragma once

#include "content/rows/AbstractObjectContent.h"
#include "engine/io/Sound.h"
#include "engine/scene/Component.h"
#include "selection/ISelectController.h"

namespace engine {
class Button;
class ImageView;
class Label;
}  // namespace engine

namespace atlas {

class InfoPanelContentController;

class SingleSelectController : public engine::Component, public ISelectController {
public:
    // The page of the layout in use; none while the header is hidden, unless it will show a group again.
    static std::optional<InfoPanelContentType> ShownInfoPage(const ModelObjectList& selected);

    void Show(const ModelObjectList& modelObjects, InfoPanelContentType contentType,
              bool changeCurrentContentTypeForPhone) override;
    void Close(std::function<void()> onClosed) override;
    bool IsShown() const override { return _isShown; }
    void Render() override;
    void Select(const PartOnSide& part, bool isClickedOnBodyModel) override;

    void ClickedOnTitleSound();
    const engine::SoundPlayer& Pronunciation() const { return _pronunciation; }

    BOOST_DESCRIBE_CLASS(SingleSelectController, (engine::Component), (), (),
                         (contentController, bodyObjectTitle, bodyObjectLatinTitle, bodyObjectOnlyTitle,
                          titleSoundButton, _modelObjectColor, _modelObjectColorIntensity, _companions))

private:
    void Subscribe();
    void SetVisible(bool isVisible);
    void OnContentSelected(const ContentPtr& content);
    void RenderHeader();
    void RenderNames(const IBaseContentUnit* named);
    void RenderColor(const ModelObject* shown);
    void RenderSoundButton();
    const ModelObject* SpokenObject() const;

    engine::Ref<InfoPanelContentController> contentController;
    engine::Ref<engine::Label> bodyObjectTitle;
    engine::Ref<engine::Label> bodyObjectLatinTitle;
    engine::Ref<engine::Label> bodyObjectOnlyTitle;  // for a name without a Latin one; may be absent
    engine::Ref<engine::Button> titleSoundButton;    // may be absent
    engine::Ref<engine::ImageView> _modelObjectColor;
    float _modelObjectColorIntensity = 0.5f;
    std::vector<engine::Ref<engine::Node>> _companions;  // come and go with the header

    // The group that was chosen last: it keeps its name when an undo or redo selects its structures again.
    struct Group {
        ContentPtr content;
        ModelObjectList structures;
    };

    ModelObjectList _modelObjects;
    Group _group;
    ContentPtr _selectedContent;  // null while the structure itself is shown
    engine::SoundPlayer _pronunciation;
    bool _isShown = false;
    bool _isSubscribed = false;
};

}  // namespace atlas
