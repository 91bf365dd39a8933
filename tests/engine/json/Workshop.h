// What the tests of both serializers write and read.
#pragma once

#include "engine/core/Map.h"
#include "engine/core/Maths.h"
#include "engine/reflection/Type.h"

namespace Workshop {

using namespace engine;

// Gloss is 5 and not 1, so an enumerator's position can't pass for its number.
enum class EPaint { Matt, Gloss = 5 };

class Tool : public Object {
 public:
  int strength = 1;
  REFLECTED(Tool);
};
class Wrench : public Tool {
 public:
  std::string size = "M8";
  REFLECTED(Wrench);
};

struct Slot {
  std::string name;
  float price = 0;
  EPaint paint = EPaint::Gloss;
  Ref<Tool> tool;
  REFLECTED(Slot);
};

struct Bench {
  std::vector<Slot> slots;
  Slot spare{.name = "spare"};
  // Set from the start, unlike the tool of a slot, so tests meet both a filled and an unset
  // reference.
  Ref<Tool> favourite = New<Tool>();
  std::optional<int> limit;
  int64_t opened = 0;
  REFLECTED(Bench);
};

}  // namespace Workshop
