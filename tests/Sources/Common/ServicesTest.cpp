// What loads, pools and asks over time.
#include "Sources/Common/HelpersAndExtensions/AsyncExtensions.h"
#include "Sources/Common/Network/NetworkReachabilityMonitor.h"
#include "Sources/Common/Pools/ObjectPool.h"
#include "Sources/Common/Resources/ResourcesLoader.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/Common/VFX/VFXManager.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Shader.h"
#include "engine/storage/Files.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia;
using Sources::Common::HelpersAndExtensions::AsyncExtensions;

// Writes a handful of effect and animator assets to a folder, starts the engine on it and checks
// the services on top by counting live objects after a given number of frames or seconds.
class ServicesTest : public Running {
 protected:
  // Content() is evaluated as the base's argument, so the assets are on disk before Running is
  // constructed.
  ServicesTest() : Running(Content()) { UpdateLayersManager::Create(UpdatesSystem::Instance()); }

  // The folder is static: one is shared by all tests of the process and must outlive the path
  // returned here. Each fixture writes the same files into it again.
  static std::string Content() {
    static TemporaryFolder folder;
    // Three particles that live 0.3 s, so a wait of one second is long enough for the effect to be
    // over.
    Files::Write(
        folder.path / "VFX/Sparks.json",
        R"({ "ParticleSystem": { "burst": 3, "duration": 0.1, "lifetime": [0.3, 0.3] }, "ParticlesVFX": {} })");
    // The child has its own, longer life of 1 s and does not start by itself, so it is seen only
    // if playing the parent starts it too.
    Files::Write(folder.path / "VFX/Blast.json", R"({ "ParticlesVFX": { "m_ParticleSystem": "@" },
        "ParticleSystem": { "burst": 3, "duration": 0.1, "lifetime": [0.3, 0.3] },
        "children": [{ "name": "Smoke",
            "ParticleSystem": { "playOnEnable": false, "burst": 2, "duration": 0.1, "lifetime": [1, 1] } }] })");
    Files::Write(folder.path / "VFX/Pieces.json",
                 R"({ "ParticleSystem": {}, "ObstacleDestructionVFX": {} })");
    Files::Write(folder.path / "VFX/Flash.json", R"({ "Animator": { "controller": "Flash" },
        "BaseAnimationVFX": { "m_Animator": "@", "animationToPlay": { "propertyName": "Flash" } } })");
    Files::Write(
        folder.path / "Flash.json",
        R"({ "AnimatorController": { "states": { "Idle": {}, "Flash": { "clip": "FlashClip" } } } })");
    // The event sits at 0.2, the very end of the clip, and is what tells the effect that it is
    // over.
    Files::Write(
        folder.path / "FlashClip.json",
        R"({ "Clip": { "length": 0.2, "events": [[0.2, "OnAnimationCompletedAnimatorCallback"]] } })");
    return folder.path;
  }
  Ref<Object> owner = New<Object>();
};

TEST_F(ServicesTest, EffectsArePlayedFromOnePoolOfTheirName) {
  Ref<VFX::VFXManager> effects = New<VFX::VFXManager>();
  // Both calls come before any frame has passed, so the second cannot reuse the first and two
  // objects are needed.
  Task<Ref<VFX::IVFXStopHandler>> first = effects->PlayEffect("Sparks", {1, 0, 0}, noTurn),
                                  second = effects->PlayEffect("Sparks", {2, 0, 0}, noTurn);
  Frames(3);
  std::vector<Ref<ParticleSystem>> made = Scene::FindAll<ParticleSystem>(true);
  ASSERT_EQ(made.size(), 2u);
  // Two bursts of 3 make 6; the sum is taken because the order of the found objects does not
  // matter.
  EXPECT_EQ(made[0]->ParticleCount() + made[1]->ParticleCount(), 6);
  Seconds(1);
  EXPECT_FALSE(made[0]->sceneObject().ActiveSelf());
  // Both objects are idle by now, so the third call takes one of them and the count, which
  // includes inactive objects, stays at 2.
  effects->PlayEffect("Sparks", {3, 0, 0}, noTurn).Forget();
  Frames(3);
  EXPECT_EQ(Scene::FindAll<ParticleSystem>(true).size(), 2u);

  // An unknown name ends in a log line with the path that was tried, not in an exception that
  // reaches the caller.
  effects->PlayEffect("None", {}, noTurn).Forget();
  Frames(3);
  EXPECT_NE(TakeLog().find("VFX/None"), std::string::npos);
}

TEST_F(ServicesTest, AnEffectStaysUntilItsLastPartHasEnded) {
  Ref<VFX::VFXManager> effects = New<VFX::VFXManager>();
  effects->PlayEffect("Blast", {}, noTurn).Forget();
  // At 0.6 s the parent's own particles (0.3 s) are gone while the child's two (1 s) still live.
  // At 1.2 s both have ended, and only then may the object be inactive.
  Seconds(0.6);
  Ref<ParticleSystem> blast = Scene::FindFirst<ParticleSystem>(true);
  EXPECT_EQ(blast->transform().Child(0).sceneObject().Get<ParticleSystem>()->ParticleCount(), 2);
  Seconds(0.6);
  EXPECT_FALSE(blast->sceneObject().ActiveSelf());
}

