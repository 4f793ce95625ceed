// Which structures the groups of the content cover.
#include "BodyWorld.h"
#include "SampleBody.h"
#include "body/model/AdminLoadingAlgorithm.h"
#include "body/model/HierarchyDataGenerator.h"
#include "engine/fields/Json.h"

using namespace atlas;
using testing::ElementsAre;

using ModelsHierarchyTest = BodyWorld;

// Compares the groups of structures reached in different ways: read from the stored file, sent
// through the stored form and back, loaded by the tools' algorithm, and generated from the trees.
// The first test uses a small file full of odd entries, the second a whole sample atlas.
TEST_F(ModelsHierarchyTest, TheFileNamesRowsAndStructures) {
    // The id 3 exists in several tables, so a row is found only by system and id together.
    Run("INSERT INTO skeletal_hierarchy_parts (id, object_id, la, main_group, type) VALUES (3, '', 'Ossa', 'Ossa', "
        "'parent');"
        "INSERT INTO content_urinary (id, en) VALUES (3, 'Male organs')");
    // Entries that must be left out: the structure m. lost, a second group for row 3, a group for
    // the missing row 77, and a system without contents, which is also logged as an error.
    WriteAsset("db/HierarchyData.json", R"({ "SystemsHierarchyData": [
        { "BodySystemType": 4, "HierarchyData": [{ "ContentDbId": 3, "ModelObjects": ["m. rectus", "m. lost"] },
                                                 { "ContentDbId": 3, "ModelObjects": ["m. sartorius"] },
                                                 { "ContentDbId": 77, "ModelObjects": ["m. rectus"] }] },
        { "BodySystemType": 9, "HierarchyData": [{ "ContentDbId": 3, "ModelObjects": ["m. rectus"] }] },
        { "BodySystemType": 8, "HierarchyData": [{ "ContentDbId": 3, "ModelObjects": ["prostata"] }] },
        { "BodySystemType": 1, "HierarchyData": [{ "ContentDbId": 3, "ModelObjects": ["femur", "femur_CLONED"] }] }] })");
    ModelsHierarchy hierarchy;
    EXPECT_TRUE(hierarchy.Data().empty());
    hierarchy.Preload();
    // A map sorts by name, so the expected order is alphabetical whatever order the hierarchy has.
    std::map<std::string, std::vector<std::string>> groups;
    for (const auto& [content, objects] : hierarchy.Data()) groups[content->GetName()] = Ids(objects);
    EXPECT_THAT(groups, ElementsAre(std::pair("Male organs", std::vector<std::string>{"prostata"}),
                                    std::pair("Ossa", std::vector<std::string>{"femur", "femur_CLONED"}),
                                    std::pair("Rectus", std::vector<std::string>{"m. rectus"})));
    // The sex comes from the structure: prostata is stored with sex 1.
    for (const auto& [content, sex] : hierarchy.SexLookup())
        EXPECT_EQ(sex, content->GetName() == "Male organs" ? Sex::Male : Sex::Neutral);
    EXPECT_THAT(Logged(engine::LogLevel::Error), testing::Contains("There is no contents for system: Integumentary"));
    // There and back.
    EXPECT_EQ(ModelsHierarchy::FromStored(ModelsHierarchy::ToStored(hierarchy.Data())), hierarchy.Data());
    AdminLoadingAlgorithm forTools;
    EXPECT_EQ(forTools.Load(), hierarchy.Data());
    EXPECT_EQ(ModelsHierarchy::FromStored(forTools.Save()), hierarchy.Data());
}

// The file of the sample atlas is made from the tables, this one goes through the trees. General anatomy is left out:
// there the whole body stands in several rows.
TEST_F(SampleBody, TheFileHoldsWhatTheTreesSay) {
    // Sets under system and name make the order irrelevant and merge rows of the same name.
    const auto groups = [](const ModelsHierarchy::Models& models) {
        std::map<std::string, std::set<std::string>> found;
        for (const auto& [content, objects] : models)
            if (!objects.empty() && objects[0]->GetBodySystem() != BodySystemsType::GeneralAnatomy)
                for (const ModelObjectPtr& object : objects)
                    found[engine::EnumName(objects[0]->GetBodySystem()) + " " + content->GetName()].insert(
                        object->ObjectId());
        return found;
    };
    ModelsHierarchy baked;
    baked.Preload();
    const auto fromFile = groups(baked.Data());
    // Keeps two empty results from passing as equal.
    EXPECT_GT(fromFile.size(), 50u);
    EXPECT_EQ(fromFile, groups(HierarchyDataGenerator::Load()));
}
