// The labels of a poster on one kind of screen: what they point at, and where they stand.
#pragma once

#include "View.h"
#include "annotation/labels/LabelArrangement.h"
#include "common/saved/Bookmark.h"

namespace sample {

// What a screen has room for, clear of the first screen's panels, in canvas units from its middle.
struct Page {
    float width, height;         // of the screen
    engine::Rect picture, room;  // without and with labels
    engine::Vector2 label;
    float margin;  // between the picture and its labels
    bool hasRows;  // of labels, above and below the picture; else it has columns beside it
    std::size_t mostLabels;
};

class PosterLabels {
public:
    PosterLabels(const Poster& poster, const View& view, const Page& page);

    std::vector<atlas::Bookmark::LabelState> States() const;
    // What cannot be seen, or has no place for its label.
    const std::vector<std::string>& LeftOut() const { return _leftOut; }

    bool CoverTheBody() const;

private:
    struct Mark {
        std::string text;
        atlas::ModelObjectPtr structure;
        engine::Vector3 point;
        engine::Vector2 place;
        float remoteness = 0;  // from the middle of what is seen of the structure
        float clearWay = 0;    // to the nearest structure that could be meant instead
        float room = 0;        // to the edges of its structure, and to others like it
    };
    using Marks = std::vector<Mark>;

    struct Sight {
        int label = -1;       // its number among those of the poster; none: -1
        float thickness = 0;  // of the structure; without one: 0
    };

    float ClearWayAround(const Mark& mark) const;
    Marks PlacesSeen(const Poster::Label& label) const;
    Marks InPlainView(Marks seen) const;
    Marks FindMarks(const Poster::Label& label) const;
    // How much of its line lies over what other labels speak of, in steps of a few units.
    int StepsOverOthers(const atlas::LabelArrangement::Place& place) const;
    const Sight& SeenAt(engine::Vector2 place) const;
    float ThicknessOf(const std::string& id) const;
    // Points that all but touch count as a long line does, and so do lines over what other labels speak of.
    atlas::LabelArrangement::Tangle Tangle() const;
    bool HasMeetings() const { return Tangle().meetings > 0; }
    bool Try(const std::function<void()>& change);
    void Arrange();
    void ArrangeBeside(std::size_t first);

    const Poster& _poster;
    const View& _view;
    const Page& _page;
    Marks _marks;
    atlas::LabelArrangement::Places _places;
    std::vector<std::string> _leftOut;
    std::map<std::string, int> _labelOf;  // by the ids of structures
    // Each is asked for many times.
    mutable std::map<std::pair<int, int>, Sight> _seen;  // by places
    mutable std::map<std::string, float> _thickness;     // by the ids of structures
};

}  // namespace sample
