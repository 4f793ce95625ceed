// The pages of a bone's parts and of attachments in the whole program, as tests use them on either layout.
#pragma once

#include "engine/input/PointerRouter.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "info/InfoSteps.h"
#include "interaction/selection/BodySceneActionController.h"
#include "parts/attachments/IOController.h"
#include "parts/bones/SkeletalPartsController.h"

// Helpers for a fixture that has the whole program open. Page and Table look up the current page
// at each call, so they follow a change of page, but a page with an AreaTable must be open first,
// through OpenParts or OpenAttachments.
class WithAreaPages : public InfoSteps {
protected:
    using Part = atlas::SkeletalPartPtr;

    static engine::Node& Page() { return *Panel().NodeOfPage(Panel().CurrentInfoType()); }
    static atlas::AreaTable& Table() { return *Page().Get<atlas::AreaTable>(); }
    static const auto& Pins() { return atlas::AreaPage::LineLabelsConroller().Pins(); }
    static Part ChosenOn(std::string_view bone) { return Structure(bone)->SpecialTypeSkeletalHierarchyPart(); }

    // "Parts", "Surfaces" or "All".
    static void PressKind(const std::string& kind) {
        // A phone reaches the kinds directly as tabs. On a tablet they stand inside the landmarks
        // page, which has to be opened before they can be pressed.
        if (IsPhone()) return PressTab("Kinds/" + kind);
        OpenPage(atlas::InfoPanelContentType::Landmarks);
        Press("Selected/Info/Tabs/Kinds/" + kind);
    }
    static void OpenParts(std::string_view bone, const std::string& kind = "Parts") {
        Choose(bone);
        PressKind(kind);
    }
    static void OpenAttachments(std::string_view id) {
        Choose(id);
        // Bones and other structures show their attachments on different tabs, so the structure
        // itself decides.
        PressTab(atlas::IsBone(*Structure(id)) ? "SkeletalIO" : "MuscleIO");
    }
    static void EndIsolation() {
        atlas::BodySceneActionController::Instance().MakeAction(
            atlas::SceneAction::Deisolate, atlas::BodyModelManager::Instance().SelectedObjects(), false);
        Settle();
    }

    // Searches the table that is open now. It throws when there is no match, so a test stops with
    // the missing name and not at a null part.
    static Part Listed(std::string_view latin) {
        for (const Part& part : Table().Parts())
            if (part->GetLatin() == latin) return part;
        throw std::runtime_error("No row is called " + std::string(latin));
    }
    // Scrolled into view.
    static atlas::AreaCellView& CellOf(const Part& part) {
        // The row is scrolled to and given six frames before its cell is asked for, because the
        // cell is dereferenced and must exist by then. A part outside the table throws at value().
        Table().ScrollTo(*part);
        Step(6, 0.1f);
        const int index = Table().ModelHelper().IndexOf(*part).value();
        return dynamic_cast<atlas::AreaCellView&>(*Table().GetTableView().GetTableViewCell(index));
    }
    static void PressRow(const Part& part) { Press(CellOf(part).button->GetNode()); }
    // An open description takes a cell of its own, so 12 cells for 10 parts mean 2 descriptions.
    static int OpenDescriptions() { return Table().GetNumberOfCells() - static_cast<int>(Table().Parts().size()); }

    static engine::Vector2 OnScreen(engine::Vector3 place) {
        return atlas::GlobalState::MainCamera()->WorldToScreen(place);
    }
    static engine::Vector3 SpotOf(std::string_view bone, const Part& part) {
        // The part keeps its spot in the space of the bone's node, so it has to be taken through
        // that node to follow the turned or moved body.
        return Structure(bone)->SceneNode()->PointToWorld(part->HitPosition);
    }
    // On the screen, and under no panel.
    static bool IsFree(engine::Vector2 place) {
        const engine::Vector2 size = atlas::GlobalState::MainCamera()->PixelSize();
        return engine::Rect{0, 0, size.x, size.y}.Contains(place) && !engine::PointerRouter::Hit(place);
    }
    static std::optional<engine::MeshHit> HitAt(engine::Vector2 place) {
        return engine::Rays::CastModel(atlas::GlobalState::MainCamera()->ScreenRay(place));
    }
    static bool IsHeadSeen(const atlas::LandmarkPin& pin) {
        // Casts a ray at the head's place on the screen and asks what it meets. A head hidden by a
        // bone or by another pin yields a different owner and does not count.
        const auto hit = HitAt(OnScreen(pin.HeadPosition()));
        return hit && hit->hitObject->GetAbove<atlas::LandmarkPin>() == &pin;
    }
    // The place nearest to the spot at which an opening of a bone is seen.
    static std::optional<engine::Vector2> OpeningNear(engine::Vector3 spot) {
        // Searches rings from the middle outwards, so the first match is the nearest to within the
        // step of 2 pixels. The angle step shrinks with the radius to keep neighbours about 2
        // pixels apart: radius 0 tries one place, radius 20 about 64. Beyond 58 pixels it gives
        // up.
        for (float radius = 0; radius < 60; radius += 2)
            for (float angle = 0; angle < 6.28f; angle += 2 / (radius + 0.1f)) {
                const engine::Vector2 place =
                    OnScreen(spot) + radius * engine::Vector2(std::cos(angle), std::sin(angle));
                const auto hit = HitAt(place);
                // What is hit may belong to no structure, a pin for instance, and is then passed
                // over.
                const auto object = hit ? atlas::BodyModelManager::Instance().FindBy(hit->hitObject.Get()) : nullptr;
                if (object && object->GetParentSystemType() == atlas::BodySystemsType::SkeletalForamen) return place;
            }
        return std::nullopt;
    }
    static void PutPinsAway() {
        for (atlas::LandmarkPin* pin : Pins()) pin->SetActive(true, false, true);
    }
    static void TapEmptySpace() {
        const engine::Vector2 size = atlas::GlobalState::MainCamera()->PixelSize();
        // Tries places near the left edge, from a third of the height onwards in steps of 3
        // percent. Both tests are needed: a panel would take the tap, and a structure behind it
        // would be selected.
        for (float share = 0.33f; share < 1; share += 0.03f)
            if (const engine::Vector2 place = size * engine::Vector2(0.02f, share); IsFree(place) && !HitAt(place))
                return Tap(place);
        // Ends just this helper; the calling test goes on with its next line.
        FAIL() << "there is no empty space at the left edge";
    }
};
