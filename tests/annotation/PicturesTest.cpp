// The user's own pictures over the scene.
#include <cstdio>
// It needs the one above.
#include <jpeglib.h>

#include "annotation/Annotations.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/labels/LabelView.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"
#include "annotation/pictures/UprightImage.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "engine/app/Device.h"
#include "engine/input/PointerRouter.h"
#include "engine/io/Desktop.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/ScenePose.h"
#include "interaction/camera/Sheet.h"
#include "interaction/selection/Selector.h"
#include "interaction/touch/TouchInterface.h"
#include "state/UIStateManager.h"
#include "support/Folders.h"
#include "support/Menus.h"
#include "ui/panels/StandingCards.h"

using namespace atlas;
using engine::Image;
using engine::Vector2;

namespace {

struct PicturesTest : OnBothLayouts {
    static InsertImageManager& Pictures() { return *InsertImageManager::Instance(); }
    // Answers in place of the desktop's file dialog, with nothing for a user who cancels. The
    // answer holds its own copy of the path, since it may be asked for after this method has
    // returned. A picture must be in editing, as the button belongs to it.
    static void Pick(std::optional<engine::Path> file) {
        engine::Desktop::SetStand({{.answer = [file](std::string_view) { return file; }}});
        Press("Tools/Images/Picture/Editing/Load");
        Settle();
    }
};
ON_BOTH_LAYOUTS(PicturesTest);

// The only programs to be found are those that the test puts into its folder.
struct FileDialogTest : AtlasProgram {
    // Read before the constructor's body replaces PATH, and put back at the end, because the
    // environment belongs to the process and the next test would inherit it.
    const std::string path = std::getenv("PATH");
    FileDialogTest() { setenv("PATH", ScratchFolder().c_str(), 1); }
    ~FileDialogTest() override { setenv("PATH", path.c_str(), 1); }

