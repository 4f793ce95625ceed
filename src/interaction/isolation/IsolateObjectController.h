// Shows some structures alone: everything else is hidden and the camera flies to them. Its end brings back the scene as
// it was, the camera included. An isolation that starts while another one runs takes over what that one would bring
// back.
#pragma once

#include "body/model/BodyModelManager.h"
#include "interaction/isolation/SceneBehind.h"

namespace atlas {

class IsolateObjectController final : public IIsolation {
public:
    IsolateObjectController(const ModelObjectList& objects, const IsolateObjectController* running);
    ~IsolateObjectController() override;

    void Isolate(const UIState* uiStateToBeChanged, std::function<void()> onFinished,
                 bool dontUsePreviousPosition) override;
    void Deisolate(std::function<void()> onFinished) override;

private:
    void TakeOver(const IsolateObjectController& running);
    void ShowOpenings(ModelObjectList openings);
    ModelObjectList ShowIsolated();
    void ZoomOnIsolatedObjects(bool wasAlreadyIsolated) const;

    ModelObjectPtr _focus;  // when a single object is isolated
    SharedModelObjects _isolatedObjects;
    ModelObjectList _openings;  // of its bones
    std::shared_ptr<SceneBehind> _behind;
    bool _dontUsePreviousPosition = false;
};

}  // namespace atlas
