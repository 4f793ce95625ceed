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
    engine::Vector2 label;       // at least
    bool hasColumns;             // of labels, beside the picture; else they stand all around it
    float margin;                // between the picture and its labels
    std::size_t mostLabels;      // unless more are coloured
    // Of the picture between the same labels, on lower and higher screens.
    float leastScale = 1, mostScale = 1;
};

class PosterLabels {
public:
    static constexpr float Gap = 4;  // between labels

    PosterLabels(const Poster& poster, const View& view, const Page& page);

    std::vector<atlas::Bookmark::LabelState> States() const;
    // What cannot be seen, or has no place for its label.
    const std::vector<std::string>& LeftOut() const { return _leftOut; }

    bool CoverTheBody() const;
    // Of labels all around the picture: which are in each other's way or left out, then what makes them hard to read.
    const atlas::LabelArrangement::Tangle& TangleAround() const { return _tangleAround; }

private:
    struct Mark {
        std::string text;
        atlas::ModelObjectPtr structure;
        engine::Vector3 point;
        engine::Vector2 place;
        float thickness = 0;   // of the structure there
        float remoteness = 0;  // from the middle of what is seen of the structure
        float clearWay = 0;    // to the nearest structure that could be meant instead
        float room = 0;        // to the edges of its structure, and to others like it
    };
    using Marks = std::vector<Mark>;

    struct Spot {
        engine::Rect box;
        float covered;  // the share that lies over the body
    };
    // One label's place and what it points at there.
    struct Way {
        atlas::LabelArrangement::Place place;
        const Mark* mark;
        float cost;
    };

    struct Sight {
        int label = -1;       // its number among those of the poster; none: -1
        float thickness = 0;  // of the structure; without one: 0
    };

    float ClearWayAround(const Mark& mark) const;
    Marks PlacesSeen(const Poster::Label& label) const;
    Marks OnTrunks(Marks seen) const;
    Marks InPlainView(Marks seen) const;
    Marks FindMarks(const Poster::Label& label) const;
    // How much of its line lies over what other labels speak of, in steps of a few units.
    int StepsOverOthers(const Mark& mark, const engine::Rect& box) const;
    const Sight& SeenAt(engine::Vector2 place) const;
    float ThicknessOf(const std::string& id) const;
    // Points that all but touch count as a long line does, and so do lines over what other labels speak of.
    atlas::LabelArrangement::Tangle Tangle() const;
    bool HasMeetings() const { return Tangle().meetings > 0; }
    bool Try(const std::function<void()>& change);
    void ArrangeInColumns(const std::vector<Marks>& choices);
    void Arrange();
    void ArrangeBeside(std::size_t first);

    // --- LabelsAround.cpp ---
    void ArrangeAround(const std::vector<Marks>& choices);
    std::vector<Spot> FreeSpots(engine::Vector2 size) const;
    std::vector<Way> WaysOf(const Marks& marks, std::size_t label) const;
    float CostOfTwo(const atlas::LabelArrangement::Place& one, const atlas::LabelArrangement::Place& other) const;

    const Poster& _poster;
    const View& _view;
    const Page& _page;
    Marks _marks;
    atlas::LabelArrangement::Places _places;
    std::vector<std::string> _leftOut;
    atlas::LabelArrangement::Tangle _tangleAround;
    std::map<std::string, int> _labelOf;  // by the ids of structures
    // Each is asked for many times.
    mutable std::map<std::pair<int, int>, Sight> _seen;  // by places
    mutable std::map<std::string, float> _thickness;     // by the ids of structures
};

}  // namespace sample
