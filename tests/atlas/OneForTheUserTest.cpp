// What is one for the user is one for the program, whatever filters his view at that moment.
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "annotation/pins/PinManager.h"
#include "body/filters/BodySystemLayersHelper.h"
#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "engine/render/MeshRenderer.h"
#include "support/UserScene.h"

using namespace atlas;
using testing::IsEmpty;

namespace {

// The name appears in the messages of failed checks. A plain function pointer takes lambdas
// without captures, so a deed finds what it works on in the shared scene.
struct Deed {
    const char* name;
    void (*happens)();
};

// Plays the same deed twice, once freely and once under a filter that is lifted afterwards, and
// compares the two scenes. Begin() gives both runs the same start; without it a deed would build
// on what the one before left behind.
struct OneForTheUserTest : WithUserScene {
    static BodyModelManager& Body() { return BodyModelManager::Instance(); }

    // Locks the regions that contain the structure, except those of the right side, so a paired
    // structure keeps its left region or a middle one.
    static void Lock(std::string_view id) {
        auto& regions = RegionObjectDataManager::Instance();
        for (const RegionPtr& region : regions.GetRegionsForObjectId(id))
            if (region->Position != BodyObjectPosition::Right) regions.LockRegion(*region);
        Body().RefreshRegionVisibility();
        Settle();
    }
    // Clears the whole lock, whatever was locked before, and not just the regions of the last
    // Lock().
    static void Unlock() {
        RegionObjectDataManager::Instance().ClearLockedRegions();
        Body().RefreshRegionVisibility();
        Settle();
    }
    // Paints the selection grey. The data holds the state before as well as after, with NullColor
    // for no colour of its own. An empty selection makes no action.
    static void Colour() {
        const ModelObjectList& selected = Body().SelectedObjects();
        SceneActionData data;
        data.previous = {{true}, {NullColor}};
        data.current = {{true}, {{0.5f, 0.5f, 0.5f, 1}}};
        if (!selected.empty())
            BodySceneActionController::Instance().MakeAction(SceneAction::Colorize, selected, true, nullptr,
                                                             std::make_shared<const SceneActionData>(data));
    }
    // Works as a switch: a second press brings the others back, on which the deed "hide others,
    // and back" relies.
    static void HideOthers() { Press(&SelectPanelController::OnHideAllOthersClick); }
    static void FadeOthers() { Press(&SelectPanelController::OnFadeOthersClick); }

    // The later ones count on those before.
    static inline const Deed Deeds[] = {
        {"fade others", &FadeOthers},
        {"hide others", &HideOthers},
        {"hide others, and back", [] { HideOthers(), HideOthers(); }},
        {"fade others, and undo", [] { FadeOthers(), Undo(); }},
        {"fade", [] { Press(&SelectPanelController::OnFadeClick); }},
        {"hide", [] { Press(&SelectPanelController::OnHideClick); }},
        {"colour", &Colour},
        {"isolate", [] { Isolate(), Isolate(); }},
    };

    // The layers are opened after the reset and the change of sex, so that the bladder and the
    // skin can be tapped like the femur. The muscles are not among them.
    static void Begin() {
        SceneCommands::ResetAllEnvironment();
        SceneCommands::ChangeSex(Sex::Female);
        for (const BodySystemsType system :
             {BodySystemsType::Urogenital, BodySystemsType::Integumentary, BodySystemsType::Connective})
            BodySystemLayersHelper::ShowLayers(system, {1});
        Settle();
    }
    // The order matters: the structure is selected first, then the filter comes, the deed happens
    // under it, and the filter is lifted before the scene is read. What is compared is thus what
    // the deed left behind and not what the filter hides.
    static UserScene::Entries SceneAfter(const Deed& deed, std::string_view structure, const Deed& filter,
                                         void (*lift)()) {
        Begin();
        Tap(structure);
        filter.happens();
        // If the filter dropped the selection, the deed would have nothing to act on, and the
        // comparison would say little.
        EXPECT_FALSE(Body().SelectedObjects().empty()) << structure;
        deed.happens();
        lift();
        Settle();
        UserScene::Entries scene = UserScene::Now();
        // The selection itself is left out of the comparison; the remaining entries have to agree.
        scene.erase("selected");
        return scene;
    }
};
ON_BOTH_LAYOUTS(OneForTheUserTest);

}  // namespace

