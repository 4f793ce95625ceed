// Every area of every bone of the sample.
#include "body/looks/EnvironmentStyle.h"
#include "body/looks/EnvironmentStyleManager.h"
#include "common/EnumExtensions.h"
#include "engine/scene/Scene.h"
#include "support/AreaPages.h"
#include "support/BestSide.h"

using namespace atlas;
using namespace engine;

namespace {

// Opens the pages of bones and muscles and walks their rows, checking that a chosen area can be
// seen and that a tap on it finds its row again. After each structure the tests call EndIsolation,
// so that the next page doesn't start from the last one's view.
struct BonePartsSweep : WithAreaPages {
    // Of two, the one at the pin.
    static ModelObjectPtr OpeningOf(const std::string& bone, const Part& part) {
        // Stays null only if the body has no final opening with a renderer. Otherwise the one
        // whose middle is nearest to the part's spot wins, however far away it is.
        ModelObjectPtr nearest;
        for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects) {
            const auto distance = [&](const ModelObjectPtr& to) {
                return glm::distance(to->WorldBoundsCenter(), SpotOf(bone, part));
            };
            const bool isOpening = object->GetParentSystemType() == BodySystemsType::SkeletalForamen &&
                                   object->IsFinalBodyObject() && object->GetRenderer();
            if (isOpening && (!nearest || distance(object) < distance(nearest))) nearest = object;
        }
        return nearest;
    }
    // Nothing of a bone or a panel lies before it.
    static bool IsInView(Vector3 place, float tolerance) {
        const auto hit = HitAt(OnScreen(place));
        const Vector3 eye = GlobalState::GetMainCameraPosition();
        // A hit may be nearer to the eye than the place by less than the tolerance. With the place
        // 10 away and a tolerance of 0.5, a hit at 9.6 passes and one at 9.4 is in the way. Pins
        // never count as being in the way, but a place under a panel fails at once.
        return IsFree(OnScreen(place)) && (!hit || hit->hitObject->GetAbove<LandmarkPin>() ||
                                           glm::distance(eye, hit->hitPoint) > glm::distance(eye, place) - tolerance);
    }
    static bool IsAreaOrPinInView(const Part& part) {
        const LandmarkPin* pin = AreaPage::LineLabelsConroller().PinOf(part);
        // One of the two is enough. The foot stands at the bone, where the ray may hit the surface
        // just before it, hence its tolerance; the head gets none.
        return pin && (IsInView(pin->GetNode()->Position(), 0.5f) || IsInView(pin->Head->GetNode()->Position(), 0));
    }

    // A tap on the right one of two lights the right one, and its pin stands there.
    static void ExpectBothOfAPair(const std::string& bone, const Part& part) {
        const ModelObjectPtr left = OpeningOf(bone, part);
        const ModelObjectPtr right =
            BodyModelManager::Instance().FindBy(std::string_view(GetPairedObjectId(left->ObjectId())));
        // There is nothing to compare without a twin, or when the opening is its own twin. A bone
        // that isn't in the middle is left out too, since its twin opening belongs to the bone of
        // the other side.
        if (!right || right == left || Structure(bone)->BodyPosition() != BodyObjectPosition::Center) return;
        BodyModelManager::Instance().GetSelector()->ClickedOn(right, {});
        Settle();
        EXPECT_TRUE(right->IsSelected() && !left->IsSelected()) << right->ObjectId();
        // Read after the tap has settled, because the pin has to have moved over from the left
        // opening.
        const Vector3 pin = AreaPage::LineLabelsConroller().PinOf(part)->GetNode()->Position();
        EXPECT_LT(glm::distance(pin, right->WorldBoundsCenter()), glm::distance(pin, left->WorldBoundsCenter()));
        EXPECT_GT(support::ShareOfBestSide(*right), 1 / 3.0f) << right->ObjectId();
    }

    static void ChooseEachRow(const std::string& id) {
        const auto middle = [&] { return OnScreen(Structure(id)->WorldBoundsCenter()); };
        const auto choose = [](const Part& part) {
            Page().Get<AreaPage>()->DidSelectRow(part);
            Settle();
        };
        SkeletalPartList parts = Table().Parts();
        // A part at exactly (0, 0, 0) has no place to turn to; for attachments that is so when the
        // other bone isn't in the sample, as EveryMuscleShowsItsAttachments checks.
        std::erase_if(parts, [](const Part& part) { return part->HitPosition == Vector3(0); });
        Vector2 atFirst(0);
        for (const Part& part : parts) {
            choose(part);
            // Where the bone stands after the first row is kept, to be compared when that row is
            // chosen again at the end.
            if (part == parts.front()) atFirst = middle();
            EXPECT_EQ(ChosenOn(id), part) << id << ": " << part->NameId();
            EXPECT_TRUE(IsAreaOrPinInView(part)) << id << ": " << part->NameId();
            // A block left behind would hold up the rows after it, so the walk ends here. The
            // assertion leaves only this function: the calling test still ends the isolation and
            // goes on to the next bone.
            ASSERT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0) << id << ": " << part->NameId();
        }
        // With a single row, no other could have pushed the bone aside.
        if (parts.size() < 2) return;
        choose(parts.front());
        EXPECT_LT(glm::distance(middle(), atFirst), 5) << id << " stays aside for the sake of another row";
    }
};
ON_BOTH_LAYOUTS(BonePartsSweep);

}  // namespace

