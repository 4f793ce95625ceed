// What the user sees of the body apart from each object's own display: the isolated and the selected objects, and the
// visible levels of every body system. A value: every change gives a new one, which shares what stayed the same.
#pragma once

#include "state/BodySystemVisibility.h"
#include "state/ModelObjects.h"

namespace atlas {

class SelectionState {
public:
    using Visibility = std::shared_ptr<const BodySystemVisibilityState>;

    // An absent list becomes an empty one.
    SelectionState(SharedModelObjects isolated, SharedModelObjects selected, Visibility visibility)
        : _isolated(isolated ? std::move(isolated) : Share({})),
          _selected(selected ? std::move(selected) : Share({})),
          _visibility(std::move(visibility)) {}

    const ModelObjectList& Isolated() const { return *_isolated; }
    const ModelObjectList& Selected() const { return *_selected; }
    const SharedModelObjects& IsolatedList() const { return _isolated; }
    const SharedModelObjects& SelectedList() const { return _selected; }
    const Visibility& BodySystemsVisibilityState() const { return _visibility; }

    bool IsIsolationMode() const { return !_isolated->empty(); }
    bool IsAnythingSelected() const { return !_isolated->empty() || !_selected->empty(); }
    // The isolated objects when there are any, else the selected ones.
    const ModelObjectList& CurrentSelection() const { return IsIsolationMode() ? *_isolated : *_selected; }

    std::shared_ptr<const SelectionState> ChangeSelected(SharedModelObjects selected) const {
        return std::make_shared<const SelectionState>(_isolated, std::move(selected), _visibility);
    }
    std::shared_ptr<const SelectionState> ChangeIsolated(SharedModelObjects isolated) const {
        return std::make_shared<const SelectionState>(std::move(isolated), _selected, _visibility);
    }
    std::shared_ptr<const SelectionState> ChangeBodySystemsVisibility(Visibility visibility) const {
        return std::make_shared<const SelectionState>(_isolated, _selected, std::move(visibility));
    }

private:
    SharedModelObjects _isolated;
    SharedModelObjects _selected;
    Visibility _visibility;
};

}  // namespace atlas
