// What the generator was asked for: `--name value`.
#pragma once

#include <map>
#include <string>

namespace sample {

struct Options {
    std::map<std::string, std::string> values;
    bool Has(const std::string& name) const { return values.count(name) > 0; }
    std::string Get(const std::string& name, const std::string& otherwise = "") const {
        const auto it = values.find(name);
        return it == values.end() ? otherwise : it->second;
    }
};

}  // namespace sample
