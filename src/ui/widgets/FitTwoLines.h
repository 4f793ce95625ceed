// Makes a title as high as its one or two lines. One that needs more room gets smaller letters.
#pragma once

namespace engine {
class Label;
}

namespace atlas {

void FitTwoLines(const engine::Label& label);

}  // namespace atlas
