// A slide from the desk that a phone has arranged in its own way. The desk gets it back as it was there, with what was
// added on the phone where that lies in the scene. Labels make way for those that were there before.
#pragma once

#include <optional>

#include "annotation/Slide.h"

namespace atlas {

class WideSlide {
public:
    explicit WideSlide(const Slide& slide) : _window(slide.window), _places(slide.places) {}
    // With the labels and pictures that have come from this file.
    static std::optional<WideSlide> Of(const Bookmark& bookmark);
    Bookmark::StoredSlide Stored(engine::Vector3 phone) const;  // whose camera stands there

    // The phone has its own slide now: `scene` leads to it, and the camera has lasted elsewhere before.
    void Leave(const SlideMap& scene, const SceneSetup& before, const SceneSetup& now);
    void Add(ArrangedPanel& note, const CanvasPlace& onPhone);
    void Follow(ArrangedPanel& note, const CanvasPlace& onPhone);  // if it was added there
    void KeepSize(ArrangedPanel& note);
    void Remove(const ArrangedPanel& note);

private:
    // To where the desk has the camera while that of the phone stands there.
    engine::Vector3 CameraWayFrom(engine::Vector3 phone) const;
    CanvasPlace PlaceOf(const ArrangedPanel& note) const;
    class Desk;
    void SetAdded();
    engine::Rect BoxOf(const ArrangedPanel& label, const CanvasPlace& place) const;
    std::vector<engine::Rect> LabelsBeside(const ArrangedPanel& label) const;
    CanvasPlace BesideOthers(const ArrangedPanel& label, CanvasPlace place, bool isNew) const;

    SlideWindow _window;
    ByNote<CanvasPlace> _places;
    ByNote<CanvasPlace> _added;     // by their places on the phone
    SlideMap _scene;                // from here to the slide of the phone
    engine::Vector3 _phone{0};      // where its camera stood
    engine::Vector3 _cameraWay{0};  // from there
    engine::Vector2 _lensWay{0};
};

}  // namespace atlas
