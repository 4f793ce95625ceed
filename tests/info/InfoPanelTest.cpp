// Which page the panel shows, and how its tabs lead from one to the next.
#include "content/registry/HierarchyWrapper.h"
#include "engine/render/Camera.h"
#include "engine/ui/Button.h"
#include "info/InfoSteps.h"
#include "interaction/camera/Sheet.h"
#include "selection/SelectPanelController.h"
#include "state/UIStateManager.h"

using namespace atlas;
using enum InfoPanelContentType;
using testing::ElementsAre;

namespace {

// Follows the open page by its type and not by its look, since phones reach the same pages by
// other ways. Much of what differs is therefore asked for with IsPhone() inside the steps.
struct InfoPanelTest : InfoSteps {
    static bool IsIsolated() { return BodyModelManager::Instance().IsIsolationMode(); }
    // Lists the open pages in the fixed order given here, not in the order of opening. A layout
    // may lack a page altogether, so its node is tested for null first.
    static std::vector<InfoPanelContentType> OpenPages() {
        std::vector<InfoPanelContentType> open;
        for (const InfoPanelContentType type : {NothingSelected, Brief, Landmarks, IO, Hierarchy, MuscleGroup})
            if (Panel().NodeOfPage(type) && Panel().NodeOfPage(type)->ActiveInHierarchy()) open.push_back(type);
        return open;
    }
    static SkeletalPartPtr PartOfFemur() {
        return HierarchyWrapper::Instance().GetSkeletalHierarchy().GetPartsAndSurfaces("femur").front();
    }

    static void KeepsThePageThatTheNextStructureHasToo() {
        EXPECT_THAT(PagesOf(*Structure("femur")), ElementsAre(Brief, PivotSelect, Hierarchy, Landmarks, IO));
        TapStructure("femur");
        // The structure does have this page, but where the tabs are in a row it gets no tab of its
        // own.
        if (!IsPhone()) EXPECT_FALSE(IsSeen("Selected/Info/Tabs/Pages/PivotSelect"));
        EXPECT_TRUE(IsSeen("Selected/Names/Sound"));
        PressTab("Hierarchy");
        Picture("info-tabs");
        Choose("m. pectoralis major");
        // The muscle has a hierarchy as well, so the page stays open across the change.
        EXPECT_THAT(OpenPages(), ElementsAre(Hierarchy));
        EXPECT_FALSE(IsSeen("Selected/Names/Sound"));
        PressTab("MuscleGroup");
        Choose("femur");
        // The femur has no muscle group, so the page can't be kept and the first one, Brief, takes
        // its place.
        EXPECT_THAT(OpenPages(), ElementsAre(Brief));
        if (IsPhone()) EXPECT_EQ(TextOf("InfoPage/Card/Header/Title"), "Brief");
        Press("Selected/Close");
        EXPECT_THAT(OpenPages(), ElementsAre());
    }

    // The pages about parts of a bone show it alone. Closing them ends the isolation on both
    // layouts, but what is left differs: a phone drops the selection too, elsewhere the femur
    // stays selected with its brief page.
    static void PagesOfPartsIsolateAndEndWithTheIsolation() {
        TapStructure("femur");
        PressTab("SkeletalIO");
        EXPECT_TRUE(IsIsolated());
        EXPECT_THAT(OpenPages(), ElementsAre(IO));
        // While the bone is isolated, the tabs of the ordinary pages are visible but can't be
        // pressed.
        if (!IsPhone()) EXPECT_FALSE(NodeAt(Tabs() + "Hierarchy").Get<engine::Button>()->Interactable());
        Press("Selected/Close");
        EXPECT_FALSE(IsIsolated());
        if (IsPhone()) {  // it closes what the strip stands for
            EXPECT_THAT(OpenPages(), ElementsAre());
            EXPECT_FALSE(Structure("femur")->IsSelected());
            TapStructure("femur");
        } else {
            EXPECT_THAT(OpenPages(), ElementsAre(Brief));
        }

        // The two layouts have different names for the way to the same page of landmarks.
        PressTab(IsPhone() ? "Kinds/Parts" : "Landmarks");
        EXPECT_TRUE(IsIsolated());
        EXPECT_THAT(OpenPages(), ElementsAre(Landmarks));
        Picture("info-kinds");
        IsPhone() ? PressTab("Kinds/All") : Press("Selected/Info/Tabs/Kinds/All");
        EXPECT_EQ(Panel().PartsPage()->CurrentCoverType(), CoverType::All);
        IsPhone() ? PressTab("Brief") : Press("Selected/Info/Tabs/Kinds/Back");
        EXPECT_THAT(OpenPages(), ElementsAre(Brief));
        // Going to the brief page ends the isolation on a phone; elsewhere Back returns to that
        // page and leaves the bone isolated.
        EXPECT_EQ(IsIsolated(), !IsPhone());
    }

