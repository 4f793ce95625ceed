#include "engine/render/gpu/DraftSize.h"

#include <algorithm>

namespace engine {

namespace {

constexpr double MostSeconds = 0.0125;  // of a sixtieth; the interface and the window take the rest
constexpr float Least = 0.4f;
constexpr int SlowOnesInARow = 3;

}  // namespace

void DraftSize::Note(double seconds) {
    if (!std::exchange(_isMoving, true)) BeginMove();
    _cost = _cost > 0 ? std::min(_cost * 1.1, seconds) : seconds;
    _slowOnes = seconds > MostSeconds ? _slowOnes + 1 : 0;
    if (_slowOnes < SlowOnesInARow || _share == Least) return;
    // Pixels are most of the cost, but not all.
    const auto fitting = static_cast<float>(std::sqrt(MostSeconds / _cost));
    _share = std::max(_share * std::min(fitting, 0.9f), Least);
    _slowOnes = 0;
}

// The last move knows what a draft costs now.
void DraftSize::BeginMove() {
    constexpr double Spare = 0.75;
    if (_cost > 0 && _cost < MostSeconds * Spare)
        _share = std::min(_share * static_cast<float>(std::sqrt(MostSeconds * Spare / _cost)), 1.0f);
    _slowOnes = 0;
}

}  // namespace engine
