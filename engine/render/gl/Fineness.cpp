#include "engine/render/gl/Fineness.h"

#include <algorithm>
#include <iterator>

namespace engine {

static constexpr int rows[] = {960, 800, 660};  // each a third fewer pixels

int Fineness::Rows() const { return rows[step_]; }

void Fineness::Note(double share) {
  constexpr int lateAtMost = 30, earlyAtLeast = 300;  // seldom, because it is seen
  constexpr double early = 0.55;                      // and in time still with half as many pixels more
  late_ = std::max(late_ + (share > 1 ? 1 : -1), 0);
  early_ = share < early ? early_ + 1 : 0;
  const int step = step_ + (late_ > lateAtMost) - (early_ > earlyAtLeast);
  if (step == step_) return;
  step_ = std::clamp(step, 0, int(std::size(rows)) - 1);
  late_ = early_ = 0;
}

}  // namespace engine
