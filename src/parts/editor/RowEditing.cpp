#include "parts/editor/RowEditing.h"

#include "content/database/DataControl.h"
#include "content/rows/HierarchyIO.h"
#include "engine/base/Log.h"
#include "parts/editor/Authoring.h"
#include "parts/editor/SkeletalPartEditAdminController.h"

namespace atlas {

// The form begins with what the database has now.
template <class Row>
void RowEditing::Remember(const std::shared_ptr<Row>& row) {
    try {
        *row = DataControl::Instance().Present(*row);
    } catch (const std::exception& error) {
        engine::LogWarning(error.what());  // saving will tell
    }
    _write = [row, before = *row] { DataControl::Instance().SaveChanges(*row, before); };
    _putBack = [row, before = *row] { *row = before; };
}

void RowEditing::Begin(const SkeletalPartPtr& row, OnTap onTap, std::function<void()> onEnded) {
    Abandon();
    SkeletalPartEditAdminController* editor = SkeletalPartEditAdminController::Instance();
    if (!editor) return;
    const auto attachment = std::dynamic_pointer_cast<HierarchyIO>(row);
    _row = row;
    attachment ? Remember(attachment) : Remember(row);
    _onEnded = std::move(onEnded);
    _catcher.Take(
        [this, onTap = std::move(onTap)](const engine::MeshHit& hit) {
            if (onTap(hit)) _catcher.Release();
        },
        nullptr);
    _noUndo.emplace();
    editor->Show(
        row, [this] { return Save(); }, [this] { End(false); });
}

void RowEditing::Abandon() {
    _onEnded = nullptr;
    End(false);
}

bool RowEditing::Save() {
    const bool isSaved = Authoring::Save(_write);
    if (isSaved) End(true);
    return isSaved;
}

void RowEditing::End(bool keepsChanges) {
    if (!std::exchange(_row, nullptr)) return;
    _catcher.Release();
    _noUndo.reset();
    if (const auto putBack = std::exchange(_putBack, nullptr); !keepsChanges) putBack();
    if (auto* editor = SkeletalPartEditAdminController::Instance()) editor->Hide();
    if (const auto onEnded = std::exchange(_onEnded, nullptr)) onEnded();
}

}  // namespace atlas
