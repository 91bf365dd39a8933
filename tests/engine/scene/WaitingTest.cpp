/*
 * Checks when the waiting code of a component ends. A routine goes with the activity of its
 * object, while a task ends through the Life() token that it hands to its wait. Both add words to
 * the shared story, and Told() empties it between the steps.
 */
#include "engine/tasks/Wait.h"
#include "tests/engine/scene/Stage.h"

using namespace engine;

namespace {

class Turret : public Component {
 public:
  Routine Fire() {
    while (true) {
      story += "fire ";
      co_await NextFrame();
    }
  }
  Task<> Reload() {
    story += "reload ";
    // The token ties the wait to the component; one frame is enough for the 0.02 seconds.
    co_await Delay(0.02, Life());
    story += "loaded ";
  }

 protected:
  void OnDisable() override { story += "disable "; }

 private:
  REFLECTED(Turret);
};
REFLECT(Turret) { BASE(Component); }

using Waiting = Stage;

TEST_F(Waiting, RoutinesEndWithTheActivityOfTheirObjectNotOfTheirComponent) {
  auto object = SceneObject::Make("Turret");
  auto turret = object->Add<Turret>();
  turret->Fire();
  turret->SetEnabled(false);
  Frames(1);
  // The last word comes from the frame after the component was disabled: its object is still
  // active.
  EXPECT_EQ(Told(), "fire disable fire ");
  object->SetActive(false);
  Frames(1);
  object->SetActive(true);
  Frames(1);
  EXPECT_EQ(Told(), "");
  // The component is still disabled, yet the routine starts. Destroying the component then ends
  // it.
  turret->Fire();
  DestroyNow(Ref<Component>(turret));
  Frames(1);
  EXPECT_EQ(Told(), "fire ");
}

TEST_F(Waiting, CodeAfterAWaitDoesNotRunOnADestroyedComponent) {
  auto object = SceneObject::Make("Turret");
  auto turret = object->Add<Turret>();
  turret->Reload().Forget();
  Frames(1);
  EXPECT_EQ(Told(), "reload loaded ");
  turret->Reload().Forget();
  DestroyNow(object);
  Frames(2);
  EXPECT_EQ(Told(), "reload disable ");
}

}  // namespace
