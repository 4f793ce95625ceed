#include "common/saved/Bookmark.h"

#include <cmath>
#include <stdexcept>

#include "engine/base/Culture.h"
#include "engine/fields/Json.h"
#include "engine/fields/ObjectFile.h"
#include "engine/io/Files.h"

namespace atlas {

std::string SerializableGuid::ToGuid() const {
    if (!Value || Value->empty()) return "00000000-0000-0000-0000-000000000000";
    if (std::optional<std::string> guid = engine::ParseGuid(*Value)) return *std::move(guid);
    throw std::invalid_argument("\"" + *Value + "\" is no GUID");
}

// Older files may hold an offset from a structure at which the label no longer points; its depth is another one.
constexpr float DepthOfFreeEnd = 1;

std::optional<engine::Vector2> Bookmark::LabelState::GetFreeEnd() const {
    if (!anchorId.value_or("").empty() || !anchorOffset || anchorOffset->z != DepthOfFreeEnd) return std::nullopt;
    if (!std::isfinite(anchorOffset->x + anchorOffset->y)) return std::nullopt;
    return engine::Vector2(anchorOffset->x, anchorOffset->y);
}

void Bookmark::LabelState::SetFreeEnd(engine::Vector2 end) {
    anchorId.reset();
    anchorOffset = engine::Vector3(end, DepthOfFreeEnd);
}

std::optional<engine::Image> Bookmark::InsertImageState::GetImage() const {
    if (source) return source();
    if (!imageData || imageWidth <= 0 || imageHeight <= 0) return std::nullopt;
    const std::size_t count = static_cast<std::size_t>(imageWidth) * static_cast<std::size_t>(imageHeight);
    if (imageData->size() / 4 < count) return std::nullopt;
    std::vector<engine::Color32> pixels(count);
    const std::uint8_t* byte = imageData->data();
    for (engine::Color32& pixel : pixels) {
        pixel = {byte[1], byte[2], byte[3], byte[0]};
        byte += 4;
    }
    return engine::Image(imageWidth, imageHeight, std::move(pixels));
}

void Bookmark::InsertImageState::SetImage(const engine::Image& image) {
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
    if (std::find(known.begin(), known.end(), value) == known.end()) value = Enum();
}

std::vector<Bookmark::LabelState>& LabelsOf(Bookmark& bookmark) {
    Bookmark::Arrangement& arrangement = *bookmark.arrangement;
    return arrangement.areNotesHidden ? arrangement.hiddenLabelStates : bookmark.labelStates;
}

void ListTypedLabels(Bookmark& bookmark) {
    if (!bookmark.arrangement) return;
    std::vector<int>& typed = bookmark.arrangement->typedLabels;
    typed.clear();
    for (int number = 0; const Bookmark::LabelState& label : LabelsOf(bookmark)) {
        if (label.isTyped) typed.push_back(number);
        ++number;
    }
}

void MarkTypedLabels(Bookmark& bookmark) {
    std::vector<Bookmark::LabelState>& labels = LabelsOf(bookmark);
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

// The object file has the arrangement in a stream of its own behind the record, where other readers stop. Others may
// have left the rest of an older file there, even of one of ours, so this names the time of its record.
struct StreamBehind {
    static constexpr std::string_view StoredName = "Somavista.ArrangementOfBookmark";
    engine::OptionalText date;
    engine::OptionalText contentFolder;
    BodySystemsType systemOfCard = BodySystemsType::Unknown;
    Bookmark::Arrangement arrangement;
    BOOST_DESCRIBE_CLASS(StreamBehind, (), (date, contentFolder, systemOfCard, arrangement), (), ())
};

void ReadStreamBehind(engine::ByteSpan behind, KeptScene& kept) {
    if (behind.empty()) return;
    try {
        StreamBehind stream = engine::FromObjectFile<StreamBehind>(behind);
        if (stream.date != kept.scene.date) return;
        kept.contentFolder = std::move(stream.contentFolder);
        kept.systemOfCard = stream.systemOfCard;
        kept.scene.arrangement = std::move(stream.arrangement);
    } catch (const engine::ObjectFileError&) {
        // what an older, longer file has left
    }
}

}  // namespace

std::string ToBookmarkJson(const Bookmark& bookmark) {
    const ArrangedBookmark whole{AsStored(bookmark)};
    return bookmark.arrangement ? engine::ToJson(whole) : engine::ToJson(static_cast<const Bookmark&>(whole));
}

Bookmark FromBookmarkJson(std::string_view json) { return Checked(engine::FromJson<ArrangedBookmark>(json)); }

engine::Bytes ToBookmarkObjectFile(const Bookmark& bookmark) { return ToObjectFile({bookmark}); }
Bookmark FromBookmarkObjectFile(engine::ByteSpan file) { return FromKeptSceneFile(file).scene; }

engine::Bytes ToObjectFile(const KeptScene& kept) {
    const Bookmark stored = AsStored(kept.scene);
    engine::Bytes file = engine::ToObjectFile(stored);
    if (!stored.arrangement) return file;
    const engine::Bytes behind =
        engine::ToObjectFile(StreamBehind{stored.date, kept.contentFolder, kept.systemOfCard, *stored.arrangement});
    file.insert(file.end(), behind.begin(), behind.end());
    return file;
}

// Older files have the arrangement among the fields of the record.
KeptScene FromKeptSceneFile(engine::ByteSpan file) {
    ArrangedBookmark bookmark;
    const engine::ByteSpan behind = engine::ReadObjectFile(engine::ValueTypeOf<ArrangedBookmark>(), &bookmark, file);
    KeptScene kept{std::move(bookmark)};
    if (!kept.scene.arrangement) ReadStreamBehind(behind, kept);
    kept.scene = Checked(std::move(kept.scene));
    return kept;
}

bool Bookmark::StoredSlide::IsFor(std::size_t labelCount, std::size_t pictureCount) const {
    float sum = cameraWay.x + cameraWay.y + cameraWay.z + lensWay.x + lensWay.y + way.x + way.y + scale;
    for (const auto* places : {&labels, &pictures})
        for (const Place& place : *places) sum += place.size.x + place.size.y + place.position.x + place.position.y;
    return labels.size() == labelCount && pictures.size() == pictureCount && std::isfinite(sum) && scale > 0;
}

bool Bookmark::StoredView::IsFor(std::size_t labelCount, std::size_t pictureCount) const {
    const auto sum = [](const auto&... vectors) { return (... + glm::length(vectors)); };
    float numbers = depth + scale + sum(camera.GetVector3(), firstCamera.GetVector3(), firstOnSlide.GetVector3()) +
                    sum(lensWay.GetVector2(), way.GetVector2());
    for (const auto* places : {&labels, &pictures})
        for (const Place& place : *places)
            numbers += place.scale + sum(place.size.GetVector2(), place.position.GetVector2(), place.way.GetVector2());
    return labels.size() == labelCount && pictures.size() == pictureCount && std::isfinite(numbers) && depth > 0 &&
           scale > 0;
}

Bookmark Bookmark::InWideWindow() const {
    Bookmark wide = *this;
    if (!arrangement || !arrangement->wideSlide) return wide;
    const StoredSlide slide = *std::exchange(wide.arrangement->wideSlide, std::nullopt);
    std::vector<LabelState>& labels = LabelsOf(wide);
    // Files also hold an empty one where there is none.
    if (!slide.IsFor(labels.size(), insertImageStates.size()) || !cameraPosition) return wide;
    wide.arrangement->lastView.reset();
    wide.arrangement->screen = slide.screen;
    wide.arrangement->canvas = slide.canvas;
    wide.arrangement->labelScale = slide.labelScale;
    wide.arrangement->lensShift = arrangement->lensShift.GetVector2() + slide.lensWay.GetVector2();
    wide.cameraPosition = cameraPosition->GetVector3() + slide.cameraWay.GetVector3();
    for (std::size_t i = 0; i < labels.size(); ++i) {
        labels[i].size = slide.labels[i].size;
        labels[i].position = slide.labels[i].position;
        if (const auto end = labels[i].GetFreeEnd())
            labels[i].SetFreeEnd((*end - slide.way.GetVector2()) / slide.scale);
    }
    for (std::size_t i = 0; i < slide.pictures.size(); ++i) {
        wide.insertImageStates[i].size = slide.pictures[i].size;
        wide.insertImageStates[i].position = slide.pictures[i].position;
    }
    return wide;
}

}  // namespace atlas
