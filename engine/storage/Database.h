// An SQLite file that outlasts a kill at any moment.
//
//   Database database(file);
//   database.Run("UPDATE players SET name = ?1 WHERE id = ?2", name, id);
//   for (auto rows = database.Ask("SELECT id, name FROM players WHERE score > ?1", 100); rows.Next();) {
//     Show(rows.Whole(0), rows.Text(1));
//   }
//
// A value gets into a statement by its place only. One thread at a time.
#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

#include "engine/storage/Files.h"

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

class Database {
 public:
  struct DamagedError : FileError {
    using FileError::FileError;
  };
  /// Another process has it.
  struct TakenError : FileError {
    using FileError::FileError;
    int process = 0;  // 0: nobody knows which
  };
  enum class Kind { Whole, Real, Text, None };

  /// To read and write; makes it where it is missing, with its folder.
  explicit Database(const std::filesystem::path& file);
  /// As SQLite takes them: a name or an address, its flags, and a system of files.
  Database(const std::string& name, int flags, const char* system = nullptr);

  /// Gives a damaged file another name, so that a new one can take its place.
  static void PutAside(const std::filesystem::path& file);

  class Rows {
   public:
    /// To the first row, then from row to row; false behind the last.
    bool Next();
    Kind KindOf(int column) const;
    int64_t Whole(int column) const;
    double Real(int column) const;
    std::string Text(int column) const;  // bytes too

   private:
    friend Database;
    void Bind(int place, std::string_view text);
    void Bind(int place, const std::string& text) { Bind(place, std::string_view(text)); }
    void Bind(int place, const char* text) { Bind(place, std::string_view(text)); }
    void Bind(int place, double value);
    void Bind(int place, std::integral auto value) { BindWhole(place, int64_t(value)); }
    void BindWhole(int place, int64_t value);

    struct Closer {
      void operator()(sqlite3_stmt* statement) const;
    };
    std::unique_ptr<sqlite3_stmt, Closer> statement_;
  };

  /// The texts are copied.
  template <class... Values>
  Rows Ask(const char* sql, const Values&... values) const {
    Rows rows = Prepare(sql);
    [[maybe_unused]] int place = 0;
    (rows.Bind(++place, values), ...);
    return rows;
  }
  template <class... Values>
  void Run(const char* sql, const Values&... values) {
    for (Rows rows = Ask(sql, values...); rows.Next();) continue;
  }
  /// Of the last statement that changed something.
  int ChangedRows() const;
  int64_t LastId() const;

  /// All that is run until Commit(), or nothing.
  class Transaction {
   public:
    explicit Transaction(Database& database) : database_(&database) { database.Run("BEGIN IMMEDIATE"); }
    Transaction(const Transaction&) = delete;
    ~Transaction();
    void Commit();

   private:
    Database* database_;  // none once it is over
  };

  /// A kill at any moment loses nothing that was written, and a crash of the machine at most the latest. Done
  /// already for a file that was opened by its path.
  void MakeLasting();
  sqlite3* Handle() const { return database_.get(); }
  /// Throws what went wrong, if something did.
  void Check(int result) const;

 private:
  Rows Prepare(const char* sql) const;
  struct Closer {
    void operator()(sqlite3* database) const;
  };
  std::unique_ptr<sqlite3, Closer> database_;
};

}  // namespace engine
