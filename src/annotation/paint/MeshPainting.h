// The paint on one mesh: a picture that lies on its texture coordinates. Dabs are measured on the mesh itself, so they
// are round and of one size however the picture is cut and stretched, and go on over the edge to the next mesh.
#pragma once

#include "annotation/paint/Drawing.h"
#include "engine/rays/MeshHit.h"
#include "engine/render/MeshRenderer.h"

namespace atlas {

class MeshPainting {
public:
    // Null where there is nothing to paint on.
    static std::shared_ptr<MeshPainting> On(const engine::Renderer* renderer);

    // The canvas is as fine as this one, which need not be so on a mesh of another size.
    void SetCanvas(std::shared_ptr<engine::Texture> canvas);
    const std::shared_ptr<engine::Texture>& Canvas() const { return _canvas; }
    const engine::Image& Pixels() const { return _drawing.pixels; }

    float Surface() const { return _surface; }  // in the world
    float SideOfPicture() const;                // if it were a square without gaps

    // What lies around the place and looks the same way.
    void Dab(engine::Vector3 place, engine::Vector3 normal, float radius, engine::Color32 color);
    void Upload();

private:
    struct Triangle {
        engine::Vector3 middle, normal;
        float reach;
    };
    explicit MeshPainting(const engine::MeshRenderer& renderer);
    void Fill(std::size_t triangle, engine::Vector3 place, float radius, engine::Color32 color);

    engine::Ref<engine::Node> _node;
    std::shared_ptr<engine::Mesh> _mesh;
    std::vector<unsigned> _corners;
    std::vector<Triangle> _triangles;
    float _surface = 0, _onPicture = 0;
    Drawing _drawing;
    std::shared_ptr<engine::Texture> _canvas;
};

// That of the mesh, also where a two-sided one was hit from within.
engine::Vector3 MeshNormalAt(const engine::MeshHit& hit);

}  // namespace atlas
