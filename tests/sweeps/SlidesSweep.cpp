// Slides go from window to window, are turned, zoomed and arranged there, stored, and read in other languages. In the
// same window each comes back as it was left; any other one shows all of it.
//
//     ATLAS_SEED=100 ATLAS_WALKS=50 build/release/bin/test_sweeps --gtest_filter='*SlidesSweep*'
#include <random>

#include "annotation/Annotations.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/labels/LabelView.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"
#include "bookmarks/Posters.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "common/LocalizationManager.h"
#include "engine/app/Device.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/Selector.h"
#include "interaction/touch/TouchInterface.h"
#include "support/AtlasProgram.h"
#include "ui/panels/StandingCards.h"

using namespace atlas;
using engine::Rect;
using engine::Vector2;

namespace {

// Walks at random through the life of a slide and checks after each move that it looks as it
// should. Walk makes a slide in one of the windows, changes it, stores and opens it, takes it to
// another window and language and back, and compares what Seen recorded before and after.
// Difference judges what must come back unchanged, while Faults and CutOff judge what must stay
// readable in a window of another size. They return an empty text when all is well, and Check
// counts and reports the rest. The draws of a walk come from its seed, so a failing walk can be
// asked for again by its number.
struct Place {
    const char* name;
    int width, height;
    bool isPhone = false;
};
// Walk tells windows apart by their address in this array, and _window points into it.
constexpr std::array<Place, 6> Windows{{{"desk", 1280, 800},
                                        {"wide", 1920, 1080},
                                        {"laptop", 1366, 768},
                                        {"tablet", 1024, 768},
                                        {"upright", 960, 1080},
                                        {"phone", 412, 915, true}}};

// The story, the current window and the counters are kept here for the messages of Check. A Look
// maps names to places on the screen.
struct SlidesSweep : AtlasProgram {
    using Look = std::map<std::string, Vector2>;

    // Text that doesn't start with a number counts as 0.
    static int FromEnvironment(const char* variable, int usual) {
        const char* value = std::getenv(variable);
        return value ? std::atoi(value) : usual;
    }
    // From 0 to count - 1; count must not be 0. The generator gives the same numbers for a seed
    // with every standard library, which the standard's distributions don't promise, so the
    // remainder is taken instead.
    int Below(std::size_t count) { return static_cast<int>(_chance() % count); }
    template <class List>
    const auto& AnyOf(const List& list) {
        // Refers into the list, which therefore has to outlive the result and must not be empty.
        return list[static_cast<std::size_t>(Below(std::size(list)))];
    }
    static std::vector<LabelView*> Labels() { return LabelManager::Instance().ShownLabels(); }
    static TouchInterface& Hand() { return *TouchInterface::Instance(); }