// Here the effect is instantiated directly and no manager plays it, so its end must not leave the
// object switched off: a plain Play after a second of rest has to show all three particles, the
// second time as well.
TEST_F(ServicesTest, AnEffectThatIsPartOfAGunIsSeenAtEachShot) {
  Ref<SceneObject> flash = Instantiate(Assets::Get<SceneObject>("VFX/Blast"));
  Ref<ParticleSystem> particles = flash->Get<ParticleSystem>();
  for (int shot = 0; shot < 2; ++shot) {
    Seconds(1);
    particles->Play();
    Frames(1);
    EXPECT_TRUE(flash->ActiveInTree());
    EXPECT_EQ(particles->ParticleCount(), 3);
  }
}

TEST_F(ServicesTest, AnAttachedEffectFollowsUntilItIsUsedAgain) {
  Ref<VFX::VFXManager> effects = New<VFX::VFXManager>();
  Ref<SceneObject> car = SceneObject::Make("Car");
  effects->PlayEffectAttached("Sparks", &car->transform(), {0, 1, 0}, noTurn).Forget();
  Frames(2);
  // The car moves after the effect was attached. The offset is kept, so (10, 0, 0) plus (0, 1, 0)
  // gives (10, 1, 0).
  car->transform().SetPosition({10, 0, 0});
  Frames(1);
  Ref<ParticleSystem> sparks = Scene::FindFirst<ParticleSystem>(true);
  EXPECT_EQ(sparks->transform().Position(), Vec3(10, 1, 0));
  Seconds(1);
  // The same particle system is taken from the pool again. Had it kept its tie to the car, it
  // would stand beside the car and not at (5, 5, 5).
  effects->PlayEffect("Sparks", {5, 5, 5}, noTurn).Forget();
  Frames(3);
  EXPECT_EQ(sparks->transform().Position(), Vec3(5, 5, 5));
}

TEST_F(ServicesTest, FlyingPiecesLookLikeWhatBroke) {
  Ref<VFX::VFXManager> effects = New<VFX::VFXManager>();
  Ref<Material> wood = New<Material>(Shader::BuiltIn("Unlit"));
  // The parameters overwrite what the asset says: the material, then 1.5 as size multiplier, then
  // 30 as speed, which without a turn points along z. The scale is passed apart from them and ends
  // up on the transform.
  effects
      ->PlayEffect("Pieces", {}, noTurn, Vec3(2),
                   New<VFX::ObstacleDestructionVFXParameters>(wood, 1.5f, 30.f))
      .Forget();
  Frames(2);
  Ref<ParticleSystem> pieces = Scene::FindFirst<ParticleSystem>(true);
  EXPECT_EQ(pieces->GetMaterial(), wood);
  EXPECT_EQ(pieces->StartSizeMultiplier(), 1.5f);
  EXPECT_EQ(pieces->velocity, Vec3(0, 0, 30));
  EXPECT_EQ(pieces->transform().LocalScale(), Vec3(2));
}

TEST_F(ServicesTest, AnAuthoredEffectIsFreeAtTheEndOfItsClip) {
  Ref<VFX::VFXManager> effects = New<VFX::VFXManager>();
  auto play = [&] {
    effects->PlayEffect("Flash", {}, noTurn).Forget();
    Frames(2);
  };
  // The second play starts while the first clip still runs, so a second object is made.
  play();
  play();
  EXPECT_EQ(Scene::FindAll<VFX::BaseAnimationVFX>().size(), 2u);
  // 0.3 s is past the event at 0.2 s for both, so neither is active any more.
  Seconds(0.3);
  EXPECT_EQ(Scene::FindAll<VFX::BaseAnimationVFX>().size(), 0u);
  play();
  EXPECT_EQ(Scene::FindAll<VFX::BaseAnimationVFX>().size(), 1u);
  // One active object out of two in all shows that the last play took a free one and did not make
  // a third.
  EXPECT_EQ(Scene::FindAll<VFX::BaseAnimationVFX>(true).size(), 2u);
}

TEST_F(ServicesTest, APoolPassesOverWhatIsBusyOrGone) {
  Ref<SceneObject> source = SceneObject::Make("Item");
  source->Add<PoolMonoBehaviour>();
  auto pool = New<ObjectPoolMono<PoolMonoBehaviour>>(source, nullptr, 0);
  // Nothing was given back in between, so the second request must not return the object that is
  // still active.
  Ref<PoolMonoBehaviour> a = pool->GetObjectFromPool(), b = pool->GetObjectFromPool();
  EXPECT_FALSE(a == b);
  // Deactivating an object is all it takes to give it back; there is no call for returning it.
  b->sceneObject().SetActive(false);
  EXPECT_EQ(pool->GetObjectFromPool(), b);
  // Destroys an object that the pool still lists. The next request has to step over the dead entry
  // and hand out another one.
  DestroyNow(Ref<SceneObject>(&b->sceneObject()));
  EXPECT_FALSE(pool->GetObjectFromPool() == b);
  int before = pool->Size();
  // The first argument is the size to reach, not the number to add: the pool grows by 2. It does
  // so over later frames, so after one frame the size is unchanged.
  pool->PreheatPoolDelayed(before + 2, 2, 2).Forget();
  Frames(1);
  EXPECT_EQ(pool->Size(), before);
  Frames(10);
  EXPECT_EQ(pool->Size(), before + 2);
}

