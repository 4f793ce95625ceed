/*
 * Tests straight lines against boxes and against a mesh, triangle by triangle, and chooses the
 * direction from which most of some pieces of surface can be seen. Distances count in lengths of
 * the direction, which need not be 1. PatchesAround gathers such pieces, and BestView leaves it to
 * the caller's Cover whether something is in the way.
 */
#include "sculpt/Sight.h"

#include "sculpt/Ways.h"

namespace sample {

bool MayMeet(const Box& box, Vec from, Vec direction) {
    // Where the line crosses the two planes of the box on each axis. It meets the box if the last
    // entry comes no later than the first exit; the 0 keeps out boxes behind the start.
    const Vec one = (box.low - from) / direction, other = (box.high - from) / direction;
    const Vec near = glm::min(one, other), far = glm::max(one, other);
    return std::max({near.x, near.y, near.z, 0.0f}) <= std::min({far.x, far.y, far.z});
}

// How far the triangle lies away; 0: elsewhere.
static float MeetingWith(const Mesh& mesh, size_t corner, Vec from, Vec direction) {
    const Vec a = mesh.positions[mesh.indices[corner]];
    const Vec ab = mesh.positions[mesh.indices[corner + 1]] - a, ac = mesh.positions[mesh.indices[corner + 2]] - a;
    const Vec across = glm::cross(direction, ac);
    // Dividing by the signed area lets triangles count from both sides. For a line parallel to the
    // triangle area is 0 and u infinite or not a number, which the negated test turns down.
    const float area = glm::dot(ab, across), u = glm::dot(from - a, across) / area;
    if (!(u >= 0 && u <= 1)) return 0;
    const Vec up = glm::cross(from - a, ab);
    const float v = glm::dot(direction, up) / area;
    return v >= 0 && u + v <= 1 ? std::max(glm::dot(ac, up) / area, 0.0f) : 0;
}

bool IsBlocked(const Mesh& mesh, Vec from, Vec direction) {
    for (size_t i = 0; i < mesh.indices.size(); i += 3)
        if (MeetingWith(mesh, i, from, direction) > 0) return true;
    return false;
}

float DepthOf(const Mesh& mesh, Vec from, Vec direction) {
    float nearest = 0;
    for (size_t i = 0; i < mesh.indices.size(); i += 3)
        if (const float at = MeetingWith(mesh, i, from, direction); at > 0 && (nearest == 0 || at < nearest))
            nearest = at;
    return nearest;
}

namespace {

std::vector<Vec> UprightViews() {
    constexpr int Steps = 16;
    std::vector<Vec> views;
    for (int i = 0; i < Steps; ++i) {
        const float angle = glm::radians(360.0f) * float(i) / Steps;
        views.emplace_back(std::sin(angle), 0, std::cos(angle));
        if (i % (Steps / 2) != 0) views.emplace_back(0, std::sin(angle), std::cos(angle));
    }
    return views;
}

}  // namespace

std::vector<Patch> PatchesAround(const Mesh& mesh, Vec place, float reach) {
    constexpr size_t Few = 4;  // as where the triangles are large
    constexpr float Far = 10;
    std::vector<Patch> patches;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const Vec a = mesh.positions[mesh.indices[i]], b = mesh.positions[mesh.indices[i + 1]],
                  c = mesh.positions[mesh.indices[i + 2]], middle = (a + b + c) / 3.0f;
        if (glm::distance(middle, place) < reach) patches.push_back({middle, glm::cross(b - a, c - a) / 2.0f});
    }
    // reach has to be above 0. From 1 it goes by way of 2, 4 and 8 to 16 at most, then the few
    // that were found are returned.
    return patches.size() < Few && reach < Far ? PatchesAround(mesh, place, 2 * reach) : patches;
}

// What can be seen at most comes first, so that few views have to be looked at.
Vec BestView(const std::vector<Patch>& patches, Vec wanted, const Cover& isCovered, bool isSymmetrical) {
    constexpr float Away = 0.01f, PullOfWanted = 0.25f, FromAboveOrBelow = 0.85f;
    struct Candidate {
        Vec view;
        float weight, size;
    };
    std::vector<Candidate> candidates;
    for (const Vec view : UprightViews()) {
        if (isSymmetrical && std::abs(view.x) > 0.01f) continue;
        Candidate candidate{
            view, (1 + PullOfWanted * glm::dot(view, wanted)) * (std::abs(view.y) > 0.1f ? FromAboveOrBelow : 1), 0};
        for (const Patch& patch : patches) candidate.size += std::max(glm::dot(patch.surface, view), 0.0f);
        candidates.push_back(candidate);
    }
    std::ranges::stable_sort(candidates, std::greater(), [](const Candidate& c) { return c.weight * c.size; });
    Vec best = candidates.front().view;
    float most = 0;
    for (const auto& [view, weight, size] : candidates) {
        // Starts at the full size and loses what is covered, so it is never less than what is
        // seen. Candidates come in falling order: once one is worth as much as the next one's full
        // size, no more cover is asked for.
        float left = size;  // what may still be seen
        for (const auto& [at, surface] : patches) {
            if (weight * left <= most) break;
            const float towards = glm::dot(surface, view);
            // Starts a little off the surface, or the patch could cover itself.
            if (towards > 0 && isCovered(at + glm::normalize(surface) * Away, view)) left -= towards;
        }
        if (weight * left > most) best = view, most = weight * left;
    }
    return best;
}

}  // namespace sample
