// Keeps named positions for its node and moves between them; a new move ends the one before.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "ui/layout/LayoutAnchor.h"

namespace atlas {

class Panel : public engine::Component {
public:
    struct Position {
        std::string name;
        engine::TextAnchor myAnchor = engine::TextAnchor::UpperLeft;
        engine::TextAnchor parentAnchor = engine::TextAnchor::UpperLeft;
        engine::Vector2 offset{0};  // canvas units, x to the right and y up
    };
    using PositionPtr = std::shared_ptr<Position>;

    PositionPtr FindPosition(std::string_view name) const;  // null when there is none
    void AddPosition(PositionPtr position);                 // in place of one of its name
    void RemovePosition(const PositionPtr& position);

    // Where it is or is going; null until one was set.
    const PositionPtr& CurrentPosition() const { return _currentPosition; }
    // The animated ones return the move, whose duration may still be changed.
    Tweener* SetPosition(PositionPtr position, bool animated);
    Tweener* SetPosition(std::string_view positionName, bool animated);
    Tweener* SetPosition(engine::Vector2 goalOffset, bool animated);  // the current position stays as it is

    Tweener* Transition() const { return _transition; }
    bool InTransition() const;
    // Where it is, without a call back.
    void StopTransition();

    void OnCreated() override;
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(Panel, (engine::Component), (), (), (_positionList))

private:
    LayoutAnchor& Anchor();

    std::vector<Position> _positionList;
    std::map<std::string, PositionPtr, std::less<>> _positionMap;
    PositionPtr _currentPosition;
    engine::Ref<Tweener> _transition;
    engine::Ref<LayoutAnchor> _anchor;
};
BOOST_DESCRIBE_STRUCT(Panel::Position, (), (name, myAnchor, parentAnchor, offset))

}  // namespace atlas
