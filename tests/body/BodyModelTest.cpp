// What becomes of the scene's nodes, and what stays when the body is parsed anew.
#include "BodyWorld.h"
#include "body/looks/QualityManager.h"
#include "body/model/AreaRows.h"
#include "body/model/BodyModelLoader.h"
#include "body/model/BodyPartsCloner.h"
#include "engine/base/Single.h"
#include "pages/texts/LearningTextModel.h"

using namespace atlas;
using engine::Node;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::Field;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

using BodyModelTest = BodyWorld;

// Keeps the order of the body, so that a test can check the order of the systems as well as their
// presence.
std::vector<std::string> Systems(const BodyModel& body) {
    std::vector<std::string> names;
    for (const auto& system : body.BodySystems) names.push_back(engine::EnumName(system->Type()));
    return names;
}

}  // namespace

// The tree gets its odd cases before the body is asked for: a structure inside a structure, an id
// used twice, a group called like its own structure, and an inactive node.
TEST_F(BodyModelTest, NodesBecomeSystemsGroupsAndStructures) {
    Node* group = Node::Create("group", root->Find("muscular"));
    AddStructure(*AddStructure(*group, "m. deltoideus"), "detail");
    AddStructure(*group, "sternum");  // a second one with this id
    // Group and structure have the same name here. The id must go to the structure, and this pair
    // must not be reported as a duplicate, unlike the second sternum.
    AddStructure(*Node::Create("m. soleus", root->Find("muscular")), "m. soleus");
    // An inactive node has to come out as a hidden structure, not as a missing one.
    root->Find("muscular/m. rectus")->SetActive(false);
    const BodyModel& body = Body();

    EXPECT_THAT(Systems(body), ElementsAre("Skeletal", "Muscular", "Connective", "Urogenital"));
    EXPECT_FALSE(body.Find("line"));
    EXPECT_FALSE(body.Find("detail"));  // below a structure there is nothing more
    EXPECT_EQ(body.Find("m. deltoideus")->Parent()->ObjectId(), "group");
    EXPECT_FALSE(body.Find("group")->IsFinalBodyObject());
    EXPECT_TRUE(body.Find("m. soleus")->IsFinalBodyObject()) << "its group is called like it";
    EXPECT_THAT(Logged(engine::LogLevel::Warning), testing::Not(Contains(HasSubstr("\"m. soleus\""))));
    EXPECT_EQ(body.Find("sternum")->GetParentSystemType(), BodySystemsType::Skeletal);  // the first keeps the id
    EXPECT_THAT(Logged(engine::LogLevel::Warning), Contains(HasSubstr("several nodes named \"sternum\"")));
    EXPECT_THAT(Logged(), testing::Not(Contains(HasSubstr("_CLONED_PARENT_"))));
    EXPECT_EQ(body.Find("m. rectus")->GetSelectionType(), SelectionType::Hide);
    // Mirrored copies belong to the system, their container to nobody.
    const auto bones = body.FindBodySystem(BodySystemsType::Skeletal);
    EXPECT_THAT(Ids(bones->Children()), ElementsAre("sternum", "femur", "dens"));
    EXPECT_THAT(Ids(bones->RelatedModelObjects()), ElementsAre("sternum", "femur", "dens", "femur_CLONED", "Thigh"));
    // A region has the bones on both sides, without the teeth.
    EXPECT_THAT(Ids(body.GetBodyRegion("THIGH")->Children()), ElementsAre("femur", "femur_CLONED"));
    // The ligaments are lent a muscle, with its copy, on a level of their own.
    const auto& ligaments = body.FindBodySystem(BodySystemsType::Connective)->ModelObjectsByLevel();
    // Asserted, because the lines below reach into level 2 and its three entries: the system's own
    // ligament, then the lent muscle, then the muscle's copy.
    ASSERT_EQ(ligaments.size(), 2u);
    EXPECT_THAT(Ids(ligaments.at(2)[0].objects), ElementsAre("capsula"));
    EXPECT_THAT(Ids(ligaments.at(2)[1].objects), ElementsAre("m. sartorius"));
    EXPECT_THAT(Ids(ligaments.at(2)[2].objects), ElementsAre("m. sartorius_CLONED"));
}

