// Pictures of the sample body in each display state and style, to look at.
#include "body/SampleBody.h"
#include "body/filters/BodySystemLayersHelper.h"
#include "body/looks/HighlightRenderer.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/render/AmbientOcclusion.h"
#include "engine/render/QualitySettings.h"
#include "support/Folders.h"

using namespace atlas;
using namespace engine;

namespace {

// Renders the sample body off screen at 1000 by 1000 and writes PNG files to be judged by eye;
// nothing compares their pixels. SetUp brings the body into a common start, then each test changes
// looks, layers or camera and calls Save, which steps the world and captures it. Changes pile up
// within a test, so each picture depends on the steps before it. The DISABLED_ prefix makes
// GoogleTest skip the suite unless disabled tests are asked for.
class DISABLED_SamplePictures : public SampleBody {
protected:
    DISABLED_SamplePictures() : SampleBody(OffScreen(1000, 1000)) {}
    void SetUp() override {
        SampleBody::SetUp();
        Body();
        EnvironmentStyleManager::ChangeStyle(*SelectionTypes::Instance()->EnvironmentStyle, true);
        // Hands the body the position and rotation that it already has, so the reset does not ask
        // for another place; the last two fields stay empty.
        Manager().Reset({Manager().BodyModelNode()->Position(), Manager().BodyModelNode()->Rotation(), {}, {}});
        Step();
    }
    static void Save(const std::string& name) {
        // What the test has just changed needs a step of the world before the capture, so callers
        // need no Step of their own.
        Step();
        const Path folder = BuildFolder() / "pictures";
        Files::MakeFolder(folder);
        Screen::SavePng(folder / (name + ".png"));
    }
};

TEST_F(DISABLED_SamplePictures, Skeleton) { Save("body-skeleton"); }

TEST_F(DISABLED_SamplePictures, States) {
    // Find is dereferenced unchecked, so the id must exist in the atlas.
    const auto set = [&](const char* id, SelectionType type) { Body().Find(id)->SetSelectionType(Setter(), type); };
    set("femur", SelectionType::Selected);
    Save("body-selected");
    // Selected and hidden objects are passed over, as a new type would replace theirs: the femur
    // keeps Selected and stands out against the rest.
    for (const auto& [id, object] : Body().ModelObjects)
        if (object->IsFinalBodyObject() && !object->IsSelected() && !object->IsHidden())
            object->SetSelectionType(Setter(), SelectionType::FadeOthers);
    Save("body-fade-others");
    set("femur", SelectionType::SelectedFade);
    // The loop above has set the humerus to FadeOthers, so the next picture shows a colour on a
    // structure that was faded for others, beside a femur in SelectedFade.
    Body().Find("humerus")->SetColorizedColor(Setter(), {0.9f, 0.2f, 0.2f});
    Save("body-selected-fade");
    // Unlike the loop before, this one does not pass over selected objects, so the femur goes back
    // to Default, too.
    for (const auto& [id, object] : Body().ModelObjects)
        if (object->IsFinalBodyObject() && !object->IsHidden())
            object->SetSelectionType(Setter(), SelectionType::Default);
    Body().Find("costa v")->SetColorizedColor(Setter(), {0.2f, 0.7f, 0.3f});
    Body().Find("femur_CLONED")->SetColorizedColor(Setter(), {0.95f, 0.75f, 0.1f});
    Save("body-colored");
}

TEST_F(DISABLED_SamplePictures, Styles) {
    BodySystemLayersHelper::ShowLayers(BodySystemsType::Muscular, {1, 2, 3, 4, 5, 6});
    Camera::Main()->GetNode()->SetPosition({0, 135, 90});
    Body().Find("m. biceps brachii")->SetSelectionType(Setter(), SelectionType::Selected);
    Body().Find("m. deltoideus")->SetSelectionType(Setter(), SelectionType::Fade);
    Body().Find("m. deltoideus_CLONED")->SetColorizedColor(Setter(), {0.2f, 0.7f, 0.3f});
    // Selection, fading and colour stay as set above, so the pictures differ by style alone. The
    // style's name becomes part of the file name; two styles of one name would write to the same
    // file.
    for (EnvironmentStyle* style : FindAll<EnvironmentStyle>()) {
        EnvironmentStyleManager::ChangeStyle(*style, true);
        Save("style-" + style->Name());
    }
}

TEST_F(DISABLED_SamplePictures, Highlights) {
    Camera::Main()->GetNode()->SetPosition({0, 135, 90});
    HighlightRenderer& highlights = HighlightRenderer::Instance();
    // The sternum leaves the mode out, while the scapula and its mirrored copy name one each, so a
    // single picture sets the three calls side by side.
    highlights.Add(Body().Find("sternum")->SceneNode(), {0.2f, 0.6f, 1, 0.5f});
    highlights.Add(Body().Find("scapula")->SceneNode(), {1, 0.6f, 0.1f, 0.5f}, HighlightRenderer::Always);
    highlights.Add(Body().Find("scapula_CLONED")->SceneNode(), {0.2f, 0.8f, 0.3f, 0.5f}, HighlightRenderer::SeeThrough);
    Save("highlights");
}

TEST_F(DISABLED_SamplePictures, Close) {
    Camera::Main()->GetNode()->SetPosition({0, 160, 55});
    Save("skull");
    Body().Find("os frontale")->SetSelectionType(Setter(), SelectionType::Selected);
    Save("skull-selected");
    // The frontal bone is still Selected from the picture before; the special types are set on top
    // of that.
    Body().Find("maxilla")->SetSpecialType(Setter(), Body(), SpecialSelection::Parts);
    Body().Find("os frontale")->SetSpecialType(Setter(), Body(), SpecialSelection::Parts);
    Save("skull-parts");
    // The two bones now get different displays, so that one picture covers both Surfaces and
    // InsertionOrigin.
    Body().Find("os frontale")->SetSpecialType(Setter(), Body(), SpecialSelection::Surfaces);
    Body().Find("maxilla")->SetSpecialType(Setter(), Body(), SpecialSelection::InsertionOrigin);
    Save("skull-surfaces-io");
    // One part of a bone, chosen: it pulses.
    const auto& parts = HierarchyWrapper::Instance().GetSkeletalHierarchy().GetPartsAndSurfaces("os frontale");
    // Takes back the selection of the whole bone, so that in the next picture only the chosen part
    // is marked.
    Body().Find("os frontale")->SetSelectionType(Setter(), SelectionType::Default);
    // The fourth argument picks a single part; without it, as above, the display is set for the
    // bone as a whole. The atlas must list at least one part, else at(0) throws.
    Body().Find("os frontale")->SetSpecialType(Setter(), Body(), SpecialSelection::Parts, parts.at(0));
    Body().Find("maxilla")->SetSpecialType(Setter(), Body(), SpecialSelection::Default);
    // Moves time on by 0.4 so that the pulse has got under way; Save then adds a step of its own.
    Step(0.4f);
    Save("skull-part-chosen");
    // The same part as before, so the two pictures differ by Parts against PartOnly, not by what
    // is chosen.
    Body().Find("os frontale")->SetSpecialType(Setter(), Body(), SpecialSelection::PartOnly, parts.at(0));
    Save("skull-part-only");
}

TEST_F(DISABLED_SamplePictures, Muscles) {
    BodySystemLayersHelper::ShowLayers(BodySystemsType::Muscular, {1, 2, 3, 4});
    BodySystemLayersHelper::ShowLayers(BodySystemsType::Connective, {1, 2, 3, 4});
    Camera::Main()->GetNode()->SetPosition({0, 120, 110});
    Save("muscles");
    const auto set = [&](const char* id, SelectionType type) { Body().Find(id)->SetSelectionType(Setter(), type); };
    set("m. biceps brachii", SelectionType::Selected);
    set("m. pectoralis major", SelectionType::Selected);
    set("m. deltoideus", SelectionType::Fade);
    set("m. rectus abdominis", SelectionType::SelectedFade);
    Body().Find("m. deltoideus_CLONED")->SetColorizedColor(Setter(), {0.2f, 0.7f, 0.3f});
    Body().Find("m. pectoralis major_CLONED")->SetColorizedColor(Setter(), {0.95f, 0.75f, 0.1f});
    Save("muscles-selected");
    // The deltoid was set to Fade, which is neither selected nor hidden, so it becomes FadeOthers
    // here like the muscles that were not touched.
    for (const auto& [id, object] : Body().ModelObjects)
        if (object->IsFinalBodyObject() && !object->IsSelected() && !object->IsHidden())
            object->SetSelectionType(Setter(), SelectionType::FadeOthers);
    Save("muscles-fade-others");
    // From here the scene stays the same and only the rendering is cut down, step by step, so that
    // each picture can be held against the one before.
    Camera::Main()->Get<AmbientOcclusion>()->SetEnabled(false);
    Save("muscles-fade-others-no-ao");
    // Ambient occlusion is still off, so this last picture lacks both it and the shadows.
    QualitySettings::Values().shadows = false;
    Save("muscles-fade-others-no-shadow");
}

TEST_F(DISABLED_SamplePictures, Foramina) {
    // From below, on the base of the skull.
    Node& camera = *Camera::Main()->GetNode();
    // The position has to come before LookAt, as the direction is worked out from where the camera
    // stands. Here it is 30 below the target and 25 in front of it, so it looks up at about 50
    // degrees.
    camera.SetPosition({0, 130, 25});
    camera.LookAt({0, 160, 0});
    // The lower jaw, the hyoid bone and the vertebrae would stand between this camera and the base
    // of the skull.
    for (const char* jaw : {"mandibula", "os hyoideum"})
        Body().Find(jaw)->SetSelectionType(Setter(), SelectionType::Hide);
    // The two uppermost vertebrae have ids of their own, atlas and axis, which the prefix does not
    // catch.
    for (const auto& [id, object] : Body().ModelObjects)
        if (id.starts_with("vertebra") || id == "atlas" || id == "axis")
            object->SetSelectionType(Setter(), SelectionType::Hide);
    BodySystemLayersHelper::ShowLayers(BodySystemsType::SkeletalForamen, {1});
    Body().Find("foramen magnum")->SetSelectionType(Setter(), SelectionType::Selected);
    Body().Find("foramen ovale 1")->SetSelectionType(Setter(), SelectionType::Selected);
    Save("foramina");
}

TEST_F(DISABLED_SamplePictures, Organs) {
    using enum BodySystemsType;
    Camera::Main()->GetNode()->SetPosition({0, 118, 95});
    for (const BodySystemsType system : {Digestive, Respiratory, Urogenital, Arterial, Venous, Nervous, CNS, Endocryn})
        BodySystemLayersHelper::ShowLayers(system, {1, 2, 3, 4});
    // Here an id that is not found is passed over, so a structure missing from the atlas does not
    // stop the pictures.
    const auto set = [&](const char* id, SelectionType type) {
        if (const auto object = Body().Find(id)) object->SetSelectionType(Setter(), type);
    };
    // The ribs would cover the organs of the chest, so the bones are faded, not hidden, and still
    // show where things lie.
    for (const auto& bone : Body().FindBodySystem(Skeletal)->RelatedModelObjects())
        if (bone->IsFinalBodyObject()) bone->SetSelectionType(Setter(), SelectionType::Fade);
    Save("organs");
    set("lobus dexter hepatis", SelectionType::Selected);
    set("lobus superior pulmonis dextri", SelectionType::Fade);
    set("v. cava superior", SelectionType::Selected);
    Save("organs-selected");
}

TEST_F(DISABLED_SamplePictures, Surface) {
    using enum BodySystemsType;
    // The skeleton goes first, so that the skin is seen without bones.
    BodySystemLayersHelper::ClearLayers(Skeletal, false);
    BodySystemLayersHelper::ShowLayers(Integumentary, {1});
    Save("skin");
    for (const auto& skin : Body().FindBodySystem(Integumentary)->RelatedModelObjects())
        skin->SetSelectionType(Setter(), SelectionType::Selected);
    Save("skin-selected");
    // The bones come back so that there is something to see through the faded skin.
    BodySystemLayersHelper::ShowLayers(Skeletal, {1, 2});
    for (const auto& skin : Body().FindBodySystem(Integumentary)->RelatedModelObjects())
        skin->SetSelectionType(Setter(), SelectionType::Fade);
    Save("skin-faded");
    // Both systems are cleared, as the regions would otherwise share the picture with bones and
    // skin.
    BodySystemLayersHelper::ClearLayers(Skeletal, false);
    BodySystemLayersHelper::ClearLayers(Integumentary, false);
    BodySystemLayersHelper::ShowLayers(Regions, {1});
    Body().Find("thorax")->SetSelectionType(Setter(), SelectionType::Selected);
    Save("regions");
    BodySystemLayersHelper::ClearLayers(Regions, false);
    BodySystemLayersHelper::ShowLayers(GeneralAnatomy, {1, 2});
    Save("general-planes");
    // ShowLayers takes the full list of levels, not an addition: level 1 stays, 2 goes, and 3 and
    // 4 come.
    BodySystemLayersHelper::ShowLayers(GeneralAnatomy, {1, 3, 4});
    Save("general-directions");
    Body().Find("body main")->SetSelectionType(Setter(), SelectionType::Selected);
    Save("general-selected");
}

}  // namespace
