#include "engine/core/Memory.h"

#include <gtest/gtest.h>

#include <cstring>
#include <thread>
#include <vector>

#include "engine/core/Random.h"

using namespace engine;

TEST(Memory, BlocksNeverOverlap) {
  struct Block {
    unsigned char* memory;
    size_t size;
    unsigned char mark;
  };
  Random chance(1);
  std::vector<Block> blocks;
  for (int i = 0; i < 20000; ++i) {
    if (blocks.size() < 100 || chance.Range(0, 2) == 0) {
      size_t size = size_t(chance.Range(0, i % 50 == 0 ? 20000 : 200));
      Block block{static_cast<unsigned char*>(TakeMemory(size)), size, (unsigned char)(i)};
      std::memset(block.memory, block.mark, size);
      blocks.push_back(block);
    } else {
      std::swap(blocks[size_t(chance.Range(0, int(blocks.size())))], blocks.back());
      const Block block = blocks.back();
      blocks.pop_back();
      for (size_t k = 0; k < block.size; ++k) ASSERT_EQ(block.memory[k], block.mark);
      if (i % 10 == 0) {
        std::thread([&] { GiveMemory(block.memory, block.size); }).join();
      } else {
        GiveMemory(block.memory, block.size);
      }
    }
  }
  for (const Block& block : blocks) GiveMemory(block.memory, block.size);
}
