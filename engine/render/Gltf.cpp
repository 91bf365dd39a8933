/*
 * Turns glTF models into meshes and back. Document opens the file and unpacks its numbers; Reader
 * walks the node tree, bakes each node's placement into the vertices and gathers one index list
 * per primitive. WriteGltf does the reverse into a single binary file with one node. Both
 * directions mirror the x axis, swap two corners of each triangle and convert colours between
 * light and what is seen, so a change to one of these steps needs its counterpart in the other
 * direction.
 */
#include "engine/render/Gltf.h"

#include <cstring>
#include <filesystem>
#include <map>

#include "engine/assets/Assets.h"
#include "engine/core/Strings.h"
#include "engine/json/Value.h"
#include "engine/render/Mesh.h"
#include "engine/storage/Base64.h"
#include "engine/storage/Files.h"

namespace engine {

namespace {

const bool loads =
    Assets::AddLoader<Mesh>({".glb", ".gltf"}, [](const std::filesystem::path& file) -> Ref<Asset> {
      Ref<Mesh> mesh = ReadGltf(file.string());
      mesh->SetFinal();
      return mesh;
    });

// The format counts colours as light, and its x axis points to the left.
float AsLight(float seen) { return seen * seen; }
// The root undoes AsLight's square: seen 0.5 is light 0.25, and back. Negative light counts as
// black, since its root would be NaN.
float AsSeen(double light) { return std::sqrt(float(std::max(light, 0.0))); }
// Mirroring twice changes nothing, so reading and writing use the same factor.
constexpr Vec3 turned{-1, 1, 1};

const char* const ownMaterial = "_MATERIAL";  // of each vertex: as in Vertex

constexpr std::string_view magic = "glTF";
constexpr uint32_t version = 2, jsonChunk = 0x4E4F534A, binaryChunk = 0x004E4942;
constexpr int trianglesMode = 4;

enum NumberKind : uint64_t {
  Int8 = 5120,
  Uint8 = 5121,
  Int16 = 5122,
  Uint16 = 5123,
  Uint32 = 5125,
  Real = 5126
};

uint64_t Whole(const json::Value& owner, std::string_view name, uint64_t none = 0) {
  const json::Value* value = owner.Find(name);
  return value ? value->AsUnsigned() : none;
}

// Takes a value off the front of the bytes, which move on past it. It is copied because it may lie
// unaligned, and in the machine's own byte order, which must be little-endian like the format's.
template <class T>
T Taken(std::string_view& bytes) {
  if (bytes.size() < sizeof(T)) throw Error("it ends too early");
  T value;
  std::memcpy(&value, bytes.data(), sizeof(T));
  bytes.remove_prefix(sizeof(T));
  return value;
}

/// What a file describes, and the numbers that it refers to. Files come from anywhere, so nothing in them is
/// taken for granted.
class Document {
 public:
  // Reads either form: a file that starts with the magic word is a header followed by chunks,
  // anything else is JSON as a whole. binary_ only points into file_, so a Document has to stay
  // where it was made.
  explicit Document(const std::filesystem::path& file)
      : folder_(file.parent_path()), file_(Files::Read(file)) {
    std::string_view text = file_;
    if (text.starts_with(magic)) {
      std::string_view rest = text.substr(magic.size());
      if (Taken<uint32_t>(rest) != version) throw Error("it isn't glTF 2.0");
      Taken<uint32_t>(rest);  // the length of all
      text = Chunk(rest, jsonChunk);
      // The binary chunk may be absent; binary_ is then empty, and values that need it fail the
      // length check in Values.
      if (!rest.empty()) binary_ = Chunk(rest, binaryChunk);
    }
    json_ = json::Parse(text);
  }

  const json::Value& operator[](std::string_view list) const { return json_[list]; }

  /// The number itself, if one can reckon with it: no world has a million metres.
  static float Measured(double number) {
    // Asked this way round so that NaN, for which every comparison is false, is refused too.
    if (!(std::abs(number) <= 1e6)) throw Error("it has numbers beyond all measure");
    return float(number);
  }

  // Reads only the description, so that Spend can refuse a huge count before Values makes room for
  // it.
  size_t CountOf(uint64_t accessor) const { return Whole(json_["accessors"][accessor], "count"); }

