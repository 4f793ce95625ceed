/*
 * Shows the chosen text in a caption and opens a list of all options on a left click. Open lays a
 * cover over the screen, then copies the template, fills the copy, wakes it and finds its place. A
 * press on the cover closes the list, and a toggle in it chooses its option. The reference to the
 * list is what tells open from closed, so a second Open does nothing. Values pass through
 * SetValueSilently, which clamps and shows them; SetValue adds the event if the value has changed.
 */
#include "engine/ui/Dropdown.h"

#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ContentSizer.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"

namespace engine {

REGISTER_CLASS(Dropdown);

namespace {

constexpr int ListOrder = 30000;  // in front of all canvases of the program

// Takes the press that closes the list, so that it presses nothing else.
class DropdownCover final : public Component, public IPointerDown {
public:
    Event<> OnPressed;
    void OnPointerDown(const PointerData&) override { OnPressed.Raise(); }

    BOOST_DESCRIBE_CLASS(DropdownCover, (Component), (), (), ())
};

// It stays set when the list closes, which is why Opened asks IsOpen as well.
Ref<Dropdown> lastOpened;

}  // namespace

int Dropdown::Allowed(int value) const {
    // Three options allow -1 to 2. Without options the upper limit is 0 and not -1, so a value of
    // 0 outlasts an empty list.
    return std::clamp(value, -1, std::max(0, static_cast<int>(_options.size()) - 1));
}

void Dropdown::SetValue(int value) {
    const int before = _value;
    SetValueSilently(value);
    if (_value != before) OnValueChanged.Raise(_value);
}

void Dropdown::SetValueSilently(int value) {
    _value = Allowed(value);
    ShowValue();
}

void Dropdown::SetOptions(std::vector<std::string> options) {
    // The items of an open list carry indices into the old options, so it has to go before these
    // are replaced.
    Close();
    _options = std::move(options);
    SetValueSilently(_value);
}

// Blanks before an option only place it below another one in the open list.
void Dropdown::ShowValue() {
    const std::size_t index = static_cast<std::size_t>(_value);
    if (_caption) _caption->SetText(_value >= 0 && index < _options.size() ? Trim(_options[index]) : "");
}

void Dropdown::OnEnabled() {
    Selectable::OnEnabled();
    ShowValue();
}

void Dropdown::OnDisabled() {
    Close();
    Selectable::OnDisabled();
}

void Dropdown::OnPointerClick(const PointerData& data) {
    if (data.button == PointerButton::Left && IsInteractable()) Open();
}

// --- the list ---

Dropdown* Dropdown::Opened() { return lastOpened && lastOpened->IsOpen() ? lastOpened.Get() : nullptr; }

void Dropdown::Open() {
    if (_list || !IsActiveAndEnabled()) return;
    if (!_template) return LogError("The drop-down has no template for its list", GetNode());
    CoverScreen();
    Node* list = Node::Copy(_template, GetNode());
    // Stored before the list is filled and woken, so that a Close called from there finds it.
    _list = list;
    lastOpened = this;
    list->SetName("Dropdown List");
    list->GetOrAdd<Canvas>()->SetOrder(ListOrder);
    AddItems(*list);
    list->SetActive(true);
    if (_list) Place(*list);  // what wakes up in it may have closed it
}

void Dropdown::Close() {
    if (_cover) _cover->Destroy();
    if (_list) _list->Destroy();
}

void Dropdown::Choose(int value) {
    // Closed before the event is raised, so that listeners no longer meet the old list.
    Close();
    SetValue(value);
}

void Dropdown::AddItems(Node& list) {
    Toggle* item = list.GetBelow<Toggle>(true);
    if (!item) return LogError("The template of the drop-down's list has no toggle for its items", GetNode());
    Node* content = item->GetNode()->Parent();
    for (int i = 0; i < static_cast<int>(_options.size()); ++i) {
        Node* node = Node::Copy(item->GetNode(), content);
        node->SetName("Item " + std::to_string(i));
        if (Label* label = node->GetBelow<Label>(true)) label->SetText(_options[static_cast<std::size_t>(i)]);
        Toggle* toggle = node->Get<Toggle>();
        // Set without an event and before the listener is added, so that filling the list chooses
        // nothing.
        toggle->SetIsOnSilently(i == _value);
        // Whichever way the toggle turns, its option is chosen. A press on the one already on thus
        // closes the list, and SetValue raises no event.
        toggle->OnValueChanged.Add(this, [this, i](bool) { Choose(i); });
        node->SetActive(true);
    }
    // The copies are made from this item, so it can go only after the last of them.
    item->GetNode()->Destroy();
    if (!content->Get<LayoutGroup>()) content->Add<VerticalGroup>()->SetStretchesWidth(true);
    content->GetOrAdd<ContentSizer>();
}

// No higher than its items, and above the drop-down where there is no room below it.
void Dropdown::Place(Node& list) const {
    RectTransform* rect = list.Rect();
    const ScrollView* view = list.GetBelow<ScrollView>();
    const RectTransform* content = view ? view->Content() : nullptr;
    if (content) {
        const RectTransform* viewport = view->Viewport();  // asking for sizes lays out, which may call back
        // What the list has around its viewport is added to the content. A list of 200 with a
        // viewport of 190 shrinks to 100 for a content of 90, and stays at 200 for one of 400.
        rect->SetHeight(std::min(rect->Height(), content->Height() + rect->Height() - viewport->Height()));
    }
    const float below = rect->WorldRect().y;
    const float above = static_cast<float>(Device::ScreenHeight()) - GetNode()->Rect()->WorldRect().Max().y;
    // With its lower edge at -40, a height of 150 and 200 pixels free above, the list is turned
    // upwards; with only 100 free it stays below.
    if (below >= 0 || above < rect->WorldRect().height) return;
    // The list now hangs by its lower edge from the top of the drop-down, and its offset is
    // mirrored: -2 becomes 2.
    rect->SetAnchors({rect->AnchorMin().x, 1}, {rect->AnchorMax().x, 1});
    rect->SetPivot({rect->Pivot().x, 0});
    rect->SetAnchoredPosition(rect->AnchoredPosition() * Vector2(1, -1));
}

void Dropdown::CoverScreen() {
    const Canvas* canvas = Canvas::TopmostAbove(GetNode());
    if (!canvas) return;
    Node* cover = Node::CreateRect("Dropdown Cover", canvas->GetNode());
    _cover = cover;
    cover->Rect()->Stretch();
    // One behind the list, so that presses on the list still reach it and those beside it reach
    // the cover.
    cover->Add<Canvas>()->SetOrder(ListOrder - 1);
    // Only graphics are found under a pointer, so the cover needs an image although it shows
    // nothing.
    cover->Add<ImageView>()->SetColor(Clear);
    cover->Add<DropdownCover>()->OnPressed.Add(this, [this] { Close(); });
}

}  // namespace engine
