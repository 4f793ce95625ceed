/*
 * Shows and edits the texts of one pin. A press is cast as a ray against the pins, and the record
 * it finds is held by ShowPanel until HidePanel lets go of it; a held record is also what makes
 * the panel count as shown. ClosePanel writes the typed texts into the record before hiding, while
 * DeletePin drops them along with the pin. Both end in HidePanel, which tells whoever opened the
 * panel.
 */
#include "annotation/pins/CustomPinPanel.h"

#include "annotation/SceneInstance.h"
#include "annotation/pins/PinManager.h"
#include "common/Constants.h"
#include "common/GlobalState.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/input/PointerRouter.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/InputField.h"
#include "interaction/EscapeKey.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/panels/StandingCards.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(CustomPinPanel);
REGISTER_CLASS(OnPinSelection);

using engine::Rect;
using engine::Vector2;

namespace {

void Listen(const engine::InputEvent& event) {
    const bool isPress = event.kind == engine::InputEvent::Kind::Press && event.button == engine::PointerButton::Left;
    if (!isPress || event.pointer > 0) return;
    if (auto* selection = SceneInstance<OnPinSelection>()) selection->OnPressed(event.position);
}

// Before the gestures: a quick click ends within its frame, and would have selected what lies behind the pin by then.
const bool isListening = engine::Input::AddHandler(engine::InputTurn::Text, {.onEvent = &Listen});

}  // namespace

CustomPinPanel* CustomPinPanel::Instance() { return PanelOfLayout<CustomPinPanel>(); }

void CustomPinPanel::ShowPanel(CustomPinPtr pin, bool showButtons, std::function<void()> onClosePinPanel) {
    if (!std::exchange(_isBound, true)) Bind();
    const bool isNew = pin != _customPin;
    if (isNew) {  // a pin that was only moved keeps what was typed for it
        // Stores the texts of the pin shown before and runs its callback. This has to come before
        // the fields, the record and the callback are replaced.
        ClosePanel();
        // Set silently, as OnValueChanged would mark these texts as written by the user.
        titleInputField->SetTextSilently(pin->title.value_or(""));
        descriptionInputField->SetTextSilently(pin->description.value_or(""));
    }
    _customPin = std::move(pin);
    _onClosePinPanel = std::move(onClosePinPanel);
    SetActive(closeButton, showButtons);
    SetActive(deleteButton, showButtons);
    SetActive(confirmButton, !showButtons);
    dimming->SetEnabled(showButtons);
    // The press that has opened it ends as a tap, which is not meant for what lies behind the pin.
    if (showButtons) _taps.Take([](const engine::MeshHit&) {}, [](engine::Vector2) {});
    GetNode()->SetActive(true);
    StandBesidePin();
    if (showButtons) return;
    // The tap that has moved the pin has ended the writing, which goes on.
    engine::InputField& field = isNew || !_edited ? *titleInputField : *_edited;
    // Until something is typed, the text is focused to be replaced, since a new pin comes with a
    // made-up title. After that, writing goes on in the field that was edited last.
    _isWritten ? field.Focus() : field.FocusToReplace();
}

// Runs once, at the first showing; a second run would add the handlers twice.
void CustomPinPanel::Bind() {
    HandleEscape(this, [this] { Cancel(); });
    for (engine::InputField* field : {titleInputField.Get(), descriptionInputField.Get()}) {
        field->OnValueChanged.Add(this, [this](const std::string&) { _isWritten = true; });
        field->OnEditingEnded.Add(this, [this, field](const std::string&) { _edited = field; });
    }
}

void CustomPinPanel::StandBesidePin() {
    constexpr float Air = 24;
    constexpr Vector2 Corner(1, 0);
    // Back to the lower right corner first, so that the card is measured at its home and not where
    // the last pin has pushed it.
    card->SetAnchors(Corner, Corner);
    const Rect place = card->WorldRect(), screen = GetNode()->Rect()->WorldRect();
    // The air is given in units of the card. A card 400 wide that covers 800 on the screen turns
    // 24 into 48.
    const Rect pin = PinManager::Instance()->PlaceOnScreen(*_customPin, Air * place.width / card->Width());
    if (!place.Overlaps(pin)) return;
    const Rect aside(pin.x - place.width, place.y, place.width, place.height);
    const Rect above(place.x, pin.Max().y, place.width, place.height);
    const bool goesAside = aside.x >= screen.x && StandingCards::IsFree(aside, card->GetNode());
    // To the left of the pin is preferred, if that is on the screen and free of other cards.
    // Otherwise the card goes above the pin, unless it would stick out at the top; then it goes
    // aside after all.
    const Rect& next = goesAside || above.Max().y > screen.Max().y ? aside : above;
    const Vector2 way = next.Min() - place.Min();
    // Anchors are fractions of the screen: a way of -480 on a width of 1920 takes the anchor from
    // 1 to 0.75.
    card->SetAnchors(Corner + way / screen.Size(), Corner + way / screen.Size());
}

// A pin that is being placed goes, unless something was written for it.
void CustomPinPanel::Cancel() {
    // ShowPanel turns this button on just for a pin that is being placed.
    const bool isBeingPlaced = confirmButton->GetNode()->ActiveSelf();
    const bool isWritten = _customPin && (titleInputField->Text() != _customPin->title ||
                                          descriptionInputField->Text() != _customPin->description);
    isBeingPlaced && !isWritten ? DeletePin() : ClosePanel();
}

void CustomPinPanel::KeepTexts() {
    if (!_customPin) return;
    _customPin->title = titleInputField->Text();
    _customPin->description = descriptionInputField->Text();
}

void CustomPinPanel::ClosePanel() {
    KeepTexts();
    HidePanel();
}

void CustomPinPanel::DeletePin() {
    // Before HidePanel, which clears the record that is needed here.
    PinManager::Instance()->DeletePin(_customPin);
    HidePanel();
}

void CustomPinPanel::HidePanel() {
    _customPin = nullptr;
    _isWritten = false;
    _taps.Release();
    GetNode()->SetActive(false);
    // Taken out before it is called: a callback that closes the panel once more finds none left,
    // and the two do not call each other forever.
    if (const auto onClose = std::exchange(_onClosePinPanel, nullptr)) onClose();
}

void OnPinSelection::OnPressed(engine::Vector2 place) {
    if (!IsActiveAndEnabled() || engine::PointerRouter::IsOverInterface(place)) return;
    const engine::Camera* camera = GlobalState::MainCamera();
    if (!camera) return;
    const engine::Ray ray = camera->ScreenRay(place);
    const auto hit = engine::Rays::Cast(ray, engine::Infinity, engine::LayerBit(LayerMapping::CustomPins));
    // The second ray goes as far as the pin. If it meets the body on the way, the pin is hidden
    // and the press is not meant for it.
    const bool isSeen = hit && !engine::Rays::CastModel(ray, hit->hitDistance);
    CustomPinPanel* panel = isSeen ? CustomPinPanel::Instance() : nullptr;
    if (!panel || panel->IsShown()) return;  // an open one is that of a pin being placed
    if (const CustomPinPtr pin = PinManager::Instance()->GetCustomPinForSceneNode(hit->hitObject))
        return panel->ShowPanel(pin, true);
    engine::LogError("incosistent state: Clicked on CustomPin which doesn't exist in a PinManager");
}

}  // namespace atlas
