/*
 * Keeps the preferences in memory and writes the changed ones to a file on Save(). The first use
 * opens a single Store, which reads all values; from then on getters and setters touch only its
 * map, and changed_ collects the keys to write. A damaged file is put aside and replaced from
 * memory. One that can't be read stays as it is, and saving fails instead of overwriting it.
 */
#include "engine/storage/Preferences.h"

#include <memory>
#include <optional>

#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/storage/Folders.h"
#include "engine/storage/PreferencesFile.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

class Store {
 public:
  // A file in another process's hands isn't read at all here: its user is noted and the values
  // stay empty. After other failures the values may still be had by opening the file just to read.
  Store() : path_(Folders::Data() / "preferences.db") {
    try {
      Open();
    } catch (const PreferencesFile::TakenError& error) {
      user = error.process;
      isUnread = true;
    } catch (const FileError&) {
      ReadOnly();
    }
  }

  void Set(std::string_view key, PreferenceValues::mapped_type value) {
    auto found = values.find(key);
    // An equal value isn't marked, so it causes no write. The type counts: a whole 1 replaced by a
    // real 1.0 is a change.
    if (found != values.end() && found->second == value) return;
    values.insert_or_assign(std::string(key), std::move(value));
    changed_.emplace(key);
  }
  void Delete(std::string_view key) {
    auto found = values.find(key);
    if (found == values.end()) return;
    // The key is marked although its value goes: being in changed_ and not in values is what shows
    // Write() a deletion. It must be copied before erase() destroys it.
    changed_.insert(found->first);
    values.erase(found);
  }

  void Save() {
    if (isUnread) throw FileError("they couldn't be read, and are left as they are");
    // Tried again at each save, even with nothing changed, so that success means the file could be
    // opened.
    if (!file_) Connect();
    if (changed_.empty()) return;
    try {
      file_->Write(changed_, values);
    } catch (const PreferencesFile::DamagedError& error) {
      StartAnew(error);
      file_->Write(changed_, values);
    }
    // Reached only after a write that worked; otherwise the keys stay marked for the next save.
    changed_.clear();
  }
  const fs::path& Path() const { return path_; }

  PreferenceValues values;
  bool isUnread = false;    // there is something that `values` lack
  std::optional<int> user;  // another process
  std::string failure;      // of the last time, empty: none

 private:
  void Connect() {
    std::error_code none;  // the next line says what is wrong
    fs::create_directories(path_.parent_path(), none);
    file_.emplace(path_);
  }
  void Open() {
    try {
      Connect();
      file_->ReadInto(values);
    } catch (const PreferencesFile::DamagedError& error) {
      StartAnew(error);
    }
  }
  /// So that the game can be played all the same.
  void ReadOnly() {
    file_.reset();
    std::error_code error;
    // No file at all is no loss: the game starts with empty values, and isUnread stays false.
    if (!fs::exists(path_, error) && !error) return;
    try {
      PreferencesFile::OpenToRead(path_).ReadInto(values);
    } catch (const FileError& error) {
      LogError("the preferences can't be read: " + error.Message());
      isUnread = true;
    }
  }

  /// Puts the damaged file aside and goes on with what is in memory.
  void StartAnew(const FileError& error) {
    LogError("the preferences are damaged and start anew with what could be read: " + error.Message());
    file_.reset();
    Database::PutAside(path_);
    // The new file is empty, so every value has to be written, not just those changed since the
    // last save.
    for (const auto& [key, value] : values) changed_.insert(key);
    Connect();
  }

  const fs::path path_;
  std::optional<PreferencesFile> file_;  // none while it can't be written to
  PreferencesFile::Keys changed_;
};

Static<std::unique_ptr<Store>> opened;
Static<Event<>> saving;

/// Opened at its first use.
Store& OpenStore() {
  if (!*opened) *opened = std::make_unique<Store>();
  return **opened;
}

template <class T>
T Get(std::string_view key, T fallback) {
  const auto& values = OpenStore().values;
  auto found = values.find(key);
  // A value of another type counts as missing: a whole 3 asked for with Real() gives the fallback.
  const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : fallback;
}

}  // namespace

bool Preferences::Has(std::string_view key) { return OpenStore().values.contains(key); }
std::string Preferences::Text(std::string_view key, std::string_view fallback) {
  return Get(key, std::string(fallback));
}
int64_t Preferences::Whole(std::string_view key, int64_t fallback) { return Get(key, fallback); }
double Preferences::Real(std::string_view key, double fallback) { return Get(key, fallback); }

void Preferences::SetText(std::string_view key, std::string_view value) {
  OpenStore().Set(key, std::string(value));
}
void Preferences::SetWhole(std::string_view key, int64_t value) { OpenStore().Set(key, value); }
void Preferences::SetReal(std::string_view key, double value) { OpenStore().Set(key, value); }

void Preferences::Delete(std::string_view key) { OpenStore().Delete(key); }
void Preferences::DeleteAll() {
  // Goes through Delete() key by key so that each gets marked; clearing the map alone would leave
  // the values in the file.
  Store& store = OpenStore();
  while (!store.values.empty()) store.Delete(std::string(store.values.begin()->first));
}

Event<>& Preferences::Saving() { return *saving; }

bool Preferences::Save() {
  // Listeners come first, so what they set is part of this save. They may also be the first to
  // open the store, hence the check after them.
  Saving()();
  if (!*opened) return true;
  Store& store = **opened;
  try {
    store.Save();
    store.failure.clear();
    return true;
  } catch (const FileError& error) {
    // Logged only when the reason differs from the last one: a full disk met at ten saves in a row
    // gives one line, and a success in between makes it count as new.
    if (std::exchange(store.failure, error.Message()) != error.Message()) {
      LogError("nothing can be saved in " + store.Path().string() + ": " + error.Message());
    }
    return false;
  }
}

bool Preferences::AreRead() { return !OpenStore().isUnread; }
std::optional<int> Preferences::OtherUser() { return OpenStore().user; }

}  // namespace engine
