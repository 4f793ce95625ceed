// Every structure of the sample, with every page that tells about it.
#include "body/filters/SexObjectDataManager.h"
#include "body/looks/EnvironmentStyle.h"
#include "body/looks/EnvironmentStyleManager.h"
#include "common/LocalizationManager.h"
#include "engine/app/Device.h"
#include "engine/scene/Scene.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "pages/rows/RowSystems.h"
#include "parts/related/RelatedController.h"
#include "support/InfoPages.h"

using namespace atlas;
using namespace engine;

namespace {

// One line of text and where it lies. The label is borrowed from the scene, so an entry is good
// only while the page keeps its labels.
struct Written {
    const Label* label;
    Rect line;  // in the world, less what stands around the letters
};

// Gathers the lines from the layout of the labels themselves, so that texts can be compared
// wherever they stand in the tree.
std::vector<Written> LinesBelow(const Node& node) {
    std::vector<Written> lines;
    for (const Label* label : node.GetAllBelow<Label>())
        for (const TextLine& line : label->Lines()) {
            // Lines without visible letters are left out, and so are very narrow ones, which would
            // have no width left once half a unit is taken from both ends.
            if (line.lastVisibleCharacter < line.firstCharacter || line.width <= 1) continue;
            // Lines are measured downwards and nodes upwards, hence the minus.
            const auto at = [&](float x, float y) {
                return Vector2(label->GetNode()->PointToWorld(Vector3(label->Origin() + Vector2(x, -y), 0)));
            };
            // From the baseline up to 0.7 of the font size. With left 10, width 50, baseline 20
            // and size 10, this spans 10.5 to 59.5 across and 13 to 20 down, so lines that merely
            // touch do not overlap.
            lines.push_back({label, Rect::FromCorners(
                                        at(line.left + 0.5f, line.baseline),
                                        at(line.left + line.width - 0.5f, line.baseline - label->FontSize() * 0.7f))});
        }
    return lines;
}

// Rows that are scrolled away do not lie over what stands around their list.
const ScrollView* ListOf(const Label& label) { return label.GetNode()->GetAbove<ScrollView>(); }

// Walks through the pages of a structure and collects faults on the way. They are reported when
// the fixture is destroyed, so one bad text does not end the walk.
struct InfoPagesSweep : WithInfoPanel {
    std::set<std::string> faults;

    ~InfoPagesSweep() override {
        for (const std::string& fault : faults) ADD_FAILURE() << fault;
    }

    // The text includes page and label but not the structure. The same fault met at several scroll
    // positions or structures is thus reported once.
    void Note(const std::string& fault, const Label& label) {
        faults.insert(fault + ", in " + EnumName(Panel().CurrentInfoType()) + ": " + label.Text());
    }

    // A text has to be whole, inside its cell or else inside the given node, and clear of other
    // texts.
    void CheckTexts(const Node& node) {
        const std::vector<Written> lines = LinesBelow(node);
        for (auto written = lines.begin(); written != lines.end(); ++written) {
            const Label& label = *written->label;
            const auto* cell = label.GetNode()->GetAbove<TableViewCell>();
            const Rect room = (cell ? cell->GetNode() : &node)->Rect()->WorldRect();
            // Labels that are allowed to run over are not cut off, but the check of their place
            // still applies to them.
            if (label.Overflow() != TextOverflow::Overflow && label.IsOverflowing()) Note("cut off", label);
            if (!room.Contains(written->line.Min()) || !room.Contains(written->line.Max()))
                Note("out of its place", label);
            // Looks back at earlier lines only, so each pair is compared once. Lines of one label,
            // and labels in different lists, may lie over each other.
            for (auto other = lines.begin(); other != written; ++other)
                if (other->label != &label && ListOf(*other->label) == ListOf(label) &&
                    other->line.Overlaps(written->line))
                    Note("over \"" + other->label->Text() + "\"", label);
        }
    }

