/*
 * Loads scenes from XML written on the spot and checks what comes out: fields, references between
 * nodes, click targets, templates, short forms of rects, errors, and the life of scenes while
 * others replace them. The components below write their callbacks to one shared log, so most tests
 * load, act, and then compare the log with the exact order they expect. The fixture empties that
 * log before each test, and a test that wants to see later calls alone empties it once more. Tests
 * of background loads move frames on with Step, since what was asked for is finished there and not
 * in the call.
 */
#include "engine/scene/Scene.h"

#include <gmock/gmock.h>

#include "engine/io/Resources.h"
#include "engine/scene/NodeImporter.h"
#include "engine/scene/NodeTemplate.h"
#include "engine/ui/RectTransform.h"
#include "support/TestWorld.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace scene_test {

// Shared by the components of this file. Being global it outlives a test, so the fixture's
// constructor has to empty it, or the exact comparisons would see entries of the test before.
std::vector<std::string> calls;

// Read from an item element within Places. Attributes that are left out keep the defaults here:
// the item named Hide has neither offset nor target.
struct Place {
    std::string name;
    Vector2 offset{0};
    Ref<Node> target;
    BOOST_DESCRIBE_CLASS(Place, (), (name, offset, target), (), ())
};

struct Clicker : Component {
    Event<> OnClick;
    BOOST_DESCRIBE_CLASS(Clicker, (Component), (OnClick), (), ())
};

// Each callback logs a word and the name of its node, so one comparison shows what was called, on
// which node and in which order. Open and Scale are described along with the fields, which lets a
// file name them as targets of a click; Scale takes an argument and serves as the one that does
// not fit.
class SomePanel : public Component {
public:
    void Open() { calls.push_back("open " + GetNode()->Name()); }
    void Scale(float factor) { calls.push_back("scale " + std::to_string(factor)); }
    void OnCreated() override { calls.push_back("created " + GetNode()->Name()); }
    void FillAbsentFields() override {
        // A button named by the file wins; the search below the node is for files that name none.
        // The test of copies relies on it: its Cell is inactive and has no button attribute, yet
        // _button is used right after the load.
        if (!_button) _button = GetNode()->GetBelow<Clicker>(true);
    }
    void OnDestroyed() override { calls.push_back("destroyed " + GetNode()->Name()); }

    int Count = 3;
    std::vector<Place> Places;
    std::vector<Ref<Node>> Targets;
    // Written in a file as the attribute "button", without the underscore.
    Ref<Clicker> _button;
    BOOST_DESCRIBE_CLASS(SomePanel, (Component), (Count, Places, Targets, Open, Scale), (), (_button))
};

// Adds nothing of its own. It shows that looking for SomePanel, by Get or by "SomePanel.Open" in a
// file, also finds a derived class.
struct SomePhonePanel : SomePanel {
    BOOST_DESCRIBE_CLASS(SomePhonePanel, (SomePanel), (), (), ())
};

struct Sized : Component {
    void OnRectSizeChanged() override { calls.push_back("sized " + GetNode()->Name()); }
    BOOST_DESCRIBE_CLASS(Sized, (Component), (), (), ())
};

// Elements of a scene file are looked up by these names. Components that are added from code
// alone, such as the local structs in later tests, do without.
REGISTER_CLASS(Clicker);
REGISTER_CLASS(Sized);
REGISTER_CLASS(SomePanel);
REGISTER_CLASS(SomePhonePanel);

}  // namespace scene_test

using namespace scene_test;

namespace {

struct SceneTest : TestWorld {
    SceneTest() { calls.clear(); }

    // Each text goes to the same path, so errors can be compared with the fixed prefix
    // assets/scenes/test.xml.
    Scene* Load(std::string_view text, SceneMode mode = SceneMode::Replace) {
        WriteAsset("scenes/test.xml", text);
        return SceneManager::Load("test", mode);
    }
    // Gives "none" if the load succeeds, so that a missing error shows up as a failed comparison.
    // Exceptions that are no runtime_error pass through and fail the test.
    std::string ErrorOf(std::string_view text) {
        try {
            Load(text);
        } catch (const std::runtime_error& error) {
            return error.what();
        }
        return "none";
    }
};

}  // namespace

