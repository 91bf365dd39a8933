/*
 * Reads the server's settings from a JSON file, writing one with the defaults where there is none,
 * and tells which status a game version gets. Read starts from the defaults and overwrites what
 * the file names, then brings the address into one form. StatusOf compares versions by their
 * numbers and not by their letters.
 */
#include "packages/server/Runtime/Settings.h"

#include <regex>

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/json/Value.h"
#include "engine/storage/Files.h"

namespace server {

namespace json = engine::json;

/// "1.10" comes after "1.9", and "1.2.0" is "1.2".
static std::vector<int> Numbers(std::string_view version) {
  // A part that is no number counts as 0. Vectors compare from the front and a shorter one comes
  // first, so "1.2" is before "1.2.1".
  std::vector<int> numbers;
  for (const std::string& part : engine::Split(version, ".")) {
    numbers.push_back(engine::TryParse<int>(part).value_or(0));
  }
  while (!numbers.empty() && numbers.back() == 0) numbers.pop_back();
  return numbers;
}
int Settings::StatusOf(std::string_view version) const {
  // With statusUpTo "1.2" the version "1.2.0" gets the status and "1.2.1" gets 0.
  return statusUpTo.empty() || Numbers(version) <= Numbers(statusUpTo) ? status : 0;
}

Settings Settings::Read(const std::filesystem::path& file) {
  Settings settings;
  try {
    std::error_code none;
    if (!std::filesystem::exists(file, none)) {
      engine::Files::Write(file, json::Value::Object({{"status", settings.status},
                                                      {"statusUpTo", settings.statusUpTo},
                                                      {"country", settings.country},
                                                      {"clearAll", settings.clearAll},
                                                      {"address", settings.address},
                                                      {"closedFrom", settings.closedFrom},
                                                      {"closedUntil", settings.closedUntil}})
                                     .ToText(true));
      return settings;
    }
    const json::Value read = json::Parse(engine::Files::Read(file), {.bytes = 1 << 20, .depth = 10});
    // A missing key leaves the default. An error thrown on the way ends the reading in the catch
    // below: what was read before it counts, and the rest keeps its defaults.
    auto whole = [&](const char* name, auto& value) {
      if (const json::Value* found = read.Find(name)) value = std::decay_t<decltype(value)>(found->AsWhole());
    };
    whole("status", settings.status);
    whole("clearAll", settings.clearAll);
    whole("closedFrom", settings.closedFrom);
    whole("closedUntil", settings.closedUntil);
    auto text = [&](const char* name, std::string& value) {
      if (const json::Value* found = read.Find(name)) value = found->AsText();
    };
    text("statusUpTo", settings.statusUpTo);
    text("country", settings.country);
    text("address", settings.address);
  } catch (const engine::Error& error) {
    engine::LogWarning(file.string() + ": " + error.Message());
  }
  while (settings.address.ends_with('/')) settings.address.pop_back();
  if (!settings.address.empty() && !settings.address.starts_with("http://") &&
      !settings.address.starts_with("https://"))
    settings.address = "https://" + settings.address;
  // A name or a bracketed IPv6 address, then perhaps a port and a path. The whole address must
  // match, so a query or a fragment is refused.
  static const std::regex host(R"(https?://([\w.-]+|\[[0-9a-fA-F:]+\])(:[0-9]{1,5})?(/[^\s?#]*)?)");
  if (!settings.address.empty() && !std::regex_match(settings.address, host)) {
    engine::LogWarning(file.string() + ": the address " + settings.address + " leads nowhere");
    // Empty means the same as not set, so a bad address doesn't stop the server from using the
    // other settings.
    settings.address.clear();
  }
  return settings;
}

}  // namespace server
