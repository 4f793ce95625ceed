// The tools with which a model is prepared, each in a small scene, and all together on the sample.
#include <gmock/gmock.h>

#include "admin/tools/MeshTools.h"
#include "admin/tools/ModelObjectTextureMapper.h"
#include "admin/tools/ModelReports.h"
#include "body/looks/ShaderManager.h"
#include "engine/io/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/Image.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/ui/Slider.h"
#include "shell/Program.h"
#include "support/AtlasProgram.h"

using namespace atlas;
using namespace engine;
using testing::Contains;
using testing::ElementsAre;

namespace {

// Writes the assets that the small scenes refer to: four pictures of 2 by 2 pixels, and one
// material without a texture and one with. Other texture names must stay without a file, as the
// tests count on them being reported missing.
struct ModelToolsTest : TestWorld {
    ModelToolsTest() {
        Log::SetEnabled(false);
        const Bytes png = Image(2, 2).EncodePng(false);
        for (const char* file : {"albedo/002-tex", "albedo/os_coxae-tex", "normals/002-nor", "specular/002-spe"})
            WriteAsset(Format("skeleton/{0}.png", file), {reinterpret_cast<const char*>(png.data()), png.size()});
        WriteAsset("plain.material", R"({"shader": "Surface", "keywords": ["_EMISSION"]})");
        WriteAsset("painted.material", R"({"shader": "Surface", "values": {"_MainTex": "skeleton/albedo/002-tex"}})");
    }
    // The node "Model" with this in it, after some frames.
    Node& Run(const std::string& inside) {
        WriteAsset("scenes/tools.xml", "<scene><node name='Model'>" + inside + "</node></scene>");
        Node& model = *SceneManager::Load("tools")->FindRoot("Model");
        // Recording starts after the load, so the tests compare what is logged during the steps
        // that follow.
        Log::StartRecording();
        Step(3, 0.1f);
        return model;
    }
    // What is put inside comes after the renderer within the same node, so it can be a further
    // component or a child, even another Part.
    static std::string Part(std::string_view name, std::string_view material = "plain", std::string_view inside = "") {
        return Format("<node name='{0}'><MeshRenderer mesh='Cube' materials='{1}'/>{2}</node>", name, material, inside);
    }
};

}  // namespace

// Each scene is paired with its complete log in order. As the tools run for three frames, a
// message that came again in the second would fail the comparison just as a missing one would. The
// scene with an empty log holds tools that were not started.
TEST_F(ModelToolsTest, EachTellsOnceWhatItFound) {
    // Some results worth tracing: the count is of direct children, so a node within a node leaves
    // it at 2. The suffix made from a material is there in time for the export on the same node,
    // which gives "femur" with "plain". The body at (3, 0, 4) is 5 from a camera at the origin.
    // Among the textures, the inner "os a" is reported before "radius", which holds it, and "os
    // coxae _CLONED" is not reported, since its picture was written by the fixture.
    const std::pair<std::string, std::vector<std::string>> cases[] = {
        {"<ChilrenCount start='true'/><node><node/></node><node/>", {"Model 2"}},
        {"<ChilrenCount/><VideoMaker/><ModelRenaming/><FileExport/>", {}},
        {"<ExportListOfChildren ParentObject='.' start='true'/>"
         "<node name='femur  XXXbone'/><node name='tibia'/><node name='dens  XXXtooth'/>",
         {"'tibia' has no suffix and is passed over", "femur\tbone\ndens\ttooth\n"}},
        {"<MakeMaterialAsSuffix ParentObject='.' start='true'/><ExportListOfChildren ParentObject='.' start='true'/>"
         "<node name='group'/>" +
             Part("femur"),
         {"'group' has no renderer with a material and is passed over", "'group' has no suffix and is passed over",
          "femur\tplain\n"}},
        {"<MakeMaterialAsSuffix start='true'/>", {"ParentObject is not set!"}},
        {Part("talus", "painted", "<CheckTextureName/>"), {"texture name: 002-tex"}},
        {Part("talus", "plain", "<CheckTextureName/>"), {"'talus' has no texture and is passed over"}},
        {"<CheckTextureName/>", {"'Model' has no renderer with a material and is passed over"}},
        {"<ModelChecker start='true'/><node name='BodyModel' position='3 0 4'/><node tag='MainCamera'><Camera/></node>",
         {"START Checking LabelModel", "Distance of bodyModel from camera: 5", "", "FINISHED Checking LabelModel"}},
        {"<LodGroup/><LODCreator lodGroup='.' objectLOD0='.'/>",
         {"Levels of detail need lodGroup, objectLOD0 and objectLOD1."}},
        {"<MassShaderTextureAttach ParentObject='.' startAlbedo='true'/>" + Part("radius", "plain", Part("os a")) +
             Part("os coxae _CLONED"),
         {"starting attaching ALBEDO", "loading texture MISSING for: 'os a' name: 'skeleton/albedo/os_a-tex'",
          "loading texture MISSING for: 'radius' name: 'skeleton/albedo/005-tex'",
          "MISSING ALBEDO TEXTURES FOR: skeleton/albedo/os_a-tex",
          "MISSING ALBEDO TEXTURES FOR: skeleton/albedo/005-tex"}},
    };
    for (const auto& [scene, log] : cases) {
        Run(scene);
        EXPECT_EQ(Logged(), log) << scene;
    }
}

