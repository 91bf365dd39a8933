/*
 * Checks which objects are told when colliders begin and cease to touch, in what order, and with
 * what details. Ear components append what they hear to one shared string, and a test changes the
 * scene, runs some frames and compares that string with the expected text. Exact comparison also
 * catches reports that come twice or to the wrong object. The order within the string matters too:
 * in these tests the object made first is told first.
 */
#include "tests/engine/Running.h"
#include "tests/engine/physics/Yard.h"

using namespace yard;

/// "Car+Coin Coin+Car": who hears of whom; + begins, - ends, and solid contacts are written in brackets.
static std::string heard;
// Reading also empties the log, so a check sees just what came since the one before.
static std::string Heard() { return std::exchange(heard, {}); }

class Ear : public Component {
 public:
  Action<> onEnter;
  // Of the last contact.
  Vec3 velocity{0};
  float ownSpeed = 0;  // as its last step left it
  std::vector<ContactPoint> points;

 private:
  void Tell(const std::string& what) { heard += (heard.empty() ? "" : " ") + what; }
  // Runs on physics steps, apart from the contact callback, so speed_ still holds the speed from
  // before a hit when OnContactEnter copies it. Without a body it stays 0.
  void OnPhysicsStep() override {
    if (auto body = Get<RigidBody>()) speed_ = glm::length(body->Velocity());
  }
  // The report is written before onEnter runs, because that action may destroy this very object.
  void OnTriggerEnter(Collider& other) override { Tell(Name() + "+" + other.Name()), onEnter(); }
  void OnTriggerExit(Collider& other) override { Tell(Name() + "-" + other.Name()); }
  void OnContactEnter(const Contact& contact) override {
    Tell("[" + Name() + "+" + contact.object.Name() + "]");
    velocity = contact.relativeVelocity;
    ownSpeed = speed_;
    // Copied, since the test reads the points long after the callback has returned.
    points.assign(contact.points.begin(), contact.points.end());
    onEnter();
  }
  void OnContactExit(const Contact& contact) override {
    Tell("[" + Name() + "-" + contact.object.Name() + "]");
  }

  float speed_ = 0;
  REFLECTED(Ear);
};
REFLECT(Ear) { BASE(Component); }

class MeetingTest : public Running {
 protected:
  MeetingTest() {
    // The log is static and outlives a test, so leftovers from the previous one must go.
    heard.clear();
    Physics::SetGravity(Vec3(0));
  }
  /// A sphere that reports what it overlaps.
  Ref<SceneObject> MakeTrigger(std::string name, Vec3 position, float radius = 1, bool moves = false) {
    auto object = SceneObject::Make(std::move(name));
    object->transform().SetPosition(position);
    if (moves) object->Add<RigidBody>()->SetKinematic(true);
    auto sphere = object->Add<SphereCollider>();
    sphere->SetRadius(radius);
    sphere->SetTrigger(true);
    object->Add<Ear>();
    return object;
  }
};

TEST_F(MeetingTest, TwoTriggersReportEachOtherOnce) {
  auto coin = MakeTrigger("Coin", {0, 0, 0});
  auto car = MakeTrigger("Car", {5, 0, 0}, 1, true);
  Frames(3);
  EXPECT_EQ(Heard(), "");
  // Two radii of 1 reach 2 m, so a distance of 1.5 overlaps and 5 doesn't.
  car->transform().SetPosition({1.5f, 0, 0});
  Frames(3);
  EXPECT_EQ(Heard(), "Coin+Car Car+Coin");
  car->transform().SetPosition({5, 0, 0});
  Frames(3);
  EXPECT_EQ(Heard(), "Coin-Car Car-Coin");
}

TEST_F(MeetingTest, ATriggerThatGrowsReportsWhatItReaches) {
  auto coin = MakeTrigger("Coin", {4, 0, 0}, 0.5f);
  auto car = MakeTrigger("Car", {0, 0, 0}, 1, true);
  Frames(2);
  car->Get<SphereCollider>()->SetRadius(4);
  Frames(3);
  EXPECT_EQ(Heard(), "Coin+Car Car+Coin");
  car->Get<SphereCollider>()->SetRadius(1);
  Frames(3);
  EXPECT_EQ(Heard(), "Coin-Car Car-Coin");
}

/// Also when no physics step falls into the frame in between.
TEST_F(MeetingTest, ATriggerSwitchedOffAndOnReportsWhatStillOverlaps) {
  auto coin = MakeTrigger("Coin", {0, 0, 0});
  auto car = MakeTrigger("Car", {0, 0, 0}, 1, true);
  Frames(2);
  Heard();
  // Both rounds expect the same text: the end is reported before the new beginning, even if off
  // and on are noticed together.
  for (double between : {0.02, 0.001}) {
    car->Get<SphereCollider>()->SetEnabled(false);
    Frames(1, between);
    car->Get<SphereCollider>()->SetEnabled(true);
    Frames(1, 0.03);
    EXPECT_EQ(Heard(), "Coin-Car Car-Coin Coin+Car Car+Coin");
  }
}

