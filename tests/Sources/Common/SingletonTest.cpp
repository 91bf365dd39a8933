/*
 * Checks how the three kinds of single instance are made, found and lost. The plain one is made on
 * demand until it is disposed, the component one is found or made in the scene and removes
 * doubles, and the placed one is only looked up. Each test declares its expectations through the
 * static accessors, which share one state per type.
 */
#include "Sources/Common/Singleton/Singleton.h"

#include "Sources/Common/Singleton/MonoObjectWithStaticReference.h"
#include "Sources/Common/Singleton/MonoSingleton.h"
#include "engine/scene/Scene.h"
#include "tests/engine/Running.h"

using namespace engine;

class Changer : public Singleton<Changer> {};

class Conductor : public MonoSingleton<Conductor> {
  REFLECTED(Conductor);
};
REFLECT(Conductor) { BASE(Component); }

class Lonely : public MonoObjectWithStaticReference<Lonely> {
  REFLECTED(Lonely);
};
REFLECT(Lonely) { BASE(Component); }

using SingletonTest = Running;

TEST_F(SingletonTest, APlainOneIsNeverMadeAgainAfterItWasDisposed) {
  Ref<Changer> changer = Changer::Instance();
  EXPECT_EQ(changer, Changer::Instance());
  changer->Dispose();
  EXPECT_FALSE(Changer::IsInstanceExists());
  EXPECT_TRUE(Changer::IsDisposed());
  // After Dispose the accessor gives nothing and logs, rather than quietly making a second
  // instance.
  EXPECT_FALSE(Changer::Instance());
  EXPECT_EQ(TakeLog(), "Creating instance is forbidden after 'Dispose' was called\n");
}

TEST_F(SingletonTest, AComponentIsFoundOrMadeAndItsDoubleGoes) {
  Ref<Conductor> driver = Conductor::Instance();
  EXPECT_EQ(driver->Name(), "Conductor");
  EXPECT_EQ(driver, Conductor::Instance());
  Ref<SceneObject> other = SceneObject::Make("Other");
  other->Add<Conductor>();
  // The double is gone after a frame, together with its whole scene object, which is why the
  // reference to that object reads as empty.
  Frames(1);
  EXPECT_FALSE(other);
  EXPECT_EQ(driver, Conductor::Instance());
  EXPECT_EQ(TakeLog(),
            "MonoSingleton.OnCreate: duplicated existance of singletones: GO: Other Type: Conductor\n");
}

TEST_F(SingletonTest, APlacedOneIsNeverMadeAndNeverHandedOutDead) {
  EXPECT_FALSE(Lonely::Current());
  Ref<SceneObject> object = SceneObject::Make("Camera");
  Ref<Lonely> placed = object->Add<Lonely>();
  EXPECT_EQ(Lonely::Current(), placed);
  DestroyNow(object);
  EXPECT_FALSE(Lonely::HasCurrent());
  EXPECT_FALSE(Lonely::Current());
  // A later instance may take the place of a destroyed one.
  Ref<Lonely> next = SceneObject::Make("Next")->Add<Lonely>();
  EXPECT_EQ(Lonely::Current(), next);
}
