#include "engine/storage/PreferencesFile.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <cctype>
#include <cstring>

namespace engine {

namespace fs = std::filesystem;

namespace {

/// For a name with parameters behind it.
std::string Escaped(const fs::path& file) {
  std::string escaped;
  for (unsigned char c : file.string()) {
    char code[4] = {char(c)};
    if (!std::isalnum(c) && !std::strchr("/-_.", c)) std::snprintf(code, sizeof(code), "%%%02X", c);
    escaped += code;
  }
  return escaped;
}

int HolderOf(const fs::path& file) {
  struct flock lock {
    .l_type = F_WRLCK, .l_whence = SEEK_SET, .l_start = 0, .l_len = 0, .l_pid = 0
  };
  const int descriptor = open(file.c_str(), O_RDWR | O_CLOEXEC);
  if (descriptor < 0) return 0;
  const bool known = fcntl(descriptor, F_GETLK, &lock) == 0 && lock.l_type != F_UNLCK;
  close(descriptor);
  return known ? std::max(int(lock.l_pid), 0) : 0;
}

}  // namespace

void PreferencesFile::Closer::operator()(sqlite3* database) const { sqlite3_close(database); }
void PreferencesFile::Closer::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

PreferencesFile::PreferencesFile(const std::string& name, int flags, const char* system) {
  sqlite3* opened = nullptr;
  const int result = sqlite3_open_v2(name.c_str(), &opened, flags, system);
  database_.reset(opened);
  Check(result);
  Run("PRAGMA locking_mode = EXCLUSIVE");
}

PreferencesFile::PreferencesFile(const fs::path& file)
    : PreferencesFile(file.string(), SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE) {
  sqlite3_busy_timeout(database_.get(), 1000);  // the game before may be about to end
  try {
    // A kill at any moment loses nothing that was written, and a crash of the machine at most the latest.
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = NORMAL");
    Run("CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY NOT NULL, value)");
  } catch (TakenError& error) {
    database_.reset();
    error.process = HolderOf(file);
    throw;
  }
  // Room for what is in the log, should the disk be full one day.
  int step = 1 << 20;
  int64_t least = 1;
  sqlite3_file_control(database_.get(), nullptr, SQLITE_FCNTL_CHUNK_SIZE, &step);
  sqlite3_file_control(database_.get(), nullptr, SQLITE_FCNTL_SIZE_HINT, &least);
}

PreferencesFile PreferencesFile::OpenToRead(const fs::path& file) {
  std::error_code none;
  if (fs::exists(file.string() + "-wal", none)) {
    return {file.string(), SQLITE_OPEN_READONLY, "unix-none"};  // its locks would need to write
  }
  return {"file:" + Escaped(file) + "?immutable=1", SQLITE_OPEN_READONLY | SQLITE_OPEN_URI};
}

void PreferencesFile::ReadInto(PreferenceValues& values) const {
  if (!Step(Prepare("SELECT 1 FROM sqlite_master WHERE name = 'preferences'"))) return;
  auto read = [&](const char* sql) {
    Statement rows = Prepare(sql);
    while (Step(rows)) {
      auto text = [&](int column) {
        auto* bytes = static_cast<const char*>(sqlite3_column_blob(rows.get(), column));
        return std::string(bytes, size_t(sqlite3_column_bytes(rows.get(), column)));
      };
      auto& value = values[text(0)];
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
  };
  try {
    read("SELECT key, value FROM preferences ORDER BY rowid");
  } catch (const DamagedError&) {
    read("SELECT key, value FROM preferences ORDER BY rowid DESC");  // what is behind the damage
    throw;
  }
}

void PreferencesFile::Write(const Keys& keys, const PreferenceValues& values) {
  try {
    WriteOnce(keys, values);
  } catch (const DamagedError&) {
    throw;
  } catch (const FileError&) {
    // A full disk still has the room that the log takes, once the file holds what is in it.
    Check(sqlite3_wal_checkpoint_v2(database_.get(), nullptr, SQLITE_CHECKPOINT_RESTART, nullptr, nullptr));
    WriteOnce(keys, values);
  }
}

void PreferencesFile::WriteOnce(const Keys& keys, const PreferenceValues& values) {
  Run("BEGIN IMMEDIATE");
  try {
    for (const std::string& key : keys) {
      auto found = values.find(key);
      const bool isDeleted = found == values.end();
      Statement statement = Prepare(isDeleted ? "DELETE FROM preferences WHERE key = ?1"
                                              : "REPLACE INTO preferences VALUES (?1, ?2)");
      auto bind = [&](int place, const std::string& text) {
        sqlite3_bind_text64(statement.get(), place, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
      };
      bind(1, key);
      if (isDeleted) {
      } else if (auto* text = std::get_if<std::string>(&found->second)) {
        bind(2, *text);
      } else if (auto* whole = std::get_if<int64_t>(&found->second)) {
        sqlite3_bind_int64(statement.get(), 2, *whole);
      } else {
        sqlite3_bind_double(statement.get(), 2, std::get<double>(found->second));
      }
      Step(statement);
    }
    Run("COMMIT");
  } catch (...) {
    sqlite3_exec(database_.get(), "ROLLBACK", nullptr, nullptr, nullptr);  // often it is undone already
    throw;
  }
}

PreferencesFile::Statement PreferencesFile::Prepare(const char* sql) const {
  sqlite3_stmt* statement = nullptr;
  Check(sqlite3_prepare_v2(database_.get(), sql, -1, &statement, nullptr));
  return Statement(statement);
}
bool PreferencesFile::Step(const Statement& statement) const {
  const int result = sqlite3_step(statement.get());
  if (result != SQLITE_DONE) Check(result);
  return result == SQLITE_ROW;
}
void PreferencesFile::Run(const char* sql) const {
  Statement statement = Prepare(sql);
  while (Step(statement)) continue;
}

void PreferencesFile::Check(int result) const {
  if (result == SQLITE_OK || result == SQLITE_ROW) return;
  std::string message = sqlite3_errmsg(database_.get());
  const int reason = sqlite3_system_errno(database_.get());
  if (reason != 0) message += ": " + std::system_category().message(reason);
  if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) throw DamagedError(message);
  if (result == SQLITE_BUSY) throw TakenError(message);
  throw FileError(message);
}

}  // namespace engine
