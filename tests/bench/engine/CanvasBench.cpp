// An interface of 3,000 widgets: at rest, while one of them changes, while a list moves, and under the mouse.
#include <benchmark/benchmark.h>

#include "engine/app/Application.h"
#include "engine/input/PointerRouter.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasRenderer.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"

using namespace engine;

namespace {

// Measures a frame of the interface without graphics: a step of the application and then the draw
// lists of the canvas. The constructor builds 50 panels of 20 rows with three nodes each, 3,000 in
// all, and runs one frame itself, so that the first layout is not measured. Each benchmark makes
// its own Interface, changes one thing per pass and calls Frame; the search under the mouse asks
// the router directly instead.
class Interface {
public:
    Interface() {
        Application::Start({.withGraphics = false});
        Node* canvas = Node::CreateRect("Canvas");
        canvas->Add<Canvas>();
        for (int i = 0; i < 50; ++i) {
            panels.push_back(Node::CreateRect("Panel", canvas));
            panels.back()->Add<VerticalGroup>();
            for (int row = 0; row < 20; ++row) AddRow(*panels.back());
        }
        Application::Step();
        CanvasRenderer::Instance().Lists();
    }
    ~Interface() { Application::Shutdown(); }

    static void AddRow(Node& panel) {
        Node* row = Node::CreateRect("Row", &panel);
        row->Rect()->SetSizeDelta({200, 20});
        row->Add<ImageView>()->SetCornerRadius(4);
        Node* icon = Node::CreateRect("Icon", row);
        icon->Add<ImageView>();
        Node* text = Node::CreateRect("Text", row);
        text->Rect()->Stretch();
        text->Add<Label>()->SetText("musculus biceps brachii");
    }

    std::vector<Node*> panels;
};

void Frame() {
    Application::Step();
    // Asks for the lists as drawing would, and keeps the compiler from dropping the result.
    benchmark::DoNotOptimize(CanvasRenderer::Instance().Lists());
}

void StandStill(benchmark::State& state) {
    Interface interface;
    for (auto _ : state) Frame();
}
BENCHMARK(StandStill)->Unit(benchmark::kMicrosecond);

void ChangeOneColour(benchmark::State& state) {
    Interface interface;
    auto* image = interface.panels[0]->GetBelow<ImageView>();
    float red = 0;
    for (auto _ : state) {
        // Red goes 1, 0, 1 and so on, so the colour differs from the last frame each time.
        image->SetColor({red = 1 - red, 0, 0});
        Frame();
    }
}
BENCHMARK(ChangeOneColour)->Unit(benchmark::kMicrosecond);

void MoveOnePanel(benchmark::State& state) {
    Interface interface;
    float x = 0;
    for (auto _ : state) {
        // The position grows with every pass and never falls back to an earlier one in a normal
        // run, so each frame sees a move.
        interface.panels[0]->Rect()->SetAnchoredPosition({++x, 0});
        Frame();
    }
}
BENCHMARK(MoveOnePanel)->Unit(benchmark::kMicrosecond);

void LayOutOnePanel(benchmark::State& state) {
    Interface interface;
    // One of the panel's twenty rows; switching it off and on changes what the vertical group has
    // to arrange.
    Node* row = interface.panels[0]->Child(0);
    for (auto _ : state) {
        row->SetActive(!row->ActiveSelf());
        Frame();
    }
}
BENCHMARK(LayOutOnePanel)->Unit(benchmark::kMicrosecond);

void FindUnderTheMouse(benchmark::State& state) {
    Interface interface;
    float x = 0;
    // The point moves by one each time and returns to 0 after 399, so neighbouring passes do not
    // ask for the same place.
    for (auto _ : state) benchmark::DoNotOptimize(PointerRouter::Hit({x = std::fmod(x + 1, 400.0f), 3}));
}
BENCHMARK(FindUnderTheMouse)->Unit(benchmark::kMicrosecond);

}  // namespace