TEST_P(OneForTheUserTest, AnActionDoesUnderAFilterWhatItDoesWithoutOne) {
    Open();
    // A filter that does nothing. Its function serves as the lift too, so the reference takes the
    // same path as the filtered runs.
    const Deed free{"nothing", [] {}};
    // Each filter comes with the step that takes it away. The lift has to lead back to the female
    // body with no lock, as Begin() leaves it.
    const std::pair<Deed, void (*)()> filters[] = {
        {{"a locked region", [] { Lock("femur"); }}, &Unlock},
        {{"the other sex", [] { SceneCommands::ChangeSex(Sex::Male); }}, [] { SceneCommands::ChangeSex(Sex::Female); }},
    };
    for (const char* structure : {"femur", "vesica urinaria", "cutis"})
        for (const Deed& deed : Deeds) {
            // The reference is made once for a structure and a deed and used for both filters:
            // three structures and eight deeds make 24 references and 48 filtered runs.
            const UserScene::Entries expected = SceneAfter(deed, structure, free, free.happens);
            for (const auto& [filter, lift] : filters)
                EXPECT_THAT(UserScene::Difference(expected, SceneAfter(deed, structure, filter, lift)), IsEmpty())
                    << deed.name << " of " << structure << " under " << filter.name;
        }
}

// A layer that is off has no part in what happens meanwhile.
TEST_P(OneForTheUserTest, LayersThatAreOffStayOffAndComeBackAsTheyAre) {
    Open();
    for (const Deed& deed : Deeds) {
        Begin();
        Tap("femur");
        deed.happens();
        EXPECT_FALSE(IsShown("m. sartorius")) << deed.name;
        // The layer with the sartorius is opened after the deed. Deeds such as "hide others" must
        // not have marked the muscle while it was off, so it comes back visible and with its
        // default look.
        BodySystemLayersHelper::ShowLayers(BodySystemsType::Muscular, {5});
        Settle();
        EXPECT_TRUE(IsShown("m. sartorius")) << deed.name;
        EXPECT_EQ(Structure("m. sartorius")->GetSelectionType(), SelectionType::Default) << deed.name;
    }
}

TEST_P(OneForTheUserTest, TheSkinIsOneStructureOfWhichEachSexHasItsOwnMeshes) {
    Open();
    Begin();
    ModelObjectList skin = Body().GetBodyModel().FindBodySystem(BodySystemsType::Integumentary)->RelatedModelObjects();
    // Works on a copy of the list, so the body system keeps its objects. What remains are the
    // final structures, and the skin must be the only one.
    std::erase_if(skin, [](const ModelObjectPtr& object) { return !object->IsFinalBodyObject(); });
    EXPECT_EQ(skin, ModelObjectList{Structure("cutis")});
    const std::pair<Sex, std::vector<std::string>> meshes[] = {
        {Sex::Female, {"cutis coxae", "cutis faciei", "capilli", "cutis mammae", "cutis mammae_CLONED"}},
        {Sex::Male,
         {"cutis faciei masculinae", "capilli masculini", "cutis mammae masculinae", "cutis mammae masculinae_CLONED",
          "cutis penis et scroti"}}};
    for (const auto& [sex, own] : meshes) {
        SceneCommands::ChangeSex(sex);
        // Goes through the meshes of both sexes for the sex just set: its own must be shown, those
        // of the other hidden.
        for (const auto& [other, names] : meshes)
            for (const std::string& name : names) EXPECT_EQ(IsShown(name), sex == other) << name;
        // A click on one mesh has to select the whole skin. The selection is cleared afterwards,
        // so the second sex does not pass on account of the first.
        Body().GetSelector()->ClickedOn(skin.front()->MeshesOfOneSex().at(own.front()).Get(), nullptr);
        Settle();
        EXPECT_EQ(Body().SelectedObjects(), skin);
        Body().GetSelector()->DeselectAllObjects();
    }
}

