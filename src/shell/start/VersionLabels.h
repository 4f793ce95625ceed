// Labels that say which version of the program this is.
#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace atlas {

// The version with some text around it, on two labels.
class DisplayVersion : public engine::Component {
public:
    std::string Pre;
    std::string Post;

    void OnStart() override;

    BOOST_DESCRIBE_CLASS(DisplayVersion, (engine::Component), (Pre, Post), (), (_text, _richText))

private:
    engine::Ref<engine::Label> _text;
    engine::Ref<engine::Label> _richText;
};

// On the label of its own node: the version, and which build it is, where the build has left a note.
class CurrentVersionLabel : public engine::Component {
public:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(CurrentVersionLabel, (engine::Component), (), (), ())
};

}  // namespace atlas
