#include "packages/server/Runtime/Settings.h"

#include "engine/core/Log.h"
#include "engine/json/Value.h"
#include "engine/storage/Files.h"

namespace server {

namespace json = engine::json;

Settings Settings::Read(const std::filesystem::path& file) {
  Settings settings;
  try {
    std::error_code none;
    if (!std::filesystem::exists(file, none)) {
      engine::Files::Write(file, json::Value::Object({{"status", settings.status},
                                                      {"country", settings.country},
                                                      {"clearAll", settings.clearAll},
                                                      {"address", settings.address},
                                                      {"closedFrom", settings.closedFrom},
                                                      {"closedUntil", settings.closedUntil}})
                                     .ToText(true));
      return settings;
    }
    const json::Value read = json::Parse(engine::Files::Read(file), {.bytes = 1 << 20, .depth = 10});
    auto whole = [&](const char* name, auto& value) {
      if (const json::Value* found = read.Find(name)) value = std::decay_t<decltype(value)>(found->AsWhole());
    };
    whole("status", settings.status);
    whole("clearAll", settings.clearAll);
    whole("closedFrom", settings.closedFrom);
    whole("closedUntil", settings.closedUntil);
    if (const json::Value* country = read.Find("country")) settings.country = country->AsText();
    if (const json::Value* address = read.Find("address")) settings.address = address->AsText();
  } catch (const engine::Error& error) {
    engine::LogWarning(file.string() + ": " + error.Message());
  }
  while (settings.address.ends_with('/')) settings.address.pop_back();
  return settings;
}

}  // namespace server
