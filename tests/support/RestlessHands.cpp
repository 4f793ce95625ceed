/*
 * Draws one weighted random deed at a time and carries it out as fed input events, stepping frames
 * in between so that the program can answer. A deed gathers nodes, lets Choose pick one by weight,
 * takes its place from Aim, and hands that to Tap or Point, which end in Feed. Aim counts touches,
 * OnWidget remembers what there was to press, and Explore records what a press brought up; later
 * choices are weighed by these memories. Begin has to come first, as it clears them and sets the
 * seed. Chance comes from one generator, so an extra draw or frame changes the rest of a walk.
 */
#include "support/RestlessHands.h"

#include <gtest/gtest.h>

#include <numeric>

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/fields/Enums.h"
#include "engine/input/PointerRouter.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "interaction/touch/TouchManager.h"
#include "support/Layout.h"
#include "ui/panels/PanelOfLayout.h"

using namespace atlas;
using namespace engine;

namespace {

// Names are compared whole. Being listed here makes a button a candidate for leaving, but also
// rarer in OnWidget, barred from OpenPage, and without a trail in Explore.
const std::set<std::string, std::less<>> WaysOut{"Close", "Back",    "Done", "Exit",  "Cancel",
                                                 "Skip",  "Confirm", "No",   "Lower", "Continue"};
// Home, the bar of phones that has it, and the tile that ends the locking of regions.
const std::set<std::string, std::less<>> Detours{"Home", "More", "Skeletal"};

// clang-format off
constexpr Key Shortcuts[]{
    // Plus stands here three times and so is drawn three times as often as its neighbours.
    Key::A, Key::B, Key::C, Key::E, Key::F, Key::G, Key::H, Key::I, Key::L, Key::M, Key::N, Key::P, Key::S, Key::Z,
    Key::F1, Key::Space, Key::Escape, Key::Plus, Key::Plus, Key::Plus, Key::Minus, Key::Digit0, Key::Digit1, Key::Digit2,
    Key::Digit3, Key::Digit4, Key::Digit5, Key::Digit6, Key::Digit7, Key::Digit8, Key::Digit9};
constexpr Key EditingKeys[]{
    Key::Backspace, Key::Delete, Key::Left, Key::Right, Key::Up, Key::Down, Key::Home, Key::End, Key::Enter, Key::Tab,
    Key::Escape, Key::A, Key::C, Key::V, Key::X, Key::Z};
// Four entries in seven are None, so a key is mostly hit without another one held.
constexpr Key HeldKeys[]{Key::None, Key::None, Key::None, Key::None, Key::LeftControl, Key::LeftShift, Key::LeftAlt};
constexpr std::string_view Words[]{
    "fem", "a", "m. ", "os ", "nerv", "ren", "cor", "tuber", "gaster", "vena", "lig", "hum", " ", "0", "-1", "1e99",
    "кость", "ő", "骨", "🦴", "e\u0301", "<b>", "</color>", "<size=900>", "{0}", "%s", "'; --", "\"", "../", "\\", ".*("};
// clang-format on

Vector2 MiddleOf(const Node& node) { return node.Rect()->WorldRect().Center(); }
bool IsOnScreen(Vector2 place) { return Rect{0, 0, Device::ScreenSize().x, Device::ScreenSize().y}.Contains(place); }
std::string Told(Vector2 place) { return Format("{0:F0},{1:F0}", place.x, place.y); }

bool IsTab(const std::string& path) { return path.find("/Tabs/") != path.npos || path.find("/Chooser/") != path.npos; }

// It would write large pictures for a minute.
bool IsTooSlow(const std::string& path) { return path.ends_with("Measure/Pictures"); }

bool WaitsForStructure() { return TouchManager::Instance().OnObjectClickedListener.HasListeners(); }

// A tab leads to another page for each body system.
std::string NameOf(const Node& widget) {
    // The name is the key of _touches and _leadsTo. With a selection, a tab's path gets the
    // system's name appended, so that a tab tried for one system still counts as new for the next.
    const ModelObjectList& selected = BodyModelManager::Instance().GetCurrentlySelectedObjects();
    const std::string path = widget.Path();
    return IsTab(path) && !selected.empty() ? path + EnumName(selected.front()->GetParentSystemType()) : path;
}

// The list that it is scrolled out of, if that can be scrolled now.
const Node* ViewThatHides(const Node& widget) {
    const auto* list = widget.ActiveInHierarchy() ? widget.GetAbove<ScrollView>() : nullptr;
    const Node* view = list ? list->GetNode() : nullptr;
    // Only the middle counts, as that is where a press would go: a row cut off at its edge is not
    // hidden while its middle shows.
    if (!view || view->Rect()->WorldRect().Contains(MiddleOf(widget))) return nullptr;
    // A view that is itself covered would not get the wheel, so there is no use in naming it.
    return RestlessHands::CanPress(*view) ? view : nullptr;
}

// Handlers are interfaces without a way to their node, hence the cast across to Component. Its
// result is used unchecked, so whatever implements such a handler in the canvas must be a
// Component.
template <class Handler>
std::vector<Node*> NodesWith() {
    std::vector<Node*> nodes;
    for (Handler* handler : MainCanvasNode()->GetAllBelow<Handler>())
        nodes.push_back(dynamic_cast<Component*>(handler)->GetNode());
    return nodes;
}

// Put on a node beside its own handlers, to tell PressTwice whether a click arrived there.
struct ClickWitness : Component, IPointerClick {
    void OnPointerClick(const PointerData&) override { isClicked = true; }
    bool isClicked = false;
    BOOST_DESCRIBE_CLASS(ClickWitness, (Component), (), (), ())
};
REGISTER_CLASS(ClickWitness);

// Who would be clicked there.
Node* WidgetAt(Vector2 place) {
    // The hit may be a label or picture inside a button, so this climbs to the nearest node that
    // takes clicks. Null when nothing is hit or nothing above it takes them.
    Node* node = PointerRouter::Hit(place);
    while (node && !node->Get<IPointerClick>()) node = node->Parent();
    return node;
}

}  // namespace

