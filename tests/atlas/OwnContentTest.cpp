// The atlas of two bones, made by the very commands of docs/content.md.
#include <cstdlib>

#include <nlohmann/json.hpp>

#include "body/looks/ModelObjectMaterialSetter.h"
#include "common/LocalizationManager.h"
#include "engine/app/Device.h"
#include "engine/io/Resources.h"
#include "state/UIStateManager.h"
#include "support/AreaPages.h"
#include "support/Menus.h"

using namespace atlas;
using namespace engine;
using namespace testing;

namespace {

// Cuts the page at the opening fences of its shell blocks. The piece before the first fence is
// prose and is dropped; the others end at their closing fence. The line break before that fence
// stays, so the blocks can be joined with nothing in between.
std::vector<std::string> CommandsOfPage() {
    std::vector<std::string> blocks = Split(Files::ReadText(SourceFolder() / "docs/content.md"), "```sh\n");
    blocks.erase(blocks.begin());
    for (std::string& block : blocks) block.resize(block.find("```"));
    return blocks;
}

// Builds an atlas from the commands of the page and opens it. The methods that rewrite
// main_scene.gltf belong between Make() and Open(): before Make() there is no file, and after
// Open() the model has been read.
struct OwnContentTest : WithAreaPages {
    // What the page calls harmless.
    OwnContentTest() {
        // Parts of messages are enough. "ntegrity test" lacks its first letter and so fits a
        // capital as well as a small one.
        for (const char* lack :
             {"ntegrity test", "body system can not be find", "Unknown body type", "Regions not", "find parts"})
            ExpectError(lack);
    }
    void Make(std::span<const std::string> commands) {
        Files::Write(DataFolder() / "page.sh", Join(std::vector(commands.begin(), commands.end()), ""));
        // The commands run from the source folder, as the page has it, but with the data folder as
        // HOME, so what they write to the home folder lands there. With -e the shell stops at the
        // first command that fails and hands on its status.
        const std::string run =
            Format("cd '{0}' && HOME='{1}' bash -e '{1}/page.sh'", SourceFolder().string(), DataFolder().string());
        // A failure leaves Make() here, before the folders are set; the calling test itself goes
        // on.
        ASSERT_EQ(std::system(run.c_str()), 0);
        Resources::SetFolders({DataFolder() / "my-atlas", SourceFolder() / "assets"});
    }
    // For tests that take the model as the commands made it. The others call Make() and Open()
    // themselves, with a change to the file in between.
    void OpenAfter(std::span<const std::string> commands) {
        Make(commands);
        Open();
    }
    // As modelling programs write a bone of three materials, with names as people write them.
    void GiveEachBoneThreeMaterials() const {
        const Path file = DataFolder() / "my-atlas/Models/main_scene.gltf";
        // Works on the text before it is parsed, so every quoted name that begins with femur gets
        // its capital. The tests go on asking for "femur", which must still be found.
        auto model = nlohmann::json::parse(Replace(Files::ReadText(file), "\"femur", "\"Femur"));
        auto& parts = model["meshes"][0]["primitives"];
        // A copy is needed: parts refers into the model, and the clear() below empties it.
        const auto whole = parts[0];
        const nlohmann::json colors[] = {{0.8, 0.72, 0.55, 1}, {0.3, 0.55, 0.8, 1}, {0.7, 0.15, 0.1, 1}};
        parts.clear(), model["materials"].clear();
        for (const auto& color : colors) {
            const std::size_t number = parts.size();
            model["materials"].push_back({{"pbrMetallicRoughness", {{"baseColorFactor", color}}}});
            // A slice of 24 indices makes eight triangles. The slices start at bytes 0, 24 and 48,
            // which puts them end to end when an index takes one byte.
            auto indices = model["accessors"][2];
            indices["count"] = 24;
            indices["byteOffset"] = 24 * number;
            model["accessors"].push_back(indices);
            parts.push_back(whole);
            // The new accessors follow the three that the file has, numbers 0 to 2, so material 0
            // takes accessor 3 and material 2 takes accessor 5.
            parts.back().update({{"material", number}, {"indices", number + 3}});
        }
        Files::Write(file, model.dump());
    }
    // Puts a scaled node above node 0 instead of changing the vertices, and makes this new node,
    // the last in the list, the root of the scene.
    void ScaleModel(double scale) const {
        const Path file = DataFolder() / "my-atlas/Models/main_scene.gltf";
        auto model = nlohmann::json::parse(Files::ReadText(file));
        model["nodes"].push_back({{"name", "BodyModel"}, {"children", {0}}, {"scale", {scale, scale, scale}}});
        model["scenes"][0]["nodes"] = {model["nodes"].size() - 1};
        Files::Write(file, model.dump());
    }
    // A femur of two meshes, of which the second stands apart; a camera; a mesh on a bone.
    void ExportAsModellingProgramsDo() const {
        const Path file = DataFolder() / "my-atlas/Models/main_scene.gltf";
        auto model = nlohmann::json::parse(Files::ReadText(file));
        auto& nodes = model["nodes"];
        // Appends a node and returns its index, by which glTF refers to children. A child
        // therefore has to be added before the node that lists it.
        const auto add = [&](const nlohmann::json& node) {
            nodes.push_back(node);
            return nodes.size() - 1;
        };
        const auto shaft = add({{"name", "shaft"}, {"mesh", 0}});
        const auto apart = add({{"name", "apart"}, {"mesh", 0}, {"translation", {0, 60, 0}}});
        // The femur's node gives up its mesh but keeps its name. The two meshes hang two levels
        // below it, under "pieces", so they have to be gathered from there.
        nodes[1].erase("mesh");
        nodes[1]["extras"] = {{"tag", "Model"}};
        // The right side is evaluated first, as C++17 demands for an assignment. That matters
        // because add() can move the nodes in memory, and nodes[1] is looked up after that.
        nodes[1]["children"] = {add({{"name", "pieces"}, {"children", {shaft, apart}}})};
        nodes[2]["children"] = {add({{"name", "screw"}, {"mesh", 0}})};
        model["cameras"] = {{{"type", "perspective"}, {"perspective", {{"yfov", 0.7}, {"znear", 0.1}}}}};
        const auto body = add({{"name", "BodyModel"}, {"children", {0}}});
        model["scenes"][0]["nodes"] = {body, add({{"name", "Camera"}, {"camera", 0}, {"translation", {0, 100, 300}}})};
        Files::Write(file, model.dump());
    }
    static std::vector<std::string> TextsIn(const Node& node) {
        std::vector<std::string> texts;
        for (const Label* label : node.GetAllBelow<Label>()) texts.push_back(label->Text());
        return texts;
    }
    // A label that contains the text is enough, so the side in brackets may be left out. Without a
    // place the whole interface is searched.
    static void ExpectShown(const std::string& text, const Node& place = *MainCanvasNode()) {
        EXPECT_THAT(TextsIn(place), Contains(HasSubstr(text)));
    }
};
ON_BOTH_LAYOUTS(OwnContentTest);

}  // namespace

