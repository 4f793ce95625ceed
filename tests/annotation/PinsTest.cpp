// Pins: by a tap, by a drag, and from the file.
#include "annotation/pins/PinManager.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "engine/base/Bytes.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/ui/InputField.h"
#include "interaction/selection/Selector.h"
#include "support/Menus.h"

using namespace atlas;
using engine::Node;
using engine::Vector2;
using engine::Vector3;

namespace {

// Drives the program through stored bytes, taps, typed text and drags, then checks where pins
// stand, what they are titled and which structure carries them. A pin is looked up as the node
// "Pin" under its structure's scene node, so finding it also shows what it hangs on. Two tests
// write the bytes from SavedPins to the pin file before Open, since the pins are expected as soon
// as that returns; the others make theirs through the menu. Screen points are worked out from the
// camera as it stands, so they hold only until it moves.
struct PinsTest : AtlasProgram {
    static PinManager& Pins() { return *PinManager::Instance(); }
    // Null when the structure carries no pin, which the tests use to show that a pin was moved or
    // deleted. The search runs anew on each call.
    static Node* PinOn(std::string_view id) { return Structure(id)->SceneNode()->Find("Pin"); }
    static Vector2 OnScreen(const Node* node) { return GlobalState::MainCamera()->WorldToScreen(node->Position()); }
};

// Numbers are written as wide as their type: char one byte, int and float four.
struct Records {
    engine::ByteWriter bytes;

    // The comma fold writes the parts strictly from left to right, so the order of the arguments
    // is the order in the file.
    template <class... Parts>
    void Write(const Parts&... parts) {
        (Add(parts), ...);
    }
    template <class Part>
    void Add(const Part& part) {
        // A number goes out as it is, so 1 takes four bytes and char(0) takes one. A text gets its
        // length in front: "x" becomes the byte 1 and then the letter. Below 128 that length fits
        // in a single byte of the .NET format.
        if constexpr (std::is_arithmetic_v<Part>) {
            bytes.Add(part);
        } else {
            const std::string_view text = part;  // shorter than 128
            bytes.Add(static_cast<std::uint8_t>(text.size()));
            for (const char character : text) bytes.Add(character);
        }
    }
};

// A list of three pins in an array of four. The second stands on nothing known; the third has a rotation of four zeros.
engine::Bytes SavedPins() {
    // These are char so that each takes one byte in the file; as int they would take four and
    // shift all that follows.
    constexpr char Header = 0, SameClass = 1, SystemClass = 4, Class = 5, Text = 6, Array = 7, Reference = 9, Null = 10,
                   End = 11, Library = 12;
    constexpr char IsPrimitive = 0, IsText = 1, IsClass = 4, Int = 8, Float = 11;
    const std::string vector = "Somavista.App.Database.Persistance.SomaVector3";
    const std::string quaternion = "Somavista.App.Database.Persistance.SomaQuaternion";
    Records file;
    file.Write(Header, 1, -1, 1, 0, Library, 2, "Atlas, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null");
    file.Write(SystemClass, 1, "System.Collections.Generic.List`1[[CustomPin, Atlas, Version=0.0.0.0]]", 3, "_items",
               "_size", "_version", IsClass, IsPrimitive, IsPrimitive, "CustomPin[]", 2, Int, Int, Reference, 3, 3, 3);
    file.Write(Array, 3, char(0), 1, 4, IsClass, "CustomPin", 2, Reference, 4, Reference, 5, Reference, 6, Null);
    // The first pin spells out the layout: six names, six kinds, then the details that the class
    // kinds need. Its values follow in the order of the names.
    file.Write(Class, 4, "CustomPin", 6, "parentSceneNodeName", "serializablePosition", "serializableRotation", "pinId",
               "title", "description", IsText, IsClass, IsClass, IsText, IsText, IsText, vector, 2, quaternion, 2, 2);
    file.Write(Text, 10, "femur_CLONED", Reference, 20, Reference, 21, Text, 11, "old id", Text, 12, "old title", Null);
    // The 5 is this pin's own number and the 4 points back to the first pin, whose layout it
    // shares, so only the six values follow.
    file.Write(SameClass, 5, 4, Text, 13, "no such thing", Null, Null, Null, Null, Null);
    // Reference 12 is the title text already written for the first pin, so two pins share one
    // text.
    file.Write(SameClass, 6, 4, Text, 14, "sternum", Reference, 22, Reference, 23, Null, Reference, 12, Null);
    // Positions and rotations come after the pins that refer to them, so a reader can link them
    // only once these records are read.
    file.Write(Class, 20, vector, 3, "x", "y", "z", IsPrimitive, IsPrimitive, IsPrimitive, Float, Float, Float, 2, 9.0f,
               60.0f, 3.0f);
    file.Write(Class, 21, quaternion, 4, "w", "x", "y", "z", IsPrimitive, IsPrimitive, IsPrimitive, IsPrimitive, Float,
               Float, Float, Float, 2, 0.8f, 0.0f, 0.6f, 0.0f);
    file.Write(SameClass, 22, 20, 0.0f, 130.0f, 10.0f, SameClass, 23, 21, 0.0f, 0.0f, 0.0f, 0.0f, End);
    return file.bytes.Take();
}

}  // namespace