// Everything learnt in an earlier walk is dropped, as it would sway the choices and the seed alone
// would no longer tell the walk. Releases still owed are forgotten without being fed.
void RestlessHands::Begin(unsigned seed) {
    *this = {};
    // Must follow the reset, which also replaces the generator.
    _chance.seed(seed);
}

void RestlessHands::DoSomething() {
    struct Deed {
        void (RestlessHands::*act)();
        int wildShare, calmShare;
    };
    using Hands = RestlessHands;
    // The shares are relative and need no fixed sum. They now add up to 216 for wild hands and 171
    // for calm ones, so Explore has 4 in 216 when wild but 50 in 171 when calm. A share of 0 rules
    // the deed out in that mood.
    static constexpr Deed deeds[]{
        {&Hands::PressWidget, 80, 60}, {&Hands::PressTwoWidgets, 6, 0}, {&Hands::TapBody, 26, 10},
        {&Hands::TapAnywhere, 6, 0},   {&Hands::Study, 4, 20},          {&Hands::Drag, 20, 4},
        {&Hands::TurnWheel, 10, 10},   {&Hands::UseTwoFingers, 8, 0},   {&Hands::HitKey, 24, 1},
        {&Hands::Hover, 3, 0},         {&Hands::HoldOn, 4, 0},          {&Hands::LetGo, 2, 10},
        {&Hands::Resize, 2, 0},        {&Hands::LookAway, 1, 0},        {&Hands::Explore, 4, 50},
        {&Hands::PressTwice, 16, 6}};
    // A mood lasts 60 deeds on average; a walk begins wild.
    if (OnceIn(60)) _isCalm = !_isCalm;
    // An open text field takes half of the deeds, and the other half goes on as if it were not
    // there.
    if (Input::IsTextInputOn() && OnceIn(2)) return Type();
    if (WaitsForStructure() && OnceIn(4)) return TapBody();
    const auto shareOf = [this](const Deed& deed) { return _isCalm ? deed.calmShare : deed.wildShare; };
    // Walks down the table until the lot is used up. Wild with a lot of 90: less 80 is 10, less 6
    // is 4, less 26 is below 0, so TapBody is done. The lot is smaller than the sum, so some deed
    // is always found.
    int lot = Below(std::transform_reduce(std::begin(deeds), std::end(deeds), 0, std::plus(), shareOf));
    for (const Deed& deed : deeds)
        if ((lot -= shareOf(deed)) < 0) return (this->*deed.act)();
}

