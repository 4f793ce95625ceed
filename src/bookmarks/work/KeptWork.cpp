#include "bookmarks/work/KeptWork.h"

#include "annotation/labels/LabelManager.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"
#include "annotation/pins/PinManager.h"
#include "body/model/BodyModelManager.h"
#include "bookmarks/store/BookmarkDatabase.h"
#include "engine/render/Texture.h"

namespace atlas {

namespace {

// Some files hold an empty text where there is none.
bool IsSame(const engine::OptionalText& text, const engine::OptionalText& stored) {
    return text.value_or("") == stored.value_or("");
}

// Some files, and posters that arrange themselves, do not tell everything.
bool IsSamePlace(const std::optional<SomaVector2>& place, const std::optional<SomaVector2>& stored) {
    constexpr float Rounding = 1;
    return !place || !stored || glm::distance(place->GetVector2(), stored->GetVector2()) <= Rounding;
}

bool IsSameColor(const std::optional<SomaColor>& color, const std::optional<SomaColor>& stored) {
    return !color || !stored || engine::Same(color->GetColor(), stored->GetColor());
}

// Older ePosters have other names for some.
bool IsSameStructure(const engine::OptionalText& id, const engine::OptionalText& stored) {
    if (IsSame(id, stored)) return true;
    const BodyModel& body = BodyModelManager::Instance().GetBodyModel();
    const ModelObjectPtr structure = body.Find(id.value_or(""));
    return structure && structure == body.Find(stored.value_or(""));
}

bool IsSameLine(const Bookmark::LabelState& label, const Bookmark::LabelState& stored) {
    const auto end = label.GetFreeEnd(), storedEnd = stored.GetFreeEnd();
    return IsSameStructure(label.anchorId, stored.anchorId) && end.has_value() == storedEnd.has_value() &&
           IsSamePlace(end, storedEnd);
}

bool IsSameLook(const Bookmark::LabelState& label, const Bookmark::LabelState& stored) {
    return label.labelSize == stored.labelSize && label.labelTypeIndex == stored.labelTypeIndex &&
           IsSameColor(label.textColor, stored.textColor) && IsSameColor(label.fillColor, stored.fillColor) &&
           IsSamePlace(label.position, stored.position);
}

// The name of a structure, in any language.
bool IsName(const Bookmark::LabelState& label) {
    const ModelObjectPtr structure = BodyModelManager::Instance().FindBy(label.anchorId.value_or(""));
    return structure && !label.isTyped && FormOfName(*structure, label.text.value_or(""));
}

bool IsSameNote(const Bookmark::LabelState& label, const Bookmark::LabelState& stored) {
    if (!IsSameLine(label, stored) || !IsSameLook(label, stored)) return false;
    return IsSame(label.text, stored.text) || (IsName(label) && IsName(stored));
}

bool IsSamePin(const Bookmark::PinState& pin, const Bookmark::PinState& stored) {
    return IsSameStructure(pin.structure, stored.structure) && IsSame(pin.title, stored.title) &&
           IsSame(pin.description, stored.description);
}

template <class Note>
bool HoldsAll(const std::vector<Note>& stored, const std::vector<Note>& notes,
              bool (*isSame)(const Note&, const Note&)) {
    return std::ranges::all_of(notes, [&](const Note& note) {
        return std::ranges::any_of(stored, [&](const Note& kept) { return isSame(note, kept); });
    });
}

// --- pictures ---

// The list of ePosters has no room for the pixels of their pictures, so it is noted which ones are in which.
struct KeptPicture {
    std::weak_ptr<const engine::Texture> picture;
    std::weak_ptr<const Bookmark> poster;
};
std::vector<KeptPicture> keptPictures;

// An empty frame is nothing to lose.
std::vector<std::shared_ptr<const engine::Texture>> Pictures() {
    std::vector<std::shared_ptr<const engine::Texture>> pictures;
    const InsertImageManager* manager = InsertImageManager::Instance();
    if (!manager) return pictures;
    for (const InsertImageView* view : manager->Items())
        if (auto picture = view->GetTexture()) pictures.push_back(std::move(picture));
    return pictures;
}

bool HasPictures(const BookmarkPtr& poster, const std::vector<std::shared_ptr<const engine::Texture>>& pictures) {
    return std::ranges::all_of(pictures, [&](const auto& picture) {
        return std::ranges::any_of(keptPictures, [&](const KeptPicture& kept) {
            return kept.picture.lock() == picture && kept.poster.lock() == poster;
        });
    });
}

bool IsSameFrame(const Bookmark::InsertImageState& picture, const Bookmark::InsertImageState& stored) {
    return IsSamePlace(picture.position, stored.position) && IsSamePlace(picture.size, stored.size);
}

std::vector<Bookmark::InsertImageState> Frames() {
    const InsertImageManager* manager = InsertImageManager::Instance();
    std::vector<Bookmark::InsertImageState> frames;
    if (manager) frames = manager->Snapshot();
    std::erase_if(frames, [](const auto& frame) { return !frame.HasImage(); });
    return frames;
}

// --- colours ---

// Of each structure that has one, as ePosters store it.
std::vector<Bookmark::ModelObjectState> ColouredStructures() {
    std::vector<Bookmark::ModelObjectState> coloured;
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
        if (const ObjectLook& look = object->LastingLook(); object->IsFinalBodyObject() && look.HasColor())
            coloured.push_back({.objectId = id, .color = SomaColor(look.color), .hue = look.hue});
    return coloured;
}

bool IsColouredAlike(const Bookmark::ModelObjectState& structure, const Bookmark::ModelObjectState& stored) {
    return IsSame(structure.objectId, stored.objectId) && stored.color && structure.hue == stored.hue &&
           IsSameColor(structure.color, stored.color);
}

// --- paintings ---

// A structure has its canvas before the first stroke.
bool IsPainted(const ModelObject& object) {
    return std::ranges::any_of(object.Paint3dMaterials(), [](const auto& material) {
        const auto canvas = material ? material->GetTexture("_RegionsTex") : nullptr;
        const engine::Image paint = canvas ? canvas->Pixels() : engine::Image();
        return std::ranges::any_of(paint.Pixels(), [](engine::Color32 pixel) { return pixel.a > 0; });
    });
}

bool IsAnythingPainted() {
    return std::ranges::any_of(BodyModelManager::Instance().GetBodyModel().ModelObjects,
                               [](const auto& entry) { return IsPainted(*entry.second); });
}

}  // namespace

bool KeptWork::IsAllKept() {
    if (IsAnythingPainted()) return false;  // no ePoster holds paintings
    const std::vector<Bookmark::LabelState> labels = LabelManager::Instance().Snapshot();
    const PinManager* pinned = PinManager::Instance();
    const std::vector<Bookmark::PinState> pins = pinned ? pinned->Snapshot() : std::vector<Bookmark::PinState>();
    const auto pictures = Pictures();
    const auto frames = Frames();
    const auto coloured = ColouredStructures();
    if (labels.empty() && pins.empty() && pictures.empty() && coloured.empty()) return true;
    return std::ranges::any_of(BookmarkDatabase::Instance().GetAllBookmarks(), [&](const BookmarkPtr& poster) {
        const Bookmark shown = GlobalState::IsPhone() ? *poster : poster->InWideWindow();
        const Bookmark::Arrangement arrangement = shown.arrangement.value_or(Bookmark::Arrangement());
        const auto& stored = arrangement.areNotesHidden ? arrangement.hiddenLabelStates : shown.labelStates;
        return HoldsAll(stored, labels, &IsSameNote) && HoldsAll(arrangement.pins, pins, &IsSamePin) &&
               HoldsAll(poster->objectStates, coloured, &IsColouredAlike) && HasPictures(poster, pictures) &&
               HoldsAll(shown.insertImageStates, frames, &IsSameFrame);
    });
}

void KeptWork::NotePicturesOf(const BookmarkPtr& poster) {
    std::erase_if(keptPictures,
                  [](const KeptPicture& kept) { return kept.picture.expired() || kept.poster.expired(); });
    for (const auto& picture : Pictures()) keptPictures.push_back({picture, poster});
}

}  // namespace atlas
