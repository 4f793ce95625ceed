/*
 * Runs the whole program inside a test and gives the test hands and eyes for it. A test opens the
 * atlas with Open or OpenForTheFirstTime, and then finds nodes by path and structures by id,
 * presses them and reads the result. Input is fed one event per frame, and Settle passes frames
 * until the panels are at rest, so checks see a finished state. Helpers throw when the thing they
 * need is absent or covered. The destructor shuts the program down and turns logged errors that
 * were not expected into failures.
 */
#include "support/AtlasProgram.h"

#include <cstdlib>

#include "common/LocalizationManager.h"
#include "common/SettingsStore.h"
#include "common/UserManager.h"
#include "engine/app/Window.h"
#include "engine/base/Async.h"
#include "engine/input/PointerRouter.h"
#include "engine/io/Resources.h"
#include "engine/io/Settings.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/ui/Button.h"
#include "shell/Program.h"
#include "ui/motion/UIAnimator.h"
#include "ui/theme/TextDecorator.h"
#include "ui/widgets/EvenTexts.h"

using namespace atlas;
using namespace engine;

namespace {

constexpr glm::ivec2 Tablet(1280, 800), Phone(720, 1560);
constexpr float LongFrame = 0.1f;
constexpr float LookBeforePress = 0.45f;  // or it could be the second half of a double click

// What every start logs.
const std::vector<std::string> UsualErrors{"TODO: IMPLEMENT!!!", "database for Integumentary hierarchy"};

// Set by the constructors and read whenever drawing is switched, so Picture can return to the
// habit of the running test.
bool drawsEveryFrame = false;

bool IsSwitchedOn(const char* variable) {
    // Just the value "1" counts; a variable that is unset or says anything else leaves the switch
    // off.
    const char* value = std::getenv(variable);
    return value && std::string_view(value) == "1";
}

bool WantsPictures() { return IsSwitchedOn("ATLAS_PICTURES"); }

bool IsAtRest() {
    // Until the program has arrived there may be no canvas whose panels could be asked, so this
    // has to be the first test.
    if (!Program::HasArrived()) return false;
    const auto panels = MainCanvasNode()->GetAllBelow<UIAnimator>(false);
    return std::none_of(panels.begin(), panels.end(), [](const UIAnimator* panel) { return panel->IsMoving(); });
}

void Feed(InputEvent event) {
    // Each event gets a frame of its own, so a press and its release are never handled in the same
    // one.
    Input::Feed(std::move(event));
    Application::Step();
}

bool IsOnScreen(Vector2 place) { return Rect{0, 0, Device::ScreenSize().x, Device::ScreenSize().y}.Contains(place); }

constexpr float SmallestLetters = 10;  // in canvas units

constexpr float SmallestMargin = 4;

// They are made once for all tests of a process, not in the new data folder of each.
void ShareMeshLevels(const Path& data) {
    const Path shared = ScratchFolder() / "levels";
    // The target has to exist before the link, which would otherwise lead nowhere. The link itself
    // throws if the data folder already holds something called "levels".
    Files::MakeFolder(shared);
    std::filesystem::create_directory_symlink(shared, data / "levels");
}

// Climbs from the label's parent to the nearest node with a Button, and gives null when the label
// stands on none.
const Node* TileOf(const Label& label) {
    const Node* node = label.GetNode()->Parent();
    while (node && !node->Get<Button>()) node = node->Parent();
    return node;
}

// Beside the text, on the button that it stands on.
float MarginOnTile(const Label& label) {
    const Node* tile = TileOf(label);
    // Stays infinite for a label without a button or without text, so such labels pass any demand
    // for a least margin.
    float margin = Infinity;
    if (!tile || label.Text().empty()) return margin;
    const Rect rect = tile->Rect()->LocalRect();
    // Goes through world space, so scales and offsets of nodes between the label and its button
    // are counted.
    const auto placeOf = [&](float x) { return tile->PointToLocal(label.GetNode()->PointToWorld({x, 0, 0})).x; };
    for (const TextLine& line : label.Lines()) {
        const float left = label.Origin().x + line.left;
        // The smallest distance over both sides of all lines: text from -40 to 45 on a button from
        // -50 to 50 gives 5. A negative result means that the text sticks out.
        margin = std::min({margin, placeOf(left) - rect.Min().x, rect.Max().x - placeOf(left + line.width)});
    }
    return margin;
}

}  // namespace

// --- the run ---

