/*
 * Loads objects and assets from JSON files which the fixture writes, and compares them with what
 * the text says. The small types at the top have reflected fields of many kinds, so one vehicle
 * tries values, enumerators, references, assets and calls. The tests go from loading a template
 * through changing, saving and reading it back to templates that use others, calls into the tree,
 * faulty files and rectangles. Faults don't stop the loading; they are gathered in a log that the
 * tests take and compare word for word.
 */
#include "engine/assets/References.h"
#include "engine/json/FieldByField.h"
#include "engine/reflection/MemberPath.h"
#include "engine/scene/Calls.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/Canvas.h"
#include "tests/engine/assets/Content.h"

namespace engine {

// Content may give a paint by name or by number: the second Body of Cars/Van has 2, which is Blue.
enum class EPaint { Red, Green, Blue };

// Compared as a whole by its defaulted operator, so the tests can hold entire lists of wheels
// against each other.
struct Wheel {
  std::string name;
  float radius = 0;
  bool operator==(const Wheel&) const = default;
  REFLECTED(Wheel);
};
REFLECT(Wheel) { FIELD(name), FIELD(radius); }

// An engine may name another as its successor, and V8 and V12 name each other, so loading has to
// cope with a circle.
class Engine : public Asset {
 public:
  float power = 0;
  Ref<Engine> successor;
  REFLECTED(Engine);
};
REFLECT(Engine) { BASE(Asset), FIELD(power), FIELD(successor); }

// An interface without fields or a reflection of its own. Body lists it under INTERFACE, and a
// Ref<Painted> in a Vehicle is filled with a Body.
struct Painted {
  virtual ~Painted() = default;
};
class Body : public Component, public Painted {
 public:
  EPaint paint = EPaint::Red;
  // Reflected as a METHOD because Cars/Van calls it by name, with the enumerator Red as its
  // argument.
  void Paint(EPaint next) { paint = next; }
  REFLECTED(Body);
};
REFLECT(Body) { BASE(Component), INTERFACE(Painted), FIELD(paint), METHOD(Paint); }

// Holds one of each kind of thing that a template can fill: a list of structs, an enumerator, a
// component, an interface, an object, an asset held in two ways, another template and a list of
// calls.
class Vehicle : public Component {
 public:
  std::vector<Wheel> wheels;
  EPaint favourite = EPaint::Red;
  Ref<Body> body;
  Ref<Painted> painted;
  Ref<SceneObject> exhaust;
  Ref<Engine> engine;
  AssetRef<Engine> spare;
  Ref<Vehicle> trailer;
  Calls onSold;
  REFLECTED(Vehicle);
};
REFLECT(Vehicle) {
  BASE(Component), FIELD(wheels), FIELD(favourite), FIELD(body), FIELD(painted), FIELD(exhaust),
      FIELD(engine);
  FIELD(spare), FIELD(trailer), FIELD(onSold);
}

struct TemplateTest : Content {
  // The files build on each other: Convoy uses Van, and Van uses Parts/Body. Line breaks inside
  // the texts count, because the expected reports name the line; a line added to Broken.json
  // shifts the numbers after it. Cars/Van needs the longer delimiter json, since its calls contain
  // a closing parenthesis followed by a quote, which would end a plain raw string.
  TemplateTest()
      : Content({
            {"Engines/V8.json", R"({"Engine": {"power": 420, "successor": "Engines/V12"}})"},
            {"Engines/V12.json", R"({"Engine": {"power": 600.5, "successor": "Engines/V8"}})"},
            {"Engines/Odd.json", R"({"Engine": {"successor": "@Frame"}})"},
            {"Parts/Body.json", R"({
              "Body": {"paint": "Green"},
              "children": [{"name": "Exhaust", "position": [0, 0, -2]}, {"name": "Lamp", "active": false}]})"},
            {"Cars/Van.json", R"json({
              "name": "Van", "tag": "Vehicle",
              "Vehicle": {
                "wheels": [{"name": "front", "radius": 0.3}, {"name": "rear", "radius": 0.35}],
                "favourite": "Blue",
                "body": "@Frame/Body", "painted": "@#2", "exhaust": "@Frame/Body/Exhaust",
                "engine": "Engines/V8", "spare": "Engines/V12", "trailer": "Cars/Trailer",
                "onSold": ["@Frame/Body.Paint(Red)", "@Frame.SetActive(false)"]
              },
              "Body": {}, "Body": {"paint": 2},
              "children": [
                {"name": "Frame", "children": [
                  {"name": "Body", "use": "Parts/Body",
                   "set": {"paint": "Blue", "Exhaust.position": [0, 0, -3], "Lamp.active": true}}]}]})json"},
            {"Cars/Convoy.json", R"({
              "children": [{"use": "Cars/Van"}],
              "set": {"Body.Body.paint": "Red", "Lamp.active": false, "Van.wheels": [], "Van.colour": 1}})"},
            {"Engines/Electric.json", R"({"Engine": {"power": 300}})"},
            {"Cars/Cart.json", R"({
              "Vehicle": {"wheels": [{"name": "left"}, {"name": "right"}], "favourite": "Green",
                          "body": "@Box", "engine": "Engines/Electric"},
              "children": [{"name": "Box", "Body": {"paint": "Blue"}}]})"},
            {"Cars/Trailer.json", R"({"Vehicle": {"trailer": "Cars/Van"}})"},
            {"Broken.json", R"({
              "Vehicle": {
                "wheels": [{"name": "front", "radus": 0.3}],
                "body": "@Nowhere",
                "engine": "Engines/V9",
                "exhaust": "@",
                "favourite": "Pink"
              },
              "Vehcle": {},
              "children": [{"name": "Frame", "use": "Parts/Door"},
                           {"use": "Broken"},
                           {"name": "Lamp", "layer": "Lamps", "Body": {"paint": "Green"}, "set": {"Body.colour": 1}}]})"},
            {"Flat.json", R"({
              "Canvas": {"sortingOrder": 3}, "Body": {"paint": "Green"},
              "children": [{"name": "Hole", "Image": {}}]})"},
            {"Inset.json", R"({"rect": {"anchor": "stretch", "margin": 100}})"},
            {"Screen.json", R"({
              "name": "Screen", "rect": {"size": [1080, 1920]},
              "children": [
                {"name": "Bar", "rect": {"anchor": "wide top", "size": [0, 100], "margin": [10, 0, 30, 20]}},
                {"name": "Middle", "rect": {"size": [300, 60]}},
                {"name": "Moved", "use": "Inset", "rect": {"margin": [20, 0, 0, 0]}},
                {"name": "Group", "children": [
                  {"name": "Button", "rect": {"anchor": "bottom right", "size": [200, 80], "margin": 10}}]}]})"},
        }) {}
};

