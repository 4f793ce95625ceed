// What the user has written and arranged outlives whatever passes over it, shown or hidden.
#include <numeric>

#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/labels/LabelView.h"
#include "annotation/pictures/InsertImageView.h"
#include "annotation/pins/PinManager.h"
#include "body/filters/BodySystemLayersHelper.h"
#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "bookmarks/Posters.h"
#include "bookmarks/store/AutoSaveController.h"
#include "bookmarks/work/EPosterWork.h"
#include "engine/app/Device.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "interaction/isolation/HideToolsIsolation.h"
#include "support/Menus.h"
#include "support/UserScene.h"

using namespace atlas;
using engine::Vector2;
using testing::IsEmpty;

namespace {

// Arranges labels, a picture and a pin, and lists what can happen to them. Notes() before and
// after are compared as text, which shows loss, movement and changed visibility alike.
struct KeptNotesSweep : WithUserScene {
    // The systems of the structures that the labels below point at: a bone, a muscle and the
    // uterus.
    static constexpr std::array Systems{BodySystemsType::Skeletal, BodySystemsType::Muscular,
                                        BodySystemsType::Urogenital};
    static LabelManager& Labels() { return LabelManager::Instance(); }
    static InsertImageManager& Pictures() { return *InsertImageManager::Instance(); }

    // Each note with its place on the screen, and whether it is seen there.
    static UserScene::Entries Notes() {
        UserScene::Entries notes;
        const auto add = [&](const std::string& name, const engine::Node* node) {
            const engine::Rect place = node->Rect()->WorldRect();
            const auto* group = node->Get<engine::CanvasGroup>();
            // A note that is partly transparent counts as not seen; one without a canvas group
            // depends on its node alone.
            const bool isSeen = node->ActiveInHierarchy() && (!group || group->Alpha() == 1);
            // Rounded to whole units, so tiny shifts are no difference. An entry reads like "120
            // 340, 200 x 60, not seen".
            notes[name] = engine::Format("{0:F0} {1:F0}, {2:F0} x {3:F0}{4}", place.x, place.y, place.width,
                                         place.height, isSeen ? "" : ", not seen");
        };
        for (const LabelView* label : Labels().GetAllLabels()) {
            const LabelModelPtr model = Labels().Model()->Get(label->LabelModelInternalId());
            const std::string anchor = label->ModelAnchor() ? label->ModelAnchor()->ObjectId() : "nothing";
            // Words, anchor and colour form the key. If one of them is lost, the old entry is
            // missing and another appears. Labels that share all three would fall together, so
            // Arrange() gives each its own words.
            add(model->Words() + " on " + anchor + " in " + model->GetLabelSetting().FillColor.ToHex(),
                label->GetNode());
        }
        for (int i = 0; i < Pictures().ImageCount(); ++i)
            add("picture " + engine::ToText(i), Pictures().Item(i)->GetNode());
        for (const Bookmark::PinState& pin : PinManager::Instance()->Snapshot())
            notes["pin " + *pin.title + " in " + *pin.structure] = pin.position.ToString();
        return notes;
    }
    static void Write(const char* text, const char* structure) {
        LabelView* label = Labels().Create({.text = text, .fillColor = engine::Color(1, 0.9f, 0.6f)});
        // An empty name finds no structure here, and the label stays without an anchor.
        if (const ModelObjectPtr anchor = BodyModelManager::Instance().FindBy(std::string_view(structure))) {
            label->PointAt(anchor, anchor->WorldPivot());
            // Fetches the model anew after the label was tied to its structure, so the words are
            // put on its present state.
            Labels().ChangeModel(Labels().Model()->ChangeLabelText(Labels().Model()->Get(label->LabelModelInternalId()),
                                                                   engine::OptionalText(text)));
        }
    }
    // One label on what only one sex has, one on a muscle, and a picture that is larger than the window.
    static void Arrange() {
        // Comes first, so that the layers with the anchors are on before labels are tied to them.
        PutLayersOn();
        Write("greater trochanter", "femur");
        Write("asked every year", "m. sartorius");
        Write("of hers", "corpus uteri");
        Write("homework: page 12", "");
        LabelToolsPanelController::Instance()->AutoAllignLabels();
        Pictures().Create({.image = engine::Image(4, 3)});
        InsertImageView& picture = *Pictures().Item(0);
        // In a parent 800 high this makes 1040 on both sides, and the place near the corner pushes
        // it further over the edge. Anything that fitted it back into the window would change its
        // entry.
        picture.SetSize(Vector2(1.3f * picture.GetNode()->Parent()->Rect()->Height()));
        picture.MoveTo(engine::Device::ScreenSize() * Vector2(0.9f, 0.1f));
        PinManager::Instance()->PlacePin("femur", Structure("femur")->WorldPivot(), {1, 0, 0, 0});
        PinManager::Instance()->GetAllPins().at(0)->title = "here";
        Settle();
        // Four labels, a picture and a pin. If one were missing from the start, the comparison
        // would pass without having tested it.
        ASSERT_THAT(Notes(), testing::SizeIs(6));
    }

