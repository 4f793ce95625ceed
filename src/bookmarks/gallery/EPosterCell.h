// One ePoster in the gallery: its picture and what describes it, and while it is selected the button that opens it.
#pragma once

#include "bookmarks/store/BookmarkFolder.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Event.h"
#include "engine/scene/Node.h"

namespace engine {
class Button;
class Label;
class Toggle;
}  // namespace engine

namespace atlas {

class PreviewView;

class EPosterCell : public engine::Component, public engine::IPointerClick {
public:
    const BookmarkPtr& GetBookmark() const { return _bookmark; }
    // Asks for its preview. With null the cell is idle, and waits for none.
    void Bind(BookmarkPtr bookmark);
    void ShowSelected(bool isSelected);  // without an event

    engine::Event<bool> OnSelected;
    engine::Event<> OnOpen;

    void OnCreated() override;
    void OnPointerClick(const engine::PointerData& data) override;  // a double click opens it

    BOOST_DESCRIBE_CLASS(EPosterCell, (engine::Component), (), (),
                         (_image, _name, _description, _fileName, _id, _idContainer, _favorite, _toggle,
                          _selectedContent, _open))

private:
    BookmarkPtr _bookmark;
    std::weak_ptr<Bookmark> _last;  // that it has shown

    engine::Ref<PreviewView> _image;
    engine::Ref<engine::Label> _name, _description, _id;
    engine::Ref<engine::Label> _fileName;  // for administrators; on a node that is its ground
    engine::Ref<engine::Node> _idContainer, _selectedContent;
    engine::Ref<engine::Node> _favorite;  // the mark
    engine::Ref<engine::Toggle> _toggle;
    engine::Ref<engine::Button> _open;
};

}  // namespace atlas
