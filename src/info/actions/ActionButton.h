// A tab of the info panel: the button of its node, and the page or the kind of a bone's parts that it stands for.
#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "info/OfferedPages.h"

namespace engine {
class Button;
}

namespace atlas {

class ActionButton : public engine::Component {
public:
    InfoPanelContentType page = InfoPanelContentType::Landmarks;
    BodySystemsType system = BodySystemsType::Unknown;  // the only one for which it is shown; Unknown: any
    CoverType coverType = CoverType::All;               // in the row of a bone's parts

    engine::Button* Button() const;
    // The key of its text. On phones it also names the open page.
    const std::string& Key() const { return _key; }
    void SetKey(std::string key);

    BOOST_DESCRIBE_CLASS(ActionButton, (engine::Component), (page, system, coverType), (), (_key))

private:
    std::string _key;
};

}  // namespace atlas
