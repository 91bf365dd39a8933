// Gathers the quads of a painter and draws them at its end.
#pragma once

#include <algorithm>
#include <vector>

#include "engine/host/Window.h"
#include "engine/render/Painter.h"

namespace engine {

enum class Behind { Seen, Dimmed, Hidden };

class PainterRun {
 public:
  PainterRun(Window::Area area, bool intoTexture);

  /// What hangs on the screen.
  static PainterRun OfScreen(const Window::Area& area);
  /// How much of what lies behind it can be seen.
  Behind WhatLiesBehind() const {
    return coversAll_ ? Behind::Hidden : dimsAll_ ? Behind::Dimmed : Behind::Seen;
  }
  /// Nothing outside of it can be seen, as when a sheet comes in from a side.
  const Window::Area& Opening() const { return opening_; }
  /// False while it is nowhere, or something covers the screen above it.
  bool Shows(const Texture& texture) const {
    return std::ranges::find(batches_, &texture, &Batch::texture) != batches_.end();
  }
  /// Draws it into the framebuffer that is bound.
  void Finish();

 private:
  friend class Painter;
  struct Corner {
    Vec2 place, uv;
    uint8_t tint[4];  // times its alpha
  };
  struct Batch {
    const Texture* texture;
    Window::Area clip;
    bool isOpaque;    // needs no blending
    bool isExact;     // and no smoothing
    int from, count;  // corners
  };
  /// Nothing that came before is seen through it, or hardly anything.
  void Cover(Vec2 low, Vec2 high, bool isOpaque);
  Window::Area PixelsOf(Vec2 low, Vec2 high) const;
  /// The whole texture, a pixel of it on each of the picture.
  bool IsExact(const std::array<Vec2, 4>& corners, const std::array<Vec2, 4>& uv,
               const Texture& texture) const;

  const Window::Area area_;
  const bool intoTexture_;
  Vec2 size_;
  Window::Area clip_;
  std::vector<Corner> corners_;
  std::vector<Batch> batches_;
  bool coversAll_ = false;                 // the first quad does, and
  std::vector<Window::Area> seenOfFirst_;  // what the others leave of it
  bool dimsAll_ = false;
  Window::Area opening_;
};

}  // namespace engine
