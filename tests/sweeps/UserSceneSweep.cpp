// A restless user who changes the body, and meanwhile opens and closes whatever passes over it. The environment may ask
// for other walks: ATLAS_SEED is the first seed, ATLAS_WALKS their number.
#include "admin/RenderingBenchmark.h"
#include "body/filters/BodySystemLayersHelper.h"
#include "body/looks/Sight.h"
#include "browsing/groups/PartDisplay.h"
#include "common/LocalizationManager.h"
#include "engine/base/Random.h"
#include "info/phone/PhoneInfoPanelContentController.h"
#include "parts/AreaPage.h"
#include "parts/AreaTable.h"
#include "support/UserScene.h"
#include "ui/dialogs/ModalDialogPanel.h"

using namespace atlas;
using enum InfoPanelContentType;
using engine::Random;
using testing::IsEmpty;

namespace {

// One possible move of the walk. The name goes into the log that failures print, and its ending
// also steers the checks: "undo", "redo" and "another" are looked for at the end of the log, so a
// renamed deed can change what is expected.
struct Deed {
    const char* name;
    void (*happens)();
};

// Walks at random through the tables of deeds below and compares the scene after each deed with
// the one remembered for the current entry of the history. Do carries out a deed, Change, Pass and
// OpenOrClosePages say what it may alter, and Walk chooses among them. The random numbers are
// seeded, so the seed printed with a failure repeats its walk.
struct UserSceneSweep : WithUserScene {
    static BodySceneActionController& Actions() { return BodySceneActionController::Instance(); }
    static BodyModelManager& Body() { return BodyModelManager::Instance(); }
    static bool IsLearning() { return UIStateManager::Instance().CurrentState().GetLearningPanelState().IsOpened; }
    // The table's length is taken from its type, so a deed listed several times is simply drawn
    // more often: "tap" stands in 3 of the 14 rows of Changes.
    template <std::size_t Count>
    static const Deed& AnyOf(const Deed (&deeds)[Count]) {
        return deeds[Random::Int(0, Count)];
    }
    // The upper bound of Random::Int is excluded, so the index fits any list that is not empty. An
    // empty one has no valid index, hence the callers that may meet one ask first.
    template <class Things>
    static auto& Some(Things& things) {
        return things[static_cast<std::size_t>(Random::Int(0, static_cast<int>(things.size())))];
    }
    // Draws among the final objects that are in sight at this moment, and does nothing when all of
    // them are hidden.
    static void TapSomething() {
        std::vector<std::string> shown;
        for (const auto& [id, object] : Body().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && Sight::Shows(*object)) shown.push_back(id);
        if (!shown.empty()) Tap(Some(shown));
    }
    // As with the frame, and with "Remove" in the list of what is selected.
    static void SelectSeveral() {
        TapSomething();
        // A copy, so that more can be added to it without touching the selection itself. Each
        // visible object with a hierarchy joins with a chance of 1 in 60.
        ModelObjectList chosen = Body().SelectedObjects();
        for (const auto& [id, object] : Body().GetBodyModel().ModelObjects)
            if (object->ObjectHierarchy() && Sight::Shows(*object) && Random::Int(0, 60) == 0) chosen.push_back(object);
        std::erase_if(chosen, [&](const auto& object) { return std::ranges::count(chosen, object) > 1; });
        Actions().MakeAction(SceneAction::Select, chosen, true);
    }
    static void DeselectOne() {
        const ModelObjectList& selected = Body().SelectedObjects();
        // The braces make a list of one, as the action takes a list. With nothing selected there
        // is nothing to draw from.
        if (!selected.empty()) Actions().MakeAction(SceneAction::Deselect, {Some(selected)}, true);
    }
    static void AddNote() {
        auto& pictures = *InsertImageManager::Instance();
        if (pictures.ImageCount() == 0) pictures.Create({.image = engine::Image(3, 2)});
        // The loop runs over a copy, so a selection that changes while labels are made cannot
        // disturb it. The number of labels is read again for each object, which stops the loop's
        // work at twelve even in the middle of a large selection.
        for (const ModelObjectPtr& object : ModelObjectList(Body().SelectedObjects()))
            if (LabelManager::Instance().LabelCount() < 12 && object->IsFinalBodyObject())
                LabelManager::Instance().CreateWithModelObject(object, {});
    }
    // These are made of parts that can be shown.
    static void TapAnOrgan() {
        constexpr std::array organs{"gaster", "duodenum", "ren", "gl. suprarenalis", "body main"};
        // An organ that is out of sight is not replaced by another draw; the deed then changes
        // nothing.
        if (const std::string organ = Some(organs); IsShown(organ)) Tap(organ);
    }

