// What one asks for is seen: every structure, found by the search and tapped in its chapter.
#include <numeric>

#include "body/filters/BodySystemLayersHelper.h"
#include "browsing/search/GlobalSearchController.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/ClearSide.h"
#include "interaction/camera/OutsideBody.h"
#include "support/Learning.h"
#include "support/Menus.h"
#include "support/ShownSide.h"

using namespace atlas;

namespace {

// Brings structures into view as a user would, through the search or by tapping rows of a chapter,
// and measures whether they can be seen. ShareFree casts rays from the camera to places on a
// structure, and Note keeps those of which too little is free. The tests for the search and for
// chapters tolerate a limited number of them, while the one for phones judges the place of the
// structure's picture above the page. Settle has to come before measuring, so that the camera has
// arrived.
struct SightSweep : Learning {
    using Hidden = std::vector<std::string>;

    // Whether nothing but itself and faded ones lies before this place on it.
    static bool IsFree(const ModelObject& structure, engine::Vector3 place) {
        // The ray ends this much before the place, or the surface there would count as lying in
        // front of itself. It is also the step by which the eye goes on behind a faded hit.
        constexpr float Touching = 0.05f;
        engine::Vector3 eye = GlobalState::GetMainCameraPosition();
        const engine::Vector3 direction = glm::normalize(place - eye);
        while (const auto hit = engine::Rays::CastModel({eye, direction}, glm::distance(place, eye) - Touching)) {
            const ModelObjectPtr before = Body().FindBy(hit->hitObject.Get());
            if (before.get() == &structure) return true;
            if (!before->IsFaded()) return false;
            // With the place 10 away and a faded hit at 4, the next ray starts at 4.05 and is 5.9
            // long.
            eye = hit->hitPoint + direction * Touching;
            // The eye is now as good as at the place. Another ray would have no length left.
            if (glm::dot(place - eye, direction) <= Touching) return true;
        }
        return true;
    }
    // How much of it nothing else lies before; 0 when it isn't in the picture.
    static float ShareFree(const ModelObject& structure) {
        // Spread evenly over the list of vertices: of 2500, each 25th is taken. A mesh with only
        // 50 has each of them counted twice, so the share stays right.
        constexpr std::size_t Places = 100;
        const engine::Camera& camera = *GlobalState::MainCamera();
        const auto& shape = dynamic_cast<const engine::MeshRenderer&>(*structure.GetRenderer());
        const std::vector<engine::Vector3>& points = shape.SharedMesh()->Positions();
        int free = 0;
        for (std::size_t i = 0; i < Places; ++i) {
            const engine::Vector3 place = shape.GetNode()->PointToWorld(points[i * points.size() / Places]);
            const engine::Vector3 pixel = camera.WorldToScreen(place);
            const bool isInPicture = engine::Rect::FromCorners({0, 0}, camera.PixelSize()).Contains(pixel);
            // A place outside the picture counts as not free, and no ray is cast for it.
            free += isInPicture && IsFree(structure, place);
        }
        return static_cast<float>(free) / Places;
    }
    static void Note(const ModelObject& structure, Hidden& hidden) {
        constexpr float Seventh = 1 / 7.0f;
        const float free = ShareFree(structure);
        // With 100 places, 14 free ones are too few (0.14) and 15 are enough.
        if (free < Seventh) hidden.push_back(engine::Format("{0} {1:0.00}", structure.ObjectId(), free));
    }
    static engine::Rect PictureOf(const ModelObject& structure) {
        // Starts inside out, so that the first point sets both corners.
        engine::Vector2 low(engine::Infinity), high(-engine::Infinity);
        const auto& shape = dynamic_cast<const engine::MeshRenderer&>(*structure.GetRenderer());
        for (const engine::Vector3& point : shape.SharedMesh()->Positions()) {
            const engine::Vector2 place =
                GlobalState::MainCamera()->WorldToScreen(shape.GetNode()->PointToWorld(point));
            low = glm::min(low, place), high = glm::max(high, place);
        }
        return engine::Rect::FromCorners(low, high);
    }
    static ModelObjectList Structures() {
        ModelObjectList structures = SearchIndex::StructuresOf(Body().GetBodyModel());
        // What is left has a renderer, which ShareFree and PictureOf use without asking.
        std::erase_if(structures, [](const ModelObjectPtr& object) {
            return !support::IsWanted(*object) || !object->IsVisibleInSex() || !object->GetRenderer() ||
                   object->IsCloned() || object->GetParentSystemType() == BodySystemsType::SkeletalForamen;
        });
        return structures;
    }
    static bool IsNamedInTheWay(const ModelObject& row, const ModelObject& object) {
        const std::vector<std::string> ids = row.Texts()->ModelObjectIds();
        // The texts of a row mark what is in its way with an exclamation mark before the id.
        return std::ranges::count(ids, "!" + object.GetNormalizedObjectId()) > 0;
    }
    static void Search(const ModelObjectPtr& structure) {
        GlobalSearchController& search = *GlobalSearchController::Instance();
        search.SetSearchFilterText(structure->DecoratedName());
        const SearchRows& rows = search.GetFilteredCells();
        const auto row = std::ranges::find(rows, structure, &GlobalSearchCellModel::objectContent);
        // A failure here leaves only this method; the caller goes on and measures the scene as it
        // is.
        ASSERT_NE(row, rows.end()) << structure->ObjectId();
        search.DidSelectRow(static_cast<int>(row - rows.begin()));
        for (int round = 0; round < 2; ++round) {  // it goes on over frames in which nothing moves
            Step(5, 1.0f / 60);
            Settle();
        }
    }
    static ModelObjectList Shown() {
        ModelObjectList shown;
        // The order is that of the model, so two results can be compared as lists.
        for (const auto& [id, object] : Body().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && !object->IsHidden()) shown.push_back(object);
        return shown;
    }
    // But for skin, regions and planes.
    static void ShowAllLayers() {
        using enum BodySystemsType;
        for (const auto& system : Body().GetBodyModel().BodySystems) {
            const AbstractHierarchy* hierarchy = HierarchyWrapper::Instance().GetHierarchy(system->Type());
            const bool isOutside =
                std::ranges::count(std::array{Regions, GeneralAnatomy, Integumentary}, system->Type());
            // A system without a hierarchy has no levels to show.
            if (!hierarchy || isOutside) continue;
            std::vector<int> levels(static_cast<std::size_t>(hierarchy->NumberOfLevels()));
            // Levels count from 1: three of them give 1, 2, 3.
            std::iota(levels.begin(), levels.end(), 1);
            BodySystemLayersHelper::ShowLayers(system->Type(), levels);
        }
    }
    // As what lies in the skull: through its openings one gets a glimpse at most.
    static bool IsClosedInByBone(const ModelObject& structure) {
        constexpr int Sides = 50, Openings = 5;
        constexpr float Outside = 300;
        const engine::Vector3 middle = structure.WorldBoundsCenter();
        int bones = 0;
        for (int i = 0; i < Sides; ++i) {  // a spiral around it
            const float height = 1 - (2 * static_cast<float>(i) + 1) / Sides, turn = 2.4f * static_cast<float>(i);
            const float width = std::sqrt(1 - height * height);
            const engine::Vector3 outwards(width * std::cos(turn), height, width * std::sin(turn));
            const auto hit = engine::Rays::CastModel({middle + Outside * outwards, -outwards}, Outside);
            const ModelObjectPtr outermost = hit ? Body().FindBy(hit->hitObject.Get()) : nullptr;
            bones += outermost && outermost->GetParentSystemType() == BodySystemsType::Skeletal;
        }
        return bones >= Sides - Openings && structure.GetParentSystemType() != BodySystemsType::Skeletal;
    }
    static void ExpectFewer(const Hidden& hidden, std::size_t most, std::size_t all) {
        EXPECT_LT(hidden.size(), most) << "of " << all << ": " << engine::Join(hidden, ", ");
    }
};
ON_BOTH_LAYOUTS(SightSweep);

TEST_P(SightSweep, WhatTheSearchFinds) {
    if (IsPhone()) return;
    Open();
    Hidden hidden;
    const ModelObjectList structures = Structures();
    for (const ModelObjectPtr& structure : structures) {
        // Each structure starts from the same scene, or layers and camera of the one before would
        // decide what is seen.
        SceneCommands::ResetAllEnvironment();
        Settle();
        if (!IsSeen("Search")) Menus::Choose("Search");
        Search(structure);
        Note(*structure, hidden);
    }
    ExpectFewer(hidden, 60, structures.size());
}

// Among the bones and among everything.
TEST_P(SightSweep, WhatIsFoundIsSeenFromTheSideOfABook) {
    if (IsPhone()) return;
    Open();
    for (const bool isAllShown : {false, true}) {
        Hidden wrong;
        for (const ModelObjectPtr& structure : Structures()) {
            SceneCommands::ResetAllEnvironment();
            // After the reset, which would take the layers away again, and before the search,
            // which has to cope with them.
            if (isAllShown) ShowAllLayers();
            Settle();
            if (!IsSeen("Search")) Menus::Choose("Search");
            Search(structure);
            // The body may be turned and nodded but not tilted to a side.
            EXPECT_NEAR(Body().BodyModelNode()->UpAxis().x, 0, 0.01f) << structure->ObjectId();
            EXPECT_EQ(OutsideBody::DepthOf(GlobalState::GetMainCameraPosition(), engine::Forward), 0)
                << structure->ObjectId() << " is looked at from within the body";
            if (const std::string fault = support::FaultOfSide(*structure); !fault.empty())
                wrong.push_back(structure->ObjectId() + " " + fault);
            Picture((isAllShown ? "found-among-all-" : "found-") + structure->ObjectId());
        }
        // Faults are collected and compared at the end, so that one failure lists them all.
        EXPECT_EQ(engine::Join(wrong, "\n"), "");
    }
}

TEST_P(SightSweep, RowsOfChapters) {
    if (IsPhone()) return;
    Open();
    Hidden hidden;
    std::set<ModelObjectPtr> seen;
    for (const ModelObjectPtr& structure : Structures()) {
        // What was already tapped as a row of an earlier chapter gets no chapter of its own here.
        if (seen.contains(structure) || !RowSystemOf(structure->Texts().get())) continue;
        Learn(structure);
        // Taken once for the chapter. Each row is compared with it, so what stepped aside for one
        // row must be back for the next.
        const ModelObjectList shown = Shown();
        for (int index = 0; index < std::ssize(Rows()); ++index) {
            const ModelObjectPtr own = Rows()[index]->ModelObject;
            // insert tells whether the structure is new, so one that occurs in several chapters is
            // tapped only in the first.
            if (!own || !own->GetRenderer() || !seen.insert(own).second) continue;
            for (int tap = 0; tap < 2; ++tap) {  // the second one moves the camera
                List().TapRow(index);
                Settle();
                Step();  // what lies before it steps aside
            }
            const ModelObjectList selected = Body().SelectedObjects();
            if (!selected.empty()) Note(*selected.front(), hidden);
            // After the taps, just those objects may be missing that the row's own texts name as
            // in the way. Anything else that vanished or appeared is a failure.
            ModelObjectList expected = shown;
            std::erase_if(expected, [&](const ModelObjectPtr& object) { return IsNamedInTheWay(*own, *object); });
            EXPECT_EQ(Shown(), expected) << own->ObjectId() << " tears an organ";
        }
        // Leaves the chapter before the next one is opened.
        LearningCore::Instance()->Exit();
        Settle();
    }
    ExpectFewer(hidden, 25, seen.size());
}

// Raised for each row, the page goes down with the tap.
TEST_P(SightSweep, PhonesStandBeforeEveryTappedRow) {
    if (!IsPhone()) return;
    Open();
    for (const char* chapter : {"femur", "thalamus", "ren"}) {
        Learn(Structure(chapter));
        for (int index = 0; index < std::ssize(Rows()); ++index) {
            SCOPED_TRACE(engine::Format("{0}, row {1}: {2}", chapter, index, Rows()[index]->Content()->GetLatin()));
            // The Raise sign shows that the page is down. Pressing the button then brings it up
            // again, so that the tap has something to lower.
            if (IsSeen("LearningPage/Card/Header/Lower/Raise")) Press("LearningPage/Card/Header/Lower");
            List().TapRow(index);
            Step(40, 1.0f / 60);  // the camera waits for the page
            Settle();
            const ModelObjectList selected = Body().SelectedObjects();
            // Rows that don't lower the page or don't select exactly one object have no single
            // picture to judge.
            if (!IsSeen("LearningPage/Card/Header/Lower/Raise") || selected.size() != 1) continue;
            const engine::Rect picture = PictureOf(*selected.front());
            // The free part of the screen reaches from the upper edge of the page to the top, as y
            // grows upwards.
            const engine::Vector2 low(0, NodeAt("LearningPage/Card").Rect()->WorldRect().Max().y);
            const engine::Vector2 high = engine::Device::ScreenSize();
            const engine::Vector2 aside = picture.Center() - (low + high) / 2.0f;
            // Measured as a share of the free part, with both directions taken together: 0.1 aside
            // and 0.1 up give 0.14 and pass, 0.1 and 0.12 give 0.16 and fail.
            EXPECT_LT(glm::length(aside / (high - low)), 0.15f) << aside.x << " " << aside.y;
            EXPECT_TRUE(engine::Rect::FromCorners(low, high).Contains(picture.Min()) &&
                        engine::Rect::FromCorners(low, high).Contains(picture.Max()));
        }
        LearningCore::Instance()->Exit();
        Settle();
    }
}

}  // namespace
