// Labels, as a user makes and changes them.
#include "annotation/Annotations.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/labels/LabelView.h"
#include "body/filters/BodySystemLayersHelper.h"
#include "body/filters/RegionObjectDataManager.h"
#include "body/looks/HighlightRenderer.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "bookmarks/store/BookmarkDatabase.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "bookmarks/work/KeptWork.h"
#include "engine/app/Device.h"
#include "engine/input/PointerRouter.h"
#include "engine/render/Camera.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Polyline.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/Sheet.h"
#include "interaction/isolation/HideToolsIsolation.h"
#include "interaction/selection/Selector.h"
#include "state/UIStateManager.h"
#include "support/AtlasProgram.h"
#include "support/Menus.h"
#include "support/NestedMeshes.h"
#include "ui/panels/StandingCards.h"

using namespace atlas;
using engine::Vector2;

namespace {

// The fixture runs each of its tests on the desk's layout and on the phone's, and IsPhone() tells
// which one the test was started for. Tests that concern a single layout return at once on the
// other.
struct LabelsTest : OnBothLayouts {
    static LabelManager& Labels() { return LabelManager::Instance(); }
    // Looked up anew on each call, because a change puts a new container in the manager's place,
    // and a model held from before would show the old settings.
    static LabelModelPtr ModelOf(const LabelView* label) {
        return Labels().Model()->Get(label->LabelModelInternalId());
    }
    static Vector2 Middle(const LabelView* label, std::string_view part = "Box") {
        return label->GetNode()->Find(part)->Rect()->WorldRect().Center();
    }
    // The mark that labels exist sits on a different button in each layout.
    static engine::Node& ToolsBadge() {
        return *NodeAt("Menu").FindDeep(IsPhone() ? "DeleteAll" : "Tools")->Find("Badge");
    }
    static void OpenTool() {
        UIStateManager::Instance().ClickedOnLabelToolsPanelClicked();
        Settle();
    }
    // Phones scroll their settings.
    static void PressSetting(const std::string& path) {
        engine::Node& content = NodeAt("LabelTool/Head/Settings/View/Content");
        // How far the setting lies from the middle of the visible part. On phones the content is
        // shifted by just that much, so that the press below does not land outside the view.
        const float below = content.Parent()->Rect()->WorldRect().Center().y - content.Find(path)->Position().y;
        if (IsPhone()) content.Translate({0, below, 0});
        // Lets the scrolling come to rest; the place to press is only read after it.
        Step(40, 1.0f / 60);
        Press(content.Find(path));
    }
    // Nothing lies over any corner of its box.
    static void ExpectReadable(const LabelView* label) {
        const engine::Rect box = label->GetNode()->Find("Box")->Rect()->WorldRect();
        for (const Vector2 corner : {Vector2(0, 0), Vector2(0, 1), Vector2(1, 0), Vector2(1, 1)}) {
            // The four corners, drawn in by 12 on each side. The mix works on each coordinate by
            // itself: (0, 1) gives the left x and the upper y.
            const Vector2 place = glm::mix(box.Min() + 12.0f, box.Max() - 12.0f, corner);
            const engine::Node* front = engine::PointerRouter::Hit(place);
            ASSERT_TRUE(front && front->IsBelow(label->GetNode()))
                << ModelOf(label)->Words() << " lies under " << (front ? front->Name() : "nothing");
        }
    }
    static void ExpectLinesOnTheirStructures() {
        for (const LabelView* label : Labels().GetAllLabels()) {
            const engine::Polyline* line = label->PointerLine();
            ASSERT_EQ(line->Points().size(), 2u);
            // The end of the line is held in the line's own coordinates and is taken to the screen
            // here, to be compared with where the camera sees the anchor.
            const Vector2 end = line->GetNode()->PointToWorld({line->Points()[1], 0});
            const ModelObject& anchor = *label->ModelAnchor();
            // The offset is kept in the structure's own axes, so it turns with the body. It leads
            // from the anchor to the pivot and is therefore subtracted.
            const engine::Vector3 offset = anchor.SceneNode()->VectorToWorld(label->ModelAnchorOffset());
            const Vector2 place = GlobalState::MainCamera()->WorldToScreen(anchor.WorldPivot() - offset);
            EXPECT_LT(glm::distance(end, place), 0.5f) << anchor.ObjectId();
            // A line of the right shape that is fully transparent would pass the checks above.
            EXPECT_GT(line->GetColor().a, 0);
        }
    }
};
ON_BOTH_LAYOUTS(LabelsTest);

}  // namespace

