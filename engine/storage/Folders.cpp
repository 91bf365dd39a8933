/*
 * Finds the application's folders, each at its first request, and keeps them in one shared record
 * that the setters fill ahead of time. Data and cache follow the desktop's variables or the home
 * folder; content and made are searched for from the program upwards.
 */
#include "engine/storage/Folders.h"

#include <pwd.h>
#include <unistd.h>

#include <cstdlib>

#include "engine/core/Static.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

// An empty path means not chosen yet. The getters return references into this record, so a later
// setter changes what their callers hold.
struct Chosen {
  fs::path data, cache, content, made;
};
Static<Chosen> chosen;

fs::path Home() {
  const char* home = std::getenv("HOME");
  if (home && *home) return home;
  const passwd* user = getpwuid(getuid());
  return user ? user->pw_dir : "/";
}

fs::path Own(const char* variable, const char* underHome) {
  const char* set = std::getenv(variable);
  // The rules of the desktop: a path that isn't absolute counts as none.
  fs::path base = set && fs::path(set).is_absolute() ? fs::path(set) : Home() / underHome;
  return base / "velodash";
}

fs::path FindBesideProgram(const char* name) {
  fs::path program = fs::read_symlink("/proc/self/exe");
  // For /opt/game/bin/run this tries /opt/game/bin, /opt/game and /opt; the root itself isn't
  // tried. When none has the folder, the path beside the program is returned although nothing is
  // there.
  for (fs::path folder = program.parent_path(); folder != folder.root_path(); folder = folder.parent_path()) {
    if (fs::is_directory(folder / name)) return folder / name;
  }
  return program.parent_path() / name;
}

}  // namespace

const fs::path& Folders::Data() {
  if (chosen->data.empty()) chosen->data = Own("XDG_DATA_HOME", ".local/share");
  return chosen->data;
}
const fs::path& Folders::Cache() {
  if (chosen->cache.empty()) chosen->cache = Own("XDG_CACHE_HOME", ".cache");
  return chosen->cache;
}
const fs::path& Folders::Content() {
  if (chosen->content.empty()) chosen->content = FindBesideProgram("content");
  return chosen->content;
}
const fs::path& Folders::Made() {
  if (chosen->made.empty()) chosen->made = FindBesideProgram("made");
  return chosen->made;
}

void Folders::SetData(const fs::path& folder) {
  // Made absolute now, so that a later change of the working directory doesn't move it.
  chosen->data = fs::absolute(folder);
  chosen->cache = chosen->data / "cache";
}
void Folders::SetContent(const fs::path& folder) { chosen->content = fs::absolute(folder); }
void Folders::SetMade(const fs::path& folder) { chosen->made = fs::absolute(folder); }

}  // namespace engine