AtlasProgram::AtlasProgram()
    : AtlasProgram({.width = Tablet.x, .height = Tablet.y, .hidden = true, .withGraphics = WantsPictures()}) {
    // Runs after the other constructor has set this to true. When pictures are wanted, ordinary
    // frames go undrawn and Picture draws the one it saves.
    drawsEveryFrame = !WantsPictures();
}

AtlasProgram::AtlasProgram(const ApplicationOptions& options) : TestWorld(options), _expectedErrors(UsualErrors) {
    drawsEveryFrame = true;
    Log::SetEnabled(IsSwitchedOn("ATLAS_LOG"));
    ShareMeshLevels(DataFolder());
    UseAtlas(SampleAtlas());
}

AtlasProgram::~AtlasProgram() {
    // Comes before the log is read, so errors logged during the shutdown are counted as well.
    Application::Shutdown();
    // The switch belongs to the process and not to this object, so the next test must find it on.
    Window::SetDrawing(true);
    std::set<std::string> told;
    for (const LogEntry& entry : Log::Recorded()) {
        const auto allows = [&](const std::string& part) { return entry.text.find(part) != std::string::npos; };
        // An expected error is matched by any part of its text, however often it occurs. It does
        // not have to occur for the test to pass.
        if (entry.level < LogLevel::Error || std::ranges::any_of(_expectedErrors, allows)) continue;
        // An error repeated in every frame is reported once, by its text.
        if (told.insert(entry.text).second) ADD_FAILURE() << "An error was logged: " << entry.text << " " << entry.node;
    }
}

void AtlasProgram::SetUp() { ASSERT_TRUE(HasSampleAtlas()) << "there is no sample atlas"; }

// Creates the settings of an earlier run before the start. Tests of the first run call
// OpenForTheFirstTime directly and so begin without them.
void AtlasProgram::Open(bool isPhone) {
    SettingsStore::CreateFirstTime();
    SettingsStore::CreateCurrentVersion();
    OpenForTheFirstTime(isPhone);
}

void AtlasProgram::OpenForTheFirstTime(bool isPhone) {
    // The phone's size replaces just the default one, so a test that chose its own resolution
    // keeps it.
    if (isPhone && glm::ivec2(Device::ScreenSize()) == Tablet) Device::SetResolution(Phone.x, Phone.y, false);
    Window::SetDrawing(drawsEveryFrame);
    Program::Begin(isPhone);
    Settle();
    // Settle gives up without a word, so the arrival has to be checked here.
    if (!Program::HasArrived()) throw std::runtime_error("The atlas does not open");
}

void AtlasProgram::Restart() {
    TestWorld::Restart();
    // Passes a copy, because UseAtlas assigns its argument to the very member that is read here.
    UseAtlas(Path(_content));
}

void AtlasProgram::UseAtlas(const Path& content) {
    _content = content;
    std::vector<Path> folders{SampleAtlas(), SourceFolder() / "assets"};
    // Other content goes in front of the sample, which stays in the list behind it. The sample
    // itself is not listed twice.
    if (_content != SampleAtlas()) folders.insert(folders.begin(), _content);
    Resources::SetFolders(std::move(folders));
}

void AtlasProgram::BecomeAdministrator() { Settings::SetText("Administrators", UserManager::CurrentUser().Name); }

void AtlasProgram::ExpectError(std::string part) { _expectedErrors.push_back(std::move(part)); }

// Two calm frames in a row, because one move may start the next a frame after its end.
void AtlasProgram::Settle() {
    // At 0.1 seconds a frame this is at most 15 seconds of program time. After that it returns
    // even if something still moves, as an endless animation would.
    constexpr int MostFrames = 150;
    for (int frame = 0, calm = 0; frame < MostFrames && calm < 2; ++frame) {
        // Work in the background is finished before the frame, so its results can be taken up in
        // it and the panels are not judged too early.
        Background::FinishAll();
        Step(LongFrame);
        calm = IsAtRest() ? calm + 1 : 0;
    }
}

// --- hands ---

void AtlasProgram::Click(Vector2 place) {
    // The move comes first, so the pointer is already over the place when the press arrives.
    // Unlike Tap, this does not wait for the effects.
    for (const Kind kind : {Kind::Move, Kind::Press, Kind::Release}) Feed(InputEvent::Mouse(kind, place));
}

void AtlasProgram::Tap(Vector2 place) {
    Click(place);
    Settle();
}

void AtlasProgram::Press(std::string_view path) { Press(&NodeAt(path)); }

