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
    v.SetNormal(Normalize(Vec3(i - 128, 40, i % 7 - 3)));
    v.color[0] = uint8_t(i), v.color[1] = uint8_t(255 - i), v.color[2] = uint8_t(i / 2),
    v.color[3] = uint8_t(i);
    v.material[0] = uint8_t(i), v.material[1] = uint8_t(i / 3), v.material[2] = uint8_t(i / 5);
    v.uv = {i * 1.5f, -i / 7.f};
    vertices.push_back(v);
  }
  auto mesh = New<Mesh>();
  mesh->Set(vertices, {{0, 1, 2, 3, 4, 5}, {253, 254, 255}});
  TemporaryFolder folder;
  WriteGltf(*mesh, folder.path / "model.glb");
  auto read = ReadGltf(folder.path / "model.glb");
  ASSERT_EQ(read->PartCount(), 2);
  EXPECT_EQ(read->Indices(0), mesh->Indices(0));
  EXPECT_EQ(read->Indices(1), mesh->Indices(1));
  ASSERT_EQ(read->Vertices().size(), vertices.size());
  for (size_t i = 0; i < vertices.size(); ++i)
    EXPECT_EQ(std::memcmp(&read->Vertices()[i], &vertices[i], sizeof(Vertex)), 0) << i;
}

TEST(ModelTest, DamagedFilesGiveAReason) {
  TemporaryFolder folder;
  auto write = [&](const char* name, std::string_view text) {
    std::ofstream(folder.path / name) << text;
    return (folder.path / name).string();
  };
  EXPECT_THROW(ReadGltf(folder.path / "none.glb"), Error);
  EXPECT_THROW(ReadGltf(write("short.glb", "glTF\2")), Error);
  // Its positions lie beyond the end of the buffer.
  EXPECT_THROW(ReadGltf(write("beyond.gltf", R"({"asset": {"version": "2.0"}, "scenes": [{"nodes": [0]}],
    "nodes": [{"mesh": 0}], "meshes": [{"primitives": [{"attributes": {"POSITION": 0}}]}],
    "accessors": [{"bufferView": 0, "componentType": 5126, "count": 300, "type": "VEC3"}],
    "bufferViews": [{"buffer": 0, "byteLength": 12}],
    "buffers": [{"byteLength": 12, "uri": "data:application/octet-stream;base64,AAAAAAAAAAAAAAAA"}]})")),
               Error);
  EXPECT_THROW(Texture::FromFile(write("text.png", "no picture")), Error);
}

TEST(ModelTest, ATextureReadsBackAsItWasWritten) {
  auto texture = Texture::Draw(3, 2, [](int x, int y) { return Color{x / 2.f, y / 1.f, .2f, x ? 1 : .4f}; });
  TemporaryFolder folder;
  texture->Save(folder.path / "picture.png");
  auto read = Texture::FromFile(folder.path / "picture.png");
  EXPECT_EQ(read->Width(), 3);
  EXPECT_TRUE(std::ranges::equal(read->Pixels(), texture->Pixels()));
  EXPECT_THROW(texture->SetPixel(3, 0, {}), RangeError);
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
  EXPECT_EQ(Material(material).Float("_Arc1"), 30);
  EXPECT_EQ(shader->Find("_Other"), nullptr);
  EXPECT_THROW(Shader::FromText("Bad", "colour _Tint\n--- vertex\n--- pixel\n"), Error);
  EXPECT_THROW(Shader::BuiltIn("Nothing"), KeyError);
}

}  // namespace
}  // namespace engine