TEST_F(SceneTest, FieldsRefsAndClicksAreReadFromTheFile) {
    // Other stands after Root but is named by Root's Targets, so references can only be resolved
    // once the nodes of the whole file exist. A path without a slash starts at the node of the
    // component, one with a slash at the roots of the scene.
    const Scene* scene = Load(R"(<scene>
  <node name="Root" tag="Model" layer="5" position="1 2 3" rotation="0 90 0">
    <SomePanel Count="7" Targets="Inner; /Other" enabled="false">
      <Places>
        <item name="Show" offset="0 10" target="Inner/Deep"/>
        <item name="Hide"/>
      </Places>
    </SomePanel>
    <node name="Inner" active="false" click="SomePanel.Open">
      <Clicker/>
      <node name="Deep"/>
    </node>
  </node>
  <node name="Other"><SomePhonePanel button="/Root/Inner"/></node>
</scene>)");
    Node* root = scene->FindRoot("Root");
    auto* panel = root->Get<SomePanel>();
    EXPECT_EQ(root->Tag() + std::to_string(root->Layer()), "Model5");
    EXPECT_FALSE(panel->Enabled());
    EXPECT_EQ(panel->Count, 7);
    EXPECT_THAT(panel->Targets, ElementsAre(root->Find("Inner"), scene->FindRoot("Other")));
    ASSERT_EQ(panel->Places.size(), 2u);
    EXPECT_EQ(panel->Places[0].offset, Vector2(0, 10));
    EXPECT_EQ(panel->Places[0].target, root->Find("Inner/Deep"));
    // The file names a node, the field wants a component: it gets the Clicker on that node.
    EXPECT_EQ(panel->_button, root->Find("Inner")->Get<Clicker>());
    EXPECT_EQ(scene->FindRoot("Other")->Get<SomePanel>()->_button, panel->_button);
    // Drops what the load itself has logged.
    calls.clear();
    // Takes away listeners added at run time. The one given by the click attribute belongs to the
    // file and stays, so Raise still reaches the panel, which is found on Root, above the clicked
    // node, and although it is disabled.
    panel->_button->OnClick.RemoveAllListeners();
    panel->_button->OnClick.Raise();
    EXPECT_THAT(calls, ElementsAre("open Root"));
}

TEST_F(SceneTest, CopiesOfATemplateKeepToThemselves) {
    Load(R"(<scene><node name="Cell" active="false"><SomePhonePanel Targets="Button; /Far"/>
      <node name="Button"><Clicker OnClick="SomePanel.Open"/></node></node><node name="Far"/></scene>)");
    Node* cell = FindNode("Cell");
    // Added at run time, and therefore not part of what a copy takes over: the copy's click below
    // logs "open Copy" and nothing else.
    cell->Get<SomePanel>()->_button->OnClick.Add(cell, [] { calls.push_back("of run time"); });
    Node* copy = Node::Copy(cell);
    // Cell is inactive and so is its copy, so no OnCreated has run yet. It comes with SetActive,
    // by which time the copy has its new name.
    EXPECT_THAT(calls, ElementsAre());
    copy->SetName("Copy");
    copy->SetActive(true);
    const auto* panel = copy->Get<SomePanel>();
    // A reference into the copied tree now points to the copy's own Button; one that leads out of
    // it still points to the same Far.
    EXPECT_THAT(panel->Targets, ElementsAre(copy->Find("Button"), FindNode("Far")));
    copy->Find("Button")->Get<Clicker>()->OnClick.Raise();
    EXPECT_THAT(calls, ElementsAre("created Copy", "open Copy"));
}