    // The script can use just what the shell itself knows, such as echo and exit, for PATH leads
    // to this folder alone.
    void InstallDialog(const std::string& script) const {
        const engine::Path program = ScratchFolder() / "zenity";
        engine::Files::Write(program, "#!/bin/sh\n" + script + "\n");
        std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    }
};

// 32 by 16 and black, but for the first eight pixels of the first eight rows.
engine::Bytes MarkedJpeg(std::uint8_t orientation) {
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    // With a null pointer the library allocates the buffer itself and leaves it to the caller, so
    // it is copied and freed below, after jpeg_finish_compress has set its final size.
    unsigned char* data = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &data, &size);
    // A grey JPEG is coded in blocks of 8 by 8, so the white square fills the first block exactly
    // and its edge does not blur into the neighbours. The defaults depend on the colour space,
    // which must be set before them.
    jpeg.image_width = 32, jpeg.image_height = 16, jpeg.input_components = 1, jpeg.in_color_space = JCS_GRAYSCALE;
    jpeg_set_defaults(&jpeg);
    jpeg_start_compress(&jpeg, TRUE);
    const JOCTET exif[] = {'E', 'x', 'i',  'f', 0, 0, 'I', 'I', 42, 0, 8,           0, 0, 0,
                           1,   0,   0x12, 1,   3, 0, 1,   0,   0,  0, orientation, 0, 0, 0};
    // The library takes markers between the start and the first row. The orientation is the one
    // byte of it that changes from case to case.
    jpeg_write_marker(&jpeg, JPEG_APP0 + 1, exif, sizeof(exif));
    for (int y = 0; y < 16; ++y) {
        engine::Bytes row(32);
        std::fill_n(row.begin(), y < 8 ? 8 : 0, 255);
        JSAMPROW line = row.data();
        jpeg_write_scanlines(&jpeg, &line, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    engine::Bytes file(data, data + size);
    std::free(data);
    return file;
}

}  // namespace

TEST(UprightImage, TheFirstStoredPixelGoesWhereTheOrientationSays) {
    struct Case {
        std::uint8_t orientation;
        int width;
        bool isRight, isTop;
    };
    // Orientations 5 to 8 lay the picture on its side, so 32 by 16 becomes 16 by 32. There is no
    // ninth, and it counts as the first.
    const Case cases[] = {{1, 32, false, true},  {2, 32, true, true},   {3, 32, true, false},
                          {4, 32, false, false}, {5, 16, false, true},  {6, 16, true, true},
                          {7, 16, true, false},  {8, 16, false, false}, {9, 32, false, true}};
    for (const auto& [orientation, width, isRight, isTop] : cases) {
        const Image image = DecodeUpright(MarkedJpeg(orientation));
        ASSERT_EQ(image.Width(), width) << int(orientation);
        // Row 0 is the lowest. For orientation 6 the image is 16 wide and 32 high, and the white
        // square must be found at (15, 31). JPEG loses a little, so more than 200 is enough and
        // 255 is not asked for.
        EXPECT_GT(image.At(isRight ? width - 1 : 0, isTop ? image.Height() - 1 : 0).r, 200) << int(orientation);
    }
}

TEST_P(PicturesTest, APictureIsInsertedMovedStoredAndDeleted) {
    Open();
    UIStateManager::Instance().ClickedOnInsertImagePanelClicked();
    Settle();
    NoTextIsCut(Find("PictureTool"));
    Press("PictureTool/New");
    InsertImageView* view = Pictures().Item(0);
    EXPECT_EQ(view->Position(), engine::Device::ScreenSize() / 2.0f);
    Picture("picture-empty");

    const engine::Path text = ScratchFolder() / "text.png", file = ScratchFolder() / "wide.png";
    engine::Files::Write(text, "no picture");
    ExpectError("Couldn't load texture from " + text.string());
    // Once nothing is chosen and once a file that cannot be read. After both, the empty frame
    // remains and cannot be dragged outside editing. It is tapped again at the end because the
    // next Pick needs its Load button.
    for (const std::optional<engine::Path>& failing : {std::optional<engine::Path>(), std::optional(text)}) {
        Pick(failing);
        if (failing) Menus::Confirm();  // that it is no picture
        TapStructure("femur");
        EXPECT_FALSE(Pictures().IsEditMode());
        EXPECT_FALSE(Structure("femur")->IsSelected()) << "that tap only ends the editing";
        const Vector2 place = view->Position();
        Drag(place, place + Vector2(50, 0));
        EXPECT_EQ(view->Position(), place);
        Tap(place);
    }

    Image wide(8, 4, {200, 90, 80, 255});
    // One pixel that is blue and half transparent shows whether colour, place and alpha come
    // through PNG and bookmark unchanged.
    wide.At(1, 0) = {0, 0, 255, 128};
    engine::Files::Write(file, wide.EncodePng());
    Pick(file);
    EXPECT_EQ(view->Size(), Vector2(240, 120));
    const engine::Path strip = ScratchFolder() / "strip.png";
    engine::Files::Write(strip, Image(40, 10, {90, 90, 90, 255}).EncodePng());
    // At the height of 120 that the first picture has, one of 4 to 1 would be 480 wide. It is held
    // at 320, which leaves a height of 80.
    Pick(strip);
    EXPECT_EQ(view->Size(), Vector2(320, 80)) << "it fits on a phone";
    Pick(file);
    EXPECT_EQ(view->Size(), Vector2(240, 120));
    const Vector2 corner = MiddleOf("Tools/Images/Picture/Editing/Resize");
    // Pulling the corner down by 20 adds 20 to the height, 140 instead of 120, and the width
    // follows in the same proportion to 280.
    Drag(corner, corner + Vector2(0, -20));
    EXPECT_EQ(view->Size(), Vector2(280, 140));
    const Vector2 place = view->Position() + Vector2(-30, 150);
    Drag(view->Position(), place);
    Picture("picture");

    Bookmark bookmark{.insertImageStates = Pictures().Snapshot()};
    // Five bytes like these are no picture. Its frame must still come back, without a texture, and
    // must not stop the one before it.
    bookmark.insertImageStates.push_back({.imageData = engine::Bytes(5), .imageWidth = 64, .imageHeight = 64});
    Pictures().SetupFromBookmark(bookmark);
    ASSERT_EQ(Pictures().ImageCount(), 2);
    EXPECT_FALSE(Pictures().IsEditMode());
    view = Pictures().Item(0);
    EXPECT_EQ(view->GetTexture()->Pixels(), wide);
    EXPECT_EQ(view->Size(), Vector2(280, 140));
    EXPECT_LT(glm::distance(view->Position(), place), 1);
    EXPECT_FALSE(Pictures().Item(1)->GetTexture());

    Press(Pictures().Item(1)->GetNode());
    Press(Pictures().Item(1)->GetNode()->Find("Editing/Delete"));
    EXPECT_EQ(Pictures().ImageCount(), 1);
    EXPECT_FALSE(Pictures().IsEditMode());
    // Ten per cent from the left edge is where the cards of the body systems stand. With the panel
    // closed, the front node at the picture's middle must be the picture's own.
    view->MoveTo(engine::Device::ScreenSize() * Vector2(0.1f, 0.6f));
    Press("PictureTool/Header/Done");
    EXPECT_FALSE(IsSeen("PictureTool"));
    const engine::Node* front = engine::PointerRouter::Hit(view->Position());
    EXPECT_TRUE(front && front->IsBelow(view->GetNode())) << "the body systems make room for it";
}

TEST_P(PicturesTest, AFrameThatNobodyHasFilledGoesWithTheTool) {
    Open();
    UIStateManager::Instance().ClickedOnInsertImagePanelClicked();
    Settle();
    Press("PictureTool/New");
    EXPECT_THAT(Pictures().Snapshot(), testing::IsEmpty());
    Press("PictureTool/Header/Done");
    EXPECT_EQ(Pictures().ImageCount(), 0);
}

TEST_P(PicturesTest, APictureStaysWhereItWasPutInAWindowOfAnySize) {
    const Vector2 start = IsPhone() ? Vector2(720, 1560) : Vector2(1280, 800), full = start * 1.5f;
    const auto look = [](Vector2 window) {
        engine::Device::SetResolution(int(window.x), int(window.y), false);
        Step(3, 0.1f);
        return Pictures().Item(0);
    };
    Open();
    Pictures().Create({.image = Image(4, 4)});
    const Vector2 place = full * Vector2(0.9f, 0.25f);
    look(full)->SetSize(Vector2(320));
    look(full)->MoveTo(place);
    // Four rounds let an error add up that would stay below a pixel in one.
    for (int run = 0; run < 4; ++run) {
        const InsertImageView* view = look(full);
        EXPECT_EQ(view->Size(), Vector2(320)) << run;
        EXPECT_LT(glm::distance(view->Position(), place), 1) << run;

        // This is 432 by 312 or 768 by 160. In both, a picture 320 high does not fit, so it has to
        // be made smaller as well as moved, and the full window must show neither afterwards.
        const Vector2 small(start.x * 0.6f, start.y / 5);
        const engine::Rect shown = look(small)->GetNode()->Rect()->WorldRect();
        EXPECT_GE(std::min(shown.x, shown.y), -1);
        EXPECT_LE(shown.Max().x, small.x + 1);
        EXPECT_LE(shown.Max().y, small.y + 1);
        look(full);
        Restart();
        Open();
    }
}

TEST_P(PicturesTest, OneThatWasMovedInAnUprightWindowIsWholeOnTheDesk) {
    if (IsPhone()) return;
    Open();
    for (const float x : {500.0f, 800.0f}) Pictures().Create({.position = Vector2(x, 400), .image = Image(4, 4)});
    engine::Device::SetResolution(800, 1280, false);
    Settle();
    // This is 100 above the lower edge of a window 1280 high. The other picture stays unmoved, and
    // the moved one must be inside the 800 of the lower window from top to bottom, within a pixel.
    Pictures().Item(0)->MoveTo({400, 100});
    engine::Device::SetResolution(1280, 800, false);
    Settle();
    const engine::Rect place = Pictures().Item(0)->GetNode()->Rect()->WorldRect();
    EXPECT_TRUE(place.y > -1 && place.Max().y < 801) << place.y;
}

// A phone shows the same as before of what lies beside and below the picture.
TEST_P(PicturesTest, APictureStaysOnItsOrganOnEveryPhone) {
    struct Composition {
        Vector2 picture, size;  // from the organ, in units of the world
        float scale;            // of the organ, in shares of the screen's height
    };
    const auto look = [] {
        const engine::Camera& camera = *GlobalState::MainCamera();
        const engine::Vector3 organ = Structure("gaster")->WorldPivot();
        const Vector2 place = camera.WorldToScreen(organ);
        // How many pixels one unit of the world takes at the organ. Dividing by it makes place and
        // size comparable between windows: a picture 200 pixels from an organ with 50 pixels to
        // the unit is 4 units away.
        const float unit = camera.WorldToScreen(organ + engine::Vector3(0, 1, 0)).y - place.y;
        const engine::Rect picture = Pictures().Item(0)->GetNode()->Rect()->WorldRect();
        return Composition{(picture.Center() - place) / unit, picture.Size() / unit,
                           unit / engine::Device::ScreenHeight()};
    };
    const auto expect = [](const Composition& now, const Composition& before) {
        EXPECT_LT(glm::distance(now.picture, before.picture), 0.3f);
        EXPECT_LT(glm::distance(now.size, before.size), 0.3f);
    };
    const glm::ivec2 own = IsPhone() ? glm::ivec2(412, 915) : glm::ivec2(1280, 800);
    engine::Device::SetResolution(own.x, own.y, false);
    Open();
    ObjectZoomer().Zoom({Structure("gaster")});
    Settle();
    Pictures().Create({.position = Vector2(own) * Vector2(0.6f, 0.4f), .image = Image(4, 4)});
    LabelManager::Instance().CreateWithModelObject(Structure("gaster"), {});
    Settle();
    const Composition made = look();
    // Two smaller phones and then the one of 412 by 915 again, on which a slide made there must
    // need no shrinking of its labels.
    for (const glm::ivec2 phone : {glm::ivec2(360, 740), {320, 568}, {412, 915}}) {
        SCOPED_TRACE(phone.x);
        // The program ends before the window changes, so the slide meets the new size when it is
        // loaded and not as a resize.
        Restart();
        engine::Device::SetResolution(phone.x, phone.y, false);
        AtlasProgram::Open(true);
        expect(look(), made);
        if (!IsPhone()) continue;
        EXPECT_NEAR(look().scale, made.scale, 0.01f * made.scale);
        const float label = LabelManager::Instance().GetAllLabels().front()->GetNode()->LocalScale().x;
        EXPECT_EQ(label < 0.95f, phone != own) << "it becomes smaller with the scene";
    }

    Restart();
    engine::Device::SetResolution(360, 740, false);
    AtlasProgram::Open(true);
    // What the user moves on a phone counts as placed there: neither BringIntoSight nor a restart
    // may shift it back.
    Pictures().Item(0)->MoveTo(Pictures().Item(0)->Position() - Vector2(0, 60));
    const Composition moved = look();
    Annotations::BringIntoSight();
    expect(look(), moved);
    Restart();
    AtlasProgram::Open(true);
    expect(look(), moved);
}

TEST_P(PicturesTest, NothingOfAFittedSlideOutlivesHome) {
    if (!IsPhone()) return;
    engine::Device::SetResolution(412, 915, false);
    Open();
    LabelManager::Instance().CreateWithModelObject(Structure("femur"), {});
    Pictures().Create({.position = Vector2(200, 300), .image = Image(4, 4)});
    Restart();
    engine::Device::SetResolution(320, 568, false);
    AtlasProgram::Open(true);
    // The slide was made on a larger phone and has been fitted into this one. The reset must drop
    // that fitting with the slide, or it would be applied to the next picture.
    SceneCommands::ResetAllEnvironment();
    Settle();
    ASSERT_EQ(Pictures().ImageCount(), 0);
    Pictures().Create({.position = Vector2(90, 300), .image = Image(4, 4)});
    const CanvasPlace place = Pictures().Item(0)->ShownPlace();
    // The second call shows that bringing into sight does not move a picture a little further each
    // time.
    for (int time = 0; time < 2; ++time) {
        Annotations::BringIntoSight();
        EXPECT_EQ(Pictures().Item(0)->ShownPlace(), place) << time;
    }
}

// A slide from the desk, whose label and picture a phone sets above and below the body.
struct SlideOnAPhoneTest : AtlasProgram {
    using Places = std::array<engine::Rect, 2>;
    // Further right than a phone of 360 is wide, so the slide cannot simply keep this place there.
    static constexpr Vector2 OnDesk{1050, 290};

