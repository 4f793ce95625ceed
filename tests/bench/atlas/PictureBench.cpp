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
#include "content/trees/SkeletalPartsTree.h"
#include "engine/app/Clock.h"
#include "engine/io/Files.h"
#include "engine/rays/Rays.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/gpu/Motion.h"
#include "engine/render/gpu/ScreenPicture.h"
#include "engine/scene/Scene.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/selection/Selector.h"
#include "shell/Program.h"

using namespace atlas;
using engine::Application;

namespace {

enum Tissues { Skeleton, All };
// ShowAllTissues leaves these out, so "all" means all systems but these three.
constexpr std::array Covering{BodySystemsType::GeneralAnatomy, BodySystemsType::Regions,
                              BodySystemsType::Integumentary};

// The running program with graphics, at rest in the starting view. Declare it first in a
// benchmark: objects such as BareLoop need its OpenGL context when they are made and when they are
// destroyed.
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
        // Twelve long steps, 2.4 in sum, let changes that take time come to their end in few
        // frames.
        for (int i = 0; i < 12; ++i) Application::Step(0.2f);
    }
    void Save(const std::string& name) const {
        // Writes the latest picture, for example as "all-turning.png"; without the variable
        // nothing happens.
        if (const char* folder = std::getenv("ATLAS_PICTURES"))
            engine::Files::Write(engine::Path(folder) / (_name + name + ".png"),
                                 engine::ScreenPicture::Latest().Pixels().EncodePng(false));
    }