void RestlessHands::TryToLeave(bool isDesperate) {
    // Unless desperate, a detour weighs a twentieth of a proper way out, so it is seldom taken
    // while one of those can be pressed.
    const Node* button = Choose(NodesWith<IPointerClick>(), [isDesperate](const Node& node) {
        if (IsWayOut(node)) return 1.0;
        return Detours.contains(node.Name()) ? (isDesperate ? 1.0 : 0.05) : 0.0;
    });
    // With a button at hand it is pressed three times in four, and Escape and the tap beside get
    // an eighth each. The tap goes to the middle without Aim, so leaving does not count as a
    // touch.
    if (button && !OnceIn(4)) {
        Note("leave by " + button->Path());
        Tap(MiddleOf(*button));
    } else if (OnceIn(2)) {
        Note("leave by Escape");
        Stroke(Key::Escape);
    } else {
        Vector2 place = Anywhere();
        // Looks for a place that no widget covers, but after ten more tries it taps wherever it
        // has got to.
        for (int tries = 0; tries < 10 && PointerRouter::Hit(place); ++tries) place = Anywhere();
        Note("leave by a tap at " + Told(place));
        Tap(place);
    }
}

// --- deeds ---

void RestlessHands::PressWidget() { Tap(OnWidget<IPointerClick>()); }

// Tries what it has not tried, wherever in its list that is, or else what has led to such a thing; and notes where each
// press leads. So it gets to the end of long ways, which chance alone seldom does.
void RestlessHands::Explore() {
    for (int presses = 0; presses < 6; ++presses) {
        WaitUntilFree();
        // Taken before the press, to be compared with what is there afterwards.
        const std::vector<Node*> nodes = NodesWith<IPointerClick>();
        const auto weightOf = [this](const Node& node) {
            const std::string name = NameOf(node);
            // The small addend keeps things that promise nothing in the race, at 0.002 against 1
            // for something untried.
            return IsTooSlow(name) ? 0 : Promise(name, 4) + 0.002;  // a press may have come at a bad moment
        };
        const Node* widget = Choose(nodes, weightOf, true);
        if (!widget) return;
        // Making the entry already marks the widget as tried, even if it cannot be reached below.
        // The key is taken before the press, which may change the selection and with it the name;
        // the reference survives later insertions into the map.
        std::set<std::string>& behind = _leadsTo[NameOf(*widget)];
        if (OnceIn(8)) behind.clear();  // of what never comes again
        // Asked before the tap, after which the widget may be gone. What a way out uncovers is not
        // recorded as lying behind it.
        const bool leadsBack = IsWayOut(*widget);
        if (!Reach(*widget)) return;
        Tap(Aim(*widget));
        WaitUntilFree();
        if (Input::IsTextInputOn()) Write(AnyOf(Words));
        for (const Node* node : NodesWith<IPointerClick>())
            if (!leadsBack && !std::ranges::count(nodes, node) && (CanPress(*node) || ViewThatHides(*node)))
                behind.insert(NameOf(*node));
        if (WaitsForStructure() && OnceIn(2)) Tap(OnBody());
    }
}

// 1 for what it has not tried. What it has tried promises a share of all that lies so many steps behind it.
double RestlessHands::Promise(const std::string& name, int steps) const {
    // Each step back halves the promise: one untried thing directly behind gives 0.5, one a step
    // further 0.25, and two directly behind give the full 1. The step count also ends the
    // recursion where two things lead to each other.
    const auto tried = _leadsTo.find(name);
    if (tried == _leadsTo.end()) return IsTooSlow(name) ? 0 : 1;
    double sum = 0;
    for (const std::string& next : tried->second)
        if (steps > 0 && sum < 2) sum += Promise(next, steps - 1);
    return std::min(sum / 2, 1.0);
}

// As somebody impatient does. Whatever the first press has brought to this place, nobody has aimed at it.
void RestlessHands::PressTwice() {
    const Vector2 place = OnWidget<IPointerClick>();
    const Node* aimed = WidgetAt(place);
    if (!aimed) return;
    // Copied now, because the first press may destroy the widget; from then on its pointer is only
    // compared.
    const std::string name = aimed->Path();
    const int pointer = AnyPointer();
    Tap(place, pointer);
    // Up to five frames, an eighth of a second at most, in which a panel may slide under the
    // finger.
    for (int frames = Below(6); frames > 0; --frames) Application::Step(1 / 40.0f);
    Note("and again");
    const Ref<Node> other = WidgetAt(place);
    const bool isNew = other && other != aimed;
    // Added only when another widget has come to this place. When the same one is still there, a
    // second press on it is fair and nothing is checked.
    const Ref<ClickWitness> witness = isNew ? other->Add<ClickWitness>() : nullptr;
    Tap(place, pointer);
    if (!witness) return;
    EXPECT_FALSE(witness->isClicked) << other->Path() << " was pressed in place of " << name;
    witness->Destroy();
}

