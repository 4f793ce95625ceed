// Every list that the group pages of the sample have: it has rows, the structure's own among them, and no text is cut.
#include "body/looks/Sight.h"
#include "browsing/groups/GroupTableViewController.h"
#include "browsing/groups/PartDisplay.h"
#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "content/registry/ContentWrapper.h"
#include "content/rows/IBodySystemMemberPart.h"
#include "engine/input/PointerRouter.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "info/InfoPanelContentController.h"
#include "info/OfferedPages.h"
#include "interaction/selection/Selector.h"
#include "interaction/selection/SkeletalPartPick.h"
#include "support/AtlasProgram.h"

using namespace atlas;

namespace {

struct GroupPagesSweep : OnBothLayouts {
    // Checks the labels of the table's own node and then those of each row, asking the table view
    // for the rows by index. An empty list ends this check but not the walk of the caller.
    static void ExpectAllToBeRead(GroupTableViewController& table) {
        const auto expectWhole = [](const engine::Node& node) {
            for (const engine::Label* label : node.GetAllBelow<engine::Label>())
                EXPECT_FALSE(label->IsOverflowing()) << label->GetNode()->Name() << ": " << label->Text();
        };
        ASSERT_GT(table.GetNumberOfCells(), 0);
        expectWhole(*table.GetNode());
        for (int index = 0; index < table.GetNumberOfCells(); ++index)
            expectWhole(*table.GetTableView().GetTableViewCell(index)->GetNode());
    }
    // From the main groups down to every sub group.
    static void WalkThroughGroups(GroupTableViewController& table) {
        // The main groups are shown again before each pass, because selecting a row replaces the
        // list. For the same reason the number of rows is taken once, while the list it belongs to
        // is on show.
        table.ClickedOnMainGroupButton();
        ExpectAllToBeRead(table);
        for (int main = 0, mains = table.GetNumberOfCells(); main < mains; ++main) {
            table.ClickedOnMainGroupButton();
            if (table.ModelHelper().RowAt(main).Content()->MainGroup.empty()) continue;  // a caption
            table.DidSelectRow(main, false);
            ExpectAllToBeRead(table);
            for (int sub = 0, subs = table.GetNumberOfCells(); sub < subs; ++sub) {
                table.DidSelectRow(sub, false);
                ExpectAllToBeRead(table);
                // Returns from the rows of one sub group to the list that "sub" counts through.
                table.ClickedOnSubGroupButton();
            }
        }
    }
    // The rows of the structure's main group that are parts and name this structure first. A
    // system without content gives an empty list. IsPart is asked first, so the ids of other rows
    // are not touched.
    static ContentList PartsOf(const ModelObject& object) {
        const IContent* content = ContentWrapper::Instance().GetContent(object.GetParentSystemType());
        ContentList rows = content ? content->GetSubGroupObjects(object.Texts()->MainGroup) : ContentList();
        std::erase_if(rows, [&](const ContentPtr& row) {
            return !PartDisplay::IsPart(*row) || row->ModelObjectIds().at(0) != object.GetNormalizedObjectId();
        });
        return rows;
    }
    // Whether enough of a part that is shown can be tapped.
    static bool IsInSight(const ModelObject& object, const AbstractObjectContent& row) {
        // A grid of 60 x 60 places around the pin, from 0.09 of the screen's height on one side to
        // 0.087 on the other. For i = 61 both offsets are 1 - 30 = -29 steps. The search ends as
        // soon as four places are found.
        constexpr int Steps = 60, Enough = 4;
        constexpr float Apart = 0.003f;  // of the screen's height
        const engine::Camera& camera = *GlobalState::MainCamera();
        // Throws for a row that is not a member part, so callers pass rows that PartsOf has let
        // through.
        const auto& part = dynamic_cast<const IBodySystemMemberPart&>(row);
        const engine::Vector2 pin(camera.WorldToScreen(object.SceneNode()->PointToWorld(part.HitPosition)));
        int found = 0;
        for (int i = 0; i < Steps * Steps && found < Enough; ++i) {
            const engine::Vector2 place =
                pin + engine::Vector2(i % Steps - Steps / 2, i / Steps - Steps / 2) * Apart * camera.PixelSize().y;
            const auto hit = engine::Rays::CastModel(camera.ScreenRay(place));
            // Another structure stands in front here, or there is none at all.
            if (!hit || BodyModelManager::Instance().FindBy(hit->hitObject.Get()).get() != &object) continue;
            // The place counts if a tap there would pick the colour of this row and nothing of the
            // interface lies over it.
            found += engine::Same(SkeletalPartPick::GetSelectedColor(object, *hit), row.GetColor()) &&
                     !engine::PointerRouter::Hit(place);
        }
        return found == Enough;
    }
    // Selects the structure and brings up the first of its pages that holds a group table. Without
    // such a page it returns null and leaves the selection alone.
    static GroupTableViewController* OpenGroupOf(const ModelObjectPtr& object) {
        InfoPanelContentController& panel = *InfoPanelContentController::Instance();
        for (const InfoPanelContentType type : PagesOf(*object)) {
            const engine::Node* page = panel.NodeOfPage(type);
            auto* table = page ? page->Get<GroupTableViewController>() : nullptr;
            if (!table) continue;
            BodyModelManager::Instance().GetSelector()->DoSelect({object});
            // Selecting may already have brought the page up. Otherwise the way there is through
            // the chooser on a phone and through the tabs elsewhere.
            if (page->ActiveInHierarchy()) return table;
            Settle();
            if (IsPhone()) Press("Selected/Info");
            Press((IsPhone() ? "Chooser/" : "Selected/Info/Tabs/Pages/") + engine::EnumName(type));
            return table;
        }
        return nullptr;
    }
};
ON_BOTH_LAYOUTS(GroupPagesSweep);

TEST_P(GroupPagesSweep, EveryStructureStandsInItsGroup) {
    Open();
    // Many structures share a table. Each structure is looked up in its table, but the long walk
    // through groups and languages is made once per table.
    std::set<GroupTableViewController*> walked;
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects) {
        GroupTableViewController* table =
            object->IsFinalBodyObject() && object->ObjectHierarchy() && object->IsVisibleInSex() ? OpenGroupOf(object)
                                                                                                 : nullptr;
        if (!table) continue;
        EXPECT_EQ(table->GetModelObject(), object) << id;
        EXPECT_TRUE(table->ModelHelper().IndexOf(*object->Texts())) << id;
        if (!walked.insert(table).second) continue;
        LocalizationManager& texts = LocalizationManager::Instance();
        for (const LanguageEntry& language : texts.Languages()) {
            texts.SetCurrentLanguage(language.DBId);
            WalkThroughGroups(*table);
        }
    }
    // Fails both when a group page can no longer be reached and when a new one appears.
    EXPECT_EQ(walked.size(), 11u);
}

