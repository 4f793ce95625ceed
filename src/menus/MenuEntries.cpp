/*
 * Gives the menus of both layouts one function for each entry, so that a button and a key do the
 * same thing. Most entries only report a click to UIStateManager and leave it to the state to open
 * the panel. The pen, saving a view, feedback and books go straight to their own controller or
 * panel instead, and do nothing when that has no instance.
 */
#include "menus/MenuEntries.h"

#include "annotation/paint/PaintController.h"
#include "bookmarks/gallery/EPostersController.h"
#include "common/Tracking.h"
#include "help/feedback/FeedbackController.h"
#include "help/prompts/TabreloPanel.h"
#include "state/UIStateManager.h"

namespace atlas::MenuEntries {

namespace {
UIStateManager& State() { return UIStateManager::Instance(); }
}  // namespace

void Learning() {
    // Without atlas:: the lookup would stop at the entry Share of this namespace, which takes no
    // arguments.
    State().ChangeLearningPanelState({true, atlas::Share(UIStateManager::CurrentBodySelection().CurrentSelection())});
}

void EPosters() { State().ClickedOnBookmarksButton(); }

void SaveView() {
    if (EPostersController* gallery = EPostersController::Instance()) gallery->OpenAndCreateNew();
}

void Styles() { State().ClickedOnStylesPanelButton(); }

void Labels() { State().ClickedOnLabelToolsPanelClicked(); }

void Pen() {
    if (PaintController* tool = PaintController::Instance()) tool->Setup(PaintType::Paint2D);  // which opens its panel
}

void Image() {
    Tracking::Instance().Send(&ITrackingService::ToolImage, true);
    State().ClickedOnInsertImagePanelClicked();
}

void Share() { State().ClickedOnShareButton(); }

void Help() { State().ClickedOnHelpButton(); }

void Language() { State().ChangeLanguagePanelState(true); }

void About() { State().ClickedOnAboutButton(); }

void Feedback() {
    if (FeedbackController* feedback = FeedbackController::Instance()) feedback->Open();
}

bool HasFeedback() { return FeedbackController::IsOffered(); }

void Books() {
    if (TabreloPanel* books = TabreloPanel::Instance()) books->Show();
}

// The menus ask this once, in their Initialize, so the products have to be known by then for the
// button to appear.
bool HasBooks() { return TabreloPanel::Instance() && TabreloPanel::Instance()->HasProducts(); }

}  // namespace atlas::MenuEntries