  /// Whole numbers up to 2^24 come through exactly, which is more vertices than a phone draws.
  std::vector<Vec4> Values(uint64_t accessor) {
    const json::Value& numbers = json_["accessors"][accessor];
    if (numbers.Find("sparse")) throw Error("it has sparse values");
    const uint64_t component = Whole(numbers, "componentType");
    const size_t parts = PartsOf(numbers["type"].AsText()), size = parts * SizeOf(component);
    const json::Value* normalized = numbers.Find("normalized");
    const bool isShare = normalized && normalized->AsBool();

    const json::Value& view = json_["bufferViews"][numbers["bufferView"].AsUnsigned()];
    std::string_view bytes = Part(Buffer(Whole(view, "buffer")), Whole(view, "byteOffset"));
    // A view longer than its buffer is cut at the buffer's end here, and the check of the count
    // below finds out if that was too short.
    bytes = Part(bytes.substr(0, Whole(view, "byteLength")), Whole(numbers, "byteOffset"));
    const size_t count = Whole(numbers, "count"), given = Whole(view, "byteStride");
    // No stride means that elements lie close together. It is never 0 from here on, so the
    // division below holds.
    const size_t stride = given ? given : size;
    if (count == 0) return {};
    // Divides because count * stride could overflow. Three packed elements of 12 bytes need 36:
    // (36 - 12) / 12 = 2 passes, while 35 bytes give 1 and fail. The last element needs only its
    // own size, not a whole stride. Zero must have returned before, or count - 1 would wrap
    // around. As the stride is at least 1, the count can't exceed the number of bytes, which
    // bounds the memory taken below.
    if (bytes.size() < size || (bytes.size() - size) / stride < count - 1) throw Error("it ends too early");

    std::vector<Vec4> values(count, Vec4(0, 0, 0, 1));
    for (size_t i = 0; i < count; ++i) {
      const char* at = bytes.data() + i * stride;
      // Multiplies before it divides: the third part of three Uint16 lies at 2 * 6 / 3 = 4 bytes.
      for (size_t k = 0; k < parts; ++k)
        values[i][int(k)] = Number(at + k * size / parts, component, isShare);
    }
    return values;
  }

 private:
  // A chunk is its length, its kind and its bytes. The rest moves on behind it, so chunks must be
  // taken in the order of the file.
  static std::string_view Chunk(std::string_view& rest, uint32_t kind) {
    const uint32_t length = Taken<uint32_t>(rest);
    if (Taken<uint32_t>(rest) != kind) throw Error("its chunks are of an unknown kind");
    if (length > rest.size()) throw Error("it ends too early");
    std::string_view chunk = rest.substr(0, length);
    rest.remove_prefix(length);
    return chunk;
  }

  // Compares in 64 bits before the offset becomes a size_t. An offset right at the end is allowed
  // and leaves nothing.
  static std::string_view Part(std::string_view bytes, uint64_t from) {
    if (from > bytes.size()) throw Error("it ends too early");
    return bytes.substr(from);
  }

  static size_t SizeOf(uint64_t component) {
    switch (component) {
      case Int8:
      case Uint8:
        return 1;
      case Int16:
      case Uint16:
        return 2;
      case Uint32:
      case Real:
        return 4;
      default:
        throw Error("it has values of an unknown kind");
    }
  }

  // Matrices are refused along with unknown types, since the values are unpacked into a Vec4.
  static size_t PartsOf(std::string_view type) {
    if (type == "SCALAR") return 1;
    if (type.starts_with("VEC") && type.size() == 4 && type[3] >= '2' && type[3] <= '4')
      return size_t(type[3] - '0');
    throw Error("it has values of an unknown kind");
  }

  static float Number(const char* at, uint64_t component, bool isShare) {
    // The argument only tells the type. Shares are divided by its greatest value: a Uint8 of 255
    // gives 1. Signed types reach one step further down, so -128 / 127 is held at -1.
    auto read = [&]<class T>(T value) {
      std::memcpy(&value, at, sizeof value);
      return isShare ? std::max(float(value) / float(std::numeric_limits<T>::max()), -1.f) : float(value);
    };
    switch (component) {
      case Int8:
        return read(int8_t());
      case Uint8:
        return read(uint8_t());
      case Int16:
        return read(int16_t());
      case Uint16:
        return read(uint16_t());
      case Uint32:
        return read(uint32_t());
      default:
        float value;
        std::memcpy(&value, at, sizeof value);
        return Measured(value);
    }
  }