// Four rows cover the cases: both ends known, the bone unknown, the muscle unknown, and an unknown
// bone for which the row itself gives a name.
TEST_F(BodyModelTest, AnAttachmentToNothingIsToldAndNotListed) {
    // The table is emptied first, so that the four ids are the whole content and the lists below
    // can be compared exactly.
    Run("DELETE FROM hierarchy_io; INSERT INTO hierarchy_io (id, bone_id, muscle_id, override_source_name) VALUES "
        "(1, 'femur', 'm. sartorius', ''), (2, 'os nowhere', 'm. sartorius', ''), (3, 'femur', 'm. nobody', ''), "
        "(4, 'fascia', 'm. sartorius', 'Fascia of the thigh')");
    const auto rowsOf = [](const std::string& id) {
        std::vector<int> rows;
        for (const HierarchyIOPtr& row : AreaRows::AttachmentsOf(*Find(id))) rows.push_back(row->DbId);
        return rows;
    };
    // Row 2 drops out because its bone does not exist. Row 4 stays although "fascia" is no
    // structure either, since override_source_name says what to show.
    EXPECT_THAT(rowsOf("m. sartorius"), ElementsAre(1, 4));
    // Row 3 names the femur correctly but is not listed here, because the muscle at its other end
    // is missing.
    EXPECT_THAT(rowsOf("femur"), ElementsAre(1));
    // Text and place must be found in the same log entry; a right message with the place of
    // another row would not do.
    const auto told = [](const std::string& id, const std::string& place) {
        return Contains(AllOf(Field(&engine::LogEntry::text, HasSubstr("no structure \"" + id + "\"")),
                              Field(&engine::LogEntry::node, "table hierarchy_io, " + place)));
    };
    EXPECT_THAT(engine::Log::Recorded(),
                AllOf(told("os nowhere", "row 2, column bone_id"), told("m. nobody", "row 3, column muscle_id")));
    EXPECT_THAT(Logged(), testing::Not(Contains(HasSubstr("fascia"))));
}

