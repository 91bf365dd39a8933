// A program for surfaces, with its properties and variants.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/render/Material.h"

namespace engine {

class GpuShader;

/// A text in two halves, for the corners and for the pixels of triangles. Its head says what materials may
/// set:
///
///   property color _BaseColor 1 1 1 1      kinds: float, vector, color, texture, matrix
///   property texture _MainTex              white where nothing is set
///   keyword WET SNOW                       materials choose variants with these
///   order 1200                             smaller ones are drawn first
///   blend none | alpha | add               with blend, nothing is hidden by it; `mix`: adds to the glow as
///   well cull back | none detail 300                             left out where Quality::ShaderDetail() is
///   smaller
///   --- vertex
///   --- pixel
class Shader : public Asset {
 public:
  enum class Kind { Float, Vector, Color, Texture, Matrix };
  enum class Blend { None, Alpha, Add, Mix };
  struct Property {
    PropertyId id;
    Kind kind;
    Vec4 initial{0};
  };

  Shader();
  ~Shader() override;

  /// Throws an Error that names the line.
  static Ref<Shader> FromText(std::string text);
  static Ref<Shader> FromFile(const std::string& path);
  /// Of the engine's own: "World", "Car", "Road", "Wall", "Water", "Sky", "Unlit". KeyError for an unknown
  /// one.
  static const Ref<Shader>& BuiltIn(std::string_view name);

  const std::vector<Property>& Properties() const { return properties_; }
  const Property* Find(PropertyId id) const;  // null when it has none of that name
  const std::vector<std::string>& Keywords() const { return keywords_; }
  int Order() const { return order_; }
  Blend BlendMode() const { return blend_; }
  bool CullsBack() const { return cullsBack_; }

  const std::string& VertexText() const { return vertex_; }
  const std::string& PixelText() const { return pixel_; }
  GpuShader* Gpu() const { return gpu_.get(); }

 private:
  friend class GpuShader;
  std::vector<Property> properties_;
  std::vector<std::string> keywords_;
  int order_ = 2000, detail_ = 0;
  Blend blend_ = Blend::None;
  bool cullsBack_ = true;
  std::string vertex_, pixel_;
  mutable std::unique_ptr<GpuShader> gpu_;
  REFLECTED(Shader);
};

}  // namespace engine