  // Returns a view of bytes that the Document owns. Loaded buffers are kept by index, so that many
  // accessors decode them once, and in a map, whose elements stay in place when others join them:
  // earlier views remain valid.
  std::string_view Buffer(uint64_t index) {
    if (auto known = buffers_.find(index); known != buffers_.end()) return known->second;
    const json::Value* address = json_["buffers"][index].Find("uri");
    // A buffer without an address is the file's own binary chunk.
    if (!address) return binary_;
    constexpr std::string_view inside = "data:", encoded = ";base64,";
    const std::string& text = address->AsText();
    if (!text.starts_with(inside)) {
      return buffers_[index] = Files::Read(Files::Inside(folder_, Unescaped(text)));
    }
    const size_t start = text.find(encoded);
    if (start == text.npos) throw Error("it has a buffer that isn't base64");
    return buffers_[index] = Base64::Decode(std::string_view(text).substr(start + encoded.size()));
  }

  const std::filesystem::path folder_;
  const std::string file_;
  std::string_view binary_;
  json::Value json_;
  std::map<uint64_t, std::string> buffers_;
};

/// Makes one mesh of all that the scene shows.
class Reader {
 public:
  explicit Reader(const std::string& path) : document_(path) {}

  // Begins at the nodes of the chosen scene or, in a file without scenes, at those that no other
  // node lists as a child. The vertices and parts are moved out at the end, so a Reader reads
  // once.
  Ref<Mesh> Read() {
    const json::Value &nodes = document_["nodes"], &scenes = document_["scenes"];
    seen_.resize(nodes.Size());
    if (scenes.Size() > 0) {
      // A file that names no scene means its first.
      const json::Value& chosen = document_["scene"];
      for (const json::Value& node : List(scenes[chosen.IsNull() ? 0 : chosen.AsUnsigned()], "nodes"))
        AddNode(node.AsUnsigned(), Mat4(1), 0);
    } else {
      std::vector<bool> isChild(nodes.Size());
      // at() throws for a child beyond the list, and ReadGltf turns that into an Error with the
      // path.
      for (size_t i = 0; i < nodes.Size(); ++i)
        for (const json::Value& child : List(nodes[i], "children")) isChild.at(child.AsUnsigned()) = true;
      for (size_t i = 0; i < nodes.Size(); ++i)
        if (!isChild[i]) AddNode(i, Mat4(1), 0);
    }
    auto mesh = New<Mesh>();
    mesh->Set(std::move(vertices_), std::move(parts_));
    return mesh;
  }

 private:
  static const std::vector<json::Value>& List(const json::Value& owner, std::string_view name) {
    // Outlives the call, so that a missing list can be returned by reference as an empty one.
    static const std::vector<json::Value> none;
    const json::Value* list = owner.Find(name);
    return list ? list->Elements() : none;
  }
  /// As many numbers as fit; the others stay.
  static void ReadInto(float* numbers, int count, const json::Value& owner, std::string_view name) {
    const auto& list = List(owner, name);
    for (int i = 0; i < std::min(count, int(list.size())); ++i)
      numbers[i] = Document::Measured(list[size_t(i)].AsReal());
  }

  // A matrix replaces the three separate values. Otherwise a point is scaled first, then turned,
  // then moved, and whatever is missing keeps its neutral value.
  static Mat4 PlaceOf(const json::Value& node) {
    Mat4 place(1);
    if (node.Find("matrix")) {
      // The format and glm both store column after column, so the numbers go in as they come.
      ReadInto(&place[0][0], 16, node, "matrix");
      return place;
    }
    Vec4 turn(0, 0, 0, 1), move(0, 0, 0, 1);
    Vec3 scale(1);
    ReadInto(&turn.x, 4, node, "rotation");
    ReadInto(&scale.x, 3, node, "scale");
    ReadInto(&move.x, 3, node, "translation");
    // The file has w last, the constructor takes it first.
    place = glm::mat4_cast(Quat(turn.w, turn.x, turn.y, turn.z));
    // Scaling the columns puts the scale before the rotation: a scale of 2, 1, 1 doubles only the
    // first column.
    for (int i = 0; i < 3; ++i) place[i] *= scale[i];
    // Its w is still 1, as the last column of a placement needs.
    place[3] = move;
    return place;
  }

