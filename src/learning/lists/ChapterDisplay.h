// What the learning lists do to the body. They may change anything: the host has put a passing scene before the user's.
#pragma once

#include "body/model/ModelObject.h"
#include "pages/rows/LearningRows.h"

namespace atlas::ChapterDisplay {

// The structures that a chapter speaks of, and those that its content wants to be shown with them.
struct Coverage {
    Coverage(const ModelObjectList& listedObjects, const ModelObjectList& companions);

    // Each of the present sex, in the order of the body.
    ModelObjectList listed;
    ModelObjectList withRelated;
};

// Shows these without their colours, and hides all others.
void ShowOnly(const ModelObjectList& objects);
// After an isolation has begun or ended, which knows nothing of chapters that reach beyond the locked regions.
void ShowBeyondRegions();
// From the front, unless an author has stored another view for most of those that it is about.
// Without these, from the side where they are seen.
void Frame(const ModelObjectList& objects, ModelObjectList subject = {});

// Also outside the regions to which the view is locked.
void SetType(ModelObject& object, SelectionType type);
void Reveal(ModelObject& object);
void SetSpecial(ModelObject& object, SpecialSelection display, MemberPartPtr part = nullptr, ShownParts shown = {});
void Uncolor(ModelObject& object);
// In the colour that `colorSource` has, else in that of its content, else in that of the row; under an overlay.
void Highlight(ModelObject& object, const ModelObject& colorSource, const AbstractObjectContent& row, float alpha);

void Select(ModelObjectList objects);
void Choose(const ModelObjectList& objects);  // the same as a step of the user's, which undo knows
bool IsIsolated();

}  // namespace atlas::ChapterDisplay
