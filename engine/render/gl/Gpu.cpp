/*
 * Owns the OpenGL objects behind textures, meshes and shaders, and brings them up to date when
 * they are used. Every object remembers the generation of the context it was made in; Open and
 * Close raise that number, so ids from an earlier context are neither used nor deleted in a later
 * one. Destructors only put ids into a locked list, and EmptyTrash deletes them where the context
 * is current. Textures and meshes compare sizes, changed rows or versions before they upload,
 * while shaders compile a variant for each set of flags when it is first asked for.
 */
#include "engine/render/gl/Gpu.h"

#include <mutex>

#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/render/Mesh.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

struct Discarded {
  Gpu::Kind kind;
  GLuint id;
  int generation;
};

// Older than any application and younger than none: ids of a context that has gone must never meet a new one.
std::atomic<int> generation{0};
bool open = false;
std::mutex trashLock;
std::vector<Discarded> trash;

Static<DrawCount> drawn;

const char* const frameText =
#include "engine/render/shaders/Frame.glsl"
    ;
const char* const vertexText =
#include "engine/render/shaders/Vertex.glsl"
    ;
const char* const pixelText =
#include "engine/render/shaders/Pixel.glsl"
    ;

// Counts from 1 over the whole source, the added head and defines included, so that the line
// numbers in a compiler's message can be found.
std::string Numbered(const std::string& text) {
  std::istringstream lines(text);
  std::string line, result;
  for (int i = 1; std::getline(lines, line); ++i) result += std::to_string(i) + ": " + line + "\n";
  return result;
}

}  // namespace

void Gpu::Open() {
  bool desktop = epoxy_is_desktop_gl();
  // The version comes as ten times the major number plus the minor: 33 is 3.3.
  if (epoxy_gl_version() < (desktop ? 33 : 30)) {
    throw Error("The picture needs OpenGL 3.3 or OpenGL ES 3.0; here is " +
                std::to_string(epoxy_gl_version() / 10) + "." + std::to_string(epoxy_gl_version() % 10) +
                ".");
  }
  ++generation;
  open = true;
}

void Gpu::Close() {
  // First, because it deletes only while the context counts as open and the generation still fits.
  EmptyTrash();
  open = false;
  ++generation;
}

bool Gpu::IsOpen() { return open; }
int Gpu::Generation() { return generation; }

// Calls no OpenGL, so an owner may be destroyed on a thread without a context. Id 0 stands for
// nothing made, and ids of an earlier context went with it.
void Gpu::Discard(Kind kind, GLuint id, int made) {
  if (!id || made != generation) return;
  std::lock_guard lock(trashLock);
  trash.push_back({kind, id, made});
}

void Gpu::EmptyTrash() {
  std::lock_guard lock(trashLock);
  for (const Discarded& old : trash) {
    // Asked again here, since the context may have changed after the id was put in. Such entries
    // are dropped without a call.
    if (!open || old.generation != generation) continue;
    switch (old.kind) {
      case Kind::Texture:
        glDeleteTextures(1, &old.id);
        break;
      case Kind::Buffer:
        glDeleteBuffers(1, &old.id);
        break;
      case Kind::VertexArray:
        glDeleteVertexArrays(1, &old.id);
        break;
      case Kind::Framebuffer:
        glDeleteFramebuffers(1, &old.id);
        break;
      case Kind::Renderbuffer:
        glDeleteRenderbuffers(1, &old.id);
        break;
      case Kind::Program:
        glDeleteProgram(old.id);
        break;
    }
  }
  trash.clear();
}

void Gpu::ReleaseCompiler() {
  // Desktop OpenGL has this function only with that extension, while OpenGL ES has it from 2.0 on.
  if (!epoxy_is_desktop_gl() || epoxy_has_gl_extension("GL_ARB_ES2_compatibility")) glReleaseShaderCompiler();
}

DrawCount& Drawn() { return *drawn; }

// ---- Textures ----

GpuTexture::~GpuTexture() {
  Gpu::Discard(Gpu::Kind::Texture, id_, generation_);
  Gpu::Discard(Gpu::Kind::Framebuffer, framebuffer_, generation_);
}

void GpuTexture::Bind(int unit, GLuint id) {
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, id);
}