  // Adds the node's primitives, then its children, each placed relative to its parent. A node may
  // be met once only, which rules out circles as well as shared branches; the limit of depth keeps
  // a long chain from using up the stack.
  void AddNode(uint64_t index, const Mat4& parent, int depth) {
    const json::Value& node = document_["nodes"][index];
    if (seen_[index]) throw Error("its nodes share each other");
    seen_[index] = true;
    if (depth > 100) throw Error("its nodes lie too deep in each other");
    const Mat4 place = parent * PlaceOf(node);
    // Called only to throw. Each factor may be within bounds and the product not: 1e6 * 1e6 is
    // 1e12.
    for (int i = 0; i < 16; ++i) Document::Measured(place[i / 4][i % 4]);
    if (const json::Value* mesh = node.Find("mesh"))
      for (const json::Value& primitive : List(document_["meshes"][mesh->AsUnsigned()], "primitives"))
        AddPart(primitive, place);
    for (const json::Value& child : List(node, "children")) AddNode(child.AsUnsigned(), place, depth + 1);
  }

  /// A few bytes may name the same triangles a million times.
  void Spend(uint64_t count) {
    // The comparison keeps count + 1 from overflowing and room_ from falling below zero. The extra
    // 1 makes even an empty list cost something: 999 values take 1000.
    if (count >= room_) throw Error("it has more triangles than anybody can draw");
    room_ -= count + 1;
  }

  void AddPart(const json::Value& primitive, const Mat4& place) {
    if (Whole(primitive, "mode", trianglesMode) != trianglesMode)
      throw Error("it has lines or strips; only triangles are read");
    // The reference holds because no other part is added before this method ends.
    std::vector<uint32_t>& indices = parts_.emplace_back();
    const json::Value &attributes = primitive["attributes"], &material = primitive["material"];
    const json::Value* order = primitive.Find("indices");
    // Parts that share their vertices, as ours do, go on sharing them.
    bool shared = order && attributes == lastAttributes_ && place == lastPlace_ && material == lastMaterial_;
    // With shared vertices first_ stays as it was, so the new indices count from the same start:
    // with first_ at 100, index 5 means vertex 105 in both parts.
    if (!shared) first_ = uint32_t(vertices_.size());
    size_t count = shared ? 0 : AddVertices(attributes, material, place);
    if (order) {
      // Paid before the values are unpacked, and also when the vertices are shared.
      Spend(document_.CountOf(order->AsUnsigned()));
      const std::vector<Vec4> values = document_.Values(order->AsUnsigned());
      indices.reserve(values.size());
      for (const Vec4& index : values) {
        // Has to come before the conversion, which is undefined for a negative float.
        if (index.x < 0) throw Error("it names vertices that aren't there");
        indices.push_back(first_ + uint32_t(index.x));
      }
    } else {
      // Without indices the vertices form triangles in the order they come. Such a part is never
      // shared, so count is that of its own vertices.
      for (size_t i = 0; i < count; ++i) indices.push_back(first_ + uint32_t(i));
    }
    // The turned axis makes the back of each triangle its front.
    for (size_t i = 0; i + 2 < indices.size(); i += 3) std::swap(indices[i + 1], indices[i + 2]);
    // For the comparison with the next primitive; only direct neighbours can share.
    lastAttributes_ = attributes, lastPlace_ = place, lastMaterial_ = material;
  }

