// What outline.tsv and views.tsv add to the plain order of groups and structures.
#pragma once

#include <string>
#include <vector>

namespace sample {

// The program's bits for the lists that show a row.
enum Lists { InGroups = 1, InLearning = 2, InBrief = 4, InAll = 7, NotSearched = 8 };

// How a row stands in the lists.
struct Listing {
    std::vector<std::string> hides;  // ids of what is in the way of it
    std::string tags;
    int lists = InAll;
};

// A row that is neither main group, sub group, structure nor part.
struct Extra {
    enum class Kind { Group, Duplicate, Note, Caption } kind;
    std::string system, subGroup, latin, english, description;
    std::vector<std::string> structures;  // those that a duplicate stands for
    std::string above;                    // English name of the deeper group that it belongs to
    Listing listing;
};

// How the camera is to see a structure.
struct View {
    std::string from;                    // a direction
    std::vector<std::string> shownWith;  // in place of what its group is shown with
    std::vector<std::string> alsoShown;  // besides
};

}  // namespace sample
