/*
 * Checks in which order the update layers run, which time step each gets, and what happens when
 * objects are added or removed during a pass. Small ticked objects append their name to one shared
 * story and may run an action of their own, through which the tests change the layers from inside
 * a tick. Reading the story empties it, so each expectation covers just the frames since the last
 * one.
 */
#include "Sources/Common/Update/UpdateLayersManager.h"

#include "Sources/Common/Update/UpdatesSystem.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia;

class UpdateLayersTest : public Running {
 protected:
  struct Ticked : Object, ::IUpdatable {
    Ticked(std::string& story, std::string name) : story(story), name(std::move(name)) {}
    bool CanBeRemovedFromUpdate() override { return mayGo; }
    void UpdateObject(float deltaTime) override {
      story += name + " ";
      step = deltaTime;
      during();
    }
    std::string& story;
    std::string name;
    Action<> during;
    bool mayGo = false;
    // A value no tick would give, so an object that was never ticked can be told from one ticked
    // with 0.
    float step = -1;
  };
  UpdateLayersTest() { UpdateLayersManager::Create(UpdatesSystem::Instance()); }
  Ref<Ticked> Add(EUpdateLayer layer, std::string name) {
    Ref<Ticked> ticked = New<Ticked>(story, std::move(name));
    AddToUpdate(layer, ticked);
    return ticked;
  }
  std::string Told() { return std::exchange(story, {}); }
  std::string story;
};

TEST_F(UpdateLayersTest, RunInOneOrderHoweverManyPhysicsStepsAFrameHas) {
  // Added from the last layer to the first, so the order seen can't come from the order of adding.
  for (int layer = 9; layer >= 0; --layer) Add(EUpdateLayer(layer), std::to_string(layer));
  Time::SetPhysicsStep(0.02f);
  // 0.001 s is less than a physics step of 0.02 s, so layers 6 and 7 are left out of this frame.
  Frames(1, 0.001);
  EXPECT_EQ(Told(), "0 1 2 3 4 5 8 9 ");
  Frames(1, 0.02);
  EXPECT_EQ(Told(), "6 7 0 1 2 3 4 5 8 9 ");
  // 0.06 s holds three steps: 6 and 7 run as a pair three times, before the other layers run once.
  Frames(1, 0.06);
  EXPECT_EQ(Told(), "6 7 6 7 6 7 0 1 2 3 4 5 8 9 ");
  UpdatesSystem::Instance()->Pause();
  Frames(1);
  EXPECT_EQ(Told(), "");
  UpdatesSystem::Instance()->Resume();
  UpdateLayersManager::Instance()->PauseLayer(EUpdateLayer::Gameplay);
  Frames(1, 0.001);
  EXPECT_EQ(Told(), "0 2 3 4 5 8 9 ");
}

TEST_F(UpdateLayersTest, ObjectsComeAndGoWhileTheyAreTicked) {
  Ref<Ticked> a = Add(EUpdateLayer::Common, "a"), b = Add(EUpdateLayer::Common, "b"),
              c = Add(EUpdateLayer::Common, "c");
  Ref<Ticked> late;
  a->during = {a, [&] {
                 RemoveFromUpdate(EUpdateLayer::Common, b);
                 RemoveFromUpdate(EUpdateLayer::Common, c);
                 AddToUpdate(EUpdateLayer::Common, c);
                 late = Add(EUpdateLayer::Common, "d");
                 // Clears itself, so the changes are made in the first frame only.
                 a->during = {};
               }};
  Frames(1);
  // b was removed before its turn. c, removed and added again, and the new d both wait for the
  // next pass, though the pass was still running.
  EXPECT_EQ(Told(), "a ");
  AddToUpdate(EUpdateLayer::Common, a);  // twice is once
  Frames(1);
  EXPECT_EQ(Told(), "a c d ");
  // An object that says it may go is dropped without being ticked in that pass, and taking the
  // word back later does not return it.
  c->mayGo = true;
  Frames(1);
  c->mayGo = false;
  Frames(1);
  EXPECT_EQ(Told(), "a d a d ");
}

TEST_F(UpdateLayersTest, PhysicsLayersSeeTheChangesOfTheStepBefore) {
  std::vector<Ref<Ticked>> layers;
  for (int layer = 0; layer < 10; ++layer) layers.push_back(Add(EUpdateLayer(layer), std::to_string(layer)));
  Ref<Ticked> physics = layers[6], latePhysics = layers[7], sounds = layers[5], late = layers[9];
  bool isThere = true;
  // Removes and adds layer 7's object by turns. A change takes effect within the same step: the
  // first step removes it, so only 6 runs, and the three steps of the last frame give 6 7, then 6,
  // then 6 7.
  physics->during = {physics, [&] {
                       (isThere ? RemoveFromUpdate : AddToUpdate)(EUpdateLayer::LatePhysics, latePhysics);
                       isThere = !isThere;
                     }};
  // Layer 9 runs last, so 0 still appears in the first frame and in none after it.
  late->during = {late, [&] { RemoveFromUpdate(EUpdateLayer::Common, layers[0]); }};
  // Adds itself on every tick but is in the unscaled layer once. Layer 8 comes after layer 5, so
  // the addition already counts in the same frame.
  sounds->during = {sounds, [&] { AddToUpdate(EUpdateLayer::UnscaledTime, sounds); }};
  Time::SetPhysicsStep(0.02f);
  Frames(1, 0.001);
  EXPECT_EQ(Told(), "0 1 2 3 4 5 8 5 9 ");
  Frames(1, 0.02);
  EXPECT_EQ(Told(), "6 1 2 3 4 5 8 5 9 ");
  Frames(1, 0.06);
  EXPECT_EQ(Told(), "6 7 6 6 7 1 2 3 4 5 8 5 9 ");
}

TEST_F(UpdateLayersTest, EachLayerHasItsOwnTime) {
  Ref<Ticked> common = Add(EUpdateLayer::Common, ""), physics = Add(EUpdateLayer::Physics, ""),
              unscaled = Add(EUpdateLayer::UnscaledTime, ""), late = Add(EUpdateLayer::LateUpdate, "");
  Time::SetPhysicsStep(0.02f);
  Time::SetScale(0.5f);
  Frames(1, 0.1);
  // Half of 0.1 for the scaled layers; physics gets its fixed step, and unscaled time the full
  // 0.1.
  EXPECT_FLOAT_EQ(common->step, 0.05f);
  EXPECT_FLOAT_EQ(physics->step, 0.02f);
  EXPECT_FLOAT_EQ(unscaled->step, 0.1f);
  EXPECT_FLOAT_EQ(late->step, 0.05f);
  Time::SetScale(0);
  Frames(1, 0.1);
  // At scale 0 the layer is still ticked, with a step of 0; otherwise the old 0.05 would remain.
  EXPECT_EQ(common->step, 0);
  EXPECT_FLOAT_EQ(unscaled->step, 0.1f);
}

TEST_F(UpdateLayersTest, ClearingDuringAPassEndsItAndKeepsWhatComesAfter) {
  Ref<Ticked> first = Add(EUpdateLayer::Common, "a"), second = Add(EUpdateLayer::Common, "b"), third;
  first->during = {first, [&] {
                     UpdateLayersManager::Instance()->ClearLayer(EUpdateLayer::Common);
                     third = Add(EUpdateLayer::Common, "c");
                   }};
  Frames(2);
  // b never gets its turn, as the clearing ends the pass. c was added after the clearing and so
  // survives it to run in the second frame.
  EXPECT_EQ(Told(), "a c ");
}
