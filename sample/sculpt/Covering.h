// What a sheet shows of the structures that it covers: they shine through it, and come out at its border.
#pragma once

#include "sculpt/Shape.h"
#include "sculpt/Solid.h"

namespace sample {

class Covering {
public:
    // `mesh` is the sheet's.
    Covering(const Shape& sheet, const Mesh& mesh);
    // Changes the colour and the light of a place of the sheet.
    void Dress(Vec p, Vec normal, const FieldNode& sheet, Vec& colour, Vec& light) const;

private:
    struct Covered {
        const Shape* shape;
        Vec There(Vec p) const { return shape->IsPaired() && p.x < 0 ? Mirror(p) : p; }
        float DistanceTo(Vec p) const { return shape->Model()(There(p)); }
    };
    static std::vector<Covered> Named(const std::vector<std::string>& ids);
    // How far the nearest one is, on a grid so wide that only soft forms are left.
    static Field SoftDistance(const std::vector<Covered>& covered, float farthest, const Box& around, float cell);
    static Vec ColourOf(const std::vector<Covered>& covered, Vec p, Vec normal);
    void FindBorder(const Mesh& mesh);

    const Veil& _veil;
    float _feathers;
    std::vector<Covered> _beneath, _over;
    Field _depth, _ground;
    std::optional<Solid> _border;
};

}  // namespace sample
