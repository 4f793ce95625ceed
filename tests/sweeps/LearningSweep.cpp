// Every chapter of the sample: each row is tapped, its structure isolated, and afterwards the scene is as it was.
#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "content/trees/SkeletalPartsTree.h"
#include "support/Learning.h"

using namespace atlas;

namespace {

// Opens the learning panel for one structure per sub group and expects the scene to be back as it
// was once the panel closes. Chapters picks the structures and Sweep takes each through learning,
// isolation and its rows, then closes by the function it was given and compares with the Scene
// that Learn returned at the start. The sweeping tests differ in the sex, in a locked region and
// in the way of closing. The others look at which bones are shown, which row is marked and what
// fades. Open comes first in every test, and whatever changes the body has to be done before
// Sweep.
struct LearningSweep : Learning {
    // One structure of each sub group; on the male body its mirrored copy, where it has one.
    static ModelObjectList Chapters() {
        const bool isMale = SexObjectDataManager::Instance().CurrentSex() == Sex::Male;
        std::set<std::string> known;
        ModelObjectList structures;
        for (const auto& [id, object] : Body().GetBodyModel().ModelObjects) {
            const BodySystemsType system = object->GetParentSystemType();
            if (!object->IsFinalBodyObject() || !object->IsVisibleInSex() || !RowSystemOf(system)) continue;
            // Bones take their groups from the tree of skeletal parts, the other structures from
            // their own texts.
            const SkeletalPartPtr bone = SkeletalPartsTree::GetBone(object->GetNormalizedObjectId());
            const AbstractObjectContent& row = bone ? *bone : *object->Texts();
            // System, main group and sub group together are the key. The insertion succeeds only
            // for the first structure with that key, so the order of the map decides which one
            // stands for the sub group.
            if (known.insert(engine::EnumName(system) + row.MainGroup + row.SubGroup).second)
                structures.push_back(LearningRows::GetRelatedObject(id, isMale));
        }
        return structures;
    }

    // Gives the scene something to lose: a panel that resets colours on closing would go unnoticed
    // on a body without any.
    static void ColorSomeStructures() {
        int count = 0;
        // The counter moves only for final objects, as the first condition cuts the second off; so
        // the third, sixth, ninth of them and so on are coloured.
        for (const auto& [id, object] : Body().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && ++count % 3 == 0)
                object->SetColorizedColorAndHueModifier(ModelObjectMaterialSetter::Instance(), {0, 0.5f, 1}, 0.1f);
    }

    // The same toggle is called twice, so the first pass expects isolation and the second expects
    // it to be over. The structure itself has to stay visible in both. A failed ASSERT leaves just
    // this helper; Sweep goes on until it asks HasFailure.
    static void IsolateAndLeave(const ModelObjectPtr& structure) {
        for (const bool isIsolated : {true, false}) {
            LearningCore::Instance()->ToggleIsolateSelectedObject();
            Step();
            ASSERT_EQ(Body().IsIsolationMode(), isIsolated);
            EXPECT_TRUE(IsShown(structure->ObjectId()));
        }
    }

    // On phones a row may lead to another chapter.
    static void TapEveryRow() {
        // The rows are asked for and counted anew on each pass, because a tap may replace them; an
        // iterator or a count kept from before could be out of date.
        for (int index = 0; index < std::ssize(Rows()); ++index) {
            List().TapRow(index);
            Step();
        }
    }

    // Nothing here closes the learning panel directly: the scene comes back only if opening the
    // search does it.
    static void CloseBySearch() {
        UIStateManager::Instance().ChangeGlobalSearchOpened(true);
        UIStateManager::Instance().ChangeGlobalSearchOpened(false);
    }

