#include "bookmarks/store/BookmarkFactory.h"
#include "engine/render/Camera.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/Sheet.h"
#include "support/AtlasProgram.h"

using namespace atlas;
using engine::Rect;

struct OtherLensTest : OnBothLayouts {};
ON_BOTH_LAYOUTS(OtherLensTest);

TEST_P(OtherLensTest, ASlideMadeWithAnotherLensShowsTheSamePicture) {
    Open();
    engine::Camera& camera = *GlobalState::MainCamera();
    const float own = camera.FieldOfView();
    const auto stored = [&] {
        return ToBookmarkJson(BookmarkFactory::CreateBookmarkOfWhatIsSeen(BodyModelManager::Instance().GetBodyModel()));
    };
    for (const std::string id : {"mandibula", "femur", "sternum"}) {
        const ModelObjectList structure{Structure(id)};
        camera.SetFieldOfView(Bookmark::OlderFieldOfView);
        ObjectZoomer().Zoom(structure);
        Settle();
        const Rect before = Sheet::PlaceOf(structure).value();
        Bookmark slide = FromBookmarkJson(stored());
        EXPECT_EQ(slide.arrangement->fieldOfView, Bookmark::OlderFieldOfView);

        camera.SetFieldOfView(own);
        for (const bool isOfOtherReader : {false, true}) {
            if (isOfOtherReader) slide.arrangement.reset();
            SceneCommands::LoadFromBookmark(slide);
            Settle();
            const Rect now = Sheet::PlaceOf(structure).value();
            EXPECT_NEAR(now.height / before.height, 1, 0.12f) << id;
            if (isOfOtherReader && IsPhone()) continue;  // who does not know that the panel below shifts the picture
            EXPECT_LT(glm::distance(now.Center(), before.Center()), 0.06f * before.height) << id;
        }

        // And a present one comes back exactly.
        const engine::Vector3 place = camera.GetNode()->Position();
        const std::string present = stored();
        ObjectZoomer().Zoom({Structure("patella")});
        Settle();
        SceneCommands::LoadFromBookmark(FromBookmarkJson(present));
        Settle();
        EXPECT_LT(glm::distance(camera.GetNode()->Position(), place), 0.01f) << id;
    }
}
