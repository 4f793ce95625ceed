/*
 * Takes back the newest applied entry of the history by matching it, together with the entry
 * before it, against a table of rules. DoUndo chooses the table, takes the first rule that fits
 * and passes its steps to Take, which carries them out as ordinary scene actions that are not
 * saved. The history itself is only read; the result is the index at which it stands afterwards.
 * The order of the rules and of the steps within a rule both matter.
 */
#include "interaction/selection/BodySceneActionUndoHelper.h"

#include "body/model/BodyModelManager.h"
#include "engine/base/Log.h"
#include "engine/fields/Enums.h"
#include "interaction/selection/BodySceneActionController.h"
#include "state/UIStateManager.h"

namespace atlas::BodySceneActionUndoHelper {

namespace {

// Take carries these out on the objects of one entry. Revert depends on the action of that entry;
// the others do the same for any entry.
enum class Step { Revert, Reselect, Unselect, ShowMasters, Uncolor };

struct StepOnEntry {
    Step step;
    int entry;  // 0: the undone one, 1: the one before it, ...
};

// What stands before the undone entry.
struct Before {
    // Nothing also fits when the earlier entry belongs to another scene, because DoUndo then
    // passes null. Anything fits with or without an entry.
    enum Kind { Anything, Nothing, ThisAction } kind;
    SceneAction action = SceneAction::Unknown;

