/*
 * Reads version texts into four numbers and compares those, part by part.
 */
#include "Sources/game/Values/AppVersionUtils.h"

#include "Sources/Common/HelpersAndExtensions/Extensions.h"
#include "engine/core/Strings.h"

namespace Ortavia::Velodash {

std::optional<AppVersionUtils::Version> AppVersionUtils::TryParse(std::string_view text) {
  std::string trimmed(engine::Trim(text));
  if (trimmed.empty()) return {};
  if (trimmed.find('.') == trimmed.npos) trimmed += ".0";
  return Extensions::ParseVersion(trimmed);
}

int AppVersionUtils::Compare(std::string_view a, std::string_view b) {
  std::optional<Version> versionA = TryParse(a), versionB = TryParse(b);
  if (!versionA || !versionB) return a.compare(b);
  // The first differing part decides, so "2.10" beats "2.9" as 10 > 9. A missing part is -1, which
  // puts "2.1" below "2.1.0".
  return versionA == versionB ? 0 : *versionA < *versionB ? -1 : 1;
}

}  // namespace Ortavia::Velodash
