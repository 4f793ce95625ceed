// Lays coloured, softly outlined overlays over nodes, whatever these wear themselves. The selected structures have an
// outline of their own, which is seen through everything that lies in front of them, and are faintly filled there.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"

namespace atlas {

class HighlightRenderer : public engine::Component {
public:
    struct FlickerSettings {
        float MinimumAlpha = 0;
        float MaximumAlpha = 1;
        float Speed = 1;  // up and down once in 2 / Speed seconds
    };

    // One highlight; whoever added it removes it by this.
    struct RenderSettings {
        std::vector<engine::Ref<engine::MeshRenderer>> Renderers;
        std::shared_ptr<engine::Material> Material;
        int Index = 0;
        std::optional<FlickerSettings> Flicker;
        engine::Color Color;
        engine::Color Outline;
    };
    using Handle = std::shared_ptr<RenderSettings>;

    enum Overlay { Plain = 0, Always = 1, SeeThrough = 2, OverlayCount };

    static HighlightRenderer& Instance();

    // A node may carry several highlights.
    Handle Add(engine::Node* node, engine::Color color, int materialIndex = Plain,
               std::optional<FlickerSettings> flicker = std::nullopt);
    // Without a handle all highlights of the node go.
    void Remove(engine::Node* node, const Handle& settings = nullptr);
    void Clear();
    bool IsHightlightRendering(const engine::Node* node) const;

    void OnCreated() override;
    void OnAfterCamera(engine::Camera& camera) override;

    BOOST_DESCRIBE_CLASS(HighlightRenderer, (engine::Component), (), (), ())

private:
    using MaterialPtr = std::shared_ptr<engine::Material>;
    struct Highlighted {
        engine::Ref<engine::Node> node;
        std::vector<Handle> settings;
    };
    Highlighted* Find(const engine::Node* node);
    void GiveBack(const RenderSettings& settings);
    struct Selection {
        std::vector<engine::MeshRenderer*> meshes;
        std::set<const engine::MeshRenderer*> skin;  // nothing covers it but its own other parts
    };
    static Selection SeenSelection(const engine::Camera& camera);
    bool HasLargerThan(const Selection& selection) const;
    void DrawSelection(engine::Camera& camera, Selection selection);
    void DrawHighlights(engine::Camera& camera);

    std::array<MaterialPtr, OverlayCount> _overlays;  // templates
    MaterialPtr _seenMask, _inside, _outlineMask, _outlineFill, _selectionOutline;
    std::array<std::vector<MaterialPtr>, OverlayCount> _materialPool;
    std::vector<Highlighted> _toRender;  // in the order of addition
};

}  // namespace atlas
