/*
 * Pins down when components are created, enabled, updated and destroyed, and what happens when
 * callbacks interfere with that order. Tellers record their callbacks in one shared log; Told()
 * returns what was added since its last call, so each check covers only the actions after the
 * previous one. Frames() drives the loop, and a frame length of 0 runs updates without a physics
 * step. Hooks such as duringUpdate let a test act from inside a callback.
 */
#include "engine/scene/Callbacks.h"
#include "tests/engine/scene/Stage.h"

namespace engine {

REFLECT(Teller) { BASE(Component); }

using Life = Stage;

static Ref<Teller> Make(std::string name, Transform* parent = nullptr) {
  return SceneObject::Make(std::move(name), parent)->Add<Teller>();
}

TEST_F(Life, RunsTheCallbacksInTheOrderOfAFrame) {
  auto car = Make("Car");
  EXPECT_EQ(Told(), "Car.create Car.enable");
  Frames(1);
  EXPECT_EQ(Told(), "Car.start Car.step Car.update Car.late");
  car->SetEnabled(false);
  Frames(1);
  EXPECT_EQ(Told(), "Car.disable");
  car->sceneObject().SetActive(false);
  car->SetEnabled(true);
  // Enabling a component on an inactive object tells nothing; the enable follows once the object
  // is active as well.
  EXPECT_EQ(Told(), "");
  car->sceneObject().SetActive(true);
  Frames(1);
  EXPECT_EQ(Told(), "Car.enable Car.step Car.update Car.late");
  Application::SetPaused(true);
  Application::SetPaused(false);
  // Destroy waits for the end of the frame, so the component is still alive on the next line and
  // gets its update and late calls before it is disabled and destroyed.
  Destroy(car->Get<Teller>());
  EXPECT_TRUE(car);
  Frames(1, 0);
  EXPECT_EQ(Told(), "Car.pause Car.resume Car.update Car.late Car.disable Car.destroy");
  EXPECT_FALSE(car);
  EXPECT_THROW(car->transform(), DestroyedError);
}

TEST_F(Life, AnObjectIsCreatedWhenItIsFirstActiveInItsTree) {
  auto garage = SceneObject::Make("Garage");
  garage->SetActive(false);
  auto car = Make("Car", &garage->transform());
  auto wheel = Make("Wheel", &car->transform());
  // Disabled before its first activation, Wheel is still created but never enabled, which is why
  // its end below has a destroy without a disable.
  wheel->SetEnabled(false);
  EXPECT_EQ(Told(), "");
  garage->SetActive(true);
  EXPECT_EQ(Told(), "Car.create Car.enable Wheel.create");
  DestroyNow(garage);
  EXPECT_EQ(Told(), "Car.disable Car.destroy Wheel.destroy");
  EXPECT_FALSE(wheel);

  auto never = SceneObject::Make("Never");
  never->SetActive(false);
  // Never active, so never created, and therefore no destroy is told either.
  Make("Idle", &never->transform());
  DestroyNow(never);
  EXPECT_EQ(Told(), "");
}

TEST_F(Life, ACallbackMayUndoWhatIsJustHappening) {
  auto row = SceneObject::Make("Row");
  row->SetActive(false);
  auto first = Make("First", &row->transform());
  Make("Second", &row->transform());
  // Switching the row off inside First's enable stops the activation before it reaches Second,
  // which is created only by the later SetActive(true).
  first->duringEnable = {first, [&] { row->SetActive(false); }};
  row->SetActive(true);
  EXPECT_EQ(Told(), "First.create First.enable First.disable");
  EXPECT_FALSE(row->ActiveInTree());
  // Replaces the earlier hook, which would switch the row off again. First is now destroyed in the
  // middle of the walk over the row's children, and Second must still get its turn.
  first->duringEnable = {first, [&] { DestroyNow(Ref<SceneObject>(&first->sceneObject())); }};
  row->SetActive(true);
  EXPECT_EQ(Told(), "First.enable First.disable First.destroy Second.create Second.enable");
  EXPECT_EQ(row->transform().ChildCount(), 1);
}

TEST_F(Life, UpdatesRunInTheOrderOfCreationWhateverWasSwitchedOffMeanwhile) {
  std::vector<Ref<Teller>> cars;
  for (const char* name : {"A", "B", "C", "D"}) cars.push_back(Make(name));
  Frames(1, 0);
  // C goes before A, both here and when switched on again. If enabling appended to the update
  // list, the order would become B, D, C, A.
  for (int i : {2, 0}) cars[i]->SetEnabled(false);
  Frames(30, 0);
  for (int i : {2, 0}) cars[i]->SetEnabled(true);
  // Discards the calls collected so far, so that only the next frame is compared.
  Told();
  Frames(1, 0);
  EXPECT_EQ(Told(), "A.update B.update C.update D.update A.late B.late C.late D.late");
}

TEST_F(Life, WhatIsMadeDuringAnUpdateStartsAfterTheCallAndUpdatesInTheNextFrame) {
  auto maker = Make("Maker");
  Frames(1, 0);
  maker->duringUpdate = {maker, [&] { Make("Made"), maker->duringUpdate = nullptr; }};
  Told();
  Frames(1, 0);
  // Made is started within the same frame and joins its late calls, but its first update comes a
  // frame later.
  EXPECT_EQ(Told(), "Maker.update Made.create Made.enable Made.start Maker.late Made.late");
  Frames(1, 0);
  EXPECT_EQ(Told(), "Maker.update Made.update Maker.late Made.late");
}

TEST_F(Life, AnErrorIsLoggedWithItsComponentAndCostsNobodyATurn) {
  auto canvas = SceneObject::Make("Canvas");
  auto bad = Make("Bad", &canvas->transform());
  Make("Good");
  Frames(1, 0);
  bad->duringUpdate = {bad, [] { throw StateError("no fuel"); }};
  Told();
  Frames(1, 0);
  EXPECT_EQ(Told(), "Bad.update Good.update Bad.late Good.late");
  // The entry gives the object's path, the component type, the callback, and the error with its
  // message.
  EXPECT_EQ(TakeLog(), "Canvas/Bad: Teller.OnUpdate: StateError: no fuel\n");
}

TEST_F(Life, ADelayedDestructionWaitsInGameTime) {
  auto flash = SceneObject::Make("Flash");
  Destroy(flash, 0.5f);
  // Ten frames make 0.4 s, short of 0.5. The hundred at scale 0 add nothing, and the last four
  // bring the total to 0.56 s.
  Frames(10, 0.04);
  Time::SetScale(0);
  Frames(100, 0.04);
  EXPECT_TRUE(flash);
  Time::SetScale(1);
  Frames(4, 0.04);
  EXPECT_FALSE(flash);
}

/// Destroys itself after some frames, in one of the possible ways, and others with it.
class Firework : public Component {
 public:
  int frames = 0;
  Ref<SceneObject> next;