private:
    static void ShowAllTissues() {
        for (const BodySystemsType system : BodySystemVisibilityState::ListForControl()) {
            if (std::ranges::count(Covering, system) > 0) continue;
            std::vector<int> levels(static_cast<std::size_t>(BodySystemLayersHelper::NumberOfLevels(system)));
            // The levels count from 1: a system with three gets {1, 2, 3}.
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
    // The counters appear only when this object goes, so it must be destroyed before the state, as
    // a local of the benchmark is.
    ~Costs() {
        for (const auto& [name, costs] : _costs) _state.counters[name] = Of(name);
    }

    void TakeIf(const std::string& name, const std::function<bool()>& work) {
        // Finishes what was drawn before, so that it is not charged to this work; the second call
        // waits until the work itself is drawn. The clock adds up all threads of the process,
        // including those of a renderer that runs on the processor.
        glFinish();
        const std::clock_t begin = std::clock();
        const bool counts = work();
        glFinish();
        if (counts) _costs[name].insert(1000.0 * static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC);
    }
    void Take(const std::string& name, const std::function<void()>& work) {
        TakeIf(name, [&] { return work(), true; });
    }
    void TakeFrame(const std::string& name) {
        Take(name, [] { Application::Step(); });
    }
    // Of a whole picture: what is seen first when somebody watches.
    void TakeFirstTurn(const std::string& name) {
        // One sample for this frame only; the former setting comes back right after it, so that
        // other measures are not changed.
        const int samples = std::exchange(engine::QualitySettings::Values().antiAliasing, 1);
        TakeFrame(name);
        engine::QualitySettings::Values().antiAliasing = samples;
    }
    double Of(const std::string& name) const {
        // The set is sorted, so of 15 costs this is the eighth, and of four the third. A name
        // without any counted cost throws.
        return *std::next(_costs.at(name).begin(), std::ssize(_costs.at(name)) / 2);
    }

private:
    benchmark::State& _state;
    std::map<std::string, std::multiset<double>> _costs;
};

void BM_TurningAgainstTheBareLoop(benchmark::State& state) {
    const Shown shown(state);
    // Made in the same pose as the matrix below, because the loop stores the vertices where they
    // stand now. The product of the present placement and that inverse is then just the movement
    // since, and the identity at first.
    const BareLoop bare(*engine::Camera::Main());
    const engine::Matrix4 fromFirstPose = Shown::Body().WorldToLocal();
    engine::Motion::SetAllowsDrafts(true);  // as in a window
    // A turn too small to see brings the first draft, and what it has to find out, before the
    // measuring.
    Shown::Turn(0.001f);
    Shown::Settle();
    Costs costs(state);
    for (auto _ : state) {
        // Outside both measures, so that each draws the same new pose and neither pays for the
        // turn.
        Shown::Turn();
        costs.Take("bare", [&] { bare.Draw(Shown::Body().LocalToWorld() * fromFirstPose); });
        costs.TakeFrame("turning");
    }
    shown.Save("turning");
    // One cost for all twelve frames in which the picture becomes complete after the last turn.
    costs.Take("arrival", &Shown::Settle);
    shown.Save("arrived");
    for (int i = 0; i < 3; ++i) {
        // The first step brings the camera near; the small ones after it keep it moving, so that
        // the picture is not yet at rest.
        engine::Camera::Main()->GetNode()->Translate(i == 0 ? engine::Vector3(0, 45, 160) : engine::Vector3(0.1f));
        costs.TakeFrame("near");
    }
    shown.Save("near-moving");
    state.counters["ratio"] = costs.Of("turning") / costs.Of("bare");
    state.counters["triangles"] = bare.TriangleCount();
}

// Off-screen there are no drafts: each picture is drawn with everything, and at once with all turns of its solid
// surfaces.
void BM_WholePicture(benchmark::State& state) {
    const Shown shown(state);
    const BareLoop bare(*engine::Camera::Main());
    const engine::Matrix4 fromFirstPose = Shown::Body().WorldToLocal();
    Costs costs(state);
    for (auto _ : state) {
        Shown::Turn();
        costs.Take("bare", [&] { bare.Draw(Shown::Body().LocalToWorld() * fromFirstPose); });
        // The body turns before each of the two measures, as an unchanged view need not be drawn
        // again. Settling ends the round, so that the next one starts at rest.
        costs.TakeFirstTurn("first turn");
        Shown::Turn();
        costs.TakeFrame("all turns");
        Shown::Settle();
    }
    shown.Save("whole");
    state.counters["ratio"] = costs.Of("first turn") / costs.Of("bare");
    state.counters["ratio of all"] = costs.Of("all turns") / costs.Of("bare");
    // Only for the second picture; the ratios are already taken.
    engine::Camera::Main()->GetNode()->Translate({0, 45, 160});
    Shown::Settle();
    shown.Save("near");
}

ModelObjectPtr Choose(std::string_view id) {
    const ModelObjectPtr structure = BodyModelManager::Instance().FindBy(id);
    BodyModelManager::Instance().GetSelector()->ClickedOn(structure, {.forceToSelect = true});
    Shown::Settle();
    return structure;
}

// All final structures except the given one, as the list to be faded around it.
ModelObjectList AllBut(const ModelObjectPtr& structure) {
    ModelObjectList others;
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
        if (object != structure && object->IsFinalBodyObject()) others.push_back(object);
    return others;
}

// Each kind of pulse as a share of the whole picture of the same view, and what it costs in its first beat.
void BM_Pulsing(benchmark::State& state) {
    const Shown shown(state);
    Costs costs(state);
    const auto measure = [&](const std::string& name) {
        Shown::Settle();
        for (int i = 0; i < state.max_iterations; ++i) {
            // Enough to have the whole picture drawn again, yet so little that the view stays the
            // one in which the pulse is measured.
            Shown::Turn(0.01f);
            costs.TakeFirstTurn(name + " whole");
        }
        Shown::Settle();
        // At 60 frames a second the first beat is 0.75 seconds and the rest 4.5 seconds. They have
        // separate names, so that costs which come only at the beginning do not shift the median
        // of the steady pulse.
        for (const auto& [beat, frames] : {std::pair(name + " first", 45), std::pair(name, 270)})
            for (int frame = 0; frame < frames; ++frame)
                costs.TakeIf(beat, [] {  // frames in which the pulse stands still do not count
                    const std::uint64_t before = engine::ScreenPicture::World().Version();
                    Application::Step(1 / 60.0f);
                    return engine::ScreenPicture::World().Version() != before;
                });
        state.counters[name + " share"] = costs.Of(name) / costs.Of(name + " whole");
        shown.Save(name);
    };
    BodyModelManager& body = BodyModelManager::Instance();
    BodySceneActionController& actions = BodySceneActionController::Instance();
    const ModelObjectPtr femur = body.FindBy("femur");
    // Takes all iterations as one batch, so the body runs once; their number serves measure as the
    // count of whole pictures.
    while (state.KeepRunningBatch(state.max_iterations)) {
        HighlightRenderer::Instance().Add(femur->SceneNode(), engine::Color(0, 0.6f, 1, 0.5f), 2,
                                          HighlightRenderer::FlickerSettings{});
        measure("overlay");  // of a label's structure
        // Taken away, so that the next kind of pulse is measured alone.
        HighlightRenderer::Instance().Remove(femur->SceneNode());

        const auto colors = std::make_shared<SceneActionData>();
        colors->previous.color = {femur->ColorizedColor()};
        colors->current.color = {engine::Color(0, 0.7f, 0.2f)};
        actions.MakeAction(SceneAction::Colorize, {femur}, true, nullptr, colors);
        Choose("femur");
        measure("coloured");
        actions.MakeAction(SceneAction::FadeOthers, AllBut(femur), true);
        measure("among faded");
        // Takes back the fading, so that the bones below are not measured among faded structures.
        actions.DoUndo();

        using Kind = SkeletalPartsTree::CoverType;
        // A chosen row: its pin pulses, and a part or a surface with it.
        for (const auto& [name, id, kind] :
             {std::tuple("part", "tibia", Kind::Part), std::tuple("surface", "scapula", Kind::Surface)}) {
            const ModelObjectPtr bone = Choose(id);
            body.DoIsolate(bone, SkeletalPartsTree::GetSkeletalParts(*bone, kind, Visibility::Landmark).back());
            measure(name);
            // Ends the isolation before the next bone is chosen.
            actions.MakeAction(SceneAction::Deisolate, {bone}, false);
        }
    }
}

// The structures are copied, not the rows of the database.
void BM_TenTimesTheSample(benchmark::State& state) {
    const Shown shown(state);
    // Calls through epoxy go by this global pointer. With an empty function in its place indexed
    // drawing costs nothing, and what remains is the program's own work for many structures. It
    // must be put back at the end, as later benchmarks in the process draw with it.
    const auto draw = std::exchange(epoxy_glDrawElements, [](GLenum, GLsizei, GLenum, const void*) {});
    // A list of its own, taken before the copying, so that the nine rounds copy only the originals
    // and make ten in all.
    const std::vector<engine::Node*> systems = Shown::Body().Children();
    for (int i = 1; i < 10; ++i)
        for (const engine::Node* system : systems)
            engine::Node::Copy(system, &Shown::Body())->Translate({0, 0, -0.5f * static_cast<float>(i)}, false);
    Shown::Settle();
    Costs costs(state);
    int picks = 0;
    const auto pick = [&](const std::string& name) {
        // The heights run from 100 to 699: the first pick is at 137, the 17th at 129. As 37 and
        // 600 share no factor, a height returns only after 600 picks, more than the 334 made here,
        // so no ray is simply repeated.
        const engine::Ray ray = engine::Camera::Main()->ScreenRay({660, 100 + ++picks * 37 % 600});
        costs.Take(name, [&] { benchmark::DoNotOptimize(engine::Rays::CastModel(ray)); });
    };
    for (auto _ : state) {
        costs.TakeFrame("resting");
        pick("pick");
    }
    for (int i = 0; i < 17; ++i) {
        Shown::Turn();
        costs.TakeFrame("turning");
        pick("pick after a turn");
        engine::Camera::Main()->GetNode()->Translate({0, 0, 1});
        // This frame is not measured; it lets the program follow the camera before the pick.
        Application::Step();
        pick("pick after a zoom");
    }
    state.counters["shapes"] = static_cast<double>(engine::FindAll<engine::RayShape>(true).size());
    epoxy_glDrawElements = draw;
}

// Processor time of the calling thread alone, so both readings of a span must come from the same
// thread.
double ThreadSeconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

// Frames a second while the body turns, as a window would show them: from afar, from near, and near among faded others.
// The first drafts find out how many pixels fit. On a busy machine only the milliseconds of the main thread tell
// anything.
void BM_FramesASecond(benchmark::State& state) {
    const Shown shown(state);
    engine::Motion::SetAllowsDrafts(true);
    Shown::Turn(0.001f);
    Shown::Settle();
    const auto measure = [&](const std::string& name) {
        std::multiset<double> times, ofMain;
        for (int i = 0; i < 60; ++i) {
            Shown::Turn(1);
            const double begin = engine::Clock::Stopwatch(), mainBegin = ThreadSeconds();
            Application::Step();
            glFinish();
            // The first 20 frames are run but not counted, while the size of the drafts adapts; 40
            // remain.
            if (i < 20) continue;
            times.insert(engine::Clock::Stopwatch() - begin);
            ofMain.insert(ThreadSeconds() - mainBegin);
        }
        // The inverse of the median: 0.02 seconds a frame are 50 frames a second. The main
        // thread's time is given in milliseconds instead.
        state.counters[name] = 1 / *std::next(times.begin(), std::ssize(times) / 2);
        state.counters[name + " main"] = 1000 * *std::next(ofMain.begin(), std::ssize(ofMain) / 2);
        // Saved before settling, so that it shows a frame of the movement.
        shown.Save("frames-" + name);
        Shown::Settle();
    };
    // The camera stays near and the others faded, so the loop may run only once: a second round
    // would not start from afar.
    for (auto _ : state) {
        measure("afar");
        engine::Camera::Main()->GetNode()->Translate({0, 45, 160});
        measure("near");
        BodySceneActionController::Instance().MakeAction(SceneAction::FadeOthers, AllBut(Choose("femur")), true);
        measure("faded");
    }
}

void BM_FadeOthers(benchmark::State& state) {
    const Shown shown(state);
    const ModelObjectList others = AllBut(Choose("femur"));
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

// An odd number, so that the median has as many costs below it as above: seven of 15.
BENCHMARK(BM_TurningAgainstTheBareLoop)->Arg(Skeleton)->Arg(All)->Iterations(15);
BENCHMARK(BM_FramesASecond)->Arg(Skeleton)->Arg(All)->Iterations(1);
BENCHMARK(BM_WholePicture)->Arg(Skeleton)->Arg(All)->Iterations(7);
BENCHMARK(BM_Pulsing)->Arg(Skeleton)->Arg(All)->Iterations(5);
BENCHMARK(BM_TenTimesTheSample)->Arg(All)->Iterations(300);
BENCHMARK(BM_FadeOthers)->Arg(Skeleton)->Arg(All)->Iterations(1);

}  // namespace
