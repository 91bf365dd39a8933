/*
 * Compiles the built-in shaders in an OpenGL ES 3.0 context, in each combination of flags that
 * they tell apart, and paints one quad there. The test makes its own hidden window and context
 * with SDL instead of starting the application, and takes them down in the reverse order.
 */
#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "engine/render/Painter.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "engine/render/gl/Gpu.h"

namespace engine {
namespace {

TEST(PhoneTest, EveryShaderCompilesForOpenGlEs3) {
  SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0) << SDL_GetError();
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_Window* window = SDL_CreateWindow("phone", 0, 0, 8, 8, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
  SDL_GLContext context = SDL_GL_CreateContext(window);
  ASSERT_TRUE(context) << SDL_GetError();
  Gpu::Open();
  for (const std::string& name : Shader::BuiltInNames()) {
    auto shader = Shader::BuiltIn(name);
    // One bit for each keyword follows the bits below FirstKeyword; with two keywords the end is
    // four times FirstKeyword, and the loop covers all combinations under it.
    uint32_t end = uint32_t(GpuShader::FirstKeyword) << shader->Keywords().size();
    for (uint32_t flags = 0; flags < end; ++flags) {
      // A flag that the shader doesn't heed would give the same program again, so only
      // combinations that come back whole are compiled.
      if (GpuShader::Understood(*shader, flags) != flags) continue;
      ASSERT_TRUE(GpuShader::Get(*shader, flags, false)) << name << " with " << flags;
    }
  }
  auto paper = New<RenderTexture>(8, 8);
  Painter::Paint(*paper, {8, 8}, [](Painter& painter) { painter.Quad(Rect{0, 0, 8, 8}, {}); });
  // Must come before the context goes, since OpenGL objects can be deleted only while it is there.
  Gpu::Close();
  SDL_GL_DeleteContext(context);
  SDL_DestroyWindow(window);
  // The attributes are global to SDL; left as they are, a later window in this process would ask
  // for OpenGL ES too.
  SDL_GL_ResetAttributes();
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

}  // namespace
}  // namespace engine
