// The editing of one row of a bone's parts or attachments, from the edit button to save or cancel: shows the editor,
// catches one tap on the body, and writes the row or puts back what it was.
#pragma once

#include "content/rows/SkeletalPartHierarchy.h"
#include "interaction/touch/TapGuard.h"

namespace atlas {

class RowEditing : public engine::Object {
public:
    // `onEnded` follows save and cancel.
    void Begin(const SkeletalPartPtr& row, TapGuard::OnObject onTap, std::function<void()> onEnded);
    // As cancel, but nobody is told. Also when nothing is edited.
    void Abandon();

private:
    bool Save();
    void End(bool keepsChanges);

    SkeletalPartPtr _row;
    std::function<void()> _putBack;
    std::function<void()> _onEnded;
    TapGuard _catcher;
};

}  // namespace atlas
