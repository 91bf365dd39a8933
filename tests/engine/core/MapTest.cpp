/*
 * Checks a map that walks its entries in the order they were added and keeps each value at its
 * address until it is erased. A long random run is compared with a plain list that serves as the
 * model. Shorter tests cover copying and moving, missing keys, erasing by a condition, and values
 * that look at the map while they are destroyed.
 */
#include "engine/core/Map.h"

#include <gtest/gtest.h>

#include "engine/core/Random.h"

namespace engine {

TEST(Map, KeepsOrderAndPlacesThroughThousandsOfChanges) {
  Map<int, std::string> map;
  std::vector<std::pair<int, const std::string*>> expected;  // in order, with where each value stood at first
  Random random(11);
  for (int i = 0; i < 20'000; ++i) {
    int key = random.Range(0, 700) * 1024;  // alike in their low bits
    auto known = std::ranges::find(expected, key, &std::pair<int, const std::string*>::first);
    ASSERT_EQ(map.contains(key), known != expected.end());
    if (known != expected.end()) {
      ASSERT_EQ(&map.at(key), known->second);
      if (random.Chance(0.6f)) {
        EXPECT_EQ(map.erase(key), 1u);
        expected.erase(known);
      }
    } else {
      std::string& value = map[key] = std::to_string(key);
      // An erased key that returns goes to the end, and its new address is what later rounds
      // compare with.
      expected.emplace_back(key, &value);
    }
  }
  ASSERT_EQ(map.size(), expected.size());
  auto next = expected.begin();
  for (auto& [key, value] : map) {
    EXPECT_EQ(key, next->first);
    EXPECT_EQ(&value, next++->second);
    EXPECT_EQ(value, std::to_string(key));
  }
}

TEST(Map, IsAValue) {
  // The first value of a key stays, so the second b is ignored.
  Map<std::string, int> map{{"b", 1}, {"a", 2}, {"b", 3}};
  Map<std::string, int> copy = map;
  copy["b"] = 5;
  EXPECT_EQ(map.at("b"), 1);
  EXPECT_NE(copy, map);
  int* a = map.TryGet("a");
  Map<std::string, int> moved = std::move(map);
  // Moving hands over the entries themselves, so a pointer taken before it stays valid.
  EXPECT_EQ(moved.TryGet("a"), a);
  EXPECT_TRUE(map.empty());
  map["new"] = 1;  // a moved one can be used again
  // Equality ignores order: b was added before a in the original.
  EXPECT_EQ(moved, (Map<std::string, int>{{"a", 2}, {"b", 1}}));
}

TEST(Map, TellsAMissingKey) {
  const Map<std::string, int> map;
  EXPECT_EQ(map.TryGet("x"), nullptr);
  try {
    map.at("turbo");
    FAIL();
  } catch (const KeyError& error) {
    EXPECT_NE(error.Message().find("'turbo'"), std::string::npos);
  }
}

TEST(Map, ErasesWhileItIsWalked) {
  Map<int, int> map;
  for (int i = 0; i < 10; ++i) map[i] = i;
  EXPECT_EQ(erase_if(map, [](auto& pair) { return pair.second % 3 != 0; }), 6u);
  std::vector<int> left;
  for (auto& [key, value] : map) left.push_back(key);
  EXPECT_EQ(left, (std::vector<int>{0, 3, 6, 9}));
}

/// A value that looks at its map when it goes, as owners do that end with their last entry.
struct Leaving {
  Map<int, Leaving>* map = nullptr;
  ~Leaving() {
    // The entry must be out of the map before its value is destroyed, both in erase and in clear.
    if (map) EXPECT_FALSE(map->contains(1));
  }
};
TEST(Map, LetsValuesLookAtItWhileTheyGo) {
  Map<int, Leaving> map;
  map[1].map = &map;
  map.erase(1);
  map[1].map = &map;
  map.clear();
  EXPECT_TRUE(map.empty());
}

}  // namespace engine