// Both are down at once, and come up in the same frame or in two.
void RestlessHands::PressTwoWidgets() {
    Note("two at once:");
    const Vector2 places[]{OnWidget<IPointerClick>(), OnceIn(3) ? OnBody() : OnWidget<IPointerClick>()};
    // Both presses are fed before a frame is stepped, so the program meets them together.
    for (const int finger : {0, 1}) Point(Kind::Press, finger, places[finger]);
    Frame();
    Point(Kind::Release, 0, places[0]);
    Wait(Below(2));
    Point(Kind::Release, 1, places[1]);
    Frame();
}

void RestlessHands::TapBody() {
    const Vector2 place = OnBody();
    Tap(place);
    if (!OnceIn(6)) return;
    Note("and again");
    Tap(place);
}

// Goes for a body system, selects one of its structures and opens pages about that.
void RestlessHands::Study() {
    const auto& systems = BodyModelManager::Instance().GetBodyModel().BodySystems;
    const auto studies = [this](const auto& system) { return _touches[EnumName(system->Type())]; };
    // The least studied of three random systems, which evens out the visits without making their
    // order fixed. The count is kept under the bare name of the system.
    const BodySystemObject& system = *std::ranges::min({AnyOf(systems), AnyOf(systems), AnyOf(systems)}, {}, studies);
    if (system.RelatedModelObjects().empty()) return;
    Note("study " + EnumName(system.Type()));
    ++_touches[EnumName(system.Type())];
    // Half the time it tries the way by tile and layers; if any part of that fails, or in the
    // other half, it searches. If the search fails too, the deed ends.
    if (!(OnceIn(2) && BringUpLayersOf(system) && TapStructureOf(system)) && !SeekStructureOf(system)) return;
    // Goes on while the pages are new, and after a familiar one with an even chance, up to eight.
    for (int pages = 0; pages < 8 && (OpenPage() || OnceIn(2)); ++pages) continue;
}

bool RestlessHands::BringUpLayersOf(const BodySystemObject& system) {
    const Node* tile = FindInLayout("Systems")->FindDeep(EnumName(system.Type()));
    if (!tile || !PressAtLast(*tile)) return false;
    for (int layers = 1 + Below(3); layers > 0; --layers) {
        WaitUntilFree();
        Stroke(Key::Plus);
    }
    Wait(6);
    return true;
}

// The search also leads to what is covered.
bool RestlessHands::SeekStructureOf(const BodySystemObject& system) {
    if (!PressAtLast(*FindInLayout(GlobalState::IsPhone() ? "Top/Search" : "Commands/Search"))) return false;
    WaitUntilFree();
    Wait(2);
    // Redrawn up to eight times until it belongs to this system; after that the last draw is taken
    // as it is.
    ModelObjectPtr wanted = AnyOf(system.RelatedModelObjects());  // which may be on loan from another system
    for (int tries = 0; tries < 8 && wanted->GetParentSystemType() != system.Type(); ++tries)
        wanted = AnyOf(system.RelatedModelObjects());
    // Selects what an earlier search has left in the field, so that the new text replaces it.
    Stroke(Key::A, Key::LeftControl);
    const std::string& id = wanted->GetNormalizedObjectId();
    // Keeps what follows the last dot: "x.y" gives "y". Without a dot, npos + 1 wraps round to 0
    // and the whole id is written.
    Write(id.substr(id.rfind('.') + 1));  // the field takes no punctuation
    Wait(4);
    // Takes any result that can be pressed, which need not be the structure that was searched for.
    const Node* result =
        Choose(NodesWith<IPointerClick>(), [](const Node& node) { return node.Name() == "SearchResult"; });
    if (!result) return false;
    Tap(Aim(*result));
    // One movement may follow another, so being free once is not enough: each round waits for
    // freedom and then gives the next movement three frames to begin.
    for (int moves = 0; moves < 3; ++moves) {
        WaitUntilFree();
        Wait(3);
    }
    if (const Node& back = *FindInLayout("Search/Card/Head/Back"); CanPress(back)) Tap(Aim(back));
    return true;
}

