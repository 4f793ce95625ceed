// Draws what one camera sees. Until the painter ends, its target stays ready for overlays. Without an OpenGL context it
// does nothing.
//
// Before it draws, it collects all that it would draw from, down to the versions of meshes, materials and textures. In
// the frame loop the picture of the last frame is left standing when it was drawn from the same; without a graphics
// card so is each part of it (PictureStages).
#pragma once

#include <unordered_map>
#include <vector>

#include "engine/base/Maths.h"
#include "engine/render/gpu/CameraValues.h"
#include "engine/render/gpu/DraftTriangles.h"
#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/PictureStages.h"

namespace engine {

class Camera;
class GpuMesh;
class Material;
class Mesh;
class Renderer;
class RenderTarget;
struct DrawItem;

// How a mesh is drawn in a draft.
struct DraftLook {
    bool isTiny = false;  // its triangles are
    int level = 0;
    int draft = 0;         // the number of the last one that it was in,
    Matrix4 placement{1};  // and how it stood there
};

// What drafts keep of a renderer.
struct DraftedRenderer {
    // What its mesh and its materials are like; found out anew when one of them has another version.
    std::uint64_t versions = 0;
    int triangleCount = 0;
    bool canLeaveOut = false;  // triangles that nobody sees
    bool isOneSided = false;
    bool canBeCoarse = false;
    bool isPainted = false;  // its pictures tell far more than its corners could
    bool showsThrough = false;
    bool isOrdinary = false;  // a single mesh and material that draws as most do

    DraftLook look;
    WornColors worn;  // where it is drawn together with others
};

// What the next draft makes use of.
struct LastDraft {
    int number = 0;
    std::unordered_map<std::uint64_t, DraftedRenderer> renderers;  // by their numbers
    std::vector<DraftedRenderer*> inLists;                         // by their places in the draw lists
    DraftDepths depths;
    Matrix4 viewProjection{1};
    std::uint64_t lists = 0;   // the version of the draw lists
    bool isPrepared = false;   // `worn` is, for the next one
    bool hasTriedOut = false;  // how things are drawn together
};

class CameraPainter {
public:
    // Null: the screen. `mayStand`: nobody else draws into the target in this frame.
    CameraPainter(const Camera& camera, RenderTarget* target, bool mayStand);
    ~CameraPainter();
    CameraPainter(const CameraPainter&) = delete;
    CameraPainter& operator=(const CameraPainter&) = delete;

    // The innermost one; null when no camera is drawing.
    static CameraPainter* Current();
    static bool IsDraftOnScreen();  // or something of one
    const Camera& GetCamera() const { return _camera; }
    // As it is drawn in the picture: what lies over a surface has to have the same triangles.
    struct Shown {
        const GpuMesh* mesh;
        int level;
    };
    Shown AsShown(const Mesh& mesh, const Matrix4& placement) const;
    // Before each drawing over the camera's own, with all that decides how it looks, and the box around it in its own
    // space. False: it is not to be drawn now.
    bool BeginOverlay(Patch overlay, const Bounds& bounds, const Matrix4& localToWorld);
    // Where a picture may stand, the overlays of this frame are at first only taken down, and the camera's own is drawn
    // here. True when they have to come once more.
    bool NeedsOverlaysAgain();

private:
    // A renderer in the picture.
    struct Seen {
        const GpuMesh* mesh = nullptr;  // null: not in the picture
        int object = 0;
        Matrix4 placement{1};
        float distance = 0;  // of the middle
        float front = 0;     // of the nearest point, along the view
        PixelArea area;
        const Mesh* source = nullptr;         // the renderer's mesh
        const Mesh* shape = nullptr;          // what is drawn of it
        std::shared_ptr<const Mesh> rounded;  // which that is from near
        DraftedRenderer* known = nullptr;     // null: the picture is drawn at once
        DraftLook draft;
        int firstPicked = -1;                           // the range of its first part; -1: all triangles are drawn
        const std::vector<WornVertex>* worn = nullptr;  // it can be drawn together with others
        const Seen* first = nullptr;                    // of those with which it is
    };