TEST_P(GroupPagesSweep, EveryPartCanBeShownAndLeavesNothingBehind) {
    Open();
    int parts = 0;
    // Collects the parts that cannot be seen, so that one run names them all instead of leaving
    // them spread over many failures.
    std::string covered;
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects) {
        if (!object->IsFinalBodyObject() || !object->ObjectHierarchy() || !object->IsVisibleInSex()) continue;
        const ContentList rows = PartsOf(*object);
        // Structures without parts are not opened at all, and without a table the loop below has
        // nothing to go through.
        GroupTableViewController* table = rows.empty() ? nullptr : OpenGroupOf(object);
        for (const ContentPtr& row : table ? rows : ContentList()) {
            const std::optional<int> own = table->ModelHelper().IndexOf(*object->Texts());
            // The part chosen in the pass before may have changed the list. Selecting the
            // structure's own row leads back to the group where its parts are looked for.
            if (own && !table->ModelHelper().IndexOf(*row)) table->DidSelectRow(*own, false);
            Step(8, 0.1f);
            const std::optional<int> index = table->ModelHelper().IndexOf(*row);
            if (!index) continue;  // it stands in another group
            ++parts;
            table->DidSelectRow(*index, true);
            // Compares addresses: the part on show has to be this very row, not one with equal
            // content. If no part is shown, the cast gives null and the check fails.
            EXPECT_EQ(dynamic_cast<AbstractObjectContent*>(Sight::LookOf(*object).part.get()), row.get()) << id;
            EXPECT_TRUE(IsShown(id)) << id;
            Settle();
            if (!IsInSight(*object, *row)) covered += "\n" + row->OriginalEnglish() + " (" + id + ")";
        }
        // After closing, the structure must have its default display, and the femur must be
        // visible again in case a part had hidden it.
        if (!table) continue;
        Settle();
        Press("Selected/Close");
        EXPECT_EQ(Sight::LookOf(*object).display, SpecialSelection::Default) << id;
        EXPECT_TRUE(IsShown("femur")) << id;
    }
    // Keeps the test from passing when hardly any part was found, as "covered" would then be empty
    // as well.
    EXPECT_GT(parts, 50);
    EXPECT_EQ(covered, "");
}

}  // namespace
