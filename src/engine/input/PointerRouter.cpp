#include "engine/input/PointerRouter.h"

#include "engine/app/Clock.h"
#include "engine/app/Device.h"
#include "engine/base/Single.h"
#include "engine/input/Gesture.h"
#include "engine/input/WaitingPress.h"
#include "engine/scene/Failure.h"
#include "engine/ui/CanvasStack.h"
#include "engine/ui/Graphic.h"

namespace engine {

namespace {

constexpr float FingerReach = 0.7f;  // centimetres between the two touches of a double tap

// --- who handles what ---

template <class Handler>
constexpr PointerEvent KindOf = PointerEvent::Down;
template <>
constexpr PointerEvent KindOf<IPointerClick> = PointerEvent::Click;
template <>
constexpr PointerEvent KindOf<IBeginDrag> = PointerEvent::Drag;
template <>
constexpr PointerEvent KindOf<IDrag> = PointerEvent::Drag;
template <>
constexpr PointerEvent KindOf<IEndDrag> = PointerEvent::Drag;
template <>
constexpr PointerEvent KindOf<IScroll> = PointerEvent::Scroll;

template <class Handler>
Handler* AsHandler(Component* component) {
    auto* handler = dynamic_cast<Handler*>(component);
    const auto* filter = handler ? dynamic_cast<const IPointerFilter*>(component) : nullptr;
    return filter && !filter->Handles(KindOf<Handler>) ? nullptr : handler;
}

template <class... Handlers>
bool Handles(const Node& node) {
    for (Component* component : node.Components())
        if (component->Enabled() && (AsHandler<Handlers>(component) || ...)) return true;
    return false;
}

// The nearest node from here outwards that handles one of these.
template <class... Handlers>
Node* HandlerOf(Node* node) {
    while (node && !Handles<Handlers...>(*node)) node = node->Parent();
    return node;
}

// To all handlers of the node. Those of a hidden node are told as well: the router only sends there what ends
// something.
template <class Handler, class... Args>
void Send(Node* node, void (Handler::*method)(Args...), std::type_identity_t<Args>... args) {
    if (!node) return;
    for (Component* component : std::vector(node->Components())) {
        Handler* handler = component->IsDestroyed() || !component->Enabled() ? nullptr : AsHandler<Handler>(component);
        if (!handler) continue;
        try {
            (handler->*method)(args...);
        } catch (...) {
            LogFailure(component, "a pointer event");
        }
    }
}

// --- pointers ---

struct Press {
    PointerButton button = PointerButton::Left;
    Vector2 position{0};
    Ref<Node> down;   // who took it
    Ref<Node> up;     // who hears its end
    Ref<Node> click;  // who is clicked by a release on it
    Ref<Node> drag;   // who is dragged
    bool isOnInterface = true;
    bool isDragging = false;
    bool isForFirst = false;  // the second press of a double click, on something that came up in what the first one met
    bool takesRowsInTurn = false;
    int clickCount = 1;  // presses in quick succession at one place
    double time = -1;
};

struct Pointer {
    int number = -1;
    Vector2 position{0};
    Vector2 movement{0};
    bool isPresent = false;  // a finger on the screen, a mouse that was seen
    Ref<Node> hovered;
    std::vector<Press> presses;          // on the interface; one for each button
    std::int64_t lastReleaseFrame = -1;  // of such a press
    Press lastPress;                     // also on the model
    std::int64_t lastUpFrame = -1;       // of that
    Ref<Node> aimedAt;                   // whom it would click; none when that has become something else
    Ref<Node> tenant;                    // who is clicked where that was
    double tenantSince = -1;
    double watchedAt = -1;
    std::optional<Vector2> firstPress;  // of a double click, when this was the second one
    bool isMeantForModel = false;
    WaitingPress waiting;
};

struct RouterState {
    std::map<int, Pointer> pointers;
    Ref<Node> selected;
    int mouse = -1;  // the pointer that moves the polled mouse: itself, or the first finger
    double lastClick = -1;

