// The shapes of the body that was made last. They are kept beside it, so that the examination can tell what has moved,
// and measures a single structure among all the others without building them.
#pragma once

#include <filesystem>

#include "sculpt/Build.h"

namespace sample {

struct KeptShape {
    struct Mark {
        Vec at;
        float distance;  // of the shape's field there
    };
    Model model;  // its triangles alone
    std::vector<Mark> marks;
};

void KeepBody(const std::vector<Model>& models, const std::filesystem::path& out);
// By structure; empty if none was kept.
std::map<std::string, KeptShape> ReadKeptBody(const std::filesystem::path& out);

// How far the shape's surface lies from where it was, without building it.
Difference MovedSince(const KeptShape& kept);
// The same for one that has been built.
Difference MovedSince(const KeptShape& kept, const Model& now);

}  // namespace sample