void GpuTexture::Bind(int unit, const Texture& texture) {
  if (!texture.gpu_) texture.gpu_ = std::make_unique<GpuTexture>();
  glActiveTexture(GL_TEXTURE0 + unit);
  // Without a limit, so that all of it has arrived before something is drawn with it.
  texture.gpu_->Update(texture, SIZE_MAX);
}

// Uploads a limited share and returns true once nothing is left, so it is to be called again until
// then. A texture of 1024 × 1024 pixels with four bytes each sends 256 rows a call and is there
// after four; smaller copies take a fifth. It replaces what was bound to the first material unit.
bool GpuTexture::TakePart(const Texture& texture) {
  constexpr size_t most = 1 << 20;  // about a millisecond
  if (!texture.gpu_) texture.gpu_ = std::make_unique<GpuTexture>();
  glActiveTexture(GL_TEXTURE0 + FirstMaterialUnit);
  return texture.gpu_->Update(texture, most);
}

/// Half as wide and high.
static std::vector<uint8_t> Halved(std::span<const uint8_t> pixels, int width, int height, int channels) {
  // An odd last column or row is left out: of 5 columns, 0 to 3 make two and the fifth is dropped.
  // A side of 1 stays 1, and its pixels count twice below.
  int halfWidth = std::max(width / 2, 1), halfHeight = std::max(height / 2, 1);
  std::vector<uint8_t> half(size_t(halfWidth) * halfHeight * channels);
  uint8_t* to = half.data();
  for (int y = 0; y < halfHeight; ++y) {
    const uint8_t* upper = pixels.data() + size_t(2 * y) * width * channels;
    const uint8_t* lower = 2 * y + 1 < height ? upper + size_t(width) * channels : upper;
    for (int x = 0; x < halfWidth; ++x) {
      int left = 2 * x * channels, right = 2 * x + 1 < width ? left + channels : left;
      for (int i = 0; i < channels; ++i) {
        // The added 2 rounds to the nearest: a sum of 43 gives 11, where plain division would give
        // 10.
        int sum = upper[left + i] + upper[right + i] + lower[left + i] + lower[right + i];
        *to++ = uint8_t((sum + 2) / 4);
      }
    }
  }
  return half;
}

/// Smaller and smaller copies. Some drivers compile shaders to make them, which takes them several frames.
static void SetSmallerCopies(const Texture& texture, GLint format, GLenum layout) {
  int width = texture.Width(), height = texture.Height();
  std::vector<uint8_t> copy;
  std::span<const uint8_t> pixels = texture.Pixels();
  // Goes on until both sides are 1, as the card expects of a full set: 8 × 2 is followed by 4 × 1,
  // 2 × 1 and 1 × 1.
  for (int level = 1; width > 1 || height > 1; ++level) {
    copy = Halved(pixels, width, height, texture.BytesPerPixel());
    width = std::max(width / 2, 1), height = std::max(height / 2, 1);
    glTexImage2D(GL_TEXTURE_2D, level, format, width, height, 0, layout, GL_UNSIGNED_BYTE, copy.data());
    // The span looks into the copy itself. That works because Halved has finished reading before
    // its result replaces the copy.
    pixels = copy;
  }
}

