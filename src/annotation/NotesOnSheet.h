// Lays labels and pictures on the sheet, and lets them go along with it (interaction/camera/Sheet.h).
#pragma once

#include "annotation/SlideLayout.h"

namespace atlas {

struct SheetPlace;

class NotesOnSheet {
public:
    // From a place of the flat sheet to where the screen shows it now, both in canvas units.
    static SlideMap Map();
    static CanvasPlace FlatPlaceOf(const ArrangedPanel& note);
    static int LabelsOutOfSight(const SlideView& view, const SheetPlace& sheet);

    void LieDown(const SlideView& view);              // at once
    void GoAlong(const SlideView& view);              // as far as the sheet has moved
    void Keep(ArrangedPanel& note);                   // where the user has it now
    bool HasSizeOf(const ArrangedPanel& note) const;  // nobody has resized it since it lay down
    void ShowAgain(ArrangedPanel& note) const;        // which has stepped aside
    void Remove(const ArrangedPanel& note);

private:
    void Plan(const SlideView& view);
    void Lay(float left) const;

    // When the sheet rests.
    std::optional<SlideMap> _sheet;
    ByNote<ShownNote> _notes;
};

}  // namespace atlas
