#include "engine/storage/Preferences.h"

#include <sqlite3.h>

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <variant>

#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

using Value = std::variant<std::string, int64_t, double>;

struct Closer {
  void operator()(sqlite3* database) const { sqlite3_close(database); }
  void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Statement = std::unique_ptr<sqlite3_stmt, Closer>;

struct DamagedError : FileError {
  using FileError::FileError;
};

class Database {
 public:
  explicit Database(const fs::path& file) {
    sqlite3* opened = nullptr;
    int result = sqlite3_open(file.c_str(), &opened);
    database_.reset(opened);
    Check(result);
    sqlite3_busy_timeout(opened, 2000);
    // A kill at any moment loses nothing that was written, and a crash of the machine at most the latest.
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = NORMAL");
    Run("CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY NOT NULL, value)");
  }

  Statement Prepare(const char* sql) {
    sqlite3_stmt* statement = nullptr;
    Check(sqlite3_prepare_v2(database_.get(), sql, -1, &statement, nullptr));
    return Statement(statement);
  }
  bool Step(const Statement& statement) {
    int result = sqlite3_step(statement.get());
    if (result != SQLITE_DONE) Check(result);
    return result == SQLITE_ROW;
  }
  void Run(const char* sql) {
    Statement statement = Prepare(sql);
    while (Step(statement)) continue;
  }
  /// Of what has failed; often it is undone already.
  void RollBack() { sqlite3_exec(database_.get(), "ROLLBACK", nullptr, nullptr, nullptr); }

 private:
  void Check(int result) {
    if (result == SQLITE_OK || result == SQLITE_ROW) return;
    std::string message = sqlite3_errmsg(database_.get());
    if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) throw DamagedError(message);
    throw FileError(message);
  }
  std::unique_ptr<sqlite3, Closer> database_;
};

class Store {
 public:
  Store() : file_(Folders::Data() / "preferences.db") {
    fs::create_directories(file_.parent_path());
    try {
      database_.emplace(file_);
      Load();
    } catch (const DamagedError& error) {
      StartAnew(error);
    }
  }

  void Set(std::string_view key, Value value) {
    auto found = values.find(key);
    if (found != values.end() && found->second == value) return;
    values.insert_or_assign(std::string(key), std::move(value));
    changed_.emplace(key);
  }
  void Delete(std::string_view key) {
    auto found = values.find(key);
    if (found == values.end()) return;
    changed_.insert(found->first);
    values.erase(found);
  }

  void Save() {
    if (changed_.empty()) return;
    try {
      WriteChanges();
    } catch (const DamagedError& error) {
      StartAnew(error);
      WriteChanges();
    }
  }

  std::map<std::string, Value, std::less<>> values;

 private:
  void Load() {
    Statement rows = database_->Prepare("SELECT key, value FROM preferences");
    while (database_->Step(rows)) {
      auto text = [&](int column) {
        auto* bytes = static_cast<const char*>(sqlite3_column_blob(rows.get(), column));
        return std::string(bytes, sqlite3_column_bytes(rows.get(), column));
      };
      Value& value = values[text(0)];
      switch (sqlite3_column_type(rows.get(), 1)) {
        case SQLITE_INTEGER:
          value = sqlite3_column_int64(rows.get(), 1);
          break;
        case SQLITE_FLOAT:
          value = sqlite3_column_double(rows.get(), 1);
          break;
        default:
          value = text(1);
      }
    }
  }

  /// Puts the damaged file aside and goes on with what is in memory.
  void StartAnew(const DamagedError& error) {
    LogError("the preferences are damaged and start anew with what could be read: " + error.Message());
    database_.reset();
    for (const char* part : {"-wal", "-shm", ""}) {
      std::error_code none;  // not every part is there
      fs::rename(file_.string() + part, file_.string() + ".damaged" + part, none);
    }
    for (const auto& [key, value] : values) changed_.insert(key);
    database_.emplace(file_);
  }

  void WriteChanges() {
    database_->Run("BEGIN IMMEDIATE");
    try {
      for (const std::string& key : changed_) Write(key);
      database_->Run("COMMIT");
    } catch (...) {
      database_->RollBack();
      throw;
    }
    changed_.clear();
  }

  void Write(const std::string& key) {
    auto found = values.find(key);
    bool isDeleted = found == values.end();
    Statement statement = database_->Prepare(isDeleted ? "DELETE FROM preferences WHERE key = ?1"
                                                       : "REPLACE INTO preferences VALUES (?1, ?2)");
    sqlite3_bind_text64(statement.get(), 1, key.data(), key.size(), SQLITE_STATIC, SQLITE_UTF8);
    if (!isDeleted) {
      const Value& value = found->second;
      if (auto* text = std::get_if<std::string>(&value)) {
        sqlite3_bind_text64(statement.get(), 2, text->data(), text->size(), SQLITE_STATIC, SQLITE_UTF8);
      } else if (auto* whole = std::get_if<int64_t>(&value)) {
        sqlite3_bind_int64(statement.get(), 2, *whole);
      } else {
        sqlite3_bind_double(statement.get(), 2, std::get<double>(value));
      }
    }
    database_->Step(statement);
  }

  fs::path file_;
  std::optional<Database> database_;
  std::set<std::string, std::less<>> changed_;
};

Static<std::unique_ptr<Store>> opened;

/// Opened at its first use. When that fails, the error reaches whoever asked, and the next tries again: going
/// on without the saved values would soon overwrite them.
Store& OpenStore() {
  if (!*opened) *opened = std::make_unique<Store>();
  return **opened;
}

template <class T>
T Get(std::string_view key, T fallback) {
  const auto& values = OpenStore().values;
  auto found = values.find(key);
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
  Store& store = OpenStore();
  while (!store.values.empty()) store.Delete(std::string(store.values.begin()->first));
}

bool Preferences::Save() {
  if (!*opened) return true;
  try {
    (*opened)->Save();
    return true;
  } catch (const FileError& error) {
    LogError("the preferences can't be saved: " + error.Message());
    return false;
  }
}

}  // namespace engine
