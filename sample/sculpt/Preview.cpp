/*
 * Rasterises the models on the processor, twice: once from the viewer with normals and colours,
 * and once from the lamp with depths alone. DrawPreview then lights each drawn pixel from these
 * two canvases, with shadows looked up in the lamp's depths and ambient occlusion taken from the
 * viewer's. Both passes must be finished before the lighting starts, as it reads neighbouring
 * pixels. The light is reckoned in linear values at twice the size along each side, then averaged
 * down and brought back to display values.
 */
#include "sculpt/Preview.h"

#include <cmath>

#include "sculpt/Parallel.h"

namespace sample {
namespace {

constexpr int Over = 2;  // pixels drawn for each one shown, along each side

struct View {
    Vec right, up, back;  // back points towards the viewer
    Vec centre;
    float scale;  // pixels to a centimetre
    int width, height;
    // Gives x and y in pixels, with y growing downwards, but z in centimetres towards the viewer.
    // So a larger z is nearer.
    Vec ToScreen(Vec p) const {
        const Vec q = p - centre;
        return {float(width) * 0.5f + glm::dot(q, right) * scale, float(height) * 0.5f - glm::dot(q, up) * scale,
                glm::dot(q, back)};
    }
};

// With yaw and pitch 0, `back` is +z, `right` is +x and `up` is +y. The smaller of the two scales
// wins, so that the whole frame fits both ways; a `margin` below 1 leaves a border.
View MakeView(float yaw, float pitch, const Box& frame, int width, int height, float margin) {
    const float a = glm::radians(yaw), b = glm::radians(pitch);
    View v;
    v.back = Vec(std::sin(a) * std::cos(b), std::sin(b), std::cos(a) * std::cos(b));
    v.right = Vec(std::cos(a), 0, -std::sin(a));
    v.up = glm::cross(v.back, v.right);
    v.centre = frame.Centre(), v.width = width, v.height = height;
    const Vec half = frame.Size() * 0.5f;
    // Half the extent of the box along a direction. The small addition keeps a flat box from
    // causing a division by zero.
    const auto reach = [&](Vec d) { return glm::dot(glm::abs(d), half) + 1e-3f; };
    v.scale = std::min(float(width) * 0.5f / reach(v.right), float(height) * 0.5f / reach(v.up)) * margin;
    return v;
}

// Depth starts at -1e9, which stands for nothing drawn; later code tests for it with -1e8.
// `normal` and `colour` stay empty unless the caller sizes them.
struct Canvas {
    View view;
    std::vector<float> depth;
    std::vector<Vec> normal, colour;
    explicit Canvas(const View& v) : view(v), depth(size_t(v.width) * size_t(v.height), -1e9f) {}
};

// Blends the four texels around the place. Their centres lie at halves, hence the 0.5: with a
// width of 4, u = 0.5 gives x = 1.5, which is texels 1 and 2 in equal parts. Places beyond the
// border take the border's colour.
Vec Sample(const Picture& p, Vec2 uv) {
    const float x = std::clamp(uv.x * float(p.width) - 0.5f, 0.f, float(p.width - 1)),
                y = std::clamp(uv.y * float(p.height) - 0.5f, 0.f, float(p.height - 1));
    const int i = std::min(int(x), std::max(p.width - 2, 0)), j = std::min(int(y), std::max(p.height - 2, 0));
    const float f = x - float(i), g = y - float(j);
    const int i1 = std::min(i + 1, p.width - 1), j1 = std::min(j + 1, p.height - 1);
    return glm::mix(glm::mix(p.Get(i, j), p.Get(i1, j), f), glm::mix(p.Get(i, j1), p.Get(i1, j1), f), g);
}

// Doesn't blend, so that neighbouring colours of an area map don't mix into one that stands for
// neither.
Vec Nearest(const Picture& p, Vec2 uv) {
    return p.Get(std::clamp(int(uv.x * float(p.width)), 0, p.width - 1),
                 std::clamp(int(uv.y * float(p.height)), 0, p.height - 1));
}

// Where there is no area the form is still to be seen.
Vec Bare(Vec colour) { return colour == Vec(0) ? Vec(0.97f, 0.96f, 0.93f) : colour; }

// The colour comes from the first of these that exists: the chosen area map, the model's own
// albedo, the item's albedo, the item's plain colour. `w` holds the weights of the corners in the
// order of `v`.
void Shade(Canvas& canvas, size_t pixel, const PreviewItem& item, const uint32_t v[3], Vec w, int map) {
    const Mesh& mesh = item.model->mesh;
    const auto mix = [&](const auto& of) { return of[v[0]] * w.x + of[v[1]] * w.y + of[v[2]] * w.z; };
    Vec n = glm::normalize(mix(mesh.normals));
    const Vec2 uv = mix(mesh.uvs);
    Vec colour = item.colour;
    if (!item.model->normals.Empty()) {
        n = glm::normalize(BumpAxes(mesh, v, w) * (Sample(item.model->normals, uv) * 2.f - 1.f));
    }
    if (map >= 0 && map < int(item.model->maps.size()) && !item.model->maps[size_t(map)].picture.Empty())
        colour = Bare(Nearest(item.model->maps[size_t(map)].picture, uv));
    else if (!item.model->albedo.Empty())
        colour = Sample(item.model->albedo, uv);
    else if (item.albedo)
        colour = Sample(*item.albedo, uv);
    // The mesh itself is never mirrored, so the normal is turned only here, after the normal map
    // was applied in the mesh's own space.
    canvas.normal[pixel] = item.mirrored ? Mirror(n) : n;
    // To linear light; DrawPreview undoes this with the power 1 / 2.2 at the end.
    canvas.colour[pixel] = glm::pow(colour, Vec(2.2f));
}

// Each part of the rows goes through all the items but writes only its own rows, so threads never
// share a pixel and the depth test needs no lock. Without room for normals on the canvas only
// depths are drawn.
void Draw(Canvas& canvas, const std::vector<PreviewItem>& items, int map) {
    const int width = canvas.view.width;
    const bool shading = !canvas.normal.empty();
    InParallel(canvas.view.height, [&](int from, int to) {
        for (const PreviewItem& item : items) {
            const Mesh& mesh = item.model->mesh;
            std::vector<Vec> screen(mesh.positions.size());
            for (size_t i = 0; i < screen.size(); ++i)
                screen[i] = canvas.view.ToScreen(item.mirrored ? Mirror(mesh.positions[i]) : mesh.positions[i]);
            for (size_t t = 0; t < mesh.indices.size(); t += 3) {
                uint32_t v[3] = {mesh.indices[t], mesh.indices[t + 1], mesh.indices[t + 2]};
                // Mirroring reverses the winding; swapping two corners restores it, or the test
                // below would drop the wrong side.
                if (item.mirrored) std::swap(v[1], v[2]);
                const Vec a = screen[v[0]], b = screen[v[1]], c = screen[v[2]];
                const float det = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
                if (det >= 0) continue;  // turned away (rows grow downwards)
                // A pixel counts when its centre is inside. For rows between 2.3 and 4.4 these are
                // 2 and 3, with centres at 2.5 and 3.5. Clamping to `from` and `to` keeps to this
                // thread's part.
                const int y0 = std::max(int(std::ceil(std::min({a.y, b.y, c.y}) - 0.5f)), from),
                          y1 = std::min(int(std::floor(std::max({a.y, b.y, c.y}) - 0.5f)), to - 1);
                const int x0 = std::max(int(std::ceil(std::min({a.x, b.x, c.x}) - 0.5f)), 0),
                          x1 = std::min(int(std::floor(std::max({a.x, b.x, c.x}) - 0.5f)), width - 1);
                for (int y = y0; y <= y1; ++y)
                    for (int x = x0; x <= x1; ++x) {
                        const float px = float(x) + 0.5f - a.x, py = float(y) + 0.5f - a.y;
                        // Weights of the corners, which add up to 1. `det` is below zero here, and
                        // dividing by it makes them positive inside the triangle.
                        const float wb = (px * (c.y - a.y) - py * (c.x - a.x)) / det,
                                    wc = ((b.x - a.x) * py - (b.y - a.y) * px) / det, wa = 1 - wb - wc;
                        if (wa < 0 || wb < 0 || wc < 0) continue;
                        const float z = a.z * wa + b.z * wb + c.z * wc;
                        const size_t pixel = size_t(y) * size_t(width) + size_t(x);
                        // Larger is nearer; at equal depth the one drawn first stays.
                        if (z <= canvas.depth[pixel]) continue;
                        canvas.depth[pixel] = z;
                        if (shading) Shade(canvas, pixel, item, v, Vec(wa, wb, wc), map);
                    }
            }
        }
    });
}

// Share of the sky that a point sees, from the depths around it.
float Openness(const Canvas& canvas, int x, int y, float radius) {
    const int w = canvas.view.width, h = canvas.view.height;
    const size_t at = size_t(y) * size_t(w) + size_t(x);
    const Vec n = canvas.normal[at];
    // The normal in the axes of the view, to compare it with the offsets below, which are in
    // centimetres right, up and towards the viewer.
    const Vec local(glm::dot(n, canvas.view.right), glm::dot(n, canvas.view.up), glm::dot(n, canvas.view.back));
    // Turns the directions by sixteenths of a circle in a pattern over the pixels, so that the few
    // directions show as fine grain and not as bands.
    const float turn = float((x * 7 + y * 13) % 16) * 0.3927f;
    float hidden = 0;
    constexpr int Directions = 8, Steps = 5;
    for (int d = 0; d < Directions; ++d) {
        const float a = turn + float(d) * 6.2831853f / Directions, dx = std::cos(a), dy = std::sin(a);
        float worst = 0;
        for (int s = 1; s <= Steps; ++s) {
            // Steps grow as squares, 1/25, 4/25, 9/25, 16/25 and 1 of the radius, so they lie
            // closest near the point.
            const float r = radius * float(s * s) / float(Steps * Steps);
            const int sx = x + int(dx * r * canvas.view.scale), sy = y - int(dy * r * canvas.view.scale);
            if (sx < 0 || sy < 0 || sx >= w || sy >= h) break;
            const float z = canvas.depth[size_t(sy) * size_t(w) + size_t(sx)] - canvas.depth[at];
            if (z < -1e8f) continue;
            const Vec to(dx * r, dy * r, z);
            // How steeply the neighbour rises above the surface's own plane. The 0.08 taken off
            // keeps nearly flat surroundings from darkening the point.
            const float l = glm::length(to), rise = glm::dot(to, local) / std::max(l, 1e-4f) - 0.08f;
            // Full weight up to one radius of distance, none from two on, so that something far in
            // front casts no dark rim.
            worst = std::max(worst, rise * std::clamp(2 - l / radius, 0.f, 1.f));
        }
        hidden += worst;
    }
    return std::clamp(1 - hidden / Directions * 1.25f, 0.f, 1.f);
}

}  // namespace

Picture DrawPreview(const std::vector<PreviewItem>& items, const PreviewStyle& style) {
    Canvas canvas(MakeView(style.yaw, style.pitch, style.frame, style.width * Over, style.height * Over, 0.94f));
    // Must come before Draw, which shades only where there is room for normals.
    canvas.normal.resize(canvas.depth.size()), canvas.colour.resize(canvas.depth.size());
    Draw(canvas, items, style.map);

    Box all = style.frame;
    const float size = glm::length(style.frame.Size());
    // The lamp stands 38 degrees to the side and 42 higher than the viewer, at most at 80. Its
    // canvas gets no normals, so this pass yields depths alone.
    Canvas lamp(
        MakeView(style.yaw - 38, std::clamp(style.pitch + 42, -80.f, 80.f), all.Grown(size * 0.1f), 2400, 2400, 1));
    Draw(lamp, items, -1);
    const Vec key = lamp.view.back,
              fill = glm::normalize(canvas.view.right * 0.8f + canvas.view.back * 0.6f + canvas.view.up * 0.1f);

    std::vector<Vec> light(canvas.depth.size());
    InParallel(canvas.view.height, [&](int from, int to) {
        for (int y = from; y < to; ++y)
            for (int x = 0; x < canvas.view.width; ++x) {
                const size_t i = size_t(y) * size_t(canvas.view.width) + size_t(x);
                const float shade = float(y) / float(canvas.view.height);
                light[i] = glm::mix(Vec(0.80f, 0.82f, 0.84f), Vec(0.58f, 0.60f, 0.63f), shade);
                // Nothing was drawn here, so the backdrop stays.
                if (canvas.depth[i] < -1e8f) continue;
                const Vec n = canvas.normal[i];
                const float sx = (float(x) + 0.5f - float(canvas.view.width) * 0.5f) / canvas.view.scale,
                            sy = -(float(y) + 0.5f - float(canvas.view.height) * 0.5f) / canvas.view.scale;
                // The reverse of ToScreen: from the pixel's centre and its depth back to the place
                // in space.
                const Vec p = canvas.view.centre + canvas.view.right * sx + canvas.view.up * sy +
                              canvas.view.back * canvas.depth[i];
                float lit = 0;
                // Lifted a little off the surface, so that it doesn't shadow itself.
                const Vec q = lamp.view.ToScreen(p + n * (size * 0.004f));
                // Sixteen looks on a spiral, from about 1.6 to 8.7 lamp pixels away, soften the
                // shadow's edge. What falls outside the lamp's picture counts as lit.
                for (int k = 0; k < 16; ++k) {
                    const float a = float(k) * 2.4f + float((x * 5 + y * 3) % 8), r = std::sqrt(float(k) + 0.5f) * 2.2f;
                    const int lx = int(q.x + std::cos(a) * r), ly = int(q.y + std::sin(a) * r);
                    const bool out = lx < 0 || ly < 0 || lx >= lamp.view.width || ly >= lamp.view.height;
                    lit += out || lamp.depth[size_t(ly) * size_t(lamp.view.width) + size_t(lx)] < q.z + size * 0.002f
                               ? 1.f / 16
                               : 0;
                }
                // The wide look finds broad hollows, the narrow one darkens fine creases within
                // them.
                const float open =
                    Openness(canvas, x, y, size * 0.05f) * (0.4f + 0.6f * Openness(canvas, x, y, size * 0.012f));
                const Vec sky = glm::mix(Vec(0.30f, 0.28f, 0.27f), Vec(0.52f, 0.55f, 0.60f), 0.5f + 0.5f * n.y) * open;
                const float diffuse = std::max(glm::dot(n, key), 0.f) * lit;
                const Vec half = glm::normalize(key + canvas.view.back);
                const float shine = std::pow(std::max(glm::dot(n, half), 0.f), 28.f) * 0.07f * lit;
                const Vec sum =
                    canvas.colour[i] * (sky + Vec(1.0f, 0.96f, 0.90f) * diffuse * 0.95f +
                                        Vec(0.16f, 0.18f, 0.21f) * std::max(glm::dot(n, fill), 0.f) * open) +
                    shine;
                const Vec soft = sum / glm::sqrt(1.f + sum * sum * 0.55f);  // keeps bright places from burning out
                // An area map is lit from the viewer's side without the lamp, so that no cast
                // shadow hides an area.
                light[i] =
                    style.map >= 0 ? canvas.colour[i] * (0.3f + 0.7f * open * glm::dot(n, canvas.view.back)) : soft;
            }
    });

    Picture out(style.width, style.height);
    for (int y = 0; y < style.height; ++y)
        for (int x = 0; x < style.width; ++x) {
            // Averages the block of drawn pixels in linear light. Each is cut at 1 first, so that
            // one glaring pixel doesn't outweigh its neighbours.
            Vec sum(0);
            for (int k = 0; k < Over * Over; ++k)
                sum += glm::min(
                    light[size_t(y * Over + k / Over) * size_t(canvas.view.width) + size_t(x * Over + k % Over)],
                    Vec(1));
            out.Set(x, y, glm::pow(sum / float(Over * Over), Vec(1 / 2.2f)));
        }
    return out;
}

}  // namespace sample
