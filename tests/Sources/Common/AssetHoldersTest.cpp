/*
 * Checks the objects that hold loaded assets: one asset by address, a batch of them, and a copy
 * placed in the scene. The fixture waits for a load and turns its outcome into text, so success
 * and failure are compared alike. The tests concentrate on overlapping calls: a load during
 * another, a load after a failure, and a release before the copy is there.
 */
#include "Sources/Common/Resources/AddressableAssetInstantiator.h"
#include "Sources/Common/Resources/AddressableAssetLoaderById.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Sprite.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia::Velodash;

class AssetHoldersTest : public Running {
 protected:
  /// Waits for it. What has gone wrong, or nothing.
  template <class T>
  std::string FailureOf(const Task<T>& task) {
    WaitUntil([&] { return task.Done(); }, "the end of a load");
    task.Started()->seen = true;
    // The error's type name serves as the result, and an empty string stands for success.
    return task.Started()->error ? ErrorInfo(task.Started()->error).typeName : "";
  }
  std::string AddressOf(const Task<Ref<Sprite>>& load) {
    const std::string failure = FailureOf(load);
    // The value is read only when there is no error, since a failed load has none to give.
    return failure.empty() ? (*load.Started()->value)->Address() : failure;
  }
};

TEST_F(AssetHoldersTest, HoldOneAssetAtATime) {
  auto loader = New<AddressableAssetLoaderById<Sprite>>();
  const auto car = loader->LoadAssetAsync("UI/Art/icon-car");
  const int carsLoad = loader->LoadOpetationID();
  // Begun before the car has been waited for. Both tasks still finish with their own sprite, but
  // the loader's key is that of the later one.
  const auto wheel = loader->LoadAssetAsync("UI/Art/icon-tire");
  EXPECT_NE(loader->LoadOpetationID(), carsLoad) << "whoever asked for the car knows that it is old";
  EXPECT_EQ(AddressOf(car), "UI/Art/icon-car");
  EXPECT_EQ(AddressOf(wheel), "UI/Art/icon-tire");
  EXPECT_EQ(loader->AssetKey(), "UI/Art/icon-tire");
  EXPECT_EQ(AddressOf(loader->LoadAssetAsync("UI/Art/icon-tire")), "UI/Art/icon-tire");

  EXPECT_EQ(AddressOf(loader->LoadAssetAsync("UI/Art/nothing")), "UnknownAddress");
  EXPECT_EQ(AddressOf(loader->LoadAssetAsync("UI/Art/nothing")), "UnknownAddress") << "it is looked for anew";
  // Not waited for: the load right after it has to work all the same.
  loader->TryReleaseAssetAsync().Forget();
  EXPECT_EQ(AddressOf(loader->LoadAssetAsync("UI/Art/icon-car")), "UI/Art/icon-car");
}

TEST_F(AssetHoldersTest, AFailedBatchKeepsNobodyWaiting) {
  auto loader = New<AddressableAssetsLoaderById<Sprite>>();
  for (int i = 0; i < 2; ++i) {
    // One missing address fails the whole batch. It is asked for twice, as a second call must also
    // come to an end and not wait on what the first left behind.
    EXPECT_EQ(FailureOf(loader->LoadAssetsAsync({"UI/Art/icon-car", "UI/Art/nothing"})), "UnknownAddress");
  }
  const auto load = loader->LoadAssetsAsync({"UI/Art/icon-car", "UI/Art/icon-tire"});
  EXPECT_EQ(FailureOf(load), "");
  EXPECT_EQ(load.Started()->value->at("UI/Art/icon-tire")->Address(), "UI/Art/icon-tire");
  EXPECT_EQ(FailureOf(loader->TryReleaseAssetsAsync()), "");
}

TEST_F(AssetHoldersTest, ACopyThatIsNotWantedAnyMoreGoesAsSoonAsItIsThere) {
  auto parent = SceneObject::Make("Parent");
  auto copy = New<AddressableAssetInstantiator>(AssetAddress("Effects/Boosters/Shield"));
  const auto copies = [&] { return parent->transform().ChildCount(); };
  copy->Instantiate(&parent->transform()).Forget();
  // Asked for again before any frame has passed, while the first request is still open.
  copy->Instantiate(&parent->transform()).Forget();
  Frames(2);
  EXPECT_TRUE(copy->IsInstantiated());
  EXPECT_EQ(copies(), 1) << "one, however often it is asked for";
  copy->Release();
  Frames(1);
  EXPECT_EQ(copies(), 0);

  copy->Instantiate(&parent->transform()).Forget();
  // Released in the same frame as the request, so there is no copy yet to remove. The release is
  // remembered as a mark, and two frames later no child is left under the parent.
  copy->Release();
  EXPECT_TRUE(copy->IsMarkedForRelease());
  Frames(2);
  EXPECT_FALSE(copy->IsInstantiated());
  EXPECT_EQ(copies(), 0);
}
