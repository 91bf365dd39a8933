// A server with two bundles, and a game that knows of them: "Moon" and "Mars", both with the label "Far".
// Each template in them has words for a name.
#pragma once

#include <string>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/assets/Catalog.h"
#include "engine/storage/Checksum.h"
#include "engine/storage/Files.h"
#include "engine/storage/Zip.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/TestServer.h"

namespace engine {

// The folder content has what the game came with, made has the catalog built with it, and the
// server has what can be fetched. Game and server begin with the same catalog; offering another
// Moon makes them differ.
struct BundleStorage {
  struct Packed {
    Bundle bundle;
    std::string archive;
  };

  BundleStorage() {
    // Kept in a static because Redirect has no object to ask. Of two storages alive at once, the
    // later one's address would hold for both.
    Address() = server.Address("");
    Files::Write(made.path / "Bundles/catalog.json", Text(Moon()));
    Files::Write(content.path / "Near.json", TemplateNamed("2 km"));
    Offer(Moon());
  }

  static std::string TemplateNamed(const std::string& words) { return R"({"name": ")" + words + "\"}"; }
  // Size and checksum are those of the finished archive, so that is packed first. The sizes in the
  // list of files are those of the unpacked contents.
  static Packed Pack(const std::string& name, const std::vector<Zip::Entry>& entries) {
    Packed packed{.archive = Zip::Pack(entries)};
    packed.bundle = {.name = name,
                     .file = name + ".zip",
                     .size = int64_t(packed.archive.size()),
                     .sha256 = Checksum::Sha256(packed.archive),
                     .labels = {"Far"}};
    for (const Zip::Entry& entry : entries)
      packed.bundle.files.emplace_back(entry.name, int64_t(entry.content.size()));
    return packed;
  }

  static Packed Moon(const std::string& words = "384 thousand km") {
    return Pack("Moon", {{"Far/Moon.json", TemplateNamed(words)},
                         {"Far/Long.json", TemplateNamed(LongWords())},
                         {"Near.json", TemplateNamed("not what the game came with")}});
  }
  static Packed Mars() { return Pack("Mars", {{"Far/Mars.json", TemplateNamed("225 million km")}}); }
  static std::string LongWords() { return std::string(200'000, 'w'); }

  // Other words give another archive, and with it another size and checksum in the catalog and
  // another hash. All are made from the same moon here, so they agree.
  void Offer(const Packed& moon) {
    server.Answer("/catalog.json", {.body = Text(moon)});
    server.Answer("/catalog.hash", {.body = Checksum::Crc32(Text(moon))});
    server.Answer("/Moon.zip", {.body = moon.archive});
    server.Answer("/Mars.zip", {.body = Mars().archive});
  }
  int BundlesAskedFor() const {
    int count = 0;
    // Counts requests and not bundles: one that is asked for twice adds two.
    for (const auto& request : server.Requests()) count += request.target.ends_with(".zip");
    return count;
  }

  static std::string Text(const Packed& moon) {
    return Catalog{.name = "far", .address = "https://far.test/", .bundles = {moon.bundle, Mars().bundle}}
        .ToJson()
        .ToText();
  }
  /// The server has another address at each start.
  static std::string Redirect(const AssetLocation& location) {
    // Keeps what follows the last slash, with the slash: a source that ends in "/Moon.zip" becomes
    // the server's address and "/Moon.zip".
    return Address() + location.source.substr(location.source.rfind('/'));
  }

  TemporaryFolder made, content;
  TestServer server;

 private:
  static std::string& Address() {
    static std::string address;
    return address;
  }
};

}  // namespace engine
