// The order of lists that go by name: as in a dictionary, but for what is numbered. The ribs follow each other from the
// first to the twelfth, whatever the letters of "fifth" or "V" would say.
#pragma once

#include <functional>
#include <string>
#include <vector>

namespace atlas {

struct ListedName {
    std::string name;
    std::string latin;  // ends in the number, as "Costa V"
};

// The places of the names in their order.
std::vector<std::size_t> OrderOfNames(const std::vector<ListedName>& names);

template <class Row>
void SortByName(std::vector<Row>& rows, const std::function<ListedName(const Row&)>& nameOf) {
    std::vector<ListedName> names;
    std::ranges::transform(rows, std::back_inserter(names), nameOf);
    std::vector<Row> sorted;
    for (const std::size_t place : OrderOfNames(names)) sorted.push_back(rows[place]);
    rows = std::move(sorted);
}

}  // namespace atlas