    // Compares two records of the same fact, the mark on each final object and the list of
    // selected ones. An object is reported in both cases: marked but not listed, and listed but
    // not marked.
    static std::vector<std::string> WronglyMarked() {
        std::vector<std::string> wrong;
        for (const auto& [id, object] : Body().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && object->IsSelected() != Contains(Body().SelectedObjects(), object))
                wrong.push_back(id);
        return wrong;
    }

    // --- pages, which show structures otherwise for as long as they are open ---

    static bool Offers(InfoPanelContentType page) {
        // A page needs exactly one selected structure and no open chapter, and within an isolation
        // it must not be one that needs the whole body. The size is tested first, which makes
        // front() valid further down.
        const ModelObjectList& selected = Body().SelectedObjects();
        if (selected.size() != 1 || IsLearning() || (Body().IsIsolationMode() && NeedsWholeBody(page))) return false;
        return std::ranges::count(PagesOf(*selected.front()), page) > 0;
    }
    // Goes through all four group pages, not just the first that fits. Offers is asked again
    // before each, because the row tapped on one page may have changed what is selected for the
    // next.
    static void ShowSomePart() {
        for (const InfoPanelContentType page : {DigestiveGroup, UrogenitalGroup, EndocrynGroup, GeneralGroup}) {
            if (!Offers(page)) continue;
            PutResultAway();
            OpenPage(page);
            if (Panel().CurrentInfoType() != page) return;  // the benchmark has ended just then
            auto& table = *Panel().NodeOfPage(page)->Get<GroupTableViewController>();
            const ModelObjectPtr organ = table.GetModelObject();
            // A tap on a row brings back what belongs to the same organ.
            const ModelObjectList masters = organ->GetMasterObjectModels(Body().GetBodyModel());
            // One hidden master is enough to end the whole deed, with the page left open and no
            // row tapped. Otherwise the tap itself would bring back what the user has hidden, and
            // the comparison of scenes would fail.
            if (std::ranges::any_of(masters, [](const auto& it) { return it->IsHiddenType(); })) return;
            // The organ's own row comes first, and the rows are read only after this has settled,
            // so the numbers collected below belong to the table as it is then.
            if (const auto own = table.ModelHelper().IndexOf(*organ->Texts())) table.DidSelectRow(*own, false);
            Settle();
            std::vector<int> parts;
            for (int row = 0; row < table.GetNumberOfCells(); ++row) {
                const ContentPtr& content = table.ModelHelper().RowAt(row).Content();
                // Only a part whose first model is the organ itself counts, so the row chosen
                // below stays with the same organ.
                if (PartDisplay::IsPart(*content) && content->ModelObjectIds().at(0) == organ->GetNormalizedObjectId())
                    parts.push_back(row);
            }
            if (!parts.empty()) table.DidSelectRow(Some(parts), true);
        }
    }
    static void ShowSomeArea(InfoPanelContentType page, const std::string& tab) {
        if (!Offers(page)) return;
        PutResultAway();
        if (!IsPhone() && !IsSeen(Tabs() + tab)) return;  // the page of a bone's parts has other ones
        // On the phone the tab is pressed each time; elsewhere only when its page is not the
        // current one yet.
        if (IsPhone() || Panel().CurrentInfoType() != page) PressTab(tab);
        const engine::Node& node = *Panel().NodeOfPage(page);
        // A reference, so each round draws from the list as the tap before has left it, and the
        // test for emptiness is repeated too.
        const SkeletalPartList& areas = node.Get<AreaTable>()->Parts();
        // Taps no row, one or two, since 3 is excluded.
        for (int pick = Random::Int(0, 3); pick > 0 && !areas.empty(); --pick) {
            node.Get<AreaPage>()->DidSelectRow(SkeletalPartPtr(Some(areas)));
            Settle();
        }
    }
    // Whether Landmarks is offered decides the name of the tab: with it the attachments are looked
    // for under "SkeletalIO", without it under "MuscleIO".
    static void ShowAttachments() { ShowSomeArea(IO, Offers(Landmarks) ? "SkeletalIO" : "MuscleIO"); }
    static void ShowAreas() { ShowSomeArea(Landmarks, IsPhone() ? "Kinds/All" : "Landmarks"); }
    static void StartBenchmark() {
        if (auto* benchmark = Benchmark()) benchmark->StartRendering(false);
    }
    // Null on the phone, so the callers have to test the pointer before they use it.
    static RenderingBenchmark* Benchmark() { return IsPhone() ? nullptr : engine::FindFirst<RenderingBenchmark>(true); }

