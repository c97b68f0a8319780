/*
 * Builds scenes, templates and data assets from short XML texts and checks the objects that come
 * out. Each test writes its files into a temporary folder that serves as the content folder; Load
 * does this for a scene, loads it and steps one frame. Find then fetches objects by path, and
 * their components are compared with what the text says. The small component types above the
 * fixture exist to give the reader fields of many kinds, and mistakes in the texts are checked
 * through the collected errors.
 */
#include "engine/Engine.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/Control.h"
#include "engine/controls/Image.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/frames/Frames.h"
#include "engine/objects/Packages.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Types.h"
#include "tests/support/TemporaryFolder.h"

namespace engine {
namespace {

using testing::ElementsAre;

ENUM(Soil, Sand, Loam, Clay)

struct Crop {
  std::string Name;
  int Price = 0;
  // The names listed here are the ones the XML uses for attributes and child elements.
  void Describe(Fields& f) { FIELDS(f, Name, Price) }
};

class CropList : public DataAsset {
 public:
  std::vector<Crop> Crops;
  OrderedMap<std::string, std::vector<int>> Amounts;
  std::shared_ptr<CropList> Next;
  int Checks = 0;
  void Describe(Fields& f) override {
    FIELDS(f, Crops, Amounts)
    f("Next", Next, {.Optional = true});
  }
  // Counts the checks, which shows whether finding an asset twice reads it twice.
  void CheckDescription() override { ++Checks; }
};

class Barn : public Component {
 public:
  std::string Owner;
  void Describe(Fields& f) override { FIELDS(f, Owner) }
};

class Field : public Component {
 public:
  int Index = -1;
  Soil Ground = Soil::Sand;
  std::vector<int> Levels;
  std::vector<Handle<Object>> Places;
  Handle<Barn> Store;
  Handle<Object> Flag;
  std::shared_ptr<CropList> Crops;
  void Describe(Fields& f) override {
    // Not read from the text: it is filled with the object's place among its siblings.
    f("Index", Index, {.Index = true});
    FIELDS(f, Ground, Levels, Places, Store)
    f("Flag", Flag, {.Optional = true});
    // Optional fields may stay unset without an error, unlike Store, which has to be given.
    f("Crops", Crops, {.Optional = true});
  }
};

class FieldSpawner : public Component {
 public:
  TemplateOf<Field> Source;
  void Describe(Fields& f) override { FIELDS(f, Source) }
};

// Content in a folder of its own.
struct ContentTest : testing::Test {
  TemporaryFolder Folder;

  ContentTest() {
    // Set before the engine starts, so that content is looked for in this test's folder only.
    Files::SetContentFolder(Folder.Path());
    Start({.IsHeadless = true});
    Types::Add<Barn, Field, FieldSpawner, CropList>();
  }
  ~ContentTest() override {
    // Folder is destroyed after this body, so the engine has stopped before its files go.
    Stop();
    Files::SetContentFolder({});
  }

