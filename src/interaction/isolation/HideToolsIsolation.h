// Keeps labels, help lines and inserted pictures out of the way: while structures are isolated, while the learning
// panel is open, and while the user has hidden them by a key. A panel that edits them shows them until it closes.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

class UIState;

class HideToolsIsolation : public engine::Component {
public:
    static HideToolsIsolation* Instance();  // null before it is initialised

    void Initialize();
    void ShowTools();
    void HideTools();
    bool AreHidden() const { return _isHidden; }  // by the user, and for good
    bool AreSeen() const { return _areSeen; }
    static void ShowNewOne();             // what is made while they are hidden brings them back
    engine::Event<bool> OnHiddenChanged;  // by the user

    BOOST_DESCRIBE_CLASS(HideToolsIsolation, (engine::Component), (ShowTools, HideTools), (),
                         (_labelsContainer, _HelpLinesContainer, _imagesContainer))

private:
    void SetHidden(bool isHidden);
    bool IsHiddenNow() const { return _isHidden && !_isShownForUse; }
    void OnKey();
    void UpdateState(const UIState& state);

    bool _areSeen = true;
    bool _isHidden = false;       // by the key
    bool _areInUse = false;       // by a panel that edits them
    bool _isShownForUse = false;  // until that closes, or the key hides them again
    engine::Ref<engine::Node> _labelsContainer;
    engine::Ref<engine::Node> _HelpLinesContainer;
    engine::Ref<engine::Node> _imagesContainer;
};

}  // namespace atlas