    // The benchmark may end at any time.
    static void PutResultAway() {
        // Settles before each look, because a dialog may appear only then, and looks again after
        // each refusal in case another one follows.
        for (Settle(); ModalDialogPanel::Instance()->IsShown(); Settle()) ModalDialogPanel::Instance()->Decline();
    }

    // Leaves the scene without an open page or a running benchmark. It does not reset isCovered,
    // which is left to the callers.
    static void EndPages() {
        if (IsPhone())
            PhoneInfoPanelContentController::Leave();
        else if (Offers(Brief) && Panel().CurrentInfoType() != Brief)
            OpenPage(Brief);
        if (auto* benchmark = Benchmark(); benchmark && benchmark->IsRunning()) {
            // With no time left for a round, the benchmark is stepped until it reports its own
            // end, rather than being cut off in the middle.
            benchmark->rotateRoundTime = 0;
            while (benchmark->IsRunning()) Step(0.1f);
        }
        Settle();
    }
    // The chapter is closed before the isolation, as a chapter may have been opened over one.
    // Isolate works as a switch, so it may be called here only while the mode is on; otherwise it
    // would start an isolation.
    static void EndWhatPasses() {
        if (IsLearning()) EndLearning();
        if (Body().IsIsolationMode()) Isolate();
    }

    static void ChangeLanguage() {
        LocalizationManager& texts = LocalizationManager::Instance();
        // The draw includes the current language, so sometimes nothing changes.
        texts.SetCurrentLanguage(Some(texts.Languages()).DBId);
    }
    // Whatever they open, perhaps over something else.
    static void OpenSomething() {
        constexpr std::array ways{&Isolate,      &Learn,          &ShowAttachments, &ShowAreas,
                                  &ShowSomePart, &ChangeLanguage, &StartBenchmark};
        Some(ways)();
        Settle();
    }