TEST_F(TemplateTest, AComponentIsWrittenByHandLoadedChangedAndSaved) {
  auto van = Instantiate(Assets::Get<Vehicle>("Cars/Van"));
  EXPECT_EQ(van->sceneObject().Tag(), "Vehicle");
  EXPECT_EQ(van->wheels, (std::vector<Wheel>{{"front", 0.3f}, {"rear", 0.35f}}));
  EXPECT_EQ(van->favourite, EPaint::Blue);
  EXPECT_EQ(van->body->sceneObject().Path(), "Van/Frame/Body");
  // Van has two Body components of its own, the first left at Red and the second set to Blue, and
  // "@#2" leads to the second. The body field is yet another one, further down in Frame.
  EXPECT_EQ(As<Body>(van->painted)->paint, EPaint::Blue);
  EXPECT_EQ(van->painted, van->sceneObject().GetAll<Body>()[1]);
  // Parts/Body puts the exhaust at -2 and Van moves it to -3 with its set; what the user of a
  // template says wins. Lamp below is switched on in the same way.
  EXPECT_EQ(van->exhaust->transform().LocalPosition(), Vec3(0, 0, -3));
  EXPECT_EQ(van->engine->power, 420);
  EXPECT_EQ(van->engine->successor->successor, van->engine);
  EXPECT_EQ(van->trailer, Assets::Get<Vehicle>("Cars/Trailer"));
  // Van and Trailer name each other. A reference to another template stays with the loaded
  // template even in an instance, so the circle leads back to Cars/Van and not to this copy.
  EXPECT_EQ(van->trailer->trailer, Assets::Get<Vehicle>("Cars/Van"));
  EXPECT_TRUE(van->body->transform().Find("Lamp")->sceneObject().ActiveInTree());

  Set(*van, "wheels[1].radius", 0.5f);
  Set(*van, "favourite", EPaint::Green);
  // Translates between references and names for the tree of one object. The second instance gets
  // its own, so that the saved text, read into it, leads to its own body and not to the first
  // one's.
  References references(van->sceneObject());
  json::Settings settings{.indented = true, .enumeratorNames = true, .content = &references};
  std::string saved = json::Write(PlaceOf(*van), settings);
  auto other = Instantiate(Assets::Get<Vehicle>("Cars/Van"));
  References otherReferences(other->sceneObject());
  settings.content = &otherReferences;
  json::ReadInto(PlaceOf(*other), saved, settings);
  EXPECT_EQ(other->wheels, van->wheels);
  EXPECT_EQ(other->favourite, EPaint::Green);
  EXPECT_EQ(other->engine, van->engine);
  EXPECT_EQ(other->spare, van->spare);
  // The root of the body must be the instance that was read into; a body of the first van or of
  // the template would have another id.
  EXPECT_EQ(other->body->sceneObject().transform().Root().sceneObject().InstanceId(),
            other->sceneObject().InstanceId());
  // Writing what was read gives the same text again, so nothing was lost on the way there and
  // back.
  EXPECT_EQ(json::Write(PlaceOf(*other), settings), saved);
}

