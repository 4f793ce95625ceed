// How many pixels a draft takes without a graphics card: as many as fit into a frame. While something moves it only
// gets coarser, and finer at the beginning of a move at the earliest, so that no picture trembles between two
// sharpnesses.
#pragma once

#include <array>
#include <optional>

namespace engine {

class DraftSize {
public:
    // As a share of the width and the height.
    float Share() const { return _share; }
    // After each draft, with the seconds that it took.
    void Note(double seconds);
    // When the whole picture has come: the next draft begins a new move.
    void Rest() { _isMoving = false; }

private:
    void BeginMove();
    bool HasShrunkInVain() const;

    struct Size {
        float share;
        double cost;
    };

    float _share = 1;
    std::array<double, 3> _last{};  // seconds
    double _cost = 0;               // the least of these: a busy machine makes single ones slow
    double _costOfAnySize = 0;      // where fewer pixels do not help; 0: they do
    std::optional<Size> _larger;    // before it last shrank in this move
    int _draftsSinceLarger = 0;
    int _slowOnes = 0;  // in a row
    bool _isMoving = false;
};

}  // namespace engine