TEST_F(PinsTest, StoredPinsStandAtTheStartAndGoWithTheirStructures) {
    engine::Files::Write(PinManager::GetFilePath(), SavedPins());
    Open();
    // Three pins are stored, but the one on "no such thing" has no structure to stand on and is
    // dropped.
    ASSERT_EQ(Pins().GetAllPins().size(), 2u);
    EXPECT_EQ(Pins().GetAllPins()[1]->title, "new pin2");
    EXPECT_NE(Pins().GetAllPins()[0]->pinId, "old id");
    const Node *mirrored = PinOn("femur_CLONED"), *plain = PinOn("sternum");
    ASSERT_TRUE(mirrored && plain);
    EXPECT_LT(glm::distance(mirrored->Position(), Vector3(9, 60, 3)), 0.01f);
    const auto direction = [](const Node* pin) {
        return engine::Normalize(pin->Find("Line/Head")->Position() - pin->Position());
    };
    // The stored rotation has w 0.8 and y 0.6. Turning forward (0, 0, 1) by it gives x = 2 * 0.8 *
    // 0.6 = 0.96 and z = 1 - 2 * 0.36 = 0.28.
    EXPECT_LT(glm::distance(direction(mirrored), Vector3(0.96f, 0, 0.28f)), 0.01f);
    // Four zeros are no rotation at all, and such a pin is expected to point straight forward.
    EXPECT_LT(glm::distance(direction(plain), engine::Forward), 0.01f);

    BodyModelManager::Instance().BodyModelNode()->RotateAround(Vector3(0), engine::Up, 180);
    // Half a turn about the upright axis through the origin flips the signs of x and z and leaves
    // the height of 60.
    EXPECT_LT(glm::distance(mirrored->Position(), Vector3(-9, 60, -3)), 0.01f);
    const engine::Camera& camera = *GlobalState::MainCamera();
    // Scaling the offset by the focal length keeps distance over focal length at 16.25 whatever
    // the lens, so the expected head size of 0.5 * 1.21 = 0.605 doesn't depend on it.
    camera.GetNode()->SetPosition(plain->Position() + Vector3(16.25f * camera.FocalLength(), 0, 0));
    Step();
    EXPECT_NEAR(plain->Find("Line/Head")->WorldScale().x, 0.5f * 1.1f * 1.1f, 0.01f);

    // An unreadable file must leave an empty list and a log entry, not the two pins loaded before.
    engine::Files::Write(PinManager::GetFilePath(), "no list of pins");
    Pins().LoadDataFromFile();
    EXPECT_TRUE(Pins().GetAllPins().empty());
    EXPECT_THAT(Logged(), testing::Contains(testing::StartsWith("couldn't deseriliaze saved data:")));
}

