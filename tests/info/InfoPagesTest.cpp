// The header, the hierarchy and the related structures, on the sample atlas.
#include <fstream>

#include "body/filters/RegionObjectDataManager.h"
#include "body/looks/HighlightRenderer.h"
#include "browsing/hierarchy/HierarchyController.h"
#include "common/LocalizationManager.h"
#include "engine/app/Device.h"
#include "engine/io/Resources.h"
#include "engine/render/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/RectTransform.h"
#include "info/InfoSteps.h"
#include "info/SingleSelectController.h"
#include "interaction/selection/BodySceneActionController.h"
#include "parts/related/RelatedController.h"
#include "support/Folders.h"
#include "ui/panels/StandingCards.h"

using namespace atlas;
using enum InfoPanelContentType;
using testing::ElementsAre;

namespace {

// Steps for the pages that consist of rows. Rows() gives the models behind the page that is open,
// PressRow() works on what is drawn, and the checks compare both with the selection and the lights
// on the body.
struct InfoPagesTest : InfoSteps {
    static const ModelObjectList& Selected() { return BodyModelManager::Instance().SelectedObjects(); }
    // The cast to a reference throws if the open page has no rows, so a step on the wrong page
    // stops at once. The result belongs to the page and changes with it; a step that needs the
    // earlier rows must copy them first.
    static const LearningCellModels& Rows() {
        return dynamic_cast<RowsPage&>(*Panel().GetActiveController()).CellModels();
    }
    static std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (const LearningCellModelPtr& row : Rows()) names.push_back(row->Content()->DecoratedName());
        return names;
    }
    // The button is a child of the row: "Back" chooses the row, "Toggle" folds or unfolds it and
    // "Colour" colours its structure. The fatal check leaves only this function when the row is
    // missing; the calling step goes on.
    static void PressRow(std::string_view text, std::string_view button = "Back") {
        const engine::Node* label = RowWith(text);
        ASSERT_TRUE(label) << "no row says " << text;
        Press(label->Parent()->Find(button));
    }
    static bool IsLit(std::string_view id) {
        return HighlightRenderer::Instance().IsHightlightRendering(Structure(id)->SceneNode());
    }

    static void TheHierarchyWidensTheSelectionAndNarrowsItAgain() {
        TapStructure("femur");
        OpenPage(Hierarchy);
        // A copy, because the names are needed after the page has been closed and filled again.
        // The first row is the structure itself and the last one its widest group.
        const std::vector<std::string> names = Names();
        ASSERT_GE(names.size(), 2);
        EXPECT_EQ(names.front(), "Femur");

        PressRow(names.back());
        Picture("hierarchy");
        // The structure that the user started from stays at the front of the widened selection;
        // the page goes on building its hierarchy from it.
        EXPECT_EQ(Selected().front(), Structure("femur"));
        // The group takes in both sides and the neighbouring bone, but stops short of the trunk.
        EXPECT_TRUE(Structure("femur_CLONED")->IsSelected() && Structure("tibia")->IsSelected());
        EXPECT_FALSE(Structure("sternum")->IsSelected());
        // The name stands in one of two labels, so both texts are joined and either place is
        // accepted.
        EXPECT_EQ(TextOf("Selected/Names/Title") + TextOf("Selected/Names/Only"), names.back());
        EXPECT_FALSE(IsSeen("Selected/Names/Sound"));
        EXPECT_TRUE(Rows().back()->IsHighlighted);

        SceneCommands::DoUndo();
        Settle();
        EXPECT_THAT(Selected(), ElementsAre(Structure("femur")));
        OpenPage(Hierarchy);  // phones have closed it
        EXPECT_FALSE(Rows()[1]->IsHighlighted);
        // Redo has to restore more than the list of structures: the group's row is highlighted
        // again and its name is back in the header.
        SceneCommands::DoRedo();
        Settle();
        OpenPage(Hierarchy);
        EXPECT_TRUE(Rows().back()->IsHighlighted);
        EXPECT_EQ(TextOf("Selected/Names/Title") + TextOf("Selected/Names/Only"), names.back());

        PressRow("Femur");
        EXPECT_THAT(Selected(), ElementsAre(Structure("femur")));
        EXPECT_FALSE(Rows().back()->IsHighlighted);
        // A single structure is named with its side, while the group above was named without one.
        EXPECT_EQ(TextOf("Selected/Names/Title"), "Femur (left)");

        // The rows were made for the old body. After it has been replaced, pressing a group must
        // select structures of the new one.
        BodyModelManager::RecreateInstance();
        Settle();
        PressRow(names.back());
        EXPECT_TRUE(Structure("tibia")->IsSelected()) << "in the new body";
    }

