// Models, pictures and shaders as files.
#include <gtest/gtest.h>

#include <fstream>

#include "engine/render/Gltf.h"
#include "engine/render/Mesh.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "tests/support/TemporaryFolder.h"

namespace engine {
namespace {

TEST(ModelTest, AMeshReadsBackAsItWasWritten) {
  std::vector<Vertex> vertices;
  for (int i = 0; i < 256; ++i) {  // every colour comes through
    Vertex v;
    v.position = {i * .1f + 1, -i * .3f, 1.f / (i + 1)};
    // The fixed 40 keeps the vector from having no length, which couldn't be normalized, even
    // where x and z are both zero.
    v.SetNormal(Normalize(Vec3(i - 128, 40, i % 7 - 3)));
    v.color[0] = uint8_t(i), v.color[1] = uint8_t(255 - i), v.color[2] = uint8_t(i / 2),
    v.color[3] = uint8_t(i);
    v.material[0] = uint8_t(i), v.material[1] = uint8_t(i / 3), v.material[2] = uint8_t(i / 5);
    // Coordinates beyond 1 and below 0 must survive as well; they are not to be wrapped or
    // clamped.
    v.uv = {i * 1.5f, -i / 7.f};
    vertices.push_back(v);
  }
  auto mesh = New<Mesh>();
  // Two parts of different length show that their borders are kept. Most vertices belong to no
  // triangle and must come back all the same.
  mesh->Set(vertices, {{0, 1, 2, 3, 4, 5}, {253, 254, 255}});
  TemporaryFolder folder;
  WriteGltf(*mesh, folder.path / "model.glb");
  auto read = ReadGltf(folder.path / "model.glb");
  ASSERT_EQ(read->PartCount(), 2);
  EXPECT_EQ(read->Indices(0), mesh->Indices(0));
  EXPECT_EQ(read->Indices(1), mesh->Indices(1));
  ASSERT_EQ(read->Vertices().size(), vertices.size());
  // Compares the bytes, so a normal or colour that changes by a single step in its packed form is
  // noticed.
  for (size_t i = 0; i < vertices.size(); ++i)
    EXPECT_EQ(std::memcmp(&read->Vertices()[i], &vertices[i], sizeof(Vertex)), 0) << i;
}

TEST(ModelTest, DamagedFilesGiveAReason) {
  TemporaryFolder folder;
  auto write = [&](const char* name, std::string_view text) {
    // The stream is a temporary and closes at the end of this statement, so the file is complete
    // before anyone reads it.
    std::ofstream(folder.path / name) << text;
    return (folder.path / name).string();
  };
  EXPECT_THROW(ReadGltf(folder.path / "none.glb"), Error);
  // The file has the right first four bytes but ends inside its header.
  EXPECT_THROW(ReadGltf(write("short.glb", "glTF\2")), Error);
  EXPECT_THROW(Texture::FromFile(write("text.png", "no picture")), Error);
}

/// A triangle, with some of its words replaced.
struct TriangleFile {
  TemporaryFolder folder;
  // Three corners of 12 bytes fill the buffer of 36 exactly, so any larger offset, count or stride
  // leads beyond its end.
  std::string text = R"({"asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": [0]}],
    "nodes": [{"mesh": 0, "children": []}], "meshes": [{"primitives": [{"attributes": {"POSITION": 0}}]}],
    "accessors": [{"bufferView": 0, "byteOffset": 0, "componentType": 5126, "count": 3, "type": "VEC3"}],
    "bufferViews": [{"buffer": 0, "byteOffset": 0, "byteLength": 36, "byteStride": 12}],
    "buffers": [{"byteLength": 36, "uri": "corners%20.bin"}]})";

  TriangleFile() {
    const float corners[9] = {0, 0, 0, 1, 0, 0, 0, 1, 0};
    // The name has a real space, which the text writes as %20; the triangle can be read only if
    // the reader decodes the name.
    std::ofstream(folder.path / "corners .bin").write(reinterpret_cast<const char*>(corners), sizeof corners);
  }
  // Works on a copy, so each call starts from the whole text, and replaces only the first match.
  // Gives the number of triangles as text, or the message of the error, so that both outcomes can
  // be compared alike. The words must occur in the text, or replace throws; empty ones match at
  // the start and change nothing.
  std::string Read(std::string_view words, std::string_view by) {
    std::string changed = text;
    changed.replace(changed.find(words), words.size(), by);
    std::ofstream(folder.path / "model.gltf") << changed;
    try {
      return std::to_string(ReadGltf(folder.path / "model.gltf")->TriangleCount());
    } catch (const Error& error) {
      return error.Message();
    }
  }
};

