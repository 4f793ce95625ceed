// A material as the GPU has it: its values in a buffer, its program, its render state.
#pragma once

#include <memory>
#include <vector>

#include "engine/render/gpu/DraftTriangles.h"
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/Recipe.h"

namespace engine {

class GpuMesh;
class Material;
class Texture;

// A draft does without normal maps; a coarse one shades one-sided surfaces at their vertices only. Worn draws nothing,
// and tells what the material makes of each vertex.
enum class Shading { Whole, Draft, Coarse, Worn };

class MaterialState {
public:
    // Makes everything ready to draw in this material and returns its program. `covered` is the second drawing of
    // shaders that have one.
    static unsigned Use(const Material& material, bool covered = false);
    // A sub-mesh in the material; the object's place is set.
    static void Draw(const Material& material, const GpuMesh& mesh, int part, int level = 0);
    static void DrawPicked(const Material& material, const GpuMesh& mesh, DraftTriangles::Range triangles);
    // Counts for all materials from now on.
    // What is drawn between these is one thing to whatever tints each pixel once.
    static void BeginOneThing();
    static void EndOneThing();
    static void SetLights(int count, bool withShadows);
    static void SetShading(Shading shading);
    static const DrawState& StateOf(const Material& material);
    // Has the pictures decoded that it is going to bind. False when none is left to be decoded.
    static bool ReadAhead(const Material& material);
    // Whether coarse shading works out its colours at the vertices only.
    static bool CanBeCoarse(const Material& material);
    // How many pixels its largest picture of colours has.
    static std::int64_t LargestColors(const Material& material);
    static std::uint64_t VersionOfPictures(const Material& material);  // the newest one's
    // Unlike the material's version, this is the same again when its values are.
    static void AddLook(Recipe& recipe, const Material& material);

private:
    static MaterialState& Of(const Material& material);  // up to date
    void Refresh(const Material& material);
    void Upload(const std::vector<std::uint8_t>& values);
    static void BindTextures(const Material& material);
    static std::vector<std::uint8_t> Pack(const Material& material);

    std::uint64_t _version = 0;
    std::uint64_t _keywords = 0;
    std::size_t _valuesHash = 0;
    DrawState _drawState;
    bool _hasGlobals = false;
    std::vector<std::uint8_t> _values;  // as they are on the GPU
    GpuObject _buffer;
};

}  // namespace engine
