// One teaching scene as posters.txt describes it.
#pragma once

#include "engine/base/Maths.h"
#include "engine/io/Files.h"

namespace sample {

// Ids of structures; `*`, `?` and `[...]` as in file names.
using Patterns = std::vector<std::string>;

struct Poster {
    struct Label {
        std::string pattern;
        std::string text;  // empty: the name of the structure
        bool colours = false;
    };

    std::string id, title, description, folder;
    engine::Vector2 view{0};  // degrees: towards the body's left side, and upwards
    bool isMale = false;
    std::vector<Label> labels;
    Patterns shown;   // the labelled ones too
    Patterns faded;   // the others are seen through these
    Patterns framed;  // what fills the picture
};

// Throws std::runtime_error with the line that is wrong.
std::vector<Poster> ReadPosters(const engine::Path& file);

}  // namespace sample
