/*
 * Manifest scans the folder, parses each new or changed JSON file and lists those that pass with
 * their CRC-32. File then hands out one of them, if its content still has the checksum that was
 * asked for. Both go through known_, which each scan builds anew.
 */
#include "packages/server/Runtime/Configuration.h"

#include "engine/core/Log.h"
#include "engine/storage/Checksum.h"
#include "engine/storage/Files.h"

namespace server {

namespace fs = std::filesystem;
using engine::Checksum;
using engine::json::Value;

constexpr size_t longestFile = 16 << 20;

Configuration::Configuration(fs::path folder) : folder_(std::move(folder)) {
  std::error_code none;  // without it there are no files
  fs::create_directories(folder_, none);
}

Value Configuration::Manifest(const std::string& url) {
  std::map<std::string, Known> now;
  std::error_code none;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder_, none)) {
    const std::string name = entry.path().filename().string();
    if (!entry.is_regular_file(none) || !name.ends_with(".json") || name.starts_with('.')) continue;
    Known file{entry.last_write_time(none), entry.file_size(none), ""};
    auto before = known_.find(name);
    // An unchanged time and size carry the old checksum over, an empty one too: a broken file is
    // parsed and warned of once, not at each scan.
    if (before != known_.end() && before->second.changed == file.changed &&
        before->second.size == file.size) {
      file.checksum = before->second.checksum;
    } else {
      try {
        const std::string text = engine::Files::Read(entry.path());
        // The parsed value is dropped. The call is here for its exception, which leaves the
        // checksum empty.
        engine::json::Parse(text, {.bytes = longestFile});
        file.checksum = Checksum::Crc32(text);
      } catch (const engine::Error& error) {
        engine::LogWarning("players don't get " + entry.path().string() + ": " + error.Message());
      }
    }
    now.emplace(name, file);
  }
  known_ = std::move(now);

  Value files = Value::Array();
  std::string all;
  for (const auto& [name, file] : known_) {
    if (file.checksum.empty()) continue;
    // The map is sorted by name, so the code doesn't depend on the order in which the folder lists
    // its files.
    all += name + " " + file.checksum + "\n";
    files.Add(Value::Object(
        {{"name", name}, {"originalName", name}, {"path", name}, {"crc32", file.checksum}, {"comment", ""}}));
  }
  return Value::Object(
      {{"code", Checksum::Sha256(all).substr(0, 16)}, {"url", url}, {"files", std::move(files)}});
}

engine::WebServer::Reply Configuration::File(const std::string& name, const std::string& checksum) {
  // After a start known_ is still empty, and a file may be newer than the last scan, so an unknown
  // name gets one fresh scan before the 404.
  if (!known_.contains(name)) Manifest("");
  if (!known_.contains(name)) return {.status = 404};
  try {
    std::string text = engine::Files::Read(engine::Files::Inside(folder_, name));
    // An empty checksum takes the file as it is now.
    if (!checksum.empty() && checksum != Checksum::Crc32(text)) return {.status = 404};
    return {.body = std::move(text), .headers = {{"Content-Type", "application/json"}}};
  } catch (const engine::FileError&) {
    return {.status = 404};
  }
}

}  // namespace server
