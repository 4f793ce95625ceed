// The parts of the sample body's bones, picked by the colour under the finger. Needs the sample atlas.
#include "body/SampleBody.h"
#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/input/Input.h"
#include "interaction/InteractionServices.h"
#include "interaction/selection/Selector.h"

using namespace atlas;
using engine::InputEvent;

namespace {

// Taps one point of a selected frontal bone under three displays in turn and collects the names
// handed to the selectPart callback. Parts and Surfaces yield one name each, in that order, while
// Default yields no call, so three taps leave two names.
TEST_F(SampleBody, ATapOnABonePicksThePartUnderTheFinger) {
    BindInteraction();
    Manager().Reset({});
    engine::Camera::Main()->GetNode()->SetPosition({0, 170, 60});
    Step();
    const ModelObjectPtr bone = Body().Find("os frontale");
    Manager().GetSelector()->DoSelect({bone});
    std::vector<std::string> names;
    InteractionServices::Current().selectPart = [&](const PartOnSide& picked, bool isClickedOnBodyModel) {
        EXPECT_TRUE(isClickedOnBodyModel);
        // A call without a part would add the word none to the list, so the comparison at the end
        // fails on that as well.
        names.push_back(picked.part ? picked.part->Latin() : "none");
    };
    const engine::Vector2 forehead = engine::Camera::Main()->WorldToScreen(bone->WorldBoundsCenter());
    for (const SpecialSelection display :
         {SpecialSelection::Parts, SpecialSelection::Surfaces, SpecialSelection::Default}) {
        bone->SetSpecialType(Setter(), Body(), display);
        for (const auto kind : {InputEvent::Kind::Press, InputEvent::Kind::Release}) {
            engine::Input::Feed(InputEvent::Mouse(kind, forehead));
            Step();
        }
    }
    EXPECT_EQ(names, (std::vector<std::string>{"Squama frontalis", "Facies externa ossis frontalis"}));
}

}  // namespace