    struct Drawn {
        const DrawItem* item;
        const Seen* seen;
    };

    // CameraPlan.cpp: what there is to draw.
    void Prepare(bool isDraft);
    CameraValues MakeValues() const;
    PixelArea AreaOf(const Bounds& bounds, const Matrix4& localToWorld) const;
    void FindSeen(bool isDraft);
    void RoundWhatIsNear();
    template <class Before>
    std::vector<Drawn> Sorted(const std::vector<DrawItem>& items, Before before) const;
    Recipe Settings() const;
    Recipe Backdrop() const;
    Recipe Glance() const;
    static void ReadAhead(const Renderer& renderer);
    void MakePlan(bool isDraft);
    void AddSeenOfDraft();
    void AddOverlays();

    // CameraDraft.cpp: what a draft does without.
    void FollowLists() const;
    static void LookAt(DraftedRenderer& known, const Renderer& renderer, const Mesh& mesh);
    float PixelAt(float depth) const;
    bool HasTinyTriangles(const Seen& seen, float leeway) const;
    DraftLook DraftLookOf(const Seen& seen) const;
    float MovedSinceLastDraft() const;
    Matrix4 ToPixels(Vector2 size, Vector2 shift) const;
    void MakeShapes() const;
    bool BeginPicking(const Drawn& drawn);
    DraftTriangles::Turned TurnedOf(const Drawn& drawn, const Matrix4& toPixels) const;
    void PickAllSeen(const std::vector<Drawn>& list, Vector2 shift);
    void PickTriangles();
    DraftTriangles::Range PickedOf(const DrawItem& item, const Seen& seen) const;

    // CameraTogether.cpp: what it draws in one go.
    void GroupForDraft();
    static bool CanBeWorn(const Material& material);
    static const std::vector<WornVertex>* WornIn(const DrawItem& item, const GpuMesh& mesh, DraftedRenderer& known,
                                                 double end);
    void PrepareDraft();
    void TryOut();
    void JoinNeighbours(const std::vector<Drawn>& list);
    using DrawnIterator = std::vector<Drawn>::const_iterator;
    DrawnIterator DrawTogether(DrawnIterator from, DrawnIterator end) const;

    static constexpr int TrianglesAtOnce = 8'000;  // of a draft; then the other cores begin with their pixels
    void DrawWhatChanged();
    void DrawAtOnce(int samples);
    void DrawInStages(PictureStages& stages);
    void DrawBackdrop() const;
    void DrawSolid(const TargetBuffers& into, Vector2 shift);
    void Draw(const std::vector<Drawn>& list) const;
    DrawnIterator AddAlike(DraftTriangles::Range& picked, DrawnIterator next, DrawnIterator end) const;
    bool IsWithinLimit(const PixelArea& area) const { return !_frame.limit || _frame.limit->Meets(area); }
    void MakeCurrent(Vector2 shift = Vector2(0)) const;  // of the picture, in pixels

    const Camera& _camera;
    TargetBuffers* _target = nullptr;
    PictureStages* _stages = nullptr;  // when they have something to deliver
    LastDraft* _lastDraft = nullptr;   // null: the picture is drawn at once
    float _draftShare = 1;             // of the width and the height
    std::vector<DraftTriangles::Range> _picked;
    int _pickedParts = 0;
    bool _isScreen;
    bool _isOld = false;  // what is on the screen is the last frame's picture
    bool _isDrawn = false;
    bool _isRounded = true;  // all that is near
    bool _isNotingOverlays = false;
    bool _hasAllOverlays = false;  // in the plan; they come again only to be drawn
    FrameBinding _frame;
    CameraValues _values{};
    std::uint64_t _shadowVersion = 0;
    std::vector<Seen> _seen;  // by the renderers' places in the draw lists
    std::vector<Drawn> _solid, _seeThrough;
    std::vector<Patch> _overlays;  // not yet in the plan
    PicturePlan _plan;
    CameraPainter* _outer = nullptr;
};

}  // namespace engine