// Each column that names something, with a name that nothing answers to.
TEST_F(BodyModelTest, ANameThatNothingAnswersToIsToldWithItsPlace) {
    // The last two members are pasted as they stand behind the column and its value, so each
    // starts with a comma, and they must name as many columns as they give values. Both stay empty
    // where the row needs nothing more.
    struct Naming {
        std::string table, column, text, others = "", values = "";  // of the columns that the row needs beside it
    };
    std::vector<Naming> cases{
        {"skeletal_hierarchy_parts", "object_id", "nobody here"},
        {"skeletal_hierarchy_parts", "external_objects", "nobody_here_1", ", object_id", ", ''"},
        {"sex_object_data", "object_id", "nobody here", ", sex", ", 1"},
        {"region_object_data", "object_id", "nobody here", ", region_id", ", 1"},
        {"region_object_data", "region_id", "77", ", object_id", ", 'sternum'"},
        {"region", "name", "nowhere", ", cloned", ", 0"},
        {"region", "neighbours", "2:nobody here", ", name, cloned", ", 'thorax', 0"},
        {"bodysystem_extension", "object_id", "nobody here", ", system, layer", ", 'Connective', 1"},
        {"bodysystem_extension", "system", "nobody here", ", object_id, layer", ", 'femur', 1"},
        {"hierarchy_muscular", "object_id", "m. nullus"},
        {"hierarchy_muscular", "texture", "nobody here", ", object_id", ", 'm. pictured'"},
        {"LocalizationData", "Key", "venous_4711_english", ", LanguageCode", ", 1"},
        {"LocalizationData", "LanguageCode", "77", ", Key", ", 'Menu_Undo'"}};
    // Here a known name stands before the unknown one, so the check has to read on through the
    // list and not stop at the first hit.
    for (const std::string system : {"skeleton", "connective", "muscular", "arterial", "venous", "nervous", "cns",
                                     "digestive", "respiratory", "urinary", "endocryn"})
        cases.push_back({"content_" + system, "object_id", "femur,!nobody here"});
    // The unknown name comes last, after a structure and a mirrored copy that both exist.
    for (const std::string system : {"connective", "muscular", "arterial", "digestive"})
        cases.push_back({"content_" + system, "related_objects", "femur, femur_CLONED, nobody here"});
    for (const std::string column : {"blood_supply", "innervation", "syntopy"})
        cases.push_back({"content_urinary", column, "nobody here"});
    for (const std::string column : {"bloodsupply_related", "innervation_related", "syntopy_related"})
        cases.push_back({"content_muscular", column, "nobody here"});

    // Each case gets an id of its own, starting at 1000, by which its row is found again in the
    // log. The second loop starts over at 1000 and runs in the same order, so the third case, for
    // example, is row 1002 in both.
    int id = 1000;
    for (const Naming& naming : cases)
        Run("INSERT INTO " + naming.table + " (id, " + naming.column + naming.others + ") VALUES (" +
            std::to_string(id++) + ", '" + naming.text + "'" + naming.values + ")");
    AddSystem("regions", {"thorax", "thigh"});
    AddSystem("skeletal_foramen", {"foramen magnum"});
    // Called for its effect: the rows and systems must be in place by now, and the log is read
    // right after it.
    Body();
    id = 1000;
    for (const Naming& naming : cases) {
        // The message is searched for the single name, not the whole cell: "femur,!nobody here"
        // and "2:nobody here" are both cut to "nobody here", while "77" or "nobody_here_1" are
        // looked for as they are.
        const std::string named = naming.text.ends_with("nobody here") ? "nobody here" : naming.text;
        const std::string place =
            "table " + naming.table + ", row " + std::to_string(id++) + ", column " + naming.column;
        // One entry has to carry both the exact place and the name. If none does, the place is
        // printed, which tells which of the many cases failed.
        EXPECT_TRUE(std::ranges::any_of(engine::Log::Recorded(), [&](const engine::LogEntry& entry) {
            return entry.node == place && entry.text.find(named) != std::string::npos;
        })) << place;
    }
}

TEST_F(BodyModelTest, StructuresKnowTheirNamesAndSides) {
    const ModelObjectPtr femur = Find("femur"), copy = Find("femur_CLONED"), sternum = Find("sternum");
    EXPECT_EQ(femur->GetName(), "Thigh bone*long (Left)");
    // The decorated name drops what follows the star, here "long", and writes the side in small
    // letters.
    EXPECT_EQ(femur->DecoratedName(), "Thigh bone (left)");
    EXPECT_EQ(copy->DecoratedLatinWithPosition(), "Femur (right)");
    // The sternum has no mirrored copy, and so no side is added to its name.
    EXPECT_EQ(sternum->GetDecoratedName(), "Sternum");
    // The normalized id is without the suffix of a copy, so both sides answer to one id; they also
    // share the same texts, as the next line checks.
    EXPECT_EQ(copy->GetNormalizedObjectId(), "femur");
    EXPECT_EQ(copy->Texts(), femur->Texts());
    LocalizationManager::Instance().SetCurrentLanguage(2);
    // The side follows the language on an object that already exists, without parsing the body
    // again.
    EXPECT_EQ(femur->DecoratedName(), "Thigh bone (links)");

    EXPECT_TRUE(LearningTextModel::IsSameLearningTextModel(femur.get(), femur.get()));
    // The two sides of a bone count as different models, whereas a muscle and its copy, below,
    // count as one.
    EXPECT_FALSE(LearningTextModel::IsSameLearningTextModel(femur.get(), copy.get()));
    EXPECT_TRUE(
        LearningTextModel::IsSameLearningTextModel(Find("m. sartorius").get(), Find("m. sartorius_CLONED").get()));
    EXPECT_FALSE(LearningTextModel::IsSameLearningTextModel(Find("m. sartorius").get(), Find("m. rectus").get()));
    EXPECT_FALSE(LearningTextModel::IsSameLearningTextModel(Find("capsula").get(), Find("capsula").get()));  // no group
}

