// What structures wear in each display state, and the overlays on top of it.
#include "BodyWorld.h"
#include "body/looks/ColorStyle.h"
#include "body/looks/EnvironmentStyleManager.h"
#include "body/looks/Flickering.h"
#include "body/looks/HighlightRenderer.h"
#include "body/looks/PassingView.h"
#include "body/looks/QualityManager.h"
#include "body/looks/ShaderManager.h"
#include "body/looks/Sight.h"
#include "common/SettingsStore.h"
#include "common/UserManager.h"
#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/app/Clock.h"
#include "engine/io/Settings.h"
#include "support/TestPicture.h"

using namespace atlas;
using engine::Color;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using MaterialType = ShaderManager::MaterialType;

namespace {

// Puts structures into display states and compares the materials they end up with. A test changes
// a look through Set, a structure's own methods or a manager, lets time pass with Step where
// something moves, and reads the outcome through Worn or Material. Material takes a slot number,
// and the slots follow a fixed order: the base, then colour, selection, parts and paint, as far as
// they are present. The later tests cover palettes, highlights and quality, and the last one
// checks highlights by the pixels of a drawn picture.
class LooksTest : public BodyWorld {
protected:
    // Uses at(), so a missing slot throws instead of reading past the end. The reference is good
    // while something still holds the material, so it should be fetched again after a change of
    // state.
    static const engine::Material& Material(const std::string& id, std::size_t index) {
        return *Find(id)->GetRenderer()->SharedMaterials().at(index);
    }
    void WriteTexture(const std::string& path) const {
        const engine::Path file = DataFolder() / "assets" / (path + ".png");
        // The folder is made first, because the path may lead into one that does not exist yet.
        engine::Files::MakeFolder(file.parent_path());
        engine::Files::Write(file, engine::Image(2, 2, {10, 20, 30, 255}).EncodePng());
    }
    // The part has no row in the database, its colour is all that a test gives it.
    static SkeletalPartPtr Part(const std::string& color) {
        auto part = std::make_shared<SkeletalPartHierarchy>();
        part->SetColorHex(color);
        return part;
    }
};

}  // namespace

TEST_F(LooksTest, ASelectedColouredStructurePulsesHoweverTheLastOneEnded) {
    engine::Clock::MarkSceneLoaded();
    for (const char* id : {"m. rectus", "m. sartorius"}) Find(id)->SetColorizedColor(Setter(), {1, 0, 0});
    Set("m. rectus", SelectionType::Selected);
    Step(5, 0.1f);  // between two beats, when nothing of the mark is seen
    // The first muscle leaves while its mark is at its faintest, and the second must not start
    // from that faint value and stay there.
    Set("m. rectus", SelectionType::Hide);
    UIStateManager::Instance().ChangeState(UIStateManager::Instance().CurrentState());
    Set("m. sartorius", SelectionType::Selected);
    float strongest = 0;
    // Slot 2 is the selection, above the base and the colour. One sample could fall between two
    // beats, so the strongest of 16 samples over 1.6 s is taken.
    for (int i = 0; i < 16; ++i) {
        Step(0.1f);
        strongest = std::max(strongest, Material("m. sartorius", 2).GetColor().a);
    }
    EXPECT_GT(strongest, 0.04f);
}

TEST_F(LooksTest, PassingViewsEndInAnyOrder) {
    const ModelObjectPtr femur = Find("femur");
    femur->SetColorizedColor(Setter(), {1, 0, 0});
    PassingView lower, upper;
    // The two views overlap: lower adds the parts, upper changes the base to faded, and both are
    // seen together.
    lower.ShowParts(*femur, SpecialSelection::PartOnly, Part("00FF00"));
    upper.Show(*femur, SelectionType::Fade);
    EXPECT_THAT(Worn("femur"), ElementsAre("fade'", "parts'"));
    // The view that began first ends first. It takes away the parts and leaves the fade of the
    // other alone.
    lower.End();
    EXPECT_THAT(Worn("femur"), ElementsAre("fade'"));
    // A faded structure has no colour slot, yet its colour is remembered and comes back once upper
    // ends.
    EXPECT_TRUE(Sight::LookOf(*femur).IsColorized());
    upper.End();
    EXPECT_THAT(Worn("femur"), ElementsAre("own", "colorize'"));
}

