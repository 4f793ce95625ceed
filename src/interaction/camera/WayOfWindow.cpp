#include "interaction/camera/WayOfWindow.h"

#include "engine/base/Single.h"

namespace atlas {

WayOfWindow::WayOfWindow(const SceneSetup& onSlide, const SceneSetup& inWindow, float scale)
    : _onSlide(onSlide.cameraPosition),
      _inWindow(inWindow.cameraPosition),
      _lensWay(inWindow.lensShift - onSlide.lensShift),
      _scale(scale) {}

SceneSetup WayOfWindow::ToWindow(SceneSetup pose) const {
    pose.cameraPosition = _inWindow + (pose.cameraPosition - _onSlide) * _scale;
    pose.lensShift += _lensWay;
    return pose;
}

SceneSetup WayOfWindow::ToSlide(SceneSetup pose) const {
    pose.cameraPosition = _onSlide + (pose.cameraPosition - _inWindow) / _scale;
    pose.lensShift -= _lensWay;
    return pose;
}

WayOfWindow& WayOfWindow::Present() { return engine::Single<WayOfWindow>::Instance(); }

}  // namespace atlas
