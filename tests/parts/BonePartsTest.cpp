/*
 * Drives the program through its own screen and checks that the list, the pins, the descriptions
 * and the looks of bones and muscles agree about which part or attachment is chosen. The steps are
 * static functions that the two tests at the end hand to InTurn after opening the program once, so
 * a step has to leave behind a state from which the next one can start. Small lookups turn an id
 * or a part into its row, pin or mesh state. Where the phone layout behaves differently, the steps
 * ask IsPhone and expect accordingly.
 */
#include "body/looks/Sight.h"
#include "common/LocalizationManager.h"
#include "engine/rays/MeshShape.h"
#include "engine/ui/Toggle.h"
#include "info/phone/PhoneInfoPanelContentController.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/SkeletalPartPick.h"
#include "parts/Attachments.h"
#include "support/AreaPages.h"
#include "support/NestedMeshes.h"

using namespace atlas;
using namespace engine;
using namespace testing;

namespace {

struct BonePartsTest : WithAreaPages {
    static LandmarkPin& PinOf(const Part& part) {
        // A missing pin ends the step with the Latin name of its part instead of a null
        // dereference. Where the absence of a pin is what is expected, ask the controller
        // directly, as WhatIsNotListedHasNoPinAndTakesNoTap does.
        if (LandmarkPin* pin = AreaPage::LineLabelsConroller().PinOf(part)) return *pin;
        throw std::runtime_error(part->GetLatin() + " has no pin");
    }
    static float AlphaOf(const LandmarkPin& pin) { return pin.Head->SharedMaterial()->GetColor("_TintColor").a; }
    // The cast to a reference throws std::bad_cast for a row that is no HierarchyIO, so this and
    // RowOf work only while the table lists attachments.
    static const HierarchyIO& Row(const Part& part) { return dynamic_cast<const HierarchyIO&>(*part); }
    static Part RowOf(std::string_view id) {
        // Either end of an attachment may match: on a bone's page the muscle's id tells rows
        // apart, on a muscle's page the bone's id. The first match wins, so two rows with the same
        // other end need another way to be told apart.
        for (const Part& part : Table().Parts())
            if (Row(part).MuscleId == id || Row(part).BoneId == id) return part;
        throw std::runtime_error("No row names " + std::string(id));
    }
    static bool TakesTaps(std::string_view id) {
        return Structure(id)->SceneNode()->GetBelow<ModelMesh>(true)->Enabled();
    }
    static bool IsCubeHidden() { return NodeAt("Cube/Hide").Get<Toggle>()->IsOn(); }

    // --- parts ---

