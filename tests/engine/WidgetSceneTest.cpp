// Widgets as scene files author them.
#include <gmock/gmock.h>

#include "engine/ui/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "support/TestWorld.h"

using namespace engine;

namespace {

// Writes one scene, loads it and lets a frame pass before a test begins. The tests then compare
// widgets with numbers worked out from the scene's attributes, so a change of a size, padding or
// spacing in the text below changes the expected values too.
struct WidgetSceneTest : TestWorld {
    WidgetSceneTest() {
        // The same size as the scene's referenceResolution, so sizes in the scene can be compared
        // without a scale factor.
        Device::SetResolution(640, 480, false);
        // The file name without folder and ending is what SceneManager takes below. Shadow and
        // Card fill the panel and are marked as ignored, so the vertical group does not give them
        // a row among the controls.
        WriteAsset("scenes/widgets.xml", R"(<scene>
  <node name="Canvas">
    <Canvas/>
    <CanvasScaler mode="ScaleWithScreenSize" referenceResolution="640 480" match="0.5"/>
    <node name="Back" anchor="fill"><ImageView color="#E8ECF2"/></node>
    <node name="Panel" anchor="left" size="280 -40" position="20 0">
      <VerticalGroup spacing="12" stretchWidth="true"><padding left="16" right="16" top="16"/></VerticalGroup>
      <Animator start="isDisplayed">
        <clips>
          <item value="true" duration="0.2"/>
          <item value="false" duration="0.2"><end moveBySize="-1.2 0"/></item>
        </clips>
      </Animator>
      <node name="Shadow" anchor="fill"><ImageView color="#00000060" cornerRadius="12" softness="10"/><LayoutItem ignored="true"/></node>
      <node name="Card" anchor="fill"><ImageView color="#FFFFFF" cornerRadius="12"/><LayoutItem ignored="true"/></node>
      <node name="Title" size="0 28"><Label text="Layers" size="20" color="#223344"/></node>
      <node name="Tabs" size="0 32">
        <HorizontalGroup spacing="8" stretchWidth="true" stretchHeight="true"/>
        <ToggleGroup/>
        <node name="Bones">
          <ImageView color="#DDE4EE" cornerRadius="16"/>
          <Toggle isOn="true" group=".." mark="Mark"><colors highlighted="#C0C8FF"/></Toggle>
          <node name="Mark" anchor="fill"><ImageView color="#3B6FE0" cornerRadius="16" takesPointers="false"/></node>
          <node name="Text" anchor="fill"><Label text="Bones" alignment="MiddleCenter" color="#FFFFFF" takesPointers="false"/></node>
        </node>
        <node name="Muscles">
          <ImageView color="#DDE4EE" cornerRadius="16"/>
          <Toggle group=".." mark="Mark"/>
          <node name="Mark" anchor="fill"><ImageView color="#3B6FE0" cornerRadius="16" takesPointers="false"/></node>
          <node name="Text" anchor="fill"><Label text="Muscles" alignment="MiddleCenter" color="#223344" takesPointers="false"/></node>
        </node>
      </node>
      <node name="Slider" size="0 20">
        <Slider maxValue="100" value="40" fill="Track/Fill" handle="Area/Handle"/>
        <node name="Track" anchor="row" size="0 6"><ImageView color="#DDE4EE" cornerRadius="3"/>
          <node name="Fill" anchor="left" size="0 0"><ImageView color="#3B6FE0" cornerRadius="3" takesPointers="false"/></node>
        </node>
        <node name="Area" anchor="fill" margin="10 0 10 0">
          <node name="Handle" anchor="column" size="20 0"><ImageView color="#FFFFFF" cornerRadius="10"/>
            <node name="Ring" anchor="fill"><ImageView color="#3B6FE0" cornerRadius="10" outlineWidth="2" takesPointers="false"/></node>
          </node>
        </node>
      </node>
      <node name="Dropdown" size="0 32">
        <ImageView color="#FFFFFF" cornerRadius="6"/>
        <Dropdown options="English; Deutsch; Polski" value="1" caption="Caption" template="Template"/>
        <node name="Line" anchor="fill"><ImageView color="#9AA6B8" cornerRadius="6" outlineWidth="1" takesPointers="false"/></node>
        <node name="Caption" anchor="fill" margin="12 0 12 0"><Label alignment="MiddleLeft" color="#223344" takesPointers="false"/></node>
        <node name="Template" anchor="bottom" size="0 200" position="0 -4" pivot="0.5 1" active="false">
          <ImageView color="#FFFFFF" cornerRadius="6"/>
          <ScrollView content="Content"/>
          <node name="Content" anchor="top" size="0 0">
            <node name="Item" size="0 30"><ImageView color="#F4F6FA"/><Toggle/>
              <node name="Text" anchor="fill" margin="12 0 12 0"><Label alignment="MiddleLeft" color="#223344" takesPointers="false"/></node>
            </node>
          </node>
        </node>
      </node>
    </node>
  </node>
</scene>)");
        SceneManager::Load("widgets");
        Step();
    }
    template <class T>
    T* At(std::string_view path) const {
        // Paths start below Canvas, the first root. The result of Find is used unchecked, so a
        // path must name an existing node.
        return SceneManager::Find("widgets")->Roots()[0]->Find(path)->Get<T>();
    }
};

}  // namespace

TEST_F(WidgetSceneTest, EveryFieldIsAuthoredByItsName) {
    EXPECT_TRUE(At<Toggle>("Panel/Tabs/Bones")->IsOn());
    // Both toggles name their parent ".." as group, which is Tabs with its ToggleGroup; switching
    // one on therefore has to switch the other off.
    At<Toggle>("Panel/Tabs/Muscles")->SetIsOn(true);
    EXPECT_FALSE(At<Toggle>("Panel/Tabs/Bones")->IsOn());
    // The panel's 280 less 16 of padding on both sides leaves 248. Taking off the spacing of 8 and
    // halving gives 120 for a tab, and the height is the 32 of the row.
    EXPECT_EQ(At<RectTransform>("Panel/Tabs/Bones")->Size(), Vector2(120, 32));
    // A value of 40 in a range up to 100 fills 0.4 of the track, which is as wide as the row, 248.
    EXPECT_EQ(At<RectTransform>("Panel/Slider/Track/Fill")->Width(), 0.4f * 248);
    // Options count from 0, so the value 1 shows the second of the three.
    EXPECT_EQ(At<Label>("Panel/Dropdown/Caption")->Text(), "Deutsch");
    At<Dropdown>("Panel/Dropdown")->Open();
    Step(20, 1.0f / 60);
    // Three items of 30 make 90. The list shrinks to them, since the template's 200 is more than
    // they need, and it is as wide as the drop-down.
    EXPECT_EQ(At<RectTransform>("Panel/Dropdown/Dropdown List")->Size(), Vector2(248, 90));
    At<Dropdown>("Panel/Dropdown")->Close();
    // The animator names this flag in its start attribute, and the item with the value false is
    // the one that now plays.
    At<Animator>("Panel")->SetBool("isDisplayed", false);
    // Twenty frames of 1/60 s are a third of a second, past the clip's duration of 0.2 s, so the
    // final pose is reached.
    Step(20, 1.0f / 60);
    // The move is measured in the panel's own size: -1.2 times 280 is -336, which takes the left
    // edge from 20 to -316, wholly off the screen.
    EXPECT_EQ(At<RectTransform>("Panel")->WorldRect().x, 20 - 1.2f * 280);
}
