// Writes what the generator makes into the content folder: models, pictures, and the templates that use them.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/json/Value.h"
#include "tools/models/TrackModels.h"

namespace models {

class Content {
 public:
  explicit Content(std::filesystem::path folder) : folder_(std::move(folder)) {}

  /// What a build left half written when it was ended: else it would come into bundles.
  void RemoveRemains() const;

  /// All of them give back the address. Files that wouldn't change are left alone.
  std::string Save(const std::string& name, const engine::Mesh& mesh);
  std::string Save(const std::string& name, const engine::Texture& texture);
  std::string Save(const std::string& name, const engine::json::Value& json);

  /// An object with a mesh; a material for each of its parts.
  engine::json::Value Object(const std::string& name, const std::string& model, const engine::Mesh& mesh,
                             const std::vector<std::string>& materials);

  /// Of a material in Materials/Paints.
  Vec3 PaintColor(const std::string& name) const;

 private:
  std::filesystem::path Prepare(const std::string& name, const char* ending);
  std::filesystem::path folder_;
};

}  // namespace models
