/*
 * Offers one button for each product with a link and opens that link on a click. Initialize hides
 * the buttons without a link, and Show applies the same test to the whole list, so an empty panel
 * does not open. The info controller finds the panel through the layout and asks it to show
 * itself.
 */
#include "help/prompts/TabreloPanel.h"

#include "engine/io/Desktop.h"
#include "engine/ui/Button.h"
#include "interaction/EscapeKey.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(TabreloPanel);
REGISTER_CLASS(TabreloInfoController);

namespace {
bool HasLink(const TabreloPanel::Product& product) { return !CodeUtils::GetCompanionLink(product.link).empty(); }
}  // namespace

TabreloPanel* TabreloPanel::Instance() { return PanelOfLayout<TabreloPanel>(); }

bool TabreloPanel::HasProducts() const { return std::ranges::any_of(_products, &HasLink); }

void TabreloPanel::Initialize() {
    for (const Product& product : _products) {
        SetActive(product.button, HasLink(product));
        // The listener keeps its own copy of the link's key and looks up the address at the click.
        BindClick(product.button, this,
                  [link = product.link] { engine::Desktop::OpenLink(CodeUtils::GetCompanionLink(link)); });
    }
    BindClick(_closeButton, this, &TabreloPanel::Close);
    HandleEscape(this, [this] { Close(); });
}

// Without a linked product this hides the node instead of showing it.
void TabreloPanel::Show() { SetActive(_ui, HasProducts()); }

void TabreloPanel::Close() { SetActive(_ui, false); }

void TabreloInfoController::OnTabreloInfoClick() {
    if (TabreloPanel* panel = TabreloPanel::Instance()) panel->Show();
}

// Bound at each enabling, as OnDisabled takes the listeners off again.
void TabreloInfoController::OnEnabled() {
    BindClick(_tabreloInfoButton, this, &TabreloInfoController::OnTabreloInfoClick);
}

void TabreloInfoController::OnDisabled() {
    if (_tabreloInfoButton) _tabreloInfoButton->OnClick.RemoveAllListeners();
}

}  // namespace atlas
