#include "Sources/Common/Network/DeviceCredential.h"

#include "engine/core/Guid.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"

namespace fs = std::filesystem;

namespace Ortavia {

std::string DeviceCredential::Get() {
  const fs::path folder = engine::Folders::Data().string() + "-device", file = folder / "credential";
  try {
    if (fs::exists(file)) {
      const std::string content = engine::Files::Read(file);
      if (!engine::IsBlank(content)) return std::string(engine::Trim(content));
    }
    fs::create_directories(folder);
    fs::permissions(folder, fs::perms::owner_all);  // nobody else's business
    const std::string credential = engine::Guid::New().ToText();
    engine::Files::Write(file, credential);
    return credential;
  } catch (const std::exception& error) {
    engine::LogWarning("the game stays offline: " + std::string(error.what()));
    return "";
  }
}

}  // namespace Ortavia