    // --- what is seen ---
    static std::string NameOf(const LabelView* label) { return label->ModelAnchor()->ObjectId(); }
    static Look Seen() {
        Look seen;
        const auto add = [&](const std::string& name, const engine::Node* node) {
            // Walk picks out the boxes by the endings "low" and "high", so other names must not
            // end with these.
            seen[name + ", low"] = node->Rect()->WorldRect().Min();
            seen[name + ", high"] = node->Rect()->WorldRect().Max();
        };
        for (const LabelView* label : Labels()) {
            // Labels are told apart by their structure. Two on the same one would share an entry,
            // which is why DoSomething adds no second label to a structure.
            add("the label of " + NameOf(label), label->GetNode());
            seen["the point of " + NameOf(label)] = label->PointerPosition();
        }
        for (const InsertImageView* picture : InsertImageManager::Instance()->Items())
            add("the picture", picture->GetNode());
        // Four bones far from each other stand for the view: turning, zooming or panning moves at
        // least some of them on the screen.
        for (const char* id : {"os sacrum", "femur", "mandibula", "os lunatum"})
            seen[id] = GlobalState::MainCamera()->WorldToScreen(Structure(id)->WorldPivot());
        return seen;
    }
    static std::string Difference(const Look& before, const Look& now) {
        constexpr float Most = 4;
        // With equal sizes, and each old name found below, nothing can have been added either.
        if (before.size() != now.size()) return engine::Format("{0} became {1}", before.size(), now.size());
        std::string worst;
        // Starts at the tolerance, so ways up to 4 pixels don't count. Of several longer ones only
        // the longest is told: 3, 9 and 6 give the 9.
        float farthest = Most;
        for (const auto& [name, place] : before) {
            const auto there = now.find(name);
            if (there == now.end()) return name + " is gone";
            const float way = glm::distance(place, there->second);
            if (way > farthest) farthest = way, worst = engine::Format("{0} moved by {1:F0} pixels", name, way);
        }
        return worst;
    }
    static bool IsPointSeen(const LabelView* label) {
        const Vector2 mark = label->PointerPosition(), screen = engine::Device::ScreenSize();
        const auto isOver = [&](const LabelView* other) {
            return other->GetNode()->Rect()->WorldRect().Contains(mark);
        };
        // The label's own box is among those asked, so a point under its own label isn't seen
        // either.
        return Rect{0, 0, screen.x, screen.y}.Contains(mark) && std::ranges::none_of(Labels(), isOver) &&
               !StandingCards::Cover({mark.x, mark.y, 1, 1});
    }
    static std::set<std::string> SeenPoints() {
        std::set<std::string> seen;
        for (const LabelView* label : Labels())
            if (IsPointSeen(label)) seen.insert(NameOf(label));
        return seen;
    }
    // Also those that something lies on.
    static std::set<std::string> PointsInWindow() {
        const Vector2 screen = engine::Device::ScreenSize();
        std::set<std::string> inside;
        for (const LabelView* label : Labels())
            if (Rect{0, 0, screen.x, screen.y}.Contains(label->PointerPosition())) inside.insert(NameOf(label));
        return inside;
    }
    // Asks only for points that were in the window before; those that were already outside may
    // stay there.
    static std::string CutOff(const std::set<std::string>& before) {
        const std::set<std::string> inside = PointsInWindow();
        std::string faults;
        for (const std::string& name : before)
            if (!inside.contains(name)) faults += "the point of " + name + " is cut off; ";
        return faults;
    }
    static std::string Faults(const std::set<std::string>& seenBefore) {
        const Vector2 screen = engine::Device::ScreenSize();
        const std::vector<LabelView*> labels = Labels();
        std::string faults;
        for (const LabelView* label : labels) {
            const Rect box = label->GetNode()->Rect()->WorldRect(),
                       within = Rect::FromCorners(box.Min() + 0.1f, box.Max() - 0.1f);  // what only touches lies beside
            // One pixel over the edge is tolerated: in a window 1280 wide, a box that ends at 1281
            // is fine and one that ends at 1281.5 is cut off.
            const Vector2 inner = glm::clamp(box.Min(), Vector2(-1), screen),
                          outer = glm::min(box.Max(), screen + 1.0f);
            if (inner != box.Min() || outer != box.Max()) faults += label->ShownWords() + " is cut off; ";
            if (StandingCards::Cover(box)) faults += label->ShownWords() + " is under a card; ";
            // The order of the addresses serves to tell each pair once, and keeps a label from
            // being compared with itself.
            for (const LabelView* other : labels)
                if (other < label && other->GetNode()->Rect()->WorldRect().Overlaps(within))
                    faults += label->ShownWords() + " and " + other->ShownWords() + " lie on each other; ";
            if (BreaksAWord(*label->GetNode()->Find("Text")->Get<engine::Label>()))
                faults += label->ShownWords() + " breaks a word; ";
        }
        const std::set<std::string> seen = SeenPoints();
        // With an empty set, as after a change of language, only the labels themselves are judged.
        for (const std::string& name : seenBefore)
            if (!seen.contains(name)) faults += "the point of " + name + " is not seen; ";
        return faults;
    }

