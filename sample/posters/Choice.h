// One way for each of several things, so that all of them go well together.
#pragma once

#include <functional>
#include <vector>

namespace sample {

struct Choice {
    std::vector<std::size_t> ways;  // for each thing, by their numbers
    float cost = 0;                 // of all together
};

using CostOfTwoWays = std::function<float(std::size_t thing, std::size_t way, std::size_t other, std::size_t otherWay)>;

// From what each way of each thing costs by itself, and two of them together. It finds one of the best, and always the
// same.
Choice ChooseTogether(const std::vector<std::vector<float>>& costs, const CostOfTwoWays& costOfTwo);

}  // namespace sample
