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

// A box of 100 x 40 with its lowest corner at (x, y), the point its line leads to, and the number
// of its label.
Place At(float x, float y, Vector2 point, std::size_t label) { return {{x, y, 100, 40}, point, label}; }

TEST(LabelArrangementTest, KnowsWhatALineMeets) {
    const Place label = At(0, 0, {300, 20}, 0);  // its line runs to the right, at a height of 20
    // A point counts as met when it is near enough: (200, 25) is 5 from the line at height 20 and
    // counts, (200, 30) is 10 away and does not. The last box starts at a height of 0 and has its
    // own point on the line, which makes two.
    const std::pair<Place, int> others[] = {{At(0, 100, {300, 120}, 1), 0},  {At(0, 100, {200, 30}, 1), 0},
                                            {At(0, 100, {200, 25}, 1), 1},    // a point
                                            {At(150, 10, {400, 300}, 1), 1},  // a box
                                            {At(0, 100, {300, -80}, 1), 1},   // a line
                                            {At(150, 0, {150, 20}, 1), 2}};   // both
    for (const auto& [other, meetings] : others) {
        EXPECT_EQ(LabelArrangement::Measure({label, other}).meetings, meetings)
            << other.point.x << " " << other.point.y;
        // The same pair in the other order: the count must not depend on which one comes first.
        EXPECT_EQ(LabelArrangement::Measure({other, label}).meetings, meetings);
    }
}

TEST(LabelArrangementTest, ExchangesTwoColumnsInTheOrderOfTheirPoints) {
    // The points at x = 200 belong to labels 2, 3 and 4, those at x = 400 to 0, 1 and 5. In the
    // left column the heights 10, 70 and 120 give 3, 4, 2, and in the right one 0, 50 and 100 give
    // 1, 5, 0.
    Places places{At(0, 0, {400, 100}, 0),  At(0, 50, {400, 0}, 1),    At(0, 100, {200, 120}, 2),
                  At(500, 0, {200, 10}, 3), At(500, 50, {200, 70}, 4), At(500, 100, {400, 50}, 5)};
    LabelArrangement::Exchange(places);
    std::vector<std::size_t> order;
    for (const Place& place : places) order.push_back(place.label);
    EXPECT_THAT(order, testing::ElementsAre(3, 4, 2, 1, 5, 0));
}

TEST(LabelArrangementTest, FindsAPlaceForEachLabelWhereNoLineMeetsAnything) {
    // Seeded, since the limit on meetings below holds for this one series of rounds.
    engine::Random::Seed(3);
    const Rect room{0, 0, 700, 600};
    int meetings = 0;
    for (int round = 0; round < 50; ++round) {
        Places places;
        for (std::size_t label = 0; label < 8; ++label) {
            const Vector2 point(engine::Random::Float(150, 550), engine::Random::Float(0, 600));
            // Odd labels start at the left edge, even ones at 600, which is the room's width less
            // that of a box. Whole-number division pairs them: labels 6 and 7 both start at 150 +
            // 3 * 44 = 282. The step of 44 is the box's height and the gap of 4 that is passed on
            // below.
            places.push_back(At(label % 2 ? 0.0f : 600.0f, 150 + 44 * static_cast<float>(label / 2), point, label));
        }
        LabelArrangement::ExchangeAndMove(places, {0, 1}, room, 4);
        meetings += LabelArrangement::Measure(places).meetings;
        for (const Place& place : places) {
            // The columns stand, and boxes move only up and down within the room.
            EXPECT_TRUE(place.box.x == 0 || place.box.x == 600);
            EXPECT_TRUE(place.box.y >= 0 && place.box.Max().y <= room.height);
            const auto stands = [&](const Place& other) { return other.label == place.label; };
            // Exchanging must neither lose a label nor give it two places.
            EXPECT_EQ(std::ranges::count_if(places, stands), 1);
            const auto overlaps = [&](const Place& other) { return other.box.Overlaps(place.box); };
            EXPECT_EQ(std::ranges::count_if(places, overlaps), 1) << "itself alone";
        }
    }
    EXPECT_LE(meetings, 5) << "some points lie too close to each other";
}

// One screen for the choice in rows. There must be at least as many labels as rows, because RowsOf
// takes the height of row i from label i.
struct RowsCase {
    const char* name;
    Rect room;
    std::size_t rows;                                 // by turns above and below
    std::vector<std::pair<Vector2, Vector2>> labels;  // their sizes and points
};

