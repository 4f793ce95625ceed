// The editing of one row of a bone's parts or attachments, from the edit button to save or cancel: shows the editor,
// catches one tap on the body, and writes the row or puts back what it was.
#pragma once

#include "content/rows/SkeletalPartHierarchy.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/touch/TapGuard.h"

namespace atlas {

class RowEditing : public engine::Object {
public:
    // Taps are caught until `onTap` has used one. `onEnded` follows save and cancel.
    using OnTap = std::function<bool(const engine::MeshHit&)>;
    void Begin(const SkeletalPartPtr& row, OnTap onTap, std::function<void()> onEnded);
    // As cancel, but nobody is told. Also when nothing is edited.
    void Abandon();

private:
    template <class Row>
    void Remember(const std::shared_ptr<Row>& row);
    bool Save();
    void End(bool keepsChanges);

    SkeletalPartPtr _row;
    std::function<void()> _write, _putBack;
    std::function<void()> _onEnded;
    TapGuard _catcher;
    std::optional<BodySceneActionController::Pause> _noUndo;  // it would leave the page, with all that was typed
};

}  // namespace atlas