TEST_F(TemplateTest, AComponentIsSavedFieldByFieldToo) {
  auto cart = Instantiate(Assets::Get<Vehicle>("Cars/Cart")), other = Instantiate(cart);
  Set(*cart, "wheels[0].name", std::string("front"));
  // The path goes through the reference into the Body component, so the saved fields must cover
  // more than the Vehicle itself.
  Set(*cart, "body.paint", EPaint::Green);
  std::string saved = json::WriteFields(PlaceOf(*cart));
  EXPECT_NE(json::WriteFields(PlaceOf(*other)), saved);
  json::ReadFieldsInto(PlaceOf(*other), saved);
  EXPECT_EQ(json::WriteFields(PlaceOf(*other)), saved);
  EXPECT_EQ(other->wheels, cart->wheels);
  EXPECT_EQ(other->body->paint, EPaint::Green);
  // The paint has travelled, but each copy keeps its own body, while the engine is an asset which
  // both share.
  EXPECT_NE(other->body, cart->body);
  EXPECT_EQ(other->engine, cart->engine);
}

TEST_F(TemplateTest, WhatIsUsedIsChangedWithoutItsWholePath) {
  auto van = Assets::Get<SceneObject>("Cars/Convoy")->GetInChildren<Vehicle>(true);
  // Three files set this paint: Green in Parts/Body, Blue in Van, Red in Convoy, and the outermost
  // wins. Convoy names just the object, the component and the field, without Frame.
  EXPECT_EQ(van->body->paint, EPaint::Red);
  EXPECT_FALSE(van->body->transform().Find("Lamp")->sceneObject().ActiveSelf());
  EXPECT_TRUE(van->wheels.empty());
  // The unknown colour is reported with its file and line, and the three other changes of the same
  // set are still made.
  EXPECT_EQ(TakeLog(), "Cars/Convoy.json:3: Convoy: Van.colour: there is no colour to set\n");
}

TEST_F(TemplateTest, ContentCallsMethodsOfWhatItNames) {
  // The second van is copied from the first before the call. Selling the first must paint its own
  // body and switch off its own Frame, which leaves the body inactive through its parent; the copy
  // stays as it was.
  auto van = Instantiate(Assets::Get<Vehicle>("Cars/Van")), other = Instantiate(van);
  van->onSold();
  EXPECT_EQ(van->body->paint, EPaint::Red);
  EXPECT_FALSE(van->body->sceneObject().ActiveInTree());
  EXPECT_EQ(other->body->paint, EPaint::Blue);
  EXPECT_TRUE(other->body->sceneObject().ActiveInTree());
}

