// What the program notes about its use, and what users report to its makers. It stays on this machine: lines of JSON in
// "usage-events.jsonl" and "feedback.log" in the data folder.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/OrderedMap.h"

namespace engine {

class Reports {
public:
    using Values = OrderedMap<std::string, std::string>;
    static void Usage(std::string_view event, const Values& values);
    static void Feedback(const Values& report);
};

}  // namespace engine
