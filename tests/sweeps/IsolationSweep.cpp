// Each structure of the sample alone, with the bones that its row names.
#include <gmock/gmock.h>

#include "body/filters/SexObjectDataManager.h"
#include "content/rows/AbstractObjectContent.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "interaction/selection/Selector.h"
#include "support/AtlasProgram.h"
#include "support/ShownSide.h"

using namespace atlas;
using namespace engine;

// Measures how well an isolated structure can be seen: how much of it is free of others, and how
// large it is in the picture.
struct IsolationSweep : OnBothLayouts {
    // The share of its triangles that nothing else hides from the camera.
    static float SeenShareOf(const ModelObject& structure) {
        const Node& node = *structure.GetRenderer()->GetNode();
        const engine::Mesh& mesh = *node.Get<MeshRenderer>()->SharedMesh();
        const std::vector<unsigned> corners = mesh.Triangles();
        const auto at = [&](std::size_t corner) { return mesh.Positions()[corners[corner]]; };
        const Vector3 camera = GlobalState::GetMainCameraPosition();
        // A cornea does not count as hiding what lies behind it, unless it is the structure in
        // question.
        const auto hides = [&](const Node* other) { return other == &node || !other->Name().starts_with("cornea"); };
        float seen = 0, all = 0;
        // Takes at most 150 triangles, evenly spread. 300 corners give a step of 3, which is each
        // triangle; 4500 corners give 33, which is one triangle in eleven.
        for (std::size_t i = 0; i < corners.size(); i += 3 * (corners.size() / 450 + 1), ++all) {
            const Vector3 place = node.PointToWorld((at(i) + at(i + 1) + at(i + 2)) / 3.0f);
            const auto hit = Rays::CastModel(Ray{camera, glm::normalize(place - camera)}, Infinity, hides);
            // A triangle on the far side counts as seen if the ray meets the structure's own front
            // first. Only other things can hide it.
            seen += hit && hit->hitObject->Name() == structure.ObjectId();
        }
        return seen / all;
    }
    // Of the picture, for the longer side of the structure.
    static float ShareOfHeight(const ModelObject& structure) {
        const Camera& camera = *GlobalState::MainCamera();
        Vector3 low(1e9f), high(-1e9f);
        for (const Vector3 corner : structure.GetRenderer()->WorldBounds().Corners()) {
            // Viewport x runs from 0 to 1 over the width, so the aspect turns it into heights: 0.1
            // at an aspect of 1.6 is 0.16. The depth is dropped.
            const Vector3 at = camera.WorldToViewport(corner) * Vector3(camera.Aspect(), 1, 0);
            low = glm::min(low, at), high = glm::max(high, at);
        }
        return std::max(high.x - low.x, high.y - low.y);
    }
};
ON_BOTH_LAYOUTS(IsolationSweep);

TEST_P(IsolationSweep, TheBonesAroundAStructureLeaveItInView) {
    Open();
    BodyModelManager& body = BodyModelManager::Instance();
    // Remembers what was checked for the first sex, so that structures common to both are isolated
    // once.
    std::set<ModelObjectPtr> structures;
    for (const Sex sex : {Sex::Female, Sex::Male}) {
        SexObjectDataManager::Instance().ChangeCurrentSex(sex);
        Settle();
        for (const auto& [id, structure] : body.GetBodyModel().ModelObjects) {
            // The insertion comes last on purpose of order: a structure not visible in this sex is
            // not marked and gets its turn with the other.
            if (!support::IsWanted(*structure) || !structure->IsFinalBodyObject() || !structure->IsVisibleInSex() ||
                structure->Texts()->RelatedObjects.empty() || !structures.insert(structure).second)
                continue;
            body.GetSelector()->ClickedOn(structure, {.forceToSelect = true});  // its panel moves the camera aside
            Settle();
            body.DoIsolate(structure);
            Settle();
            EXPECT_GT(SeenShareOf(*structure), 0.15f) << structure->ObjectId();
            EXPECT_GT(ShareOfHeight(*structure), 0.015f) << structure->ObjectId();
            EXPECT_EQ(support::FaultOfSide(*structure), "") << structure->ObjectId();
            Picture("isolated-" + structure->ObjectId());
            // The next structure has to start from the whole body.
            body.DoDeisolate();
            Settle();
        }
    }
    // Asks for a minimum only while ATLAS_STRUCTURES is unset, so that a full run cannot pass with
    // few structures.
    if (!std::getenv("ATLAS_STRUCTURES")) EXPECT_GT(structures.size(), 600u);
}
