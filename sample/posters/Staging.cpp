#include "Staging.h"

#include <fnmatch.h>

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/app/Application.h"
#include "engine/base/Async.h"
#include "engine/rays/Rays.h"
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

// Places on a screen are canvas units from its middle. The boxes and their labels stay clear of the first screen's
// panels, on tablets also at 4:3, on phones from 16:9 on.
constexpr float TabletHeight = 800, PhoneHeight = 780;
constexpr Rect TabletBox{-54, -340, 428, 640}, PhoneBox{-168, -146, 336, 262};
constexpr Vector2 TabletLabel{160, 44}, PhoneLabel{116, 48};
constexpr std::size_t LabelsOnPhones = 6;

Camera& MainCamera() { return *GlobalState::MainCamera(); }

bool Matches(const std::string& pattern, const std::string& id) { return fnmatch(pattern.c_str(), id.c_str(), 0) == 0; }

ModelObjectList Structures(const Patterns& patterns) {
    ModelObjectList found;
    for (const std::string& pattern : patterns) {
        const std::size_t before = found.size();
        for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && Matches(pattern, id)) found.push_back(object);
        if (found.size() == before) throw std::runtime_error("There is no structure \"" + pattern + "\"");
    }
    return found;
}

// The middles of about so many of its triangles, in the world.
std::vector<Vector3> PointsOn(const ModelObject& structure, std::size_t count) {
    const Node& node = *structure.GetRenderer()->GetNode();
    const Mesh& mesh = *node.Get<MeshRenderer>()->SharedMesh();
    const std::vector<unsigned> corners = mesh.Triangles();
    const auto at = [&](std::size_t corner) { return mesh.Positions()[corners[corner]]; };
    std::vector<Vector3> points;
    for (std::size_t i = 0; i < corners.size(); i += 3 * (corners.size() / 3 / count + 1))
        points.push_back(node.PointToWorld((at(i) + at(i + 1) + at(i + 2)) / 3.0f));
    return points;
}

// Without its side.
std::string NameOf(const ModelObject& structure) { return Split(structure.GetName(), " (").front(); }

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

// The camera before a screen. It looks along -z, so its right is -x.
struct Staging::View {
    Vector3 camera;
    float focalLength;  // canvas units
    Rect filled;        // by what is framed

    Vector2 Project(Vector3 point) const {
        return Vector2(camera.x - point.x, point.y - camera.y) * focalLength / (camera.z - point.z);
    }
    // Nothing lies before it, and it does not turn away there.
    bool Sees(const ModelObject& structure, Vector3 point) const {
        const Vector3 direction = glm::normalize(point - camera);
        const std::optional<MeshHit> hit = Rays::CastModel(Ray{camera, direction});
        return hit && hit->hitObject->Name() == structure.ObjectId() && glm::distance(hit->hitPoint, point) < 0.05f &&
               glm::dot(hit->hitNormal, direction) < -0.4f;
    }
    // It is also what is seen this far from the place, on all four sides.
    bool Surrounds(const ModelObject& structure, Vector2 place, float distance) const {
        return std::ranges::all_of(std::array<Vector2, 4>{{{1, 0}, {0, 1}, {-1, 0}, {0, -1}}}, [&](Vector2 side) {
            const Vector2 beside = place + side * distance;
            const auto hit = Rays::CastModel(Ray{camera, glm::normalize(Vector3(-beside.x, beside.y, -focalLength))});
            return hit && hit->hitObject->Name() == structure.ObjectId();
        });
    }
};

// Where a label points.
struct Staging::Mark {
    std::string text;
    ModelObjectPtr structure;
    Vector3 point;
    Vector2 place;
};

