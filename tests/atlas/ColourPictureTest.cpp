// What is seen of a structure while its colour is chosen.
#include <set>

#include "body/filters/BodySystemLayersHelper.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Screen.h"
#include "interaction/SceneCommands.h"
#include "interaction/selection/Selector.h"
#include "state/UIStateManager.h"
#include "support/AtlasProgram.h"

using namespace atlas;

namespace {

struct ColourPictureTest : AtlasProgram {
    // The tests below judge pixels, so the program has to draw real frames at a known size.
    ColourPictureTest() : AtlasProgram(OffScreen(1280, 800)) {}

    // Pixels around the middle of the structure.
    struct Seen {
        int red = 0, green = 0;
    };
    // Counts clearly red and clearly green pixels in a square around the projected middle of the
    // structure. Size is its side, so 60 gives 3600 pixels. The whole square should lie on the
    // screen.
    template <int Size>
    static Seen Look(const ModelObject& structure) {
        const engine::Vector2 middle = GlobalState::MainCamera()->WorldToScreen(structure.WorldBoundsCenter());
        const engine::Image picture = engine::Screen::Read({middle.x - Size / 2, middle.y - Size / 2, Size, Size});
        Seen seen;
        for (int i = 0; i < Size * Size; ++i) {
            const engine::Color32 pixel = picture.At(i % Size, i / Size);
            // Compares channels with each other, so that grey or white counts as neither at
            // whatever brightness: (200, 100) is red, (200, 150) is not. The sums are made as int
            // and don't wrap at 255.
            seen.red += pixel.r > pixel.g + 80;
            seen.green += pixel.g > pixel.r + 40;
        }
        return seen;
    }
    static engine::Color32 PixelAt(engine::Vector3 world) {
        const engine::Vector2 place = GlobalState::MainCamera()->WorldToScreen(world);
        return engine::Screen::Read({place.x, place.y, 1, 1}).At(0, 0);
    }
    static engine::Color32 PixelOn(const ModelObject& structure) { return PixelAt(structure.WorldBoundsCenter()); }
};

}  // namespace

TEST_F(ColourPictureTest, RedStaysRedAndTheSelectionIsSeenThroughAWholePulse) {
    Open();
    const ModelObjectPtr femur = Structure("femur");
    BodyModelManager::Instance().GetSelector()->DoSelect({femur});
    UIStateManager::Instance().ClickedOnColorize();
    Settle();
    femur->SetColorizedColor(ModelObjectMaterialSetter::Instance(), {1, 0, 0});
    femur->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::Default);
    Step(0.27f);
    // The measure for what follows: the red seen while the structure is coloured but not selected.
    const int whole = Look<60>(*femur).red;
    EXPECT_GT(whole, 300);
    for (const SelectionType type : {SelectionType::Selected, SelectionType::SelectedFade}) {
        femur->SetSelectionType(ModelObjectMaterialSetter::Instance(), type);
        // Six looks 0.27 s apart cover about 1.6 s of the pulse, so neither its brightest nor its
        // darkest moment can hide the colour or the selection for long.
        for (int moment = 0; moment < 6; ++moment) {
            Step(0.27f);
            const Seen seen = Look<60>(*femur);
            // Multiplies before dividing, as 4 / 5 alone would be 0 in whole numbers. With 300 red
            // pixels before, more than 240 must remain.
            EXPECT_GT(seen.red, whole * 4 / 5) << moment;
            EXPECT_GT(seen.green, 10) << moment;
        }
    }
}

TEST_F(ColourPictureTest, ASelectedStructureIsSeenThroughWhatCoversIt) {
    Open();
    const ModelObjectPtr brain = Structure("thalamus");
    BodyModelManager::Instance().GetSelector()->ClickedOn(brain, {.forceToSelect = true});
    Settle();
    EXPECT_GT(Look<300>(*brain).green, 300) << "its outline";
    const engine::Color32 filled = PixelOn(*brain);
    BodyModelManager::Instance().GetSelector()->DoDeselect({brain});
    Settle();
    // With the selection gone no green may be left, which proves that the green counted before
    // came from it and not from the body.
    EXPECT_EQ(Look<300>(*brain).green, 0);
    const engine::Color32 bone = PixelOn(*brain);
    // Compares how far green exceeds red in the same place, with and without the selection. A
    // pixel that merely became brighter in both channels would not pass.
    EXPECT_GT((filled.g - filled.r) - (bone.g - bone.r), 20) << "it is greener than the bone before it";
}

TEST_F(ColourPictureTest, FadedSkinIsNoDarkerWhereOneSexHasAMeshOfItsOwn) {
    Open();
    SceneCommands::ChangeSex(Sex::Female);
    // An empty list shows no layer, so no bones behind the faded skin change the pixels.
    BodySystemLayersHelper::ShowLayers(BodySystemsType::Skeletal, {});
    BodySystemLayersHelper::ShowLayers(BodySystemsType::Integumentary, {1});
    const ModelObjectPtr skin = Structure("cutis");
    skin->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::SelectedFade);
    // Without this light the two places compared below are not shaded differently merely because
    // the surface turns.
    engine::FindFirst<engine::Light>()->SetIntensity(0);  // it falls aslant
    Settle();
    const engine::Ref<engine::Node> breast = skin->MeshesOfOneSex().at("cutis mammae");
    const engine::Vector3 middle = breast->Get<engine::MeshRenderer>()->WorldBounds().center;
    // The second point lies 18 units lower. If the common skin were also drawn behind the separate
    // mesh, two faded layers would add up there and the red values would differ by more than 12.
    EXPECT_NEAR(PixelAt(middle).r, PixelAt(middle - engine::Vector3(0, 18, 0)).r, 12);
}

TEST_F(ColourPictureTest, EachMeshOfTheColouredSkinKeepsItsOwnRelief) {
    Open();
    BodySystemLayersHelper::ShowLayers(BodySystemsType::Integumentary, {1});
    const ModelObjectPtr skin = Structure("cutis");
    skin->SetColorizedColor(ModelObjectMaterialSetter::Instance(), {1, 0, 0});
    // Holds pointers, so a relief shared by several meshes counts once. More than 3 at the end
    // shows that the meshes really differ and that the comparison in the loop says something.
    std::set<std::shared_ptr<engine::Texture>> reliefs;
    for (const auto& renderer : skin->GetRenderers()) {
        const engine::MaterialList worn = renderer->SharedMaterials();
        // Must stop the test, since the second material is read next.
        ASSERT_EQ(worn.size(), 2) << "its own, and the colour over it";
        EXPECT_EQ(worn[1]->GetTexture("_BumpMap"), worn[0]->GetTexture("_BumpMap")) << renderer->GetNode()->Name();
        reliefs.insert(worn[1]->GetTexture("_BumpMap"));
    }
    EXPECT_GT(reliefs.size(), 3);
}
