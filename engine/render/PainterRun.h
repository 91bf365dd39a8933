// Gathers the quads of a painter and draws them at its end.
#pragma once

#include <vector>

#include "engine/host/Window.h"
#include "engine/render/Painter.h"

namespace engine {

class PainterRun {
 public:
  PainterRun(Window::Area area, bool intoTexture);

  /// What hangs on the screen, on top of the framebuffer that is bound.
  static void PaintScreen(const Window::Area& area);

 private:
  friend class Painter;
  struct Corner {
    Vec2 place, uv;
    uint8_t tint[4];  // times its alpha
  };
  struct Batch {
    const Texture* texture;
    Window::Area clip;
    int from, count;  // corners
  };
  void Finish();

  const Window::Area area_;
  const bool intoTexture_;
  Vec2 size_;
  Window::Area clip_;
  std::vector<Corner> corners_;
  std::vector<Batch> batches_;
};

}  // namespace engine
