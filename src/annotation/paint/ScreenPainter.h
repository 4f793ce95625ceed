// Paints on the screen: a picture on its node's RawImageView, into which the mouse and the fingers draw. A texture that
// the view has at the start is the picture to paint on. One is made from a template for each painting.
#pragma once

#include <map>

#include "annotation/paint/DrawingHistory.h"
#include "annotation/paint/IPainter.h"
#include "annotation/paint/ScreenPainterDrawer.h"
#include "annotation/pictures/GroundOfPictures.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace engine {
class RawImageView;
class RectTransform;
}  // namespace engine

namespace atlas {

class LinePreview;

enum class DrawMode { Default, CustomBrush, FloodFill, Pattern, ShapeLines, Eraser };
enum class EraserMode { Default, BackgroundColor };  // back to the first picture; to the clear colour
BOOST_DESCRIBE_ENUM(DrawMode, Default, CustomBrush, FloodFill, Pattern, ShapeLines, Eraser)
BOOST_DESCRIBE_ENUM(EraserMode, Default, BackgroundColor)

class ScreenPainter : public engine::Component, public IPainter {
public:
    using TexturePtr = std::shared_ptr<engine::Texture>;

    void SetPaintSetting(PaintSettingPtr paintSetting, bool initialize) override;
    void DoUndo() override;
    void DoRedo() override;
    void ClearImage() override;
    void Close(bool save) override;  // writes its file in any case
    engine::Node* GetSceneNode() const override { return GetNode(); }

    // --- for controls that a template brings ---
    void SetBrushSize(int newSize);
    void SetPaintColor(engine::Color32 newColor);
    // The tuning of the brush's alpha is only kept for such controls; no brush reads it.
    void SetBrushAlphaStrength(float val) { brushAlphaStrengthVal = 255 / val; }
    float AlphaLerpVal() const { return drawing.paintColor.a / brushAlphaStrengthVal; }
    void SetDrawModeBrush() { drawMode = DrawMode::Default; }
    void SetDrawModeShapes() { drawMode = DrawMode::CustomBrush; }
    void SetDrawModeFill() { drawMode = DrawMode::FloodFill; }
    void SetDrawModePattern() { drawMode = DrawMode::Pattern; }
    void SetDrawModeLine() { drawMode = DrawMode::ShapeLines; }
    void SetDrawModeEraser() { drawMode = DrawMode::Eraser; }
    void SetPanZoomMode(bool state) { SetEnabled(!state); }
    void SetCanvasImage(const TexturePtr& newTexture);  // starts anew, on this picture
    void SetMaskImage(TexturePtr newTexture);           // starts anew when it has another size
    void ClearImageWithImage();                         // back to the picture that it started on, if any
    virtual void HideUI();
    virtual void ShowUI();

    const engine::Image& Pixels() const { return drawing.pixels; }
    TexturePtr GetCanvasAsTexture() const { return std::make_shared<engine::Texture>(drawing.pixels); }
    engine::Image GetScreenshot();                 // the painted area of the screen
    engine::Vector3 PixelToWorld(Texel at) const;  // in canvas units, from the middle of the picture
    int SnapToGrid(int val) const { return gridSize > 0 ? val / gridSize * gridSize : val; }
    bool IsConnectingBrushStokes() const;

    // After a stroke in a locked area: its pixels, the painted ones, their share in percent, where the stroke began.
    engine::Event<int, int, float, engine::Vector3> AreaPaintedEvent;

    void OnUpdate() override;
    void OnLateUpdate() override;

    BOOST_DESCRIBE_CLASS(ScreenPainter, (engine::Component),
                         (SetDrawModeBrush, SetDrawModeShapes, SetDrawModeFill, SetDrawModePattern, SetDrawModeLine,
                          SetDrawModeEraser, SetPanZoomMode),
                         (),
                         (drawing, enableTouch, connectBrushStokes, realTimeTexUpdate, textureUpdateSpeed, eraserMode,
                          getAreaSize, referenceArea, canvasSizeAdjust, scaleAdjust, resolutionScaler,
                          overrideResolution, overrideWidth, overrideHeight, filterMode, clearColor, useMaskImage,
                          maskTex, maskView, smoothenMaskEdges, useCustomBrushes, customBrushes, useCustomPatterns,
                          customPatterns, selectedPattern, linePreview, snapLinesToGrid, gridResolution, undoEnabled,
                          maxUndoBuffers, userInterface, hideUIWhilePainting, debugMode, brushAlphaStrength))

private:
    // From the first press to the last release.
    struct Stroke {
        bool isByTouch = false;
        std::map<int, std::optional<Texel>> pointers;  // where each was last; none while it is off the picture
        Texel lockSeed{0};
        std::optional<Texel> lineStart;
        Texel lineEnd{0};
    };