  // Appends one vertex for each position and returns how many. Other attributes may be missing or
  // shorter: the material, or the vertex's own defaults, then fill in.
  size_t AddVertices(const json::Value& attributes, const json::Value& materialIndex, const Mat4& place) {
    auto attribute = [&](const char* name) {
      const json::Value* found = attributes.Find(name);
      if (!found) return std::vector<Vec4>();
      Spend(document_.CountOf(found->AsUnsigned()));
      return document_.Values(found->AsUnsigned());
    };
    std::vector<Vec4> positions = attribute("POSITION"), normals = attribute("NORMAL"),
                      colors = attribute("COLOR_0"), uvs = attribute("TEXCOORD_0"),
                      own = attribute(ownMaterial);
    // Without a material: white paint, no glow, no gloss.
    Vec4 paint(1), kind(0);
    if (!materialIndex.IsNull()) {
      const json::Value& material = document_["materials"][materialIndex.AsUnsigned()];
      const json::Value& surface = material["pbrMetallicRoughness"];
      Vec3 base(1), glow(0);
      ReadInto(&base.x, 3, surface, "baseColorFactor");
      ReadInto(&glow.x, 3, material, "emissiveFactor");
      // Converted before it is multiplied with the vertex's colour, which gives the same as after:
      // the roots of 0.25 and 0.25 multiply to 0.25, the root of 0.0625.
      for (int i = 0; i < 3; ++i) paint[i] = AsSeen(base[i]);
      // A vertex has one number for glow, so the brightest channel counts.
      kind.x = std::max({glow.x, glow.y, glow.z});
      const json::Value* roughness = surface.Find("roughnessFactor");
      // Gloss is the opposite of roughness: 0.3 gives 0.7. The format's default roughness is 1,
      // hence no gloss.
      kind.y = 1 - (roughness ? float(roughness->AsReal()) : 1);
    }
    vertices_.reserve(vertices_.size() + positions.size());
    for (size_t i = 0; i < positions.size(); ++i) {
      Vertex v;
      // The placement is in the file's axes, so the mirroring comes last.
      v.position = Vec3(place * Vec4(Vec3(positions[i]), 1)) * turned;
      if (i < normals.size()) {
        Vec3 normal = glm::mat3(place) * Vec3(normals[i]);
        float length = glm::length(normal);  // rounded ones stay as they are
        // Normals from WriteGltf are whole steps of 1/127 and rarely exactly 1 long; normalizing
        // them again could shift a step. A node's scale of 2 makes them 2 long, which is
        // corrected.
        v.SetNormal((std::abs(length - 1) > .02f ? Normalize(normal) : normal) * turned);
      }
      Vec4 color = i < colors.size() ? colors[i] : Vec4(1);
      v.SetColor({AsSeen(color.r) * paint.r, AsSeen(color.g) * paint.g, AsSeen(color.b) * paint.b, color.a});
      // A vertex's own values replace the material's altogether; they aren't mixed.
      Vec4 material = i < own.size() ? own[i] : kind;
      // The half rounds to the nearest step, so a byte written as a share of 255 comes back
      // unchanged.
      for (int k = 0; k < 3; ++k) v.material[k] = uint8_t(std::clamp(material[k], 0.f, 1.f) * 255 + .5f);
      if (i < uvs.size()) v.uv = Vec2(uvs[i]);
      vertices_.push_back(v);
    }
    return positions.size();
  }

