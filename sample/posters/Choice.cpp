/*
 * Picks one way for each thing by simulated annealing: one random change after another, with
 * costlier ones accepted ever more rarely. ChooseTogether runs the same Search several times and
 * keeps the cheapest result. The runs share the table of known pair costs, so later ones ask
 * `costOfTwo` less, and they draw on from one generator with a fixed seed, so they differ from
 * each other while the whole stays repeatable.
 */
#include "Choice.h"

#include <random>

namespace sample {

namespace {

// Ways change at random: at first also for the worse, later hardly ever.
class Search {
public:
    Search(const std::vector<std::vector<float>>& costs, const CostOfTwoWays& costOfTwo)
        : _costs(costs), _costOfTwo(costOfTwo) {
        for (const std::vector<float>& ways : costs) {
            // All ways are numbered through: things with 3, 2 and 4 ways start at 0, 3 and 5, and
            // the table has 9 * 9 entries. NaN marks a pair not asked for yet.
            _firsts.push_back(_count);
            _count += ways.size();
        }
        _known.resize(_count * _count, std::numeric_limits<float>::quiet_NaN());
    }

    Choice Run() {
        constexpr int Steps = 100000;
        constexpr float Hottest = 150000, Coldest = 200;
        // The factor that brings the heat from Hottest to Coldest in exactly so many steps.
        const float cooling = std::pow(Coldest / Hottest, 1.0f / Steps);
        _ways.clear();
        for (const std::vector<float>& costs : _costs) _ways.push_back(Below(costs.size()));
        float heat = Hottest;
        for (int step = 0; step < Steps; ++step, heat *= cooling) {
            const std::size_t thing = Below(_ways.size()), before = _ways[thing];
            const float cost = CostWith(thing, _ways.size());
            _ways[thing] = Below(_costs[thing].size());
            const float loss = CostWith(thing, _ways.size()) - cost;
            // A change that costs no more stays. A loss of 50000 stays with a chance of exp(-1/3),
            // about 0.72, at the start, and practically never at the end.
            if (loss > 0 && std::exp(-loss / heat) < Share()) _ways[thing] = before;
        }
        Choice choice{_ways};
        // Each thing is counted with those before it only, so that no pair is paid for twice.
        for (std::size_t thing = 0; thing < _ways.size(); ++thing) choice.cost += CostWith(thing, thing);
        return choice;
    }

private:
    // `count` must not be 0: every thing needs at least one way.
    std::size_t Below(std::size_t count) { return _chance() % count; }
    float Share() { return static_cast<float>(_chance()) / static_cast<float>(std::mt19937::max()); }

    // Its own, and that with so many of the others.
    float CostWith(std::size_t thing, std::size_t others) {
        float cost = _costs[thing][_ways[thing]];
        for (std::size_t other = 0; other < others; ++other)
            if (other != thing) cost += CostOfTwo(std::min(thing, other), std::max(thing, other));
        return cost;
    }

    float CostOfTwo(std::size_t thing, std::size_t other) {
        float& known = _known[(_firsts[thing] + _ways[thing]) * _count + _firsts[other] + _ways[other]];
        if (std::isnan(known)) known = _costOfTwo(thing, _ways[thing], other, _ways[other]);
        return known;
    }

    const std::vector<std::vector<float>>& _costs;
    const CostOfTwoWays& _costOfTwo;
    std::vector<std::size_t> _ways, _firsts;  // the first way of each thing among all
    std::size_t _count = 0;
    std::vector<float> _known;  // by two ways
    std::mt19937 _chance{1};
};

}  // namespace

Choice ChooseTogether(const std::vector<std::vector<float>>& costs, const CostOfTwoWays& costOfTwo) {
    constexpr int Runs = 16;
    if (costs.empty()) return {};
    Search search(costs, costOfTwo);
    Choice best = search.Run();
    for (int run = 1; run < Runs; ++run)
        if (Choice other = search.Run(); other.cost < best.cost) best = std::move(other);
    return best;
}

}  // namespace sample
