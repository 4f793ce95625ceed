/*
 * Loads a poster's scene into the running program, then poses body and camera for a page and turns
 * the result into a bookmark or a picture. The constructor does what the pages have in common: it
 * picks the structures, loads them and gathers the points to frame. Face then turns the one shared
 * body and returns the View fitted to it, so whatever casts rays or draws has to follow the Face
 * call for its own page.
 */
#include "Staging.h"

#include "PosterLabels.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/SettingsStore.h"
#include "engine/app/Application.h"
#include "engine/base/Async.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/RenderTarget.h"
#include "interaction/SceneCommands.h"

namespace sample {

using namespace atlas;
using namespace engine;

namespace {

// Yellow comes last: nerves are yellow by themselves.
constexpr Color Colours[] = {{0.31f, 0.70f, 0.85f}, {0.94f, 0.56f, 0.27f}, {0.55f, 0.77f, 0.35f},
                             {0.70f, 0.52f, 0.88f}, {0.93f, 0.50f, 0.62f}, {0.31f, 0.79f, 0.69f},
                             {0.42f, 0.52f, 0.90f}, {0.96f, 0.82f, 0.28f}};

// On tablets also clear at 4:3, on phones from 16:9 on.
constexpr Page Tablet{1280, 800, {-54, -340, 428, 640}, {-232, -340, 784, 640}, {150, 44}, true, 16, 20};
constexpr Page Phone{360, 780, {-168, -226, 336, 397}, {-178, -226, 356, 397}, {116, 48}, false, 8, 8, 0.82f, 1.03f};
constexpr Page Gallery{640, 400, {-290, -186, 580, 372}}, Sheet{700, 900, {-340, -440, 680, 880}},
    Square{1120, 1120, {-480, -480, 960, 960}};

Camera& MainCamera() { return *GlobalState::MainCamera(); }
Node& Body() { return *BodyModelManager::Instance().BodyModelNode(); }

// Of each system all layers up to the outermost one that is used.
std::vector<Bookmark::BodySystemLayerState> LayersWith(const ModelObjectList& structures) {
    std::map<BodySystemsType, int> outermost{{BodySystemsType::Skeletal, 0}};
    for (const ModelObjectPtr& structure : structures) {
        int& level = outermost[structure->GetParentSystemType()];
        level = std::max(level, structure->Level());
    }
    std::vector<Bookmark::BodySystemLayerState> layers;
    for (const auto& [system, last] : outermost) {
        // Structures of levels 1 and 3 in one system give it layers 1, 2 and 3. A system that ends
        // at level 0 is listed without layers.
        layers.push_back({.type = system, .needsRefreshing = last > 0});
        for (int level = 1; level <= last; ++level) layers.back().layers.push_back(level);
    }
    return layers;
}

}  // namespace

Staging::Staging(const Poster& poster) : _poster(poster) {
    const SceneSetup& home = GlobalState::Instance()->sceneSetup;
    // Read from the right: the usual pose, then the turn about the upright axis by view.x, then
    // the tilt by view.y. The other way round, the tilt would turn along with the body.
    _rotation = FromEuler({poster.view.y, 0, 0}) * FromEuler({0, poster.view.x, 0}) * home.bodyModelRotation;
    _scene.sex = poster.isMale ? Sex::Male : Sex::Female;
    _scene.bodyPosition = home.bodyModelPosition;
    _scene.cameraRotation = home.cameraRotation;
    ChooseStructures();
    SceneCommands::LoadFromBookmark(_scene);
    Background::FinishAll();
    Application::Step();
    // What the skin has of one sex alone is framed with it, or by its name, as the hair around a skull.
    Patterns framed = poster.framed;
    // An id found here leaves the patterns even if its mesh is inactive, as erase runs before that
    // test. Structures below would throw for an id that belongs to no structure.
    for (const ModelObjectPtr& structure : Structures(poster.shown))
        for (const auto& [id, node] : structure->MeshesOfOneSex())
            if (std::erase(framed, id) > 0 && node->ActiveInHierarchy()) Frame(*node);
    for (const ModelObjectPtr& structure : Structures(framed)) {
        Frame(*structure->GetRenderer()->GetNode());
        for (const auto& [id, node] : structure->MeshesOfOneSex())
            if (node->ActiveInHierarchy()) Frame(*node);
    }
}

// Kept in the body's own space, the points stay right however Face turns it.
void Staging::Frame(const Node& mesh) {
    for (const Vector3 point : mesh.Get<MeshRenderer>()->SharedMesh()->Positions())
        _framed.push_back(Body().PointToLocal(mesh.PointToWorld(point)));
}

// Only what differs from the layers is stored.
void Staging::ChooseStructures() {
    const ModelObjectList faded = Structures(_poster.faded);
    ModelObjectList shown = Structures(_poster.shown);
    shown.insert(shown.end(), faded.begin(), faded.end());
    std::map<ModelObjectPtr, Color> colours;
    // What one label's pattern matches shares a colour. The ninth colouring label starts again at
    // the first.
    for (std::size_t next = 0; const Poster::Label& label : _poster.labels) {
        if (!label.colours) continue;
        for (const ModelObjectPtr& structure : Structures({label.pattern})) colours[structure] = Colours[next];
        next = (next + 1) % std::size(Colours);
    }
    _scene.bodySystemLayerStates = LayersWith(shown);
    // Loaded with the layers alone, so that IsHiddenType below tells what they hide by themselves.
    // The constructor loads the scene again with its object states.
    SceneCommands::LoadFromBookmark(_scene);
    for (const ModelObjectPtr& structure : Structures({"*"})) {
        const bool isShown = Contains(shown, structure), isColoured = colours.contains(structure);
        const bool isFaded = Contains(faded, structure);
        // Stored are shown structures that the layers hide and unwanted ones that they show.
        // Layers cannot express colour or fading, so these are stored in either case.
        if (isColoured || isFaded || isShown == structure->IsHiddenType())
            _scene.objectStates.push_back({structure->ObjectId(),
                                           isFaded   ? SelectionType::Fade
                                           : isShown ? SelectionType::Default
                                                     : SelectionType::Hide,
                                           SomaColor(isColoured ? colours[structure] : NullColor)});
    }
}

// A picture beside the middle of the screen would be seen from aside, so the body turns towards the camera.
View Staging::Face(const Page& page) const {
    const Vector3 ahead(0, 0, -1), there = View::WayTo(page.picture.Center(), page.height);
    Body().SetRotation(FromToRotation(ahead, there) * _rotation);
    std::vector<Vector3> framed;
    for (const Vector3 point : _framed) framed.push_back(Body().PointToWorld(point));
    return {framed, page.height, page.picture};
}

// The labels beside a picture would cover what reaches over its edges, so it gets smaller between them.
Page Staging::ClearOfLabels(const Page& page) const {
    for (const float share : {1.0f, 0.92f, 0.84f, 0.76f, 0.68f}) {
        Page smaller = page;
        const Vector2 size = page.picture.Size() * share, corner = page.picture.Center() - size / 2.0f;
        smaller.picture = {corner.x, corner.y, size.x, size.y};
        // What the picture loses at each side goes to the margin, so the labels stay where they
        // were. On the tablet a share of 0.92 makes it 393.76 wide, and the margin grows from 20
        // to 37.12.
        smaller.margin += (page.picture.width - size.x) / 2;
        const View view = Face(smaller);
        if (!PosterLabels(_poster, view, smaller).CoverTheBody()) return smaller;
    }
    return page;
}

// As large as it can be while its labels are easy to read. There is room for up to two rows of them above it and below.
Page Staging::AmongLabels(const Page& page) const {
    Page best = page;
    std::optional<LabelArrangement::Tangle> least;
    for (const Vector2 rows : {Vector2(0, 1), {1, 0}, {1, 1}, {1, 2}, {2, 1}, {2, 2}}) {
        Page smaller = page;
        // On the phone a row is 48 + 4 = 52. As y points up, rows.y counts the rows below: {1, 2}
        // raises the lower edge by 2 * 52 + 8 = 112 and leaves a height of 397 - 156 - 16 = 225.
        const float row = page.label.y + PosterLabels::Gap;
        smaller.picture.y += rows.y * row + page.margin;
        smaller.picture.height -= (rows.x + rows.y) * row + 2 * page.margin;
        const View view = Face(smaller);
        const float area = view.filled.width * view.filled.height;
        LabelArrangement::Tangle tangle = PosterLabels(_poster, view, smaller).TangleAround();
        // A larger body makes up for longer lines: with 1.5 times the area, a length 2.25 times as
        // great counts the same.
        tangle.length /= area * area;
        if (!least || tangle < *least) least = tangle, best = smaller;
    }
    return best;
}

Bookmark Staging::On(const Page& page) const {
    // The trials in ClearOfLabels and AmongLabels left the body in their last pose, so it is
    // turned again for the chosen page before labels are sought and its rotation is read.
    const View view = Face(page);
    const PosterLabels labels(_poster, view, page);
    for (const std::string& leftOut : labels.LeftOut())
        std::fprintf(stderr, "%s: \"%s\" gets no label\n", _poster.id.c_str(), leftOut.c_str());
    Bookmark bookmark = _scene;
    bookmark.cameraPosition = view.camera;
    bookmark.bodyRotation = Body().Rotation();
    bookmark.labelStates = labels.States();
    bookmark.arrangement.emplace();
    bookmark.arrangement->screen = bookmark.arrangement->canvas = Vector2(page.width, page.height);
    bookmark.arrangement->fieldOfView = MainCamera().FieldOfView();
    return bookmark;
}

Bookmark Staging::For(bool isPhone) const { return On(isPhone ? AmongLabels(Phone) : ClearOfLabels(Tablet)); }

Image Staging::Preview() const { return Draw(Gallery); }
Image Staging::OnSheet() const { return Draw(Sheet); }

// What a white ground brightens lets it through. Vessels that run on fade away at the edges.
Image Staging::CutOut() const {
    Camera& camera = MainCamera();
    const std::shared_ptr<Texture> own = camera.BackgroundPicture();
    const auto on = [&](Color32 ground) {
        camera.SetBackgroundPicture(std::make_shared<Texture>(Image(1, 1, ground)));
        return Draw(Square).ResizedBilinear(int(Square.width) / 2, int(Square.height) / 2);
    };
    const Image dark = on({0, 0, 0, 255}), bright = on({255, 255, 255, 255});
    camera.SetBackgroundPicture(own);
    Image out = dark;
    for (int y = 0; y < out.Height(); ++y)
        for (int x = 0; x < out.Width(); ++x) {
            Color32& pixel = out.At(x, y);
            // The ground shows by what is not covered: green of 60 on black and 187 on white gives
            // 255 - 127 = 128. This has to come before the loop that overwrites pixel.g.
            const int cover = std::clamp(255 - (bright.At(x, y).g - pixel.g), 0, 255),
                      toEdge = std::min({x, y, out.Width() - 1 - x, out.Height() - 1 - y});
            // Over black a colour is dimmed by its cover, and dividing restores it: 60 * 255 / 128
            // = 119. Without cover there is nothing to divide by.
            for (uint8_t* part : {&pixel.r, &pixel.g, &pixel.b})
                *part = uint8_t(cover == 0 ? 0 : std::min(*part * 255 / cover, 255));
            // 20 pixels from the edge half of the cover is left, at the edge none.
            pixel.a = uint8_t(float(cover) * glm::smoothstep(0.0f, 40.0f, float(toEdge)));
        }
    return out;
}

Image Staging::Draw(const Page& page) const {
    MainCamera().GetNode()->SetPosition(Face(page).camera);
    const auto target = RenderTarget::Temporary(int(page.width), int(page.height), {.alpha = false});
    MainCamera().DrawInto(target);
    return target->Pixels();
}

}  // namespace sample