TEST_F(SceneTest, TemplatesTakeParametersAndAdditions) {
    // The parameters are the attributes of the template element, with their defaults. {count} is
    // not among them, which makes the first load fail.
    WriteAsset("templates/button.xml", R"(<template text="Default" click="">
  <node name="Button" size="80 44"><Clicker OnClick="{click}"/><SomePanel Count="{count}"/><node name="{text}"/></node>
</template>)");
    const std::string scene = R"(<scene><node name="Menu" anchor="fill"><SomePanel/>
  <node use="button" text="Home" size="100 44" click="SomePanel.Open"><SomePanel Count="9"/><at path="Home"><Clicker/></at></node>
</node></scene>)";
    // Both places are told: the line in the template that uses the parameter, and the line in the
    // scene that uses the template.
    EXPECT_EQ(ErrorOf(scene),
              "assets/templates/button.xml:2: the template has no parameter \"count\", used by "
              "assets/scenes/test.xml:2");
    // Written to the same path after a failed load, so the next load must not go by what it read
    // before.
    WriteAsset("templates/button.xml", R"(<template text="Default" click="">
  <node name="Button" size="80 44"><Clicker OnClick="{click}"/><SomePanel Count="4"/><node name="{text}"/></node>
</template>)");
    Load(scene);
    Node* button = FindNode("Button");
    // Size is no parameter of the template, so it goes to the template's root node and replaces
    // the 80 44 there.
    EXPECT_EQ(button->Rect()->SizeDelta(), Vector2(100, 44));
    // A component that the template already has is changed instead of added a second time: Count
    // goes from 4 to 9.
    EXPECT_EQ(button->GetAll<SomePanel>().size(), 1u);
    EXPECT_EQ(button->Get<SomePanel>()->Count, 9);
    // The path "Home" exists only because the text parameter gave the child its name, so additions
    // come after the parameters are filled in.
    EXPECT_TRUE(button->Find("Home")->Get<Clicker>());

    const auto made = Resources::Load<NodeTemplate>("templates/button");
    // Parameters can also be given from code; click is left out here and keeps its empty default.
    // A name that the template does not declare throws, as the next line shows.
    EXPECT_EQ(made->Make(FindNode("Menu"), {{"text", "Late"}})->Find("Late")->Path(), "/Menu/Button/Late");
    EXPECT_THROW(made->Make(nullptr, {{"colour", "red"}}), SceneError);
}

TEST_F(SceneTest, RectsHaveAShortForm) {
    Load(R"(<scene><node name="Canvas" size="400 300">
  <node name="Top" anchor="top" size="0 64"/>
  <node name="Framed" margin="10 20 30 40" anchor="fill"/>
  <node name="Corner" size="50 20" anchor="bottom-right" position="-5 5"/></node></scene>)");
    // LocalRect is relative to the node's pivot; adding the local position gives the rect as the
    // parent sees it. The origin is the middle of the 400 by 300 canvas and y points up, so its
    // edges are at -200, 200, -150 and 150.
    const auto rectOf = [](std::string_view name) {
        const Node* node = FindNode(name);
        const Rect rect = node->Rect()->LocalRect();
        return Rect{rect.x + node->LocalPosition().x, rect.y + node->LocalPosition().y, rect.width, rect.height};
    };
    // The width is the parent's 400 plus 0, and the lower edge is 150 - 64 = 86.
    EXPECT_EQ(rectOf("Top"), (Rect{-200, 86, 400, 64}));
    // Margins are left, top, right, bottom: x is -200 + 10, y is -150 + 40, the width 400 - 10 -
    // 30 and the height 300 - 20 - 40. The margin stands before the anchor in the file, so the
    // order of attributes makes no difference.
    EXPECT_EQ(rectOf("Framed"), (Rect{-190, -110, 360, 240}));
    // In the corner the rect would start at 200 - 50 = 150 and -150; the position moves it by -5
    // and 5.
    EXPECT_EQ(rectOf("Corner"), (Rect{145, -145, 50, 20}));
}

