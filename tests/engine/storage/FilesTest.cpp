/*
 * Checks that files are written whole, that errors are thrown, and that names and folders resolve
 * as they should. A FileWriter works beside the file it is to replace, so the tests look at the
 * content and also count the entries of the folder to find what was left over. Tests that touch
 * the disk work in a TemporaryFolder of their own.
 */
#include "engine/storage/Files.h"

#include <gtest/gtest.h>

#include "engine/core/Static.h"
#include "engine/storage/Folders.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
namespace fs = std::filesystem;

TEST(Files, AFileIsReplacedWholeOrNotAtAll) {
  TemporaryFolder folder;
  fs::path file = folder.path / "saves/profile.json";
  // The length is given because the text has a zero byte inside, where a plain literal would end.
  std::string content("one\0two", 7);
  // The folder "saves" isn't there yet; Write has to make it.
  Files::Write(file, content);
  EXPECT_EQ(Files::Read(file), content);
  {
    // The writer goes out of scope with its work unfinished, which must leave the old content and
    // no second file.
    FileWriter unfinished(file);
    unfinished.Write("half of the ");
  }
  EXPECT_EQ(Files::Read(file), content);
  EXPECT_EQ(std::distance(fs::directory_iterator(file.parent_path()), {}), 1) << "something was left behind";
}

TEST(Files, WhatAKilledProgramHadWrittenCanBeRemoved) {
  TemporaryFolder folder;
  const fs::path file = folder.path / "events.json", other = folder.path / "events.json.damaged";
  Files::Write(file, "all");
  Files::Write(other, "kept to look at");
  const auto killed = [&] {
    FileWriter unfinished(file);
    unfinished.Write("half of the ");
    // Ends the process without running destructors, as a kill would, so the writer can't clean up
    // after itself.
    std::_Exit(0);
  };
  // The lambda runs in a child process, and what it leaves on the disk is seen here: two finished
  // files and an unfinished one.
  EXPECT_EXIT(killed(), testing::ExitedWithCode(0), "");
  EXPECT_EQ(std::distance(fs::directory_iterator(folder.path), {}), 3);
  // The other file's name also begins with "events.json", so a match by the beginning alone would
  // remove too much.
  Files::RemoveUnfinished(file);
  EXPECT_EQ(std::distance(fs::directory_iterator(folder.path), {}), 2);
  EXPECT_TRUE(fs::exists(file) && fs::exists(other));
}

TEST(Files, WhatCantBeReadOrWrittenIsAnError) {
  TemporaryFolder folder;
  EXPECT_THROW(Files::Read(folder.path / "missing"), FileError);
  EXPECT_THROW(Files::Read(folder.path), FileError);
  EXPECT_THROW(Files::Write(folder.path, "in place of a folder"), FileError);
  Files::Write(folder.path / "file", "");
  // Here "file" is a file, so no folder can be made in its place.
  EXPECT_THROW(Files::Write(folder.path / "file/below", "a file"), FileError);
}

TEST(Files, ANameFromOutsideNeverLeavesItsFolder) {
  fs::path folder = "/data/cache";
  EXPECT_EQ(Files::Inside(folder, "Manifest.json"), folder / "Manifest.json");
  // A name is resolved before it is judged: "a/.." cancels out, and "..c.json" is an ordinary name
  // despite its dots.
  EXPECT_EQ(Files::Inside(folder, "./a/../b/..c.json"), folder / "b/..c.json");
  using namespace std::literals;
  for (std::string_view name :
       {""sv, "."sv, ".."sv, "a/.."sv, "../x"sv, "a/../../x"sv, "/etc/passwd"sv, "//x"sv, "x\0.json"sv}) {
    EXPECT_THROW(Files::Inside(folder, name), ArgumentError) << name;
  }
}

TEST(Folders, FollowTheDesktopsRules) {
  struct Case {
    const char *home, *dataHome, *data;
  };
  for (Case c :
       {Case{"/home/ann", "", "/home/ann/.local/share/velodash"}, Case{"/home/ann", "/big", "/big/velodash"},
        Case{"/home/ann", "relative", "/home/ann/.local/share/velodash"}}) {
    // Starts each case afresh, so that a folder found for the case before can't answer.
    ResetStatics();
    // A copy, because setenv may invalidate the pointer that getenv returned.
    std::string home = getenv("HOME");
    setenv("HOME", c.home, true);
    setenv("XDG_DATA_HOME", c.dataHome, true);
    // The data folder from the environment counts only if it is absolute; "relative" falls back to
    // the one under home.
    EXPECT_EQ(Folders::Data(), c.data);
    setenv("HOME", home.c_str(), true);
    unsetenv("XDG_DATA_HOME");
  }
  ResetStatics();
}
