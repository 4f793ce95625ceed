#include "Staging.h"

#include "PosterLabels.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/SettingsStore.h"
#include "engine/app/Application.h"
#include "engine/base/Async.h"
#include "engine/render/Camera.h"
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
constexpr Page Tablet{1280, 800, {-54, -340, 428, 640}, {-232, -340, 784, 640}, {160, 44}, 16, false, 20};
constexpr Page Phone{360, 780, {-168, -146, 336, 262}, {-178, -206, 356, 382}, {116, 48}, 10, true, 6};
constexpr Page PhoneWithColumns{360, 780, {-52, -196, 104, 362}, {-178, -206, 356, 382}, {116, 48}, 10, false, 6};

Camera& MainCamera() { return *GlobalState::MainCamera(); }

// Of each system all layers up to the outermost one that is used.
std::vector<Bookmark::BodySystemLayerState> LayersWith(const ModelObjectList& structures) {
    std::map<BodySystemsType, int> outermost{{BodySystemsType::Skeletal, 0}};
    for (const ModelObjectPtr& structure : structures) {
        int& level = outermost[structure->GetParentSystemType()];
        level = std::max(level, structure->Level());
    }
    std::vector<Bookmark::BodySystemLayerState> layers;
    for (const auto& [system, last] : outermost) {
        layers.push_back({.type = system, .needsRefreshing = last > 0});
        for (int level = 1; level <= last; ++level) layers.back().layers.push_back(level);
    }
    return layers;
}

}  // namespace

Staging::Staging(const Poster& poster) : _poster(poster) {
    const SceneSetup& home = GlobalState::Instance()->sceneSetup;
    _scene.sex = poster.isMale ? Sex::Male : Sex::Female;
    _scene.style = SettingsStore::GetStyleName();
    _scene.bodyPosition = home.bodyModelPosition;
    _scene.bodyRotation = FromEuler({poster.view.y, 0, 0}) * FromEuler({0, poster.view.x, 0}) * home.bodyModelRotation;
    _scene.cameraRotation = home.cameraRotation;
    ChooseStructures();
    SceneCommands::LoadFromBookmark(_scene);
    Background::FinishAll();
    Application::Step();
    for (const ModelObjectPtr& structure : Structures(poster.framed))
        std::ranges::copy(PointsOn(*structure, 400), std::back_inserter(_framed));
}

// Only what differs from the layers is stored.
void Staging::ChooseStructures() {
    const ModelObjectList shown = Structures(_poster.shown);
    std::map<ModelObjectPtr, Color> colours;
    for (std::size_t next = 0; const Poster::Label& label : _poster.labels) {
        if (!label.colours) continue;
        for (const ModelObjectPtr& structure : Structures({label.pattern})) colours[structure] = Colours[next];
        next = (next + 1) % std::size(Colours);
    }
    _scene.bodySystemLayerStates = LayersWith(shown);
    SceneCommands::LoadFromBookmark(_scene);
    for (const ModelObjectPtr& structure : Structures({"*"})) {
        const bool isShown = Contains(shown, structure), isColoured = colours.contains(structure);
        if (isColoured || isShown == structure->IsHiddenType())
            _scene.objectStates.push_back({structure->ObjectId(),
                                           isShown ? SelectionType::Default : SelectionType::Hide,
                                           SomaColor(isColoured ? colours[structure] : NullColor)});
    }
}

Bookmark Staging::On(const Page& page) const {
    const View view(_framed, page.height, page.picture);
    const PosterLabels labels(_poster, view, page);
    for (const std::string& leftOut : labels.LeftOut())
        std::fprintf(stderr, "%s: \"%s\" gets no label\n", _poster.id.c_str(), leftOut.c_str());
    Bookmark bookmark = _scene;
    bookmark.cameraPosition = view.camera;
    bookmark.labelStates = labels.States();
    bookmark.arrangement.emplace();
    bookmark.arrangement->screen = bookmark.arrangement->canvas = Vector2(page.width, page.height);
    return bookmark;
}

// A slim picture has its labels beside it on phones, too, and so has one whose lines need the room.
Bookmark Staging::For(bool isPhone) const {
    constexpr float LeastShare = 0.75f;
    if (!isPhone) return On(Tablet);
    const View rows(_framed, Phone.height, Phone.picture);
    const View columns(_framed, PhoneWithColumns.height, PhoneWithColumns.picture);
    const bool isSlim = columns.filled.height > LeastShare * rows.filled.height;
    const auto leftOut = [&](const View& view, const Page& page) {
        return PosterLabels(_poster, view, page).LeftOut().size();
    };
    return On(isSlim || leftOut(rows, Phone) > leftOut(columns, PhoneWithColumns) ? PhoneWithColumns : Phone);
}

Image Staging::Preview() const {
    constexpr int Width = 640, Height = 400;
    MainCamera().GetNode()->SetPosition(View(_framed, Height, {-290, -186, 580, 372}).camera);
    const auto target = RenderTarget::Temporary(Width, Height, {.alpha = false});
    MainCamera().DrawInto(target);
    return target->Pixels();
}

}  // namespace sample
