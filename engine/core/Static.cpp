#include "engine/core/Static.h"

#include <vector>

namespace engine {

static std::vector<std::function<void()>>& Used() {
  static std::vector<std::function<void()>> used;
  return used;
}

void detail::AtReset(std::function<void()> empty) { Used().push_back(std::move(empty)); }

void ResetStatics() {
  while (!Used().empty()) {  // what ends may use others again
    auto empty = std::move(Used().back());
    Used().pop_back();
    empty();
  }
}

}  // namespace engine
