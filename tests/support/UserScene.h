// What the user has made of the body, as an ePoster of it would hold it, together with the selection; and the ways to
// change it or to show something over it.
#pragma once

#include "annotation/labels/LabelManager.h"
#include "annotation/pictures/InsertImageManager.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/looks/Sight.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "browsing/groups/GroupTableViewController.h"
#include "engine/fields/Enums.h"
#include "interaction/SceneCommands.h"
#include "interaction/selection/BodySceneActionController.h"
#include "learning/hosts/LearningCore.h"
#include "selection/SelectPanelController.h"
#include "state/UIStateManager.h"
#include "support/InfoPages.h"

// Writes the live scene down as maps of text, so that two moments can be compared by Difference
// and a failed expectation can be read. Nothing is kept between calls: a test holds the entries it
// took and passes them in again.
class UserScene {
public:
    using Entries = std::map<std::string, std::string>;

    // Goes through a bookmark of what lasts, so passing looks are left to Covered. The selection
    // is added apart, in the order of SelectedObjects: the same structures in another order count
    // as a change. With nothing selected the key is missing altogether.
    static Entries Now() {
        atlas::BodyModelManager& body = atlas::BodyModelManager::Instance();
        const atlas::Bookmark stored = atlas::BookmarkFactory::CreateBookmarkOfWhatLasts(body.GetBodyModel());
        Entries scene;
        for (const auto& state : stored.objectStates)
            scene[*state.objectId] = engine::Format("{0} {1} {2:F3}", engine::EnumName(state.selectionType),
                                                    state.color->GetColor().ToHex(), state.hue);
        // The prefix keeps these keys apart from the ids of structures, which share the map.
        for (const auto& layer : stored.bodySystemLayerStates)
            scene["layers of " + engine::EnumName(layer.type)] = testing::PrintToString(layer.layers);
        for (const auto& object : body.SelectedObjects()) scene["selected"] += object->ObjectId() + " ";
        return scene;
    }
    // Labels and pictures, which no undo brings back.
    static Entries Notes() {
        Entries notes;
        for (const auto& label : atlas::LabelManager::Instance().Snapshot()) {
            const std::string id = label.anchorId.value_or("nothing");
            const auto structure = atlas::BodyModelManager::Instance().FindBy(id);
            const bool isNamed = structure && *label.text == structure->DecoratedName();  // in any language
            // Labels on the same structure share a key, so each is appended to the ones before it.
            // A label that still bears the structure's name is written as "its name", and a change
            // of language then makes no difference.
            notes["label of " + id] +=
                (isNamed ? "its name" : *label.text) + " on " + label.fillColor->GetColor().ToHex() + " ";
        }
        // Pictures are told apart by their size and order alone.
        for (const auto& picture : atlas::InsertImageManager::Instance()->Snapshot())
            notes["pictures"] += engine::Format("{0}x{1} ", picture.imageWidth, picture.imageHeight);
        return notes;
    }
    // The structures that look otherwise than the user has left them.
    static Entries Covered() {
        Entries covered;
        // Whole looks are compared, but only the type of the present one is written, as that is
        // enough to name what covers the structure.
        for (const auto& [id, object] : atlas::BodyModelManager::Instance().GetBodyModel().ModelObjects)
            if (atlas::Sight::LookOf(*object) != object->LastingLook())
                covered[id] = engine::EnumName(atlas::Sight::LookOf(*object).type);
        return covered;
    }
    // The structures that wear something else than they would put on now.
    static Entries WronglyDressed() {
        Entries wrong;
        for (const auto& [id, object] : atlas::BodyModelManager::Instance().GetBodyModel().ModelObjects) {
            if (!object->IsFinalBodyObject() || !atlas::Sight::Shows(*object)) continue;
            const std::string worn = NamesOfMaterials(*object);
            // This changes the scene: each shown structure is dressed anew, and its materials
            // before and after are compared. One that was wrong keeps its new materials, so take
            // other snapshots of the materials before calling this.
            object->Decorate(atlas::ModelObjectMaterialSetter::Instance(), false);
            if (NamesOfMaterials(*object) != worn) wrong[id] = worn + "in place of " + NamesOfMaterials(*object);
        }
        return wrong;
    }
    // An empty result means that nothing changed. From {a: 1, b: 2, d: 5} to {a: 1, b: 3, c: 4} it
    // gives b "2 -> 3", c "nothing -> 4" and d "5 -> nothing"; the second loop is there for keys
    // like d, which the first can't meet.
    static Entries Difference(const Entries& before, const Entries& now) {
        Entries changed;
        for (const auto& [key, value] : now)
            if (const auto old = before.find(key); old == before.end() || old->second != value)
                changed[key] = (old == before.end() ? "nothing" : old->second) + " -> " + value;
        for (const auto& [key, value] : before)
            if (!now.contains(key)) changed[key] = value + " -> nothing";
        return changed;
    }

private:
    // Colours are taken at full alpha, so a structure that is merely fading doesn't count as
    // wearing something else. An empty slot is written as "none", which keeps the number and order
    // of slots part of the comparison.
    static std::string NamesOfMaterials(const atlas::ModelObject& object) {
        std::string names;
        for (const auto& renderer : object.GetRenderers())
            for (const auto& material : renderer->SharedMaterials())
                names += (material ? material->Name() + " " + material->GetColor().WithAlpha(1).ToHex() : "none") + " ";
        return names;
    }
};