    // Deeds that may alter the scene and add to the history. Change accepts either a new entry or
    // a scene that is just as it was.
    static inline const Deed Changes[] = {
        {"tap", &TapSomething},
        {"tap", &TapSomething},
        {"tap", &TapSomething},
        {"tap on an organ", &TapAnOrgan},
        {"tap on an organ", &TapAnOrgan},
        {"select several", &SelectSeveral},
        {"deselect one", &DeselectOne},
        {"label", &AddNote},
        {"hide", [] { Press(&SelectPanelController::OnHideClick); }},
        {"fade", [] { Press(&SelectPanelController::OnFadeClick); }},
        {"fade others", [] { SelectPanelController::Instance()->OnFadeOthersClick(); }},
        {"hide others", [] { SelectPanelController::Instance()->OnHideAllOthersClick(); }},
        {"colour",
         [] {
             if (Body().SelectedObjects().empty()) return;
             UIStateManager::Instance().ClickedOnColorize();
             Settle();
             UIStateManager::Instance().ClickedOnColorize();
         }},
        {"deselect", [] { Body().GetSelector()->DeselectAllObjects(); }},
    };
    // Views that Pass opens over a single selected structure. What they leave open is closed by
    // EndWhatPasses, after which the scene has to be the old one again.
    static inline const Deed Views[] = {
        {"isolation", &Isolate},
        {"isolation and back by a step",
         [] {
             Isolate();
             SelectPanelController::StepBack();
         }},
        {"isolation of an isolated one",
         [] {
             Isolate();
             Learn();
         }},
        {"chapter", &Learn},
        {"chapter with a tap",
         [] {
             Learn();
             TapSomething();
         }},
        {"chapter with an isolation",
         [] {
             Learn();
             LearningCore::Instance()->ToggleIsolateSelectedObject();
         }},
        {"isolation and undo",
         [] {
             Isolate();
             Undo();
         }},
        {"chapter and undo",
         [] {
             Learn();
             TapSomething();
             Undo();
             Undo();
         }},
        {"isolation and redo",
         [] {
             Isolate();
             // The mode is read rather than taken for granted, so the check also holds where
             // Isolate had no effect. In both cases a redo straight afterwards must leave it
             // alone.
             const bool isIsolated = Body().IsIsolationMode();
             Redo();
             EXPECT_EQ(Body().IsIsolationMode(), isIsolated);
         }},
        {"isolation left by an undo, and redo",
         [] {
             Isolate();
             const int entry = Actions().HistoryActionIndex();
             const bool isIsolated = Body().IsIsolationMode();
             Undo();
             // If the index has moved, the undo took back a recorded step and the rest does not
             // apply. If it stayed, say at 5, the undo only left the isolation, and the redo has
             // to restore it.
             if (Actions().HistoryActionIndex() != entry) return;
             EXPECT_FALSE(Body().IsIsolationMode());
             Redo();
             EXPECT_EQ(Body().IsIsolationMode(), isIsolated);
         }},
        {"one over another",
         [] {
             OpenSomething();
             OpenSomething();
             OpenSomething();
         }},
        {"attachments", &ShowAttachments},
        {"attachments and undo",
         [] {
             ShowAttachments();
             Undo();
         }},
        {"areas", &ShowAreas},
        {"areas and a chapter",
         [] {
             ShowAreas();
             Learn();
         }},
    };
    // Used by Pass when the selection is not exactly one structure; as Walk skips an empty one,
    // there are at least two.
    static inline const Deed ViewsOfSeveral[] = {
        {"isolation of several", &Isolate},
        {"isolation of several and undo",
         [] {
             Isolate();
             Undo();
         }},
        {"isolation of several, fewer and undo",
         [] {
             Isolate();
             DeselectOne();
             Undo();
         }},
        {"isolation of several, others and undo",
         [] {
             Isolate();
             SelectSeveral();
             Undo();
         }},
    };
    // These stay open while the walk goes on.
    static inline const Deed Pages[] = {
        {"part", &ShowSomePart},       {"part", &ShowSomePart},     {"benchmark", &StartBenchmark},
        {"language", &ChangeLanguage}, {"end of pages", &EndPages},
    };
    // Deeds after which Walk begins its record of scenes anew. They are drawn only in walks with
    // an odd seed.
    static inline const Deed Unrecorded[] = {
        {"home", [] { SceneCommands::ResetAllEnvironment(); }},
        {"an ePoster saved before an isolation and opened in it",
         [] {
             UserScene::Entries before = UserScene::Now();
             // The selection is not expected to return with a bookmark, so it is left out of the
             // comparison. The rest is noted before the isolation, so anything the isolation
             // leaves behind shows up as a difference.
             before.erase("selected");
             const Bookmark saved = BookmarkFactory::CreateBookmarkOfWhatLasts(Body().GetBodyModel());
             Isolate();
             SceneCommands::LoadFromBookmark(saved);
             Settle();
             EXPECT_FALSE(Body().IsIsolationMode());
             // An index of -1 means that the history stands before its first entry.
             EXPECT_EQ(Actions().HistoryActionIndex(), -1);
             EXPECT_THAT(UserScene::Difference(before, UserScene::Now()), IsEmpty());
         }},
        {"layer",
         [] {
             constexpr std::array systems{BodySystemsType::Skeletal, BodySystemsType::Muscular,
                                          BodySystemsType::Arterial, BodySystemsType::Digestive};
             BodySystemLayersHelper::ToggleLayer(systems[static_cast<std::size_t>(Random::Int(0, 4))], 1);
         }},
    };