    void ReadToTheEnd(const ModelObject& structure) {
        const Node& page = *Panel().NodeOfPage(Panel().CurrentInfoType());
        if (auto* related = page.Get<RelatedController>()) {
            // From the last row to the first: what folding does to the rows after it cannot shift
            // those still to come.
            for (int row = static_cast<int>(related->CellModels().size()); row-- > 0;) related->Fold(row);
            Settle();
        }
        Step(8, 0.1f);  // rows that open take their places
        // Skin and regions stand in no tree.
        if (LinesBelow(page).empty() && RowSystemOf(structure.GetParentSystemType()))
            faults.insert("empty " + page.Name() + ": " + structure.ObjectId());
        ScrollView* list = page.GetBelow<ScrollView>();
        // Whole screens in the list. Content of 2600 in a view of 800 gives 3, and stops at 1,
        // 2/3, 1/3 and 0. These are 600 apart, so nothing between them is missed. Content shorter
        // than the view gives 0, and the single check below is enough.
        const int screens = list ? static_cast<int>(list->Content()->Height() / list->Viewport()->Height()) : 0;
        CheckTexts(page);
        for (int screen = 0; screens > 0 && screen <= screens; ++screen) {
            list->SetVerticalPosition(1 - static_cast<float>(screen) / static_cast<float>(screens));
            Step();
            CheckTexts(page);
        }
    }

    void Visit(const ModelObject& structure) {
        if (structure.GetParentSystemType() == BodySystemsType::SkeletalForamen) return;  // only a part of its bone
        // The structure has to be visible before it can be chosen. The sex is not set back
        // afterwards.
        if (!structure.IsVisibleInSex()) SexObjectDataManager::Instance().ChangeCurrentSex(structure.GetSex());
        Choose(structure.ObjectId());
        CheckTexts(NodeAt("Selected/Names"));
        for (const InfoPanelContentType page : PagesOf(structure)) {
            if (NeedsIsolation(page) || page == InfoPanelContentType::PivotSelect) continue;
            OpenPage(page);
            // Leaves this visit at once, as reading on would check the wrong page. The test over
            // all structures then stops as well.
            ASSERT_EQ(Panel().CurrentInfoType(), page) << structure.ObjectId();
            ReadToTheEnd(structure);
        }
        if (!IsPhone()) CheckTexts(NodeAt("Selected/Info/Tabs"));
        // Opening and leaving pages must not leave interaction blocked for the next structure.
        ASSERT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0) << structure.ObjectId();
    }
};
ON_BOTH_LAYOUTS(InfoPagesSweep);

}  // namespace

TEST_P(InfoPagesSweep, EveryPageCanBeRead) {
    Open();
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
        if (object->IsFinalBodyObject() && !HasFatalFailure()) Visit(*object);
}

TEST_P(InfoPagesSweep, OneOfEachKindFitsInEveryLanguage) {
    Open();
    for (const std::string id : {"femur", "m. pectoralis major", "ligamentum cruciatum anterius", "a. brachialis",
                                 "n. medianus", "gaster", "ren"}) {
        Choose(id);
        for (const InfoPanelContentType page : PagesOf(*Structure(id))) {
            if (NeedsIsolation(page) || page == InfoPanelContentType::PivotSelect) continue;
            OpenPage(page);
            Picture("info-" + id + "-" + EnumName(page));
        }
        LocalizationManager& texts = LocalizationManager::Instance();
        const int before = texts.CurrentLanguage().DBId;
        for (const LanguageEntry& language : texts.Languages()) {
            texts.SetCurrentLanguage(language.DBId);
            Visit(*Structure(id));
        }
        // The next structure takes its pictures in the first language again.
        texts.SetCurrentLanguage(before);
    }
}

TEST_P(InfoPagesSweep, TheDarkStyleFitsOnAnUprightScreen) {
    // Turns the wide layout upright before anything is opened; the phone keeps its own size.
    if (!IsPhone()) Device::SetResolution(800, 1280, false);
    Open();
    for (EnvironmentStyle* style :
         FindFirst<EnvironmentStyle>()->GetNode()->Parent()->GetAllBelow<EnvironmentStyle>(true))
        if (style->GetNode()->Name() == "Night") EnvironmentStyleManager::ChangeStyle(*style, true);
    Visit(*Structure("m. biceps brachii"));
    Picture("info-dark");
}