TEST_P(LabelsTest, TensOfThousandsInAFileHoldNobodyUp) {
    Open();
    const Bookmark::LabelState label{.text = "femur", .size = Vector2(100, 40)};
    LabelManager::Instance().SetupFromBookmark({.labelStates = std::vector(20'000, label)});
    // A file is cut off at 300 labels, far more than the 20 that can be made by hand.
    EXPECT_EQ(Labels().LabelCount(), 300);
    Step();
}

TEST_P(LabelsTest, TheBonesOfTheSkullAreLabelledAndArranged) {
    Open();
    OpenTool();
    // Nothing is coloured yet, so the button explains itself in a dialog, which has to be closed
    // before the rest can be pressed.
    Press("LabelTool/Head/Actions/Coloured");
    EXPECT_THAT(TextOf("Dialog/Window/Card/Message"), testing::StartsWith("Please colorize"));
    Press("Dialog/Window/Card/Buttons/Confirm");

    ModelObjectList skull;
    for (const char* id : {"mandibula", "os frontale", "maxilla", "os parietale", "os zygomaticum", "os nasale"}) {
        skull.push_back(Structure(id));
        // The size already counts the structure just added, so the hues run from 1/6 to 6/6 and
        // differ from bone to bone.
        const engine::Color color = engine::Color::FromHSV(float(skull.size()) / 6, 0.4f, 0.95f);
        skull.back()->SetColorizedColor(ModelObjectMaterialSetter::Instance(), color);
    }
    ObjectZoomer().Zoom(skull);
    Settle();
    Key(engine::Key::B);  // plain labels from here on
    Press("LabelTool/Head/Actions/Coloured");
    const std::vector<LabelView*> labels = Labels().GetAllLabels();
    ASSERT_EQ(labels.size(), skull.size());
    // One box is made larger than the others, so that arranging cannot rely on equal sizes.
    labels[2]->SetSize({150, 90}, true);
    Press("LabelTool/Head/Actions/Arrange");
    const auto box = [](const LabelView* label) {
        const engine::Rect rect = label->GetNode()->Rect()->WorldRect();
        // Drawn in by 0.1 on each side: boxes that merely touch do not count as overlapping.
        return engine::Rect::FromCorners(rect.Min() + 0.1f, rect.Max() - 0.1f);
    };
    for (const LabelView* a : labels)
        for (const LabelView* b : labels) EXPECT_TRUE(a == b || !box(a).Overlaps(box(b)));
    NoTextIsCut(Find("LabelTool"));
    Press(labels[0]->GetNode());
    Picture("labels");
    ExpectLinesOnTheirStructures();

    // First the body turns and then the window changes its size, and after both the lines must end
    // on their bones without a new arrangement.
    BodyModelManager::Instance().BodyModelNode()->RotateAround(skull[0]->WorldPivot(), engine::Up, 40);
    Step();
    ExpectLinesOnTheirStructures();
    engine::Device::SetResolution(IsPhone() ? 540 : 1920, 1080, false);
    Step(5, 0.1f);
    ExpectLinesOnTheirStructures();

    GlobalState::MainCamera()->GetNode()->Translate({0, -100, 0});
    // Eight steps of 0.1 give the fading time to finish, so that the opacity can be compared with
    // exactly 0 and 1.
    Step(8, 0.1f);
    EXPECT_EQ(labels[1]->Get<engine::CanvasGroup>()->Alpha(), 0) << "its bone has left the screen";
    GlobalState::MainCamera()->GetNode()->Translate({0, 100, 0});
    Step(8, 0.1f);
    EXPECT_EQ(labels[1]->Get<engine::CanvasGroup>()->Alpha(), 1);

    EXPECT_TRUE(ToolsBadge().ActiveSelf());
    SceneCommands::ResetAllEnvironment();
    EXPECT_FALSE(ToolsBadge().ActiveSelf());
    EXPECT_TRUE(Labels().Model()->LabelModels().empty());
    EXPECT_FALSE(GlobalState::Instance()->AreShostcutsDisabled()) << "one was selected";
    Settle();
    // With the labels gone, taps reach the body again: the first selects the femur, and the
    // second, beside the body, clears the selection.
    TapStructure("femur");
    Tap(engine::Device::ScreenSize() * Vector2(IsPhone() ? 0.05f : 0.33f, 0.6f));
    EXPECT_TRUE(BodyModelManager::Instance().SelectedObjects().empty());
}

TEST_P(LabelsTest, ALabelIsWrittenPointedRestyledDraggedAndDeleted) {
    Open();
    OpenTool();
    Press("LabelTool/Head/New");
    ASSERT_EQ(Labels().LabelCount(), 1);
    // A Ref and not a plain pointer: after the deletion at the end it tests as false instead of
    // dangling.
    const engine::Ref<LabelView> label = Labels().GetAllLabels()[0];

    const Vector2 sternum = PlaceOf("sternum").value();
    // A faded structure is passed over by the knob, so the label has to find something behind the
    // sternum that is not faded.
    Structure("sternum")->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::Fade);
    Drag(Middle(label, "Pointer"), sternum);
    EXPECT_TRUE(label->ModelAnchor() && !label->ModelAnchor()->IsFaded()) << "the spine lies behind it";

    const Vector2 femur = *PlaceOf("femur");
    Drag(Middle(label, "Pointer"), femur);
    Settle();
    EXPECT_EQ(label->ModelAnchor(), Structure("femur"));
    // Nothing has been written yet, so the words come from the structure the label points at.
    EXPECT_THAT(ModelOf(label)->Words(), testing::StartsWith("Femur"));
    EXPECT_FALSE(Structure("femur")->IsSelected()) << "it only lit up under the knob";
    EXPECT_LT(glm::distance(label->PointerPosition(), femur), 1);

    const Vector2 place = Middle(label), size = label->Size();
    Drag(place, place + Vector2(40, 60));
    EXPECT_LT(glm::distance(Middle(label), place + Vector2(40, 60)), 1);
    // Heights grow upwards and the handle is at the lower edge: dragging it by -20 makes the label
    // 20 higher.
    Drag(Middle(label, "Resize"), Middle(label, "Resize") + Vector2(40, -20));
    EXPECT_LT(glm::distance(label->Size(), size + Vector2(40, 20)), 1);

    Press(label->GetNode());
    Key(engine::Key::A, engine::Key::LeftControl);
    Type("Thigh");
    if (IsPhone()) Press("LabelTool/Head/Header/Settings");
    PressSetting("Size/Large");
    PressSetting("Edited/Fill");
    PressSetting("Palette/Colours/Swatch_15");
    // There are three styles, and a press on the preview goes on to the next one: from 0 to 1, 2,
    // back to 0 and to 1 again.
    for (const int style : {1, 2, 0, 1}) {
        PressSetting("Style/Preview");
        EXPECT_EQ(ModelOf(label)->GetLabelSetting().LabelTypeIndex, style);
    }
    PressSetting("Buttons/More");
    Picture("label-settings");
    EXPECT_EQ(ModelOf(label)->Text(), "Thigh");
    EXPECT_EQ(label->Size(), Vector2(200, 64));
    Drag(label->PointerPosition(), femur + Vector2(-6, 12));
    EXPECT_EQ(label->ModelAnchor(), Structure("femur"));
    EXPECT_EQ(ModelOf(label)->Text(), "Thigh") << "what was written stays when the label points elsewhere";
    // Gives the structure the colour chosen for the label, here that of Swatch_15. Once both
    // agree, the button goes away.
    Press(label->GetNode()->Find("Colour"));
    EXPECT_EQ(Structure("femur")->ColorizedColor().ToHex(), "4FC9B0");
    EXPECT_FALSE(label->GetNode()->Find("Colour")->ActiveSelf()) << "it would change nothing";
    // Resetting asks first. Escape has to leave everything as it was, which is why the button can
    // be pressed a second time before the answer is yes.
    PressSetting("Buttons/Reset");
    Key(engine::Key::Escape);
    EXPECT_FALSE(IsSeen("Dialog/Window"));
    PressSetting("Buttons/Reset");
    Press("Dialog/Window/Card/Buttons/Confirm");
    EXPECT_EQ(ModelOf(label)->GetLabelSetting().FillColor, engine::White);

    Press("LabelTool/Head/Header/Done");
    EXPECT_FALSE(IsSeen("LabelTool/Head"));
    EXPECT_EQ(label->PointerLine()->GetColor().a, 0) << "a button has no line";
    Picture("label-button");
    // Outside the tool, a press on a button label switches the light on its structure on, and the
    // next press switches it off.
    for (const bool flickers : {true, false}) {
        Press(label->GetNode());
        EXPECT_EQ(HighlightRenderer::Instance().IsHightlightRendering(Structure("femur")->SceneNode()), flickers);
    }
    // Its pencil chooses the label again, which brings back the handle for deleting.
    Press(label->GetNode()->Find("Select/Pencil"));
    Press(label->GetNode()->Find("Delete"));
    EXPECT_FALSE(label);
    EXPECT_EQ(Labels().LabelCount(), 0);
}

TEST_P(LabelsTest, ANewLabelTakesWhatIsTypedAndGrowsWithIt) {
    Open();
    OpenTool();
    Press("LabelTool/Head/New");
    LabelView* label = Labels().GetAllLabels().at(0);
    const Vector2 least = label->Size();
    // At the left edge of the screen the knob is to the right of the label, and at the right edge
    // it is to the left. The second position subtracts the label's own width, so that it stays on
    // the screen, and it is where the label is left for the typing below.
    for (const float side : {0.0f, 1.0f}) {
        label->SetPosition(side * (engine::Device::ScreenSize().x - label->WorldSize().x), Middle(label).y);
        EXPECT_EQ(label->PointerPosition().x < Middle(label).x, side == 1) << "its knob is free of the cards";
    }
    Type("Femur");
    // A short word leaves the size alone; the label only grows once the text needs more room.
    EXPECT_EQ(label->Size(), least);
    const std::string more = ", the longest and strongest bone of the body, between the hip and the knee";
    Type(more);
    EXPECT_FALSE(label->GetNode()->Find("Field/Text")->Get<engine::Label>()->IsOverflowing());
    EXPECT_TRUE(label->IsOnCanvas()) << "at the right edge it grows inwards";
    const Vector2 size = label->Size();
    Type("s");
    EXPECT_LT(label->Size().x, size.x + 30) << "one letter more";
    // Restarted without ending the writing, so the text must have been kept while it was typed.
    // The old view is gone afterwards, and the pointer is fetched again.
    Restart();
    Open();
    label = Labels().GetAllLabels().at(0);
    EXPECT_EQ(ModelOf(label)->Text(), "Femur" + more + "s") << "the program has ended while it was being written";

    label->OnEditClicked();
    Labels().ChangeModelLabelSetting(
        [](const LabelSetting& setting) { return setting.ChangeLabelSize(LabelSize::Large); });
    EXPECT_FALSE(label->GetNode()->Find("Text")->Get<engine::Label>()->IsOverflowing());
    EXPECT_LT(label->WorldSize().x, engine::Device::ScreenSize().x);

    // Makes the box as small as it goes. A single long word must then widen it, as there is no
    // blank at which it could be broken.
    label->SetSize(Vector2(0), true);
    label->BeginWriting();
    Key(engine::Key::A, engine::Key::LeftControl);
    Type("Sternocleidomastoideus");
    EXPECT_FALSE(BreaksAWord(*label->GetNode()->Find("Field/Text")->Get<engine::Label>()));
}

TEST_P(LabelsTest, AStructureOfTwoSystemsIsLabelledOnce) {
    Open();
    std::set<ModelObjectPtr> seen;
    ModelObjectPtr shared;
    for (const auto& system : BodyModelManager::Instance().GetBodyModel().BodySystems)
        for (const ModelObjectPtr& object : system->RelatedModelObjects())
            if (object->IsFinalBodyObject() && !seen.insert(object).second) shared = object;
    ASSERT_TRUE(shared);
    // Makes the structure visible in the ordinary way whatever its systems show, and the colour is
    // what the button looks for.
    shared->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::Default);
    shared->SetColorizedColor(ModelObjectMaterialSetter::Instance(), {1, 0.8f, 0.3f});
    OpenTool();
    Press("LabelTool/Head/Actions/Coloured");
    EXPECT_EQ(Labels().LabelCount(), 1);
}

// Both of its tests make the same check and differ only in the atlas that is loaded, so the body
// of the check stands below them.
struct SeenLabelTest : LabelsTest {
    static void ExpectToPointAtWhatIsSeen();
};
ON_BOTH_LAYOUTS(SeenLabelTest);

TEST_P(SeenLabelTest, ANewOnePointsAtWhatIsSeenAlsoOfSomethingFaded) {
    Open();
    ExpectToPointAtWhatIsSeen();
}

TEST_P(SeenLabelTest, ANewOneDoesSoWhereMeshesLieBelowNamelessNodes) {
    // Chosen before the program opens, which is when the body is built.
    UseAtlas(AtlasOfNestedMeshes());
    Open();
    ExpectToPointAtWhatIsSeen();
}

void SeenLabelTest::ExpectToPointAtWhatIsSeen() {
    const ModelObjectPtr femur = Structure("femur");
    ObjectZoomer().Zoom(femur);
    Settle();
    engine::Node* camera = GlobalState::MainCamera()->GetNode();
    // Up by half the femur's height and then halfway towards it, so that its pivot leaves the
    // picture. A label that simply pointed at the pivot would fail the check.
    camera->Translate({0, femur->OriginalBounds.extents.y, 0});  // its head is at the middle
    camera->Translate({0, 0, glm::distance(camera->Position(), femur->WorldPivot()) / 2});
    for (const SelectionType type : {SelectionType::Selected, SelectionType::Fade}) {
        femur->SetSelectionType(ModelObjectMaterialSetter::Instance(), type);
        const LabelView* label = Labels().CreateWithModelObject(femur, {});
        const Vector2 place = GlobalState::MainCamera()->WorldToViewport(label->AnchorPoint());
        // Clamping leaves a place unchanged only if both coordinates lie between 0 and 1, which
        // means on the screen.
        EXPECT_EQ(place, glm::clamp(place, 0.0f, 1.0f));
    }
}

TEST_P(LabelsTest, OneThatIsMovedInAnUprightWindowIsMovedOnTheDesk) {
    if (IsPhone()) return;
    Open();
    for (const char* id : {"femur", "patella", "sternum"}) Labels().CreateWithModelObject(Structure(id), {});
    LabelToolsPanelController::Instance()->AutoAllignLabels();
    Settle();
    const auto heights = [] {  // above what they point at
        // Measured from the point of each line and not from the screen, so that the numbers can be
        // compared even if the body is shown a little differently after the windows have changed.
        std::vector<float> all;
        for (const LabelView* label : Labels().GetAllLabels())
            all.push_back(label->GetNode()->Rect()->WorldRect().Center().y - label->PointerPosition().y);
        return all;
    };
    const std::vector<float> before = heights();
    engine::Device::SetResolution(800, 1000, false);
    Settle();
    const Vector2 from = Labels().GetAllLabels()[0]->GetNode()->Rect()->WorldRect().Center();
    // Down by 200 in the upright window. Back on the desk the label must be at least 80 lower, as
    // the two windows differ in scale, while the other two are where they were to within 1.
    Drag(from, from - Vector2(0, 200));
    Settle();
    engine::Device::SetResolution(1280, 800, false);
    Settle();
    const std::vector<float> now = heights();
    EXPECT_LT(now[0], before[0] - 80);
    for (const int other : {1, 2}) EXPECT_NEAR(now[other], before[other], 1);
}

TEST_P(LabelsTest, ASlideIsReadInEveryWindow) {
    Open();
    ModelObjectList skull;
    for (const char* id : {"mandibula", "os frontale", "maxilla", "os parietale", "os zygomaticum", "os nasale",
                           "os temporale", "os occipitale", "os sphenoidale", "atlas", "axis", "os lacrimale"}) {
        skull.push_back(Structure(id));
        skull.back()->SetColorizedColor(ModelObjectMaterialSetter::Instance(), {1, 0.8f, 0.3f});
    }
    ObjectZoomer().Zoom(skull);
    Settle();
    if (!IsPhone()) GlobalState::MainCamera()->GetNode()->Translate({12, 0, 0});  // a phone would show half of it
    OpenTool();
    Key(engine::Key::B);
    Press("LabelTool/Head/Actions/Coloured");
    Press("LabelTool/Head/Header/Done");
    const std::vector<LabelView*> labels = Labels().GetAllLabels();
    for (const LabelView* label : labels) ExpectReadable(label);
    // The jaw heads the list of structures, and its label is found by its anchor, because the
    // labels need not be in the order of the list.
    const LabelView* jaw = *std::ranges::find(labels, skull.front(), &LabelView::ModelAnchor);
    EXPECT_EQ(LabelViewBodyRaycaster::Pick(jaw->PointerPosition())->structure, skull.front()) << "teeth hide its pivot";
    Picture("slide-made");

    // Stands for two windows on the desk. Phones keep a width of 720 and take only the height from
    // it: 1024 + 256 = 1280 and 1920 + 256 = 2176.
    for (const glm::ivec2 tablet : {glm::ivec2(1024, 768), {1920, 1080}}) {
        // The labels are not made again: what stands in the new window was kept from the session
        // before.
        Restart();
        engine::Device::SetResolution(IsPhone() ? 720 : tablet.x, IsPhone() ? tablet.x + 256 : tablet.y, false);
        Open();
        EXPECT_EQ(Labels().LabelCount(), skull.size());
        for (const LabelView* label : Labels().GetAllLabels()) ExpectReadable(label);
        ExpectLinesOnTheirStructures();
        Picture("slide-" + engine::ToText(tablet.x));
        if (IsPhone()) continue;
        // Opens the panel of tools over the scene, which the labels have to make way for.
        Press("Menu/Tools");
        for (const LabelView* label : Labels().GetAllLabels()) ExpectReadable(label);
    }
    Restart();
    engine::Device::SetResolution(1280, 800, false);
    // Opens the other layout with the work of this one, a phone's slide on the desk and the
    // reverse.
    AtlasProgram::Open(!IsPhone());
    for (const LabelView* label : Labels().GetAllLabels()) {
        ExpectReadable(label);
        EXPECT_EQ(label->Get<engine::CanvasGroup>()->Alpha(), 1) << "what it points at is not on the screen";
        const auto covers = [&](const LabelView* other) {
            return other->GetNode()->Rect()->WorldRect().Contains(label->PointerPosition());
        };
        // The layout that is open now, which is the opposite of what IsPhone() says, since that
        // keeps to the one the test was started for.
        if (GlobalState::IsPhone()) EXPECT_TRUE(std::ranges::none_of(Labels().GetAllLabels(), covers));
    }
    Picture("slide-of-the-other-layout");
}

TEST_P(LabelsTest, TwentyFromTheDeskLeaveRoomForTheBodyOnAPhone) {
    if (IsPhone()) return;
    Open();
    ModelObjectList spine;
    // The thoracic vertebrae come first, then the others until there are 20. A number that does
    // not exist in a part yields nothing and is passed over.
    for (const std::string part : {"thoracica", "lumbalis", "cervicalis"})
        for (const char* number : {"iii", "iv", "v", "vi", "vii", "i", "ii", "viii", "ix", "x", "xi", "xii"})
            if (const ModelObjectPtr vertebra = BodyModelManager::Instance().FindBy("vertebra " + part + " " + number);
                vertebra && spine.size() < 20)
                spine.push_back(vertebra);
    ObjectZoomer().Zoom(spine);
    Settle();
    for (const ModelObjectPtr& vertebra : spine) Labels().CreateWithModelObject(vertebra, {});
    LabelToolsPanelController::Instance()->AutoAllignLabels();
    const auto boxes = [] {
        std::vector<engine::Rect> all;
        for (const LabelView* label : Labels().GetAllLabels()) all.push_back(label->GetNode()->Rect()->WorldRect());
        return all;
    };
    // Kept for the very end, when the slide returns to the desk after it has been changed on a
    // phone.
    const std::vector<engine::Rect> onDesk = boxes();
    Restart();
    engine::Device::SetResolution(720, 1560, false);
    AtlasProgram::Open(true);
    const std::vector<LabelView*> labels = Labels().GetAllLabels();
    ASSERT_EQ(labels.size(), 20u);
    for (const LabelView* label : labels) {
        ExpectReadable(label);
        // Compares each label with itself too: its own box must not hide the end of its line
        // either.
        for (const LabelView* other : labels)
            EXPECT_FALSE(other->GetNode()->Rect()->WorldRect().Contains(label->PointerPosition()));
    }
    Picture("slide-of-twenty");

    const auto expectSame = [](const std::vector<engine::Rect>& now, const std::vector<engine::Rect>& before) {
        ASSERT_EQ(now.size(), before.size());
        // The distances of both corners together stay below 1, so neither the place nor the size
        // may have changed.
        for (std::size_t i = 0; i < before.size(); ++i)
            EXPECT_LT(glm::distance(now[i].Min(), before[i].Min()) + glm::distance(now[i].Max(), before[i].Max()), 1)
                << i;
    };
    // One that has others above it, but not near: the highest ones have no room to go.
    const auto roomAbove = [&](const LabelView* label) {
        const engine::Rect box = label->GetNode()->Rect()->WorldRect();
        // 0 means that nothing stands above. Otherwise it is the gap to the nearest box that
        // overlaps this one sideways, so the label with the largest value can rise by 30 most
        // easily.
        float room = 0;
        for (const engine::Rect& other : boxes())
            if (other.Min().y > box.Max().y && other.Min().x < box.Max().x && other.Max().x > box.Min().x)
                room = room > 0 ? std::min(room, other.Min().y - box.Max().y) : other.Min().y - box.Max().y;
        return room;
    };
    LabelView& free = **std::ranges::max_element(labels, {}, roomAbove);
    free.MoveTo(Vector2(free.GetNode()->Position()) + Vector2(0, 30));
    const std::vector<engine::Rect> moved = boxes();
    Restart();
    engine::Device::SetResolution(720, 1560, false);
    AtlasProgram::Open(true);
    expectSame(boxes(), moved);
    Picture("slide-of-twenty-moved");

    // What was moved on the phone must not show on the desk: each kind of window keeps an
    // arrangement of its own.
    Restart();
    engine::Device::SetResolution(1280, 800, false);
    AtlasProgram::Open(false);
    expectSame(boxes(), onDesk);
    Picture("slide-of-twenty-back");
}

// The phone's screen has room for all that the slide shows, but not beside the organs.
TEST_P(LabelsTest, LabelsOfAWideSlideCoverNoneOfTheirOrgansOnAPhone) {
    if (!IsPhone()) return;
    engine::Device::SetResolution(412, 915, false);
    Open();
    const std::vector<std::string> organs{"lobus dexter hepatis", "gaster", "vesica biliaris", "splen", "ileum",
                                          "colon transversum"};
    for (const std::string& id : organs)
        Structure(id)->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::Default);
    Bookmark slide = BookmarkFactory::CreateBookmarkOfWhatIsSeen(BodyModelManager::Instance().GetBodyModel());
    slide.cameraPosition = engine::Vector3(0.2f, 104, 95);
    // Pretends that the scene was made in a window of 1300 x 800, which no phone has, so that
    // loading it has to find new places for the labels.
    slide.arrangement->screen = slide.arrangement->canvas = Vector2(1300, 800);
    slide.arrangement->isAtHome = false;
    slide.arrangement->fieldOfView = 30;
    // The size grows with each label, so they stand in a column at the left edge, 45 apart: 250,
    // 205, 160 and so on down to 25.
    for (const std::string& id : organs)
        slide.labelStates.push_back({.text = id,
                                     .anchorId = id,
                                     .size = Vector2(140, 44),
                                     .position = Vector2(-620, 250 - 45 * std::ssize(slide.labelStates))});
    const Bookmark::LabelState note{.text = "A note of many lines, which takes more of a narrow screen than any name",
                                    .anchorId = organs[1],
                                    .size = Vector2(220, 180),
                                    .position = Vector2(-235, -215)};
    // First the names alone, then the same slide with the large note added, for which fewer rows
    // are left.
    for (const bool hasNote : {false, true}) {
        if (hasNote) slide.labelStates.push_back(note);
        SceneCommands::LoadFromBookmark(slide);
        Settle();
        Picture(hasNote ? "slide-of-organs-with-note" : "slide-of-organs");
        // Without this, a label that was hidden for lack of room would go unnoticed by the loop
        // below.
        ASSERT_EQ(Labels().ShownLabels().size(), slide.labelStates.size());
        for (const LabelView* label : Labels().ShownLabels()) {
            ExpectReadable(label);
            const engine::Rect box = label->GetNode()->Rect()->WorldRect();
            for (int i = 0; i < 25; ++i) {
                // A grid of five by five points from corner to corner: i % 5 counts the columns
                // and i / 5, in whole numbers, the rows, both divided by 4 to run from 0 to 1.
                const auto hit = LabelViewBodyRaycaster::Pick(box.Min() + box.Size() * Vector2(i % 5, i / 5) / 4.0f);
                // Other parts of the body may lie under a label, only the organs of the slide may
                // not. The message is put together only on a failure, and then hit holds a
                // structure.
                EXPECT_FALSE(hit && std::ranges::count(organs, hit->structure->ObjectId()))
                    << ModelOf(label)->Words() << " covers " << hit->structure->ObjectId();
            }
        }
    }
}

