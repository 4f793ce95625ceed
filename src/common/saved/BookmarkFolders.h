// What the settings keep of the ePoster gallery: the user's own folders, and the gallery's filter.
#pragma once

#include <string>
#include <vector>

#include <boost/describe.hpp>

namespace atlas {

struct BookmarkStructureFolder {
    std::string ID;
    std::string Name;
    std::vector<BookmarkStructureFolder> Subfolders;
    bool operator==(const BookmarkStructureFolder&) const = default;
};
BOOST_DESCRIBE_STRUCT(BookmarkStructureFolder, (), (ID, Name, Subfolders))

struct BookmarkStructureFolderList {
    std::vector<BookmarkStructureFolder> Folders;
    bool operator==(const BookmarkStructureFolderList&) const = default;
};
BOOST_DESCRIBE_STRUCT(BookmarkStructureFolderList, (), (Folders))

enum class SortType { None = 0, Asc = 1, Desc = 2 };
BOOST_DESCRIBE_ENUM(SortType, None, Asc, Desc)

struct EPosterFilter {
    bool Somavista = true;  // list the predefined ePosters
    bool User = true;       // list the user's own
    bool OnlyFavorites = false;
    SortType ByDate = SortType::Desc;
    SortType ByName = SortType::Asc;
    std::vector<BookmarkStructureFolder> Folders;  // the chosen path, from level 1 down
    int Language = -1;                             // -1: all
    bool operator==(const EPosterFilter&) const = default;
};
BOOST_DESCRIBE_STRUCT(EPosterFilter, (), (Somavista, User, OnlyFavorites, ByDate, ByName, Folders, Language))

}  // namespace atlas
