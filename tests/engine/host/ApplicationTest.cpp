#include "engine/host/Application.h"

#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Wait.h"
#include "tests/driver/Driver.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

/// Holds on to everything that an end has to part: itself, handlers, tasks, statics.
class Clingy : public Component {
 public:
  inline static Static<Ref<Clingy>> latest;

 protected:
  void OnCreate() override {
    *latest = this;
    Application::Quitting().Subscribe<&Clingy::OnQuitting>(this);
    WaitForever().Forget();
  }
  void OnUpdate() override { Destroy(Instantiate(Ref<SceneObject>(&sceneObject()))); }

 private:
  Task<> WaitForever() {
    co_await Until([] { return false; });
  }
  void OnQuitting() { SceneObject::Make("Late")->Add<Clingy>(); }
  REFLECTED(Clingy);
};
REFLECT(Clingy) { BASE(Component); }

void StartAndEnd(int times) {
  Driver game;
  for (int i = 0; i < times; ++i) {
    ASSERT_EQ(Preferences::Whole("ends"), i);
    SceneObject::Make("Clingy")->Add<Clingy>();
    game.Frames(5);
    Preferences::SetWhole("ends", i + 1);
    game.End();
    game.Start();
  }
}

std::string stages;
template <char name>
void Note() {
  if (name == 'a') stages.clear();
  stages += name;
  EXPECT_TRUE(Application::IsMainThread());
}
const bool hooked = FrameLoop::On(LoadStage::AfterFirstScene, &Note<'e'>) &&
                    FrameLoop::On(LoadStage::BeforeFirstScene, &Note<'d'>) &&
                    FrameLoop::On(LoadStage::BeforeSplash, &Note<'c'>) &&
                    FrameLoop::On(LoadStage::CodeLoaded, &Note<'b'>) &&
                    FrameLoop::On(LoadStage::Registration, &Note<'a'>);

}  // namespace

TEST(Application, PassesItsStagesAroundTheFirstScene) {
  TemporaryFolder content;
  Files::Write(content.path / "Road.json", R"({ "objects": [{ "name": "Car" }] })");
  Driver game({.firstScene = "Road", .contentFolder = content.path});
  EXPECT_EQ(stages, "abcd");
  game.Frames(1);
  EXPECT_EQ(stages, "abcde");
  EXPECT_EQ(game.Find("Car").scene()->Name(), "Road");
}

TEST(Application, QuitsWhenTheFirstSceneIsMissing) {
  Driver game({.firstScene = "Nowhere"});
  EXPECT_EQ(Application::Run(), 1);
  EXPECT_TRUE(game.TakeLog().starts_with("the first scene: UnknownAddress")) << game.TakeLog();
}

TEST(Application, StartsAndEndsAgainAndAgain) { StartAndEnd(5); }
TEST(Application, LongStartsAndEndsAgainAndAgain) { StartAndEnd(50); }
