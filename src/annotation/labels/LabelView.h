// A label on the screen: a box with a text, a line to a place on a structure, and the handles for editing. It draws
// what its model says and reports every change to the label manager.
//
// Its pivot is the upper left corner. Sizes are canvas units; places in the world are drawn pixels.
#pragma once

#include "annotation/ArrangedPanel.h"
#include "annotation/labels/LabelModel.h"
#include "annotation/labels/LabelViewBodyRaycaster.h"
#include "engine/scene/Event.h"

namespace engine {
class Button;
class Graphic;
class ImageView;
class InputField;
class Label;
class Polyline;
}  // namespace engine

namespace atlas {

class LabelFadeAnimator;
class LinePointerDragger;
class PanelDragger;

class LabelView : public ArrangedPanel {
public:
    engine::Event<LabelView&> OnCloseClickedHandler;  // it has destroyed itself by then
    engine::Event<LabelView&> OnEditClickedHandler;
    engine::Event<LabelView&> OnSelectClickedHandler;
    engine::Event<LabelView&, const std::string&> OnModifiedText;
    engine::Event<LabelView&, const ModelObjectPtr&> OnWorldAnchorChangeHandler;

    void Setup(int internalId);
    int LabelModelInternalId() const { return _labelModelInternalId; }
    // The prototype gives the shape of the box.
    void Render(const LabelModelPtr& model, const LabelView* prototype);
    void OnEditClicked();
    void BeginWriting();
    void DeselectButton();
    void ShowPencil(bool isShown) const;  // of a button label
    std::string ShownWords() const;
    // While it is being written in.
    engine::OptionalText UnfinishedText() const;
    void Delete();  // without telling anybody
    void Close();   // as its own button does

    // --- the box ---
    engine::Vector2 WorldSize() const;
    void ShowAt(const CanvasPlace& place, float scale) override;
    void SetWaits(bool waits) override;
    engine::Vector2 SizeHere(engine::Vector2 chosen) const override { return InAvailableSizeRange(chosen); }
    CanvasPlace WithWords(const CanvasPlace& own) const override;
    engine::Vector2 SizeElsewhere(engine::Vector2 size) const override;  // larger where the words need it
    void SetSize(engine::Vector2 size, bool validate);
    void SetSizeAccordingToText();
    void KeepSizeFor(std::string words);                           // as it is
    const std::string& WordsOfBox() const { return _wordsOfBox; }  // with which it got its size
    void SetPosition(float x, float y);  // in the world, as the user does; the knob stays where it is
    static constexpr float MarginOnCanvas = 8;
    bool IsOnCanvas() const;
    void KeepOnCanvas();

    // --- the pointer ---
    // The place is the structure's pivot less the offset, which is in the structure's own space.
    void SetWorldPointerAnchor(const ModelObjectPtr& modelObject, engine::Vector3 offset);
    void PointAt(const ModelObjectPtr& modelObject, engine::Vector3 point);  // in the world
    // At no structure, but at a place of this window, in canvas units from its middle.
    void PointIntoGap(engine::Vector2 end);
    const std::optional<engine::Vector2>& FreeEnd() const { return _freeEnd; }
    void MoveFreeEnd(engine::Vector2 end) { _freeEnd = end; }  // another window shows the label
    void DiscardPointerPosition();
    void FindAnchorAgain();  // after the body was parsed anew
    // The label is away while its structure is hidden. Tells whether that has changed.
    bool FollowStructure();
    const ModelObjectPtr& ModelAnchor() const { return _modelAnchor; }
    // The panel as a label, when it is one that points at a structure.
    static const LabelView* Pointing(const ArrangedPanel* panel);
    engine::Vector3 ModelAnchorOffset() const { return _modelAnchorOffset; }
    engine::Vector3 AnchorPoint() const;      // on the body, with a structure as its anchor
    engine::Vector2 PointerPosition() const;  // the middle of the knob, in the world
    engine::Polyline* PointerLine() const;    // null for a preview

    void OnCreated() override;
    void OnLateUpdate() override;  // after the body and the camera have moved
    void OnDrag(const engine::PointerData& data) override;

