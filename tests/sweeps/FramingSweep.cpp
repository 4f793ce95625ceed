// Wherever the camera flies, on whatever screen: what it shows lies in the part that the cards leave free.
#include <numeric>

#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "body/filters/BodySystemLayersHelper.h"
#include "browsing/groups/GroupTableViewController.h"
#include "browsing/search/GlobalSearchController.h"
#include "engine/rays/Rays.h"
#include "info/InfoPanelContentController.h"
#include "info/OfferedPages.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/Selector.h"
#include "learning/hosts/LearningCore.h"
#include "parts/AreaPage.h"
#include "parts/pins/SkeletalPartsLineLabelsController.h"
#include "state/UIStateManager.h"
#include "support/Framing.h"
#include "support/Menus.h"
#include "ui/layout/UprightPlace.h"

using namespace atlas;

namespace {

// Long, flat, deep, tiny, and as large as the body.
const std::string Structures[] = {"femur",          "tibia",
                                  "humerus_CLONED", "scapula",
                                  "os coxae",       "mandibula",
                                  "clavicula",      "costa vii",
                                  "stapes",         "ligamentum cruciatum anterius",
                                  "m. sartorius",   "m. trapezius",
                                  "diaphragma",     "lobus dexter hepatis",
                                  "n. ischiadicus"};

// Brings the camera to structures in the ways a user can, by taps, searches, tabs, menus and
// turns, and then mostly lets ExpectFree judge whether the expected structures lie in the free
// part of the screen. Choose and Search both go home first, so an isolation, a selection or a view
// from one round does not help or spoil the next. What is expected is named by id or read from the
// selection or from what is shown, and must be read after the step that sets it.
struct FramingSweep : OnAllScreens {
    static BodyModelManager& Body() { return BodyModelManager::Instance(); }

    // Hides the Open of the base, so a test here begins 70 * 0.1 = 7 seconds later, with no notice
    // in its pictures.
    static void Open() {
        OnAllScreens::Open();
        Step(70, 0.1f);  // the first notice leaves
    }
    static void GoHome() {
        SceneCommands::ResetAllEnvironment();
        Settle();
    }
    // Selects from a known start: the scene is reset, the structure clicked, the camera at rest. A
    // further click on the same structure is thus a second tap, which ASecondTap builds on.
    static void Choose(const std::string& id) {
        GoHome();
        if (IsPhone()) Tap({20, 900});  // shuts the layers
        Body().GetSelector()->ClickedOn(Structure(id));
        Settle();
    }
    // Phones reach a page in two steps, first the info button and then the chooser. "Brief"
    // becomes "Chooser/Brief" there and "Selected/Info/Tabs/Pages/Brief" elsewhere.
    static void PressTab(const std::string& name) {
        if (IsPhone()) Press("Selected/Info");
        Press((IsPhone() ? "Chooser/" : "Selected/Info/Tabs/Pages/") + name);
    }
    // Gives places on the screen, not in the body, so they hold only until the camera moves. The
    // pins are those that the page has put up, hence the tab must be pressed before.
    static std::vector<engine::Vector2> WithPins(const std::string& id) {
        std::vector<engine::Vector2> points = PointsOf({Structure(id)});
        for (const LandmarkPin* pin : AreaPage::LineLabelsConroller().Pins())
            points.push_back(GlobalState::MainCamera()->WorldToScreen(pin->Head->GetNode()->Position()));
        return points;
    }
    // Chooses the first result that has this name.
    static void Search(const std::string& name) {
        GoHome();
        if (!IsSeen("Search")) Menus::Choose("Search");
        // An earlier name is cleared first, so that the new one is not typed behind it.
        if (IsSeen("Search/Card/Head/Clear")) Press("Search/Card/Head/Clear");
        Type(name);
        GlobalSearchController& search = *GlobalSearchController::Instance();
        const SearchRows& rows = search.GetFilteredCells();
        // Only rows that are items count, not other kinds of cell, and the beginning of the name
        // is enough. The index handed on still counts every row of the filtered list, as
        // DidSelectRow expects.
        const auto row = std::ranges::find_if(rows, [&](const SearchRow& row) {
            return row->searchCellType == TableViewCellType::Item && row->GetFullName().starts_with(name);
        });
        // A failure leaves this helper alone; the test that called it goes on with whatever is
        // selected.
        ASSERT_NE(row, rows.end()) << name;
        search.DidSelectRow(static_cast<int>(row - rows.begin()));
        // Settle could take such a still moment for the end. Five frames carry the program over
        // it, and the second round does the same for a pause that follows.
        for (int round = 0; round < 2; ++round) {  // it goes on over frames in which nothing moves
            Step(5, 1.0f / 60);
            Settle();
        }
    }
};
ON_ALL_SCREENS(FramingSweep);

}  // namespace