// Brings the card's texture up to date, sending at most about the given number of bytes but at
// least one row, and leaves it bound. False means that work is left; the changed rows and the
// lacking copies remember where the next call goes on.
bool GpuTexture::Update(const Texture& texture, size_t most) {
  bool isNew = !id_ || generation_ != Gpu::Generation();
  if (isNew) {
    glGenTextures(1, &id_);
    // The old framebuffer belonged to the lost context; 0 lets FramebufferOf make a new one.
    framebuffer_ = 0;
    generation_ = Gpu::Generation();
  }
  glBindTexture(GL_TEXTURE_2D, id_);
  bool resized = isNew || width_ != texture.width_ || height_ != texture.height_;
  if (!resized && !texture.settingsChanged_ && !lacksCopies_ && texture.changedFrom_ >= texture.changedTo_)
    return true;
  ++Drawn().arrivals;

  // Having no pixels counts as drawn into, which is also true of a final texture that has given
  // them up.
  bool alpha = texture.format_ == Texture::Format::Alpha, drawnInto = texture.pixels_.empty();
  GLenum layout = alpha ? GL_RED : GL_RGBA;
  GLint format = alpha ? GL_R8 : GL_RGBA8;
  // Rows follow each other without padding. With the default of 4, an Alpha texture 3 pixels wide
  // would be read with a gap after each row.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  // Before the pixels: by these, software lays out memory, which it would else do twice.
  if (isNew || texture.settingsChanged_) {
    lacksCopies_ = texture.shrinks_;
    auto set = [](GLenum name, GLint value) { glTexParameteri(GL_TEXTURE_2D, name, value); };
    set(GL_TEXTURE_MIN_FILTER, texture.shrinks_  ? GL_LINEAR_MIPMAP_NEAREST
                               : texture.smooth_ ? GL_LINEAR
                                                 : GL_NEAREST);
    set(GL_TEXTURE_MAX_LEVEL, texture.shrinks_ ? 1000 : 0);
    set(GL_TEXTURE_MAG_FILTER, texture.smooth_ ? GL_LINEAR : GL_NEAREST);
    // In the order of Texture::Wrap, whose value is the index.
    static const GLint wraps[] = {GL_CLAMP_TO_EDGE, GL_REPEAT, GL_MIRRORED_REPEAT};
    set(GL_TEXTURE_WRAP_S, wraps[int(texture.wrap_)]);
    set(GL_TEXTURE_WRAP_T, wraps[int(texture.wrap_)]);
    // The single byte is read for all four channels, so white comes out multiplied by its alpha.
    // Cairo's words lie in memory as blue, green, red, alpha on little-endian machines, so there
    // red and blue change places.
    if (alpha) {
      for (GLenum channel :
           {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
        set(channel, GL_RED);
    } else if (texture.format_ == Texture::Format::Cairo) {
      set(GL_TEXTURE_SWIZZLE_R, GL_BLUE);
      set(GL_TEXTURE_SWIZZLE_B, GL_RED);
    }
  }
  texture.settingsChanged_ = false;
  const size_t row = size_t(texture.width_) * texture.BytesPerPixel();
  if (resized) {
    width_ = texture.width_, height_ = texture.height_;
    const bool isWhole = drawnInto || row * height_ <= most;
    // Too large a texture only gets its room here, and its rows follow in parts. A side of 0 is
    // made 1, so that there is an image at all.
    glTexImage2D(GL_TEXTURE_2D, 0, format, std::max(width_, 1), std::max(height_, 1), 0, layout,
                 GL_UNSIGNED_BYTE, drawnInto || !isWhole ? nullptr : texture.pixels_.data());
    texture.changedFrom_ = 0, texture.changedTo_ = isWhole ? 0 : height_;
    bytes_.Set(texture.GpuSize());
    lacksCopies_ = texture.shrinks_;
  }
  if (!drawnInto && texture.changedFrom_ < texture.changedTo_) {
    // At least one row, so that each call gets further, and never more than are left. The row
    // can't be 0 bytes long here, because a texture without width has no pixels and counts as
    // drawn into.
    const int rows = int(std::clamp<size_t>(most / row, 1, texture.changedTo_ - texture.changedFrom_));
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, texture.changedFrom_, width_, rows, layout, GL_UNSIGNED_BYTE,
                    texture.pixels_.data() + texture.changedFrom_ * row);
    texture.changedFrom_ += rows;
    lacksCopies_ = texture.shrinks_;
    // Copies of a large texture wait for a call of their own, so that they don't add to the time
    // of the last rows.
    if (texture.changedFrom_ < texture.changedTo_ || (lacksCopies_ && row * height_ > most)) return false;
  }
  if (std::exchange(lacksCopies_, false)) {
    // Without pixels in memory only the card can make the copies.
    if (drawnInto)
      glGenerateMipmap(GL_TEXTURE_2D);
    else
      SetSmallerCopies(texture, format, layout);
  }
  texture.changedFrom_ = texture.changedTo_ = 0;
  if (!texture.isFinal_ || drawnInto) return true;
  texture.IsOpaque();                        // while it can be told
  texture.pixels_ = std::vector<uint8_t>();  // {} would keep the room
  return true;
}

// For a caller about to draw into the texture: the fingerprint is forgotten, and the raised change
// count alters the fingerprint of any picture that shows it. The framebuffer is bound here only
// when it is new, so the caller must bind it.
GLuint GpuTexture::FramebufferOf(const RenderTexture& texture) {
  // Comes first, because it makes the texture's id and clears a framebuffer of an earlier context.
  Bind(FirstMaterialUnit, texture);
  GpuTexture& gpu = *texture.Gpu();
  texture.fingerprint_ = 0;
  ++texture.changes_;
  if (!gpu.framebuffer_) {
    glGenFramebuffers(1, &gpu.framebuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, gpu.framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, gpu.id_, 0);
  }
  return gpu.framebuffer_;
}

// ---- Meshes ----

void SetAttribute(int index, int size, GLenum type, size_t stride, size_t offset) {
  // Whole numbers are scaled to fractions, so an unsigned byte of 255 arrives as 1. The offset
  // counts from the start of the buffer bound to GL_ARRAY_BUFFER.
  glVertexAttribPointer(index, size, type, type != GL_FLOAT, GLsizei(stride),
                        reinterpret_cast<void*>(offset));
  glEnableVertexAttribArray(index);
}

GpuMesh::~GpuMesh() {
  Gpu::Discard(Gpu::Kind::VertexArray, array_, generation_);
  for (GLuint buffer : buffers_) Gpu::Discard(Gpu::Kind::Buffer, buffer, generation_);
}

void GpuMesh::Draw(const Mesh& mesh, int part) {
  if (!mesh.gpu_) mesh.gpu_ = std::make_unique<GpuMesh>();
  GpuMesh& gpu = *mesh.gpu_;
  // Vertices and indices are uploaded again only after a new version of the mesh or in a new
  // context.
  if (gpu.version_ != mesh.version_ || gpu.generation_ != Gpu::Generation()) gpu.Update(mesh);
  auto [count, start] = gpu.parts_[part];
  if (!count) return;
  glBindVertexArray(gpu.array_);
  glDrawElements(GL_TRIANGLES, count, gpu.indexType_, reinterpret_cast<void*>(start));
  Drawn().triangles += count / 3;
  Drawn().calls++;
}

void GpuMesh::Update(const Mesh& mesh) {
  if (generation_ != Gpu::Generation()) {
    generation_ = Gpu::Generation();
    // No room means that the new buffers get their storage at the first upload. The vertex array
    // keeps the attributes and the index buffer, so they are set only once per context.
    vertexRoom_ = indexRoom_ = 0;
    glGenVertexArrays(1, &array_);
    glGenBuffers(2, buffers_);
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
    SetAttribute(0, 3, GL_FLOAT, sizeof(Vertex), offsetof(Vertex, position));
    SetAttribute(1, 4, GL_BYTE, sizeof(Vertex), offsetof(Vertex, normal));
    SetAttribute(2, 4, GL_UNSIGNED_BYTE, sizeof(Vertex), offsetof(Vertex, color));
    SetAttribute(3, 4, GL_UNSIGNED_BYTE, sizeof(Vertex), offsetof(Vertex, material));
    SetAttribute(4, 2, GL_FLOAT, sizeof(Vertex), offsetof(Vertex, uv));
  }
  version_ = mesh.version_;
  // Bound before the indices are uploaded, since the binding of the index buffer belongs to the
  // vertex array.
  glBindVertexArray(array_);
  glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);

  // With 65536 vertices the highest index is 65535, which just fits into two bytes.
  bool small = mesh.vertices_.size() <= 65536;
  indexType_ = small ? GL_UNSIGNED_SHORT : GL_UNSIGNED_INT;
  size_t indexSize = small ? 2 : 4, count = 0;
  parts_.clear();
  for (const auto& part : mesh.parts_) {
    // The start is in bytes: after a part of 6 short indices the next begins at 12.
    parts_.push_back({int(part.size()), count * indexSize});
    count += part.size();
  }
  // Meshes that change each frame keep their buffers.
  auto upload = [](GLenum target, size_t& room, size_t bytes, const void* data) {
    // Room that exists already but is too small shows that the mesh changes, so the larger buffer
    // is asked for as a dynamic one. After 100 bytes, 80 reuse the buffer and 120 replace it; what
    // remains behind the 80 is out of reach of the parts.
    if (bytes > room) {
      glBufferData(target, bytes, data, room ? GL_DYNAMIC_DRAW : GL_STATIC_DRAW);
      room = bytes;
    } else if (bytes) {
      glBufferSubData(target, 0, bytes, data);
    }
  };
  upload(GL_ARRAY_BUFFER, vertexRoom_, mesh.vertices_.size() * sizeof(Vertex), mesh.vertices_.data());
  std::vector<uint8_t> indices(count * indexSize);
  size_t at = 0;
  for (const auto& part : mesh.parts_) {
    for (uint32_t index : part) {
      if (small) {
        uint16_t half = uint16_t(index);
        std::memcpy(&indices[at], &half, 2);
      } else {
        std::memcpy(&indices[at], &index, 4);
      }
      at += indexSize;
    }
  }
  upload(GL_ELEMENT_ARRAY_BUFFER, indexRoom_, indices.size(), indices.data());
  bytes_.Set(vertexRoom_ + indexRoom_);
  // The counts in parts_ are the card's own, so Draw still works after the mesh has let its data
  // go.
  if (!mesh.isFinal_) return;
  mesh.vertices_ = std::vector<Vertex>();  // {} would keep the room
  for (auto& part : mesh.parts_) part = std::vector<uint32_t>();
}

