// An aid to orientation: two circles around the selection or the whole body, and a button at each of the six sides that
// turns this side to the user.
#pragma once

#include <vector>

#include "engine/base/Curve.h"
#include "engine/scene/Node.h"
#include "interaction/camera/DirectionTerm.h"
#include "ui/theme/Decoration.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace atlas {

class HelpLineText : public engine::Component {
public:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Label> text;
    DirectionTerm direction = DirectionTerm::Default;

    void Decorate(engine::Color textColor);

    BOOST_DESCRIBE_CLASS(HelpLineText, (engine::Component), (button, text), (), ())
};

class HelpLines : public engine::Component {
public:
    static HelpLines* Instance();

    engine::Node* HelpLinesCanvasContainer() const;  // also holds the lines of labels
    bool IsActive() const { return _isActive; }
    void SetIsActive(bool isActive);
    void SetIsSeen(bool isSeen) { _isSeen = isSeen; }  // for a picture that is to be without them
    // For the begin and the end of a turn by hand. The lines stay as the user has switched them.
    void Activate() {}
    void Deactivate() {}
    // After `StartFadeAfterTime` the whole interface fades out. A second call starts the wait anew.
    void PlanFade();

    // A node of the body, which turns about it when nothing else is its pivot.
    engine::Node& Center();
    void ResetPosition();  // to the middle of the whole body
    float GetRadius() const;
    void DidClickOnTextButton(const HelpLineText& helpLineText) const;

    void OnStart() override;
    void OnLateUpdate() override;
    void OnAfterCamera(engine::Camera& camera) override;

    BOOST_DESCRIBE_CLASS(HelpLines, (engine::Component), (PlanFade), (),
                         (lineCount, fill, StartFadeAfterTime, FadingOutTime, fadingCurve, drawSpeed,
                          _phoneHelpLinesCanvasContainer, _tabletHelpLinesCanvasContainer, helpLineTextTemplate, color,
                          textButtonColor))

private:
    engine::Routine FadeAfterTime();
    void CreateButtons();
    void PlaceButtons(const engine::Camera& camera);
    bool MakeRoom(const engine::Camera& camera);  // whether it had to
    static engine::Vector3 BesidePanels(const engine::Node& button, engine::Vector3 place);
    engine::Color CalculateColor(ThemeColor themeColor) const;

    int lineCount = 100;           // pieces of a circle, and spokes of the fan
    bool fill = false;             // with a fan in the frontal plane
    float StartFadeAfterTime = 3;  // seconds of real time
    float FadingOutTime = 0.5f;
    engine::Curve fadingCurve;
    float drawSpeed = 1;
    engine::Ref<engine::Node> _phoneHelpLinesCanvasContainer;
    engine::Ref<engine::Node> _tabletHelpLinesCanvasContainer;
    engine::Ref<HelpLineText> helpLineTextTemplate;
    ThemeColor color = ThemeColor::KeyColor;
    ThemeColor textButtonColor = ThemeColor::KeyColor;

    std::vector<engine::Ref<HelpLineText>> _canvasTexts2d;
    engine::Ref<engine::Node> _center;
    engine::RoutineHandle _plannedFadingAnimation;
    float _radius = 0;       // in this frame
    float _drawingLerp = 0;  // the circles are closed at 0.5
    bool _isActive = false;
    bool _isSeen = true;
};

}  // namespace atlas