// The first labels of a case set the heights of its rows. That is why the tall note comes first in
// its case: the row at the top becomes 180 high, and the other three stay at 44.
const RowsCase RowsCases[] = {{"a shoulder with eight labels on 412 x 915",
                               {9, 111, 394, 615},
                               5,
                               {{{160, 50}, {268, 512}},
                                {{138, 50}, {243, 537}},
                                {{140, 50}, {243, 508}},
                                {{151, 50}, {121, 340}},
                                {{231, 50}, {243, 400}},
                                {{187, 50}, {180, 524}},
                                {{183, 50}, {208, 440}},
                                {{203, 50}, {164, 409}}}},
                              {"the same with five",
                               {9, 111, 394, 615},
                               4,
                               {{{151, 50}, {125, 334}},
                                {{231, 50}, {249, 394}},
                                {{187, 50}, {184, 517}},
                                {{183, 50}, {213, 433}},
                                {{203, 50}, {169, 403}}}},
                              {"the eight on 320 x 568",
                               {6, 86, 308, 345},
                               4,
                               {{{112, 35}, {192, 317}},
                                {{97, 35}, {178, 331}},
                                {{98, 35}, {178, 315}},
                                {{105, 35}, {112, 225}},
                                {{162, 35}, {178, 258}},
                                {{131, 35}, {144, 324}},
                                {{128, 35}, {159, 278}},
                                {{142, 35}, {135, 262}}}},
                              {"a spine",
                               {8, 100, 360, 500},
                               3,
                               {{{116, 44}, {180, 290}},
                                {{116, 44}, {180, 320}},
                                {{116, 44}, {180, 350}},
                                {{116, 44}, {180, 380}},
                                {{116, 44}, {180, 410}}}},
                              {"a note among names, which only one row has room for",
                               {8, 100, 360, 600},
                               4,
                               {{{216, 180}, {200, 340}},
                                {{116, 44}, {150, 330}},
                                {{116, 44}, {250, 320}},
                                {{116, 44}, {160, 280}},
                                {{116, 44}, {200, 260}}}},
                              {"a single one", {8, 100, 360, 600}, 1, {{{116, 44}, {200, 340}}}}};

// Each row begins with every so manieth label.
std::vector<LabelArrangement::Row> RowsOf(const RowsCase& given, float gap) {
    std::vector<LabelArrangement::Row> rows(given.rows);
    // The two ends of the room that is still free. Even rows are taken from the top and odd ones
    // from the bottom, and each moves its end inwards by its height and the gap. In the first case
    // the room reaches from 111 to 726: row 0 lies at 676, row 1 at 111 and row 2 at 618.
    float low = given.room.y, high = given.room.Max().y;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const float height = given.labels[i].first.y;
        rows[i].strip = {given.room.x, i % 2 ? low : high - height, given.room.width, height};
        (i % 2 ? low : high) += (i % 2 ? 1.0f : -1.0f) * (height + gap);
        // With five rows and eight labels, row 0 gets labels 0 and 5, row 1 gets 1 and 6, and row
        // 4 only label 4.
        for (std::size_t label = i; label < given.labels.size(); label += rows.size()) rows[i].places.push_back(label);
    }
    return rows;
}

TEST(LabelArrangementTest, ChoosesRowsFromWhichEachLineReachesItsOwnLabel) {
    constexpr float Gap = 8;
    for (const RowsCase& given : RowsCases) {
        SCOPED_TRACE(given.name);
        Places places;
        // Each box starts at the origin with nothing but its size; the choice has to give it a
        // place. The label's number is the count of places before it, so it also leads back to the
        // given size.
        for (const auto& [size, point] : given.labels)
            places.push_back({Rect::FromCorners({0, 0}, size), point, places.size()});
        const std::vector<LabelArrangement::Row> rows = RowsOf(given, Gap);
        LabelArrangement::ChooseInRows(places, rows, 2 * Gap);
        EXPECT_EQ(LabelArrangement::Measure(places).meetings, 0);
        for (const Place& place : places) {
            // Looked up by label and not by position, so the check holds whatever order the places
            // are in afterwards.
            EXPECT_EQ(place.box.Size(), given.labels[place.label].first);
            EXPECT_TRUE(std::ranges::any_of(rows, [&](const LabelArrangement::Row& row) {
                // Widened by 0.1 against rounding. A corner that clamping leaves unchanged lies
                // within the strip, and both corners have to lie within the same one.
                const Vector2 low = row.strip.Min() - 0.1f, high = row.strip.Max() + 0.1f;
                return glm::clamp(place.box.Min(), low, high) == place.box.Min() &&
                       glm::clamp(place.box.Max(), low, high) == place.box.Max();
            })) << place.label;
            const auto overlaps = [&](const Place& other) { return other.box.Overlaps(place.box); };
            EXPECT_EQ(std::ranges::count_if(places, overlaps), 1) << "itself alone";
        }
    }
}

}  // namespace
