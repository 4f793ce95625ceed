// Muscles that are shown see-through around a bone, and let taps through to it, until they get their looks back.
#pragma once

#include "body/looks/PassingView.h"

namespace atlas {

class FadedMuscles : public engine::Object {
public:
    void Fade(const ModelObjectPtr& muscle);
    // The one on the bone's side; for a bone in the middle those of both sides.
    void ShowMuscles(const ModelObject& bone, const std::string& muscleId);
    void HideVisibleMuscles();

private:
    PassingView _view;
    ModelObjectList _muscles;
};

}  // namespace atlas
