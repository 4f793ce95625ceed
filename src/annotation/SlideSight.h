// What a slide shows of the body. In another window, its labels, pictures and cards take another share of the picture,
// and that has another shape: the camera then goes back and aside, just as far as it takes to show as much.
#pragma once

#include <vector>

#include "annotation/Slide.h"

namespace atlas {

class SlideSight {
public:
    // Those that are shown, in canvas units from the middle.
    using Notes = ByNote<engine::Rect>;

    enum class What { Everything, Points };  // of these, only what the labels point at

    // While the camera stands where the slide has it.
    SlideSight(const SlideWindow& slide, const Notes& notes, What what = What::Everything);
    // Of the labels that this window has, what they point at beyond its picture is left there.
    void LeaveOutside(const SlideView& window);
    // From where it stands, as far as it takes. Whether no more lines meet what belongs to other labels than on the
    // slide.
    bool MoveCamera(const Notes& notes);

private:
    class View;
    struct Step;
    // To the right of the middle of the picture, above it, and away from the camera. The first two, divided by the
    // third, are in halves of the picture's height.
    using Place = engine::Vector3;
    struct Seen {
        engine::Vector3 inWorld;
        Place place{0};  // from where the camera stands
    };
    struct Mark {
        const ArrangedPanel* label;
        Seen seen;
        static constexpr int Covered = 2;  // by a card, a label or a picture, but still in the picture
        int hidden = 0;                    // 1: it touches something, and more than `Covered` when it is cut off
        bool isRightOfLabel = false;
    };
    // A structure that a label names.
    struct Part {
        std::vector<Seen> places;
        float hiddenShare;
    };

    void MeasureFromCamera();
    void LookAround(engine::Vector2 most);
    engine::Vector2 OnCanvas(const View& view, Place place, const Step& step) const;
    float HiddenShare(const View& view, const std::vector<Seen>& places, const Step& step) const;
    float CutOffShare(const View& view, const Step& step) const;
    float Loss(const View& view, const Step& step) const;
    int MeetingsOfLines(const View& view, const Step& step) const;
    int ChangedSides(const View& view, const Step& step) const;
    Step Nearest(const View& view) const;
    void Take(const Step& step) const;

    What _what;
    std::vector<Mark> _marks;
    std::map<const void*, Part> _parts;
    std::vector<Seen> _body;
    float _distance = 0;  // of what the labels name
    int _meetings = 0;    // of their lines
};

}  // namespace atlas