bool RestlessHands::TapStructureOf(const BodySystemObject& system) {
    const Camera& camera = *GlobalState::MainCamera();
    for (int tries = 0; tries < 200; ++tries) {
        const ModelObjectPtr wanted = AnyOf(system.RelatedModelObjects());
        if (wanted->IsHidden() || !wanted->GetRenderer()) continue;
        const Bounds bounds = wanted->GetRenderer()->WorldBounds();
        // A random spot within the structure's box, at the depth of its middle. The structure need
        // not fill its box, hence the ray below.
        const Vector2 place =
            camera.WorldToScreen(bounds.center + bounds.extents * Vector3{Between(-1, 1), Between(-1, 1), 0});
        const auto hit = IsOnScreen(place) ? Rays::CastModel(camera.ScreenRay(place)) : std::nullopt;
        const ModelObjectPtr found = hit ? BodyModelManager::Instance().FindBy(hit->hitObject.Get()) : nullptr;
        // What the ray meets may be another structure than the wanted one; it will do if it is of
        // the same system and no widget lies over the place.
        if (!found || found->GetParentSystemType() != system.Type() || PointerRouter::Hit(place)) continue;
        Note("at " + found->ObjectId());
        Tap(place);
        return true;
    }
    return false;
}

// True for a page that is new to it.
bool RestlessHands::OpenPage() {
    WaitUntilFree();
    if (const Node& info = *FindInLayout("Selected/Info"); GlobalState::IsPhone() && CanPress(info))
        Tap(MiddleOf(info));
    WaitUntilFree();
    const Node* tab = Choose(NodesWith<IPointerClick>(), [this](const Node& node) {
        // An untouched tab weighs 1, one touched once 1/256, so a new page nearly always wins
        // while there is one.
        return IsTab(node.Path()) && !IsWayOut(node) ? std::pow(1.0 + _touches[NameOf(node)], -8) : 0;
    });
    if (!tab) return false;
    // Must be read before Aim, which counts this touch.
    const bool isNew = _touches[NameOf(*tab)] == 0;
    Tap(Aim(*tab));
    return isNew;
}

void RestlessHands::TapAnywhere() {
    const Vector2 place = Anywhere();
    Note("tap at " + Told(place));
    Tap(place);
}

void RestlessHands::Drag() {
    const int pointer = AnyPointer();
    const PointerButton button =
        OnceIn(5) ? AnyOf(std::array{PointerButton::Right, PointerButton::Middle}) : PointerButton::Left;
    const Vector2 from = OnceIn(2) ? OnWidget<IDrag>() : OnceIn(2) ? OnBody() : Anywhere();
    // Up to 1.3 of the way: from 100 towards 900 it may end at 1140, past the edge of a window
    // 1000 wide.
    const Vector2 to = OnceIn(4) ? OnBody() : Lerp(from, Anywhere(), Between(0, 1.3f));  // also out of the window
    Note(Format("drag {0} from {1} to {2}", pointer, Told(from), Told(to)));
    Point(Kind::Press, pointer, from, button);
    Frame();
    for (int move = 1, moves = 2 + Below(14); move <= moves; ++move) {
        Point(Kind::Move, pointer, Lerp(from, to, float(move) / float(moves)));
        // Without a frame after each move, several moves reach the program in one frame.
        if (OnceIn(2)) Frame();
        if (OnceIn(60)) HitKey();
    }
    Point(OnceIn(15) ? Kind::Cancel : Kind::Release, pointer, to, button);
    Frame();
}

void RestlessHands::TurnWheel() {
    // The mouse goes there first, because a turn of the wheel carries no place of its own.
    Point(Kind::Move, Mouse, OnceIn(3) ? Anywhere() : OnWidget<IScroll>());
    const Vector2 notches{OnceIn(6) ? Between(-3, 3) : 0, Between(-4, 4) * (OnceIn(10) ? 10 : 1)};
    Note("wheel " + Told(notches));
    for (int turns = 1 + Below(6); turns > 0; --turns) {
        Feed(InputEvent::Turned(notches));
        Frame();
    }
}

