/*
 * Turns one bookmark into the texts, marks and picture of a card, and the user's clicks into two
 * events. The cell does not mark itself as selected: it raises OnSelected, and its owner answers
 * with ShowSelected.
 */
#include "bookmarks/gallery/EPosterCell.h"

#include "bookmarks/editing/PreviewView.h"
#include "bookmarks/work/EPosterTexts.h"
#include "common/UserManager.h"
#include "engine/input/PointerRouter.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(EPosterCell);

void EPosterCell::OnCreated() {
    _toggle->OnValueChanged.Add(this, [this](bool isOn) { OnSelected.Raise(isOn); });
    BindClick(_open, this, [this] { OnOpen.Raise(); });
}

void EPosterCell::OnPointerClick(const engine::PointerData& data) {
    if (data.clickCount != 2) return;
    // Selected before it is opened, for OnOpen does not say which ePoster is meant.
    OnSelected.Raise(true);
    OnOpen.Raise();
}

void EPosterCell::Bind(BookmarkPtr bookmark) {
    _bookmark = std::move(bookmark);
    GetNode()->SetActive(_bookmark != nullptr);
    // Show also cancels a preview still awaited, so it cannot arrive in an idle cell.
    if (!_bookmark) return _image->Show(nullptr);

    // _last outlives idleness, so returning to the same ePoster does not count as a change.
    if (_last.lock() != _bookmark) engine::PointerRouter::Replace(*GetNode());
    _last = _bookmark;
    SetText(_name, EPosterTexts::Beginning(_bookmark->name));
    SetText(_description, engine::Replace(EPosterTexts::Beginning(_bookmark->description), "\n", " "));
    SetText(_id, EPosterTexts::Beginning(_bookmark->customID));
    SetActive(_idContainer, !_id->Text().empty());
    SetText(_fileName, _bookmark->fileName.value_or(""));
    SetActive(_fileName->GetNode()->Parent(), UserManager::IsCurrentUserAdmin());
    SetActive(_favorite, _bookmark->favorite);
    _image->Load(*_bookmark);
}

void EPosterCell::ShowSelected(bool isSelected) {
    // Silently, or OnSelected would lead back to the owner that is just calling.
    _toggle->SetIsOnSilently(isSelected);
    SetActive(_selectedContent, isSelected);
}

}  // namespace atlas
