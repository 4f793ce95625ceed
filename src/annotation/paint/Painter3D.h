// Paints on one structure: dabs on its meshes, so close to each other along the way of the pointer that they make a
// line. The structure keeps the paint, and a later painting adds to it.
#pragma once

#include "annotation/paint/IPainter.h"
#include "annotation/paint/MeshPainting.h"
#include "engine/scene/Component.h"

namespace atlas {

class ModelObject;

class Painter3D : public engine::Component, public IPainter {
public:
    static constexpr int MAX_BRUSH_COUNT = 1000;  // frames with a held pointer, after which the file is written

    void Setup(std::shared_ptr<ModelObject> modelObject) { _modelObject = std::move(modelObject); }

    void SetPaintSetting(PaintSettingPtr paintSetting, bool initialize) override;
    // A texture has none of these three.
    void DoUndo() override;
    void DoRedo() override;
    void ClearImage() override;
    void Close(bool save) override;
    engine::Node* GetSceneNode() const override { return GetNode(); }

    void OnUpdate() override;

private:
    bool PutCanvasOnStructure();
    float BrushSize() const;
    void OnPaint();
    void PaintTo(engine::Vector2 screenPoint);
    void Dab(engine::Vector2 screenPoint);
    std::optional<engine::MeshHit> HitOnStructure(engine::Vector2 screenPoint) const;
    void SaveTexture();

    std::shared_ptr<ModelObject> _modelObject;
    PaintSettingPtr _paintSetting;
    std::vector<std::shared_ptr<MeshPainting>> _meshes;  // null for one that cannot be painted
    float _texel = 0;                                    // its side in the world
    int brushCounter = 0;
    std::optional<engine::Vector2> _lastPoint;  // of the stroke, on the screen
};

}  // namespace atlas