    // Both constructors are implicit, so that a table can write Nothing or Select in the place of
    // a Before.
    constexpr Before(Kind wanted) : kind(wanted) {}
    constexpr Before(SceneAction wanted) : kind(ThisAction), action(wanted) {}
    bool Fits(const SomavistaAction* entry) const {
        return kind == Anything || (entry ? kind == ThisAction && entry->sceneAction == action : kind == Nothing);
    }
};

struct Rule {
    SceneAction undone;  // Unknown: any
    Before before;
    std::vector<StepOnEntry> steps;
    int entries;  // are taken back; one more when selected structures lose their colour
};

using enum SceneAction;
using enum Step;
using enum Before::Kind;
// Shares its value with Unknown. DoUndo compares the undone action of a rule with it first, so
// such a rule fits whatever was undone.
constexpr SceneAction Any = Unknown;

// Of each table the first rule that fits holds.
const std::vector<Rule>& SingleSelectionRules() {
    // Special cases must stand above the general ones, as {Select, Anything} would otherwise hide
    // the rules below it. Example: Hide at index 4 and Select at 5. Undoing 5 finds {Select,
    // Hide}, which reverts the Hide, shows the masters, selects what was hidden, and takes back 2
    // entries, so 3 is returned.
    static const std::vector<Rule> rules{
        {Colorize, Anything, {{Uncolor, 0}}, 1},
        {Fade, Anything, {{Reselect, 0}, {Revert, 0}}, 1},
        {Hide, Nothing, {{Revert, 0}, {Reselect, 0}}, 1},
        {Hide, Anything, {{Revert, 0}, {ShowMasters, 0}, {Reselect, 0}}, 1},
        {FadeOthers, Nothing, {{Revert, 0}, {Reselect, 0}}, 1},
        {FadeOthers, Anything, {{Revert, 0}, {Reselect, 1}}, 1},
        {Select, Nothing, {{Revert, 0}}, 1},
        {Select, Select, {{Reselect, 1}}, 1},
        {Select, Deselect, {{Unselect, 0}}, 1},
        {Select, Deisolate, {{Unselect, 0}}, 1},
        {Select, Colorize, {{Uncolor, 1}}, 2},
        {Select, Fade, {{Reselect, 1}, {Revert, 1}}, 2},
        {Select, Hide, {{Revert, 1}, {ShowMasters, 1}, {Reselect, 1}}, 2},
        {Select, FadeOthers, {{Revert, 1}, {Reselect, 2}}, 2},
        {Select, Anything, {{Revert, 1}}, 2},
        {Any, Anything, {{Revert, 0}}, 1},
    };
    return rules;
}

// Several structures in the entry, or the panel of multiple selection open.
const std::vector<Rule>& MultipleSelectionRules() {
    // Here a Select does not replace what the entry before it selected without help: its objects
    // are deselected first, then the earlier ones are selected. Fade has no rule of its own and
    // falls through to the last one, which only reverts it.
    static const std::vector<Rule> rules{
        {Colorize, Anything, {{Uncolor, 0}}, 1},
        {Hide, Anything, {{Revert, 0}, {Reselect, 0}}, 1},
        {FadeOthers, Nothing, {{Revert, 0}, {Reselect, 0}}, 1},
        {FadeOthers, Anything, {{Revert, 0}, {Reselect, 1}}, 1},
        {Select, Nothing, {{Revert, 0}}, 1},
        {Select, Deselect, {{Unselect, 0}}, 1},
        {Select, Deisolate, {{Unselect, 0}}, 1},
        {Select, Select, {{Unselect, 0}, {Reselect, 1}}, 1},
        {Select, Fade, {{Unselect, 0}, {Reselect, 1}, {Revert, 1}}, 2},
        {Select, Colorize, {{Unselect, 0}, {Uncolor, 1}}, 2},
        {Select, FadeOthers, {{Unselect, 0}, {Revert, 1}}, 2},
        {Select, Hide, {{Revert, 1}, {Unselect, 0}, {Reselect, 1}}, 2},
        {Select, Anything, {{Revert, 1}}, 2},
        {Any, Anything, {{Revert, 0}}, 1},
    };
    return rules;
}

void Make(SceneAction action, const ModelObjectList& objects, std::shared_ptr<const SceneActionData> data = nullptr) {
    // It would end an isolation. What was selected there before comes back with its display.
    if (action == Deselect && BodyModelManager::Instance().IsIsolationMode()) return;
    // The false keeps the steps of an undo out of the history that is being walked through.
    BodySceneActionController::Instance().MakeAction(action, objects, false, nullptr, std::move(data));
}

// A master shared by several objects appears once for each of them.
ModelObjectList MastersOf(const ModelObjectList& objects) {
    BodyModel& body = BodyModelManager::Instance().GetBodyModel();
    ModelObjectList masters;
    for (const ModelObjectPtr& object : objects) {
        const ModelObjectList related = object->GetMasterObjectModels(body);
        masters.insert(masters.end(), related.begin(), related.end());
    }
    return masters;
}

// Gives back the earlier colours. True when the objects were selected then: they are now, too.
bool UndoColor(const SomavistaAction& entry) {
    // With the two sides exchanged, the same Colorize action leads from the newer colours to the
    // older ones.
    const auto swapped = std::make_shared<SceneActionData>(entry.actionData->current, entry.actionData->previous);
    Make(Colorize, *entry.modelObjects, swapped);
    // One structure that was selected is enough for the whole entry to be selected again.
    const std::vector<bool>& selected = entry.actionData->previous.selected;
    if (std::find(selected.begin(), selected.end(), true) == selected.end()) return false;
    Make(Select, *entry.modelObjects);
    return true;
}

// Returns how many entries are taken back beyond those of the rule.
int Take(Step step, const SomavistaAction& entry) {
    const ModelObjectList& objects = *entry.modelObjects;
    switch (step) {
        case Revert:
            Make(GetOpposite(entry.sceneAction), objects);
            return 0;
        case Reselect:
            Make(Select, objects);
            return 0;
        case Unselect:
            Make(Deselect, objects);
            return 0;
        case ShowMasters:
            Make(Show, MastersOf(objects));
            return 0;
        case Uncolor:
            // The selection is restored along with the colours, so the entry before is taken back
            // too. Example: Select at 3, Colorize at 4 on selected structures: 1 from the rule and
            // 1 from here give 2, and DoUndo returns 2.
            return UndoColor(entry) ? 1 : 0;
    }
    return 0;
}

}  // namespace

int DoUndo(const std::vector<SomavistaAction>& history, int index) {
    if (index < 0) return index;
    const int scene = history[static_cast<std::size_t>(index)].scene;
    // What was done before a chapter or an isolation is not taken back in it.
    const auto entry = [&](int back) {
        // Null stands for an entry before the start of the history or in another scene. entry(0)
        // is never null, as the index is not negative and the scene is its own.
        const SomavistaAction* action = index >= back ? &history[static_cast<std::size_t>(index - back)] : nullptr;
        return action && action->scene == scene ? action : nullptr;
    };
    const SomavistaAction& undone = *entry(0);
    engine::LogWarning([&] {
        std::string names;
        for (const ModelObjectPtr& object : *undone.modelObjects) names += object->GetName() + " ; ";
        return engine::Format("previous ({0}): {1}::{2}", index, engine::EnumName(undone.sceneAction), names);
    });

    // An open panel chooses the table for several structures even when the entry holds just one.
    const bool isMultiple =
        undone.modelObjects->size() > 1 || UIStateManager::Instance().CurrentState().IsMultiSelectPanelOpened();
    const std::vector<Rule>& rules = isMultiple ? MultipleSelectionRules() : SingleSelectionRules();
    // The last rule of both tables fits everything, so a rule is always found and can be
    // dereferenced below.
    const auto rule = std::find_if(rules.begin(), rules.end(), [&](const Rule& candidate) {
        return (candidate.undone == Any || candidate.undone == undone.sceneAction) && candidate.before.Fits(entry(1));
    });
    // Steps whose entry is null are skipped, and the count is cut down until the oldest entry
    // taken back lies in this scene. Example: Colorize at index 0 on selected structures counts 2,
    // but entry(1) is null, so 1 remains and -1 is returned.
    int taken = rule->entries;
    for (const auto& [step, back] : rule->steps)
        if (const SomavistaAction* target = entry(back)) taken += Take(step, *target);
    while (taken > 1 && !entry(taken - 1)) --taken;
    return index - taken;
}

}  // namespace atlas::BodySceneActionUndoHelper
