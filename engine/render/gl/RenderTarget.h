// Pictures that passes draw into and others read.
#pragma once

#include "engine/render/gl/Gpu.h"

namespace engine {

/// What is drawn into: a colour, sometimes a second one, sometimes a depth.
class RenderTarget {
 public:
  enum Parts { Color = 1, SecondColor = 2, Depth = 4 };
  RenderTarget(int width, int height, int parts);
  ~RenderTarget();
  void Use() const;  // with the whole of it as viewport

  int width, height;
  GLuint framebuffer = 0, color = 0, secondColor = 0, depth = 0;

 private:
  int generation_;
  GpuBytes bytes_;
};

}  // namespace engine
