/*
 * Decides whether what the user has added to the scene is also in some saved ePoster. The scene
 * and each ePoster are brought into the same form and compared part by part; the ePosters that
 * pass are the holders. Pictures need a second step, since the list has no pixels: two lists of
 * notes, filled when ePosters are saved, opened or read for this purpose, record which textures
 * are in which ePoster. Comparisons run one way: an ePoster may hold more than the scene, but not
 * less.
 */
#include "bookmarks/work/KeptWork.h"

#include "annotation/SlideFit.h"
#include "annotation/StoredViews.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"
#include "annotation/pins/PinManager.h"
#include "body/model/BodyModelManager.h"
#include "body/model/StructureNames.h"
#include "bookmarks/store/BookmarkDatabase.h"
#include "engine/render/Texture.h"
#include "interaction/isolation/SceneBehind.h"

namespace atlas {

namespace {

// Some files hold an empty text where there is none.
bool IsSame(const engine::OptionalText& text, const engine::OptionalText& stored) {
    return text.value_or("") == stored.value_or("");
}

bool IsNear(const SomaVector2& one, const SomaVector2& other) {
    // Places at (10, 10) and (10.5, 10.5) are 0.71 apart and count as the same; (11, 11) is 1.41
    // away and does not.
    constexpr float Rounding = 1;
    return glm::distance(one.GetVector2(), other.GetVector2()) <= Rounding;
}

// The user's scene, or that of an ePoster.
struct Scene {
    // While notes are hidden, the labels lie in the arrangement instead of their usual list.
    // Reading the usual one would make such an ePoster look as if it lacked them.
    explicit Scene(const Bookmark& bookmark)
        : views(StoredViews::In(bookmark)),
          labels(bookmark.arrangement && bookmark.arrangement->areNotesHidden ? bookmark.arrangement->hiddenLabelStates
                                                                              : bookmark.labelStates),
          pictures(bookmark.insertImageStates.size()) {}
    // The places in each view are looked up by the number of the label or picture, so their order
    // must match that of the lists below.
    std::vector<Bookmark::StoredView> views;
    std::vector<Bookmark::LabelState> labels;
    std::size_t pictures;
};

// Goes by way of a Bookmark so that the user's scene passes through the same constructor as a
// stored one. Labels and pictures are filled in before the views are stored with them.
Scene UsersScene() {
    Bookmark scene;
    scene.arrangement.emplace();
    scene.labelStates = LabelManager::Instance().Snapshot();
    if (const InsertImageManager* pictures = InsertImageManager::Instance())
        scene.insertImageStates = pictures->Snapshot();
    SlideFit::Instance().Store(scene, SceneBehind::Pose(), true);
    return Scene(scene);
}

// Looks for a partner for each of the first group among the second. Two may find the same partner,
// and surplus ones in the second group don't matter. With nothing to look for the answer is true,
// so an empty scene is held by any ePoster.
template <class IsSame>
bool EachIsAmong(std::size_t count, std::size_t stored, IsSame isSame) {
    for (std::size_t number = 0; number < count; ++number) {
        std::size_t other = 0;
        while (other < stored && !isSame(number, other)) ++other;
        if (other == stored) return false;
    }
    return true;
}

// In each window in which the user has arranged the scene.
template <class IsSame>
bool IsSameInWindows(const Scene& scene, const Scene& stored, IsSame isSame) {
    // A window the user has not arranged is passed over. For an arranged one, a stored view with
    // nearly the same canvas must also satisfy the given test; places on different canvases can't
    // be compared.
    return std::ranges::all_of(scene.views, [&](const Bookmark::StoredView& view) {
        return !view.isArranged || std::ranges::any_of(stored.views, [&](const Bookmark::StoredView& kept) {
            return IsNear(kept.canvas, view.canvas) && isSame(view, kept);
        });
    });
}

// Posters that arrange themselves do not tell every place.
bool IsSamePlace(const Bookmark::StoredView::Place& place, const Bookmark::StoredView::Place& stored) {
    // A size equal to the default means that the place is not told. If that is so on either side,
    // the position is not held against the ePoster.
    const bool areTold = place.size != SomaVector2() && stored.size != SomaVector2();
    return !areTold || IsNear(place.position, stored.position);
}

// Ends are compared as a set of points for each window, without asking which label they belong to.
bool HoldsLines(const Scene& stored, const Scene& scene) {
    return IsSameInWindows(scene, stored, [](const auto& view, const auto& kept) {
        return std::ranges::all_of(view.ends, [&](const SomaVector2& end) {
            return std::ranges::any_of(kept.ends, [&](const SomaVector2& other) { return IsNear(end, other); });
        });
    });
}

bool IsSameColor(const std::optional<SomaColor>& color, const std::optional<SomaColor>& stored) {
    // A colour missing on either side counts as equal. IsColouredAlike therefore asks for the
    // stored one itself.
    return !color || !stored || engine::Same(color->GetColor(), stored->GetColor());
}

// Older ePosters have other names for some.
bool IsSameStructure(const engine::OptionalText& id, const engine::OptionalText& stored) {
    if (IsSame(id, stored)) return true;
    const BodyModel& body = BodyModelManager::Instance().GetBodyModel();
    const ModelObjectPtr structure = body.Find(id.value_or(""));
    // Both ids must lead to the same object. The first test keeps two different ids that the body
    // doesn't know from matching as null.
    return structure && structure == body.Find(stored.value_or(""));
}

bool IsSameLine(const Bookmark::LabelState& label, const Bookmark::LabelState& stored) {
    return IsSameStructure(label.anchorId, stored.anchorId) &&
           label.GetFreeEnd().has_value() == stored.GetFreeEnd().has_value();
}

bool IsSameLook(const Bookmark::LabelState& label, const Bookmark::LabelState& stored) {
    return label.labelSize == stored.labelSize && label.labelTypeIndex == stored.labelTypeIndex &&
           IsSameColor(label.textColor, stored.textColor) && IsSameColor(label.fillColor, stored.fillColor);
}

bool IsSameLabel(const Bookmark::LabelState& label, const Bookmark::LabelState& stored) {
    if (!IsSameLine(label, stored) || !IsSameLook(label, stored)) return false;
    // Labels for which SaysName holds on both sides may differ in wording, because IsSameLine has
    // already matched their structures.
    return IsSame(label.text, stored.text) || (SaysName(label) && SaysName(stored));
}

bool HoldsLabels(const Scene& stored, const Scene& scene) {
    return EachIsAmong(scene.labels.size(), stored.labels.size(), [&](std::size_t number, std::size_t other) {
        return IsSameLabel(scene.labels[number], stored.labels[other]) &&
               IsSameInWindows(scene, stored, [&](const auto& view, const auto& kept) {
                   return IsSamePlace(view.labels[number], kept.labels[other]);
               });
    });
}

bool IsSamePin(const Bookmark::PinState& pin, const Bookmark::PinState& stored) {
    return IsSameStructure(pin.structure, stored.structure) && IsSame(pin.title, stored.title) &&
           IsSame(pin.description, stored.description);
}

template <class Note>
bool HoldsAll(const std::vector<Note>& stored, const std::vector<Note>& notes,
              bool (*isSame)(const Note&, const Note&)) {
    return EachIsAmong(notes.size(), stored.size(),
                       [&](std::size_t number, std::size_t other) { return isSame(notes[number], stored[other]); });
}

// --- pictures ---

// The list of ePosters has no room for the pixels of their pictures, so it is noted which ones are in which.
struct KeptPicture {
    // Weak on both sides, so a note keeps neither a texture nor an ePoster alive. Once either is
    // gone its pointer locks to null and matches nothing.
    std::weak_ptr<const engine::Texture> picture;
    std::weak_ptr<const Bookmark> poster;
};
std::vector<KeptPicture> keptPictures;
std::vector<std::weak_ptr<const Bookmark>> notedPosters;  // also those that have none of them

// An empty frame is nothing to lose.
std::vector<std::shared_ptr<const engine::Texture>> Pictures() {
    std::vector<std::shared_ptr<const engine::Texture>> pictures;
    const InsertImageManager* manager = InsertImageManager::Instance();
    if (!manager) return pictures;
    for (const InsertImageView* view : manager->Items())
        if (auto picture = view->GetTexture()) pictures.push_back(std::move(picture));
    return pictures;
}

// Compares textures by identity, not by pixels, so a picture counts only after one of the Note
// methods has recorded it for this very poster object. A scene without pictures passes.
bool HasPictures(const BookmarkPtr& poster, const std::vector<std::shared_ptr<const engine::Texture>>& pictures) {
    return std::ranges::all_of(pictures, [&](const auto& picture) {
        return std::ranges::any_of(keptPictures, [&](const KeptPicture& kept) {
            return kept.picture.lock() == picture && kept.poster.lock() == poster;
        });
    });
}

bool HoldsFrames(const Scene& stored, const Scene& scene) {
    return EachIsAmong(scene.pictures, stored.pictures, [&](std::size_t number, std::size_t other) {
        return IsSameInWindows(scene, stored, [&](const auto& view, const auto& kept) {
            const auto &place = view.pictures[number], &there = kept.pictures[other];
            // The sizes are compared even where IsSamePlace has let an untold place through.
            return IsSamePlace(place, there) && IsNear(place.size, there.size);
        });
    });
}

// --- colours ---

// Of each structure that has one, as ePosters store it.
std::vector<Bookmark::ModelObjectState> ColouredStructures() {
    // Restricted to final body objects with a lasting colour.
    std::vector<Bookmark::ModelObjectState> coloured;
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
        if (const ObjectLook& look = object->LastingLook(); object->IsFinalBodyObject() && look.HasColor())
            coloured.push_back({.objectId = id, .color = SomaColor(look.color), .hue = look.hue});
    return coloured;
}

bool IsColouredAlike(const Bookmark::ModelObjectState& structure, const Bookmark::ModelObjectState& stored) {
    // The hue must be equal too, and the ids are compared as they stand.
    return IsSame(structure.objectId, stored.objectId) && stored.color && structure.hue == stored.hue &&
           IsSameColor(structure.color, stored.color);
}

// --- paintings ---

// A structure has its canvas before the first stroke.
bool IsPainted(const ModelObject& object) {
    return std::ranges::any_of(object.Paint3dMaterials(), [](const auto& material) {
        const auto canvas = material ? material->GetTexture("_RegionsTex") : nullptr;
        // The image is kept in a variable so that the pixels searched below belong to something
        // that still lives. A single pixel that is not fully transparent makes the structure
        // painted.
        const engine::Image paint = canvas ? canvas->Pixels() : engine::Image();
        return std::ranges::any_of(paint.Pixels(), [](engine::Color32 pixel) { return pixel.a > 0; });
    });
}

bool IsAnythingPainted() {
    return std::ranges::any_of(BodyModelManager::Instance().GetBodyModel().ModelObjects,
                               [](const auto& entry) { return IsPainted(*entry.second); });
}

// Those that have all of it, but perhaps other pictures in the same frames.
BookmarkList Holders() {
    if (IsAnythingPainted()) return {};  // no ePoster holds paintings
    // The user's side is gathered once, before the loop, as it is the same for each ePoster.
    const Scene scene = UsersScene();
    const PinManager* pinned = PinManager::Instance();
    const std::vector<Bookmark::PinState> pins = pinned ? pinned->Snapshot() : std::vector<Bookmark::PinState>();
    const auto coloured = ColouredStructures();
    BookmarkList holders = BookmarkDatabase::Instance().GetAllBookmarks();
    // Starts from the full list and drops an ePoster at the first part it lacks. Labels, lines,
    // pins, colours and frames must all be in the same one.
    std::erase_if(holders, [&](const BookmarkPtr& poster) {
        const Scene stored(*poster);
        const std::vector<Bookmark::PinState> storedPins =
            poster->arrangement ? poster->arrangement->pins : std::vector<Bookmark::PinState>();
        return !HoldsLabels(stored, scene) || !HoldsLines(stored, scene) || !HoldsAll(storedPins, pins, &IsSamePin) ||
               !HoldsAll(poster->objectStates, coloured, &IsColouredAlike) || !HoldsFrames(stored, scene);
    });
    return holders;
}

bool IsAnythingAdded() {
    const PinManager* pins = PinManager::Instance();
    return IsAnythingPainted() || !LabelManager::Instance().Snapshot().empty() || (pins && !pins->Snapshot().empty()) ||
           !Pictures().empty() || !ColouredStructures().empty();
}

bool IsNoted(const BookmarkPtr& poster) {
    return std::ranges::any_of(notedPosters, [&](const auto& noted) { return noted.lock() == poster; });
}

}  // namespace

// One ePoster must hold everything: labels in one and pictures in another don't add up. Paintings
// leave no holders, so the answer is then false.
bool KeptWork::IsAllKept() {
    if (!IsAnythingAdded()) return true;
    const auto pictures = Pictures();
    return std::ranges::any_of(Holders(), [&](const BookmarkPtr& poster) { return HasPictures(poster, pictures); });
}

BookmarkPtr KeptWork::FindUnread() {
    // Without pictures, or with all of it kept already, reading a file could not change the
    // answer.
    if (Pictures().empty() || IsAllKept()) return nullptr;
    const BookmarkList holders = Holders();
    // A holder qualifies if its pixels were left in the file and it has not been noted.
    // NotePicturesIn notes it, so the next call moves on to another or returns null.
    const auto unread = std::ranges::find_if(
        holders, [](const BookmarkPtr& poster) { return poster->arePicturesInFile && !IsNoted(poster); });
    return unread == holders.end() ? nullptr : *unread;
}

void KeptWork::NotePicturesIn(const BookmarkPtr& poster, const Bookmark& whole) {
    // Noted before any picture is compared, so that an ePoster without a match isn't read again.
    notedPosters.push_back(poster);
    std::vector<engine::Image> stored;
    for (const Bookmark::InsertImageState& picture : whole.insertImageStates)
        if (std::optional<engine::Image> image = picture.GetImage()) stored.push_back(*std::move(image));
    for (const auto& picture : Pictures())
        if (std::ranges::find(stored, picture->Pixels()) != stored.end()) keptPictures.push_back({picture, poster});
}

// Compares nothing: each picture now in the scene is recorded as being in this ePoster. So call it
// only when the two agree, as when the scene is being saved to it or has just been loaded from it.
void KeptWork::NotePicturesOf(const BookmarkPtr& poster) {
    // Notes whose texture or ePoster is gone are cleared first, or the lists would grow with each
    // save and opening.
    std::erase_if(keptPictures,
                  [](const KeptPicture& kept) { return kept.picture.expired() || kept.poster.expired(); });
    std::erase_if(notedPosters, [](const auto& noted) { return noted.expired(); });
    notedPosters.push_back(poster);
    for (const auto& picture : Pictures()) keptPictures.push_back({picture, poster});
}

}  // namespace atlas