    static void APartIsChosenInTheListByItsPinAndOnTheBone() {
        OpenParts("femur");
        EXPECT_EQ(Structure("femur")->SpecialType(), SpecialSelection::Parts);
        EXPECT_EQ(Pins().size(), Table().Parts().size());
        // The phone layout is expected to hide the cube while the parts are open, the other one to
        // leave it.
        EXPECT_EQ(IsCubeHidden(), IsPhone());
        Picture("parts-femur");

        const Part head = Listed("Caput femoris"), trochanter = Listed("Trochanter major");
        // The address is kept to show below that choosing another part leaves this pin the same
        // object instead of building the pins anew.
        const LandmarkPin* pinOfHead = &PinOf(head);
        Tap(OnScreen(PinOf(trochanter).Head->GetNode()->Position()));
        EXPECT_EQ(ChosenOn("femur"), trochanter);
        EXPECT_TRUE(PinOf(trochanter).IsHighlighted());
        EXPECT_EQ(&PinOf(head), pinOfHead);
        // While one part is chosen, the pin of another is still there but wholly transparent; once
        // the choice is dropped it is back at 1.
        EXPECT_EQ(AlphaOf(PinOf(head)), 0);
        // The body turns to the rotation stored with the chosen part. The angle gets a margin of
        // 1, since a rotation made from Euler angles need not match to the last bit.
        EXPECT_LT(Angle(BodyModelManager::Instance().BodyModelNode()->Rotation(), FromEuler(trochanter->BodyRotation)),
                  1);
        Picture("parts-chosen");

        PressRow(head);
        EXPECT_EQ(ChosenOn("femur"), head);
        EXPECT_EQ(OpenDescriptions(), 1);
        EXPECT_TRUE(RowWith(head->Description()));
        Tap(OnScreen(SpotOf("femur", head)));  // on the bone it stays chosen
        EXPECT_EQ(ChosenOn("femur"), head);
        // A row is a toggle: the second press on the chosen one drops the choice and closes its
        // description, so the count goes from 1 to 0. A tap on the bone just before did not do
        // that.
        PressRow(head);
        EXPECT_FALSE(ChosenOn("femur"));
        EXPECT_EQ(OpenDescriptions(), 0);

        PressRow(trochanter);
        // Empty space drops the chosen part but not the view: the bone goes on showing its parts
        // until the isolation ends.
        TapEmptySpace();
        EXPECT_FALSE(ChosenOn("femur"));
        EXPECT_EQ(AlphaOf(PinOf(Listed("Corpus femoris"))), 1);
        EXPECT_EQ(Structure("femur")->SpecialType(), SpecialSelection::Parts);

        EndIsolation();
        EXPECT_THAT(Pins(), IsEmpty());
        EXPECT_EQ(Structure("femur")->SpecialType(), SpecialSelection::Default);
        // On a phone the panel has to be left as well before the cube can be expected back.
        if (IsPhone()) PhoneInfoPanelContentController::Leave();
        EXPECT_FALSE(IsCubeHidden());
    }

    static void AmongAllKindsAPartIsShownAloneAndTapsOnTheBoneChooseNoOther() {
        OpenParts("femur", "All");
        const Part head = Listed("Caput femoris"), neck = Listed("Collum femoris");
        PressRow(head);
        EXPECT_EQ(Structure("femur")->SpecialType(), SpecialSelection::PartOnly);
        // With true the choice counts as a tap on the bone. While the head is shown alone such a
        // tap must not move the choice to the neck.
        Panel().Select(neck, true);
        EXPECT_EQ(ChosenOn("femur"), head);

        // Two choices follow each other with no frame between them. The second has to take over
        // the block of the first, so the count is 1 and not 2, and after settling it is 0 with
        // only the head's description open.
        Panel().Select(neck, false);
        Panel().Select(head, false);
        EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 1);
        Settle();
        EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0);
        EXPECT_EQ(OpenDescriptions(), 1);
        EXPECT_TRUE(RowWith(head->Description()));