TEST_P(LabelsTest, AWideSlideSeenFromBelowFillsAPhone) {
    if (!IsPhone()) return;
    engine::Device::SetResolution(412, 915, false);
    Open();
    const ModelObjectPtr diaphragm = Structure("diaphragma");
    diaphragm->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::Default);
    engine::Node& body = *BodyModelManager::Instance().BodyModelNode();
    engine::Node& camera = *GlobalState::MainCamera()->GetNode();
    // Turns the body so that the camera looks at the diaphragm from below. The camera is then set
    // 60 in front of it.
    body.SetRotation(engine::AngleAxis(-90, engine::Right) * body.Rotation());
    camera.SetPosition(diaphragm->WorldBoundsCenter() - 60.0f * camera.ForwardAxis());
    // The condition this test is about: the heel bone lies behind the camera, where a projected
    // place means nothing and must not count when the picture is fitted to the phone.
    ASSERT_LT(GlobalState::MainCamera()->WorldToViewport(Structure("calcaneus")->WorldPivot()).z, 0);
    Bookmark slide = BookmarkFactory::CreateBookmarkOfWhatIsSeen(BodyModelManager::Instance().GetBodyModel());
    slide.arrangement->screen = slide.arrangement->canvas = Vector2(1300, 800);
    slide.labelStates.push_back(
        {.text = "Above", .anchorId = "diaphragma", .size = Vector2(140, 44), .position = Vector2(-100, 300)});
    SceneCommands::LoadFromBookmark(slide);
    Settle();
    Picture("slide-from-below");
    const engine::Bounds bounds = ObjectZoomer::GetBounds({diaphragm});
    const Vector2 size =
        GlobalState::MainCamera()->WorldToScreen(bounds.Max()) - GlobalState::MainCamera()->WorldToScreen(bounds.Min());
    EXPECT_GT(std::abs(size.x), 412 * 0.6f);
}