// Changes the scene through the program's own controllers and lets it settle after each change, so
// that a snapshot taken next sees the outcome and not a moment on the way.
class WithUserScene : public WithInfoPanel {
protected:
    // Goes straight to the selector, with no pointer and no ray, so the structure need not be in
    // view.
    static void Tap(std::string_view id) {
        atlas::BodyModelManager::Instance().GetSelector()->ClickedOn(Structure(id));
        Settle();
    }
    // The buttons around the selected structure, which do nothing without one.
    static void Press(void (atlas::SelectPanelController::*command)()) {
        if (!atlas::UIStateManager::CurrentBodySelection().IsAnythingSelected()) return;
        (atlas::SelectPanelController::Instance()->*command)();
        Settle();
    }
    static void Isolate() { Press(&atlas::SelectPanelController::OnIsolateClick); }
    static void Undo() {
        atlas::SceneCommands::DoUndo();
        Settle();
    }
    static void Redo() {
        atlas::SceneCommands::DoRedo();
        Settle();
    }
    static void Learn() {
        atlas::UIStateManager::Instance().ChangeLearningPanelState({true, nullptr});
        Settle();
    }
    static void EndLearning() {
        atlas::LearningCore::Instance()->Exit();
        Settle();
    }
    // A part of the stomach, which must be selected.
    static void ShowCardia() {
        // The table is read anew for each row, so Cardia is looked for among the rows that the tap
        // on Stomach has left. The hidden femur is the sign that the rest of the body has gone.
        OpenPage(atlas::InfoPanelContentType::DigestiveGroup);
        TapRow("Stomach", false);
        TapRow("Cardia", true);
        EXPECT_FALSE(IsShown("femur"));
    }

private:
    static void TapRow(std::string_view name, bool treatAsNotGroup) {
        auto& table =
            *Panel().NodeOfPage(atlas::InfoPanelContentType::DigestiveGroup)->Get<atlas::GroupTableViewController>();
        // Rows are matched by their English text, whatever language is shown. The loop ends with
        // the tap, since choosing a row may change the rows that it runs over.
        for (int index = 0; index < table.GetNumberOfCells(); ++index)
            if (table.ModelHelper().RowAt(index).Content()->OriginalEnglish() == name) {
                table.DidSelectRow(index, treatAsNotGroup);
                break;
            }
        // Twelve frames of a tenth give the table 1.2 seconds before the scene is asked to settle.
        for (int i = 0; i < 12; ++i) Step(0.1f);
        Settle();
    }
};
