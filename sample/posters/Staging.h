// Sets up a teaching scene in the running program, and finds the places of camera and labels for each screen.
#pragma once

#include "Poster.h"
#include "common/saved/Bookmark.h"
#include "state/ModelObjects.h"

namespace sample {

class Staging {
public:
    // Throws std::runtime_error for a pattern that names no structure.
    explicit Staging(const Poster& poster);

    atlas::Bookmark For(bool isPhone) const;
    engine::Image Preview() const;

private:
    struct View;
    struct Mark;

    void ChooseStructures();
    View Frame(float screenHeight, const engine::Rect& box) const;
    float RoomAround(const Mark& mark, const View& view) const;
    std::optional<Mark> FindMark(const Poster::Label& label, const View& view) const;
    static std::vector<atlas::Bookmark::LabelState> Arrange(std::vector<Mark> marks, const View& view, bool isPhone);

    const Poster& _poster;
    atlas::Bookmark _scene;                // without camera and labels
    std::vector<engine::Vector3> _framed;  // points in the world
};

}  // namespace sample