TEST_F(SceneTest, WhatIsUnknownIsAnErrorWithFileAndLine) {
    // Pairs of a faulty line and the start of its error. The comparison is by prefix, so an entry
    // may stop before details that are of no interest.
    const std::pair<const char*, const char*> cases[] = {
        {"<Panle/>", "there is no component \"Panle\""},
        {"<SomePanel Size='1'/>", "SomePanel.Size: SomePanel has no field \"Size\""},
        {"<SomePanel Count='many'/>", "SomePanel.Count: \"many\" is no whole number"},
        {"<SomePanel button='Nowhere'/>", "SomePanel.button: there is no node \"Nowhere\""},
        {"<SomePanel button='.'/>", "SomePanel.button: the node \".\" has no "},
        {"<Clicker OnClick='SomePanel.Open'/>", "Clicker.OnClick: there is no SomePanel at the node or above it"},
        {"<SomePanel/><Clicker OnClick='SomePanel.Close'/>",
         "Clicker.OnClick: there is no operation \"SomePanel.Close\""},
        {"<SomePanel/><Clicker OnClick='SomePanel.Scale'/>",
         "Clicker.OnClick: \"SomePanel.Scale\" takes other arguments"},
        {"<node use='nothing'/>", "there is no template \"nothing\""},
        {"<node colour='red'/>", "a node has no \"colour\""},
        {"<node anchor='above'/>", "anchor: there is no anchor \"above\""},
        {"<at path='Nowhere'/>", "there is no node \"Nowhere\""},
        {"<node name='A'/><at path='A' size='1 1'/>", "size: the node has no rect"},
        {"<SomePanel Count=7/>", "Error parsing element attribute"},
    };
    // Stands for the scene in use, which a failed load in Replace mode has to leave alone.
    Node* old = Node::Create("Old");
    for (const auto& [line, reason] : cases) {
        const std::string error = ErrorOf("<scene>\n<node>\n" + std::string(line) + "\n</node></scene>");
        EXPECT_THAT(error, testing::StartsWith("assets/scenes/test.xml:3: " + std::string(reason)));
    }
    EXPECT_THAT(ErrorOf("<scene><node import='models/nothing'/></scene>"),
                testing::StartsWith("There is no model \"models/nothing\": no such .glb or .gltf in "));
    EXPECT_FALSE(old->IsDestroyed());
    EXPECT_EQ(SceneManager::Loaded().size(), 1u);
    // Several cases contain a valid SomePanel besides the fault. The empty log shows that the
    // components of a failed load get neither OnCreated nor OnDestroyed.
    EXPECT_THAT(calls, ElementsAre());
}

TEST_F(SceneTest, ABackgroundLoadRestsUntilItMayActivate) {
    WriteAsset("scenes/main.xml", "<scene><node name='New'><SomePanel/></node></scene>");
    Node* old = Node::Create("Old");
    // The inner node is the one handed to KeepForever, but its parent has to survive with it: the
    // path is still "/Kept/Below" after the change of scenes.
    Node* kept = Node::Create("Below", Node::Create("Kept"));
    old->Add<SomePanel>();
    SceneManager::KeepForever(kept);
    int loaded = 0;
    // Counts only if New can be found at that moment, so loaded is 1 when the event comes once and
    // after the nodes are in place. Its owner is the kept node, which outlives the old scene.
    SceneManager::OnSceneLoaded().Add(kept, [&](Scene&, SceneMode) { loaded += FindNode("New") != nullptr; });

    const auto load = SceneManager::LoadAsync("main");
    load->SetAllowActivation(false);
    Step(100, 0.01f);
    // However many frames pass, progress rests at 0.9 until activation is allowed, and the new
    // nodes cannot be found.
    EXPECT_FLOAT_EQ(load->Progress(), 0.9f);
    EXPECT_FALSE(load->IsDone() || FindNode("New"));
    EXPECT_THAT(calls, ElementsAre("created Old"));
    load->SetAllowActivation(true);
    Step();
    EXPECT_TRUE(load->IsDone() && load->Error().empty());
    EXPECT_EQ(load->GetScene(), SceneManager::Active());
    EXPECT_EQ(loaded, 1);
    // The old scene is taken down before the components of the new one are created.
    EXPECT_THAT(calls, ElementsAre("created Old", "destroyed Old", "created New"));
    EXPECT_EQ(kept->Path(), "/Kept/Below");

    // A background load does not throw; its failure is in Error, and the scene in use stays.
    const auto missing = SceneManager::LoadAsync("missing");
    Step();
    EXPECT_TRUE(missing->IsDone());
    EXPECT_THAT(missing->Error(), HasSubstr("missing"));
    EXPECT_TRUE(FindNode("New"));
    EXPECT_TRUE(SceneManager::Unload("main")->IsDone());
    EXPECT_FALSE(FindNode("New"));
}