// Without the root node the manager must give an empty body with bounds of no size, find nothing,
// and log an error that names the scene, rather than crash.
TEST_F(BodyModelTest, WithoutAModelTheBodyIsEmpty) {
    root->Destroy();
    EXPECT_TRUE(Body().ModelObjects.empty());
    EXPECT_EQ(Body().GetBounds().extents, engine::Vector3(0));
    EXPECT_FALSE(Manager().FindBy("femur"));
    EXPECT_THAT(Logged(engine::LogLevel::Error),
                Contains("Check scene main_scene if it has a root element BodyModel."));
    // There is no expectation after this: a reset without a model just has to come back.
    Manager().Reset({});
}

// Sets one of each thing that a user can change, replaces the manager's instance, and then checks
// that the new objects have taken it all over from the old ones.
TEST_F(BodyModelTest, ParsedAnewItKeepsWhatTheUserHasDone) {
    auto* state = Node::Create("State")->Add<GlobalState>();
    const ModelObjectPtr femur = Find("femur"), rectus = Find("m. rectus");
    // A copy taken before the femur is coloured and selected. The new object has to get this list
    // as its original, not the materials that the node wears when it is parsed again.
    const engine::MaterialList own = femur->OriginalMaterial;
    const auto paint = std::make_shared<engine::Material>("Regions", "paint");
    femur->SetColorizedColorAndHueModifier(Setter(), {1, 0, 0}, 0.25f);
    femur->SetPaint3dMaterial(Setter(), paint);
    Set("femur", SelectionType::Selected);
    Set("m. rectus", SelectionType::Hide);
    state->AddSelectedObjectsToHistory(femur);
    // Two structures are selected, but the node of the second is destroyed below, so the new
    // selection must hold the femur alone and no empty entry for the muscle.
    Manager().SetSelectionState(Manager().GetSelectionState().ChangeSelected(Share({femur, rectus})));
    RegionObjectDataManager::Instance().LockRegion(*RegionObjectDataManager::Instance().GetAllRegions()[1]);
    SexObjectDataManager::Instance().ChangeCurrentSex(Sex::Male);
    root->SetPosition({5, 0, 0});  // not the pose to return to
    root->Find("muscular/m. rectus")->Destroy();
    ModelObjectPtr heard;
    // Listeners get a function that leads from an old object to its successor. It is how holders
    // of old pointers, such as the history in GlobalState, can be brought up to date.
    BodyModelManager::OnModelObjectsReplaced().Add(state, [&](const ModelObjectMapping& now) { heard = now(femur); });

    Run("UPDATE content_skeleton SET en = 'Longest bone' WHERE object_id = 'femur'");
    // The order counts: the database is loaded first, then the wrappers drop what they had read
    // from it, and the body is built anew last, so that it sees the new rows.
    DataControl::Instance().ReloadDatabase();
    ContentWrapper::Reset();
    HierarchyWrapper::Reset();
    BodyModelManager::RecreateInstance();

    const ModelObjectPtr now = Find("femur");
    // If the old object came back, the checks below would prove nothing, so the test stops here in
    // that case.
    ASSERT_NE(now, femur);
    EXPECT_EQ(heard, now);
    EXPECT_TRUE(now->IsSelected());
    EXPECT_EQ(now->OriginalMaterial, own);
    // The root was moved by 5 before the new parse, so an original position read from the scene at
    // that time would be wrong; it has to come from the old object.
    EXPECT_EQ(now->OriginalPosition, femur->OriginalPosition);
    EXPECT_EQ(now->ColorizedHueModifier(), 0.25f);
    // The materials must also return in their order: the own one first, then colour, selection and
    // paint.
    EXPECT_THAT(Worn("femur"), ElementsAre("own'", "colorize'", "selected'", "paint"));
    EXPECT_THAT(Manager().SelectedObjects(), ElementsAre(now));  // the muscle is gone
    EXPECT_THAT(state->SelectedObjectsHistory(), ElementsAre(now));
    EXPECT_EQ(RegionObjectDataManager::Instance().GetLockedRegions().size(), 1u);
    EXPECT_EQ(SexObjectDataManager::Instance().CurrentSex(), Sex::Male);

    // The old object has let go of the scene.
    femur->SetSelectionType(Setter(), SelectionType::Hide);
    SexObjectDataManager::Instance().ChangeCurrentSex(Sex::Female);
    EXPECT_THAT(Shown(), Contains("femur"));
}