    // Tested from both ends: the pancreas chosen as a group must not select the duodenum, and the
    // duodenum must not list the pancreas among its groups.
    static void AGroupHoldsOnlyItsMembersWhicheverWayOneCame() {
        Choose("caput pancreatis");
        OpenPage(Hierarchy);
        PressRow("Pancreas");
        EXPECT_TRUE(Structure("cauda pancreatis")->IsSelected());
        EXPECT_FALSE(Structure("duodenum")->IsSelected()) << "the group's list only repeats it";
        Choose("duodenum");
        OpenPage(Hierarchy);
        EXPECT_THAT(Names(), testing::Not(testing::Contains("Pancreas")));
    }

    // A chosen group gives the header its name, but the related structures belong to one structure
    // only. The header therefore changes with the page and changes back when the hierarchy
    // returns.
    static void ThePageOfOneStructureNamesIt() {
        if (IsPhone()) return;  // a group has no such page there
        Choose("m. deltoideus");
        OpenPage(Hierarchy);
        PressRow("Muscles of the shoulder");
        EXPECT_EQ(TextOf("Selected/Names/Title"), "Muscles of the shoulder");
        OpenPage(Related);
        EXPECT_EQ(TextOf("Selected/Names/Title"), "Deltoid (left)");
        OpenPage(Hierarchy);
        EXPECT_EQ(TextOf("Selected/Names/Title"), "Muscles of the shoulder");
    }

    static void RelatedStructuresAreShownOnTheirSideAndColoured() {
        Choose("m. biceps brachii_CLONED");
        OpenPage(Related);
        // At first just the three headings are there, all of them folded.
        EXPECT_THAT(Names(), ElementsAre("Arterial supply", "Innervation", "Neighbours"));
        PressRow("Arterial supply", "Toggle");
        PressRow("Brachial artery");
        // The muscle is the clone, so the artery of the same side has to light up and the one of
        // the other side must stay dark.
        EXPECT_TRUE(IsLit("a. brachialis_CLONED") && IsShown("a. brachialis_CLONED"));
        EXPECT_FALSE(IsLit("a. brachialis"));
        // A heading counts as highlighted once everything below it is lit, which here takes a
        // single artery.
        EXPECT_TRUE(Rows().front()->IsHighlighted);
        Picture("related");

        PressRow("Brachial artery", "Colour");
        EXPECT_TRUE(Structure("a. brachialis_CLONED")->IsColorized());
        // Undo has to reach both places that know the colour: the structure on the body and the
        // model of its row, the first below the heading.
        BodySceneActionController::Instance().DoUndo();
        Settle();
        EXPECT_FALSE(Structure("a. brachialis_CLONED")->IsColorized() || Rows()[1]->Colorized);

        PressRow("Arterial supply");  // all of it is lit
        EXPECT_FALSE(IsLit("a. brachialis_CLONED"));
        // Folds the first heading again. Neighbours is then pressed while folded, which must light
        // its structures but add no rows, so three headings remain.
        PressRow("Arterial supply", "Toggle");
        PressRow("Neighbours");
        EXPECT_EQ(Rows().size(), 3);
        EXPECT_TRUE(IsLit("n. medianus_CLONED") && IsLit("v. cephalica_CLONED"));
        // The lights belong to the page of related structures and go out when another page opens.
        OpenPage(Hierarchy);
        EXPECT_FALSE(IsLit("n. medianus_CLONED"));

        Choose("splen");  // its entry names one of the kidneys
        OpenPage(Related);
        PressRow("Neighbours");
        // Only the kidney that the entry names may light up, not its mirror image as well.
        EXPECT_TRUE(IsLit("ren") && !IsLit("ren_CLONED"));
    }

    // Lighting a structure shows it even where a locked region hides it, but only for as long as
    // the page is open. The lock itself stays, and so does what was shown before it.
    static void RelatedStructuresAreSeenOutsideTheLockedRegions() {
        Choose("m. biceps brachii");
        OpenPage(Related);
        // Pressed twice: the first press shows and lights the neighbours, the second puts them out
        // but leaves them visible. Only so can the lock be seen to hide the nerve.
        PressRow("Neighbours");
        PressRow("Neighbours");  // shown by now, but not lit
        RegionObjectDataManager& regions = RegionObjectDataManager::Instance();
        regions.LockRegion(*regions.GetAllRegions().front());
        BodyModelManager::Instance().RefreshRegionVisibility();
        EXPECT_FALSE(IsShown("n. medianus"));
        // Showing what the lock hides is a passing view, so the number of undoable actions must be
        // the same afterwards.
        const int undoable = BodySceneActionController::Instance().HistoryActionIndex();
        PressRow("Neighbours");
        EXPECT_TRUE(IsLit("n. medianus"));
        EXPECT_EQ(BodySceneActionController::Instance().HistoryActionIndex(), undoable);
        OpenPage(Hierarchy);
        EXPECT_FALSE(IsShown("n. medianus"));
        regions.ClearLockedRegions();
        BodyModelManager::Instance().RefreshRegionVisibility();
        // With the lock gone the nerve is back, because closing the page took away only the
        // temporary view.
        EXPECT_TRUE(IsShown("n. medianus"));
    }

