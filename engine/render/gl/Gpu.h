// What the graphics card holds of textures, meshes and shaders. Only this folder speaks OpenGL, and it keeps
// to what OpenGL ES 3.0 can do.
#pragma once

#include <epoxy/gl.h>

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Maths.h"

namespace engine {

class Mesh;
class RenderTexture;
class Shader;
class Texture;

/// The context that is current. What was made in an earlier one is forgotten, not deleted.
class Gpu {
 public:
  static void Open();   // with the context current; throws an Error when it can do too little
  static void Close();  // before the context goes
  static bool IsOpen();
  static int Generation();

  enum class Kind { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Program };
  /// Deletes it before the next picture, or never, if its context has gone. From any thread.
  static void Discard(Kind kind, GLuint id, int generation);
  static void EmptyTrash();
  /// Gives back what compiling shaders takes: 7 MB in software, which the next one makes anew in 2 ms.
  static void ReleaseCompiler();
};

/// What the card holds for one thing.
class GpuBytes {
 public:
  GpuBytes() = default;
  GpuBytes(const GpuBytes&) = delete;
  ~GpuBytes() { Set(0); }
  void Set(size_t bytes) { total_ += int64_t(bytes) - int64_t(std::exchange(bytes_, bytes)); }
  static int64_t Total() { return total_; }

 private:
  size_t bytes_ = 0;
  inline static std::atomic<int64_t> total_ = 0;  // things end on any thread
};

/// The first units are the engine's own; a material's textures follow.
enum TextureUnit { ShadowMapUnit, MirrorUnit, NoiseUnit, FirstMaterialUnit };

class GpuTexture {
 public:
  ~GpuTexture();
  /// Makes it or brings it up to date, and binds it.
  static void Bind(int unit, const Texture& texture);
  static void Bind(int unit, GLuint id);
  /// Takes in some of a large one, so that no frame has to wait for all of it. False while something is left.
  static bool TakePart(const Texture& texture);
  static GLuint FramebufferOf(const RenderTexture& texture);

 private:
  /// At most so many bytes, or its smaller copies. False while something is left.
  bool Update(const Texture& texture, size_t most);
  GLuint id_ = 0, framebuffer_ = 0;
  int width_ = 0, height_ = 0, generation_ = 0;
  bool lacksCopies_ = false;
  GpuBytes bytes_;
};

class GpuMesh {
 public:
  ~GpuMesh();
  static void Draw(const Mesh& mesh, int part);

 private:
  void Update(const Mesh& mesh);
  GLuint array_ = 0, buffers_[2]{};
  size_t vertexRoom_ = 0, indexRoom_ = 0;
  GLenum indexType_ = GL_UNSIGNED_SHORT;
  std::vector<std::pair<int, size_t>> parts_;  // number of indices, and where they begin
  uint32_t version_ = 0;
  int generation_ = 0;
  GpuBytes bytes_;
};

/// What the latest picture took.
struct DrawCount {
  int triangles = 0, calls = 0;
  int arrivals = 0;  // shaders and parts of textures that weren't ready
};
DrawCount& Drawn();

/// Where a shader's input lies in the buffer that is bound. Whole numbers are read as shares of their
/// largest.
void SetAttribute(int index, int size, GLenum type, size_t stride, size_t offset);

/// A linked pair of shaders.
class Program {
 public:
  Program() = default;
  /// Throws an Error with the compiler's message and the numbered text.
  Program(const std::string& name, const std::string& vertex, const std::string& pixel);
  ~Program();
  Program(Program&& other) noexcept { *this = std::move(other); }
  Program& operator=(Program&& other) noexcept;

  void Use() const { glUseProgram(id_); }
  explicit operator bool() const { return id_ && generation_ == Gpu::Generation(); }
  int Find(const char* name) const { return glGetUniformLocation(id_, name); }
  // Of the program in use; a place of -1 is ignored.
  void Set(const char* name, int value) const { glUniform1i(Find(name), value); }
  void Set(const char* name, float value) const { glUniform1f(Find(name), value); }
  void Set(const char* name, Vec2 v) const { glUniform2f(Find(name), v.x, v.y); }
  void Set(const char* name, Vec3 v) const { glUniform3f(Find(name), v.x, v.y, v.z); }
  void Set(const char* name, Vec4 v) const { glUniform4f(Find(name), v.x, v.y, v.z, v.w); }

 private:
  GLuint id_ = 0;
  int generation_ = 0;
};

/// The variants of a shader, each compiled when it is first drawn.
class GpuShader {
 public:
  // What the renderer chooses; a shader's own keywords follow.
  enum Flag : uint32_t {
    Shadowed = 1,
    Dissolving = 2,
    SpotLit = 4,
    PointLit = 8,    // by one
    PointsLit = 16,  // by up to four
    FirstKeyword = 32
  };
  struct Variant {
    uint32_t flags = 0;
    Program program;
    int triedIn = 0;  // generation: a faulty one is reported once, and left out
    int world = 0;    // the latest that needed it
    bool isOfWindows = false;
    int toWorld = -1, toScreen = -1, dissolve = -1;
    std::vector<int> places;  // of the shader's properties
  };
  /// For a window or for the world behind them. Null when it doesn't compile.
  static Variant* Get(const Shader& shader, uint32_t flags, bool isForWindow);
  /// What only earlier worlds needed goes: compiled by software, each variant takes a megabyte.
  static void EnterWorld();
  /// Leaves out the flags that make no difference to this shader.
  static uint32_t Understood(const Shader& shader, uint32_t flags);
  static uint32_t FlagOf(const Shader& shader, std::string_view keyword);  // 0 if it has none of that name
  static bool MovesByItself(const Shader& shader);

 private:
  static GpuShader& Of(const Shader& shader);
  static void Compile(const Shader& shader, Variant& variant);
  std::vector<std::unique_ptr<Variant>> variants_;
  int world_ = 0;  // the latest that drew with it
  uint32_t understood_ = 0;
  bool movesByItself_ = false;
};

}  // namespace engine
