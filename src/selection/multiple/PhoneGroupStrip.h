// The strip of phones for several structures that are selected while the multiple selection is closed, as after a
// search for a group: it says what they are, opens that selection, and ends the selection.
#pragma once

#include <set>

#include "body/model/ModelObject.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace atlas {

class UIState;

class PhoneGroupStrip : public PanelController {
public:
    // Whenever just these are selected, it shows the group's names; other selections go by one of their structures.
    // Does nothing on tablets.
    static void NameGroup(std::shared_ptr<const IBaseContentUnit> group, const ModelObjectList& members);

    // The group, or else the newest structure, and how many they are.
    static std::string TitleOf(const ModelObjectList& selected);

    void Initialize();

    BOOST_DESCRIBE_CLASS(PhoneGroupStrip, (PanelController), (), (), (_title, _latin, _multipleButton, _closeButton))

private:
    struct Group {
        std::set<std::string> members;
        std::shared_ptr<const IBaseContentUnit> named;
    };

    void Follow(const UIState& state);

    engine::Ref<engine::Label> _title;
    engine::Ref<engine::Label> _latin;
    engine::Ref<engine::Button> _multipleButton;
    engine::Ref<engine::Button> _closeButton;

    Group _group;
};

}  // namespace atlas
