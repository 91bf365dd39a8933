/*
 * Stores what materials tell their shaders. Property names become numbers once, in a table shared
 * by the whole program, and MaterialValues keeps a short list of values under these numbers. A
 * Material reads its values from a file by name; OnLoaded then finds the shader, checks each name
 * against it and fills the list. Later lookups go from the most specific source to the most
 * general.
 */
#include "engine/render/Material.h"

#include <deque>
#include <mutex>

#include "engine/assets/Assets.h"
#include "engine/core/Static.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

namespace engine {

static const bool isFreed = Assets::AddFreed<Material>();

namespace {

// Only ever grows, so that ids may be kept in constants.
struct Names {
  std::mutex lock;
  // The empty name takes number 0, so the first real one gets 1. A deque, because Name() returns
  // references that are used after the lock is released, and adding at its end leaves them valid.
  std::deque<std::string> names{""};
  std::map<std::string, int, std::less<>> numbers;
};
// Made at the first call, so that constants in other files can ask for ids before main, in
// whatever order they are set up.
Names& AllNames() {
  static Names names;
  return names;
}

template <class T>
T Get(const MaterialValues::Value* value, T none) {
  // A value of another type counts as missing: no conversion takes place.
  const T* found = value ? std::get_if<T>(value) : nullptr;
  return found ? *found : none;
}

}  // namespace

PropertyId::PropertyId(std::string_view name) {
  Names& all = AllNames();
  std::lock_guard lock(all.lock);
  auto known = all.numbers.find(name);
  if (known == all.numbers.end()) {
    known = all.numbers.emplace(std::string(name), int(all.names.size())).first;
    all.names.emplace_back(name);
  }
  number_ = known->second;
}

const std::string& PropertyId::Name() const {
  Names& all = AllNames();
  std::lock_guard lock(all.lock);
  return all.names[number_];
}

// The pointer holds until a value is added or removed.
const MaterialValues::Value* MaterialValues::Find(PropertyId id) const {
  for (const Entry& entry : entries_)
    if (entry.id == id) return &entry.value;
  return nullptr;
}

void MaterialValues::Set(PropertyId id, Value value) {
  for (Entry& entry : entries_) {
    if (entry.id == id) {
      entry.value = std::move(value);
      return;
    }
  }
  entries_.push_back({id, std::move(value)});
}

float MaterialValues::Float(PropertyId id) const { return Get(Find(id), 0.f); }
Vec4 MaterialValues::Vector(PropertyId id) const { return Get(Find(id), Vec4(0)); }
Color MaterialValues::GetColor(PropertyId id) const {
  Vec4 v = Get(Find(id), Vec4(1));
  return {v.r, v.g, v.b, v.a};
}
Mat4 MaterialValues::Matrix(PropertyId id) const { return Get(Find(id), Mat4(1)); }
Ref<Texture> MaterialValues::GetTexture(PropertyId id) const { return Get(Find(id), Ref<Texture>()); }

void MaterialValues::Remove(PropertyId id) {
  std::erase_if(entries_, [&](const Entry& entry) { return entry.id == id; });
}

// Falls back from the material's own value to the shader's initial one, then to zero.
Vec4 Material::Vector(PropertyId id) const {
  if (values_.Has(id)) return values_.Vector(id);
  const Shader::Property* property = shader_ ? shader_->Find(id) : nullptr;
  return property ? property->initial : Vec4(0);
}

Color Material::GetColor(PropertyId id) const {
  Vec4 v = Vector(id);
  return {v.r, v.g, v.b, v.a};
}

// Shaders keep initial values as vectors, so a number that isn't set is the x of one.
float Material::Float(PropertyId id) const { return values_.Has(id) ? values_.Float(id) : Vector(id).x; }
Ref<Texture> Material::GetTexture(PropertyId id) const { return values_.GetTexture(id); }

bool Material::HasKeyword(std::string_view keyword) const {
  return std::find(keywords_.begin(), keywords_.end(), keyword) != keywords_.end();
}

void Material::SetKeyword(std::string_view keyword, bool on) {
  if (on == HasKeyword(keyword)) return;
  if (on)
    keywords_.emplace_back(keyword);
  else
    std::erase(keywords_, keyword);
}

// Overrides win over the material, and the material over the globals. The shader's initial value
// isn't consulted: null means that none of the three has it.
const MaterialValues::Value* Material::Find(PropertyId id, const MaterialValues& overrides) const {
  const MaterialValues::Value* value = overrides.Find(id);
  if (!value) value = values_.Find(id);
  return value ? value : Globals().Find(id);
}

MaterialValues& Material::Globals() {
  static Static<MaterialValues> globals;
  return *globals;
}

void Material::OnLoaded() {
  if (shaderName_.empty()) throw Error("The material " + Address() + " has no shader.");
  // Has to come before the values, which are checked against its properties.
  shader_ = Shader::BuiltInOrContent(shaderName_);
  auto take = [&](const auto& values, auto set) {
    for (const auto& [name, value] : values) {
      if (!shader_->Find(name)) {
        throw Error("The material " + Address() + " sets " + name + ", which its shader " + shaderName_ +
                    " hasn't.");
      }
      set(name, value);
    }
  };
  take(floats_, [&](const std::string& name, float value) { values_.SetFloat(name, value); });
  take(colors_, [&](const std::string& name, Color value) { values_.SetColor(name, value); });
  take(vectors_, [&](const std::string& name, Vec4 value) { values_.SetVector(name, value); });
  take(textures_, [&](const std::string& name, const Ref<Texture>& value) {
    // This changes the texture itself, and so every material that uses it.
    if (value && shader_->Find(name)->repeats) {
      value->SetWrapMode(Texture::Wrap::Repeat);
      value->SetShrinks(true);
    }
    values_.SetTexture(name, value);
  });
}

REFLECT(Material) {
  BASE(Asset);
  FIELD(shaderName_).Named("shader");
  FIELD(keywords_).Named("keywords");
  FIELD(floats_).Named("floats");
  FIELD(colors_).Named("colors");
  FIELD(vectors_).Named("vectors");
  FIELD(textures_).Named("textures");
}

}  // namespace engine