// Many bones lead to a numbered sheet, whereas "os coxae 1" keeps its own name with the blanks
// turned into underscores. Without an id there is no name either, which the optional text on both
// sides can express.
TEST_F(ModelToolsTest, BonesShareSheets) {
    const std::pair<OptionalText, OptionalText> cases[] = {{"os metatarsale 2", "001"},   {"os talus", "002"},
                                                           {"os costale 4", "009"},       {"axis c2", "015"},
                                                           {"dentes incisivi 1r", "019"}, {"os sacrum", "024"},
                                                           {"os coxae 1", "os_coxae_1"},  {std::nullopt, std::nullopt}};
    for (const auto& [id, stem] : cases) EXPECT_EQ(ModelObjectTextureMapper::TextureName(id), stem);
}

TEST_F(ModelToolsTest, TexturesBringTheirKeywords) {
    // Every run uses the same "plain" material, so the order of the calls counts: what one
    // attaches is still there in the next. Normals put _NORMALMAP in the place of _EMISSION, and
    // the specular run adds _SPECGLOSSMAP to it. For the same reason the material taken from the
    // first run has the normal map in the last check.
    const auto attach = [&](const std::string& flags) {
        Node& model = Run("<MassShaderTextureAttach ParentObject='.' " + flags + "/>" + Part("os talus_CLONED"));
        return model.GetBelow<Renderer>()->SharedMaterial();
    };
    const auto material = attach("startAlbedo='true'");
    EXPECT_EQ(material->GetTexture(), Resources::Load<Texture>("skeleton/albedo/002-tex"));
    EXPECT_THAT(material->Keywords(), ElementsAre("_EMISSION"));
    EXPECT_THAT(attach("startNormals='true'")->Keywords(), ElementsAre("_NORMALMAP"));
    EXPECT_THAT(attach("startSpecular='true'")->Keywords(),
                testing::UnorderedElementsAre("_NORMALMAP", "_SPECGLOSSMAP"));
    EXPECT_EQ(material->GetTexture("_BumpMap"), Resources::Load<Texture>("skeleton/normals/002-nor"));
}

// Two objects give two levels; a third adds the height 0.01 and a fourth 0, while the heights
// before them stay the same.
TEST_F(ModelToolsTest, LevelsOfDetailAreAsManyAsWereGiven) {
    const std::pair<std::string, std::vector<float>> cases[] = {
        {"", {0.8f, 0.5f}},
        {"objectLOD2='c'", {0.8f, 0.5f, 0.01f}},
        {"objectLOD2='c' objectLOD3='d'", {0.8f, 0.5f, 0.01f, 0}}};
    for (const auto& [further, wanted] : cases) {
        const Node& model = Run("<LodGroup/><LODCreator lodGroup='.' objectLOD0='a' objectLOD1='b' " + further + "/>" +
                                Part("a", "plain", Part("below")) + Part("b") + Part("c") + Part("d"));
        const auto& levels = model.Get<LodGroup>()->Levels();
        std::vector<float> heights;
        for (const LodLevel& level : levels) heights.push_back(level.screenHeight);
        // These two checks stop the test when they fail, because the lines after them read the
        // first level and its second renderer by index. That renderer belongs to the child of "a",
        // so a level takes in what lies below its object.
        ASSERT_EQ(heights, wanted);
        ASSERT_EQ(levels[0].renderers.size(), 2u);
        EXPECT_EQ(levels[0].renderers[1]->GetNode()->Name(), "below");
    }
}