void RestlessHands::UseTwoFingers() {
    const Vector2 from[]{OnceIn(3) ? OnWidget<IDrag>() : Anywhere(), Anywhere()};
    const Vector2 first = Anywhere();
    // Once in eight both fingers end on the same point, with no distance between them. Otherwise
    // half of the pairs move in parallel: from 100 and 300, with the first going to 150, the
    // second goes to 350.
    const Vector2 to[]{first, OnceIn(8) ? first : OnceIn(2) ? from[1] + first - from[0] : Anywhere()};
    Note(Format("fingers from {0} {1} to {2} {3}", Told(from[0]), Told(from[1]), Told(to[0]), Told(to[1])));
    for (const int finger : {0, 1}) {
        Point(Kind::Press, finger, from[finger]);
        Wait(Below(2));
    }
    for (int move = 1, moves = 2 + Below(8); move <= moves; ++move) {
        for (const int finger : {0, 1})
            Point(Kind::Move, finger, Lerp(from[finger], to[finger], float(move) / float(moves)));
        // One frame for both moves, so that the program sees the fingers travel together.
        Frame();
    }
    for (const int finger : {0, 1}) {
        Point(OnceIn(15) ? Kind::Cancel : Kind::Release, finger, to[finger]);
        Wait(Below(2));
    }
}

void RestlessHands::HitKey() {
    // Once in eight any key but the one numbered 0, up to the last before Count.
    const Key key = OnceIn(8) ? static_cast<Key>(1 + Below(static_cast<int>(Key::Count) - 1)) : AnyOf(Shortcuts);
    Stroke(key, AnyOf(HeldKeys));
}

void RestlessHands::Type() {
    if (OnceIn(3)) {
        const Key key = AnyOf(EditingKeys);
        return Stroke(key, AnyOf(HeldKeys));
    }
    std::string text(AnyOf(Words));
    // Seven doublings make the text 128 times as long: "fem" becomes 384 letters.
    if (OnceIn(30))
        for (int i = 0; i < 7; ++i) text += text;
    Note("type " + text);
    Feed(OnceIn(10) ? InputEvent::Composed(text, Below(3)) : InputEvent::Typed(text));
    Frame();
}

void RestlessHands::Hover() {
    Note("rest the mouse:");
    Point(Kind::Move, Mouse, OnBody());
    Wait(8);
}

// A finger or a key stays down while the next deeds are done.
void RestlessHands::HoldOn() {
    // Only one thing is held at a time; a second call ends the first hold instead.
    if (!_releases.empty()) return LetGo();
    Note("hold on:");
    if (OnceIn(3)) {
        const Key key = AnyOf(std::array{Key::LeftControl, Key::LeftShift, Key::Space, Key::Left, Key::Up});
        Feed(InputEvent::KeyDown(key));
        _releases.push_back(InputEvent::KeyUp(key));
    } else {
        // Other than the mouse at -1 and the fingers 0 and 1, so that later deeds neither lift nor
        // move what is held.
        constexpr int Thumb = 2;
        const Vector2 place = OnceIn(3) ? OnBody() : OnWidget<IPointerDown>();
        Point(Kind::Press, Thumb, place);
        _releases.push_back(InputEvent::Finger(Kind::Release, Thumb, place));
    }
    Frame();
}

void RestlessHands::LetGo() {
    if (_releases.empty()) return;
    Note("let go");
    // The list is emptied as it is taken, so no release is fed twice.
    for (InputEvent& release : std::exchange(_releases, {})) Feed(std::move(release));
    Frame();
}

void RestlessHands::Resize() {
    constexpr glm::ivec2 Tablets[]{{1280, 800}, {1024, 768}, {1920, 1080}, {800, 1280}, {1366, 705}, {1001, 999}};
    constexpr glm::ivec2 Phones[]{{720, 1560}, {360, 640}, {1080, 1920}, {751, 1333}};
    // Sizes are drawn from the list for the present kind of device, so a phone keeps a phone's
    // shape.
    const glm::ivec2 size = GlobalState::IsPhone() ? AnyOf(Phones) : AnyOf(Tablets);
    Note("resize to " + Told(size));
    Device::SetResolution(size.x, size.y, false);
    Frame();
}

void RestlessHands::LookAway() {
    Note("minimise and restore");
    // What is held comes up before the focus goes, so no hold spans the pause.
    LetGo();
    Feed(InputEvent::LostFocus());
    Application::SetPaused(true);
    Wait(2);
    Application::SetPaused(false);
}

// --- single moves ---

void RestlessHands::Feed(InputEvent event) {
    // Input passes through here, so this is the measure of a walk's length: a tap counts two
    // events with a finger and three with the mouse, which moves first. Frames do not count.
    ++_events;
    Input::Feed(std::move(event));
}

