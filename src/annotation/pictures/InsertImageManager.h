// Owns the pictures that the user lays over the scene, and knows which of them is being edited.
#pragma once

#include <vector>

#include "common/saved/Bookmark.h"
#include "engine/scene/Event.h"
#include "engine/scene/Node.h"
#include "interaction/touch/TapGuard.h"

namespace atlas {

class ImageFileBrowsingHelper;
class InsertImageView;

struct NewImage {
    std::optional<engine::Vector2> position;  // in drawn pixels; else the middle of the screen
    std::optional<engine::Image> image;       // else an empty frame
    bool enterEditMode = false;
};

class InsertImageManager : public engine::Component {
public:
    static InsertImageManager* Instance();  // null without a model scene

    int ImageCount() const { return static_cast<int>(_imagesList.size()); }
    InsertImageView* Item(int index) const;  // in the order of creation
    std::vector<InsertImageView*> Items() const;
    engine::Event<> OnImagesUpdated;  // one was added or removed

    void Create(NewImage image);
    void LoadImageFromFile(InsertImageView& view);
    void DeleteAll();
    void DeleteEmptyFrames();  // which are there only to be filled while the tool is open
    void Reset() { DeleteAll(); }

    // --- editing ---
    bool IsEditMode() const { return bool(_selectedImage); }
    bool IsImageViewEditing(const InsertImageView& view) const;
    void EnterEditMode(InsertImageView& view);  // opens the tool
    void ExitEditMode();

    // --- bookmarks ---
    static std::vector<InsertImageView*> StoredItems();  // without empty frames; also without a model scene
    // Files count the places of pictures in the pixels of the window for which they were arranged.
    std::vector<Bookmark::InsertImageState> Snapshot() const;
    void SetupFromBookmark(const Bookmark& bookmark);

    void OnStart() override;

    BOOST_DESCRIBE_CLASS(InsertImageManager, (engine::Component), (), (),
                         (_phoneUICanvas, _tabletUICanvas, imgTemplate))

private:
    engine::Node* UICanvas() const;
    void InterceptTaps();
    void OnRemoved(InsertImageView& view);

    engine::Ref<engine::Node> _phoneUICanvas;
    engine::Ref<engine::Node> _tabletUICanvas;
    engine::Ref<engine::Node> imgTemplate;

    std::vector<engine::Ref<InsertImageView>> _imagesList;
    engine::Ref<InsertImageView> _selectedImage;  // the one that is being edited
    engine::Ref<ImageFileBrowsingHelper> _fileBrowser;
    TapGuard _taps;
    bool _fileExplorerOpen = false;
};

}  // namespace atlas
