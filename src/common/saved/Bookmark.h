// One saved scene: poses, the display of every structure, layers, regions, style, labels and pictures, with what the
// gallery shows of it. A plain record; names, order and stored names of its fields are those of the files.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/BodySystems.h"
#include "common/EncodedVectors.h"
#include "common/saved/LabelSetting.h"
#include "engine/base/DateTime.h"
#include "engine/base/Text.h"
#include "engine/fields/TypeInfo.h"
#include "engine/render/Image.h"

namespace atlas {

struct SerializableGuid {
    static constexpr std::string_view StoredName = "Somavista.App.Model.Bookmarks.SerializableGuid";
    engine::OptionalText Value;

    // In the standard form; all zeros when there is none. Throws std::invalid_argument for a text that is no GUID.
    std::string ToGuid() const;
    bool operator==(const SerializableGuid&) const = default;
};
BOOST_DESCRIBE_STRUCT(SerializableGuid, (), (Value))

struct Bookmark {
    static constexpr std::string_view StoredName = "Somavista.App.Model.Bookmarks.Bookmark";

    struct ModelObjectState {
        static constexpr std::string_view StoredName = "Somavista.App.Model.Bookmarks.Bookmark+ModelObjectState";
        engine::OptionalText objectId;
        SelectionType selectionType = SelectionType::Default;
        std::optional<SomaColor> color;
        float hue = 0;
        BOOST_DESCRIBE_CLASS(ModelObjectState, (), (objectId, selectionType, color, hue), (), ())
    };

    struct LabelState {
        static constexpr std::string_view StoredName = "Somavista.App.Model.Bookmarks.Bookmark+LabelState";
        LabelSize labelSize = LabelSize::Small;
        int labelTypeIndex = 0;
        std::optional<SomaColor> textColor;
        std::optional<SomaColor> fillColor;
        std::optional<SomaColor> colorizeButtonColor;
        engine::OptionalText text;
        engine::OptionalText anchorId;
        std::optional<SomaVector3> anchorOffset;
        std::optional<SomaVector2> size;
        std::optional<SomaVector2> position;
        bool isButton = false;
        BOOST_DESCRIBE_CLASS(LabelState, (),
                             (labelSize, labelTypeIndex, textColor, fillColor, colorizeButtonColor, text, anchorId,
                              anchorOffset, size, position, isButton),
                             (), ())

        // No field of its own in the file, which has a list of them: somebody has typed the text, though it is also a
        // name of the structure. A name comes in the language of the reader, what was typed does not change.
        bool isTyped = false;

        // Where a line ends that points at no structure: in canvas units from the middle, as `position`. In the file
        // this is an `anchorOffset` without an `anchorId`.
        std::optional<engine::Vector2> GetFreeEnd() const;
        void SetFreeEnd(engine::Vector2 end);
    };

    struct InsertImageState {
        static constexpr std::string_view StoredName = "Somavista.App.Model.Bookmarks.Bookmark+InsertImageState";
        std::optional<std::vector<std::uint8_t>> imageData;  // A, R, G, B; rows from the bottom up
        int imageWidth = 0;
        int imageHeight = 0;
        std::optional<SomaVector2> size;
        std::optional<SomaVector2> position;
        BOOST_DESCRIBE_CLASS(InsertImageState, (), (imageData, imageWidth, imageHeight, size, position), (), ())

        // No field of the file: gives the picture in place of `imageData`, which is made of it only when the bookmark
        // is written. Any thread may call it.
        std::function<engine::Image()> source;
        std::weak_ptr<const void> shown;  // what the scene shows: the same as long as it is this picture

        // None when there are not as many bytes as the size asks for.
        std::optional<engine::Image> GetImage() const;
        void SetImage(const engine::Image& image);
        bool HasImage() const { return source || imageData; }
    };

    struct BodySystemLayerState {
        static constexpr std::string_view StoredName = "Somavista.App.Model.Bookmarks.Bookmark+BodySystemLayerState";
        BodySystemsType type = BodySystemsType::Unknown;
        std::vector<int> layers;
        bool needsRefreshing = false;
        BOOST_DESCRIBE_CLASS(BodySystemLayerState, (), (type, layers, needsRefreshing), (), ())
    };

    struct PinState {
        engine::OptionalText structure;
        SomaVector3 position;  // this and the rotation in the structure's own space
        SomaQuaternion rotation;
        engine::OptionalText title, description;
        BOOST_DESCRIBE_CLASS(PinState, (), (structure, position, rotation, title, description), (), ())
    };

    // How the user has left the scene in one window.
    struct StoredView {
        StoredView() {}  // or there could be no list of them in this class
        struct Place {
            SomaVector2 size, position;  // without a size, it has none in that window yet
            BOOST_DESCRIBE_CLASS(Place, (), (size, position), (), ())
        };
        SomaVector2 screen;  // in drawn pixels
        SomaVector2 canvas;
        float labelScale = 1;
        SomaVector3 camera;
        SomaVector2 lensShift;
        std::vector<Place> labels,
            pictures;                   // in canvas units from the middle, in the order of the bookmark's own lists
        std::vector<SomaVector2> ends;  // of the lines that end between structures
        bool isArranged = false;        // by hand
        bool isLed = false;             // from there, by what was done in other windows since
        SomaVector3 led;
        bool isCrowded = false;  // by labels and pictures that have grown in other windows since
        BOOST_DESCRIBE_CLASS(StoredView, (),
                             (screen, canvas, labelScale, camera, lensShift, labels, pictures, ends, isArranged, isLed,
                              led, isCrowded),
                             (), ())