// ---- Programs ----

Program::Program(const std::string& name, const std::string& vertex, const std::string& pixel)
    : id_(glCreateProgram()), generation_(Gpu::Generation()) {
  // What covers the screen needs no perspective, and software draws it quicker without.
  const char* head = epoxy_is_desktop_gl() ? "#version 330 core\n"
                                           : "#version 300 es\n#define noperspective\n"
                                             "precision highp float;\nprecision highp int;\n"
                                             "precision highp sampler2D;\nprecision highp sampler2DShadow;\n";
  // The version line must stand before everything else in a shader, so the head goes in front of
  // the defines.
  auto attach = [&](GLenum kind, const std::string& body) {
    std::string source = head + body;
    const char* text = source.c_str();
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint ok;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &ok);
    if (!ok) {
      char message[2000] = "";
      glGetShaderInfoLog(shader, sizeof message, nullptr, message);
      glDeleteShader(shader);
      throw Error("The shader " + name + " doesn't compile.\n" + message + Numbered(source));
    }
    glAttachShader(id_, shader);
    glDeleteShader(shader);  // the program keeps it
    return shader;
  };
  const GLuint shaders[] = {attach(GL_VERTEX_SHADER, vertex), attach(GL_FRAGMENT_SHADER, pixel)};
  glLinkProgram(id_);
  // A shader marked for deletion lives until it is detached, so this is what frees both.
  for (GLuint shader : shaders) glDetachShader(id_, shader);  // what they were compiled to goes
  GLint ok;
  glGetProgramiv(id_, GL_LINK_STATUS, &ok);
  if (!ok) {
    char message[2000] = "";
    glGetProgramInfoLog(id_, sizeof message, nullptr, message);
    throw Error("The shader " + name + " doesn't link.\n" + message);
  }
  GLuint frame = glGetUniformBlockIndex(id_, "Frame");
  // Block 0 is where every program looks for the frame's values. A program that doesn't use the
  // block has no index for it.
  if (frame != GL_INVALID_INDEX) glUniformBlockBinding(id_, frame, 0);
}