TEST_F(LooksTest, ABoneShowsAllThatIsAskedOfItAndReturns) {
    const ModelObjectPtr femur = Find("femur");
    // A copy of the list, taken before the first change. The last line compares the pointers in
    // it, so the very same materials have to return, not equal ones.
    const engine::MaterialList own = femur->GetRenderer()->SharedMaterials();
    Set("femur", SelectionType::Selected);
    EXPECT_THAT(Worn("femur"), ElementsAre("own'", "selected'"));
    // The queue is changed on a copy. The structure's own material keeps its -1, or the change
    // would outlast the selection.
    EXPECT_EQ(Material("femur", 0).Queue(), 2450);
    EXPECT_EQ(own[0]->Queue(), -1);

    // Colour is set after the selection but lies below it in the list: slots go by kind, not by
    // the order of the calls.
    femur->SetColorizedColor(Setter(), {1, 0, 0});
    femur->SetSpecialType(Setter(), Body(), SpecialSelection::PartOnly, Part("00FF00"),
                          {.colors = {{0, 1, 0}, {0, 0, 1}}});
    femur->SetPaint3dMaterial(Setter(), std::make_shared<engine::Material>("Regions", "paint"));
    EXPECT_THAT(Worn("femur"), ElementsAre("own'", "colorize'", "selected'", "parts'", "paint"));
    EXPECT_TRUE(Same(Material("femur", 1).GetColor(), {1, 0, 0, 0.5f}));  // as clear as the style wants it
    const engine::Material& parts = Material("femur", 3);
    // Highlighting is on, the rest of the bone is not shown, and the two colours passed in give a
    // count of 2.
    EXPECT_EQ(parts.Int("_ActiveHighlight"), 1);
    EXPECT_EQ(parts.Int("_ShowNonHighlightedRegions"), 0);
    EXPECT_EQ(parts.Int("_ShownColorsCount"), 2);
    EXPECT_EQ(engine::Material::GlobalFloat("_CompareColorDelta"), 0.1f);

    // One faded copy takes the place of base, colour and selection, so five slots become three. It
    // takes on the red of the colour, with an alpha of 44/255, about 0.17, in place of the 0.5 of
    // the material file.
    Set("femur", SelectionType::Fade);  // its parts stay restricted to these two
    EXPECT_THAT(Worn("femur"), ElementsAre("fade'", "parts'", "paint"));
    EXPECT_TRUE(Same(Material("femur", 0).GetColor(), {1, 0, 0, 44 / 255.0f}));
    EXPECT_EQ(Material("femur", 1).Int("_ShownColorsCount"), 2);
    // Selecting a faded structure keeps it faded: the state becomes SelectedFade and the single
    // base slot changes its colour, with no slot added.
    Set("femur", SelectionType::Selected);
    EXPECT_EQ(femur->GetSelectionType(), SelectionType::SelectedFade);
    EXPECT_TRUE(Same(Material("femur", 0).GetColor(), {0.2f, 0.4f, 0.9f, 0.5f}));  // in the colour of selected ones

    femur->ClearColorize(Setter());
    femur->SetPaint3dMaterial(Setter(), nullptr);
    // Leads back to Fade and not to Default, because the structure was faded before it was
    // selected.
    femur->Deselect(Setter(), Body());
    EXPECT_EQ(femur->GetSelectionType(), SelectionType::Fade);
    Set("femur", SelectionType::Default);
    EXPECT_EQ(femur->GetRenderer()->SharedMaterials(), own);
}

TEST_F(LooksTest, OnlyAuthorsSeeAreasThatNoRowNames) {
    // Three cases: a visible part in green, a part in blue with visibility 0, and a surface in
    // red.
    Run("INSERT INTO skeletal_hierarchy_parts (type, object_id, la, color, visibility) VALUES "
        "('part', 'femur', 'Caput', '00FF00', 1), ('part', 'femur', 'Collum', '0000FF', 0), "
        "('surface', 'femur', 'Facies', 'FF0000', 1)");
    const auto shown = [] {
        Find("femur")->SetSpecialType(Setter(), Body(), SpecialSelection::Parts);
        const engine::Material& parts = Material("femur", 1);
        std::vector<Color> colors = parts.Colors("_ShownColors");
        // The array in the material may be longer than the part in use, so it is cut to the count
        // that goes with it.
        colors.resize(static_cast<std::size_t>(parts.Int("_ShownColorsCount")));
        return colors;
    };
    // The blue of the invisible part and the red of the surface are missing. NullColor stands in
    // the list as a colour of its own.
    EXPECT_THAT(shown(), ElementsAre(Color{0, 1, 0}, NullColor));
    // Makes the current user an administrator. The same call then yields a count of 0, which
    // leaves the list empty.
    engine::Settings::SetText("Administrators", UserManager::CurrentUser().Name);
    EXPECT_THAT(shown(), IsEmpty()) << "no limit";
}

