// The brief page of every structure of the sample, row by row.
#include "engine/ui/RectTransform.h"
#include "info/InfoPanelContentController.h"
#include "info/brief/BriefTextController.h"
#include "interaction/selection/Selector.h"
#include "support/AtlasProgram.h"
#include "ui/lists/TableView.h"

using namespace atlas;
using namespace engine;

namespace {

// Selects the structures one after another and reads the brief page that comes up, on both
// layouts.
struct BriefPageSweep : OnBothLayouts {
    // Its texts follow each other inside it. Returns how many there are.
    static int CheckCell(const Node& cell) {
        // Tells how large one of the cell's own units is in the world; a cell without height is
        // taken as 1 high to avoid dividing by zero.
        const float scale = cell.Rect()->WorldRect().Size().y / std::max(cell.Rect()->Height(), 1.0f);
        // How far below the cell's top the text begins, in the cell's units: first down to the top
        // of the label, then on to the text's origin within it. At a scale of 0.5, a gap of 10 in
        // the world counts as 20; with 4 more inside the label the depth is 24.
        const auto depthOf = [&](const Label& label) {
            const float top = label.GetNode()->Rect()->WorldRect().Max().y;
            return (cell.Rect()->WorldRect().Max().y - top) / scale + label.GetNode()->Rect()->LocalRect().Max().y -
                   label.Origin().y;
        };
        constexpr float Leading = 3;  // of a line, above and below its letters
        float taken = 0;
        int count = 0;
        for (const Label* label : cell.GetAllBelow<Label>()) {
            if (label->Text().empty()) continue;
            ++count;
            // If the text before ends at 40, this one may begin from 37 on. Labels must therefore
            // come in the order in which they stand, from top to bottom.
            EXPECT_GE(depthOf(*label) + Leading, taken) << label->Text();
            taken = depthOf(*label) + label->Layout().Size().y;
            EXPECT_LE(taken - Leading, cell.Rect()->Height()) << label->Text();
        }
        return count;
    }
};
ON_BOTH_LAYOUTS(BriefPageSweep);

TEST_P(BriefPageSweep, HasTextsThatFitForEveryStructure) {
    Open();
    BodyModelManager& body = BodyModelManager::Instance();
    Node* page = InfoPanelContentController::Instance()->NodeOfPage(InfoPanelContentType::Brief);
    for (const auto& [id, object] : body.GetBodyModel().ModelObjects) {
        // Clones are left out, as are groups and what the chosen sex doesn't have.
        if (!object->IsFinalBodyObject() || object->IsCloned() || !object->IsVisibleInSex()) continue;
        SCOPED_TRACE(id);
        body.GetSelector()->ClickedOn(object, {.forceToSelect = true});
        Step();
        // One frame is enough while the page stays up between structures; the longer wait is only
        // for when it isn't there yet.
        if (!page->ActiveInHierarchy()) Settle();
        // On a phone the page may not come up by itself, so it is opened by way of the Info
        // button.
        if (IsPhone() && !page->ActiveInHierarchy()) {
            Press("Selected/Info");
            Press("Chooser/Brief");
        }
        int texts = 0;
        // The bone's text counts as one if it isn't empty; cells of tables are added to it.
        if (page->Find("Bone")->ActiveSelf())
            texts = !page->Find("Bone/View/Content/Text")->Get<Label>()->Text().empty();
        for (TableView* table : page->GetAllBelow<TableView>())
            for (int row = 0; row < table->cellCountForTableView(*table); ++row)
                texts += CheckCell(*table->GetTableViewCell(row)->GetNode());
        const ModelObject& shown = *body.SelectedObjects().at(0);  // for an opening, its bone
        // A page may be without texts only if the system of the structure shown has no row.
        EXPECT_TRUE(texts > 0 || !RowSystemOf(shown.GetParentSystemType()));
    }
}

}  // namespace
