// Where the heads of the pins stand, on all bones and muscles of the sample.
#include "common/Constants.h"
#include "support/AreaPages.h"

using namespace atlas;
using namespace engine;

namespace {

// Opens the parts and the attachments of bones and muscles and expects the head of each pin to
// stand nearest to its own place and over no other bone. ExpectOverTheirPlaces first tests all
// pins together, then each as the chosen one, and ends the isolation so that the next structure
// can open. Distances are measured in pixels on the screen, so the result depends on the camera
// and the layout.
struct PinsSweep : WithAreaPages {
    static bool IsOverAnotherBone(const LandmarkPin& pin) {
        // The layer of the pins is left out, so the ray passes through the heads and meets the
        // body behind them.
        constexpr unsigned Bodies = Rays::UsualLayers & ~LayerBit(LayerMapping::LandmarkPins);
        const Ray ray = GlobalState::MainCamera()->ScreenRay(OnScreen(pin.HeadPosition()));
        const auto hit = Rays::CastModel(ray, Infinity, Bodies);
        const auto below = hit ? BodyModelManager::Instance().FindBy(hit->hitObject.Get()) : nullptr;
        return below && below->GetParentSystemType() == BodySystemsType::Skeletal &&
               below->SceneNode() != pin.GetNode()->Parent();
    }
    // Of its head, on the screen.
    static float RadiusOf(const LandmarkPin& pin) {
        // Projects the head and a point one radius above it, as the camera sees it; their distance
        // on the screen is the radius in pixels.
        const Vector3 head = pin.HeadPosition(), up = GlobalState::MainCamera()->GetNode()->UpAxis();
        return glm::distance(OnScreen(head), OnScreen(head + pin.HeadRadius() * up));
    }
    static void ExpectOverItsPlace(const LandmarkPin& pin, const std::string& id) {
        constexpr float Beside = 5;  // pixels
        const Vector3 eye = GlobalState::GetMainCameraPosition();
        const bool isBehind = !pin.IsHighlighted() && !pin.IsSeenFrom(eye);
        // A pin on the far side whose head is hidden as well has nothing on the screen to judge.
        if (isBehind && !IsHeadSeen(pin)) return;
        const auto placeOf = [](const LandmarkPin& any) { return OnScreen(any.GetNode()->Position()); };
        const Vector2 head = OnScreen(pin.HeadPosition());
        const float distance = glm::distance(head, placeOf(pin));
        const std::string name = id + ": " + pin.PartHierarchy()->NameId() + (pin.IsHighlighted() ? ", chosen" : "");
        if (isBehind) EXPECT_TRUE(pin.IsSeenFrom(pin.HeadPosition())) << name << " comes through the bone";
        // So close to its place, the head cannot be taken for that of another pin, and the
        // remaining checks are left out.
        if (distance < Beside) return;
        EXPECT_FALSE(IsOverAnotherBone(pin)) << name;
        // Beside a chosen one, no other is shown.
        const float clear = pin.IsHighlighted() ? std::min(distance, RadiusOf(pin)) : distance;
        // A head 40 pixels from its place needs all other visible places to be more than 40 away.
        // If it is chosen and its radius is 12, more than 12 is enough.
        for (const LandmarkPin* other : Pins())
            if (other != &pin && other->IsSeenFrom(eye)) EXPECT_GT(glm::distance(head, placeOf(*other)), clear) << name;
    }
    // All at once, then each as the chosen one.
    static void ExpectOverTheirPlaces(const std::string& id) {
        for (const LandmarkPin* pin : Pins()) ExpectOverItsPlace(*pin, id);
        for (const Part& part : SkeletalPartList(Table().Parts())) {
            const LandmarkPin* pin = AreaPage::LineLabelsConroller().PinOf(part);
            // Not every row of the table has a pin; those without are skipped.
            if (!pin) continue;
            Page().Get<AreaPage>()->DidSelectRow(part);
            Settle();
            ExpectOverItsPlace(*pin, id);
        }
        EndIsolation();
    }
};
ON_BOTH_LAYOUTS(PinsSweep);

}  // namespace

TEST_P(PinsSweep, EachHeadStandsNearestToItsOwnPlaceAndOverNoOtherBone) {
    Open();
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects) {
        if (!object->IsFinalBodyObject()) continue;
        const bool isBone = object->GetParentSystemType() == BodySystemsType::Skeletal;
        if (isBone && (HasAreas(*object, CoverType::Part) || HasAreas(*object, CoverType::Surface))) {
            OpenParts(id, "All");
            ExpectOverTheirPlaces(id);
        }
        // Not an else: a bone with both parts and attachments is opened twice, once for each kind
        // of pins.
        if ((isBone || object->GetParentSystemType() == BodySystemsType::Muscular) &&
            HasAreas(*object, CoverType::IO)) {
            OpenAttachments(id);
            ExpectOverTheirPlaces(id);
        }
    }
}