    static void Sweep(void (*close)()) {
        // The colours are given before the first Learn, so they belong to the state that each
        // chapter has to bring back.
        ColorSomeStructures();
        const ModelObjectList chapters = Chapters();
        // With an empty or very short list the loop would pass without having tested much.
        EXPECT_GT(chapters.size(), 40u);
        for (const ModelObjectPtr& structure : chapters) {
            SCOPED_TRACE(structure->ObjectId());
            const Scene before = Learn(structure);
            EXPECT_TRUE(IsShown(structure->ObjectId()));
            EXPECT_GT(Rows().size(), 1u);
            IsolateAndLeave(structure);
            TapEveryRow();
            close();
            Settle();
            ExpectBack(before);
            // HasFailure also counts the EXPECTs that failed. The next chapter would start from a
            // scene that was not restored, and its failures would say nothing new.
            if (HasFailure()) return;
        }
    }
};
ON_BOTH_LAYOUTS(LearningSweep);

// On the talus lie other bones of its chapter.
TEST_P(LearningSweep, AChapterOpensWithAllItsBonesAndNoneOfTheOneBefore) {
    Open();
    // Gathers normalized ids, so objects that share one count once, and a bone is found if any of
    // them is not hidden.
    const auto shown = [] {
        std::set<std::string> bones;
        for (const auto& [id, object] : Body().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && !object->IsHidden()) bones.insert(object->GetNormalizedObjectId());
        return bones;
    };
    Learn(Structure("talus"));
    EXPECT_THAT(shown(), testing::IsSupersetOf({"talus", "calcaneus", "os naviculare", "os cuboideum"}));
    List().TapRow(static_cast<int>(Rows().size()) - 1);
    Settle();
    // There is no Exit in between: the second chapter opens straight from the first, which is when
    // bones of the talus chapter could be left standing.
    LearningCore::Instance()->OpenChapterOf(Structure("femur"));
    Settle();
    EXPECT_THAT(shown(), testing::IsSupersetOf({"femur", "tibia"}));
    // Fails as soon as a single one of these bones is still shown.
    EXPECT_THAT(shown(), testing::Not(testing::Contains(testing::AnyOf("os naviculare", "os cuboideum", "talus"))));
}

TEST_P(LearningSweep, TheRowOfWhatItWasOpenedFromIsMarked) {
    Open();
    // The ids are gathered and compared at the end, so one run names all the structures without a
    // marked row.
    std::set<std::string> unmarked;
    for (const auto& [id, object] : Body().GetBodyModel().ModelObjects) {
        if (!object->IsFinalBodyObject() || object->IsCloned() || !object->IsVisibleInSex() ||
            !RowSystemOf(object->Texts().get()))
            continue;
        Learn(object);
        // A highlighted row counts only if its content lists the very id that was learned. Rows
        // without content are treated as having no ids.
        const auto isMarked = [&](const LearningCellModelPtr& row) {
            const std::vector<std::string> ids =
                row->Content() ? row->Content()->ModelObjectIds() : std::vector<std::string>();
            return row->IsHighlighted && std::ranges::count(ids, id) > 0;
        };
        if (std::ranges::none_of(Rows(), isMarked)) unmarked.insert(id);
        // Leaving before the next Learn makes each structure open from the plain scene and not
        // from another chapter.
        LearningCore::Instance()->Exit();
        Settle();
    }
    EXPECT_THAT(unmarked, testing::IsEmpty());
}

TEST_P(LearningSweep, MusclesNeverFloatWithoutTheirBones) {
    Open();
    Learn(Structure("m. splenius capitis"));
    const auto isHeld = [] { return IsShown("os sacrum") && IsShown("vertebra lumbalis iii"); };
    // Finds the row by its name on each call, because its place in the list may have changed since
    // the last tap.
    const auto tapErectorSpinae = [] {
        const auto row = std::ranges::find_if(
            Rows(), [](const auto& it) { return it->Content() && it->Content()->GetName() == "Erector spinae"; });
        // Ends only the lambda, but in time: without it, a missing row would lead to a tap on an
        // index behind the last one.
        ASSERT_NE(row, Rows().end());
        List().TapRow(static_cast<int>(row - Rows().begin()));
        Settle();
        Step(5, 0.1f);
    };
    tapErectorSpinae();
    EXPECT_TRUE(isHeld());
    // Turns the body half round about the vertebra, so the spine stays where it is in front of the
    // camera while the view changes to the other side.
    Body().BodyModelNode()->RotateAround(Structure("vertebra lumbalis iii")->WorldBoundsCenter(), engine::Up, 180);
    Step(5, 0.1f);
    EXPECT_TRUE(isHeld());
    EXPECT_FALSE(Structure("os sacrum")->IsFaded()) << "a turn by hand changes nothing";
    tapErectorSpinae();
    EXPECT_FALSE(Structure("os sacrum")->IsFaded()) << "it is looked at from behind";
}

// What lies beside a structure stays, even where it holds on to it; what covers it is seen through.
TEST_P(LearningSweep, OnlyWhatCoversAStructureFades) {
    Open();
    // Without a cover, only the neighbour is tested. For the ileum, the caecum has to stay as it
    // is while the omentum majus fades.
    const struct {
        const char *structure, *beside, *cover;
    } cases[]{{"caecum", "colon ascendens", nullptr},
              {"cervix uteri", "corpus uteri", nullptr},
              {"ileum", "caecum", "omentum majus"},
              {"a. basilaris", "a. vertebralis", "os occipitale"}};
    for (const auto& [structure, beside, cover] : cases) {
        SCOPED_TRACE(structure);
        Learn(Structure(structure));
        Step(5, 0.1f);
        EXPECT_TRUE(IsShown(beside) && !Structure(beside)->IsFaded());
        // Fading is not hiding: the cover has to be still shown and faded at once.
        if (cover) EXPECT_TRUE(IsShown(cover) && Structure(cover)->IsFaded());
        LearningCore::Instance()->Exit();
        Settle();
    }
}

TEST_P(LearningSweep, ClosedByItsButton) {
    Open();
    Sweep([] { LearningCore::Instance()->Exit(); });
}

TEST_P(LearningSweep, OfTheMaleBodyClosedByTheSearch) {
    Open();
    // Has to come before Sweep, since Chapters reads the current sex to choose the structures and
    // their copies.
    SexObjectDataManager::Instance().ChangeCurrentSex(Sex::Male);
    Sweep(&CloseBySearch);
}

TEST_P(LearningSweep, WithARegionLocked) {
    Open();
    RegionObjectDataManager& regions = RegionObjectDataManager::Instance();
    // Throws if the humerus belongs to no region, which ends the test instead of sweeping with
    // nothing locked.
    regions.LockRegion(*regions.GetRegionsForObjectId("humerus").at(0));
    // Brings the lock into the scene before Sweep takes its first picture of it; otherwise the
    // change could be mistaken for something a chapter left behind.
    Body().RefreshRegionVisibility();
    Sweep([] { LearningCore::Instance()->Exit(); });
}

}  // namespace
