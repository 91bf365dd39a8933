/*
 * Turns a catalog's JSON into checked bundles and back, and answers which bundles a key means.
 * Parse refuses the whole text at the first bad bundle, and only then indexes them: bundlesByKey
 * holds positions in bundles, which BundlesOf turns into pointers. ToJson leaves that index out,
 * since Parse makes it anew. BundlePlan stands apart: it reads a list of patterns and gives the
 * bundle of the first that matches.
 */
#include "engine/assets/Catalog.h"

#include <algorithm>

#include "engine/storage/Files.h"

namespace engine {

namespace fs = std::filesystem;

static constexpr std::string_view contentEndings[] = {".json", ".glb", ".png", ".svg"};

// Only the last ending goes, so "Models/Sea.glb" and "Models/Sea.png" share the address
// "Models/Sea".
std::string AddressOfFile(const fs::path& name) {
  return fs::path(name).replace_extension().generic_string();
}

std::vector<const Bundle*> Catalog::BundlesOf(std::string_view key) const {
  std::vector<const Bundle*> meant;
  auto found = bundlesByKey.find(std::string(key));
  if (found == bundlesByKey.end()) return meant;
  // The pointers lead into bundles and hold only while that vector is neither changed nor
  // destroyed.
  for (size_t bundle : found->second) meant.push_back(&bundles[bundle]);
  return meant;
}

// ---- As text ----

/// It becomes a part of a path, and of an address.
static const std::string& PlainName(const json::Value& json) {
  const std::string& name = json.AsText();
  // Refusing a dot in front rules out "." and "..", and no slash is among the letters allowed.
  if (name.empty() || name.size() > 100 || name[0] == '.' ||
      name.find_first_not_of("abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_.") !=
          name.npos)
    throw json::Error("not a plain name");
  return name;
}

static int64_t SizeFrom(const json::Value& json) {
  const int64_t size = json.AsWhole();
  // Up to 1073741824 bytes, that number included; zero is a size as well.
  if (size < 0 || size > 1 << 30) throw json::Error("not a size");
  return size;
}

static Bundle BundleFrom(const json::Value& json) {
  Bundle bundle{.name = PlainName(json["name"]),
                .file = PlainName(json["file"]),
                .size = SizeFrom(json["size"]),
                .sha256 = json["sha256"].AsText()};
  // FolderName puts the first 16 of these characters into a path, so nothing but hex digits may
  // stand here. Capital letters are refused.
  if (bundle.sha256.size() != 64 || bundle.sha256.find_first_not_of("0123456789abcdef") != std::string::npos)
    throw json::Error("not a checksum");
  for (const json::Value& label : json["labels"].Elements()) bundle.labels.push_back(label.AsText());
  for (const json::Member& file : json["files"].Members()) {
    const fs::path name = file.name;
    // The name passes only if resolving it gives the same path as simply joining it to the root.
    if (Files::Inside("/", file.name) != "/" / name) throw json::Error("not the plain name of a file");
    if (!std::ranges::count(contentEndings, name.extension().string()))
      throw json::Error("only content may come in a bundle");
    bundle.files.emplace_back(file.name, SizeFrom(file.value));
  }
  return bundle;
}

Catalog Catalog::Parse(std::string_view text) {
  const json::Value json = json::Parse(text, {.bytes = 16 << 20, .depth = 10});
  Catalog catalog{.name = PlainName(json["name"]), .address = json["address"].AsText()};
  // An empty address fails here, too.
  if (!catalog.address.ends_with('/')) throw json::Error("the address is no folder's");
  std::set<std::string> names;
  try {
    for (const json::Value& bundle : json["bundles"].Elements()) {
      catalog.bundles.push_back(BundleFrom(bundle));
      if (!names.insert(catalog.bundles.back().name).second) throw json::Error("two bundles have one name");
    }
  } catch (const ArgumentError& error) {
    throw json::Error(error.Message());
  }
  for (size_t i = 0; i < catalog.bundles.size(); ++i) {
    const Bundle& bundle = catalog.bundles[i];
    // A set takes each position once, however often a key repeats within a bundle. If bundle 0 is
    // "Coast" with the label "Coast" and the files "Sea.glb" and "Sea.png", the index gets "Coast"
    // and "Sea", each with {0}.
    catalog.bundlesByKey[bundle.name].insert(i);
    for (const std::string& label : bundle.labels) catalog.bundlesByKey[label].insert(i);
    for (const auto& [file, size] : bundle.files) catalog.bundlesByKey[AddressOfFile(file)].insert(i);
  }
  return catalog;
}

json::Value Catalog::ToJson() const {
  json::Value all = json::Value::Array();
  for (const Bundle& bundle : bundles) {
    json::Value labels = json::Value::Array(), files = json::Value::Object();
    for (const std::string& label : bundle.labels) labels.Add(label);
    for (const auto& [file, size] : bundle.files) files.Set(file, size);
    all.Add(json::Value::Object({{"name", bundle.name},
                                 {"file", bundle.file},
                                 {"size", bundle.size},
                                 {"sha256", bundle.sha256},
                                 {"labels", labels},
                                 {"files", files}}));
  }
  return json::Value::Object({{"name", name}, {"address", address}, {"bundles", all}});
}

// ---- The plan ----

BundlePlan::BundlePlan(const fs::path& contentFolder) {
  const fs::path file = contentFolder / "Bundles.json";
  std::error_code none;
  // Without the file the plan stays empty, and BundleOf answers "" to everything.
  if (!fs::exists(file, none)) return;
  try {
    const json::Value json = json::Parse(Files::Read(file));
    for (const json::Member& bundle : json.Members()) {
      for (const json::Value& address : bundle.value.Elements())
        bundles_.emplace_back(address.AsText(), bundle.name);
    }
  } catch (const json::Error& error) {
    throw json::Error("Bundles.json: " + error.Message());
  }
}

std::string BundlePlan::BundleOf(std::string_view address) const {
  for (const auto& [wanted, bundle] : bundles_) {
    const bool isFolder = wanted.ends_with('*');
    if (isFolder ? address.starts_with(std::string_view(wanted).substr(0, wanted.size() - 1))
                 : address == wanted)
      return bundle;
  }
  return "";
}

}  // namespace engine
