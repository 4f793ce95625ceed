// The interface in all its languages.
#include "support/AtlasProgram.h"

struct LanguagesTest : OnBothLayouts {};
ON_BOTH_LAYOUTS(LanguagesTest);

// Panels that are closed, too.
TEST_P(LanguagesTest, NoTextIsCut) {
    Open();
    NoTextIsCut(atlas::MainCanvasNode());
}