TEST_F(LooksTest, EverythingThatAStructureIsMadeOfIsDressed) {
    engine::Node* dens = root->Find("skeletal/dens");
    engine::Node* meshes = engine::Node::Create("meshes", dens);
    // Takes away the renderer on the node itself, so the structure consists of nothing but the
    // meshes below it. This happens before Find first asks for the body.
    dens->Get<engine::MeshRenderer>()->Destroy();
    const auto add = [&](const std::shared_ptr<engine::Mesh>& mesh, std::initializer_list<const char*> names) {
        auto* renderer = engine::Node::Create("mesh", meshes)->Add<engine::MeshRenderer>();
        engine::MaterialList materials;
        for (const char* name : names) materials.push_back(std::make_shared<engine::Material>("Surface", name));
        renderer->SetMesh(mesh);
        renderer->SetMaterials(materials);
    };
    // One renderer with two materials and one with a single material, to tell apart what is done
    // per slot and what per renderer.
    add(engine::Mesh::Combine({{engine::Mesh::Cube()}, {engine::Mesh::Quad()}}, false), {"enamel", "dentin"});
    add(engine::Mesh::Cube(), {"pulp"});

    Set("dens", SelectionType::Selected);
    // The overlay is added once per renderer, after its own materials, so two of them appear and
    // not three.
    EXPECT_THAT(Worn("dens"), ElementsAre("enamel'", "dentin'", "selected'", "pulp'", "selected'"));
    Set("dens", SelectionType::Fade);
    // Fading replaces slot by slot: two and one make three.
    EXPECT_THAT(Worn("dens"), ElementsAre("fade'", "fade'", "fade'"));
    Set("dens", SelectionType::Default);
    Find("dens")->SetColorizedColor(Setter(), {1, 0, 0});
    // Colour alone leaves the own materials in place without a copy, unlike a selection.
    EXPECT_THAT(Worn("dens"), ElementsAre("enamel", "dentin", "colorize'", "pulp", "colorize'"));
    Find("dens")->ClearColorize(Setter());
    EXPECT_THAT(Worn("dens"), ElementsAre("enamel", "dentin", "pulp"));
}

TEST_F(LooksTest, AnOpenedHeartShowsItsInsideInEveryState) {
    const ModelObjectPtr opened = Find("sternum");
    // Set when the body already exists, so the value has to be read at the time of dressing. The
    // base copy and each overlay must take it over, or the inside would be missing in one of the
    // layers.
    opened->OriginalMaterial.front()->SetInt("_Cull", 0);
    opened->SetColorizedColor(Setter(), {1, 0, 0});
    Set("sternum", SelectionType::Selected);
    opened->SetSpecialType(Setter(), Body(), SpecialSelection::Parts);
    EXPECT_THAT(Worn("sternum"), ElementsAre("own'", "colorize'", "selected'", "parts'"));
    const auto showBothSides = [] {
        for (const auto& material : Find("sternum")->GetRenderer()->SharedMaterials())
            EXPECT_EQ(material->Int("_Cull"), 0) << material->Name();
    };
    showBothSides();
    Set("sternum", SelectionType::Fade);
    showBothSides();
    // The fade of the sternum must not pass its setting on to that of another bone.
    Set("femur", SelectionType::Fade);  // keeps one side
    EXPECT_EQ(Material("femur", 0).Int("_Cull"), 2);
}

TEST_F(LooksTest, StructuresInTheSameStateShareTheirMaterials) {
    for (const char* muscle : {"m. rectus", "m. sartorius", "m. sartorius_CLONED"}) Set(muscle, SelectionType::Fade);
    // Compares addresses: it has to be one object, not two that look alike.
    EXPECT_EQ(&Material("m. rectus", 0), &Material("m. sartorius", 0));
    const int count = engine::Material::LiveCount();
    // The hue runs from 0 to 599/600, so each round asks for another colour. The cast matters,
    // since i / 600 in whole numbers would be 0 throughout. Fewer than ten more materials may be
    // alive afterwards, so those of earlier colours have to be released.
    for (int i = 0; i < 600; ++i)  // while somebody drags through the colours
        Find("m. rectus")->SetColorizedColor(Setter(), Color::FromHSV(static_cast<float>(i) / 600, 1, 1));
    EXPECT_LT(engine::Material::LiveCount(), count + 10);
}

