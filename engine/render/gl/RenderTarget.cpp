/*
 * Makes a framebuffer with just the textures that its caller asks for, and gives them all up
 * together. The constructor attaches each empty texture and tells GL which outputs count; a part
 * left out keeps the name 0, which later steps test. It leaves the new framebuffer bound but the
 * viewport as it was, so Use has to come before drawing.
 */
#include "engine/render/gl/RenderTarget.h"

namespace engine {

static GLuint EmptyTexture(int width, int height, GLenum format, GLenum layout, GLenum type, GLenum filter) {
  GLuint id;
  glGenTextures(1, &id);
  GpuTexture::Bind(FirstMaterialUnit, id);  // the units below may be in use by the picture
  glTexImage2D(GL_TEXTURE_2D, 0, format, width, height, 0, layout, type, nullptr);
  for (GLenum name : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
    glTexParameteri(GL_TEXTURE_2D, name, filter);
  for (GLenum name : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
    glTexParameteri(GL_TEXTURE_2D, name, GL_CLAMP_TO_EDGE);
  return id;
}

RenderTarget::RenderTarget(int width, int height, int parts)
    : width(width), height(height), generation_(Gpu::Generation()) {
  glGenFramebuffers(1, &framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  auto attach = [&](GLenum place, GLuint texture) {
    glFramebufferTexture2D(GL_FRAMEBUFFER, place, GL_TEXTURE_2D, texture, 0);
    return texture;
  };
  auto colorTexture = [&] {
    return EmptyTexture(width, height, GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE, GL_LINEAR);
  };
  if (parts & Color) color = attach(GL_COLOR_ATTACHMENT0, colorTexture());
  if (parts & SecondColor) secondColor = attach(GL_COLOR_ATTACHMENT1, colorTexture());
  // The colour has to be made before this, since the depth takes its format and filter from
  // whether `color` is 0.
  if (parts & Depth) {
    // Without a colour it is a shadow map, which is compared and not read.
    depth = attach(GL_DEPTH_ATTACHMENT,
                   EmptyTexture(width, height, color ? GL_DEPTH_COMPONENT24 : GL_DEPTH_COMPONENT16,
                                GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, color ? GL_NEAREST : GL_LINEAR));
    // Acts on the depth texture because EmptyTexture leaves it bound.
    if (!color) glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  }
  // Without a first colour, GL_NONE holds its place, so that a shader's output 1 still lands in
  // the second.
  GLenum drawn[2] = {color ? GLenum(GL_COLOR_ATTACHMENT0) : GLenum(GL_NONE), GL_COLOR_ATTACHMENT1};
  glDrawBuffers(secondColor ? 2 : 1, drawn);
  if (!color) glReadBuffer(GL_NONE);
  const int pixel = (color ? 4 : 0) + (secondColor ? 4 : 0) + (depth ? (color ? 4 : 2) : 0);
  // 1280 x 720 with a colour and a depth is 921600 pixels of 4 + 4 bytes, 7372800 in all. The cast
  // comes first, so that the product is not worked out as an int.
  bytes_.Set(size_t(width) * height * pixel);
}

RenderTarget::~RenderTarget() {
  Gpu::Discard(Gpu::Kind::Framebuffer, framebuffer, generation_);
  for (GLuint texture : {color, secondColor, depth}) Gpu::Discard(Gpu::Kind::Texture, texture, generation_);
}

void RenderTarget::Use() const {
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glViewport(0, 0, width, height);
}

}  // namespace engine