TEST_P(LabelsTest, TheOneOnTopIsStillThereInASavedScene) {
    Open();
    for (const char* text : {"below", "on top", "in between"}) Labels().Create({.text = text});
    // Editing brings a label to the front, and deselecting ends the editing without taking it
    // back. After 2 and then 1 the order from below is 0, 2, 1.
    const auto raise = [](std::size_t number) {
        Labels().GetAllLabels()[number]->OnEditClicked();
        Labels().ChangeModel(Labels().Model()->DeselectAll());
    };
    raise(2);
    raise(1);
    // The second round stores what the first one restored, so an order that slipped a little each
    // time would show.
    for (int opening = 0; opening < 2; ++opening) {
        Labels().SetupFromBookmark({.labelStates = Labels().Snapshot()});
        const auto height = [](const LabelView* label) { return label->GetNode()->SiblingIndex(); };
        EXPECT_EQ(ModelOf(std::ranges::max(Labels().GetAllLabels(), {}, height))->Text(), "on top");
        EXPECT_EQ(ModelOf(std::ranges::min(Labels().GetAllLabels(), {}, height))->Text(), "below");
    }
}

TEST_P(LabelsTest, ALineIntoAGapBetweenStructuresIsStillThereInASavedScene) {
    Open();
    OpenTool();
    Press("LabelTool/Head/New");
    // Buttons have no line, and this test needs one.
    Labels().ChangeModelLabelSetting([](const LabelSetting& setting) { return setting.ChangeIsButton(false); });
    Vector2 gap = *PlaceOf("femur");
    while (LabelViewBodyRaycaster::Pick(gap)) gap.x += 4;
    Drag(Middle(Labels().GetAllLabels()[0], "Pointer"), gap);
    Press("LabelTool/Head/Header/Done");

    Bookmark poster = BookmarkFactory::CreateBookmarkOfWhatIsSeen(BodyModelManager::Instance().GetBodyModel());
    // An offset without an anchor. It comes back as a label without a line, while the one drawn
    // into the gap keeps both points of its own.
    poster.labelStates.push_back({.text = "from an older file", .anchorOffset = SomaVector3({1, 2, 3})});
    SceneCommands::LoadFromBookmark(FromBookmarkJson(ToBookmarkJson(poster)));
    Settle();
    const std::vector<LabelView*> labels = Labels().GetAllLabels();
    ASSERT_EQ(labels.size(), 2u);
    EXPECT_LT(glm::distance(labels[0]->PointerPosition(), gap), 1);
    EXPECT_EQ(labels[0]->PointerLine()->Points().size(), 2u);
    EXPECT_THAT(labels[1]->PointerLine()->Points(), testing::IsEmpty()) << "it pointed at nothing";

    const engine::Camera& camera = *GlobalState::MainCamera();
    // The gap has no surface that would give it a depth, so that of the femur is used. The
    // resulting point in space tells where the line should end once the window is smaller.
    const float depth = camera.WorldToViewport(Structure("femur")->WorldPivot()).z;
    const engine::Vector3 place = camera.ViewportToWorld({gap / Vector2(engine::Device::ScreenSize()), depth});

    Bookmark without = poster;
    // The same scene but for the end of the line. If that counts as kept, closing the program
    // would lose it without a word.
    without.labelStates[0].anchorOffset.reset();
    BookmarkDatabase::Instance().Save(std::make_shared<Bookmark>(without), nullptr);
    EXPECT_FALSE(KeptWork::IsAllKept()) << "the line would be lost";
    BookmarkDatabase::Instance().Save(std::make_shared<Bookmark>(poster), nullptr);
    EXPECT_TRUE(KeptWork::IsAllKept());

    engine::Device::SetResolution(IsPhone() ? 320 : 1024, IsPhone() ? 568 : 768, false);
    // The smaller window shows the gap at another place, and showing it there must not count as a
    // change that still has to be saved.
    SceneCommands::LoadFromBookmark(poster);
    Settle();
    Picture("line-into-gap-in-smaller-window");
    EXPECT_LT(glm::distance(Labels().GetAllLabels()[0]->PointerPosition(), Vector2(camera.WorldToScreen(place))), 5);
    EXPECT_TRUE(KeptWork::IsAllKept());
}

