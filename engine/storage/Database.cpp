/*
 * Wraps an SQLite connection and its statements in owners that close them, and turns result codes
 * into exceptions. Ask() prepares a statement, binds its values by place and hands back Rows; each
 * Next() then steps it, and the column getters read the row it stands on. Run() does the same and
 * steps to the end. Rows must go before their Database, since sqlite3_close() refuses while
 * statements are left.
 */
#include "engine/storage/Database.h"

#include <sqlite3.h>

namespace engine {

void Database::Closer::operator()(sqlite3* database) const { sqlite3_close(database); }
void Database::Rows::Closer::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

/// Unless all is well.
static void Throw(sqlite3* database, int result) {
  // A row is a success too, as Next() passes on what sqlite3_step() returned.
  if (result == SQLITE_OK || result == SQLITE_ROW) return;
  std::string message = sqlite3_errmsg(database);
  const int reason = sqlite3_system_errno(database);
  if (reason != 0) message += ": " + std::system_category().message(reason);
  if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) throw Database::DamagedError(message);
  if (result == SQLITE_BUSY) throw Database::TakenError(message);
  throw FileError(message);
}

Database::Database(const std::string& name, int flags, const char* system) {
  sqlite3* opened = nullptr;
  const int result = sqlite3_open_v2(name.c_str(), &opened, flags, system);
  // Taken over before the check: SQLite hands out a connection even when opening fails, and it
  // holds the message and has to be closed.
  database_.reset(opened);
  Check(result);
}

static const std::filesystem::path& WithFolder(const std::filesystem::path& file) {
  std::error_code none;  // opening says what is wrong
  std::filesystem::create_directories(file.parent_path(), none);
  return file;
}

Database::Database(const std::filesystem::path& file)
    : Database(WithFolder(file).string(), SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE) {
  MakeLasting();
}

void Database::PutAside(const std::filesystem::path& file) {
  // The log and its index must go along, or a new database of the old name would meet a foreign
  // log. "a.db-wal" becomes "a.db.damaged-wal", the name SQLite looks for beside "a.db.damaged".
  for (const char* part : {"-wal", "-shm", ""}) {
    std::error_code none;  // not every part is there
    std::filesystem::rename(file.string() + part, file.string() + ".damaged" + part, none);
  }
}

void Database::MakeLasting() {
  // Set first, as the change of the journal below may already have to wait for a lock.
  sqlite3_busy_timeout(database_.get(), 1000);  // who has it may be about to end
  Run("PRAGMA journal_mode = WAL");
  Run("PRAGMA synchronous = NORMAL");
}

Database::Rows Database::Prepare(const char* sql) const {
  sqlite3_stmt* statement = nullptr;
  Check(sqlite3_prepare_v2(database_.get(), sql, -1, &statement, nullptr));
  Rows rows;
  rows.statement_.reset(statement);
  return rows;
}

void Database::Rows::Bind(int place, std::string_view text) {
  const char* bytes = text.data() ? text.data() : "";  // none would stand for NULL
  // SQLITE_TRANSIENT makes SQLite copy the bytes now, so the caller's text may be gone by the
  // first Next().
  sqlite3_bind_text64(statement_.get(), place, bytes, text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
}
void Database::Rows::Bind(int place, double value) { sqlite3_bind_double(statement_.get(), place, value); }
void Database::Rows::BindWhole(int place, int64_t value) {
  sqlite3_bind_int64(statement_.get(), place, value);
}

bool Database::Rows::Next() {
  const int result = sqlite3_step(statement_.get());
  // SQLITE_DONE is kept from Throw(), which would take the normal end for a failure.
  if (result != SQLITE_DONE) Throw(sqlite3_db_handle(statement_.get()), result);
  return result == SQLITE_ROW;
}

Database::Kind Database::Rows::KindOf(int column) const {
  switch (sqlite3_column_type(statement_.get(), column)) {
    case SQLITE_INTEGER:
      return Kind::Whole;
    case SQLITE_FLOAT:
      return Kind::Real;
    case SQLITE_NULL:
      return Kind::None;
    default:
      return Kind::Text;
  }
}
int64_t Database::Rows::Whole(int column) const { return sqlite3_column_int64(statement_.get(), column); }
double Database::Rows::Real(int column) const { return sqlite3_column_double(statement_.get(), column); }
std::string Database::Rows::Text(int column) const {
  auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement_.get(), column));
  return {bytes, size_t(sqlite3_column_bytes(statement_.get(), column))};
}

int Database::ChangedRows() const { return sqlite3_changes(database_.get()); }
int64_t Database::LastId() const { return sqlite3_last_insert_rowid(database_.get()); }

Database::Transaction::~Transaction() {
  // Often it is undone already.
  if (database_) sqlite3_exec(database_->Handle(), "ROLLBACK", nullptr, nullptr, nullptr);
}
void Database::Transaction::Commit() {
  // When this throws, database_ is still set, and the destructor rolls back.
  database_->Run("COMMIT");
  database_ = nullptr;
}

void Database::Check(int result) const { Throw(database_.get(), result); }

}  // namespace engine