    // ScreenPainterSetup.cpp
    void StartupValidation();
    void InitializeEverything();
    void PlaceView();
    void ShowDrawing();
    void LayOnScene();
    void StayOnScene();
    void ReachTo(const engine::Rect& part);
    Texel CanvasSize() const;
    engine::Vector2 SizeAdjustment() const;
    void AcceptMask();
    void ReadMaskImage();
    void ReadCurrentCustomBrush();
    void ReadCurrentCustomPattern();

    // ScreenPainterStroke.cpp
    bool IsCovered(engine::Vector2 position) const;
    std::optional<Texel> TexelUnder(engine::Vector2 position) const;
    void FollowPointers();
    void Begin(int pointer, engine::Vector2 position);
    void Continue(int pointer, engine::Vector2 position);
    void End(int pointer);
    void DrawShapeLinePreview(Texel at);
    void EndStroke();
    void DrawShapeLine(const Stroke& stroke);
    void ReportArea(const Stroke& stroke);
    ScreenPainterDrawer::Brush CurrentBrush() const;
    Texel Snapped(Texel at) const;

    void Apply(PaintSettingPtr paintSetting);
    void UpdateTexture();
    engine::RawImageView& View() const;

    Drawing drawing;
    DrawMode drawMode = DrawMode::Default;
    EraserMode eraserMode = EraserMode::BackgroundColor;
    bool enableTouch = false;  // every finger paints; else only the first, which is the mouse
    bool connectBrushStokes = true;
    bool getAreaSize = false;
    float brushAlphaStrength = 0.01f;
    float brushAlphaStrengthVal = 255 / brushAlphaStrength;
    bool realTimeTexUpdate = true;
    float textureUpdateSpeed = 0.1f;  // seconds between uploads that are not in real time

    engine::Ref<engine::RectTransform> referenceArea;  // covered in place of the parent
    engine::Vector2 canvasSizeAdjust{0};               // pixels more, on a screen that is 480 high
    float scaleAdjust = 1;
    float resolutionScaler = 1;
    bool overrideResolution = false;
    int overrideWidth = 1024, overrideHeight = 768;
    engine::TextureFilter filterMode = engine::TextureFilter::Nearest;
    engine::Color clearColor = engine::White;

    bool useMaskImage = false;
    TexturePtr maskTex;
    engine::Ref<engine::RawImageView> maskView;  // a painter without one takes no mask
    bool smoothenMaskEdges = false;
    bool useCustomBrushes = false;
    std::vector<TexturePtr> customBrushes;  // by PaintBrushType
    bool useCustomPatterns = false;
    std::vector<TexturePtr> customPatterns;
    int selectedPattern = 0;

    engine::Ref<LinePreview> linePreview;
    bool snapLinesToGrid = false;
    int gridResolution = 128;
    int gridSize = 10;

    bool undoEnabled = false;
    int maxUndoBuffers = 10;
    engine::Ref<engine::Node> userInterface;
    bool hideUIWhilePainting = false;
    bool debugMode = false;

    // What it lies on, and where it does in the window in which it was begun: in canvas units, from the middle.
    struct OnScene {
        GroundOfPictures ground;
        engine::Rect place;
    };

    PaintSettingPtr _paintSetting;
    std::optional<OnScene> _onScene;  // none without a body, or where the picture has a size of its own
    TexturePtr drawingTexture;        // null until it is set up
    float nextTextureUpdate = 0;
    std::optional<Stroke> _stroke;
    std::unique_ptr<DrawingHistory> _history;  // null without undo
};

}  // namespace atlas
