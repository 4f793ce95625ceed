// Paints a side of the orientation cube with its name in the user's language, as large as fits.
#pragma once

#include <string>

#include "common/LocalizationManager.h"
#include "engine/scene/Component.h"

namespace atlas {

class CubeSideCaption : public engine::Component, public ILocalizable {
public:
    void Localize() override;

    void OnStart() override;
    void OnUpdate() override;  // its name stands upright, however the cube is turned
    void OnDestroyed() override;

    BOOST_DESCRIBE_CLASS(CubeSideCaption, (engine::Component), (), (), (_text, _key, _face, _edge))

private:
    std::string _text;  // where the key has none
    std::string _key;
    engine::Color _face;
    engine::Color _edge;
};

}  // namespace atlas
