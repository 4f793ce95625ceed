/*
 * Splits the circle of hues into equal parts and settles which one marks each structure.
 * ChooseHues leaves its choice in the hue of the entries, and NextNumber then skips row numbers
 * until one lands on that hue, so the choice has to come first. Both reach the colours of the rows
 * through HueOf.
 */
#include "database/Hues.h"

#include <cmath>
#include <numbers>

namespace sample {

namespace {

constexpr int Hues = 18;

int HueOf(int number) {
    const double turns = (number % ListColours) * GoldenAngle / (2 * std::numbers::pi);
    return int((turns - std::floor(turns)) * Hues);
}

int Between(int one, int other) {
    // The circle closes: hues 1 and 17 are 2 apart, not 16.
    const int apart = std::abs(one - other);
    return std::min(apart, Hues - apart);
}

}  // namespace

void ChooseHues(std::vector<Entry>& entries) {
    constexpr int Plainly = 3;
    std::map<std::string, std::set<std::string>> beside;  // those that stand in one list with each structure
    for (const Entry& entry : entries)
        if (const auto neighbours = entry.relations.find("neighbours"); neighbours != entry.relations.end()) {
            std::vector<std::string> list = Split(neighbours->second);
            for (std::string& id : list) id = WithoutSide(id);
            for (const std::string& id : list) beside[id].insert(list.begin(), list.end());
        }
    std::map<std::string, int> chosen;
    const auto nearness = [&](const Entry& entry, int hue) {
        int sum = 0;
        for (const std::string& id : beside[entry.id])
            if (const auto other = chosen.find(id); other != chosen.end() && id != entry.id) {
                // The same hue costs 9, one part apart 4, two apart 1, and from three on nothing.
                const int lacking = std::max(Plainly - Between(other->second, hue), 0);
                sum += lacking * lacking;
            }
        return sum;
    };
    // Where nothing speaks against it, the colours change from row to row. Who came first may have to give way later.
    for (int number = 0; Entry & entry : entries) entry.hue = HueOf(++number);
    for (int round = 0; round < 3; ++round)
        for (Entry& entry : entries) {
            // Only a strictly lower cost moves a structure, so a tie keeps its hue.
            for (int hue = 0; hue < Hues; ++hue)
                if (nearness(entry, hue) < nearness(entry, entry.hue)) entry.hue = hue;
            chosen[entry.id] = entry.hue;
        }
}

int NextNumber(int last, const Entry& entry) {
    // After row 1, hue 2 skips row 2, which has hue 13, and takes row 3.
    int number = last + 1;
    while (HueOf(number) != entry.hue) ++number;
    return number;
}

}  // namespace sample