    static void Resize(Vector2 window) {
        engine::Device::SetResolution(static_cast<int>(window.x), static_cast<int>(window.y), false);
        Step(3, 0.1f);
        Settle();
    }
    static void Refresh() {
        BodySystemLayersHelper::RefreshRegionVisibility();
        Settle();
    }
    static void TakeLayersOff() {
        // An empty list of levels shows none of the system's layers.
        for (const BodySystemsType system : Systems) BodySystemLayersHelper::ShowLayers(system, {});
        Settle();
    }
    static void PutLayersOn() {
        for (const BodySystemsType system : Systems) {
            std::vector<int> levels(static_cast<std::size_t>(BodySystemLayersHelper::NumberOfLevels(system)));
            // Levels count from 1: a system with four of them gets 1, 2, 3, 4.
            std::iota(levels.begin(), levels.end(), 1);
            BodySystemLayersHelper::ShowLayers(system, levels);
        }
        Settle();
    }
    // A toggle, so two calls lead back to where it began.
    static void SwitchSex() {
        const bool isMale = SexObjectDataManager::Instance().CurrentSex() == Sex::Male;
        SceneCommands::ChangeSex(isMale ? Sex::Female : Sex::Male);
        Settle();
    }
    static void SaveAndOpen() {
        Menus::Choose("SaveView");
        Settle();
        Type("Monday");
        AtlasProgram::Press(NodeAt("EPosters/Editor").FindDeep("Save"));
        // The button opens as well as closes, so it is clicked only while the panel is open.
        if (UIStateManager::Instance().CurrentState().IsBookmarksPanelOpened())
            UIStateManager::Instance().ClickedOnBookmarksButton();
        SceneCommands::ResetAllEnvironment();
        Settle();
        // The scene has to be empty first, or notes that had merely stayed would pass for those of
        // the opened ePoster.
        ASSERT_THAT(Notes(), IsEmpty());
        EPosterWork::Open(Store().GetUserBookmarks().back());
        Settle();
    }
    // Starts again in the given layout, which may differ from the test's own. The window gets its
    // size before the atlas opens in it.
    void ComeBack(bool isPhone) {
        const Vector2 tablet(1280, 800), phone(720, 1560);
        Restart();
        Resize(isPhone ? phone : tablet);
        AtlasProgram::Open(isPhone);
    }