void RestlessHands::Point(Kind kind, int pointer, Vector2 place, PointerButton button) {
    // A finger has no buttons, so the button is dropped for it.
    Feed(pointer == Mouse ? InputEvent::Mouse(kind, place, button) : InputEvent::Finger(kind, pointer, place));
}

// The pointer is a finger three times in four on a phone, and the mouse three times in four
// elsewhere.
void RestlessHands::Tap(Vector2 place) { Tap(place, AnyPointer()); }

void RestlessHands::Tap(Vector2 place, int pointer) {
    if (pointer == Mouse) Point(Kind::Move, pointer, place);
    Point(Kind::Press, pointer, place);
    // Once in four, press and release fall into the same frame.
    if (!OnceIn(4)) Frame();
    Point(Kind::Release, pointer, place);
    Frame();
}

// After leaving what hides it.
bool RestlessHands::PressAtLast(const Node& widget) {
    WaitUntilFree();
    // Each failed attempt leaves one thing more, up to twelve times. The widget itself has to
    // survive this, as it is held by plain reference.
    for (int tries = 0; tries < 12 && !Reach(widget); ++tries) {
        TryToLeave();
        WaitUntilFree();
    }
    if (!CanPress(widget)) return false;
    Tap(Aim(widget));
    return true;
}

// Scrolls to it, if it needs that. False when it still cannot be pressed.
bool RestlessHands::Reach(const Node& widget) {
    const Ref<const Node> wanted(&widget);  // lists let go of rows while they scroll
    for (int turns = 0; turns < 12 && wanted; ++turns) {
        const Node* view = ViewThatHides(widget);
        if (!view) break;
        const Vector2 way = MiddleOf(*view) - MiddleOf(widget);
        // If the widget is off by more than half the view's height, the list is taken to run up
        // and down, else sideways. With the view's middle at y 400, a height of 300 and a row at y
        // 100, the way is 300, more than 150, so the wheel turns by -2.
        const float towards = std::abs(way.y) > view->Rect()->WorldRect().Size().y / 2 ? -way.y : way.x;
        Point(Kind::Move, Mouse, MiddleOf(*view));
        Feed(InputEvent::Turned({0, std::copysign(2.0f, towards)}));
        // Lets the list move on before the row's place is measured again.
        Application::Step(0.1f);
        Application::Step(0.1f);
    }
    // The reference comes first: if the row was let go, widget must not be touched any more.
    return wanted && CanPress(widget);
}

void RestlessHands::Write(std::string_view text) {
    Note("write " + std::string(text));
    Feed(InputEvent::Typed(text));
    Frame();
}

void RestlessHands::Stroke(Key key, Key held) {
    // Only for the log. Relies on A to Z standing in a row in Key; other keys are told by their
    // number.
    const bool isLetter = key >= Key::A && key <= Key::Z;
    const std::string name = isLetter ? std::string(1, char('A' + int(key) - int(Key::A))) : ToText(int(key));
    Note(Format("key {0} with {1}", name, int(held)));
    // The held key goes down first and comes up last, so it is down for the whole stroke.
    if (held != Key::None) Feed(InputEvent::KeyDown(held));
    Feed(InputEvent::KeyDown(key));
    Frame();
    Feed(InputEvent::KeyUp(key));
    if (held != Key::None) Feed(InputEvent::KeyUp(held));
    Frame();
}

// Usually a fortieth of a second, now and then a tenth, like a program that stutters. The length
// is drawn by chance, so even waiting uses up random numbers.
void RestlessHands::Frame() { Application::Step(OnceIn(8) ? 0.1f : 1 / 40.0f); }

void RestlessHands::Wait(int frames) {
    for (int i = 0; i < frames; ++i) Frame();
}

void RestlessHands::WaitUntilFree() {
    // Gives up after 30 steps, three seconds of program time, and does not tell; callers must
    // check for themselves whether a press is possible.
    for (int i = 0; i < 30 && !GlobalState::IsInteractionEnabled(); ++i) Application::Step(0.1f);
}

// --- where ---

int RestlessHands::AnyPointer() { return OnceIn(4) == GlobalState::IsPhone() ? Mouse : 0; }

Vector2 RestlessHands::Anywhere() { return Device::ScreenSize() * Vector2{Between(0, 1), Between(0, 1)}; }

