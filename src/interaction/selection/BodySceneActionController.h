// Every change that the user makes to the display of structures goes through here: it is counted, kept for undo and
// redo, carried out, and announced.
#pragma once

#include "body/looks/PassingView.h"
#include "content/rows/IsolatedRegions.h"
#include "engine/scene/Event.h"
#include "interaction/selection/SomavistaAction.h"

namespace atlas {

class SkeletalPartHierarchy;
class UIState;

class BodySceneActionController : public engine::Object {
public:
    static BodySceneActionController& Instance();
    BodySceneActionController();
    static engine::Event<SceneAction>& OnSceneActionExecuted();

    // The change of the selection is written into the given interface state, or into the current one. Colours need
    // data.
    void MakeAction(SceneAction action, const ModelObjectList& objects, bool saveToHistory,
                    const UIState* uiStateToBeChanged = nullptr, std::shared_ptr<const SceneActionData> data = nullptr);
    void MakeActionIsolate(const ModelObjectPtr& object, const std::shared_ptr<SkeletalPartHierarchy>& part,
                           bool saveToHistory, const UIState* uiStateToBeChanged = nullptr,
                           bool dontUsePreviousPosition = false);
    // Shows the structures of a region of the body and hides all others.
    void SelectedIsolatedBodyRegion(IsolatedRegionEnum region);

    // For as long as one lives, nothing is undone or redone.
    class Pause {
    public:
        Pause() { ++_count; }
        ~Pause() { --_count; }
        Pause(const Pause&) = delete;
        static bool IsOn() { return _count > 0; }

    private:
        static inline int _count = 0;
    };
    // An isolation is a place of its own. Undo takes back what was done there; when nothing is left of that, it leaves
    // the isolation and does no more, and redo leads back into it. Redo leaves none that undo has not led back to:
    // what was undone outside waits for the end, but for colours and the selection, which are the same there.
    bool CanUndo() const { return _historyActionIndex >= 0 && !Pause::IsOn(); }
    bool CanRedo() const { return (IsLeftIsolationNext() || IsNextEntryOfHere()) && !Pause::IsOn(); }
    // An undo may take back two entries: a selection together with what was done before it.
    void DoUndo();
    void DoRedo();
    bool IsWalking() const { return _isWalking; }   // an undo or redo is under way
    bool AddHistoryAction(SomavistaAction action);  // false: one without objects is left out
    const std::vector<SomavistaAction>& HistoryActions() const { return _historyActions; }
    int HistoryActionIndex() const { return _historyActionIndex; }  // the newest entry that is applied; -1: none
    void ForgetHistory();

private:
    class Work;
    void PassOverEndedIsolations();
    void Undo();
    void ChangeTogether(const std::function<void()>& change);
    void Tell(SceneAction action);
    void BeginIsolation(const SharedModelObjects& objects);
    bool IsLeftIsolationNext() const;
    bool IsNextEntryOfHere() const;
    bool CanBeRepeatedInIsolation(const SomavistaAction& action) const;
    void ReturnToIsolation();
    void Redo();
    void ForgetWhatEnded();
    void EraseEntries(const std::function<bool(const SomavistaAction&)>& isGone);
    void MapModelObjects(const ModelObjectMapping& mapping);

    std::vector<SomavistaAction> _historyActions;
    int _historyActionIndex = -1;
    // Most isolations are no entries.
    struct Isolation {
        SharedModelObjects objects;
        bool isLedBackTo = false;  // by undo, whose redo ends it
    };
    struct LeftIsolation {
        Isolation isolation;
        int scene;  // in which it was
        int entry;  // after which it began
    };
    Isolation _isolation;                             // the newest
    std::optional<LeftIsolation> _left;               // by undo, and nothing new was done since
    bool _isWalking = false;                          // nobody may answer it by a new entry
    std::optional<std::vector<SceneAction>> _untold;  // the steps of an undo, until all of them are done
    int _works = 0;  // actions, undos and redos under way, which count on the places of the entries
    std::vector<PassingScene::Ended> _endedScenes;
};

}  // namespace atlas
