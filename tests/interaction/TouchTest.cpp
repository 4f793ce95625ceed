// Hands on the body: taps, drags, pinches and the wheel, through the program's one entry for input.
#include "SmallBody.h"

using namespace atlas;
using engine::PointerButton;
using engine::Vector2;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using TouchTest = SmallBody;

TEST_F(TouchTest, TapsSelectAndDeselect) {
    Tap("femur");
    EXPECT_THAT(Selected(), ElementsAre("femur"));
    EXPECT_EQ(TypeOf("femur"), SelectionType::Selected);
    Tap("tibia");
    EXPECT_THAT(Selected(), ElementsAre("tibia"));
    EXPECT_EQ(TypeOf("femur"), SelectionType::Default);
    Tap(Vector2(5, 5));
    EXPECT_THAT(Selected(), IsEmpty());
}

}  // namespace