// Names what would keep a press on the middle of the node from reaching it, and gives an empty
// text when nothing does.
std::string AtlasProgram::Obstacle(const Node& node) {
    if (!node.ActiveInHierarchy()) return "it is not shown";
    const Vector2 place = node.Rect()->WorldRect().Center();
    if (!IsOnScreen(place)) return "it is off the screen";
    const Node* hit = PointerRouter::Hit(place);
    if (!hit) return "nothing takes pointers there";
    // A press on a button's label lands on the button, which is fine. A node that is selectable
    // itself must get the press, so one that goes to something above it counts as lost.
    const bool isPartOfHit = node.IsBelow(hit) && !node.Get<Selectable>();  // as the text of a button is
    return hit->IsBelow(&node) || isPartOfHit ? "" : "the press would go to " + hit->Path();
}

void AtlasProgram::Press(const Node* node) {
    if (!node) throw std::runtime_error("There is no node to press");
    const std::string obstacle = Obstacle(*node);
    // Refuses what a user could not do either; without this the press would go to whatever covers
    // the node, and the test would fail much later.
    if (!obstacle.empty()) throw std::runtime_error(node->Path() + " cannot be pressed: " + obstacle);
    Step(LookBeforePress);
    // The place is read after the wait, since the node may have moved in that time.
    Tap(node->Rect()->WorldRect().Center());
}

void AtlasProgram::Drag(Vector2 from, Vector2 to) {
    constexpr int Moves = 10;
    Feed(InputEvent::Mouse(Kind::Press, from));
    // Ten equal steps, the last of which ends exactly at the goal.
    for (int i = 1; i <= Moves; ++i) Feed(InputEvent::Mouse(Kind::Move, Lerp(from, to, float(i) / Moves)));
    // Stays at the goal for one more frame, so the pointer has come to rest when it is released.
    Feed(InputEvent::Mouse(Kind::Move, to));
    Feed(InputEvent::Mouse(Kind::Release, to));
}

void AtlasProgram::TapStructure(std::string_view id) {
    const std::optional<Vector2> place = PlaceOf(id);
    if (!place) throw std::runtime_error(std::string(id) + " cannot be seen");
    Tap(*place);
}

void AtlasProgram::Type(std::string_view text) {
    // Typed text goes to the field with the focus; without one it would be lost unnoticed.
    if (!Input::IsTextInputOn()) throw std::runtime_error("No field has the focus to take " + std::string(text));
    Feed(InputEvent::Typed(text));
    Settle();
}

void AtlasProgram::Key(engine::Key key, engine::Key held) {
    // The held key goes down before the other and up after it, as with a shortcut.
    if (held != engine::Key::None) Feed(InputEvent::KeyDown(held));
    Feed(InputEvent::KeyDown(key));
    Feed(InputEvent::KeyUp(key));
    if (held != engine::Key::None) Feed(InputEvent::KeyUp(held));
    Settle();
}

// --- eyes ---

Node& AtlasProgram::NodeAt(std::string_view path) {
    if (Node* node = Find(path)) return *node;
    throw std::runtime_error("There is no node " + std::string(path) + " in " + MainCanvasNode()->Path());
}

Vector2 AtlasProgram::MiddleOf(std::string_view path) { return NodeAt(path).Rect()->WorldRect().Center(); }

std::string AtlasProgram::TextOf(std::string_view path) {
    if (const Label* label = NodeAt(path).Get<Label>()) return label->Text();
    // A node without a label of its own answers with the first one below it, so the path of a
    // button is enough to read its text.
    const auto labels = NodeAt(path).GetAllBelow<Label>(true);
    if (labels.empty()) throw std::runtime_error(std::string(path) + " has no label");
    return labels.front()->Text();
}

bool AtlasProgram::IsSeen(std::string_view path) { return NodeAt(path).ActiveInHierarchy(); }

