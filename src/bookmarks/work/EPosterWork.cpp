#include "bookmarks/work/EPosterWork.h"

#include "annotation/labels/LabelManager.h"
#include "annotation/pins/PinManager.h"
#include "body/model/BodyModelManager.h"
#include "bookmarks/store/BookmarkDatabase.h"
#include "bookmarks/work/EPosterTexts.h"
#include "common/InputBlock.h"
#include "common/LocalizationManager.h"
#include "engine/app/Application.h"
#include "engine/scene/Routine.h"
#include "interaction/SceneCommands.h"
#include "ui/dialogs/ModalDialogPanel.h"

namespace atlas {

namespace {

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
    work->WhenDone([=, wait = std::make_shared<Wait>(), ended = work.get(), key = std::string(failureKey)] {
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

// Some files hold an empty text where there is none.
bool IsSame(const engine::OptionalText& text, const engine::OptionalText& stored) {
    return text.value_or("") == stored.value_or("");
}

// The name of the structure comes with the label again, in any language; other texts were typed.
bool IsSameNote(const Bookmark::LabelState& label, const Bookmark::LabelState& stored) {
    if (!IsSame(label.anchorId, stored.anchorId)) return false;
    const ModelObjectPtr anchor = label.anchorId ? BodyModelManager::Instance().FindBy(*label.anchorId) : nullptr;
    return IsSame(label.text, stored.text) || (anchor && label.text == anchor->DecoratedName());
}

bool IsSamePin(const Bookmark::PinState& pin, const Bookmark::PinState& stored) {
    return IsSame(pin.structure, stored.structure) && IsSame(pin.title, stored.title) &&
           IsSame(pin.description, stored.description);
}

template <class Note>
bool HoldsAll(const std::vector<Note>& stored, const std::vector<Note>& notes,
              bool (*isSame)(const Note&, const Note&)) {
    return std::ranges::all_of(notes, [&](const Note& note) {
        return std::ranges::any_of(stored, [&](const Note& kept) { return isSame(note, kept); });
    });
}

// Whether one of the ePosters has all that is written in the scene.
bool AreNotesKept() {
    const std::vector<Bookmark::LabelState> labels = LabelManager::Instance().Snapshot();
    const PinManager* pinned = PinManager::Instance();
    const std::vector<Bookmark::PinState> pins = pinned ? pinned->Snapshot() : std::vector<Bookmark::PinState>();
    const auto hasThem = [&](const BookmarkPtr& poster) {
        const Bookmark::Arrangement arrangement = poster->arrangement.value_or(Bookmark::Arrangement());
        const auto& stored = arrangement.areNotesHidden ? arrangement.hiddenLabelStates : poster->labelStates;
        return HoldsAll(stored, labels, &IsSameNote) && HoldsAll(arrangement.pins, pins, &IsSamePin);
    };
    return (labels.empty() && pins.empty()) || std::ranges::any_of(Store().GetAllBookmarks(), hasThem);
}

}  // namespace

bool EPosterWork::IsUnderWay() { return underWay > 0; }

void EPosterWork::Save(const BookmarkPtr& poster, engine::Image preview, Action whenSaved) {
    WaitFor(Store().BeginSave(poster, std::move(preview)), "EPosters_SaveFailed", OnlyWhenDone(std::move(whenSaved)));
}

void EPosterWork::Change(const BookmarkPtr& poster, Bookmark edited, Action whenSaved) {
    WaitFor(Store().BeginChange(poster, std::move(edited)), "EPosters_SaveFailed", OnlyWhenDone(std::move(whenSaved)));
}

void EPosterWork::Open(const BookmarkPtr& poster) {
    const auto whole = std::make_shared<Bookmark>(*poster);
    WaitFor(Store().BeginReadingPictures(whole), "EPosters_PicturesFailed",
            [whole](bool) { SceneCommands::LoadFromBookmark(*whole); });
}

void EPosterWork::OpenAfterAsking(const BookmarkPtr& poster) {
    ModalDialogPanel* dialog = AreNotesKept() ? nullptr : ModalDialogPanel::Instance();
    if (!dialog) return Open(poster);
    dialog->ShowQuestion(LocalizationManager::Instance().Get("Home_ModalDialog_Message").value_or(""),
                         [poster] { Open(poster); });
}

void EPosterWork::Export(const engine::Path& folder) {
    WaitFor(Store().BeginExport(folder), "EPosters_ExportFailed", OnlyWhenDone(nullptr));
}

}  // namespace atlas
