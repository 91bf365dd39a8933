/*
 * Holds one device profile for the whole process, and beside it the clipboard and the latest link
 * of off-screen runs. The profile is read through Profile() and replaced as a whole by SetProfile;
 * InstallationId() alone writes into it in place. Disk sizes and the kept installation id both go
 * by Folders::Data(). The desktop's clipboard and browser are reached only while a window is
 * shown.
 */
#include "engine/host/Device.h"

#include <SDL2/SDL.h>

#include <cstdlib>
#include <filesystem>
#include <sstream>

#include "engine/core/Guid.h"
#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/host/Window.h"
#include "engine/json/General.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"

namespace engine {

REFLECT(DeviceProfile) {
  FIELD(platform);
  FIELD(editor);
  FIELD(developmentBuild);
  FIELD(applicationId);
  FIELD(applicationName);
  FIELD(version);
  FIELD(installationId);
  FIELD(model);
  FIELD(name);
  FIELD(systemName);
  FIELD(systemFamily);
  FIELD(systemApi);
  FIELD(language);
  FIELD(network);
  FIELD(processor);
  FIELD(processors);
  FIELD(processorMegahertz);
  FIELD(memoryMegabytes);
  FIELD(graphics);
  FIELD(graphicsVendor);
  FIELD(graphicsApi);
  FIELD(graphicsMegabytes);
  FIELD(screenWidth);
  FIELD(screenHeight);
  FIELD(dpi);
  FIELD(refreshRate);
  FIELD(notchLeft);
  FIELD(notchBottom);
  FIELD(notchRight);
  FIELD(notchTop);
}

namespace {

struct State {
  DeviceProfile profile;
  std::string clipboard;  // off-screen runs leave the desk's alone
  std::string openedLink;
};
Static<State> state;

/// Of the disk that holds saved data, whose folder may not be there yet.
std::filesystem::space_info Disk() {
  std::error_code missing;
  const std::filesystem::space_info disk = std::filesystem::space(Folders::Data(), missing);
  if (!missing) return disk;
  // The nearest parent that exists is asked instead: of /a/b/c with only /a there, the sizes are
  // those of the disk under /a.
  std::filesystem::path folder = Folders::Data();
  while (!std::filesystem::exists(folder, missing)) folder = folder.parent_path();
  return std::filesystem::space(folder);
}

}  // namespace

const DeviceProfile& Device::Profile() { return state->profile; }

void Device::SetProfile(DeviceProfile profile) {
  // Screen::SafeArea() divides by both sizes. The check comes before the assignment, so a refused
  // profile leaves the old one in place.
  if (profile.screenWidth < 1 || profile.screenHeight < 1) throw ArgumentError("a device has a screen");
  state->profile = std::move(profile);
}

DeviceProfile Device::ReadProfile(const std::string& file) {
  return json::Read<DeviceProfile>(Files::Read(file), {.strict = true});
}

std::string Device::InstallationId() {
  // A reference into the profile: what is read or made below stays there, and later calls return
  // at the next line without touching the disk. An id that the profile brought along wins over the
  // file.
  std::string& id = state->profile.installationId;
  if (!id.empty()) return id;
  std::filesystem::path file = Folders::Data() / "installation-id";
  try {
    std::error_code none;
    if (std::filesystem::exists(file, none)) id = Files::Read(file);
    // An empty id, from a file that isn't there, and text that is no Guid both fall through to a
    // new id, which then replaces the file.
    if (Guid::TryParse(id)) return id;
    id = Guid::New().ToText();
    Files::Write(file, id);
  } catch (const FileError& error) {  // then it lasts until the game ends
    LogError(error.Message());
    // Empty only if the reading failed. After a failed write the new id is already set and is
    // kept.
    if (id.empty()) id = Guid::New().ToText();
  }
  return id;
}

std::string Device::Clipboard() {
  if (!Window::IsShown()) return state->clipboard;
  // SDL allocates the text and leaves it to the caller to free. The string returned below is a
  // copy made before that happens.
  std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}
void Device::SetClipboard(const std::string& text) {
  state->clipboard = text;
  if (Window::IsShown()) SDL_SetClipboardText(text.c_str());
}

int64_t Device::FreeDiskSpace() { return int64_t(Disk().available); }
int64_t Device::TotalDiskSpace() { return int64_t(Disk().capacity); }

/// SDL calls it, and never tells whether it was there.
static bool HasLinkOpener() {
  const char* path = std::getenv("PATH");
  // Without PATH the list is empty, the loop doesn't run and no opener is found.
  std::istringstream folders(path ? path : "");
  for (std::string folder; std::getline(folders, folder, ':');) {
    std::error_code missing;
    if (std::filesystem::exists(folder + "/xdg-open", missing)) return true;
  }
  return false;
}

bool Device::OpenLink(const std::string& address) {
  bool isPage =
      address.starts_with("https://") || address.starts_with("http://") || address.starts_with("market://");
  if (!isPage) return false;
  // Noted before the window is asked about, so off-screen runs can see it too. A refused address
  // leaves the former one.
  state->openedLink = address;
  // Off-screen or without an opener the chain stops before SDL is called, which answers 0 for
  // success.
  return Window::IsShown() && HasLinkOpener() && SDL_OpenURL(address.c_str()) == 0;
}
const std::string& Device::OpenedLink() { return state->openedLink; }

}  // namespace engine
