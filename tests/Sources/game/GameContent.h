// The game's content with changes of a test.
#pragma once

#include "engine/assets/Assets.h"
#include "engine/storage/Files.h"
#include "tests/driver/Driver.h"

/// Fills a folder with links to the game's content, but for some files. Without a text they are missing.
inline std::string GameContentWith(
    const std::filesystem::path& folder,
    const std::vector<std::pair<std::string, std::optional<std::string>>>& files) {
  namespace fs = std::filesystem;
  static const fs::path content = [] {
    engine::Driver game;
    return engine::Assets::FileOf("DataBanks/CarBank", ".json").parent_path().parent_path();
  }();
  for (const auto& entry : fs::recursive_directory_iterator(content)) {
    fs::path link = folder / fs::relative(entry.path(), content);
    if (entry.is_directory()) {
      fs::create_directories(link);
    } else {
      fs::create_symlink(entry.path(), link);
    }
  }
  for (const auto& [file, text] : files) {
    fs::remove(folder / file);
    if (text) engine::Files::Write(folder / file, *text);
  }
  return folder;
}
