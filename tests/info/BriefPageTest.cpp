#include "common/CodeUtils.h"
#include "common/LocalizationManager.h"
#include "info/InfoPanelContentController.h"
#include "info/brief/BriefTextController.h"
#include "interaction/selection/Selector.h"
#include "state/UIStateManager.h"
#include "support/AtlasProgram.h"
#include "ui/lists/TableView.h"

using namespace atlas;
using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct BriefPageTest : OnBothLayouts {
    static Node* PageNode() { return InfoPanelContentController::Instance()->NodeOfPage(InfoPanelContentType::Brief); }
    static BriefTextController& Page() { return *PageNode()->Get<BriefTextController>(); }

    static void Read(std::string_view id) {
        BodyModelManager::Instance().GetSelector()->ClickedOn(Structure(id), {.forceToSelect = true});
        Settle();
        if (!IsPhone() || PageNode()->ActiveInHierarchy()) return;
        Press("Selected/Info");
        Press("Chooser/Brief");
    }
    // All that can be read on the page now.
    static std::string ShownText() {
        std::string text;
        for (const Label* label : PageNode()->GetAllBelow<Label>()) text += label->Text() + "\n";
        return text;
    }
    static std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (const LearningCellModelPtr& row : Page().CellModels())
            names.push_back(row->isTabrelo ? "book" : row->Content()->GetName());
        return names;
    }
};
ON_BOTH_LAYOUTS(BriefPageTest);

TEST_P(BriefPageTest, TellsAboutEachKindOfStructure) {
    Open();
    const struct {
        const char *id, *picture, *says;
    } cases[] = {
        {"femur", "bone", "CLINICAL NOTES"},
        {"m. procerus", "muscle", "Skin between the eyebrows."},
        {"ligamentum sphenomandibulare", "joint", "A band from the sphenoid bone"},
        {"a. facialis", "artery", "acial artery"},
        {"n. facialis", "nerve", "acial nerve"},
        {"lingua", "organ", "The muscular organ of taste"},
    };
    for (const auto& [id, picture, says] : cases) {
        Read(id);
        EXPECT_THAT(ShownText(), HasSubstr(says)) << id;
        Picture(std::string("brief-") + picture);
    }
}

}  // namespace