TEST_F(BodyModelTest, CopiesAreMirroredAndDeleted) {
    // The copies that are already there go first, since they were made before the femur was moved.
    BodyPartsCloner::IterateAndDelete(*root);
    // Moved away from the middle so that the mirroring shows: x = 10 must become -10 in the copy,
    // while y and z stay.
    root->Find("skeletal/femur")->SetPosition({10, 80, 0});
    EXPECT_FALSE(Find("femur_CLONED"));
    BodyPartsCloner::CloneBodyModel();
    // Created after the cloning, because the manager finds the copies by parsing the tree below
    // root.
    BodyModelManager::CreateInstance(root, true);
    ASSERT_TRUE(Find("femur_CLONED"));
    EXPECT_EQ(Find("femur_CLONED")->SceneNode()->Position(), engine::Vector3(-10, 80, 0));
    EXPECT_TRUE(Find("femur_CLONED")->SceneNode()->IsMirrored());
    EXPECT_FALSE(Find("sternum_CLONED"));
    EXPECT_EQ(Find("m. sartorius_CLONED")->GetParentSystemType(), BodySystemsType::Muscular);  // not where it is lent
    // The system that owns the muscle comes first, then the one that borrows it, for the copy as
    // for the muscle itself.
    EXPECT_THAT(Find("m. sartorius_CLONED")->BodySystems(),
                ElementsAre(BodySystemsType::Muscular, BodySystemsType::Connective));
}

TEST_F(BodyModelTest, TheWholeBodyKnowsItsRoom) {
    Find("femur")->SceneNode()->SetPosition({0, 10, 0});
    // Bounds are a centre and half sizes. The other structures reach from -0.5 to 0.5 in y and the
    // femur now from 9.5 to 10.5; together that is -0.5 to 10.5, with the centre at 5 and a half
    // size of 5.5.
    EXPECT_EQ(Body().GetBounds(true), (engine::Bounds{{0, 5, 0}, {0.5f, 5.5f, 0.5f}}));
    root->SetPosition({3, 0, 0});
    // Called without the argument, the bounds still follow the root: the centre goes from x = 0 to
    // x = 3 and the size stays.
    EXPECT_EQ(Body().GetBounds(), (engine::Bounds{{3, 5, 0}, {0.5f, 5.5f, 0.5f}}));
}

