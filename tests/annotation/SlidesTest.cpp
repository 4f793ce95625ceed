// Slides with more on them than usual.
#include "annotation/Annotations.h"
#include "annotation/labels/LabelArrangement.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/labels/LabelView.h"
#include "annotation/labels/LabelViewBodyRaycaster.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "bookmarks/store/BookmarkDatabase.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "engine/app/Device.h"
#include "engine/render/Camera.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/ObjectZoomer.h"
#include "state/UIStateManager.h"
#include "support/AtlasProgram.h"
#include "ui/panels/StandingCards.h"

using namespace atlas;
using engine::Rect;
using engine::Vector2;

namespace {

struct SlidesTest : OnBothLayouts {
    // Labels come first, then pictures, as rectangles in the same world coordinates, so the two
    // kinds can be compared with each other. They are copies: after the layout has changed, call
    // this again.
    static std::vector<Rect> Notes() {
        std::vector<Rect> notes;
        for (const LabelView* label : LabelManager::Instance().ShownLabels())
            notes.push_back(label->GetNode()->Rect()->WorldRect());
        for (const InsertImageView* picture : InsertImageManager::Instance()->Items())
            notes.push_back(picture->GetNode()->Rect()->WorldRect());
        return notes;
    }
    // Probes a grid of 5 x 5 points that includes the edges and corners: i = 7 gives column 2 and
    // row 1, which is (0.5, 0.25) of the size. With an empty list a hit on whatever structure
    // counts, otherwise only one on a listed structure.
    static int PointsOn(const ModelObjectList& structures, const Rect& place) {
        int count = 0;
        for (int i = 0; i < 25; ++i) {
            const auto hit = LabelViewBodyRaycaster::Pick(place.Min() + place.Size() * Vector2(i % 5, i / 5) / 4.0f);
            // The hit is tested first, since its structure can be read only if there is one. The
            // result adds 0 or 1.
            count += hit && (structures.empty() || Contains(structures, hit->structure));
        }
        return count;
    }
    static void ExpectBesideEachOther() {
        const std::vector<Rect> notes = Notes();
        for (const Rect& one : notes) {
            EXPECT_FALSE(StandingCards::Cover(one));
            // Compares addresses, not values, to leave out the note itself. Two notes at exactly
            // the same place are therefore still found.
            for (const Rect& other : notes) EXPECT_TRUE(&one == &other || !one.Overlaps(other));
        }
    }
};
ON_BOTH_LAYOUTS(SlidesTest);

}  // namespace

TEST_P(SlidesTest, ALongNoteAndThreePicturesLeaveASkullItsRoomOnAPhone) {
    // On the other layout the test ends here and counts as passed.
    if (!IsPhone()) return;
    engine::Device::SetResolution(412, 915, false);
    Open();
    const std::vector<std::string> bones{"os frontale", "os parietale",  "os temporale", "os zygomaticum", "maxilla",
                                         "mandibula",   "os occipitale", "os nasale",    "os lacrimale"};
    ModelObjectList skull;
    for (const std::string& id : bones) skull.push_back(Structure(id));
    ObjectZoomer().Zoom(skull);
    Settle();
    // Taken after the zoom has settled, so that the slide holds the view of the skull.
    Bookmark slide = BookmarkFactory::CreateBookmarkOfWhatIsSeen(BodyModelManager::Instance().GetBodyModel());
    // The places below are meant for a screen of 1280 x 800. On a phone 412 wide they cannot be
    // used as they stand, which forces a new arrangement.
    slide.arrangement->screen = slide.arrangement->canvas = Vector2(1280, 800);
    slide.arrangement->isAtHome = false;
    // Even notes go to the left at -450, odd ones to the right at 300, and i / 2 drops the
    // remainder so that pairs share a row. Note 4, the long one, is at (-450, 160); rows are 70
    // apart, but it is 140 high.
    for (std::size_t i = 0; i < bones.size(); ++i) {
        const bool isLong = i == 4;
        slide.labelStates.push_back(
            {.text = isLong
                         ? "It carries the upper teeth, forms the floor of the orbit and the side of the nose, holds "
                           "the largest of the sinuses, and breaks along the three lines of Le Fort: ask about these"
                         : Structure(bones[i])->DecoratedName(),
             .anchorId = bones[i],
             .size = isLong ? Vector2(220, 140) : Vector2(150, 40),
             .position = Vector2(i % 2 ? 300 : -450, 300 - 70 * float(i / 2))});
    }
    for (int i = 0; i < 3; ++i) {
        slide.insertImageStates.push_back({.size = Vector2(200, 150), .position = Vector2(200 + 300 * i, 120)});
        slide.insertImageStates.back().SetImage(engine::Image(4, 3, {250, 190, 0, 255}));
    }
    // Clears the scene first, so that what is seen afterwards comes from the slide and not from
    // the preparations.
    SceneCommands::ResetAllEnvironment();
    Settle();
    // The slide is loaded afresh for each size, so the second phone is also laid out by a load and
    // not merely by a change of the resolution.
    for (const glm::ivec2 phone : {glm::ivec2(412, 915), {360, 740}}) {
        engine::Device::SetResolution(phone.x, phone.y, false);
        SceneCommands::LoadFromBookmark(slide);
        Settle();
        Picture("slide-with-long-note-" + engine::ToText(phone.x));
        ExpectBesideEachOther();
        for (const Rect& note : Notes()) EXPECT_EQ(PointsOn(skull, note), 0) << "it covers the skull";
        const engine::Bounds bounds = ObjectZoomer::GetBounds(skull);
        const engine::Camera& camera = *GlobalState::MainCamera();
        // Keeps the notes from winning their room by a tiny skull: from its lowest to its highest
        // bound it must take over a fifth of the height, 183 of 915 pixels or 148 of 740.
        EXPECT_GT(camera.WorldToScreen(bounds.Max()).y - camera.WorldToScreen(bounds.Min()).y, 0.2f * float(phone.y));
    }
}

