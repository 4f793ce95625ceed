/*
 * Smooths a line of places within the room each one has, and divides tubes into even steps. The
 * smoothing solves for the whole line again and again, holding places more firmly where it strayed
 * too far.
 */
#include "sculpt/Stroke.h"

#include <array>

namespace sample {
namespace {

using Exact = glm::dvec3;

// Where the places lie in balance between how firmly each is held and how much the line resists to be bent.
std::vector<Exact> Balanced(const std::vector<Vec>& places, const std::vector<double>& held, double stiff) {
    const size_t n = places.size();
    std::vector<std::array<double, 3>> rows(n, std::array<double, 3>{});  // the diagonal, and two beside it
    std::vector<Exact> line(n);
    for (size_t i = 0; i < n; ++i) rows[i][0] = held[i], line[i] = held[i] * Exact(places[i]);
    constexpr std::array<double, 3> Bend{1, -2, 1};
    // Every three neighbours add the square of their second difference, so a straight, evenly
    // spaced run costs nothing.
    for (size_t i = 0; i + 2 < n; ++i)
        for (size_t a = 0; a < 3; ++a)
            for (size_t b = a; b < 3; ++b) rows[i + a][b - a] += stiff * Bend[a] * Bend[b];
    // Elimination without exchanging rows, which works because every `held` is above zero.
    for (size_t i = 0; i < n; ++i)
        for (size_t k = 1; k < 3 && i + k < n; ++k) {
            const double share = rows[i][k] / rows[i][0];
            for (size_t j = k; j < 3; ++j) rows[i + k][j - k] -= share * rows[i][j];
            line[i + k] -= share * line[i];
        }
    // Backwards, since each place needs the two finished after it.
    for (size_t i = n; i-- > 0;) {
        for (size_t k = 1; k < 3 && i + k < n; ++k) line[i] -= rows[i][k] * line[i + k];
        line[i] /= rows[i][0];
    }
    return line;
}

}  // namespace

std::vector<Vec> Stroke(const std::vector<Vec>& places, const std::vector<float>& room) {
    constexpr int Rounds = 12;
    constexpr double Stiff = 800, Firmest = 1e7, Least = 1e-4;
    if (places.size() < 3) return places;
    std::vector<double> held(places.size(), 1);
    std::vector<Exact> line;
    for (int round = 0; round < Rounds; ++round) {
        line = Balanced(places, held, Stiff);
        for (size_t i = 0; i < places.size(); ++i) {
            // With room 0.2 and a distance of 0.6, `beyond` is 3 and the hold grows ninefold; 16
            // is the most per round. `Least` keeps a room of zero from dividing by zero.
            const double beyond = glm::distance(line[i], Exact(places[i])) / std::max(double(room[i]), Least);
            if (beyond > 1) held[i] = std::min(held[i] * std::min(beyond * beyond, 16.0), Firmest);
        }
    }
    std::vector<Vec> out;
    for (const Exact& at : line) out.emplace_back(at);
    return out;
}

std::vector<Station> InEvenSteps(const std::vector<Station>& tube, float step) {
    const std::vector<Station> fine = Finer(tube, 0.25f * step);
    std::vector<float> along{0};
    for (size_t i = 1; i < fine.size(); ++i) along.push_back(along.back() + glm::distance(fine[i].at, fine[i - 1].at));
    // Rounded up, so no step is longer than asked: length 10 at step 3 gives 4 parts of 2.5.
    const size_t parts = std::max(size_t(std::ceil(along.back() / step)), size_t(1));
    std::vector<Station> even{fine.front()};
    // `there` only rises and stays below the full length, so `i` never turns back or runs off the
    // end.
    for (size_t k = 1, i = 1; k < parts; ++k) {
        const float there = along.back() * float(k) / float(parts);
        while (along[i] < there) ++i;
        const float share = (there - along[i - 1]) / std::max(along[i] - along[i - 1], 1e-6f);
        even.push_back({glm::mix(fine[i - 1].at, fine[i].at, share), Mix(fine[i - 1].width, fine[i].width, share)});
    }
    even.push_back(fine.back());
    return even;
}

}  // namespace sample
