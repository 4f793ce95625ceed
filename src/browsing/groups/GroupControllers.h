// The pages of the info panel that list the group of the selected structure, one for each body system. A page opens and
// closes; the table on its node does the rest.
#pragma once

#include "engine/scene/Component.h"
#include "pages/IControllerContentPanel.h"

namespace atlas {

class GroupTableViewController;

class GroupController : public engine::Component, public IControllerContentPanel {
public:
    // Throws when it is given a callback: the page is ready at once.
    void Show(const ModelObjectPtr& modelObject, const std::shared_ptr<AbstractObjectContent>& selectedContent,
              std::function<void()> onCompletionFinished) override;
    void Select(const ModelObjectPtr& modelObject) override;
    // Throws for a part: those of bones have pages of their own. None comes from a tap on a structure that is drawn
    // with all its parts.
    void Select(const PartOnSide& picked, bool isClickedByUser) override;
    void Close(bool deactivatePanel) override;

    BOOST_DESCRIBE_CLASS(GroupController, (engine::Component), (), (), ())

protected:
    GroupTableViewController& Table() const;
    void SendUsageEvent(const ModelObject& modelObject) const;

private:
    bool _isShown = false;
};

using VenousGroupController = GroupController;
using ArterialGroupController = GroupController;
using NervousGroupController = GroupController;
using CNSGroupController = GroupController;
using EndocrynGroupController = GroupController;
using DigestiveGroupController = GroupController;
using UrogenitalGroupController = GroupController;
using RespiratoryGroupController = GroupController;
using MuscleGroupController = GroupController;

// Changes how structures are drawn, so on phones it rests while nobody sees it.
class GeneralGroupController : public GroupController {
public:
    using GroupController::Select;
    void Select(const ModelObjectPtr& modelObject) override;

    BOOST_DESCRIBE_CLASS(GeneralGroupController, (GroupController), (), (), ())
};

// Reports every structure that it shows, and its toggles know only the colours that they have given.
class ConnectiveJointController : public GroupController {
public:
    using GroupController::Select;
    void Select(const ModelObjectPtr& modelObject) override;
    void Close(bool deactivatePanel) override;

    BOOST_DESCRIBE_CLASS(ConnectiveJointController, (GroupController), (), (), ())
};

}  // namespace atlas
