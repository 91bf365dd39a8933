// The database that keeps the preferences. Only they know of it.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <variant>

#include "engine/storage/Files.h"

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

using PreferenceValues = std::map<std::string, std::variant<std::string, int64_t, double>, std::less<>>;

class PreferencesFile {
 public:
  using Keys = std::set<std::string, std::less<>>;
  struct DamagedError : FileError {
    using FileError::FileError;
  };
  struct TakenError : FileError {
    using FileError::FileError;
    int process = 0;  // that has it; 0: nobody knows
  };

  /// To read and write; makes it where it is missing. No other process gets it until this one ends.
  explicit PreferencesFile(const std::filesystem::path& file);
  /// Of a file that can't be written to.
  static PreferencesFile OpenToRead(const std::filesystem::path& file);

  /// DamagedError after all that can be read.
  void ReadInto(PreferenceValues& values) const;
  /// All of these keys or none. Those that have no value are deleted.
  void Write(const Keys& keys, const PreferenceValues& values);

 private:
  struct Closer {
    void operator()(sqlite3* database) const;
    void operator()(sqlite3_stmt* statement) const;
  };
  using Statement = std::unique_ptr<sqlite3_stmt, Closer>;

  PreferencesFile(const std::string& name, int flags, const char* system = nullptr);
  Statement Prepare(const char* sql) const;
  bool Step(const Statement& statement) const;
  void Run(const char* sql) const;
  void WriteOnce(const Keys& keys, const PreferenceValues& values);
  void Check(int result) const;

  std::unique_ptr<sqlite3, Closer> database_;
};

}  // namespace engine
