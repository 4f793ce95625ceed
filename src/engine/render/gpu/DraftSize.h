// How many pixels a draft takes without a graphics card: as many as fit into a frame. While something moves it only gets
// coarser, and finer at the beginning of a move at the earliest, so that no picture trembles between two sharpnesses.
#pragma once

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

    float _share = 1;
    double _cost = 0;   // about the least of the last few drafts: a busy machine makes single ones slow
    int _slowOnes = 0;  // in a row
    bool _isMoving = false;
};

}  // namespace engine