        // Closing the page in the middle of a choice must release the block at once; nothing
        // settles here before the count is read.
        Panel().Select(neck, false);
        Panel().PartsPage()->Close(true);
        EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0);
    }

    static void WhatIsNotListedHasNoPinAndTakesNoTap() {
        OpenParts("femur");
        const Part neck = Listed("Collum femoris");
        EndIsolation();
        // The neck is given another visibility so that the lists opened below leave it out. The
        // old value is kept because the change is made to the part itself, not to a page, and
        // would reach later steps.
        const Visibility before = std::exchange(neck->Visibility, Visibility::Learning);
        for (const char* kind : {"All", "Parts"}) {
            OpenParts("femur", kind);
            EXPECT_EQ(Pins().size(), Table().Parts().size());
            EXPECT_FALSE(AreaPage::LineLabelsConroller().PinOf(neck));
            PressRow(Listed("Caput femoris"));
            Panel().Select(neck, true);
            EXPECT_NE(ChosenOn("femur"), neck);
            EndIsolation();
        }
        neck->Visibility = before;
    }

    static void AnOpeningIsListedAmongAllKinds() {
        OpenParts("os occipitale", "All");
        const Part opening = Listed("Foramen magnum");
        // The narrower list is chosen first, so that choosing the opening has to bring the page
        // back to all kinds by itself.
        PressKind("Parts");
        Picture("parts-skull");
        Panel().Select(opening, true);
        Settle();
        EXPECT_EQ(Panel().PartsPage()->CurrentCoverType(), CoverType::All);
        EXPECT_EQ(Structure("os occipitale")->SpecialType(), SpecialSelection::Foramen);
        EXPECT_EQ(ChosenOn("os occipitale"), opening);
        Picture("parts-foramen");
    }

    static void OfTwoOpeningsTheOneThatIsSeenIsChosen() {
        const auto opening = [](PairedType side) {
            const std::string first = "foramen mentale 1", second = "foramen mentale 2";
            // Which of the two numbered names is the left one is asked, not assumed.
            return Structure(GetPairedType(first) == side ? first : second);
        };
        const ModelObjectPtr left = opening(PairedType::PairedLeft), right = opening(PairedType::PairedRight);
        // The pair is ordered left, then right, so a selected right opening alone gives (false,
        // true).
        const auto lit = [&] { return std::pair(left->IsSelected(), right->IsSelected()); };
        constexpr std::pair None(false, false), Left(true, false), Right(false, true);
        const auto tap = [](const ModelObjectPtr& structure) {
            BodyModelManager::Instance().GetSelector()->ClickedOn(structure);
            Settle();
        };
        OpenParts("mandibula", "All");
        const Part row = Listed("Foramen mentale");
        const auto tapPin = [&] {
            PinOf(row).ClickedOnPin();
            Settle();
        };
        const auto turn = [] { return BodyModelManager::Instance().BodyModelNode()->Rotation(); };
        // One row stands for both openings. Tapping a side turns the body to it; PressKind then
        // clears the selection but the view stays, so the pin and the row must pick the opening
        // that faces the viewer. The left side comes second and has to win against the view that
        // the right one left behind.
        for (const auto& [side, seen] : {std::pair(right, Right), std::pair(left, Left)}) {
            tap(side);
            EXPECT_EQ(lit(), seen);
            const auto view = turn();
            PressKind("All");
            EXPECT_EQ(lit(), None);
            tapPin();
            EXPECT_EQ(lit(), seen) << "by its pin";
            // Choosing the opening that is already in view must not turn the body away from it.
            EXPECT_LT(Angle(turn(), view), 1);
            // The pin has already chosen the row, so the first press drops the choice and the
            // second makes it again.
            PressRow(row);
            EXPECT_EQ(lit(), None);
            PressRow(row);
            EXPECT_EQ(lit(), seen) << "by its row";
        }
    }

    static void IsolatingWithAPartChoosesItsRow() {
        const Part surface =
            SkeletalPartsTree::GetSkeletalParts(*Structure("scapula"), CoverType::Surface, Visibility::Landmark).back();
        Choose("scapula");
        BodyModelManager::Instance().DoIsolate(Structure("scapula"), surface);
        Step(5, 0.1f);
        Settle();
        EXPECT_EQ(ChosenOn("scapula"), surface);
        EXPECT_EQ(Panel().PartsPage()->CurrentCoverType(), CoverType::Surface);
        if (IsPhone())
            EXPECT_EQ(TextOf("ChosenPart/OfBone/Name"), surface->DecoratedName());
        else
            EXPECT_TRUE(RowWith(surface->Description()));
        EXPECT_TRUE(PinOf(surface).IsHighlighted());
        Picture("parts-scapula");
    }

    static void ThePartsPageListsAttachmentsToo() {
        OpenParts("scapula");
        // From here on the rows are attachments, which RowOf needs; on the list of parts its cast
        // would throw.
        Panel().PartsPage()->SwitchCoverType(CoverType::IO);
        Settle();
        EXPECT_EQ(Structure("scapula")->SpecialType(), SpecialSelection::InsertionOrigin);
        PressRow(RowOf("m. trapezius"));
        EXPECT_EQ(Sight::LookOf(*Structure("m. trapezius")).type, SelectionType::Fade);
        TapEmptySpace();
        // The muscle was shown, faded, only for the chosen row, so it goes away with the choice.
        EXPECT_TRUE(Structure("m. trapezius")->IsHidden());
        Panel().PartsPage()->SwitchCoverType(CoverType::Part);
    }

    // --- attachments ---

    static void ABoneShowsTheMuscleOfThePickedAreaOnItsOwnSide() {
        // Rows name their muscle without the suffix, also on the page of a cloned bone. The muscle
        // shown has to be the clone, while the one with the plain id stays hidden.
        const std::string bone = "scapula_CLONED", muscle = "m. biceps brachii_CLONED";
        OpenAttachments(bone);
        std::vector<int> kinds;
        for (const Part& part : Table().Parts()) kinds.push_back(Row(part).Type());
        // Types are 0 or 1 and must fall: 1, 1, 0 passes, 1, 0, 1 does not. So the rows of one
        // kind stand together.
        EXPECT_TRUE(std::ranges::is_sorted(kinds, std::greater()));
        EXPECT_TRUE(RowWith("Origins"));
        Picture("attachments-bone");

        std::vector<std::string> told;
        // The listener writes into a local vector by reference, so it has to be removed before
        // this step returns.
        Page().Get<IOController>()->OnPartSelectionChange.Add(
            &Page(), [&](const std::string& name, const std::string&, Color) { told.push_back(name); });
        const Part area = RowOf("m. biceps brachii");
        PressRow(area);
        EXPECT_EQ(ChosenOn(bone), area);
        EXPECT_EQ(Sight::LookOf(*Structure(muscle)).type, SelectionType::Fade);
        EXPECT_FALSE(TakesTaps(muscle));
        EXPECT_TRUE(Structure("m. biceps brachii")->IsHidden());
        Picture("attachments-picked");

        // The first press has already reported to the listener. Only what the second one tells is
        // compared: the muscle's name, then an empty one for no choice.
        told.clear();
        PressRow(area);
        EXPECT_THAT(told, ElementsAre(Structure(muscle)->DecoratedName(), ""));
        EXPECT_FALSE(ChosenOn(bone));
        EXPECT_TRUE(Structure(muscle)->IsHidden());
        EXPECT_TRUE(TakesTaps(muscle));
        Page().Get<IOController>()->OnPartSelectionChange.RemoveAllListeners();
    }

    static void ABoneInTheMiddleShowsTheMusclesOwnSide() {
        OpenAttachments("m. pectoralis major");
        // The pins are put away so that they do not stand before the places looked at below.
        PutPinsAway();
        const Part area = RowOf("sternum");
        // Puts the row's place on the wanted side by the sign of x, projects it to the screen and
        // reads the area colour under that point. With x at 2 or -2 alike, side -1 looks at -2 and
        // side 1 at 2. No hit counts as not painted.
        const auto isPainted = [&](float side) {
            const Vector3 place(side * std::abs(area->HitPosition.x), area->HitPosition.y, area->HitPosition.z);
            const auto hit = HitAt(OnScreen(Structure("sternum")->SceneNode()->PointToWorld(place)));
            return hit && !SkeletalPartPick::IsBare(SkeletalPartPick::GetSelectedColor(*Structure("sternum"), *hit));
        };
        EXPECT_TRUE(isPainted(-1));
        EXPECT_FALSE(isPainted(1));
        Picture("attachments-middle");
    }

    static void AMuscleGetsItsLooksBack() {
        const std::string first = "m. biceps brachii", second = "m. latissimus dorsi";
        OpenAttachments(first);
        EXPECT_EQ(Sight::LookOf(*Structure(first)).type, SelectionType::Fade);
        // Three areas: one on the radius and two on the scapula, which is why the scapula has two
        // colours again once no row is chosen.
        EXPECT_THAT(Pins(), SizeIs(3));
        Picture("attachments-muscle");
        PressRow(RowOf("radius"));
        EXPECT_EQ(Structure("radius")->SpecialType(), SpecialSelection::InsertionOrigin);
        EXPECT_EQ(Structure("scapula")->SpecialType(), SpecialSelection::Default);
        TapEmptySpace();
        EXPECT_THAT(Structure("scapula")->SpecialParameters().colors, SizeIs(2));

        auto& page = *Page().Get<IOController>();
        // Show is called on the open page without closing it between the two muscles, so the page
        // itself must undo the fading of the first when the second comes.
        page.Show(Structure(first), nullptr, nullptr);
        page.Show(Structure(second), nullptr, nullptr);
        EXPECT_EQ(Sight::LookOf(*Structure(first)).type, SelectionType::Default);
        EXPECT_TRUE(TakesTaps(first));

        // An area without a bone in the scene.
        const Part fascia = RowOf("thoracolumbar fascia");
        // The row gets a place although no bone carries it. Focusing must then return 0 and
        // pressing the row must leave no block behind.
        fascia->HitPosition = {1, 2, 3};
        EXPECT_EQ(page.FocusOnPart(*fascia), 0);
        PressRow(fascia);
        EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0);
        EXPECT_EQ(Sight::LookOf(*Structure(second)).type, SelectionType::Fade);

        page.Show(Structure(first), nullptr, nullptr);
        EndIsolation();
        // The muscle is Selected, not Default, because it stays selected when the isolation ends;
        // merely being replaced on the page gave it Default above.
        EXPECT_EQ(Sight::LookOf(*Structure(first)).type, SelectionType::Selected);
        EXPECT_TRUE(TakesTaps(first));
        EXPECT_TRUE(TakesTaps(second));
    }

    static void APhoneComesCloseToAnAttachmentThatWouldBeSmallerThanItsPin() {
        if (!IsPhone()) return;
        // Height on the screen between the projected corners of the bone's bounds, which serves as
        // a measure of how close the camera is.
        const auto heightOf = [](const char* bone) {
            const Bounds bounds = ObjectZoomer::GetBounds({Structure(bone)});
            return (OnScreen(bounds.Max()) - OnScreen(bounds.Min())).y;
        };
        for (const std::string side : {"", "_CLONED"}) {
            const std::string bone = "os naviculare" + side;
            OpenAttachments("m. tibialis posterior" + side);
            const float before = heightOf(bone.c_str());
            const Part area = RowOf("os naviculare");
            PressRow(area);
            // If the bone was 20 high, it must now be more than 40, and after the tap on empty
            // space between 14 and 26 again.
            EXPECT_GT(heightOf(bone.c_str()), 2 * before);
            EXPECT_TRUE(IsFree(OnScreen(SpotOf(bone, area)))) << side;
            Picture("attachments-foot" + side);
            TapEmptySpace();
            EXPECT_NEAR(heightOf(bone.c_str()), before, 0.3f * before) << "all of the leg again";
            EndIsolation();
        }
        // One row of a bone in the middle tells of both sides.
        OpenAttachments("m. pectoralis major_CLONED");
        const Part area = RowOf("sternum");
        PressRow(area);
        Vector3 place = area->HitPosition;
        // The row stores the place of one side. Its mirror image has to be in free view too, hence
        // the changed sign of x.
        place.x = -place.x;
        EXPECT_TRUE(IsFree(OnScreen(Structure("sternum")->SceneNode()->PointToWorld(place))));
        Picture("attachments-sternum");
        EndIsolation();
    }

    static void HeadsOfPinsStandOnTheSidesOfTheirPlaces() {
        const auto inwards = [](const Part& part) {  // seen from behind, towards the other leg
            return OnScreen(PinOf(part).HeadPosition()).x - OnScreen(PinOf(part).GetNode()->Position()).x;
        };
        OpenAttachments("m. gastrocnemius");  // two places, one on each condyle
        // Both places are on the same bone, so RowOf would find the first of them twice; they are
        // taken by their order instead.
        const Part medial = Table().Parts().at(0), lateral = Table().Parts().at(1);
        PressRow(medial);
        // A positive value means the head stands further inwards than its place, a negative one
        // further outwards. The heads of the two neighbours must move apart, by more than 10 each.
        EXPECT_GT(inwards(medial), 10);
        Picture("pins-chosen");
        PressRow(lateral);
        EXPECT_LT(inwards(lateral), -10);
        EndIsolation();

        OpenAttachments("m. tibialis posterior");  // the places face each other
        EXPECT_GT(inwards(RowOf("tibia")), 0);
        EXPECT_LT(inwards(RowOf("fibula")), 0);
        Picture("pins-facing");
        EndIsolation();
    }

    static void PinsBehindAThinBoneAreHiddenByIt() {
        struct Case {
            const char *bone, *muscle, *behind;
        };
        // Each bone is looked at from both sides, with seen and hidden muscle exchanged, so pins
        // that always or never show fail in one of the two.
        for (const auto& [bone, muscle, behind] : {Case{"scapula", "m. infraspinatus", "m. subscapularis"},
                                                   {"scapula", "m. subscapularis", "m. infraspinatus"},
                                                   {"os coxae", "m. gluteus medius", "m. iliacus"},
                                                   {"os coxae", "m. iliacus", "m. gluteus medius"}}) {
            OpenAttachments(bone);
            const Part seen = RowOf(muscle), unseen = RowOf(behind);
            // Pressing the row turns the body to the wanted side. The choice is then dropped,
            // because it would make the other pins transparent and the check could not tell that
            // from being hidden by the bone.
            PressRow(seen);
            TapEmptySpace();
            Settle();
            EXPECT_TRUE(IsHeadSeen(PinOf(seen))) << muscle;
            EXPECT_FALSE(IsHeadSeen(PinOf(unseen))) << behind << " from the side of " << muscle;
            Picture(std::string("pins-over-") + muscle);
            EndIsolation();
        }
    }

    static void AnEndThatTheBodyLacksSpeaksTheUsersLanguage() {
        constexpr int German = 7;
        OpenAttachments("diaphragma");
        const Part tendon = RowOf("central tendon");
        // There is no structure for this end, so null is passed and the name has to come from the
        // row and the current language.
        EXPECT_EQ(Attachments::NamesOf(nullptr, Row(tendon)).name, "Central Tendon");
        // The language is not set back, which is why this step stands last in its list.
        LocalizationManager::Instance().SetCurrentLanguage(German);
        EXPECT_EQ(Attachments::NamesOf(nullptr, Row(tendon)).name, "Zentralsehne");
    }
};
ON_BOTH_LAYOUTS(BonePartsTest);

}  // namespace