TEST_P(LabelsTest, WhatIsChosenOutsideTheLockedRegionsIsLabelledAndLeavesAWayBack) {
    Open();
    auto& regions = RegionObjectDataManager::Instance();
    // Relies on the jaw belonging to at least one region, as the first one is taken without
    // asking.
    regions.LockRegion(*regions.GetRegionsForObjectId("mandibula").front());
    BodySystemLayersHelper::RefreshRegionVisibility();
    Selector& selector = *BodyModelManager::Instance().GetSelector();
    // The femur lies outside the locked region, and choosing it is what makes it visible. Once it
    // is deselected below, it goes and its label with it.
    selector.DoSelect({Structure("femur")});
    ObjectZoomer().Zoom(Structure("femur"));
    Settle();
    OpenTool();
    Press("LabelTool/Head/New");
    ExpectReadable(Labels().GetAllLabels().at(0));
    Press("LabelTool/Head/Header/Done");

    selector.DeselectAllObjects();
    Settle();
    EXPECT_THAT(Labels().ShownLabels(), testing::IsEmpty());
    Picture("way-back");
    // Without the femur the camera still looks at an empty place, and the arrow leads back to the
    // region that is locked.
    Press("WayBack/Arrow");
    EXPECT_TRUE(Structure("mandibula")->IsVisible());
}

TEST_P(LabelsTest, OneThatOnlyTouchesACardStaysBesideIt) {
    Open();
    OpenTool();
    Press("LabelTool/Head/New");
    Type("mine");
    LabelView* label = Labels().GetAllLabels()[0];
    const engine::Rect card = StandingCards::Places()[IsPhone() ? 0 : 2];
    const engine::Rect box = label->GetNode()->Rect()->WorldRect();
    // A corner for the label such that its box reaches 10 into the card from the side and lies 5
    // above the card's lower edge.
    const Vector2 corner(IsPhone() ? card.Max().x - 10 : card.x - box.width + 10, card.y + 5);
    // The node's position need not be the lower corner of its box, so the label is moved by the
    // difference between the wished corner and the present one.
    const Vector2 place = Vector2(label->GetNode()->Position()) + corner - box.Min();
    label->SetPosition(place.x, place.y);
    // Closing the tool is when the label has to give way. On the desk it must end within 60 of
    // where it was put and not jump across the screen.
    Press("LabelTool/Head/Header/Done");
    EXPECT_FALSE(StandingCards::Cover(label->GetNode()->Rect()->WorldRect()));
    // Between the cards of phones there is no room.
    if (!IsPhone()) EXPECT_LT(glm::distance(Vector2(label->GetNode()->Position()), place), 60);
}

TEST_P(LabelsTest, NewOnesForColouredStructuresLeaveTheOldOnesAsTheyAre) {
    Open();
    OpenTool();
    Press("LabelTool/Head/New");
    Type("mine");
    // Settings that differ from the default, so that an old label that is restyled by the button
    // would be noticed.
    Labels().ChangeModelLabelSetting([](const LabelSetting& setting) {
        return setting.ChangeColors(engine::White, {0.5f, 0, 0.5f});
    });
    const LabelSetting before = ModelOf(Labels().GetAllLabels()[0])->GetLabelSetting();
    Structure("femur")->SetColorizedColor(ModelObjectMaterialSetter::Instance(), {1, 0.8f, 0.3f});
    // The first press labels the femur. The second finds it labelled already and must add nothing.
    for (int press = 0; press < 2; ++press) {
        Press("LabelTool/Head/Actions/Coloured");
        ASSERT_EQ(Labels().LabelCount(), 2) << "the second time there is nothing left to label";
    }
    EXPECT_EQ(ModelOf(Labels().GetAllLabels()[0])->GetLabelSetting(), before);
}

