// Sets up a teaching scene in the running program, and finds the places of camera and labels for each screen.
#pragma once

#include "Poster.h"
#include "View.h"
#include "common/saved/Bookmark.h"

namespace sample {

struct Page;

class Staging {
public:
    // Throws std::runtime_error for a pattern that names no structure.
    explicit Staging(const Poster& poster);

    atlas::Bookmark For(bool isPhone) const;
    engine::Image Preview() const;
    engine::Image OnSheet() const;  // larger and upright
    engine::Image CutOut() const;   // square, on nothing

private:
    void ChooseStructures();
    void Frame(const engine::Node& mesh);
    View Face(const Page& page) const;
    Page ClearOfLabels(const Page& page) const;
    Page AmongLabels(const Page& page) const;
    atlas::Bookmark On(const Page& page) const;
    engine::Image Draw(const Page& page) const;

    const Poster& _poster;
    atlas::Bookmark _scene;                // without pose and labels
    engine::Quaternion _rotation;          // of the body, seen from straight before it
    std::vector<engine::Vector3> _framed;  // points in the body
};

}  // namespace sample