TEST_F(SceneTest, NobodyHearsOfSizesBeforeTheSceneIsWhole) {
    WriteAsset("scenes/late.xml", R"(<scene><node name="Canvas"><Canvas/>
        <node name="A" anchor="fill"><Sized/></node><node name="B" anchor="fill" active="false"><Sized/></node>
    </node></scene>)");
    const auto load = SceneManager::LoadAsync("late");
    load->SetAllowActivation(false);
    Step(5, 0.1f);
    EXPECT_THAT(calls, testing::IsEmpty());
    load->SetAllowActivation(true);
    Step();
    // B is inactive and hears of its size all the same. A superset is enough, since how often and
    // in which order sizes are told is left open.
    EXPECT_THAT(calls, testing::IsSupersetOf({"sized A", "sized B"}));
}

TEST_F(SceneTest, WhatTheLastCallbacksMakeGoesWithTheirScene) {
    struct Maker : Component {
        // Makes a node while its own scene is being taken down.
        void OnDestroyed() override { Node::Create("Late"); }
    };
    Node::Create("A")->Add<Maker>();
    // A second scene, so that such nodes are made during the removal of more than one.
    Node::Create("B", *SceneManager::CreateEmpty("second"))->Add<Maker>();
    const Scene* scene = Load("<scene/>");
    EXPECT_THAT(SceneManager::Loaded(), ElementsAre(scene));
    EXPECT_FALSE(FindNode("Late"));
}

TEST_F(SceneTest, ScenesMayBeReplacedByTheLastCallbacksOfOthers) {
    struct Last : Component {
        std::function<void()> deed;
        void OnDestroyed() override { deed(); }
    };
    const Scene* scene = nullptr;
    auto* last = Node::Create("A")->Add<Last>();
    // Replaces the scene from within the destruction of one of its nodes.
    last->deed = [&] { scene = Load("<scene/>"); };
    last->GetNode()->Destroy();
    EXPECT_THAT(SceneManager::Loaded(), ElementsAre(scene));

    SceneManager::CreateEmpty("second");
    // Here the load is already replacing both scenes when a callback of the first unloads the
    // second, so the list of scenes changes while it is being worked through.
    Node::Create("B")->Add<Last>()->deed = [] { SceneManager::Unload("second"); };
    scene = Load("<scene/>");
    EXPECT_THAT(SceneManager::Loaded(), ElementsAre(scene));
    Step();
}

TEST_F(SceneTest, WhatIsMadeBelowADestroyedNodeGoesWithIt) {
    WriteAsset("templates/late.xml", "<template><node name='Late'/></template>");
    const auto late = Resources::Load<NodeTemplate>("templates/late");
    Node* gone = Node::Create("Gone");
    gone->Destroy();
    // A Ref is empty once its node is gone, which a plain pointer could not tell. All three ways
    // of making a node are tried, the last one copying the destroyed node into itself.
    for (const Ref<Node>& made : {late->Make(gone), Node::Create("N", gone), Node::Copy(gone, gone)})
        EXPECT_FALSE(made);
}

TEST_F(SceneTest, ImportersFillNodesInSlicesBeforeTheFileAddsToThem) {
    struct Importer : NodeImporter {
        Node& target;
        int steps = 0;
        explicit Importer(Node& node) : target(node) {}
        // Called again and again until it returns true. The node appears in the second slice and
        // the end comes in the third, so there is a moment at which the import is begun but not
        // complete.
        bool Continue(double) override {
            if (++steps == 2) Node::Create("Skull", &target)->Add<SomePanel>();
            return steps == 3;
        }
        float Progress() const override { return static_cast<float>(steps) / 3; }
    };
    // The maker is global; it is put back at the end, or later tests would import with this one.
    const NodeImporter::Maker real = NodeImporter::TheMaker();
    NodeImporter::SetMaker([](Node& node, std::string_view path) -> std::unique_ptr<NodeImporter> {
        if (path != "models/body") return nullptr;
        return std::make_unique<Importer>(node);
    });
    // The path "Skull" leads to a node that only the import makes, so the addition has to wait for
    // its last slice.
    Load("<scene><node name='Body' import='models/body'><at path='Skull'><Clicker/></at></node></scene>");
    EXPECT_THAT(calls, ElementsAre("created Skull"));
    EXPECT_TRUE(FindNode("Skull")->Get<Clicker>());
    NodeImporter::SetMaker(real);
}
