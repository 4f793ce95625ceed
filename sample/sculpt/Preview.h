// Draws models into a picture, in soft studio light with ambient occlusion: for looking at one's work.
#pragma once

#include "sculpt/Build.h"

namespace sample {

struct PreviewItem {
    const Model* model;
    bool mirrored = false;
    Vec colour = Vec(0.8f);  // where the model has no textures of its own
    const Picture* albedo = nullptr;
};

struct PreviewStyle {
    int width = 900, height = 1200;
    float yaw = 0, pitch = 0;  // degrees; yaw 0 sees the front, 90 the body's left side
    Box frame;                 // what fills the picture
    int map = -1;              // which of the area maps shows, if any
};

Picture DrawPreview(const std::vector<PreviewItem>& items, const PreviewStyle& style);

}  // namespace sample