    // The scene of each entry of the history, as far as it is known.
    std::map<int, UserScene::Entries> scenes;
    // Every deed of the walk so far, beginning with the seed. As each name is appended, the end of
    // this text always tells which deed was the last.
    std::string deeds;
    bool isRecorded = true;
    bool isCovered = false;  // perhaps, by a page

    // The name is added before the deed happens, so the checks that follow already find it at the
    // end of the log. A dialog that has come up meanwhile is declined, lest it stand in the way of
    // the next deed.
    void Do(const Deed& deed) {
        deeds += std::string(", ") + deed.name;
        deed.happens();
        Settle();
        PutResultAway();
    }
    // A failed assertion leaves only this function, not the walk, which is why the loops ask
    // HasFatalFailure. Whether something is covered is not tested while a page may be open.
    void Expect(const UserScene::Entries& before) const {
        ASSERT_THAT(UserScene::Difference(before, UserScene::Now()), IsEmpty()) << deeds;
        if (!isCovered) ASSERT_THAT(UserScene::Covered(), IsEmpty()) << deeds;
        ASSERT_THAT(WronglyMarked(), IsEmpty()) << deeds;
        ASSERT_THAT(UserScene::WronglyDressed(), IsEmpty()) << deeds;
    }
    void ExpectNotes(const UserScene::Entries& before) const {
        ASSERT_THAT(UserScene::Difference(before, UserScene::Notes()), IsEmpty()) << deeds;
    }
    // After an undo or redo, or when a view has closed.
    void ExpectSceneOfHistory() {
        const int index = Actions().HistoryActionIndex();
        // After unrecorded changes a step does not lead back to the very same scene.
        if (!isRecorded && (deeds.ends_with("undo") || deeds.ends_with("redo"))) scenes.clear();
        // A first visit to an entry stores its scene, so the comparison below can only fail on a
        // later visit; the marks and the dressing are checked either way.
        if (!scenes.contains(index)) scenes[index] = UserScene::Now();
        Expect(scenes[index]);
    }
    void Change() {
        const int before = Actions().HistoryActionIndex();
        Do(AnyOf(Changes));
        // Tested here as well, because a deed that adds an entry does not get as far as Expect.
        ASSERT_THAT(WronglyMarked(), IsEmpty()) << deeds;
        const int now = Actions().HistoryActionIndex();
        if (now == before) return ExpectSceneOfHistory();
        // A new entry replaces whatever could have been redone. If the walk stood at 3 with scenes
        // up to 5 and the deed leads to 4, then 4 and 5 are dropped and 4 is stored afresh.
        scenes.erase(scenes.upper_bound(before), scenes.end());
        scenes[now] = UserScene::Now();
    }
    // Steps that are recorded meanwhile, such as the end of an isolation, change nothing.
    void Pass() {
        const int before = Actions().HistoryActionIndex();
        const UserScene::Entries scene = UserScene::Now(), notes = UserScene::Notes();
        // Asked before the deed, which may itself change the selection.
        const bool isOne = Body().SelectedObjects().size() == 1;
        Do(isOne ? AnyOf(Views) : AnyOf(ViewsOfSeveral));
        if (!isOne) scenes.erase(scenes.upper_bound(before), scenes.end());  // what was done there takes their place
        isCovered |= deeds.ends_with("another");
        EndWhatPasses();
        ExpectNotes(notes);
        // If passing has added entries, the newest must show the scene from before. Going from 3
        // to 5 drops everything after 3 and stores the old scene under 5, which is then compared
        // with the present one. A redo is left out, since it may have moved on to an entry with a
        // scene of its own.
        if (Actions().HistoryActionIndex() > before && !deeds.ends_with("redo")) {
            scenes.erase(scenes.upper_bound(before), scenes.end());
            scenes[Actions().HistoryActionIndex()] = scene;
        }
        ExpectSceneOfHistory();
    }
    void OpenOrClosePages() {
        const Deed& deed = AnyOf(Pages);
        const UserScene::Entries notes = UserScene::Notes();
        Do(deed);
        ExpectNotes(notes);
        // Told by the function and not by the name: any page deed but EndPages may leave something
        // open.
        isCovered = deed.happens != &EndPages;
        ExpectSceneOfHistory();
    }
    void Walk(unsigned seed, int steps) {
        // Even seeds keep to deeds that the history can follow, and only they go through the whole
        // history at the end of the test.
        isRecorded = seed % 2 == 0;
        Random::Seed(seed);
        deeds = "seed " + std::to_string(seed);
        scenes = {{Actions().HistoryActionIndex(), UserScene::Now()}};
        for (int step = 0; step < steps && !HasFatalFailure(); ++step) {
            // Of eleven equal chances, four go to changes, three to passing views, two to undo and
            // redo and two to pages. Odd seeds have a twelfth for what is not recorded.
            const int choice = Random::Int(0, isRecorded ? 11 : 12);
            if (choice < 4) {
                Change();
            } else if (choice < 7) {
                // The step is used up all the same, so a walk may hold fewer deeds than steps.
                if (Body().SelectedObjects().empty()) continue;
                Pass();
            } else if (choice < 9) {
                Do(choice == 7 ? Deed{"undo", &Undo} : Deed{"redo", &Redo});
                EndWhatPasses();
                ExpectSceneOfHistory();
            } else if (choice < 11) {
                OpenOrClosePages();
            } else {
                Do(AnyOf(Unrecorded));
                // The scenes known so far no longer belong to the history, so only the present one
                // is kept.
                scenes = {{Actions().HistoryActionIndex(), UserScene::Now()}};
            }
        }
    }
};
ON_BOTH_LAYOUTS(UserSceneSweep);

// A variable that is set but does not begin with a number counts as 0, not as the default, so
// ATLAS_WALKS=many would make no walk at all.
long Asked(const char* variable, long otherwise) {
    const char* value = std::getenv(variable);
    return value ? std::atol(value) : otherwise;
}

TEST_P(UserSceneSweep, OnlyTheUserChangesIt) {
    ExpectError("there is no hti position");                  // of an area on a bone that the sample lacks
    ExpectError("when zooming - no intersection");            // the benchmark, from within the body
    ExpectError("couldn't find parent of selected foramen");  // an opening is isolated without its bone, and tapped
    ExpectError("TODO: not effective implementation");  // an opening is tapped while several structures are isolated
    const auto first = static_cast<unsigned>(Asked("ATLAS_SEED", 1));
    // By default the seeds are 1 to 4, which gives two walks of each kind.
    for (unsigned seed = first; seed < first + Asked("ATLAS_WALKS", 4) && !HasFatalFailure(); ++seed) {
        Open();
        Walk(seed, 60);
        if (HasFatalFailure()) return;
        EndPages();
        // EndPages leaves the flag as it was, and from here on Expect should look for covered
        // structures again.
        isCovered = false;
        // Goes to the newest entry, notes its scene, then takes everything back and does it all
        // again. The same scene has to come out. With five entries the redoing stops at index 4
        // and the undoing at -1.
        if (isRecorded) {
            while (Actions().HistoryActionIndex() + 1 < std::ssize(Actions().HistoryActions())) Redo();
            EndWhatPasses();
            const UserScene::Entries newest = UserScene::Now();
            while (Actions().HistoryActionIndex() >= 0) Undo();
            while (Actions().HistoryActionIndex() + 1 < std::ssize(Actions().HistoryActions())) Redo();
            // The steps can bring an isolation back, so it is closed here just as it was before
            // the scene was noted.
            EndWhatPasses();
            Expect(newest);
        }
        TapSomething();
        // Whatever this opens is deliberately left open, so the restart comes in the midst of it.
        // The scene and the notes are read in that state and have to be the same afterwards,
        // except for the selection.
        OpenSomething();
        UserScene::Entries stored = UserScene::Now();
        const UserScene::Entries notes = UserScene::Notes();
        stored.erase("selected");
        Restart();
        AtlasProgram::Open(!IsPhone());
        Expect(stored);
        ExpectNotes(notes);
        Restart();
    }
}

}  // namespace
