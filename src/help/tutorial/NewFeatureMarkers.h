// Badges beside a button or a toggle that is new in the running version. The first use of it explains it, and ends the
// badge for good.
#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace engine {
class Button;
class Toggle;
}  // namespace engine

namespace atlas {

class NewFeatureMarker : public engine::Component {
public:
    // Also in every other version than its own.
    bool CheckIfAlreadySeen() const;
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(NewFeatureMarker, (engine::Component), (), (_version, _featureName, _text), ())

protected:
    virtual void Listen() = 0;
    void OnUsed(const std::string& explanation);

    std::string _version;
    std::string _featureName;
    std::string _text;  // the key of the explanation

private:
    bool _wasUsed = false;
};

class NewFeatureButton : public NewFeatureMarker {
public:
    void OnTargetButtonClick();

    BOOST_DESCRIBE_CLASS(NewFeatureButton, (NewFeatureMarker), (), (), (_targetButton))

private:
    void Listen() override;

    engine::Ref<engine::Button> _targetButton;
};

class NewFeatureToggle : public NewFeatureMarker {
public:
    void OnTargetToggleClick(bool isOn);

    BOOST_DESCRIBE_CLASS(NewFeatureToggle, (NewFeatureMarker), (), (), (_targetToggle))

private:
    void Listen() override;

    engine::Ref<engine::Toggle> _targetToggle;
};

}  // namespace atlas