        bool IsFor(std::size_t labelCount, std::size_t pictureCount) const;  // and all its numbers are some
    };

    static constexpr float OlderFieldOfView = 50;  // of files that do not tell

    // What newer files tell besides.
    struct Arrangement {
        Arrangement() {}  // or there could be no optional one in this class

        // --- how the last window has shown the scene, together with the places and the camera of the record ---
        // In drawn pixels and in the units of its canvas.
        SomaVector2 screen;
        SomaVector2 canvas;
        float labelScale = 1;                  // phones make many labels smaller
        SomaVector2 lensShift;                 // of the camera
        float fieldOfView = OlderFieldOfView;  // its own, upright, in degrees
        // The words with which the labels got their sizes, where these are not the present ones, as in another
        // language.
        std::vector<std::string> wordsOfBoxes;

        // --- what the user has done ---
        std::vector<StoredView> views;  // the newest is the last
        // The camera stood at home, without anything arranged around the body: every window has its own home.
        bool isAtHome = false;
        // The user has hidden labels and pictures: the labels are here, and not among `labelStates`.
        bool areNotesHidden = false;
        std::vector<LabelState> hiddenLabelStates;
        // What structures that were hidden with all others will be again: faded.
        std::vector<ModelObjectState> statesBeneath;
        std::vector<PinState> pins;
        std::vector<int> typedLabels;  // the numbers of those labels in their list, from 0
        BOOST_DESCRIBE_CLASS(Arrangement, (),
                             (screen, canvas, labelScale, lensShift, fieldOfView, wordsOfBoxes, views, isAtHome,
                              areNotesHidden, hiddenLabelStates, statesBeneath, pins, typedLabels),
                             (), ())
    };

    bool builtIn = false;
    engine::OptionalText description;
    engine::OptionalText date;  // as the device's culture writes it
    std::optional<SerializableGuid> uniqueID;
    int id = 0;
    engine::OptionalText customID;
    std::optional<SomaQuaternion> bodyRotation;
    std::optional<SomaVector3> bodyPosition;
    std::optional<SomaQuaternion> cameraRotation;
    std::optional<SomaVector3> cameraPosition;
    std::vector<int> lockedRegionIDs;
    std::vector<ModelObjectState> objectStates;
    std::vector<LabelState> labelStates;
    std::vector<InsertImageState> insertImageStates;
    engine::OptionalText style;
    std::vector<BodySystemLayerState> bodySystemLayerStates;
    int version = 0;
    engine::OptionalText name;
    engine::OptionalText overrideTexturePreviewPath;
    engine::OptionalText fileName;
    bool favorite = false;
    std::optional<std::vector<std::string>> tags;
    int language = -1;  // -1: all; 0 to 7
    engine::OptionalText folderID;
    bool isSomavista = false;
    Sex sex = Sex::Male;

    BOOST_DESCRIBE_CLASS(Bookmark, (),
                         (builtIn, description, date, uniqueID, id, customID, bodyRotation, bodyPosition,
                          cameraRotation, cameraPosition, lockedRegionIDs, objectStates, labelStates, insertImageStates,
                          style, bodySystemLayerStates, version, name, overrideTexturePreviewPath, fileName, favorite,
                          tags, language, folderID, isSomavista, sex),
                         (), ())

    std::optional<Arrangement> arrangement;  // only files that have it name it, behind all that other readers know

    // No field of the file: its pictures are there still, and `insertImageStates` holds only their places.
    bool arePicturesInFile = false;

    std::string TexturePreviewFullPath() const;
    bool IsInResources() const;  // the preview
    std::optional<engine::DateTime> Date() const;
};

// The two forms in which bookmarks are stored. Reading throws std::runtime_error for a file that holds none; values out
// of range read as their defaults, an unknown sex stays.
std::string ToBookmarkJson(const Bookmark& bookmark);
Bookmark FromBookmarkJson(std::string_view json);
engine::Bytes ToBookmarkObjectFile(const Bookmark& bookmark);
Bookmark FromBookmarkObjectFile(engine::ByteSpan file);

// The last scene of an atlas, with what only its next start needs. Its file is the object file of the scene, with more
// behind it.
struct KeptScene {
    Bookmark scene;
    engine::OptionalText contentFolder;
    BodySystemsType systemOfCard = BodySystemsType::Unknown;  // the body system that the user has chosen
};
engine::Bytes ToObjectFile(const KeptScene& kept);
KeptScene FromKeptSceneFile(engine::ByteSpan file);

// One line of the list of built-in bookmarks.
struct BookmarkManifestEntry {
    std::string id;
    bool phone = false;
    bool tablet = false;
    bool desktop = false;
    bool favorite = false;
    bool All() const { return phone && tablet && desktop; }
};
BOOST_DESCRIBE_STRUCT(BookmarkManifestEntry, (), (id, phone, tablet, desktop, favorite))

struct BookmarkManifest {
    std::vector<BookmarkManifestEntry> data;
};
BOOST_DESCRIBE_STRUCT(BookmarkManifest, (), (data))

}  // namespace atlas