TEST_F(PinsTest, StoredPinsComeAtEveryStartBesideThoseOfTheScene) {
    engine::Files::Write(PinManager::GetFilePath(), SavedPins());
    Open();
    BodyModelManager::Instance().BodyModelNode()->RotateAround(Vector3(0), engine::Up, 180);
    Pins().PlacePin(*Structure("tibia")->SceneNode(), Structure("tibia")->WorldPivot(), {1, 0, 0, 0});
    Pins().GetAllPins().at(0)->title = "named by me";
    Pins().DeletePin(Pins().GetAllPins().at(1));
    // Three pins are expected each time: the kept one, the one on the tibia, and the deleted one,
    // which the file brings back. The second round would show pins piling up from start to start.
    for (int start = 0; start < 2; ++start) {
        Restart();
        Open();
        ASSERT_EQ(Pins().GetAllPins().size(), 3u) << start;
        EXPECT_TRUE(PinOn("sternum") && PinOn("tibia"));
        // The pin is found on the turned side, so the stored position must not be applied again
        // over the turned body.
        EXPECT_LT(glm::distance(PinOn("femur_CLONED")->Position(), Vector3(-9, 60, -3)), 0.01f);
        EXPECT_EQ(Pins().GetAllPins().at(0)->title, "named by me");
    }
}

TEST_F(PinsTest, APinIsTappedInMovedNamedAndDeleted) {
    Open();
    Menus::Choose("Pins");
    EXPECT_THAT(TextOf("PinPrompt"), testing::StartsWith("Tap the place"));
    TapStructure("femur");
    Type("Troch");  // in the place of the made-up title
    const Vector2 place = *PlaceOf("femur_CLONED");
    // The second tap moves the pin that is still being placed instead of making another. The title
    // field keeps its text and goes on taking keys, so "Troch" and "anter" join to "Trochanter".
    Tap(place);
    Type("anter");
    EXPECT_FALSE(PinOn("femur"));
    ASSERT_TRUE(PinOn("femur_CLONED"));
    EXPECT_LT(glm::distance(OnScreen(PinOn("femur_CLONED")), place), 1);
    NoTextIsCut(Find("Pin"));
    Picture("pin-placing");
    Press("Pin/Card/Buttons/Confirm");
    EXPECT_EQ(Pins().GetAllPins().at(0)->title, "Trochanter");
    EXPECT_FALSE(IsSeen("PinPrompt"));

    // Both events are fed before the next Step, so a press and its release have to count as a tap
    // even when no frame lies between them.
    for (const Kind kind : {Kind::Press, Kind::Release})  // in one frame, as from a touchpad
        engine::Input::Feed(engine::InputEvent::Mouse(kind, OnScreen(PinOn("femur_CLONED")->Find("Line/Head"))));
    Step();
    Settle();
    EXPECT_TRUE(BodyModelManager::Instance().SelectedObjects().empty()) << "the tap was meant for the pin";
    Picture("pin");
    Press("Pin/Card/Buttons/Delete");
    EXPECT_FALSE(PinOn("femur_CLONED"));

    Menus::Choose("Pins");
    TapStructure("femur");
    // Escape with nothing typed drops the pin and ends the placing, so the next tap on the femur
    // selects it as usual.
    Key(engine::Key::Escape);
    EXPECT_FALSE(PinOn("femur"));
    EXPECT_FALSE(IsSeen("PinPrompt"));
    TapStructure("femur");
    EXPECT_TRUE(Structure("femur")->IsSelected());

    Menus::Choose("Pins");
    TapStructure("sternum");
    Type("Notch");
    // Once a title has been typed, Escape keeps the pin and its title.
    Key(engine::Key::Escape);
    ASSERT_TRUE(PinOn("sternum"));
    EXPECT_EQ(Pins().GetAllPins().at(0)->title, "Notch");
}

TEST_F(PinsTest, TheFormStandsBesideThePinThatItAsksAbout) {
    Open();
    Menus::Choose("Pins");
    TapStructure("femur");
    Press("Pin/Card/Buttons/Confirm");
    const Node& pin = *PinOn("femur");
    Node& camera = *GlobalState::MainCamera()->GetNode();
    for (const Vector2 corner : {Vector2(1100, 200), {1200, 60}, {950, 250}, {640, 400}}) {
        const Vector2 before = OnScreen(&pin);
        // A trial move by one unit each way shows how many pixels the pin shifts per unit. If that
        // is -20 and the pin has to go -300, 15 units are needed, and the 1 taken off below is the
        // one already made. This works because shifts on screen stay proportional while the depth
        // stays the same.
        camera.Translate({1, 1, 0});
        const Vector2 unit = OnScreen(&pin) - before;
        camera.Translate(Vector3((corner - before) / unit - 1.0f, 0));
        Step();
        Tap(OnScreen(pin.Find("Line/Head")));
        const engine::Rect form = NodeAt("Pin/Card").Rect()->WorldRect();
        EXPECT_FALSE(form.Overlaps(Pins().PlaceOnScreen(*Pins().GetAllPins().front(), 1))) << corner.x;
        EXPECT_GE(form.x, 0);
        EXPECT_LE(form.Max().y, 800);
        Picture("pin-form-" + engine::ToText(corner.x));
        // Closed again so that the next round opens the form anew for the pin's new place.
        Press("Pin/Card/Buttons/Close");
    }
}