  Document document_;
  std::vector<Vertex> vertices_;
  std::vector<std::vector<uint32_t>> parts_;
  std::vector<bool> seen_;      // nodes
  uint64_t room_ = 20'000'000;  // values, and parts
  uint32_t first_ = 0;          // vertex of the part
  json::Value lastAttributes_, lastMaterial_;
  Mat4 lastPlace_{0};
};

}  // namespace

// Whatever fails on the way, in the format or in the standard library, leaves as one Error that
// names the file.
Ref<Mesh> ReadGltf(const std::string& path) {
  try {
    return Reader(path).Read();
  } catch (const std::exception& error) {
    throw Error("The model " + path + " can't be read: " + error.what());
  }
}

void WriteGltf(const Mesh& mesh, const std::string& path) {
  std::string binary;
  json::Value accessors = json::Value::Array(), views = accessors, attributes = json::Value::Object();
  // Appends a list to the binary part, describes it by a view and an accessor, and returns the
  // accessor's index. The count is given separately because some lists are flat: three colours are
  // 12 numbers but 3 elements.
  auto add = [&](const auto& list, size_t count, const char* type, NumberKind component,
                 bool isShare = false) {
    const size_t bytes = list.size() * sizeof(list[0]);
    views.Add(json::Value::Object({{"buffer", 0}, {"byteOffset", binary.size()}, {"byteLength", bytes}}));
    binary.append(reinterpret_cast<const char*>(list.data()), bytes);
    // The next list must start at a multiple of four: 10 bytes become 12. The view's length was
    // noted before and leaves the filling out.
    binary.resize((binary.size() + 3) / 4 * 4);
    json::Value& accessor = accessors.Add(json::Value::Object({{"bufferView", views.Size() - 1},
                                                               {"componentType", uint64_t(component)},
                                                               {"count", count},
                                                               {"type", type}}));
    if (isShare) accessor.Set("normalized", true);
    return accessors.Size() - 1;
  };

  const std::vector<Vertex>& vertices = mesh.Vertices();
  std::vector<Vec3> positions, normals;
  std::vector<uint16_t> colors;
  std::vector<uint8_t> materials;
  std::vector<Vec2> uvs;
  Vec3 low(0), high(0);
  for (const Vertex& v : vertices) {
    Vec3 position = v.position * turned;
    // The first position sets both corners, or the box would include the origin.
    low = positions.empty() ? position : glm::min(low, position);
    high = positions.empty() ? position : glm::max(high, position);
    positions.push_back(position);
    normals.push_back(Vec3(v.normal[0], v.normal[1], v.normal[2]) / 127.f * turned);
    // Squaring crowds dark colours together, so 8 bits won't do: level 1 of 255 becomes 1 of 65535
    // and level 2 becomes 4, where in 8 bits both would round to 0.
    for (int i = 0; i < 3; ++i) colors.push_back(uint16_t(AsLight(v.color[i] / 255.f) * 65535 + .5f));
    // Alpha is no light and stays linear: 255 * 257 = 65535.
    colors.push_back(uint16_t(v.color[3] * 257));
    // The fourth byte only fills each element up to four bytes; the reader ignores it.
    materials.insert(materials.end(), {v.material[0], v.material[1], v.material[2], 0});
    uvs.push_back(v.uv);
  }
  const size_t count = vertices.size();
  if (count) {
    auto corner = [](Vec3 v) { return json::Value::Array({v.x, v.y, v.z}); };
    // Must be the first accessor, as the next lines give number 0 the bounds that the format
    // demands for positions.
    attributes.Set("POSITION", add(positions, count, "VEC3", Real));
    accessors[0].Set("min", corner(low));
    accessors[0].Set("max", corner(high));
    attributes.Set("NORMAL", add(normals, count, "VEC3", Real));
    attributes.Set("COLOR_0", add(colors, count, "VEC4", Uint16, true));
    attributes.Set("TEXCOORD_0", add(uvs, count, "VEC2", Real));
    attributes.Set(ownMaterial, add(materials, count, "VEC4", Uint8, true));
  }
  json::Value primitives = json::Value::Array();
  // All parts name the same attributes, by which AddPart recognizes that they share their vertices
  // and doesn't add them again.
  for (int part = 0; part < mesh.PartCount(); ++part) {
    std::vector<uint32_t> indices = mesh.Indices(part);
    // The same swap as in AddPart, on a copy: 0, 1, 2 becomes 0, 2, 1, and reading turns it back.
    for (size_t i = 0; i + 2 < indices.size(); i += 3) std::swap(indices[i + 1], indices[i + 2]);
    primitives.Add(json::Value::Object(
        {{"attributes", attributes}, {"indices", add(indices, indices.size(), "SCALAR", Uint32)}}));
  }

  auto one = [](json::Value element) { return json::Value::Array({std::move(element)}); };
  auto object = [](std::string name, json::Value value) {
    return json::Value::Object({{std::move(name), std::move(value)}});
  };
  // The buffer has no address, which makes it the binary chunk. Its length is final only now that
  // every list has been added.
  std::string text = json::Value::Object({{"asset", object("version", "2.0")},
                                          {"scene", 0},
                                          {"scenes", one(object("nodes", one(0)))},
                                          {"nodes", one(object("mesh", 0))},
                                          {"meshes", one(object("primitives", primitives))},
                                          {"accessors", accessors},
                                          {"bufferViews", views},
                                          {"buffers", one(object("byteLength", binary.size()))}})
                         .ToText();
  // Chunks end at multiples of four. JSON allows spaces at its end; the binary part was filled up
  // by add.
  text.resize((text.size() + 3) / 4 * 4, ' ');
  std::string file(magic);
  auto put = [&](std::initializer_list<size_t> numbers) {
    for (size_t number : numbers) {
      const uint32_t word = uint32_t(number);
      file.append(reinterpret_cast<const char*>(&word), sizeof word);
    }
  };
  constexpr size_t head = 12, chunkHead = 8;
  // The whole file's length, with all heads: a text of 800 and 240 binary bytes make 12 + 8 + 800
  // + 8 + 240 = 1068.
  put({version, head + chunkHead + text.size() + chunkHead + binary.size()});
  put({text.size(), jsonChunk});
  file += text;
  put({binary.size(), binaryChunk});
  Files::Write(path, file + binary);
}

}  // namespace engine