TEST_F(MeetingTest, OnlyWhatMayMeetDoes) {
  // In the last case the coin becomes a child of the car, so the car's Ear also hears for the
  // coin's collider. That adds "Car-Car", the coin's collider leaving the car's own.
  struct {
    const char* what;
    void (*change)(SceneObject& car, SceneObject& coin);
    const char* hears = "Coin-Car Car-Coin";
  } cases[] = {
      {"neither has a body", [](SceneObject& car, SceneObject&) { DestroyNow(car.Get<RigidBody>()); }},
      {"their layers don't meet",
       [](SceneObject& car, SceneObject&) {
         car.SetLayer(1);
         Physics::SetLayersMeet(0, 1, false);
       }},
      {"they ignore each other",
       [](SceneObject& car, SceneObject& coin) {
         Physics::Ignore(*car.Get<Collider>(), *coin.Get<Collider>());
       }},
      {"both belong to one body",
       [](SceneObject& car, SceneObject& coin) { coin.transform().SetParent(&car.transform()); },
       "Coin-Car Car-Car Car-Coin"},
  };
  NameLayers({"Default", "Other"});
  for (const auto& [what, change, hears] : cases) {
    auto coin = MakeTrigger("Coin", {0, 0, 0});
    auto car = MakeTrigger("Car", {0, 0, 0}, 1, true);
    Frames(2);
    EXPECT_EQ(Heard(), "Coin+Car Car+Coin") << what;
    change(*car, *coin);
    Frames(2);
    EXPECT_EQ(Heard(), hears) << what;
    // Both must go before the next round, or its new pair would overlap them and add reports.
    DestroyNow(coin);
    DestroyNow(car);
  }
}

/// A coin disappears when it is taken, a mine destroys the car, and nobody hears from what is gone.
TEST_F(MeetingTest, CallbacksMaySwitchOffAndDestroyWhatTheyLike) {
  auto coin = MakeTrigger("Coin", {0, 0, 0});
  auto car = MakeTrigger("Car", {0, 0, 0}, 1, true);
  // The coin switches itself off while the beginning is being reported, yet the car still hears of
  // it. Later the car alone hears the end, as the coin is inactive.
  coin->Get<Ear>()->onEnter = {coin, [&] { coin->SetActive(false); }};
  Frames(1);
  EXPECT_EQ(Heard(), "Coin+Car Car+Coin");
  Frames(2);
  EXPECT_EQ(Heard(), "Car-Coin");

  auto mine = MakeTrigger("Mine", {0, 0, 0});
  auto other = MakeTrigger("Other", {0, 0, 0}, 1, true);
  Frames(1);
  Heard();
  auto bomb = MakeTrigger("Bomb", {0, 0, 0});
  // Car is older than Bomb and reports first. Then Bomb's action destroys three objects, itself
  // among them, so its meeting with Other goes unreported, and Mine hears no end from those that
  // are gone.
  bomb->Get<Ear>()->onEnter = {bomb, [&] {
                                 DestroyNow(car);
                                 DestroyNow(other);
                                 DestroyNow(bomb);
                               }};
  Frames(3);
  EXPECT_EQ(Heard(), "Car+Bomb Bomb+Car");
}

TEST_F(MeetingTest, BothSidesHearOfAContactWithItsPointsAndTheVelocityBefore) {
  auto wall = MakeBox("Wall", {0, 0, 10}, {4, 4, 1}, false);
  auto car = MakeBox("Car", {0, 0, 0});
  // The collider stands below the object that listens, as in a car.
  auto shell = SceneObject::Make("Shell", &car->transform());
  DestroyNow(car->Get<BoxCollider>());
  shell->Add<BoxCollider>();
  for (auto& one : {wall, car}) one->Add<Ear>();
  car->Get<RigidBody>()->SetVelocity({0, 0, 20});
  Frames(60);
  EXPECT_EQ(Heard(), "[Wall+Car] [Car+Wall]");
  // Each side sees it from its own place: the normal points from the other object towards the
  // listener, and the velocity is the other's minus its own. The wall gets 20 forward, the car 20
  // backward. A face flat on the wall touches with its 4 corners.
  for (auto& [one, normal] : {std::pair(wall, forward), {car, -forward}}) {
    auto listener = one->Get<Ear>();
    EXPECT_NEAR(glm::distance(listener->velocity, normal * 20.f), 0, 0.1f) << one->Name();
    ASSERT_EQ(listener->points.size(), 4u) << one->Name();
    for (const ContactPoint& point : listener->points) {
      EXPECT_NEAR(glm::distance(point.normal, normal), 0, 1e-3f) << one->Name();
      EXPECT_NEAR(point.position.z, 9.5f, 0.5f);
    }
  }
  EXPECT_NEAR(car->Get<Ear>()->ownSpeed, 20, 0.1f) << "the step before the callback knew nothing of the hit";
}