TEST_P(BonePartsTest, ShowsPartsAndAttachments) {
    Open();
    InTurn({APartIsChosenInTheListByItsPinAndOnTheBone, AmongAllKindsAPartIsShownAloneAndTapsOnTheBoneChooseNoOther,
            WhatIsNotListedHasNoPinAndTakesNoTap, AnOpeningIsListedAmongAllKinds, OfTwoOpeningsTheOneThatIsSeenIsChosen,
            IsolatingWithAPartChoosesItsRow, ThePartsPageListsAttachmentsToo,
            ABoneShowsTheMuscleOfThePickedAreaOnItsOwnSide, ABoneInTheMiddleShowsTheMusclesOwnSide,
            AMuscleGetsItsLooksBack, APhoneComesCloseToAnAttachmentThatWouldBeSmallerThanItsPin,
            HeadsOfPinsStandOnTheSidesOfTheirPlaces, PinsBehindAThinBoneAreHiddenByIt,
            AnEndThatTheBodyLacksSpeaksTheUsersLanguage});
}

TEST_P(BonePartsTest, ShowsThemWhereMeshesLieBelowNamelessNodes) {
    // The atlas has to be replaced before Open. The steps repeated here read looks, taps and pins,
    // which depend on finding a structure's mesh below its node.
    UseAtlas(AtlasOfNestedMeshes());
    Open();
    InTurn({APartIsChosenInTheListByItsPinAndOnTheBone, ABoneShowsTheMuscleOfThePickedAreaOnItsOwnSide,
            AMuscleGetsItsLooksBack, HeadsOfPinsStandOnTheSidesOfTheirPlaces, PinsBehindAThinBoneAreHiddenByIt});
}
