#include "engine/render/Gltf.h"

#define TINYGLTF_NO_STB_IMAGE
#define TINYGLTF_NO_STB_IMAGE_WRITE
#include <tiny_gltf.h>

#include "engine/assets/Assets.h"
#include "engine/render/Mesh.h"

namespace engine {

namespace {

const bool loads = Assets::AddLoader<Mesh>(
    {".glb", ".gltf"},
    [](const std::filesystem::path& file) -> Ref<Asset> { return ReadGltf(file.string()); });

// The format counts colours as light, and its x axis points to the left.
float AsLight(float seen) { return seen * seen; }
float AsSeen(double light) { return std::sqrt(float(std::max(light, 0.0))); }
constexpr Vec3 turned{-1, 1, 1};

const char* const ownMaterial = "_MATERIAL";  // of each vertex: as in Vertex

class Reader {
 public:
  explicit Reader(const tinygltf::Model& model) : model_(model) {}

  Ref<Mesh> Read() {
    if (model_.scenes.empty()) {
      for (size_t i = 0; i < model_.nodes.size(); ++i) AddNode(int(i), Mat4(1), 0);
    } else {
      for (int node : model_.scenes.at(std::max(model_.defaultScene, 0)).nodes) AddNode(node, Mat4(1), 0);
    }
    auto mesh = New<Mesh>();
    mesh->Set(std::move(vertices_), std::move(parts_));
    return mesh;
  }

 private:
  void AddNode(int index, const Mat4& parent, int depth) {
    if (depth > 100) throw Error("its nodes hold each other");
    const tinygltf::Node& node = model_.nodes.at(index);
    Mat4 place = parent;
    if (node.matrix.size() == 16) {
      Mat4 own;
      for (int i = 0; i < 16; ++i) own[i / 4][i % 4] = float(node.matrix[i]);
      place *= own;
    } else {
      auto part = [](const std::vector<double>& list, size_t i, float none) {
        return i < list.size() ? float(list[i]) : none;
      };
      auto vector = [&](const std::vector<double>& list, float none) {
        return Vec3(part(list, 0, none), part(list, 1, none), part(list, 2, none));
      };
      Quat turn(part(node.rotation, 3, 1), part(node.rotation, 0, 0), part(node.rotation, 1, 0),
                part(node.rotation, 2, 0));
      Mat4 own = glm::mat4_cast(turn);
      Vec3 scale = vector(node.scale, 1);
      for (int i = 0; i < 3; ++i) own[i] *= scale[i];
      own[3] = Vec4(vector(node.translation, 0), 1);
      place *= own;
    }
    if (node.mesh >= 0)
      for (const tinygltf::Primitive& primitive : model_.meshes.at(node.mesh).primitives)
        AddPart(primitive, place);
    for (int child : node.children) AddNode(child, place, depth + 1);
  }

  void AddPart(const tinygltf::Primitive& primitive, const Mat4& place) {
    if (primitive.mode != TINYGLTF_MODE_TRIANGLES && primitive.mode != -1)
      throw Error("it has lines or strips; only triangles are read");
    std::vector<uint32_t>& indices = parts_.emplace_back();
    // Parts that share their vertices, as ours do, go on sharing them.
    bool shared = primitive.indices >= 0 && primitive.attributes == lastAttributes_ && place == lastPlace_ &&
                  primitive.material == lastMaterial_;
    if (!shared) first_ = uint32_t(vertices_.size());
    size_t count = shared ? 0 : AddVertices(primitive, place);
    if (primitive.indices >= 0) {
      indices.reserve(model_.accessors.at(primitive.indices).count);
      for (Vec4 index : Values(primitive.indices)) indices.push_back(first_ + uint32_t(index.x));
    } else {
      for (size_t i = 0; i < count; ++i) indices.push_back(first_ + uint32_t(i));
    }
    // The turned axis makes the back of each triangle its front.
    for (size_t i = 0; i + 2 < indices.size(); i += 3) std::swap(indices[i + 1], indices[i + 2]);
    lastAttributes_ = primitive.attributes, lastPlace_ = place, lastMaterial_ = primitive.material;
  }

