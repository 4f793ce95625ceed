// What pictures of the sample cost at 1280 x 800 and the default level, in milliseconds of all cores together. The
// measures of one benchmark take turns, so that their ratios hold on a busy machine, too. With ATLAS_PICTURES set to a
// folder, the pictures are written there.
#include <numeric>

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "BareLoop.h"
#include "Started.h"
#include "body/filters/BodySystemLayersHelper.h"
#include "body/looks/HighlightRenderer.h"
#include "body/model/BodyModelManager.h"
#include "engine/io/Files.h"
#include "engine/rays/Rays.h"
#include "engine/render/gpu/Motion.h"
#include "engine/render/gpu/ScreenPicture.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/selection/Selector.h"
#include "shell/Program.h"

using namespace atlas;
using engine::Application;

namespace {

enum Tissues { Skeleton, All };
constexpr std::array Covering{BodySystemsType::GeneralAnatomy, BodySystemsType::Regions,
                              BodySystemsType::Integumentary};

class Shown {
public:
    explicit Shown(const benchmark::State& state) : _name(state.range(0) == All ? "all-" : "skeleton-") {
        Program::Begin(false);
        while (!Program::HasArrived()) Application::Step();
        if (state.range(0) == All) ShowAllTissues();
        Settle();
    }

    static engine::Node& Body() { return *BodyModelManager::Instance().BodyModelNode(); }
    static void Turn(float degrees = 3) { Body().RotateAround({0, 90, 0}, engine::Up, degrees); }
    static void Settle() {
        for (int i = 0; i < 12; ++i) Application::Step(0.2f);
    }
    void Save(const std::string& name) const {
        if (const char* folder = std::getenv("ATLAS_PICTURES"))
            engine::Files::Write(engine::Path(folder) / (_name + name + ".png"),
                                 engine::ScreenPicture::Latest().Pixels().EncodePng(false));
    }

private:
    static void ShowAllTissues() {
        for (const BodySystemsType system : BodySystemVisibilityState::ListForControl()) {
            if (std::ranges::count(Covering, system) > 0) continue;
            std::vector<int> levels(static_cast<std::size_t>(BodySystemLayersHelper::NumberOfLevels(system)));
            std::iota(levels.begin(), levels.end(), 1);
            BodySystemLayersHelper::ShowLayers(system, levels);
        }
    }

    Started _program{true};
    std::string _name;
};

// The middle one of all costs under each name.
class Costs {
public:
    explicit Costs(benchmark::State& state) : _state(state) {}
    ~Costs() {
        for (const auto& [name, costs] : _costs) _state.counters[name] = Of(name);
    }

