// Times the graphics card.
#pragma once

#include "engine/render/gl/Gpu.h"

namespace engine {

/// The card tells some frames later how long it worked.
class GpuClock {
 public:
  void Begin();
  void End();
  float Milliseconds() const { return milliseconds_; }  // 0: it hasn't told yet, or never does

 private:
  void TakeAnswers();
  static constexpr int most = 4;  // that are open at the same time
  GLuint queries_[most]{};
  int begun_ = 0, answered_ = 0, generation_ = 0;
  bool isTiming_ = false;
  float milliseconds_ = 0;
};

}  // namespace engine