TEST_P(LabelsTest, TheColoursOfTheLastOneAreItsOwn) {
    Open();
    Structure("femur")->SetColorizedColor(ModelObjectMaterialSetter::Instance(), {1, 0, 0});
    Selector& selector = *BodyModelManager::Instance().GetSelector();
    selector.DoSelect({Structure("femur")});
    OpenTool();
    LabelToolsPanelController& tool = *LabelToolsPanelController::Instance();
    tool.OnCreateLabelClicked();
    // The first label takes the red of the femur. The tibia has no colour, so the second must be
    // white and not inherit the red.
    selector.DoSelect({Structure("tibia")});
    tool.OnCreateLabelClicked();
    selector.DeselectAllObjects();
    // Now the red label is the one being edited, and no structure is selected: the third must not
    // copy its colour either.
    Labels().GetAllLabels().at(0)->OnEditClicked();
    tool.OnCreateLabelClicked();
    std::vector<std::string> colors;
    for (const LabelView* label : Labels().GetAllLabels())
        colors.push_back(ModelOf(label)->GetLabelSetting().FillColor.WithAlpha(1).ToHex());
    EXPECT_THAT(colors,
                testing::ElementsAre(engine::Color(1, 0, 0).ToHex(), engine::White.ToHex(), engine::White.ToHex()));
}

TEST_P(LabelsTest, ANewOneIsAButtonAsTheSwitchSays) {
    Open();
    OpenTool();
    Key(engine::Key::B);  // switches it off
    for (int i = 0; i < 2; ++i) {
        LabelToolsPanelController::Instance()->OnCreateLabelClicked();
        EXPECT_FALSE(ModelOf(Labels().GetAllLabels().back())->GetLabelSetting().IsButton);
    }
}

TEST_P(LabelsTest, AnEmptyOneGoesWithTheToolUnlessItPointsAtSomething) {
    Open();
    OpenTool();
    Press("LabelTool/Head/New");
    // A label with neither words nor an anchor is not worth storing, though it is still on the
    // screen.
    EXPECT_THAT(Labels().Snapshot(), testing::IsEmpty());
    Press("LabelTool/Head/New");
    // The second label, since the first empty one is still there. Closing the tool then removes
    // that one and keeps this one, whose words come from its structure.
    Drag(Middle(Labels().GetAllLabels()[1], "Pointer"), *PlaceOf("femur"));
    Press("LabelTool/Head/Header/Done");
    ASSERT_EQ(Labels().LabelCount(), 1);
    EXPECT_EQ(Labels().GetAllLabels()[0]->ModelAnchor(), Structure("femur"));
}

TEST_P(LabelsTest, SeveralAreChangedTogetherUpToTheLimit) {
    Open();
    BodyModelManager::Instance().GetSelector()->DoSelect({Structure("femur")});
    OpenTool();
    LabelToolsPanelController& tool = *LabelToolsPanelController::Instance();
    // The first two take the selected femur as their anchor, and from the third on a label is left
    // free.
    for (int i = 0; i < 3; ++i) tool.OnCreateLabelClicked();
    const std::vector<LabelView*> labels = Labels().GetAllLabels();
    EXPECT_EQ(Labels().CountLabelsWithAnchor(Structure("femur")), 2);
    EXPECT_FALSE(labels.at(2)->ModelAnchor());
    // Ends the writing, as the key pressed next would otherwise go into the text instead of acting
    // as a shortcut.
    Key(engine::Key::Enter);  // the empty one is being written in

    // Only the third label is selected, so it alone stops being a button. With the first one added
    // below, the same key turns both round: the first stops being a button, the third becomes one
    // again.
    Key(engine::Key::B);
    Press("LabelTool/Head/Actions/Multiple");
    labels[0]->OnEditClicked();
    Key(engine::Key::B);
    EXPECT_FALSE(ModelOf(labels[0])->GetLabelSetting().IsButton);
    EXPECT_TRUE(ModelOf(labels[2])->GetLabelSetting().IsButton) << "each one changes its own kind";
    // With several selected, phones show no handle for deleting at the single labels.
    EXPECT_EQ(labels[0]->GetNode()->Find("Delete")->ActiveSelf(), !IsPhone());
    Press("LabelTool/Head/Actions/Multiple");
    EXPECT_FALSE(Labels().Model()->Selected());

    // 3 and 18 would make 21. The last one is refused with a message, and the number stays at 20.
    for (int i = 0; i < 18; ++i) tool.OnCreateLabelClicked();
    EXPECT_EQ(Labels().LabelCount(), 20);
    EXPECT_THAT(TextOf("Dialog/Window/Card/Message"), testing::HasSubstr("created 20 labels"));
}

TEST_P(LabelsTest, StoredLabelsComeBackAsFarAsTheyCan) {
    Open();
    LabelView* made = Labels().CreateWithModelObject(
        Structure("femur_CLONED"), {.fillColor = engine::Color(1, 0, 0), .colorizeColor = engine::Color(0, 0, 1)});
    made->SetPosition(400, 500);
    made->SetWorldPointerAnchor(made->ModelAnchor(), {1, 2, 0});
    const engine::Vector3 anchor = made->AnchorPoint();
    // Taken before the label is loaded again, so that the text made from it can be compared with
    // what comes back.
    Bookmark bookmark{.labelStates = Labels().Snapshot()};
    const std::string stored = ToBookmarkJson(bookmark);
    // A style and an anchor that do not exist, and a place for a wider window. The label must
    // still appear, without an anchor, on the screen and in the default white.
    bookmark.labelStates.push_back(
        {.labelTypeIndex = 77, .text = "lost", .anchorId = "no such thing", .position = Vector2(900, 0)});
    bookmark.labelStates.push_back({.text = "hidden", .anchorId = "m. sartorius"});

    Annotations::SetupFromBookmark(bookmark);
    Step(2, 0.02f);
    const std::vector<LabelView*> labels = Labels().GetAllLabels();
    ASSERT_EQ(labels.size(), 3u);
    // The third label belongs to a muscle that is not shown. It exists, but waits for its
    // structure.
    EXPECT_FALSE(labels[2]->GetNode()->ActiveSelf()) << "it comes with its structure";
    // A phone sets those of a wider window in rows.
    if (!IsPhone()) EXPECT_EQ(ToBookmarkJson({.labelStates = {Labels().Snapshot()[0]}}), stored);
    EXPECT_LT(glm::distance(labels[0]->AnchorPoint(), anchor), 0.01f);
    EXPECT_LT(glm::distance(labels[0]->PointerPosition(),
                            Vector2(GlobalState::MainCamera()->WorldToScreen(labels[0]->AnchorPoint()))),
              0.1f);
    EXPECT_FALSE(labels[1]->ModelAnchor());
    EXPECT_LT(Middle(labels[1]).x, engine::Device::ScreenSize().x) << "it was stored in a wider window";
    EXPECT_EQ(ModelOf(labels[1])->GetLabelSetting().FillColor, engine::White);

    // Loading a red label must not turn red into the setting for labels made later.
    EXPECT_EQ(Labels().Model()->CurrentLabelSetting().FillColor, engine::White) << "the next one is not red";

    labels[0]->OnEditClicked();
    EXPECT_EQ(ModelOf(labels[0])->GetLabelSetting().ColorizeButtonColor, engine::Color(0, 0, 1));

    // Isolating the sternum hides the femur for a time. Afterwards two labels are shown again, as
    // the third one still waits for its muscle.
    BodyModelManager::Instance().DoIsolate(Structure("sternum"));
    Settle();
    BodyModelManager::Instance().DoDeisolate();
    Settle();
    EXPECT_THAT(Labels().ShownLabels(), testing::SizeIs(2)) << "an isolation hides their structures only for a while";

    // The tools are hidden when the scene is loaded, and the new labels must not inherit that.
    HideToolsIsolation::Instance()->HideTools();
    Annotations::SetupFromBookmark({.labelStates = {bookmark.labelStates[0]}});
    EXPECT_TRUE(IsSeen("Tools/Labels/Label")) << "those from before had been hidden";
    Labels().Reset();
    EXPECT_EQ(Labels().Model()->CurrentLabelSetting().FillColor, engine::White) << "the next one is not red";
}

