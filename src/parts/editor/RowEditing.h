// The editing of one row of a bone's parts or attachments, from the edit button to save or cancel: shows the editor,
// gives it the taps on the body, and writes the row or puts back what it was. There is one form, so one row is edited
// at a time. What was entered goes only when the user says so: a page that closes puts it aside until it is back.
#pragma once

#include "content/rows/SkeletalPartHierarchy.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/touch/TapGuard.h"

namespace atlas {

class RowEditing : public engine::Object {
public:
    using OnTap = std::function<bool(const engine::MeshHit&)>;  // whether it has changed the row

    // Runs `begin` when no other row is edited any more, after a question if something was entered for one.
    static void WhenFormIsFree(std::function<void()> begin);
    // `onEnded` follows save and cancel.
    void Begin(const SkeletalPartPtr& row, OnTap onTap, std::function<void()> onEnded);
    // A bone shares its rows with that of the other side, and its attachments with their muscles: a form that waits for
    // the row on any page can be taken up again on this one. False when none does.
    bool TakeOver(const SkeletalPartPtr& row, OnTap onTap, std::function<void()> onEnded);
    void PutAside();
    // Null when nothing was put aside.
    SkeletalPartPtr TakeUpAgain();
    // Null while no form is open for a row of this page.
    SkeletalPartPtr Edited() const { return _isHeld ? _row : nullptr; }
    SkeletalPartPtr BeforeEdit() const { return _isHeld ? _before : nullptr; }

private:
    void BecomeUnderWay(OnTap onTap, std::function<void()> onEnded);
    template <class Row>
    void Remember(const std::shared_ptr<Row>& row);
    void Exchange();  // the row as it is stored, and as it is edited
    void DressBones() const;
    void Hold();     // the taps and the keys of undo
    void Release();  // and the row is as it is stored
    bool HasEntries() const;
    bool Save();
    void Leave();
    void End(bool keepsChanges);

    SkeletalPartPtr _row;
    SkeletalPartPtr _before;
    std::function<void()> _write;
    std::function<void()> _exchange;
    OnTap _onTap;
    std::function<void()> _onEnded;
    bool _isPlaced = false;  // by a tap
    bool _isHeld = false;
    bool _asksWhenClosing = false;
    TapGuard _taps;
    std::optional<BodySceneActionController::Pause> _noUndo;  // it would leave the page
};

}  // namespace atlas
