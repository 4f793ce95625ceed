/*
 * Lists the texels that a mesh's triangles cover in a texture, each with its place on the surface
 * and its normal map's axes, and later spreads painted texels over the empty ones around them.
 * TexelsOf visits the triangles in texture space and asks BumpAxes for every texel it keeps. Pad
 * takes such a list as its record of what is painted, so the list must be made for the picture's
 * own size.
 */
#include "sculpt/Texels.h"

#include <cmath>
#include <utility>

namespace sample {

std::vector<Texel> TexelsOf(const Mesh& mesh, int width, int height) {
    std::vector<Texel> out;
    // The first triangle to reach a texel keeps it, so no texel is listed twice.
    std::vector<char> seen(size_t(width) * size_t(height));
    const auto add = [&](size_t t, int x, int y, float a, float b, float c) {
        if (std::exchange(seen[size_t(y * width + x)], 1)) return;
        const auto mix = [&](const std::vector<Vec>& of) {
            return of[mesh.indices[t]] * a + of[mesh.indices[t + 1]] * b + of[mesh.indices[t + 2]] * c;
        };
        const Mat axes = BumpAxes(mesh, &mesh.indices[t], {a, b, c});
        out.push_back({x, y, t / 3, mix(mesh.positions), axes, axes[2]});
    };
    std::vector<std::pair<size_t, Vec2>> slivers;  // lie between the texels' centres
    for (size_t t = 0; t < mesh.indices.size(); t += 3) {
        Vec2 q[3];
        // The half puts texel centres on whole numbers: at a width of 4, u = 0.625 becomes 2.5 -
        // 0.5 = 2, the middle of column 2.
        for (size_t k = 0; k < 3; ++k) q[k] = mesh.uvs[mesh.indices[t + k]] * Vec2(float(width), float(height)) - 0.5f;
        const Vec2 e1 = q[1] - q[0], e2 = q[2] - q[0];
        const float det = e1.x * e2.y - e1.y * e2.x;
        const Vec2 low = glm::min(q[0], glm::min(q[1], q[2])), high = glm::max(q[0], glm::max(q[1], q[2]));
        bool covers = false;
        for (int y = std::max(int(std::ceil(low.y - 0.5f)), 0); y <= std::min(int(high.y + 0.5f), height - 1); ++y)
            for (int x = std::max(int(std::ceil(low.x - 0.5f)), 0); x <= std::min(int(high.x + 0.5f), width - 1); ++x) {
                if (std::abs(det) < 1e-9f) continue;
                const Vec2 d = Vec2(float(x), float(y)) - q[0];
                const float b = (d.x * e2.y - d.y * e2.x) / det, c = (e1.x * d.y - e1.y * d.x) / det, a = 1 - b - c;
                // The slight tolerance keeps a centre on a shared edge from being lost to both
                // triangles through rounding; `seen` settles who gets it.
                if (std::min({a, b, c}) < -1e-4f) continue;
                covers = true;
                add(t, x, y, a, b, c);
            }
        if (!covers) slivers.emplace_back(t, (q[0] + q[1] + q[2]) / 3.f);
    }
    // Slivers come last, so that they take the texel nearest their middle only if it is still
    // free.
    for (const auto& [t, middle] : slivers)
        add(t, std::clamp(int(std::lround(middle.x)), 0, width - 1),
            std::clamp(int(std::lround(middle.y)), 0, height - 1), 1 / 3.f, 1 / 3.f, 1 / 3.f);
    return out;
}

void Pad(Picture& picture, const std::vector<Texel>& texels) {
    constexpr int Rounds = 6;  // texels that every chart is continued by
    const int w = picture.width, h = picture.height;
    std::vector<char> painted(size_t(w) * size_t(h));
    for (const Texel& t : texels) painted[size_t(t.y * w + t.x)] = 1;
    for (int round = 0; round < Rounds; ++round) {
        // New marks are kept apart from the old ones, so a chart grows by just one texel a round,
        // whatever the direction of the scan.
        std::vector<char> next = painted;
        for (int y = 0; y < h; ++y)
            for (int x = 0; x < w; ++x) {
                if (painted[size_t(y * w + x)]) continue;
                for (const auto& [dx, dy] :
                     {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}}) {
                    const int nx = x + dx, ny = y + dy;
                    if (nx < 0 || ny < 0 || nx >= w || ny >= h || !painted[size_t(ny * w + nx)]) continue;
                    std::copy_n(picture.At(nx, ny), picture.channels, picture.At(x, y));
                    next[size_t(y * w + x)] = 1;
                    break;
                }
            }
        painted.swap(next);
    }
}

Mat BumpAxes(const Mesh& mesh, const uint32_t corners[3], Vec weights) {
    const auto mix = [&](const auto& of) {
        return Vec(of[corners[0]]) * weights.x + Vec(of[corners[1]]) * weights.y + Vec(of[corners[2]]) * weights.z;
    };
    const Vec normal = glm::normalize(mix(mesh.normals)), along = mix(mesh.tangents);
    // Mixing can tilt the tangent towards the normal, so that part is taken out. The two must not
    // be parallel, or nothing is left to normalise.
    const Vec tangent = glm::normalize(along - normal * glm::dot(normal, along));
    return Mat(tangent, glm::cross(normal, tangent), normal);
}

}  // namespace sample
