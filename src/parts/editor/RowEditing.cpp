#include "parts/editor/RowEditing.h"

#include "content/database/DataControl.h"
#include "content/rows/HierarchyIO.h"
#include "parts/editor/Authoring.h"
#include "parts/editor/SkeletalPartEditAdminController.h"

namespace atlas {

namespace {

template <class Row>
std::function<void()> WayBackFor(const std::shared_ptr<Row>& row) {
    return [row, before = *row] { *row = before; };
}

}  // namespace

void RowEditing::Begin(const SkeletalPartPtr& row, TapGuard::OnObject onTap, std::function<void()> onEnded) {
    Abandon();
    SkeletalPartEditAdminController* editor = SkeletalPartEditAdminController::Instance();
    if (!editor) return;
    const auto attachment = std::dynamic_pointer_cast<HierarchyIO>(row);
    _row = row;
    _putBack = attachment ? WayBackFor(attachment) : WayBackFor(row);
    _onEnded = std::move(onEnded);
    _catcher.Take(
        [this, onTap = std::move(onTap)](const engine::MeshHit& hit) {
            onTap(hit);
            _catcher.Release();
        },
        nullptr);
    editor->Show(
        row, [this] { return Save(); }, [this] { End(false); });
}

void RowEditing::Abandon() {
    _onEnded = nullptr;
    End(false);
}

bool RowEditing::Save() {
    const bool isSaved = Authoring::Save([this] {
        if (const auto* attachment = dynamic_cast<const HierarchyIO*>(_row.get()))
            DataControl::Instance().SaveHierarchyIO(*attachment);
        else
            DataControl::Instance().Save(*_row);
    });
    if (isSaved) End(true);
    return isSaved;
}

void RowEditing::End(bool keepsChanges) {
    if (!std::exchange(_row, nullptr)) return;
    _catcher.Release();
    if (const auto putBack = std::exchange(_putBack, nullptr); !keepsChanges) putBack();
    if (auto* editor = SkeletalPartEditAdminController::Instance()) editor->Hide();
    if (const auto onEnded = std::exchange(_onEnded, nullptr)) onEnded();
}

}  // namespace atlas