TEST(ModelTest, AFileCannotLeadTheReaderAstray) {
  TriangleFile file;
  EXPECT_EQ(file.Read("", ""), "1");
  // The accessor has a byteOffset too and comes earlier; the longer text makes sure that the one
  // of the buffer view is replaced.
  const std::string below = R"("bufferViews": [{"buffer": 0, "byteOffset": )";
  // The long number is 2^64 - 4: adding the length of 36 in 64 bits wraps round to 32, which would
  // seem to fit.
  for (const char* offset : {"4", "36", "37", "18446744073709551612", "-4"}) {
    EXPECT_NE(file.Read(below + "0", below + offset).find("can't be read"), std::string::npos) << offset;
  }
  struct Case {
    const char *words, *by, *reason;
  };
  // The large numbers are chosen to wrap round: an offset of 2^64 - 12 plus 36 gives 24, and two
  // strides of 2^63 give 0. Node 0 as its own child would be an endless descent. The dots written
  // as %2e show that the name is checked after it is decoded.
  for (const Case& c : {
           Case{"\"byteOffset\": 0, \"comp", "\"byteOffset\": 18446744073709551604, \"comp",
                "ends too early"},
           {"\"count\": 3", "\"count\": 4", "ends too early"},
           {"\"count\": 3", "\"count\": 18446744073709551615", "triangles"},
           {"\"byteStride\": 12", "\"byteStride\": 9223372036854775808", "ends too early"},
           {"\"children\": []}", "\"children\": [1, 1]}, {\"mesh\": 0}", "share"},
           {"\"children\": []", "\"children\": [0]", "share"},
           {"corners%20.bin", "../corners%20.bin", "not a name inside a folder"},
           {"corners%20.bin", "%2e%2e/corners%20.bin", "not a name inside a folder"},
           {"corners%20.bin", "/etc/passwd", "not a name inside a folder"},
       }) {
    const std::string answer = file.Read(c.words, c.by);
    EXPECT_NE(answer.find(c.reason), answer.npos) << c.by << ": " << answer;
  }
}

TEST(ModelTest, ATextureReadsBackAsItWasWritten) {
  // The alpha is below 1 in the first column only, so it is seen to be stored for each pixel.
  auto texture = Texture::Draw(3, 2, [](int x, int y) { return Color{x / 2.f, y / 1.f, .2f, x ? 1 : .4f}; });
  TemporaryFolder folder;
  texture->Save(folder.path / "picture.png");
  auto read = Texture::FromFile(folder.path / "picture.png");
  EXPECT_EQ(read->Width(), 3);
  EXPECT_TRUE(std::ranges::equal(read->Pixels(), texture->Pixels()));
  EXPECT_THROW(texture->SetPixel(3, 0, {}), RangeError);
  // A side of 5000 is beyond the largest that a texture accepts.
  EXPECT_THROW(Texture(5000, 10), RangeError);
}

TEST(ModelTest, AMaterialStartsWithItsShadersValues) {
  auto shader = Shader::FromText("Shield",
                                 "property float _Arc1 90\nproperty color _Tint 1 .5 0 1\norder 3000\n"
                                 "--- vertex\nvoid main() {}\n--- pixel\nvoid main() {}\n");
  Material material(shader);
  EXPECT_EQ(material.Float("_Arc1"), 90);
  EXPECT_EQ(material.GetColor("_Tint"), (Color{1, .5f, 0, 1}));
  material.Values().SetFloat("_Arc1", 30);
  // The copy takes the value that was set, 30, and not the shader's 90.
  EXPECT_EQ(Material(material).Float("_Arc1"), 30);
  EXPECT_EQ(shader->Find("_Other"), nullptr);
  // The first line begins with a word that isn't known, and that is an error rather than a line to
  // skip.
  EXPECT_THROW(Shader::FromText("Bad", "colour _Tint\n--- vertex\n--- pixel\n"), Error);
  EXPECT_THROW(Shader::BuiltIn("Nothing"), KeyError);
}

}  // namespace
}  // namespace engine
