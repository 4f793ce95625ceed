/*
 * Fetches new content from the configured service when the user asks for it, and renews what was
 * built from the old. OnUpdateDatabase has the menus start over, and then the waiting dialog is
 * shown and the download runs as a routine. That routine is handed FinishUpdate, which judges the
 * response and either reports an error or lets TakeNewContent rebuild content, texts and body.
 * With no host in the settings the update is neither offered in the phone's menu nor started by
 * the button.
 */
#include "shell/update/BackendController.h"

#include <charconv>

#include "body/model/BodyModelManager.h"
#include "common/LocalizationManager.h"
#include "content/registry/ContentWrapper.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/base/Log.h"
#include "engine/fields/Enums.h"
#include "engine/io/Settings.h"
#include "engine/io/Web.h"
#include "menus/MenuController.h"
#include "menus/phone/PhoneMainMenuPanel.h"
#include "shell/ControllerReferenceHolder.h"
#include "shell/update/DownloadDatabase.h"
#include "ui/dialogs/ModalDialogPanel.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

REGISTER_CLASS(BackendController);

namespace {

constexpr int Ok = 200;
constexpr std::string_view Failed = "Database update error: ";

void ShowMessage(std::string_view message) {
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance()) dialog->ShowMessage(message);
}

// Header names ignore case, hence the lowering. This keeps cookies out of both the log and the
// message on the screen.
bool IsSecret(std::string_view header) { return engine::ToLower(header).starts_with("set-cookie"); }

std::string HeaderText(const engine::WebRequest& request) {
    std::string text;
    for (const auto& [name, value] : *request.Headers())
        if (!IsSecret(name)) text += name + ": " + value + "\n";
    return text;
}

// Everything that was made from the old content is made anew.
void TakeNewContent() {
    // The order counts: both registries are dropped before one of them is asked for again, and the
    // texts and the body follow from the new ones.
    HierarchyWrapper::Reset();
    ContentWrapper::Reset();
    LocalizationManager::Instance().SetRowTexts(ContentWrapper::Instance().GetLocalizationContent());
    BodyModelManager::RecreateInstance();
    engine::LogInfo(engine::Format("number of levels skeletal: {0}",
                                   HierarchyWrapper::Instance().GetSkeletalHierarchy().NumberOfLevels()));
}

void FinishUpdate(const engine::WebRequest& request, const std::string& extraMessage) {
    // Without headers there is no status to judge. The extra message goes first, and the request's
    // own error stands in when it is empty.
    if (!request.Headers())
        return ShowMessage(std::string(Failed) + (extraMessage.empty() ? request.Error() : extraMessage));
    const std::string headers = HeaderText(request);
    engine::LogInfo("update response header: " + headers);
    // Closes the waiting dialog before a result is shown: both use the same panel, so closing it
    // later would take the result away.
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance()) dialog->ClosePanel();

    // A status that is missing or can't be read comes back as 0 and so ends here too.
    if (BackendController::GetResponseCode(request) != Ok)
        return ShowMessage(std::string(Failed) + request.Error() + "\n" + headers);
    // Even with a status of 200, an extra message means failure, and the old content stays in use.
    if (!extraMessage.empty()) return ShowMessage(std::string(Failed) + extraMessage);
    try {
        TakeNewContent();
        ShowMessage("Database got updated");
    } catch (const std::exception& error) {
        engine::LogError(error.what());
        ShowMessage(std::string(Failed) + error.what());
    }
}

}  // namespace

BackendController* BackendController::Instance() {
    const ControllerReferenceHolder* registry = ControllerReferenceHolder::Instance();
    return registry ? registry->BackendController.Get() : nullptr;
}

std::string BackendController::HostName() { return engine::Settings::GetText("ContentBackend"); }

std::string BackendController::GetDatabaseUrl(DBUpdateType type) {
    // A slash is added only where the host lacks one, so both spellings of the setting give the
    // same address. The name of the enum value is its last part, so renaming a value changes the
    // address.
    const std::string host = HostName();
    return engine::Format("{0}{1}{2}/{3}", host, host.ends_with('/') ? "" : "/", DatabaseUrlPath,
                          engine::EnumName(type));
}

void BackendController::Initialize() {
    if (auto* menu = PanelOfLayout<PhoneMainMenuPanel>()) menu->OfferUpdate(!HostName().empty());
}

void BackendController::OnUpdateDatabase() {
    // The update waits in the callback until the menus have started over.
    MenuController::Instance()->StartOver([this] { ClickedOnUpdateDatabaseButton(); });
}

void BackendController::ClickedOnUpdateDatabaseButton() {
    if (HostName().empty()) return ShowMessage(std::string(Failed) + "no address is set for the content service.");
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance()) dialog->ShowWaitingDialog("Loading database... Wait!");
    engine::LogInfo("start loading database");
    DownloadDatabase(&FinishUpdate);
}

void BackendController::DownloadDatabase(OnFinished onFinished) {
    StartRoutine(
        DownloadDatabase::UpdateDatabaseAction(GetDatabaseUrl(DBUpdateType::localization), std::move(onFinished)));
}

int BackendController::GetResponseCode(const engine::WebRequest& request) {
    if (!request.Headers()) {
        engine::LogError("no response headers.");
        return 0;
    }
    const auto status = request.Headers()->find("STATUS");
    // The status line is looked up among the headers, under the name STATUS.
    if (status != request.Headers()->end()) return parseResponseCode(status->second);
    engine::LogError("response headers has no STATUS.");
    return 0;
}

// "HTTP/1.1 200 OK"; newer protocols leave the last word out.
int BackendController::parseResponseCode(std::string_view statusLine) {
    const std::vector<std::string> pieces = engine::Split(statusLine, " ");
    // Two pieces are enough: "HTTP/2 200" passes, while a line without a space has no code and
    // gives 0. In "HTTP/1.1 404 Not Found" the pieces after "404" are ignored.
    if (pieces.size() < 2) {
        engine::LogError("invalid response status: " + std::string(statusLine));
        return 0;
    }
    const std::string& text = pieces[1];
    int code = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), code);
    // The whole piece has to be a number. For "200x" the reading stops at the "x", short of the
    // end, and a number too large for an int sets the error; both give 0.
    if (error == std::errc() && end == text.data() + text.size()) return code;
    engine::LogError("invalid response code: " + text);
    return 0;
}

}  // namespace atlas
