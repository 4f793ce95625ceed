// One of the user's pictures over the scene, or the empty frame for one. Only the one that is being edited can be
// moved, resized and deleted.
#pragma once

#include <functional>

#include "engine/render/Image.h"
#include "ui/panels/DragPanel.h"

namespace engine {
class AspectRatio;
class Button;
class RawImageView;
class Texture;
}  // namespace engine

namespace atlas {

class InsertImageManager;
class PanelDragger;

class InsertImageView : public DragPanel {
public:
    std::function<void(InsertImageView&)> OnRemoveInsertImageView;

    void Initialize(InsertImageManager& manager);
    void DestroyImageView();

    void SetImage(engine::Image image);
    std::shared_ptr<engine::Texture> GetTexture() const;  // null for an empty frame

    engine::Vector2 Size() const;        // canvas units
    engine::Vector2 Position() const;    // of its middle, in drawn pixels
    void SetSize(engine::Vector2 size);  // the width follows the height
    void SetToMinimumSize() { SetSize(_minimumSize); }
    // The user's own size and place, which a smaller window may have no room for.
    engine::Vector2 OwnSize() const;
    engine::Vector2 OwnPosition() const;
    // Brings it as near to those as the window allows. A new place may come from a canvas of another size.
    void Recalculate(std::optional<engine::Vector2> canvasOfPlace = {});

    void OnEditEnter();
    void OnEditExit();

    void OnDrag(const engine::PointerData& data) override;

    BOOST_DESCRIBE_CLASS(InsertImageView, (DragPanel), (), (),
                         (_minimumSize, _img, _placeholder, EditingButtons, DeleteButton, LoadImageButton,
                          ResizeDragger, InterceptingButton))

protected:
    bool IsTransformingParent() const override { return false; }

private:
    // In canvas units, from the middle of the canvas.
    struct Place {
        engine::Vector2 middle{0};
        float height = 0;
        bool operator==(const Place&) const = default;
    };

    bool IsEditing() const;
    Place ShownPlace() const;
    Place OwnPlace() const;

    engine::Vector2 _minimumSize{160, 120};
    engine::Ref<engine::RawImageView> _img;
    engine::Ref<engine::Node> _placeholder;
    engine::Ref<engine::Node> EditingButtons;
    engine::Ref<engine::Button> DeleteButton;
    engine::Ref<engine::Button> LoadImageButton;
    engine::Ref<PanelDragger> ResizeDragger;
    engine::Ref<engine::Button> InterceptingButton;

    Place _own, _inItsStead;  // as long as it is shown there, and the user has not moved it
    engine::Vector2 _canvas{0}, _canvasOfOwn{0};

    engine::Ref<InsertImageManager> _insertImageManager;
    engine::Ref<engine::AspectRatio> _aratioFitter;
};

}  // namespace atlas
