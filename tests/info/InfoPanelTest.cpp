// Which page the panel shows, and how its tabs lead from one to the next. The pages are stand-ins that only take notes.
#include "engine/ui/Button.h"
#include "info/InfoPanelContentController.h"
#include "info/SingleSelectController.h"
#include "content/registry/HierarchyWrapper.h"
#include "interaction/selection/Selector.h"
#include "selection/SelectPanelController.h"
#include "state/UIStateManager.h"
#include "support/AtlasProgram.h"

using namespace atlas;
using enum InfoPanelContentType;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

struct InfoPanelTest : OnBothLayouts {
    static InfoPanelContentController& Panel() { return *InfoPanelContentController::Instance(); }
};
ON_BOTH_LAYOUTS(InfoPanelTest);

}  // namespace

TEST_P(InfoPanelTest, Looks) {
    Open();
    TapStructure("femur");
    Picture("info-bone");
    if (IsPhone()) { Press("Selected/Info"); Picture("info-chooser"); Press("Chooser/Close"); }
}