    std::uint64_t hitRevision = 0;
    Vector2 hitPosition{0};
    Ref<Node> hit;
};

RouterState& State() { return Single<RouterState>::Instance(); }

PointerData DataOf(const Pointer& pointer, const Press* press = nullptr) {
    PointerData data{.pointer = pointer.number, .position = pointer.position, .movement = pointer.movement};
    data.hit = PointerRouter::Hit(pointer.position);
    if (!press) return data;
    data.button = press->button;
    data.pressPosition = press->position;
    data.pressed = press->down;
    data.clickCount = press->clickCount;
    return data;
}

// --- what happens to them ---

void Hover(Pointer& pointer) {
    Node* hovered =
        pointer.isPresent ? HandlerOf<IPointerEnter, IPointerExit>(PointerRouter::Hit(pointer.position)) : nullptr;
    if (pointer.hovered == hovered) return;
    const Ref<Node> left = std::exchange(pointer.hovered, hovered);
    Send(left, &IPointerExit::OnPointerExit, DataOf(pointer));
    Send(pointer.hovered, &IPointerEnter::OnPointerEnter, DataOf(pointer));
}

// Only the left button selects; the others leave the selection to a widget that has it.
void SelectPressed(Node* hit, PointerButton button) {
    Node* widget = HandlerOf<ISelectable>(hit);
    if (widget && widget == PointerRouter::Selected()) return;
    const ISelectable* selectable = widget ? widget->Get<ISelectable>() : nullptr;
    const bool isSelected = selectable && button == PointerButton::Left && selectable->CanBeSelected();
    PointerRouter::Select(isSelected ? widget : nullptr);
}

constexpr double MaxPause = 0.4;  // seconds between the presses of a double click

float ReachOf(const Pointer& pointer) {
    return pointer.number < 0 ? PointerRouter::DragThreshold() : CentimetresToPixels(FingerReach);
}

// A press that has waited for a slow frame to end came soon after the last one, whatever the clock says.
bool Continues(const Pointer& pointer, const Press& press, float reach) {
    const Press& last = pointer.lastPress;
    const bool isSoon = press.time - last.time < MaxPause || Clock::FrameNumber() == pointer.lastUpFrame + 1;
    return last.button == press.button && last.time >= 0 && isSoon &&
           glm::distance(last.position, press.position) < reach;
}

// Notes when something else comes to where the last press was.
void WatchTenant(Pointer& pointer) {
    constexpr double Longest = 2;  // seconds for which a press is remembered
    if (pointer.lastPress.time < 0 || Clock::RealTime() - pointer.lastPress.time > Longest) return;
    const double before = std::exchange(pointer.watchedAt, Clock::RealTime());
    const Ref<Node> tenant = HandlerOf<IPointerClick>(WaitingPress::HitBehindCurtain(pointer.lastPress.position));
    if (pointer.tenant == tenant) return;
    pointer.tenant = tenant;
    pointer.tenantSince = before;  // it may have come right after that
}

bool TakesRowsInTurn(const Node* node) {
    if (!node) return false;
    return std::ranges::any_of(node->Components(), [](Component* component) {
        const auto* clicked = dynamic_cast<const IPointerClick*>(component);
        return clicked && clicked->TakesRowsInTurn();
    });
}

// Nobody can have aimed at what stands there since a moment ago, unless it is the next one of its kind.
bool HasLostItsTarget(Pointer& pointer, const Press& press, const Node* hit, bool isSecond) {
    WatchTenant(pointer);
    const Press& last = pointer.lastPress;
    if (last.time < 0 || last.button != press.button) return false;
    if (glm::distance(last.position, press.position) >= ReachOf(pointer)) return false;
    constexpr double ForOneRow = 0.2;  // seconds: who presses twice so quickly means one
    if (last.takesRowsInTurn && TakesRowsInTurn(pointer.tenant)) return press.time - last.time < ForOneRow;
    const bool hasJustCome = Clock::RealTime() - pointer.tenantSince < MaxPause;
    if (pointer.tenant != last.click) return hasJustCome || (isSecond && last.isOnInterface);
    return isSecond && last.isOnInterface && !hit;
}

void Deliver(Pointer& pointer, Press press, Node* hit) {
    pointer.aimedAt = HandlerOf<IPointerClick>(hit);
    const bool wasAimed = bool(pointer.aimedAt);
    SelectPressed(hit, press.button);  // which may end a search, and fill a list anew
    press.down = HandlerOf<IPointerDown>(hit);
    press.up = HandlerOf<IPointerUp>(hit);
    press.click = wasAimed && !pointer.aimedAt ? nullptr : HandlerOf<IPointerClick>(hit);
    press.drag = HandlerOf<IBeginDrag, IDrag, IEndDrag>(hit);
    press.takesRowsInTurn = TakesRowsInTurn(press.click);
    const bool isOnSame = press.click == pointer.lastPress.click && press.down == pointer.lastPress.down;
    if (press.isForFirst || (isOnSame && Continues(pointer, press, PointerRouter::DragThreshold())))
        press.clickCount = pointer.lastPress.clickCount + 1;
    pointer.lastPress = press;
    pointer.tenant = HandlerOf<IPointerClick>(hit);
    pointer.tenantSince = -1;
    pointer.watchedAt = press.time;
    if (!press.isOnInterface) return;
    pointer.presses.push_back(press);
    Send(press.down, &IPointerDown::OnPointerDown, DataOf(pointer, &press));
}

// A finger that comes again within the frame of its first touch has another number.
void RememberTouch(Pointer& pointer) {
    if (pointer.number < 0) return;
    for (const auto& [number, other] : State().pointers) {
        const bool isOfHand = number >= 0 && number != pointer.number && !other.isPresent;
        if (!isOfHand || other.lastPress.time <= pointer.lastPress.time) continue;
        if (glm::distance(other.lastPress.position, pointer.position) >= ReachOf(pointer)) continue;
        pointer.lastPress = other.lastPress;
        pointer.lastUpFrame = other.lastUpFrame;
        pointer.tenant = other.tenant;
        pointer.tenantSince = other.tenantSince;
        pointer.watchedAt = other.watchedAt;
    }
}

// A double click is meant for one thing: its second press reaches the model through whatever has come before it, or
// what the first one met through a part of that; and no press meets a widget that has just come to where the last one
// was. Any other press on a curtain waits until that has gone. All others go to what they hit.
void Begin(Pointer& pointer, const InputEvent& event) {
    const Ref<Node> hit = PointerRouter::Hit(pointer.position);
    Hover(pointer);
    RememberTouch(pointer);
    Press press{
        .button = event.button, .position = pointer.position, .isOnInterface = bool(hit), .time = Clock::RealTime()};
    const bool isSecond = Continues(pointer, press, ReachOf(pointer));
    pointer.firstPress = isSecond ? std::optional(pointer.lastPress.position) : std::nullopt;
    pointer.isMeantForModel = isSecond && hit && !pointer.lastPress.isOnInterface;
    if (pointer.isMeantForModel) return pointer.presses.push_back(press);
    if (HasLostItsTarget(pointer, press, hit, isSecond)) {
        Node* first = pointer.lastPress.click;
        press.isForFirst = isSecond && first && hit && hit->IsBelow(first);
        return press.isForFirst ? Deliver(pointer, press, first) : pointer.presses.push_back(press);
    }
    pointer.waiting = {};  // who presses again no longer means what was before
    if (!WaitingPress::CurtainOf(hit)) return Deliver(pointer, press, hit);
    pointer.waiting.Begin(event, hit);
    pointer.presses.push_back(press);
}

void Drag(Pointer& pointer, Press& press) {
    if (!press.drag) return;
    if (!press.isDragging) {
        if (glm::distance(pointer.position, press.position) < PointerRouter::DragThreshold()) return;
        press.isDragging = true;
        Send(press.drag, &IBeginDrag::OnBeginDrag, DataOf(pointer, &press));
    }
    Send(press.drag, &IDrag::OnDrag, DataOf(pointer, &press));
}

void Move(Pointer& pointer, Vector2 position) {
    pointer.movement = position - pointer.position;
    pointer.position = position;
    if (pointer.movement == Vector2(0)) return;
    for (Press& press : pointer.presses) Drag(pointer, press);
}

void End(Pointer& pointer, Press press, bool mayClick) {
    std::erase_if(pointer.presses, [&](const Press& other) { return other.button == press.button; });
    pointer.lastReleaseFrame = Clock::FrameNumber();
    const PointerData data = DataOf(pointer, &press);
    // What another finger has clicked meanwhile may have sent away what this one holds.
    const bool isFirst = press.time >= State().lastClick;
    Node* hit = isFirst ? WaitingPress::HitBehindCurtain(pointer.position) : PointerRouter::Hit(pointer.position);
    const bool isOnClicked = press.click && (HandlerOf<IPointerClick>(hit) == press.click ||
                                             (press.isForFirst && hit && hit->IsBelow(press.click)));
    Send(press.up, &IPointerUp::OnPointerUp, data);
    if (mayClick && isOnClicked && !press.isDragging && press.click && press.click->ActiveInHierarchy()) {
        State().lastClick = Clock::RealTime();
        Send(press.click, &IPointerClick::OnPointerClick, data);
    }
    if (press.isDragging) Send(press.drag, &IEndDrag::OnEndDrag, data);
}

void End(Pointer& pointer, PointerButton button, bool mayClick) {
    for (const Press& press : std::vector<Press>(pointer.presses))
        if (press.button == button) End(pointer, press, mayClick);
}

Ref<Node> TakeHidden(Ref<Node>& node) {
    const bool isHidden = node && !node->ActiveInHierarchy();
    return isHidden ? std::exchange(node, nullptr) : nullptr;
}

// Whoever was hidden meanwhile hears the end of its press or drag, and no click. The others go on: a list is still
// pulled when the row under the finger has left it.
void ReleaseHidden(Pointer& pointer, Press& press) {
    TakeHidden(press.click);
    Send(TakeHidden(press.up), &IPointerUp::OnPointerUp, DataOf(pointer, &press));
    const Ref<Node> dragged = TakeHidden(press.drag);
    if (press.isDragging) Send(dragged, &IEndDrag::OnEndDrag, DataOf(pointer, &press));
}

// --- input ---

void Turn(Pointer& pointer, Vector2 notches) {
    PointerData data = DataOf(pointer);
    if (WaitingPress::CurtainOf(data.hit)) return pointer.waiting.Turn(notches, pointer.position, data.hit);
    data.wheel = notches;
    Send(HandlerOf<IScroll>(data.hit), &IScroll::OnScroll, data);
}

bool IsAnyFingerDown() {
    const auto isFinger = [](const auto& entry) { return entry.first >= 0 && entry.second.isPresent; };
    return std::any_of(State().pointers.begin(), State().pointers.end(), isFinger);
}

void Handle(const InputEvent& event) {
    using Kind = InputEvent::Kind;
    const bool isPointer = event.kind >= Kind::Press && event.kind <= Kind::Wheel;
    if (!isPointer) return;
    if (event.pointer < 0 || (event.kind == Kind::Press && !IsAnyFingerDown())) State().mouse = event.pointer;
    Pointer& pointer = State().pointers[event.pointer];
    pointer.number = event.pointer;
    if (!std::exchange(pointer.isPresent, true)) pointer.position = event.position;
    if (event.kind == Kind::Wheel) return Turn(pointer, event.wheel);
    if (event.kind != Kind::Cancel) Move(pointer, event.position);
    if (event.kind == Kind::Press) Begin(pointer, event);
    if (event.kind != Kind::Release && event.kind != Kind::Cancel) return;
    pointer.lastUpFrame = Clock::FrameNumber();
    pointer.waiting.End(event);
    End(pointer, event.button, event.kind == Kind::Release);
    if (event.pointer >= 0) pointer.isPresent = false;
}

void FollowInterface() {
    for (auto& [number, pointer] : State().pointers) {
        for (Press& press : pointer.presses) ReleaseHidden(pointer, press);
        pointer.movement = Vector2(0);
        pointer.waiting.Follow(pointer.position);
        WatchTenant(pointer);
        Hover(pointer);
    }
    if (State().selected && !State().selected->ActiveInHierarchy()) PointerRouter::Select(nullptr);
}

const bool isHandling = Input::AddHandler(InputTurn::Interface, {&Handle, &FollowInterface});

}  // namespace

bool PointerRouter::IsOverInterface(int number) {
    const auto found = State().pointers.find(number < 0 ? State().mouse : number);
    if (found == State().pointers.end()) return number < 0 && IsOverInterface(Input::MousePosition());
    const Pointer& pointer = found->second;
    const bool isHeld = !pointer.presses.empty() || pointer.lastReleaseFrame == Clock::FrameNumber();
    return isHeld || IsOverInterface(pointer.position);
}

bool PointerRouter::IsMeantForModel(int number) {
    const auto found = State().pointers.find(number);
    return found != State().pointers.end() && found->second.isMeantForModel;
}

std::optional<Vector2> PointerRouter::FirstOfDoublePress() {
    const auto found = State().pointers.find(State().mouse);
    return found == State().pointers.end() ? std::nullopt : found->second.firstPress;
}

bool PointerRouter::IsOverInterface(Vector2 position) { return Hit(position) != nullptr; }

Node* PointerRouter::Hit(Vector2 position) {
    RouterState& state = State();
    if (state.hitRevision == CanvasStack::Revision() && state.hitPosition == position) return state.hit;
    const Graphic* graphic = CanvasStack::GraphicAt(position);
    state.hit = graphic ? graphic->GetNode() : nullptr;
    state.hitPosition = position;
    state.hitRevision = CanvasStack::Revision();  // finding out may have laid something out
    return state.hit;
}

void PointerRouter::Replace(const Node& node) {
    const auto isIn = [&](const Ref<Node>& target) { return target && target->IsBelow(&node); };
    for (auto& [number, pointer] : State().pointers) {
        if (isIn(pointer.aimedAt)) pointer.aimedAt = nullptr;
        if (isIn(pointer.lastPress.click)) pointer.lastPress.click = nullptr;
        if (isIn(pointer.tenant)) pointer.tenantSince = Clock::RealTime();
        for (Press& press : pointer.presses)
            if (isIn(press.click)) press.click = nullptr;
    }
}

Node* PointerRouter::Selected() { return State().selected; }

void PointerRouter::Select(Node* node) {
    if (State().selected == node) return;
    const Ref<Node> before = std::exchange(State().selected, node);
    Send(before, &ISelectable::OnDeselected);
    if (State().selected == node) Send(node, &ISelectable::OnSelected);
}

// A twentieth of an inch: small for a mouse, and wide enough for a finger that does not quite rest.
float PointerRouter::DragThreshold() {
    const float dotsPerInch = Device::Facts().dotsPerInch;
    return std::max(5.0f, dotsPerInch > 0 ? dotsPerInch / 20 : 10.0f);
}

}  // namespace engine