TEST_P(LabelsTest, TheSettingsLeaveWhatIsBeingStyledInSight) {
    Open();
    OpenTool();
    Press("LabelTool/Head/New");
    LabelView* label = Labels().GetAllLabels().front();
    // Shares of the screen's height: one place above the middle, one below it, and one near the
    // top, so that the settings cannot always stand at the same side.
    for (const float height : {0.7f, 0.38f, 0.85f}) {
        label->SetPosition(0.3f * engine::Device::ScreenWidth(), height * engine::Device::ScreenHeight());
        if (IsPhone()) Press("LabelTool/Head/Header/Settings");
        ASSERT_TRUE(IsSeen("LabelTool/Head/Settings"));
        ExpectReadable(label);
        Picture("settings-beside-label-" + engine::ToText(height));
        // Closed again on phones, because the same button opens them on the next round.
        if (IsPhone()) Press("LabelTool/Head/Header/Settings");
    }
}

TEST_P(LabelsTest, ANewOneIsInSightThoughTheOnlyFreeRoomIsBelowTheSettings) {
    if (IsPhone()) return;
    Open();
    const engine::Bounds skull = Structure("os frontale")->GetRenderer()->WorldBounds();
    // So near to the forehead that the body takes up much of the window, and little is left free
    // beside the settings.
    GlobalState::MainCamera()->GetNode()->SetPosition(skull.center + engine::Vector3(0, -4, 10));
    Sheet::SetLensShift({0.2f, 0});
    Step();
    OpenTool();
    ASSERT_TRUE(IsSeen("LabelTool/Head/Settings"));
    Press("LabelTool/Head/New");
    Picture("new-label-beside-settings");
    ExpectReadable(Labels().GetAllLabels().front());
}

TEST_P(LabelsTest, ACaptionStaysBelowTheBodyInOtherWindows) {
    if (IsPhone()) return;
    engine::Device::SetResolution(1280, 800, false);
    Open();
    LabelView& caption = *Labels().Create({.text = "The skeleton"});
    const Vector2 foot = GlobalState::MainCamera()->WorldToScreen(Structure("calcaneus")->WorldPivot());
    // Centred in the window of 1280 by taking away half of its own width, with its position 10
    // below the heel.
    caption.SetPosition(640 - caption.Size().x / 2, foot.y - 10);
    Settle();
    const auto aside = [&] {
        const float spine = GlobalState::MainCamera()->WorldToScreen(Structure("os sacrum")->WorldPivot()).x;
        // As a share of the window's height and not in pixels, so that windows of different sizes
        // can be held to the same limit.
        return (Middle(&caption).x - spine) / engine::Device::ScreenHeight();
    };
    ASSERT_NEAR(aside(), 0, 0.03f);
    // The first window is only 10 wider than the one the caption was made in, the others differ in
    // both size and shape.
    for (const glm::ivec2 window : {glm::ivec2(1290, 800), {1920, 1080}, {1366, 768}, {1024, 720}}) {
        engine::Device::SetResolution(window.x, window.y, false);
        Settle();
        Picture("caption-" + engine::ToText(window.x));
        EXPECT_NEAR(aside(), 0, 0.05f) << window.x;
    }
}

TEST_P(LabelsTest, AsManyAsThereMayBeLieBesideEachOther) {
    if (IsPhone()) return;
    engine::Device::SetResolution(1366, 768, false);
    Open();
    OpenTool();
    // Twenty structures from head to foot, as many labels as the tool allows, in a window of only
    // 768 in height.
    for (const char* id : {"os frontale", "mandibula", "sternum",   "clavicula", "scapula", "humerus", "radius",
                           "ulna",        "os coxae",  "os sacrum", "femur",     "patella", "tibia",   "fibula",
                           "talus",       "calcaneus", "atlas",     "axis",      "costa v", "costa x"})
        Labels().CreateWithModelObject(Structure(id), {});
    Press("LabelTool/Head/Actions/Arrange");
    Picture("twenty-labels");
    const std::vector<LabelView*> labels = Labels().ShownLabels();
    // Arranging may not solve the lack of room by hiding some of them.
    ASSERT_EQ(labels.size(), 20u);
    for (const LabelView* one : labels)
        for (const LabelView* other : labels)
            EXPECT_TRUE(one == other ||
                        !one->GetNode()->Rect()->WorldRect().Overlaps(other->GetNode()->Rect()->WorldRect()));
}

TEST_P(LabelsTest, APictureShowsNoHandles) {
    Open();
    LabelView* label = Labels().CreateWithModelObject(Structure("femur"), {});
    label->OnEditClicked();
    ASSERT_EQ(Labels().SelectedLabels().size(), 1u);
    // Hides the handles for a picture, and that also ends the selection, since a selected label
    // shows its own.
    Labels().ShowPencils(false);
    EXPECT_TRUE(Labels().SelectedLabels().empty());
}

TEST_P(LabelsTest, ATallerPhoneShowsWhatStoodAtTheSideOfASlide) {
    if (!IsPhone()) return;
    engine::Device::SetResolution(720, 1280, false);
    Open();
    const ModelObjectPtr hand = Structure("os scaphoideum");
    const engine::Camera& camera = *GlobalState::MainCamera();
    camera.GetNode()->Translate({0, 0, 60});
    const Vector2 edge(0.97f * 720, 640);  // the bone stands there now
    // Nearly at the right edge: 0.97 * 720 is about 698.
    const engine::Vector3 seen = camera.WorldToScreen(hand->WorldPivot());
    // Moves the camera by the distance between the bone and the point that lies under the wished
    // place at the same depth. The bone then appears at that place.
    camera.GetNode()->SetPosition(camera.GetNode()->Position() + hand->WorldPivot() -
                                  camera.ScreenToWorld({edge, seen.z}));
    const LabelView* label = Labels().CreateWithModelObject(hand, {});
    Settle();
    // Makes sure that the anchor is in the picture to begin with. The taller window must then not
    // cut it off at the side.
    ASSERT_LT(camera.WorldToViewport(label->AnchorPoint()).x, 1);
    engine::Device::SetResolution(720, 1600, false);
    Settle();
    EXPECT_LT(camera.WorldToViewport(label->AnchorPoint()).x, 1);
}

TEST_P(LabelsTest, ATallerPhoneCutsOffNoMoreOfTheBody) {
    if (!IsPhone()) return;
    engine::Device::SetResolution(720, 1280, false);
    Open();
    const engine::Camera& camera = *GlobalState::MainCamera();
    const auto leftHand = [&] {
        // The smaller x of the two hands, whichever side of the body that is, so the name refers
        // to the screen.
        return std::min(camera.WorldToViewport(Structure("os metacarpi iii")->WorldPivot()).x,
                        camera.WorldToViewport(Structure("os metacarpi iii_CLONED")->WorldPivot()).x);
    };
    while (leftHand() > 0.03f) camera.GetNode()->Translate({0, 0, 1});
    Labels().CreateWithModelObject(Structure("os sacrum"), {});
    Settle();
    engine::Device::SetResolution(720, 1600, false);
    Settle();
    EXPECT_GT(leftHand(), 0);
}