    // --- what the user does ---
    void GoTo(const Place& window, bool begins = false) {
        // The layout is chosen when the program opens, so going between phone and desktop needs a
        // restart. Within one layout chance decides between a restart and resizing the open
        // window, and the slide has to come through both.
        const bool isSameLayout = !begins && window.isPhone == GlobalState::IsPhone();
        if (!isSameLayout || Below(2)) {
            if (!begins) Restart();
            // The size is set before opening, so that the program starts in the new window instead
            // of being resized afterwards.
            engine::Device::SetResolution(window.width, window.height, false);
            AtlasProgram::Open(window.isPhone);
        } else {
            engine::Device::SetResolution(window.width, window.height, false);
        }
        Settle();
        _window = &window;
    }
    void MakeSlide() {
        SceneCommands::ResetAllEnvironment();
        // Half of the slides are predefined posters, the others are built here from structures
        // that belong together.
        if (Below(2)) {
            const BookmarkList posters = Store().GetPredefinedBookmarks();
            const BookmarkPtr poster = AnyOf(posters);
            _story += "poster " + *poster->name;
            SceneCommands::LoadFromBookmark(*poster);
            return Settle();
        }
        static const std::vector<std::vector<const char*>> Themes{
            {"femur", "patella", "tibia", "fibula", "talus"},
            {"os lunatum", "os scaphoideum", "os triquetrum", "os pisiforme", "os hamatum", "os capitatum"},
            {"os frontale", "mandibula", "maxilla", "os zygomaticum", "os temporale"},
            {"sternum", "clavicula", "scapula", "humerus", "costa v", "os sacrum", "femur"}};
        const auto& theme = AnyOf(Themes);
        _story += std::string("own slide of ") + theme.front();
        ModelObjectList structures;
        for (const char* id : theme) structures.push_back(Structure(id));
        // The camera has to arrive before labels are made and arranged, as their places depend on
        // the view.
        ObjectZoomer().Zoom(structures);
        Settle();
        for (const ModelObjectPtr& structure : structures)
            LabelManager::Instance().CreateWithModelObject(structure, {});
        // One in three of the own slides gets a picture.
        if (Below(3) == 0)
            InsertImageManager::Instance()->Create({.position = engine::Device::ScreenSize() * Vector2(0.8f, 0.3f),
                                                    .image = engine::Image(4, 3, {250, 190, 0, 255})});
        LabelToolsPanelController::Instance()->AutoAllignLabels();
        Settle();
    }
    void DoSomething() {
        const Vector2 middle = engine::Device::ScreenSize() / 2.0f;
        // The two ways differ in length, so a move there and one back don't cancel each other.
        const float way = Below(2) ? 40 : -25;
        const std::vector<LabelView*> labels = Labels();
        // Null on a slide without labels, so the deeds that use it ask first.
        LabelView* label = labels.empty() ? nullptr : AnyOf(labels);
        const std::vector<std::pair<const char*, std::function<void()>>> deeds{
            {"turns",
             [&] {
                 // Four small turns with a pause after each, as a drag would come in pieces: 10
                 // each for a way of 40.
                 for (int i = 0; i < 4; ++i) Hand().RotateModel({way / 4, 0}), Settle();
             }},
            {way > 0 ? "zooms in" : "zooms out", [&] { Hand().ZoomToObject(way > 0 ? 0.2f : -0.2f); }},
            {"pans", [&] { Hand().TranslateObjectByScreenMovement(middle + way, middle); }},
            {"moves a label",
             [&] {
                 if (!label) return;
                 const Vector2 own = label->GetNode()->Position(), place = own + Vector2(way / 2, way);
                 label->SetPosition(place.x, place.y);
                 // A user wouldn't leave a label where it is cut off or covers another. Such a
                 // move is taken back, or the later checks would blame the program for it.
                 if (!Faults({}).empty()) label->SetPosition(own.x, own.y);
             }},
            {"adds a label",
             [&] {
                 const char* more[] = {"os coxae", "costa vii", "atlas", "radius", "calcaneus", "os nasale"};
                 const ModelObjectPtr structure = Structure(AnyOf(more));
                 // A second label on the same structure would share its name in Seen, and a hidden
                 // structure offers nothing to select.
                 if (LabelManager::Instance().CountLabelsWithAnchor(structure) > 0 || structure->IsHidden()) return;
                 BodyModelManager::Instance().GetSelector()->DoSelect({structure});
                 LabelToolsPanelController::Instance()->OnCreateLabelClicked();
                 BodyModelManager::Instance().GetSelector()->DeselectAllObjects();
             }},
            {"adds a picture",
             [&] {
                 if (InsertImageManager::Instance()->ImageCount() == 0)
                     InsertImageManager::Instance()->Create({.position = middle + Vector2(0, 0.3f * middle.y),
                                                             .image = engine::Image(4, 3, {250, 190, 0, 255})});
             }},
            {"writes",
             [&] {
                 if (!label) return;
                 label->OnEditClicked();
                 label->BeginWriting();
                 // The words are added behind what is there, so the label grows and may need more
                 // room.
                 Key(engine::Key::End);
                 Type(", which everybody knows");
                 LabelManager::Instance().ChangeModel(LabelManager::Instance().Model()->DeselectAll());
             }},
            {"arranges all", [&] { LabelToolsPanelController::Instance()->AutoAllignLabels(); }}};
        // Two times out of three one of the first four deeds is drawn, otherwise any of the eight.
        // Each of the first four thus comes up in 5 of 24 cases and each of the others in 1 of 24.
        const int usual = 4, count = Below(3) ? usual : static_cast<int>(deeds.size());
        const auto& [what, act] = deeds[static_cast<std::size_t>(Below(static_cast<std::size_t>(count)))];
        _story += std::string(", ") + what;
        act();
        Settle();
        // Deeds may push annotations out of the window. They are brought back before anything is
        // recorded, so that the later checks start from a slide in order.
        Annotations::BringIntoSight();
        Settle();
    }
    static void StoreAndOpen() {
        const Bookmark poster =
            BookmarkFactory::CreateBookmarkOfWhatIsSeen(BodyModelManager::Instance().GetBodyModel());
        SceneCommands::ResetAllEnvironment();
        // Goes through the JSON text and back after a reset, so what the stored form leaves out is
        // missed in the comparison.
        SceneCommands::LoadFromBookmark(FromBookmarkJson(ToBookmarkJson(poster)));
        Settle();
    }
    static void Speak(int language) {
        LocalizationManager::Instance().SetCurrentLanguage(language);
        Settle();
    }

