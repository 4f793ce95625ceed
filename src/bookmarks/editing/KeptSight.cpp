/*
 * Strips the scene and the interface for a picture and puts them back at the end of its life.
 * Paint, panel alphas and canvases are noted before they change and restored from those lists;
 * label pencils and help lines are not noted, but simply switched on again. A second one must not
 * be made while the first lives, as it would note the changed state.
 */
#include "bookmarks/editing/KeptSight.h"

#include "annotation/SlideFit.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/lines/HelpLines.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"

namespace atlas {

namespace {

void ShowAids(bool areShown) {
    LabelManager::Instance().ShowPencils(areShown);
    if (HelpLines* lines = HelpLines::Instance()) lines->SetIsSeen(areShown);
}

}  // namespace

KeptSight::KeptSight(const engine::Node& pictured) {
    SlideFit::Instance().LieOnSheet();
    ShowAids(false);
    for (const ModelObjectPtr& selected : BodyModelManager::Instance().SelectedObjects())
        _unmarked.ShowUnmarked(*selected);
    TakePaintOff();
    HidePanels(pictured);
}

KeptSight::~KeptSight() {
    for (const auto& [zone, alpha] : _hiddenZones)
        if (zone) zone->SetAlpha(alpha);
    for (engine::Canvas* canvas : _hiddenCanvases)
        if (canvas) canvas->SetEnabled(true);
    for (const auto& [object, paint] : _paint) object->SetPaint3dMaterial(ModelObjectMaterialSetter::Instance(), paint);
    ShowAids(true);
}

void KeptSight::TakePaintOff() {
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects) {
        if (!object->Has3dPaint()) continue;
        // Noted before the next line clears it, or the paint would be lost.
        _paint.emplace_back(object, object->Paint3dMaterial());
        object->SetPaint3dMaterial(ModelObjectMaterialSetter::Instance(), nullptr);
    }
}

void KeptSight::HidePanels(const engine::Node& pictured) {
    for (engine::Node* zone : pictured.Parent()->Children()) {
        if (zone == &pictured) continue;
        auto* group = zone->GetOrAdd<engine::CanvasGroup>();
        // A panel that was already transparent is noted with 0 and so stays transparent
        // afterwards.
        _hiddenZones.emplace_back(group, group->Alpha());
        group->SetAlpha(0);
    }
    // Such as the loading bar, which leaves a while after the start.
    const engine::Canvas* own = engine::Canvas::TopmostAbove(&pictured);
    for (engine::Canvas* canvas : std::vector(engine::Canvas::All())) {
        // Canvases that are off are left out, or the destructor would switch them on.
        if (canvas == own || !canvas->IsRoot() || !canvas->Enabled()) continue;
        canvas->SetEnabled(false);
        _hiddenCanvases.emplace_back(canvas);
    }
}

}  // namespace atlas
