/*
 * Looks at the keyboard on each update and runs at most one row of a fixed table. Rows are tried
 * from the top, so a key with a modifier has to stand above the same key without one. Text input
 * and disabled interaction stop everything beforehand, and a covered scene then holds back every
 * row but Escape. The notifications are static and outlive the component, so OnDestroyed empties
 * them, and whoever listens has to register again afterwards.
 */
#include "interaction/KeyboardShortcutsController.h"

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/input/Clipboard.h"
#include "engine/input/Input.h"
#include "interaction/CoveredScene.h"
#include "ui/dialogs/ModalDialogPanel.h"

namespace atlas {

using engine::Input;
using engine::Key;
using engine::PlatformKind;

REGISTER_CLASS(KeyboardShortcutsController);

namespace {

using Shortcuts = KeyboardShortcutsController;

// --- what has to be held with a key ---

bool IsEitherHeld(Key left, Key right) { return Input::IsHeld(left) || Input::IsHeld(right); }
bool IsAltHeld() { return IsEitherHeld(Key::LeftAlt, Key::RightAlt); }
bool IsControlHeld() { return IsEitherHeld(Key::LeftControl, Key::RightControl); }
bool IsAppleKeyHeld() { return IsEitherHeld(Key::LeftCommand, Key::RightCommand); }

bool IsOn(PlatformKind platform) { return engine::Device::Facts().platform == platform; }

// With the key that the platform itself uses for commands.
bool IsCommand() {
    // Control counts on Windows only and the Apple key on macOS only, so Control+H on macOS is not
    // a command.
    return (IsOn(PlatformKind::Windows) && IsControlHeld()) || (IsOn(PlatformKind::MacOS) && IsAppleKeyHeld());
}
// Not the mere opposite of IsCommand: on any other platform both are false. Alt is not looked at,
// since the table deals with it earlier.
bool IsPlain() { return (IsOn(PlatformKind::Windows) || IsOn(PlatformKind::MacOS)) && !IsCommand(); }
// Wider than IsCommand: either key will do, whatever the platform.
bool IsCopy() { return IsControlHeld() || IsAppleKeyHeld(); }

// --- what happens ---

void CopySelectedIds() {
    // Ids are kept in the order of selection and once each: a, b, a becomes "a,b". With nothing
    // selected the clipboard is still written.
    std::vector<std::string> ids;
    for (const ModelObjectPtr& object : BodyModelManager::Instance().SelectedObjects()) {
        const std::string& id = object->GetNormalizedObjectId();
        if (std::find(ids.begin(), ids.end(), id) == ids.end()) ids.push_back(id);
    }
    engine::Clipboard::SetText(engine::Join(ids, ","));
}

// Makes a plain function of its own for each event, which fits the table's pointer and can be
// recognised by its address.
template <auto& Event>
void Raise() {
    Event.Raise();
}

template <BodySystemsType System>
void Open() {
    Shortcuts::OnSystemOpen.Raise(System);
}

struct Shortcut {
    // Any one of them is enough; an empty list fits without a key press.
    std::vector<Key> keys;
    void (*act)() = nullptr;  // null: the key is taken all the same
    // Null means no condition, so the row also fits while modifiers are held.
    bool (*condition)() = nullptr;
};

// The first one that fits is the only one in its frame.
const std::vector<Shortcut>& All() {
    using enum BodySystemsType;
    // Order decides. While Alt is held, the row without keys ends the search, so Alt+N creates no
    // label, but Alt+H above it still works. On Windows, Control+C reaches the copying row and C
    // alone falls through to colouring. The bare H row takes the key where neither IsCommand nor
    // IsPlain holds, and the bare Z row takes Z without a command.
    static const std::vector<Shortcut> shortcuts{
        {{Key::Space}, Raise<Shortcuts::OnHoverLabelToggle>, IsAltHeld},
        {{Key::H}, Raise<Shortcuts::OnToolsVisibilityToggle>, IsAltHeld},
        {{}, nullptr, IsAltHeld},
        {{Key::N}, Raise<Shortcuts::OnCreateLabel>},
        {{Key::A}, Raise<Shortcuts::OnAutoallignLabels>},
        {{Key::F1}, Raise<Shortcuts::OnShortcutsOpen>},
        {{Key::H}, Raise<Shortcuts::OnHideOthersInvoked>, IsCommand},
        {{Key::H}, Raise<Shortcuts::OnHideInvoked>, IsPlain},
        {{Key::H}},
        {{Key::I}, Raise<Shortcuts::OnIsolateInvoked>},
        {{Key::F}, nullptr, IsCommand},  // belongs to the page of the pivot
        {{Key::F}, Raise<Shortcuts::OnFadeInvoked>},
        {{Key::C}, CopySelectedIds, IsCopy},
        {{Key::C}, Raise<Shortcuts::OnColorizeInvoked>},
        {{Key::Escape}, Raise<Shortcuts::OnCancelInvoked>},
        {{Key::Plus, Key::KeypadPlus, Key::Equals, Key::KeypadEquals}, Raise<Shortcuts::OnLayerUp>},
        {{Key::Minus, Key::KeypadMinus}, Raise<Shortcuts::OnLayerDown>},
        {{Key::Digit0, Key::Keypad0}, Open<GeneralAnatomy>},
        {{Key::Digit1, Key::Keypad1}, Open<Skeletal>},
        {{Key::Digit2, Key::Keypad2}, Open<Connective>},
        {{Key::Digit3, Key::Keypad3}, Open<Muscular>},
        {{Key::Digit4, Key::Keypad4}, Open<Urogenital>},
        {{Key::Digit5, Key::Keypad5}, Open<Respiratory>},
        {{Key::Digit6, Key::Keypad6}, Open<Digestive>},
        {{Key::Digit7, Key::Keypad7}, Open<Arterial>},
        {{Key::Digit8, Key::Keypad8}, Open<Venous>},
        {{Key::Digit9, Key::Keypad9}, Open<Nervous>},
        {{Key::M}, Raise<Shortcuts::OnMultipleOpen>},
        {{Key::P}, Raise<Shortcuts::OnPenOpen>},
        {{Key::L}, Raise<Shortcuts::OnLabelsOpen>},
        {{Key::Z}, Raise<Shortcuts::OnUndo>, IsCommand},
        {{Key::Z}},
        {{Key::S}, Raise<Shortcuts::OnSearchOpen>},
        {{Key::Space}, Raise<Shortcuts::OnHoverToggle>},
        {{Key::E}, Raise<Shortcuts::OnEPostersOpen>},
    };
    return shortcuts;
}

// A message lies over everything, also over what has taken the keys for itself.
bool AnswersMessage() {
    const ModalDialogPanel* dialog = ModalDialogPanel::Instance();
    return Input::WasPressed(Key::Escape) && dialog && dialog->IsShown();
}

bool Fits(const Shortcut& shortcut) {
    const auto wasPressed = [](Key key) { return Input::WasPressed(key); };
    // The press counts only in the frame in which it happens, whereas the conditions ask what is
    // being held.
    return (shortcut.keys.empty() || std::any_of(shortcut.keys.begin(), shortcut.keys.end(), wasPressed)) &&
           (!shortcut.condition || shortcut.condition());
}

}  // namespace

void KeyboardShortcutsController::OnUpdate() {
    // What is typed into a field is no shortcut.
    if (!GlobalState::IsInteractionEnabled() || Input::IsTextInputOn()) return;
    // Stands outside the table, so it also works while shortcuts are disabled or Alt is held, and
    // it does not use up the frame's one shortcut.
    if (Input::WasPressed(Key::B) && !IsSceneCovered()) OnLabelTypeToggle.Raise();
    const GlobalState* state = GlobalState::Instance();
    // Without a GlobalState nothing is disabled. Escape passes for a shown message, which could
    // not be dismissed by key otherwise.
    if (state && state->AreShostcutsDisabled() && !AnswersMessage()) return;
    const auto shortcut = std::find_if(All().begin(), All().end(), Fits);
    // A row without an action ends the search like any other, which keeps its key from the rows
    // further down.
    if (shortcut == All().end() || !shortcut->act) return;
    // Recognised by its function, so the Escape row must keep using Raise with this very event. It
    // is let through over a covered scene because it closes what lies there.
    const bool isEscape = shortcut->act == &Raise<OnCancelInvoked>;
    if (isEscape || !IsSceneCovered()) shortcut->act();
}

void KeyboardShortcutsController::OnDestroyed() {
// Applied to the same list that declares the notifications, so a name added there is cleared here
// too.
#define CLEAR(Name) Name.RemoveAllListeners();
    SHORTCUT_NOTIFICATIONS(CLEAR)
#undef CLEAR
    OnSystemOpen.RemoveAllListeners();
}

}  // namespace atlas