Program::~Program() { Gpu::Discard(Gpu::Kind::Program, id_, generation_); }

// Swaps, so the former program leaves with the other object and is discarded by its destructor.
Program& Program::operator=(Program&& other) noexcept {
  std::swap(id_, other.id_);
  std::swap(generation_, other.generation_);
  return *this;
}

// Searches the shader's own texts once and keeps the answer. It is a plain search for words, so
// one in a comment counts as well.
GpuShader& GpuShader::Of(const Shader& shader) {
  if (shader.gpu_) return *shader.gpu_;
  shader.gpu_ = std::make_unique<GpuShader>();
  auto note = [&](uint32_t flag, const char* word) {
    for (const std::string* text : {&shader.VertexText(), &shader.PixelText()})
      if (text->find(word) != std::string::npos) shader.gpu_->understood_ |= flag;
  };
  note(Shadowed, "shadowPlace");
  note(Dissolving, "dissolveLevels");
  note(SpotLit, "SPOT");
  note(PointLit | PointsLit, "POINTS");
  shader.gpu_->movesByItself_ =
      (shader.VertexText() + shader.PixelText()).find("eye.w") != std::string::npos;  // the time
  return *shader.gpu_;
}

// Drops built-in flags that the shader has no word for, so that they don't lead to variants that
// are alike. Bits from FirstKeyword upwards pass: if it were 16, the mask would keep everything
// above the lowest four.
uint32_t GpuShader::Understood(const Shader& shader, uint32_t flags) {
  return flags & (Of(shader).understood_ | ~uint32_t(FirstKeyword - 1));
}

