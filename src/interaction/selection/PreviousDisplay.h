// How structures were displayed and selected before an action. The rules of undo show, hide and select; they do not
// know what had been faded or hidden already. Where layers came or went since then, they have the last word.
#pragma once

#include <utility>

#include "common/BodySystems.h"
#include "engine/base/Color.h"
#include "state/ModelObjects.h"

namespace atlas {

class BodySystemVisibilityState;

class PreviousDisplay {
public:
    using Types = std::vector<std::pair<ModelObjectPtr, SelectionType>>;

    PreviousDisplay() = default;
    static PreviousDisplay OfBody();  // but for colours
    static PreviousDisplay OfSelection();
    static PreviousDisplay OfColors(const ModelObjectList& objects);

    // Forgets what the action on these objects has neither changed nor meant.
    void KeepWhatConcerns(const ModelObjectList& objects);
    void ForgetTypes() { _types.clear(); }
    void GiveBack() const;
    // What was hidden, and was shown since. The rules of undo select what an earlier entry names, also when it is
    // hidden.
    void HideAgain() const;
    PreviousDisplay Mapped(const ModelObjectMapping& mapping) const;

private:
    SelectionType TypeNow(const ModelObject& object, SelectionType previousType) const;
    SharedModelObjects SelectedNow() const;

    Types _types;
    struct Coloring {
        ModelObjectPtr object;
        engine::Color color;
        float hue;
    };
    std::vector<Coloring> _colors;
    SharedModelObjects _selected;
    std::shared_ptr<const BodySystemVisibilityState> _layers;
};

}  // namespace atlas