// One renderer is left, that of the parent. A cube has 12 triangles, so 24 means that both are in
// the mesh. They stood at x = 10 and at 10 + 4 = 14, with the middle at 12; if the parent's
// position were counted twice, the centre would be at 22.
TEST_F(ModelToolsTest, CombinedMeshesStayWhereTheyWere) {
    const Node& model = Run("<node name='All' position='10 0 0'><MeshCombiner/>" + Part("a") +
                            "<node position='4 0 0'>" + Part("b") + "</node></node>");
    const auto shown = model.GetAllBelow<MeshRenderer>();
    ASSERT_THAT(shown, ElementsAre(model.Find("All")->Get<MeshRenderer>()));
    EXPECT_EQ(shown[0]->SharedMesh()->TriangleCount(), 24);
    EXPECT_EQ(shown[0]->WorldBounds().center, Vector3(12, 0, 0));
    EXPECT_TRUE(shown[0]->SharedMaterial());
}

TEST_F(ModelToolsTest, FilesAreCheckedAndSystemsMade) {
    Node& model = Run("<ModelChecker/>");
    // A texture and a material are found by their paths without an ending, so the output names
    // just the third path. The second argument is the beginning of its line.
    for (const char* path : {"skeleton/albedo/002-tex", "plain", "lost"})
        model.Get<ModelChecker>()->CheckFile(path, "No");
    EXPECT_EQ(model.Get<ModelChecker>()->output, "No file: lost\n");

    const Node* copy = ModelSystemsTransform::ImportBodyModel(model);
    EXPECT_TRUE(copy->Find("skeletal"));
    // The systems are made below the returned node, one for each value of the enum except one. The
    // model that was handed in gets no children.
    EXPECT_EQ(copy->ChildCount(), static_cast<int>(EnumValues<BodySystemsType>().size()) - 1);
    EXPECT_EQ(model.ChildCount(), 0);
}

// Runs the whole program off screen with the development scene, where the tools meet the sample
// instead of a few cubes.
struct DevelopmentSceneTest : AtlasProgram {
    DevelopmentSceneTest() : AtlasProgram(OffScreen(320, 200)) {}
};

TEST_F(DevelopmentSceneTest, ShowsTheToolsOnTheSample) {
    ExpectError("");  // the checker's report is one
    Program::Begin(false, "model-tools");
    Step(2, 0.1f);
    EXPECT_THAT(Logged(), testing::Not(Contains(testing::HasSubstr("MISSING"))));
    EXPECT_THAT(Logged(), Contains(testing::HasSubstr("\ntrachea\t")));
    EXPECT_EQ(FindNode("femur")->Get<Renderer>()->SharedMaterial()->GetTexture()->Name(), "femur-tex");
    EXPECT_FALSE(FindNode("femur_CLONED")->ActiveSelf());
    // The two must differ: one level of detail is visible and the other is not. Which one depends
    // on the view, so the test leaves that open.
    EXPECT_NE(FindNode("Fine")->Get<Renderer>()->IsVisible(), FindNode("Coarse")->Get<Renderer>()->IsVisible());
    // The label on the canvas has to follow a node of the scene, so its centre is compared with
    // the point where the camera shows that node, to within one unit.
    const Vector2 place(Camera::Main()->WorldToScreen(FindNode("Caption")->Position()));
    EXPECT_LT(glm::distance(FindNode("Canvas")->Find("Name")->Rect()->WorldRect().Center(), place), 1);

    auto* slider = FindFirst<Slider>();
    const float usual = slider->Value();
    EXPECT_EQ(usual, 0.05f);
    // The slider has to set both the value that the code reads and the one for the shaders. Both
    // are global and can outlast the scene, so the usual value is put back at the end; otherwise
    // 0.25 could reach later tests in the same process.
    slider->SetValue(0.25f);
    EXPECT_EQ(ShaderManager::COMPARE_IO_COLOR_DELTA, 0.25f);
    EXPECT_EQ(Material::GlobalFloat("_CompareColorDelta"), 0.25f);
    slider->SetValue(usual);
}