TEST_P(OneForTheUserTest, OlderEPostersSpeakOfPiecesOfTheSkin) {
    Open();
    Begin();
    const std::string piece = "cutis mammae_CLONED";
    const engine::Ref<engine::Node> mesh = Structure("cutis")->MeshesOfOneSex().at(piece);
    // The centre of the mesh in its own space, from which the expected places of label and pin are
    // worked out below.
    const engine::Vector3 offset(1, 2, 0),
        middle = mesh->Get<engine::MeshRenderer>()->SharedMesh()->LocalBounds().center;
    // Starts from a bookmark of the present scene and adds entries that name a mesh where today
    // the structure is named.
    Bookmark older = BookmarkFactory::CreateBookmarkOfWhatLasts(Body().GetBodyModel());
    for (Bookmark::ModelObjectState& state : older.objectStates)
        if (state.objectId == "cutis") state.color = SomaColor(engine::Color(0.5f, 0.5f, 0.5f, 1));
    // This entry has no colour. It must not take away the grey that the entry for the whole skin
    // has just been given.
    older.objectStates.push_back({.objectId = piece});
    older.labelStates.push_back({.text = "Areola", .anchorId = piece, .anchorOffset = offset});
    older.arrangement->pins.push_back(
        {.structure = piece, .position = middle, .rotation = engine::Quaternion(1, 0, 0, 0)});
    SceneCommands::LoadFromBookmark(older);
    Settle();
    EXPECT_TRUE(Structure("cutis")->IsColorized());
    const std::vector<LabelView*> labels = LabelManager::Instance().GetAllLabels();
    ASSERT_EQ(labels.size(), 1u);
    EXPECT_EQ(labels.front()->ModelAnchor(), Structure("cutis"));
    // The offset is taken from the centre of the piece: a centre of (10, 20, 5) gives the point
    // (9, 18, 5). Both points are compared in world space, since the label now hangs on the
    // structure and not on the mesh.
    EXPECT_LT(glm::distance(labels.front()->AnchorPoint(), mesh->PointToWorld(middle - offset)), 0.01f);
    const std::vector<Bookmark::PinState> pins = PinManager::Instance()->Snapshot();
    ASSERT_EQ(pins.size(), 1u);
    EXPECT_EQ(pins.front().structure, "cutis");
    // The pin's position was given in the space of the mesh and has to come back in that of the
    // structure. The numbers may differ, but the place in the world must not.
    EXPECT_LT(glm::distance(Structure("cutis")->SceneNode()->PointToWorld(pins.front().position.GetVector3()),
                            mesh->PointToWorld(middle)),
              0.01f);
}

// The first one after a start: what follows the lock later has to follow it now.
TEST_P(OneForTheUserTest, AnIsolationBringsItsCompanionsFromOutsideALock) {
    const std::pair<const char*, const char*> cases[] = {
        {"platysma", "vertebra cervicalis iv"}, {"m. biceps brachii", "femur"}, {"mandibula", "femur"}};
    // Returns the names of the final structures that are active after the isolation. They come in
    // the order of ModelObjects, so two results can be compared as they are.
    const auto isolated = [](std::string_view id) {
        Tap(id);
        Isolate();
        std::vector<std::string> shown;
        for (const auto& [name, object] : Body().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && object->SceneNode()->ActiveInHierarchy()) shown.push_back(name);
        return shown;
    };
    for (const auto& [id, locked] : cases) {
        // Every case opens the atlas anew and ends with a restart, so the isolation under the lock
        // is the first one of its run.
        Open();
        Lock(locked);
        const std::vector<std::string> under = isolated(id);
        // The second press ends the isolation. Companions that lie outside the lock have to vanish
        // again, as the lock was suspended for them and not lifted.
        Isolate();
        for (const std::string& companion : under)
            if (companion != id && !Structure(companion)->IsVisibleInRegion())
                EXPECT_FALSE(IsShown(companion)) << companion << ", though the lock holds again";
        Unlock();
        // The same isolation without a lock must show the same structures in the same order.
        EXPECT_EQ(under, isolated(id)) << id;
        // Besides the structure itself at least two others must be shown; with no companions the
        // comparison would hold for the wrong reason.
        EXPECT_GT(under.size(), 2);
        Restart();
    }
}
