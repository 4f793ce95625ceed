// What lies beside what: cuts through models, each with its name, as in an atlas of sections, and who touches whom.
#pragma once

#include "sculpt/Preview.h"

namespace sample {

struct CutItem {
    PreviewItem shown;
    std::string name;
    bool outline = false;  // alone, without a name: it surrounds all others
};

// The three cuts through `at`, side by side, with a line for each centimetre at the border: level and seen from below,
// upright and seen from the front, lengthwise and seen from the right. Each reaches `around` centimetres to all sides.
Picture DrawCuts(const std::vector<CutItem>& items, Vec at, float around, int size);

struct Contact {
    const CutItem *one, *other;
    Vec at;  // in the middle of where they touch
};

// All that lie less than 0.3 cm apart.
std::vector<Contact> ContactsAmong(const std::vector<CutItem>& items);

}  // namespace sample
