/*
 * Converts bookmarks to and from JSON and object files, and interprets some of their saved fields.
 * Writing passes through AsStored, which turns pictures into bytes and lists the typed labels.
 * Reading passes through Read and then Checked, which undoes that listing and replaces unknown
 * enum values. In an object file the arrangement follows the record as a second stream, matched to
 * it by date. A change to one direction needs its counterpart in the other.
 */
#include "common/saved/Bookmark.h"

#include <cmath>
#include <stdexcept>

#include "common/saved/OlderViews.h"
#include "engine/base/Culture.h"
#include "engine/fields/Json.h"
#include "engine/fields/ObjectFile.h"
#include "engine/io/Files.h"

namespace atlas {

std::string SerializableGuid::ToGuid() const {
    // A missing or empty value stands for the zero GUID; other text that does not parse throws.
    if (!Value || Value->empty()) return "00000000-0000-0000-0000-000000000000";
    if (std::optional<std::string> guid = engine::ParseGuid(*Value)) return *std::move(guid);
    throw std::invalid_argument("\"" + *Value + "\" is no GUID");
}

// Older files may hold an offset from a structure at which the label no longer points; its depth is another one.
constexpr float DepthOfFreeEnd = 1;

std::optional<engine::Vector2> Bookmark::LabelState::GetFreeEnd() const {
    if (!anchorId.value_or("").empty() || !anchorOffset || anchorOffset->z != DepthOfFreeEnd) return std::nullopt;
    // One test covers both numbers, since an infinity or NaN in either one carries into the sum.
    if (!std::isfinite(anchorOffset->x + anchorOffset->y)) return std::nullopt;
    return engine::Vector2(anchorOffset->x, anchorOffset->y);
}

void Bookmark::LabelState::SetFreeEnd(engine::Vector2 end) {
    // The anchor has to go as well, because GetFreeEnd finds no free end while an anchor id is
    // present.
    anchorId.reset();
    anchorOffset = engine::Vector3(end, DepthOfFreeEnd);
}

std::optional<engine::Image> Bookmark::InsertImageState::GetImage() const {
    // A source, when set, takes precedence over the stored bytes.
    if (source) return source();
    if (!imageData || imageWidth <= 0 || imageHeight <= 0) return std::nullopt;
    const std::size_t count = static_cast<std::size_t>(imageWidth) * static_cast<std::size_t>(imageHeight);
    // Dividing the size avoids an overflow that multiplying the count could cause. A 2 by 2
    // picture needs 16 bytes: 15 / 4 is 3, below 4, so there is no image. Surplus bytes are
    // ignored.
    if (imageData->size() / 4 < count) return std::nullopt;
    std::vector<engine::Color32> pixels(count);
    const std::uint8_t* byte = imageData->data();
    for (engine::Color32& pixel : pixels) {
        // The bytes lie as alpha, red, green, blue, while Color32 takes alpha last. SetImage
        // writes the same order.
        pixel = {byte[1], byte[2], byte[3], byte[0]};
        byte += 4;
    }
    return engine::Image(imageWidth, imageHeight, std::move(pixels));
}

void Bookmark::InsertImageState::SetImage(const engine::Image& image) {
    // Left in place, the old source would still answer GetImage instead of the new pixels.
    source = nullptr;
    imageWidth = image.Width();
    imageHeight = image.Height();
    imageData.emplace(image.Pixels().size() * 4);
    std::uint8_t* byte = imageData->data();
    for (const engine::Color32 pixel : image.Pixels()) {
        byte[0] = pixel.a, byte[1] = pixel.r, byte[2] = pixel.g, byte[3] = pixel.b;
        byte += 4;
    }
}

std::string Bookmark::TexturePreviewFullPath() const {
    if (overrideTexturePreviewPath && !overrideTexturePreviewPath->empty()) return *overrideTexturePreviewPath;
    // The preview takes the file's name without its extension: "Heart.json" leads to
    // "Heart.preview".
    return engine::Format("{0}/Custom Bookmarks/Previews/{1}.preview", engine::Files::DataFolder().string(),
                          engine::Path(fileName.value_or("")).stem().string());
}

// Only built-in bookmarks name their preview; the user's own lie in a folder whose path ends alike.
bool Bookmark::IsInResources() const {
    return overrideTexturePreviewPath && overrideTexturePreviewPath->find("Bookmarks/Previews") != std::string::npos;
}

// It may have been written on a device that speaks another language.
std::optional<engine::DateTime> Bookmark::Date() const {
    using engine::Culture;
    if (!date) return std::nullopt;
    if (const auto own = Culture::Current().ParseDate(*date)) return own;
    // The first culture that can parse the text wins, so the order decides for dates that fit
    // several of them, such as 03/04/2020.
    static const std::array known{Culture("en-US"), Culture("en-GB"), Culture("cs-CZ"), Culture("es-ES"),
                                  Culture("sk-SK"), Culture("it-IT"), Culture("pl-PL"), Culture("de-DE"),
                                  Culture("ru-RU"), Culture("hu-HU")};
    for (const Culture& culture : known)
        if (const auto foreign = culture.ParseDate(*date)) return foreign;
    return std::nullopt;
}

namespace {

template <class Enum>
void DefaultWhenUnknown(Enum& value) {
    const std::vector<Enum> known = engine::EnumValues<Enum>();
    // Falls back to the enumerator with the value zero, so that later code meets no number it has
    // no case for.
    if (std::find(known.begin(), known.end(), value) == known.end()) value = Enum();
}

std::vector<Bookmark::LabelState>& LabelsOf(Bookmark& bookmark) {
    // The bookmark must have an arrangement; both callers depend on a check made beforehand.
    Bookmark::Arrangement& arrangement = *bookmark.arrangement;
    return arrangement.areNotesHidden ? arrangement.hiddenLabelStates : bookmark.labelStates;
}

void ListTypedLabels(Bookmark& bookmark) {
    if (!bookmark.arrangement) return;
    std::vector<int>& typed = bookmark.arrangement->typedLabels;
    // Rebuilt at each save from the isTyped marks: typed, plain, typed gives 0 and 2. The numbers
    // count within the list that LabelsOf picks, which MarkTypedLabels must pick too.
    typed.clear();
    for (int number = 0; const Bookmark::LabelState& label : LabelsOf(bookmark)) {
        if (label.isTyped) typed.push_back(number);
        ++number;
    }
}

void MarkTypedLabels(Bookmark& bookmark) {
    std::vector<Bookmark::LabelState>& labels = LabelsOf(bookmark);
    // The numbers come from a file, so those outside the list are skipped.
    for (const int number : bookmark.arrangement->typedLabels)
        if (number >= 0 && number < std::ssize(labels)) labels[static_cast<std::size_t>(number)].isTyped = true;
}

// An unknown sex stays: the sex filter ignores it, and shows whom it has shown before.
Bookmark Checked(Bookmark bookmark) {
    for (auto& state : bookmark.objectStates) DefaultWhenUnknown(state.selectionType);
    for (auto& state : bookmark.labelStates) DefaultWhenUnknown(state.labelSize);
    if (bookmark.arrangement) {
        for (auto& state : bookmark.arrangement->hiddenLabelStates) DefaultWhenUnknown(state.labelSize);
        for (auto& state : bookmark.arrangement->statesBeneath) DefaultWhenUnknown(state.selectionType);
        MarkTypedLabels(bookmark);
    }
    for (auto& state : bookmark.bodySystemLayerStates) DefaultWhenUnknown(state.type);
    return bookmark;
}

// With what records hold in another way than files.
Bookmark AsStored(Bookmark bookmark) {
    // Works on a copy, so the caller's bookmark keeps its picture sources.
    for (Bookmark::InsertImageState& picture : bookmark.insertImageStates)
        if (picture.source) picture.SetImage(picture.source());
    ListTypedLabels(bookmark);
    return bookmark;
}

// With the field that not every file has.
struct ArrangedBookmark : Bookmark {
    static constexpr std::string_view StoredName = Bookmark::StoredName;
    BOOST_DESCRIBE_CLASS(ArrangedBookmark, (Bookmark), (arrangement), (), ())
};

struct BookmarkInFile : Bookmark {
    static constexpr std::string_view StoredName = Bookmark::StoredName;
    // Hides the member of the same name in Bookmark, so Read has to carry it over by hand.
    std::optional<ArrangementInFile> arrangement;
    BOOST_DESCRIBE_CLASS(BookmarkInFile, (Bookmark), (arrangement), (), ())
};

void Arrange(Bookmark& bookmark, const ArrangementInFile& arrangement) {
    bookmark.arrangement = arrangement;
    // A file without views gets them from its older fields. The arrangement is set first, so
    // OlderViews receives a bookmark that already has it.
    if (arrangement.views.empty()) bookmark.arrangement->views = arrangement.OlderViews(bookmark);
}

Bookmark Read(BookmarkInFile file) {
    // Taken out first, because the next line keeps only the Bookmark part of the file.
    const std::optional<ArrangementInFile> arrangement = std::move(file.arrangement);
    Bookmark bookmark = std::move(file);
    if (arrangement) Arrange(bookmark, *arrangement);
    return bookmark;
}

// The object file has the arrangement in a stream of its own behind the record, where other readers stop. Others may
// have left the rest of an older file there, even of one of ours, so this names the time of its record.
template <class Arrangement>
struct StreamBehind {
    // Written with Bookmark::Arrangement and read with ArrangementInFile, so both forms must share
    // this name.
    static constexpr std::string_view StoredName = "Somavista.ArrangementOfBookmark";
    engine::OptionalText date;
    engine::OptionalText contentFolder;
    BodySystemsType systemOfCard = BodySystemsType::Unknown;
    Arrangement arrangement;
    BOOST_DESCRIBE_CLASS(StreamBehind, (), (date, contentFolder, systemOfCard, arrangement), (), ())
};

void ReadStreamBehind(engine::ByteSpan behind, KeptScene& kept) {
    if (behind.empty()) return;
    try {
        // The stream is decoded in full before kept changes, so a failure leaves the scene as the
        // record gave it.
        auto stream = engine::FromObjectFile<StreamBehind<ArrangementInFile>>(behind);
        // Another date means the stream belongs to a different record, and nothing of it is used.
        if (stream.date != kept.scene.date) return;
        kept.contentFolder = std::move(stream.contentFolder);
        kept.systemOfCard = stream.systemOfCard;
        Arrange(kept.scene, stream.arrangement);
    } catch (const engine::ObjectFileError&) {
        // what an older, longer file has left
    }
}

}  // namespace

std::string ToBookmarkJson(const Bookmark& bookmark) {
    const ArrangedBookmark whole{AsStored(bookmark)};
    // Without an arrangement the plain Bookmark is written, which leaves the field out.
    return bookmark.arrangement ? engine::ToJson(whole) : engine::ToJson(static_cast<const Bookmark&>(whole));
}

Bookmark FromBookmarkJson(std::string_view json) { return Checked(Read(engine::FromJson<BookmarkInFile>(json))); }

engine::Bytes ToBookmarkObjectFile(const Bookmark& bookmark) { return ToObjectFile({bookmark}); }
Bookmark FromBookmarkObjectFile(engine::ByteSpan file) { return FromKeptSceneFile(file).scene; }

engine::Bytes ToObjectFile(const KeptScene& kept) {
    const Bookmark stored = AsStored(kept.scene);
    engine::Bytes file = engine::ToObjectFile(stored);
    // The content folder and the system of the card travel only in the second stream, so a scene
    // without an arrangement is stored without them.
    if (!stored.arrangement) return file;
    const engine::Bytes behind = engine::ToObjectFile(
        StreamBehind<Bookmark::Arrangement>{stored.date, kept.contentFolder, kept.systemOfCard, *stored.arrangement});
    file.insert(file.end(), behind.begin(), behind.end());
    return file;
}

// Older files have the arrangement among the fields of the record.
KeptScene FromKeptSceneFile(engine::ByteSpan file) {
    BookmarkInFile bookmark;
    const engine::ByteSpan behind = engine::ReadObjectFile(engine::ValueTypeOf<BookmarkInFile>(), &bookmark, file);
    KeptScene kept{Read(std::move(bookmark))};
    // An arrangement inside the record takes precedence, and the bytes behind it are then not
    // read.
    if (!kept.scene.arrangement) ReadStreamBehind(behind, kept);
    // Comes last, so that labels and states from either place are checked.
    kept.scene = Checked(std::move(kept.scene));
    return kept;
}

// A canvas without a size is none.
bool Bookmark::StoredView::IsFor(std::size_t labelCount, std::size_t pictureCount) const {
    const auto sum = [](const auto&... vectors) { return (... + glm::length(vectors)); };
    // Adds up the lengths of all the vectors so that one isfinite covers them: a single NaN or
    // infinity spoils the total.
    float numbers = labelScale + sum(screen.GetVector2(), canvas.GetVector2(), lensShift.GetVector2()) +
                    sum(camera.GetVector3(), led.GetVector3());
    for (const auto* places : {&labels, &pictures})
        for (const Place& place : *places) numbers += sum(place.size.GetVector2(), place.position.GetVector2());
    for (const SomaVector2& end : ends) numbers += sum(end.GetVector2());
    // The view must hold exactly one place for each label and each picture; with 3 labels and 2
    // places it does not fit.
    return labels.size() == labelCount && pictures.size() == pictureCount && std::isfinite(numbers) && labelScale > 0 &&
           std::min({screen.x, screen.y, canvas.x, canvas.y}) > 0;
}

}  // namespace atlas
