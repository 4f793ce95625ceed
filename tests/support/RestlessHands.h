// Hands that do something at random, by fed input alone: press, drag, turn the wheel, pinch, type, hit keys. They
// prefer what they have seldom touched, remember where a press has led, and so find their way into every corner.
#pragma once

#include <deque>
#include <map>
#include <random>
#include <set>

#include "engine/input/Input.h"
#include "engine/scene/Node.h"

namespace atlas {
class BodySystemObject;
}

class RestlessHands {
public:
    // The same seed gives the same deeds.
    void Begin(unsigned seed);
    void DoSomething();
    // One of the things by which a user leaves: a button that closes, Escape, a tap beside the body, Home, which
    // only the desperate take as readily as the others.
    void TryToLeave(bool isDesperate = false);
    // Lifts the fingers, buttons and keys that were left down.
    void LetGo();
    void Wait(int frames);
    void WaitUntilFree();
    // Calm hands wait for what they have begun, and so get deeper. The mood changes now and then.
    bool IsCalm() const { return _isCalm; }

    bool OnceIn(int times) { return Below(times) == 0; }
    int Below(int count) { return static_cast<int>(_chance() % static_cast<unsigned>(count)); }

    static bool CanPress(const engine::Node& node);
    static bool IsWayOut(const engine::Node& node);  // by its name, as "Back"
    long Events() const { return _events; }          // fed since the beginning
    std::string LastDeeds() const;
    void Note(std::string deed);

private:
    using Kind = engine::InputEvent::Kind;
    using Vector2 = engine::Vector2;
    static constexpr int Mouse = -1;

    void PressWidget();
    void Explore();
    void PressTwice();
    void PressTwoWidgets();
    void TapBody();
    void Study();
    bool BringUpLayersOf(const atlas::BodySystemObject& system);
    bool SeekStructureOf(const atlas::BodySystemObject& system);
    bool TapStructureOf(const atlas::BodySystemObject& system);
    bool OpenPage();
    void TapAnywhere();
    void Drag();
    void TurnWheel();
    void UseTwoFingers();
    void HitKey();
    void Type();
    void Hover();
    void HoldOn();
    void Resize();
    void LookAway();

    void Feed(engine::InputEvent event);
    void Point(Kind kind, int pointer, Vector2 place, engine::PointerButton button = engine::PointerButton::Left);
    void Tap(Vector2 place);
    void Tap(Vector2 place, int pointer);
    bool PressAtLast(const engine::Node& widget);
    bool Reach(const engine::Node& widget);
    void Write(std::string_view text);
    void Stroke(engine::Key key, engine::Key held = engine::Key::None);
    void Frame();

    float Between(float from, float to) { return from + (to - from) * static_cast<float>(Below(10001)) / 10000; }
    template <class List>
    auto AnyOf(const List& list) {
        return std::data(list)[Below(static_cast<int>(std::size(list)))];
    }
    int AnyPointer();
    Vector2 Anywhere();
    Vector2 OnBody();
    template <class Handler>
    Vector2 OnWidget();
    Vector2 Aim(const engine::Node& widget);  // its middle; counts as a touch
    // The likelier the greater its weight; null when none can be pressed.
    const engine::Node* Choose(const std::vector<engine::Node*>& nodes,
                               const std::function<double(const engine::Node&)>& weightOf, bool mayScroll = false);
    double Promise(const std::string& name, int steps) const;

    std::mt19937 _chance;
    long _events = 0;
    bool _isCalm = false;
    std::string _zone;                                      // of the last widget
    std::set<std::string> _seen;                            // the paths of what there was to press then
    std::map<std::string, int> _touches;                    // by the path of the widget
    std::map<std::string, std::set<std::string>> _leadsTo;  // what a press on it has brought up
    std::vector<engine::InputEvent> _releases;              // of what is held
    std::deque<std::string> _deeds;
};
