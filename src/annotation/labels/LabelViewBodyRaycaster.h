// Finds the structure to which a label points: lights up the one under the label's knob while that is dragged, and
// remembers where it was hit.
#pragma once

#include <optional>

#include "body/looks/PassingView.h"

namespace atlas {

class LabelViewBodyRaycaster {
public:
    struct Hit {
        ModelObjectPtr structure;
        engine::Vector3 point;
        bool isFaded = false;
    };
    // The first structure at this place of the screen that is not faded; else the first one.
    static std::optional<Hit> Pick(engine::Vector2 screenPosition);
    // Of a structure whose pivot something hides or the screen does not show: the nearest place where it is seen, if
    // there is one.
    static std::optional<Hit> BesidePivot(const ModelObjectPtr& structure);

    // The user has hidden it for good, and nothing shows it for a while either. What an isolation or a page hides is
    // not away.
    static bool IsAway(const ModelObject& structure);

    void SelectModelObject(engine::Vector2 screenPosition);
    void Reset();  // the structure looks as before

    const std::optional<Hit>& LastSelected() const { return _lastSelected; }

private:
    std::optional<Hit> _lastSelected;
    PassingView _mark;
};

}  // namespace atlas