TEST_P(FramingSweep, TheWholeBody) {
    Open();
    Press("Cube/Shown/Center");
    ExpectFree(AllShown(), "centred");
    for (const std::string entry : {"Multiple", "History", "Search"}) {
        if (IsPhone()) break;  // their lists take its place
        GoHome();
        Menus::Choose(entry);
        ExpectFree(AllShown(), "beside-" + entry);
        Key(engine::Key::Escape);
    }
    // These reach across the body, so it is the body that has to lie free around them.
    for (const std::string name : {"Median plane", "Midclavicular line"}) {
        Search(name);
        ExpectFree({Structure("body main")}, "around-" + name);
    }
}

TEST_P(FramingSweep, WideThingsAlone) {
    Open();
    // One bone from each hand: two small things far apart, so the pair is wide although each is
    // tiny.
    const ModelObjectList hands{Structure("os metacarpi iii"), Structure("os metacarpi iii_CLONED")};
    Choose("os metacarpi iii");
    Menus::Choose("Multiple");
    Body().GetSelector()->ClickedOn(hands.back());
    Press("Actions/HideOthers");
    // Both must be selected for hiding the others, but not for centring: now the camera has to go
    // by what is shown, not by what is chosen.
    Body().GetSelector()->DeselectAllObjects();
    Settle();
    Press("Cube/Shown/Center");
    ExpectFree(hands, "beside-panel");
    if (IsPhone()) return;
    Menus::Choose("Multiple");  // closes it
    Press("Cube/Shown/Center");
    ExpectFree(hands, "wide");
}

TEST_P(FramingSweep, ASecondTap) {
    Open();
    for (const std::string& id : Structures) {
        Choose(id);
        Body().GetSelector()->ClickedOn(Structure(id));
        Settle();
        ExpectFree({Structure(id)}, "tap-" + id);
    }
}

TEST_P(FramingSweep, AnIsolation) {
    Open();
    for (const std::string& id : Structures) {
        // Choosing goes home first, which ends the isolation of the round before.
        Choose(id);
        Press("Actions/Isolate");
        ExpectFree({Structure(id)}, "isolated-" + id);
    }
}

TEST_P(FramingSweep, ASearchResult) {
    Open();
    for (const std::string name : {"Femur", "Anterior cruciate ligament", "Knee joint", "Liver", "Sciatic nerve",
                                   "Stapes", "Bones of the skull", "Thoracic vertebrae", "Head of the femur"}) {
        Search(name);
        ExpectFree(Body().SelectedObjects(), "found-" + name);
    }
}

TEST_P(FramingSweep, AChapter) {
    Open();
    for (const std::string id : {"femur", "os frontale", "malleus", "m. deltoideus", "m. trapezius",
                                 "meniscus medialis", "lobus dexter hepatis", "n. ischiadicus"}) {
        Choose(id);
        UIStateManager::Instance().ChangeLearningPanelState({true, nullptr});
        Settle();
        // The chapter is not held to everything that is shown, only to what LargeEnough picks from
        // it for this structure.
        ModelObjectList subject = ObjectZoomer::LargeEnough(AllShown(), *Structure(id));
        if (id == "meniscus medialis")  // the bones of a knee reach far beyond it
            std::erase_if(subject, [](const ModelObjectPtr& object) {
                return object->GetParentSystemType() == BodySystemsType::Skeletal;
            });
        ExpectFree(subject, "chapter-" + id);
        // Switched once in each round and never back; the reset in the next Choose takes care of
        // that.
        LearningCore::Instance()->ToggleIsolateSelectedObject();
        Settle();
        ExpectFree(AllShown(), "learnt-" + id);
        UIStateManager::Instance().ChangeLearningPanelState({false, nullptr});
        Settle();
    }
}

