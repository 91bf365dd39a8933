/*
 * Turns meshes, textures and JSON values into files under one folder, and gives an address for
 * each. Each Save first writes to a name that carries the process id, then moves the result into
 * place unless a file with the same bytes is there. Builds that run side by side thus don't write
 * into each other's half-made files. A process that ends between the two steps leaves its file
 * behind, and RemoveRemains knows it by that id.
 */
#include "tools/models/Content.h"

#include <fstream>
#include <regex>
#include <sstream>

#include "engine/render/Gltf.h"
#include "engine/storage/Files.h"

namespace models {

namespace fs = std::filesystem;
using engine::json::Value;

namespace {

std::string TextOf(const fs::path& file) {
  std::ifstream stream(file, std::ios::binary);
  std::stringstream text;
  text << stream.rdbuf();
  return text.str();
}

/// Several builds may do this at once.
void MoveInto(const fs::path& made, const fs::path& file) {
  if (fs::exists(file) && TextOf(made) == TextOf(file))
    fs::remove(made);
  else
    fs::rename(made, file);
}

}  // namespace

void Content::RemoveRemains() const {
  static const std::regex unfinished(R"(.*-(\d+)\.(glb|png|json)(\..*)?)");
  std::vector<fs::path> remains;
  std::error_code error;  // another build may move its files meanwhile
  for (fs::recursive_directory_iterator file(folder_, error), end; !error && file != end;
       file.increment(error)) {
    const std::string name = file->path().filename();
    std::smatch parts;
    // The last number before the ending counts: Car-12-4711.glb gives 4711. If /proc has no such
    // entry, that process has ended.
    if (std::regex_match(name, parts, unfinished) && !fs::exists("/proc/" + parts.str(1)))
      remains.push_back(file->path());
  }
  // Removal waits until the walk is over, so that the iterator's folders don't change under it.
  for (const fs::path& file : remains) fs::remove(file, error);
}

fs::path Content::Prepare(const std::string& name, const char* ending) {
  fs::path file = folder_ / (name + ending);
  fs::create_directories(file.parent_path());
  return file;
}

std::string Content::Save(const std::string& name, const engine::Mesh& mesh) {
  fs::path file = Prepare(name, ".glb"), made = Prepare(name + "-" + std::to_string(getpid()), ".glb");
  engine::WriteGltf(mesh, made);
  MoveInto(made, file);
  // With a folder_ of out/Content, the name Cars/Body gives Content/Cars/Body, without the ending.
  return folder_.filename() / name;
}

std::string Content::Save(const std::string& name, const engine::Texture& texture) {
  fs::path file = Prepare(name, ".png"), made = Prepare(name + "-" + std::to_string(getpid()), ".png");
  texture.Save(made);
  MoveInto(made, file);
  return folder_.filename() / name;
}

std::string Content::Save(const std::string& name, const Value& json) {
  fs::path file = Prepare(name, ".json"), made = Prepare(name + "-" + std::to_string(getpid()), ".json");
  // The stream is a temporary, closed when this statement ends, so MoveInto compares the whole
  // text.
  std::ofstream(made) << json.ToText(true) << "\n";
  MoveInto(made, file);
  return folder_.filename() / name;
}

// Materials is looked for beside folder_, not in it. Alpha is dropped.
Vec3 Content::PaintColor(const std::string& name) const {
  Value json =
      engine::json::Parse(engine::Files::Read(folder_.parent_path() / "Materials/Paints" / (name + ".json")));
  engine::Color color = engine::Color::TryParse(json["Material"]["colors"]["_BaseColor"].AsText()).value();
  return {color.r, color.g, color.b};
}

Value Content::Object(const std::string& name, const std::string& model, const engine::Mesh& mesh,
                      const std::vector<std::string>& materials) {
  Value list = Value::Array();
  for (const std::string& material : materials) list.Add(material);
  Value renderer = Value::Object({{"mesh", Save(model, mesh)}, {"materials", list}});
  return Value::Object({{"name", name}, {"MeshRenderer", renderer}});
}

}  // namespace models