TEST_F(LooksTest, PanelsPutOneMaterialInPlaceOfAnother) {
    ShaderManager& shaders = ShaderManager::Instance();
    // Unknown in place of a type means no overlay at all. The base is still turned into a copy, as
    // own' shows.
    shaders.AddOverrideForMaterialType(MaterialType::Selected, MaterialType::Unknown);
    shaders.AddOverrideForMaterialType(MaterialType::Fade, MaterialType::Fade3);
    Set("femur", SelectionType::Selected);
    Set("sternum", SelectionType::Fade);
    EXPECT_THAT(Worn("femur"), ElementsAre("own'"));
    EXPECT_THAT(Worn("sternum"), ElementsAre("fade3'"));
    shaders.RemoveOverrideForMaterialType(MaterialType::Selected);
    shaders.RemoveOverrideForMaterialType(MaterialType::Fade);
    // Dressed again after the overrides are gone, and the overlay is back.
    Set("femur", SelectionType::Selected);
    EXPECT_THAT(Worn("femur"), ElementsAre("own'", "selected'"));
}

TEST_F(LooksTest, ForaminaComeAndGoWithTheirBone) {
    // Added before the first Find, so the openings are part of the body when it is built. The row
    // below writes their names with underscores where the nodes have spaces.
    AddSystem("skeletal_foramen", {"foramen nutricium 1", "foramen nutricium 2"});
    Run("INSERT INTO skeletal_hierarchy_parts (id, object_id, la, type, external_objects, visibility) VALUES "
        "(5, 'femur', 'Foramen nutricium', 'foramen', 'foramen_nutricium_1,foramen_nutricium_2', 1)");
    const auto opening = HierarchyWrapper::Instance().GetSkeletalHierarchy().GetPartsAndSurfaces("femur").at(0);
    const ModelObjectPtr right = Find("femur_CLONED");
    // The row lists two openings for one bone, and the mirrored femur gets the second of them.
    EXPECT_THAT(Ids(right->GetSkeletalExternalObjects(Body())), ElementsAre("foramen nutricium 2"));
    right->SetSpecialType(Setter(), Body(), SpecialSelection::Foramen, opening);
    EXPECT_THAT(Worn("foramen nutricium 2"), ElementsAre("foramen'", "chosen foramen"));
    EXPECT_FALSE(Find("foramen nutricium 1")->IsSelected());
    // The bone returns to its own material, but its opening keeps the plain foramen material and
    // not the one it was built with.
    right->SetSpecialType(Setter(), Body(), SpecialSelection::Default);
    EXPECT_THAT(Worn("foramen nutricium 2"), ElementsAre("foramen"));
    EXPECT_THAT(Worn("femur_CLONED"), ElementsAre("own"));
}