TEST_P(BonePartsSweep, AChosenRowLeavesItsAreaInView) {
    Open();
    for (const auto& [id, bone] : BodyModelManager::Instance().GetBodyModel().ModelObjects) {
        if (!bone->IsFinalBodyObject() || bone->GetParentSystemType() != BodySystemsType::Skeletal) continue;
        // Parts and surfaces are walked together under one tab, while attachments have a page of
        // their own. A bone with both is therefore opened twice, with the isolation ended in
        // between.
        if (HasAreas(*bone, CoverType::Part) || HasAreas(*bone, CoverType::Surface)) {
            OpenParts(id, "All");
            ChooseEachRow(id);
            EndIsolation();
        }
        if (HasAreas(*bone, CoverType::IO)) {
            OpenAttachments(id);
            ChooseEachRow(id);
            EndIsolation();
        }
    }
}

TEST_P(BonePartsSweep, ATapOnAnAreaChoosesItsRow) {
    Open();
    // A few bones stand for all: two from the sides, each with its clone, and one from the middle.
    for (const std::string id : {"femur", "femur_CLONED", "scapula", "scapula_CLONED", "vertebra lumbalis iii"})
        for (const auto& [tab, kind] : {std::pair("Parts", CoverType::Part), {"Surfaces", CoverType::Surface}}) {
            if (!HasAreas(*Structure(id), kind)) continue;
            OpenParts(id, tab);
            for (const Part& part : Table().Parts()) {
                PressRow(part);  // turns the area to the front
                PressRow(part);
                // Otherwise the tap could land on a pin and choose the row without touching the
                // area.
                PutPinsAway();
                Tap(OnScreen(SpotOf(id, part)));
                EXPECT_EQ(ChosenOn(id), part) << id << ": " << part->NameId();
                EXPECT_TRUE(RowWith(part->Description())) << id << ": " << part->NameId();
                TapEmptySpace();
            }
            EndIsolation();
        }
}

TEST_P(BonePartsSweep, ATapOnAnAttachmentPicksIt) {
    Open();
    for (const char* id : {"scapula", "humerus_CLONED", "m. biceps brachii", "m. masseter_CLONED"}) {
        OpenAttachments(id);
        for (const Part& part : Table().Parts()) {
            PressRow(part);
            TapEmptySpace();
            // Pressing the row has already picked the part once. Unless it is let go here, the
            // check after the tap would pass even if the tap did nothing.
            EXPECT_FALSE(IOController::GetSelectedPart()) << id;
            PutPinsAway();
            // PinOf still finds a pin that was put away, so its foot tells where to tap.
            Tap(OnScreen(AreaPage::LineLabelsConroller().PinOf(part)->GetNode()->Position()));
            EXPECT_EQ(IOController::GetSelectedPart(), part) << id << ": " << part->Description();
            TapEmptySpace();
        }
        EndIsolation();
    }
}

TEST_P(BonePartsSweep, ATapOnAnOpeningChoosesItsRow) {
    Open();
    for (const auto& [id, bone] : BodyModelManager::Instance().GetBodyModel().ModelObjects) {
        if (!bone->IsFinalBodyObject() || bone->GetParentSystemType() != BodySystemsType::Skeletal) continue;
        const SkeletalPartList openings =
            SkeletalPartsTree::GetSkeletalParts(*bone, CoverType::Foramen, Visibility::Landmark);
        if (openings.empty()) continue;
        OpenParts(id, "All");
        for (const Part& opening : openings) {
            PressRow(opening);
            // The press must turn the opening towards the camera: more than a third of what its
            // best side would show has to be seen.
            EXPECT_GT(support::ShareOfBestSide(*OpeningOf(id, opening)), 1 / 3.0f) << opening->NameId();
            Picture("opening-" + opening->NameId());
            TapEmptySpace();
            PutPinsAway();
            // There may be no place to tap. That is noted as a failure, and the guard below lets
            // the remaining openings be checked all the same.
            const std::optional<Vector2> place = OpeningNear(SpotOf(id, opening));
            EXPECT_TRUE(place) << id << ": " << opening->NameId();
            if (place) Tap(*place);
            EXPECT_TRUE(IsSamePart(ChosenOn(id), opening)) << id << ": " << opening->NameId();
            // Comes after the check of the chosen row, because it moves the selection to the twin.
            ExpectBothOfAPair(id, opening);
            TapEmptySpace();
        }
        EndIsolation();
    }
}