    static void RelatedGroupsAreFoundInEveryLanguageAndFoldWithTheirHeading() {
        Choose("a. brachialis");
        OpenPage(Hierarchy);
        // The widest group of the artery, taken from the hierarchy so that the step doesn't depend
        // on how the atlas names it.
        const ContentPtr group = Rows().back()->TreeNode->Content();
        // Written before the femur is chosen, so that its page is built from it. Of the three
        // entries only the last, the group's English name, may yield a row, and it has to be found
        // although another language is set next.
        Structure("femur")->Texts()->BloodSupply = {"!a. femoralis", "nothing of the kind", group->OriginalEnglish()};
        LocalizationManager& texts = LocalizationManager::Instance();
        texts.SetCurrentLanguage(texts.Languages()[1].DBId);
        Choose("femur");
        OpenPage(Related);
        PressRow(Names().front(), "Toggle");
        EXPECT_THAT(Names(), ElementsAre(Localized("RelatedPanel_Arterial"), group->DecoratedName()));
        PressRow(group->DecoratedName(), "Toggle");
        PressRow(group->DecoratedName());
        EXPECT_TRUE(IsLit("a. brachialis"));
        // The heading, the group and at least one member of the group.
        EXPECT_GT(Rows().size(), 2);
        Picture("related-group");
        // Folding the heading must also remove the rows of the unfolded group below it, not just
        // the group's own row.
        PressRow(Names().front(), "Toggle");
        EXPECT_EQ(Rows().size(), 1);
    }

    // Where the kidney is on the screen now; it has to be asked for again after each move of the
    // camera.
    static engine::Vector2 PlaceOfKidney() {
        return GlobalState::MainCamera()->WorldToScreen(Structure("ren")->WorldBoundsCenter());
    }
    static void TheKidneysGroupIsNamedAndPhonesMakeWayForItsParts() {
        Choose("ren");
        OpenPage(UrogenitalGroup);
        // The same name appears as a title on phones and in capitals on the tab elsewhere.
        EXPECT_EQ(TextOf(IsPhone() ? "InfoPage/Card/Header/Title" : Tabs() + "UrogenitalGroup"),
                  IsPhone() ? "Urinary organs" : "URINARY ORGANS");
        if (!IsPhone()) return;
        // Finds the row by its whole text, two levels above the label. It throws when there is
        // none, because the caller uses the result at once.
        const auto rowOf = [](std::string_view name) {
            for (engine::Label* label : Panel().NodeOfPage(UrogenitalGroup)->GetAllBelow<engine::Label>())
                if (label->Text() == name) return label->GetNode()->Parent()->Parent();
            throw std::runtime_error("no row says " + std::string(name));
        };
        // One second for the row to unfold; the part's own row is looked up after that.
        Press(rowOf("Kidney")->Find("Expand"));
        Step(10, 0.1f);
        Press(rowOf("Superior pole of the kidney"));
        Step(10, 0.1f);
        // Choosing a part lowers the page on a phone, leaves a strip with the part's name and
        // offers a button to raise the page again.
        EXPECT_TRUE(IsSeen("ChosenPart") && IsSeen("InfoPage/Card/Header/Lower/Raise"));
        EXPECT_EQ(TextOf("ChosenPart/OfGroup/Name"), "Superior pole of the kidney");
        Picture("group-part");
        EXPECT_LT(PlaceOfKidney().y, 0.7f * engine::Device::ScreenSize().y)
            << "it is framed as if the page were still up";
        Press("Selected/Info");
        EXPECT_FALSE(IsShown("femur")) << "the menu of pages has taken the part away";
        // The raised card covers a part of the screen, and the kidney must not lie behind it.
        EXPECT_FALSE(StandingCards::ShownPlaceOf(NodeAt("InfoPage/Card")).Contains(PlaceOfKidney()));
        Picture("group-part-and-chooser");
        Tap({100, 1200});
        // Another structure with a group of the same kind keeps the page open, now under its own
        // title.
        Choose("corpus uteri");
        EXPECT_EQ(TextOf("InfoPage/Card/Header/Title"), "Genital organs");
        Press("InfoPage/Card/Header/Close");
        EXPECT_FALSE(IsSeen("ChosenPart"));
        // Closing the page also ends the view of the part alone, so the bones are visible again.
        EXPECT_TRUE(IsShown("femur"));
    }

