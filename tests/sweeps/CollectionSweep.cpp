// Every ready-made ePoster of the sample, as the user sees it.
#include <gmock/gmock.h>

#include "annotation/labels/LabelArrangement.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/labels/LabelView.h"
#include "body/filters/BodySystemLayersHelper.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "bookmarks/Posters.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "bookmarks/store/FolderStructure.h"
#include "bookmarks/work/KeptWork.h"
#include "common/LocalizationManager.h"
#include "engine/input/PointerRouter.h"
#include "engine/io/Resources.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/Sheet.h"
#include "interaction/selection/Selector.h"
#include "interaction/touch/PointedAt.h"
#include "state/UIStateManager.h"
#include "support/AtlasProgram.h"
#include "support/Menus.h"
#include "ui/panels/StandingCards.h"

using namespace atlas;
using namespace engine;

// Loads the ready-made slides of the store into the running program and checks what then stands on
// the screen: label boxes, the points of their lines, the camera and the structures under them.
// The tests load a bookmark, in many cases after a change of window, wait with Settle and only
// then measure, since the helpers read the live scene and not the bookmark. The helpers keep no
// state of their own, so their answer holds for that moment alone. Some hold the expectations
// themselves, others return a set, a map or a count to compare, and two build further slides by
// changing the scene and capturing it.
struct CollectionSweep : OnBothLayouts {
    // Asks the pointer routing at four places near the corners what a tap there would meet. A node
    // of the label's own is fine; the path of the first foreign one is returned, or a phrase for
    // the edge where nothing is hit. An empty result means that all four places belong to the
    // label.
    static std::string WhatCovers(const LabelView& label) {
        const Rect box = label.GetNode()->Rect()->WorldRect();
        for (const Vector2 corner : {Vector2(-1, -1), Vector2(-1, 1), Vector2(1, -1), Vector2(1, 1)}) {
            // The factor 0.42 keeps the probes just inside the box: with a box of 100 x 20 they
            // lie 42 and 8.4 from its centre, so that a neighbour which merely touches the border
            // does not count.
            const Node* hit = PointerRouter::Hit(box.Center() + corner * box.Size() * 0.42f);
            if (!hit || !hit->IsBelow(label.GetNode())) return hit ? hit->Path() : "the screen's edge";
        }
        return "";
    }
    // Joins three conditions: nothing lies over the box, the text fits into it, and the ray
    // through the end of the line meets the very structure that the label is anchored to. The
    // trace names that structure in each failure.
    static void ExpectReadable(const LabelView& label) {
        SCOPED_TRACE(label.ModelAnchor()->ObjectId());
        EXPECT_EQ(WhatCovers(label), "");
        EXPECT_FALSE(label.GetNode()->Find("Text")->Get<Label>()->IsOverflowing());
        const auto seen = PointedAt::On(GlobalState::MainCamera()->ScreenRay(label.PointerPosition()));
        EXPECT_TRUE(seen && seen->structure == label.ModelAnchor()) << "it points at something else";
    }
    // Under the knob of its line, and nothing else of its system shows more there.
    static void ExpectUnmistakable(const LabelView& label) {
        // In the label's own units, as a radius. idAt multiplies each offset by the node's world
        // scale, so the probed disc grows and shrinks with the label as it is drawn.
        constexpr float Knob = 4.5f;
        const auto idAt = [&](Vector2 offset) -> std::string {
            const Vector2 place = label.PointerPosition() + offset * Vector2(label.GetNode()->WorldScale());
            const auto seen = PointedAt::On(GlobalState::MainCamera()->ScreenRay(place));
            return seen ? seen->structure->ObjectId() : "";
        };
        const ModelObjectPtr& own = label.ModelAnchor();
        // The centre is asked for separately because the grid below never meets it: its
        // coordinates are halves such as -0.5 and 0.5.
        EXPECT_EQ(idAt({0, 0}), own->ObjectId());
        std::map<std::string, int> seen;
        // Ten steps each way, from -4.5 to 4.5, give 100 places, of which the circle keeps 60:
        // (3.5, 2.5) stays with 18.5 against 20.25, while (3.5, 3.5) goes with 24.5. The map then
        // tells how many of them show each structure.
        for (float x = -Knob; x <= Knob; ++x)
            for (float y = -Knob; y <= Knob; ++y)
                if (x * x + y * y <= Knob * Knob) ++seen[idAt({x, y})];
        // Places that show nothing and structures of other systems are passed over. A tie is
        // allowed: with 25 places for its own structure a neighbour may have 25, not 26. If its
        // own was never met, the lookup yields 0 and any neighbour of the same system fails.
        for (const auto& [id, places] : seen)
            if (!id.empty() && Structure(id)->GetParentSystemType() == own->GetParentSystemType())
                EXPECT_LE(places, seen[own->ObjectId()]) << own->ObjectId() << " can be taken for " << id;
    }
    // By one label for each colour, which a pair or a row of vertebrae shares.
    static void ExpectColouredOnesNamed() {
        // Colours are gathered as hex text, so structures of one colour make a single entry, and
        // the first label on any of them strikes it out. What remains at the end are colours
        // without a label, and the failure prints them.
        std::set<std::string> unnamed;
        for (const auto& [id, structure] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
            if (structure->IsColorized()) unnamed.insert(structure->FinalColor().ToHex());
        for (const LabelView* label : LabelManager::Instance().GetAllLabels())
            unnamed.erase(label->ModelAnchor()->FinalColor().ToHex());
        EXPECT_THAT(unnamed, testing::IsEmpty());
    }
    // A phone has no room beside a wrist or a foot.
    static void ExpectBesideTheBody(const LabelView& label) {
        // Five rays go through the corners and the middle of the box, and none may meet the model.
        // The shares run from 0 to 1 of the size, so unlike in WhatCovers the very corners are
        // tested.
        const Rect box = label.GetNode()->Rect()->WorldRect();
        for (const Vector2 share : {Vector2(0, 0), Vector2(0, 1), Vector2(0.5f, 0.5f), Vector2(1, 0), Vector2(1, 1)}) {
            const auto hit = Rays::CastModel(GlobalState::MainCamera()->ScreenRay(box.Min() + share * box.Size()));
            // The hit is read for the message only when the expectation fails, which is just when
            // there is one.
            EXPECT_FALSE(hit) << label.ModelAnchor()->ObjectId() << " covers " << hit->hitObject->Name();
        }
    }
    static void ExpectPointsApart() {
        // Twice the radius of the knob in ExpectUnmistakable, so two dots of this width may not
        // even touch. At a world scale of 2 the points must be more than 18 apart. Each pair is
        // measured in both orders, as each label brings its own scale.
        constexpr float Dot = 9;
        const auto labels = LabelManager::Instance().GetAllLabels();
        for (const LabelView* one : labels)
            for (const LabelView* other : labels)
                if (one != other)
                    EXPECT_GT(glm::distance(one->PointerPosition(), other->PointerPosition()),
                              Dot * one->GetNode()->WorldScale().x)
                        << one->ModelAnchor()->ObjectId() << " and " << other->ModelAnchor()->ObjectId();
    }
    // Their patches cover the body.
    static void ShowRegions() {
        // Changes only the current system in a copy of the panel's state and hands that back. The
        // test calls it before it loads a poster, so that loading has to replace a view which
        // differs from the poster's own.
        UIStateManager& states = UIStateManager::Instance();
        const BodySystemPanelState panel = states.CurrentState().GetBodySystemPanelState();
        states.ChangeBodySystemPanelState(panel.ChangeCurrentBodySystem(BodySystemsType::Regions));
    }
    using SlidePicture = std::map<std::string, std::string>;
    // Puts the view into text that can be compared and printed. The camera is rounded to a tenth
    // and the labels to whole units, so that tiny differences of floating point seldom matter:
    // 12.34 and 12.31 both read 12.3.
    static SlidePicture PictureOfSlide() {
        const Vector3 eye = GlobalState::MainCamera()->GetNode()->Position();
        SlidePicture picture{{"camera", Format("{0:F1} {1:F1} {2:F1}", eye.x, eye.y, eye.z)}};
        for (const LabelView* label : LabelManager::Instance().GetAllLabels()) {
            const Vector2 corner = label->GetNode()->Position();
            // Appends instead of assigning, because several labels may share a structure. Their
            // places then follow each other in the order of the label list, which thereby becomes
            // part of what is compared.
            picture[label->ModelAnchor()->ObjectId()] += Format("{0:F0} {1:F0} ", corner.x, corner.y);
        }
        return picture;
    }
    // Replaces whatever the scene holds and leaves it changed. The colours have to come before the
    // labels, which are made for colorized structures, and Settle before the capture, so that the
    // bookmark holds a view at rest. Without labels the same colours stay, and only the name and
    // the labels differ.
    static BookmarkPtr SlideOfTheWholeBody(bool hasLabels) {
        SceneCommands::ResetAllEnvironment();
        for (const char* id : {"mandibula", "sternum", "femur", "humerus_CLONED", "os sacrum"})
            Structure(id)->SetColorizedColor(ModelObjectMaterialSetter::Instance(), {1, 0.8f, 0.3f});
        if (hasLabels) LabelToolsPanelController::Instance()->CreateLabelsForColorized();
        Settle();
        const BodyModel& body = BodyModelManager::Instance().GetBodyModel();
        return std::make_shared<Bookmark>(
            BookmarkFactory::CreateBookmarkOfWhatIsSeen(body, hasLabels ? "whole body with labels" : "whole body"));
    }
    // Many labels at the left of a hip that fills a wide window.
    static BookmarkPtr SlideOfTheHips() {
        // The reset comes first so that neither colours nor labels of an earlier slide get into
        // this one. The scene is left standing as captured, and NoWindowHidesWhatASlideNames
        // measures it right after the call.
        SceneCommands::ResetAllEnvironment();
        BodySystemLayersHelper::ShowLayers(BodySystemsType::Connective, {1, 2, 3});
        // Four ligaments on two sides make eight coloured structures, with ids such as "ligamentum
        // pubofemorale_CLONED".
        for (const std::string part : {"capitis femoris", "iliofemorale", "pubofemorale", "ischiofemorale"})
            for (const char* side : {"", "_CLONED"})
                Structure("ligamentum " + part + side)
                    ->SetColorizedColor(ModelObjectMaterialSetter::Instance(), {1, 0.8f, 0.3f});
        const Camera& camera = *GlobalState::MainCamera();
        // The view is placed and shifted sideways before the labels are made, so that they are
        // created for the view that is captured. The shift is a share of the camera's half height
        // and not a fixed length.
        camera.GetNode()->SetPosition(camera.ForLens({0, 91.3f, 17.8f}));
        Sheet::SetLensShift({0.71f * camera.HalfHeight(1), 0});
        LabelToolsPanelController::Instance()->CreateLabelsForColorized();
        Settle();
        const BodyModel& body = BodyModelManager::Instance().GetBodyModel();
        return std::make_shared<Bookmark>(BookmarkFactory::CreateBookmarkOfWhatIsSeen(body, "hips"));
    }
    // Names the structures whose line ends where one cannot see it: within a label's box, its own
    // included, under a standing card, or outside the screen. It returns ids instead of a flag so
    // that a failure tells which. Without labels the set is empty.
    static std::set<std::string> HiddenMarks() {
        const auto labels = LabelManager::Instance().GetAllLabels();
        std::set<std::string> hidden;
        for (const LabelView* label : labels) {
            const Vector2 mark = label->PointerPosition();
            const auto isOver = [&](const LabelView* other) {
                return other->GetNode()->Rect()->WorldRect().Contains(mark);
            };
            if (std::ranges::any_of(labels, isOver) || StandingCards::Cover({mark.x, mark.y, 1, 1}) ||
                !Rect{0, 0, Device::ScreenSize().x, Device::ScreenSize().y}.Contains(mark))
                hidden.insert(label->ModelAnchor()->ObjectId());
        }
        return hidden;
    }
    // Hands the labels to LabelArrangement as box, point and number. Labels without a structure
    // have no line and are left out, and the number counts only those kept: if the second of three
    // is skipped, the third gets number 1.
    static LabelArrangement::Places Lines() {
        LabelArrangement::Places places;
        for (const LabelView* label : LabelManager::Instance().GetAllLabels())
            if (label->ModelAnchor())
                places.push_back({label->GetNode()->Rect()->WorldRect(), label->PointerPosition(), places.size()});
        return places;
    }
    // None meets another label's point or box, or another line.
    static int MeetingsOfLines() { return LabelArrangement::Measure(Lines()).meetings; }
};
// Runs the TEST_P ones for the layouts. Those written with TEST_F use the same helpers but run
// once, in windows that they choose themselves.
ON_BOTH_LAYOUTS(CollectionSweep);

TEST_P(CollectionSweep, EachIsFiledPicturedAndLabelled) {
    Open();
    const BookmarkList posters = Store().GetPredefinedBookmarks();
    // Keeps the loop below from passing with nothing to look at, should the store come up empty.
    EXPECT_GE(posters.size(), 24u);
    for (const BookmarkPtr& poster : posters) {
        SCOPED_TRACE(*poster->name);
        // The folder has to be somewhere in the tree of the first top folder, at whatever depth,
        // or the poster could not be reached through it.
        EXPECT_THAT(SearchFoldersRecursive(CodeUtils::FolderStructure().front()), testing::Contains(*poster->folderID));
        EXPECT_FALSE(Resources::FindFile(poster->TexturePreviewFullPath(), {".png"}).empty());
        EXPECT_EQ(poster->style.value_or(""), "") << "the user's own one stays";
        // Has to come before the load. The patches lie over the body, so the checks of what a
        // label points at also tell whether the poster has put its own view in their place.
        ShowRegions();
        SceneCommands::LoadFromBookmark(*poster);
        Settle();
        // Asked before anything else touches the scene: merely opening a poster must not leave
        // work that counts as not kept.
        EXPECT_TRUE(KeptWork::IsAllKept()) << "nothing was added to it";
        Picture("collection-" + *poster->customID);
        EXPECT_GE(LabelManager::Instance().LabelCount(), 3);
        for (const LabelView* label : LabelManager::Instance().GetAllLabels()) {
            ExpectReadable(*label);
            if (!IsPhone()) ExpectBesideTheBody(*label);
        }
        EXPECT_EQ(MeetingsOfLines(), 0);
        ExpectColouredOnesNamed();
        ExpectPointsApart();
    }
}

TEST_P(CollectionSweep, EachCanBeReadInEveryWindow) {
    Open();
    // Chosen after Open, when the layout is known.
    const std::vector<glm::ivec2> windows =
        IsPhone() ? std::vector<glm::ivec2>{{360, 780}, {412, 915}, {360, 740}, {320, 568}}
                  : std::vector<glm::ivec2>{{1280, 800}, {1024, 768}};
    // The list is a copy, so it stays the same while the loop loads bookmarks and changes the
    // program under it.
    for (const BookmarkPtr& poster : BookmarkList(Store().GetPredefinedBookmarks()))
        for (const glm::ivec2 window : windows) {
            SCOPED_TRACE(Format("{0} in {1} x {2}", *poster->name, window.x, window.y));
            // The window is set before the load, so each poster is opened in it.
            // AWindowThatIsResizedShowsWhatAnOpeningInItDoes covers the other way, a window that
            // changes under an open slide.
            Device::SetResolution(window.x, window.y, false);
            SceneCommands::LoadFromBookmark(*poster);
            Settle();
            Picture("points-" + *poster->customID + "-" + ToText(window.x) + "x" + ToText(window.y));
            if (IsPhone()) EXPECT_EQ(MeetingsOfLines(), 0);
            for (const LabelView* label : LabelManager::Instance().GetAllLabels()) {
                ExpectReadable(*label);
                ExpectUnmistakable(*label);
            }
        }
}

// Names are longer there.
TEST_P(CollectionSweep, EachCanBeReadInOtherLanguages) {
    Open();
    for (const int language : {7, 8}) {
        // Set before the slides are loaded, so that the labels are built and laid out with the
        // words of that language.
        LocalizationManager::Instance().SetCurrentLanguage(language);
        for (const BookmarkPtr& poster : BookmarkList(Store().GetPredefinedBookmarks())) {
            SCOPED_TRACE(Format("{0} in language {1}", *poster->name, language));
            SceneCommands::LoadFromBookmark(*poster);
            Settle();
            Picture("language-" + *poster->customID + "-" + ToText(language));
            // Other words may need other boxes, yet that must not count as a change by the user.
            EXPECT_TRUE(KeptWork::IsAllKept());
            const auto labels = LabelManager::Instance().GetAllLabels();
            for (const LabelView* label : labels) {
                ExpectReadable(*label);
                const Rect box = label->GetNode()->Rect()->WorldRect();
                for (const LabelView* other : labels)
                    EXPECT_TRUE(other == label || !other->GetNode()->Rect()->WorldRect().Overlaps(box))
                        << label->ShownWords() << " over " << other->ShownWords();
            }
        }
    }
}

// Although it is beside the middle of the screen.
TEST_P(CollectionSweep, APelvisFromTheFrontIsSeenFromStraightBeforeIt) {
    Open();
    const BookmarkList posters = Store().GetPredefinedBookmarks();
    // The poster with this customID has to be among the predefined ones, as the result of the
    // search is dereferenced at once.
    SceneCommands::LoadFromBookmark(
        **std::ranges::find(posters, "J-02", [](auto& poster) { return *poster->customID; }));
    Settle();
    const auto acrossScreen = [](const char* id) {
        return GlobalState::MainCamera()->WorldToScreen(Structure(id)->WorldPivot()).x;
    };
    // Compares the two halves of the pelvis with each other and not with the screen, so a pelvis
    // beside the middle can pass. With the pivots at 400, 603 and 800 the halves are 203 and 197
    // and the ratio is 1.03; with the symphysis at 610 it is 1.11, which fails.
    const float right = acrossScreen("symphysis pubica") - acrossScreen("os coxae_CLONED"),
                left = acrossScreen("os coxae") - acrossScreen("symphysis pubica");
    EXPECT_NEAR(right / left, 1, 0.08f);
}

TEST_F(CollectionSweep, LabelsStayClearOfThePanelsOnANarrowTablet) {
    // Set before the program opens, so that it starts in this window instead of being resized to
    // it.
    Device::SetResolution(1024, 768, false);
    AtlasProgram::Open();
    for (const BookmarkPtr& poster : BookmarkList(Store().GetPredefinedBookmarks())) {
        SCOPED_TRACE(*poster->name);
        SceneCommands::LoadFromBookmark(*poster);
        Settle();
        for (const LabelView* label : LabelManager::Instance().GetAllLabels()) ExpectReadable(*label);
    }
}

TEST_F(CollectionSweep, NoLinePassesUnderAnotherLabelOnAnUprightTablet) {
    Device::SetResolution(768, 1024, false);
    AtlasProgram::Open();
    for (const BookmarkPtr& poster : BookmarkList(Store().GetPredefinedBookmarks())) {
        SceneCommands::LoadFromBookmark(*poster);
        Settle();
        Picture("upright-" + *poster->customID);
        // One avoidable meeting is let pass in each poster; the phone tests below demand none.
        EXPECT_LE(LabelArrangement::AvoidableMeetings(Lines()), 1) << *poster->name;
    }
}

// A lower window has the same room beside the body as the slide's own, or more.
TEST_F(CollectionSweep, LabelsKeepTheirSidesInWideWindows) {
    AtlasProgram::Open();
    // Notes for each structure whether the middle of its label's box lies left of the point it
    // names. Only the side counts, so a label may still move up, down or farther out between
    // windows.
    const auto sides = [] {
        std::map<std::string, bool> isLeft;
        for (const LabelView* label : LabelManager::Instance().GetAllLabels())
            isLeft[label->ModelAnchor()->ObjectId()] =
                label->GetNode()->Rect()->WorldRect().Center().x < label->PointerPosition().x;
        return isLeft;
    };
    for (const BookmarkPtr& slide : BookmarkList(Store().GetPredefinedBookmarks())) {
        SCOPED_TRACE(*slide->name);
        std::optional<std::map<std::string, bool>> own;
        for (const glm::ivec2 window : {glm::ivec2(1600, 1000), {1366, 768}, {1920, 1080}, {1280, 700}}) {
            Device::SetResolution(window.x, window.y, false);
            SceneCommands::LoadFromBookmark(*slide);
            Settle();
            Picture("wide-" + *slide->customID + "-" + ToText(window.x));
            // The first window sets the measure for this slide, so its own comparison is bound to
            // hold, and the three others are held against it.
            if (!own) own = sides();
            EXPECT_EQ(sides(), *own) << window.x << " x " << window.y;
        }
    }
}

// While one reads about what the first of them names. A structure that reaches far to the left leaves no room for all.
TEST_F(CollectionSweep, LabelsComeOutFromUnderThePage) {
    // A share of all labels of the collection in one window, not of a single slide: of 100 labels
    // 4 may stay covered, of 110 also 4, since 4.4 is the limit.
    constexpr float MostCovered = 0.04f;
    AtlasProgram::Open();
    for (const glm::ivec2 window : {glm::ivec2(1600, 1000), {1366, 768}}) {
        Device::SetResolution(window.x, window.y, false);
        std::size_t count = 0;
        std::vector<std::string> covered;
        for (const BookmarkPtr& slide : BookmarkList(Store().GetPredefinedBookmarks())) {
            SceneCommands::LoadFromBookmark(*slide);
            Settle();
            // Taken before the selection, so the count is that of the slide as opened. At least
            // one label must be shown, because the first one gives the structure to select.
            const std::vector<LabelView*> labels = LabelManager::Instance().ShownLabels();
            BodyModelManager::Instance().GetSelector()->DoSelect({labels.front()->ModelAnchor()});
            // Ten steps of 0.1 give the page one second to come in and the labels to move away.
            Step(10, 0.1f);
            Picture("read-" + *slide->customID + "-" + ToText(window.x));
            count += labels.size();
            for (const LabelView* label : labels)
                if (!WhatCovers(*label).empty()) covered.push_back(*slide->name + ": " + label->ShownWords());
        }
        EXPECT_LE(covered.size(), MostCovered * static_cast<float>(count)) << testing::PrintToString(covered);
    }
}

// Nor does the camera go back further than it must to show as much in a narrower window, and in the first one it stands
// where it did.
TEST_F(CollectionSweep, NoWindowHidesWhatASlideNames) {
    Device::SetResolution(1600, 881, false);
    AtlasProgram::Open();
    BookmarkList slides = Store().GetPredefinedBookmarks();
    // The hips come last on purpose, and 1600 x 881 is the last window below. So the loop ends
    // with this slide in the window where it was made, and the final comparison with its first
    // picture makes sense.
    slides.push_back(SlideOfTheHips());
    const SlidePicture hips = PictureOfSlide();
    const float distance = GlobalState::MainCamera()->GetNode()->Position().z;
    EXPECT_THAT(HiddenMarks(), testing::IsEmpty());
    for (const BookmarkPtr& slide : slides)
        for (const glm::ivec2 window : {glm::ivec2(1920, 1080),
                                        {1440, 900},
                                        {1366, 768},
                                        {1280, 781},
                                        {1280, 720},
                                        {1024, 768},
                                        {800, 600},
                                        {768, 1024},
                                        {1600, 881}}) {
            SCOPED_TRACE(Format("{0} in {1} x {2}", *slide->name, window.x, window.y));
            Device::SetResolution(window.x, window.y, false);
            SceneCommands::LoadFromBookmark(*slide);
            Settle();
            Picture("named-" + *slide->name + "-" + ToText(window.x) + "x" + ToText(window.y));
            EXPECT_THAT(HiddenMarks(), testing::IsEmpty());
            // Tells how much narrower the window is in proportion than 1600 x 881, and is at least
            // 1. For 1024 x 768 it is 1.816 * 0.75 = 1.36, so the camera may stand up to 1.3 *
            // 1.36 = 1.77 times as far away as at first. Upright windows are left out of this
            // limit.
            const float narrower = std::max((1600.f / 881) * float(window.y) / float(window.x), 1.f);
            if (slide == slides.back() && window.x > window.y)
                EXPECT_LT(GlobalState::MainCamera()->GetNode()->Position().z, 1.3f * narrower * distance);
        }
    EXPECT_EQ(PictureOfSlide(), hips);
}

// As one that a teacher has made on the desk and opens on a phone.
TEST_P(CollectionSweep, ASlideOfATabletCanBeReadOnAPhone) {
    // On the other layout the test ends here and checks nothing.
    if (!IsPhone()) return;
    Open();
    for (const glm::ivec2 window : {glm::ivec2(412, 915), {360, 740}, {320, 568}}) {
        Device::SetResolution(window.x, window.y, false);
        for (const BookmarkPtr& poster : BookmarkList(Store().GetPredefinedBookmarks())) {
            SCOPED_TRACE(Format("{0} in {1} x {2}", *poster->name, window.x, window.y));
            const Path file = Resources::FindFile("Bookmarks/" + *poster->customID + "-tablet", {".json"});
            // Read anew from the file in each round, so the caption added next goes into this
            // bookmark alone and does not pile up from window to window.
            Bookmark wide = FromBookmarkJson(Files::ReadText(file));
            wide.labelStates.push_back(
                {.text = "A caption below all of it", .size = Vector2(200, 40), .position = Vector2(0, -340)});
            SceneCommands::LoadFromBookmark(wide);
            Settle();
            Picture("wide-" + *poster->customID + "-" + ToText(window.x));
            const std::vector<LabelView*> labels = LabelManager::Instance().GetAllLabels();
            EXPECT_EQ(LabelArrangement::AvoidableMeetings(Lines()), 0);
            for (const LabelView* label : labels) {
                EXPECT_FALSE(StandingCards::Cover(label->GetNode()->Rect()->WorldRect()));
                // The caption was added last and is taken to be the last label in the list. No
                // other box may reach lower than it, with one unit left for rounding, so the order
                // from top to bottom survives the move to a phone.
                EXPECT_GE(label->GetNode()->Rect()->WorldRect().y, labels.back()->GetNode()->Rect()->WorldRect().y - 1);
            }
        }
    }
}

// A teacher need not move any of them.
TEST_P(CollectionSweep, TheToolArrangesLabelsClearly) {
    Open();
    for (const BookmarkPtr& slide : BookmarkList(Store().GetPredefinedBookmarks())) {
        SCOPED_TRACE(*slide->name);
        SceneCommands::LoadFromBookmark(*slide);
        Settle();
        Menus::Choose("Labels");
        Press("LabelTool/Head/Actions/Arrange");
        // The tool is closed before the picture and the measurements, so they show the slide as it
        // stays afterwards.
        Press("LabelTool/Head/Header/Done");
        Picture("arranged-" + *slide->customID);
        EXPECT_EQ(LabelArrangement::AvoidableMeetings(Lines()), 0);
        if (IsPhone()) continue;  // which has no room beside a wrist or a foot
        for (const LabelView* label : LabelManager::Instance().ShownLabels()) ExpectBesideTheBody(*label);
    }
}

// What a slide looks like is told by its window alone, not by the way to it.
TEST_P(CollectionSweep, AWindowThatIsResizedShowsWhatAnOpeningInItDoes) {
    const auto resize = [](glm::ivec2 window) {
        Device::SetResolution(window.x, window.y, false);
        Settle();
    };
    Open();
    // Also the last of the other windows, so every slide after the first is again loaded in the
    // size that the program was opened in.
    const glm::ivec2 first(Device::ScreenSize());
    const std::vector<glm::ivec2> others =
        IsPhone() ? std::vector<glm::ivec2>{{720, 1280}, {540, 960}, first}
                  : std::vector<glm::ivec2>{{800, 1280}, {1024, 768}, {768, 800}, {1920, 1080}, first};
    BookmarkList slides = Store().GetPredefinedBookmarks();
    // Both are captured before the loop, in the first window. The scene they leave behind does not
    // matter, since every slide is loaded anew.
    for (const bool hasLabels : {false, true}) slides.push_back(SlideOfTheWholeBody(hasLabels));
    for (const BookmarkPtr& slide : slides) {
        SCOPED_TRACE(*slide->name);
        SceneCommands::LoadFromBookmark(*slide);
        Settle();
        Picture("slide-" + *slide->name);
        for (const glm::ivec2 window : others) {
            resize(window);
            // Has to be taken before the slide is loaded again, as that replaces what the resize
            // has led to. The next resize then starts from the freshly opened slide, so
            // differences cannot add up over the windows.
            const SlidePicture resized = PictureOfSlide();
            SceneCommands::LoadFromBookmark(*slide);
            Settle();
            Picture("slide-" + *slide->name + "-opened-" + ToText(window.x));
            EXPECT_EQ(resized, PictureOfSlide()) << window.x << " x " << window.y;
            for (const LabelView* label : LabelManager::Instance().GetAllLabels())
                EXPECT_FALSE(StandingCards::Cover(label->GetNode()->Rect()->WorldRect()));
        }
    }
}