TEST_F(LooksTest, AStyleBringsItsMaterialsAndTheirTextures) {
    // The general bone material, one that the style Ink replaces, and a fade with a queue of its
    // own by which it can be recognised.
    WriteAsset("skeleton/Materials/bone.material", R"({ "shader": "Surface" })");
    WriteAsset("styles/Ink/skeleton/Materials/bone.material", R"({ "shader": "Custom/Base Outline" })");
    WriteAsset("styles/Ink/skeleton/Materials/fade.material", R"({ "shader": "Surface", "queue": 3001 })");
    for (const std::string bone : {"sternum", "femur", "dens"}) WriteTexture("skeleton/albedo/" + bone + "-tex");
    // Just the femur has this second texture, so the keyword tested below may appear there and not
    // on the sternum.
    WriteTexture("skeleton/specular/femur-spe");
    auto* plain = engine::Node::Create("Plain")->Add<EnvironmentStyle>();
    auto* ink = engine::Node::Create("Ink on paper")->Add<EnvironmentStyle>();
    ink->StyleName = "Ink";
    // Faded before the style changes, to show that a structure in another state than Default is
    // dressed anew as well.
    Set("dens", SelectionType::Fade);

    EnvironmentStyleManager::ChangeStyle(*plain, false);
    // The name joins the material bone and the texture femur, both taken from the hierarchy row.
    EXPECT_THAT(Worn("femur"), ElementsAre("bone--femur"));
    // Both sides hold the same material objects, not two sets of them.
    EXPECT_EQ(Find("femur")->OriginalMaterial, Find("femur_CLONED")->OriginalMaterial);
    EXPECT_EQ(Material("femur", 0).GetTexture()->Name(), "femur-tex");
    EXPECT_TRUE(Material("femur", 0).HasKeyword("_SPECGLOSSMAP"));
    EXPECT_FALSE(Material("sternum", 0).HasKeyword("_SPECGLOSSMAP"));
    EXPECT_EQ(Material("dens", 0).GetTexture()->Name(), "dens-tex");
    EXPECT_THAT(Worn("m. rectus"), ElementsAre("own"));  // its material is missing

    EnvironmentStyleManager::ChangeStyle(*ink, false);
    // The name of the node is stored, not StyleName, which is just Ink.
    EXPECT_EQ(SettingsStore::GetStyleName(), "Ink on paper");
    EXPECT_TRUE(Material("femur", 0).HasKeyword("_ASYM_ON"));
    EXPECT_EQ(Material("femur", 0).GetTexture()->Name(), "femur-tex");
    EXPECT_EQ(Material("dens", 0).Queue(), 3001);
    // The selection falls back on the general folder of the skeleton, while the base stays that of
    // the style.
    Set("femur", SelectionType::Selected);  // the style has no such material of its own
    EXPECT_THAT(Worn("femur"), ElementsAre("bone--femur'", "selected'"));
}

TEST_F(LooksTest, ColouredStructuresPulseWhileTheyAreSelected) {
    engine::Clock::MarkSceneLoaded();
    Find("femur")->SetColorizedColor(Setter(), {1, 0, 0});
    Set("femur", SelectionType::Selected);
    Set("sternum", SelectionType::Selected);
    std::vector<float> alphas;
    // The step stands in the loop header, so the samples are taken at 0, 0.25, 0.5 and 0.75 s.
    for (int i = 0; i < 4; ++i, Step(0.25f)) alphas.push_back(Material("femur", 2).GetColor().a);
    // The faintest sample has to lie below 60 percent of the strongest: with 0.5 at the top, below
    // 0.3.
    EXPECT_LT(*std::min_element(alphas.begin(), alphas.end()), 0.6f * *std::max_element(alphas.begin(), alphas.end()));
    // Without a colour the selection sits in slot 1 and keeps the 0.5 of the material file.
    EXPECT_EQ(Material("sternum", 1).GetColor().a, 0.5f);

    // Holds on to the material, so it can still be watched when the femur no longer wears it.
    const auto pulsing = Find("femur")->GetRenderer()->SharedMaterials()[2];
    Set("femur", SelectionType::Default);
    UIStateManager::Instance().ChangeState(UIStateManager::Instance().CurrentState());
    const Color color = pulsing->GetColor();
    Step(0.3f);
    EXPECT_EQ(pulsing->GetColor(), color);
}

TEST_F(LooksTest, APaletteFollowsTheGroups) {
    // Both muscles share the first two groups and differ in the third, which is their own id. The
    // mirrored one has no row but must get the colour of its counterpart.
    Run("UPDATE hierarchy_muscular SET hierarchy1 = 'trunk', hierarchy2 = 'Back', hierarchy3 = object_id");
    ColorStyle style;
    EXPECT_EQ(style.GetColor(*Find("m. sartorius")), style.GetColor(*Find("m. sartorius_CLONED")));
    EXPECT_NE(style.GetColor(*Find("m. sartorius")), style.GetColor(*Find("m. rectus")));
    EXPECT_EQ(style.GetColor(*Find("sternum")), NullColor);  // in no group below the first
}

