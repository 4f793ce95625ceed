/*
 * Remembers the selection, layers, display types or colours from before an action and puts them
 * back later. OfBody starts counting type changes; KeepWhatConcerns ends the count and turns it
 * into a list of earlier types. GiveBack then restores colours, selection and types in that order,
 * while TypeNow and SelectedNow adapt the record to layers that came or went since. HideAgain
 * reads the running count, so it must come before KeepWhatConcerns.
 */
#include "interaction/selection/PreviousDisplay.h"

#include <span>

#include "body/filters/BodySystemLayersHelper.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"

namespace atlas {

namespace {

BodyModelManager& Body() { return BodyModelManager::Instance(); }
ModelObjectMaterialSetter& Setter() { return ModelObjectMaterialSetter::Instance(); }

}  // namespace

// No count is started, so KeepWhatConcerns returns at once on such a display.
PreviousDisplay PreviousDisplay::OfSelection() {
    PreviousDisplay display;
    display._selected = Body().GetSelectionState().SelectedList();
    display._layers = Body().GetBodySystemVisibilityState();
    return display;
}

PreviousDisplay PreviousDisplay::OfBody() {
    PreviousDisplay display = OfSelection();
    display._changes = std::make_shared<const TypeChanges>();
    return display;
}

// The selection stays null here, which GiveBack takes as leaving the present one alone.
PreviousDisplay PreviousDisplay::OfColors(const ModelObjectList& objects) {
    PreviousDisplay display;
    for (const ModelObjectPtr& object : objects)
        display._colors.push_back({object, object->ColorizedColor(), object->ColorizedHueModifier()});
    return display;
}

void PreviousDisplay::KeepWhatConcerns(const ModelObjectList& objects) {
    if (!_changes) return;
    const auto index = [](const auto& entry) { return entry.first->Index(); };
    // The member is emptied, which marks the count as ended, while the returned pointer keeps it
    // alive until its result has been read.
    _types = std::exchange(_changes, nullptr)->Since();
    const auto changed = std::ssize(_types);
    const auto add = [&](const ModelObjectPtr& object) {
        // Only the counted entries are searched, and they must be in the order of their index;
        // those appended behind them are not yet sorted. The span is made anew each time, since
        // appending may move the storage.
        const std::span known(_types.data(), static_cast<std::size_t>(changed));
        const auto place = std::ranges::lower_bound(known, object->Index(), {}, index);
        // An object that is not among the counted ones has not changed, so its present type is
        // also its earlier one.
        if (place == known.end() || place->first != object) _types.emplace_back(object, object->GetSelectionType());
    };
    for (const ModelObjectPtr& object : objects) {
        add(object);
        for (const ModelObjectPtr& master : object->GetMasterObjectModels(Body().GetBodyModel())) add(master);
    }
    std::ranges::sort(_types, {}, index);
    // An object can be added twice, for instance as the master of two others. Sorting has brought
    // equal indices together.
    const auto twice = std::ranges::unique(_types, {}, index);
    _types.erase(twice.begin(), twice.end());
    std::erase_if(_types, [](const auto& entry) { return !entry.first->IsFinalBodyObject(); });
    _types.shrink_to_fit();
}

SelectionType PreviousDisplay::TypeNow(const ModelObject& object, SelectionType previousType) const {
    using BodySystemLayersHelper::IsInShownLayer;
    const auto& layers = Body().GetBodySystemVisibilityState();
    // The same pointer means the same layers, and without recorded layers there is nothing to
    // compare.
    if (!_layers || _layers == layers) return previousType;
    const bool isShown = IsInShownLayer(object, *layers);
    // Only a layer that changed overrules the recorded type. Example: a structure was selected,
    // and its layer has been switched off since: the result is Hide. If its layer was switched on
    // instead, it is Default.
    if (IsInShownLayer(object, *_layers) == isShown) return previousType;
    return isShown ? SelectionType::Default : SelectionType::Hide;
}

// The very same list unless something has left it.
SharedModelObjects PreviousDisplay::SelectedNow() const {
    ModelObjectList selected = *_selected;
    // Asked with Selected, TypeNow answers with a hidden type only when the layer has gone.
    const std::size_t gone = std::erase_if(selected, [this](const ModelObjectPtr& object) {
        return IsHiddenType(TypeNow(*object, SelectionType::Selected)) || !object->IsVisibleInSex();
    });
    return gone == 0 ? _selected : Share(std::move(selected));
}

void PreviousDisplay::GiveBack() const {
    for (const auto& [object, color, hue] : _colors)
        if (object->ColorizedColor() != color || object->ColorizedHueModifier() != hue)
            object->SetColorizedColorAndHueModifier(Setter(), color, hue);
    const SelectionState& state = Body().GetSelectionState();
    const SharedModelObjects selected = _selected ? SelectedNow() : state.SelectedList();
    const bool holdsIsolation = selected->empty() && state.IsIsolationMode();  // also of a layer that is gone since
    // An empty earlier selection is not applied during an isolation.
    if (state.Selected() != *selected && !holdsIsolation) {
        // Runs over a copy, so that changes to the selected list cannot disturb the loop.
        for (const ModelObjectPtr& object : ModelObjectList(state.Selected()))
            if (object->IsSelected()) object->Deselect(Setter(), Body().GetBodyModel());
        for (const ModelObjectPtr& object : *selected)
            if (object->IsFinalBodyObject()) object->SetSelectionType(Setter(), SelectionType::Selected);
        // Must come before the types below, which take their mark from the selected objects of the
        // body.
        Body().SetSelectionState(Body().GetSelectionState().ChangeSelected(selected));
    }
    const bool isIsolated = Body().IsIsolationMode();  // which shows what is selected as everything else
    for (const auto& [object, oldType] : _types) {
        const SelectionType previousType = TypeNow(*object, oldType);
        // Outside an isolation the selection decides about the mark, not the recorded type: a
        // structure recorded as selected loses the mark if it is not selected now.
        const SelectionType type =
            isIsolated ? previousType : WithMark(WithoutMark(previousType), Contains(Body().SelectedObjects(), object));
        if (object->GetSelectionType() == type) continue;
        if (object->IsFaded()) object->SetSelectionType(Setter(), SelectionType::Default);  // or it would stay faded
        object->SetSelectionType(Setter(), type);
    }
}

void PreviousDisplay::HideAgain() const {
    for (const auto& [object, type] : _changes->Since())
        if (object->IsFinalBodyObject() && IsHiddenType(type) && !object->IsHiddenType())
            object->SetSelectionType(Setter(), type);
}

// A running count is not carried over, and objects for which the mapping gives null are dropped.
PreviousDisplay PreviousDisplay::Mapped(const ModelObjectMapping& mapping) const {
    PreviousDisplay mapped;
    mapped._layers = _layers;
    for (const auto& [object, type] : _types)
        if (ModelObjectPtr now = mapping(object)) mapped._types.emplace_back(std::move(now), type);
    for (const auto& [object, color, hue] : _colors)
        if (ModelObjectPtr now = mapping(object)) mapped._colors.push_back({std::move(now), color, hue});
    // Null must stay null: an empty list would make GiveBack clear the selection.
    if (!_selected) return mapped;
    ModelObjectList selected;
    for (const ModelObjectPtr& object : *_selected)
        if (ModelObjectPtr now = mapping(object)) selected.push_back(std::move(now));
    mapped._selected = Share(std::move(selected));
    return mapped;
}

}  // namespace atlas
