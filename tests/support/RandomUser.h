// A user who taps and presses whatever there is, often before the last thing has come to rest.
#pragma once

#include "annotation/colour/ColorizePanelController.h"
#include "engine/base/Random.h"
#include "engine/input/PointerRouter.h"
#include "engine/ui/Selectable.h"
#include "selection/ModelControlButtonsController.h"
#include "selection/SelectPanelController.h"
#include "state/UIStateManager.h"
#include "support/AtlasProgram.h"

namespace atlas {

class RandomUser : public OnBothLayouts {
protected:
    static void Walk(int deeds, unsigned seed) {
        Random::Seed(seed);
        for (int i = 0; i < deeds && !HasFailure(); ++i) {
            SCOPED_TRACE(i);
            DoSomething();
            Step(Random::Int(0, 8), 0.05f);
            if (i % 4 != 3) continue;
            Settle();
            ExpectOrder();
        }
    }

private:
    using Random = engine::Random;
    using Vector2 = engine::Vector2;

    template <class List>
    static auto& AnyOf(const List& list) {
        return list[static_cast<std::size_t>(Random::Int(0, static_cast<int>(list.size())))];
    }
    static std::vector<Vector2> PlacesOfWidgets() {
        const engine::Rect screen{0, 0, engine::Device::ScreenSize().x, engine::Device::ScreenSize().y};
        std::vector<Vector2> places;
        for (const engine::Selectable* widget : engine::FindAll<engine::Selectable>()) {
            const Vector2 place = widget->GetNode()->Rect()->WorldRect().Center();
            const engine::Node* hit = engine::PointerRouter::Hit(place);
            if (screen.Contains(place) && hit && hit->IsBelow(widget->GetNode()) && widget->IsInteractable())
                places.push_back(place);
        }
        return places;
    }
    static std::vector<std::string> ShownStructures() {
        std::vector<std::string> ids;
        for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && IsShown(id)) ids.push_back(id);
        return ids;
    }
    static void DoSomething() {
        const std::vector<Vector2> widgets = PlacesOfWidgets();
        const std::vector<std::string> structures = ShownStructures();
        const int choice = Random::Int(0, 10);
        if (choice < 6 && !widgets.empty()) {
            Click(AnyOf(widgets));
        } else if (choice < 9 && !structures.empty()) {
            if (const auto place = PlaceOf(AnyOf(structures))) Click(*place);
        } else {
            const Vector2 size = GlobalState::IsPhone() ? Vector2(360, 700) : Vector2(700, 500);
            engine::Device::SetResolution(static_cast<int>(size.x) + Random::Int(0, 900),
                                          static_cast<int>(size.y) + Random::Int(0, 900), false);
        }
    }
    template <class Panel>
    static bool HasPanel() {
        return PanelOfLayout<Panel>()->IsShown();
    }
    static void ExpectOrder() {
        EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0);
        const UIState& state = UIStateManager::Instance().CurrentState();
        EXPECT_EQ(HasPanel<SelectPanelController>(), state.IsSelectedPanelOpened());
        const bool isLearning = state.GetLearningPanelState().IsOpened;  // which has its own way to mark structures
        EXPECT_EQ(HasPanel<ModelControlButtonsController>(),
                  state.IsControlsButtonsOpen() && !state.IsGlobalSearchOpened() && !isLearning);
        EXPECT_EQ(HasPanel<ColorizePanelController>(), state.IsColorizePanelOpened());
        if (state.BodySelectionState()->IsIsolationMode() || isLearning) return;
        for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects) {
            if (!object->IsFinalBodyObject()) continue;
            EXPECT_EQ(object->IsSelected(), Contains(BodyModelManager::Instance().SelectedObjects(), object)) << id;
        }
    }
};

}  // namespace atlas