TEST_F(PinsTest, TheHeadOfANewOneIsSeenAlsoBetweenSkullAndBreastbone) {
    Open();
    for (const char* number : {"iii", "iv", "v", "vi", "vii"}) {
        const std::string id = engine::Format("vertebra cervicalis {0}", number);
        Menus::Choose("Pins");
        TapStructure(id);
        const Node* pin = PinOn(id);
        ASSERT_TRUE(pin) << id;
        const Node* head = pin->Find("Line/Head");
        // Casts from the camera through the head's point on screen to find the nearest part of the
        // body there. The head is seen if nothing is hit or the hit lies farther away. Both
        // distances are taken from the eye, as one measured from the start of the ray would come
        // out too short.
        const auto before = engine::Rays::CastModel(GlobalState::MainCamera()->ScreenRay(OnScreen(head)));
        const Vector3 eye = GlobalState::GetMainCameraPosition();  // the ray starts further on
        EXPECT_TRUE(!before || glm::distance(before->hitPoint, eye) > glm::distance(head->Position(), eye))
            << id << " behind " << before->hitObject->Name();
        Picture("pin-on-" + id);
        Press("Pin/Card/Buttons/Confirm");
        Pins().Reset();  // or the next tap would meet this one
    }
}

TEST_F(PinsTest, APinStandsOnWhatIsSeenThroughFadedStructures) {
    Open();
    const ModelObjectPtr vertebra = Structure("vertebra thoracica vii");
    BodyModelManager::Instance().GetSelector()->DoSelect({vertebra});
    Settle();
    Press("Actions/FadeOthers");
    // Taken after the selection has settled, because both taps below reuse this point and need the
    // view to stay as it is.
    const Vector2 place = GlobalState::MainCamera()->WorldToScreen(vertebra->WorldBoundsCenter());
    Menus::Choose("Pins");
    Tap(place);
    ASSERT_TRUE(PinOn("vertebra thoracica vii"));
    EXPECT_LT(glm::distance(OnScreen(PinOn("vertebra thoracica vii")), place), 1);
    Picture("pin-behind-faded");

    vertebra->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::Fade);
    // The placing is still open, so this tap moves the pin off the vertebra and the count stays at
    // one.
    Tap(place);
    EXPECT_FALSE(PinOn("vertebra thoracica vii")) << "all is faded: the first one counts";
    EXPECT_EQ(Pins().GetAllPins().size(), 1u);
}

TEST_F(PinsTest, PinsAreDraggedOutOfTheMenu) {
    Open();
    Press("Menu/Tools");
    Step(0.5f);  // nobody presses what has just come to the place of another button
    const Vector2 button = MiddleOf("ToolsMenu/Pins"), femur = *PlaceOf("femur");
    // The second drag starts without confirming the first pin, and both pins must remain.
    Drag(button, femur);
    Drag(button, *PlaceOf("sternum"));
    EXPECT_TRUE(PinOn("femur") && PinOn("sternum"));
    // The end point mirrors the button across the femur: from (100, 700) over (500, 400) it would
    // be (900, 100). The pin thus passes over the bone halfway but is let go beside the body,
    // which must leave neither a third pin nor the dragging flag set.
    Drag(button, femur - (button - femur));  // over the body and off it
    EXPECT_EQ(Pins().GetAllPins().size(), 2u);
    EXPECT_FALSE(GlobalState::Instance()->isDraggingPin);
    EXPECT_FALSE(IsSeen("PinPrompt"));

    Menus::Choose("DeleteAll");
    Menus::Confirm();
    EXPECT_FALSE(PinOn("femur") || PinOn("sternum"));
}