TEST_P(FramingSweep, TheRowsOfAGroupPage) {
    Open();
    for (const std::string id : {"lobus dexter hepatis", "body main", "planum coronale"}) {
        Choose(id);
        InfoPanelContentController& panel = *InfoPanelContentController::Instance();
        for (const InfoPanelContentType type : PagesOf(*Structure(id))) {
            // Pages without a node or without a group table have no rows to try and are passed
            // over.
            auto* table = panel.NodeOfPage(type) ? panel.NodeOfPage(type)->Get<GroupTableViewController>() : nullptr;
            if (!table) continue;
            // Elsewhere the tab is pressed only if its page is not the current one, while a phone
            // has to open the page each time.
            if (IsPhone() || panel.CurrentInfoType() != type) PressTab(engine::EnumName(type));
            const int own = table->ModelHelper().IndexOf(*Structure(id)->Texts()).value();
            // Starts at the structure's own row and takes at most two more: with its own at 5 in a
            // table of 7 cells, rows 5 and 6 are tried. The structure has to be in its own table,
            // or value() throws.
            for (int row = own; row < std::min(own + 3, table->GetNumberOfCells()); ++row) {
                table->DidSelectRow(row, true);
                Step(8, 0.1f);  // a phone's page may go down
                Settle();
                ExpectFree({table->GetModelObject()}, engine::Format("row-{0}-{1}", id, row - own));
            }
        }
    }
}

TEST_P(FramingSweep, SeveralSelectedStructures) {
    Open();
    Choose("femur");
    // With this mode on, the next click adds the tibia instead of replacing the femur.
    Menus::Choose("Multiple");
    Body().GetSelector()->ClickedOn(Structure("tibia"));
    Settle();
    Press("Cube/Shown/Center");
    ExpectFree({Structure("femur"), Structure("tibia")}, "several");
}

TEST_P(FramingSweep, TheBriefPage) {
    Open();
    for (const std::string id : {"tibia", "os frontale", "femur"}) {
        Choose(id);
        if (IsPhone()) PressTab("Brief");
        ExpectFree({Structure(id)}, "brief-" + id);
    }
    // What follows relies on the femur being the last of the list above, still chosen.
    if (!IsPhone()) return;
    PressTab("Kinds/Parts");
    PressTab("Brief");  // while the camera comes back from the isolation
    ExpectFree({Structure("femur")}, "brief-after-parts");
}

TEST_P(FramingSweep, ABoneWithItsPins) {
    Open();
    for (const std::string id :
         {"tibia", "femur", "humerus", "scapula", "os coxae", "mandibula", "clavicula", "os sphenoidale"}) {
        Choose(id);
        // The same pins stand under different page names on the two layouts.
        PressTab(IsPhone() ? "Kinds/Parts" : "Landmarks");
        ExpectFree(WithPins(id), "pins-" + id);
    }
    for (const std::string id : {"m. biceps brachii", "m. sartorius"}) {
        Choose(id);
        PressTab("MuscleIO");
        ExpectFree(WithPins(id), "attachments-" + id);
    }
}

TEST_P(FramingSweep, ASearchForTheKneeShowsTheKnee) {
    Open();
    Search("Knee joint");
    // Bounds of 20 or more in height would mean that far more than the joint was selected, such as
    // whole long bones.
    EXPECT_LT(ObjectZoomer::GetBounds(Body().SelectedObjects()).Size().y, 20);
    Search("Anterior cruciate ligament");
    const engine::Vector3 ligament = Body().SelectedObjects().at(0)->WorldBoundsCenter();
    // The third coordinate of a screen point is its depth before the camera, so this asks for a
    // distance and not for a place.
    EXPECT_GT(GlobalState::MainCamera()->WorldToScreen(ligament).z, 20) << "too close to know the knee";
}

TEST_P(FramingSweep, ArrangedLabelsLeaveASkullFree) {
    if (IsPhone() || IsScreenUpright()) return;  // no room beside it
    Open();
    Search("Bones of the skull");
    Key(engine::Key::Escape);
    // Copied before the selection is given up, because the zoom and the last check still need
    // these bones.
    const ModelObjectList skull = Body().SelectedObjects();
    Body().GetSelector()->DeselectAllObjects();
    Settle();
    ObjectZoomer().Zoom(skull);
    Settle();
    Menus::Choose("Labels");
    for (const char* id : {"os frontale", "os parietale", "os parietale_CLONED", "os zygomaticum_CLONED", "mandibula"})
        LabelManager::Instance().CreateWithModelObject(Structure(id), {});
    Press("LabelTool/Head/Actions/Arrange");
    std::vector<const engine::Node*> labels;
    for (const LabelView* label : LabelManager::Instance().GetAllLabels()) labels.push_back(label->GetNode());
    // The labels are handed over as further nodes that must leave the bones free, besides the
    // cards.
    ExpectFree(PointsOf(skull), "labelled", labels);
}

