// The shapes of the body that was made last. They are kept beside it, so that the examination can tell what has moved
// and measures a single structure among all the others without building them, and so that some can be made anew alone.
#pragma once

#include <filesystem>

#include "sculpt/Build.h"

namespace sample {

struct KeptShape {
    struct Mark {
        Vec at;
        float distance;  // of the shape's field there
    };
    Model model;  // its mesh, without pictures
    std::vector<Mark> marks;
};

using KeptBody = std::map<std::string, KeptShape>;

// Those in `unchanged` are kept as they are.
void KeepBody(const std::vector<Model>& models, const KeptBody& unchanged, const std::filesystem::path& out);
// By structure; empty if none was kept.
KeptBody ReadKeptBody(const std::filesystem::path& out);

// Only what is not kept is built.
std::vector<Model> BuildAllBut(const KeptBody& kept, const std::vector<BuildOrder>& orders, bool progress);

// How far the shape's surface lies from where it was, without building it.
Difference MovedSince(const KeptShape& kept);
// The same for one that has been built.
Difference MovedSince(const KeptShape& kept, const Model& now);

}  // namespace sample