TEST_P(BonePartsSweep, ABoneOpensWithTheFeetOfAllItsPinsOnTheScreenAndUnderNoPanel) {
    Open();
    for (const char* id : {"femur", "scapula", "os sphenoidale", "os coxae_CLONED", "clavicula", "mandibula"}) {
        OpenParts(id);
        // No row has been pressed yet, so this is the view that the page itself has picked, and it
        // must suit all pins at once.
        for (const LandmarkPin* pin : Pins())
            EXPECT_TRUE(IsFree(OnScreen(pin->GetNode()->Position()))) << id << ": " << pin->PartHierarchy()->NameId();
        EndIsolation();
    }
}

// Pins stand on all parts of a bone, listed or not, and a tap on one looks for its row.
TEST_P(BonePartsSweep, EveryPartThatHasAPinHasARow) {
    Open();
    for (const auto& [id, bone] : BodyModelManager::Instance().GetBodyModel().ModelObjects) {
        if (!bone->IsFinalBodyObject() || bone->GetParentSystemType() != BodySystemsType::Skeletal) continue;
        // Reads only the parts' flags and opens no page. Rows are listed for Landmark, as the walk
        // over the openings above shows, so a part found for Learning must bear that flag too.
        for (const Part& part : SkeletalPartsTree::GetSkeletalParts(*bone, CoverType::All, Visibility::Learning))
            EXPECT_TRUE(IsFlagSet(part->Visibility, Visibility::Landmark)) << id << ": " << part->NameId();
    }
}

TEST_P(BonePartsSweep, TheDarkStyleFits) {
    Open();
    // The styles are reached from whichever is found first, through its parent, and picked by the
    // name of their node.
    for (EnvironmentStyle* style :
         FindFirst<EnvironmentStyle>()->GetNode()->Parent()->GetAllBelow<EnvironmentStyle>(true))
        if (style->GetNode()->Name() == "Night") EnvironmentStyleManager::ChangeStyle(*style, true);
    // Opened only after the change of style, so the page is seen as it comes up in the dark.
    OpenParts("scapula");
    NoTextIsCut(&Page());
    Picture("parts-dark");
}

TEST_P(BonePartsSweep, AMusclesPinsStandOnItsOwnSideOfBonesInTheMiddle) {
    Open();
    // The factor turns each side into a positive number: a pin at x = -4 on the mandible gives 4
    // for the plain muscle and fails for the clone. The places are local to the bone, so turning
    // the body doesn't matter.
    for (const auto& [id, side] : {std::pair("m. masseter", -1.0f), {"m. masseter_CLONED", 1.0f}}) {
        OpenAttachments(id);
        int onMandible = 0;
        for (const LandmarkPin* pin : Pins()) {
            if (pin->GetNode()->Parent() != Structure("mandibula")->SceneNode()) continue;
            ++onMandible;
            EXPECT_GT(pin->GetNode()->LocalPosition().x * side, 1) << id;
        }
        // Without this, a muscle with no pins on the mandible would pass, as the loop would have
        // skipped them all.
        EXPECT_GT(onMandible, 0) << id;
        Picture(id);
        EndIsolation();
    }
}

// Every muscle comes back from its page as it was.
TEST_P(BonePartsSweep, EveryMuscleShowsItsAttachments) {
    Open();
    for (const auto& [id, muscle] : BodyModelManager::Instance().GetBodyModel().ModelObjects) {
        if (muscle->GetParentSystemType() != BodySystemsType::Muscular || !HasAreas(*muscle, CoverType::IO)) continue;
        OpenAttachments(id);
        // Equal counts mean that the page has dropped no attachment, not even one whose bone is
        // missing.
        EXPECT_EQ(Table().Parts().size(), Attachments::Of(*muscle).size()) << id;
        // Checked both ways: a bone in the sample needs a place, and a bone that isn't there must
        // have none.
        for (const HierarchyIOPtr& row : Attachments::Of(*muscle))
            EXPECT_EQ(row->HitPosition != Vector3(0), BodyModelManager::Instance().Exists(row->BoneId))
                << id << " has a place to turn to on every bone: " << row->BoneId;
        EndIsolation();
        // Ending the isolation must leave the muscle selected.
        EXPECT_EQ(muscle->GetSelectionType(), SelectionType::Selected) << id;
    }
}
