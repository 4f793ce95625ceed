#include "engine/render/gpu/DraftSize.h"

#include <algorithm>

namespace engine {

namespace {

constexpr double MostSeconds = 0.011;  // of a sixtieth; the interface and the window take the rest
constexpr float Least = 0.4f;

}  // namespace

void DraftSize::Note(double seconds) {
    if (!std::exchange(_isMoving, true)) BeginMove();
    std::shift_left(_last.begin(), _last.end(), 1);
    _last.back() = seconds;
    _cost = std::ranges::min(_last);
    if (_larger && ++_draftsSinceLarger == std::ssize(_last)) _costOfAnySize = HasShrunkInVain() ? _cost : 0;
    _costOfAnySize = std::min(_costOfAnySize, _cost);
    const double most = std::max(MostSeconds, _costOfAnySize * 1.3);
    _slowOnes = seconds > most ? _slowOnes + 1 : 0;
    if (_slowOnes < std::ssize(_last) || _share == Least) return;
    _larger = {_share, _cost};
    _draftsSinceLarger = 0;
    _slowOnes = 0;
    const auto fitting = static_cast<float>(std::sqrt(most / _cost));
    _share = std::max(_share * std::min(fitting, 0.9f), Least);
}

// Where the triangles take the time, fewer pixels spare little of it.
bool DraftSize::HasShrunkInVain() const {
    const double fewerPixels = 1 - std::pow(_share / _larger->share, 2);
    return _larger->cost - _cost < _larger->cost * fewerPixels / 3;
}

// The last move knows what a draft costs now.
void DraftSize::BeginMove() {
    constexpr double Spare = 0.75;
    if (_larger && _costOfAnySize > 0)
        _share = _larger->share;
    else if (_cost > 0 && _cost < MostSeconds * Spare)
        _share = std::min(_share * static_cast<float>(std::sqrt(MostSeconds * Spare / _cost)), 1.0f);
    _larger.reset();
    _slowOnes = 0;
}

}  // namespace engine