    BOOST_DESCRIBE_CLASS(LabelView, (ArrangedPanel), (OnEditClicked), (),
                         (FontSizeSmall, FontSizeMedium, FontSizeLarge, MinimumSizeSmall, MinimumSizeMedium,
                          MinimumSizeLarge, AnchorButtonMultiplier, ShouldValidateSize, DisableSizeLimit, EmptyText,
                          DeleteButton, ResizeDragger, LinePointerDragger, ColorizeButton, ColorizeText, InputField,
                          LabelText, LineAnchorParent, BackgroundImage, BackgroundOutlineImage, SelectedBackgroundImage,
                          InterceptingButtonNode, SelectButtonNode, SelectedButtonBackground, Pencil, IsNotAnchored,
                          BackgroundActions, LabelAnchorIcon, ButtonAnchorIcon, _exampleProtoype))

private:
    // --- LabelView.cpp ---
    void BindControls();
    void OnEditingEnded(const std::string& text);
    void OnBoxClicked();
    void OnSelectClicked();
    void OnColorizeClicked();
    bool CanColorize() const;
    bool HasControls() const;
    void RenderText(const LabelModel& model);
    void RenderSelection(const LabelModel& model);
    void RenderSetting(const LabelSetting& setting);
    void RenderShape(const LabelView& prototype);
    engine::Vector2 PlaceOnCanvas(float margin) const;
    engine::Vector2 InAvailableSizeRange(engine::Vector2 size) const;
    engine::Vector2 SizeFor(const std::string& words) const;
    float WidthOfLongestWord(const std::string& words) const;
    void GrowWith(const std::string& text);
    engine::Vector2 Grown(engine::Vector2 size, const engine::Label& written, const std::string& text) const;
    void OnResize(engine::Vector2 delta);

    // --- LabelViewPointer.cpp ---
    void CreatePointerLine();
    void KeepPointerDuring(const std::function<void()>& changeOfBox);
    void TakePointerHome();
    void SetPointerPosition(engine::Vector2 position);
    void OnPointerDragged();
    void OnPointerDropped();
    void DiscardWorldAnchor();
    void RefreshWorldAnchor();
    void PointWhereKnobIs();
    void RefreshFreeEnd();
    void UpdateLines();
    bool IsModelAnchorVisible() const;
    bool LiesUnderPanel() const;
    void ShowWhereSeen();

    float FontSizeSmall = 24, FontSizeMedium = 30, FontSizeLarge = 40;
    engine::Vector2 MinimumSizeSmall{300, 136}, MinimumSizeMedium{400, 176}, MinimumSizeLarge{500, 216};
    engine::Vector2 AnchorButtonMultiplier{0.5f};  // the knob's home, in its own sizes
    bool ShouldValidateSize = true;
    bool DisableSizeLimit = false;
    std::string EmptyText = "-";

    engine::Ref<engine::Button> DeleteButton;
    engine::Ref<PanelDragger> ResizeDragger;
    engine::Ref<atlas::LinePointerDragger> LinePointerDragger;
    engine::Ref<engine::Button> ColorizeButton;
    engine::Ref<engine::Graphic> ColorizeText;
    engine::Ref<engine::InputField> InputField;
    engine::Ref<engine::Label> LabelText;
    engine::Ref<engine::Node> LineAnchorParent;  // the line starts at the nearest of its children
    engine::Ref<engine::ImageView> BackgroundImage, BackgroundOutlineImage, SelectedBackgroundImage;
    // The first lies over the field, too, until that is written in, for the field would take every drag.
    engine::Ref<engine::Button> InterceptingButtonNode, SelectButtonNode;
    engine::Ref<engine::Node> SelectedButtonBackground, Pencil, IsNotAnchored, BackgroundActions;
    engine::Ref<engine::Node> LabelAnchorIcon, ButtonAnchorIcon;
    bool _exampleProtoype = false;  // shows a style, and points at nothing

    int _labelModelInternalId = 0;
    bool _isEditMode = false;
    bool _isButton = false;
    bool _saysName = false;
    std::string _wordsOfBox;
    LabelSize _labelSize = LabelSize::Small;
    engine::Color _colorizeColor{0, 0, 0, 0};
    ModelObjectPtr _modelAnchor;
    engine::Vector3 _modelAnchorOffset{0};
    std::optional<engine::Vector2> _freeEnd;
    bool _isPointerDragged = false;
    bool _isPointerHidden = true;
    bool _waits = false;
    bool _isUnderPanel = false;
    engine::Ref<LabelFadeAnimator> _fadeAnimator;
    engine::Ref<engine::Polyline> _pointerLineRenderer;
    LabelViewBodyRaycaster _labelViewBodyRaycaster;
};

}  // namespace atlas
