#include "engine/core/Object.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/core/Static.h"

using namespace engine;

namespace {

class Garage;  // a declaration is enough to hold, copy and compare references
struct Parking {
  Ref<Garage> garage;
  bool IsFree() const { return !garage; }
};

struct IPriced {  // knows nothing of Object
  virtual int Price() const = 0;

 protected:
  ~IPriced() = default;
};
struct INamed {
  virtual std::string Name() const = 0;

 protected:
  ~INamed() = default;
};
struct Coin : Object, IPriced, INamed {
  int worth = 5;
  int Price() const override { return worth; }
  std::string Name() const override { return "coin"; }
  void Spin() { RequireAlive(); }
};

TEST(Object, IsOneThroughAllItsInterfaces) {
  auto coin = New<Coin>();
  Ref<IPriced> priced = coin;
  Ref<INamed> named = As<INamed>(priced);
  INamed* plain = coin.operator->();
  EXPECT_TRUE(priced == named && priced == plain && named->Name() == "coin");
  EXPECT_FALSE(priced == New<Coin>());
  EXPECT_TRUE(Parking().IsFree());
}

TEST(Object, ADestroyedOneReadsAsUnsetButKeepsItsFields) {
  auto coin = New<Coin>();
  DestroyNow(*coin);
  EXPECT_TRUE(!coin && coin == nullptr);
  EXPECT_EQ(coin->worth, 5);
  EXPECT_THROW(coin->Spin(), DestroyedError);
  EXPECT_THROW(Ref<Coin>()->Spin(), NullReferenceError);
  EXPECT_THROW(*Ref<Coin>(), NullReferenceError);
}

TEST(Object, WeakReferencesAndTheCountsByClassNoticeItsEnd) {
  auto coin = New<Coin>();
  Weak<Object> watched = coin;
  Weak<IPriced> moved = std::exchange(coin, nullptr).operator->();
  EXPECT_FALSE(watched.Lock() || moved.Lock());
  coin = New<Coin>();
  watched = coin;
  EXPECT_TRUE(watched.Lock() == coin);
  EXPECT_EQ(LiveObjects(), std::vector<std::string>{"(anonymous namespace)::Coin: 1"});
  coin = nullptr;
  EXPECT_TRUE(LiveObjects().empty());
}

TEST(Object, ADestructorCannotBringItBack) {
  struct Ghost : Object {
    explicit Ghost(std::vector<Ref<Ghost>>& s) : seen(s) {}
    ~Ghost() override { seen.push_back(this); }
    std::vector<Ref<Ghost>>& seen;
  };
  std::vector<Ref<Ghost>> seen;
  New<Ghost>(seen);
  ASSERT_EQ(seen.size(), 1u);
  EXPECT_FALSE(seen[0]);
}

struct Hasty : Object {
  explicit Hasty(Ref<Object>* keeper) {
    if (keeper) *keeper = this;
    throw StateError("not today");
  }
};

TEST(Object, AConstructorMayThrowUnlessSomebodyHoldsTheObject) {
  EXPECT_THROW(New<Hasty>(nullptr), StateError);
  Ref<Object> keeper;
  EXPECT_DEATH(New<Hasty>(&keeper), "its constructor threw after handing out `this`(.|\n)*Hasty::Hasty");
}

TEST(Object, ReferencesAreCountedFromAllThreads) {
  auto coin = New<Coin>();
  Weak<Coin> watched = coin;
  {
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i) {
      threads.emplace_back([coin, watched] {
        for (int round = 0; round < 20'000; ++round) {
          Ref<Coin> copy = coin, locked = watched.Lock();
          EXPECT_TRUE(copy == locked);
        }
      });
    }
    coin = nullptr;
  }
  EXPECT_FALSE(watched.Lock());
}

struct Settings {
  int volume = 7;
};
Static<Settings> settings;
Static<std::string> ended;
struct Last {
  ~Last() { *ended += "last " + std::to_string(settings->volume); }
};
Static<Last> last;

TEST(Static, IsMadeAtFirstUseAndEmptiedInReverse) {
  ResetStatics();
  settings->volume = 3;
  (void)*last;
  ResetStatics();  // the last one still sees the others
  EXPECT_EQ(settings->volume, 7);
  EXPECT_EQ(*ended, "");
  ResetStatics();
}

}  // namespace
