// How labels are arranged around what they point at.
#include "annotation/labels/LabelArrangement.h"

#include <gmock/gmock.h>

#include "engine/base/Random.h"

using namespace atlas;
using engine::Rect;
using engine::Vector2;
using LabelArrangement::Place;
using LabelArrangement::Places;

namespace {

Place At(float x, float y, Vector2 point, std::size_t label) { return {{x, y, 100, 40}, point, label}; }

TEST(LabelArrangementTest, KnowsWhatALineMeets) {
    const Place label = At(0, 0, {300, 20}, 0);  // its line runs to the right, at a height of 20
    const std::pair<Place, int> others[] = {{At(0, 100, {300, 120}, 1), 0},  {At(0, 100, {200, 30}, 1), 0},
                                            {At(0, 100, {200, 25}, 1), 1},    // a point
                                            {At(150, 10, {400, 300}, 1), 1},  // a box
                                            {At(0, 100, {300, -80}, 1), 1},   // a line
                                            {At(150, 0, {150, 20}, 1), 2}};   // both
    for (const auto& [other, meetings] : others) {
        EXPECT_EQ(LabelArrangement::Measure({label, other}).meetings, meetings)
            << other.point.x << " " << other.point.y;
        EXPECT_EQ(LabelArrangement::Measure({other, label}).meetings, meetings);
    }
}

TEST(LabelArrangementTest, ExchangesTwoColumnsInTheOrderOfTheirPoints) {
    Places places{At(0, 0, {400, 100}, 0),  At(0, 50, {400, 0}, 1),    At(0, 100, {200, 120}, 2),
                  At(500, 0, {200, 10}, 3), At(500, 50, {200, 70}, 4), At(500, 100, {400, 50}, 5)};
    LabelArrangement::Exchange(places);
    std::vector<std::size_t> order;
    for (const Place& place : places) order.push_back(place.label);
    EXPECT_THAT(order, testing::ElementsAre(3, 4, 2, 1, 5, 0));
}

TEST(LabelArrangementTest, FindsAPlaceForEachLabelWhereNoLineMeetsAnything) {
    engine::Random::Seed(3);
    const Rect room{0, 0, 700, 600};
    int meetings = 0;
    for (int round = 0; round < 50; ++round) {
        Places places;
        for (std::size_t label = 0; label < 8; ++label) {
            const Vector2 point(engine::Random::Float(150, 550), engine::Random::Float(0, 600));
            places.push_back(At(label % 2 ? 0.0f : 600.0f, 150 + 44 * static_cast<float>(label / 2), point, label));
        }
        LabelArrangement::ExchangeAndMove(places, {0, 1}, room, 4);
        meetings += LabelArrangement::Measure(places).meetings;
        for (const Place& place : places) {
            EXPECT_TRUE(place.box.x == 0 || place.box.x == 600);
            EXPECT_TRUE(place.box.y >= 0 && place.box.Max().y <= room.height);
            const auto stands = [&](const Place& other) { return other.label == place.label; };
            EXPECT_EQ(std::ranges::count_if(places, stands), 1);
            const auto overlaps = [&](const Place& other) { return other.box.Overlaps(place.box); };
            EXPECT_EQ(std::ranges::count_if(places, overlaps), 1) << "itself alone";
        }
    }
    EXPECT_LE(meetings, 5) << "some points lie too close to each other";
}

}  // namespace
