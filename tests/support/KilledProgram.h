// Kills a part of a test program at random moments.
#pragma once

#include <filesystem>
#include <optional>
#include <random>

/// The part is a test of its own, which does nothing when the whole program runs:
///
///   TEST(KilledProgram, CountsAndSaves) {
///     std::optional<std::filesystem::path> folder = KilledProgram::Folder();
///     if (!folder) return;
///     for (int64_t number = Load(*folder);; ++number) { Save(number); KilledProgram::Tell(number); }
///   }
struct KilledProgram {
  /// Where the part keeps its files; none when nobody is going to kill it.
  static std::optional<std::filesystem::path> Folder();
  /// What it has saved. Ends the part when nobody listens any more.
  static void Tell(int64_t number);

  /// Runs the part until it dies, anywhere in its next saves. The last number that it told; 0: none.
  static int64_t Run(const char* test, const std::filesystem::path& folder, std::minstd_rand& random);
};
