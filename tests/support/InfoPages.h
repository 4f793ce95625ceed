// The info panel of the whole program, as tests use it on either layout.
#pragma once

#include "info/InfoPanelContentController.h"
#include "interaction/selection/Selector.h"
#include "support/AtlasProgram.h"

class WithInfoPanel : public OnBothLayouts {
protected:
    static atlas::InfoPanelContentController& Panel() { return *atlas::InfoPanelContentController::Instance(); }
    static std::string Tabs() { return IsPhone() ? "Chooser/" : "Selected/Info/Tabs/Pages/"; }
    // Also what is hidden or covered.
    static void Choose(std::string_view id) {
        atlas::BodyModelManager::Instance().GetSelector()->DoSelect({Structure(id)});
        Settle();
    }
    static void PressTab(const std::string& name) {
        if (IsPhone()) Press("Selected/Info");
        Press(Tabs() + name);
    }
    // Tablets fold the panel at a press on the open tab.
    static void OpenPage(atlas::InfoPanelContentType page) {
        if (IsPhone() || Panel().CurrentInfoType() != page) PressTab(engine::EnumName(page));
    }
    // The label in the open page whose text begins like this; null when none is in view.
    static engine::Node* RowWith(std::string_view text) {
        for (engine::Label* label : Panel().NodeOfPage(Panel().CurrentInfoType())->GetAllBelow<engine::Label>())
            if (label->Text().starts_with(text)) return label->GetNode();
        return nullptr;
    }
};
