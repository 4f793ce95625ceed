#include "support/AreaPages.h"

using namespace atlas;
using namespace engine;
using namespace testing;

namespace {

struct BonePartsTest : WithAreaPages {
    static LandmarkPin& PinOf(const Part& part) {
        if (LandmarkPin* pin = AreaPage::LineLabelsConroller().PinOf(part)) return *pin;
        throw std::runtime_error(part->GetLatin() + " has no pin");
    }
    static float AlphaOf(const LandmarkPin& pin) { return pin.Head->SharedMaterial()->GetColor("_TintColor").a; }
};
ON_BOTH_LAYOUTS(BonePartsTest);

}  // namespace

TEST_P(BonePartsTest, APartIsChosenInTheListByItsPinAndOnTheBone) {
    Open();
    OpenParts("femur");
    EXPECT_EQ(Structure("femur")->SpecialType(), SpecialSelection::Parts);
    EXPECT_EQ(Pins().size(), Table().Parts().size());
    Picture("parts-femur");

    const Part head = Listed("Caput femoris"), trochanter = Listed("Trochanter major");
    const LandmarkPin* pinOfHead = &PinOf(head);
    Tap(OnScreen(PinOf(trochanter).Head->GetNode()->Position()));
    EXPECT_EQ(ChosenOn("femur"), trochanter);
    EXPECT_TRUE(PinOf(trochanter).IsHighlighted());
    EXPECT_EQ(&PinOf(head), pinOfHead);
    EXPECT_EQ(AlphaOf(PinOf(head)), 0);
    EXPECT_LT(Angle(BodyModelManager::Instance().BodyModelNode()->Rotation(), FromEuler(trochanter->BodyRotation)), 1);
    Picture("parts-chosen");

    PressRow(head);
    EXPECT_EQ(ChosenOn("femur"), head);
    EXPECT_EQ(OpenDescriptions(), 1);
    EXPECT_TRUE(RowWith(head->Description()));
    Tap(OnScreen(SpotOf("femur", head)));  // on the bone it stays chosen
    EXPECT_EQ(ChosenOn("femur"), head);
    PressRow(head);
    EXPECT_FALSE(ChosenOn("femur"));
    EXPECT_EQ(OpenDescriptions(), 0);

    PressRow(trochanter);
    TapEmptySpace();
    EXPECT_FALSE(ChosenOn("femur"));
    EXPECT_EQ(AlphaOf(PinOf(head)), 1);
    EXPECT_EQ(Structure("femur")->SpecialType(), SpecialSelection::Parts);

    EndIsolation();
    EXPECT_THAT(Pins(), IsEmpty());
    EXPECT_EQ(Structure("femur")->SpecialType(), SpecialSelection::Default);
}

TEST_P(BonePartsTest, AmongAllKindsAPartIsShownAloneAndTapsOnTheBoneChooseNoOther) {
    Open();
    OpenParts("femur", "All");
    const Part head = Listed("Caput femoris"), neck = Listed("Collum femoris");
    PressRow(head);
    EXPECT_EQ(Structure("femur")->SpecialType(), SpecialSelection::PartOnly);
    Panel().Select(neck, true);
    EXPECT_EQ(ChosenOn("femur"), head);

    Panel().Select(neck, false);
    Panel().Select(head, false);
    EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 1);
    Settle();
    EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0);
    EXPECT_EQ(OpenDescriptions(), 1);
    EXPECT_TRUE(RowWith(head->Description()));

    Panel().Select(neck, false);
    Panel().PartsPage()->Close(true);
    EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0);
}

TEST_P(BonePartsTest, AnOpeningIsListedAmongAllKinds) {
    Open();
    OpenParts("os occipitale", "All");
    const Part opening = Listed("Foramen magnum");
    PressKind("Parts");
    Picture("parts-skull");
    Panel().Select(opening, true);
    Settle();
    EXPECT_EQ(Panel().PartsPage()->CurrentCoverType(), CoverType::All);
    EXPECT_EQ(Structure("os occipitale")->SpecialType(), SpecialSelection::Foramen);
    EXPECT_EQ(ChosenOn("os occipitale"), opening);
    Picture("parts-foramen");
}

TEST_P(BonePartsTest, IsolatingWithAPartChoosesItsRow) {
    Open();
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