    // A recording is sought by the structure's id first and then by its Latin name, in the folder
    // of its system. The step puts its own files in place of the sample to control which of them
    // exist.
    static void APronunciationIsFoundByIdOrLatinNameAndOnlyInItsFolder() {
        const engine::Path folder = ScratchFolder() / "spoken";
        constexpr char Silence[] =
            "RIFF\x28\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x40\x1F\0\0\x80\x3E\0\0\2\0\x10\0data\4\0\0\0\0\0\0\0";
        std::filesystem::create_directories(folder / "sound/skeletal");
        // One file is named after an id and one after a Latin name; the third lies outside the
        // folder of the skeleton. The bytes contain zeros, so they are written by length, without
        // the zero that ends the literal.
        for (const char* name : {"sound/skeletal/femur.wav", "sound/skeletal/Os longum.wav", "sound/other.wav"})
            std::ofstream(folder / name, std::ios::binary).write(Silence, sizeof Silence - 1);
        const std::vector<engine::Path> folders = engine::Resources::Folders();
        // Gives the structure a Latin name, selects it, presses the button and returns the name of
        // the sound, or an empty text if none was found.
        const auto spoken = [&](std::string_view id, const char* latin) {
            Structure(id)->Texts()->SetLatin(latin);
            BodyModelManager::Instance().GetSelector()->DoSelect({Structure(id)});
            Settle();
            engine::Resources::SetFolders({folder});  // in place of the sample, which speaks every bone
            NodeAt("Selected/Names/Sound").Get<engine::Button>()->Click();
            // Put back right after the click, since everything else in the program still loads
            // from these folders.
            engine::Resources::SetFolders(folders);
            const auto& sound = PanelOfLayout<SingleSelectController>()->Pronunciation().GetSound();
            return sound ? sound->Name() : "";
        };
        // Joined to the folder as it stands, this name would reach sound/other.wav, which does
        // exist; the empty result shows that it isn't followed.
        EXPECT_EQ(spoken("tibia", "../other"), "");
        EXPECT_EQ(spoken("tibia", "Os longum"), "Os longum");
        // The id is used without its suffix and goes before the Latin name, for which there is a
        // file too.
        EXPECT_EQ(spoken("femur_CLONED", "Os longum"), "femur");
    }

    static void TheHeaderHasTheUsersColourAndNoGapBelowALongName() {
        Choose("a. carotis interna");
        const engine::Label& title = *NodeAt("Selected/Names/Title").Get<engine::Label>();
        // A long name may need several lines; the node has to be as high as the text laid out in
        // it, within 1.
        EXPECT_NEAR(title.GetNode()->Rect()->Height(), title.Layout().Size().y, 1);

        const auto swatch = [] { return NodeAt("Selected/Names/Colour").Get<engine::ImageView>()->GetColor(); };
        EXPECT_TRUE(engine::Same(swatch(), Selected().front()->Texts()->GetColor()));
        const engine::Color own{0.2f, 0.4f, 0.6f, 1};
        // The list is copied, because Selected() refers to the live selection. The data holds the
        // state before and after, with one entry each for the single structure: no colour of its
        // own, then the new one.
        BodySceneActionController::Instance().MakeAction(
            SceneAction::Colorize, ModelObjectList(Selected()), true, nullptr,
            std::make_shared<const SceneActionData>(SceneActionData{{{false}, {NullColor}}, {{false}, {own}}}));
        // Choosing another structure and coming back makes the header read the colour afresh.
        Choose("femur");
        Choose("a. carotis interna");
        EXPECT_TRUE(engine::Same(swatch(), own));
    }
};
ON_BOTH_LAYOUTS(InfoPagesTest);

}  // namespace

TEST_P(InfoPagesTest, TellWhereAStructureBelongs) {
    Open();
    // The last step changes the language and the texts of the femur and restores neither, while
    // the steps before it look for English names. It has to stay at the end.
    InTurn({TheHeaderHasTheUsersColourAndNoGapBelowALongName, TheHierarchyWidensTheSelectionAndNarrowsItAgain,
            AGroupHoldsOnlyItsMembersWhicheverWayOneCame, ThePageOfOneStructureNamesIt,
            RelatedStructuresAreShownOnTheirSideAndColoured, RelatedStructuresAreSeenOutsideTheLockedRegions,
            TheKidneysGroupIsNamedAndPhonesMakeWayForItsParts, APronunciationIsFoundByIdOrLatinNameAndOnlyInItsFolder,
            RelatedGroupsAreFoundInEveryLanguageAndFoldWithTheirHeading});
}
