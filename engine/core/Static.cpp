#include "engine/core/Static.h"

#include <vector>

namespace engine {

namespace {
struct Used {
  void (*empty)(void*);
  void* owner;
};
}  // namespace

static std::vector<Used>& AllUsed() {
  static std::vector<Used> used;
  return used;
}

void detail::AtReset(void (*empty)(void*), void* owner) { AllUsed().push_back({empty, owner}); }

void ResetStatics() {
  while (!AllUsed().empty()) {  // what ends may use others again
    Used last = AllUsed().back();
    AllUsed().pop_back();
    last.empty(last.owner);
  }
}

}  // namespace engine