  Object* Find(std::string_view path) {
    for (Object* each : Scenes::Roots()) {
      if (each->Name() == path) return each;
      // The slash keeps a root named Field from catching "Fields/First". The first root that fits
      // decides; the rest of the path is searched below it and no other root is tried.
      if (path.starts_with(each->Name() + "/")) return each->Find(path.substr(each->Name().size() + 1));
    }
    return nullptr;
  }
  void Load(std::string_view scene) {
    // Writes the same file each time, so a test has one scene of its own.
    Folder.Write("resources/Farm.scene.xml", scene);
    Scenes::Load("Farm");
    Frames::Step(0.02f);
  }
};

TEST_F(ContentTest, ControlsFindTheirPartsByTheirNames) {
  Load(R"(<scene><Canvas name="Parts" size="400, 400">
    <Toggle name="Toggle" size="50, 50"><Image name="Mark"><Image name="Star"/></Image></Toggle>
    <Slider name="Slider" size="200, 20" Value="0.25">
      <object name="Way" anchor="Fill" size="0, 0">
        <Image name="Bar" anchor="Fill" size="0, 0"/>
        <Image name="Knob" anchor="Left" size="9, 9"/>
      </object>
    </Slider></Canvas></scene>)");
  // The file links nothing to the toggle. It finds Mark by its name and hides it while off, and
  // Star inside goes with it.
  EXPECT_FALSE(Find("Parts/Toggle/Mark/Star")->IsActive());
  Find("Parts/Toggle")->Get<Toggle>()->SetOn(true);
  EXPECT_TRUE(Find("Parts/Toggle/Mark/Star")->IsActive());
  // A value of 0.25 fills a quarter of the 200 wide slider, 50. The knob stands there too, counted
  // from the centre: -100 + 50 = -50.
  EXPECT_EQ(Layout::Of(Find("Parts/Slider/Way/Bar"))->Size().X, 50);
  EXPECT_EQ(Find("Parts/Slider/Way/Knob")->Position().X, -50);
}

TEST_F(ContentTest, AScenesObjectsHaveWhatItsFileSays) {
  Load(R"(<scene>
    <Barn name="Barn" position="3, 4" rotation="90" scale="2,3" Owner="Ann"/>
    <object name="Fields" position="10, 0">
      <object name="Markers"> <object name="a"/> <object name="b"/> </object>
      <Field name="First" Ground="Clay" Levels="1; 2; 3" Places="Markers/*" Store="Barn"/>
      <object name="Second" active="false">
        <Field Places="Markers/a; First" Store="Barn" enabled="false"/>
        <object name="Deep"> <object name="Flag"/> </object>
      </object>
    </object>
  </scene>)");
  EXPECT_EQ(Find("Barn")->Position(), Vector3(3, 4));
  EXPECT_EQ(Find("Barn")->LocalRotation(), Vector3(0, 0, 90));
  // The missing third number of a scale is 1, while for the position above it is 0. A single
  // number for the rotation turns about Z.
  EXPECT_EQ(Find("Barn")->LocalScale(), Vector3(2, 3, 1));
  Barn* barn = Find("Barn")->Get<Barn>();
  EXPECT_EQ(barn->Owner, "Ann");

  Field* first = Find("Fields/First")->Get<Field>();
  // Markers comes first among the children of Fields, so First has place 1, though it is the first
  // Field.
  EXPECT_EQ(first->Index, 1);
  EXPECT_EQ(first->Ground, Soil::Clay);
  EXPECT_THAT(first->Levels, ElementsAre(1, 2, 3));
  // Markers is a sibling of First, not a child, so names are also looked up outside the object
  // itself. The star takes the children in their order.
  EXPECT_THAT(first->Places, ElementsAre(Find("Fields/Markers/a"), Find("Fields/Markers/b")));
  EXPECT_EQ(first->Store, barn);

  Field* second = Find("Fields/Second")->Get<Field>();
  EXPECT_FALSE(second->Owner().IsActive());
  EXPECT_FALSE(second->IsEnabled());
  EXPECT_EQ(second->Flag, Find("Fields/Second/Deep/Flag"));  // found by the field's name
}

TEST_F(ContentTest, AnObjectsSmallAttributesReachItsRectangle) {
  Load(R"(<scene>
    <Canvas name="Hud" size="1000, 500">
      <object name="Bar" anchor="Top Wide" position="0, -40" size="0, 80"/>
      <object name="Mark" position="5, 6"/>
    </Canvas>
  </scene>)");
  // Wide stretches over the parent, so a width of 0 means the full 1000. The canvas reaches up to
  // 250 from its centre, and 40 below that is 210.
  EXPECT_EQ(Find("Hud/Bar")->Get<Layout>()->Size(), Vector2(1000, 80));
  EXPECT_EQ(Find("Hud/Bar")->Position(), Vector3(0, 210));
  // A position alone needs no rectangle, so the object gets no Layout.
  EXPECT_EQ(Find("Hud/Mark")->Get<Layout>(), nullptr);
}

TEST_F(ContentTest, ATemplateIsCopiedWithItsInnerReferences) {
  Folder.Write("resources/Plot.xml", R"(<Field position="5, 5" Store="Shed"><Barn name="Shed" Owner="Bob"/></Field>)");
  auto plot = Packages::Find<Field>("Plot");
  ASSERT_TRUE(plot);
  EXPECT_EQ(plot->Store->Owner, "Bob");

  Object* parent = Object::Make("parent");
  parent->SetLocalPosition({100, 0});
  Field *one = plot.Copy(parent), *two = plot.Copy(parent, CopyPlace::Own);
  // The reference inside the template is turned to the Barn of the same copy, so two copies never
  // share one.
  EXPECT_EQ(one->Store, one->GetBelow<Barn>());
  EXPECT_NE(one->Store, two->Store);
  // By default a copy sits on its parent and drops the template's 5, 5. With CopyPlace::Own it
  // keeps them, which gives 105, 5.
  EXPECT_EQ(one->Component::Owner().Position(), Vector3(100, 0));
  EXPECT_EQ(two->Component::Owner().Position(), Vector3(105, 5));
  EXPECT_EQ(Scenes::Find<Barn>(), one->Store);  // the template's own objects are no part of any scene
}

TEST_F(ContentTest, ACopyHasItsPlaceInTheGroupAtOnce) {
  Folder.Write("resources/Card.xml", R"(<Image size="50, 20"/>)");
  Load(R"(<scene><Canvas name="Hud" size="400, 400"><VerticalGroup name="List" size="50, 100"/></Canvas></scene>)");
  auto card = Packages::Find<Image>("Card");
  Image *first = card.Copy(Find("Hud/List")), *second = card.Copy(Find("Hud/List"));
  // No frame has passed since Copy. The list is 100 high and a card 20, so the first centre is at
  // 50 - 10 = 40 and the next one 20 lower.
  EXPECT_EQ(first->Owner().LocalPosition(), Vector3(0, 40));
  EXPECT_EQ(second->Owner().LocalPosition(), Vector3(0, 20));
}

TEST_F(ContentTest, AUsedTemplateTakesPlacesFieldsAndObjectsFromItsUser) {
  // Store is left empty here and has to come from the scene that uses the template.
  Folder.Write("resources/Plot.xml",
               R"(<Field Store="" Levels="1"><object name="Sign"><Barn Owner="nobody"/></object></Field>)");
  Load(R"(<scene>
    <Barn name="Barn"/>
    <Field template="Plot" name="Plot 1" position="7, 0" Store="Barn" Levels="5; 6">
      <object at="Sign" position="1, 2"> <Barn Owner="Ann"/> <object name="Nail"/> </object>
    </Field>
  </scene>)");
  Object* plot = Find("Plot 1");
  // The user's Field line changes the Field of the template; it does not add a second one.
  ASSERT_EQ(plot->Components().size(), 1u);
  EXPECT_EQ(plot->Get<Field>()->Store, Find("Barn")->Get<Barn>());
  EXPECT_THAT(plot->Get<Field>()->Levels, ElementsAre(5, 6));
  // The place given through "at" is local to the plot: 7 + 1 and 0 + 2.
  EXPECT_EQ(Find("Plot 1/Sign")->Position(), Vector3(8, 2));
  EXPECT_EQ(Find("Plot 1/Sign")->Get<Barn>()->Owner, "Ann");
  // An object without "at" is added as a new child beside what the template has.
  EXPECT_NE(Find("Plot 1/Sign/Nail"), nullptr);
}

TEST_F(ContentTest, ADataAssetIsReadAndCheckedOnceAndMayReferInACircle) {
  Folder.Write("resources/Spring.xml", R"(<CropList Next="Autumn">
    <Crops> <Crop Name="wheat" Price="3"/> <Crop Name="beet"/> </Crops>
    <Amounts> <Amount key="wheat">12; 13</Amount> </Amounts>
  </CropList>)");
  Folder.Write("resources/Autumn.xml", R"(<CropList Next="Spring"/>)");
  auto spring = Packages::Find<CropList>("Spring");
  ASSERT_TRUE(spring);
  ASSERT_EQ(spring->Crops.size(), 2u);
  EXPECT_EQ(spring->Crops[0].Price, 3);
  EXPECT_THAT(spring->Amounts["wheat"], ElementsAre(12, 13));
  // Autumn names Spring while Spring is still being read, and must get that same asset, not a
  // second one.
  EXPECT_EQ(spring->Next->Next, spring);
  EXPECT_EQ(Packages::Find<CropList>("Spring"), spring);
  EXPECT_EQ(spring->Checks, 1);
  // Breaks the circle of shared pointers, which would otherwise keep both assets alive after the
  // test.
  spring->Next->Next = nullptr;
}

TEST_F(ContentTest, EachMistakeIsOneLineWithFileObjectComponentAndField) {
  struct {
    std::string_view Text, Error;
  } cases[] = {
      {"<Field name='F' Store='Barn' Ground='Mud'/>", "F: Field.Ground: \"Mud\" is no Soil"},
      {"<Field name='F' Store='Barn' Colour='red'/>", "F: Field.Colour: there is no such field"},
      {"<Field name='F' Store='Barn'><Colour/></Field>", "F: Field.Colour: there is no such field"},
      {"<Field name='F' Store='Bran'/>", "F: Field.Store: there is no object \"Bran\""},
      {"<Field name='F' Store='F'/>", "F: Field.Store: \"F\" has no Barn"},
      {"<Field name='F'/>", "F: Field.Store: is not set"},
      {"<Field name='F' Store=''/>", "F: Field.Store: is not set"},
      {"<Field name='F' Store='Barn' Crops='Corn'/>", "F: Field.Crops: there is no CropList \"Corn\""},
      {"<FieldSpawner name='S' Source='Wrong'/>", "S: FieldSpawner.Source: there is no Field \"Wrong\""},
      {"<object name='O'><Fence/></object>", "O: there is no component Fence"},
      {"<object name='O' Price='3'/>", "O: Price: there is no such field"},
      {"<object name='O' position='here'/>", "O: \"here\" is no position"},
      {"<object name='O'><object at='P'/></object>", "O: there is no object \"P\""},
      {"<object name='O'><object template='Q'/></object>", "O: there is no Template \"Q\""},
  };
  // Exists but holds a Barn, so a search for a Field named Wrong must fail all the same.
  Folder.Write("resources/Wrong.xml", "<Barn/>");
  for (size_t i = 0; i < std::size(cases); ++i)
    Folder.Write("resources/" + Print(i) + ".scene.xml",
                 "<scene><Barn name='Barn'/>" + std::string(cases[i].Text) + "</scene>");
  for (size_t i = 0; i < std::size(cases); ++i) {
    Scenes::Load(Print(i));
    Frames::Step(0.02f);
    // Exactly one error per scene: a second one, or one left over from the scene before, would
    // fail the match.
    EXPECT_THAT(TakeErrors(), ElementsAre("resources/" + Print(i) + ".scene.xml: " + std::string(cases[i].Error)));
  }
}

TEST_F(ContentTest, ARepeatedObjectWithAnUnknownPlaceIsReported) {
  Load("<scene><object name='O'><object at='P' repeat='2'/></object></scene>");
  const std::string error = "resources/Farm.scene.xml: O: there is no object \"P\"";
  // Each of the two repeats looks for the place and reports it.
  EXPECT_THAT(TakeErrors(), ElementsAre(error, error));
}

}  // namespace
}  // namespace engine
