/*
 * Treats a slide's canvas as a flat sheet in the world, at a given distance before the camera. The
 * constructor fixes the sheet from the camera as it stands then; PlacesBelow puts pictures on it,
 * and SeenIn projects it through the camera as it stands later, to tell how far it has shifted and
 * grown.
 */
#include "annotation/pictures/GroundOfPictures.h"

#include "annotation/ArrangedPanel.h"
#include "engine/render/Camera.h"

namespace atlas {

using engine::Vector2;
using engine::Vector3;

GroundOfPictures::GroundOfPictures(const SlideWindow& slide, float distance) : _slide(slide) {
    const engine::Camera& camera = *GlobalState::MainCamera();
    _middle = camera.ViewportToWorld({0.5f, 0.5f, distance});
    // Middle to top is half the canvas, hence the doubling: with a height of 1000, the distance is
    // divided by 500. The right axis takes the same length, so units are square.
    _up = (camera.ViewportToWorld({0.5f, 1, distance}) - _middle) * 2.0f / slide.canvas.y;
    _right = camera.GetNode()->RightAxis() * glm::length(_up);
}

Vector3 GroundOfPictures::Below(Vector2 place) const { return _middle + _right * place.x + _up * place.y; }

std::vector<Vector3> GroundOfPictures::PlacesBelow(const SlideView& slide) const {
    const Vector2 half = _slide.canvas / 2.0f;
    std::vector<Vector3> places;
    // Two opposite corners stand for each picture, pulled back to the canvas edge where they stick
    // out.
    for (const auto& [note, own] : slide.places)
        if (note->GoesWithScene())
            for (const float side : {-0.5f, 0.5f})
                places.push_back(Below(glm::clamp(own.position + side * own.size, -half, half)));
    return places;
}

SlideMap GroundOfPictures::SeenIn(const SlideWindow& window) const {
    const auto onCanvas = [&](Vector2 place) {
        return (Vector2(GlobalState::MainCamera()->WorldToViewport(Below(place))) - 0.5f) * window.canvas;
    };
    const Vector2 middle = onCanvas(Vector2(0)), top = onCanvas({0, _slide.canvas.y / 2});
    // If the upper half of a canvas 1000 high now covers 250 units, the scale is 250 * 2 / 1000 =
    // 0.5.
    return {.scale = (top.y - middle.y) * 2 / _slide.canvas.y, .way = middle};
}

}  // namespace atlas