TEST_F(BodyModelTest, HowTheModelLiesInItsFileIsKeptBelowTheRootThatTurns) {
    Node* lying = Node::Create("BodyModel");
    Node* system = Node::Create("skeletal", lying);
    Node* bone = Node::Create("rib", system);
    // The root is turned and scaled by 100, as a model can lie in its file. The bone's (0, 1, 2)
    // becomes (0, 100, 200) before the turn.
    lying->SetEuler({-90, 0, 0});
    lying->SetLocalScale(engine::Vector3(100));
    system->SetLocalPosition({0, 1, 0});
    bone->SetLocalPosition({0, 0, 2});
    const engine::Vector3 place = bone->Position();
    lying->Add<BodyModelLoader>()->Bind();
    // Bind must leave the root without any rotation, so that turning the body starts from zero.
    EXPECT_EQ(lying->LocalRotation(), engine::Quaternion(1, 0, 0, 0));
    // What was taken from the root has to go on working below it, so the bone keeps its world
    // place. The comparison allows for rounding, as the coordinates are in the hundreds.
    EXPECT_LT(glm::distance(bone->Position(), place), 0.01f);
    lying->Destroy();
}

TEST_F(BodyModelTest, AStructureMayHoldItsMeshInANodeWithoutAMeaning) {
    Node* body = Node::Create("BodyModel");
    Node* skeleton = Node::Create("skeletal", body);
    // Builds a named node with one child that holds the mesh, and returns the outer one. The test
    // asks which of the two is taken for the structure.
    const auto holds = [&](const char* name, const char* below) {
        Node* node = Node::Create(name, skeleton);
        Node::Create(below, node)->Add<engine::MeshRenderer>();
        return node;
    };
    // In the first two pairs the outer node is the structure: a child without a name says nothing,
    // and "defaultMaterial" gives way to the name of a known bone, even as a copy in other
    // capitals. In the last two it is the child: "sternum" has a meaning of its own, and "thumb"
    // is not a name that the body knows.
    const Node *nameless = holds("heart", ""), *material = holds("Femur_cloned", "defaultMaterial"),
               *group = holds("thorax", "sternum"), *unknown = holds("thumb", "defaultMaterial");
    body->Add<BodyModelLoader>()->Bind();
    for (const Node* structure :
         std::initializer_list<const Node*>{nameless, material, group->Child(0), unknown->Child(0)})
        EXPECT_EQ(structure->Tag(), ModelTag) << structure->Name();
    // The other node of each pair must stay without the tag, or one mesh would count as two
    // structures.
    for (const Node* other : std::initializer_list<const Node*>{nameless->Child(0), material->Child(0), group, unknown})
        EXPECT_NE(other->Tag(), ModelTag) << other->Name();
    body->Destroy();
}

TEST_F(BodyModelTest, TheLoaderBringsTheModelScene) {
    // The fixture's scene has to go first, so that the model found later is the one that the
    // loader brought.
    engine::SceneManager::Unload("main_scene");
    WriteAsset("scenes/main_scene.xml", "<scene><node name='BodyModel'><BodyModelLoader/></node></scene>");
    engine::SceneManager::CreateEmpty("start");
    Node* stranded = Node::Create("Loader");
    // Adding the loader to a node outside the model scene is what loads that scene; nothing else
    // here asks for it.
    stranded->Add<BodyModelLoader>();
    ASSERT_EQ(engine::SceneManager::Loaded().size(), 2u);  // the one in the model scene loads nothing more
    EXPECT_EQ(engine::SceneManager::Active()->Name(), "main_scene");
    EXPECT_EQ(BodyModelManager::GetBodyModelNode()->GetScene(), engine::SceneManager::Active());
    // The node that carries this loader is not the body itself, and Bind answers with false.
    EXPECT_FALSE(stranded->Get<BodyModelLoader>()->Bind(BodySystemsType::GeneralAnatomy));

    // Another quality level names another scene: the loaded one stays in use.
    stranded->Destroy();
    WriteAsset("Quality/Quality Setup.json", R"({ "_levels": [{ "Level": 0, "ModelScene": "small_scene" }] })");
    // Drops the objects made so far, so that the quality setup is read from the file just written.
    engine::ResetSingles();
    QualityManager::SetQuality(QualityLevel::Low);
    // The test writes no scene called "small_scene", so a model can be found here only if the
    // scene already loaded is still used.
    EXPECT_TRUE(BodyModelManager::GetBodyModelNode());
}
