#include "engine/ui/Layout.h"

#include "engine/app/Application.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ContentSizer.h"
#include "engine/ui/LayoutGroup.h"

namespace engine {

namespace {
const PhaseHook layoutPhase(FramePhase::Layout, &Layout::RebuildAll);

// Callbacks may change what was just laid out, and that may go round in circles.
constexpr int MostRounds = 8;

// A scene that is still being built lacks fields and components that decide how it is laid out.
bool IsBuilt(const RectTransform& rect) {
    const Scene* scene = rect.GetNode()->GetScene();
    return !scene || scene->IsActivated();
}

// Callbacks may also add and remove children, so there is no list to hold on to.
template <class Call>
void ForEachBelow(const RectTransform& rect, Call call) {
    for (int i = 0; i < rect.GetNode()->ChildCount(); ++i)
        if (const RectTransform* child = rect.GetNode()->Child(i)->Rect()) call(*child);
}
}  // namespace

// A group's size reaches the group around it only through a content sizer.
void Layout::Mark(const RectTransform* rect) {
    if (!rect) return;
    const RectTransform* outermost = rect->GetParts().layoutGroup || rect->GetParts().sizer ? rect : nullptr;
    for (const RectTransform* parent = rect->ParentRect(); parent; parent = parent->ParentRect()) {
        if (!parent->GetParts().layoutGroup) break;
        outermost = parent;
        if (!parent->GetParts().sizer) break;
    }
    if (!outermost || outermost->_waitsForLayout) return;
    outermost->_waitsForLayout = true;
    _waiting.emplace_back(outermost);
}

void Layout::Rebuild(const RectTransform& rect) {
    struct Running {
        bool before = std::exchange(_isRunning, true);
        ~Running() { _isRunning = before; }
    } running;
    // Widths come first, because texts grow taller as they become narrower.
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
        FitBelow(rect, axis);
        PlaceBelow(rect, axis);
    }
}

void Layout::RebuildAll() {
    std::vector<Ref<const RectTransform>> unfinished;
    for (int round = 0; round < MostRounds && !_waiting.empty(); ++round)
        for (const Ref<const RectTransform>& rect : std::exchange(_waiting, {})) {
            if (!rect || !rect->_waitsForLayout) continue;
            if (IsBuilt(*rect))
                Rebuild(*rect);
            else
                unfinished.push_back(rect);
        }
    _waiting.insert(_waiting.end(), unfinished.begin(), unfinished.end());
}

void Layout::SettleWaiting(const RectTransform& rect) {
    std::vector<const RectTransform*> due;
    for (const RectTransform* above = &rect; above; above = above->ParentRect())
        if (above->_waitsForLayout) due.push_back(above);
    if (due.empty() || !IsBuilt(rect)) return;
    for (std::size_t i = due.size(); i-- > 0;)
        if (due[i]->_waitsForLayout) Rebuild(*due[i]);
    std::erase_if(_waiting,
                  [](const Ref<const RectTransform>& waiting) { return !waiting || !waiting->_waitsForLayout; });
}

// From the inside out, so that every sizer finds the final sizes of what it goes round.
void Layout::FitBelow(const RectTransform& rect, Axis axis) {
    if (axis == Axis::Horizontal) rect._waitsForLayout = false;
    ForEachBelow(rect, [axis](const RectTransform& child) { FitBelow(child, axis); });
    if (ContentSizer* sizer = rect.GetParts().sizer; sizer && sizer->Enabled()) sizer->Fit(axis);
}

void Layout::PlaceBelow(const RectTransform& rect, Axis axis) {
    if (LayoutGroup* group = rect.GetParts().layoutGroup; group && group->Enabled()) group->Arrange(axis);
    ForEachBelow(rect, [axis](const RectTransform& child) { PlaceBelow(child, axis); });
}

}  // namespace engine
