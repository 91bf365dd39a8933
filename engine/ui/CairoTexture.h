#pragma once

#include <cairo.h>

#include "engine/render/Texture.h"

namespace engine {

/// A texture of what was drawn; the surface ends.
inline Ref<Texture> TextureOf(cairo_surface_t* surface) {
  cairo_surface_flush(surface);
  int width = cairo_image_surface_get_width(surface), height = cairo_image_surface_get_height(surface);
  Ref<Texture> texture = New<Texture>(width, height, Texture::Format::Cairo);
  texture->SetPixels(0, 0, width, height, cairo_image_surface_get_data(surface),
                     cairo_image_surface_get_stride(surface));
  cairo_surface_destroy(surface);
  return texture;
}

}  // namespace engine