// Structures, and the pins on them.
Vector2 RestlessHands::OnBody() {
    const std::vector<Renderer*> renderers = FindAll<Renderer>();
    for (int tries = 0; tries < 12 && !renderers.empty(); ++tries) {
        const Renderer* renderer = AnyOf(renderers);
        const Vector2 place = GlobalState::MainCamera()->WorldToScreen(renderer->WorldBounds().center);
        // Only the middle of the box is tested, without a ray, so a tap there may pass through a
        // gap in the structure.
        if (!IsOnScreen(place) || PointerRouter::Hit(place)) continue;
        Note("at " + renderer->GetNode()->Name() + " " + Told(place));
        return place;
    }
    const Vector2 place = Anywhere();
    Note("at " + Told(place));
    return place;
}

// Likelier are what was seldom touched, what the last press has brought up, and what lies in the same panel as that.
template <class Handler>
Vector2 RestlessHands::OnWidget() {
    const std::vector<Node*> nodes = NodesWith<Handler>();
    // Wild hands disregard the touches half of the time; calm ones always heed them.
    const bool isCurious = _isCalm || OnceIn(2);
    const Node* widget = Choose(nodes, [&](const Node& node) {
        const std::string name = NameOf(node);
        if (IsTooSlow(name)) return 0.0;
        // Three earlier touches bring this down to an eighth. Something untouched that has just
        // appeared in the last zone gets 10 times 3, which is 30.
        const double novelty = isCurious ? std::pow(1.0 + _touches[name], -1.5) : 1;
        return novelty * (_seen.contains(node.Path()) ? 1 : 10) * (name.starts_with(_zone) ? 3 : 1) *
               (IsWayOut(node) ? 0.2 : 1) * (name.find("/Cube/") != name.npos ? 0.2 : 1);
    });
    if (!widget) return OnBody();
    if constexpr (std::is_same_v<Handler, IPointerClick>) {
        // Renewed only when looking for something to press, since lists of what can be dragged or
        // scrolled hold other nodes. It is filled before the press, so what that brings up is
        // missing from it next time.
        _seen.clear();
        for (const Node* node : nodes) _seen.insert(node->Path());
    }
    // At most 0.45 of the size from the middle, and so still inside the widget.
    const Vector2 aside{Between(-0.45f, 0.45f), Between(-0.45f, 0.45f)};
    return Aim(*widget) + (OnceIn(3) ? aside * widget->Rect()->WorldRect().Size() : Vector2(0));
}

Vector2 RestlessHands::Aim(const Node& widget) {
    ++_touches[NameOf(widget)];
    // Cuts the path before "Zone/": "A/LeftZone/B" leaves "A/Left". A path without it is kept
    // whole, as npos takes everything.
    _zone = widget.Path().substr(0, widget.Path().find("Zone/"));
    Note("on " + widget.Path());
    return MiddleOf(widget);
}

const Node* RestlessHands::Choose(const std::vector<Node*>& nodes, const std::function<double(const Node&)>& weightOf,
                                  bool mayScroll) {
    // A race in which each needs a random time, shorter by its weight: only the first ones are tried for a hit.
    std::multimap<double, const Node*> race;
    for (const Node* node : nodes)
        if (const double weight = weightOf(*node); weight > 0)
            race.emplace(-std::log(Between(1e-4f, 1)) / weight, node);
    for (const auto& [time, node] : race)
        if (CanPress(*node) || (mayScroll && ViewThatHides(*node))) return node;
    return nullptr;
}

bool RestlessHands::IsWayOut(const Node& node) { return WaysOut.contains(node.Name()); }

bool RestlessHands::CanPress(const Node& node) {
    if (!node.Rect() || !node.ActiveInHierarchy()) return false;
    // A node without a Selectable passes; one that has it must be interactable.
    if (const auto* widget = node.Get<Selectable>(); widget && !widget->IsInteractable()) return false;
    if (!IsOnScreen(MiddleOf(node))) return false;
    // Whatever lies on top at the middle must belong to the node, so a widget under a dialog is
    // refused.
    const Node* hit = PointerRouter::Hit(MiddleOf(node));
    return hit && hit->IsBelow(&node);
}

// --- what was done ---

void RestlessHands::Note(std::string deed) {
    constexpr std::size_t Remembered = 24;
    LogInfo("USER: " + deed);
    _deeds.push_back(std::move(deed));
    // Only the last 24 deeds are kept, the oldest going first, which leaves LastDeeds short enough
    // for a message; the log gets them all.
    if (_deeds.size() > Remembered) _deeds.pop_front();
}

std::string RestlessHands::LastDeeds() const { return Join(std::vector(_deeds.begin(), _deeds.end()), "\n"); }