    void Check(const char* what, const std::string& fault) {
        // Counts passed checks too. Together with the seed, the number names the picture and
        // stands in the message, so the two can be matched.
        ++_tries;
        if (fault.empty()) return;
        ++_faults[what];
        Picture(engine::Format("slide-{0}-{1}", _seed, _tries));
        // Doesn't end the test, so the walk goes on and one run can show several faults.
        ADD_FAILURE() << "walk " << _seed << ", " << _tries << ", " << what << " in " << _window->name << ": " << fault
                      << "\n    after " << _story;
    }
    void Walk() {
        GoTo(AnyOf(Windows), true);
        _story = std::string(_window->name) + ": ";
        MakeSlide();
        for (int stay = 0; stay < 3; ++stay) {
            // One to three deeds, as the count runs down to 0 inclusive.
            for (int deed = Below(3); deed >= 0; --deed) DoSomething();
            const Look left = Seen();
            const std::set<std::string> points = SeenPoints(), inside = PointsInWindow();
            // Refers to the entry in Windows, not to _window, which GoTo is about to change.
            const Place& window = *_window;
            StoreAndOpen();
            Check("an ePoster", Difference(left, Seen()));

            const Place& other = AnyOf(Windows);
            GoTo(other);
            // Chance may pick the same window again. Then nothing has to be rearranged, and the
            // comparison with left at the end of the stay covers it.
            if (&other != &window) Check("elsewhere", CutOff(inside) + Faults(points));
            const Look elsewhere = Seen();
            Speak(7);
            // Words of another length change the boxes of labels, so these are dropped. The points
            // and the bones must stay where they were.
            const auto onlyBody = [](Look look) {
                std::erase_if(look, [](const auto& entry) {
                    return entry.first.ends_with("low") || entry.first.ends_with("high");
                });
                return look;
            };
            Check("another language moves the body", Difference(onlyBody(elsewhere), onlyBody(Seen())));
            Check("another language", Faults({}));
            // Half of the time the window is opened or set again while the other language is on,
            // which must not change what comes back with the own one.
            if (Below(2)) GoTo(other);
            Speak(0);
            Check("own language again", Difference(elsewhere, Seen()));
            GoTo(window);
            // Whatever happened in the other window and language, the slide must look here as it
            // was left.
            Check("the same window", Difference(left, Seen()));
            // The next stay then begins in a window that may differ, with the slide as it has
            // become there.
            if (Below(2)) GoTo(AnyOf(Windows));
            _story += engine::Format("; {0}: ", _window->name);
        }
    }

    std::mt19937 _chance;
    int _seed = 0, _tries = 0;
    // Null until the first GoTo of a walk.
    const Place* _window = nullptr;
    std::string _story;
    std::map<std::string, int> _faults;
};

}  // namespace

TEST_F(SlidesSweep, ASlideComesBackAsItWasLeft) {
    const int first = FromEnvironment("ATLAS_SEED", 1), walks = FromEnvironment("ATLAS_WALKS", 4);
    for (_seed = first; _seed < first + walks; ++_seed) {
        // Seeded anew for each walk, so ATLAS_SEED=103 with ATLAS_WALKS=1 draws the same numbers
        // as the fourth walk of a run that begins at 100.
        _chance.seed(static_cast<unsigned>(_seed));
        Walk();
        SceneCommands::ResetAllEnvironment();
        // The first GoTo of a walk doesn't restart, so it relies on this.
        Restart();
    }
    std::string sum = engine::Format("{0} tries", _tries);
    for (const auto& [what, count] : _faults) sum += engine::Format(", {0}: {1}", what, count);
    // Recorded for passing runs as well, where it shows how many checks were made.
    RecordProperty("sum", sum);
    if (!_faults.empty()) ADD_FAILURE() << sum;
}
