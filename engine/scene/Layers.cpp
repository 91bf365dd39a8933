/*
 * Keeps one table of layer names for the whole program, in which a layer's number is its index and
 * also its bit in a mask.
 */
#include "engine/scene/Layers.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/core/Static.h"

namespace engine {

static constexpr size_t most = 32;

struct Names {
  std::vector<std::string> list = std::vector<std::string>{"Default"};
};
static Static<Names> names;

void NameLayers(std::vector<std::string> list) {
  if (list.empty() || list.size() > most) throw ArgumentError("there are 1 to 32 layers");
  // Replaces the whole list, so a reference that LayerName gave before doesn't outlive this call.
  names->list = std::move(list);
}

int LayerByName(std::string_view name) {
  auto found = std::ranges::find(names->list, name);
  if (found == names->list.end()) throw KeyError("there is no layer " + std::string(name));
  return int(found - names->list.begin());
}

const std::string& LayerName(int layer) {
  if (layer < 0 || size_t(layer) >= names->list.size()) {
    throw RangeError("there is no layer " + std::to_string(layer));
  }
  return names->list[size_t(layer)];
}

uint32_t LayerMask(std::initializer_list<std::string_view> list) {
  uint32_t mask = 0;
  // Layers 0 and 3 give 1 | 8 = 9. With at most 32 names the shift stays below the mask's width.
  for (std::string_view name : list) mask |= 1u << LayerByName(name);
  return mask;
}

}  // namespace engine
