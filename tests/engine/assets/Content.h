// A running application whose content the test writes itself.
#pragma once

#include "engine/assets/Assets.h"
#include "tests/engine/Running.h"
#include "tests/support/TemporaryFolder.h"

namespace engine {

/// The names of the files are given below content/: {{"Window.json", "{}"}}.
class Content : public Running {
 protected:
  explicit Content(std::initializer_list<std::pair<std::string, std::string>> files)
      : Content(std::make_unique<TemporaryFolder>(), files) {}

  const std::string folder;

 private:
  Content(std::unique_ptr<TemporaryFolder> folder,
          std::initializer_list<std::pair<std::string, std::string>> files)
      : Running(Write(folder->path, files)), folder(folder->path), folder_(std::move(folder)) {}

  static std::string Write(const std::filesystem::path& folder,
                           std::initializer_list<std::pair<std::string, std::string>> files) {
    for (const auto& [name, text] : files) {
      std::filesystem::create_directories((folder / name).parent_path());
      std::ofstream(folder / name) << text;
    }
    return folder;
  }

  std::unique_ptr<TemporaryFolder> folder_;
};

}  // namespace engine
