/*
 * Builds the list of the gallery from a filter and a search text. It gathers the bookmarks of the
 * chosen sources, removes those that fail any condition, and sorts what remains. The store's own
 * lists are not reordered, since the work is done on a list of its own.
 */
#include "bookmarks/gallery/EPosterQuery.h"

#include "bookmarks/store/BookmarkDatabase.h"
#include "bookmarks/store/FolderStructure.h"
#include "engine/base/Culture.h"

namespace atlas {

namespace {

// The text must be in lower case already, as only the bookmark's side is converted here. Fields
// without a value are passed over.
bool Mentions(const Bookmark& bookmark, const std::string& lowerCaseText) {
    return std::ranges::any_of(std::array{&bookmark.name, &bookmark.description, &bookmark.customID}, [&](auto* text) {
        return *text && engine::ToLower(**text).find(lowerCaseText) != std::string::npos;
    });
}

template <class Key, class IsLess>
void SortBy(BookmarkList& bookmarks, SortType order, Key key, IsLess isLess) {
    if (order == SortType::None) return;
    std::vector<std::pair<decltype(key(*bookmarks.front())), BookmarkPtr>> keyed;
    // Each key is worked out once per bookmark, and not again in every comparison.
    for (const BookmarkPtr& bookmark : bookmarks) keyed.emplace_back(key(*bookmark), bookmark);
    std::ranges::stable_sort(keyed, [&](const auto& a, const auto& b) {
        // Descending swaps the arguments instead of reversing the result, so bookmarks with equal
        // keys keep their order.
        return order == SortType::Asc ? isLess(a.first, b.first) : isLess(b.first, a.first);
    });
    std::ranges::transform(keyed, bookmarks.begin(), [](const auto& entry) { return entry.second; });
}

// The second key first: the sorts are stable. A date that cannot be read counts as the oldest.
void Sort(BookmarkList& bookmarks, const EPosterFilter& filter) {
    SortBy(
        bookmarks, filter.ByName, [](const Bookmark& bookmark) { return bookmark.name.value_or(""); },
        [](const std::string& a, const std::string& b) { return engine::Culture::Current().Compare(a, b) < 0; });
    if (!filter.Somavista) SortBy(bookmarks, filter.ByDate, std::mem_fn(&Bookmark::Date), std::less());
}

}  // namespace

BookmarkList FindEPosters(const EPosterFilter& filter, std::string_view search) {
    const BookmarkDatabase& store = BookmarkDatabase::Instance();
    BookmarkList found = filter.Somavista ? store.GetPredefinedBookmarks() : BookmarkList();
    if (filter.User) std::ranges::copy(store.GetUserBookmarks(), std::back_inserter(found));

    const std::string text = engine::ToLower(search);
    // The last folder of the path is the one chosen; its recursive search supplies the permitted
    // ids. An empty set means no limit by folder.
    const IdSet folders = filter.Folders.empty() ? IdSet() : SearchFoldersRecursive(filter.Folders.back());
    std::erase_if(found, [&](const BookmarkPtr& bookmark) {
        return (filter.OnlyFavorites && !bookmark->favorite) ||
               (filter.Language >= 0 && bookmark->language != filter.Language) ||
               (!text.empty() && !Mentions(*bookmark, text)) ||
               (!folders.empty() && !folders.contains(bookmark->folderID.value_or("")));
    });
    Sort(found, filter);
    return found;
}

}  // namespace atlas
