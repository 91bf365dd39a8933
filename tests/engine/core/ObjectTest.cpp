#include "engine/core/Object.h"

#include <gtest/gtest.h>

using namespace engine;

struct Coin : Object {
  int worth = 5;
};

TEST(Object, ADestroyedObjectReadsAsUnsetButKeepsItsFields) {
  auto coin = New<Coin>();
  DestroyNow(*coin);
  EXPECT_FALSE(coin);
  EXPECT_EQ(coin->worth, 5);
  EXPECT_THROW(coin->RequireAlive(), DestroyedError);
}