 protected:
  void OnUpdate() override {
    // Counts down one per update, so a value of 1 ends the object in its first update.
    if (--frames > 0) return;
    // Taken before anything is destroyed, because the last case still needs the object after this
    // component is gone.
    Ref<SceneObject> self(&sceneObject());
    switch (self->InstanceId() % 4) {
      case 0:
        return Destroy(self);
      case 1:
        return DestroyNow(self);
      case 2:
        // `next` may be empty, already destroyed, or an ancestor whose end takes this object
        // along; the Destroy after it must cope with that.
        DestroyNow(next);
        return Destroy(self);
      case 3:
        SceneObject::Make("Spark")->Add<Firework>()->frames = 3;
        return DestroyNow(Ref<Component>(this)), Destroy(self);
    }
  }
  void OnDestroy() override { next = nullptr; }
  REFLECTED(Firework);
};
REFLECT(Firework) { BASE(Component); }

TEST_F(Life, TenThousandObjectsDestroyEachOtherFromInsideTheirUpdates) {
  std::vector<Ref<Firework>> all;
  for (int i = 0; i < 10000; ++i) {
    // Every seventh object is a root; the others hang below an earlier one, for example 9 below 9
    // * 7 / 8 = 7.
    Transform* parent = i % 7 == 0 || all.empty() ? nullptr : &all[size_t(i) * 7 / 8]->transform();
    auto one = SceneObject::Make("Firework", parent)->Add<Firework>();
    // Gives 1 to 90 updates, so the 100 frames below leave ten for sparks made late.
    one->frames = 1 + i * 31 % 90;
    // Also an earlier object, and sometimes the parent itself: for i = 1 both are object 0.
    if (!all.empty()) one->next = Ref<SceneObject>(&all[size_t(i) / 2]->sceneObject());
    all.push_back(one);
  }
  Frames(100);
  EXPECT_TRUE(std::ranges::none_of(all, [](auto& one) { return bool(one); }));
  EXPECT_TRUE(Scene::Active().Roots().empty());
}

// Has no tie to Component, so finding a Truck through it tests the search by interface.
struct Honker {
  virtual ~Honker() = default;
  virtual int Honk() = 0;
};
/// The component is not its first base, and one callback comes from a class between.
class Truck : public Honker, public Teller {
 public:
  int Honk() override { return 3; }
  void OnTriggerEnter(Collider&) override { ++triggers; }
  int triggers = 0;
  REFLECTED(Truck);
};
REFLECT(Truck) { BASE(Teller); }

TEST_F(Life, ComponentsAreFoundByInterfaceAndCalledWhereverTheyOverride) {
  auto fleet = SceneObject::Make("Fleet");
  auto truck = SceneObject::Make("Truck", &fleet->transform())->Add<Truck>();
  EXPECT_EQ(fleet->GetInChildren<Honker>()->Honk(), 3);
  EXPECT_EQ(truck->GetInParents<Teller>(), truck);
  EXPECT_FALSE(truck->GetInParents<Firework>());
  Frames(1);
  EXPECT_EQ(Told(), "Truck.create Truck.enable Truck.start Truck.step Truck.update Truck.late");

  auto& collider = reinterpret_cast<Collider&>(*truck);  // only handed through
  // Trigger callbacks reach a disabled component too, as the count of 1 below shows.
  truck->SetEnabled(false);
  EXPECT_TRUE(Callbacks::HearsTrigger(truck->sceneObject(), Callbacks::Touch::Enter));
  // Truck overrides the callback for Enter but none for Stay, and the query tells the two apart.
  EXPECT_FALSE(Callbacks::HearsTrigger(truck->sceneObject(), Callbacks::Touch::Stay));
  Callbacks::RaiseTrigger(truck->sceneObject(), Callbacks::Touch::Enter, collider);
  EXPECT_EQ(truck->triggers, 1);

  truck->sceneObject().SetActive(false);
  EXPECT_FALSE(fleet->GetInChildren<Honker>());
  // Passing true includes what is switched off, which the plain searches pass over.
  EXPECT_TRUE(fleet->GetInChildren<Honker>(true));
  EXPECT_FALSE(Scene::FindFirst<Honker>());
}

TEST_F(Life, WhatIsMadeByAnEndEndsToo) {
  auto level = Scene::Make("Level");
  Scene::SetActive(*level);
  auto car = Make("Car");
  Ref<Teller> smoke;
  // Smoke is made while its scene is already being unloaded, and must not outlive it.
  car->duringDestroy = {car, [&] { smoke = Make("Smoke"); }};
  level->Unload();
  Frames(1, 0);
  EXPECT_FALSE(smoke);
  // The fields of a destroyed component can still be read through its Ref.
  EXPECT_EQ(smoke->duringDestroy, nullptr);
}

TEST_F(Life, AnUnloadedSceneTakesItsObjectsButThoseThatSurvive) {
  auto level = Scene::Make("Level");
  Scene::SetActive(*level);
  auto car = Make("Car"), music = Make("Music");
  music->sceneObject().KeepThroughLoads();
  level->Unload();
  Frames(1, 0);
  EXPECT_FALSE(car);
  EXPECT_TRUE(music);
  EXPECT_NE(&Scene::Active(), &*level);
  // Music is still found by a search although the scene it was made in is gone.
  EXPECT_EQ(Scene::FindFirst<Teller>(), music);
}

}  // namespace engine
