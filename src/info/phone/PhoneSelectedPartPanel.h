// The strip that names the chosen part on phones while the page is out of the way.
#pragma once

#include "content/rows/SkeletalPartHierarchy.h"
#include "ui/panels/PanelController.h"

namespace engine {
class ImageView;
class Label;
}  // namespace engine

namespace atlas {

class InfoPanelContentController;

class PhoneSelectedPartPanel : public PanelController {
public:
    struct Design {
        engine::Ref<engine::Node> Go;
        engine::Ref<engine::Label> PartName;
        engine::Ref<engine::Label> LatinPartName;
        engine::Ref<engine::ImageView> ModelObjectColor;
        BOOST_DESCRIBE_CLASS(Design, (), (Go, PartName, LatinPartName, ModelObjectColor), (), ())
    };

    // Listens to the pages in which parts are chosen.
    void Initialize(const InfoPanelContentController& pages);
    // Between these two it is seen whenever it has a part.
    void Show();
    void Close();
    void Decorate(const SkeletalPartPtr& skeletalPart);  // null: none

    BOOST_DESCRIBE_CLASS(PhoneSelectedPartPanel, (PanelController), (), (), (_designs))

private:
    enum class Kind { OfBone, OfGroup };  // the order of the designs

    void Decorate(const std::string& title, const std::string& latin, engine::Color color, Kind kind);
    void Refresh() { SetShown(_canShow && _hasPart); }

    std::vector<Design> _designs;
    bool _canShow = false;
    bool _hasPart = false;
};

}  // namespace atlas