TEST_F(TemplateTest, FaultsAreReportedWithFileObjectAndFieldAndTheRestIsRead) {
  auto broken = Assets::Get<SceneObject>("Broken");
  EXPECT_EQ(TakeLog(),
            "Broken.json:9: Broken: Vehcle: an object has no such member or component\n"
            "Broken.json:10: Broken: use: there is no 'Parts/Door'\n"
            "Broken.json:11: Broken: use: 'Broken' uses itself\n"
            "Broken.json:12: Broken/Lamp: layer: there is no layer Lamps\n"
            "Broken.json:3: Broken: Vehicle.wheels[0].radus: Wheel has no such field\n"
            "Broken.json:4: Broken: Vehicle.body: there is no '@Nowhere'\n"
            "Broken.json:5: Broken: Vehicle.engine: there is no 'Engines/V9'\n"
            "Broken.json:7: Broken: Vehicle.favourite: EPaint has no 'Pink'\n"
            "Broken.json:12: Broken/Lamp: Body.colour: Body has no such field\n");
  // An engine is an asset and stands in no tree, so a name that begins with @ finds nothing.
  Assets::Get<Engine>("Engines/Odd");
  EXPECT_EQ(TakeLog(), "Engines/Odd.json:1: Engine.successor: there is no '@Frame'\n");
  EXPECT_EQ(broken->Get<Vehicle>()->wheels.at(0).name, "front");
  // Lamp is still the third child, so the two before it keep their places although what they use
  // could not be loaded.
  EXPECT_EQ(broken->transform().Child(2).Get<Body>()->paint, EPaint::Green);
}

TEST_F(TemplateTest, WhatBelongsOnTheInterfaceNeedsARectangle) {
  // The file has no "rect", so Canvas and Image are refused with a report each while Body is read.
  // The frame that follows shows that the rest can run without them.
  auto flat = Instantiate(Assets::Get<SceneObject>("Flat"));
  EXPECT_EQ(TakeLog(),
            "Flat.json:2: Flat: Canvas: Canvas needs a rectangle, and Flat has none\n"
            "Flat.json:3: Flat/Hole: Image: Image needs a rectangle, and Flat/Hole has none\n");
  Frames(1);
  EXPECT_EQ(flat->Get<Body>()->paint, EPaint::Green);
  EXPECT_FALSE(flat->Get<Canvas>());
}

TEST_F(TemplateTest, RectanglesArePlacedInWords) {
  auto screen = Instantiate(Assets::Get<SceneObject>("Screen"));
  // The cast requires that the path leads to an object with a rectangle; Find itself gives a plain
  // transform.
  auto rect = [&](const char* path) {
    return static_cast<RectTransform*>(screen->transform().Find(path))->WorldRect();
  };
  // The screen is centred on the origin and spans -540 to 540 and -960 to 960, with y upwards. The
  // margin is left, bottom, right, top: x is -540 + 10, the width 1080 - 10 - 30 = 1040, and y is
  // 960 - 20 - 100 = 840.
  EXPECT_EQ(rect("Bar"), (Rect{-530, 840, 1040, 100}));
  EXPECT_EQ(rect("Middle"), (Rect{-150, -30, 300, 60}));
  // The new margin replaces that of Inset whole, while the anchor remains stretch: 20 less on the
  // left, nothing on the other sides.
  EXPECT_EQ(rect("Moved"), (Rect{-520, -960, 1060, 1920}));
  // Group has no "rect" of its own and takes the whole of its parent, which gives its button
  // something to be placed in.
  EXPECT_EQ(rect("Group"), (Rect{-540, -960, 1080, 1920}));
  // From the lower right corner: x is 540 - 10 - 200 = 330 and y is -960 + 10 = -950.
  EXPECT_EQ(rect("Group/Button"), (Rect{330, -950, 200, 80}));
}

}  // namespace engine