    static void APickedPartOpensItsPage() {
        TapStructure("femur");
        Press("Actions/Isolate");
        // Stands for a pick on the isolated bone; the page of landmarks must open by itself and
        // the structure must remember the part.
        SelectPanelController::Instance()->Select(PartOfFemur(), true);
        Settle();
        EXPECT_THAT(OpenPages(), ElementsAre(Landmarks));
        EXPECT_EQ(Structure("femur")->SpecialTypeSkeletalHierarchyPart(), PartOfFemur());
        if (!IsPhone()) return;

        // Waits half a second for the camera to finish before it reads the scale; a value taken
        // during the move would make the comparison below meaningless.
        const auto sizeOfBone = [] {
            Step(5, 0.1f);
            return Sheet::Place().scale;
        };
        const float whenRaised = sizeOfBone();
        // The same button lowers the page and raises it again. The strip with the part's name is
        // there only while the page is down.
        Press("InfoPage/Card/Header/Lower");
        EXPECT_GT(sizeOfBone(), 1.25f * whenRaised) << "the bone fills the room that it has now";
        EXPECT_TRUE(IsSeen("ChosenPart"));
        EXPECT_EQ(TextOf("ChosenPart/OfBone/Name"), PartOfFemur()->DecoratedName());
        Picture("info-part");
        Press("InfoPage/Card/Header/Lower");
        EXPECT_FALSE(IsSeen("ChosenPart"));

        // Puts the page away completely, and the strip must remain, because the part is still
        // chosen.
        UIStateManager::Instance().ClickedOnPhoneInfoContent();
        Settle();
        EXPECT_TRUE(IsSeen("ChosenPart") && !IsSeen("InfoPage"));
        Press("Selected/Info");  // a look at the pages takes nothing away
        Tap({100, 1200});
        EXPECT_EQ(Structure("femur")->SpecialTypeSkeletalHierarchyPart(), PartOfFemur());
        // The chosen part lives only as long as the isolation, so leaving it takes the strip away.
        Press("Isolation/Exit");
        EXPECT_FALSE(IsSeen("ChosenPart"));
    }

    static void CanBePutOutOfTheWay() {
        TapStructure("femur");
        if (IsPhone()) {
            Press("Selected/Info");
            Picture("info-chooser");
            NoTextIsCut(Find("Chooser"));
            // A tap beside the chooser closes it and must not reach the scene, where it could
            // change the selection.
            Tap({100, 1200});
            EXPECT_FALSE(IsSeen("Chooser"));
            EXPECT_TRUE(Structure("femur")->IsSelected());
            PressTab("Brief");
            Press("InfoPage/Card/Header/Close");
            EXPECT_FALSE(IsSeen("InfoPage"));
            EXPECT_TRUE(IsSeen("Actions"));
            return;
        }
        // The full height, kept to compare with after folding and unfolding.
        const float height = SelectPanelController::Instance()->UISize().y;
        // Brief is open already, so pressing its tab folds the card. It stays folded for the next
        // structure, which then gets the NothingSelected page although it is selected.
        PressTab("Brief");
        Choose("tibia");
        EXPECT_THAT(OpenPages(), ElementsAre(NothingSelected));
        EXPECT_EQ(SelectPanelController::Instance()->UISize().y, 160);
        Picture("info-folded");
        UIStateManager::Instance().ChangeMultiSelectionPanelState(true);  // takes the whole card
        Settle();
        EXPECT_FALSE(IsSeen("Selected/Names") || IsSeen("Selected/Info"));
        // The list of several structures needs the full height even though the card was folded
        // before.
        EXPECT_EQ(SelectPanelController::Instance()->UISize().y, height);
        UIStateManager::Instance().ChangeMultiSelectionPanelState(false);
        Choose("femur");
        // Pressing the tab of a folded card unfolds it to the height it had at first.
        PressTab("Brief");
        EXPECT_THAT(OpenPages(), ElementsAre(Brief));
        EXPECT_EQ(SelectPanelController::Instance()->UISize().y, height);
    }
};
ON_BOTH_LAYOUTS(InfoPanelTest);

}  // namespace

TEST_P(InfoPanelTest, LeadsFromPageToPage) {
    Open();
    // Each step begins by tapping the femur and doesn't rely on the selection that the one before
    // has left.
    InTurn({KeepsThePageThatTheNextStructureHasToo, APickedPartOpensItsPage, PagesOfPartsIsolateAndEndWithTheIsolation,
            CanBePutOutOfTheWay});
}
