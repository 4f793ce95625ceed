/*
 * Exercises two kinds of state behind the labels without opening the whole program. Changes to the
 * container return the one to go on with, so the test assigns each result back before the next
 * call. Selecting also reaches the global state, where it switches the shortcuts off until nothing
 * is selected. The slide views are filled past their limit to see which ones go.
 */
#include "annotation/SlideViews.h"
#include "annotation/labels/LabelsContainerModel.h"
#include "common/GlobalState.h"
#include "support/TestWorld.h"

using namespace atlas;

TEST_F(TestWorld, LabelsAreSelectedOneAtATimeUnlessSeveralAreAllowed) {
    const GlobalState* state = engine::Node::Create("Global")->Add<GlobalState>();
    const auto label = [](int id) {
        return std::make_shared<LabelModel>("text", false, id, std::nullopt, LabelSetting());
    };
    LabelsContainerPtr labels = LabelsContainerModel::Create()->Add(label(1))->Add(label(2));
    const auto select = [&](int id) { labels = labels->ChangeSelected(labels->Get(id), true); };

    select(1);
    select(2);
    select(2);
    EXPECT_EQ(labels->AllSelected(), LabelsContainerModel::Labels{labels->Get(2)});
    EXPECT_TRUE(state->AreShostcutsDisabled());

    labels = labels->ChangeMultiSelect(true);
    select(1);
    const LabelSetting red = LabelSetting().ChangeFillColor({1, 0, 0, 1});
    labels = labels->ChangeLabelSettings(red);
    EXPECT_EQ(labels->CurrentLabelSettings(), (std::vector<LabelSetting>{red, LabelSetting()}));
    EXPECT_EQ(labels->Get(1)->GetLabelSetting().ColorizeButtonColor, engine::Color(1, 0, 0, 1));

    labels = labels->DeselectAll();
    EXPECT_EQ(labels->DeselectAll(), labels);
    EXPECT_FALSE(state->AreShostcutsDisabled());
}

// First those that the user has only looked at.
TEST(SlideViewsTest, OfManyWindowsTheNewestArrangedOnesAreKept) {
    SlideViews views;
    for (int i = 0; i < 11; ++i) {
        // Windows 4 and 10 were only looked at. The ninth view pushes out 4, the next two push out
        // 0 and 1, and 10 stays because it has just been added.
        const SlideView view{.window = {.canvas = {1000 + i, 700}}, .isArranged = i != 4 && i != 10};
        views.Keep(view, view, false);
    }
    std::vector<float> kept;
    for (const SlideView& view : views.All()) kept.push_back(view.window.canvas.x - 1000);
    EXPECT_THAT(kept, testing::ElementsAre(2, 3, 5, 6, 7, 8, 9, 10));
}