  size_t AddVertices(const tinygltf::Primitive& primitive, const Mat4& place) {
    auto attribute = [&](const char* name) {
      auto found = primitive.attributes.find(name);
      return found == primitive.attributes.end() ? std::vector<Vec4>() : Values(found->second);
    };
    std::vector<Vec4> positions = attribute("POSITION"), normals = attribute("NORMAL"),
                      colors = attribute("COLOR_0"), uvs = attribute("TEXCOORD_0"),
                      own = attribute(ownMaterial);
    Vec4 paint(1), kind(0);
    if (primitive.material >= 0) {
      const tinygltf::Material& material = model_.materials.at(primitive.material);
      const auto& base = material.pbrMetallicRoughness.baseColorFactor;
      for (size_t i = 0; i < 3 && i < base.size(); ++i) paint[int(i)] = AsSeen(base[i]);
      for (double glow : material.emissiveFactor) kind.x = std::max(kind.x, float(glow));
      kind.y = 1 - float(material.pbrMetallicRoughness.roughnessFactor);
    }
    vertices_.reserve(vertices_.size() + positions.size());
    for (size_t i = 0; i < positions.size(); ++i) {
      Vertex v;
      v.position = Vec3(place * Vec4(Vec3(positions[i]), 1)) * turned;
      if (i < normals.size()) {
        Vec3 normal = glm::mat3(place) * Vec3(normals[i]);
        float length = glm::length(normal);  // rounded ones stay as they are
        v.SetNormal((std::abs(length - 1) > .02f ? Normalize(normal) : normal) * turned);
      }
      Vec4 color = i < colors.size() ? colors[i] : Vec4(1);
      v.SetColor({AsSeen(color.r) * paint.r, AsSeen(color.g) * paint.g, AsSeen(color.b) * paint.b, color.a});
      Vec4 material = i < own.size() ? own[i] : kind;
      for (int k = 0; k < 3; ++k) v.material[k] = uint8_t(std::clamp(material[k], 0.f, 1.f) * 255 + .5f);
      if (i < uvs.size()) v.uv = Vec2(uvs[i]);
      vertices_.push_back(v);
    }
    return positions.size();
  }

  /// Numbers up to 2^24 come through exactly, which is more vertices than a phone draws.
  std::vector<Vec4> Values(int index) const {
    const tinygltf::Accessor& accessor = model_.accessors.at(index);
    if (accessor.sparse.isSparse) throw Error("it has sparse values");
    const tinygltf::BufferView& view = model_.bufferViews.at(accessor.bufferView);
    const std::vector<unsigned char>& data = model_.buffers.at(view.buffer).data;
    int count = tinygltf::GetNumComponentsInType(accessor.type);
    int size = tinygltf::GetComponentSizeInBytes(accessor.componentType);
    int stride = accessor.ByteStride(view);
    if (count < 1 || count > 4 || size < 1 || stride < 1) throw Error("it has values of an unknown kind");
    size_t start = view.byteOffset + accessor.byteOffset;
    if (accessor.count &&
        (accessor.count > data.size() || start + (accessor.count - 1) * stride + count * size > data.size()))
      throw Error("it ends too early");
    std::vector<Vec4> values(accessor.count, Vec4(0, 0, 0, 1));
    for (size_t i = 0; i < accessor.count; ++i) {
      for (int k = 0; k < count; ++k) {
        const unsigned char* at = data.data() + start + i * stride + k * size;
        values[i][k] = Number(at, accessor.componentType, accessor.normalized);
      }
    }
    return values;
  }

  static float Number(const unsigned char* at, int type, bool normalized) {
    auto read = [&]<class T>(T) {
      T value;
      std::memcpy(&value, at, sizeof value);
      return normalized ? std::max(float(value) / float(std::numeric_limits<T>::max()), -1.f) : float(value);
    };
    switch (type) {
      case TINYGLTF_COMPONENT_TYPE_BYTE:
        return read(int8_t());
      case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
        return read(uint8_t());
      case TINYGLTF_COMPONENT_TYPE_SHORT:
        return read(int16_t());
      case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
        return read(uint16_t());
      case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
        return read(uint32_t());
      case TINYGLTF_COMPONENT_TYPE_FLOAT:
        normalized = false;
        return read(float());
    }
    throw Error("it has values of an unknown kind");
  }

