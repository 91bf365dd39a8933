#pragma once

#include <cairo.h>

#include "engine/render/Texture.h"

namespace engine {

/// A texture of what was drawn, in colours or only in how opaque it is; the surface ends.
inline Ref<Texture> TextureOf(cairo_surface_t* surface) {
  cairo_surface_flush(surface);
  int width = cairo_image_surface_get_width(surface), height = cairo_image_surface_get_height(surface);
  const bool isPlain = cairo_image_surface_get_format(surface) == CAIRO_FORMAT_A8;
  auto texture = New<Texture>(width, height, isPlain ? Texture::Format::Alpha : Texture::Format::Cairo);
  texture->SetPixels(0, 0, width, height, cairo_image_surface_get_data(surface),
                     cairo_image_surface_get_stride(surface));
  cairo_surface_destroy(surface);
  return texture;
}

}  // namespace engine