TEST_P(FramingSweep, TurnsKeepWhatWasFoundAmongAllMuscles) {
    Open();
    constexpr BodySystemsType Muscles = BodySystemsType::Muscular;
    // One entry for each level, filled with 1, 2, 3 and so on, so that all muscles are shown
    // whatever the number of levels is.
    std::vector<int> layers(static_cast<std::size_t>(BodySystemLayersHelper::NumberOfLevels(Muscles)));
    std::iota(layers.begin(), layers.end(), 1);
    for (const std::string name : {"Opponens pollicis", "Scaphoid", "Masseter", "Patella"}) {
        Search(name);
        const ModelObjectPtr found = Body().SelectedObjects().front();
        // Has to follow the search, which resets the scene at its start and would undo the layers.
        BodySystemLayersHelper::ShowLayers(Muscles, layers);
        Key(engine::Key::Escape);
        Body().GetSelector()->DeselectAllObjects();
        Settle();
        const engine::Vector2 middle = engine::Device::ScreenSize() / 2.0f;
        const auto expectSeen = [&](const char* turn) {
            Settle();
            const engine::Vector2 place = GlobalState::MainCamera()->WorldToViewport(found->WorldBoundsCenter());
            // A place equals its clamped self only if it lies within the limits: 0.97 becomes 0.95
            // and fails. Only the middle of the bounds is asked for, so a large structure may
            // still reach beyond the edge.
            EXPECT_EQ(place, glm::clamp(place, 0.05f, 0.95f))
                << name << " after " << turn << ": " << place.x << " " << place.y;
        };
        expectSeen("nothing");
        // The turns add up, with no return to the start in between, and the four drags go on from
        // where the last arrow has left the view.
        for (const char* arrow : {"Left", "Left", "Left", "Up", "Down", "Right", "Right"}) {
            Press(std::string("Cube/Shown/") + arrow);
            expectSeen(arrow);
        }
        for (int drag = 0; drag < 4; ++drag) {
            Drag(middle, middle + engine::Vector2(100, 0));
            expectSeen("a drag");
        }
    }
}

TEST_P(FramingSweep, WhatTheSkinHidesIsLookedAtFromOutside) {
    Open();
    BodySystemLayersHelper::ShowLayers(BodySystemsType::Integumentary, {1});
    Search("Patella");
    // The cosine of the body's tilt: above 0.99 it leans by no more than about 8 degrees, so the
    // patella is not looked at from above or below.
    EXPECT_GT(Body().BodyModelNode()->UpAxis().y, 0.99f);
    Search("Skin");
    EXPECT_EQ(Body().SelectedObjects(), ModelObjectList{Structure("cutis")});
}

TEST_P(FramingSweep, ATurnFromAboveKeepsWhatWasFound) {
    Open();
    Search("Optic chiasm");
    const ModelObjectPtr found = Body().SelectedObjects().front();
    BodySystemLayersHelper::ShowLayers(BodySystemsType::Skeletal, {});
    BodySystemLayersHelper::ShowLayers(BodySystemsType::Nervous, {1, 2, 3});
    Key(engine::Key::Escape);
    Settle();
    // Returns all three coordinates, so a change of depth counts as well as a move across the
    // screen.
    const auto place = [&] { return GlobalState::MainCamera()->WorldToViewport(found->WorldBoundsCenter()); };
    const engine::Vector3 before = place();
    for (const char* arrow : {"Up", "Down", "Down"}) {
        Press(std::string("Cube/Shown/") + arrow);
        Settle();
        // Measured against the place before the first turn, not the last one, so small shifts
        // cannot add up unnoticed.
        EXPECT_LT(glm::distance(place(), before), 0.1f) << arrow;
    }
}

TEST_P(FramingSweep, SeenFromAboveNothingIsCutOpen) {
    Open();
    Search("Superior vena cava");
    Press("Cube/Shown/Up");
    Settle();
    const engine::Node& camera = *GlobalState::MainCamera()->GetNode();
    // The ray starts at the eye and runs against its ForwardAxis for up to 50 units. A hit would
    // mean that a part of the model lies on that side of the eye, and so is left out of the view.
    EXPECT_FALSE(engine::Rays::CastModel({camera.Position(), -camera.ForwardAxis()}, 50));
}