// A pool manager of its own type, so that the static lookup by name has a class to be asked on.
class Splinters : public ObjectPoolManager<PoolMonoBehaviour> {
  REFLECTED(Splinters);
};
REFLECT(Splinters) {
  BASE(Component);
  FIELD(objectsInPoolData);
}

TEST_F(ServicesTest, AScenesPoolsAnswerByTheNamesOfTheirTemplates) {
  // Asked before any manager exists, the lookup answers with nothing and does not fail.
  EXPECT_FALSE(Splinters::GetObjectByName("Wood"));
  Ref<SceneObject> wood = SceneObject::Make("Wood"), pools = SceneObject::Make("Pools");
  wood->Add<PoolMonoBehaviour>();
  // The object is inactive while the component is added, so the component wakes only once its data
  // is set. Added to an active object, it would wake with an empty list.
  pools->SetActive(false);
  pools->Add<Splinters>()->objectsInPoolData = {{wood, 2}};
  pools->SetActive(true);
  // The template itself plus the two copies asked for make 3.
  EXPECT_EQ(Scene::FindAll<PoolMonoBehaviour>().size(), 3u);
  EXPECT_TRUE(Splinters::GetObjectByName("Wood"));
  EXPECT_FALSE(Splinters::GetObjectByName("Glass"));
}

TEST_F(ServicesTest, AFailedLoadIsReportedInPieces) {
  Task<Ref<SceneObject>> load = AsyncExtensions::AddressablesLoadAsync<SceneObject>("Nowhere", nullptr);
  Frames(3);
  // A failed load still completes its task, so whoever waits for it is not left hanging; the
  // reason is in the log.
  EXPECT_TRUE(load.Done());
  std::string log = TakeLog();
  EXPECT_NE(log.find("Failed to load Addressable asset\nkey: Nowhere\n"), log.npos);
  EXPECT_NE(log.find("[0] engine::UnknownAddress: "), log.npos);
  std::vector<size_t> pieces;
  auto note = [&](const std::string& piece) { pieces.push_back(piece.size()); };
  AsyncExtensions::LogChunked(std::string(3500, 'x'), note);
  AsyncExtensions::LogChunked(std::string(3501, 'x'), note);
  // 3500 characters fit in one piece and go out unchanged. One more splits the text, and each
  // piece then carries 10 extra characters: 3500 + 10 and 1 + 10.
  EXPECT_EQ(pieces, (std::vector<size_t>{3500, 3510, 11}));
}

TEST_F(ServicesTest, AResourceIsSharedAndAnAbandonedOneNeverAnswers) {
  using Velodash::ResourcesLoader;
  Ref<ResourcesLoader> loader = ResourcesLoader::Instance();
  std::string told;
  ResourcesLoader::Handler inner = {owner, [&](const auto& asset) { told += asset ? "i" : "-"; }};
  // Asks for the same resource again from inside its own callback, so the loader's bookkeeping
  // changes while it is telling its listeners.
  ResourcesLoader::Handler outer = {owner, [&](const auto& asset) {
                                      told += asset ? "o" : "-";
                                      loader->LoadResourceAsync("VFX/Sparks", inner);
                                    }};
  loader->LoadResourceAsync("VFX/Sparks", inner);
  // Drops the first request together with its handler. If that still answered, there would be a
  // second "i" in the text.
  loader->ClearLoadProcess("VFX/Sparks");
  loader->LoadResourceAsync("VFX/Sparks", outer);
  loader->CallActionThenAllResourcesLoaded({owner, [&] { told += "all"; }});
  Frames(3);
  // "o" comes from the outer handler, "i" from the request nested in it, and "all" last, since it
  // must wait for the nested request too.
  EXPECT_EQ(told, "oiall");
}

TEST_F(ServicesTest, TheNetworkIsLookedAtOnceAPass) {
  Ref<NetworkReachabilityMonitor> monitor = New<NetworkReachabilityMonitor>(EUpdateLayer::Common);
  std::string told;
  monitor->NetworkReachibilityStateChanged +=
      {owner, [&](Reachability now) { told += std::to_string(int(now)); }};
  // Copies the whole profile and changes the network alone, so the rest of the device stays as it
  // was.
  auto set = [](Reachability network) {
    DeviceProfile profile = Device::Profile();
    profile.network = network;
    Device::SetProfile(profile);
  };
  // Lets the monitor see the starting state first; that state is not reported as a change.
  Frames(1);
  set(Reachability::Carrier);
  Frames(2);
  monitor->Disable();
  // Disabling twice must do no harm. The loss of the network afterwards goes unreported, so the
  // text holds the one change to Carrier, even though two frames passed after it.
  monitor->Disable();
  set(Reachability::None);
  Frames(2);
  EXPECT_EQ(told, "1");
}