Staging::Staging(const Poster& poster) : _poster(poster) {
    const SceneSetup& home = GlobalState::Instance()->sceneSetup;
    _scene.sex = poster.isMale ? Sex::Male : Sex::Female;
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

// Each step brings the camera nearer to where the framed points just fill the box.
Staging::View Staging::Frame(float screenHeight, const Rect& box) const {
    const float front = std::ranges::max(_framed, {}, [](Vector3 point) { return point.z; }).z;
    View view{.camera = {_framed.front().x, _framed.front().y, front + 100},
              .focalLength = screenHeight / 2 / std::tan(glm::radians(MainCamera().FieldOfView() / 2))};
    for (int step = 0; step < 40; ++step) {
        Vector2 low(Infinity), high(-Infinity);
        for (const Vector3 point : _framed) {
            low = glm::min(low, view.Project(point));
            high = glm::max(high, view.Project(point));
        }
        view.filled = {low.x, low.y, high.x - low.x, high.y - low.y};
        const float distance = view.camera.z - front;
        const Vector2 off = (view.filled.Center() - box.Center()) * distance / view.focalLength;
        const float excess = std::max(view.filled.width / box.width, view.filled.height / box.height);
        view.camera = {view.camera.x - off.x, view.camera.y + off.y,
                       front + std::max(distance * std::sqrt(excess), 3.0f)};
    }
    return view;
}

// How far a place on a thin structure is from the others of its kind that have labels, as far as that matters.
float Staging::RoomAround(const Mark& mark, const View& view) const {
    float room = 30;
    for (const Poster::Label& label : _poster.labels)
        for (const ModelObjectPtr& other : Structures({label.pattern}))
            if (other != mark.structure && other->GetParentSystemType() == mark.structure->GetParentSystemType())
                for (const Vector3 point : PointsOn(*other, 300))
                    room = std::min(room, glm::distance(view.Project(point), mark.place));
    return room;
}

// Near the middle of what is seen of it, and as far from its edges as can be had; what is too thin for that has its
// point where it runs alone.
std::optional<Staging::Mark> Staging::FindMark(const Poster::Label& label, const View& view) const {
    std::vector<Mark> seen;
    const ModelObjectList structures = Structures({label.pattern});
    for (const ModelObjectPtr& structure : structures)
        for (const Vector3 point : PointsOn(*structure, 300 / structures.size() + 10))
            if (view.filled.Contains(view.Project(point)) && view.Sees(*structure, point))
                seen.push_back(
                    {label.text.empty() ? NameOf(*structure) : label.text, structure, point, view.Project(point)});
    if (seen.empty()) return std::nullopt;

    Vector2 middle(0);
    for (const Mark& mark : seen) middle += mark.place / static_cast<float>(seen.size());
    std::ranges::stable_sort(seen, {}, [&](const Mark& mark) { return glm::distance(mark.place, middle); });
    for (const float room : {14.0f, 7.0f, 3.0f})
        for (const Mark& mark : seen)
            if (view.Surrounds(*mark.structure, mark.place, room)) return mark;
    return *std::ranges::max_element(seen, {}, [&](const Mark& mark) { return RoomAround(mark, view); });
}

// Tablets have a column of labels on either side, phones a row above and one below.
std::vector<Bookmark::LabelState> Staging::Arrange(std::vector<Mark> marks, const View& view, bool isPhone) {
    const Vector2 size = isPhone ? PhoneLabel : TabletLabel;
    const int along = isPhone ? 0 : 1, across = 1 - along;
    const float margin = isPhone ? 10.0f : 16.0f;
    std::ranges::sort(marks, {}, [&](const Mark& mark) { return mark.place[across]; });
    const std::span all(marks);

    std::vector<Bookmark::LabelState> labels;
    for (const bool isFar : {false, true}) {
        const std::span line = isFar ? all.subspan(all.size() / 2) : all.first(all.size() / 2);
        std::ranges::sort(line, {}, [&](const Mark& mark) { return mark.place[along]; });
        const auto count = static_cast<float>(line.size());
        const float step = isPhone ? 357 / count : std::max(view.filled.height * 0.9f / count, size.y + 12);
        const float side = (view.filled.Size()[across] + size[across]) / 2 + margin;
        for (float index = 0; const Mark& mark : line) {
            Vector2 middle = view.filled.Center();
            middle[across] += isFar ? side : -side;
            middle[along] += (index++ - (count - 1) / 2) * step;
            labels.push_back(
                {.textColor = SomaColor(Color(0.11f, 0.13f, 0.15f)),
                 .fillColor = SomaColor(White),
                 .text = mark.text,
                 .anchorId = mark.structure->ObjectId(),
                 .anchorOffset = mark.structure->SceneNode()->VectorToLocal(mark.structure->WorldPivot() - mark.point),
                 .size = size,
                 .position = glm::round(middle + Vector2(-size.x, size.y) / 2.0f)});
        }
    }
    return labels;
}

Bookmark Staging::For(bool isPhone) const {
    const View view = isPhone ? Frame(PhoneHeight, PhoneBox) : Frame(TabletHeight, TabletBox);
    std::vector<Mark> marks;
    for (const Poster::Label& label : _poster.labels) {
        if (isPhone && marks.size() == LabelsOnPhones) break;
        if (const std::optional<Mark> mark = FindMark(label, view))
            marks.push_back(*mark);
        else
            std::fprintf(stderr, "%s: \"%s\" cannot be seen, and gets no label\n", _poster.id.c_str(),
                         label.pattern.c_str());
    }
    Bookmark bookmark = _scene;
    bookmark.cameraPosition = view.camera;
    bookmark.labelStates = Arrange(std::move(marks), view, isPhone);
    return bookmark;
}

Image Staging::Preview() const {
    constexpr int Width = 640, Height = 400;
    MainCamera().GetNode()->SetPosition(Frame(Height, {-290, -186, 580, 372}).camera);
    const auto target = RenderTarget::Temporary(Width, Height, {.alpha = false});
    MainCamera().DrawInto(target);
    return target->Pixels();
}

}  // namespace sample