    void Take(const std::string& name, const std::function<void()>& work) {
        glFinish();
        const std::clock_t begin = std::clock();
        work();
        glFinish();
        _costs[name].insert(1000.0 * static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC);
    }
    void TakeFrame(const std::string& name) {
        Take(name, [] { Application::Step(); });
    }
    double Of(const std::string& name) const {
        return *std::next(_costs.at(name).begin(), std::ssize(_costs.at(name)) / 2);
    }

private:
    benchmark::State& _state;
    std::map<std::string, std::multiset<double>> _costs;
};

void BM_TurningAgainstTheBareLoop(benchmark::State& state) {
    const Shown shown(state);
    const BareLoop bare(*engine::Camera::Main());
    const engine::Matrix4 fromFirstPose = Shown::Body().WorldToLocal();
    engine::Motion::SetAllowsDrafts(true);  // as in a window
    Shown::Turn(0.001f);
    Shown::Settle();
    Costs costs(state);
    for (auto _ : state) {
        Shown::Turn();
        costs.Take("bare", [&] { bare.Draw(Shown::Body().LocalToWorld() * fromFirstPose); });
        costs.TakeFrame("turning");
    }
    shown.Save("turning");
    costs.Take("arrival", &Shown::Settle);
    shown.Save("arrived");
    for (int i = 0; i < 3; ++i) {
        engine::Camera::Main()->GetNode()->Translate(i == 0 ? engine::Vector3(0, 45, 160) : engine::Vector3(0.1f));
        costs.TakeFrame("near");
    }
    shown.Save("near-moving");
    state.counters["ratio"] = costs.Of("turning") / costs.Of("bare");
    state.counters["triangles"] = bare.TriangleCount();
}

// Off-screen there are no drafts: each picture is drawn with everything.
void BM_WholePicture(benchmark::State& state) {
    const Shown shown(state);
    const BareLoop bare(*engine::Camera::Main());
    const engine::Matrix4 fromFirstPose = Shown::Body().WorldToLocal();
    Costs costs(state);
    for (auto _ : state) {
        Shown::Turn();
        costs.Take("bare", [&] { bare.Draw(Shown::Body().LocalToWorld() * fromFirstPose); });
        costs.TakeFrame("whole");
        Shown::Settle();
    }
    shown.Save("whole");
    state.counters["ratio"] = costs.Of("whole") / costs.Of("bare");
    engine::Camera::Main()->GetNode()->Translate({0, 45, 160});
    Shown::Settle();
    shown.Save("near");
}

// By its material, as a selected structure in a colour does, and by an overlay, as a chosen row does.
void BM_Pulsing(benchmark::State& state) {
    const Shown shown(state);
    const ModelObjectPtr femur = BodyModelManager::Instance().FindBy("femur");
    Costs costs(state);
    const auto highlight = HighlightRenderer::Instance().Add(femur->SceneNode(), engine::Color(0, 0.6f, 1, 0.5f), 2,
                                                             HighlightRenderer::FlickerSettings{});
    for (auto _ : state) costs.TakeFrame("overlay");
    shown.Save("overlay");
    HighlightRenderer::Instance().Remove(femur->SceneNode(), highlight);
    const auto colors = std::make_shared<SceneActionData>();
    colors->previous.color = {femur->ColorizedColor()};
    colors->current.color = {engine::Color(0, 0.7f, 0.2f)};
    BodySceneActionController::Instance().MakeAction(SceneAction::Colorize, {femur}, true, nullptr, colors);
    BodyModelManager::Instance().GetSelector()->ClickedOn(femur, {.forceToSelect = true});
    Shown::Settle();
    for (int i = 0; i < state.max_iterations; ++i) costs.TakeFrame("material");
    shown.Save("material");
}

// The structures are copied, not the rows of the database.
void BM_TenTimesTheSample(benchmark::State& state) {
    const Shown shown(state);
    const auto draw = std::exchange(epoxy_glDrawElements, [](GLenum, GLsizei, GLenum, const void*) {});
    const std::vector<engine::Node*> systems = Shown::Body().Children();
    for (int i = 1; i < 10; ++i)
        for (const engine::Node* system : systems)
            engine::Node::Copy(system, &Shown::Body())->Translate({0, 0, -0.5f * static_cast<float>(i)}, false);
    Shown::Settle();
    Costs costs(state);
    float height = 100;
    for (auto _ : state) {
        costs.TakeFrame("resting");
        const engine::Ray ray = engine::Camera::Main()->ScreenRay({660, height += 2});
        costs.Take("pick", [&] { benchmark::DoNotOptimize(engine::Rays::CastModel(ray)); });
    }
    for (int i = 0; i < 5; ++i) {
        Shown::Turn();
        Application::Step();
        const engine::Ray ray = engine::Camera::Main()->ScreenRay({660, 500});
        costs.Take("pick after a turn", [&] { benchmark::DoNotOptimize(engine::Rays::CastModel(ray)); });
    }
    state.counters["shapes"] = static_cast<double>(engine::RayShape::All().size());
    epoxy_glDrawElements = draw;
}

void BM_FadeOthers(benchmark::State& state) {
    const Shown shown(state);
    const ModelObjectPtr femur = BodyModelManager::Instance().FindBy("femur");
    BodyModelManager::Instance().GetSelector()->ClickedOn(femur, {.forceToSelect = true});
    Shown::Settle();
    ModelObjectList others;
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
        if (object != femur && object->IsFinalBodyObject()) others.push_back(object);
    BodySceneActionController& actions = BodySceneActionController::Instance();
    Costs costs(state);
    for (auto _ : state)
        for (const std::string turn : {"first", "second"}) {
            costs.Take(turn, [&] { actions.MakeAction(SceneAction::FadeOthers, others, true); });
            costs.TakeFrame(turn + " picture");
            actions.DoUndo();
            Shown::Settle();
        }
}

BENCHMARK(BM_TurningAgainstTheBareLoop)->Arg(Skeleton)->Arg(All)->Iterations(15);
BENCHMARK(BM_WholePicture)->Arg(Skeleton)->Arg(All)->Iterations(7);
BENCHMARK(BM_Pulsing)->Arg(Skeleton)->Arg(All)->Iterations(9);
BENCHMARK(BM_TenTimesTheSample)->Arg(All)->Iterations(300);
BENCHMARK(BM_FadeOthers)->Arg(Skeleton)->Arg(All)->Iterations(1);

}  // namespace