    static void OpenOn(glm::ivec2 window) {
        engine::Device::SetResolution(window.x, window.y, false);
        AtlasProgram::Open(true);
    }
    void OpenSlide() {
        Open();
        LabelManager::Instance().CreateWithModelObject(Structure("femur"), {});
        InsertImageManager::Instance()->Create({.position = OnDesk, .image = Image(4, 3, {250, 190, 0, 255})});
        Restart();
        OpenOn({360, 740});
    }
    static InsertImageView* Item() { return InsertImageManager::Instance()->Item(0); }
    static Places WherePictureAndLabelAre() {
        const LabelView* label = LabelManager::Instance().GetAllLabels().front();
        return {Item()->GetNode()->Rect()->WorldRect(), label->GetNode()->Rect()->WorldRect()};
    }
    // Compares both corners, so a changed size fails as well as a changed place. The two distances
    // together must stay below one pixel.
    static void ExpectAt(const Places& places) {
        for (std::size_t i = 0; i < places.size(); ++i) {
            const engine::Rect now = WherePictureAndLabelAre()[i];
            EXPECT_LT(glm::distance(now.Min(), places[i].Min()) + glm::distance(now.Max(), places[i].Max()), 1) << i;
        }
    }
};

TEST_F(SlideOnAPhoneTest, ThePictureIsWithinReachWhileItsPanelIsOpen) {
    OpenSlide();
    const Places atFoot = WherePictureAndLabelAre();
    // The tap begins the editing, which opens the panel. The buttons on the picture have to be
    // free of it, and after Done the picture must be back at the same place.
    Tap(atFoot[0].Center());
    Picture("picture-beside-its-panel");
    for (const char* button : {"Delete", "Load", "Resize"})
        EXPECT_EQ(Obstacle(*Item()->GetNode()->Find(std::string("Editing/") + button)), "") << button;
    Press("PictureTool/Header/Done");
    ExpectAt(atFoot);
    Restart();
    Open();
    // What the phone and its panel did to the place must not have been stored as a move.
    EXPECT_LT(glm::distance(Item()->Position(), OnDesk), 1) << "nobody has moved it";
}

// As high a part of the body as the phone, unless the slide has shown less.
TEST_F(SlideOnAPhoneTest, TheDeskShowsWhatIsZoomedThere) {
    // The zoom is measured as the way from the camera to the point of the label: the smaller, the
    // nearer.
    const auto distance = [] {
        const LabelView* label = LabelManager::Instance().GetAllLabels().front();
        return glm::distance(GlobalState::GetMainCameraPosition(), label->AnchorPoint());
    };
    for (const bool isMoved : {false, true}) {
        SCOPED_TRACE(isMoved);
        Open();
        // The second round begins with the slide that the first has stored, which would otherwise
        // get a second label and picture.
        SceneCommands::ResetAllEnvironment();
        LabelManager::Instance().CreateWithModelObject(Structure("femur"), {});
        InsertImageManager::Instance()->Create({.position = OnDesk, .image = Image(4, 3, {250, 190, 0, 255})});
        Settle();
        const float onDesk = distance();
        // One notch leaves the phone farther away than the desk, twelve bring it nearer, which the
        // assertions below make sure of. The desk then has to show the smaller of the two
        // distances: its own after one notch, that of the phone after twelve.
        for (const int notches : {1, 12}) {
            Restart();
            OpenOn({360, 740});
            if (isMoved) {
                Tap(WherePictureAndLabelAre()[0].Center());
                Drag(Item()->Position(), Item()->Position() + Vector2(20, 30));
                Press("PictureTool/Header/Done");
            }
            const float before = distance();
            for (int notch = 0; notch < notches; ++notch) TouchInterface::Instance()->ZoomToObject(0.2f), Settle();
            const float onPhone = distance();
            ASSERT_LT(onPhone, before);
            ASSERT_EQ(onPhone < onDesk, notches == 12);
            Restart();
            engine::Device::SetResolution(1280, 800, false);
            Open();
            EXPECT_NEAR(distance() / std::min(onDesk, onPhone), 1, 0.05f) << notches;
        }
        Restart();
    }
}

// A picture lies on it there.
TEST_F(SlideOnAPhoneTest, TheDeskKeepsACoveredPointInTheWindow) {
    Open();
    for (const char* id : {"patella", "tibia"}) LabelManager::Instance().CreateWithModelObject(Structure(id), {});
    InsertImageManager::Instance()->Create({.position = OnDesk, .image = Image(4, 3, {250, 190, 0, 255})});
    LabelToolsPanelController::Instance()->AutoAllignLabels();
    ObjectZoomer().Zoom(Structure("patella"));
    Settle();
    Restart();
    OpenOn({412, 915});
    const auto tibia = [] { return LabelManager::Instance().GetAllLabels().back()->PointerPosition(); };
    const Vector2 wanted(206, 240);
    // Brings the tip of the last label to 206, the middle of the 412 wide window, where the
    // picture can be dragged over it.
    TouchInterface::Instance()->TranslateObjectByScreenMovement(wanted, tibia());
    Settle();
    Tap(WherePictureAndLabelAre()[0].Center());
    Drag(Item()->Position(), tibia());
    Press("PictureTool/Header/Done");
    Picture("covered-point-phone");
    ASSERT_TRUE(Item()->GetNode()->Rect()->WorldRect().Contains(tibia()));
    Restart();
    engine::Device::SetResolution(1920, 1080, false);
    Open();
    Picture("covered-point-desk");
    EXPECT_TRUE((engine::Rect{0, 0, 1920, 1080}.Contains(tibia()))) << tibia().x << ", " << tibia().y;
}

TEST_F(SlideOnAPhoneTest, ASlideThatIsZoomedInAnotherWindowComesBackThereAsItIsSeen) {
    for (const glm::ivec2 window : {glm::ivec2(360, 740), {800, 1000}}) {
        SCOPED_TRACE(window.x);
        const auto open = [&] {
            engine::Device::SetResolution(window.x, window.y, false);
            AtlasProgram::Open(window.x < 800);
        };
        const auto seen = [] {
            // One point of the body, the picture, and two for each label: twelve with the five
            // labels here. Equal counts are asserted before the comparison, which keeps the index
            // within both lists.
            std::vector<Vector2> all{GlobalState::MainCamera()->WorldToScreen(Structure("patella")->WorldPivot())};
            for (const LabelView* label : LabelManager::Instance().GetAllLabels()) {
                all.push_back(label->GetNode()->Rect()->WorldRect().Center());
                all.push_back(label->PointerPosition());
            }
            all.push_back(Item()->Position());
            return all;
        };
        engine::Device::SetResolution(1280, 800, false);
        Open();
        SceneCommands::ResetAllEnvironment();
        for (const char* id : {"femur", "humerus", "tibia", "sternum", "fibula"})
            LabelManager::Instance().CreateWithModelObject(Structure(id), {});
        InsertImageManager::Instance()->Create({.position = OnDesk, .image = Image(4, 3, {250, 190, 0, 255})});
        LabelToolsPanelController::Instance()->AutoAllignLabels();
        Settle();
        Restart();
        open();
        for (int notch = 0; notch < 3; ++notch) TouchInterface::Instance()->ZoomToObject(0.2f), Settle();
        const std::vector<Vector2> before = seen();
        const auto expectSame = [&](const char* after) {
            const std::vector<Vector2> now = seen();
            ASSERT_EQ(now.size(), before.size()) << after;
            for (std::size_t i = 0; i < now.size(); ++i)
                EXPECT_LT(glm::distance(now[i], before[i]), 1) << after << ", " << i;
        };
        const Bookmark poster =
            BookmarkFactory::CreateBookmarkOfWhatIsSeen(BodyModelManager::Instance().GetBodyModel());
        // The scene is emptied first, so what is seen afterwards has to come from the bookmark,
        // which has also been through its file format.
        SceneCommands::ResetAllEnvironment();
        SceneCommands::LoadFromBookmark(FromBookmarkObjectFile(ToBookmarkObjectFile(poster)));
        Settle();
        expectSame("an ePoster");
        Restart();
        open();
        expectSame("a restart");
        Restart();
    }
}

// Its camera is that of another window, which no longer counts when the isolation ends.
TEST_F(SlideOnAPhoneTest, AWindowThatIsResizedDuringAnIsolationShowsTheSlideAsOtherwise) {
    const auto resize = [](glm::ivec2 window) {
        engine::Device::SetResolution(window.x, window.y, false);
        Step(3, 0.1f);
        Settle();
    };
    Open();
    ObjectZoomer().Zoom({Structure("humerus"), Structure("humerus_CLONED")});
    Settle();
    for (const char* id : {"humerus", "humerus_CLONED", "sternum"})
        LabelManager::Instance().CreateWithModelObject(Structure(id), {});
    LabelToolsPanelController::Instance()->AutoAllignLabels();
    Settle();
    const SceneSetup own = PresentPose();
    resize({800, 1000});
    const SceneSetup upright = PresentPose();
    // If the upright window had the same pose, the checks below would pass without showing
    // anything.
    ASSERT_FALSE(IsPresent(own));
    resize({1280, 800});
    EXPECT_TRUE(IsPresent(own));
    // Each round isolates in the one window and ends in the other: the first goes from 1280 by 800
    // to 800 by 1000, the second back. The pose is the one that this window had without an
    // isolation.
    for (const auto& [window, pose] : {std::pair(glm::ivec2(800, 1000), upright), {{1280, 800}, own}}) {
        BodyModelManager::Instance().DoIsolate(Structure("sternum"));
        Settle();
        resize(window);
        BodyModelManager::Instance().DoDeisolate();
        Settle();
        EXPECT_TRUE(IsPresent(pose)) << window.x;
    }
}

TEST_F(SlideOnAPhoneTest, NothingIsLostOfItWhenTheDeskIsResizedDuringAnIsolation) {
    OpenOn({360, 740});
    LabelManager::Instance().CreateWithModelObject(Structure("femur"), {});
    InsertImageManager::Instance()->Create({.position = Vector2(90, 300), .image = Image(4, 3, {250, 190, 0, 255})});
    const Places own = WherePictureAndLabelAre();
    Restart();
    engine::Device::SetResolution(1280, 800, false);
    Open();
    // The isolation is still on when the window changes and when the program ends, and neither may
    // store the desk's arrangement over that of the phone.
    BodyModelManager::Instance().DoIsolate(Structure("femur"));
    Settle();
    engine::Device::SetResolution(1024, 768, false);
    Settle();
    Restart();
    OpenOn({360, 740});
    ExpectAt(own);
}

TEST_F(SlideOnAPhoneTest, ASlideWithoutLabelsShowsThereWhatItShows) {
    Open();
    ObjectZoomer().Zoom({Structure("mandibula")});
    Settle();
    Sheet::SetLensShift({-0.75f * GlobalState::MainCamera()->HalfHeight(1), 0});  // so that it stands at the right
    // Asks for the screen's size at the time of the call, so the same check serves in each window.
    // All corners of the bounds have to be inside.
    const auto isWhole = [] {
        const engine::Rect screen = engine::Rect::FromCorners({0, 0}, engine::Device::ScreenSize());
        return std::ranges::all_of(Structure("mandibula")->GetRenderer()->WorldBounds().Corners(), [&](auto corner) {
            return screen.Contains(Vector2(GlobalState::MainCamera()->WorldToScreen(corner)));
        });
    };
    ASSERT_TRUE(isWhole());
    // At the same height, 360 by 740 has room for about the share from 0.35 to 0.65 of the wide
    // view. A jaw beyond that would be cut if the phone simply kept the middle.
    ASSERT_GT(GlobalState::MainCamera()->WorldToViewport(Structure("mandibula")->WorldPivot()).x, 0.65f);
    for (const glm::ivec2 window : {glm::ivec2(360, 740), {800, 1000}}) {
        Restart();
        engine::Device::SetResolution(window.x, window.y, false);
        AtlasProgram::Open(window.x < 800);
        EXPECT_TRUE(isWhole()) << window.x;
        Picture("aside-" + engine::ToText(window.x));
    }
}

TEST_F(SlideOnAPhoneTest, WhatIsMovedThereStaysThere) {
    OpenSlide();
    Tap(WherePictureAndLabelAre()[0].Center());
    const Vector2 from = Item()->Position(), to = from + Vector2(20, 130);
    Drag(from, to);
    Press("PictureTool/Header/Done");
    const Places moved = WherePictureAndLabelAre();
    EXPECT_LT(glm::distance(moved[0].Center(), to), 1);
    // Writes what is seen into a bookmark and loads it in the same window, which must not fit it
    // to the phone a second time.
    SceneCommands::LoadFromBookmark(
        BookmarkFactory::CreateBookmarkOfWhatIsSeen(BodyModelManager::Instance().GetBodyModel()));
    Settle();
    ExpectAt(moved);
    Restart();
    OpenOn({360, 740});
    ExpectAt(moved);
}

TEST_F(SlideOnAPhoneTest, LabelsThatAreAddedThereLeaveThoseOfTheDesk) {
    Open();
    for (const char* id : {"humerus", "femur", "sternum", "clavicula", "os sacrum", "radius"})
        LabelManager::Instance().CreateWithModelObject(Structure(id), {});
    LabelToolsPanelController::Instance()->AutoAllignLabels();
    Settle();
    const auto boxes = [] {
        std::vector<engine::Rect> all;
        for (const LabelView* label : LabelManager::Instance().GetAllLabels())
            all.push_back(label->GetNode()->Rect()->WorldRect());
        return all;
    };
    const std::vector<engine::Rect> before = boxes();
    Restart();
    OpenOn({360, 740});
    // Through the selection and the button of the tool, as the user does it, and not through the
    // manager as on the desk.
    for (const char* id : {"tibia", "fibula", "patella", "ulna", "mandibula"}) {
        BodyModelManager::Instance().GetSelector()->DoSelect({Structure(id)});
        LabelToolsPanelController::Instance()->OnCreateLabelClicked();
    }
    Settle();
    Restart();
    engine::Device::SetResolution(1280, 800, false);
    Open();
    Picture("labels-from-a-phone");
    const std::vector<engine::Rect> now = boxes();
    ASSERT_GT(now.size(), before.size());
    // The labels of the desk come first and the new ones after them. The old ones may not move by
    // a pixel, so the new ones have to find room between them and the cards.
    for (std::size_t i = 0; i < now.size(); ++i) {
        if (i < before.size()) EXPECT_LT(glm::distance(now[i].Min(), before[i].Min()), 1) << i;
        EXPECT_FALSE(StandingCards::Cover(now[i])) << i;
        for (std::size_t other = 0; other < i; ++other) EXPECT_FALSE(now[i].Overlaps(now[other])) << i << ", " << other;
    }
}

TEST_F(SlideOnAPhoneTest, WhatIsArrangedThereComesBackToTheDeskAsItWas) {
    Open();
    ObjectZoomer().Zoom({Structure("femur"), Structure("tibia")});
    Settle();
    for (const char* id : {"femur", "patella", "tibia", "fibula", "talus"})
        LabelManager::Instance().CreateWithModelObject(Structure(id), {});
    LabelToolsPanelController::Instance()->AutoAllignLabels();
    Settle();
    const auto places = [] {
        std::vector<Vector2> all;
        for (const LabelView* label : LabelManager::Instance().GetAllLabels()) {
            // Two entries for each label, its box and the tip of its pointer, so a failing index
            // of 5 is the tip of the third label.
            all.push_back(label->GetNode()->Position());
            all.push_back(label->PointerPosition());
        }
        return all;
    };
    const std::vector<Vector2> before = places();
    Restart();
    OpenOn({360, 740});
    LabelToolsPanelController::Instance()->AutoAllignLabels();
    Settle();
    Picture("arranged-on-a-phone");
    Restart();
    engine::Device::SetResolution(1280, 800, false);
    Open();
    const std::vector<Vector2> now = places();
    ASSERT_EQ(now.size(), before.size());
    for (std::size_t i = 0; i < now.size(); ++i) EXPECT_LT(glm::distance(now[i], before[i]), 1) << i;
}

TEST_F(SlideOnAPhoneTest, ALabelThatIsWrittenOnThereKeepsItsWidthAndItsNeighboursOnTheDesk) {
    Open();
    for (const char* id : {"humerus", "femur", "sternum", "clavicula"})
        LabelManager::Instance().CreateWithModelObject(Structure(id), {});
    LabelToolsPanelController::Instance()->AutoAllignLabels();
    Settle();
    const auto labels = [] { return LabelManager::Instance().GetAllLabels(); };
    // Index 1 is the femur, the second in the list above, and the same index finds it after both
    // restarts.
    const float width = labels()[1]->Size().x;
    Restart();
    OpenOn({360, 740});
    LabelView& written = *labels()[1];
    written.OnEditClicked();
    written.BeginWriting();
    // Puts the cursor behind the present text, so that the words are added and do not replace or
    // split it.
    Key(engine::Key::End);
    Type(", which is the longest bone of all, and bears what stands on it");
    LabelManager::Instance().ChangeModel(LabelManager::Instance().Model()->DeselectAll());
    Settle();
    Restart();
    engine::Device::SetResolution(1280, 800, false);
    Open();
    Picture("label-written-on-a-phone");
    EXPECT_GE(labels()[1]->Size().x, width);
    for (const LabelView* label : labels())
        for (const LabelView* other : labels())
            EXPECT_TRUE(label == other ||
                        !label->GetNode()->Rect()->WorldRect().Overlaps(other->GetNode()->Rect()->WorldRect()));
}

TEST_F(SlideOnAPhoneTest, ALowWindowOfTheDeskShowsThePictureBesideItsCards) {
    engine::Device::SetResolution(1600, 1000, false);
    Open();
    InsertImageManager::Instance()->Create({.position = Vector2(150, 730), .image = Image(3, 2, {250, 190, 0, 255})});
    Item()->SetSize({176, 117});
    const Vector2 own = Item()->Position();
    ASSERT_FALSE(StandingCards::Cover(Item()->GetNode()->Rect()->WorldRect()));
    // The first two are too low for the place at 730, the third is narrower but nearly as high.
    for (const glm::ivec2 window : {glm::ivec2(1500, 600), {1400, 560}, {950, 900}}) {
        engine::Device::SetResolution(window.x, window.y, false);
        Settle();
        Picture("picture-in-low-window-" + engine::ToText(window.x));
        EXPECT_FALSE(StandingCards::Cover(Item()->GetNode()->Rect()->WorldRect())) << window.x;
    }
    engine::Device::SetResolution(1600, 1000, false);
    Settle();
    EXPECT_LT(glm::distance(Item()->Position(), own), 1);
}

TEST_F(SlideOnAPhoneTest, ASmallerWindowOfTheDeskKeepsThePictureBesideItsLabel) {
    engine::Device::SetResolution(1920, 1080, false);
    Open();
    for (const char* bone : {"femur", "tibia"}) LabelManager::Instance().CreateWithModelObject(Structure(bone), {});
    LabelManager::Instance().GetAllLabels().front()->MoveTo({1290, 700});
    // The second label goes to the left edge, out of the way of the pair that is watched.
    LabelManager::Instance().GetAllLabels().back()->MoveTo({15, 700});
    InsertImageManager::Instance()->Create({.position = Vector2(1690, 690), .image = Image(3, 2, {250, 190, 0, 255})});
    Item()->SetSize({324, 216});
    // The 236 is half of the width of 324 and 74 more, so the gap between label and picture begins
    // at 74 pixels.
    Item()->MoveTo({WherePictureAndLabelAre()[1].Max().x + 236, 690});
    for (const glm::ivec2 window : {glm::ivec2(1920, 1080), {1280, 900}, {1024, 768}, {800, 1000}, {1920, 1080}}) {
        engine::Device::SetResolution(window.x, window.y, false);
        Settle();
        Picture("picture-beside-label-" + engine::ToText(window.x));
        const auto [picture, words] = WherePictureAndLabelAre();
        EXPECT_FALSE(picture.Overlaps(words)) << window.x;
        EXPECT_FALSE(StandingCards::Cover(picture)) << window.x;
    }
}

TEST_F(SlideOnAPhoneTest, ASmallerWindowOfTheDeskKeepsThePictureOnWhatItCovers) {
    engine::Device::SetResolution(1600, 1000, false);
    Open();
    ObjectZoomer().Zoom(Structure("patella"));
    Settle();
    // Asked for again after a resize, as the knee itself moves with the window, and the picture
    // has to go with it.
    const auto knee = [] {
        return Vector2(GlobalState::MainCamera()->WorldToScreen(Structure("patella")->WorldBoundsCenter()));
    };
    InsertImageManager::Instance()->Create({.position = knee(), .image = Image(3, 2, {250, 190, 0, 255})});
    Item()->SetSize({150, 100});
    Item()->MoveTo(knee());
    for (const glm::ivec2 window : {glm::ivec2(1600, 1000), {1024, 768}, {700, 960}, {1600, 1000}}) {
        engine::Device::SetResolution(window.x, window.y, false);
        Settle();
        Picture("picture-on-knee-" + engine::ToText(window.x));
        EXPECT_LT(glm::distance(Item()->GetNode()->Rect()->WorldRect().Center(), knee()), 20) << window.x;
    }
}

TEST_F(FileDialogTest, ThePictureComesFromTheDesktopsDialogOrTheUserHearsThatThereIsNone) {
    Open();
    InsertImageManager& pictures = *InsertImageManager::Instance();
    pictures.Create({.enterEditMode = true});
    Settle();
    const std::string load = "Tools/Images/Picture/Editing/Load";
    // No dialog is installed yet, so the program finds none and has to name the one it needs.
    Press(load);
    EXPECT_THAT(TextOf("Dialog/Window/Card/Message"), testing::HasSubstr("zenity"));
    Picture("picture-no-dialog");
    Press("Dialog/Window/Card/Buttons/Confirm");

    // A blank, a dollar sign and a semicolon mean something to a shell. The name has to reach the
    // loader as it is, and in the script the single quotes see to that.
    const engine::Path file = ScratchFolder() / "a $photo; of mine.jpg";
    engine::Files::Write(file, MarkedJpeg(6));
    // The file grows to 300 MiB behind a picture that can be read, so its length is the one reason
    // to refuse it.
    std::filesystem::resize_file(file, 300 << 20);
    ExpectError("Couldn't load texture from " + file.string());
    const std::string answer = "echo '" + file.string() + "'";
    for (const std::string& cancelledOrTooLarge : {std::string("exit 1"), answer}) {
        InstallDialog(cancelledOrTooLarge);
        Press(load);
        EXPECT_FALSE(pictures.Item(0)->GetTexture());
    }
    // The two attempts may log one such error between them: that of the large file, and none for
    // the cancelled dialog.
    EXPECT_THAT(Logged(engine::LogLevel::Error), testing::Contains(testing::StartsWith("Couldn't load")).Times(1));
    Menus::Confirm();

    // Written anew, the file is small again, and the installed dialog still answers with it.
    // Orientation 6 turns 32 by 16 into 16 by 32.
    engine::Files::Write(file, MarkedJpeg(6));
    Press(load);
    ASSERT_TRUE(pictures.Item(0)->GetTexture());
    EXPECT_EQ(pictures.Item(0)->GetTexture()->Height(), 32) << "upright";
    TapStructure("femur");
    EXPECT_FALSE(pictures.IsEditMode());
}
