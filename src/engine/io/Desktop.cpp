/*
 * Asks the user for files and folders through zenity or kdialog, saves pictures and opens links.
 * The dialog calls all lead to Show, which runs the command on a worker and passes the chosen path
 * to a PendingAnswer. That one drops the answer when the owner is gone. A Stand, once set, takes
 * the place of the dialogs and of the programs that would be started.
 */
#include "engine/io/Desktop.h"

#include <cstdlib>

#include "engine/app/Application.h"
#include "engine/app/Window.h"
#include "engine/base/Async.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/io/Programs.h"

namespace engine {

namespace {

std::optional<Desktop::Stand> stand;
int openPickers = 0;
// The number of the newest dialog, by which an older one notices that it has been replaced.
int lastDialog = 0;

const PhaseHook endOfStand(FramePhase::Shutdown, [] { stand.reset(); });

enum class DialogKind { Open, Save, Folder };

struct Dialog {
    DialogKind kind;
    std::string title;
    std::vector<FileFilter> filters;
    std::string suggestedName;
};

// "*.png *.PNG *.jpg *.JPG"
std::string Patterns(const FileFilter& filter) {
    std::vector<std::string> patterns;
    for (const std::string& extension : filter.extensions) {
        // Both cases are listed for the sake of patterns that tell them apart. A mixed one such as
        // "Png" gets no pattern.
        patterns.push_back("*." + ToLower(extension));
        patterns.push_back("*." + ToUpper(extension));
    }
    return Join(patterns, " ");
}

std::vector<std::string> ZenityCommand(const Dialog& dialog) {
    std::vector<std::string> command{"zenity", "--file-selection", "--modal", "--title=" + dialog.title};
    if (dialog.kind == DialogKind::Folder) {
        command.push_back("--directory");
        // The empty part adds a slash at the end, so zenity opens the folder itself instead of
        // marking it in the one above.
        command.push_back("--filename=" + (Files::DesktopFolder() / "").string());
    }
    if (dialog.kind == DialogKind::Save) {
        command.push_back("--save");
        command.push_back("--confirm-overwrite");
        command.push_back("--filename=" + (Files::DesktopFolder() / dialog.suggestedName).string());
    }
    for (const FileFilter& filter : dialog.filters)
        command.push_back("--file-filter=" + filter.name + " | " + Patterns(filter));
    return command;
}

std::vector<std::string> KdialogCommand(const Dialog& dialog) {
    std::vector<std::string> command{"kdialog", "--title", dialog.title};
    const std::string folder = Files::DesktopFolder().string();
    if (dialog.kind == DialogKind::Folder) {
        command.insert(command.end(), {"--getexistingdirectory", folder});
    } else if (dialog.kind == DialogKind::Save) {
        command.insert(command.end(), {"--getsavefilename", folder + "/" + dialog.suggestedName});
    } else {
        std::vector<std::string> filters;
        for (const FileFilter& filter : dialog.filters) filters.push_back(filter.name + " (" + Patterns(filter) + ")");
        // Kdialog takes all filters as one argument with a line for each, such as "Pictures (*.png
        // *.PNG)".
        command.insert(command.end(), {"--getopenfilename", folder, Join(filters, "\n")});
    }
    return command;
}

// The desktop's own dialog program first. Empty when there is none.
std::vector<std::string> DialogCommand(const Dialog& dialog) {
    // May be unset, hence the check for null. It can also hold several names with colons between
    // them, so it is searched rather than compared.
    const char* desktop = std::getenv("XDG_CURRENT_DESKTOP");
    const bool prefersKdialog = desktop && ContainsIgnoringCase(desktop, "KDE");
    const bool hasZenity = Programs::Exists("zenity");
    const bool hasKdialog = Programs::Exists("kdialog");
    // With both programs there, KDE gets kdialog and any other desktop zenity. With one of them,
    // that one is taken whatever the desktop.
    if (hasKdialog && (prefersKdialog || !hasZenity)) return KdialogCommand(dialog);
    return hasZenity ? ZenityCommand(dialog) : std::vector<std::string>();
}

// The programs print the path with a line break behind it. Nothing printed, as after a cancel, and
// no output at all both give none.
std::optional<Path> ChosenPath(const std::optional<std::string>& output) {
    const std::string path = output ? TrimEnd(*output, '\n') : "";
    return path.empty() ? std::nullopt : std::optional<Path>(path);
}

// Hands the answer over unless its owner is gone. Refs belong to the main thread, so this stays there.
class PendingAnswer {
public:
    // Whether there was an owner is kept apart from its life: a call without one is still to be
    // answered, while one whose owner has died is not.
    PendingAnswer(const Object* owner, Desktop::PathAnswer answer)
        : _hasOwner(owner != nullptr), _owner(owner ? owner->GetLife() : LifeHolder()), _answer(std::move(answer)) {}
    void Give(std::optional<Path> path) const {
        if (!_hasOwner || _owner.Alive()) _answer(std::move(path));
    }

private:
    bool _hasOwner;
    LifeHolder _owner;
    Desktop::PathAnswer _answer;
};

// None of the ways out calls the answer directly; each hands it to Background. So callers must not
// count on having it when this returns.
void Show(const Dialog& dialog, const Object* owner, Desktop::PathAnswer answer) {
    const auto pending = std::make_shared<PendingAnswer>(owner, std::move(answer));
    if (stand) {
        // A stand without an answer function acts like a user who cancels.
        std::optional<Path> path = stand->answer ? stand->answer(dialog.title) : std::nullopt;
        return Background::DeliverNext([pending, path = std::move(path)] { pending->Give(path); });
    }
    std::vector<std::string> command = DialogCommand(dialog);
    // A window of another kind could not be kept before the program's.
    if (!command.empty() && Window::IsOnX11())
        command.insert(command.begin(), {"env", "GDK_BACKEND=x11", "QT_QPA_PLATFORM=xcb"});
    // An empty command was not given the "env" words above, or this check would miss it.
    if (command.empty()) {
        LogError("There is no program for file dialogs. Please install \"zenity\" or \"kdialog\".");
        return Background::DeliverNext([pending] { pending->Give(std::nullopt); });
    }
    // The question keeps the pending answer on the main thread until the worker is done.
    Background::Run(
        [pending, command = std::move(command)](const Background::Unwanted& unwanted) -> Background::Delivery {
            return [pending, path = ChosenPath(Programs::OutputOf(command, unwanted))] { pending->Give(path); };
        },
        [pending, number = ++lastDialog, title = dialog.title, isBefore = false]() mutable {
            // The dialog's window may not be there yet, so this is tried again at each call until
            // it has worked once, and then left alone.
            isBefore = isBefore || Window::KeepBefore(title);
            // Once dialog 3 is shown, the check of dialog 2 gives false, as it does for any dialog
            // when the program quits.
            return number == lastDialog && !Application::IsQuitting();
        });
}

// The user was not asked about a file whose ending was not typed, so that one is left alone.
Path AsPng(const Path& path) {
    // "a.PNG" stays as it is, and "a.jpg" becomes "a.jpg.png". If "a.png" is there already, "a"
    // becomes "a-2.png", then "a-3.png", until a name is free.
    if (ToLower(path.extension().string()) == ".png") return path;
    Path file = path.string() + ".png";
    for (int number = 2; Files::Exists(file); ++number) file = Format("{0}-{1}.png", path.string(), number);
    return file;
}

// Why it could not be saved.
OptionalText Save(const Path& path, const Bytes& picture) {
    // None means that it was saved. Only a FileError becomes a text; anything else that is thrown
    // passes through to the caller.
    try {
        Files::Write(AsPng(path), picture);
        return std::nullopt;
    } catch (const FileError& error) {
        LogError(std::string("The picture could not be saved: ") + error.what());
        return error.what();
    }
}

}  // namespace

void Desktop::OpenFile(const Object* owner, std::string_view title, const std::vector<FileFilter>& filters,
                       PathAnswer answer) {
    Show({DialogKind::Open, std::string(title), filters, {}}, owner, std::move(answer));
}

void Desktop::SaveFile(const Object* owner, std::string_view title, std::string_view suggestedName, PathAnswer answer) {
    Show({DialogKind::Save, std::string(title), {}, std::string(suggestedName)}, owner, std::move(answer));
}

void Desktop::ChooseFolder(const Object* owner, std::string_view title, PathAnswer answer) {
    Show({DialogKind::Folder, std::string(title), {}, {}}, owner, std::move(answer));
}

// Wraps the answer twice: the inner call always comes back to lower the count, and the pending
// answer here looks after the owner.
void Desktop::PickPicture(const Object* owner, std::string_view title, std::string_view pictures, PathAnswer answer) {
    const auto pending = std::make_shared<PendingAnswer>(owner, std::move(answer));
    ++openPickers;
    // Asked without an owner, because the picker is gone also when the owner is.
    OpenFile(nullptr, title, {{std::string(pictures), {"png", "jpg", "jpeg"}}}, [pending](std::optional<Path> path) {
        // Lowered before the answer is given, so IsPickingPicture no longer counts this picker
        // while the answer runs.
        --openPickers;
        pending->Give(std::move(path));
    });
}

bool Desktop::HasFileDialogs() { return stand || Programs::Exists("zenity") || Programs::Exists("kdialog"); }

bool Desktop::IsPickingPicture() { return openPickers > 0; }

void Desktop::SharePicture(const Object* owner, std::string_view title, Bytes png,
                           std::function<void(const OptionalText&)> done) {
    SaveFile(owner, title, "picture.png",
             [png = std::move(png), done = std::move(done)](const std::optional<Path>& path) {
                 // A cancelled dialog reports no error, just as a saved picture does, so the
                 // receiver cannot tell the two apart.
                 done(path ? Save(*path, png) : std::nullopt);
             });
}

void Desktop::OpenLink(std::string_view address) {
    const std::string link = Trim(address);
    if (link.empty()) return;
    // Without a colon the whole text is taken as the scheme, so "notes.txt" is refused. Capitals
    // do not matter.
    const std::string scheme = ToLower(link.substr(0, link.find(':')));
    if (scheme != "http" && scheme != "https" && scheme != "mailto")
        return LogWarning("This link is not opened: " + link);
    if (!StartProgram({"xdg-open", link})) LogError("Links cannot be opened. Please install \"xdg-utils\".");
}

bool Desktop::StartProgram(const std::vector<std::string>& command) {
    // With a stand nothing is started, and the result is true even if it has no start function.
    if (!stand) return Programs::Start(command);
    if (stand->start) stand->start(command);
    return true;
}

// Passing none goes back to the real programs.
void Desktop::SetStand(std::optional<Stand> newStand) { stand = std::move(newStand); }

}  // namespace engine