    // One thing that passes over the notes. Whatever it does, it has to undo by its end, because
    // the notes are then compared with those from before. The name goes into the trace of a
    // failure.
    struct Passing {
        const char* what;
        std::function<void()> happens;
    };
    // Some entries hold on to the fixture, so the list must not outlive it.
    std::vector<Passing> Everything() {
        using Commands = SelectPanelController;
        const auto press = [](void (Commands::*command)()) {
            (Commands::Instance()->*command)();
            Settle();
        };
        return {
            {"all layers off and on",
             [] {
                 TakeLayersOff();
                 PutLayersOn();
             }},
            {"a region locked and unlocked",
             [] {
                 auto& regions = RegionObjectDataManager::Instance();
                 // Locking and clearing are each followed by a refresh, which applies the regions
                 // to what is shown.
                 regions.LockRegion(*regions.GetRegionsForObjectId("mandibula").front());
                 Refresh();
                 regions.ClearLockedRegions();
                 Refresh();
             }},
            {"the other sex and back",
             [] {
                 SwitchSex();
                 SwitchSex();
             }},
            {"a structure hidden, and undo",
             [=] {
                 Tap("m. sartorius");
                 press(&Commands::OnHideClick);
                 Undo();
             }},
            {"others hidden, and shown again",
             [=] {
                 Tap("patella");
                 press(&Commands::OnHideAllOthersClick);
                 // The same command a second time shows the others again.
                 press(&Commands::OnHideAllOthersClick);
             }},
            {"an isolation",
             [] {
                 Tap("patella");
                 Isolate();
                 Isolate();
             }},
            {"a chapter",
             [] {
                 Tap("patella");
                 Learn();
                 EndLearning();
             }},
            {"a smaller window",
             [] {
                 const Vector2 window = engine::Device::ScreenSize();
                 // A window of 1280 x 800 becomes 768 x 720. Notes that were moved to fit have to
                 // return to their old places with the old size.
                 Resize(window * Vector2(0.6f, 0.9f));
                 Resize(window);
             }},
            {"a restart", [this] { ComeBack(IsPhone()); }},
            {"a restart while it was hidden",
             [this] {
                 // The restart happens with the layers off and the other sex on. The toggle
                 // afterwards leads back only if the chosen sex was kept too.
                 TakeLayersOff();
                 SwitchSex();
                 ComeBack(IsPhone());
                 SwitchSex();
                 PutLayersOn();
             }},
            {"another atlas on the same data, which was only open and is closed later",
             [this] {
                 const engine::Path file = AutoSaveController::File(), kept = DataFolder() / "kept meanwhile";
                 // The atlas with the notes is closed before its file is moved away. The next one
                 // starts without that file, and the file is put back while it runs. Closing that
                 // atlas, at the start of the last ComeBack, must not write its empty scene over
                 // the notes.
                 Restart();
                 std::filesystem::rename(file, kept);
                 ComeBack(IsPhone());
                 std::filesystem::rename(kept, file);
                 ComeBack(IsPhone());
             }},
            {"the other layout",
             [this] {
                 ComeBack(!IsPhone());
                 ComeBack(IsPhone());
             }},
            {"an ePoster", &SaveAndOpen},
        };
    }
};
ON_BOTH_LAYOUTS(KeptNotesSweep);

}  // namespace

TEST_P(KeptNotesSweep, NothingTakesThemAway) {
    ExpectError("preview bookmark with does not exist");  // nothing is drawn here
    for (const bool areHidden : {false, true}) {
        for (const auto& [what, happens] : Everything()) {
            SCOPED_TRACE(std::string(what) + (areHidden ? ", while they are hidden" : ""));
            Open();
            Arrange();
            // Done before the first Notes(), so hidden notes are expected to be still hidden
            // afterwards, and not merely to exist.
            if (areHidden) HideToolsIsolation::Instance()->HideTools();
            const UserScene::Entries before = Notes();
            happens();
            // Some entries tap a structure and may leave it selected, while the notes from before
            // were taken without such a tap.
            BodyModelManager::Instance().GetSelector()->DeselectAllObjects();
            Settle();
            EXPECT_THAT(UserScene::Difference(before, Notes()), IsEmpty());
            // Clears the scene before the restart; otherwise the notes would come back and the
            // next Arrange() would count more than six.
            SceneCommands::ResetAllEnvironment();
            Restart();
        }
    }
}