void AtlasProgram::NoTextIsCut(const Node* node) {
    ASSERT_TRUE(node) << "there is no node whose texts could be cut";
    LocalizationManager& texts = LocalizationManager::Instance();
    // The language belongs to the whole program and is put back at the end. The checks in the loop
    // do not leave the function, so that line is reached even after failures.
    const int before = texts.CurrentLanguage().DBId;
    for (const LanguageEntry& language : texts.Languages()) {
        texts.SetCurrentLanguage(language.DBId);
        // Panels that are closed would do this when they open.
        for (TextDecorator* text : node->GetAllBelow<TextDecorator>(true)) text->Decorate();
        // Rows are arranged once their texts are in the new language, because the arrangement
        // depends on them. The frame after that brings the layout up to date before anything is
        // measured.
        for (EvenTexts* row : node->GetAllBelow<EvenTexts>(true)) row->Arrange();
        Step();
        for (const Label* label : node->GetAllBelow<Label>(true)) {
            EXPECT_FALSE(label->IsOverflowing())
                << language.Language << ": " << label->GetNode()->Path() << " does not show all of " << label->Text();
            EXPECT_FALSE(BreaksAWord(*label))
                << language.Language << ": " << label->GetNode()->Path() << " breaks a word of " << label->Text();
            EXPECT_GE(label->FittingSize(), SmallestLetters)
                << language.Language << ": " << label->GetNode()->Path() << " is hard to read: " << label->Text();
            // The small allowance is for rounding, so a margin of exactly 4 passes.
            EXPECT_GE(MarginOnTile(*label), SmallestMargin - 0.01f)
                << language.Language << ": " << label->GetNode()->Path() << " touches its edge: " << label->Text();
        }
    }
    texts.SetCurrentLanguage(before);
    Step();
}

bool AtlasProgram::BreaksAWord(const Label& label) {
    // Two neighbouring letters on different lines mean a broken word. A break at a space or after
    // a hyphen has a character between them that is no letter, so it passes.
    const auto isSplit = [](const TextCharacter& a, const TextCharacter& b) {
        return a.line != b.line && IsLetter(a.code) && IsLetter(b.code);
    };
    return std::ranges::adjacent_find(label.Characters(), isSplit) != label.Characters().end();
}

void AtlasProgram::Picture(std::string_view name) {
    if (!WantsPictures()) return;
    for (int i = 0; i < 5; ++i) {  // for fades to end and textures to arrive
        Background::FinishAll();
        Step(LongFrame);
    }
    // Draws the single frame that is saved and then returns to the habit of the test.
    Window::SetDrawing(true);
    Step();
    Window::SetDrawing(drawsEveryFrame);
    const Path folder = BuildFolder() / "pictures";
    Files::MakeFolder(folder);
    Screen::SavePng(folder / (std::string(name) + (GlobalState::IsPhone() ? "-phone.png" : "-tablet.png")));
}

ModelObjectPtr AtlasProgram::Structure(std::string_view id) {
    if (ModelObjectPtr object = BodyModelManager::Instance().FindBy(id)) return object;
    throw std::runtime_error("There is no structure " + std::string(id));
}

bool AtlasProgram::IsShown(std::string_view id) {
    const ModelObjectPtr structure = Structure(id);
    // A mesh listed under this very id is asked first, since the meshes of one sex can be shown
    // apart from each other. Otherwise the structure's own node answers.
    const auto mesh = structure->MeshesOfOneSex().find(std::string(id));
    return (mesh == structure->MeshesOfOneSex().end() ? structure->SceneNode() : mesh->second.Get())
        ->ActiveInHierarchy();
}

// Looks for a place where a tap would reach the structure, and gives nothing when no sample finds
// one. A sliver between two samples can be missed.
std::optional<Vector2> AtlasProgram::PlaceOf(std::string_view id) {
    const Camera& camera = *GlobalState::MainCamera();
    const Bounds bounds = Structure(id)->GetRenderer()->WorldBounds();
    constexpr int Steps = 12;
    for (int i = 0; i < Steps * Steps; ++i) {
        // Spreads 12 by 12 samples over the width and height of the bounding box, at its middle
        // depth. Number 14 is column 2 of row 1, which gives the shares -0.33 and -0.42.
        const Vector3 share(float(i % Steps) / Steps - 0.5f, float(i / Steps) / Steps - 0.5f, 0);
        const Vector2 place = camera.WorldToScreen(bounds.center + share * bounds.Size());
        if (!IsOnScreen(place)) continue;
        const auto hit = Rays::CastModel(camera.ScreenRay(place));
        const ModelObjectPtr found = hit ? BodyModelManager::Instance().FindBy(hit->hitObject.Get()) : nullptr;
        // The ray must meet this structure before any other, and no panel may lie over the place.
        if (found && found->ObjectId() == id && !PointerRouter::Hit(place)) return place;
    }
    return std::nullopt;
}

float AtlasProgram::TurnOfBody() { return BodyModelManager::Instance().BodyModelNode()->Euler().y; }
