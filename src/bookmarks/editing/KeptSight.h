// While it is there, the screen shows of the user's scene what an ePoster keeps, and nothing else: for its preview.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "body/looks/PassingView.h"
#include "interaction/camera/Sheet.h"

namespace engine {
class Canvas;
class CanvasGroup;
class Material;
}  // namespace engine

namespace atlas {

class KeptSight {
public:
    explicit KeptSight(const engine::Node& pictured);  // all of the interface that belongs into a preview
    ~KeptSight();
    KeptSight(const KeptSight&) = delete;
    KeptSight& operator=(const KeptSight&) = delete;

private:
    void HidePanels(const engine::Node& pictured);
    void TakePaintOff();

    Sheet::Flat _flatSheet;
    PassingView _unmarked;  // the selection
    std::vector<std::pair<ModelObjectPtr, std::shared_ptr<engine::Material>>> _paint;
    std::vector<std::pair<engine::Ref<engine::CanvasGroup>, float>> _hiddenZones;  // with the alpha that they had
    std::vector<engine::Ref<engine::Canvas>> _hiddenCanvases;
};

}  // namespace atlas
