// What the components of a test were told, in order.
#pragma once

#include <string>
#include <utility>
#include <vector>

inline std::vector<std::string> calls;

inline std::vector<std::string> TakeCalls() { return std::exchange(calls, {}); }
