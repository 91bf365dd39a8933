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
///   property color _BaseColor 1 1 1 1      kinds: float, vector, color, light, texture,
///                                          matrix; a light is a colour that arrives in its square
///   property texture _MainTex repeat       white where nothing is set; repeat: it goes on beyond its edges
///   keyword WET SNOW                       materials choose variants with these
///   order 1200                             smaller ones are drawn first
///   blend none | alpha | add | glow
///   cull back | none
///   shadow yes | no                        whether it throws one; what blends never does
///   detail 300                             left out where Quality::ShaderDetail() is smaller
///   --- vertex
///   --- pixel
class Shader : public Asset {
 public:
  enum class Kind { Float, Vector, Color, Light, Texture, Matrix };
  enum class Blend { None, Alpha, Add, Glow };  // the last adds to the bloom as well
  struct Property {
    PropertyId id;
    Kind kind;
    Vec4 initial{0};
    bool repeats = false;
  };

  Shader();
  ~Shader() override;

  /// Throws an Error that names the line.
  static Ref<Shader> FromText(std::string name, const std::string& text);
  static Ref<Shader> FromFile(const std::string& path);
  /// One of the engine's own; KeyError for an unknown one. For solid things "World", "Wall", "Road", "Car",
  /// "Water", "Sky", "Unlit"; for what shows things behind it "Transparent", "Additive" and "Glowing".
  static Ref<Shader> BuiltIn(std::string_view name);
  static std::vector<std::string> BuiltInNames();
  /// Or else the one at "Shaders/" and the name.
  static Ref<Shader> BuiltInOrContent(const std::string& name);

  const std::string& Name() const { return name_; }
  const std::vector<Property>& Properties() const { return properties_; }
  const Property* Find(PropertyId id) const;  // null when it has none of that name
  const std::vector<std::string>& Keywords() const { return keywords_; }
  int Order() const { return order_; }
  int Detail() const { return detail_; }
  Blend BlendMode() const { return blend_; }
  bool CullsBack() const { return cullsBack_; }
  bool CastsShadow() const { return castsShadow_ && blend_ == Blend::None; }

  const std::string& VertexText() const { return vertex_; }
  const std::string& PixelText() const { return pixel_; }
  GpuShader* Gpu() const { return gpu_.get(); }

 private:
  friend class GpuShader;
  void ReadHead(const std::string& line);

  std::string name_;
  std::vector<Property> properties_;
  std::vector<std::string> keywords_;
  int order_ = 2000, detail_ = 0;
  Blend blend_ = Blend::None;
  bool cullsBack_ = true, castsShadow_ = true;
  std::string vertex_, pixel_;
  mutable std::unique_ptr<GpuShader> gpu_;
  REFLECTED(Shader);
};

}  // namespace engine
