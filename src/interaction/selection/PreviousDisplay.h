// How structures were displayed and selected before an action. The rules of undo show, hide and select; they do not
// know what had been faded or hidden already. Where layers came or went since then, they have the last word.
#pragma once

#include "body/model/TypeChanges.h"
#include "common/BodySystems.h"
#include "engine/base/Color.h"
#include "state/ModelObjects.h"

namespace atlas {

class BodySystemVisibilityState;

class PreviousDisplay {
public:
    PreviousDisplay() = default;
    // But for colours. Counts what changes from then on.
    static PreviousDisplay OfBody();
    static PreviousDisplay OfSelection();
    static PreviousDisplay OfColors(const ModelObjectList& objects);

    // Ends the counting, with what the action on these objects has changed or meant.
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

    TypeChanges::Types _types;
    std::shared_ptr<const TypeChanges> _changes;  // while they are counted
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