TEST_P(OwnContentTest, ThreeStepsMakeAnAtlas) {
    // The span points into a temporary vector, which lives until this statement ends, so the three
    // commands must be used within the call and not kept.
    OpenAfter(std::span<const std::string>(CommandsOfPage()).first(3));
    EXPECT_THAT(Logged(LogLevel::Warning), Not(Contains(HasSubstr("The whole model is"))));
    Picture("own-start");
    if (IsPhone()) TapEmptySpace();  // shuts the layers
    // The mirrored copy is the right bone and the modelled one the left, as the two titles below
    // show.
    TapStructure("tibia_CLONED");
    ExpectShown("Shin bone (right)");
    Press("Actions/Hide");
    EXPECT_FALSE(IsShown("tibia_CLONED"));
    TapStructure("femur");
    ExpectShown("Thigh bone (left)");
    OpenPage(InfoPanelContentType::Brief);
    ExpectShown("Above the knee.", Page());
    Picture("own-brief");
    OpenPage(InfoPanelContentType::Hierarchy);
    ExpectShown("Leg", Page());
    Picture("own-hierarchy");

    UIStateManager::Instance().ChangeLearningPanelState({true, nullptr});
    Settle();
    ExpectShown("It bears the body.");
    Picture("own-learning");
}

TEST_P(OwnContentTest, AnExportIsTakenAsItComes) {
    Make(std::span<const std::string>(CommandsOfPage()).first(3));
    ExportAsModellingProgramsDo();
    Open();
    EXPECT_THAT(Logged(LogLevel::Warning), Contains(HasSubstr("mesh \"tibia\" is no structure")));
    if (IsPhone()) TapEmptySpace();
    TapStructure("femur");
    Press("Actions/Isolate");
    const Node& pieces = *Structure("femur")->SceneNode()->Child(0);
    // The two ends of the femur in the space of "pieces": the first mesh reaches down to -21, the
    // second stands 60 higher and reaches up to 60 + 21 = 81. Both must be on the screen, so the
    // isolation has to frame both meshes and not just the first.
    for (const Vector3 end : {Vector3(0, -21, 0), Vector3(0, 81, 0)}) {
        const Vector2 place = OnScreen(pieces.PointToWorld(end));
        EXPECT_THAT(place.x, AllOf(Gt(0), Lt(Device::ScreenWidth())));
        EXPECT_THAT(place.y, AllOf(Gt(0), Lt(Device::ScreenHeight())));
    }
    Picture("own-pieces");
}

