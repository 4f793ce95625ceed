/*
 * Checks that a slide stored under another field of view shows a structure at the same size and
 * place under the program's own. Each case zooms with the other lens, notes the place on the
 * sheet, stores the slide, and loads it with the own lens set again.
 */
#include "bookmarks/store/BookmarkFactory.h"
#include "engine/render/Camera.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/Sheet.h"
#include "support/AtlasProgram.h"

using namespace atlas;
using engine::Rect;
using engine::Vector2;

struct OtherLensTest : OnBothLayouts {};
ON_BOTH_LAYOUTS(OtherLensTest);

TEST_P(OtherLensTest, ASlideMadeWithAnotherLensShowsTheSamePicture) {
    Open();
    engine::Camera& camera = *GlobalState::MainCamera();
    const float own = camera.FieldOfView();
    const auto stored = [&] {
        return ToBookmarkJson(BookmarkFactory::CreateBookmarkOfWhatIsSeen(BodyModelManager::Instance().GetBodyModel()));
    };
    constexpr float Oldest = Bookmark::OlderFieldOfView, Older = 30;
    for (const auto& [id, other] : std::vector<std::pair<std::string, float>>{
             {"mandibula", Oldest}, {"femur", Oldest}, {"sternum", Oldest}, {"mandibula", Older}, {"femur", Older}}) {
        const ModelObjectList structure{Structure(id)};
        camera.SetFieldOfView(other);
        ObjectZoomer().Zoom(structure);
        Settle();
        const Rect before = Sheet::PlaceOf(structure).value();
        // Other readers do not know that cards and panels shift the picture.
        const Vector2 shift = Sheet::LensShift() / camera.HalfHeight(1) * engine::Device::ScreenSize().y / 2.0f;
        Bookmark slide = FromBookmarkJson(stored());
        EXPECT_EQ(slide.arrangement->fieldOfView, other);

        camera.SetFieldOfView(own);
        for (const bool isOfOtherReader : {false, true}) {
            if (isOfOtherReader && other != Oldest) continue;  // which it takes for granted
            // The order of the two rounds matters, because this removes the arrangement from the
            // slide for good. Without it the oldest lens is assumed.
            if (isOfOtherReader) slide.arrangement.reset();
            SceneCommands::LoadFromBookmark(slide);
            Settle();
            const Rect now = Sheet::PlaceOf(structure).value();
            // Allows 12 percent in height and, below, 6 percent of the height for the middle: for
            // 500 that is 440 to 560, and less than 30.
            EXPECT_NEAR(now.height / before.height, 1, 0.12f) << id;
            // The shift is in pixels: 0.1 at a half height of 0.5 on a screen 800 high gives 0.1 /
            // 0.5 * 800 / 2 = 80.
            const Vector2 middle = before.Center() + (isOfOtherReader ? shift : Vector2(0));
            EXPECT_LT(glm::distance(now.Center(), middle), 0.06f * before.height) << id;
        }

        // And a present one comes back exactly.
        const engine::Vector3 place = camera.GetNode()->Position();
        const std::string present = stored();
        // Moves the camera elsewhere, so that loading has to bring it back.
        ObjectZoomer().Zoom({Structure("patella")});
        Settle();
        SceneCommands::LoadFromBookmark(FromBookmarkJson(present));
        Settle();
        EXPECT_LT(glm::distance(camera.GetNode()->Position(), place), 0.01f) << id;
    }
}