TEST_P(LabelsTest, OnAVeryWideScreenTheyStandBesideTheBody) {
    if (IsPhone()) return;
    engine::Device::SetResolution(3440, 1440, false);
    Open();
    OpenTool();
    Labels().CreateWithModelObject(Structure("femur"), {});
    Press("LabelTool/Head/Actions/Arrange");
    const engine::Rect label = Labels().GetAllLabels().at(0)->GetNode()->Rect()->WorldRect();
    const auto hand = [](const char* id) {
        return GlobalState::MainCamera()->WorldToScreen(Structure(id)->WorldPivot()).x;
    };
    // The label may stand on either side. The difference for the side it is not on is negative, so
    // the greater one is the distance to the hand next to it: it must be clear of the body, but
    // not out at the edge of 3440.
    const float beside = std::max(hand("os lunatum_CLONED") - label.Max().x, label.x - hand("os lunatum"));
    EXPECT_THAT(beside, testing::AllOf(testing::Gt(0), testing::Lt(400)));
}

TEST_P(LabelsTest, NeighboursAreChosenByTheirPencilsAndSizedTogether) {
    if (IsPhone()) return;  // there, a tap on a label chooses it
    Open();
    OpenTool();
    std::vector<LabelView*> labels;
    for (const char* id : {"femur", "patella", "tibia", "fibula"})
        labels.push_back(Labels().CreateWithModelObject(
            Structure(id), {.labelSize = labels.empty() ? LabelSize::Large : LabelSize::Small, .isButton = true}));
    Press("LabelTool/Head/Actions/Arrange");
    // Closed while the labels are chosen, so that it hides no pencil, and opened again for the
    // size.
    if (IsSeen("LabelTool/Head/Settings")) Press("LabelTool/Head/Header/Settings");
    Press("LabelTool/Head/Actions/Multiple");
    // A further pencil adds to the selection only because several are allowed by now.
    for (const LabelView* label : labels) Press(label->GetNode()->Find("Select/Pencil"));
    EXPECT_EQ(Labels().SelectedLabels().size(), labels.size());
    Press("LabelTool/Head/Header/Settings");
    PressSetting("Size/Large");
    for (const LabelView* label : labels)
        EXPECT_EQ(ModelOf(label)->GetLabelSetting().LabelSize, LabelSize::Large) << ModelOf(label)->Words();
}

TEST_P(LabelsTest, HandlesOfNeighboursLeaveEachOtherFree) {
    if (IsPhone()) return;  // which has none for several
    Open();
    OpenTool();
    std::vector<LabelView*> labels;
    for (const char* id : {"femur", "patella", "tibia"}) {
        labels.push_back(Labels().CreateWithModelObject(
            Structure(id), {.colorizeColor = engine::Color(1, 0.5f, 0, 1), .isButton = true}));
        // Positions are in pixels of the screen while the labels are laid out in units of the
        // canvas. Multiplied by the scale, the three stand 45 units apart, at 555, 510 and 465, so
        // close that handles could cover those of a neighbour.
        const float scale = labels.back()->GetNode()->WorldScale().y;
        labels.back()->SetPosition(400 * scale, (600 - 45 * static_cast<float>(labels.size())) * scale);
    }
    Labels().ChangeMultiselect(true);
    for (LabelView* label : labels) label->OnEditClicked();
    Settle();
    for (const LabelView* label : labels)
        for (const char* name : {"Delete", "Colour", "Resize"}) {
            const engine::Node* handle = label->GetNode()->Find(name);
            const engine::Node* front = engine::PointerRouter::Hit(handle->Rect()->WorldRect().Center());
            // The node in front must belong to this very handle and not just to the same label.
            EXPECT_TRUE(front && front->IsBelow(handle)) << name << " of " << ModelOf(label)->Words();
        }
}

TEST_P(LabelsTest, NothingOfThemLooksOutBesideAPanel) {
    if (IsPhone()) return;  // whose panels are as wide as the screen
    engine::Device::SetResolution(1024, 768, false);
    Open();
    LabelView* label = Labels().CreateWithModelObject(Structure("femur"), {.isButton = true});
    // Its right edge comes to 1016, which is 8 from the edge of the window and thus where the
    // panels open.
    label->SetPosition(1016 - label->WorldSize().x, 500);
    Settle();
    // Remembered once, so that the same spot is asked while the panel is open and after it has
    // closed.
    const Vector2 pencil = Middle(label, "Select/Pencil");
    const auto isPencilThere = [&] {
        const engine::Node* front = engine::PointerRouter::Hit(pencil);
        return front && front->IsBelow(label->GetNode());
    };
    ASSERT_TRUE(isPencilThere());
    // Each entry of the menu comes with the button that leaves its panel again.
    for (const auto& [entry, leave] :
         {std::pair("Search", "Search/Card/Head/Back"), {"Pen", "PaintTool/Header/Done"}}) {
        Menus::Choose(entry);
        EXPECT_FALSE(isPencilThere()) << entry;
        {
            // Lives only until the end of this block. While it does, the label counts as fully
            // visible despite the panel, and it has to be gone before the panel is left.
            const Sheet::Flat pictureOfTheScene;
            Step(0.01f);
            EXPECT_EQ(label->Get<engine::CanvasGroup>()->Alpha(), 1) << entry;
        }
        Press(leave);
        EXPECT_TRUE(isPencilThere()) << entry;
    }
}

TEST_P(LabelsTest, TheNextOneIsOfTheKindThatWasChosenLast) {
    Open();
    OpenTool();
    const auto isButton = [](const LabelView* label) { return ModelOf(label)->GetLabelSetting().IsButton; };
    Labels().CreateWithModelObject(Structure("femur"), {.selected = true, .isButton = true});
    if (!IsSeen("LabelTool/Head/Settings")) Press("LabelTool/Head/Header/Settings");
    // Switches the selected label from a button to a plain one, and that choice is what the next
    // label follows. Resetting the scene also resets this memory, so buttons are the default
    // again.
    PressSetting("AsButton");
    Labels().ChangeModel(Labels().Model()->DeselectAll());
    LabelToolsPanelController::Instance()->OnCreateLabelClicked();
    EXPECT_FALSE(isButton(Labels().GetAllLabels().back()));
    SceneCommands::ResetAllEnvironment();
    EXPECT_TRUE(Labels().DefaultLabelModel()->GetLabelSetting().IsButton);
}

TEST_P(LabelsTest, WideNamesAreArrangedWithinTheScreenAndBesideTheBody) {
    if (IsPhone()) return;  // whose labels stand in rows
    constexpr int German = 7;
    engine::Device::SetResolution(1024, 768, false);
    Open();
    LocalizationManager::Instance().SetCurrentLanguage(German);
    OpenTool();
    // Five bones on both sides make ten labels, large and in German, so that their names are wide
    // for a window of 1024.
    for (const char* id : {"os coxae", "femur", "patella", "tibia", "fibula"})
        for (const std::string& side : {std::string(id), std::string(id) + "_CLONED"})
            Labels().CreateWithModelObject(Structure(side), {.labelSize = LabelSize::Large, .isButton = true});
    const engine::Vector3 knee = Structure("patella")->WorldPivot();
    // Three views from different sides and distances of the knee, each arranged anew. What served
    // one of them may lie across the body in the next.
    for (const engine::Vector3 eye : {engine::Vector3(40, -30, 120), {25, 20, 50}, {-60, 20, 80}}) {
        GlobalState::MainCamera()->GetNode()->SetPosition(knee + eye);
        Step();
        Press("LabelTool/Head/Actions/Arrange");
        Picture("wide-labels-" + engine::ToText(eye.x));
        for (const LabelView* label : Labels().ShownLabels()) {
            const engine::Rect box = label->GetNode()->Rect()->WorldRect();
            EXPECT_TRUE(box.x >= 0 && box.Max().x <= 1024) << ModelOf(label)->Words() << " at " << box.x;
            // Less than a tenth of the points along the middle of a label may lie over the body.
            // Each point is the centre of a hundredth of the width, from 0.005 to 0.995, so the
            // very edges are left out.
            int hidden = 0;  // of a hundred points in its middle
            for (int i = 0; i < 100; ++i) {
                const Vector2 place(box.x + box.width * (static_cast<float>(i) + 0.5f) / 100, box.Center().y);
                hidden += LabelViewBodyRaycaster::Pick(place).has_value();
            }
            EXPECT_LT(hidden, 10) << ModelOf(label)->Words();
        }
    }
}