  const tinygltf::Model& model_;
  std::vector<Vertex> vertices_;
  std::vector<std::vector<uint32_t>> parts_;
  uint32_t first_ = 0;  // vertex of the part
  std::map<std::string, int> lastAttributes_;
  Mat4 lastPlace_{0};
  int lastMaterial_ = -1;
};

}  // namespace

Ref<Mesh> ReadGltf(const std::string& path) {
  tinygltf::TinyGLTF reader;
  // Pictures are assets of their own.
  reader.SetImageLoader([](tinygltf::Image*, int, std::string*, std::string*, int, int, const unsigned char*,
                           int, void*) { return true; },
                        nullptr);
  tinygltf::Model model;
  std::string problem, warning;
  bool binary = path.ends_with(".glb");
  bool ok = binary ? reader.LoadBinaryFromFile(&model, &problem, &warning, path)
                   : reader.LoadASCIIFromFile(&model, &problem, &warning, path);
  try {
    if (!ok) throw Error(problem);
    return Reader(model).Read();
  } catch (const std::exception& error) {
    throw Error("The model " + path + " can't be read: " + error.what());
  }
}

void WriteGltf(const Mesh& mesh, const std::string& path) {
  tinygltf::Model model;
  model.asset.version = "2.0";
  std::vector<unsigned char>& data = model.buffers.emplace_back().data;
  auto add = [&](const void* bytes, size_t size, size_t count, int type, int component, bool normalized,
                 int target) {
    tinygltf::BufferView view;
    view.buffer = 0;
    view.byteOffset = data.size();
    view.byteLength = size;
    view.target = target;
    const auto* from = static_cast<const unsigned char*>(bytes);
    data.insert(data.end(), from, from + size);
    data.resize((data.size() + 3) / 4 * 4);
    model.bufferViews.push_back(view);
    tinygltf::Accessor accessor;
    accessor.bufferView = int(model.bufferViews.size()) - 1;
    accessor.count = count;
    accessor.type = type;
    accessor.componentType = component;
    accessor.normalized = normalized;
    model.accessors.push_back(accessor);
    return int(model.accessors.size()) - 1;
  };

  const std::vector<Vertex>& vertices = mesh.Vertices();
  std::vector<Vec3> positions, normals;
  std::vector<uint16_t> colors;
  std::vector<uint8_t> materials;
  std::vector<Vec2> uvs;
  Vec3 low(0), high(0);
  for (const Vertex& v : vertices) {
    Vec3 position = v.position * turned;
    low = positions.empty() ? position : glm::min(low, position);
    high = positions.empty() ? position : glm::max(high, position);
    positions.push_back(position);
    normals.push_back(Vec3(v.normal[0], v.normal[1], v.normal[2]) / 127.f * turned);
    for (int i = 0; i < 3; ++i) colors.push_back(uint16_t(AsLight(v.color[i] / 255.f) * 65535 + .5f));
    colors.push_back(uint16_t(v.color[3] * 257));
    materials.insert(materials.end(), {v.material[0], v.material[1], v.material[2], 0});
    uvs.push_back(v.uv);
  }
  size_t count = vertices.size();
  constexpr int real = TINYGLTF_COMPONENT_TYPE_FLOAT, array = TINYGLTF_TARGET_ARRAY_BUFFER;
  std::map<std::string, int> attributes;
  if (count) {
    attributes["POSITION"] = add(positions.data(), count * 12, count, TINYGLTF_TYPE_VEC3, real, false, array);
    model.accessors.back().minValues = {low.x, low.y, low.z};
    model.accessors.back().maxValues = {high.x, high.y, high.z};
    attributes["NORMAL"] = add(normals.data(), count * 12, count, TINYGLTF_TYPE_VEC3, real, false, array);
    attributes["COLOR_0"] = add(colors.data(), count * 8, count, TINYGLTF_TYPE_VEC4,
                                TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT, true, array);
    attributes["TEXCOORD_0"] = add(uvs.data(), count * 8, count, TINYGLTF_TYPE_VEC2, real, false, array);
    attributes[ownMaterial] = add(materials.data(), count * 4, count, TINYGLTF_TYPE_VEC4,
                                  TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE, true, array);
  }
  tinygltf::Mesh& parts = model.meshes.emplace_back();
  for (int part = 0; part < mesh.PartCount(); ++part) {
    std::vector<uint32_t> indices = mesh.Indices(part);
    for (size_t i = 0; i + 2 < indices.size(); i += 3) std::swap(indices[i + 1], indices[i + 2]);
    tinygltf::Primitive primitive;
    primitive.attributes = attributes;
    primitive.mode = TINYGLTF_MODE_TRIANGLES;
    primitive.indices =
        add(indices.data(), indices.size() * 4, indices.size(), TINYGLTF_TYPE_SCALAR,
            TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT, false, TINYGLTF_TARGET_ELEMENT_ARRAY_BUFFER);
    parts.primitives.push_back(primitive);
  }
  model.nodes.emplace_back().mesh = 0;
  model.scenes.emplace_back().nodes = {0};
  model.defaultScene = 0;
  if (!tinygltf::TinyGLTF().WriteGltfSceneToFile(&model, path, true, true, false, true))
    throw Error("The model " + path + " can't be written.");
}

}  // namespace engine