TEST_P(OwnContentTest, AModelInMetresIsTold) {
    Make(std::span<const std::string>(CommandsOfPage()).first(3));
    // A hundredth of the size, as if metres had been taken for centimetres: the 80 cm of the model
    // become the 0.8 cm of the message.
    ScaleModel(0.01);
    Open();
    EXPECT_THAT(Logged(LogLevel::Warning), Contains(HasSubstr("0.8 cm large. If it is in metres, scale it by 100")));
}

TEST_P(OwnContentTest, TheOtherStepsAddPartsATranslationAndAGroup) {
    OpenAfter(CommandsOfPage());
    OpenParts("femur");
    const Part upper = Listed("Pars proximalis");
    // A point in the femur's own space, in its upper half. The tap there has to choose the same
    // part that the list names.
    Tap(OnScreen(Structure("femur")->SceneNode()->PointToWorld({0, 5, 1})));
    EXPECT_EQ(ChosenOn("femur"), upper);
    Picture("own-parts");
    EndIsolation();
    TapEmptySpace();
    Menus::GoHome();

    Menus::Choose("Search");
    Type("limb");
    ExpectShown("Lower", NodeAt("Search"));
    Picture("own-search");

    LocalizationManager::Instance().SetCurrentLanguage(7);
    // The tibia has a German name from the page's later commands. The femur has none and keeps the
    // English one, while its side is translated all the same.
    EXPECT_EQ(Structure("tibia")->DecoratedName(), "Schienbein (links)");
    EXPECT_EQ(Structure("femur")->DecoratedName(), "Thigh bone (links)");
}

TEST_P(OwnContentTest, ABodyWithoutBonesBeginsWithWhatItHas) {
    std::vector<std::string> commands = CommandsOfPage();
    commands.resize(3);
    // Turns the two bones into muscles by changing the tables that the commands fill, for example
    // hierarchy_skeleton into hierarchy_muscular. The ids stay, so the structure is still called
    // "femur".
    for (std::string& command : commands)
        for (const char* name : {"hierarchy_", "content_"}) {
            const std::string table = name;
            command = Replace(command, table + "skeleton", table + "muscular");
        }
    commands[1] = Replace(commands[1], "\"skeletal", "\"muscular");
    Make(commands);
    Open();
    Picture("own-muscles");
    EXPECT_TRUE(IsShown("femur"));
    // Hides the femur past the buttons. Going home must bring it back although there is no
    // skeleton to begin with.
    Structure("femur")->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::Hide);
    Menus::GoHome();
    EXPECT_TRUE(IsShown("femur"));
}

TEST_P(OwnContentTest, BonesOfThreeMaterialsAreDressedWhole) {
    Make(std::span<const std::string>(CommandsOfPage()).first(3));
    GiveEachBoneThreeMaterials();
    Open();
    ModelObjectMaterialSetter& setter = ModelObjectMaterialSetter::Instance();
    const ModelObjectPtr femur = Structure("femur"), tibia = Structure("tibia");
    // Counts the materials on the renderer. A bone of three has 3 when plain; selecting or
    // colouring it adds one to make 4, while fading leaves the number at 3.
    const auto worn = [](const ModelObjectPtr& bone) { return bone->GetRenderer()->SharedMaterials().size(); };
    EXPECT_EQ(worn(femur), 3u);
    Picture("own-materials");
    if (IsPhone()) TapEmptySpace();
    TapStructure("femur");
    ExpectShown("Thigh bone (left)");
    EXPECT_EQ(worn(femur), 4u);
    // Colours the tibia directly and without selecting it, so the fourth material here comes from
    // the colour alone.
    tibia->SetColorizedColor(setter, {0.1f, 0.6f, 0.2f});
    EXPECT_EQ(worn(tibia), 4u);
    Structure("tibia_CLONED")->SetSelectionType(setter, SelectionType::Fade);
    EXPECT_EQ(worn(Structure("tibia_CLONED")), 3u);
    Picture("own-materials-dressed");
    Press("Actions/Isolate");
    Picture("own-materials-isolated");
}
