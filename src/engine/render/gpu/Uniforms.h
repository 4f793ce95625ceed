// The uniform blocks that change from camera to camera: the camera's own and the placements of all objects.
#pragma once

#include <vector>

#include "engine/render/gpu/CameraValues.h"

namespace engine {

class Uniforms {
public:
    static void SetCamera(const CameraValues& values);

    // Collects placements; equal ones near each other share a place. Upload before using them.
    static void ClearObjects();
    static int AddObject(const Matrix4& localToWorld);
    static void UploadObjects();
    static void UseObject(int object);  // turns front faces round for a mirrored one
    // For a single object that is drawn at once.
    static void SetObject(const Matrix4& localToWorld);
};

}  // namespace engine
