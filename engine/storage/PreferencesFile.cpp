/*
 * Keeps keyed values of three kinds in one SQLite table. To write, the database is held in
 * exclusive mode; to read, it is opened without locks. ReadInto fills a map from the table, and
 * Write brings the rows of the given keys in line with such a map. It does so in one transaction
 * and, after a failure other than damage, moves the log into the file and tries once more.
 */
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
    // Other bytes become % and two hex digits: a space gives %20, and ? gives %3F, as it would
    // otherwise begin the parameters.
    if (!std::isalnum(c) && !std::strchr("/-_.", c)) std::snprintf(code, sizeof(code), "%%%02X", c);
    escaped += code;
  }
  return escaped;
}

// Asks who blocks a write lock on the whole file. Call it only while this process has no lock
// there: closing any descriptor of a file gives up the process's own locks on it.
int HolderOf(const fs::path& file) {
  struct flock lock{.l_type = F_WRLCK, .l_whence = SEEK_SET, .l_start = 0, .l_len = 0, .l_pid = 0};
  const int descriptor = open(file.c_str(), O_RDWR | O_CLOEXEC);
  if (descriptor < 0) return 0;
  const bool known = fcntl(descriptor, F_GETLK, &lock) == 0 && lock.l_type != F_UNLCK;
  close(descriptor);
  return known ? std::max(int(lock.l_pid), 0) : 0;
}

}  // namespace

static Database Open(const fs::path& file) {
  try {
    Database database(file.string(), SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE);
    database.Run("PRAGMA locking_mode = EXCLUSIVE");
    database.MakeLasting();
    // The value column has no type, so SQLite keeps 3 an integer and 3.0 a real number, and
    // ReadInto can tell them apart.
    database.Run("CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY NOT NULL, value)");
    return database;
  } catch (Database::TakenError& error) {
    error.process = HolderOf(file);
    throw;
  }
}

PreferencesFile::PreferencesFile(Database database) : database_(std::move(database)) {
  database_.Run("PRAGMA locking_mode = EXCLUSIVE");
}

PreferencesFile::PreferencesFile(const fs::path& file) : PreferencesFile(Open(file)) {
  // Room for what is in the log, should the disk be full one day.
  int step = 1 << 20;
  int64_t least = 1;
  // The step comes first: the hint of 1 byte is then rounded up to it, and the file takes 1 MiB at
  // once.
  sqlite3_file_control(database_.Handle(), nullptr, SQLITE_FCNTL_CHUNK_SIZE, &step);
  sqlite3_file_control(database_.Handle(), nullptr, SQLITE_FCNTL_SIZE_HINT, &least);
}

PreferencesFile PreferencesFile::OpenToRead(const fs::path& file) {
  std::error_code none;
  if (fs::exists(file.string() + "-wal", none)) {
    // Its locks would need to write.
    return PreferencesFile(Database(file.string(), SQLITE_OPEN_READONLY, "unix-none"));
  }
  return PreferencesFile(
      Database("file:" + Escaped(file) + "?immutable=1", SQLITE_OPEN_READONLY | SQLITE_OPEN_URI));
}

void PreferencesFile::ReadInto(PreferenceValues& values) const {
  if (!database_.Ask("SELECT 1 FROM sqlite_master WHERE name = 'preferences'").Next()) return;
  auto read = [&](const char* sql) {
    for (Database::Rows rows = database_.Ask(sql); rows.Next();) {
      auto& value = values[rows.Text(0)];
      switch (rows.KindOf(1)) {
        case Database::Kind::Whole:
          value = rows.Whole(1);
          break;
        case Database::Kind::Real:
          value = rows.Real(1);
          break;
        default:
          value = rows.Text(1);
      }
    }
  };
  try {
    read("SELECT key, value FROM preferences ORDER BY rowid");
  } catch (const DamagedError&) {
    // With row 5 of 9 unreadable, the first pass gives rows 1 to 4 and this one 9 down to 6.
    // Either way a DamagedError reaches the caller.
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
    database_.Check(
        sqlite3_wal_checkpoint_v2(database_.Handle(), nullptr, SQLITE_CHECKPOINT_RESTART, nullptr, nullptr));
    WriteOnce(keys, values);
  }
}

void PreferencesFile::WriteOnce(const Keys& keys, const PreferenceValues& values) {
  Database::Transaction transaction(database_);
  for (const std::string& key : keys) {
    auto found = values.find(key);
    if (found == values.end()) {
      // A key without a value is a deletion, not a mistake.
      database_.Run("DELETE FROM preferences WHERE key = ?1", key);
    } else {
      std::visit(
          [&](const auto& value) { database_.Run("REPLACE INTO preferences VALUES (?1, ?2)", key, value); },
          found->second);
    }
  }
  transaction.Commit();
}

}  // namespace engine
