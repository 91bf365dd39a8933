// Reads what people write under content/: configs, templates and scenes.
#pragma once

#include <deque>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/assets/References.h"

namespace engine {

/// First everything is made, then all fields are read: so they may refer to each other in circles. Whatever
/// is wrong is logged with file, object and field, and the rest is read all the same.
class ContentReader final : public References {
 public:
  /// Throws when the file can't be read at all.
  ContentReader(const std::string& address, const std::filesystem::path& file);

  Ref<Asset> asset;       // a config or a template; unset for a scene
  Ref<SceneObject> root;  // of a template; of a scene what holds its roots

  void ReadFields();

  void Report(const std::string& path, const std::string& message) override;

 private:
  struct Document {
    std::filesystem::path file;
    std::shared_ptr<const json::Value> json;
  };
  /// What is being read.
  struct Where {
    const Document* document;
    std::string path;                     // of the object in the document
    const SceneObject* object = nullptr;  // unset for a config
    std::string member = {};              // of the object
    std::string set = {};                 // what is set inside a used template
  };

  const Document& Open(const std::string& address, const std::filesystem::path& file);
  Ref<SceneObject> ReadTemplate(const std::string& address, const Document& document, Transform* parent);
  Ref<SceneObject> ReadObject(const json::Value& json, Where where, Transform* parent,
                              std::string name = "Object");
  void ReadMember(const json::Value& owner, const json::Member& member, const Where& where,
                  SceneObject& object);
  void ReadChildren(const json::Value& json, const Where& where, Transform& parent);
  void ReadSet(std::string_view path, const json::Value& json, const Where& where, SceneObject& object);
  void ReadLater(const json::Value* json, Where where, Ref<Object> object);
  /// Reports what goes wrong.
  void Read(const Where& where, const std::function<void()>& read);

  std::map<std::string, std::unique_ptr<Document>> documents_;  // the templates that it uses, too
  std::deque<json::Value> made_;                                // of what is set
  std::vector<std::string> open_;  // those that are being read, the innermost last
  std::vector<std::function<void()>> fields_;
  json::Settings settings_;
  const Where* where_ = nullptr;
};

}  // namespace engine