TEST_P(SlidesTest, TwentyColouredStructuresAreLabelledInTheFreeRoom) {
    if (!IsPhone()) engine::Device::SetResolution(1366, 768, false);
    Open();
    // Twenty different structures from head to foot, coloured directly rather than through the
    // panel. The tool then makes its labels from the colours.
    for (const char* id : {"os frontale", "mandibula", "sternum",   "clavicula", "scapula", "humerus", "radius",
                           "ulna",        "os coxae",  "os sacrum", "femur",     "patella", "tibia",   "fibula",
                           "costa i",     "costa iii", "costa v",   "costa vii", "costa x", "atlas"})
        Structure(id)->SetColorizedColor(ModelObjectMaterialSetter::Instance(), {1, 0.8f, 0.3f});
    UIStateManager::Instance().ClickedOnLabelToolsPanelClicked();
    Settle();
    Press("LabelTool/Head/Actions/Coloured");
    Picture("twenty-coloured-tool");
    Press("LabelTool/Head/Header/Done");
    Picture("twenty-coloured");
    // Has to come before the comparison, which would find nothing wrong with an empty list.
    ASSERT_EQ(Notes().size(), 20u);
    ExpectBesideEachOther();
    int covering = 0;
    // A label may touch the body at its edge: up to 5 of its 25 points are allowed, and from the
    // sixth on it counts as covering. The empty list means that a hit on whatever structure
    // counts.
    for (const Rect& note : Notes()) covering += PointsOn({}, note) > 5;
    EXPECT_EQ(covering, 0);

    Annotations::DeleteAll();
    // Whatever was done to fit twenty labels in must not carry over: a label made after they are
    // gone has its full scale again.
    EXPECT_EQ(LabelManager::Instance().Create({.text = "The next one"})->GetNode()->LocalScale().x, 1);
}

TEST_P(SlidesTest, LabelsAreArrangedAroundTheirOrgansSoThatNoLineCanBeMisread) {
    if (IsPhone()) return;
    Open();
    // Held in a variable of its own, because the iterator found next points into this list.
    const BookmarkList posters = BookmarkDatabase::Instance().GetAllBookmarks();
    const auto abdomen =
        std::ranges::find_if(posters, [](const BookmarkPtr& poster) { return poster->name == "The upper abdomen"; });
    ASSERT_NE(abdomen, posters.end());
    SceneCommands::LoadFromBookmark(**abdomen);
    UIStateManager::Instance().ClickedOnLabelToolsPanelClicked();
    Settle();
    Press("LabelTool/Head/Actions/Arrange");
    Press("LabelTool/Head/Header/Done");
    Picture("arranged-abdomen");
    LabelArrangement::Places places;
    for (const LabelView* label : LabelManager::Instance().ShownLabels())
        places.push_back({label->GetNode()->Rect()->WorldRect(), label->PointerPosition(), places.size()});
    EXPECT_EQ(LabelArrangement::AvoidableMeetings(places), 0);
    const auto isAtLeft = [](const LabelArrangement::Place& place) { return place.box.Center().x < place.point.x; };
    const auto atLeft = std::ranges::count_if(places, isAtLeft);
    // Asks for at least two labels on each side of their points. ssize gives a signed number,
    // which can be compared with the signed count.
    EXPECT_TRUE(atLeft > 1 && std::ssize(places) - atLeft > 1) << "in one column, lines run over all organs";
    ExpectBesideEachOther();
}
