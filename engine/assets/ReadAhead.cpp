/*
 * Reads files on workers in rounds: Begin shares out the files of what was found, waits for them,
 * and takes the needs inside them as the next round, until one brings nothing new. Then it loads
 * the assets it came across. The map of files underway holds weak pointers, so a file lasts only
 * as long as its job or somebody's list holds it.
 */
#include "engine/assets/ReadAhead.h"

#include <ranges>
#include <set>

#include "engine/assets/Assets.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Wait.h"
#include "engine/tasks/Worker.h"

namespace engine {

static Static<std::map<Library::AsType, std::weak_ptr<ReadAhead::File>>> underway;

std::shared_ptr<const ReadAhead::File> ReadAhead::Find(const Library::AsType& file) {
  auto found = underway->find(file);
  auto held = found == underway->end() ? nullptr : found->second.lock();
  // A file still being read counts as none, since the worker may be writing to it.
  return held && held->ended.Done() ? held : nullptr;
}

/// Whoever wants the same file gets the same.
std::shared_ptr<const ReadAhead::File> ReadAhead::Share(const std::filesystem::path& file,
                                                        const Loader* loader) {
  // The type is part of the key: one file read by two loaders gives two entries, and JSON has null
  // there.
  std::weak_ptr<File>& known = (*underway)[{file, loader ? &loader->type() : nullptr}];
  if (auto held = known.lock()) return held;
  auto read = std::make_shared<File>();
  known = read;
  read->ended = OnWorkerSoon([read, file, loader] {
    try {
      if (loader) {
        read->asset = loader->read(file);
      } else {
        // When this throws, the task still ends normally, so one bad file doesn't stop the waiting
        // in Begin.
        read->document = json::Parse(engine::Files::Read(file));
        read->needs = NeedsOf(*read->document);
      }
    } catch (const std::exception&) {
    }
  });
  return read;
}

/// What lies behind an address and isn't loaded.
void ReadAhead::Add(const Need& need, Files& files) {
  auto found = library->files.find(need.address);
  if (found == library->files.end()) return;
  for (const std::filesystem::path file : found->second) {
    if (file.extension() == jsonEnding) {
      // A part is read even if it is loaded, because its text is needed again for what uses it.
      if (need.type && (need.isPart || !library->loaded.contains({file, nullptr})))
        files.push_back(Share(file, nullptr));
      continue;
    }
    for (const Loader& loader : Loaders()) {
      if (loader.Fits(file, need.type ? *need.type : TypeOf<Asset>()) &&
          !library->loaded.contains({file, &loader.type()}))
        files.push_back(Share(file, &loader));
    }
  }
}

Task<ReadAhead::Files> ReadAhead::Begin(std::string address, const TypeInfo* type) {
  std::erase_if(*underway, [](const auto& entry) { return entry.second.expired(); });
  Files files;
  std::vector<Need> found{{address, type ? type : &TypeOf<SceneObject>(), !type}}, assets;
  std::set<std::pair<std::string, const TypeInfo*>> known;
  while (!found.empty()) {
    const size_t before = files.size();
    for (Need& need : std::exchange(found, {})) {
      // Ends circles, such as A that refers to B and B to A.
      if (!known.emplace(need.address, need.type).second) continue;
      const size_t own = files.size();
      Add(need, files);
      if (files.size() > own && need.type && !need.isPart && need.address != address)
        assets.push_back(std::move(need));
    }
    // Those before this index were waited for in earlier rounds.
    for (size_t i = before; i < files.size(); ++i) {
      const File& file = *files[i];
      co_await file.ended;
      found.insert(found.end(), file.needs.begin(), file.needs.end());
    }
  }
  // If the scene refers to B and B to C, the list is B, C, and C is read first.
  for (const Need& need : assets | std::views::reverse) {  // the innermost first
    co_await SpareTime();
    try {
      Assets::Read(need.address, *need.type);
    } catch (const std::exception&) {  // who refers to it says so
    }
  }
  co_return files;
}

}  // namespace engine
