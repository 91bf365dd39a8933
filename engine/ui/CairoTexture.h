/*
 * Makes a texture and has Cairo draw into its pixels, directly where the rows of both agree, else
 * into a surface of Cairo's own that is copied afterwards.
 */
#pragma once

#include <cairo.h>

#include "engine/render/Texture.h"

namespace engine {

/// Lets Cairo draw right into a new texture: in colours, or only how opaque it is.
class CairoTexture final : public Texture {
 public:
  template <class F>
  static Ref<Texture> Draw(int width, int height, Format format, F draw) {
    auto texture = New<CairoTexture>(width, height, format);
    const cairo_format_t kind = format == Format::Alpha ? CAIRO_FORMAT_A8 : CAIRO_FORMAT_ARGB32;
    const int row = width * texture->BytesPerPixel(), stride = cairo_format_stride_for_width(kind, width);
    // Cairo pads rows to four bytes. At one byte a pixel, a width of 10 has rows of 10 but a
    // stride of 12 and is copied; a width of 12 is drawn in place.
    const bool isTight = stride == row;
    cairo_surface_t* surface =
        isTight ? cairo_image_surface_create_for_data(texture->pixels_.data(), kind, width, height, stride)
                : cairo_image_surface_create(kind, width, height);
    cairo_t* cairo = cairo_create(surface);
    draw(cairo);
    cairo_destroy(cairo);
    cairo_surface_flush(surface);
    if (!isTight) texture->SetPixels(0, 0, width, height, cairo_image_surface_get_data(surface), stride);
    cairo_surface_destroy(surface);
    return texture;
  }

  using Texture::Texture;
};

}  // namespace engine
