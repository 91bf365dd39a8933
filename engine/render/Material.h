// How a surface looks: a shader, and the values of its properties by name.
#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Map.h"
#include "engine/core/Maths.h"

namespace engine {

class Shader;
class Texture;

/// The name of a shader's property as a number, quick to compare. Make it once and keep it.
class PropertyId {
 public:
  PropertyId() = default;
  PropertyId(std::string_view name);
  PropertyId(const char* name) : PropertyId(std::string_view(name)) {}
  PropertyId(const std::string& name) : PropertyId(std::string_view(name)) {}
  const std::string& Name() const;
  int Number() const { return number_; }
  auto operator<=>(const PropertyId&) const = default;

 private:
  int number_ = 0;
};

/// Values by name: of a material, of one renderer, or of everything that is drawn.
class MaterialValues {
 public:
  using Value = std::variant<float, Vec4, Mat4, Ref<Texture>>;

  void SetFloat(PropertyId id, float value) { Set(id, value); }
  void SetVector(PropertyId id, Vec4 value) { Set(id, value); }
  void SetColor(PropertyId id, Color value) { Set(id, Vec4(value.r, value.g, value.b, value.a)); }
  void SetMatrix(PropertyId id, const Mat4& value) { Set(id, value); }
  void SetTexture(PropertyId id, Ref<Texture> value) { Set(id, std::move(value)); }
  void Set(PropertyId id, Value value);

  // Zero, white or unset when there is none of that kind.
  float Float(PropertyId id) const;
  Vec4 Vector(PropertyId id) const;
  Color GetColor(PropertyId id) const;
  Mat4 Matrix(PropertyId id) const;
  Ref<Texture> GetTexture(PropertyId id) const;

  const Value* Find(PropertyId id) const;
  bool Has(PropertyId id) const { return Find(id); }
  void Remove(PropertyId id);
  void Clear() { entries_.clear(); }
  bool Empty() const { return entries_.empty(); }

  struct Entry {
    PropertyId id;
    Value value;
  };
  const std::vector<Entry>& Entries() const { return entries_; }

 private:
  std::vector<Entry> entries_;  // few, so a list is quickest
};

/// Shared by all that refer to it. Change one renderer alone by its overrides, or give it a copy:
/// New<Material>(*shared).
class Material : public Asset {
 public:
  Material() = default;
  explicit Material(Ref<Shader> shader) : shader_(std::move(shader)) {}

  const Ref<Shader>& GetShader() const { return shader_; }

  /// Its own values; what it doesn't set has the shader's default.
  MaterialValues& Values() { return values_; }
  const MaterialValues& Values() const { return values_; }
  /// Its own value or the shader's default.
  Color GetColor(PropertyId id) const;
  float Float(PropertyId id) const;
  Vec4 Vector(PropertyId id) const;
  Ref<Texture> GetTexture(PropertyId id) const;
  /// What counts for a renderer: its own value, the material's, or that of all. Null: the shader's default.
  const MaterialValues::Value* Find(PropertyId id, const MaterialValues& overrides) const;

  /// Chooses among the variants of the shader: "WET".
  void SetKeyword(std::string_view keyword, bool on);
  bool HasKeyword(std::string_view keyword) const;
  const std::vector<std::string>& Keywords() const { return keywords_; }

  /// For everything that is drawn, where neither the renderer nor the material sets it.
  static MaterialValues& Globals();

 protected:
  void OnLoaded() override;

 private:
  Ref<Shader> shader_;
  MaterialValues values_;
  std::vector<std::string> keywords_;
  // As content writes them.
  std::string shaderName_;
  Map<std::string, float> floats_;
  Map<std::string, Color> colors_;
  Map<std::string, Vec4> vectors_;
  Map<std::string, Ref<Texture>> textures_;
  REFLECTED(Material);
};

}  // namespace engine
