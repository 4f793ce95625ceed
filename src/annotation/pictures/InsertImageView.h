// One of the user's pictures over the scene, or the empty frame for one. Only the one that is being edited can be
// moved, resized and deleted.
#pragma once

#include <functional>

#include "annotation/ArrangedPanel.h"
#include "engine/render/Image.h"

namespace engine {
class AspectRatio;
class Button;
class RawImageView;
class Texture;
}  // namespace engine

namespace atlas {

class InsertImageManager;
class PanelDragger;

class InsertImageView : public ArrangedPanel {
public:
    std::function<void(InsertImageView&)> OnRemoveInsertImageView;

    void Initialize(InsertImageManager& manager);
    void DestroyImageView();

    void SetImage(engine::Image image);
    void SetPickedImage(engine::Image image);             // one that nobody has enlarged stays as small as it can be
    std::shared_ptr<engine::Texture> GetTexture() const;  // null for an empty frame

    engine::Vector2 Position() const;    // of its middle, in drawn pixels
    void SetSize(engine::Vector2 size);  // the width follows the height
    void SetToMinimumSize() { SetSize(LeastSize()); }

    void OnEditEnter();
    void OnEditExit();

    void OnDrag(const engine::PointerData& data) override;
    bool GoesWithScene() const override { return true; }

    BOOST_DESCRIBE_CLASS(InsertImageView, (ArrangedPanel), (), (),
                         (_minimumSize, _img, _placeholder, EditingButtons, DeleteButton, LoadImageButton,
                          ResizeDragger, InterceptingButton))

private:
    engine::Vector2 LeastSize() const;
    bool IsEditing() const;
    void StepOutOf(const engine::Rect& panel);

    engine::Vector2 _minimumSize{160, 120};
    engine::Ref<engine::RawImageView> _img;
    engine::Ref<engine::Node> _placeholder;
    engine::Ref<engine::Node> EditingButtons;
    engine::Ref<engine::Button> DeleteButton;
    engine::Ref<engine::Button> LoadImageButton;
    engine::Ref<PanelDragger> ResizeDragger;
    engine::Ref<engine::Button> InterceptingButton;

    engine::Ref<InsertImageManager> _insertImageManager;
    engine::Ref<engine::AspectRatio> _aratioFitter;
};

}  // namespace atlas
