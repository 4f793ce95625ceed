/*
 * Runs the slow work of the store and ties the user interface to it. Each piece of work gets a
 * Wait, which blocks input, holds up closing and shows a sign after a moment; the callback of the
 * work owns it and ends it. Saving and opening also tell KeptWork which pictures are in which
 * ePoster, and OpenAfterAsking relies on those notes to decide whether to ask.
 */
#include "bookmarks/work/EPosterWork.h"

#include "bookmarks/store/BookmarkDatabase.h"
#include "bookmarks/work/EPosterTexts.h"
#include "bookmarks/work/KeptWork.h"
#include "common/InputBlock.h"
#include "common/LocalizationManager.h"
#include "engine/app/Application.h"
#include "engine/scene/Routine.h"
#include "interaction/SceneCommands.h"
#include "ui/dialogs/ModalDialogPanel.h"

namespace atlas {

namespace {

// The number of Wait objects alive, not a flag, since one may start before the last is gone.
int underWay = 0;

BookmarkDatabase& Store() { return BookmarkDatabase::Instance(); }

// From the beginning of the work to its end.
class Wait : public engine::Object {
public:
    Wait() : _block("an ePoster is read or written", nullptr) {
        engine::Application::OnClosing().Add(this, [this](bool& isHeldUp) { isHeldUp = _closesAfterwards = true; });
        _sign = engine::RoutineRunner::Start(ShowSign(), this);
        ++underWay;
    }
    ~Wait() { --underWay; }
    void End() {
        _block.Release();
        // Without this the sign could still appear after quick work had ended, with nothing left
        // to take it down.
        _sign.Stop();
        if (ModalDialogPanel* dialog = _isSignShown ? ModalDialogPanel::Instance() : nullptr) dialog->StopWaiting();
    }
    void CloseIfAsked() const {
        if (_closesAfterwards) engine::Application::Quit();
    }

private:
    // What is done in a moment needs no sign.
    engine::Routine ShowSign() {
        constexpr float Moment = 0.3f;
        co_await engine::Seconds(Moment);
        ModalDialogPanel* dialog = ModalDialogPanel::Instance();
        if (!dialog) co_return;
        dialog->ShowWaitingDialog(LocalizationManager::Instance().Get("PleaseWait").value_or("Please wait…"), "");
        _isSignShown = true;
    }

    InputBlock _block;
    engine::RoutineHandle _sign;
    bool _isSignShown = false;
    bool _closesAfterwards = false;
};

// A window that was closed meanwhile stays open for the message of a failure.
void WaitFor(const BookmarkDatabase::Work& work, std::string_view failureKey, std::function<void(bool isDone)> then) {
    // The Wait is made here, before the work can report its end, and lives as long as the
    // callback. The work itself is held by a plain pointer, which must still be valid when the
    // callback runs.
    work->WhenDone([=, wait = std::make_shared<Wait>(), ended = work.get(), key = std::string(failureKey)] {
        // Comes first, so that input is free and the sign gone before the next step or the message
        // of a failure opens a dialog.
        wait->End();
        then(!ended->Failed());
        if (ended->Failed()) return EPosterTexts::TellFailure(key, ended->Error());
        wait->CloseIfAsked();
    });
}

std::function<void(bool)> OnlyWhenDone(EPosterWork::Action action) {
    return [action = std::move(action)](bool isDone) {
        if (isDone && action) action();
    };
}

}  // namespace

bool EPosterWork::IsUnderWay() { return underWay > 0; }

void EPosterWork::Save(const BookmarkPtr& poster, engine::Image preview, Action whenSaved) {
    KeptWork::NotePicturesOf(poster);
    WaitFor(Store().BeginSave(poster, std::move(preview)), "EPosters_SaveFailed", OnlyWhenDone(std::move(whenSaved)));
}

void EPosterWork::Change(const BookmarkPtr& poster, Bookmark edited, Action whenSaved) {
    WaitFor(Store().BeginChange(poster, std::move(edited)), "EPosters_SaveFailed", OnlyWhenDone(std::move(whenSaved)));
}

void EPosterWork::Open(const BookmarkPtr& poster) {
    // The pixels are read into a copy, so the entry in the list stays small.
    const auto whole = std::make_shared<Bookmark>(*poster);
    // The result is ignored, so the scene loads even if its pictures failed. The note comes after
    // loading because it takes the pictures then in the scene.
    WaitFor(Store().BeginReadingPictures(whole), "EPosters_PicturesFailed", [whole, poster](bool) {
        SceneCommands::LoadFromBookmark(*whole);
        KeptWork::NotePicturesOf(poster);
    });
}

void EPosterWork::OpenAfterAsking(const BookmarkPtr& poster) {
    // Each round reads one ePoster that might hold the user's pictures, notes it and calls this
    // method again. The note is made even if reading failed, so the same one isn't found twice and
    // the rounds come to an end.
    if (const BookmarkPtr unread = KeptWork::FindUnread()) {
        const auto whole = std::make_shared<Bookmark>(*unread);
        return Store().BeginReadingPictures(whole)->WhenDone([=, wait = std::make_shared<Wait>()] {
            wait->End();
            KeptWork::NotePicturesIn(unread, *whole);
            OpenAfterAsking(poster);
            wait->CloseIfAsked();
        });
    }
    // No dialog, or nothing to lose, opens the ePoster at once.
    ModalDialogPanel* dialog = KeptWork::IsAllKept() ? nullptr : ModalDialogPanel::Instance();
    if (!dialog) return Open(poster);
    dialog->ShowQuestion(LocalizationManager::Instance().Get("EPosters_Replace").value_or(""),
                         [poster] { Open(poster); });
}

void EPosterWork::Export(const engine::Path& folder) {
    const auto tell = [](const engine::Path& exported) {
        if (ModalDialogPanel* dialog = ModalDialogPanel::Instance())
            dialog->ShowMessage(Localized("EPosters_Exported") + "\n\n" + exported.string());
    };
    WaitFor(Store().BeginExport(folder, tell), "EPosters_ExportFailed", OnlyWhenDone(nullptr));
}

}  // namespace atlas
