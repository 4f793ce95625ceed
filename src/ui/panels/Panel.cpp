/*
 * Places a panel at named positions, at once or with a tween. OnCreated fills the map from the
 * authored list, and OnStart snaps to the first entry unless a position was chosen before. The
 * overloads of SetPosition lead from a name to a Position to an offset, and the last one does the
 * move.
 */
#include "ui/panels/Panel.h"

#include "ui/motion/Tweener.h"

namespace atlas {

REGISTER_CLASS(Panel);

LayoutAnchor& Panel::Anchor() {
    if (!_anchor) _anchor = GetNode()->GetOrAdd<LayoutAnchor>();
    return *_anchor;
}

// Of two entries of one name the first counts.
void Panel::OnCreated() {
    // The map gets copies, so later changes to the list do not reach it.
    for (const Position& position : _positionList)
        _positionMap.try_emplace(position.name, std::make_shared<Position>(position));
}

void Panel::OnStart() {
    if (!_currentPosition && !_positionList.empty()) SetPosition(_positionList.front().name, false);
}

Panel::PositionPtr Panel::FindPosition(std::string_view name) const {
    const auto found = _positionMap.find(name);
    return found == _positionMap.end() ? nullptr : found->second;
}

// Unlike the list, a later position replaces an earlier one of the same name.
void Panel::AddPosition(PositionPtr position) { _positionMap[position->name] = position; }
void Panel::RemovePosition(const PositionPtr& position) { _positionMap.erase(position->name); }

// --- moves ---

bool Panel::InTransition() const { return _transition && _transition->IsPlaying(); }

void Panel::StopTransition() {
    if (_transition) _transition->Destroy();
}

Tweener* Panel::SetPosition(PositionPtr position, bool animated) {
    _currentPosition = std::move(position);
    // An unknown name ends here too: no position is current then, and a running transition goes
    // on.
    if (!_currentPosition) return nullptr;
    const Position& goal = *_currentPosition;
    return SetPosition(Anchor().AnchorPosition(goal.myAnchor, goal.parentAnchor, goal.offset), animated);
}

Tweener* Panel::SetPosition(std::string_view positionName, bool animated) {
    return SetPosition(FindPosition(positionName), animated);
}

Tweener* Panel::SetPosition(engine::Vector2 goalOffset, bool animated) {
    // Otherwise the old tween would go on writing its own positions during the new move or after
    // the snap.
    StopTransition();
    if (animated)
        _transition = Anchor().MoveToPosition(goalOffset);
    else
        Anchor().SnapToPosition(goalOffset);
    return _transition;
}

}  // namespace atlas