uint32_t GpuShader::FlagOf(const Shader& shader, std::string_view keyword) {
  const auto& keywords = shader.Keywords();
  auto found = std::find(keywords.begin(), keywords.end(), keyword);
  // The place in the list gives the bit, just as in Compile; 0 means that the shader doesn't know
  // the keyword.
  return found == keywords.end() ? 0 : uint32_t(FirstKeyword) << (found - keywords.begin());
}

bool GpuShader::MovesByItself(const Shader& shader) { return Of(shader).movesByItself_; }

static Static<int> worlds;
void GpuShader::EnterWorld() { ++*worlds; }

// Finds or compiles the variant for exactly these flags; null means that it couldn't be compiled.
// The pointer holds until the shader is first used in a later world, when old variants may go;
// growth of the list doesn't move them.
GpuShader::Variant* GpuShader::Get(const Shader& shader, uint32_t flags, bool isForWindow) {
  auto& variants = Of(shader).variants_;
  // True once per world and shader, so the sweep runs at the first use only. A variant last used
  // in world 3 goes in world 4, or in world 5 if it belongs to windows.
  if (std::exchange(Of(shader).world_, *worlds) != *worlds) {
    // Windows come again between the next worlds.
    std::erase_if(variants,
                  [](const auto& variant) { return variant->world < *worlds - int(variant->isOfWindows); });
  }
  auto found = std::ranges::find(variants, flags, [](const auto& variant) { return variant->flags; });
  if (found == variants.end()) found = variants.insert(found, std::make_unique<Variant>());
  Variant& variant = **found;
  variant.world = *worlds;
  variant.isOfWindows |= isForWindow;
  // Noted before compiling, so a shader that fails is logged once per context and not tried at
  // every draw.
  if (variant.triedIn != Gpu::Generation()) {
    variant.triedIn = Gpu::Generation();
    variant.flags = flags;
    ++Drawn().arrivals;
    try {
      Compile(shader, variant);
    } catch (const Error&) {
      LogException(std::current_exception());
    }
  }
  return variant.program ? &variant : nullptr;
}

void GpuShader::Compile(const Shader& shader, Variant& variant) {
  uint32_t flags = variant.flags;
  std::string shared;
  auto define = [&](uint32_t flag, const std::string& name) {
    if (flags & flag) shared += "#define " + name + "\n";
  };
  define(Shadowed, "SHADOW");
  define(Dissolving, "DISSOLVE");
  define(SpotLit, "SPOT");
  // Not a loop over their number, which costs software several times as much.
  define(PointLit | PointsLit, flags & PointsLit ? "POINTS 4" : "POINTS 1");
  for (size_t i = 0; i < shader.Keywords().size(); ++i)
    define(uint32_t(FirstKeyword) << i, shader.Keywords()[i]);
  // The defines must come before these texts for their conditions to see them.
  shared += frameText;
  // Indexed by the kind of the property, so the order has to follow Shader::Kind.
  static const char* const kinds[] = {"float", "vec4", "vec4", "vec4", "sampler2D", "mat4"};
  for (const Shader::Property& property : shader.Properties())
    shared += std::string("uniform ") + kinds[int(property.kind)] + " " + property.id.Name() + ";\n";

  variant.program = Program(shader.Name(), shared + vertexText + shader.VertexText(),
                            shared + pixelText + shader.PixelText());
  const Program& program = variant.program;
  variant.toWorld = program.Find("toWorld");
  variant.toScreen = program.Find("toScreen");
  variant.dissolve = program.Find("dissolve");
  // Uniforms are set in the program in use, so this must come before the units are given out.
  program.Use();
  program.Set("shadowMap", int(ShadowMapUnit));
  program.Set("mirrored", int(MirrorUnit));
  program.Set("noise", int(NoiseUnit));
  variant.places.clear();
  int unit = FirstMaterialUnit;
  for (const Shader::Property& property : shader.Properties()) {
    int place = program.Find(property.id.Name().c_str());
    variant.places.push_back(place);
    // Textures take units in the order of the properties, and the count goes on even for one that
    // the program doesn't use. Whoever binds a material's textures has to count the same way.
    if (property.kind == Shader::Kind::Texture) glUniform1i(place, unit++);
  }
}

}  // namespace engine