TEST_F(LooksTest, HighlightsAreCountedAndPooled) {
    HighlightRenderer& highlights = HighlightRenderer::Instance();
    engine::Node* femur = Find("femur")->SceneNode();
    const auto first = highlights.Add(femur, {0.72f, 0.9f, 0.72f, 0.5f}), second = highlights.Add(femur, {1, 0, 0, 1});
    EXPECT_TRUE(Same(first->Outline, {1.2f, 1.2f, 1.2f, 1}));  // paler, and brighter than white
    // Two highlights in use at the same time on one node must not share a material.
    EXPECT_NE(first->Material, second->Material);
    highlights.Remove(femur, first);
    // The second removal must do nothing. If it put the material into the pool again, third and
    // fourth would both receive it, which the checks below rule out.
    highlights.Remove(femur, first);
    const auto third = highlights.Add(femur, {0, 1, 0, 1}), fourth = highlights.Add(femur, {0, 1, 0, 1});
    EXPECT_EQ(third->Material, first->Material);
    EXPECT_NE(fourth->Material, first->Material);
    for (const auto& each : {second, third, fourth}) highlights.Remove(femur, each);
    EXPECT_TRUE(highlights.IsHightlightRendering(femur));  // until all of it is removed
    // Called without a single highlight, it clears the node as a whole.
    highlights.Remove(femur);
    EXPECT_FALSE(highlights.IsHightlightRendering(femur));
    EXPECT_EQ(&HighlightRenderer::Instance(), &highlights);
}

TEST_F(LooksTest, QualityFollowsTheDeviceUntilTheUserChooses) {
    using enum engine::PlatformKind;
    // Linux gets Extreme and iOS High with the same 1000 MB, while on Android the memory decides
    // between the two levels.
    const struct {
        engine::PlatformKind platform;
        int memory;
        QualityLevel level;
    } cases[] = {{Linux, 1000, QualityLevel::Extreme},
                 {IOS, 1000, QualityLevel::High},
                 {Android, 2048, QualityLevel::VeryLow},
                 {Android, 3000, QualityLevel::High}};
    for (const auto& each : cases) {
        engine::Device::SetFacts({.platform = each.platform, .memoryMegabytes = each.memory});
        EXPECT_EQ(QualityManager::GetQuality(), each.level);
    }
    WriteAsset("Quality/Quality Setup.json",
               R"({ "_levels": [{ "Level": 0, "TextureLimit": 1, "ModelScene": "small_scene" }] })");
    QualityManager::SetQuality(QualityLevel::Low);
    EXPECT_EQ(QualityManager::GetQuality(), QualityLevel::Low);
    EXPECT_EQ(QualityManager::GetModelSceneName(), "small_scene");
    // The device facts left by the loop would give High, so Low after the restart can only come
    // from the stored choice.
    Restart();
    EXPECT_EQ(QualityManager::GetQuality(), QualityLevel::Low);
}

using HighlightPicture = TestPicture;

TEST_F(HighlightPicture, OverlaysLieOnTheMeshAndOutlinesAroundIt) {
    // Black, so red in the picture comes from the highlight alone. It writes depth, so the cube in
    // front can hide the one behind.
    const auto black = Flat({0, 0, 0, 1});
    black->SetInt("_ZWrite", 1);
    black->SetQueue(2000);
    engine::MeshRenderer* cube = AddMesh(engine::Mesh::Cube(), {0, 0, 0});
    cube->SetMaterial(black);
    AddMesh(engine::Mesh::Cube(), {0.4f, 0, -2})->SetMaterial(black);  // hides the cube's right half
    HighlightRenderer& highlights = HighlightRenderer::Instance();
    const struct {
        HighlightRenderer::Overlay overlay;
        int covered;  // how red the hidden half is
    } cases[] = {{HighlightRenderer::Plain, 0}, {HighlightRenderer::Always, 255}, {HighlightRenderer::SeeThrough, 115}};
    // The first pixel lies on the open half and is red in each mode, the second on the hidden half
    // tells the modes apart. The highlight has no green, so green above the cube comes from the
    // paler outline.
    for (const auto& each : cases) {
        highlights.Add(cube->GetNode(), {1, 0, 0, 1}, each.overlay);
        Step();
        EXPECT_EQ(At(188, 150).r, 255);
        EXPECT_NEAR(At(205, 150).r, each.covered, 2) << each.overlay;
        EXPECT_GT(At(190, 164).g, 60) << "no pale line above the cube";
        // Removed after each round, or the overlays of two modes would add up.
        highlights.Remove(cube->GetNode());
    }
    highlights.Add(cube->GetNode(), {1, 0, 0, 1});
    // The highlight is still registered, but a node that is switched off must not show it.
    cube->GetNode()->SetActive(false);
    Step();
    EXPECT_EQ(At(188, 150).r, 0);
    // The node goes while its highlight exists, and the next frame has to cope with that.
    cube->GetNode()->Destroy();
    Step();
}
