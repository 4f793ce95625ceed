/*
 * Flips isDisplayed on the panel's Animator at a click, so the Animator alone remembers whether
 * the panel is out; a panel without one is left as it is.
 */
#include "menus/SquareMenuButton.h"

#include "engine/base/Log.h"
#include "engine/scene/Node.h"
#include "engine/ui/Animator.h"

namespace atlas {

REGISTER_CLASS(SquareMenuButton);

void SquareMenuButton::OnClick() {
    if (!panelToAnimate) return engine::LogError("Panel to Animate is not set on the object!", GetNode());
    if (auto* animator = panelToAnimate->Get<engine::Animator>())
        animator->SetBool("isDisplayed", !animator->GetBool("isDisplayed"));
}

}  // namespace atlas
