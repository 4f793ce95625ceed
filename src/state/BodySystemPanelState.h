// The body-system panel's part of the interface state: open, expanded, and the system it shows.
#pragma once

#include "common/BodySystems.h"

namespace atlas {

// Keeps the panel's state as a value: each change returns a new state with one field replaced, and
// the old one stays as it was. Opening and expanding are independent and use the same three-valued
// enum.
enum class OpenStateEnum { Unknown = 0, Closed = 1, Opened = 2 };
BOOST_DESCRIBE_ENUM(OpenStateEnum, Unknown, Closed, Opened)

struct BodySystemPanelState {
    // The Change methods fill the fields by position, and the first two share a type, so swapping
    // them here would still compile.
    OpenStateEnum OpenState = OpenStateEnum::Unknown;
    OpenStateEnum ExpandedState = OpenStateEnum::Unknown;
    BodySystemsType CurrentBodySystemsType = BodySystemsType::Unknown;

    bool IsOpened() const { return OpenState == OpenStateEnum::Opened; }
    bool IsExpanded() const { return ExpandedState == OpenStateEnum::Opened; }

    BodySystemPanelState ChangeOpenState(OpenStateEnum state) const {
        return {state, ExpandedState, CurrentBodySystemsType};
    }
    BodySystemPanelState ChangeOpenState(bool isOpen) const {
        return ChangeOpenState(isOpen ? OpenStateEnum::Opened : OpenStateEnum::Closed);
    }
    BodySystemPanelState ChangeExpandedState(OpenStateEnum state) const {
        return {OpenState, state, CurrentBodySystemsType};
    }
    BodySystemPanelState ChangeCurrentBodySystem(BodySystemsType system) const {
        return {OpenState, ExpandedState, system};
    }
    // Unknown and Closed differ here, although IsOpened is false for both.
    bool operator==(const BodySystemPanelState&) const = default;
};
BOOST_DESCRIBE_STRUCT(BodySystemPanelState, (), (OpenState, ExpandedState, CurrentBodySystemsType))

}  // namespace atlas
