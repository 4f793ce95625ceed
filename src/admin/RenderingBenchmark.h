// Measures the frame rate for one body system after the other, each while the body makes two turns, the second from
// close by. Once started it runs to its end, and tells the result in a message.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "admin/FrameRateMeter.h"
#include "body/looks/PassingView.h"
#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace atlas {

class RenderingBenchmark : public engine::Component {
public:
    float zoomDelta = 0.9f;
    int rotateRoundTime = 4;       // seconds for half a turn
    float updateInterval = 0.05f;  // seconds for each rate that is shown

    // With files, the first frames are written as pictures into the data folder. Does nothing while it runs.
    void StartRendering(bool renderToFiles);
    bool IsRunning() const { return _run.IsRunning(); }

    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(RenderingBenchmark, (engine::Component), (zoomDelta, rotateRoundTime, updateInterval), (),
                         (fpsLabel))

private:
    engine::Routine Run(std::vector<BodySystemsType> systems);
    engine::Routine RotateAround(engine::Vector3 axis, float degrees, float duration, bool ticks);
    void ShowAlone(BodySystemsType system);
    void Tick();
    void EndBechmarkRound(BodySystemsType system);
    void EndBenchmark();
    void Show(std::string_view text, engine::Color color) const;

    engine::Ref<engine::Label> fpsLabel;  // on a node that is its ground

    engine::RoutineHandle _run;
    PassingView _system;  // alone on the body
    FrameRateMeter _meter;
    int _renderToFileAmount = 0;  // pictures still to be written
    std::string _summaryResult;
};

}  // namespace atlas
